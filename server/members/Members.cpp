// The signed-in member's own data, and what others may see of a member.
#include "server/members/Members.h"

#include <unicode/uloc.h>

#include "engine/base/values/Text.h"
#include "server/base/Texts.h"
#include "server/outside/Outside.h"
#include "sport/service/Abilities.h"

namespace vorlix {
namespace {

// What a search tells of somebody; `m` is the members' table.
#define FOUND_COLUMNS                                                                                           \
  "m.member_id, m.member_userid, m.member_appearance, m.member_display_name, m.member_country, m.avatar_race, " \
  "m.avatar_gender, m.avatar_morph, m.member_level, m.member_FTP, m.member_weight"

constexpr const char* PartNames[] = {"helmet", "costume",  "headband", "mask",    "goggles", "jersey", "shorts",
                                     "gloves", "socks",    "shoes",    "beard",   "hair",    "skin",   "bike",
                                     "frame",  "wheelset", "chain",    "barTape", "saddle"};

/// What a profile update may change: one field a path.
struct ProfileField {
  const char* path;
  const char* name;
  enum Kind { Name, Country, Date, Positive } kind;
};
constexpr ProfileField profileFields[] = {{"displayname", "member_display_name", ProfileField::Name},
                                          {"country", "member_country", ProfileField::Country},
                                          {"gender", "member_gender", ProfileField::Name},
                                          {"lang", "member_lang", ProfileField::Name},
                                          {"birthday", "member_birthday", ProfileField::Date},
                                          {"ftp", "member_FTP", ProfileField::Positive},
                                          {"ftpace", "member_FTPace", ProfileField::Positive},
                                          {"height", "member_height", ProfileField::Positive},
                                          {"weight", "member_weight", ProfileField::Positive},
                                          {"avatar", "avatar_race", ProfileField::Positive},
                                          {"avatar", "avatar_gender", ProfileField::Positive}};

constexpr Sql ProfileColumns =
    "member_display_name member_country member_gender member_lang member_birthday member_FTP member_FTPace "
    "member_height member_weight member_HRM member_LTHR display_units avatar_race avatar_gender avatar_morph";

bool IsCountry(const std::string& code) {
  for (const char* const* known = uloc_getISOCountries(); *known; ++known)
    if (code == *known) return true;
  return false;
}

/// The value as it's stored, or Null when it makes no sense for its field.
Value Sound(const ProfileField& field, const Value& value) {
  if (field.kind == ProfileField::Name) return IsName(value) ? value : Value();
  if (field.kind == ProfileField::Country) return IsCountry(value.ToText()) ? value : Value();
  if (field.kind == ProfileField::Positive) return value.ToNumber() > 0 && value.ToNumber() < 10000 ? value : Value();
  auto date = ParseDate(value.ToText());
  return date ? Value(Format(*date, "yyyy-MM-dd")) : Value();
}

Answer UpdateProfile(Call& call) {
  Value body = call.Body(), sound = Value::Object();
  for (const ProfileField& field : profileFields)
    if (call.parts[0] == field.path) {
      Value value = Sound(field, body[field.name]);
      if (value.IsNull()) return {400, ""};
      sound.Set(field.name, value);
    }
  if (sound.Size() == 0) return {404, ""};
  if (call.parts[0] == "avatar") sound.Set("avatar_morph", body["avatar_morph"].ToInteger());
  call.data.Update("members", ProfileColumns, sound, "member_id = ?", {call.member});
  call.data.Run("UPDATE members SET member_update_time = ? WHERE member_id = ?", {call.Now(), call.member});
  return {};
}

/// How many days there are, and how many of them follow one another up to today or yesterday.
std::pair<int, int> CountDays(const Value& days, DateTime now) {
  int inRow = 0;
  std::string expected = Format(now, "yyyy-MM-dd");
  if (days.At(0) != Value(expected)) expected = Format(now.AddSeconds(-86400), "yyyy-MM-dd");
  for (const Value& day : days.Items()) {
    if (day != Value(expected)) break;
    ++inRow;
    expected = Format(ParseDate(expected)->AddSeconds(-86400), "yyyy-MM-dd");
  }
  return {int(days.Size()), inRow};
}

Value AppearanceOf(Call& call, int64_t member) {
  return call.data.Cell("SELECT member_appearance FROM members WHERE member_id = ?", {member});
}

Answer UpdateAppearance(Call& call) {
  Value wish = call.Body(), parts = Value::Object();
  for (const char* part : PartNames) {
    std::string name = fmt::format("part_{}_id", part);
    parts.Set(name, wish[name].ToInteger());
  }
  parts.Set("member_appearance_update_time", call.Now());
  call.data.Run("UPDATE members SET member_appearance = ? WHERE member_id = ?", {parts, call.member});
  return {};
}

Answer Avatar(Call& call) {
  Value avatar = call.data.Row(
      "SELECT avatar_race, avatar_gender, avatar_morph, member_appearance FROM members WHERE member_id = ?",
      {call.Number(0)});
  if (avatar.IsNull()) return {404, ""};
  avatar.Set("avatar_wear", avatar["member_appearance"]);
  avatar.Remove("member_appearance");
  return {200, avatar};
}

Answer Search(Call& call) {
  std::string word(Trim(call.text));
  if (word.empty()) return {404, ""};
  // Whoever knows a mail address finds its owner, but nobody learns one by searching.
  Value found =
      call.data.Rows("SELECT " FOUND_COLUMNS
                     " FROM members m WHERE m.member_id <> ?1 AND (instr(lower(m.member_display_name), lower(?2))"
                     " OR instr(lower(m.member_userid), lower(?2)) OR m.member_email = ?2)"
                     " ORDER BY m.member_display_name, m.member_id LIMIT ?3 OFFSET ?4",
                     {call.member, word, RowsFromOffset, call.Number(0)});
  return found.Size() ? Answer{200, found} : Answer{404, ""};
}

/// For administrators: the one member with exactly that account.
Answer FindMember(Call& call) {
  const Value wish = call.Body();
  if (wish["condition"].ToText() != "UserID") return {400, ""};
  const Value found =
      call.data.Row("SELECT " FOUND_COLUMNS " FROM members m WHERE m.member_userid = ?", {wish["filter"].ToText()});
  return found.IsNull() ? Answer{404, ""} : Answer{200, found};
}

void Welcome(Database& data, DateTime now, int64_t member) {
  SendMail(data, now, member, "System", SayInEach("WELCOME_HEAD"), SayInEach("WELCOME"));
}

constexpr Endpoint endpoints[] = {
    {"GET", "/member/account", Endpoint::Member,
     [](Call& call) {
       return Answer{200, AccountOf(call, call.member)};
     }},
    {"GET", "/member/profile", Endpoint::Member,
     [](Call& call) {
       return Answer{200, ProfileOf(call, call.member)};
     }},
    {"PUT", "/member/profile/{field}", Endpoint::Member, UpdateProfile},
    {"GET", "/member/record", Endpoint::Member,
     [](Call& call) {
       return Answer{200, RecordOf(call, call.member)};
     }},
    {"GET", "/member/appearance", Endpoint::Member,
     [](Call& call) {
       return Answer{200, AppearanceOf(call, call.member)};
     }},
    {"PUT", "/member/appearance", Endpoint::Member, UpdateAppearance},
    {"GET", "/member/avatar/{member}", Endpoint::Member, Avatar},
    {"POST", "/member/filter/{offset}", Endpoint::Member, Search},
    {"POST", "/member/filter", Endpoint::Administrator, FindMember},
};

}  // namespace

Endpoints MemberAnswers() { return endpoints; }

int64_t AddMember(Database& data, DateTime now, const std::string& name, const std::string& mail,
                  const std::string& passwordHash, const Value& profile) {
  Value member = Value::Object({{"member_userid", name}, {"member_email", mail}, {"member_join_time", WireDate(now)}});
  if (!passwordHash.empty()) member.Set("password", passwordHash);
  for (const ProfileField& field : profileFields)
    if (Value value = Sound(field, profile[field.name]); !value.IsNull()) member.Set(field.name, value);
  for (const char* as : {"avatar_morph", "display_units"})
    if (!profile[as].IsNull()) member.Set(as, profile[as]);
  if (member["member_display_name"].IsNull()) member.Set("member_display_name", name);
  if (const double weight = member["member_weight"].ToNumber(); weight > 0 && member["member_FTP"].IsNull())
    member.Set("member_FTP", GuessFtp(float(weight)));
  Value nothingChosen = Value::Object();
  for (const char* part : PartNames) nothingChosen.Set(fmt::format("part_{}_id", part), 0);
  member.Set("member_appearance", nothingChosen);
  int64_t id =
      data.Insert("members",
                  "member_userid member_email member_join_time password member_display_name member_country "
                  "member_gender member_lang member_birthday member_FTP member_FTPace member_height member_weight "
                  "display_units avatar_race avatar_gender avatar_morph member_appearance",
                  member);
  Welcome(data, now, id);
  return id;
}

Value AccountOf(Call& call, int64_t member) {
  Value account = call.data.Row(
      "SELECT member_id, member_userid, member_email, member_email_verified, password, member_join_time, "
      "member_login_time, member_update_time FROM members WHERE member_id = ?",
      {member});
  account.Set("member_has_password", !account["password"].IsNull());
  account.Remove("password");
  return account;
}

Value ProfileOf(Call& call, int64_t member) {
  return call.data.Row(
      "SELECT member_display_name, member_country, member_gender, avatar_race, avatar_gender, avatar_morph, "
      "member_gold, member_coin, member_level, member_total_exp, member_level_start_exp, member_level_end_exp, "
      "member_height, member_weight, display_units, member_FTP, member_FTPace, member_HRM, member_LTHR, "
      "member_ride_last_time, member_lang, member_birthday FROM members WHERE member_id = ?",
      {member});
}

/// Badges are paid for it: what has no samples earns nothing.
#define WAS_RIDDEN "activity_duration_sec > 0"

Value RecordOf(Call& call, int64_t member) {
  Value record = TotalsOf(call.data, member);
  auto [signInDays, signInRow] = CountDays(
      Column(call.data.Rows("SELECT day FROM sign_in_days WHERE member_id = ? ORDER BY day DESC", {member})), call.now);
  record.Set("member_login_total_day", signInDays).Set("member_login_cont_day", signInRow);
  // The longest row there was: a badge for it isn't lost on the next day of rest.
  Value rideDays = call.data.Row(
      "SELECT ifnull(sum(days), 0) AS member_ride_total_day, ifnull(max(days), 0) AS member_ride_cont_day FROM"
      " (SELECT count(*) AS days FROM (SELECT julianday(day) - row_number() OVER (ORDER BY day) AS row_start FROM"
      " (SELECT DISTINCT " RIDE_DAY " AS day FROM activities WHERE member_id = ? AND " WAS_RIDDEN
      ")) GROUP BY row_start)",
      {member});
  for (auto& count : rideDays.Members()) record.Set(count.name, count.value);
  Value counts = call.data.Row(
      "SELECT count(*) FILTER (WHERE activity_TSS >= 100) AS member_high_tss_count,"
      " count(*) FILTER (WHERE hour BETWEEN 6 AND 17) AS member_day_ride_count,"
      " count(*) FILTER (WHERE hour NOT BETWEEN 6 AND 17) AS member_night_ride_count,"
      " count(*) FILTER (WHERE activity_type = 'FreeRide') AS member_freeride_total_count,"
      " count(*) FILTER (WHERE activity_type = 'FreeRide' AND activity_isCompleted) AS member_freeride_complete_count,"
      " count(*) FILTER (WHERE activity_type = 'Workout') AS member_workout_total_count,"
      " count(*) FILTER (WHERE activity_type = 'Workout' AND activity_isCompleted) AS member_workout_complete_count,"
      " count(*) FILTER (WHERE activity_type = 'Test') AS member_test_total_count,"
      " count(*) FILTER (WHERE activity_type = 'Test' AND activity_isCompleted) AS member_test_complete_count,"
      " count(*) FILTER (WHERE activity_type = 'Event') AS member_event_total_count,"
      " count(*) FILTER (WHERE activity_type = 'Event' AND activity_isCompleted) AS member_event_complete_count,"
      " count(*) FILTER (WHERE activity_type = 'Competition') AS member_competition_total_count,"
      " count(*) FILTER (WHERE activity_type = 'Competition' AND activity_isCompleted) AS "
      "member_competition_complete_count"
      " FROM (SELECT *, (substr(activity_create_time, 12, 2) + activity_timezone + 24) % 24 AS hour"
      " FROM activities WHERE member_id = ? AND " WAS_RIDDEN ")",
      {member});
  for (auto& count : counts.Members()) record.Set(count.name, count.value);
  return record;
}

Value PersonalInfoOf(Call& call, int64_t member) {
  return Value::Object({{"personal_account", AccountOf(call, member)},
                        {"personal_profile", ProfileOf(call, member)},
                        {"personal_appearance", AppearanceOf(call, member)},
                        {"personal_record", RecordOf(call, member)},
                        {"personal_sns_infos", OutsideAccountsOf(call, member)},
                        {"personal_friends", FriendsOf(call, member)},
                        {"personal_eqpts", EquipmentsOf(call, member)}});
}

Value TotalsOf(Database& data, int64_t member) {
  return data.Row(
      "SELECT total(activity_duration_sec) AS member_activity_totalDuration_sec,"
      " total(activity_distance_km) AS member_activity_totalDistance_km,"
      " total(activity_elevationGain_m) AS member_activity_totalElevationGain_m,"
      " total(activity_burned_kcal) AS member_activity_totalBurned_kcal FROM activities WHERE member_id = ?",
      {member});
}

void Reward(Database& data, int64_t member, double experience, int64_t coins) {
  if (!(experience >= 0 && experience < 1e6)) experience = 0;  // nobody earns so much at once
  double total =
      experience + data.Cell("SELECT member_total_exp FROM members WHERE member_id = ?", {member}).ToNumber();
  // Each level takes 100 more than the one before.
  int64_t level = 1, start = 0, end = 100;
  for (; total >= double(end); ++level) start = std::exchange(end, end + 100 * (level + 1));
  data.Run(
      "UPDATE members SET member_total_exp = ?, member_coin = member_coin + ?, member_level = ?, "
      "member_level_start_exp = ?, member_level_end_exp = ? WHERE member_id = ?",
      {total, coins, level, start, end, member});
}

Value Column(const Value& rows) {
  Value values = Value::Array();
  for (const Value& row : rows.Items())
    if (row.Size()) values.Add(row.Members()[0].value);
  return values;
}

}  // namespace vorlix
