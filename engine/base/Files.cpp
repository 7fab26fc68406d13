#include "engine/base/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>
#include <map>
#include <stdexcept>

#include "engine/base/Clock.h"
#include "engine/base/MainThread.h"

namespace vorlix {

std::optional<std::string> ReadFile(const fs::path& file) {
  std::error_code error;
  if (!fs::is_regular_file(file, error)) return {};
  std::ifstream input(file, std::ios::binary);
  if (!input) return {};
  // Its own size, not that of the name: another file may have been moved there just now.
  input.seekg(0, std::ios::end);
  std::string content(size_t(std::max<std::streamoff>(0, input.tellg())), '\0');
  input.seekg(0);
  input.read(content.data(), std::streamsize(content.size()));
  content.resize(size_t(input.gcount()));
  return content;
}

void WriteFile(const fs::path& file, std::string_view content) { WriteFile(file, AsBytes(content)); }

void WriteFile(const fs::path& file, ByteView content) {
  std::error_code error;
  if (file.has_parent_path()) fs::create_directories(file.parent_path(), error);
  fs::path beside = file.string() + ".new";
  int handle = open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  bool written = handle >= 0;
  for (size_t done = 0; written && done < content.size();) {
    ssize_t count = write(handle, content.data() + done, content.size() - done);
    written = count > 0;
    done += size_t(std::max<ssize_t>(count, 0));
  }
  if (handle >= 0 && close(handle) != 0) written = false;
  if (written) fs::rename(beside, file, error);
  if (written && !error) return;
  fs::remove(beside, error);
  throw std::runtime_error("can't write " + file.string());
}

void FlushToDisk(const fs::path& fileOrFolder) {
  const int handle = open(fileOrFolder.c_str(), O_RDONLY | O_CLOEXEC);
  if (handle < 0) return;
  fs::is_directory(fileOrFolder) ? syncfs(handle) : fsync(handle);
  close(handle);
}

void FlushSoon(const fs::path& file) {
  if (Clock::IsDriven()) return;  // an hour takes seconds there, and nobody pulls the plug

  static std::map<fs::path, bool> flushing;  // true: it was written again since
  auto [place, isFirst] = flushing.try_emplace(file, false);
  if (!isFirst) return void(place->second = true);
  Compute([file] {
    FlushToDisk(file);
    PostToMain([file] {
      if (flushing.extract(file).mapped()) FlushSoon(file);
    });
  });
}

bool Delete(const fs::path& fileOrFolder) {
  std::error_code error;
  auto removed = fs::remove_all(fileOrFolder, error);
  return !error && removed > 0;
}

std::vector<fs::path> ListFiles(const fs::path& folder, std::string_view ending) {
  std::vector<fs::path> files;
  std::error_code error;
  for (auto& entry : fs::directory_iterator(folder, error))
    if (entry.is_regular_file(error) && entry.path().filename().string().ends_with(ending))
      files.push_back(entry.path());
  std::sort(files.begin(), files.end());
  return files;
}

bool IsPlainName(std::string_view name) {
  return !name.empty() && name != "." && name != ".." && name.find_first_of(std::string_view("/\\\0", 3)) == name.npos;
}

}  // namespace vorlix
