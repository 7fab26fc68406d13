// The rider on the road: his place on the grid, the points that he passes, laps and parts of the route, the finish.
#include "app/core/MemberInfo.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/hotupdate/Modules.h"
#include "app/hud/riders/RideUI_PlayerInfo.h"
#include "app/ride/RideFilm.h"
#include "app/ride/RideRecorder.h"
#include "app/ride/RideSystem.h"
#include "app/world/scenery/MapTerrainLoadManager.h"
#include "app/world/scenery/TerrainPrefabList.h"
#include "app/world/sky/DayNight.h"
#include "app/world/sky/PlayerLight.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "sport/ride/RideSnapshot.h"

namespace vorlix {

// ---- The start

StartPlace RideSystem::GetStartOrderIndex(int order) const {
  return PlaceOnGrid(GetRoad(), m_progress->GetStartIndex(), order);
}

Vec3 PointOf(const ErSmoothRoad& road, int i) {
  const int last = road.AllPointCount() - 1;
  if (i <= last || road.IsLoop()) return road.GetPoint(i);
  return road.GetPoint(last) + (road.GetPoint(last) - road.GetPoint(last - 1)) * float(i - last);
}

/// On the grid, unless he goes on with a ride or comes without an order.
StartPlace RideSystem::TakePlace(int order) {
  if (m_rideSetting->LastRideData || order == -1) return {m_progress->GetPathIndex()};
  const StartPlace place = GetStartOrderIndex(order);
  m_progress.emplace(GetRoad(), m_rideSetting->SegmentStartIndex, place.point);
  Log::Info("創建玩家 排序:{}, 當前起始點:{}, 偏移量:{}", order, place.point, place.offset);
  return place;
}

void RideSystem::CreateRider(int order) {
  if (m_rider) return;
  const RideSetting& setting = *m_rideSetting;
  const ErSmoothRoad& road = GetRoad();
  const bool isRunner = setting.Sport == SportMode::Running;
  auto& profile = MemberInfo::Profile();
  const StartPlace place = TakePlace(order);
  const int point = place.point;

  Object& object = Object::Make(profile.DisplayName);
  m_rider = RiderMove::Make(object, isRunner, profile.AvatarRace, profile.AvatarGender, profile.AvatarMorph,
                            MemberInfo::Appearance());
  m_rider->SetStart(PointOf(road, point), PointOf(road, point + 1), PointOf(road, point + 2), place.offset);
  m_rider->StandAhead(place.ahead);
  OriginShifterManager::SetMainRider(m_rider.Get());
  if (auto* origin = OriginShifterManager::instance()) origin->ShiftPlayerOrigin();
  float angle = 0;
  m_rider->SetRot(road.GetRot(point, m_rider->GetNowPos(), angle), 0);
  m_rider->SetPower(0, profile.FTP);
  m_lastElevation = road.GetELE(point);
  m_now->SpeedKmh = 0;
  if (setting.LastRideData) m_rider->ResetDistance(std::max(setting.LastRideData->MovedMetres, 0.f));
  m_rider->OnOverTarget.Add({this, &RideSystem::OnRiderOverTarget});
  m_rider->OnFixedUpdate.Add({this, &RideSystem::OnRiderUpdate});

  Object& model = m_rider->GetModel() ? *m_rider->GetModel() : object;
  FollowRider(model);
  m_riderUI = MakeTag(model, profile.DisplayName, profile.Country, profile.AvatarGender, m_rideController->Mode);
  if (!isRunner) {
    Object* lamp = model.Find("oModel/Hips/dummy_all/bike/dummy_front_Light");
    AttachLight(lamp ? *lamp : model, lamp ? lamp->Find("target") : nullptr);
  }
  object.Add<C_DayNightChangeManager>().Init();
  if (auto* tiles = m_main->Get<C_VorlixMapTerrainLoadManager>()) tiles->SetPlayer(object);
  if (auto* things = m_main->Get<TerrainPrefabListManager>()) things->SetPlayer(object, road.AllPointCount());

  auto& speeds = PowerSpeedModule::Instance();
  speeds.SetGrade(m_now->GradePercent), speeds.SetWind(1), speeds.SetAirDiscount(1);
  m_rider->SetAvatarVisible(setting.IsAvatarVisible);
  ReadPlace();
}

void RideSystem::FollowRider(Object& model) {
  Log::Info("加上攝影機控制腳本");
  m_camera = World::Find("Camera")->GetOrAdd<BikeSmoothFollow>();
  if (m_film) return m_film->SetCamera();
  m_camera->SetCameraDefault();
  m_camera->SetTarget(&model);
}

void RideSystem::AttachLight(Object& parent, Object* target) {
  const auto lamp = VorlixSystem::Resource->GetPrefab("PlayerLight");
  if (!lamp) return;
  auto& light = *lamp->Make(&parent).Get<PlayerLight>();
  light.SetLight();
  light.SetTarget(target);
}

void RideSystem::StartRide() {
  if (m_now->Status > RideStatus::Start)
    throw std::runtime_error(fmt::format("無法從'{}'狀態 使用 'StartRide'", NameOf(m_now->Status)));
  Log::Info("開始");
  SetStatus(RideStatus::Start);
  // Whoever pedalled on the spot starts from a standstill like the others.
  m_now->SpeedKmh = m_now->BonusKmh = 0;
  PowerSpeedModule::Instance().CalculateSpeed(m_member_weight, 0, 0, 1);  // a second without pedalling ends its speed
  m_now->MayMove = true;
  SetStatus(RideStatus::Riding);
  if (!m_rideSetting->LastRideData) OnPassed(m_progress->Begin());  // a start right here counts now
}

// ---- On the way

void RideSystem::OnRiderUpdate() {
  constexpr float Turn = 0.12f;  // of the way that's left, each step: roads turn in corners, riders don't
  float angle = 0;
  Quat wanted = GetRoad().GetRot(m_progress->GetPathIndex(), m_rider->GetNowPos(), angle);
  if (m_rideSetting->Sport == SportMode::Running) wanted = LookRotation(wanted * Forward * Vec3(1, 0, 1));
  m_rider->SetRot(glm::slerp(m_rider->GetObject().GetRotation(), wanted, Turn), angle);
}

void RideSystem::OnRiderOverTarget() {
  const ErSmoothRoad& road = GetRoad();
  const auto passed = m_progress->Advance();
  ReadPlace();
  OnPassed(passed);
  const float elevation = m_now->ElevationMetres;
  if (elevation > m_lastElevation) m_now->ClimbMetres += elevation - m_lastElevation;
  m_lastElevation = elevation;
  if (auto* origin = OriginShifterManager::instance()) origin->ShiftPlayerOrigin();
  const int point = m_progress->GetPathIndex();
  m_gates.Clear(point);
  m_rider->SetTarget(PointOf(road, point + 2), road.GetRightBound(point), road.GetLeftBound(point));
  CheckFinish();
}

void RideSystem::ReadPlace() {
  RideFrame& now = *m_now;
  const ErSmoothRoad& road = GetRoad();
  const int point = m_progress->GetPathIndex(), start = m_progress->GetStartIndex();
  const float finishAt = road.GetDistance(m_FinishTotalIdx), startAt = road.GetDistance(start);
  now.PathIndex = point;
  now.StepThousandths = m_rider ? m_rider->GetStep() : 0;
  now.Laps = m_progress->GetLoopCount();
  now.IsPastStart = point >= start;
  now.ElevationMetres = road.GetEle(point, float(now.StepThousandths));
  now.MovedMetres = m_rider ? m_rider->GetMoveDistance() : 0;
  now.DistanceMetres = 0, now.RemainingMetres = finishAt - startAt;
  if (!m_rider || !now.IsPastStart) return;
  const float step = float(now.StepThousandths);
  const int inLap = IsLoopRide() ? start + (point - start) % road.AllPointCount() : point;
  now.DistanceMetres = road.GetDetailDistance(point, step) - startAt;
  now.RemainingMetres = std::max(finishAt - road.GetDetailDistance(inLap, step), 0.f);
}

/// The mode hears of what has ended before the next begins. Behind the finish nothing does.
void RideSystem::OnPassed(RouteProgress::Passed passed) {
  RideFrame& now = *m_now;
  auto& mode = *m_rideController;
  const bool isRanked = m_rideSetting->RankType != RecordType::NULL_ && !IsAtFinish();
  now.RecordSeconds = m_recorder->GetRecordTime();
  if (passed.Segment) {
    if (passed.Start) Guard("kind of ride", [&] { mode.OnPassStart(); });
    m_recorder->AddSegment();
    PlaceNextGate();
    if (now.Segment) {
      Log::Info("呼叫分段點切換");
      Guard("kind of ride", [&] { mode.OnSegmentChange(now.Segment); });
    }
    now.Segment = nullptr;
    if (isRanked && now.HasSegments) BeginSegment();
  }
  if (passed.Lap) {
    if (now.Lap) Guard("kind of ride", [&] { mode.OnLapEnd(now.Lap); });
    now.Lap = nullptr;
    if (isRanked) BeginLap();
  }
  if (passed.RoadType)
    Guard("kind of ride", [&] { mode.OnRoadTypeChange(GetRoad().CheckRoadTypeIndex(now.PathIndex)); });
}

SegmentRecordPtr RideSystem::MakeRecord(int segment, std::string name) const {
  auto record = std::make_shared<segmentRecordData>();
  record->StartRecord(m_now->RecordSeconds);
  record->Type = NameOf(m_rideSetting->RankType);
  record->RideID = m_rideSetting->RideID;
  record->Route = m_rideSetting->Route;
  record->Name = std::move(name);
  record->StartSegment = segment;
  record->EndSegment = GetRoad().GetNextSegment(segment);
  record->LoopCount = m_now->Laps;
  return record;
}

void RideSystem::BeginSegment() {
  const int segment = std::max(GetRoad().CheckSegmentIndex(m_now->PathIndex), 0);
  m_now->Segment = MakeRecord(segment, LanguageManager::Instance().GetSegmentTitle(m_rideSetting->Route, segment));
}

void RideSystem::BeginLap() {
  const int segment = std::max(GetRoad().CheckSegmentIndex(m_now->PathIndex), 0);
  m_now->Lap = MakeRecord(segment, fmt::format("Lap {}", m_now->Laps + 1));
  if (m_now->Lap->EndSegment == segment) ++m_now->Lap->EndSegment;
}

/// What stands at the segment point that comes next.
void RideSystem::PlaceNextGate() {
  const int next = m_progress->GetNextSegmentPoint();
  const bool isFinish = !IsLoopRide() && next >= m_FinishTotalIdx;
  m_gates.Place(GetRoad().CheckSegmentIndex(next), isFinish ? "finish" : "", m_now->PathIndex);
}

bool RideSystem::IsAtFinish() const { return !IsLoopRide() && m_now->PathIndex >= m_FinishTotalIdx; }

void RideSystem::CheckFinish() {
  if (m_now->Status == RideStatus::Over || !IsAtFinish()) return;
  SetStatus(RideStatus::Over);
  m_recorder->RemoveTempRecord();
  Guard("kind of ride", [&] { m_rideController->OnRideEnd(); });
  SetSlowStop();
}

}  // namespace vorlix
