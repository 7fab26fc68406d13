#include "tools/simulator/RideSystemSimulator.h"

#include "app/core/resources/Folders.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/values/Numbers.h"
#include "engine/reflect/Json.h"
#include "sport/ride/Slipstream.h"
#include "sport/roads/StartGrid.h"
#include "sport/service/Riders.h"

namespace vorlix::VorlixSimulatorSpace {
namespace {

constexpr int BotFTP = 130;
constexpr float BotHeight = 170;  // cm

int64_t UnixNow() { return Clock::UtcNow().UnixMilliseconds(); }
std::string NameOfKind(ControllerType kind) { return kind == ControllerType::GroupRide ? "GroupRide" : "Competition"; }

}  // namespace

RideSystemSimulator::RideSystemSimulator(const QueryMember& member, int powerLow, int powerHigh)
    : m_info(member),
      m_memberID(member.MemberID),
      m_powerLow(powerLow),
      m_powerHigh(powerHigh),
      m_random(unsigned(member.MemberID)) {
  RandomPower();
  m_speedCalculator.SetWind(1);
  m_speedCalculator.SetRiderWeight(member.Weight);
  m_speedCalculator.SetTemp(25);
  m_speedCalculator.SetBikeWeight(BIKE_WEIGHT);
}

// ---- The room

void RideSystemSimulator::JoinRoom(const std::string& address, const std::string& roomId, ControllerType kind,
                                   int sport, int section) {
  RideData rider{.MemberID = m_memberID,
                 .DisplayName = m_info.DisplayName,
                 .Country = m_info.Country,
                 .Type = kind,
                 .Sport = sport,
                 .AvatarRace = m_info.AvatarRace,
                 .AvatarGender = m_info.AvatarGender,
                 .AvatarMorph = m_info.AvatarMorph,
                 .Avatar = m_info.Appearance,
                 .FTP = m_info.FTP,
                 .Weight = m_info.Weight,
                 .RideEquip = ""};
  rider.Point = m_nowPoint, rider.Distance = m_nowDistance, rider.Remaining = 10000;
  Value data = FromJson(ToJson(rider, JsonStyle::Plain));
  data.Set("RideID", roomId).Set("Mode", NameOfKind(kind)).Set("Section", section);
  data.Set("Token", Config::Get("service.admin"));
  m_isInRoom = true, m_isOffline = m_isConnect = false;
  m_sport = sport;
  m_peer.Connect(address, "Vorlix", ToJson(data));
}

void RideSystemSimulator::LeaveRoom() {
  m_isInRoom = false;
  m_peer.Disconnect();
  OnGetRoomInfo = nullptr;
}

void RideSystemSimulator::SendRoomTimeRequest() {
  m_peer.SendOperation(VorlixOperationCode::GetRoomTime, Value::Object(), false);
}
void RideSystemSimulator::SendServerTimeRequest() {
  m_peer.SendOperation(VorlixOperationCode::GetServerTime, Value::Object({{"0", UnixNow()}}), false);
}

void RideSystemSimulator::SendStartOrderRequest() {
  m_peer.SendOperation(VorlixOperationCode::GetPlayerID, Value::Object(), false);
}

int RideSystemSimulator::GetRoomTime() { return int(UnixNow() + s_offsetMillisecond - s_RoomTime); }

void RideSystemSimulator::SendRiderUpdata(float total, int finishPoint, float duration, int sport) {
  const float cadence = GetCadence(sport);
  const RideSyncData update{.MemberID = m_memberID,
                            .Remaining = total - m_nowDistance,
                            .Distance = m_nowDistance,
                            .Duration = duration,
                            .Speed = m_speed,
                            .Power = m_powerNow,
                            .Cadence = sport == int(SportMode::Running) ? cadence / 60 : cadence,  // as the app does
                            .Point = m_nowPoint,
                            .Step = GetStep(),
                            .DataTime = GetRoomTime(),
                            .Finish = m_nowPoint >= finishPoint};
  m_peer.SendOperation(VorlixOperationCode::UpdateRide, Value::Object({{"0", ToJson(update, JsonStyle::Plain)}}),
                       false);
}

void RideSystemSimulator::OnStatusChanged(RoomStatus status) {
  Log::Trace("Gaming Change Status: {}", int(status));
  const std::string name = m_info.DisplayName;
  if (status == RoomStatus::Connect) m_peer.EstablishEncryption();
  if (status == RoomStatus::EncryptionEstablished) {
    m_isConnect = true;
    Log::Info("{} 連線成功", name);
    SendStartOrderRequest();
  }
  if (status == RoomStatus::Disconnect) {
    if (std::exchange(m_isConnect, false)) Log::Info("{} 斷線", name);
    m_isOffline = true;
  }
}

void RideSystemSimulator::OnOperationResponse(const RoomMessage& reply) {
  if (reply.Code == uint8_t(VorlixOperationCode::PlayerKnockedOut)) m_isInRoom = false;
  if (reply.Code == uint8_t(VorlixOperationCode::GetPlayerID)) m_startOrder = int(reply["0"].ToInteger());
  if (reply.Code == uint8_t(VorlixOperationCode::GetRoomTime)) s_RoomTime = reply["0"].ToInteger();
  if (reply.Code != uint8_t(VorlixOperationCode::GetServerTime)) return;
  const int64_t now = UnixNow(), sent = reply["0"].ToInteger(), server = reply["1"].ToInteger();
  const int ping = int(now - sent), offset = int(server - now) + ping / 2;
  Log::Trace("和server相差 {} ms , ping = {}", offset, ping);
  if (ping >= s_lastPing) return;
  s_offsetMillisecond = offset, s_lastPing = ping;
  Log::Info("更新Server校正時間{} , ping = {}", offset, ping);
}

void RideSystemSimulator::OnEvent(const RoomMessage& event) {
  if (event.Code == uint8_t(VorlixEventCode::RoomInfo)) OnGetRoomInfo(event["1"]);
}

void RideSystemSimulator::DebugReturn(Log::Level level, const std::string& text) {
  Log::Write(level, "ServeｒDebug　" + text);
}

// ---- On the road

void RideSystemSimulator::RandomPower() {
  m_powerNow = m_powerLow;
  if (m_powerHigh > m_powerLow) m_powerNow = std::uniform_int_distribution(m_powerLow, m_powerHigh - 1)(m_random);
}

void RideSystemSimulator::PlaceAtStart(const ErSmoothRoad& road, int startPoint, int segment, int order) {
  const float line = road.GetDistance(startPoint);
  m_isOverEnd = false;
  m_ridden = m_speed = 0;
  const StartPlace place = PlaceOnGrid(road, startPoint, order);
  m_nowPoint = place.point;
  SetMoveTarget(road.GetDistance(m_nowPoint) - line, road.GetDistance(m_nowPoint + 1) - line, road.GetSlop(m_nowPoint),
                road.GetCrr(m_nowPoint));
  m_nowDistance = m_fromDis + place.ahead;
  m_nowSegn = segment;
  m_targetSegm = startPoint;
}

void RideSystemSimulator::SetMoveTarget(float from, float target, float slope, float rolling) {
  m_fromDis = from, m_targetDis = target, m_slop = slope;
  m_speedCalculator.SetCrr(rolling);
  m_speedCalculator.SetGrade(slope * 100);
}

/// What runners make of their watts: each metre takes so much for a kilogram, and more where it goes up.
static float RunningSpeed(float watts, float weight, float slope) {
  constexpr float WattsForSpeed = 1.04f, Uphill = 4;
  return 3.6f * Ratio(watts, weight * WattsForSpeed * std::clamp(1 + Uphill * slope, 0.7f, 2.f));
}

void RideSystemSimulator::UpdateSpeed(float seconds) {
  constexpr float Change = 3;  // km/h each second, until a runner has his pace
  if (m_isOverEnd || !m_isConnect) return;
  m_speed = m_sport == int(SportMode::Running)
                ? MoveTowards(m_speed, RunningSpeed(float(m_powerNow), m_info.Weight, m_slop), Change * seconds)
                : m_speedCalculator.GetInertiaSpeed(m_speed, float(m_powerNow), seconds);
}

bool RideSystemSimulator::MoveRider(float seconds) {
  if (m_isOverEnd || !m_isConnect) return false;
  m_nowDistance += m_speed * seconds * 1000 / 3600;
  if (m_nowDistance >= 0) m_ridden += seconds;
  return m_nowDistance > m_targetDis;
}

float RideSystemSimulator::GetCadence(int sport) const {
  const float percent = m_slop * 100;
  if (sport == int(SportMode::Cycling))
    return HotfixPowerSpeed::PedalledCadence(HotfixPowerSpeed::CalculateCadence(m_speed, m_info.Weight, percent));
  if (sport != int(SportMode::Running)) return 0;
  return HotfixPowerSpeed::CalculateRunningCadence(BotHeight, m_info.Weight, m_speed, percent);
}

int RideSystemSimulator::GetStep() const {
  const double length = double(m_targetDis) - m_fromDis;
  return length > 0 ? int((double(m_nowDistance) - m_fromDis) * 1000 / length) : 0;
}

void RideSystemSimulator::CheckWindDiscount(const std::vector<float>& others) {
  std::vector<Neighbour> ahead;
  for (float other : others) ahead.push_back({other - m_nowDistance, 0});
  SetAirDiscount(AirDragBehind(ahead));
}

// ---- The recording

void RideSystemSimulator::StartRecord(ActivityType type, SportMode sport, const std::string& title) {
  const DateTime start = Clock::UtcNow().AddSeconds(s_offsetMillisecond / 1000.0);
  const std::string member = std::to_string(m_memberID);
  m_RecordFile = std::make_unique<RecordFileIO>(DataFolder());
  m_RecordFile->SetTimeOffset(s_offsetMillisecond);
  m_RecordFile->CreareFile(member, Format(start, "yyyyMMddHHmmss"));
  m_RecordFile->AppendWriter();
  m_RecordFile->SetActivityID(std::stoll(Format(start, "yyMMddHHmmss") + member));
  m_RecordFile->SetMemberID(member);
  m_RecordFile->SetActivityType(uint8_t(type));
  m_RecordFile->SetSportMode(uint8_t(sport));
  m_RecordFile->SetTitle(title);
  m_RecordFile->SetDate(start);
  m_RecordFile->SetTimeZone(int8_t(UtcOffsetHours()));
  m_RecordFile->SetFTP(BotFTP);
  m_RecordFile->SetEquip(ToJson(ActivityEquipDevice()));
  m_RecordFile->SetWeight(m_info.Weight);
  m_RecordFile->SetHeight(BotHeight);
  m_RecordFile->SetGradScale(1);
  m_RecordFile->SetSpeedDeviceType(0);
  m_RecordFile->CloseWriter();
}

void RideSystemSimulator::PutSample(int fields) {
  m_RecordFile->AppendWriter();
  m_RecordFile->SetRecordHeadCount(uint8_t(fields));
  m_RecordFile->SetSpeed(m_speed);
  m_RecordFile->SetPower(uint16_t(m_powerNow));
  m_RecordFile->SetDistance(m_nowDistance);
  m_RecordFile->SetCadence(uint8_t(std::min(GetCadence(m_sport), 255.f)));
}

void RideSystemSimulator::SaveRcord(float duration) {
  if (m_isOverEnd || !m_RecordFile) return;
  PutSample(5);
  m_RecordFile->SetRelatTimestamp(duration);
  m_RecordFile->CloseWriter();
}

void RideSystemSimulator::SaveSegmRcord(uint8_t segment, int passes, float duration) {
  if (m_isOverEnd || !m_RecordFile) return;
  PutSample(8);
  m_RecordFile->SetSegment(segment);
  m_RecordFile->SetFlagSerial(passes);
  m_RecordFile->SetRealTimestamp(UnixNow());
  m_RecordFile->SetRelatTimestamp(duration);
  m_RecordFile->CloseWriter();
}

std::optional<LocalRecordData> RideSystemSimulator::StopRecord() {
  if (!m_RecordFile) return {};
  m_RecordFile->AppendWriter();
  m_RecordFile->SetCompleteFlag(1);
  m_RecordFile->SetEndTime();
  m_RecordFile->CloseWriter();
  return m_RecordFile->GetLocalRecordData();
}

void RideSystemSimulator::RemoveRecord() {
  if (m_RecordFile) m_RecordFile->DeleteFile();
  m_RecordFile.reset();
}

}  // namespace vorlix::VorlixSimulatorSpace
