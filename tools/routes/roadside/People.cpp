#include "tools/routes/roadside/People.h"

#include <set>

#include "sport/roads/Noise.h"
#include "tools/routes/plan/Lands.h"
#include "tools/routes/roadside/Roadside.h"

namespace vorlix {
namespace {

constexpr float NearestToRoad = 4.4f;  // metres from its middle: half a metre behind its edge

class Crowds : public Roadside {
 public:
  Crowds(std::vector<Tile>& tiles, const Ground& ground, const RoutePlan& plan)
      : Roadside(tiles, ground), m_plan(plan), m_isCity(plan.land == RoutePlan::Land::city) {}

  /// On both sides, closest together in the middle, some in a second row. Half of them are there at every quality.
  void Watch(const RoutePlan::People& crowd) {
    const int point = PointAt(crowd.kilometre), count = int(crowd.many);
    for (int i = 0; i < count; ++i) {
      const float side = i % 2 ? 1 : -1, place = (float(i / 2) + 0.5f) / (float(count) / 4) - 1;  // -1 to 1
      const float along = place * (0.5f + 0.5f * std::abs(place)) * 0.32f * float(count) + 0.25f * Random(point, i, 1);
      const bool isBehind = Random(point, i, 2) < 0.3f;
      const float aside = side * (NearestToRoad + 0.2f + (isBehind ? 0.9f : 0) + 0.35f * Random(point, i, 3));
      const auto spot = Stand(point, along, aside);
      if (!spot) continue;
      AudiencePopulationStruct one;
      one.Pos = spot->place - spot->tile->corner;
      one.Rot =
          AngleAxis(HeadingAt(point + int(along / PointSpacing)) - side * 90 + 30 * (Random(point, i, 4) - 0.5f), Up);
      one.PrefabName = Look(point, i);
      const float chance = Random(point, i, 5);
      one.TagName = chance < 0.5f ? "Class0" : chance < 0.75f ? "Class1" : "Class2";
      one.animNames = Habits(Random(point, i, 6));
      spot->tile->audience.push_back(std::move(one));
    }
    CheerFrom(point);
  }

  /// On both sides, each with a way of his own along the road. They set off before they're reached.
  void GoHome(const RoutePlan::People& village) {
    constexpr int Before = int(100 / PointSpacing), Length = 14;
    const int point = PointAt(village.kilometre);
    std::set<Tile*> tiles;
    for (int i = 0; i < int(village.many); ++i) {
      const int along = i / 2 % 2 ? 1 : -1, first = point + along * (i / 4);
      const float aside = (i % 2 ? 1.f : -1.f) * (NearestToRoad + 0.5f + 0.9f * Random(point, i, 12));
      WalkPopulationStruct one;
      Tile* tile = GiveWay(one, first, first + along * Length, aside);
      if (!tile) continue;
      one.PrefabName = Look(point, i + 700);
      one.animNames = Habits(Random(point, i, 13));
      one.MoveSpeed = 4.4f + 1.4f * Random(point, i, 14);
      one.IsAutoMove = false;
      tile->walkers.push_back(std::move(one));
      tiles.insert(tile);
    }
    for (Tile* tile : tiles) tile->events.push_back({(point - Before + m_count) % m_count, "", "CanMoveByEven"});
  }

  /// One every 40 m or so, in town twice as many, each to and fro on a stretch of his own.
  void Walk(const RoutePlan::People& walk) {
    const int first = PointAt(walk.kilometre), points = int(walk.many / PointSpacing);
    const int apart = m_isCity ? 4 : 8;
    for (int i = 0; i * apart < points; ++i) {
      const float aside = (i % 2 ? 1.f : -1.f) * (m_isCity ? 5.2f : 5.8f) + 0.3f * (Random(first, i, 7) - 0.5f);
      const int begin = first + i * apart, length = 12 + int(14 * Random(first, i, 8));
      WalkPopulationStruct one;
      Tile* tile = GiveWay(one, begin, begin + length, aside);
      if (!tile) continue;
      one.PrefabName = Look(first, i + 500);
      one.animNames = {"Walk"};
      one.MoveSpeed = 3.8f + 1.6f * Random(first, i, 9);
      tile->walkers.push_back(std::move(one));
    }
  }

