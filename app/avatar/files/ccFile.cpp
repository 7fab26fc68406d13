#include "app/avatar/files/ccFile.h"

#include "engine/base/Files.h"

namespace vorlix {

static void MakeFolder(const std::string& folder) {
  if (!folder.empty()) fs::create_directories(folder);
}

void ccFile::f_CreateFile(const std::string& folder, const std::string& name) {
  MakeFolder(folder);
  if (!f_ExistsFile(folder + name)) WriteFile(folder + name, "");
}

bool ccFile::f_ExistsFile(const std::string& path) {
  std::error_code error;
  return fs::is_regular_file(path, error);
}

void ccFile::f_SaveFileForByte(const std::string& folder, const std::string& name, ByteView bytes) {
  MakeFolder(folder);
  WriteFile(folder + name, bytes);
}

Bytes ccFile::f_ReadFileForByte(const std::string& folder, const std::string& name) {
  auto content = ReadFile(folder + name);
  if (!content) throw std::runtime_error("there's no file " + folder + name);
  return Bytes(content->begin(), content->end());
}

void ccFile::DeleteFile(const std::string& folder, const std::string& name) {
  fs::path path = folder + "//" + name;
  if (fs::is_directory(path)) throw std::runtime_error("a folder, not a file: " + path.string());
  fs::remove(path);
}

}  // namespace vorlix
