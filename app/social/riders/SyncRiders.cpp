#include "app/social/riders/SyncRiders.h"

#include <algorithm>
#include <set>

#include "app/core/MemberInfo.h"
#include "app/core/helpers/Utility.h"
#include "app/hud/riders/TagStack.h"
#include "app/hud/road/RideUI_Map.h"
#include "app/hud/road/RideUI_RouteInfo.h"
#include "app/records/C_PlayerRecord.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

constexpr int MAX_RIDE_COUNT = 40;
constexpr int NewAtOnce = 2;                    // figures with each list: to dress one takes a moment
constexpr float FastestKmh = 300, TooFar = 50;  // metres that no figure makes up for by riding

// ---- Into the room and out of it

RideData SyncRiders::GetOwnData() const {
  const RideSetting& setting = m_ride->GetSetting();
  const RideFrame& now = m_ride->GetFrame();
  auto& profile = MemberInfo::Profile();
  return {.MemberID = MemberInfo::ID(),
          .DisplayName = profile.DisplayName,
          .Country = profile.Country,
          .Type = m_mode->Mode,
          .Sport = int(setting.Sport),
          .AvatarRace = profile.AvatarRace,
          .AvatarGender = profile.AvatarGender,
          .AvatarMorph = profile.AvatarMorph,
          .Avatar = MemberInfo::Appearance(),
          .FTP = profile.FTP,
          .Weight = profile.Weight,
          .RideEquip = C_PlayerRecord::GetEquipJsonText(),
          .Distance = now.DistanceMetres,
          .Point = now.PathIndex,
          .Remaining = now.RemainingMetres};
}

Step SyncRiders::Join(RideSystem& ride) {
  // Who races needs the others. Everybody else rides on, and they join him when the room answers.
  const bool isRace = ride.GetKind().StartsTogether;
  constexpr double Patience = 10;
  m_ride = &ride;
  m_mode = ride.GetMode();
  m_room = VorlixGaming::Instance();
  const RideSetting& setting = ride.GetSetting();
  const std::string id = setting.ConnectGamingID, kind(NameOf(setting.ControlType));
  const Value race = FromJson(ToJson(setting.InitialData));  // a record: it has members only as JSON
  Log::Info("連線至 {}", id);
  if (!m_room || !m_room->Join(id, kind, GetOwnData(), int(race["competition_section"].ToInteger()))) {
    m_room = nullptr;  // it isn't ours to leave
    co_return;
  }
  m_room->OnGetPlayerID.Add({m_mode.Get(), &RideModeBase::OnGetPlayerID});
  m_room->OnKnockedOut.Add({m_mode.Get(), &RideModeBase::OnKnockedOut});
  m_room->OnGetAnnounce.Add({m_mode.Get(), &RideModeBase::OnGetAnnounce});
  m_room->OnGetRoomInfo.Add({m_mode.Get(), &RideModeBase::OnGetRoomInfo});
  m_room->OnGetServerTime.Add({m_mode.Get(), &RideModeBase::SetServerOffset});
  m_room->OnGetAllSyncs.Add({this, &SyncRiders::OnGetSyncData});
  m_room->OnRiderUser.Add({this, &SyncRiders::OnGetUserData});

  Step entering = Enter();
  m_hasJoined = true;
  for (Stopwatch waiting; isRace && entering.IsRunning() && waiting.Seconds() < Patience;) co_await NextFrame();
  if (!isRace || m_room->IsConnect) co_return;
  m_hasJoined = false;
  Log::Info("等待{}秒,執行離線", Patience);
}

/// Once the rider is in the room, clocks are compared: the quickest of a few answers tells the time best.
Step SyncRiders::Enter() {
  constexpr int Samples = 5;
  while (!m_room->IsConnect) co_await NextFrame();
  m_room->SendRoomTimeRequest();
  for (int i = 0; i < Samples; ++i) {
    m_room->SendServerTimeRequest();
    co_await RealSeconds(0.1);
  }
}

