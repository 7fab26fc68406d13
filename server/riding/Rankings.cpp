#include "server/riding/Rankings.h"

#include "server/members/Members.h"

namespace vorlix {
namespace {

constexpr Sql RecordColumns =
    "record_section segment_id member_id record_id record_type personal_activity_id record_ride_id record_effort "
    "record_start_time record_end_time record_duration record_distance record_nPower record_avgPower record_maxPower "
    "record_avgCadence record_maxCadence record_avgSpeed record_maxSpeed record_avgHR record_maxHR record_work "
    "record_TSS record_VI record_IF record_EF record_PW_HR record_isValid personal_activity_weight "
    "personal_activity_device_quality device_platform device_model control_brand control_model";

#define BY_TIME "CASE WHEN r.record_isValid THEN r.record_duration ELSE -r.record_distance END"
// A workout lasts as long for everybody. Whoever rode all of it is ranked by watts for each kilogram.
#define BY_WATTS_PER_KILOGRAM                                                                \
  "CASE WHEN r.record_isValid THEN -r.record_avgPower / max(r.personal_activity_weight, 1) " \
  "ELSE -r.record_duration END"

// A stretch's rows in their order, with all that a row shows. Equal times share a place. Whoever didn't get to the
// finish comes last, without a place.
#define RANKED_ROWS(ORDER)                                                                               \
  "SELECT r.*, row_number() OVER (ORDER BY NOT r.record_isValid, " ORDER                                 \
  ", r.member_id) - 1 AS rankindex, "                                                                    \
  "r.record_isValid * rank() OVER (ORDER BY NOT r.record_isValid, " ORDER ") AS ranking, " RIDER_COLUMNS \
  " FROM records r JOIN members m USING (member_id) WHERE r.record_section = ? AND r.segment_id = ?"

/// Races and events have numbers of their own, and rides of a group none.
int64_t StoredSection(const Call& call, int64_t asked) {
  const bool isSeason = asked == CurrentSection || asked == CurrentSection - 1;
  return isSeason ? SeasonAt(call.now) + asked - CurrentSection : asked;
}

Value RankInfo(const Value& row) {
  Value effort = Value::Object(), info = Value::Object();
  for (auto& [name, value] : row.Members()) {
    bool isOfEffort =
        name.starts_with("record_") || name == "segment_id" || name == "member_id" || name == "personal_activity_id";
    if (name == "member_appearance")
      info.Set("record_appearance", value);
    else if (name != "member_weight" && name != "member_FTP" && name != "member_level" &&
             name != "member_ride_last_time")
      (isOfEffort ? effort : info).Set(name, value);
  }
  return info.Set("record_info", effort);
}

template <bool IsWorkout>
Answer List(Call& call) {
  Value wish = call.Query("X-SegmentRankListRequest");
  const Value section = StoredSection(call, wish["record_section"].ToInteger()), segment = wish["segment_id"];
  int64_t total =
      call.data.Cell("SELECT count(*) FROM records WHERE record_section = ? AND segment_id = ?", {section, segment})
          .ToInteger();
  if (total == 0) return {404, ""};
  const ListPage page(wish, size_t(total));
  Sql sql = IsWorkout ? Sql(RANKED_ROWS(BY_WATTS_PER_KILOGRAM) " ORDER BY rankindex LIMIT ? OFFSET ?")
                      : Sql(RANKED_ROWS(BY_TIME) " ORDER BY rankindex LIMIT ? OFFSET ?");
  if (wish["rank_order"].ToText() == "MaxPower")
    sql = RANKED_ROWS("r.record_maxPower DESC") " ORDER BY rankindex LIMIT ? OFFSET ?";
  const Value rows = call.data.Rows(sql, {section, segment, page.size, page.first});
  Value ranks = Value::Array();
  for (const Value& row : rows.Items()) ranks.Add(RankInfo(row));
  return {200, Value::Object({{"total_pages", page.count}, {"total_ranks", total}, {"rank_data", ranks}})};
}

/// The member's row in a ranking, or Null.
Value RankOf(Database& data, const Value& section, const Value& stretch, const Value& member) {
  Value row = data.Row("SELECT * FROM (" RANKED_ROWS(BY_TIME) ") WHERE member_id = ?", {section, stretch, member});
  return row.IsNull() ? row : RankInfo(row);
}

Answer Standing(Call& call) {
  const int64_t section = StoredSection(call, call.Number(0));
  Value count = call.data.Cell("SELECT count(*) FROM records WHERE record_section = ? AND segment_id = ?",
                               {section, call.parts[1]});
  Value own = RankOf(call.data, section, call.parts[1], call.member);
  Value standing = Value::Object({{"rank_is_exist", !own.IsNull()}, {"rank_total_count", count}});
  if (!own.IsNull()) standing.Set("rank_record", own);
  return {200, standing};
}

Answer OwnBest(Call& call) {
  Value best = call.data.Row("SELECT * FROM records WHERE record_section = ? AND segment_id = ? AND member_id = ?",
                             {StoredSection(call, call.Number(0)), call.parts[1], call.member});
  return best.IsNull() ? Answer{404, ""} : Answer{200, RankInfo(best)["record_info"]};
}

Answer RunningList(Call& call) {
  return {200, call.data.Rows(
                   "SELECT r.record_id, r.record_type, r.personal_activity_id, r.record_ride_id, r.segment_id,"
                   " r.member_id, r.record_effort, r.record_start_time, r.record_end_time, r.record_duration,"
                   " r.record_distance, 3600 / nullif(r.record_avgSpeed, 0) AS record_avgPace,"
                   " 3600 / nullif(r.record_maxSpeed, 0) AS record_maxPace, r.record_avgCadence, r.record_maxCadence,"
                   " r.record_avgSpeed, r.record_maxSpeed, r.record_avgHR, r.record_maxHR,"
                   " r.record_TSS AS record_rTSS, r.record_IF, +r.record_isValid AS record_isValid,"
                   " m.member_display_name, m.member_country, m.avatar_gender, r.personal_activity_weight,"
                   " m.member_height AS personal_activity_height FROM records r JOIN members m USING (member_id)"
                   " WHERE (r.record_section = ? OR r.record_type <> 'Route') AND r.segment_id = ?"
                   " ORDER BY r.record_duration",
                   {SeasonAt(call.now), call.parts[0]})};
}

Value Section(DateTime now, int number) {
  const DateTime start = SeasonStart(now).AddMonths(6 * (number - CurrentSection));
  return Value::Object({{"section_id", number},
                        {"section_start_time", WireDate(start)},
                        {"section_end_time", WireDate(start.AddMonths(6))}});
}

/// All of them, with the member's place where there's one.
Answer Sections(Call& call) {
  Value list = Value::Array();
  for (int number = CurrentSection; number >= 1; --number) {
    const Value own = RankOf(call.data, StoredSection(call, number), call.parts[0] + "_Full", call.member);
    list.Add(Section(call.now, number)
                 .Set("section_rank", own.IsNull() ? Value(0) : own["ranking"])
                 .Set("section_duration", own.IsNull() ? Value(0.0) : own["record_info"]["record_duration"]));
  }
  return {200, list};
}

constexpr Endpoint endpoints[] = {
    {"GET", "/section", Endpoint::Member,
     [](Call& call) {
       return Answer{200, Section(call.now, CurrentSection)};
     }},
    {"GET", "/sections/route/{route}", Endpoint::Member, Sections},
    {"GET", "/rankings", Endpoint::Member, List<false>},
    {"GET", "/rankings/workout", Endpoint::Member, List<true>},
    {"GET", "/ranking/{section}/{stretch}", Endpoint::Member, Standing},
    {"GET", "/memberrecord/{section}/{stretch}", Endpoint::Member, OwnBest},
    {"GET", "/runningrank/{stretch}", Endpoint::Member, RunningList},
};

/// A member has one on each stretch.
void Replace(Database& data, const Value& effort) {
  data.Run("DELETE FROM records WHERE record_section = ? AND segment_id = ? AND member_id = ?",
           {effort["record_section"], effort["segment_id"], effort["member_id"]});
  AddRecord(data, effort);
}

}  // namespace

Endpoints RankingAnswers() { return endpoints; }

int SeasonAt(DateTime time) {
  const auto day = time.Split();
  return day.year * 2 + (day.month > 6);
}

DateTime SeasonStart(DateTime time) {
  const auto day = time.Split();
  return DateTime::Of(day.year, day.month < 7 ? 1 : 7, 1);
}

void AddRecord(Database& data, const Value& effort) { data.Insert("records", RecordColumns, effort); }

Value KeepBest(Database& data, const Value& effort) {
  const Value &section = effort["record_section"], &stretch = effort["segment_id"], &member = effort["member_id"];
  Value last = RankOf(data, section, stretch, member);
  auto isBetter = [](const Value& one, const Value& other) {
    const bool isWhole = one["record_isValid"].ToBool();
    if (isWhole != other["record_isValid"].ToBool()) return isWhole;
    return isWhole ? one["record_duration"].ToNumber() < other["record_duration"].ToNumber()
                   : one["record_distance"].ToNumber() > other["record_distance"].ToNumber();
  };
  if (!last.IsNull() && !isBetter(effort, last["record_info"])) return {};
  Replace(data, effort);
  Value change = Value::Object({{"rank_record_id", stretch},
                                {"rank_status", last.IsNull() ? "Add" : "Update"},
                                {"rank_current", RankOf(data, section, stretch, member)}});
  return last.IsNull() ? change : change.Set("rank_last", last);
}

Value KeepResult(Database& data, const Value& effort) {
  if (Value change = KeepBest(data, effort); !change.IsNull()) return change;
  const Value &section = effort["record_section"], &stretch = effort["segment_id"], &member = effort["member_id"];
  Value row = data.Row("SELECT " RIDER_COLUMNS " FROM members m WHERE m.member_id = ?", {member});
  for (auto& [name, value] : effort.Members()) row.Set(name, value);
  return Value::Object({{"rank_record_id", stretch},
                        {"rank_status", "NotChange"},
                        {"rank_current", RankInfo(row)},
                        {"rank_last", RankOf(data, section, stretch, member)}});
}

void KeepLongest(Database& data, const Value& effort) {
  if (effort.IsNull()) return;
  const Value last =
      data.Cell("SELECT record_duration FROM records WHERE record_section = ? AND segment_id = ? AND member_id = ?",
                {effort["record_section"], effort["segment_id"], effort["member_id"]});
  if (last.ToNumber() < effort["record_duration"].ToNumber()) Replace(data, effort);
}

Value ResultsOf(Database& data, int section, const std::string& stretch) {
  Value results = Value::Array();
  for (const Value& row : data.Rows(RANKED_ROWS(BY_TIME) " ORDER BY rankindex", {section, stretch}).Items())
    results.Add(RankInfo(row));
  return results;
}

}  // namespace vorlix
