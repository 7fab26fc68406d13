#include "tools/routes/land/Tiles.h"

#include "engine/base/ForEachOf.h"
#include "sport/roads/PathFollower.h"

namespace vorlix {
namespace {

constexpr int CellSteps = 5, Cells = 10, Steps = Tile::Steps;  // a step is 5 m, a cell 25 m
static_assert(Cells * CellSteps == Steps);
constexpr float StepLength = TileSize / Steps, CellLength = TileSize / Cells;
constexpr float TileReach = 300;  // how far from the road there are tiles

/// A tile's ground: steps of 5 m beside the road and on banks, cells of 25 m elsewhere, without gaps between them.
class GroundMesh {
 public:
  GroundMesh(const Ground& ground, Vec2 corner) : m_ground(ground), m_corner(corner) {
    m_near = ground.Near(corner + TileSize / 2, TileSize / 2 + CellLength);
    for (int row = -1; row <= Steps + 1; ++row)
      for (int column = -1; column <= Steps + 1; ++column) m_spots.push_back(ground.At(Place(column, row), m_near));
    for (int row = -1; row <= Cells; ++row)
      for (int column = -1; column <= Cells; ++column) {
        m_isFine.push_back(NeedsSteps(corner + (Vec2(column, row) + 0.5f) * CellLength));
      }
  }

  HeightGrid Heights() const {
    HeightGrid grid{Steps + 1, Steps + 1, m_corner.x, m_corner.y, StepLength, {}};
    for (int row = 0; row <= Steps; ++row)
      for (int column = 0; column <= Steps; ++column) grid.heights.push_back(Height(column, row));
    return grid;
  }

  void AddTo(SceneMesh& mesh, const std::array<bool, 4>& hasNeighbour) {
    mesh.Begin("ground");
    m_indexes.assign(size_t((Steps + 1) * (Steps + 1)), UINT32_MAX);
    for (int row = 0; row < Cells; ++row)
      for (int column = 0; column < Cells; ++column) {
        int step = IsFine(column, row) ? 1 : CellSteps;
        for (int z = row * CellSteps; z < (row + 1) * CellSteps; z += step)
          for (int x = column * CellSteps; x < (column + 1) * CellSteps; x += step) {
            auto a = Vertex(mesh, x, z), b = Vertex(mesh, x + step, z);
            auto c = Vertex(mesh, x, z + step), d = Vertex(mesh, x + step, z + step);
            mesh.AddTriangle(a, c, b);
            mesh.AddTriangle(b, c, d);
          }
      }
    for (int side = 0; side < 4; ++side)
      if (!hasNeighbour[size_t(side)]) AddSkirt(mesh, side);
  }

 private:
  /// Beside the road, and where a single cell would cut off cliffs and banks.
  bool NeedsSteps(Vec2 middle) const {
    const auto spot = m_ground.At(middle, m_near);
    if (spot.toRoad < 28) return true;
    if (spot.toRoad > 110) return false;
    float sum = 0;
    for (Vec2 side : {Vec2(-1, -1), Vec2(1, -1), Vec2(-1, 1), Vec2(1, 1)})
      sum += m_ground.At(middle + side * (CellLength / 2), m_near).height;
    return std::abs(spot.height - sum / 4) > 1.2f;
  }

  Vec2 Place(int column, int row) const { return m_corner + Vec2(column, row) * StepLength; }
  const Ground::Spot& Spot(int column, int row) const { return m_spots[size_t((row + 1) * (Steps + 3) + column + 1)]; }
  bool IsFine(int column, int row) const { return m_isFine[size_t((row + 1) * (Cells + 2) + column + 1)]; }

  /// Along the edge of a large cell the ground runs straight from corner to corner.
  float Height(int column, int row) const {
    int x = column % CellSteps, z = row % CellSteps, left = column - x, low = row - z;
    if (x == 0 && z == 0) return Spot(column, row).height;
    int cellX = column / CellSteps, cellZ = row / CellSteps;
    bool isFine = IsFine(cellX, cellZ) && (x != 0 || IsFine(cellX - 1, cellZ)) && (z != 0 || IsFine(cellX, cellZ - 1));
    if (isFine) return Spot(column, row).height;
    int right = std::min(left + CellSteps, Steps + 1), high = std::min(low + CellSteps, Steps + 1);
    float u = float(x) / CellSteps, v = float(z) / CellSteps;
    float a = Spot(left, low).height;
    if (z == 0) return glm::mix(a, Spot(right, low).height, u);
    if (x == 0) return glm::mix(a, Spot(left, high).height, v);
    float b = Spot(right, low).height, c = Spot(left, high).height, d = Spot(right, high).height;
    return u + v <= 1 ? a + (b - a) * u + (c - a) * v : d + (c - d) * (1 - u) + (b - d) * (1 - v);
  }