void SyncRiders::Leave() {
  StopSteps();
  m_hasJoined = false;
  for (auto& [member, rider] : m_SyncRiders) RemoveFigure(rider);
  m_SyncRiders.clear();
  if (!m_room) return;
  if (m_mode) {
    m_room->OnGetPlayerID.Remove({m_mode.Get(), &RideModeBase::OnGetPlayerID});
    m_room->OnKnockedOut.Remove({m_mode.Get(), &RideModeBase::OnKnockedOut});
    m_room->OnGetAnnounce.Remove({m_mode.Get(), &RideModeBase::OnGetAnnounce});
  }
  m_room->Leave();
  m_room = nullptr;
}

// ---- What the room tells

void SyncRiders::OnGetSyncData(const std::vector<RideSyncData>& riders) {
  if (!m_ride) return;
  std::set<int> here{MemberInfo::ID()};
  for (auto& rider : riders) here.insert(rider.MemberID);
  for (auto one = m_SyncRiders.begin(); one != m_SyncRiders.end();) {
    auto& [member, rider] = *one;
    if (here.contains(member)) {
      ++one;
      continue;
    }
    Log::Info("刪除沒有同步資料 {}", member);
    RemoveFigure(rider);
    RemoveMarks(member);
    one = m_SyncRiders.erase(one);
  }
  for (auto& rider : riders) TakePlace(rider);
  const int count = int(MAX_RIDE_COUNT * std::clamp(m_ride->GetFpsCounter().GetFPSRatio(), 0.f, 1.f));
  CheckPlayerCreateOrDel(GetNearRiders_Sync(m_ride->GetFrame().PathIndex, count));
  for (auto& [member, rider] : m_SyncRiders)
    if (rider.Rider) SetOtherPlayer(rider);
  m_mode->OnGetAllRiders(riders);
}

/// What can't be a place on this road is passed over.
void SyncRiders::TakePlace(const RideSyncData& place) {
  const bool isSound =
      m_ride->GetRoad(SportMode::Cycling).IsPlace(place.Point, 0) && place.Speed >= 0 && place.Speed < FastestKmh;
  if (!isSound) return;
  auto [known, isNew] = m_SyncRiders.try_emplace(place.MemberID);
  SyncRide& rider = known->second;
  rider.SyncData = place;
  rider.SyncData.Step = std::clamp(place.Step, 0, 1000);
  if (place.MemberID != MemberInfo::ID()) {
    if (isNew) m_room->SendUserDataRequest(place.MemberID);
    return ShowMarks(rider.SyncData);
  }
  if (isNew) rider.UserData = GetOwnData().GetUser();
  if (auto* tag = m_ride->GetPlayerUI()) tag->SetRank(std::to_string(place.Rank));
}

void SyncRiders::OnGetUserData(const RideUserData& user) {
  Log::Info("收到{},c={},w={}", std::string(user.DisplayName), std::string(user.Country), user.Weight);
  auto known = m_SyncRiders.find(user.MemberID);
  if (known != m_SyncRiders.end()) known->second.UserData = user;
}

/// On the small map, and on the route's profile where the ride has one with an end.
void SyncRiders::ShowMarks(const RideSyncData& place) {
  const RideSetting& setting = m_ride->GetSetting();
  const ErSmoothRoad& road = m_ride->GetRoad(SportMode::Cycling);
  RideMainUI* panels = m_ride->GetMainUI();
  if (!panels || !panels->IsInitialized()) return;
  const float step = float(place.Step);
  if (panels->Map && setting.UI.Map) panels->Map->UpdateOther(place.MemberID, road.GetPoint(place.Point, step));
  if (!panels->RouteInfo || !m_ride->GetKind().MarksOthers) return;
  if (m_ride->IsLoopRide() || place.Point < GetFinishPoint())
    panels->RouteInfo->UpdateOther(place.MemberID, road.GetDetailDistance(place.Point, step),
                                   road.GetEle(place.Point, step));
}

void SyncRiders::RemoveMarks(int member) {
  RideMainUI* panels = m_ride->GetMainUI();
  if (!panels || !panels->IsInitialized()) return;
  if (panels->Map) panels->Map->RemoveOther(member);
  if (panels->RouteInfo) panels->RouteInfo->RemoveOther(member);
}

// ---- Who is shown

