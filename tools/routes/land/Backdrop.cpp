#include "tools/routes/land/Backdrop.h"

#include <map>
#include <set>

#include "engine/base/ForEachOf.h"
#include "sport/roads/Noise.h"

namespace vorlix {
namespace {

using TileNumbers = std::set<std::pair<int, int>>;  // column and row

MeshVertex FarVertex(const Ground& ground, Vec3 place, Vec2 rise, float toRoad) {
  MeshVertex vertex;
  vertex.position = place;
  vertex.SetNormal(glm::normalize(Vec3(-rise.x, 1, -rise.y)));
  vertex.SetColour(ground.ColourAt({place.x, place.z}, place.y, glm::length(rise), toRoad));
  vertex.uv = Vec2(place.x, place.z) / 5.f;
  return vertex;
}

/// A square, south-west corner first, then south-east and both in the north. It's halved along the ridge that crosses
/// it, or the ridge would have teeth.
void AddHalves(SceneMesh& mesh, uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
  const auto height = [&](uint32_t corner) { return mesh.vertices[corner].position.y; };
  const bool isRising = height(a) + height(d) > height(b) + height(c);
  mesh.AddTriangle(a, c, isRising ? d : b);
  isRising ? mesh.AddTriangle(a, d, b) : mesh.AddTriangle(b, c, d);
}

/// What's seen of a tile that isn't loaded: squares of 50 m, which hang down a little at the edge, and its road.
void AddFarTile(SceneMesh& mesh, const Ground& ground, const Tile& tile) {
  constexpr int Squares = 5, Stride = Tile::Steps / Squares;
  constexpr float Length = TileSize / Squares, Hem = 12;
  mesh.Begin("far " + tile.Name());
  const auto first = uint32_t(mesh.vertices.size());
  const auto heightAt = [&](int column, int row) {
    column = std::clamp(column, 0, Squares), row = std::clamp(row, 0, Squares);
    return tile.heights.At(column * Stride, row * Stride);
  };
  for (int row = -1; row <= Squares + 1; ++row)
    for (int column = -1; column <= Squares + 1; ++column) {
      const int x = std::clamp(column, 0, Squares), z = std::clamp(row, 0, Squares);
      const bool isHem = x != column || z != row;
      const Vec3 place(tile.corner.x + float(x) * Length, heightAt(x, z) - (isHem ? Hem : 0),
                       tile.corner.z + float(z) * Length);
      const Vec2 rise(heightAt(x + 1, z) - heightAt(x - 1, z), heightAt(x, z + 1) - heightAt(x, z - 1));
      mesh.Add(FarVertex(ground, place, rise / (2 * Length), 60));
    }
  constexpr uint32_t Row = Squares + 3;
  for (uint32_t row = 0; row + 1 < Row; ++row)
    for (uint32_t column = 0; column + 1 < Row; ++column) {
      const uint32_t a = first + row * Row + column, c = a + Row;
      AddHalves(mesh, a, a + 1, c, c + 1);
    }
}

/// A strip that shows where the road goes.
void AddFarRoad(SceneMesh& mesh, const Ground& ground, const Tile& tile) {
  constexpr int Stride = 4;
  auto& road = ground.GetRoad();
  const int count = int(road.size());
  for (int i = 0; i + (ground.IsLoop() ? 0 : Stride) < count; i += Stride) {
    const Vec3 from = road[size_t(i)], to = road[size_t((i + Stride) % count)];
    if (!tile.heights.Holds(from.x, from.z)) continue;
    const Vec3 along = glm::normalize(to - from), right(along.z, 0, -along.x);
    const auto first = uint32_t(mesh.vertices.size());
    for (Vec3 place : {from - right * 3.f, from + right * 3.f, to - right * 3.f, to + right * 3.f}) {
      MeshVertex vertex;
      vertex.position = place + Up * 1.2f;
      vertex.SetColour({0.42f, 0.42f, 0.42f, 0});
      mesh.Add(vertex);
    }
    mesh.AddTriangle(first, first + 2, first + 1);
    mesh.AddTriangle(first + 1, first + 2, first + 3);
  }
}

/// Hills around all tiles, which they join at their edges.
class Hills {
 public:
  Hills(const Ground& ground, const TileNumbers& tiles) : m_ground(ground), m_tiles(tiles) {
    const auto grid = TileGrid::Around(ground);
    m_columns = (grid.columns + 2 * TilesAround) * 2, m_rows = (grid.rows + 2 * TilesAround) * 2;
    m_west = grid.west - TilesAround * TileSize;
    m_heights.resize(size_t((m_rows + 1) * (m_columns + 1)));
    ForEachCorner([&](int column, int row, float& height) {
      const Vec2 place = PlaceOf(column, row);
      height = ground.At(place, ground.Near(place, 0)).height;
    });
    m_away.resize(m_heights.size());
    ForEachCorner([&](int column, int row, float&) { m_away[Number(column, row)] = AwayFromTiles(column, row); });
    Soften();
    const std::vector<float> smooth = m_heights;
    m_low = *std::ranges::min_element(smooth);
    ForEachCorner([&](int column, int row, float& height) {
      height += m_away[Number(column, row)] * CragAt(column, row, height, RiseAt(smooth, column, row));
    });
    Soften();
  }

