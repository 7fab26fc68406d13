// Libraries of scripts on their way into bundles, and what can be said of them without running them.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/base/Files.h"

namespace vorlix {

/// All scripts of a folder as one text. Each file is a block of its own, so that its locals stay its own.
struct JoinedLibrary {
  std::string text;
  std::map<int, std::string> lines;  // first line of each file in it
  /// Adds a line to `problems` for a script that Lua can't read, and for a call of something that no class and no
  /// script of the library has.
  static JoinedLibrary Read(const fs::path& folder, const std::string& shownAs, std::vector<std::string>& problems);
};

}  // namespace vorlix
