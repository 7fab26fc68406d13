#include "tools/routes/roadside/Scenery.h"

#include "engine/base/ForEachOf.h"
#include "sport/roads/Noise.h"
#include "tools/routes/plan/Lands.h"
#include "tools/routes/roadside/RoadLights.h"
#include "tools/routes/roadside/Roadside.h"
#include "tools/routes/shapes/Models.h"

namespace vorlix {
namespace {

/// What grows and stands this near to the road is there at every quality.
constexpr float AlwaysThere = 25;

class Gardener : public Roadside {
 public:
  Gardener(std::vector<Tile>& tiles, const Ground& ground, const RoutePlan& plan)
      : Roadside(tiles, ground), m_tiles(tiles), m_plan(plan), m_look(LookOf(plan.land)) {
    for (char letter : plan.id) m_seed = m_seed * 31 % 9973 + letter;
  }

  /// Houses come first: nothing grows where one stands.
  void Build() {
    for (auto& thing : m_plan.byHand.placed)
      m_built.push_back({Vec2(thing.east, thing.north), ModelOf(thing.name).Reach() + 1});
    for (auto& landmark : m_plan.landmarks) StandLandmark(landmark);
    for (auto& thing : m_plan.things)
      if (thing.name == "tractor") ClearField(thing);
    if (m_plan.land == RoutePlan::Land::city) return BuildTown();
    for (double village : m_plan.villages)
      for (int i = 0; i < 14; ++i) {
        int point = std::clamp(PointAt(village) + (i / 2 - 3) * 5, 0, m_count - 1);
        float aside = 13 + 7 * Random(point, i);
        Stand(m_look.houses[size_t(point + i) % 3], point, i % 2 ? aside : -aside, 8 * Random(i, point) - 4, 9);
      }
  }

  /// Where it drives nothing grows.
  void ClearField(const RoutePlan::Thing& tractor) {
    constexpr float Long = 100, Apart = 10, Room = 14;  // metres
    constexpr Vec3 Middle{0, 0, -7};                    // of both its ways, from where it starts
    const int point = PointAt(tractor.kilometre);
    const Quat heading = AngleAxis(HeadingAt(point) + (tractor.aside > 0 ? -90 : 90), Up);
    for (float along = -Apart; along <= Long; along += Apart) {
      const Vec3 place = PlaceAt(point, float(tractor.aside)) + heading * (Middle + Right * along);
      m_built.push_back({Vec2(place.x, place.z), Room});
    }
  }

  /// Posts, flags at the timed stretches, and barriers where the land falls away.
  void Edge(const ErRoadInfo& road) {
    const bool isCity = m_plan.land == RoutePlan::Land::city;
    for (int i = 0; i < m_count; ++i)
      for (float side : {-1.f, 1.f}) {
        if (!isCity && FallsAway(i, side))
          PutAlong("barrier", i, side * 4.4f);
        else if (!isCity && HasPost(i, side))
          Put("post", PlaceAt(i, side * 4.7f), HeadingAt(i), i);
      }
    for (auto& segment : *road.MainProperties.SubProperties.Segments)
      for (int k = -2; k <= 2; ++k)
        for (float side : {-1.f, 1.f})
          if (k != 0)
            PutLive(std::abs(k) == 1 ? "flag_feather" : "flag_fin", segment.Point + k, side * 5.2f,
                    HeadingAt(segment.Point), true);
  }