  /// In pieces, so that most are out of sight.
  void AddTo(SceneMesh& mesh) const {
    constexpr int Piece = 12;
    for (int top = 0; top < m_rows; top += Piece)
      for (int left = 0; left < m_columns; left += Piece) {
        mesh.Begin(fmt::format("hills {} {}", left / Piece, top / Piece));
        std::map<size_t, uint32_t> known;
        for (int row = top; row < std::min(top + Piece, m_rows); ++row)
          for (int column = left; column < std::min(left + Piece, m_columns); ++column)
            if (!IsInTile(column, row)) AddSquare(mesh, known, column, row);
      }
  }

 private:
  static constexpr int TilesAround = 18;
  static constexpr float Spacing = TileSize / 2;

  Vec2 PlaceOf(int column, int row) const { return m_west + Vec2(column, row) * Spacing; }
  size_t Number(int column, int row) const {
    return size_t(std::clamp(row, 0, m_rows) * (m_columns + 1) + std::clamp(column, 0, m_columns));
  }
  bool IsInTile(int column, int row) const {
    return m_tiles.contains({column / 2 - TilesAround, row / 2 - TilesAround});
  }
  Vec2 RiseAt(const std::vector<float>& heights, int column, int row) const {
    const auto at = [&](int x, int z) { return heights[Number(column + x, row + z)]; };
    return Vec2(at(1, 0) - at(-1, 0), at(0, 1) - at(0, -1)) / (2 * Spacing);
  }
  template <class Use>
  void ForEachCorner(const Use& use) {
    ForEachOf(size_t(m_rows + 1), [&](size_t row) {
      for (int column = 0; column <= m_columns; ++column) use(column, int(row), m_heights[Number(column, int(row))]);
    });
  }

  /// 0 at the tiles, which know nothing of what's done to hills, up to 1.
  float AwayFromTiles(int column, int row) const {
    constexpr int Far = 4;  // squares
    int away = Far;
    for (int z = -Far; z < Far; ++z)
      for (int x = -Far; x < Far; ++x)
        if (IsInTile(column + x, row + z)) away = std::min(away, std::max({x, -x - 1, z, -z - 1}));
    return float(away) / Far;
  }

  /// Ribs and gullies on what's steep, and peaks instead of flat tops. They're wider than the squares they're drawn
  /// with, or single corners would stand out like fins.
  float CragAt(int column, int row, float height, Vec2 rise) const {
    const Vec2 place = PlaceOf(column, row);
    const float steep = std::clamp((glm::length(rise) - 0.25f) * 1.6f, 0.f, 1.f);
    const float high = std::clamp((height - m_low - 480) / 200, 0.f, 1.f);
    const auto ribs = [&](float wide) { return 1 - 2.6f * std::abs(Noise(place.x / wide, place.y / wide, 2)); };
    return 95 * ribs(620) * steep + 150 * ribs(1450) * high;
  }

