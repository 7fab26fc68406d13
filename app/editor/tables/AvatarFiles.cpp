#include "app/editor/tables/AvatarFiles.h"

#include "app/avatar/files/ByteBuffers.h"
#include "app/avatar/files/DesignFiles.h"
#include "app/avatar/files/ccMath.h"
#include "engine/base/Log.h"

namespace vorlix {

std::string AvatarFiles::NameFor(int gender, int race, std::string_view what) {
  return DesignFiles::NameFor(SCTools::f_GetGenderNameForEnum(gender), SCTools::f_GetRaceNameForEnum(race), what);
}

Bytes AvatarFiles::ReadOrLog(int gender, int race, std::string_view what) {
  const std::string name = NameFor(gender, race, what);
  const Bytes saved = DesignFiles::Read(name);
  if (saved.empty()) Log::Error("不存在檔案{}", name);
  return saved;
}

/// A torn file counts as none, here as on the road.
static Bytes FindWhole(const std::string& name, size_t numbers) {
  const Bytes saved = DesignFiles::Read(name);
  if (saved.empty() || saved.size() >= numbers * sizeof(int32_t)) return saved;
  return Log::Warning("{} isn't whole", name), Bytes();
}

Bytes AvatarFiles::FindAvatarBuf(int gender, int race) {
  return FindWhole(NameFor(gender, race, "Avatar"), DesignFiles::DressSlots().size());
}

Bytes AvatarFiles::f_CreateRaceBuf(int gender, int race) {
  const std::string name = NameFor(gender, race, "Race");
  const Bytes saved = FindWhole(name, GameEM::Sliders().size());
  if (saved.empty()) return f_DefaultRaceBuf();
  Log::Info("載入人種變形資料{},{}", DesignFiles::Folder().string(), name);
  return saved;
}

Bytes AvatarFiles::f_DefaultAvatarBuf() {
  CreateSocketBuf buffer;
  for (auto slot : DesignFiles::DressSlots()) buffer.f_Add(SCTools::GetDefaultAvatarID(int(slot)));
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
