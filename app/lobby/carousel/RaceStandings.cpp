#include "app/lobby/carousel/RaceStandings.h"

#include <algorithm>

#include "app/service/VorlixGaming.h"
#include "engine/base/values/Numbers.h"
#include "engine/reflect/Json.h"

namespace vorlix {

void RaceStandings::Follow(const CompetitionWithAccess& race, UI_Slider_RouteInfoObj& page, Action<> onClick) {
  m_page = &page;  // they change places
  m_onClick = std::move(onClick);
  const std::string id = race.Type == "RR" ? std::string(race.ID) : "";
  if (id == m_race && race.Section == m_section) return;
  const bool isNext = id == m_race && m_isWatching;  // the same race again, which nobody has ridden yet
  if (isNext) RouteCarousel::ShowRanking(page, RouteCarousel::Ranking::Nobody);
  Leave();
  m_race = id, m_section = race.Section;
  if (!id.empty()) m_waiting = Watch(race.GetStartTime());
}

void RaceStandings::Leave() {
  m_waiting.Stop();
  m_race.clear();
  if (std::exchange(m_isWatching, false) && VorlixGaming::Instance()) VorlixGaming::Instance()->Leave();
}

Step RaceStandings::Watch(DateTime start) {
  while (VorlixGaming::ServerUTCNow() < start) co_await Seconds(1);
  auto* room = VorlixGaming::Instance();
  if (!room || !room->GetCurrentRideID().empty() || !room->Watch(m_race, "Competition", m_section)) co_return;
  m_isWatching = true;
  m_names.clear();
  room->OnRiderUser.Add({this, [this](const RideUserData& user) { m_names[user.MemberID] = user.DisplayName; }});
  room->OnGetAllSyncs.Add({this, &RaceStandings::Show});
  room->OnGetRoomInfo.Add({this, [this](const Value& info) {
                             const auto race = FromJson<Competition>(info["Competition"].ToText());
                             if (race.IsCloseTimeValid()) OnCloseTime(race.GetCloseTime());
                           }});
}

void RaceStandings::Show(const std::vector<RideSyncData>& riders) {
  if (!m_page || riders.empty()) return;
  auto places = riders;
  std::ranges::sort(places, {}, &RideSyncData::Rank);
  for (size_t row = 0; row < m_page->CountRankings(); ++row) {
    if (row >= places.size()) {
      m_page->SetRankingInfoClose(row);
      continue;
    }
    const auto& rider = places[row];
    const float km = std::max(rider.Distance, 0.f) / 1000;  // they wait behind the line
    const auto name = m_names.find(rider.MemberID);
    if (name == m_names.end()) VorlixGaming::Instance()->SendUserDataRequest(rider.MemberID);
    m_page->SetRankingInfo(row, int(row) + 1, name == m_names.end() ? "" : name->second,
                           rider.Finish ? FormatDuration(rider.Duration) : Format(km, "0.00") + " km", nullptr,
                           m_onClick);
  }
  RouteCarousel::SetFinishers(*m_page, int(std::ranges::count_if(riders, &RideSyncData::Finish)));
  RouteCarousel::ShowRanking(*m_page, RouteCarousel::Ranking::Rows);
}

void RaceStandings::Describe(Description<RaceStandings>&) {}
static const Registered<RaceStandings> registered;

}  // namespace vorlix
