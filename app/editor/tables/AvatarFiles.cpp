#include "app/editor/tables/AvatarFiles.h"

#include "app/avatar/files/ByteBuffers.h"
#include "app/avatar/files/DesignFiles.h"
#include "app/avatar/files/ccMath.h"
#include "engine/base/Log.h"

namespace vorlix {

const std::vector<GameEM::EM_RolePart>& AvatarFiles::DressSlots() {
  using enum GameEM::EM_RolePart;
  static const std::vector slots{hair,   hair_color, jersey,    shorts,  head,     shoes,  socks,     gloves, goggles,
                                 helmet, beard,      accessory, costume, headband, mask,   waistband, skin,   cosplay,
                                 pet,    bike,       wheel,     frame,   chain,    lights, bartape,   saddle};
  return slots;
}

std::string AvatarFiles::NameFor(int gender, int race, std::string_view what) {
  return fmt::format("{}_{}_{}.Avat", SCTools::f_GetGenderNameForEnum(gender), SCTools::f_GetRaceNameForEnum(race),
                     what);
}

Bytes AvatarFiles::ReadOrLog(int gender, int race, std::string_view what) {
  const std::string name = NameFor(gender, race, what);
  if (!DesignFiles::Has(name)) Log::Error("不存在檔案{}", name);
  return DesignFiles::Read(name);
}

Bytes AvatarFiles::FindAvatarBuf(int gender, int race) { return DesignFiles::Read(NameFor(gender, race, "Avatar")); }

Bytes AvatarFiles::f_CreateRaceBuf(int gender, int race) {
  const std::string name = NameFor(gender, race, "Race");
  const Bytes saved = DesignFiles::Read(name);
  if (saved.empty()) return f_DefaultRaceBuf();
  Log::Info("載入人種變形資料{},{}", DesignFiles::Folder().string(), name);
  return saved;
}

Bytes AvatarFiles::f_DefaultAvatarBuf() {
  CreateSocketBuf buffer;
  for (auto slot : DressSlots()) buffer.f_Add(SCTools::GetDefaultAvatarID(int(slot)));
  return buffer.f_GetBuf();
}

/// Every measure is neutral: at 0 a body would be thin.
Bytes AvatarFiles::f_DefaultRaceBuf() {
  CreateSocketBuf buffer;
  for (size_t i = 0; i < GameEM::Sliders().size(); ++i) buffer.f_Add(int(NeutralMeasure(StaticValue::iGender)));
  return buffer.f_GetBuf();
}

float AvatarFiles::NeutralMeasure(int gender) {
  constexpr float Usual = 25;
  auto* row = SCTools::f_GetGenderDTForEnum(gender);
  return row && !row->szData4.empty() ? ccMath::atof(row->szData4) : Usual;
}

}  // namespace vorlix