  /// What the plan wants, its front to the road, and the boards of events: before each timed line, turned towards
  /// whoever comes, and where people stand.
  void Enliven(const ErRoadInfo& road) {
    if (m_plan.land != RoutePlan::Land::city)
      for (double village : m_plan.villages) LightStreet(PointAt(village));
    for (auto& thing : m_plan.things) {
      const int point = PointAt(thing.kilometre);
      PutLive(thing.name, point, float(thing.aside), HeadingAt(point) + (thing.aside > 0 ? -90 : 90));
    }
    for (auto& segment : *road.MainProperties.SubProperties.Segments)
      for (int k : {-10, -8, -6, -4})
        for (float side : {-1.f, 1.f}) PutBoard("AD_Tbar", segment.Point + k, side * 5.1f, side * 52);
    for (auto& crowd : m_plan.crowds)
      for (int k : {-9, 9})  // between those of a line
        for (float side : {-1.f, 1.f})
          if (k > 0 || crowd.kilometre > 0) PutBoard("AD_Aplane", PointAt(crowd.kilometre) + k, side * 4.7f, side * 24);
    for (auto& event : m_plan.events) {
      const int point = PointAt(event.kilometre);
      const size_t end = event.name.rfind('.');
      if (Tile* tile = TileOf(PlaceAt(point, 0)))
        tile->events.push_back({point, event.name.substr(0, end), event.name.substr(end + 1)});
    }
  }

  /// Boards and flags are numbered along the road, so that neighbours show different pictures.
  void NumberBoards() {
    std::stable_sort(m_boards.begin(), m_boards.end(), [](auto& a, auto& b) {
      return std::tie(a.NearRoadIndex, a.IsLeft) < std::tie(b.NearRoadIndex, b.IsLeft);
    });
    int SortIndex = 0;
    for (auto& board : m_boards) board.tile->scenery[board.item].SortValue = fmt::format("{}_", ++SortIndex);
  }

  /// Trees that line the road in stretches, a wood behind them, and fences where there's none. Nothing else gives as
  /// much speed.
  void Line() {
    const bool isCity = m_plan.land == RoutePlan::Land::city;
    for (int i = 0; i < m_count; ++i)
      for (int side : {-1, 1}) {
        const float wood = Noise(float(i) / 38 + float(m_seed), float(side) * 7.3f, 2);
        auto grow = [&](const Plants& plants, float aside, int salt) {
          if (plants.empty()) return;
          const Plant& plant = Choose(plants, Random(i, side, salt));
          Vec3 place = glm::mix(PlaceAt(i, float(side) * aside), PlaceAt(i + 1, float(side) * aside),
                                isCity ? 0.5f : Random(i, side, salt + 1));
          Grow(plant, place, i * 2 + (side > 0), salt);
        };
        if (isCity) {
          if (i % 2 == 0 && (IsInner(i, side) || i % 4 == 0)) grow(m_look.avenue, 6.3f, 8);
          if (!IsInner(i, side) && IsPark(i)) {
            grow(m_look.wood, 10 + 26 * Random(i, side, 14), 14);
            if (i % 2) grow(m_look.bushes, 9 + 24 * Random(i, side, 17), 17);
          }
          if (HasPost(i, float(side)))
            Put("street_lamp", PlaceAt(i, float(side) * 4.3f), HeadingAt(i) - float(side) * 90, i);
          if (IsInner(i, side) && i % 6 == 1)
            Put("bench", PlaceAt(i, float(side) * 7.6f), HeadingAt(i) + float(side) * 90, i);
          continue;
        }
        const bool isLined = wood > m_look.lined;
        const float path = HasPeople(i) ? 1.6f : 0;  // metres that are left to them
        if (!isLined && m_look.fence && !FallsAway(i, float(side)) &&
            Noise(float(i) / 50 + float(m_seed), float(side) * 3.1f + 20, 2) > -0.05f)
          PutAlong(Variant(m_look.fence, i), i, float(side) * 6.4f);
        if (isLined && i % 3 == 0) grow(m_look.avenue, 6.8f + path + 1.5f * Random(i, side, 8), 8);
        if (wood > m_look.lined - 0.25f && Random(i, side, 10) < 0.5f)
          grow(m_look.bushes, 6.3f + path + 7 * Random(i, side, 11), 11);
        if (wood > m_look.lined + 0.15f) grow(m_look.wood, 12 + 14 * Random(i, side, 14), 14);
        if (!m_look.beasts || wood >= m_look.lined - 0.1f) continue;
        const bool areSheep = m_look.beasts == std::string_view("sheep");  // they keep together
        const float many = !areSheep                                                                ? 0.13f
                           : Noise(float(i) / 16 + float(m_seed), float(side) * 5.7f + 9, 2) > 0.2f ? 0.6f
                                                                                                    : 0.02f;
        if (Random(i, side, 20) >= many) continue;
        const Vec3 place = PlaceAt(i, float(side) * (11 + (areSheep ? 22 : 30) * Random(i, side, 21)));
        const float heading = 360 * Random(i, side, 22);
        areSheep ? Graze(place, heading) : Put(Variant(m_look.beasts, i), place, heading, i);
      }
  }

