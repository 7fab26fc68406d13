#include "app/ride/RideRecorder.h"

#include "app/devices/BleManager.h"
#include "app/hud/RideUI_CompetitionInfo.h"
#include "app/hud/road/LapRows.h"
#include "app/hud/road/RideUI_SegmentRecord.h"
#include "app/records/C_PlayerRecord.h"
#include "app/ride/RideStart.h"
#include "app/ride/RideSystem.h"
#include "engine/base/Log.h"
#include "engine/net/Settings.h"
#include "engine/reflect/Json.h"
#include "sport/records/ActivityDataReader.h"
#include "sport/ride/RideSnapshot.h"

namespace vorlix {

RideRecorder& RideRecorder::Begin(RideSystem& ride, std::shared_ptr<RideFrame> now) {
  auto& recorder = ride.GetObject().Add<RideRecorder>();
  recorder.m_ride = ride;
  recorder.m_now = std::move(now);
  return recorder;
}

// ---- The clock

float RideRecorder::GetRecordTime() const {
  return m_lastRecordTime + (m_recordWatch ? float(m_recordWatch->Seconds()) : 0);
}

/// Steps are all equally long. Frames aren't, and averages over them would lean to where more were drawn.
void RideRecorder::OnFixedStep() {
  if (!m_recordWatch) return;
  for (auto& record : {m_now->Segment, m_now->Lap})
    if (record) record->Update(GetRecordTime(), m_now->ShownKmh());
}

// ---- The recording

void RideRecorder::StartRecord(std::string title, ActivityType type, bool isWithPosition) {
  if (m_now->IsRecording) return;
  m_now->IsRecording = true;
  m_isRecordWithPosition = isWithPosition;
  m_recordWatch.emplace();
  Log::Info("開始記錄");
  auto& devices = *BleManager::Instance;
  devices.RolesChanged.Add({this, &RideRecorder::OnBLEDeviceChanged});
  devices.IsNotChangeDevice = true;
  m_sampling = Sample();
  C_PlayerRecord::ClearCatch();  // the last ride's result mustn't be taken for this one's
  const RideSetting& setting = m_ride->GetSetting();
  const int offset = m_ride->GetMode()->m_offsetMillisecond;
  if (setting.LastRideData) {
    const std::string& path = setting.LastRideData->ActivityPath;
    if (C_PlayerRecord::ReadRecordData(path, offset)) {
      GoOnFromLastSample();
      return Log::Info("開啟對應路徑的舊紀錄 {}", path);
    }
    Log::Error("找不到對應路徑的舊紀錄 {}", path);
  }
  C_PlayerRecord::StartRecordData(type, setting.Sport, title, m_ride->GetGradeScale(), offset);
  if (auto* rider = m_ride->GetRider()) rider->ResetDistance(0);
  AddSample();  // its first moment counts: half an hour is half an hour
}

/// On a full disk the snapshot may be older than the recording, in which time and distance only grow.
void RideRecorder::GoOnFromLastSample() {
  const auto record = C_PlayerRecord::RecordFile->File().GetLocalRecordData();
  const auto samples = record ? ActivityDataReader::ParseRawData(record->RawDatas) : std::vector<RawGroup>();
  if (samples.empty()) return;
  m_lastRecordTime = std::max(m_lastRecordTime, samples.back().Time);
  if (auto* rider = m_ride->GetRider())
    rider->ResetDistance(std::max(rider->GetMoveDistance(), samples.back().Distance));
}

void RideRecorder::PauseRecord() {
  if (!m_now->IsRecording || !m_recordWatch) return;
  AddSample();  // what was ridden since the last one counts too
  m_lastRecordTime = GetRecordTime();
  m_recordWatch.reset();
  Log::Info("暫停紀錄");
}

void RideRecorder::ContinueRecord() {
  if (!m_now->IsRecording || m_recordWatch) return;
  m_recordWatch.emplace();
  Log::Info("繼續記錄");
}

void RideRecorder::StopRecord(bool isSave, bool isComplete, Recording::Stopped callback) {
  if (!m_now->IsRecording) return callback(false, {});
  PauseRecord();
  m_now->IsRecording = false;
  m_sampling.Stop();
  BleManager::Instance->RolesChanged.Remove({this, &RideRecorder::OnBLEDeviceChanged});
  C_PlayerRecord::StopRecordData(isSave, isComplete, std::move(callback));
}

void RideRecorder::LetGo() {
  m_sampling.Stop();
  if (!m_now->IsRecording) return;
  PauseRecord();
  m_now->IsRecording = false;
  C_PlayerRecord::ResetResult();
}

// ---- What it holds

/// Once a second, however long frames take.
Step RideRecorder::Sample() {
  co_await NextFrame();
  constexpr double Again = 60;  // s: whoever looked elsewhere can still make room
  double warning = 0;
  for (double next = Clock::GameTime();; co_await Seconds(next - Clock::GameTime())) {
    next = std::max(next + 1, Clock::GameTime());
    if (!m_recordWatch) continue;
    AddSample();
    if (C_PlayerRecord::IsOnDisk())
      warning = 0;
    else if (Clock::GameTime() >= warning)
      warning = Clock::GameTime() + Again, VorlixSystem::System->ShowToast("TOAST_MSG_DISK_FULL", 10);
    if (m_ride->GetMode()->IsTempRideInfo()) SaveRideInfo();
    FlushSoon(C_PlayerRecord::GetRecordPath());
  }
}

RecordField RideRecorder::GetSample() const {
  const RideFrame& now = *m_now;
  auto byte = [](int value) { return uint8_t(std::clamp(value, 0, 255)); };
  RecordField sample;
  sample.HeartRate = byte(now.HeartRateBpm);
  sample.Cadence = byte(m_ride->GetSetting().Sport == SportMode::Running ? now.StepsPerMinute : now.CadenceRpm);
  sample.HasPower = now.HasPower();
  sample.HasCadence = m_ride->GetSetting().Sport == SportMode::Running || now.HasCadence;
  sample.Power = uint16_t(std::clamp(now.PowerWatts, 0, 65535));
  sample.Speed = now.ShownKmh();
  sample.BloodSugar = uint16_t(std::clamp(now.GlucoseMgPerDl, 0, 65535));
  sample.TotalTime = now.RecordSeconds;
  const auto* rider = m_ride->GetRider();
  if (!m_isRecordWithPosition || !rider) return sample;
  const GeoPoint place = m_ride->GetRoad().GetGps(rider->GetNowPos());
  sample.Latitude = C_PlayerRecord::DegToSemi(place.Latitude);
  sample.Longitude = C_PlayerRecord::DegToSemi(place.Longitude);
  sample.Altitude = now.ElevationMetres;
  sample.Distance = rider->GetMoveDistance();
  return sample;
}

void RideRecorder::AddSample() {
  m_now->RecordSeconds = GetRecordTime();
  const RecordField sample = GetSample();
  m_isRecordWithPosition ? C_PlayerRecord::SetRawDataWithGeo(sample) : C_PlayerRecord::SetRawData(sample);
}

void RideRecorder::AddSegment() {
  if (!m_now->IsRecording) return;
  const ErSmoothRoad& road = m_ride->GetRoad();
  const int point = m_now->PathIndex;
  RecordField sample = GetSample();
  sample.Segment = uint8_t(road.CheckSegmentIndex(point));
  sample.SerialNumber = road.GetPassSegmentCount(point) - m_ride->GetSetting().SegmentStartIndex;
  sample.Timestamp = Clock::UtcNow().UnixMilliseconds();
  m_isRecordWithPosition ? C_PlayerRecord::SetRawDataWithGeoAndSegment(sample)
                         : C_PlayerRecord::SetRawDataWithSegment(sample);
}

void RideRecorder::OnBLEDeviceChanged() {
  RecordField change;
  change.Equipment = C_PlayerRecord::GetEquipJsonText();
  change.TotalTime = GetRecordTime();
  C_PlayerRecord::SetRawDataForEquipmentChange(change);
}

// ---- The snapshot

void RideRecorder::SaveRideInfo() const {
  const RideSetting& setting = m_ride->GetSetting();
  const RideFrame& now = *m_now;
  RideSnapshot ride;
  ride.Sport = setting.Sport;
  ride.ControlType = setting.ControlType;
  ride.Route = setting.Route;
  ride.RideID = setting.RideID;
  ride.ConnectGamingID = setting.ConnectGamingID;
  ride.Mode = setting.Mode;
  ride.VorlixSpeed = now.Devices.RidesBy;
  ride.DisplayMode = setting.DisplayMode;
  ride.IsSetGradeLine = setting.IsSetGradeLine;
  ride.SegmentStartIndex = setting.SegmentStartIndex;
  ride.SegmentEndIndex = setting.SegmentEndIndex;
  ride.TargetLoopCount = setting.TargetLoopCount;
  ride.InitialData = ToJson(setting.InitialData);
  if (setting.ControlType == ControllerType::GroupRide)  // a record: it has members only as JSON
    ride.RaceType = FromJson(ride.InitialData)["gr_route_target"]["competition_type"].ToText();
  if (const DateTime end = m_ride->GetMode()->GetCloseTime(); end.ticks != 0) ride.EndTime = end;

  ride.GradeScale = m_ride->GetGradeScale();
  ride.MemberWeight = m_ride->GetMemberWeight();
  ride.MemberHeight = m_ride->GetMemberHeight();
  m_ride->GetMode()->KeepPr(ride);
  ride.Laps = now.Laps;
  ride.PathIndex = now.PathIndex;
  ride.MovedMetres = now.MovedMetres;
  ride.RecordSeconds = now.RecordSeconds;
  ride.ActivityPath = C_PlayerRecord::GetRecordPath();
  ride.LastTime = m_ride->GetMode()->ServerUTCNow();  // a computer that dies may come back with another clock

  auto keep = [](std::optional<std::string> shown, std::string& rows, const SegmentRecordPtr& record,
                 std::string& current) {
    if (!shown) return;
    rows = *shown;
    if (record) current = ToJson(*record);
  };
  const auto& panels = *m_ride->GetMainUI();
  if (panels.LapRecord) {
    keep(panels.LapRecord->TryGetTempLapRecord(), ride.LapRows, now.Lap, ride.CurrentLap);
    keep(panels.LapRecord->TryGetTempSegmentRecord(), ride.SegmentRows, now.Segment, ride.CurrentSegment);
  }
  if (panels.CompetitionInfo)
    keep(panels.CompetitionInfo->LapRecord->TryGetTempLapRecord(), ride.RaceLapRows, now.Lap, ride.CurrentRaceLap);
  Settings::SetText(UnfinishedRideKey(), ToJson(ride, JsonStyle::Plain));
}

void RideRecorder::RestoreRecords() {
  const RideSnapshot& last = *m_ride->GetSetting().LastRideData;
  if (last.RecordSeconds >= 0 && last.RecordSeconds <= 1e6f) m_lastRecordTime = last.RecordSeconds;
  auto& panels = *m_ride->GetMainUI();
  auto take = [](const std::string& current, SegmentRecordPtr& record) {
    if (!current.empty())
      Guard("record", [&] { record = std::make_shared<segmentRecordData>(FromJson<segmentRecordData>(current)); });
  };
  if (panels.LapRecord && !last.LapRows.empty()) {
    panels.LapRecord->SetLapRecord(last.LapRows);
    take(last.CurrentLap, m_now->Lap);
  }
  if (panels.LapRecord && !last.SegmentRows.empty()) {
    panels.LapRecord->SetSegmentRecord(last.SegmentRows);
    take(last.CurrentSegment, m_now->Segment);
  }
  if (panels.CompetitionInfo && !last.RaceLapRows.empty()) {
    panels.CompetitionInfo->LapRecord->SetLapRecord(last.RaceLapRows);
    take(last.CurrentRaceLap, m_now->Lap);
  }
}

void RideRecorder::RemoveTempRecord() const {
  Log::Info("移除暫存接續紀錄");
  Settings::Delete(UnfinishedRideKey());
}

static const Registered<RideRecorder> registered;

}  // namespace vorlix
