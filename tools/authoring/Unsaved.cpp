#include "tools/authoring/Unsaved.h"

#include <utility>

#include "app/core/resources/Folders.h"
#include "engine/base/Log.h"

namespace vorlix {

static fs::path Folder() { return DataFolder() / "unsaved"; }

void Unsaved::Keep(const std::string& name, const std::string& text) try {
  if (text == m_text && (text.empty() || name == m_name)) return;
  const std::string old = std::exchange(m_name, text.empty() ? "" : name);
  m_text = text;
  if (!text.empty()) {
    fs::create_directories(Folder());
    WriteFile(Folder() / name, text);
  }
  if (!old.empty() && old != m_name) Delete(Folder() / old);
} catch (const std::exception& fault) {
  Log::Warning("What isn't saved yet would be lost: {}", fault.what());
}

bool Unsaved::Take(const std::string& name, const std::function<void(const std::string& text)>& read) {
  for (auto& file : ListFiles(Folder(), name)) {
    if (!name.starts_with(".") && file.filename() != name) continue;
    try {
      const std::string text = ReadFile(file).value();
      read(text);
      m_name = file.filename(), m_text = text;
      return true;
    } catch (const std::exception& fault) {
      Log::Warning("{} stays: {}", ForReaders(file), fault.what());
    }
  }
  return false;
}

}  // namespace vorlix
