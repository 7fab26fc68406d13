#include "tools/authoring/route/Wayside.h"

#include "engine/base/values/Numbers.h"
#include "tools/routes/roadside/Scenery.h"
#include "tools/routes/shapes/Models.h"

namespace vorlix {

static constexpr float InBends = 0.5f;  // the road may come so much nearer there

std::optional<Wayside::Thing> Wayside::FindPlace(Thing thing, const std::vector<Thing>& others) const {
  constexpr float OnTheGrass = 7, Dry = 0.3f;
  constexpr int Farthest = 20;  // road points
  const float reach = ModelOf(thing.name).Reach(), aside = std::max(OnTheGrass, RoadRoom + reach);
  const Ground::Spot now = At({thing.east, thing.north});
  const bool isOnLeft = now.toRoad > 1 && !now.isRight;
  const auto& road = m_ground.GetRoad();
  const int count = int(road.size());
  for (float side : {isOnLeft ? -1.f : 1.f, isOnLeft ? 1.f : -1.f})
    for (int step = 0; step <= 2 * Farthest; ++step) {
      const int point = now.nearest + (step % 2 ? (step + 1) / 2 : -step / 2);
      if (point < 1 || point + 1 >= count) continue;
      const Vec2 along = glm::normalize(Vec2(road[size_t(point) + 1].x - road[size_t(point) - 1].x,
                                             road[size_t(point) + 1].z - road[size_t(point) - 1].z));
      const Vec2 right = Vec2(along.y, -along.x) * side;
      const Vec2 place = Vec2(road[size_t(point)].x, road[size_t(point)].z) + right * aside;
      const Ground::Spot spot = At(place);
      const auto isInTheWay = [&](const Thing& other) {
        return glm::distance(Vec2(other.east, other.north), place) < reach + ModelOf(other.name).Reach();
      };
      if (spot.toRoad < aside - InBends || spot.height < Dry || std::ranges::any_of(others, isInTheWay)) continue;
      thing.east = place.x, thing.north = place.y;
      thing.heading = glm::degrees(std::atan2(-right.x, -right.y));
      return thing;
    }
  return std::nullopt;
}

std::string Wayside::ClearRoad(ThingsByHand& things) const {
  const auto standsWell = [this](const Thing& thing) {
    const Ground::Spot spot = At({thing.east, thing.north});
    return spot.toRoad >= RoadRoom + ModelOf(thing.name).Reach() - InBends && spot.height > 0;
  };
  std::string told;
  const auto others = std::stable_partition(things.placed.begin(), things.placed.end(), standsWell);
  const std::vector<Thing> inTheWay(others, things.placed.end());
  things.placed.erase(others, things.placed.end());
  for (auto& thing : inTheWay) {
    const auto moved = FindPlace(thing, things.placed);
    if (moved) things.placed.push_back(*moved);
    told += (told.empty() ? "" : ". ") +
            (moved ? fmt::format("The {} has moved to a free place beside the road", thing.name)
                   : fmt::format("There's no room for the {} beside the road any more", thing.name));
  }
  return told;
}

}  // namespace vorlix