  /// A sharp ridge that runs across the squares would have teeth.
  void Soften() {
    const std::vector<float> sharp = m_heights;
    ForEachCorner([&](int column, int row, float& height) {
      float sum = 0;
      for (int z = -1; z <= 1; ++z)
        for (int x = -1; x <= 1; ++x)
          sum += sharp[Number(column + x, row + z)] * float((2 - std::abs(x)) * (2 - std::abs(z))) / 16;
      height = glm::mix(height, sum, m_away[Number(column, row)]);
    });
  }

  MeshVertex VertexAt(Vec2 place, float height, int column, int row) const {
    return FarVertex(m_ground, {place.x, height, place.y}, RiseAt(m_heights, column, row), Ground::Far);
  }

  void AddSquare(SceneMesh& mesh, std::map<size_t, uint32_t>& known, int column, int row) const {
    const auto corner = [&](int x, int z) {
      auto [place, isNew] = known.try_emplace(Number(column + x, row + z));
      if (isNew)
        place->second = mesh.Add(VertexAt(PlaceOf(column + x, row + z), m_heights[place->first], column + x, row + z));
      return place->second;
    };
    const bool west = IsInTile(column - 1, row), north = IsInTile(column, row + 1), east = IsInTile(column + 1, row),
               south = IsInTile(column, row - 1);
    const uint32_t a = corner(0, 0), b = corner(1, 0), c = corner(0, 1), d = corner(1, 1);
    if (!west && !north && !east && !south) return AddHalves(mesh, a, b, c, d);

    // Beside a tile it follows that one's edge, into each hollow.
    constexpr int Steps = 5;
    const auto heightAt = [&](Vec2 place) { return m_ground.At(place, m_ground.Near(place, 0)).height; };
    const Vec2 centre = PlaceOf(column, row) + Spacing / 2;
    const uint32_t middle = mesh.Add(VertexAt(centre, heightAt(centre), column, row));
    for (auto& [from, to, isEdge] :
         {std::tuple(a, c, west), std::tuple(c, d, north), std::tuple(d, b, east), std::tuple(b, a, south)}) {
      uint32_t last = from;
      for (int step = isEdge ? 1 : Steps; step <= Steps; ++step) {
        uint32_t next = to;
        if (step < Steps) {
          const Vec3 place = glm::mix(mesh.vertices[from].position, mesh.vertices[to].position, float(step) / Steps);
          next = mesh.Add(VertexAt({place.x, place.z}, heightAt({place.x, place.z}), column, row));
        }
        mesh.AddTriangle(middle, last, next);
        if (isEdge) AddHem(mesh, last, next);
        last = next;
      }
    }
  }

  /// Tiles have finer edges: no gap may be seen above them.
  static void AddHem(SceneMesh& mesh, uint32_t from, uint32_t to) {
    constexpr float Deep = 30;
    const auto below = [&](uint32_t number) {
      MeshVertex corner = mesh.vertices[number];
      corner.position.y -= Deep;
      return mesh.Add(corner);
    };
    const uint32_t a = below(from), b = below(to);
    mesh.AddTriangle(from, a, b), mesh.AddTriangle(from, b, to);
  }

  const Ground& m_ground;
  const TileNumbers& m_tiles;
  Vec2 m_west;
  float m_low;
  int m_columns, m_rows;
  std::vector<float> m_heights, m_away;
};

}  // namespace

SceneMesh MakeBackdrop(const Ground& ground, const std::vector<Tile>& tiles) {
  SceneMesh mesh;
  TileNumbers all;
  for (auto& tile : tiles) all.emplace(tile.column, tile.row);
  for (auto& tile : tiles) {
    AddFarTile(mesh, ground, tile);
    AddFarRoad(mesh, ground, tile);
  }
  Hills(ground, all).AddTo(mesh);
  return mesh;
}

}  // namespace vorlix
