// Where things stand that an author puts beside the road: on dry ground, and in nobody's way.
#pragma once
#include "tools/authoring/route/MarkedRoute.h"
#include "tools/routes/land/Ground.h"

namespace vorlix {

class Wayside {
 public:
  using Thing = ThingsByHand::Thing;
  /// Of a route that's built.
  explicit Wayside(const MarkedRoute& route) : m_ground(*route.plan, *route.info) {}

  /// The nearest free place beside the road to where it is now, looking at the road; none if there's no room. What's on
  /// the road comes to its right.
  std::optional<Thing> FindPlace(Thing thing, const std::vector<Thing>& others) const;
  /// A road that was moved may lead through what stood beside it, or leave it in the water: that goes beside the road
  /// again, or where there's no room away. Gives a text for the author that says which; an empty one if all stand well.
  std::string ClearRoad(ThingsByHand& things) const;

 private:
  Ground::Spot At(Vec2 place) const { return m_ground.At(place, m_ground.Near(place, 0)); }
  Ground m_ground;
};

}  // namespace vorlix
