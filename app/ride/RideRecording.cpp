// The ride's clock and recording, its pauses, its end, and the snapshot from which it goes on when the app dies.
#include "app/core/GraphicsQuality.h"
#include "app/devices/BleManager.h"
#include "app/hud/RideUI_CompetitionInfo.h"
#include "app/hud/road/LapRows.h"
#include "app/hud/road/RideUI_SegmentRecord.h"
#include "app/hud/warmup/UI_Loading_WarmUp.h"
#include "app/records/C_PlayerRecord.h"
#include "app/ride/RideStart.h"
#include "app/ride/RideSystem.h"
#include "app/service/GlucoseMonitor.h"
#include "app/service/VorlixDomain.h"
#include "app/world/film/VideoMove.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/net/Settings.h"
#include "sport/records/ActivityDataReader.h"
#include "sport/ride/RideSnapshot.h"

namespace vorlix {

// ---- The recording

float RideSystem::GetRecordTime() const {
  return m_lastRecordTime + (m_recordWatch ? float(m_recordWatch->Seconds()) : 0);
}

void RideSystem::StartRecord(std::string title, ActivityType type, bool isWithPosition) {
  if (m_now->IsRecording) return;
  m_now->IsRecording = true;
  m_isRecordWithPosition = isWithPosition;
  m_recordWatch.emplace();
  Log::Info("開始記錄");
  m_devices->RolesChanged.Add({this, &RideSystem::OnBLEDeviceChanged});
  m_devices->IsNotChangeDevice = true;
  m_sampling = Sample();
  C_PlayerRecord::ClearCatch();  // the last ride's result mustn't be taken for this one's
  const int offset = m_company ? m_company->GetClockOffset() : 0;
  if (m_rideSetting->LastRideData) {
    const std::string& path = m_rideSetting->LastRideData->ActivityPath;
    if (C_PlayerRecord::ReadRecordData(path, offset)) {
      GoOnFromLastSample();
      return Log::Info("開啟對應路徑的舊紀錄 {}", path);
    }
    Log::Error("找不到對應路徑的舊紀錄 {}", path);
  }
  C_PlayerRecord::StartRecordData(type, m_rideSetting->Sport, title, m_gradeScale, offset);
  if (m_rider) m_rider->ResetDistance(0);
}

/// On a full disk the snapshot may be older than the recording, in which time and distance only grow.
void RideSystem::GoOnFromLastSample() {
  const auto record = C_PlayerRecord::RecordFile->File().GetLocalRecordData();
  const auto samples = record ? ActivityDataReader::ParseRawData(record->RawDatas) : std::vector<RawGroup>();
  if (samples.empty()) return;
  m_lastRecordTime = std::max(m_lastRecordTime, samples.back().Time);
  if (m_rider) m_rider->ResetDistance(std::max(m_rider->GetMoveDistance(), samples.back().Distance));
}

void RideSystem::PauseRecord() {
  if (!m_now->IsRecording || !m_recordWatch) return;
  m_lastRecordTime = GetRecordTime();
  m_recordWatch.reset();
  Log::Info("暫停紀錄");
}

void RideSystem::ContinueRecord() {
  if (!m_now->IsRecording || m_recordWatch) return;
  m_recordWatch.emplace();
  Log::Info("繼續記錄");
}

void RideSystem::StopRecord(bool isSave, bool isComplete, Recording::Stopped callback) {
  if (!m_now->IsRecording) return callback(false, {});
  PauseRecord();
  m_now->IsRecording = false;
  m_sampling.Stop();
  m_devices->RolesChanged.Remove({this, &RideSystem::OnBLEDeviceChanged});
  C_PlayerRecord::StopRecordData(isSave, isComplete, std::move(callback));
}

/// Once a second, however long frames take.
Step RideSystem::Sample() {
  co_await NextFrame();
  constexpr double Again = 60;  // s: whoever looked elsewhere can still make room
  double warning = 0;
  for (double next = Clock::GameTime();; co_await Seconds(next - Clock::GameTime())) {
    next = std::max(next + 1, Clock::GameTime());
    if (!m_recordWatch) continue;
    m_now->RecordSeconds = GetRecordTime();
    AddSample(GetSample(), false);
    if (C_PlayerRecord::IsOnDisk())
      warning = 0;
    else if (Clock::GameTime() >= warning)
      warning = Clock::GameTime() + Again, VorlixSystem::System->ShowToast("TOAST_MSG_DISK_FULL", 10);
    if (m_rideController->IsTempRideInfo()) SaveRideInfo();
  }
}

RecordField RideSystem::GetSample() const {
  const RideFrame& now = *m_now;
  auto byte = [](int value) { return uint8_t(std::clamp(value, 0, 255)); };
  RecordField sample;
  sample.HeartRate = byte(now.HeartRateBpm);
  sample.Cadence = byte(m_rideSetting->Sport == SportMode::Running ? now.StepsPerMinute : now.CadenceRpm);
  sample.Power = uint16_t(std::clamp(now.PowerWatts, 0, 65535));
  sample.Speed = now.ShownKmh();
  sample.BloodSugar = uint16_t(std::clamp(now.GlucoseMgPerDl, 0, 65535));
  sample.TotalTime = now.RecordSeconds;
  if (!m_isRecordWithPosition || !m_rider) return sample;
  const GeoPoint place = GetRoad().GetGps(m_rider->GetNowPos());
  sample.Latitude = C_PlayerRecord::DegToSemi(place.Latitude);
  sample.Longitude = C_PlayerRecord::DegToSemi(place.Longitude);
  sample.Altitude = now.ElevationMetres;
  sample.Distance = m_rider->GetMoveDistance();
  return sample;
}

void RideSystem::AddSample(RecordField sample, bool isSegment) {
  if (!m_now->IsRecording) return;
  if (m_isRecordWithPosition)
    isSegment ? C_PlayerRecord::SetRawDataWithGeoAndSegment(sample) : C_PlayerRecord::SetRawDataWithGeo(sample);
  else
    isSegment ? C_PlayerRecord::SetRawDataWithSegment(sample) : C_PlayerRecord::SetRawData(sample);
}

void RideSystem::OnBLEDeviceChanged() {
  RecordField change;
  change.Equipment = C_PlayerRecord::GetEquipJsonText();
  change.TotalTime = GetRecordTime();
  C_PlayerRecord::SetRawDataForEquipmentChange(change);
}

// ---- Pauses and stops

void RideSystem::SetPause() {
  if (m_now->Status == RideStatus::Pause || !m_now->MayMove || !m_now->IsRecording) return;
  SetStatus(RideStatus::Pause);
  if (m_film) m_film->VideoPause();
  SetInstanceStop();
}

void RideSystem::SetContinue() {
  if (m_now->Status == RideStatus::Riding || !m_now->MayMove || !m_now->IsRecording) return;
  SetStatus(RideStatus::Riding);
  if (m_film) m_film->VideoPlay();
  m_isStopping = false;
}

void RideSystem::SetInstanceStop() {
  m_isStopping = true;
  m_now->SpeedKmh = m_now->BonusKmh = 0;
}

void RideSystem::SetSlowStop() {
  m_isStopping = true;
  m_now->BonusKmh = 0;
  m_slowing.Stop();
  m_slowing = SlowDown();
}

Step RideSystem::SlowDown() {
  constexpr float Slow = 1, Duration = 3;  // km/h, s
  const float rate = m_now->SpeedKmh / Duration;
  for (; m_now->SpeedKmh > Slow; co_await NextFrame())
    m_now->SpeedKmh = MoveTowards(m_now->SpeedKmh, 0, rate * Clock::FrameTime());
  m_now->SpeedKmh = 0;
  m_rideController->OnRideSlowStop();
}

// ---- The end

/// What every end of a ride has in common.
void RideSystem::Leave() {
  VorlixDomain::Instance()->OnGetInvalidResponse.Remove({this, &RideSystem::OnInvalidResponse});
  GlucoseMonitor::Instance().SetClose();
  if (m_company) m_company->Leave();
  m_company.reset();
}

void RideSystem::LeaveScene(bool isKeepTemp) {
  if (m_rideSetting->IsSetBLEData) {
    Log::Info("關閉藍芽傳輸");
    m_devices->StopSport();
    m_devices->SetSmartTrainerGradeInit();
  }
  m_isStartInputBLE = false;
  if (m_film) GraphicsQuality::ResetOriginalQulity();
  Leave();
  Log::Info("{}", m_FpsCpunter.GetDebugMessage());
  if (!isKeepTemp) RemoveTempRecord();
  m_devices->IsNotChangeDevice = false;
  m_rideController->OnExitScene();
}

void RideSystem::Restart() {
  Leave();
  m_rideSetting->LastRideData = {};
  const auto route = VorlixSystem::Route->GetRoute(m_rideSetting->Route, m_rideSetting->DisplayMode);
  EnterRide(m_rideSetting, route ? &route->Info.Route : nullptr);
}

/// The sign-in has ended, and nothing moves any more. The recording stays as if the app had died: the rider may go on
/// with it after the next sign-in, else it's sent then.
void RideSystem::OnInvalidResponse() {
  StopSteps();  // the start, the samples
  Leave();
  if (m_rideSetting->IsSetBLEData) {
    Log::Info("關閉藍芽傳輸");
    m_devices->StopSport();
  }
  if (m_now->IsRecording) {
    PauseRecord();
    m_now->IsRecording = false;
    C_PlayerRecord::ResetResult();
  }
  m_progress.reset();  // nobody rides any more
  auto* system = VorlixSystem::System.Get();
  if (auto* page = system->WarmupLoading()) page->CloseAll();
  system->SetLoadingOn(false);
  system->ChangeScene(Location::Lobby, true, {system, &VorlixSystem::CloseLightLoading});
}

void RideSystem::OnAppPaused(bool isPaused) {
  if (isPaused && m_IsWarmupClose && m_rideController && m_now->Status != RideStatus::Over)
    m_rideController->OnClickExitBtn();
}

// ---- The snapshot

void RideSystem::SaveRideInfo() const {
  const RideSetting& setting = *m_rideSetting;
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
  if (setting.EndTime.ticks != 0) ride.EndTime = setting.EndTime;

  ride.GradeScale = m_gradeScale;
  ride.MemberWeight = m_member_weight;
  ride.MemberHeight = m_member_height;
  ride.Laps = now.Laps;
  ride.PathIndex = now.PathIndex;
  ride.MovedMetres = now.MovedMetres;
  ride.RecordSeconds = now.RecordSeconds;
  ride.ActivityPath = C_PlayerRecord::GetRecordPath();
  ride.LastTime = Clock::UtcNow();

  auto keep = [](std::optional<std::string> shown, std::string& rows, const SegmentRecordPtr& record,
                 std::string& current) {
    if (!shown) return;
    rows = *shown;
    if (record) current = ToJson(*record);
  };
  const auto& panels = *m_MainUI;
  if (panels.LapRecord) {
    keep(panels.LapRecord->TryGetTempLapRecord(), ride.LapRows, now.Lap, ride.CurrentLap);
    keep(panels.LapRecord->TryGetTempSegmentRecord(), ride.SegmentRows, now.Segment, ride.CurrentSegment);
  }
  if (panels.CompetitionInfo)
    keep(panels.CompetitionInfo->LapRecord->TryGetTempLapRecord(), ride.RaceLapRows, now.Lap, ride.CurrentRaceLap);
  Settings::SetText(UnfinishedRideKey(), ToJson(ride, JsonStyle::Plain));
}

void RideSystem::RestoreRecords() {
  const RideSnapshot& last = *m_rideSetting->LastRideData;
  auto& panels = *m_MainUI;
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

void RideSystem::RemoveTempRecord() const {
  Log::Info("移除暫存接續紀錄");
  Settings::Delete(UnfinishedRideKey());
}

}  // namespace vorlix