const ErSmoothRoad& SyncRiders::RoadOf(const SyncRide& rider) const {
  return m_ride->GetRoad(rider.UserData && rider.UserData->Sport == int(SportMode::Running) ? SportMode::Running
                                                                                            : SportMode::Cycling);
}

int SyncRiders::GetFinishPoint() const {
  const RideSetting& setting = m_ride->GetSetting();
  return m_ride->GetRoad().GetFinishPoint(setting.SegmentStartIndex, setting.SegmentEndIndex, setting.TargetLoopCount);
}

/// On a film nothing hides who is far away: he'd ride in front of trees and houses.
std::vector<int> SyncRiders::GetNearRiders_Sync(int point, int count) const {
  constexpr float FarthestOnFilm = 20, Comes = 16;  // metres; who stays at the edge doesn't come and go
  const bool isFilm = m_ride->GetSetting().DisplayMode == DisplayMode::Video;
  const ErSmoothRoad& road = m_ride->GetRoad();
  std::vector<std::pair<int, int>> riders;  // whole metres away, member
  for (auto& [member, rider] : m_SyncRiders) {
    float gap = road.GetGapDistance(point, rider.SyncData.Point);
    if (road.IsLoop()) gap = std::min(gap, std::abs(road.GetLoopDistance() - gap));  // over the start line
    if (isFilm && gap > (rider.Rider ? FarthestOnFilm : Comes)) continue;
    riders.push_back({int(gap), member});
  }
  std::sort(riders.begin(), riders.end());
  riders.resize(std::min(riders.size(), size_t(std::max(count, 0))));
  std::vector<int> members;
  for (auto& [gap, member] : riders) members.push_back(member);
  return members;
}

void SyncRiders::CheckPlayerCreateOrDel(const std::vector<int>& near) {
  int made = 0;
  for (int member : near) {
    SyncRide& rider = m_SyncRiders.at(member);
    if (member == MemberInfo::ID() || rider.Rider) continue;
    if (!rider.UserData)
      m_room->SendUserDataRequest(member);
    else if (made++ < NewAtOnce)
      CreateOtherRider(member, rider);
  }
  for (auto& [member, rider] : m_SyncRiders) {
    if (!rider.Rider || std::find(near.begin(), near.end(), member) != near.end()) continue;
    Log::Info("刪除太遠的玩家 {}", member);
    RemoveFigure(rider);
  }
}

void SyncRiders::RemoveFigure(SyncRide& rider) {
  if (rider.Rider) rider.Rider->GetObject().Destroy();
  rider.Rider = nullptr, rider.RiderUI = nullptr;
}

void SyncRiders::CreateOtherRider(int member, SyncRide& rider) {
  const RideUserData& user = *rider.UserData;
  const RideSetting& setting = m_ride->GetSetting();
  const RideFrame& now = m_ride->GetFrame();
  const ErSmoothRoad& road = RoadOf(rider);

  // Not by his own name: the scene's parts are found by theirs.
  Object& object = Object::Make(fmt::format("Rider {}", member));
  rider.Rider = RiderMove::Make(object, user.Sport == int(SportMode::Running), user.AvatarRace, user.AvatarGender,
                                user.AvatarMorph, user.Avatar);

  constexpr float NearTheStart = 50;
  const int start = now.StartPathIndex;
  StartPlace place{.point = rider.SyncData.Point};
  if (place.point <= start && road.GetGapDistance(start, place.point) < NearTheStart) {
    place = m_ride->GetStartOrderIndex(user.PlayerID);
    Log::Info("創建其他玩家 排序:{}, 當前起始點:{}, 同步起始點:{}, 偏移量:{}", user.PlayerID, place.point,
              rider.SyncData.Point, place.offset);
  }
  const int point = rider.LocalPoint = place.point;
  rider.Rider->SetStart(PointOf(road, point), PointOf(road, point + 1), PointOf(road, point + 2), place.offset);
  rider.Rider->StandAhead(place.ahead);
  rider.Rider->OnOverTarget.Add({this, &SyncRiders::OnOverTarget, member});
  if (Object* model = rider.Rider->GetModel())
    rider.RiderUI = m_ride->MakeTag(*model, user.DisplayName, user.Country, user.AvatarGender, user.Type);
  const float speed = rider.SyncData.Speed / 3.6f;
  now.MayMove ? rider.Rider->SetSpeed(speed) : rider.Rider->SetAniSpeed(speed);
  rider.Rider->SetAvatarVisible(setting.IsAvatarVisible);
}

