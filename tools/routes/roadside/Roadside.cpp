#include "tools/routes/roadside/Roadside.h"

#include "tools/routes/plan/RoadMaker.h"

namespace vorlix {

Roadside::Roadside(std::vector<Tile>& tiles, const Ground& ground)
    : m_ground(ground), m_count(int(ground.GetRoad().size())) {
  for (auto& tile : tiles) m_tileAt[{int(tile.corner.x), int(tile.corner.z)}] = &tile;
}

Vec3 Roadside::PlaceAt(int point, float aside) const {
  auto& road = m_ground.GetRoad();
  auto at = [&](int i) {
    return road[size_t(m_ground.IsLoop() ? (i + m_count) % m_count : std::clamp(i, 0, m_count - 1))];
  };
  Vec3 along = at(point + 1) - at(point - 1);
  return at(point) + glm::normalize(Vec3(along.z, 0, -along.x)) * aside;
}

float Roadside::HeadingAt(int point) const {
  Vec3 right = PlaceAt(point, 1) - PlaceAt(point, 0);
  return glm::degrees(std::atan2(-right.z, right.x));
}

int Roadside::PointAt(double kilometre) const { return int((kilometre * 1000 + RunIn) / PointSpacing) % m_count; }

Tile* Roadside::TileOf(Vec3 place) const {
  const Vec2 corner = glm::floor(Vec2(place.x, place.z) / TileSize) * TileSize;
  auto tile = m_tileAt.find({int(corner.x), int(corner.y)});
  return tile == m_tileAt.end() ? nullptr : tile->second;
}

float Roadside::HeightAt(Vec3 place) const {
  const Tile* tile = TileOf(place);
  return tile ? tile->heights.HeightAt(place.x, place.z) : place.y;
}

bool Roadside::FallsAway(int point, float side) const {
  return PlaceAt(point, 0).y - HeightAt(PlaceAt(point, side * 14)) > 4.5f;
}

}  // namespace vorlix
