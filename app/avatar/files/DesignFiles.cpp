#include "app/avatar/files/DesignFiles.h"

#include "app/avatar/files/ccFile.h"
#include "app/core/resources/Folders.h"
#include "engine/base/Config.h"

namespace vorlix {

static std::string Place() { return (DesignFiles::Folder() / "").string(); }

fs::path DesignFiles::Folder() {
  const fs::path folder = Config::Get("designs.folder");
  return folder.empty() ? DataFolder() : folder;
}

bool DesignFiles::Has(const std::string& name) { return IsPlainName(name) && ccFile::f_ExistsFile(Place() + name); }

Bytes DesignFiles::Read(const std::string& name) {
  return Has(name) ? ccFile::f_ReadFileForByte(Place(), name) : Bytes();
}

void DesignFiles::Save(const std::string& name, ByteView bytes) {
  if (!IsPlainName(name)) throw std::runtime_error("no file can be called " + name);
  ccFile::f_SaveFileForByte(Place(), name, bytes);
}

void DesignFiles::Remove(const std::string& name) {
  if (Has(name)) ccFile::DeleteFile(Folder().string(), name);
}

}  // namespace vorlix
