// The road of a route as it's stored: a point every few metres and what the route is like.
#pragma once
#include "engine/reflect/Description.h"

namespace vorlix {

/// Metres around the route's origin. All lie at the height of the road.
struct ErRoadPoint {
  DVec3 Center{0}, Right{0}, Left{0};  // of the road
  DVec3 GradeLine{0};                  // where the coloured line runs
  int Positions = 0;                   // how many of the four the file gave
};
template <>
struct Codec<ErRoadPoint> {
  static void Read(Reader& from, ErRoadPoint& point);
  static void Write(Writer& to, const ErRoadPoint& point);
};

struct ErRoadSegment {
  int Point = 0;
  float FromStartPointDistance = 0, ToNextPointDistance = 0, Elevation = 0;
  bool IsEntryPoint = false;
  static void Describe(Description<ErRoadSegment>&);
};

/// A surface from one point to another, both included.
struct ErRoadCrr {
  int Type = 0, Start = 0, End = 0;
  static void Describe(Description<ErRoadCrr>&);
};

struct ErRoadType {
  int Point = 0;
  std::string Type;
  static void Describe(Description<ErRoadType>&);
};

struct ErRoadSubProperties {
  std::string Name, Kind, Type;
  double CenterLat = 0, CenterLong = 0;
  float Distance = 0, AvgGrade = 0, ElevationGain = 0, MinElevation = 0, MaxElevation = 0, DifficultyIndex = 0;
  std::string Difficulty, Level;
  float AvgPositiveGrade = 0, ClimbDistance = 0;
  std::string SkyFilter, WaterFilter;
  std::map<std::string, float> GradeDistribution;
  int WarmupDurationBasic = 0, WarmupDurationRecommend = 0;
  bool IsLoop = false;
  float RideAnchor = 0, RunAnchor = 0;
  std::vector<std::vector<float>> Anchor;  // [world, film][cycling, running], -1 left edge to 1 right edge
  std::optional<std::vector<ErRoadSegment>> Segments;
  std::vector<ErRoadCrr> RoadSurface;
  std::vector<ErRoadType> RoadTypeSegments;
  static void Describe(Description<ErRoadSubProperties>&);
};

struct ErRoadMainProperties {
  std::string Type;
  std::map<std::string, std::string> Geometry;
  ErRoadSubProperties SubProperties;
  static void Describe(Description<ErRoadMainProperties>&);
};

struct ErRoadInfo {
  std::vector<ErRoadPoint> Datas;
  ErRoadMainProperties MainProperties;

  /// Reads and checks a road once, for all who share it. Raises std::runtime_error for one that can't be ridden.
  static std::shared_ptr<const ErRoadInfo> Parse(std::string_view json);
  static void Describe(Description<ErRoadInfo>&);
};

}  // namespace vorlix
