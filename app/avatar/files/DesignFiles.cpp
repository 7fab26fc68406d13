#include "app/avatar/files/DesignFiles.h"

#include "app/avatar/files/ccFile.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/base/Config.h"

namespace vorlix {

static std::string Place() { return (DesignFiles::Folder() / "").string(); }

fs::path DesignFiles::Folder() {
  const fs::path folder = Config::Get("designs.folder");
  return folder.empty() ? DataFolder() : folder;
}

bool DesignFiles::Has(const std::string& name) { return IsPlainName(name) && ccFile::f_ExistsFile(Place() + name); }

/// Those that came with the app lie in one text, by name.
static Bytes ReadDelivered(const std::string& name) {
  const std::string all = VorlixSystem::Resource ? VorlixSystem::Resource->GetConfig("AvatarDesigns") : "";
  Bytes bytes;
  if (!all.empty()) FromBase64(FromJson(all)[name].ToText(), bytes);
  return bytes;
}

Bytes DesignFiles::Read(const std::string& name) {
  return Has(name) ? ccFile::f_ReadFileForByte(Place(), name) : ReadDelivered(name);
}

void DesignFiles::Save(const std::string& name, ByteView bytes) {
  if (!IsPlainName(name)) throw std::runtime_error("no file can be called " + name);
  ccFile::f_SaveFileForByte(Place(), name, bytes);
}

void DesignFiles::Remove(const std::string& name) {
  if (!ReadDelivered(name).empty())
    Save(name, {});  // hides the one that came with the app
  else if (Has(name))
    ccFile::DeleteFile(Folder().string(), name);
}

const std::vector<GameEM::EM_RolePart>& DesignFiles::DressSlots() {
  using enum GameEM::EM_RolePart;
  static const std::vector slots{hair,   hair_color, jersey,    shorts,  head,     shoes,  socks,     gloves, goggles,
                                 helmet, beard,      accessory, costume, headband, mask,   waistband, skin,   cosplay,
                                 pet,    bike,       wheel,     frame,   chain,    lights, bartape,   saddle};
  return slots;
}

}  // namespace vorlix
