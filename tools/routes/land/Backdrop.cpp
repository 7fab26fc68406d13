#include "tools/routes/land/Backdrop.h"

#include "engine/base/ForEachOf.h"
#include "sport/roads/Noise.h"

namespace vorlix {
namespace {

MeshVertex FarVertex(const Ground& ground, Vec3 place, Vec2 rise, float toRoad) {
  MeshVertex vertex;
  vertex.position = place;
  vertex.SetNormal(glm::normalize(Vec3(-rise.x, 1, -rise.y)));
  vertex.SetColour(ground.ColourAt({place.x, place.z}, place.y, glm::length(rise), toRoad));
  vertex.uv = Vec2(place.x, place.z) / 5.f;
  return vertex;
}

/// What's seen of a tile that isn't loaded: squares of 50 m, which hang down a little at the edge, and its road.
void AddFarTile(SceneMesh& mesh, const Ground& ground, const Tile& tile) {
  constexpr int Squares = 5, Stride = Tile::Steps / Squares;
  constexpr float Length = TileSize / Squares, Hem = 12;
  mesh.Begin("far " + tile.Name());
  const auto first = uint32_t(mesh.vertices.size());
  auto heightAt = [&](int column, int row) {
    return tile.heights.At(std::clamp(column, 0, Squares) * Stride, std::clamp(row, 0, Squares) * Stride);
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
      mesh.AddTriangle(a, c, a + 1);
      mesh.AddTriangle(a + 1, c, c + 1);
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

/// Hills around it all, with crags where they're steep. Below tiles they stay under all that's around.
void AddHills(SceneMesh& mesh, const Ground& ground, const std::vector<Tile>& tiles) {
  constexpr float Spacing = 160, Around = 4500;
  constexpr int Piece = 10;  // squares a side, so that most are out of sight
  const auto grid = TileGrid::Around(ground);
  const int columns = int((float(grid.columns) * TileSize + 2 * Around) / Spacing) + 1;
  const int rows = int((float(grid.rows) * TileSize + 2 * Around) / Spacing) + 1;
  auto placeOf = [&](int column, int row) { return grid.west - Around + Vec2(column, row) * Spacing; };
  auto spotAt = [&](Vec2 place) { return ground.At(place, ground.Near(place, 0)); };
  std::vector<Ground::Spot> spots(size_t((rows + 2) * (columns + 2)));
  auto spot = [&](int column, int row) -> Ground::Spot& {
    return spots[size_t((row + 1) * (columns + 2) + column + 1)];
  };
  ForEachOf(size_t(rows + 2), [&](size_t row) {
    for (int column = -1; column <= columns; ++column)
      spot(column, int(row) - 1) = spotAt(placeOf(column, int(row) - 1));
  });

  std::vector<MeshVertex> corners(size_t(rows * columns));
  ForEachOf(size_t(rows), [&](size_t number) {
    const int row = int(number);
    for (int column = 0; column < columns; ++column) {
      const Vec2 place = placeOf(column, row);
      const Vec2 rise = Vec2(spot(column + 1, row).height - spot(column - 1, row).height,
                             spot(column, row + 1).height - spot(column, row - 1).height) /
                        (2 * Spacing);
      float height = spot(column, row).height;
      const bool isBelowTiles = std::any_of(tiles.begin(), tiles.end(), [&](auto& tile) {
        const Vec2 away = glm::abs(place - Vec2(tile.corner.x, tile.corner.z) - TileSize / 2) - TileSize / 2;
        return std::max(away.x, away.y) < Spacing * 0.8f;
      });
      if (isBelowTiles)
        for (int z = -2; z <= 2; ++z)
          for (int x = -2; x <= 2; ++x)
            height = std::min(height, spotAt(place + Vec2(x, z) * (Spacing / 2)).height - 6);
      auto& corner = corners[number * size_t(columns) + size_t(column)];
      corner = FarVertex(ground, {place.x, height, place.y}, rise, Ground::Far);
      const float steep = isBelowTiles ? 0 : std::clamp((0.97f - corner.GetNormal().y) * 6, 0.f, 1.f);
      auto jag = [&](int seed) { return 2 * Random(column, row, seed) - 1; };
      corner.position += Vec3(35 * jag(1), 65 * jag(2), 35 * jag(3)) * steep;
    }
  });
  for (int top = 0; top + 1 < rows; top += Piece)
    for (int left = 0; left + 1 < columns; left += Piece) {
      mesh.Begin(fmt::format("hills {} {}", left / Piece, top / Piece));
      const int right = std::min(left + Piece, columns - 1), bottom = std::min(top + Piece, rows - 1);
      const auto first = uint32_t(mesh.vertices.size()), width = uint32_t(right - left + 1);
      for (int row = top; row <= bottom; ++row)
        for (int column = left; column <= right; ++column) mesh.Add(corners[size_t(row * columns + column)]);
      for (uint32_t row = 0; row + 1 < uint32_t(bottom - top + 1); ++row)
        for (uint32_t column = 0; column + 1 < width; ++column) {
          const uint32_t a = first + row * width + column, c = a + width;
          mesh.AddTriangle(a, c, a + 1);
          mesh.AddTriangle(a + 1, c, c + 1);
        }
    }
}

}  // namespace

SceneMesh MakeBackdrop(const Ground& ground, const std::vector<Tile>& tiles) {
  SceneMesh mesh;
  for (auto& tile : tiles) {
    AddFarTile(mesh, ground, tile);
    AddFarRoad(mesh, ground, tile);
  }
  AddHills(mesh, ground, tiles);
  return mesh;
}

}  // namespace vorlix