// ---- How they ride

void SyncRiders::OnOverTarget(int member) {
  auto known = m_SyncRiders.find(member);
  if (known == m_SyncRiders.end() || !known->second.Rider) return;
  SyncRide& rider = known->second;
  const ErSmoothRoad& road = RoadOf(rider);
  const int point = ++rider.LocalPoint;
  rider.Rider->SetTarget(PointOf(road, point + 2), road.GetRightBound(point), road.GetLeftBound(point));
}

void SyncRiders::SetOtherPlayer(SyncRide& rider) {
  const RideSyncData& data = rider.SyncData;
  const RideUserData& user = *rider.UserData;
  rider.Rider->SetPower(data.Power, user.FTP);
  rider.Rider->SetAniFreq(data.Cadence);
  if (!rider.RiderUI) return;
  auto& tag = *rider.RiderUI;
  const bool isRunner = user.Sport == int(SportMode::Running);
  tag.SetWKG(isRunner ? Utility::GetTimeSpeedWord(data.Speed) : Format(Ratio(float(data.Power), user.Weight), "0.0"));
  tag.SetWKGRatio(isRunner ? 0 : Ratio(float(data.Power), float(user.FTP) * 1.5f));
  tag.SetRank(std::to_string(data.Rank));
}

void SyncRiders::OnRideFrame(const RideFrame& now, float turns) {
  if (!m_ride || !m_room) return;
  const ErSmoothRoad& road = m_ride->GetRoad();
  RideSyncData own{.MemberID = MemberInfo::ID(),
                   .Remaining = now.RemainingMetres,
                   .Distance = now.DistanceMetres,
                   .Duration = std::max(m_mode->GetDuration(), 0.f),
                   .Speed = now.ShownKmh(),
                   .Power = now.PowerWatts,
                   .Cadence = turns,
                   .HeartRate = float(now.HeartRateBpm),
                   .Point = now.PathIndex,
                   .Step = now.StepThousandths,
                   .Finish = now.Status == RideStatus::Over};
  if (!now.IsPastStart)  // so far before the line
    own.Distance =
        road.GetDetailDistance(now.PathIndex, float(now.StepThousandths)) - road.GetDistance(now.StartPathIndex);
  m_room->UpdateRider(own);

  if (now.MayMove) SyncPlayerSpeed(now);
  for (auto& [member, rider] : m_SyncRiders)
    if (rider.Rider && !now.MayMove) rider.Rider->SetAniSpeed(rider.SyncData.Speed / 3.6f);
  ShowTags();
}

void SyncRiders::SyncPlayerSpeed(const RideFrame& now) {
  RiderMove& own = *m_ride->GetRider();
  const float seconds = Clock::FrameTime();
  std::vector<Vec3> places;
  for (auto& [member, rider] : m_SyncRiders) {
    if (!rider.Rider) continue;
    Lead(rider, now);  // turns him, and so moves him when he isn't on the lane's line
    places.push_back(rider.Rider->GetModelPos());
  }
  own.CheckCollide(places, seconds);
  places.push_back(own.GetModelPos());
  for (auto& [member, rider] : m_SyncRiders)
    if (rider.Rider) rider.Rider->CheckCollide(places, seconds);
}

float SyncRiders::Follow(float speed, float reported, float behind, float seconds) {
  constexpr float Close = 0.3f, Change = 3;  // metres, m/s each second
  if (std::abs(behind) <= Close) return reported;
  return MoveTowards(speed, std::max(reported + behind, 0.f), Change * seconds);
}

