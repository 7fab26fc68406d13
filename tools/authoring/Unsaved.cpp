#include "tools/authoring/Unsaved.h"

#include "app/core/resources/Folders.h"
#include "engine/base/Log.h"

namespace vorlix {

static fs::path Folder() { return DataFolder() / "unsaved"; }

void Unsaved::Keep(const std::function<void(const fs::path& folder)>& save) try {
  fs::create_directories(Folder());
  save(Folder());
} catch (const std::exception& fault) {
  Log::Warning("What wasn't saved is lost: {}", fault.what());
}

bool Unsaved::Take(const std::string& name, std::string_view ending,
                   const std::function<void(const fs::path& file)>& read) {
  for (auto& file : ListFiles(Folder(), ending)) {
    if (!name.empty() && file.stem() != name) continue;
    try {
      read(file);
    } catch (const std::exception& fault) {
      Log::Warning("{} stays: {}", ForReaders(file), fault.what());
      continue;
    }
    Delete(file), Delete(Folder() / file.stem());
    return true;
  }
  return false;
}

}  // namespace vorlix
