// What the avatar editor offers, out of the same files from which the app has its riders and bicycles.
#pragma once
#include <map>

#include "engine/base/Files.h"

namespace vorlix {

/// Its six tables by file name. `avatar_editor.txt` tells what only the editor has. Raises an error with the place of a
/// line that's wrong.
std::map<std::string, std::string> MakeEditorTables(const fs::path& configs);

}  // namespace vorlix
