#include "app/profile/badges/BadgePages.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/profile/Pictures.h"
#include "engine/base/values/Text.h"
#include "sport/service/Badges.h"

namespace vorlix {

constexpr int BadgesOnPage = 8;

static BadgeLang TextsOf(const std::string& badge) {
  return BadgeInfo::Data().GetBadgeLang(badge + "_" + LanguageManager::Instance().GetNowLangKey());
}
static std::vector<BadgeLevelData> LevelsOf(const std::string& badge) {
  const auto data = BadgeInfo::Data().GetBadgeData(badge);
  return data ? data->badge_levelData : std::vector<BadgeLevelData>();
}

// ---- How far one is

int BadgeProgress::GetBadgeLevel(const std::vector<BadgeLevelData>& levels, int param) {
  constexpr int Usual = 6;  // levels of a badge
  const auto next = std::ranges::find_if(levels, [&](auto& level) { return level.condition_param > param; });
  const int level = int(next - levels.begin()) + 1;
  return next == levels.end() ? std::min(level, std::max(Usual, int(levels.size()))) : level;
}

int BadgeProgress::CountReached(const std::vector<BadgeLevelData>& levels) const {
  return int(std::ranges::count_if(levels, [&](auto& level) { return level.condition_param <= BadgeParam; }));
}

float BadgeProgress::GetShare(const std::vector<BadgeLevelData>& levels) const {
  if (levels.empty()) return 0;
  const int asked = levels[size_t(std::min(BadgeLevel, int(levels.size())) - 1)].condition_param;
  return asked > 0 ? float(BadgeParam) / float(asked) : 1;
}

BadgeProgress BadgeProgress::Of(const std::string& badge) {
  const int param = GetBadgeParam(badge, MemberInfo::Record(), MemberInfo::Friends().size());
  return {param, GetBadgeLevel(LevelsOf(badge), param)};
}

// ---- One of many

void UI_List_BadgeInfo::Show(const std::string& badge) {
  const auto progress = BadgeProgress::Of(badge);
  const auto levels = LevelsOf(badge);
  const int reached = progress.CountReached(levels);
  text_Title.Set(TextsOf(badge).title);
  img_BadgeLevel->SetSprite(PictureOf(fmt::format("img_badge_{}", std::max(reached, 1))));
  img_BadgeLevel->SetAlpha(reached > 0 ? 1 : 0.3f);
  SetExp(progress.GetShare(levels));
}

/// The bar rises from below, inside the card's round corners.
void UI_List_BadgeInfo::SetExp(float share) {
  constexpr float Height = 340;
  rect_ExpBar->SetHeight(std::clamp(share, 0.f, 1.f) * Height);
}

void UI_Achievement::OnEnabled() {
  auto& resource = *VorlixSystem::Resource;
  AchievementPage->Init();
  Object* page = nullptr;
  int count = 0;
  for (auto& badge : BadgeInfo::Data().BadgeList) {
    if (count++ % BadgesOnPage == 0) {
      page = &resource.MakeUI("UI_BadgeList", *rect_Content);
      AchievementPage->AddPage(*Rectangle::Of(*page));
    }
    auto& entry = resource.MakeUI("UI_List_BadgeInfo", *page);
    entry.SetName(badge);
    entry.Get<UI_List_BadgeInfo>()->Show(badge);
    entry.Get<Button>()->Clicked.Add({this, [this, badge] { OnBadge(badge); }});
  }
}

// ---- All at once

void UI_BadgeInfo::Show(const std::string& badge) {
  const auto progress = BadgeProgress::Of(badge);
  GetObject().SetName(badge);
  img_badge->SetSprite(PictureOf(fmt::format("img_badge_{}", progress.BadgeLevel)));
  text_badgeTitle.Set(TextsOf(badge).title);
  ProgressMove(progress.GetShare(LevelsOf(badge)) * 100);
}

/// The bar comes in from the left, behind the mask's edge.
void UI_BadgeInfo::ProgressMove(float percentage) {
  m_progress = percentage;
  const float width = rect_progress->GetWidth();
  rect_progress->SetX((std::clamp(percentage / 100, 0.f, 1.f) - 1) * width);
  text_progress->SetText(Format(percentage, "0") + " %");
}

void UI_Badge::OnCreated() {
  m_tiles.Init(*BadgeListParent);
  btn_back->Clicked.Add({this, &UI_Badge::Close});
}

void UI_Badge::Open() {
  SetActive(true);
  m_tiles.Clear();
  std::vector<UI_BadgeInfo*> tiles;
  for (auto& badge : BadgeInfo::Data().BadgeList) {
    auto& tile = m_tiles.Add();
    tile.Show(badge);
    tile.Get<Button>()->Clicked.Add({this, [this, badge] { OnBadge(badge); }});
    tiles.push_back(&tile);
  }
  std::ranges::stable_sort(tiles, std::greater(), &UI_BadgeInfo::GetProgress);
  for (auto* tile : tiles) tile->GetObject().SetLast();
}

// ---- What it asks for

void UI_BadgeDetail::OnCreated() {
  btn_close->Clicked.Add({this, &UI_BadgeDetail::Close});
  BadgeLevelPage->OnChangePage.Add({this, [this](int level, Rectangle&) { ShowLevel(level); }});
}

/// On the level that's being worked on; one that was reached exactly is still looked at.
void UI_BadgeDetail::Open(const std::string& badge) {
  constexpr int MostLevel = 6;
  m_badge = badge;
  m_levels = LevelsOf(badge);
  SetActive(true);
  BadgeLevelPage->Init();
  for (int level = 1; level <= int(m_levels.size()); ++level) {
    auto& picture = VorlixSystem::Resource->MakeUI("UI_ImgBadge", *rect_BadgeImgContent);
    picture.Get<Image>()->SetSprite(PictureOf(fmt::format("img_badge_{}", level)));
    BadgeLevelPage->AddPage(*Rectangle::Of(picture));
  }
  const int param = BadgeProgress::Of(badge).BadgeParam;
  const int passed = int(std::ranges::count_if(m_levels, [&](auto& level) { return level.condition_param < param; }));
  const int current = std::min({passed, MostLevel, int(m_levels.size()) - 1});
  if (current > 0) BadgeLevelPage->ChangeToPageDirectly(current);
  ShowLevel(std::max(current, 0));
  StartOn(*this, RunShowOpen());
}

void UI_BadgeDetail::ShowLevel(int number) {
  rect_RewardsContent->DestroyChildren();
  const auto texts = TextsOf(m_badge);
  text_title.Set(texts.title);
  text_subtitle.Set("");
  text_progress->SetText("");
  if (number < 0 || number >= int(m_levels.size())) return;
  const auto& level = m_levels[size_t(number)];
  text_subtitle.Set(GetBadgeCondition(texts.condition, level.condition_param));
  text_progress->SetText(fmt::format("<size=84><color=#05ebfa>{}</color></size> / {}",
                                     BadgeProgress::Of(m_badge).BadgeParam, level.condition_param));
  for (auto& reward : level.badge_rewards) {
    auto& entry = VorlixSystem::Resource->MakeUI("UI_RewardItem", *rect_RewardsContent);
    const bool isCoin = reward.id == "energy_coin";
    entry.Find("Picture")->Get<Image>()->SetSprite(
        PictureOf(isCoin ? "img_coin" : "img_" + Replace(reward.id, "[gender]", "male")));
    entry.Find("Text")->Get<Text>()->SetText(isCoin ? std::to_string(reward.count)
                                                    : LanguageManager::Instance().GetEquipTitle(reward.id));
  }
}

void UI_List_BadgeInfo::Describe(Description<UI_List_BadgeInfo>& type) { type.Needs<Button>(); }
void UI_BadgeInfo::Describe(Description<UI_BadgeInfo>& type) { type.Needs<Button>(); }
void UI_Badge::Describe(Description<UI_Badge>&) {}
void UI_Achievement::Describe(Description<UI_Achievement>&) {}
void UI_BadgeDetail::Describe(Description<UI_BadgeDetail>& type) { type.Base<DialogWindow>(); }
static const Registered<UI_List_BadgeInfo, UI_BadgeInfo, UI_Badge, UI_Achievement, UI_BadgeDetail> registered;

}  // namespace vorlix