  /// Whether somebody may walk or stand beside the road there.
  bool HasPeople(int point) const {
    constexpr int Farther = 26;  // points that the last one of them goes
    const auto isWithin = [&](double kilometre, int before, int after) {
      const int from = PointAt(kilometre) - before;
      return ((point - from) % m_count + m_count) % m_count <= before + after;
    };
    const auto isWalked = [&](auto& walk) {
      return isWithin(walk.kilometre, 0, int(walk.many / PointSpacing) + Farther);
    };
    const auto isLeft = [&](auto& village) { return isWithin(village.kilometre, Farther, Farther); };
    const auto isWatched = [&](auto& crowd) { return isWithin(crowd.kilometre, 5, 5); };
    return std::ranges::any_of(m_plan.walks, isWalked) || std::ranges::any_of(m_plan.villagers, isLeft) ||
           std::ranges::any_of(m_plan.crowds, isWatched);
  }

  void Fill() {
    ForEachOf(m_tiles.size(), [&](size_t i) { Fill(m_tiles[i]); });
  }

  /// What the author has taken away, and what he wants there.
  void Heed(const ThingsByHand& wish) {
    if (!wish.without.empty())
      for (auto& tile : m_tiles)
        std::erase_if(tile.scenery, [&](auto& thing) { return wish.without.count(ThingsByHand::KindOf(thing.Name)); });
    for (auto& thing : wish.placed) {
      const Vec3 place(float(thing.east), 0, float(thing.north));
      const Vec2 flat(place.x, place.z);
      Put(thing.name, place, float(thing.heading), m_ground.At(flat, m_ground.Near(flat, 0)).nearest);
    }
  }

 private:
  // ---- A town: shops along the outer side, towers behind them; the inner side looks over the harbour

  bool IsInner(int point, int side) const {
    const Vec3 place = PlaceAt(point, float(side) * 15);
    return m_ground.IsInside({place.x, place.z});
  }

  /// A gap between the houses, with lawns and trees.
  bool IsPark(int point) const { return Noise(float(point) / 30 + float(m_seed), 3) > 0.45f; }

  void BuildTown() {
    float ridden[2] = {};  // since the last house on each side
    for (int i = 0; i < m_count; ++i)
      for (int side : {-1, 1}) {
        if (IsInner(i, side)) continue;
        // Houses stand wall to wall; in a bend the outer ones have more room between them.
        float& since = ridden[side > 0];
        since += glm::distance(PlaceAt(i, float(side) * 13), PlaceAt(i + 1, float(side) * 13));
        if (since < 10.4f) continue;
        since = 0;
        if (!IsPark(i)) Stand(Variant("town_house", i * 7 + side), i, float(side) * 12.6f, 0, 5.1f);
        if (Random(i, side, 31) < 0.42f)
          Stand(Variant("tower", i * 3 + side), i, float(side) * (34 + 26 * Random(i, side, 32)), 0, 15);
        if (Random(i, side, 33) < 0.42f)
          Stand(Variant("tower", i * 5 + side), i, float(side) * (80 + 130 * Random(i, side, 34)), 45 * Random(i, 35),
                22);
      }
    for (int i = 0; i < m_count; i += 14)  // in the harbour
      for (int side : {-1, 1})
        if (IsInner(i, side)) Float("boat", i, float(side) * (40 + 60 * Random(i, side, 36)));
  }

