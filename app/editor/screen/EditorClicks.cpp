// The editor's page: what a click on a menu or a thing does, and where the camera goes.
#include "app/avatar/figure/DressedFigure.h"
#include "app/avatar/files/ccMath.h"
#include "app/editor/screen/UI_EditorV5.h"
#include "engine/base/Log.h"
#include "engine/net/Settings.h"

namespace vorlix {

using enum GameEM::EM_RolePart;

template <class Row>
static Row* RowOf(const GridItemDT& record) {
  auto* row = record._Obj.As<Row*>();
  return row ? *row : nullptr;
}

// ---- Entries

void UI_EditorV5::CallBack_OnClick(GridItem& cell) {
  const GridItemPtr record = cell.f_GetGridItemDT();
  Log::Info("Click {}({})", record->_strName, record->_iId);
  auto* menu = RowOf<EnumTypeDT>(*record);
  if (record->_bMultilayer)
    OpenMenu(*menu);
  else if (record->_iId == GridItemDT::None)
    TakeOff(*menu);
  else if (auto* thing = RowOf<AvatarClassDT>(*record))
    Choose(*thing);
  else if (auto* design = record->_Obj.As<std::string>())
    WearDesign(*design);
}

void UI_EditorV5::OpenMenu(const EnumTypeDT& menu) {
  ShowLists(menu);
  CallBack_OnClickMenuBtn(menu.iData);
}

void UI_EditorV5::TakeOff(const EnumTypeDT& menu) {
  const int slot = menu.iData;
  const auto groups = ccMath::f_String2ArrayInt(menu.szData4, "-");
  const bool isBike = PlayerDataTools::f_CheckPartIsBike(slot) || std::ranges::count(groups, int(UIGroup::BikeNull));
  if (slot == int(len)) return ShowLight(nullptr), KeepLight(nullptr);
  if (slot == int(animation)) {
    m_tour->SetActive(false);
    _RoleControl->f_SetAnimDefault();
  } else if (isBike) {
    _RoleControl->f_TakeOff(int(bike));
    f_InitPos();
    _RoleControl->f_SetAnimDefault();
  } else if (_RoleControl->f_GetAvatarID(slot) > 0) {
    _RoleControl->f_TakeOff(slot);
  } else {
    f_SetMenuCameraTarget(menu);
  }
  ShowWorn();
}

void UI_EditorV5::Choose(AvatarClassDT& thing) {
  f_SetItemCameraTarget(thing);
  if (thing.iRolePart == int(len)) return ShowLight(&thing);
  if (thing.iRolePart == int(animation))
    PlayMotion(thing);
  else if (WornIn(GameEM::EM_RolePart(thing.iRolePart)) != thing.iId)  // anew, it would forget its own points
    _RoleControl->f_ChangeAvater(&thing);
  ShowWorn();
}

// ---- Menus

void UI_EditorV5::CallBack_OnClickMenuBtn(const ccData& value) {
  const int* number = value.As<int>();
  const auto* menu = number ? SCTools::f_GetMenuDTForEnum(*number) : nullptr;
  if (!f_IsOpen() || !menu) return;
  // Who comes back finds open what was open there.
  if (const auto& picked = _ScrollDlg->f_GetCurSelItem(); menu->iMenuIndex == 0 && !picked.empty())
    if (picked.front()->_bMultilayer) return OpenMenu(*RowOf<EnumTypeDT>(*picked.front()));
  m_openMenu = menu;
  f_SetMenuCameraTarget(*menu);
  ShowGroups(*menu);
}

/// While its colour is chosen, nothing lies over it. A headband is under the helmet.
void UI_EditorV5::ShowHair(const EnumTypeDT& menu) {
  const auto* colours = SCTools::f_GetMenuDTForEnum(int(hair_color));
  const bool isSeen = colours && (&menu == colours || std::to_string(menu.iData) == colours->szData3);
  auto* figure = _RoleControl->Get<DressedFigure>();
  if (!figure) return;
  figure->ShowPart(int(helmet), !isSeen && menu.iData != int(headband));
  figure->ShowPart(int(headband), !isSeen);
}

/// Somebody who's measured stands, who gets another bicycle sits on it, and keeps still while points are dragged.
void UI_EditorV5::SuitMotion(const EnumTypeDT& menu, bool wasMeasured) {
  const bool hasPoints = _oIKGroup->IsActive(), needsBike = hasPoints || PlayerDataTools::f_CheckPartIsBike(menu.iData);
  if (_bUseDeformMenu || needsBike) m_tour->SetActive(false);
  _RoleControl->f_SetAnimPause(_bAnimPause && !_bUseDeformMenu);
  if (_bUseDeformMenu) {
    if (!wasMeasured) m_motionBefore = _RoleControl->m_iCurPlayerAnimDT();
    return _RoleControl->f_SetAnimDefault();
  }
  if (wasMeasured) f_ResetRoleAnim(m_motionBefore);
  if (needsBike && !_RoleControl->GetBicycle().f_GetInit()) _RoleControl->f_SetAnimRider();
  if (hasPoints) _RoleControl->f_SetAnimPause(true);
}

void UI_EditorV5::ShowGroups(const EnumTypeDT& menu) {
  const auto groups = ccMath::f_String2ArrayInt(menu.szData4, "-");
  const auto has = [&](UIGroup group) {
    return menu.szData4.empty() ? group == UIGroup::Race : std::ranges::count(groups, int(group)) > 0;
  };
  _oRaceAndSkinPage->SetActive(has(UIGroup::Race));
  _oIKGroup->SetActive(has(UIGroup::BikePoint));
  m_points->SetActive(has(UIGroup::BikePoint));
  _oAnimGroup->SetActive(has(UIGroup::Anim));
  _oLenGroup->SetActive(has(UIGroup::Len));
  m_designGroup->SetActive(has(UIGroup::Design));
  m_btnApplyLen->SetInteractable(_SelLenDT != nullptr);
  const bool wasMeasured = std::exchange(_bUseDeformMenu, has(UIGroup::Deformer));
  _DeformerPage->SetActive(_bUseDeformMenu);
  _oDeformerGroup->SetActive(_bUseDeformMenu);
  SuitMotion(menu, wasMeasured);
  ShowHair(menu);
  if (!_bUseDeformMenu) f_ChangeBodyHight();
}

// ---- The camera

/// Each menu says from where: a point for each is what the camera takes its settings from.
void UI_EditorV5::MakeCameraPos() {
  constexpr float Nearest = 0.6f, FromAbove = 5;
  for (auto* menu : SCTools::f_GetMenuListAll()) {
    auto& point = Object::Make(menu->szEnumName, _CameraPos.Get()).Add<ParameterConfiguration>();
    point.minDistance = Nearest;
    point.maxDistance = point.targetDistance = menu->fDistance;
    point.isSettingRotate = true;
    point.GetObject().SetAngles({FromAbove, 180 - menu->fAside, 0});
  }
}

/// As somebody sees it who stands before the rider, however he was turned.
void UI_EditorV5::LookAt(const std::string& target, const std::string& menu) {
  m_lookTarget = target, m_lookMenu = menu;
  Object* point = _CameraPos ? _CameraPos->Find(menu) : nullptr;
  if (point)
    point->Get<ParameterConfiguration>()->currentRotate =
        point->GetAngles() + Vec3(0, _RoleControl->GetObject().GetAngles().y, 0);
  _CameraManager.f_SetTarget(target, point);
}

void UI_EditorV5::f_SetMenuCameraTarget(const EnumTypeDT& menu) { LookAt(menu.szCameraPoint, menu.szEnumName); }

/// Who compares two things goes on looking from where he does.
void UI_EditorV5::f_SetItemCameraTarget(const AvatarClassDT& thing) {
  const auto* menu = SCTools::f_GetMenuDTForEnum(thing.iRolePart);
  if (menu && menu->szEnumName != m_lookMenu) LookAt(thing.szCameraPoint, menu->szEnumName);
}

// ---- Light

/// The rider stands in it, and nothing of the page lies behind him. Without one it's as before.
void UI_EditorV5::ShowLight(const AvatarClassDT* light) {
  auto& main = *GameMain::GetInstance();
  _SelLenDT = light;
  const bool isTried = light != nullptr;
  isTried ? main.f_ChangeSceneLight(*light) : main.f_CloseLen();
  _BG->SetActive(!isTried);
  const bool hasScene = Camera::GetMain() != _PlayerRaw->GetCamera();  // that came with the light
  m_studio->SetActive(isTried && !hasScene);
  if (_oMap) _oMap->SetActive(!isTried);
  _oExitBtn->SetActive(!isTried);
  _oLenExitBtn->SetActive(isTried);
  m_btnApplyLen->SetInteractable(isTried);
  ShowWorn();
}

void UI_EditorV5::CallBack_OnClickLenExitBtn() { ShowLight(nullptr); }

void UI_EditorV5::OnClick_BtnApplyLen() {
  const AvatarClassDT* light = _SelLenDT;
  ShowLight(nullptr);
  KeepLight(light);
}

static constexpr const char* KeptLight = "editor_light";

/// Null for the one that was there first.
void UI_EditorV5::KeepLight(const AvatarClassDT* light) {
  m_keptLight = light;
  GameMain::GetInstance()->f_ApplyLen(light);
  Settings::SetInt(KeptLight, light ? light->iId : 0);
  ShowWorn();
}

void UI_EditorV5::TakeKeptLight() {
  if (const int id = Settings::GetInt(KeptLight); id > 0) KeepLight(SC_Pool::Ins()->m_AvatarClassSC.f_GetSC(id));
}

}  // namespace vorlix
