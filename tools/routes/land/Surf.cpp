#include "tools/routes/land/Surf.h"

#include "engine/base/ForEachOf.h"

namespace vorlix {
namespace {

constexpr int Squares = Tile::Steps, Reach = 9;  // in each tile; how many of them the surf is wide
constexpr float Length = TileSize / Squares;

class Coast {
 public:
  explicit Coast(std::vector<Tile>& tiles) {
    for (auto& tile : tiles) m_tiles[{tile.column, tile.row}] = &tile;
  }

  bool IsLand(const Tile& tile, int column, int row) const {
    const auto wrap = [](int& tileAt, int& step) {
      const int over = step < 0 ? -1 : step > Squares ? 1 : 0;
      tileAt += over, step -= over * Squares;
    };
    int tileColumn = tile.column, tileRow = tile.row;
    wrap(tileColumn, column), wrap(tileRow, row);
    const auto found = m_tiles.find({tileColumn, tileRow});
    return found != m_tiles.end() && found->second->heights.At(column, row) >= 0;
  }

  /// Metres from a corner on the water to the nearest land; a little less than 0 on land.
  float ToLand(const Tile& tile, int column, int row) const {
    if (IsLand(tile, column, row)) return -Length / 2;
    float nearest = Reach + 1;
    for (int z = -Reach; z <= Reach; ++z)
      for (int x = -Reach; x <= Reach; ++x)
        if (const float away = std::hypot(float(x), float(z)); away < nearest && IsLand(tile, column + x, row + z))
          nearest = away;
    return (nearest - 0.5f) * Length;
  }

 private:
  std::map<std::pair<int, int>, Tile*> m_tiles;
};

}  // namespace

void AddSurf(std::vector<Tile>& tiles) {
  const Coast coast(tiles);
  ForEachOf(tiles.size(), [&](size_t number) {
    Tile& tile = tiles[number];
    std::vector<float> away;
    for (int row = 0; row <= Squares; ++row)
      for (int column = 0; column <= Squares; ++column) away.push_back(coast.ToLand(tile, column, row));
    const auto at = [&](int column, int row) { return away[size_t(row * (Squares + 1) + column)]; };
    std::vector<uint32_t> corners(away.size(), UINT32_MAX);
    const auto corner = [&](int column, int row) {
      uint32_t& known = corners[size_t(row * (Squares + 1) + column)];
      if (known != UINT32_MAX) return known;
      MeshVertex vertex;
      vertex.position = {float(column) * Length, 0, float(row) * Length};
      vertex.SetNormal(Up);
      vertex.uv = {at(column, row), 0};
      return known = tile.mesh.Add(vertex);
    };
    bool isOpen = false;
    for (int row = 0; row < Squares; ++row)
      for (int column = 0; column < Squares; ++column) {
        const auto [least, most] =
            std::minmax({at(column, row), at(column + 1, row), at(column, row + 1), at(column + 1, row + 1)});
        if (most < 0 || least > float(Reach - 1) * Length) continue;
        if (!std::exchange(isOpen, true)) tile.mesh.Begin("surf");
        const uint32_t a = corner(column, row), b = corner(column + 1, row), c = corner(column, row + 1),
                       d = corner(column + 1, row + 1);
        tile.mesh.AddTriangle(a, c, b);
        tile.mesh.AddTriangle(b, c, d);
      }
  });
}

}  // namespace vorlix
