/*
 * Answers heights from a regular grid and stores the grid as bytes. HeightAt turns metres into
 * grid units, finds the cell and blends its four corners. Write and Read must keep the same order
 * of fields.
 */
#include "sport/roads/HeightGrid.h"

namespace vorlix {

bool HeightGrid::Holds(float x, float z) const {
  return x >= west && z >= south && x <= west + float(columns - 1) * spacing && z <= south + float(rows - 1) * spacing;
}

float HeightGrid::HeightAt(float x, float z) const {
  float u = std::clamp((x - west) / spacing, 0.f, float(columns - 1));
  float v = std::clamp((z - south) / spacing, 0.f, float(rows - 1));
  // On the east or north edge the cell would have no neighbour, so the last full cell serves: with
  // 3 columns, u = 2 gives column 1 and a remainder of 1. This needs at least two columns and two
  // rows.
  int column = std::min(int(u), columns - 2), row = std::min(int(v), rows - 2);
  u -= float(column), v -= float(row);
  float low = glm::mix(At(column, row), At(column + 1, row), u);
  return glm::mix(low, glm::mix(At(column, row + 1), At(column + 1, row + 1), u), v);
}

Bytes HeightGrid::Write() const {
  ByteWriter file;
  file.PutBytes(AsBytes("VHGT"));
  file.Put(uint32_t(columns)), file.Put(uint32_t(rows));
  file.Put(west), file.Put(south), file.Put(spacing);
  for (float height : heights) file.Put(height);
  return std::move(file.data);
}

HeightGrid HeightGrid::Read(ByteView data) {
  ByteReader file{data};
  if (AsText(file.Take(4)) != "VHGT") throw std::runtime_error("this is no height grid");
  HeightGrid grid;
  auto columns = file.Get<uint32_t>(), rows = file.Get<uint32_t>();
  grid.west = file.Get<float>(), grid.south = file.Get<float>(), grid.spacing = file.Get<float>();
  // Written as !(spacing > 0) so that NaN is refused too. The limit of 10000 also keeps the index
  // in At within an int.
  if (columns < 2 || rows < 2 || columns > 10000 || rows > 10000 || !(grid.spacing > 0) ||
      file.Left() != size_t(columns) * rows * sizeof(float))
    throw std::runtime_error("a height grid has the wrong size");
  grid.columns = int(columns), grid.rows = int(rows);
  for (size_t i = 0; i < size_t(columns) * rows; ++i) grid.heights.push_back(file.Get<float>());
  return grid;
}

}  // namespace vorlix
