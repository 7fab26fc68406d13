#include "app/profile/badges/MemberBadges.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/profile/Pictures.h"
#include "engine/base/values/Text.h"
#include "sport/service/Badges.h"

namespace vorlix {

BadgeLang MemberBadges::TextsOf(const std::string& badge) {
  return BadgeInfo::Data().GetBadgeLang(badge + "_" + LanguageManager::Instance().GetNowLangKey());
}
std::vector<BadgeLevelData> MemberBadges::LevelsOf(const std::string& badge) {
  const auto data = BadgeInfo::Data().GetBadgeData(badge);
  return data ? data->badge_levelData : std::vector<BadgeLevelData>();
}

static Sprite PictureOfLevel(int level) { return PictureOf(fmt::format("img_badge_{}", level)); }

static void Fill(UI_List_BadgeInfo& entry, const std::string& badge) {
  const auto progress = UI_Badge::SetBadgeProgress(badge);
  const auto levels = MemberBadges::LevelsOf(badge);
  const int reached = progress.CountReached(levels);
  entry.SetTitle(MemberBadges::TextsOf(badge).title, TextScale());
  entry.SetImgBadgeLevel(PictureOfLevel(std::max(reached, 1)).Picture);
  entry.SetReached(reached > 0);
  entry.SetExp(progress.GetShare(levels));
}

void MemberBadges::ShowAll(UI_Achievement& page, UI_BadgeDetail& detail) {
  constexpr int OnPage = 8;
  auto& resource = *VorlixSystem::Resource;
  Object* sheet = nullptr;
  int count = 0;
  page.Init();
  for (auto& badge : BadgeInfo::Data().BadgeList) {
    if (count++ % OnPage == 0) {
      sheet = &resource.MakeUI("UI_BadgeList", *page.rect_Content);
      page.AchievementPage->AddPage(*Rectangle::Of(*sheet));
    }
    auto& entry = *resource.MakeUI("UI_List_BadgeInfo", *sheet).Get<UI_List_BadgeInfo>();
    entry.GetObject().SetName(badge);
    Fill(entry, badge);
    entry.btn_Badge->Clicked.Add({&detail, [&detail, badge] { ShowOne(detail, badge); }});
  }
}

// ---- One of them

static void ShowReward(Object& list, const BadgeRewards& reward) {
  auto& entry = VorlixSystem::Resource->MakeUI("UI_RewardItem", list);
  const bool isCoin = reward.id == "energy_coin";
  entry.Find("Picture")->Get<Image>()->SetSprite(
      PictureOf(isCoin ? "img_coin" : "img_" + Replace(reward.id, "[gender]", "male")));
  entry.Find("Text")->Get<Text>()->SetText(isCoin ? std::to_string(reward.count)
                                                  : LanguageManager::Instance().GetEquipTitle(reward.id));
}

static void ShowLevel(UI_BadgeDetail& detail, const std::string& badge, const BadgeLevelData& level) {
  const auto texts = MemberBadges::TextsOf(badge);
  detail.SetTitle(texts.title, TextScale());
  detail.SetSubtitle(GetBadgeCondition(texts.condition, level.condition_param), TextScale());
  detail.SetProgressText(UI_Badge::SetBadgeProgress(badge).BadgeParam, level.condition_param);
  detail.rect_RewardsContent->DestroyChildren();
  for (auto& reward : level.badge_rewards) ShowReward(*detail.rect_RewardsContent, reward);
}

void MemberBadges::ShowOne(UI_BadgeDetail& detail, const std::string& badge) {
  constexpr int MostLevel = 6;
  const auto levels = LevelsOf(badge);
  detail.Open();
  if (levels.empty()) return detail.SetTitle(TextsOf(badge).title, TextScale());
  for (int level = 1; level <= int(levels.size()); ++level) {
    auto& picture = VorlixSystem::Resource->MakeUI("UI_ImgBadge", *detail.rect_BadgeImgContent);
    picture.Get<Image>()->SetSprite(PictureOfLevel(level));
    detail.BadgeLevelPage->AddPage(*Rectangle::Of(picture));
  }
  const int param = UI_Badge::SetBadgeProgress(badge).BadgeParam;
  const int passed = int(std::ranges::count_if(levels, [&](auto& level) { return level.condition_param < param; }));
  const int current = std::min({passed, MostLevel, int(levels.size()) - 1});
  detail.BadgeLevelPage->ChangeToPageDirectly(current);
  ShowLevel(detail, badge, levels[size_t(current)]);
  detail.BadgeLevelPage->OnChangePage.Set(
      {&detail, [&detail, badge, levels](int level, Rectangle&) { ShowLevel(detail, badge, levels[size_t(level)]); }});
}

}  // namespace vorlix
