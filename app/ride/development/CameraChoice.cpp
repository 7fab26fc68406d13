#include "app/ride/development/CameraChoice.h"

#include <random>

#include "app/avatar/figure/DressedFigure.h"
#include "app/core/VorlixSystem.h"
#include "app/ride/MultiRiderManager.h"
#include "app/world/cameras/CameraSet.h"
#include "app/world/development/ModelHandling.h"
#include "app/world/development/SceneView.h"
#include "app/world/routes/VorlixRoute.h"
#include "app/world/scenery/RouteTour.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "engine/stage/Sight.h"

namespace vorlix {

// ---- The scene

static constexpr float Speed = 30;  // km/h
static constexpr int Group = 6, Ahead = 3, Riders = Group + Ahead;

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
  for (const Component* own : {static_cast<Component*>(this), static_cast<Component*>(m_label.Get())})
    if (own)  // they went out of the way with all other pages
      for (auto* canvas : {own->GetObject().GetAbove<Canvas>(), own->GetObject().GetBelow<Canvas>(true)})
        if (canvas) canvas->SetActive(true);
  RouteTour::GoTo(Start);
  Gather();
}

Step CameraChoice::Gather() {
  while (!RouteTour::IsReady()) co_await NextFrame();

  auto& group = World::Find("Main")->Add<MultiRiderManager>();
  constexpr int Lead = 8;  // road points: a breakaway in one man's clothes
  group.m_Groups = {{RouteTour::GetPoint() + 1, Group, Speed},
                    {RouteTour::GetPoint() + 1 + Lead, Ahead, Speed, "Group rider 0/Model"}};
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

void CameraChoice::FollowNumber(int rider) { Follow(World::Find(fmt::format("Rider {}", rider))); }
void CameraChoice::Follow(Object* rider) {
  m_rider = rider;
  Choose(std::string(m_chosen));
}

void CameraChoice::Choose(const std::string& name) {
  Object* rider = m_rider ? m_rider.Get() : World::Find("Rider 1");
  if (!rider || !Eyes || !Eyes->Show(name, *rider)) return;
  m_chosen = name;
  m_name->SetText(name);
  if (m_label) m_label->Target = *rider;
  if (m_mouse) m_mouse->SetActive(name != "Touch");
  if (m_fingers) m_fingers->SetActive(name == "Touch");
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
  OnChosen(camera->FollowingTarget());
  camera->SelectTargetAction.Add({this, [this](Object* target) { Tell("SelectTarget:", target), OnChosen(true); }});
  camera->ResetTargetAction.Add({this, [this] { Tell("ResetTarget"), OnChosen(false); }});
  camera->FocusStartAction.Add({this, [this](Object* target) { Tell(m_focusBegins, target); }});
  camera->FocusEndAction.Add({this, [this](Object* target) { Tell(m_focusEnds, target); }});
}

void DemoScene::SwitchFixed() {
  auto* camera = FindCamera();
  if (!camera) return;
  camera->IsFixedXAngle = !camera->IsFixedXAngle;
  btn45->SetActive(camera->IsFixedXAngle), btn90->SetActive(camera->IsFixedXAngle);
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

void DemoScene::GoTo(Vec3 place, const Object& rider) {
  auto* camera = FindCamera();
  if (!camera) return;
  originPos = camera->GetObject().GetWorldPosition(), originRotate = camera->GetObject().GetAngles();
  camera->SetCameraPostionRotation(place, ToEuler(LookRotation(rider.GetWorldPosition() - place)));
}

void DemoScene::GoAhead() {
  constexpr float Ahead = 25, High = 4;
  if (const auto* rider = World::Find("Rider 1"))
    GoTo(rider->GetWorldPosition() + rider->GetForward() * Ahead + Vec3(0, High, 0), *rider);
}

void DemoScene::GoAside() {
  constexpr float Away = 9, Ahead = 8, High = 3;
  if (const auto* rider = World::Find("Rider 1"))
    GoTo(rider->GetWorldPosition() + rider->GetForward() * Ahead + Vec3(0, High, 0) +
             M_NormalizedTool::GetVerticalDir(rider->GetForward()) * Away,
         *rider);
}

void DemoScene::GoBack() {
  if (auto* camera = FindCamera(); camera && originPos != Vec3(0))
    camera->SetCameraPostionRotation(originPos, originRotate);
}

void DemoMobile::SetZoomDirection(int direction) {
  if (auto* camera = dynamic_cast<SR_MobileCamera*>(FindCamera())) camera->SetZoomDirection(direction);
}

void CameraChoice::Describe(Description<CameraChoice>& type) {
  using T = CameraChoice;
  type.Offers<&T::Eyes, &T::m_label, &T::m_mouse, &T::m_fingers, &T::Choose, &T::FollowNumber, &T::GetChosen,
              &T::SeesGroup, &T::SetHour>();
}
void DemoScene::Describe(Description<DemoScene>& type) {
  using T = DemoScene;
  type.Offers<&T::showTime, &T::SwitchFixed, &T::GoAnywhere, &T::SetXRotation, &T::Focus, &T::GoAhead, &T::GoBack,
              &T::GoAside>();
}
void DemoMobile::Describe(Description<DemoMobile>& type) {
  type.Base<DemoScene>().Offers<&DemoMobile::Up, &DemoMobile::Down, &DemoMobile::Reset>();
}
static const Registered<CameraChoice, DemoScene, DemoMobile> registered;

}  // namespace vorlix