void SyncRiders::Lead(SyncRide& rider, const RideFrame& now) {
  constexpr float Turn = 0.12f, RollingOut = 3, LongestGuess = 15;  // of each fixed step; m/s²; s
  RiderMove& mover = *rider.Rider;
  const ErSmoothRoad& road = RoadOf(rider);
  const RideSyncData& data = rider.SyncData;
  const float seconds = Clock::FrameTime(), reported = data.Speed / 3.6f;

  float angle = 0;
  Quat wanted = road.GetRot(rider.LocalPoint, mover.GetNowPos(), angle);
  if (rider.UserData->Sport == int(SportMode::Running)) wanted = LookRotation(wanted * Forward * Vec3(1, 0, 1));
  const float part = 1 - std::pow(1 - Turn, seconds / Clock::FixedStep);
  mover.SetRot(glm::slerp(mover.GetObject().GetRotation(), wanted, part), angle);

  if (rider.LocalPoint < now.StartPathIndex) return mover.SetSpeed(reported);
  if (!m_ride->IsLoopRide() && rider.LocalPoint >= GetFinishPoint()) return mover.AddSpeed(-RollingOut * seconds);
  const float since = std::clamp(float(int64_t(m_room->GetRoomTime()) - data.DataTime) / 1000, -1.f, LongestGuess);
  const float expected = road.GetDetailDistance(data.Point, float(data.Step)) + reported * since;
  const float behind = expected - road.GetDetailDistance(rider.LocalPoint, float(mover.GetStep()));
  if (std::abs(behind) > TooFar) return PlaceAnew(rider, expected);
  mover.SetSpeed(Follow(mover.GetSpeed(), reported, behind, seconds));
}

void SyncRiders::PlaceAnew(SyncRide& rider, float distance) {
  const ErSmoothRoad& road = RoadOf(rider);
  int point = rider.SyncData.Point;
  auto isOnRoad = [&](int i) { return road.IsLoop() || i < road.AllPointCount(); };
  while (isOnRoad(point + 1) && road.GetDistance(point + 1) < distance) ++point;
  rider.LocalPoint = point;
  rider.Rider->SetStart(PointOf(road, point), PointOf(road, point + 1), PointOf(road, point + 2), 0);
  rider.Rider->SetSpeed(rider.SyncData.Speed / 3.6f);
}

/// In a bunch all names together would hide the road: the nearest keep theirs.
void SyncRiders::ShowTags() {
  constexpr size_t Most = 5;
  constexpr float Stays = 1, Fading = 3;  // metres that a name which is shown counts as nearer; a second
  const RiderMove* own = m_ride->GetRider();
  if (!own) return;
  std::vector<std::pair<float, SyncRide*>> riders;
  for (auto& [member, rider] : m_SyncRiders)
    if (rider.Rider && rider.RiderUI)
      riders.emplace_back(
          glm::distance(rider.Rider->GetModelPos(), own->GetModelPos()) - (rider.TagOpacity > 0.5f ? Stays : 0),
          &rider);
  std::sort(riders.begin(), riders.end());
  std::vector<RideUI_PlayerInfo*> tags;
  for (size_t i = 0; i < riders.size(); ++i) {
    SyncRide& rider = *riders[i].second;
    rider.TagOpacity = MoveTowards(rider.TagOpacity, i < Most, Fading * Clock::FrameTime());
    ShowTag(rider);
    tags.push_back(rider.RiderUI.Get());
  }
  StackTags(m_ride->GetPlayerUI(), tags);
}

/// It fades where it would be in the way of the camera, and where there's nothing to read.
void SyncRiders::ShowTag(SyncRide& rider) {
  constexpr float Near = 3, Clear = 2, Fading = 8;  // metres
  const Vec3 place = rider.Rider->GetModel()->GetWorldPosition();
  auto distance = [&](const Component* other) {
    return other ? glm::distance(place, other->GetObject().GetWorldPosition()) : Near + 1;
  };
  const float toCamera = distance(m_ride->GetCamera());
  const float toRider = distance(m_ride->GetRider());
  rider.RiderUI->SetAlpha(rider.TagOpacity *
                          (toCamera <= Near ? toCamera - Clear : 1 - std::clamp((toRider - Clear) / Fading, 0.f, 1.f)));
  rider.RiderUI->UpdateTransform();
}

// ---- What others ask

