// What a figure wears, and how it's built, to files and back.
#include "app/avatar/files/ByteBuffers.h"
#include "app/avatar/files/DesignFiles.h"
#include "app/avatar/files/ccTimeEvent.h"
#include "app/editor/role/DressRoleControlV3.h"
#include "app/editor/tables/AvatarFiles.h"
#include "engine/base/Log.h"

namespace vorlix {

using enum GameEM::EM_RolePart;

static constexpr uint8_t End = 27;  // after the last number

Bytes DressRoleControlV3::f_CreateAvatarBuf() const {
  CreateSocketBuf buffer;
  buffer.Add(_RoleAvater.f_GetAvaterBuf());
  buffer.Add(_RoleAvater.f_GetSpecialAvaterBuf());
  buffer.Add(f_GetPetBuf());
  buffer.Add(_BicycleAvater.f_GetAvaterBuf());
  Bytes bytes = buffer.f_GetBuf();
  bytes.push_back(End);
  return bytes;
}

Bytes DressRoleControlV3::f_CreateBuf() const {
  Bytes bytes = f_CreateAvatarBuf();
  const Bytes body = f_GetDeformerBuf();
  bytes.insert(bytes.end() - 1, body.begin(), body.end());
  return bytes;
}

void DressRoleControlV3::Save(std::string_view what, const Bytes& bytes) const {
  DesignFiles::Save(AvatarFiles::NameFor(_iGender, _iRace, what), bytes);
}
void DressRoleControlV3::f_SaveRole() { Save("Role", f_CreateBuf()); }
void DressRoleControlV3::f_SaveAvatar() { Save("Avatar", f_CreateAvatarBuf()); }
void DressRoleControlV3::f_SaveRace() {
  // First the same for people to read, with the mark that tells some programs that it's UTF-8.
  const fs::path name = fs::path(AvatarFiles::NameFor(_iGender, _iRace, "Race")).replace_extension(".json");
  WriteFile(DesignFiles::Folder() / "Config" / name, "\xEF\xBB\xBF" + _DeformerManager->GetDeformerJson());
  Save("Race", f_GetDeformerBuf());
}
void DressRoleControlV3::SaveLook() {
  const std::string name = AvatarFiles::NameFor(_iGender, _iRace, "Avatar");
  const Bytes before = DesignFiles::Read(name);
  f_SaveAvatar();
  try {
    f_SaveRace();
  } catch (const std::exception&) {
    before.empty() ? DesignFiles::Remove(name) : DesignFiles::Save(name, before);
    throw;
  }
}

void DressRoleControlV3::AutoSave() {
  if (!_useAutoSave) return m_saved.clear();
  Bytes now = f_CreateBuf();
  if (now == m_saved) return;
  m_saved = std::move(now);
  try {
    Save("Role", m_saved);
  } catch (const std::exception& fault) {  // nobody has asked for it
    Log::Warning("{}", fault.what());
  }
}

// ---- And back

void DressRoleControlV3::f_DressLoad(int state) {
  if (state == 0) return OnLoadAvatarStart.Raise();
  if (state != 1) return;
  const auto tell = [this](const ccData&) { OnLoadAvatarEnd.Raise(); };
  ccTimeEvent::GetInstance().f_RegEvent(1, false, {}, {this, tell}, false);
}

/// What was read before a fault stays. Who stands beside his bicycle goes on standing.
void DressRoleControlV3::Load(const char* fault, const Action<>& read) {
  f_DressLoad(0);
  const bool isOffBike = !_BicycleAvater.f_GetInit();
  m_isLoading = true;
  try {
    read();
  } catch (const std::exception& error) {
    Log::Error("{}\n{}", fault, error.what());
  }
  m_isLoading = false;
  if (isOffBike) f_SetDisplayBike(false);
  f_DressLoad(1);
}

void DressRoleControlV3::f_LoadAvatarBuf(const Bytes& bytes, bool isAloneCosplay) {
  ReadBuf from;
  from.f_Save(bytes, int(bytes.size()));
  Load("換裝出現錯誤", [&] { ReadDress(from, isAloneCosplay); });
}
void DressRoleControlV3::f_LoadRoleBuf(const Bytes& bytes, bool isAloneCosplay) {
  ReadBuf from;
  from.f_Save(bytes, int(bytes.size()));
  Load("換裝出現錯誤", [&] { ReadDress(from, isAloneCosplay), ReadBody(from); });
}
void DressRoleControlV3::f_LoadAvatarRace(const Bytes& bytes) {
  Log::Info("載入人種變形");
  ReadBuf from;
  from.f_Save(bytes, int(bytes.size()));
  Load("加載人種失敗", [&] { ReadBody(from); });
}

DressRoleControlV3::Design DressRoleControlV3::Design::Read(const Bytes& look) {
  const size_t dress = DesignFiles::DressSlots().size() * sizeof(int32_t);
  const size_t body = GameEM::Sliders().size() * sizeof(int32_t);
  if (look.size() < dress + body) return Log::Warning("a look of {} bytes isn't whole", look.size()), Design();
  return {look, Bytes(look.begin() + ptrdiff_t(dress), look.end()), {}};
}

/// The body first: what fits depends on it.
void DressRoleControlV3::Wear(const Design& design) {
  if (design.body.empty()) return;
  f_LoadAvatarRace(design.body);
  f_LoadAvatarBuf(design.dress, false);
  if (!design.points.empty() && design.points != f_GetIKBuf()) _BicycleAvater.f_LoadBikeIK(design.points);
}

void DressRoleControlV3::ReadBody(ReadBuf& from) {
  for (auto slider : GameEM::Sliders()) f_Deformer(NameOf(slider), float(std::clamp(from.f_ReadInt(), 0, 100)));
}

void DressRoleControlV3::ReadDress(ReadBuf& from, bool isAloneCosplay) {
  std::map<GameEM::EM_RolePart, int> ids;
  for (auto slot : DesignFiles::DressSlots()) ids[slot] = from.f_ReadInt();
  const auto wear = [&](std::initializer_list<GameEM::EM_RolePart> slots) {
    for (auto slot : slots) f_LoadAvater(ids[slot], int(slot));
  };
  const bool hasSuit = ids[cosplay] >= 1;
  if (!isAloneCosplay || !hasSuit)
    wear({hair, beard, hair_color, jersey, shorts, head, shoes, socks, gloves, goggles, helmet, costume, headband, mask,
          waistband});
  if (!isAloneCosplay || hasSuit) wear({cosplay});
  f_ChangeSkin(ids[skin]);
  wear({accessory, pet});
  const auto parts = {wheel, frame, chain, lights, bartape, saddle};
  if (ids[bike] < 1) return wear(parts);
  wear({bike});
  for (auto slot : parts) _BicycleAvater.f_SetAvatar(ids[slot], int(slot));  // noted, as they were saved
}

}  // namespace vorlix