  MeshVertex MakeVertex(int column, int row) const {
    Vec2 place = Place(column, row);
    float toEast = (Spot(column + 1, row).height - Spot(column - 1, row).height) / (2 * StepLength);
    float toNorth = (Spot(column, row + 1).height - Spot(column, row - 1).height) / (2 * StepLength);
    MeshVertex vertex;
    vertex.position = {place.x - m_corner.x, Height(column, row), place.y - m_corner.y};
    vertex.SetNormal(glm::normalize(Vec3(-toEast, 1, -toNorth)));
    vertex.SetColour(
        m_ground.ColourAt(place, vertex.position.y, std::hypot(toEast, toNorth), Spot(column, row).toRoad));
    vertex.uv = Vec2(column, row);
    return vertex;
  }
  uint32_t Vertex(SceneMesh& mesh, int column, int row) {
    auto& index = m_indexes[size_t(row * (Steps + 1) + column)];
    if (index == UINT32_MAX) index = mesh.Add(MakeVertex(column, row));
    return index;
  }

  /// The land's outer edge goes down a little, so that nobody sees below it.
  void AddSkirt(SceneMesh& mesh, int side) {
    uint32_t lastTop = UINT32_MAX, lastFoot = 0;
    for (int i = 0; i <= Steps; ++i) {
      int column = side == 0 ? 0 : side == 1 ? Steps : i, row = side == 2 ? 0 : side == 3 ? Steps : i;
      uint32_t top = m_indexes[size_t(row * (Steps + 1) + column)];
      if (top == UINT32_MAX) continue;
      auto vertex = mesh.vertices[top];
      vertex.position.y -= 25;
      uint32_t foot = mesh.Add(vertex);
      if (lastTop != UINT32_MAX) {
        bool isTurned = side == 0 || side == 3;
        mesh.AddTriangle(lastTop, isTurned ? lastFoot : top, isTurned ? top : lastFoot);
        mesh.AddTriangle(top, isTurned ? lastFoot : foot, isTurned ? foot : lastFoot);
      }
      lastTop = top, lastFoot = foot;
    }
  }

  const Ground& m_ground;
  Vec2 m_corner;
  std::vector<int> m_near;
  std::vector<Ground::Spot> m_spots;
  std::vector<bool> m_isFine;
  std::vector<uint32_t> m_indexes;
};

/// The road as a curve through its points, so that no bend has corners.
class RoadCurve {
 public:
  RoadCurve(const ErRoadInfo& road, bool isLoop) : m_road(road), m_isLoop(isLoop) {}

  struct Cut {
    Vec3 middle, right;  // the latter as long as half the road is wide
  };
  Cut At(int point, float part) const {
    const Vec3 middle = Curve(point, part, &ErRoadPoint::Center);
    return {middle, Curve(point, part, &ErRoadPoint::Right) - middle};
  }
  int SurfaceOf(int point) const {
    point %= int(m_road.Datas.size());
    for (auto& range : m_road.MainProperties.SubProperties.RoadSurface)
      if (point >= range.Start && point <= range.End) return std::clamp(range.Type, 0, 4);
    return 0;
  }

 private:
  Vec3 Curve(int i, float t, DVec3 ErRoadPoint::*what) const {
    const int count = int(m_road.Datas.size());
    auto at = [&](int k) {
      return Vec3(m_road.Datas[size_t(m_isLoop ? (k + count) % count : std::clamp(k, 0, count - 1))].*what);
    };
    return WayCurve::GetCatmullRomPosition(t, at(i - 1), at(i), at(i + 1), at(i + 2));
  }

