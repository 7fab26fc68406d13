#include "app/hud/road/MapInfo.h"

#include <algorithm>
#include <cmath>

#include "engine/base/values/Numbers.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {
namespace {

std::vector<Vec2> PointsOf(const ErSmoothRoad& road) {
  std::vector<Vec2> points;
  for (int i = 0; i < road.AllPointCount(); ++i) {
    const Vec3 point = road.GetPoint(i);
    points.emplace_back(point.x, point.z);
  }
  return points;
}

std::vector<Vec2> Sample(const std::vector<Vec2>& road, int sampleCount, bool isLoop) {
  const int all = int(road.size()), closing = isLoop ? 2 : 0, wanted = std::min(all, sampleCount);
  const int length = wanted + closing;
  std::vector<Vec2> points;
  for (int i = 0; i < wanted; ++i) {
    int k = sampleCount < all ? int(std::ceil(float(all) / float(length) * float(i))) : i;
    if (k >= all) k = all - 1 - closing;
    points.push_back(road[size_t(std::max(k, 0))]);
  }
  // The outline of a loop goes on to its second point.
  for (int i = 0; i < closing && !points.empty(); ++i) points.push_back(points[size_t(std::min(i, wanted - 1))]);
  return points;
}

Vec2 Direction(Vec2 from, Vec2 to) {
  const float length = glm::length(to - from);
  return length > 1e-5f ? (to - from) / length : Vec2(0, 0);
}

/// How many points in a row a bend of this kind can do without, and by how much straighter than its surroundings a
/// point has to be for that.
struct Tolerance {
  float below;
  int budget;
  float margin;
};
constexpr Tolerance Tolerances[] = {
    {0.8f, 0, 0.01f}, {0.99f, 1, 0.05f}, {0.995f, 5, 0.01f}, {0.999f, 10, 0.001f}, {2, 10, -1e-6f}};

}  // namespace

MapInfo::MapInfo(const ErSmoothRoad& road, int sampleCount, bool isLoop, float blockWidth, float blockHeight)
    : MapInfo(PointsOf(road), sampleCount, isLoop, blockWidth, blockHeight) {}

MapInfo::MapInfo(const std::vector<Vec2>& road, int sampleCount, bool isLoop, float blockWidth, float blockHeight) {
  Thin(Sample(road, sampleCount, isLoop));
  if (AllPoints.empty()) {
    MinX = MaxX = MinY = MaxY = 0;
    return;
  }
  Width = std::abs(MaxX - MinX), Height = std::abs(MaxY - MinY);
  CategorizePoints(blockWidth, blockHeight, isLoop);
}

void MapInfo::Thin(const std::vector<Vec2>& points) {
  const int count = int(points.size());
  int skipped = 0, budget = 0;
  auto isDropped = [&](int i) {
    if (i < 2 || i >= count - 2) return false;
    auto way = [&](int to) { return Direction(points[size_t(to - 1)], points[size_t(to)]); };
    const Vec2 d1 = way(i - 1), d2 = way(i), d3 = way(i + 1), d4 = way(i + 2);
    const float here = glm::dot(d2, d3), around = (glm::dot(d1, d2) + here + glm::dot(d3, d4)) / 3;
    float margin = 0;
    for (auto& tolerance : Tolerances)
      if (around < tolerance.below) {
        budget = tolerance.budget, margin = tolerance.margin;
        break;
      }
    return skipped < budget && here >= around + margin;
  };
  for (int i = 0; i < count; ++i) {
    if (isDropped(i)) {
      ++skipped;
      continue;
    }
    skipped = 0;
    const Vec2 point = points[size_t(i)];
    AllPoints.push_back(point);
    auto tenth = [](float value, double margin) { return float(RoundHalfEven(10.0 * double(value)) / 10 + margin); };
    if (point.x < MinX) MinX = tenth(point.x, -0.1);
    if (point.x > MaxX) MaxX = tenth(point.x, 0.1);
    if (point.y < MinY) MinY = tenth(point.y, -0.1);
    if (point.y > MaxY) MaxY = tenth(point.y, 0.1);
  }
}

void MapInfo::CategorizePoints(float blockWidth, float blockHeight, bool isLoop) {
  Column = int(std::ceil(Width / blockWidth)), Row = int(std::ceil(Height / blockHeight));
  const int count = int(AllPoints.size());
  for (int column = 0; column < Column; ++column)
    for (int row = 0; row < Row; ++row) {
      MapBlockInfo block{MinX + float(column) * blockWidth, MinX + float(column + 1) * blockWidth,
                         MinY + float(row) * blockHeight, MinY + float(row + 1) * blockHeight};
      std::vector<Vec2> section;
      for (int i = 0; i < count; ++i) {
        const Vec2 point = AllPoints[size_t(i)];
        if (block.IsInRange(point.x, point.y)) {
          section.push_back(point);
        } else if (!section.empty()) {
          // Two more points, so that neighbouring blocks join.
          for (int next : {i, i + 1})
            if (next < count)
              section.push_back(AllPoints[size_t(next)]);
            else if (isLoop)
              section.push_back(AllPoints[size_t(next - count)]);
          block.blockSections.push_back(std::move(section));
          section.clear();
        }
      }
      if (!section.empty()) block.blockSections.push_back(std::move(section));
      Blocks.push_back(block.blockSections.empty() ? std::nullopt : std::optional(std::move(block)));
    }
}

const MapBlockInfo* MapInfo::GetBlock(int column, int row) const {
  if (column < 0 || row < 0 || column >= Column || row >= Row) return nullptr;
  auto& block = Blocks[size_t(column * Row + row)];
  return block ? &*block : nullptr;
}

}  // namespace vorlix