  void Float(const char* name, int point, float aside) {
    const Vec3 place = PlaceAt(point, aside);
    if (HeightAt(place) > -1.2f) return;
    if (Tile* tile = TileOf(place))
      Add(*tile, name, {place.x, 0, place.z}, {0, 360 * Random(point, 37), 0}, Vec3(1), std::abs(aside), point);
  }

  // ---- The land farther away

  void Fill(Tile& tile) {
    constexpr float Spacing = 7;
    const Vec2 corner(tile.corner.x, tile.corner.z);
    const auto near = m_ground.Near(corner + TileSize / 2, TileSize / 2);
    const int first = int(corner.x / Spacing) - 1, low = int(corner.y / Spacing) - 1,
              steps = int(TileSize / Spacing) + 3;
    for (int row = low; row < low + steps; ++row)
      for (int column = first; column < first + steps; ++column) {
        Vec2 place = Vec2(column, row) * Spacing;
        const float crop = Noise(place.x / 130 + 9, place.y / 130);
        const bool isOrchard = m_plan.land == RoutePlan::Land::orchards && crop > 0;
        const bool isVineyard = m_plan.land == RoutePlan::Land::vineyards && crop > -0.15f;
        if (!isOrchard && !isVineyard) place += Vec2(Random(column, row, 1), Random(column, row, 2)) * Spacing;
        Vec2 inTile = place - corner;
        if (std::min(inTile.x, inTile.y) < 0 || std::max(inTile.x, inTile.y) >= TileSize) continue;
        auto spot = m_ground.At(place, near);
        if (spot.toRoad < 10 || spot.toRoad > 170 || IsBuiltOn(place)) continue;
        const int number = column * 131 + row;
        if (isOrchard && spot.toRoad > 15 && spot.toRoad < 60) {  // in rows
          if (row % 2 == 0) GrowIn(tile, {"apple_tree", 1, 0.85f, 1.1f}, place, spot, number, 5);
          continue;
        }
        if (isVineyard && spot.toRoad > 16 && spot.toRoad < 75) {
          if (column % 10 != 0 && row % 3 != 0) AddVines(tile, place, spot);
          continue;
        }
        // Thick beside the road, thinner where nobody sees the gaps.
        const float density = Density(place, spot) * std::clamp(1.2f - spot.toRoad / 130, 0.1f, 1.f);
        if (Random(column, row, 3) >= density) continue;
        const bool isShore = m_plan.land == RoutePlan::Land::coast && spot.height < 0.9f;
        GrowIn(tile, isShore ? Plant{"reeds", 1, 0.7f, 1.2f} : ChooseHere(place, spot, Random(column, row, 4)), place,
               spot, number, 5);
      }
  }

  void AddVines(Tile& tile, Vec2 place, const Ground::Spot& spot) {
    auto at = [&](Vec2 where) { return Vec3(where.x, tile.heights.HeightAt(where.x, where.y), where.y); };
    const Vec3 from = at(place), to = at(place + Vec2(0, 6.4f));
    Add(tile, "vines", from, {-glm::degrees(std::atan2(to.y - from.y, 6.4f)), 0, 0}, {1, 1, 0.68f}, spot.toRoad,
        spot.nearest);
  }

  float Density(Vec2 place, const Ground::Spot& spot) const {
    const float patch = Noise(place.x / 80, place.y / 80, 2);
    switch (m_plan.land) {
      case RoutePlan::Land::coast:
        if (spot.height < 0.9f) return spot.height < -0.6f ? 0 : 0.8f;
        break;
      case RoutePlan::Land::city:
      case RoutePlan::Land::island:
        if (spot.height < 2.2f) return 0;
        break;
      case RoutePlan::Land::mountains:
        if (IsAboveTrees(place, spot.height)) return 0.04f;
        break;
      default:
        break;
    }
    return m_look.density + m_look.patches * patch;
  }

  bool IsAboveTrees(Vec2 place, float height) const {
    return m_plan.land == RoutePlan::Land::mountains &&
           height > m_ground.GetRoad().back().y - 60 + 50 * Noise(place.x / 80, place.y / 80, 2);
  }