  const ErRoadInfo& m_road;
  bool m_isLoop;
};

/// A line along the road: metres beside its edge or parts of its half width, and how it's coloured.
struct Rail {
  float part, metres, up, u;
  Colour colour;
};

/// Joins rails into a band, cut by cut.
void AddBand(SceneMesh& mesh, Vec3 corner, const RoadCurve::Cut& cut, std::span<const Rail> rails, float v,
             bool isFirst) {
  const auto now = uint32_t(mesh.vertices.size()), before = now - uint32_t(rails.size());
  const Vec3 right = glm::normalize(cut.right);
  for (auto& rail : rails) {
    MeshVertex vertex;
    vertex.position = Snapped(cut.middle + cut.right * rail.part + right * rail.metres + Up * rail.up) - corner;
    vertex.SetColour(rail.colour);
    vertex.uv = {rail.u, v};
    mesh.Add(vertex);
  }
  for (uint32_t k = 0; !isFirst && k + 1 < rails.size(); ++k) {
    mesh.AddTriangle(before + k, now + k, before + k + 1);
    mesh.AddTriangle(before + k + 1, now + k, now + k + 1);
  }
}

/// What lies beside one stretch of the road may be on another. `aside` counts half widths.
bool IsFree(const Ground& ground, const std::vector<int>& near, const RoadCurve::Cut& cut, float aside) {
  const Vec3 place = cut.middle + cut.right * aside;
  return ground.At({place.x, place.z}, near).toRoad > float(HalfRoadWidth) + 0.5f;
}

/// With its shoulders. Across, u runs from 0 to 1 between the edges; v counts metres. The colour is that of the ground
/// beside it; alpha tells the surface: 1 is asphalt, then a fifth less for each of concrete, wood, cobbles and gravel.
void AddRoad(SceneMesh& mesh, Vec3 corner, const RoadCurve& road, const Ground& ground, int first, int last) {
  constexpr int Parts = 4;  // a cut every 1.25 m
  const auto near = ground.Near(Vec2(corner.x, corner.z) + TileSize / 2, TileSize / 2);
  int surface = -1;
  auto cut = [&](int point, float part, bool isFirst) {
    const auto here = road.At(point, part);
    auto soil = [&](float side) {
      const Vec3 place = here.middle + here.right * (1.5f * side);
      Colour colour = ground.ColourAt({place.x, place.z}, place.y, 0, 5);
      colour.a = 1 - 0.2f * float(surface);
      return colour;
    };
    const auto shoulder = [&](float side) { return IsFree(ground, near, here, 1.5f * side) ? 1.4f * side : side; };
    const Colour left = soil(-1), right = soil(1);
    const Rail rails[] = {{shoulder(-1), 0, -0.5f, -0.2f, left},
                          {-1, 0, 0, 0, left},
                          {1, 0, 0, 1, right},
                          {shoulder(1), 0, -0.5f, 1.2f, right}};
    AddBand(mesh, corner, here, rails, (float(point) + part) * float(PointSpacing), isFirst);
  };
  for (int i = first; i < last; ++i) {
    if (road.SurfaceOf(i) != surface) {
      surface = road.SurfaceOf(i);
      cut(i, 0, true);
    }
    for (int k = 1; k < Parts; ++k) cut(i, float(k) / Parts, false);
    cut(i + 1, 0, false);  // exactly where the next tile's road begins
  }
}

/// Raised pavements on both sides, but not over another stretch of the road. Across, u counts metres from the middle of
/// the road.
void AddPavements(SceneMesh& mesh, Vec3 corner, const RoadCurve& road, const Ground& ground, int first, int last) {
  constexpr Colour Kerb{0.57f, 0.56f, 0.53f}, Slabs{0.46f, 0.445f, 0.42f};
  const auto near = ground.Near(Vec2(corner.x, corner.z) + TileSize / 2, TileSize / 2);
  for (float side : {-1.f, 1.f}) {
    std::vector<Rail> rails;
    for (auto [metres, up, colour] : {std::tuple(0.f, -0.02f, Kerb),
                                      {0.05f, 0.14f, Kerb},
                                      {0.3f, 0.15f, Slabs},
                                      {3.9f, 0.18f, Slabs},
                                      {4.2f, -0.6f, Kerb}})
      rails.push_back({side, side * metres, up, side * (float(HalfRoadWidth) + metres), colour});
    if (side < 0) std::reverse(rails.begin(), rails.end());
    bool isFirst = true;
    for (int i = first; i <= last; ++i)
      for (float part : {0.f, 0.5f}) {
        if (i == last && part > 0) break;
        const auto cut = road.At(i, part);
        const bool isFree = IsFree(ground, near, cut, 1.6f * side);
        if (isFree) AddBand(mesh, corner, cut, rails, (float(i) + part) * float(PointSpacing), isFirst);
        isFirst = !isFree;
      }
  }
}

}  // namespace

TileGrid TileGrid::Around(const Ground& ground) {
  Vec2 low(1e9f), high(-1e9f);
  for (Vec3 point : ground.GetRoad()) {
    low = glm::min(low, Vec2(point.x, point.z));
    high = glm::max(high, Vec2(point.x, point.z));
  }
  low = glm::floor((low - TileReach) / TileSize) * TileSize;
  Vec2 count = glm::ceil((high + TileReach - low) / TileSize);
  return {low, int(count.x), int(count.y)};
}

TerrainScene Tile::Scene() const {
  Vec3 low = corner + mesh.low, high = corner + mesh.high;
  constexpr float Tallest = 30;  // of what stands on it
  high.y += Tallest;
  return {"routes/" + Name() + ".scene", DVec3(low + high) / 2.0, DVec3(high - low) / 2.0};
}

std::vector<Tile> MakeTiles(const Ground& ground, const ErRoadInfo& road) {
  const auto grid = TileGrid::Around(ground);
  auto cornerOf = [&](int column, int row) { return grid.west + Vec2(column, row) * TileSize; };
  std::vector<bool> isThere;
  for (int row = 0; row < grid.rows; ++row)
    for (int column = 0; column < grid.columns; ++column) {
      Vec2 middle = cornerOf(column, row) + TileSize / 2;
      isThere.push_back(std::any_of(ground.GetRoad().begin(), ground.GetRoad().end(), [&](Vec3 point) {
        Vec2 away = glm::max(glm::abs(Vec2(point.x, point.z) - middle) - TileSize / 2, Vec2(0));
        return glm::length(away) < TileReach;
      }));
    }
  auto exists = [&](int column, int row) {
    return column >= 0 && row >= 0 && column < grid.columns && row < grid.rows &&
           isThere[size_t(row * grid.columns + column)];
  };

  std::vector<Tile> tiles;
  std::map<std::pair<int, int>, size_t> tileAt;
  for (int row = 0; row < grid.rows; ++row)
    for (int column = 0; column < grid.columns; ++column) {
      if (!exists(column, row)) continue;
      Vec2 corner = cornerOf(column, row);
      tileAt[{column, row}] = tiles.size();
      tiles.push_back({.column = column, .row = row, .corner = {corner.x, 0, corner.y}});
    }
  ForEachOf(tiles.size(), [&](size_t i) {
    auto& tile = tiles[i];
    int column = tile.column, row = tile.row;
    GroundMesh mesh(ground, cornerOf(column, row));
    mesh.AddTo(tile.mesh,
               {exists(column - 1, row), exists(column + 1, row), exists(column, row - 1), exists(column, row + 1)});
    tile.heights = mesh.Heights();
  });

  // A piece of road belongs to the tile that it begins in.
  const int count = int(road.Datas.size()), pieces = ground.IsLoop() ? count : count - 1;
  auto tileOf = [&](int i) {
    Vec3 point = ground.GetRoad()[size_t(i % count)];
    Vec2 place = glm::floor((Vec2(point.x, point.z) - grid.west) / TileSize);
    return tileAt.at({int(place.x), int(place.y)});
  };
  std::map<size_t, std::vector<std::pair<int, int>>> stretches;
  for (int i = 0; i < pieces;) {
    size_t tile = tileOf(i);
    int first = i;
    while (i < pieces && tileOf(i) == tile) ++i;
    stretches[tile].push_back({first, i});
  }
  const RoadCurve curve(road, ground.IsLoop());
  for (auto& [tile, list] : stretches) {
    auto& mesh = tiles[tile].mesh;
    mesh.Begin("road");
    for (auto [first, last] : list) AddRoad(mesh, tiles[tile].corner, curve, ground, first, last);
    if (ground.GetLand() != RoutePlan::Land::city) continue;
    mesh.Begin("pavement");
    for (auto [first, last] : list) AddPavements(mesh, tiles[tile].corner, curve, ground, first, last);
  }
  return tiles;
}

}  // namespace vorlix
