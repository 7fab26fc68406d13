#include "app/social/grouprides/UI_GroupRideHome.h"

namespace vorlix {

static const std::string CoverName = "cover0";

void UI_GroupRideHome::SetCount(int count) {
  m_notice->SetActive(false), btn_Retry->SetActive(false);
  const int shown = m_UIScroll_PageByPage->GetCurrentPage();  // whoever has joined a ride there comes back to it
  m_items.SetCount(*m_UIScroll_PageByPage, *m_itemBase, count);
  m_UIScroll_PageByPage->ChangeToPageDirectly(shown);
}

void UI_GroupRideHome::ShowNotice(const std::string& text, bool canRetry) {
  SetCount(0);
  m_notice->SetActive(true), btn_Retry->SetActive(canRetry);
  m_notice->SetText(text);
}

GroupRideMode UI_GroupRideMode::GetModeValue() const {
  return m_modes[1]->IsOn()   ? GroupRideMode::Workout
         : m_modes[2]->IsOn() ? GroupRideMode::Smart
                              : GroupRideMode::Challenge;
}

void UI_GroupRideMode::FixMode() {
  constexpr float Dim = 0.35f;
  m_title.Show("GROUPRIDE_EDIT");
  for (auto& mode : m_modes) {
    mode->SetInteractable(mode->IsOn());
    if (!mode->IsOn()) FindChild<Text>(mode->GetObject(), "Text")->SetColour({1, 1, 1, Dim});
    if (!mode->IsOn()) FindChild<Image>(mode->GetObject(), "Icon")->SetColour({1, 1, 1, Dim});
  }
}

void UI_GroupRideMode::SetCover(const std::string& id) {
  for (size_t i = 0; i < m_covers.size(); ++i)
    if (id == CoverName + std::to_string(i + 1)) m_covers[i].SetOn(true);
}
std::string UI_GroupRideMode::GetCover() const {
  for (size_t i = 0; i < m_covers.size(); ++i)
    if (m_covers[i].IsOn()) return CoverName + std::to_string(i + 1);
  return CoverName + "1";
}

void UI_GroupRideHome::Describe(Description<UI_GroupRideHome>& type) {
  using T = UI_GroupRideHome;
  type.Offers<&T::btn_Back, &T::btn_Create, &T::btn_Title, &T::btn_Filter, &T::btn_Retry, &T::SetTitle, &T::SetCount,
              &T::GetItem, &T::ShowNotice>();
}
void UI_GroupRideMode::Describe(Description<UI_GroupRideMode>& type) {
  using T = UI_GroupRideMode;
  type.Offers<&T::btn_OK, &T::btn_Cancel, &T::ChoiseMode, &T::FixMode, &T::GetModeValue, &T::SetCover, &T::GetCover,
              &T::Close>();
}
static const Registered<UI_GroupRideHome, UI_GroupRideMode> registered;

}  // namespace vorlix
