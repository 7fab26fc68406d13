// The heights of a terrain tile, for whatever has to stand on the ground.
//
// A .heights file holds, little-endian: "VHGT", columns and rows (32 bits each), then as floats the west and south
// edge, the spacing in metres, and the heights row by row from the south, each from the west.
#pragma once
#include "engine/base/values/Bytes.h"
#include "engine/base/values/Maths.h"

namespace vorlix {

struct HeightGrid {
  int columns = 0, rows = 0;
  float west = 0, south = 0, spacing = 1;  // metres of the whole route
  std::vector<float> heights;

  float& At(int column, int row) { return heights[size_t(row * columns + column)]; }
  float At(int column, int row) const { return heights[size_t(row * columns + column)]; }
  bool Holds(float x, float z) const;
  /// Between its points; at the nearest edge outside.
  float HeightAt(float x, float z) const;

  Bytes Write() const;
  /// Raises std::runtime_error for a broken file.
  static HeightGrid Read(ByteView file);
};

}  // namespace vorlix
