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
  m_ui->SetMessage(fmt::format("Player Count {}", accounts.size()));
  m_ui->InitBtnJoinRoom({this, &BotRace::Enter});
  m_ui->InitBtnLeaveRoom({this, &BotRace::LeaveEveryone});
  m_asking = Ask(accounts);
}

/// One account that nobody knows doesn't keep the others waiting.
Step BotRace::Ask(std::vector<SimulatedLoginInfo> accounts) {
  std::vector<Step> asked{AskWhatThereIs()};
  for (const SimulatedLoginInfo& account : accounts) asked.push_back(AddBot(account));
  for (Step& one : asked) co_await one.Outcome();
}

Step BotRace::AddBot(SimulatedLoginInfo account) {
  return VorlixDomainSimulator_Admin::instance()->GetMemberPrecise(
      account.account, "UserID",
      {this,
       [=, this](const QueryMember& member) {
         m_emuRiders.push_back(std::make_unique<RideSystemSimulator>(member, account.powerLow, account.powerHigh));
       }},
      [=] { Log::Warning("GetMemberPrecise {} 沒有帳號資料", account.account); },
      {this, [this](int code) {
         m_refusal = code;
         Log::Warning("GetMemberPrecise 錯誤code = {}", code);
       }});
}

std::string BotRace::WhyNothing() const {
  const bool isRefused = m_refusal == 401 || m_refusal == 403;
  return isRefused             ? ": the service doesn't know this administrator's code"
         : m_emuRiders.empty() ? ": the service knows none of the accounts"
                               : "";
}

void BotRace::Fail(const std::string& fault) {
  m_fault = fault;
  Log::Error("{}", fault);
  m_ui->SetMessage(fault);
}

// ---- To the start line

void BotRace::BeginRace(const Race& race) {
  m_joining.Stop(), m_next.Stop();
  ++m_round;
  for (auto& rider : m_emuRiders) rider->LeaveRoom();
  m_race = race;
  m_isMoveRider = m_isOverStartTime = false;
  if (!LoadRoad()) return Fail("there's no road DUZ_" + race.route);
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
                 m_race.kind, int(m_race.sport), m_race.section);
}

Step BotRace::RunJoinRoom() {
  if (m_emuRiders.empty()) {
    Fail("無連線使用者" + WhyNothing());
    co_return;
  }
  for (auto& rider : m_emuRiders) {
    GoToStart(*rider);
    rider->OnGetRoomInfo = {this, &BotRace::OnGetRoomInfo};
  }
  RideSystemSimulator* first = nullptr;
  auto isAnyConnected = [this, &first] {
    for (auto& rider : m_emuRiders)
      if (!first && rider->IsConnect()) first = rider.get();
    return first != nullptr;
  };
  co_await Until(isAnyConnected);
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
  for (auto& rider : m_emuRiders) StartRecord(*rider);
}

void BotRace::GoToStart(RideSystemSimulator& rider) {
  rider.PlaceAtStart(m_SmoothRoad, m_startPoint, m_race.start - 1);
  PutInRoom(rider);
}

void BotRace::StartRecord(RideSystemSimulator& rider) {
  if (m_ui->GetSaveRecord()) rider.StartRecord(m_race.activity, m_race.sport, m_race.room);
}

