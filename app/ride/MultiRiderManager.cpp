#include "app/ride/MultiRiderManager.h"

#include <random>

#include "app/avatar/files/EquipInfos.h"
#include "app/avatar/files/GameEM.h"
#include "app/core/resources/VorlixResource.h"
#include "app/ride/RideSystem.h"
#include "app/ride/WheelEffects.h"
#include "app/ui/SceneHelpers.h"
#include "engine/base/Clock.h"
#include "engine/scene/Watched.h"
#include "engine/scene/World.h"

namespace vorlix {

/// Dresses those who ride for nobody in particular, in what everybody has.
class RouteDesignPlayerDressRandomProcess {
 public:
  std::vector<int> helmetAy = FreeOf(GameEM::EM_RolePart::helmet), jerseyAy = FreeOf(GameEM::EM_RolePart::jersey);
  int RandomData(const std::vector<int>& ids) { return ids.empty() ? 0 : ids[m_dice() % ids.size()]; }

 private:
  static std::vector<int> FreeOf(GameEM::EM_RolePart slot) {
    std::vector<int> ids;
    for (auto& row : EquipInfos::Data().GetTypeList(int(slot)))
      if (row.Novice == 1) ids.push_back(row.ID);
    return ids;
  }
  std::minstd_rand m_dice{7};  // the same rides look the same
};

static float Between(float from, float to) {
  static std::minstd_rand dice;
  return std::uniform_real_distribution<float>(from, to)(dice);
}

void MultiRiderManager::Begin(Object& main, const std::string& routeName, std::shared_ptr<const ErRoadInfo> road) {
  const auto groups = VorlixSystem::Resource->GetScriptObject<MovieGroups>("RiderGroups_" + routeName);
  if (!groups || !road->MainProperties.SubProperties.IsLoop) return;
  auto& riders = main.GetOrAdd<MultiRiderManager>();
  riders.m_Groups = groups->m_Groups;
  riders.StartGroups(std::move(road));
}

void MultiRiderManager::StartGroups(std::shared_ptr<const ErRoadInfo> road) {
  _ErSmoothRoad.Load(std::move(road), DisplayMode::World, SportMode::Cycling);
  CreateRiders();
}

Step MultiRiderManager::CreateRiders() {
  RouteDesignPlayerDressRandomProcess wardrobe;
  for (size_t i = 0; i < m_Groups.size(); ++i) {
    const int jersey = wardrobe.RandomData(wardrobe.jerseyAy);  // a team's
    for (int k = 0; k < m_Groups[i].RiderCount; ++k) {
      const MovieGroup group = m_Groups[i];
      co_await NextFrame();
      const int number = int(m_shadows.size());
      m_shadows.push_back(
          {CreateRider(group, jersey, wardrobe.RandomData(wardrobe.helmetAy), number), group.StartIndex});
      RunSetSpeed(m_shadows.back().m_riders, group.Speed + Between(-1, 1), Between(0, 1));
    }
  }
}

static RiderMove& Dress(Object& object, const MovieGroup& group, int jersey, int helmet, int number) {
  if (const Object* base = group.RiderBase.empty() ? nullptr : World::Find(group.RiderBase)) {
    base->Copy(&object);
    auto& rider = object.Add<RiderMove>();
    rider.Init();
    return rider;
  }
  MemberAppearance wear;
  wear.JerseyId = jersey, wear.HelmetId = helmet, wear.BikeId = 10001 + number % 3;
  return RiderMove::Make(object, false, 1, 1 + number % 2, 1, wear);
}

RiderMove& MultiRiderManager::CreateRider(const MovieGroup& group, int jersey, int helmet, int number) {
  Object& object = Object::Make(fmt::format("Group rider {}", number));
  auto& rider = Dress(object, group, jersey, helmet, number);
  const int point = group.StartIndex;
  constexpr float Margin = 0.5f;
  const float right = std::max(_ErSmoothRoad.GetRightBound(point) - Margin, 0.f),
              left = std::min(_ErSmoothRoad.GetLeftBound(point) + Margin, 0.f);
  rider.SetStart(_ErSmoothRoad.GetPoint(point), _ErSmoothRoad.GetPoint(point + 1), _ErSmoothRoad.GetPoint(point + 2),
                 Between(left, right));
  rider.SetPower(70, 100);
  if (auto* model = rider.GetModel()) model->GetOrAdd<ResumeAnimator>().parameter = "Rider_Parameters";
  rider.OnOverTarget.Add({this, &MultiRiderManager::OnOverTarget, number});
  return rider;
}

Step MultiRiderManager::RunSetSpeed(Ref<RiderMove> rider, float speed, float seconds) {
  co_await Seconds(seconds);
  if (rider) rider->SetSpeed(speed / 3.6f);
}

void MultiRiderManager::OnOverTarget(int number) {
  ShadowRider& one = m_shadows[size_t(number)];
  const int next = one.NowIndex++ + 3;
  WheelEffects::SetSurface(*one.m_riders, _ErSmoothRoad, next);
  one.m_riders->SetTarget(_ErSmoothRoad.GetPoint(next), _ErSmoothRoad.GetRightBound(next),
                          _ErSmoothRoad.GetLeftBound(next));
}

void MultiRiderManager::OnFrame() {
  std::vector<Vec3> places;
  for (auto& one : m_shadows) {
    if (one.m_riders->IsActive() != isWatched) {
      if (!isWatched) ResumeAnimator::RestoreAnimator(one.m_riders->GetObject());
      one.m_riders->SetActive(isWatched);
    }
    if (isWatched) places.push_back(one.m_riders->GetModelPos());
  }
  auto* ride = RideSystem::GetCurrent();
  RiderMove* own = ride ? ride->GetRider() : nullptr;
  if (own) {
    own->PassingBy = places;
    places.push_back(own->GetModelPos());
  }
  if (!isWatched) return;
  for (auto& one : m_shadows) {
    one.m_riders->CheckCollide(places, Clock::FrameTime());
    float angle = 0;
    const Quat heading = _ErSmoothRoad.GetRot(one.NowIndex, one.m_riders->GetNowPos(), angle);
    one.m_riders->SetRot(heading, angle);
  }
}

float MultiRiderManager::GetNearest() const {
  auto* ride = RideSystem::GetCurrent();
  float nearest = 1e6f;
  for (auto& one : m_shadows)
    if (ride && ride->GetRider())
      nearest = std::min(nearest, glm::distance(one.m_riders->GetModelPos(), ride->GetRider()->GetModelPos()));
  return nearest;
}

void MultiRiderManager::Describe(Description<MultiRiderManager>& type) {
  type.Offers<&MultiRiderManager::m_Groups, &MultiRiderManager::CountRiders, &MultiRiderManager::GetNearest>();
}
static const Registered<MultiRiderManager> registered;

}  // namespace vorlix
