// Land from files: raw height maps, as image and map programs write them.
//
// A raw file is a square of unsigned 16-bit numbers, little-endian and without a header, row by row from the south,
// each from the west. 0 is the lowest height that the land can have, 65535 the highest.
#pragma once
#include <filesystem>

#include "sport/roads/HeightGrid.h"

namespace vorlix {

struct HeightRange {
  float lowest = 0, highest = 600;  // metres
};

/// Tiles are grids as wide as high.
struct M_TerainHeightMapIO {
  struct Map {
    int side = 0;
    std::vector<float> heights;  // 0 to 1
  };
  /// The largest square that a file holds. Raises std::runtime_error for one that can't be read or holds nothing.
  static Map ImportRaw(const std::filesystem::path& file);
  /// A file for a square of land around a place, as wide as `side` metres.
  static HeightGrid ImportLand(const std::filesystem::path& file, float side, HeightRange range);
  /// From "Heightmaps/<name>_heightmaps.raw" in the route's folder. It may be smaller than the tile, then the rest
  /// stays.
  static void ImportRawToTerrain(const std::string& name, HeightGrid& terrain, HeightRange range);
  /// Takes a file that has a height for each point of the tile; a shorter one raises an error and changes nothing.
  static void LoadTerrain(const std::filesystem::path& file, HeightGrid& terrain, HeightRange range);
  static void ImportEmptyRaw(HeightGrid& terrain, HeightRange range);
  /// As 32-bit floats.
  static Bytes ToByteArray(std::span<const float> heights);
};

/// Joins the edge of a large tile to that of a neighbour with fewer points. The last row keeps its height.
struct M_TerrainStitch {
  static std::vector<float> GetAllHeights(const HeightGrid& terrain) { return terrain.heights; }
  static std::vector<float> GetLeftHeights(const HeightGrid& terrain) { return Column(terrain, 0); }
  static std::vector<float> GetRightHeights(const HeightGrid& terrain) { return Column(terrain, terrain.columns - 1); }
  static std::vector<float> GetButtomHeights(const HeightGrid& terrain) { return Row(terrain, 0); }
  static std::vector<float> GetTOPHeights(const HeightGrid& terrain) { return Row(terrain, terrain.rows - 1); }
  static void StitchToRightNotSameResolution(HeightGrid& big, const HeightGrid& small);
  static void StitchToLeftNotSameResolution(HeightGrid& big, const HeightGrid& small);

 private:
  static std::vector<float> Column(const HeightGrid& terrain, int column);
  static std::vector<float> Row(const HeightGrid& terrain, int row);
  static void Stitch(HeightGrid& big, int column, const std::vector<float>& edge);
};

/// The numbers of tiles in a square of them once it's turned a quarter to the right.
class M_TerrainPosRotate {
 public:
  using Grid = std::vector<std::vector<int>>;
  explicit M_TerrainPosRotate(int total);
  std::vector<int> GetRotResult() const;

  static Grid CreateInputArray(int total);
  static Grid RotateArray(const Grid& grid);
  static void RotateArray2(Grid& grid) { grid = RotateArray(grid); }  // in place
  static Grid MatrixTranspose(const Grid& grid);

 private:
  Grid InputArray;
};

}  // namespace vorlix
