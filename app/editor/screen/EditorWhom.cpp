// The editor's page: gender, detail, race and skin.
#include "app/avatar/files/DesignFiles.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/editor/screen/UI_EditorV5.h"
#include "app/ui/dialogs/UI_Signal.h"
#include "engine/base/Log.h"

namespace vorlix {
namespace {

/// Which list an entry belongs to.
struct PageClass {
  static constexpr const char *Gender = "Gender", *Race = "Race", *Mesh = "Mesh", *Skin = "Skin";
};
constexpr Vec2 Gaps{5, 5};
constexpr int LowDetail = 0, HighDetail = 1;

void Add(GridItemList& list, int id, const std::string& name, const char* bundle, const std::string& icon) {
  if (std::ranges::none_of(list, [&](auto& one) { return one->_iId == id; }))
    list.push_back(std::make_shared<GridItemDT>(GridItemDT{id, EditorText(name), bundle, icon, 0, {}, false}));
}

}  // namespace

/// A list without entries isn't there.
void UI_EditorV5::FillPage(GridPageView& page, GridPageView::List list, const GridShape& shape, int64_t chosen,
                           Action<GridItem&> onClick) {
  page.SetActive(!list->empty());
  if (list->empty()) return Log::Error("{}: 選項數量為空，請檢查EnumType腳本設置", page.GetName());
  page.f_Reset();
  page.f_Init(1, 0, std::move(list), shape, std::move(onClick));
  page.f_IsSelItem(0, chosen);
}

void UI_EditorV5::f_InitPageView() {
  const auto genders = std::make_shared<GridItemList>(), races = std::make_shared<GridItemList>(),
             details = std::make_shared<GridItemList>();
  for (auto* row : SC_Pool::Ins()->m_AvaterRaceSC.f_GetAll()) {
    if (row->iGender != 0)
      Add(*genders, row->iGender, SCTools::f_GetGenderNameForEnum(row->iGender), PageClass::Gender,
          row->iGender == 2 ? "icon_woman" : "icon_man");
    Add(*races, row->iRace, SCTools::f_GetRaceNameForEnum(row->iRace), PageClass::Race,
        fmt::format("avatar_{}_{}", row->iRace, StaticValue::iGender));
  }
  Add(*details, LowDetail, "MESH_LOW", PageClass::Mesh, "");
  Add(*details, HighDetail, "MESH_HIGH", PageClass::Mesh, "");
  const Action<GridItem&> onClick{this, &UI_EditorV5::CallBack_OnSettingBtn};
  FillPage(*_GenderPage, genders, {1, 3, Gaps, true}, StaticValue::iGender, onClick);
  FillPage(*_RacePage, races, {7, 1, Gaps}, StaticValue::iRace, onClick);
  FillPage(*_MeshPage, details, {1, 2, Gaps, true}, StaticValue::iMesh, onClick);
  ShowSavedRaces();
  f_InitSkinPage();
}

void UI_EditorV5::f_InitSkinPage() {
  const int gender = StaticValue::iGender, race = StaticValue::iRace;
  const auto* row = SC_Pool::Ins()->f_GetAvatarRace(gender, race);
  if (!row) return Log::Error("未找到對應人種資料_性別：{}   人種：{}", gender, race);
  const auto skins = std::make_shared<GridItemList>();
  for (int i = 0; i < int(row->szSkinNameArray.size()); ++i)
    Add(*skins, i, row->szSkinNameArray[size_t(i)], PageClass::Skin, row->GetSkin(i, StaticValue::iMesh).hue);
  int worn = _RoleControl->f_GetAvatarID(int(GameEM::EM_RolePart::skin));
  if (worn < 0 || worn >= int(skins->size())) _RoleControl->f_ChangeSkin(worn = 0);
  FillPage(*_SkinPage, skins, {4, 1, Gaps}, worn, {this, &UI_EditorV5::CallBack_OnSettingBtn});
}

/// A check mark for those with a body of their own.
void UI_EditorV5::ShowSavedRaces() {
  for (auto* cell : _RacePage->GetCells()) {
    const auto& race = cell->f_GetGridItemDT();
    if (auto* shown = dynamic_cast<UI_LogoGrids*>(cell); shown && race)
      shown->ShowSaved(!DesignFiles::Read(AvatarFiles::NameFor(StaticValue::iGender, int(race->_iId), "Race")).empty());
  }
}

// ---- Another one

void UI_EditorV5::CallBack_OnSettingBtn(GridItem& cell) {
  const int id = int(cell.f_GetGridItemDT()->_iId);
  const std::string& what = cell.f_GetGridItemDT()->_strBundle;
  if (what == PageClass::Skin) return _RoleControl->f_ChangeSkin(id);
  if (what == PageClass::Mesh) {
    StaticValue::iMesh = id;
    f_ResetRole(true);
    if (m_openMenu) ShowGroups(*m_openMenu);
    return f_InitSkinPage();
  }
  const int gender = what == PageClass::Gender ? id : StaticValue::iGender,
            race = what == PageClass::Race ? id : StaticValue::iRace;
  if (gender == StaticValue::iGender && race == StaticValue::iRace) return;
  _GenderPage->f_IsSelItem(0, StaticValue::iGender), _RacePage->f_IsSelItem(0, StaticValue::iRace);  // until he comes
  const auto change = [=, this] { ChangeWhom(gender, race); };
  HasNewBody() || _RoleControl->HasMovedPoints() ? AskFirst("EDIT_ASK_BODY", {this, change}) : change();
}

/// Who comes has his own body, and wears what the one before him was given; until then what was saved for him.
void UI_EditorV5::ChangeWhom(int gender, int race) {
  constexpr float Shown = 4;
  const Bytes dress = _RoleControl->f_CreateAvatarBuf();
  const bool isSaved = dress == m_saved.dress || dress == m_cameIn;
  ForgetUnsaved();
  StaticValue::iGender = gender, StaticValue::iRace = race;
  f_ResetRole(false);
  f_InitPageView();
  f_InitScrollDlg();
  m_cameIn = isSaved ? _RoleControl->f_CreateAvatarBuf() : Bytes();
  if (HasNewLook() && !GameMain::FindAvatarBuf(gender, race).empty())
    VorlixSystem::System->SignalUI->ShowSignal(TextOf("EDIT_CAME_ALONG"), Shown);
  OfferUnsaved();
}

/// The old figure stays in view until the new one stands there.
void UI_EditorV5::f_ResetRole(bool keepsBody) {
  const auto before = _RoleControl->GetDesign();
  const int animation = _RoleControl->m_iCurPlayerAnimDT();
  const Quat turn = _RoleControl->GetObject().GetRotation();
  f_InitRoleControl();
  keepsBody ? _RoleControl->Wear(before) : TakeSaved();
  if (!keepsBody && m_hasDressed) _RoleControl->f_LoadAvatarBuf(before.dress, false);
  Object& role = _RoleControl->GetObject();
  _BGSceneInfor->f_OpenMainObj(role, true);
  role.SetRotation(turn);
  f_InitPos();
  WireRole();
  f_ResetRoleAnim(animation);
  m_points->Show(_RoleControl.Get(), _PlayerRaw->GetCamera());
  _CameraManager.f_InitMainPos(role.GetParent());
  LookAt(m_lookTarget, m_lookMenu);
}

}  // namespace vorlix
