#include "tools/authoring/route/MoveRoderProcess.h"

#include "app/world/scenery/GradeLine.h"
#include "app/world/scenery/RouteScene.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"
#include "engine/scene/World.h"
#include "tools/authoring/route/AuthorsRider.h"
#include "tools/routes/roads/IndentedJson.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {

static constexpr const char* SceneName = "RouteRider";
static constexpr float Room = 10;  // metres to each side

MoveRoderProcess& MoveRoderProcess::Begin(const std::string& routeId,
                                          const std::function<void(MoveRoderProcess&)>& prepare) {
  End();
  RouteScene scene(SceneName, routeId);
  auto& lens = Object::Make("Main Camera").Add<Camera>();
  lens.IsMain = true;
  lens.FarPlane = 9000;  // as far as there are hills
  auto& rider = Object::Make("Player").Add<MoveRoderProcess>();
  rider._DuZData = {"DUZ_" + routeId, scene.GetRoadText()};
  if (prepare) prepare(rider);
  rider.Init();
  scene.Follow(*rider._RiderMove);
  rider.Place(rider.m_currentIndex);
  scene.Surround(rider._ErSmoothRoad, {&rider, &MoveRoderProcess::GetNowCurrentIndex},
                 {&rider, &MoveRoderProcess::GetSlope});
  rider.m_C_GradeLineManager = scene.GetMain().Get<C_GradeLineManager>();
  return rider;
}

void MoveRoderProcess::End() { World::CloseScene(SceneName); }
bool MoveRoderProcess::IsReady() const { return RouteScene::IsReady(GetObject()); }

void MoveRoderProcess::OnStarted() {
  if (!_RiderMove && !_DuZData.Text.empty()) Init();
}

void MoveRoderProcess::Init() {
  _ErSmoothRoad.LoadJson(_DuZData.Text, displayMode, SportMode::Cycling);
  _RiderMove = AuthorsRider::Make(GetObject());
  SetPlayer();
  IsLoop = _ErSmoothRoad.IsLoop();
  Place(m_currentIndex);
  _RiderMove->OnOverTarget.Add({this, &MoveRoderProcess::OnOverPoint});
  if (!IsVideoMode) m_camera = AuthorsRider::Follow(*_RiderMove);
  AuthorsRider::Announce(_ErSmoothRoad.AllPointCount(), {this, &MoveRoderProcess::GetNowCurrentIndex});
  m_C_GradeLineManager = Get<C_GradeLineManager>();
  _RiderMove->SetAvatarVisible(IsShowMale);
  OverTimeDatas.clear();
  m_keys.Begin();
}

// ---- Where he is

/// Lines of films lie flat, but he rides over land.
Vec3 MoveRoderProcess::PointAt(int index) const {
  Vec3 point = _ErSmoothRoad.GetPoint(index);
  point.y = _ErSmoothRoad.GetELE(index);
  return point;
}

void MoveRoderProcess::Place(int index) {
  const float metres = _ErSmoothRoad.GetDistance(index);
  _RiderMove->SetStart(PointAt(index), NextTarget(index + 1), NextTarget(index + 2), 0, metres);
  NowDistance = metres;
}

void MoveRoderProcess::SetPlayerPos(int index) {
  m_currentIndex = std::max(IsLoop ? index : std::min(index, _ErSmoothRoad.AllPointCount() - 1), 0);
  IsStopInNext = false;
  Place(m_currentIndex);
  if (auto* origin = OriginShifterManager::instance()) origin->ShiftPlayerOrigin();
  if (m_camera) m_camera->SetCameraNoLerp();
}

Vec3 MoveRoderProcess::NextTarget(int index) const {
  const int last = _ErSmoothRoad.AllPointCount() - 1;
  if (IsLoop || index <= last) return PointAt(index);
  const Vec3 end = PointAt(last);
  return end + Normalized(end - PointAt(std::max(last - 1, 0)));
}

void MoveRoderProcess::OnFixedStep() {
  if (!_RiderMove) return;
  _RiderMove->SetSpeed(Speed * 1000 / 3600);
  float angle = 0;
  const int beforeEnd = _ErSmoothRoad.AllPointCount() - 2;
  const int seenFrom = IsLoop ? m_currentIndex : std::min(m_currentIndex, beforeEnd);
  const Vec3 ahead = _ErSmoothRoad.GetRot(seenFrom, _RiderMove->GetNowPos(), angle) * Forward;
  _RiderMove->SetRot(LookRotation({ahead.x, _ErSmoothRoad.GetSlop(seenFrom), ahead.z}), angle);
  SetCamera_Input();
}

void MoveRoderProcess::OnOverPoint() {
  const int points = _ErSmoothRoad.AllPointCount(), passed = ++m_currentIndex;
  if (IsLoop ? IsStopInNext : passed >= points - 1) return Stop();
  NowDistance = _ErSmoothRoad.GetDistance(passed);
  if (IsLoop) {
    _Qs = GetObject().GetWorldRotation();
    if (IsLoopStop && passed == points + OverPointThenStop - 1) IsStopInNext = true;
  }
  _RiderMove->SetTarget(NextTarget(passed + 2), Room, -Room);
  if (auto* origin = OriginShifterManager::instance()) origin->ShiftPlayerOrigin();
  const auto now = float(Clock::RealTime());
  OverTimeDatas.push_back(now - std::exchange(OverTime, now));
}

/// He can be put elsewhere and ride on.
void MoveRoderProcess::Stop() {
  Speed = 0;
  _RiderMove->SetSpeed(0);
  Log::Info("290,停下來={},Now GetNowPosition={},position={}", m_currentIndex, GetNowPosition().x,
            GetObject().GetWorldPosition().x);
  IsStopInNext = false;
  Place(m_currentIndex);
}

// ---- The camera

void MoveRoderProcess::SetCamera_Input() { m_keys.Apply(m_camera.Get()); }

// ---- Files

std::string MoveRoderProcess::GetRouteID() const { return Replace(_DuZData.Name, "DUZ_", ""); }

void MoveRoderProcess::SaveDuzToVideo(const std::string& duzName) const {
  if (duzName.empty()) throw std::invalid_argument("which route's times?");
  Value passes = Value::Array();
  float sum = 0;
  for (size_t k = 0; k < OverTimeDatas.size(); ++k) {
    sum += OverTimeDatas[k];
    passes.Add(Value::Array({int64_t(k), sum, OverTimeDatas[k]}));
  }
  const fs::path file = M_RouteBase::CreateFilmDataPath("Video_Time_" + duzName + ".json");
  fs::create_directories(file.parent_path());
  WriteFile(file, ToIndentedJson(Value::Object({{"Data", passes}})));
  Log::Info("{}\n存檔完畢", file.string());
}

void MoveRoderProcess::OnDisabled() { Log::Info("OnDisable"); }

void MoveRoderProcess::Describe(Description<MoveRoderProcess>& type) {
  using T = MoveRoderProcess;
  type.Offers<&T::Speed, &T::m_currentIndex, &T::IsLoop, &T::IsLoopStop, &T::OverPointThenStop, &T::IsStopInNext,
              &T::NowDistance, &T::IsShowMale, &T::IsVideoMode, &T::SetPlayerPos, &T::GetRouteID,
              &T::GetNowCurrentIndex, &T::GetNowPosition, &T::SaveDuzToVideo, &T::IsReady>();
}
static const Registered<MoveRoderProcess> registered;

}  // namespace vorlix
