#include "app/profile/badges/BadgeWall.h"

#include "app/core/MemberInfo.h"
#include "app/profile/Pictures.h"
#include "app/profile/badges/MemberBadges.h"
#include "sport/service/Badges.h"

namespace vorlix {

// ---- How far one is

int UI_Badge::GetBadgeLevel(const std::string& badge, int param) {
  constexpr int Usual = 6;  // levels of a badge
  const auto levels = MemberBadges::LevelsOf(badge);
  const auto next = std::ranges::find_if(levels, [&](auto& level) { return level.condition_param > param; });
  const int level = int(next - levels.begin()) + 1;
  return next == levels.end() ? std::min(level, std::max(Usual, int(levels.size()))) : level;
}

BadgeProgress UI_Badge::SetBadgeProgress(const std::string& badge) {
  const int param = GetBadgeParam(badge, MemberInfo::Record(), MemberInfo::Friends().size());
  return {param, GetBadgeLevel(badge, param)};
}

int BadgeProgress::CountReached(const std::vector<BadgeLevelData>& levels) const {
  return int(std::ranges::count_if(levels, [&](auto& level) { return level.condition_param <= BadgeParam; }));
}

float BadgeProgress::GetShare(const std::vector<BadgeLevelData>& levels) const {
  if (levels.empty()) return 0;
  const int asked = levels[size_t(std::min(BadgeLevel, int(levels.size())) - 1)].condition_param;
  return asked > 0 ? float(BadgeParam) / float(asked) : 1;
}

// ---- A tile

void UI_BadgeInfo::OnStarted() { GetObject().GetAbove<UI_Badge>()->AddBadgeInfo(GetName(), nowProgress); }

void UI_BadgeInfo::OnFrame() {
  if (f_badgeProgress == nowProgress) return;
  nowProgress = f_badgeProgress;
  ProgressMove(nowProgress);
  auto& wall = *GetObject().GetAbove<UI_Badge>();
  wall.AddBadgeInfo(GetName(), nowProgress);
  wall.BadgeSort();
}

/// The bar comes in from the left, behind the mask's edge.
Step UI_BadgeInfo::ProgressMove(float percentage) {
  co_await NextFrame();
  rect_progress->SetX((std::clamp(percentage / 100, 0.f, 1.f) - 1) * rect_progress->GetWidth());
  text_progress->SetText(Format(percentage, "0") + " %");
}

// ---- All of them

void UI_Badge::OnCreated() {
  m_tiles.Init(*BadgeListParent);
  btn_back->Clicked.Add({this, &UI_Badge::Close});
}

void UI_Badge::CreateBadgeItem() {
  m_tiles.Clear();
  badgeProgress.clear();
  for (auto& badge : BadgeInfo::Data().BadgeList) {
    const auto progress = SetBadgeProgress(badge);
    auto& tile = m_tiles.Add();
    tile.GetObject().SetName(badge);
    tile.SetBadgeImg(PictureOf(fmt::format("img_badge_{}", progress.BadgeLevel)));
    tile.SetBadgeTitle(MemberBadges::TextsOf(badge).title);
    tile.f_badgeProgress = progress.GetShare(MemberBadges::LevelsOf(badge)) * 100;
    tile.ProgressMove(0);
    tile.BtnBadgeInit({this, [this, badge] { MemberBadges::ShowOne(*badgeDetail, badge); }});
  }
}

void UI_Badge::AddBadgeInfo(const std::string& name, float progress) {
  for (auto& [known, value] : badgeProgress)
    if (known == name) return void(value = progress);
  badgeProgress.emplace_back(name, progress);
}

/// Of two that are as near, the one that came later stands first.
void UI_Badge::BadgeSort() {
  auto order = badgeProgress;
  std::ranges::reverse(order);
  std::ranges::stable_sort(order, std::greater(), [](auto& one) { return one.second; });
  for (auto& one : order)
    if (auto* tile = BadgeListParent->Find(one.first)) tile->SetLast();
}

void UI_BadgeInfo::Describe(Description<UI_BadgeInfo>& type) {
  using T = UI_BadgeInfo;
  type.Base<Panel>()
      .Needs<Button>()
      .Offers<&T::f_badgeProgress, &T::SetBadgeImg, &T::SetBadgeTitle, &T::BtnBadgeInit, &T::ProgressMove>();
}
void BadgeProgress::Describe(Description<BadgeProgress>& type) {
  type.Offers<&BadgeProgress::BadgeParam, &BadgeProgress::BadgeLevel>();
}
void UI_Badge::Describe(Description<UI_Badge>& type) {
  using T = UI_Badge;
  type.Base<Panel>()
      .Offers<&T::badgeDetail, &T::isSort, &T::CreateBadgeItem, &T::AddBadgeInfo, &T::BadgeSort, &T::SetBadgeProgress,
              &T::GetBadgeLevel>();
}
static const Registered<UI_BadgeInfo, UI_Badge> registered;

}  // namespace vorlix
