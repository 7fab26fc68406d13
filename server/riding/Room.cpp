#include "server/riding/Room.h"

#include "engine/reflect/Json.h"
#include "server/base/Call.h"
#include "server/riding/Races.h"

namespace vorlix {
namespace {

constexpr double ClosingNotice = 300;   // seconds before the close
constexpr double StartOfOpenRace = 30;  // after the first rider came, where a common start has no time of its own
constexpr int RemainingTold[] = {1000, 600, 200};  // metres

bool IsSound(const RideSyncData& now) {
  for (float value :
       {now.InterDistance, now.Remaining, now.Distance, now.Duration, now.Speed, now.Cadence, now.HeartRate})
    if (!std::isfinite(value) || std::abs(value) > 1e8f) return false;
  return true;
}

DateTime TimeOf(const Value& competition, const char* name) {
  const auto time = ParseDate(competition[name].ToText());
  return time && *time > DateTime::Of(1900, 1, 1) ? *time : DateTime();
}

}  // namespace

Room::Room(std::string rideID, DateTime made, Value competition, int64_t founder, RoomCourse course)
    : RideID(std::move(rideID)),
      Founder(founder),
      m_course(course),
      m_made(made),
      m_competition(std::move(competition)),
      m_plannedClose(GetCloseTime()) {
  if (HasCommonStart(m_competition) && TimeOf(m_competition, "competition_start_time") == DateTime())
    m_competition.Set("competition_start_time", WireDate(made.AddSeconds(StartOfOpenRace)));
}

void Room::Enter(const RideData& rider, DateTime time) {
  auto [known, isNew] = m_places.try_emplace(rider.MemberID);
  Place& place = known->second;
  if (isNew) place.playerID = int(m_places.size()) - 1;
  place.rider = rider;
  place.rider.PlayerID = place.playerID;
  place.isHere = place.hasMoved = m_hasMoved = m_isInfoNew = true;
  if (!HasCommonStart(m_competition)) place.result.reset();  // he tries again
  place.now = rider.GetPlace();
  if (!IsSound(place.now)) place.now = {.MemberID = rider.MemberID};
  HoldBack(place.now, time);
  place.now.Finish = place.result.has_value();
  if (place.result) place.now.Duration = *place.result;
  Rank();
}

void Room::Leave(int64_t member) {
  auto known = m_places.find(member);
  if (known == m_places.end() || !std::exchange(known->second.isHere, false)) return;
  RideSyncData& last = known->second.now;
  last.Speed = last.Cadence = 0, last.Power = 0;
  known->second.json.clear();
  m_isInfoNew = true;
  Rank();
}

bool Room::IsListed(const Place& place) const {
  return place.isHere || (place.result && (Founder || HasCommonStart(m_competition)));
}

int Room::CountRiders() const {
  return int(std::count_if(m_places.begin(), m_places.end(), [](auto& one) { return one.second.isHere; }));
}

int Room::GetPlayerID(int64_t member) const {
  auto known = m_places.find(member);
  return known == m_places.end() ? 0 : known->second.playerID;
}

std::string Room::GetUser(int64_t member) const {
  auto known = m_places.find(member);
  if (known == m_places.end() || !IsListed(known->second)) return {};
  return ToJson(known->second.rider.GetUser(), JsonStyle::Plain);
}

/// Nobody is further than he can have come, and at the finish before that.
void Room::HoldBack(RideSyncData& now, DateTime time) const {
  constexpr double Slack = 50;  // m: clocks differ a little
  double seconds = now.Duration;
  if (m_course.start != DateTime()) {
    const double sinceStart = time.SecondsSince(m_course.start);
    const auto farthest = float(TopSpeed * std::max(sinceStart, 0.0) + Slack);
    now.Distance = std::min(now.Distance, farthest);
    now.Remaining = std::max(now.Remaining, float(m_course.metres) - farthest);
    seconds = std::min(seconds, sinceStart + 1);
  }
  if (m_course.metres > 0 && !CanBeRidden(m_course.metres, seconds)) now.Finish = false;
}

void Room::Move(int64_t member, RideSyncData now, DateTime time) {
  auto known = m_places.find(member);
  if (known == m_places.end() || !IsSound(now)) return;
  Place& place = known->second;
  if (!place.result) HoldBack(now, time);
  now.MemberID = int(member);
  now.Rank = place.now.Rank;
  const float before = place.now.Remaining;
  place.now = now;
  place.json.clear();
  place.hasMoved = m_hasMoved = true;
  if (now.Finish && !place.result) Finish(place, time);
  if (now.Finish) place.now.Duration = *place.result;  // his time stands still, whatever he sends
  if (m_competition.IsNull() || now.Finish) return;
  // Only the first rider's way is told, and each mark once.
  for (int metres : RemainingTold)
    if (before > float(metres) && now.Remaining <= float(metres) && now.Remaining > 0 &&
        (m_toTheFinish == 0 || metres < m_toTheFinish)) {
      m_toTheFinish = metres;
      m_announces.push_back({"Remaining", metres == 200, place.rider.DisplayName, metres});
    }
}

void Room::Finish(Place& place, DateTime time) {
  auto hasResult = [](auto& other) { return other.second.result.has_value(); };
  const auto before = std::count_if(m_places.begin(), m_places.end(), hasResult);
  place.result = place.now.Duration;
  if (m_competition.IsNull()) return;
  const Value result = Value::Object({{"Rank", before}, {"Result", place.now.Duration}});
  m_announces.push_back({"Result", false, place.rider.DisplayName, ToJson(result)});
  // The others have so long to come in, once somebody has.
  const double left = m_competition["competition_close_duration"].ToNumber();
  const DateTime closes = time.AddSeconds(left), planned = GetCloseTime();
  if (before > 0 || left <= 0 || (planned != DateTime() && planned < closes)) return;
  m_competition.Set("competition_close_time", WireDate(closes));
  m_isInfoNew = true;
}

DateTime Room::GetCloseTime() const { return TimeOf(m_competition, "competition_close_time"); }

/// Who has finished stays before the others, also after leaving.
void Room::Rank() {
  std::vector<Place*> ranked;
  m_order.clear();
  for (auto& [member, place] : m_places) {
    if (IsListed(place)) m_order.push_back(&place);
    if (place.isHere || place.result) ranked.push_back(&place);
  }
  auto place = [](const Place* one) {
    return std::tuple(one->result.value_or(INFINITY), -one->now.Distance, one->playerID);
  };
  std::sort(ranked.begin(), ranked.end(), [&](auto* a, auto* b) { return place(a) < place(b); });
  std::sort(m_order.begin(), m_order.end(), [](auto* a, auto* b) { return a->playerID < b->playerID; });
  bool isNew = false;
  for (size_t i = 0; i < ranked.size(); ++i)
    if (const int rank = int(i) + 1; std::exchange(ranked[i]->now.Rank, rank) != rank)
      ranked[i]->json.clear(), isNew = true;
  if (!isNew) return;
  m_newOrder = Value::Array();
  for (const Place* one : ranked) m_newOrder.Add(one->now.MemberID);
}

const std::string& Room::JsonOf(Place& place) {
  if (place.json.empty()) place.json = ToJson(place.now, JsonStyle::Plain);
  return place.json;
}

std::string Room::GetPage(int64_t start, int64_t count, bool& isLast) {
  const auto size = int64_t(m_order.size());
  start = std::clamp<int64_t>(start, 0, size);
  const int64_t end = std::min(size, start + std::clamp<int64_t>(count, 0, 100));
  isLast = end == size;
  std::string list = "[";
  for (int64_t i = start; i < end; ++i) list += (i > start ? "," : "") + JsonOf(*m_order[size_t(i)]);
  return list + "]";
}

Value Room::GetInfo() const {
  Value info = Value::Object({{"PlayerCount", CountRiders()}});
  return m_competition.IsNull() ? info : info.Set("Competition", ToJson(m_competition));
}

Room::News Room::TakeNews(DateTime time) {
  const DateTime closes = GetCloseTime();
  if (closes != DateTime() && !m_isClosingTold && closes.SecondsSince(time) <= ClosingNotice) {
    m_isClosingTold = true;
    m_announces.push_back({"CloseNotice", true, "", {}});
  }
  News news{.Announces = std::exchange(m_announces, {}), .IsInfoNew = std::exchange(m_isInfoNew, false)};
  if (!std::exchange(m_hasMoved, false)) return news;
  Rank();
  for (Place* place : m_order)
    if (std::exchange(place->hasMoved, false)) news.Moves += (news.Moves.empty() ? "[" : ",") + JsonOf(*place);
  if (!news.Moves.empty()) news.Moves += "]";
  news.Order = std::exchange(m_newOrder, {});
  return news;
}

}  // namespace vorlix
