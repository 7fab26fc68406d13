#include "app/profile/badges/BadgePages.h"

namespace vorlix {

/// The bar rises from below, inside the card's round corners.
void UI_List_BadgeInfo::SetExp(float share) {
  constexpr float Height = 340;
  rect_ExpBar->SetHeight(std::clamp(share, 0.f, 1.f) * Height);
}

void UI_BadgeDetail::Open() {
  SetActive(true);
  Init();
  RunShowOpen();
}

void UI_BadgeDetail::Close() {
  BadgeLevelPage->OnChangePage.Clear();
  rect_RewardsContent->DestroyChildren();
  for (Text* text : {&*text_title, &*text_subtitle, &*text_progress}) text->SetText("");
  SetActive(false);
}

void UI_BadgeDetail::SetProgressText(int nowExp, int nextExp) {
  text_progress->SetText(fmt::format("<size=84><color=#05ebfa>{}</color></size> / {}", nowExp, nextExp));
}

void UI_List_BadgeInfo::Describe(Description<UI_List_BadgeInfo>& type) {
  using T = UI_List_BadgeInfo;
  type.Base<Panel>()
      .Needs<Button>()
      .Offers<&T::btn_Badge, &T::isSetInfo, &T::SetTitle, &T::SetImgBadgeLevel, &T::SetReached, &T::SetExp>();
}
void UI_BadgeDetail::Describe(Description<UI_BadgeDetail>& type) {
  using T = UI_BadgeDetail;
  type.Base<DialogWindow>()
      .Offers<&T::BadgeLevelPage, &T::rect_BadgeImgContent, &T::rect_RewardsContent, &T::Init, &T::InitBtnClose,
              &T::Open, &T::Close, &T::SetTitle, &T::SetSubtitle, &T::SetProgressText>();
}
void UI_Achievement::Describe(Description<UI_Achievement>& type) {
  using T = UI_Achievement;
  type.Base<Panel>().Offers<&T::AchievementPage, &T::rect_Content, &T::btn_closest, &T::Init>();
}
static const Registered<UI_List_BadgeInfo, UI_BadgeDetail, UI_Achievement> registered;

}  // namespace vorlix
