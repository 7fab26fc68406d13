#include "tools/routes/Scenery.h"

#include "tools/routes/Models.h"
#include "tools/routes/Noise.h"
#include "tools/routes/RoadMaker.h"

namespace vorlix {
namespace {

/// A plant and how often it grows, compared with the others.
struct Plant {
  const char* name;
  float share, smallest, largest;
};

class Gardener {
 public:
  Gardener(std::vector<Tile>& tiles, const Ground& ground, const RoutePlan& plan)
      : m_tiles(tiles), m_ground(ground), m_plan(plan) {}

  /// Houses come first: nothing grows where one stands.
  void Build(const ErRoadInfo& road) {
    const int count = int(road.Datas.size());
    auto pointAt = [&](double kilometre) { return int((kilometre * 1000 + RunIn) / PointSpacing) % count; };
    for (auto& landmark : m_plan.landmarks) Stand(landmark.name, pointAt(landmark.kilometre), 26, 5, 12);
    for (double village : m_plan.villages) {
      for (int i = 0; i < 14; ++i) {
        int point = std::clamp(pointAt(village) + (i / 2 - 3) * 5, 0, count - 1);
        float aside = 13 + 7 * Random(point, i);
        Stand(House(point + i), point, i % 2 ? aside : -aside, 8 * Random(i, point) - 4, 9);
      }
    }
  }

  void Edge(const ErRoadInfo& road) {
    const int count = int(road.Datas.size());
    for (int i = 0; i < count; i += 10)
      for (float side : {-1.f, 1.f}) Put("post", PlaceAt(i, side * 4.7f), HeadingAt(i), 1, "Class0", i);
    for (auto& segment : *road.MainProperties.SubProperties.Segments)
      for (int k = -2; k <= 2; ++k)
        for (float side : {-1.f, 1.f})
          if (k != 0)
            Put("flag", PlaceAt(segment.Point + k, side * 5.2f), HeadingAt(segment.Point), 1, "Class0", segment.Point);
  }

  void Plant() {
    ForEachOf(m_tiles.size(), [&](size_t i) { Plant(m_tiles[i]); });
  }

 private:
  void Plant(Tile& tile) {
    constexpr float Spacing = 7;
    const Vec2 corner(tile.corner.x, tile.corner.z);
    const auto near = m_ground.Near(corner + TileSize / 2, TileSize / 2);
    const int first = int(corner.x / Spacing) - 1, low = int(corner.y / Spacing) - 1,
              steps = int(TileSize / Spacing) + 3;
    for (int row = low; row < low + steps; ++row)
      for (int column = first; column < first + steps; ++column) {
        Vec2 place = Vec2(column, row) * Spacing;
        bool isOrchard = m_plan.land == RoutePlan::Land::orchards && Noise(place.x / 130 + 9, place.y / 130) > 0;
        if (!isOrchard) place += Vec2(Random(column, row, 1), Random(column, row, 2)) * Spacing;
        Vec2 inTile = place - corner;
        if (std::min(inTile.x, inTile.y) < 0 || std::max(inTile.x, inTile.y) >= TileSize) continue;
        auto spot = m_ground.At(place, near);
        if (spot.toRoad < 7.5f || spot.toRoad > 170 || IsBuiltOn(place)) continue;
        if (isOrchard && spot.toRoad < 60) {  // in rows
          if (row % 2 == 0) Grow({"apple_tree", 1, 0.85f, 1.1f}, tile, place, spot, column, row);
          continue;
        }
        // Thick beside the road, thinner where nobody sees the gaps.
        float density = Density(place, spot) * std::clamp(1.2f - spot.toRoad / 130, 0.1f, 1.f);
        if (Random(column, row, 3) < density)
          Grow(Choose(place, spot, Random(column, row, 4)), tile, place, spot, column, row);
      }
  }

  std::string House(int number) const {
    const char* names[][3] = {
        {"hut", "house_small", "hut"}, {"house_large", "barn", "house_small"}, {"house_stone", "barn", "house_stone"}};
    return names[int(m_plan.land)][number % 3];
  }

  float Density(Vec2 place, const Ground::Spot& spot) const {
    float patch = Noise(place.x / 80, place.y / 80, 2);
    switch (m_plan.land) {
      case RoutePlan::Land::coast:
        return spot.height < -0.6f ? 0 : spot.height < 0.9f ? 0.8f : 0.22f + 0.3f * patch;
      case RoutePlan::Land::orchards:
        return patch > 0.2f ? 0.55f : 0.1f;
      case RoutePlan::Land::mountains: {
        float treeLine = m_ground.GetRoad().back().y - 60 + 50 * patch;
        return spot.height > treeLine ? 0.04f : 0.42f + 0.3f * patch;
      }
    }
    return 0;
  }