  Plant ChooseHere(Vec2 place, const Ground::Spot& spot, float chance) const {
    static const Plants heights{{"rock", 4, 0.5f, 2.2f}, {"pine_small", 1, 0.4f, 0.7f}};
    return Choose(IsAboveTrees(place, spot.height) ? heights : m_look.lone, chance);
  }

  static const Plant& Choose(const Plants& plants, float chance) {
    float all = 0;
    for (auto& plant : plants) all += plant.share;
    chance *= all;
    for (auto& plant : plants)
      if ((chance -= plant.share) < 0) return plant;
    return plants.back();
  }

  static std::string Variant(const std::string& name, int number) {
    const int variants = ModelOf(name).variants, variant = (number % variants + variants) % variants;
    return variant ? fmt::format("{}_{}", name, variant + 1) : name;
  }

  // ---- Placing

  /// Beside one stretch of the road it may be on another.
  void Grow(const Plant& plant, Vec3 place, int number, int salt) {
    Tile* tile = TileOf(place);
    const Vec2 flat(place.x, place.z);
    if (!tile || IsBuiltOn(flat)) return;
    auto spot = m_ground.At(flat, m_ground.Near(flat, 0));
    if (spot.toRoad < 6 || (spot.height < 0.7f && m_plan.land != RoutePlan::Land::mountains)) return;
    if (IsAboveTrees(flat, spot.height) && std::string_view(plant.name).starts_with("pine")) return;
    GrowIn(*tile, plant, flat, spot, number, salt);
  }

  static bool IsCliff(const Tile& tile, Vec2 place) {
    const auto rise = [&](float toEast, float toNorth) {
      return std::abs(tile.heights.HeightAt(place.x + toEast, place.y + toNorth) -
                      tile.heights.HeightAt(place.x - toEast, place.y - toNorth));
    };
    return std::max(rise(2, 0), rise(0, 2)) > 3.5f;
  }

  void GrowIn(Tile& tile, const Plant& plant, Vec2 place, const Ground::Spot& spot, int number, int salt) const {
    if (IsCliff(tile, place)) return;
    const float size = glm::mix(plant.smallest, plant.largest, Random(number, salt, 5));
    const Vec3 at(place.x, tile.heights.HeightAt(place.x, place.y), place.y);
    const float height = size * (0.88f + 0.3f * Random(number, salt, 6));
    Add(tile, Variant(plant.name, int(97 * Random(number, salt, 9))), at, {0, 360 * Random(number, salt, 7), 0},
        {size, height, size}, spot.toRoad, spot.nearest);
  }

  /// On the right if it can be, where water lies by a loop's road, else on the left; in towns not behind the houses.
  void StandLandmark(const RoutePlan::Mark& landmark) {
    const float far = m_plan.land == RoutePlan::Land::city ? -17.f : -26.f;
    for (int along : {0, 3, -3, 6, -6, 10, -10, 15, -15})
      for (float aside : {26.f, 19.f, 14.f, 12.f, far, -19.f, -14.f, 36.f, -36.f}) {
        const float room = std::abs(aside) < 20 ? 7 : 12;
        if (Stand(landmark.name, PointAt(landmark.kilometre) + along, aside, 5, room)) return;
      }
    throw std::runtime_error(
        fmt::format("{}: there's no room for the {} at kilometre {}", m_plan.id, landmark.name, landmark.kilometre));
  }

  /// Beside the road, its front towards it; false if there's no room.
  bool Stand(const std::string& name, int point, float aside, float turn, float room) {
    Vec3 place = PlaceAt(point, aside);
    Vec2 flat(place.x, place.z);
    auto spot = m_ground.At(flat, m_ground.Near(flat, 0));
    if (spot.toRoad < std::abs(aside) - 3 || spot.height < 0.5f || IsBuiltOn(flat, room * 0.9f)) return false;
    m_built.push_back({flat, room});
    Put(name, place, HeadingAt(point) + (aside > 0 ? -90 : 90) + turn, point);
    return true;
  }

