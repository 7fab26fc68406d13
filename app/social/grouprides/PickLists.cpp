#include "app/social/grouprides/PickLists.h"

#include "app/core/helpers/Utility.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

template <class... Texts>
static void Paint(bool isChosen, Texts&... texts) {
  (texts->SetColour(isChosen ? Utility::GetHighLightColor() : Colour{1, 1, 1, 1}), ...);
}

void Item_MenuRoute::Show(const std::string& name, const std::string& about, float km, float climb, float grade,
                          bool isChosen) {
  m_name.Set(name);
  m_about->SetText(about);
  m_distance->SetText(Format(km, "0.0") + " km");
  m_climb->SetText(Format(climb, "0") + " m");
  m_grade->SetText(Format(grade, "0.0") + " %");
  m_selected->SetActive(isChosen);
  Paint(isChosen, m_name, m_distance, m_climb, m_grade);
}

void Item_MenuERGLesson::Show(const std::string& name, const std::string& about, const LessonInfo& lesson, int ftp,
                              bool isChosen) {
  m_name.Set(name);
  m_about->SetText(Utility::ForceToOneLine(about));
  m_duration->SetText(Utility::VorlixTotalTimeFormat(lesson.Duration));
  m_stress->SetText(std::to_string(lesson.GetStress(ftp)));
  m_ChartTool->SetSteps(WorkoutDrawing::StepsOf(lesson, 0));
  m_selected->SetActive(isChosen);
  Paint(isChosen, m_name, m_duration, m_stress);
}

void Item_MenuRoute::Describe(Description<Item_MenuRoute>& type) {
  type.Offers<&Item_MenuRoute::btn_Item, &Item_MenuRoute::Show>();
}
void Item_MenuERGLesson::Describe(Description<Item_MenuERGLesson>& type) {
  type.Offers<&Item_MenuERGLesson::btn_Item, &Item_MenuERGLesson::Show>();
}
void UI_GroupRideRoute::Describe(Description<UI_GroupRideRoute>& type) {
  type.Offers<&UI_GroupRideRoute::OnScrollBottom, &UI_GroupRideRoute::CreateItem, &UI_GroupRideRoute::Close>();
}
void UI_GroupRideERGListMenu::Describe(Description<UI_GroupRideERGListMenu>& type) {
  using T = UI_GroupRideERGListMenu;
  type.Offers<&T::OnScrollBottom, &T::onScrollTop, &T::CreateItem, &T::Clear, &T::Close>();
}
static const Registered<Item_MenuRoute, Item_MenuERGLesson, UI_GroupRideRoute, UI_GroupRideERGListMenu> registered;

}  // namespace vorlix