/// Also those who have just finished, and wait for the next time.
void BotRace::LeaveEveryone() {
  m_joining.Stop(), m_next.Stop();
  ++m_round;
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

/// Against the clock each one's own time counts, from the line on.
float BotRace::DurationOf(const RideSystemSimulator& rider) const {
  return m_race.hasCommonStart ? PassStartTime() : rider.GetRidden();
}

float BotRace::PassStartTime() const {
  const auto start = GetStartTime();
  if (!m_isOverStartTime || !start) return 0;
  return float(ServerUTCNow().UnixMilliseconds() - start->UnixMilliseconds()) / 1000;  // as it's recorded
}

bool BotRace::HasEveryoneFinished() const {
  return !m_emuRiders.empty() && std::all_of(m_emuRiders.begin(), m_emuRiders.end(),
                                             [](auto& rider) { return rider->IsOverEnd() && !rider->IsInRoom(); });
}

bool BotRace::IsAnyoneInRoom() const {
  return std::any_of(m_emuRiders.begin(), m_emuRiders.end(), [](auto& rider) { return rider->IsInRoom(); });
}

// ---- Riding

void BotRace::OnFrame() {
  const float seconds = Clock::FrameTime();
  for (auto& rider : m_emuRiders) {
    rider->ServerUpdate();
    const auto order = rider->TakeStartOrder();
    if (order && rider->GetDistance() <= 0 && !rider->IsOverEnd())  // not for one who was only away for a moment
      rider->PlaceAtStart(m_SmoothRoad, m_startPoint, m_race.start - 1, *order);
  }
  if (!m_isMoveRider) return;
  StopAtClose();
  BringBack();
  for (auto& rider : m_emuRiders) Ride(*rider, seconds);
  TakeTurns(m_nowRecordTime, m_recordIdx, RECORD_GAP_TIME, seconds,
            [&](auto& rider) { rider.SaveRcord(DurationOf(rider)); });
  TakeTurns(m_nowPowerTime, m_powerIdx, SEND_GAP_TIME, seconds, [](auto& rider) { rider.RandomPower(); });
  TakeTurns(m_nowUpdateTime, m_sendIdx, UpdateGap, seconds,
            [&](auto& rider) { rider.SendRiderUpdata(m_totalDis, m_endPoint, DurationOf(rider), int(m_race.sport)); });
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

/// Who isn't in by then has no result, as the app's riders.
void BotRace::StopAtClose() {
  const auto closes = GetCloseTime();
  if (!closes || ServerUTCNow() < *closes) return;
  bool isAnyLate = false;
  for (auto& rider : m_emuRiders) {
    if (rider->IsOverEnd()) continue;
    isAnyLate = true;
    rider->SetOverEnd();
    rider->RemoveRecord();
    rider->LeaveRoom();
  }
  if (isAnyLate && m_ui->GetNonStop() && !IsAnyoneInRoom()) m_next = RunNextRace();
}

void BotRace::Ride(RideSystemSimulator& rider, float seconds) {
  if (!IsComStart()) return;  // all go off from a standstill, as the app's riders do
  rider.UpdateSpeed(seconds);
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
    rider.SaveSegmRcord(uint8_t(segment % m_SmoothRoad.SegmentCount()), segment - m_race.start, DurationOf(rider));
  }
  rider.SetMoveTarget(m_SmoothRoad.GetDistance(point) - m_startDis, m_SmoothRoad.GetDistance(point + 1) - m_startDis,
                      m_SmoothRoad.GetSlop(point), m_SmoothRoad.GetCrr(point));
  if (point < m_endPoint) return;
  rider.SetOverEnd();
  RunReJoinRoom(&rider, DurationOf(rider));
}

// ---- Behind the finish

Step BotRace::RunReJoinRoom(RideSystemSimulator* rider, float duration) {
  const int round = m_round;
  rider->SendRiderUpdata(m_totalDis, m_endPoint, duration, int(m_race.sport));
  if (const auto record = rider->StopRecord()) {
    Action<const PersonalActivityResponse&> onSent{this, [this](const PersonalActivityResponse&) { ++m_uploads; }};
    Step upload = VorlixDomainSimulator_Admin::instance()->UploadSportRecord(*record, onSent, {});
    co_await upload.Outcome();
    rider->RemoveRecord();
  }
  co_await Seconds(5);
  if (round != m_round) co_return;  // somebody has called them all, or sent them home
  rider->LeaveRoom();
  if (!m_ui->GetNonStop()) co_return;
  if (m_race.hasCommonStart) {
    if (!IsAnyoneInRoom()) m_next = RunNextRace();
    co_return;
  }
  co_await Seconds(5);
  if (round != m_round) co_return;
  GoToStart(*rider);
  StartRecord(*rider);
}

/// With the next one's room, its times and its line.
Step BotRace::RunNextRace() {
  co_await WaitForNext();
  Enter();
}

// ---- A race

Step VorlixSimulator::AskWhatThereIs() {
  return VorlixDomainSimulator_Admin::instance()->GetCompetitions(
      {this, [this](const std::vector<Competition>& list) { m_competitions = list; }},
      [] { Log::Warning("[VorlixSimulator] 沒有賽事(進行中)"); },
      [](int code) { Log::Warning("[VorlixSimulator] 錯誤code = {}", code); });
}

const Competition* VorlixSimulator::FindRace() const {
  const std::string id = m_ui->GetRoomText();
  auto isIt = [&](const Competition& competition) { return std::string(competition.ID) == id; };
  const auto found = std::find_if(m_competitions.begin(), m_competitions.end(), isIt);
  return found == m_competitions.end() ? nullptr : &*found;
}

/// With a race that isn't in the list nobody waits: whoever enters it is told.
bool VorlixSimulator::AreDoorsOpen() const {
  const Competition* race = FindRace();
  return !race || ServerUTCNow() >= race->GetJoinTime();
}

/// The list has those that can still be entered.
Step VorlixSimulator::WaitForNext() {
  for (;; co_await Seconds(10)) {
    Step asking = AskWhatThereIs();
    co_await asking.Outcome();
    if (FindRace() && AreDoorsOpen()) co_return;
  }
}

void VorlixSimulator::Enter() {
  const Competition* chosen = FindRace();
  if (!chosen) return Fail("找不到比賽 " + m_ui->GetRoomText() + WhyNothing());
  m_tempCom = *chosen;
  Log::Info("EnterCompetition Route = DUZ_{}", std::string(chosen->Route));
  BeginRace({.room = chosen->ID,
             .route = chosen->Route,
             .section = chosen->Section,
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

std::optional<DateTime> VorlixSimulator::GetCloseTime() const {
  return m_tempCom.IsCloseTimeValid() ? ParseDate(m_tempCom.CloseTime) : std::nullopt;
}

// ---- A group ride

void GroupRideEmu::Enter() {
  if (GetRiders().empty()) return Fail("無連線使用者");
  const auto id = ParseInteger(m_ui->GetRoomText());
  if (!id) return Fail("房間ID有誤 " + m_ui->GetRoomText());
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
      {this, [this](int code) { Fail(fmt::format("取得團騎資料錯誤code = {}", code)); }});
}

/// A group goes off together once.
Step GroupRideEmu::WaitForNext() {
  co_await Until([] { return false; });
}

void VorlixSimulator::Describe(Description<VorlixSimulator>&) {}
void GroupRideEmu::Describe(Description<GroupRideEmu>&) {}
static const Registered<VorlixSimulator, GroupRideEmu> registered;

}  // namespace vorlix::VorlixSimulatorSpace
