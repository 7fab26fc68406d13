#include "app/editor/screen/GridItem.h"

#include "app/editor/role/GameMain.h"
#include "app/editor/tables/glo_Main.h"
#include "engine/base/Clock.h"

namespace vorlix {

// ---- A cell

void GridItem::f_UpdateUI(GridItemPtr record) {
  _GridItemDT = std::move(record);
  if (_GridItemDT) m_ccButton->f_InitInfor(ItemPicture::Find(_GridItemDT->_strIcon), _GridItemDT->_strName);
}

void GridItem::f_Show() { SetActive(_GridItemDT != nullptr); }

void GridItem::f_UnShow() {
  _GridItemDT = nullptr;
  SetActive(false);
}

// ---- A measure

static DressRoleControlV3* GetRole() {
  auto* main = GameMain::GetInstance();
  return main ? main->m_CurUseRole.Get() : nullptr;
}

std::string DeformerGridItem::GetMeasure() const {
  return _GridItemDT ? NameOf(GameEM::EM_Deformer(_GridItemDT->_iClass)) : "";
}

void DeformerGridItem::InitComponent() {
  GridItem::InitComponent();
  _DeformSlider->Changed.Add({this, &DeformerGridItem::f_CallBackSlider});
  _BtnAdd->Clicked.Add({this, &DeformerGridItem::f_CallBackBtnAdd});
  _BtnSub->Clicked.Add({this, &DeformerGridItem::f_CallBackBtnSub});
}

/// Only while it's seen. What has changed meanwhile is read again.
void DeformerGridItem::OnEnabled() {
  if (!GetRole()) return;
  glo_Main::GetInstance()->m_UIMessagePool.f_AddListener(UIMessageDef::UI_InitDeform,
                                                         {this, &DeformerGridItem::f_InitSlider});
  f_InitSlider();
}
void DeformerGridItem::OnDisabled() {
  if (GetRole())
    glo_Main::GetInstance()->m_UIMessagePool.f_RemoveListener(UIMessageDef::UI_InitDeform,
                                                              {this, &DeformerGridItem::f_InitSlider});
}

void DeformerGridItem::f_UpdateUI(GridItemPtr record) {
  GridItem::f_UpdateUI(std::move(record));
  if (_GridItemDT) GetObject().SetName(GetMeasure());
  f_InitSlider();
}

void DeformerGridItem::f_InitSlider() {
  auto* role = GetRole();
  if (!role || !_GridItemDT) return;
  _DeformSlider->SetValueQuietly(role->f_GetDeformerValue(GetMeasure()));
  ShowValue(_DeformSlider->GetValue());
}

void DeformerGridItem::f_CallBackSlider(float value) {
  auto* role = GetRole();
  if (!role || !_GridItemDT) return;
  role->f_Deformer(GetMeasure(), value);
  ShowValue(value);
  glo_Main::GetInstance()->m_GameMessagePool.f_Broadcast(UIMessageDef::UI_DeformChange);
}

void DeformerGridItem::ShowValue(float value) { m_value->SetText(std::to_string(int(std::lround(value)))); }

/// A finger that trembles doesn't count twice.
void DeformerGridItem::Move(float way) {
  constexpr double Pause = 0.05;
  const double now = Clock::RealTime();
  if (m_stepTime >= 0 && now - m_stepTime < Pause) return;
  m_stepTime = now;
  _DeformSlider->SetValue(_DeformSlider->GetValue() + way);
}

void GridItem::Describe(Description<GridItem>& type) { type.Needs<ccButton>(); }
void EditorGridItem::Describe(Description<EditorGridItem>& type) { type.Base<GridItem>(); }
void UI_LogoGrids::Describe(Description<UI_LogoGrids>& type) { type.Base<GridItem>(); }
void DeformerGridItem::Describe(Description<DeformerGridItem>& type) {
  type.Base<GridItem>().Offers<&DeformerGridItem::_AddValue, &DeformerGridItem::_SubValue>();
}
static const Registered<GridItem, EditorGridItem, UI_LogoGrids, DeformerGridItem> registered;

}  // namespace vorlix
