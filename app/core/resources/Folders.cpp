#include "app/core/resources/Folders.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "engine/base/Config.h"

namespace vorlix {

static fs::path FromEnvironment(const char* name) {
  const char* value = std::getenv(name);
  return value ? value : "";
}

fs::path DataFolder() {
  if (fs::path folder = Config::Get("data.folder"); !folder.empty()) return folder;
  fs::path home = FromEnvironment("XDG_DATA_HOME");
  return (home.is_absolute() ? home : FromEnvironment("HOME") / ".local/share") / "vorlix";
}

bool TakeFolder(const fs::path& folder) {
  const int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (handle < 0 || flock(handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return true;
  close(handle);
  return false;
}

fs::path ProgramFolder() {
  std::error_code none;
  return fs::read_symlink("/proc/self/exe", none).parent_path();
}

fs::path PackagedFolder() {
  fs::path folder = Config::Get("packaged.folder");
  return folder.empty() ? ProgramFolder() / "packaged" : folder;
}

std::string ForReaders(const fs::path& path) {
  const char* home = std::getenv("HOME");
  const std::string text = path.string(), start = home ? std::string(home) + "/" : "";
  return !start.empty() && text.starts_with(start) ? "~/" + text.substr(start.size()) : text;
}

std::string OutboxOnThisComputer() { return ForReaders(Config::Get("service.outbox")); }

}  // namespace vorlix