  /// Beside one stretch it may be on another.
  bool IsOnRoad(Vec3 place) const {
    const Vec2 flat(place.x, place.z);
    return m_ground.At(flat, m_ground.Near(flat, 0)).toRoad < RoadRoom;
  }

  bool IsBuiltOn(Vec2 place, float room = 0) const {
    return std::any_of(m_built.begin(), m_built.end(),
                       [&](auto& one) { return glm::distance(one.first, place) < one.second + room; });
  }

  void Put(const std::string& name, Vec3 place, float heading, int point) {
    Tile* tile = TileOf(place);
    if (!tile || IsOnRoad(place)) return;
    place.y = tile->heights.HeightAt(place.x, place.z);
    const float toRoad = glm::distance(Vec2(place.x, place.z), Vec2(PlaceAt(point, 0).x, PlaceAt(point, 0).z));
    Add(*tile, name, place, {0, heading, 0}, Vec3(1), toRoad, point);
  }

  /// They move, so they belong to those who are brought to life.
  void Graze(Vec3 place, float heading) {
    Tile* tile = TileOf(place);
    const Vec2 flat(place.x, place.z);
    if (!tile || IsBuiltOn(flat) || m_ground.At(flat, m_ground.Near(flat, 0)).toRoad < 9) return;
    place.y = HeightAt(place);
    if (place.y < 0.5f) return;
    AudiencePopulationStruct one;
    one.Pos = place - tile->corner;
    one.Rot = AngleAxis(heading, Up);
    one.PrefabName = "Sheep";
    one.TagName = Random(int(place.x), int(place.z), 23) < 0.6f ? "Class0" : "Class1";
    one.animNames = {"Domestic_sheep_eat", "Domestic_sheep_eat", "Domestic_sheep_walk", "Domestic_sheep_idle2"};
    tile->audience.push_back(std::move(one));
  }

  /// Lanterns along a village's street.
  void LightStreet(int middle) {
    constexpr int Half = 20;  // road points
    constexpr float Edge = 4.9f, Apart = 38;
    std::vector<Vec3> edges;
    const int first = std::max(middle - Half, 0), last = std::min(middle + Half, m_count - 1);
    for (int i = first; i <= last; ++i)
      for (float side : {-1.f, 1.f}) edges.push_back(PlaceAt(i, side * Edge));
    M_AutoCreatRoadLight lights{.GODistance = Apart};
    lights.IsPointAboveOutline = [&](int corner) {
      const int point = first + corner / 2;
      const float side = corner % 2 ? 1 : -1;
      const Vec3 place = edges[size_t(corner)];
      return !FallsAway(point, side) && !HasPost(point, side) && std::abs(HeightAt(place) - place.y) < 0.8f;
    };
    lights.AddGOEven = [&](Vec3 place, int corner, Vec3 lookAt) {
      const Vec3 way = lookAt - place;
      PutLive("lantern", first + corner / 2, corner % 2 ? Edge : -Edge, glm::degrees(std::atan2(way.x, way.z)));
    };
    lights.Build(edges);
  }

  /// Something with a template of its own. It floats where there's water.
  void PutLive(const std::string& name, int point, float aside, float heading, bool isNumbered = false) {
    Vec3 place = PlaceAt(point, aside);
    Tile* tile = TileOf(place);
    const bool isBesideRoad = std::abs(aside) > HalfRoadWidth;  // leaves may lie on it
    if (!tile || (isBesideRoad && IsOnRoad(place))) return;
    constexpr float Pavement = 0.17f;
    const bool isPaved = m_plan.land == RoutePlan::Land::city && std::abs(aside) < 7;
    place.y = isPaved ? place.y + Pavement : std::max(HeightAt(place), 0.f);
    TerrainPrefabData thing;
    thing.Pos = place - tile->corner;
    thing.Rotation = {0, heading, 0};
    thing.Name = "roadside_" + name;
    thing.TagName = "Class0";
    thing.NearIndex = (point + m_count) % m_count;
    thing.IsUsedDataPoolPrefab = true;
    if (isNumbered) m_boards.push_back({tile, tile->scenery.size(), aside < 0, thing.NearIndex});
    tile->scenery.push_back(std::move(thing));
  }

