#include "app/social/grouprides/PickLists.h"

#include "app/training/Ftp.h"
#include "engine/base/Log.h"

namespace vorlix {

// ---- A route

void Item_MenuRoute::SetTextColor(Colour colour) {
  for (auto* text : {&m_name, &m_about, &m_distance, &m_climb, &m_grade}) (*text)->SetColour(colour);
}

void Item_MenuRoute::OnEnabled() {
  CloseTextMarquee();
  m_name->GetRectangle().SetX(0);
  Marquee();
}
Step Item_MenuRoute::Marquee() {
  co_await Until([this] { return m_name->GetPreferredWidth() > m_mask->GetWidth(); });
  TextMarquee(*m_name, m_mask->GetWidth());
}

// ---- A workout

void Item_MenuERGLesson::SetERGDesc(const std::string& about) {
  Log::Info("SetERGDesc={}", about);
  m_about->SetText(about);
}
void Item_MenuERGLesson::SetDuration(const std::string& duration) {
  Log::Info("SetDuration={}", duration);
  m_duration->SetText(duration);
}
void Item_MenuERGLesson::SetTextColor(bool isSelected) {
  const Colour colour = isSelected ? Colour{5 / 255.f, 235 / 255.f, 250 / 255.f, 1} : Colour{1, 1, 1, 1};
  m_name->SetColour(colour), m_duration->SetColour(colour), m_stress->SetColour(colour);
}
void Item_MenuERGLesson::SetDataToChart(const LessonInfo& lesson) { m_ChartTool->SetLesson(lesson, TrainingFtp()); }

void UI_GroupRideERGListMenu::Init() {
  PickList::Init();
  m_hearsPulls = true;
  WhenMoreIsWanted(*scroll_Rankings, {this, &UI_GroupRideERGListMenu::OnPulled, true});
  WhenPulled(*scroll_Rankings, false, {this, &UI_GroupRideERGListMenu::OnPulled, false});
}
void UI_GroupRideERGListMenu::OnPulled(bool isAtEnd) {
  if (m_hearsPulls && m_items.size() > 0) isAtEnd ? OnScrollBottom() : onScrollTop();
}

// ---- For the library

void PickItem::Describe(Description<PickItem>& type) { type.Offers<&PickItem::SetSelected, &PickItem::SetItemClick>(); }
void Item_MenuRoute::Describe(Description<Item_MenuRoute>& type) {
  using T = Item_MenuRoute;
  type.Base<PickItem>();
  type.Offers<&T::SetRouteName, &T::SetRouteDesc, &T::SetDis, &T::SetEle, &T::SetGrade, &T::SetTextColor,
              &T::TextMarquee, &T::CloseTextMarquee>();
}
void Item_MenuERGLesson::Describe(Description<Item_MenuERGLesson>& type) {
  using T = Item_MenuERGLesson;
  type.Base<PickItem>();
  type.Offers<&T::SetERGName, &T::SetERGDesc, &T::SetDuration, &T::SetStress, &T::SetTextColor, &T::InitLessonTexture,
              &T::SetDataToChart>();
}
void UI_GroupRideRoute::Describe(Description<UI_GroupRideRoute>& type) {
  using T = UI_GroupRideRoute;
  type.Offers<&T::Init, &T::CreateItem, &T::InitBtnBG, &T::Close>();
}
void UI_GroupRideERGListMenu::Describe(Description<UI_GroupRideERGListMenu>& type) {
  using T = UI_GroupRideERGListMenu;
  type.Offers<&T::OnScrollBottom, &T::onScrollTop, &T::Init, &T::CreateItem, &T::InitBtnBG, &T::Clear, &T::ExitMenu,
              &T::Close>();
}
static const Registered<Item_MenuRoute, Item_MenuERGLesson, UI_GroupRideRoute, UI_GroupRideERGListMenu> registered;

}  // namespace vorlix