  struct Plant Choose(Vec2 place, const Ground::Spot& spot, float chance) const {
    static const std::vector<struct Plant> coast{
        {"palm", 3, 0.8f, 1.25f}, {"bush", 4, 0.6f, 1.3f}, {"rock", 1, 0.4f, 1}};
    static const std::vector<struct Plant> shore{{"reeds", 1, 0.7f, 1.2f}};
    static const std::vector<struct Plant> orchards{
        {"oak", 3, 0.8f, 1.5f}, {"birch", 2, 0.8f, 1.4f}, {"poplar", 1, 0.8f, 1.2f}, {"bush", 3, 0.7f, 1.4f}};
    static const std::vector<struct Plant> woods{
        {"pine_tall", 4, 0.75f, 1.35f}, {"pine_small", 3, 0.7f, 1.3f}, {"rock", 1, 0.5f, 1.6f}};
    static const std::vector<struct Plant> heights{{"rock", 4, 0.5f, 2.2f}, {"pine_small", 1, 0.4f, 0.7f}};
    bool isHigh = spot.height > m_ground.GetRoad().back().y - 60 + 50 * Noise(place.x / 80, place.y / 80, 2);
    auto& plants = m_plan.land == RoutePlan::Land::coast      ? (spot.height < 0.9f ? shore : coast)
                   : m_plan.land == RoutePlan::Land::orchards ? orchards
                   : isHigh                                   ? heights
                                                              : woods;
    float all = 0;
    for (auto& plant : plants) all += plant.share;
    chance *= all;
    for (auto& plant : plants)
      if ((chance -= plant.share) < 0) return plant;
    return plants.back();
  }

  void Grow(const struct Plant& plant, Tile& tile, Vec2 place, const Ground::Spot& spot, int column, int row) {
    float size = glm::mix(plant.smallest, plant.largest, Random(column, row, 5)), chance = Random(column, row, 6);
    const char* tag = chance < 0.45f ? "Class0" : chance < 0.7f ? "Class1" : "Class2";
    Vec3 at(place.x, tile.heights.HeightAt(place.x, place.y), place.y);
    Add(tile, plant.name, at, 360 * Random(column, row, 7), size, tag, spot.nearest);
  }

  Vec3 PlaceAt(int point, float aside) const {
    auto& road = m_ground.GetRoad();
    const int count = int(road.size());
    auto at = [&](int i) {
      return road[size_t(m_ground.IsLoop() ? (i + count) % count : std::clamp(i, 0, count - 1))];
    };
    Vec3 along = at(point + 1) - at(point - 1);
    return at(point) + glm::normalize(Vec3(along.z, 0, -along.x)) * aside;
  }
  float HeadingAt(int point) const {
    Vec3 right = PlaceAt(point, 1) - PlaceAt(point, 0);
    return glm::degrees(std::atan2(-right.z, right.x));
  }

  /// Beside the road, its front towards it, if there's room.
  void Stand(const std::string& name, int point, float aside, float turn, float room) {
    Vec3 place = PlaceAt(point, aside);
    Vec2 flat(place.x, place.z);
    auto spot = m_ground.At(flat, m_ground.Near(flat, 0));
    if (spot.toRoad < std::abs(aside) - 3 || spot.height < -2 || IsBuiltOn(flat)) return;
    m_built.push_back({flat, room});
    Put(name, place, HeadingAt(point) + (aside > 0 ? -90 : 90) + turn, 1, "Class0", point);
  }

  bool IsBuiltOn(Vec2 place) const {
    return std::any_of(m_built.begin(), m_built.end(),
                       [&](auto& one) { return glm::distance(one.first, place) < one.second; });
  }

  void Put(const std::string& name, Vec3 place, float heading, float size, const char* tag, int point) {
    for (auto& tile : m_tiles)
      if (tile.heights.Holds(place.x, place.z)) {
        place.y = tile.heights.HeightAt(place.x, place.z);
        return Add(tile, name, place, heading, size, tag, point);
      }
  }

  static void Add(Tile& tile, const std::string& name, Vec3 place, float heading, float size, const char* tag,
                  int point) {
    TerrainPrefabData thing;
    thing.Pos = place - tile.corner;
    thing.Rotation = {0, heading, 0};
    thing.Scale = Vec3(size);
    thing.Name = name;
    thing.TagName = tag;
    thing.Tris = float(ModelOf(name).mesh.TriangleCount());
    thing.NearIndex = point;
    tile.scenery.push_back(std::move(thing));
  }

  std::vector<Tile>& m_tiles;
  const Ground& m_ground;
  const RoutePlan& m_plan;
  std::vector<std::pair<Vec2, float>> m_built;
};

}  // namespace

void AddScenery(std::vector<Tile>& tiles, const Ground& ground, const RoutePlan& plan, const ErRoadInfo& road) {
  Gardener gardener(tiles, ground, plan);
  gardener.Build(road);
  gardener.Edge(road);
  gardener.Plant();
  // What shows at every quality is placed first, near things before far ones.
  for (auto& tile : tiles)
    std::stable_sort(tile.scenery.begin(), tile.scenery.end(), [](auto& a, auto& b) {
      return a.TagName != b.TagName ? a.TagName < b.TagName : a.NearIndex < b.NearIndex;
    });
}

}  // namespace vorlix
