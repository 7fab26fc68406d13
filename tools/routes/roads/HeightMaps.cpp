/*
 * Turns raw height files into grids in metres, fits a tile's side edge to a coarser neighbour, and
 * works out where numbered tiles go when their square is turned. The imports from files share one
 * path: the file is read whole, its numbers become shares from 0 to 1, and ToMetres stretches
 * these over the caller's range. ImportRaw derives the side from the file's size, while
 * LoadTerrain takes the count from the tile. Stitching writes to the larger grid only.
 */
#include "tools/routes/roads/HeightMaps.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {
namespace {

std::string ReadWhole(const fs::path& file) {
  auto content = ReadFile(file);
  if (!content) throw std::runtime_error("can't read " + file.string());
  return std::move(*content);
}

std::vector<float> Decode(std::string_view content, size_t count) {
  ByteReader reader{AsBytes(content)};
  std::vector<float> heights(count);
  for (auto& height : heights) height = float(reader.Get<uint16_t>()) / 65535;
  return heights;
}

float ToMetres(float share, HeightRange range) { return range.lowest + share * (range.highest - range.lowest); }

}  // namespace

M_TerainHeightMapIO::Map M_TerainHeightMapIO::ImportRaw(const fs::path& file) {
  const std::string content = ReadWhole(file);
  // Two bytes a height: 20 bytes are 10 heights, the root 3.16 becomes 3, and the last 2 bytes go
  // unused. The loops correct a root that rounding put on the wrong side of a whole number.
  size_t side = size_t(std::sqrt(double(content.size() / 2)));
  while (side * side * 2 > content.size()) --side;
  while ((side + 1) * (side + 1) * 2 <= content.size()) ++side;
  if (side == 0) throw std::runtime_error(file.string() + " holds no heights");
  return {int(side), Decode(content, side * side)};
}

HeightGrid M_TerainHeightMapIO::ImportLand(const fs::path& file, float side, HeightRange range) {
  auto map = ImportRaw(file);
  // n points have n - 1 gaps, so a single one would divide by zero below. 513 points over 1024
  // metres lie 2 metres apart, the first at -512.
  if (map.side < 2) throw std::runtime_error(file.string() + " holds a single height");
  HeightGrid land{map.side, map.side, -side / 2, -side / 2, side / float(map.side - 1), std::move(map.heights)};
  for (float& height : land.heights) height = ToMetres(height, range);
  return land;
}

void M_TerainHeightMapIO::ImportRawToTerrain(const std::string& name, HeightGrid& terrain, HeightRange range) {
  const auto file = M_RouteBase::CreateHeightMapPath(name);
  Log::Info("Import Raw ToTerrain={}", file.string());
  const auto map = ImportRaw(file);
  // Tested before the first write, so a file that's too large leaves the tile as it was.
  if (map.side > terrain.columns || map.side > terrain.rows)
    throw std::runtime_error(file.string() + " is larger than the tile");
  for (int row = 0; row < map.side; ++row)
    for (int column = 0; column < map.side; ++column)
      terrain.At(column, row) = ToMetres(map.heights[size_t(row * map.side + column)], range);
}

void M_TerainHeightMapIO::LoadTerrain(const fs::path& file, HeightGrid& terrain, HeightRange range) {
  // Decoded apart from the tile, whose heights are replaced only once all numbers were read.
  auto heights = Decode(ReadWhole(file), terrain.heights.size());
  for (float& height : heights) height = ToMetres(height, range);
  terrain.heights = std::move(heights);
}

void M_TerainHeightMapIO::ImportEmptyRaw(HeightGrid& terrain, HeightRange range) {
  std::fill(terrain.heights.begin(), terrain.heights.end(), range.lowest);
}

Bytes M_TerainHeightMapIO::ToByteArray(std::span<const float> heights) {
  ByteWriter writer;
  for (float height : heights) writer.Put(height);
  return std::move(writer.data);
}

std::vector<float> M_TerrainStitch::Column(const HeightGrid& terrain, int column) {
  std::vector<float> heights;
  for (int row = 0; row < terrain.rows; ++row) heights.push_back(terrain.At(column, row));
  return heights;
}

std::vector<float> M_TerrainStitch::Row(const HeightGrid& terrain, int row) {
  std::vector<float> heights;
  for (int column = 0; column < terrain.columns; ++column) heights.push_back(terrain.At(column, row));
  return heights;
}

// Each point of the coarse edge stands for `rowsEach` rows, rounded up, and rows between two
// points are blended. With 9 rows and 5 points that's 2 rows each, so row 3 lies halfway between
// points 1 and 2. The loop ends where no next point is left, here at row 8.
void M_TerrainStitch::Stitch(HeightGrid& big, int column, const std::vector<float>& edge) {
  const int few = int(edge.size()), rowsEach = (big.rows + few - 1) / few;
  for (int row = 0; row < big.rows && row / rowsEach + 1 < few; ++row) {
    const auto from = size_t(row / rowsEach);
    big.At(column, row) = Lerp(edge[from], edge[from + 1], float(row % rowsEach) / float(rowsEach));
  }
}

void M_TerrainStitch::StitchToRightNotSameResolution(HeightGrid& big, const HeightGrid& small) {
  Stitch(big, big.columns - 1, GetLeftHeights(small));
}
void M_TerrainStitch::StitchToLeftNotSameResolution(HeightGrid& big, const HeightGrid& small) {
  Stitch(big, 0, GetRightHeights(small));
}

M_TerrainPosRotate::M_TerrainPosRotate(int total) : InputArray(RotateArray(CreateInputArray(total))) {
  Log::Info("共 = {}", total);
}

std::vector<int> M_TerrainPosRotate::GetRotResult() const {
  std::vector<int> all;
  for (auto& row : InputArray) all.insert(all.end(), row.begin(), row.end());
  return all;
}

// The side is rounded down, so 10 tiles give the same square as 9; a negative total gives an empty
// one.
M_TerrainPosRotate::Grid M_TerrainPosRotate::CreateInputArray(int total) {
  const auto side = size_t(std::sqrt(double(std::max(total, 0))));
  Grid grid(side, std::vector<int>(side));
  for (size_t i = 0; i < side * side; ++i) grid[i / side][i % side] = int(i);
  return grid;
}

// Reversing the rows of the transpose turns to the right: the rows 012, 345, 678 become 036, 147,
// 258 and then 630, 741, 852.
M_TerrainPosRotate::Grid M_TerrainPosRotate::RotateArray(const Grid& grid) {
  Grid turned = MatrixTranspose(grid);
  for (auto& row : turned) std::reverse(row.begin(), row.end());
  return turned;
}

M_TerrainPosRotate::Grid M_TerrainPosRotate::MatrixTranspose(const Grid& grid) {
  Grid other(grid.empty() ? 0 : grid[0].size(), std::vector<int>(grid.size()));
  for (size_t row = 0; row < grid.size(); ++row)
    for (size_t column = 0; column < grid[row].size(); ++column) other[column][row] = grid[row][column];
  return other;
}

}  // namespace vorlix
