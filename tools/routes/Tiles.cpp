#include "tools/routes/Tiles.h"

#include <atomic>
#include <future>
#include <thread>

#include "tools/routes/RoadMaker.h"

namespace vorlix {
namespace {

constexpr int CellSteps = 5, Cells = 10, Steps = Cells * CellSteps;  // a step is 5 m, a cell 25 m, a tile 250 m
constexpr float StepLength = TileSize / Steps, CellLength = TileSize / Cells;
constexpr float TileReach = 300;  // how far from the road there are tiles

struct Grid {
  Vec2 west;  // and south
  int columns, rows;
};

Grid GridAround(const Ground& ground) {
  Vec2 low(1e9f), high(-1e9f);
  for (Vec3 point : ground.GetRoad()) {
    low = glm::min(low, Vec2(point.x, point.z));
    high = glm::max(high, Vec2(point.x, point.z));
  }
  low = glm::floor((low - TileReach) / TileSize) * TileSize;
  Vec2 count = glm::ceil((high + TileReach - low) / TileSize);
  return {low, int(count.x), int(count.y)};
}

/// A tile's ground: steps of 5 m beside the road, cells of 25 m elsewhere, without gaps between them.
class GroundMesh {
 public:
  GroundMesh(const Ground& ground, Vec2 corner) : m_ground(ground), m_corner(corner) {
    m_near = ground.Near(corner + TileSize / 2, TileSize / 2 + CellLength);
    for (int row = -1; row <= Steps + 1; ++row)
      for (int column = -1; column <= Steps + 1; ++column) m_spots.push_back(ground.At(Place(column, row), m_near));
    for (int row = -1; row <= Cells; ++row)
      for (int column = -1; column <= Cells; ++column) {
        auto middle = corner + (Vec2(column, row) + 0.5f) * CellLength;
        m_isFine.push_back(ground.At(middle, m_near).toRoad < 28);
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

/// The road from point to point, with its shoulders. Across, u runs from 0 to 1 between the edges; v counts metres.
/// Alpha tells whether lines are painted on it.
void AddRoad(SceneMesh& mesh, Vec3 corner, const ErRoadInfo& road, int first, int last) {
  struct Paving {
    Colour colour;
  };
  static constexpr Colour pavings[] = {{0.33f, 0.34f, 0.36f, 1},
                                       {0.55f, 0.55f, 0.53f, 1},
                                       {0.52f, 0.40f, 0.28f, 0},
                                       {0.46f, 0.44f, 0.43f, 0},
                                       {0.62f, 0.57f, 0.48f, 0}};
  auto paving = [&](int point) {
    for (auto& range : road.MainProperties.SubProperties.RoadSurface)
      if (point >= range.Start && point <= range.End) return pavings[std::clamp(range.Type, 0, 4)];
    return pavings[0];
  };
  struct Edge {
    float aside, down, u;
  };
  constexpr Edge edges[] = {{-1.35f, 0.5f, -0.2f}, {-1, 0, 0}, {1, 0, 1}, {1.35f, 0.5f, 1.2f}};
  const int count = int(road.Datas.size());
  uint32_t before = 0;
  for (int i = first; i <= last; ++i) {
    auto& point = road.Datas[size_t(i % count)];
    Vec3 middle = point.Center, right = Vec3(point.Right) - middle;
    uint32_t now = uint32_t(mesh.vertices.size());
    for (auto edge : edges) {
      MeshVertex vertex;
      vertex.position = middle + right * edge.aside - Vec3(0, edge.down, 0) - corner;
      Colour colour = paving(std::min(i, last - 1) % count);
      if (edge.down > 0) colour = {0.50f, 0.48f, 0.42f, colour.a};
      vertex.SetColour(colour);
      vertex.uv = {edge.u, float(i) * float(PointSpacing)};
      mesh.Add(vertex);
    }
    for (uint32_t k = 0; i > first && k < 3; ++k) {
      mesh.AddTriangle(before + k, now + k, before + k + 1);
      mesh.AddTriangle(before + k + 1, now + k, now + k + 1);
    }
    before = now;
  }
}

}  // namespace

void ForEachOf(size_t count, const std::function<void(size_t)>& work) {
  std::atomic<size_t> next = 0;
  std::vector<std::future<void>> workers;
  for (unsigned i = 0; i < std::max(std::thread::hardware_concurrency(), 1u); ++i)
    workers.push_back(std::async(std::launch::async, [&] {
      for (size_t item; (item = next++) < count;) work(item);
    }));
  for (auto& worker : workers) worker.get();
}

TerrainScene Tile::Scene() const {
  Vec3 low = corner + mesh.low, high = corner + mesh.high;
  constexpr float Tallest = 30;  // of what stands on it
  high.y += Tallest;
  return {"routes/" + Name() + ".scene", DVec3(low + high) / 2.0, DVec3(high - low) / 2.0};
}

std::vector<Tile> MakeTiles(const Ground& ground, const ErRoadInfo& road) {
  const Grid grid = GridAround(ground);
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
      tiles.push_back({column, row, {corner.x, 0, corner.y}, {}, {}, {}});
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
  for (auto& [tile, list] : stretches) {
    tiles[tile].mesh.Begin("road");
    for (auto [first, last] : list) AddRoad(tiles[tile].mesh, tiles[tile].corner, road, first, last);
  }
  return tiles;
}

SceneMesh MakeBackdrop(const Ground& ground) {
  constexpr float Spacing = 160, Around = 4500;
  const Grid grid = GridAround(ground);
  const int columns = int((float(grid.columns) * TileSize + 2 * Around) / Spacing) + 1;
  const int rows = int((float(grid.rows) * TileSize + 2 * Around) / Spacing) + 1;
  SceneMesh mesh;
  mesh.Begin("ground");
  auto heightAt = [&](Vec2 place) { return ground.At(place, ground.Near(place, 0)); };
  std::vector<Ground::Spot> spots;
  for (int row = -1; row <= rows; ++row)
    for (int column = -1; column <= columns; ++column)
      spots.push_back(heightAt(grid.west - Around + Vec2(column, row) * Spacing));
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      Vec2 place = grid.west - Around + Vec2(column, row) * Spacing;
      auto spot = [&](int x, int z) { return spots[size_t((row + 1 + z) * (columns + 2) + column + 1 + x)]; };
      float toEast = (spot(1, 0).height - spot(-1, 0).height) / (2 * Spacing);
      float toNorth = (spot(0, 1).height - spot(0, -1).height) / (2 * Spacing);
      MeshVertex vertex;
      float height = spot(0, 0).height;
      if (spot(0, 0).toRoad < Ground::Far)  // there are tiles: stay below all that's around
        for (int z = -2; z <= 2; ++z)
          for (int x = -2; x <= 2; ++x)
            height = std::min(height, heightAt(place + Vec2(x, z) * (Spacing / 2)).height - 6);
      vertex.position = {place.x, height, place.y};
      vertex.SetNormal(glm::normalize(Vec3(-toEast, 1, -toNorth)));
      vertex.SetColour(ground.ColourAt(place, height, std::hypot(toEast, toNorth), Ground::Far));
      vertex.uv = place / 5.f;
      mesh.Add(vertex);
    }
  for (int row = 0; row + 1 < rows; ++row)
    for (int column = 0; column + 1 < columns; ++column) {
      uint32_t a = uint32_t(row * columns + column), c = a + uint32_t(columns);
      mesh.AddTriangle(a, c, a + 1);
      mesh.AddTriangle(a + 1, c, c + 1);
    }
  return mesh;
}

}  // namespace vorlix