std::optional<RideCompany::Ahead> SyncRiders::GetNearestAhead() const {
  const RideFrame& now = m_ride->GetFrame();
  const ErSmoothRoad& road = m_ride->GetRoad();
  const float own = road.GetDetailDistance(now.PathIndex, float(now.StepThousandths));
  std::optional<Ahead> nearest;
  for (auto& [member, rider] : m_SyncRiders) {
    if (member == MemberInfo::ID()) continue;
    // Who is too far away for a figure still leads the group.
    const RideSyncData& told = rider.SyncData;
    const Ref<RiderMove>& figure = rider.Rider;
    const float place = figure ? RoadOf(rider).GetDetailDistance(rider.LocalPoint, float(figure->GetStep()))
                               : RoadOf(rider).GetDetailDistance(told.Point, float(told.Step));
    float gap = place - own;
    if (road.IsLoop()) {
      gap = std::fmod(gap, road.GetLoopDistance());
      if (gap < 0) gap += road.GetLoopDistance();
      if (gap > road.GetLoopDistance() / 2) continue;  // he's behind: two must not draw each other along
    }
    const float toldKmh = told.Finish ? 0 : told.Speed;  // he may have gone home while he rolled out
    if (gap >= 0 && (!nearest || gap < nearest->metres))
      nearest = Ahead{figure ? figure->GetSpeed() * 3.6f : toldKmh, gap};
  }
  return nearest;
}

std::vector<RideData> SyncRiders::SyncRiderToRideData() const {
  std::vector<RideData> list;
  const int finish = GetFinishPoint();
  for (auto& [member, rider] : m_SyncRiders) {
    if (!rider.UserData) continue;
    const RideUserData& user = *rider.UserData;
    const RideSyncData& data = rider.SyncData;
    list.push_back({.MemberID = member,
                    .DisplayName = user.DisplayName,
                    .Country = user.Country,
                    .Type = user.Type,
                    .Sport = int(m_ride->GetSetting().Sport),
                    .FTP = user.FTP,
                    .Weight = user.Weight,
                    .Rank = data.Rank,
                    .Speed = data.Speed,
                    .Power = data.Power,
                    .Cadence = data.Cadence,
                    .HeartRate = data.HeartRate,
                    .Distance = data.Distance,
                    .Duration = data.Duration,
                    .Point = data.Point,
                    .Step = data.Step,
                    .Remaining = data.Remaining,
                    .Finish = data.Point >= finish});
  }
  return list;
}

std::vector<RideData> SyncRiders::SortRiderList(RideFilter filter) const {
  auto list = SyncRiderToRideData();
  auto by = [&](auto key) {
    std::stable_sort(list.begin(), list.end(), [&](auto& a, auto& b) { return key(a) > key(b); });
  };
  switch (filter) {
    case RideFilter::WKG:
      by([](auto& rider) { return rider.Weight > 0 ? int(float(rider.Power) / rider.Weight * 100) : -1; });
      break;
    case RideFilter::Power:
      by([](auto& rider) { return rider.Power; });
      break;
    case RideFilter::Distance:
      by([](auto& rider) { return rider.Point * int64_t(100) + rider.Step / 10; });
      break;
    case RideFilter::Duration:
      by([](auto& rider) { return int(rider.Duration); });
      break;
    case RideFilter::Friend:
      std::erase_if(list, [](auto& rider) { return !MemberInfo::IsFriend(rider.MemberID); });
      break;
    default:
      break;
  }
  return list;
}

/// Each with his distance to the one before him, the first with that to the finish.
std::vector<RideData> SyncRiders::RankRiderList() const {
  auto list = SyncRiderToRideData();
  std::stable_sort(list.begin(), list.end(), [](auto& a, auto& b) { return a.Rank < b.Rank; });
  const ErSmoothRoad& road = m_ride->GetRoad();
  const int start = m_ride->GetFrame().StartPathIndex;
  const float finish = road.GetDistance(GetFinishPoint());
  float before = finish;
  for (RideData& rider : list) {
    const bool hasStarted = rider.Point >= start;
    const float place = hasStarted ? road.GetDetailDistance(rider.Point, float(rider.Step)) : road.GetDistance(start);
    rider.InterDistance = std::max((hasStarted ? before : finish) - place, 0.f);
    if (hasStarted) before = place;
  }
  return list;
}

static const bool isSet = (
    RideCompany::Make = [] { return std::make_unique<SyncRiders>(); }, true);

}  // namespace vorlix
