#include "app/ride/development/CameraChoice.h"

#include <random>

#include "app/avatar/figure/DressedFigure.h"
#include "app/core/VorlixSystem.h"
#include "app/ride/MultiRiderManager.h"
#include "app/world/cameras/BikeSmoothFollow.h"
#include "app/world/cameras/ChaseCameras.h"
#include "app/world/development/ModelHandling.h"
#include "app/world/routes/VorlixRoute.h"
#include "app/world/scenery/RouteTour.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "engine/stage/Sight.h"

namespace vorlix {

// ---- The scene

static constexpr float Speed = 30;  // km/h
static constexpr int Riders = 6;

static std::string FindRoute() {
  constexpr const char* Wanted = "route_lagoon";
  const auto routes = VorlixSystem::Route->GetRoutesForDisplay(DisplayMode::World);
  for (auto& route : routes)
    if (route->Info.Route.ID == Wanted) return Wanted;
  return routes.empty() ? "" : routes.front()->Info.Route.ID;
}

void CameraChoice::OnStarted() {
  constexpr float Start = 0.6f;  // kilometres
  const std::string route = FindRoute();
  if (auto* touch = Get<M_OnTouch>()) touch->OnClick.Add({this, &CameraChoice::Follow});
  if (route.empty()) return m_name->SetText("No route is on this computer");
  RouteTour::Begin(route);
  GetObject().GetAbove<Canvas>()->SetActive(true);  // it went out of the way with all other pages
  RouteTour::GoTo(Start);
  Gather();
}

Step CameraChoice::Gather() {
  while (!RouteTour::IsReady()) co_await NextFrame();

  auto& group = World::Find("Main")->Add<MultiRiderManager>();
  group.m_Groups = {{RouteTour::GetPoint() + 1, Riders, Speed}};
  group.StartGroups(RouteTour::GetRoad().GetInfo());
  while (group.CountRiders() < Riders) co_await NextFrame();
  RouteTour::SetSpeed(Speed);  // what keeps the land around them
  for (int i = 0; i < Riders; ++i) {
    auto& rider = *World::Find(fmt::format("Group rider {}", i))->GetBelow<DressedFigure>();
    rider.GetObject().SetName(fmt::format("Rider {}", i + 1));
    rider.GetObject().SetLayerOfAll(M_OnTouch::LayerOf("Riders"));
    auto& manner = rider.GetObject().Add<ParameterConfiguration>();
    manner.tag = "Rider", manner.maxDistance = 30, manner.targetDistance = 6;
  }
  Choose("Spring");
}

void CameraChoice::Follow(Object* rider) {
  m_rider = rider;
  Choose(std::string(m_chosen));
}

void CameraChoice::Choose(const std::string& name) {
  Object* rider = m_rider ? m_rider.Get() : World::Find("Rider 1");
  Object* eye = Eyes ? Eyes->Find(name) : nullptr;
  if (!rider || !eye) return;
  const Vec3 behind = rider->GetWorldPosition() - rider->GetForward() * 6.f + Vec3(0, 3, 0);
  for (auto* one : Eyes->GetChildren()) one->SetActive(false);
  eye->SetWorldPosition(behind);
  eye->SetWorldRotation(LookRotation(rider->GetWorldPosition() - behind));
  eye->SetActive(true);
  eye->GetBelow<Camera>()->FarPlane = 9000;  // as far as there are hills
  if (auto* chase = eye->Get<ChaseCamera>()) chase->SetTarget(*rider);
  if (auto* follow = eye->Get<BikeSmoothFollow>()) follow->SetCameraDefault(), follow->SetTarget(rider);
  if (auto* roaming = eye->Get<RoamingCamera>()) roaming->SetTarget(*rider);
  m_chosen = name;
  m_name->SetText(name);
}

bool CameraChoice::SeesGroup() const {
  constexpr float Size = 1;
  const auto* eye = Camera::GetMain();
  for (int i = 1; eye && i <= Riders; ++i)
    if (auto* rider = World::Find(fmt::format("Rider {}", i)))
      if (Sight::IsSeenBy(*eye, rider->GetShownPosition(), Size)) return true;
  return false;
}

void CameraChoice::SetHour(float hour) { RouteTour::SetHour(hour); }
void CameraChoice::OnDestroyed() { RouteTour::End(); }

// ---- Trying a camera out

static float Between(float from, float to) {
  static std::minstd_rand dice;
  return std::uniform_real_distribution<float>(std::min(from, to), std::max(from, to))(dice);
}

RoamingCamera* DemoScene::FindCamera() const {
  return Camera::GetMain() ? Camera::GetMain()->Get<RoamingCamera>() : nullptr;
}

void DemoScene::OnEnabled() { ShowText->SetText(""); }

void DemoScene::Tell(const std::string& what, const Object* object) {
  ShowText->SetText(what + (object ? object->GetName() : ""));
  timer = 0;
}

void DemoScene::OnFrame() {
  timer += Clock::FrameTime();
  if (timer >= showTime && !ShowText->GetText().empty()) ShowText->SetText("");
  auto* camera = FindCamera();
  if (!camera || std::exchange(m_listened, camera) == camera) return;
  camera->SelectTargetAction.Add({this, [this](Object* target) { Tell("SelectTarget:", target); }});
  camera->ResetTargetAction.Add({this, [this] { Tell("ResetTarget"); }});
  camera->FocusStartAction.Add({this, [this](Object* target) { Tell("StartFocus:", target); }});
  camera->FocusEndAction.Add({this, [this](Object* target) { Tell("EndForcus:", target); }});
}

void DemoScene::Fix(bool isFixed) {
  if (auto* camera = FindCamera()) camera->IsFixedXAngle = isFixed;
}

void DemoScene::SetXRotation(float angle) {
  if (auto* camera = FindCamera()) camera->IsFixedXAngle = true, camera->xAngle = angle;
}

void DemoScene::Focus() {
  if (auto* camera = FindCamera()) camera->ForcusTarget();
}

/// Around the group, so that there's something to see.
void DemoScene::GoAnywhere() {
  constexpr float Reach = 15, Lowest = 3, Highest = 12;
  auto* camera = FindCamera();
  const auto* rider = World::Find("Rider 1");
  if (!camera || !rider) return;
  const Vec3 place =
      rider->GetWorldPosition() + Vec3(Between(-Reach, Reach), Between(Lowest, Highest), Between(-Reach, Reach));
  const float pitch = Between(camera->clampMinXAngle, camera->clampMaxXAngle);
  camera->SetCameraPostionRotation(place, {pitch, std::floor(Between(0, 359)), 0});
}

void DemoScene::GoAhead() {
  constexpr float Ahead = 25, High = 4;
  auto* camera = FindCamera();
  const auto* rider = World::Find("Rider 1");
  if (!camera || !rider) return;
  originPos = camera->GetObject().GetWorldPosition(), originRotate = camera->GetObject().GetAngles();
  const Vec3 place = rider->GetWorldPosition() + rider->GetForward() * Ahead + Vec3(0, High, 0);
  camera->SetCameraPostionRotation(place, ToEuler(LookRotation(rider->GetWorldPosition() - place)));
}

void DemoScene::GoBack() {
  if (auto* camera = FindCamera(); camera && originPos != Vec3(0))
    camera->SetCameraPostionRotation(originPos, originRotate);
}

void CameraChoice::Describe(Description<CameraChoice>& type) {
  using T = CameraChoice;
  type.Offers<&T::Eyes, &T::Choose, &T::GetChosen, &T::SeesGroup, &T::SetHour>();
}
void DemoScene::Describe(Description<DemoScene>& type) {
  using T = DemoScene;
  type.Offers<&T::showTime, &T::Fix, &T::GoAnywhere, &T::SetXRotation, &T::Focus, &T::GoAhead, &T::GoBack>();
}
static const Registered<CameraChoice, DemoScene> registered;

}  // namespace vorlix
