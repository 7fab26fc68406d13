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
  std::map<std::string, BadgeData> badges;
  std::vector<std::string> ids;
  for (auto& [id, levels] : ReadTable(text).Members()) {
    ids.push_back(id);
    if (!levels.IsNull()) badges[id].badge_levelData = FromValue<std::vector<BadgeLevelData>>(levels);
  }
  m_badges = std::move(badges);
  BadgeList = std::move(ids);
  BadgeCount = int(BadgeList.size());
}

void BadgeInfo::LoadBadgeLangFromText(std::string_view text) {
  std::map<std::string, BadgeLang> texts;
  for (auto& [key, lang] : ReadTable(text).Members()) texts[key] = FromValue<BadgeLang>(lang);
  m_texts = std::move(texts);
}

std::optional<BadgeData> BadgeInfo::GetBadgeData(const std::string& id) const {
  auto found = m_badges.find(id);
  return found == m_badges.end() ? std::nullopt : std::optional(found->second);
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
  type.Offers<&BadgeInfo::BadgeCount, &BadgeInfo::BadgeList, &BadgeInfo::Data, &BadgeInfo::GetBadgeData,
              &BadgeInfo::GetBadgeLang>();
}
static const Registered<BadgeInfo> registered;

static const ResetByNewApp reset([] {
  BadgeInfo::Data().LoadDataFromText("");
  BadgeInfo::Data().LoadBadgeLangFromText("");
});

}  // namespace vorlix
