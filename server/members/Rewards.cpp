// Gifts: for each month's kilometres, for badges, and those of makers whose trainers are connected.
#include "server/base/Texts.h"
#include "server/members/Members.h"
#include "sport/service/Badges.h"

namespace vorlix {
namespace {

/// Who brings a partner's trainer gets these, under the names that the partner gave them.
constexpr std::pair<const char*, int> partnerGifts[] = {{"sp_2020_tamric_team_jersey_short_[gender]_001", 1210},
                                                        {"sp_2020_tamric_team_pants_short_[gender]_001", 1303}};

void Own(Call& call, int64_t equipment) {
  call.data.Run("INSERT OR IGNORE INTO equipments VALUES (?, ?)", {call.member, equipment});
}

Answer AddGifts(Call& call) {
  const Value wish = call.Body();
  for (const Value& name : wish.Items()) {
    auto isIt = [&](auto& gift) { return name.ToText() == gift.first; };
    auto gift = std::find_if(std::begin(partnerGifts), std::end(partnerGifts), isIt);
    if (gift == std::end(partnerGifts)) return {403, ""};  // all else is earned or bought
    Own(call, gift->second);
  }
  return {201, ""};
}

// ---- Kilometres

struct Season {
  int number;
  DateTime start, end;
  explicit Season(DateTime now) {
    const auto day = now.Split();
    number = day.year * 12 + day.month - 1;
    start = DateTime::Of(day.year, day.month, 1);
    end = start.AddMonths(1);
  }
};

/// A ride over the season's end counts when it's over: for the old one nobody could take a gift any more.
double KilometresIn(Call& call, const Season& season) {
  return call.data
      .Cell(
          "SELECT total(activity_distance_km) FROM activities WHERE member_id = ? AND activity_end_time >= ? AND "
          "activity_end_time < ?",
          {call.member, WireDate(season.start), WireDate(season.end)})
      .ToNumber();
}

bool Has(const Value& list, const Value& wanted) { return std::ranges::count(list.Items(), wanted) > 0; }

/// All gifts of the season, a row each, as the app lists them. Seasons give the same things, and the shop sells them:
/// who has one already gets what it's worth, under a number of its own.
Value GiftsOf(Call& call, const Season& season) {
  constexpr int Worth = 1000;
  const Value owned = EquipmentsOf(call, call.member);
  Value gifts = Value::Array(),
        claimed = Column(call.data.Rows("SELECT reward_id FROM mileage_claims WHERE member_id = ? AND season_id = ?",
                                        {call.member, season.number}));
  int level = 0;
  for (const Value& step : call.content.Description()["mileage"].Items()) {
    ++level;
    int number = 0;
    for (const Value& gift : step["gifts"].Items()) {
      int id = level * 10 + ++number;
      const bool hasIt = gift.Size() > 3 && (Has(claimed, id + Worth) || (!Has(claimed, id) && Has(owned, gift.At(2))));
      if (hasIt) id += Worth;
      gifts.Add(Value::Object({{"level_id", level},
                               {"target_level", level},
                               {"target_distance", step["distance"].ToNumber()},
                               {"reward_id", id},
                               {"reward_role", gift.At(0).ToText() == "Premium" ? 1 : 0},
                               {"reward_type", hasIt ? Value("Coin") : gift.At(1)},
                               {"reward_value", gift.At(hasIt ? 3 : 2)},
                               {"status", Has(claimed, id) ? "Claimed" : "Pending"}}));
    }
  }
  return gifts;
}

Answer Mileage(Call& call) {
  // Without gifts there's nothing to ride for until next month.
  const bool hasGifts = call.content.Description()["mileage"].Size() > 0;
  const Season season(hasGifts ? call.now : Season(call.now).end);
  return {200, Value::Object({{"season_id", season.number},
                              {"start_date", WireDate(season.start)},
                              {"end_date", WireDate(season.end)},
                              {"member_role_id", "Premium"},  // here everybody is
                              {"total_distance_km", KilometresIn(call, season)},
                              {"reward_status", GiftsOf(call, season)}})};
}

/// Whatever was lost on the way or sent twice: a gift that is noted isn't given again.
Answer Claim(Call& call) {
  const Season season(call.now);
  const double kilometres = KilometresIn(call, season);
  const Value gifts = GiftsOf(call, season);
  for (const Value& gift : gifts.Items()) {
    if (gift["target_distance"].ToNumber() > kilometres) continue;
    if (!call.data.Run("INSERT OR IGNORE INTO mileage_claims VALUES (?, ?, ?)",
                       {call.member, season.number, gift["reward_id"]}))
      continue;
    if (gift["reward_type"].ToText() == "Coin")
      Reward(call.data, call.member, 0, gift["reward_value"].ToInteger());
    else
      Own(call, gift["reward_value"].ToInteger());
  }
  return {};
}

constexpr Endpoint endpoints[] = {
    {"GET", "/memberequipment", Endpoint::Member,
     [](Call& call) {
       return Answer{200, EquipmentsOf(call, call.member)};
     }},
    {"POST", "/memberequipment", Endpoint::Member, AddGifts},
    {"GET", "/mileage/status", Endpoint::Member, Mileage},
    {"PUT", "/mileage/status", Endpoint::Member, Claim},
};

}  // namespace

Endpoints RewardAnswers() { return endpoints; }

void PayBadges(Call& call, int64_t member) {
  const Value &badges = call.content.Description()["badges"], &texts = call.content.Description()["badge_texts"];
  const auto record = FromValue<MemberRecord>(RecordOf(call, member));
  const size_t friends = FriendsOf(call, member).Size();
  int64_t coins = 0;
  std::map<std::string, std::string> titles, bodies;  // by language
  for (auto& [id, levels] : badges.Members()) {
    const int has = GetBadgeParam(id, record, friends);
    for (const Value& level : levels.Items()) {
      const int asked = int(level["condition_param"].ToInteger());
      if (asked > has) break;
      if (!call.data.Run("INSERT OR IGNORE INTO badge_levels VALUES (?, ?, ?)", {member, id, level["level"]})) continue;
      int64_t paid = 0;
      for (const Value& reward : level["rewards"].Items())
        if (reward["id"].ToText() == "energy_coin") paid += reward["count"].ToInteger();
      coins += paid;
      for (const std::string language : ServiceLanguages) {
        const Value& own = texts[id + "_" + language];
        const Value& text = own.IsNull() ? texts[id + "_en-US"] : own;
        std::string &all = titles[language], title = text["title"].ToText();
        all = all.empty() ? title : Say(language, "LIST", all, title);
        bodies[language] +=
            Say(language, "BADGE_LINE", GetBadgeCondition(text["condition"].ToText(), asked), paid) + "\n";
      }
    }
  }
  if (titles.empty()) return;
  Reward(call.data, member, 0, coins);
  Value topic = Value::Object(), body = Value::Object();
  for (auto& [language, all] : titles) {
    topic.Set(language, Say(language, "BADGES_HEAD", all));
    body.Set(language, bodies[language] + "\n" + Say(language, "BADGE_COINS", coins));
  }
  SendMail(call.data, call.now, member, "Reward", topic, body);
}

Value EquipmentsOf(Call& call, int64_t member) {
  return Column(
      call.data.Rows("SELECT equipment_id FROM equipments WHERE member_id = ? ORDER BY equipment_id", {member}));
}

}  // namespace vorlix
