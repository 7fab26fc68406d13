// What wasn't saved when a tool's window was closed: it comes back at the next start.
#pragma once
#include <functional>

#include "engine/base/Files.h"

namespace vorlix::Unsaved {

/// Gives a folder to write it into. What goes wrong is logged: the window closes anyway.
void Keep(const std::function<void(const fs::path& folder)>& save);
/// Reads the file of that name, or any with that ending when none is named; once, with the folder beside it. False when
/// there's nothing; what can't be read stays there.
bool Take(const std::string& name, std::string_view ending, const std::function<void(const fs::path& file)>& read);

}  // namespace vorlix::Unsaved
