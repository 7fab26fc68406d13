// The outline of a route as the mini-map draws it: few points, cut into blocks of which only the near ones are shown.
#pragma once
#include <optional>
#include <vector>

#include "engine/base/values/Maths.h"

namespace vorlix {

class ErSmoothRoad;

/// The runs of the outline that lie in one piece of the map. x is east, y is north.
struct MapBlockInfo {
  float MinX = 0, MaxX = 0, MinY = 0, MaxY = 0;
  std::vector<std::vector<Vec2>> blockSections;

  Vec2 GetCenter() const { return {(MinX + MaxX) / 2, (MinY + MaxY) / 2}; }
  bool IsInRange(float x, float y) const { return MinX < x && x <= MaxX && MinY < y && y <= MaxY; }
};

struct MapInfo {
  std::vector<Vec2> AllPoints;
  float MinX = 999999, MaxX = -999999, MinY = 999999, MaxY = -999999;
  float Width = 0, Height = 0;
  int Column = 0, Row = 0;
  std::vector<std::optional<MapBlockInfo>> Blocks;  // column by column; none where no road passes

  MapInfo() = default;
  /// With so many points of the road at most, before the straight ones go.
  MapInfo(const ErSmoothRoad& road, int sampleCount, bool isLoop, float blockWidth, float blockHeight);
  MapInfo(const std::vector<Vec2>& road, int sampleCount, bool isLoop, float blockWidth, float blockHeight);
  const MapBlockInfo* GetBlock(int column, int row) const;

 private:
  void Thin(const std::vector<Vec2>& points);
  void CategorizePoints(float blockWidth, float blockHeight, bool isLoop);
};

}  // namespace vorlix