 private:
  struct Spot {
    Tile* tile;
    Vec3 place;
  };
  /// None where there's water, a slope or another stretch of the road.
  std::optional<Spot> Stand(int point, float along, float aside) const {
    const int whole = int(std::floor(along / PointSpacing));
    const float part = along / float(PointSpacing) - float(whole);
    if (!m_ground.IsLoop() && (point + whole < 0 || point + whole + 1 >= m_count)) return {};
    Vec3 place = glm::mix(PlaceAt(point + whole, aside), PlaceAt(point + whole + 1, aside), part);
    const float road = place.y;
    Tile* tile = TileOf(place);
    const Vec2 flat(place.x, place.z);
    if (!tile || m_ground.At(flat, m_ground.Near(flat, 0)).toRoad < NearestToRoad) return {};
    constexpr float Pavement = 0.17f;
    place.y = m_isCity ? road + Pavement : HeightAt(place);
    const bool isSteep = FallsAway(point + whole, aside > 0 ? 1 : -1) || std::abs(place.y - road) > 1.2f;
    if ((isSteep && !m_isCity) || place.y < 0.3f) return {};
    return Spot{tile, place};
  }

  /// From one road point towards another, as far as he can go; null where that's nowhere.
  Tile* GiveWay(WalkPopulationStruct& one, int from, int to, float aside) const {
    constexpr size_t Shortest = 4;
    Tile* tile = nullptr;
    for (int i = from; from < to ? i <= to : i >= to; i += from < to ? 2 : -2) {
      const auto spot = Stand(i, 0, aside);
      if (!spot) break;
      if (!tile) tile = spot->tile;
      one.Waypoints.push_back(spot->place - tile->corner);
    }
    if (one.Waypoints.size() < Shortest) return nullptr;
    one.Pos = one.Waypoints[0];
    return tile;
  }

  /// A hundred metres before they're reached applause turns into jumping.
  void CheerFrom(int point) {
    constexpr int Before = int(100 / PointSpacing), Reach = 8;
    std::set<Tile*> tiles;
    for (int i : {-Reach, 0, Reach})
      if (Tile* tile = TileOf(PlaceAt(point + i, 0)); tile && !tile->audience.empty()) tiles.insert(tile);
    const int from = (point - Before + m_count) % m_count;
    for (Tile* tile : tiles) tile->events.push_back({from, tile->Name(), "Set"});
  }

  std::string Look(int x, int y) const {
    return std::string(Random(x, y, 10) < 0.5f ? "Man_" : "Girl_") + LookOf(m_plan.land).clothes;
  }

  static std::vector<std::string> Habits(float chance) {
    if (chance < 0.35f) return {"Clap", "Clap", "Clap", "Wave"};
    if (chance < 0.60f) return {"Wave", "Stand", "Clap"};
    if (chance < 0.85f) return {"Cheer", "Clap", "Cheer", "Jump"};
    return {"Jump", "Cheer"};
  }

  const RoutePlan& m_plan;
  bool m_isCity;
};

}  // namespace

void AddPeople(std::vector<Tile>& tiles, const Ground& ground, const RoutePlan& plan) {
  Crowds crowds(tiles, ground, plan);
  for (auto& crowd : plan.crowds) crowds.Watch(crowd);
  for (auto& walk : plan.walks) crowds.Walk(walk);
  for (auto& village : plan.villagers) crowds.GoHome(village);
  // Whoever shows only the first ones shows some everywhere.
  for (auto& tile : tiles)
    std::ranges::stable_sort(tile.audience, {},
                             [](auto& one) { return Random(int(one.Pos.x * 10), int(one.Pos.z * 10), 11); });
}

}  // namespace vorlix
