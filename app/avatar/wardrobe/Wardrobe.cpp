// What happens on the page where somebody chooses what to wear: the choice is tried on at once, and kept when it's
// confirmed. The service hears of it then, and of nothing from somebody who only looks: another computer may know more.
#include "app/avatar/EquipmentManager.h"
#include "app/avatar/stages/AvatarPlayerSystem.h"
#include "app/avatar/stages/OrbitCamera.h"
#include "app/avatar/wardrobe/KeptOutfit.h"
#include "app/avatar/wardrobe/Page_Avatar.h"
#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/Entrance.h"
#include "engine/base/Log.h"
#include "engine/stage/Animator.h"

namespace vorlix {
namespace {

constexpr int BIKE = int(GameEM::EM_RolePart::bike), ROLE_END = int(GameEM::EM_RolePart::RoleEnd);
constexpr const char* SOURCE = "AvatarDesign";

/// None when nobody has drawn it.
Sprite FindIcon(const std::string& name) {
  const auto picture = VorlixSystem::Resource->GetTexture(name, SOURCE);
  if (!picture) Log::Info("沒有icon {}", name);
  return picture ? Sprite(picture) : Sprite();
}

std::string TitleOf(int id) { return LanguageManager::Instance().GetEquipTitle(std::to_string(id)); }

bool IsOwned(int id, int novice) {
  const auto& owned = MemberInfo::EqptDatas();
  return novice == 1 || std::find(owned.begin(), owned.end(), id) != owned.end();
}

/// The outfit's field for a slot; null for one that isn't chosen here.
int* FieldOf(MemberAppearance& wear, int slot) {
  using enum GameEM::EM_RolePart;
  switch (GameEM::EM_RolePart(slot)) {
    case helmet:
      return &wear.HelmetId;
    case costume:
      return &wear.CostumeId;
    case headband:
      return &wear.HeadbandId;
    case mask:
      return &wear.MaskId;
    case goggles:
      return &wear.GogglesId;
    case jersey:
      return &wear.JerseyId;
    case shorts:
      return &wear.ShortsId;
    case gloves:
      return &wear.GlovesId;
    case socks:
      return &wear.SocksId;
    case shoes:
      return &wear.ShoesId;
    case bike:
      return &wear.BikeId;
    default:
      return nullptr;
  }
}

}  // namespace

void EquipmentManager::OpenAvatarUI() {
  VorlixDomain::GetMemberEquipments({this, &EquipmentManager::OnOwned}, [](int) {});
  const auto onWorn = [this, asked = MemberInfo::Appearance()](const MemberAppearance& latest) {
    if (ToJson(asked) == ToJson(MemberInfo::Appearance())) OnWorn(latest);  // else it's older than what was chosen
  };
  VorlixDomain::GetMemberAppearance({this, onWorn}, [](int) {});
  CopyMemberToTemp();
  m_page = VorlixSystem::System->CreateUI("Page_Avatar", "MainUI/DynamicUI").Get<Page_Avatar>();
  m_page->Init();
  m_NowType = 0;

  AvatarPlayerSystem::Instance().Init();
  ShowRider();
  m_page->InitBtnBack({this, &EquipmentManager::LeavePage});
  m_page->InitBtnTypeTag({this, &EquipmentManager::ChooseType});
  m_page->InitBtnEqItem({this, &EquipmentManager::ChooseItem});
  m_page->InitBtnDetail({this, &EquipmentManager::OpenDetail});
  m_page->InitBtnTakeOff({this, &EquipmentManager::TakeOff});
  m_page->InitBtnDiscard({this, &EquipmentManager::Discard});
  m_page->InitBtnConfirm({this, &EquipmentManager::Confirm});
  m_page->InitBtnCloseInfo({this, [this] { m_page->OpenInfoWindow(false); }});
  m_page->OpenConfirmButton(false);
}

/// What was bought or earned elsewhere joins the list that's open.
void EquipmentManager::OnOwned(const std::vector<int>& ids) {
  const bool isNews = ids != MemberInfo::EqptDatas();
  MemberInfo::UpdateEquips(ids);
  if (isNews && m_page && m_NowType != 0) ShowList();
}

/// Another computer may have changed it. What has been chosen here since the page opened is kept.
void EquipmentManager::OnWorn(const MemberAppearance& latest) {
  const std::string here = ToJson(MemberInfo::Appearance());
  if (!m_page || KeptOutfit::IsWaiting() || ToJson(m_tempAppearance) != here || ToJson(latest) == here) return;
  MemberInfo::UpdateAppearance(latest);
  CopyMemberToTemp();
  AvatarPlayerSystem::Instance().Init();
  ShowRider();
  LookAtSlot(m_NowType);
}

void EquipmentManager::ShowRider() {
  auto& previews = AvatarPlayerSystem::Instance();
  const auto& profile = MemberInfo::Profile();
  auto* preview = previews.GetAvatarPlayer(MemberInfo::ID(), profile.AvatarRace, profile.AvatarGender,
                                           profile.AvatarMorph, MemberInfo::Appearance(), AvatarPlayerType::Avatar);
  RoleLook = preview->m_Role;
  RoleLook->GetObject().SetAngles({0, -58, 0});
  m_page->SetPlayerTexture(preview->AvatarTexture(), RoleLook->GetObject());
}

/// What's chosen there is seen from close by; clothes that cover half of him need all of him. A headband is under the
/// helmet.
void EquipmentManager::LookAtSlot(int slot) {
  using enum GameEM::EM_RolePart;
  auto& player = AvatarPlayerSystem::Instance().m_UI_AvatarPlayer;
  auto* eye = player && player->AvatarCamera ? player->AvatarCamera->Get<FigureCamera>() : nullptr;
  auto* animator = RoleLook ? RoleLook->Get<Animator>() : nullptr;
  if (!eye || !animator) return;
  if (auto* figure = RoleLook->Get<DressedFigure>()) figure->ShowPart(int(helmet), slot != int(headband));
  const auto follow = [&](Object* part, float distance) { part ? eye->Follow(*part, distance) : eye->ResetTarget(); };
  switch (GameEM::EM_RolePart(slot)) {
    case helmet:
    case headband:
    case mask:
    case goggles:
      return follow(animator->GetBone(HumanBone::Head), 1.5f);
    case gloves:
      return follow(animator->GetBone(HumanBone::RightHand), 1.4f);
    case socks:
    case shoes:
      return follow(animator->GetBone(HumanBone::RightFoot), 1.7f);
    case bike:
      return follow(animator->GetBone(HumanBone::RightLowerLeg), 3.2f);
    default:
      return eye->ResetTarget();
  }
}

/// Another page may have taken the one stage for itself.
void EquipmentManager::KeepRider() {
  if (!RoleLook) ShowRider();
}

void EquipmentManager::CopyMemberToTemp() { m_tempAppearance = MemberInfo::Appearance(); }

// ---- The list

void EquipmentManager::ChooseType(int slot) {
  KeepRider();
  m_page->ShowTakeOff(slot >= int(GameEM::EM_RolePart::helmet) && slot <= int(GameEM::EM_RolePart::goggles));
  m_page->OpenConfirmButton(false);
  CopyMemberToTemp();
  DiscardRole(m_NowType);
  m_NowType = slot;
  ShowList();
  LookAtSlot(slot);
  Log::Info("標籤代號 {} 被選到", slot);
}

void EquipmentManager::ShowList() {
  m_page->ClearItem();
  m_page->ShowEquipList();
  m_NowType == BIKE ? CreateBikeList() : CreateRoleList(m_NowType);
}

const EqPartData* EquipmentManager::FindShownPart(const EquipData& row) {
  return row.GetPartData(MemberInfo::Profile().AvatarGender, 0, 1);
}

void EquipmentManager::CreateRoleList(int slot) {
  for (auto& row : EquipInfos::Data().GetTypeList(slot)) {
    if (!IsOwned(row.ID, row.Novice)) continue;
    const auto* part = FindShownPart(row);
    if (!part) Log::Info("沒有icon資料{}", row.ID);
    if (auto icon = part ? FindIcon(part->Icon) : Sprite()) m_page->CreateItem(row.ID, icon, TitleOf(row.ID));
  }
  m_NowEquip = ShownId(slot, m_tempAppearance.GetPartID(slot));
  SetUIFocus();
}

void EquipmentManager::CreateBikeList() {
  for (auto& bike : BikeGroupInfo::Data().GetBikeDatas()) {
    if (!IsOwned(bike.BikeID, bike.novice)) continue;
    if (auto icon = FindIcon(GetBikeIconName(bike.BikeID))) m_page->CreateItem(bike.BikeID, icon, TitleOf(bike.BikeID));
  }
  m_NowEquip = ShownId(BIKE, m_tempAppearance.BikeId);
  SetUIFocus();
}

/// Who has never chosen wears what everybody starts with: that's what is marked.
int EquipmentManager::ShownId(int slot, int id) const {
  if (id != 0 || !RoleLook) return id;
  if (slot != BIKE) return RoleLook->GetWorn(slot);
  if (RoleLook->GetWorn(BIKE) > 0) return id;  // a whole one, which isn't in the list
  const int frame = RoleLook->GetWorn(int(GameEM::EM_RolePart::frame));
  for (auto& bike : BikeGroupInfo::Data().GetBikeDatas())
    if (bike.frame == frame) return bike.BikeID;
  return id;
}

std::string EquipmentManager::GetBikeIconName(int id) {
  const std::string digits = std::to_string(id);
  return "img_bike_" + digits.substr(0, 2) + "_" + (digits.size() > 2 ? digits.substr(2) : "");
}

void EquipmentManager::SetUIFocus() {
  Log::Info("目前Focus ID = {}", m_NowEquip);
  m_page->SetUIFocus(m_NowEquip);
}

void EquipmentManager::OpenDetail(int id) {
  std::string icon = GetBikeIconName(id);
  if (m_NowType != BIKE) {
    auto* row = EquipInfos::Data().GetEquipData(m_NowType, id);
    const auto* part = row ? FindShownPart(*row) : nullptr;
    icon = part ? part->Icon : "";
  }
  m_page->OpenInfoWindow(true);
  m_page->SetMoreInfo(FindIcon(icon), TitleOf(id), LanguageManager::Instance().GetEquipDesc(std::to_string(id)));
}

// ---- Trying on

void EquipmentManager::SaveTempData(int slot, int id) {
  if (int* field = FieldOf(m_tempAppearance, slot))
    *field = id;
  else
    Log::Info("部位代號{}無法暫存資料{}", slot, id);
}

void EquipmentManager::ChooseItem(int id) {
  KeepRider();
  if (m_NowType < ROLE_END) {
    Log::Info("人物裝備,{}被選到", id);
    RoleLook->ChangeRoleAvater(m_NowType, id);
    m_NowEquip = id;
  } else if (m_NowType == BIKE) {
    Log::Info("車組,{}被選到", id);
    RoleLook->ChangeBikeGroup(id);
    m_NowEquip = id;
  }
  SaveTempData(m_NowType, m_NowEquip);
  SetUIFocus();
  m_page->OpenConfirmButton(true);
}

void EquipmentManager::TakeOff() {
  KeepRider();
  Log::Info("移除裝備部位,{}", NameOfSlot(m_NowType));
  RoleLook->TakeOff(m_NowType);
  m_NowEquip = -1;
  SaveTempData(m_NowType, -1);
  SetUIFocus();
  m_page->OpenConfirmButton(true);
}

void EquipmentManager::PutBack(DressBikeRider& rider, int slot) {
  const auto& wear = MemberInfo::Appearance();
  if (slot == BIKE) {
    wear.BikeId != 0 ? rider.ChangeBikeGroup(wear.BikeId) : rider.LoadDefaultBike();
  } else if (slot >= int(GameEM::EM_RolePart::helmet) && slot < ROLE_END) {
    rider.ChangeRoleAvater(slot, FirstOf(slot, wear.GetPartID(slot)));
  }
}

/// A member who has never chosen is dressed in the first things again, and in nothing where there are none.
int EquipmentManager::FirstOf(int slot, int id) {
  if (id != 0) return id;
  const auto& profile = MemberInfo::Profile();
  const int first = DressBikeRider::GetDefaultId(slot, profile.AvatarGender, profile.AvatarRace);
  return first != 0 ? first : -1;
}

void EquipmentManager::Discard() {
  KeepRider();
  m_page->OpenConfirmButton(false);
  CopyMemberToTemp();
  DiscardRole(m_NowType);
  m_NowEquip = ShownId(m_NowType, m_NowType == BIKE ? m_tempAppearance.BikeId : m_tempAppearance.GetPartID(m_NowType));
  SetUIFocus();
}

void EquipmentManager::Confirm() {
  m_page->OpenConfirmButton(false);
  MemberInfo::UpdateAppearance(m_tempAppearance);
  KeptOutfit::Send();
}

void EquipmentManager::LeavePage() {
  m_page->GetObject().Destroy();
  OnLeavePage();
}

static const Entrance entrance(LobbyButton::Style, [] {
  VorlixSystem::System->Show(Place::Page);
  auto& equipment = EquipmentManager::Instance();
  equipment.SetLeaveDoing([] { VorlixSystem::System->BackToLobby(); });
  equipment.OpenAvatarUI();
});

}  // namespace vorlix
