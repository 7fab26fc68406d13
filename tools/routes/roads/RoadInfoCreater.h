// Points between the markers of a road, and the sampled roads of a network as a file for other tools.
#pragma once
#include <array>
#include <filesystem>
#include <string>
#include <vector>

#include "engine/reflect/Value.h"
#include "tools/routes/roads/RoadNetwork.h"

namespace vorlix {

struct RoadInfoCreater {
  std::string m_sceneName;  // of the file
  int m_roadCount = 0;      // how many pieces of the main road
  int Insert_count = 5;
  // Where its user stopped last: the road, and its last two points with their sides.
  std::string LastRoadName = "MainRoad_0";
  Vec3 LastCenterM1{0}, LastCenterM2{0}, LastRightM1{0}, LastRightM2{0};
  Vec3 LastGradRightM1{0}, LastGradRightM2{0}, LastLeftM1{0}, LastLeftM2{0};

  /// Writes "<scene>.json" in the route's folder: for each piece of the main road its points, each with middle, right
  /// and left side.
  void GetAllPoint() const;
  static Value GetFourPointNode(Vec3 center, Vec3 right, Vec3 left, Vec3 gradRight);

  /// The four points that a curve from m1 to a0 follows, and n points on it. The weights tell how far the directions at
  /// both ends reach, as shares of the way.
  static std::array<std::vector<Vec3>, 2> GetInsertPoint(Vec3 m2, Vec3 m1, Vec3 a0, Vec3 a1, float w1, float w2, int n);
  static std::vector<Vec3> GetInsertPoint2(Vec3 last, Vec3 m1, Vec3 a0, Vec3 far, int n);
  /// On the straight line.
  std::vector<Vec3> GetInsertPoint(Vec3 start, Vec3 end) const;
};

}  // namespace vorlix
