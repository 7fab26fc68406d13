// The badges that riders can earn: their levels, what each asks for and gives, and what they're called.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/reflect/Description.h"

namespace vorlix {

struct BadgeRewards {
  std::string type;
  std::string id;  // "energy_coin", else a piece of equipment; "[gender]" may stand in it
  int count = 0;
  static void Describe(Description<BadgeRewards>& type);
};

struct BadgeLevelData {
  std::string note;
  int level = 0;
  int condition_param = 0;  // the progress that reaches it
  std::vector<BadgeRewards> badge_rewards;
  static void Describe(Description<BadgeLevelData>& type);
};

struct BadgeData {
  std::vector<BadgeLevelData> badge_levelData;
  static void Describe(Description<BadgeData>& type);
};

struct BadgeLang {
  std::string id, title;
  std::string condition;  // "[PARAM]" stands for what a level asks for
  static void Describe(Description<BadgeLang>& type);
};

class BadgeInfo : public Referable {
 public:
  static BadgeInfo& Data();

  int BadgeCount = 0;
  std::vector<std::string> BadgeList;  // ids in the order of the config

  /// Both raise std::runtime_error for a broken text, and keep what was there.
  void LoadDataFromText(std::string_view text);
  void LoadBadgeLangFromText(std::string_view text);
  void SetBadgeList();

  /// None for an unknown badge.
  std::optional<BadgeData> GetBadgeData(const std::string& id) const;
  /// By badge id, "_" and language: "BADGE_RIDE_DAY_en-US". An unknown one has "null" for its texts.
  BadgeLang GetBadgeLang(const std::string& key) const;
  static void Describe(Description<BadgeInfo>& type);

 private:
  std::vector<std::pair<std::string, std::optional<BadgeData>>> m_badges;  // as they stand in the config
  std::map<std::string, BadgeLang> m_texts;
};

}  // namespace vorlix
