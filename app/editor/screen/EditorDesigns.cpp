// The editor's page: looks that are kept under a name, and the one that nobody has saved yet.
#include "app/avatar/files/DesignFiles.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/editor/screen/UI_EditorV5.h"
#include "app/editor/tables/glo_Main.h"
#include "app/ui/dialogs/UI_Signal.h"
#include "engine/base/values/Text.h"

namespace vorlix {

void UI_EditorV5::Wear(const DressRoleControlV3::Design& design) {
  _RoleControl->Wear(design);
  f_InitPos();
  glo_Main::GetInstance()->m_UIMessagePool.f_Broadcast(UIMessageDef::UI_InitDeform);
  ShowWorn();
  f_InitSkinPage();
  if (!_bUseDeformMenu) f_ChangeBodyHight();
}

// ---- Under a name

void UI_EditorV5::AddDesigns() {
  for (auto* menu : SCTools::f_GetMenuListAll())
    if (menu->szEnumName == "Designs")
      for (auto& [id, name] : m_designs.f_GetFileList())
        _ScrollDlg->f_AddPagesScrollItem(menu->iMenuIndex, {id, name, "", menu->szIcon, menu->iData, name, false});
}

void UI_EditorV5::WearDesign(const std::string& name) {
  m_designName->SetText(name);  // so that a torn one can be removed
  const auto design = DressRoleControlV3::Design::Read(DesignFiles::Read(name + ".Avat"));
  if (design.body.empty()) return VorlixSystem::System->ShowMessage("EDIT_DESIGN_TORN", "BTN_LABEL_OK");
  Wear(design);
}

/// What the field says; null when it's new.
const FilePoolDT* UI_EditorV5::GetNamedDesign() const { return m_designs.f_GetFile(Trim(m_designName->GetText())); }

void UI_EditorV5::ShowNamedDesign() { m_btnDropDesign->SetActive(GetNamedDesign() != nullptr); }

void UI_EditorV5::OnClick_BtnKeepDesign() {
  const std::string name(Trim(m_designName->GetText()));
  if (!FilePool::IsName(name)) return VorlixSystem::System->ShowMessage("EDIT_DESIGN_NO_NAME", "BTN_LABEL_OK");
  if (!GetNamedDesign()) return KeepDesign(name);
  const auto answer = [this, name](int button) {
    if (button == 1) KeepDesign(name);
  };
  Ask(Replace(TextOf("EDIT_ASK_REPLACE"), "{0}", name), "BTN_LABEL_CANCEL", "BTN_LABEL_OK", {this, answer});
}

void UI_EditorV5::KeepDesign(const std::string& name) {
  constexpr float Shown = 3;
  if (!TryOnDisk([&] { m_designs.f_SaveFile(name, _RoleControl->f_CreateBuf()); })) return;
  f_InitScrollDlg();
  ShowNamedDesign();
  const int id = GetNamedDesign()->iId, menu = m_openMenu->iData;
  _ScrollDlg->f_SetPageSelItem(id, menu);
  _ScrollDlg->f_GetPageForClass(menu)->rollPosByPageByIndex(id - 1);
  VorlixSystem::System->SignalUI->ShowWelldone(TextOf("EDIT_DESIGN_KEPT"), Shown);
}

void UI_EditorV5::OnClick_BtnDropDesign() {
  const std::string name = GetNamedDesign()->m_strFileName;
  const auto answer = [this, name](int button) {
    if (button != 1 || !TryOnDisk([&] { m_designs.f_DelFile(name); }, "EDIT_NOT_REMOVED")) return;
    m_designName->SetText("");
    f_InitScrollDlg();
  };
  Ask(Replace(TextOf("EDIT_ASK_DROP"), "{0}", name), "BTN_LABEL_CANCEL", "BTN_LABEL_REMOVE", {this, answer});
}

// ---- Not saved yet: the role's file has it for as long, and outlives the app

static std::string UnsavedName(int gender, int race) { return AvatarFiles::NameFor(gender, race, "Role"); }

/// Begins with whoever was worked on when the app ended.
void UI_EditorV5::FindUnsaved() {
  for (auto* row : SC_Pool::Ins()->m_AvaterRaceSC.f_GetAll())
    if (DesignFiles::Has(UnsavedName(row->iGender, row->iRace)))
      StaticValue::iGender = row->iGender, StaticValue::iRace = row->iRace;
}

void UI_EditorV5::OfferUnsaved() {
  const int gender = StaticValue::iGender, race = StaticValue::iRace;
  if (!DesignFiles::Has(UnsavedName(gender, race))) return;
  const Bytes look = GameMain::f_CreateRoleBuf(gender, race);
  const auto design = DressRoleControlV3::Design::Read(look);
  if (design.body.empty() || look == _RoleControl->f_CreateBuf()) return ForgetUnsaved();
  const auto answer = [this, design](int button) { button == 1 ? Wear(design) : ForgetUnsaved(); };
  Ask(TextOf("EDIT_ASK_GO_ON"), "BTN_LABEL_DISCARD", "BTN_LABEL_CONT", {this, answer});
}

void UI_EditorV5::ForgetUnsaved() {
  _RoleControl->_useAutoSave = false;
  const std::string name = UnsavedName(StaticValue::iGender, StaticValue::iRace);
  if (DesignFiles::Has(name)) DesignFiles::Remove(name);
}

}  // namespace vorlix
