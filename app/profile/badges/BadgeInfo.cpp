#include "app/profile/badges/BadgeInfo.h"

#include "engine/base/values/Text.h"
#include "engine/journey/NewApp.h"
#include "engine/reflect/Json.h"

namespace vorlix {

static BadgeInfo& TheOne() {
  static BadgeInfo one;
  return one;
}
BadgeInfo& BadgeInfo::Data() { return TheOne(); }

/// An object, or nothing at all.
static Value ReadTable(std::string_view text) {
  Value table = Trim(text).empty() ? Value() : FromJson(text);
  if (!table.IsNull() && table.GetKind() != Value::Kind::Map) throw std::runtime_error("badges are no table");
  return table;
}

void BadgeInfo::LoadDataFromText(std::string_view text) {
  decltype(m_badges) badges;
  for (auto& [id, levels] : ReadTable(text).Members()) {
    auto& badge = badges.emplace_back(id, std::nullopt).second;
    if (!levels.IsNull()) badge = BadgeData{FromValue<std::vector<BadgeLevelData>>(levels)};
  }
  m_badges = std::move(badges);
  BadgeCount = int(m_badges.size());
  SetBadgeList();
}

void BadgeInfo::SetBadgeList() {
  BadgeList.clear();
  for (auto& badge : m_badges) BadgeList.push_back(badge.first);
}

void BadgeInfo::LoadBadgeLangFromText(std::string_view text) {
  std::map<std::string, BadgeLang> texts;
  for (auto& [key, lang] : ReadTable(text).Members()) texts[key] = FromValue<BadgeLang>(lang);
  m_texts = std::move(texts);
}

std::optional<BadgeData> BadgeInfo::GetBadgeData(const std::string& id) const {
  for (auto& [known, levels] : m_badges)
    if (known == id) return levels;
  return std::nullopt;
}

BadgeLang BadgeInfo::GetBadgeLang(const std::string& key) const {
  auto found = m_texts.find(key);
  return found == m_texts.end() ? BadgeLang{"", "null", "null"} : found->second;
}

void BadgeRewards::Describe(Description<BadgeRewards>& type) {
  type.Offers<&BadgeRewards::type, &BadgeRewards::id, &BadgeRewards::count>();
}
void BadgeLevelData::Describe(Description<BadgeLevelData>& type) {
  type.Field("note", &BadgeLevelData::note)
      .Field("level", &BadgeLevelData::level)
      .Field("condition_param", &BadgeLevelData::condition_param)
      .Field("rewards", &BadgeLevelData::badge_rewards);
}
void BadgeData::Describe(Description<BadgeData>& type) { type.Field("badge_levelData", &BadgeData::badge_levelData); }
void BadgeLang::Describe(Description<BadgeLang>& type) { type.Offers<&BadgeLang::title, &BadgeLang::condition>(); }
void BadgeInfo::Describe(Description<BadgeInfo>& type) {
  using T = BadgeInfo;
  type.Offers<&T::BadgeCount, &T::BadgeList, &T::Data, &T::LoadDataFromText, &T::LoadBadgeLangFromText,
              &T::SetBadgeList, &T::GetBadgeData, &T::GetBadgeLang>();
}
static const Registered<BadgeInfo> registered;

static const ResetByNewApp reset([] {
  BadgeInfo::Data().LoadDataFromText("");
  BadgeInfo::Data().LoadBadgeLangFromText("");
});

}  // namespace vorlix
