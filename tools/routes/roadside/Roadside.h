// Places beside a road, and the tiles that they lie in.
#pragma once
#include "tools/routes/land/Tiles.h"

namespace vorlix {

class Roadside {
 public:
  Roadside(std::vector<Tile>& tiles, const Ground& ground);

  /// So many metres to the right of a road point, as high as the road.
  Vec3 PlaceAt(int point, float aside) const;
  float HeadingAt(int point) const;
  int PointAt(double kilometre) const;
  Tile* TileOf(Vec3 place) const;  // null beyond the land
  float HeightAt(Vec3 place) const;
  /// Whether the land goes down steeply beyond the verge.
  bool FallsAway(int point, float side) const;

 protected:
  const Ground& m_ground;
  int m_count;  // road points

 private:
  std::map<std::pair<int, int>, Tile*> m_tileAt;
};

}  // namespace vorlix
