// The land around a road: level beside it, then as the country is.
#pragma once
#include "sport/roads/ErRoadInfo.h"
#include "tools/routes/plan/RoutePlan.h"

namespace vorlix {

class Ground {
 public:
  /// A place as seen from the road.
  struct Spot {
    float height = 0;      // of the ground
    float toRoad = Far;    // metres to the middle of the road
    int nearest = 0;       // road point
    Vec2 along{0, 1};      // where the road leads there
    bool isRight = false;  // of the road
  };
  static constexpr float Far = 400;  // farther from the road it makes no difference

  Ground(const RoutePlan& plan, const ErRoadInfo& road);

  /// Road points that matter within a square; looking at only these is what makes `At` quick.
  std::vector<int> Near(Vec2 middle, float halfSide) const;
  Spot At(Vec2 place, const std::vector<int>& near) const;
  /// Alpha tells how much of it may be sown with crops.
  Colour ColourAt(Vec2 place, float height, float steepness, float toRoad) const;
  /// Whether a loop goes round a place, or a road with an end has it on its right.
  bool IsInside(Vec2 place) const;

  const std::vector<Vec3>& GetRoad() const { return m_road; }
  bool IsLoop() const { return m_isLoop; }
  RoutePlan::Land GetLand() const { return m_land; }

 private:
  float Natural(Vec2 place, float toRoad) const;
  float Invented(Vec2 place, float toRoad) const;

  std::vector<Vec3> m_road;    // its middle
  std::vector<Vec3> m_coarse;  // every 40 m
  RoutePlan::Land m_land;
  std::shared_ptr<const HeightGrid> m_heights;  // from a file
  bool m_isLoop;
  float m_low, m_high;
  Vec2 m_rise{0};  // how the land tilts as a whole
  Vec3 m_middle{0};
};

}  // namespace vorlix
