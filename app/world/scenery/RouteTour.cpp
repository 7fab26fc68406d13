#include "app/world/scenery/RouteTour.h"

#include "app/ui/DevelopmentScene.h"
#include "app/world/ground/Terrain.h"
#include "app/world/scenery/GradeLine.h"
#include "app/world/scenery/RouteScene.h"
#include "app/world/sky/WorldTime.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "engine/stage/Camera.h"
#include "sport/roads/PathFollower.h"

namespace vorlix {

static constexpr const char* SceneName = "RouteTour";
static Ref<RouteTour> tour;

static RouteTour& Tour() {
  if (!tour) throw std::runtime_error("no tour has begun");
  return *tour.Get();
}

void RouteTour::Begin(const std::string& routeId) {
  End();
  RouteScene scene(SceneName, routeId);
  auto& rider = Object::Make("Rider").Add<RouteTour>();
  tour = rider;
  rider.m_road.LoadJson(scene.GetRoadText(), DisplayMode::World, SportMode::Cycling);
  scene.Follow(rider);
  GoTo(0);
  scene.Surround(rider.m_road, {&rider, &RouteTour::GetPathIndex}, {&rider, &RouteTour::GetSlope});
  scene.GetMain().Add<PagesAside>();
  auto& camera = Object::Make("Main Camera", &rider.GetObject()).Add<Camera>();
  camera.IsMain = true;
  camera.FieldOfView = 70, camera.NearPlane = 0.4f, camera.FarPlane = 9000;
  Look(0, 1.8f);
}

void RouteTour::ShowGradeLine() { World::Find("Main")->Get<C_GradeLineManager>()->StartLine(); }
void RouteTour::SetHour(float hour) { WorldTime::Instance()->SetTime(hour); }

void RouteTour::Look(float turn, float height) {
  auto* view = Tour().GetObject().Find("Main Camera");
  const Quat around = AngleAxis(turn, Up);
  const Vec3 eye = around * Vec3(-0.7f, height, -3.6f), ahead = around * Vec3(-0.7f, 1.2f, 3);
  view->SetPosition(eye);
  view->SetRotation(LookRotation(ahead - eye));
}

void RouteTour::End() {
  if (tour) World::CloseScene(SceneName);
}

bool RouteTour::IsReady() { return RouteScene::IsReady(Tour().GetObject()); }

void RouteTour::GoTo(float kilometre) {
  GoToPoint(Tour().m_road.GetSegmentPoint(0));
  Tour().Move(kilometre * 1000);
}
void RouteTour::GoToPoint(int point) {
  Tour().m_point = point, Tour().m_step = 0;
  Tour().Move(0);
}
int RouteTour::GetPoint() { return Tour().m_point; }
const ErSmoothRoad& RouteTour::GetRoad() { return Tour().m_road; }

void RouteTour::SetSpeed(float kmh) { Tour().m_speed = kmh / 3.6f; }

float RouteTour::GetKilometre() {
  auto& road = Tour().m_road;
  const float metres = road.GetDetailDistance(Tour().m_point, Tour().m_step * 1000);
  return (metres - road.GetDistance(road.GetSegmentPoint(0))) / 1000;
}

bool RouteTour::IsOnGround() { return Terrain::At(Tour().m_place.x, Tour().m_place.z) != nullptr; }

void RouteTour::Move(float metres) {
  while (metres > 0) {
    const float piece = std::max(m_road.GetDistance(m_point + 1) - m_road.GetDistance(m_point), 0.01f);
    const float left = piece * (1 - m_step);
    if (metres < left) {
      m_step += metres / piece;
      break;
    }
    metres -= left;
    ++m_point, m_step = 0;
  }
  const int last = m_road.AllPointCount() - 1;
  const auto at = [&](int i) { return m_road.GetPoint(m_road.IsLoop() ? i : std::clamp(i, 0, last)); };
  const Vec3 a = at(m_point - 1), b = at(m_point), c = at(m_point + 1), d = at(m_point + 2);
  m_place = WayCurve::GetCatmullRomPosition(m_step, a, b, c, d);
  const Vec3 ahead = WayCurve::GetCatmullRomPosition(std::min(m_step + 0.05f, 1.f), a, b, c, d) -
                     WayCurve::GetCatmullRomPosition(std::max(m_step - 0.05f, 0.f), a, b, c, d);
  GetObject().SetRotation(LookRotation(ahead * Vec3(1, 0, 1)));
  Reposition(OriginShifterManager::WorldOffset());
  OriginShifterManager::instance()->ShiftPlayerOrigin();
}

void RouteTour::Reposition(Vec3 worldOffset) { GetObject().SetWorldPosition(m_place - worldOffset); }

void RouteTour::OnFixedStep() {
  if (m_speed > 0) Move(m_speed * Clock::FixedStep);
}

void RouteTour::Describe(Description<RouteTour>& type) {
  using T = RouteTour;
  type.Offers<&T::Begin, &T::End, &T::IsReady, &T::GoTo, &T::SetSpeed, &T::SetHour, &T::Look, &T::ShowGradeLine,
              &T::GetKilometre, &T::IsOnGround>();
}

static const Registered<RouteTour> registered;

}  // namespace vorlix
