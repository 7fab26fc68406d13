#include "tools/simulator/BotRace.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"

namespace vorlix::VorlixSimulatorSpace {

void BotRace::OnStarted() {
  const int choice = loadServerConfig();
  VorlixDomainSimulator_Admin::instance()->m_requestAddress = requestServer(choice);
  m_gameServer = serverInfo(choice);
  const auto accounts = LoadAccounts();
  for (const SimulatedLoginInfo& account : accounts) AddBot(account);
  m_ui->SetMessage(fmt::format("Player Count {}", accounts.size()));
  m_ui->InitBtnJoinRoom({this, &BotRace::Enter});
  m_ui->InitBtnLeaveRoom({this, &BotRace::LeaveEveryone});
}

void BotRace::AddBot(SimulatedLoginInfo account) {
  VorlixDomainSimulator_Admin::instance()->GetMemberPrecise(
      account.account, "UserID",
      {this,
       [=, this](const QueryMember& member) {
         m_emuRiders.push_back(std::make_unique<RideSystemSimulator>(member, account.powerLow, account.powerHigh));
       }},
      [=] { Log::Warning("GetMemberPrecise {} 沒有帳號資料", account.account); },
      [](int code) { Log::Warning("GetMemberPrecise 錯誤code = {}", code); });
}

// ---- To the start line

void BotRace::BeginRace(const Race& race) {
  m_joining.Stop();
  for (auto& rider : m_emuRiders) rider->LeaveRoom();
  m_race = race;
  m_isMoveRider = m_isOverStartTime = false;
  m_passTime = 0;
  if (!LoadRoad()) return Log::Error("there's no road DUZ_{}", race.route);
  m_startPoint = m_SmoothRoad.GetSegmentPoint(race.start);
  m_endPoint = m_SmoothRoad.GetFinishPoint(race.start, race.end, race.laps);
  m_startDis = m_SmoothRoad.GetDistance(m_startPoint);
  m_totalDis = m_SmoothRoad.GetDistance(m_endPoint) - m_startDis;
  m_joining = RunJoinRoom();
}

bool BotRace::LoadRoad() {
  for (auto& [name, text] : _duzDataPool)
    if (Replace(name, "DUZ_", "") == m_race.route) return m_SmoothRoad.LoadJson(text), true;
  return false;
}

void BotRace::PutInRoom(RideSystemSimulator& rider) {
  rider.JoinRoom(fmt::format("{}:{}", std::string(m_gameServer.GameIP), m_gameServer.GamePort), m_race.room,
                 m_race.kind, int(m_race.sport));
}

Step BotRace::RunJoinRoom() {
  if (m_emuRiders.empty()) {
    Log::Error("無連線使用者");
    co_return;
  }
  for (auto& rider : m_emuRiders) {
    rider->PlaceAtStart(m_SmoothRoad, m_startPoint, m_race.start - 1);
    PutInRoom(*rider);
  }
  RideSystemSimulator* first = m_emuRiders.front().get();
  first->OnGetRoomInfo = {this, &BotRace::OnGetRoomInfo};
  auto isConnected = [first] { return first->IsConnect(); };
  co_await Until(isConnected);
  first->SendRoomTimeRequest();
  co_await Seconds(1);
  for (int i = 0; i < 5; ++i) {
    first->SendServerTimeRequest();
    co_await Seconds(0.5);
  }
  m_nowRecordTime = m_nowPowerTime = m_nowUpdateTime = 0;
  m_recordIdx = m_powerIdx = m_sendIdx = 0;
  m_offsetMillisecond = RideSystemSimulator::GetOffsetMilliSecond();
  m_isMoveRider = true;
  if (m_ui->GetSaveRecord())
    for (auto& rider : m_emuRiders) rider->StartRecord(m_race.activity, m_race.sport, m_race.room);
}

void BotRace::LeaveEveryone() {
  m_joining.Stop();
  m_isMoveRider = false;
  for (auto& rider : m_emuRiders) rider->LeaveRoom();
}

// ---- Times

DateTime BotRace::ServerUTCNow() const { return Clock::UtcNow().AddSeconds(m_offsetMillisecond / 1000.0); }

bool BotRace::IsComStart() {
  const auto start = GetStartTime();
  m_isOverStartTime = m_isOverStartTime || (start && ServerUTCNow() > *start);
  return m_isOverStartTime;
}

float BotRace::PassStartTime() const {
  const auto start = GetStartTime();
  return m_isOverStartTime && start ? float(ServerUTCNow().SecondsSince(*start)) : 0;
}

bool BotRace::HasEveryoneFinished() const {
  return !m_emuRiders.empty() && std::all_of(m_emuRiders.begin(), m_emuRiders.end(),
                                             [](auto& rider) { return rider->IsOverEnd() && !rider->IsInRoom(); });
}

// ---- Riding

void BotRace::OnFrame() {
  const float seconds = Clock::FrameTime();
  for (auto& rider : m_emuRiders) rider->ServerUpdate();
  if (!m_isMoveRider) return;
  BringBack();
  m_passTime = m_race.hasCommonStart ? PassStartTime() : m_passTime + seconds;
  for (auto& rider : m_emuRiders) Ride(*rider, seconds);
  TakeTurns(m_nowRecordTime, m_recordIdx, RECORD_GAP_TIME, seconds, [&](auto& rider) { rider.SaveRcord(m_passTime); });
  TakeTurns(m_nowPowerTime, m_powerIdx, SEND_GAP_TIME, seconds, [](auto& rider) { rider.RandomPower(); });
  TakeTurns(m_nowUpdateTime, m_sendIdx, UpdateGap, seconds,
            [&](auto& rider) { rider.SendRiderUpdata(m_totalDis, m_endPoint, m_passTime, int(m_race.sport)); });
}

/// Evenly spaced: each bot has its turn once in `gap` seconds.
void BotRace::TakeTurns(double& time, size_t& turn, double gap, double seconds, auto act) {
  const double between = gap / double(m_emuRiders.size());
  time += seconds;
  for (size_t i = 0; time > between && i < m_emuRiders.size(); ++i, time -= between) {
    if (turn >= m_emuRiders.size()) turn = 0;
    act(*m_emuRiders[turn++]);
  }
  time = std::min(time, between);
}

/// When the service was away for a moment, the race goes on.
void BotRace::BringBack() {
  if (Clock::RealTime() < m_nextReturn) return;
  m_nextReturn = Clock::RealTime() + 1;
  for (auto& rider : m_emuRiders)
    if (rider->IsLost()) PutInRoom(*rider);
}

void BotRace::Ride(RideSystemSimulator& rider, float seconds) {
  rider.UpdateSpeed(seconds);
  if (!IsComStart()) return;
  if (rider.MoveRider(seconds)) StepAlongTheRoad(rider);
  if (!m_ui->GetNewWindDiscount()) return rider.CheckWindDiscount();
  std::vector<float> others;
  for (auto& other : m_emuRiders)
    if (other.get() != &rider) others.push_back(other->GetDistance());
  rider.CheckWindDiscount(others);
}

void BotRace::StepAlongTheRoad(RideSystemSimulator& rider) {
  const int point = rider.SetNextPoint();
  if (rider.IsOverSegm()) {
    const int segment = rider.SetNextSegm();
    rider.SetTargetSegm(m_SmoothRoad.GetSegmentPoint(segment + 1));
    rider.SaveSegmRcord(uint8_t(segment % m_SmoothRoad.SegmentCount()), segment - m_race.start, m_passTime);
  }
  rider.SetMoveTarget(m_SmoothRoad.GetDistance(point) - m_startDis, m_SmoothRoad.GetDistance(point + 1) - m_startDis,
                      m_SmoothRoad.GetSlop(point));
  if (point == m_endPoint) rider.SendRiderUpdata(m_totalDis, m_endPoint, m_passTime, int(m_race.sport));  // at once
  if (point <= m_endPoint) return;
  rider.SetOverEnd();
  RunReJoinRoom(&rider, m_passTime);
}

// ---- Behind the finish

Step BotRace::RunReJoinRoom(RideSystemSimulator* rider, float duration) {
  rider->SendRiderUpdata(m_totalDis, m_endPoint, duration, int(m_race.sport));
  if (const auto record = rider->StopRecord()) {
    Action<const PersonalActivityResponse&> onSent{this, [this](const PersonalActivityResponse&) { ++m_uploads; }};
    Step upload = VorlixDomainSimulator_Admin::instance()->UploadSportRecord(*record, onSent, {});
    co_await upload.Outcome();
    rider->RemoveRecord();
  }
  co_await Seconds(5);
  rider->LeaveRoom();
  if (!m_ui->GetNonStop()) co_return;
  co_await Seconds(5);
  rider->PlaceAtStart(m_SmoothRoad, m_startPoint, m_race.start - 1);
  PutInRoom(*rider);
}

// ---- A race

void VorlixSimulator::OnStarted() {
  BotRace::OnStarted();
  VorlixDomainSimulator_Admin::instance()->GetCompetitions(
      {this, [this](const std::vector<Competition>& list) { m_competitions = list; }},
      [] { Log::Warning("[VorlixSimulator] 沒有賽事(進行中)"); },
      [](int code) { Log::Warning("[VorlixSimulator] 錯誤code = {}", code); });
}

void VorlixSimulator::Enter() {
  const std::string id = m_ui->GetRoomText();
  auto isIt = [&](const Competition& competition) { return std::string(competition.ID) == id; };
  const auto chosen = std::find_if(m_competitions.begin(), m_competitions.end(), isIt);
  if (chosen == m_competitions.end()) return Log::Error("找不到比賽 {}", id);
  m_tempCom = *chosen;
  Log::Info("EnterCompetition Route = DUZ_{}", std::string(chosen->Route));
  BeginRace({.room = chosen->ID,
             .route = chosen->Route,
             .start = chosen->StartSegment,
             .end = chosen->EndSegment,
             .laps = chosen->TotalLap,
             .hasCommonStart = std::string(chosen->Type) == "RR"});
}

void VorlixSimulator::OnGetRoomInfo(const Value& room) {
  if (room["Competition"].IsNull()) return Log::Error("Room info error");
  Guard("Room info error", [&] { m_tempCom = FromJson<Competition>(room["Competition"].ToText()); });
}

/// Against the clock, everybody starts when the race is open.
std::optional<DateTime> VorlixSimulator::GetStartTime() const {
  if (m_tempCom.IsStartTimeValid()) return ParseDate(m_tempCom.StartTime);
  return std::string(m_tempCom.Type) != "RR" && m_tempCom.IsJoinTimeValid() ? ParseDate(m_tempCom.JoinTime)
                                                                            : std::nullopt;
}

// ---- A group ride

void GroupRideEmu::Enter() {
  if (GetRiders().empty()) return Log::Error("無連線使用者");
  const auto id = ParseInteger(m_ui->GetRoomText());
  if (!id) return Log::Error("房間ID有誤 {}", m_ui->GetRoomText());
  VorlixDomainSimulator_Admin::instance()->GetChallengeGroupRide(
      int(*id),
      {this,
       [this](const ChallengeGroupRideInfo& info) {
         m_roomInfo = info;
         Log::Info("取得團騎資料{}", std::string(info.Info.Title));
         BeginRace({.room = info.Info.UID,
                    .route = info.Target.Route,
                    .kind = ControllerType::GroupRide,
                    .activity = ActivityType::GroupRide,
                    .sport = info.Info.Sport,
                    .start = info.Target.Start,
                    .end = info.Target.End,
                    .laps = info.Target.LoopCount,
                    .hasCommonStart = std::string(info.Target.Type) == "RR"});
       }},
      [](int code) { Log::Error("取得團騎資料錯誤code = {}", code); });
}

void VorlixSimulator::Describe(Description<VorlixSimulator>&) {}
void GroupRideEmu::Describe(Description<GroupRideEmu>&) {}
static const Registered<VorlixSimulator, GroupRideEmu> registered;

}  // namespace vorlix::VorlixSimulatorSpace