  /// At the edge stands a lamp every 30 m in towns, on each side in turn, and elsewhere a white post every 50 m.
  bool HasPost(int point, float side) const {
    return m_plan.land == RoutePlan::Land::city ? point % 6 == (side < 0 ? 3 : 0) : point % 10 == 0;
  }

  /// None stands on a slope or behind a post.
  void PutBoard(const std::string& name, int point, float aside, float turn) {
    const Vec3 place = PlaceAt(point, aside);
    const bool isOnRoad = point >= 0 && point < m_count;
    if (!isOnRoad || HasPost(point, aside) || FallsAway(point, aside > 0 ? 1 : -1) ||
        std::abs(HeightAt(place) - place.y) > 0.8f)
      return;
    PutLive(name, point, aside, HeadingAt(point) + turn, true);
  }

  /// A piece of five metres from one road point to the next, up and down with the ground.
  void PutAlong(const std::string& name, int point, float aside) {
    if (!m_ground.IsLoop() && point + 1 >= m_count) return;
    Vec3 from = PlaceAt(point, aside), to = PlaceAt(point + 1, aside);
    Tile* tile = TileOf(from);
    if (!tile || IsBuiltOn({from.x, from.z}) || IsOnRoad(from) || IsOnRoad(to)) return;
    from.y = HeightAt(from), to.y = HeightAt(to);
    const float length = glm::distance(Vec2(from.x, from.z), Vec2(to.x, to.z));
    const float slope = -glm::degrees(std::atan2(to.y - from.y, length));
    Add(*tile, name, from, {slope, glm::degrees(std::atan2(to.x - from.x, to.z - from.z)), 0},
        {1, 1, glm::distance(from, to) / 5}, std::abs(aside), point);
  }

  static void Add(Tile& tile, const std::string& name, Vec3 place, Vec3 rotation, Vec3 scale, float toRoad, int point) {
    const float chance = Random(int(place.x * 10), int(place.z * 10), 6);
    TerrainPrefabData thing;
    thing.Pos = place - tile.corner;
    thing.Rotation = rotation;
    thing.Scale = scale;
    thing.Name = name;
    thing.TagName = toRoad < AlwaysThere || chance < 0.45f ? "Class0" : chance < 0.7f ? "Class1" : "Class2";
    thing.Tris = ModelOf(name).Weight();
    thing.NearIndex = point;
    tile.scenery.push_back(std::move(thing));
  }

  std::vector<Tile>& m_tiles;
  const RoutePlan& m_plan;
  const LandLook& m_look;
  /// A board or flag in the order along the road.
  struct SortAdToolClass {
    Tile* tile;
    size_t item;  // of its scenery
    bool IsLeft;
    int NearRoadIndex;
  };
  std::vector<SortAdToolClass> m_boards;
  int m_seed = 0;
  std::vector<std::pair<Vec2, float>> m_built;
};

}  // namespace

void AddScenery(std::vector<Tile>& tiles, const Ground& ground, const RoutePlan& plan, const ErRoadInfo& road) {
  Gardener gardener(tiles, ground, plan);
  gardener.Build();
  gardener.Edge(road);
  gardener.Enliven(road);
  gardener.NumberBoards();
  gardener.Line();
  gardener.Fill();
  gardener.Heed(plan.byHand);
  // What shows at every quality is placed first, near things before far ones.
  for (auto& tile : tiles)
    std::stable_sort(tile.scenery.begin(), tile.scenery.end(), [](auto& a, auto& b) {
      return a.TagName != b.TagName ? a.TagName < b.TagName : a.NearIndex < b.NearIndex;
    });
}

}  // namespace vorlix
