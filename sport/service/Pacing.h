// The pacing that the service suggests for a route. Each list has a value for every partition of it.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"

namespace vorlix {

/// The rider's strength over three durations, which recommendations are made from.
struct RiderCategoryRequest {
  int Cate6s = 0;
  int Cate30s = 0;
  int Cate4m = 0;
  static void Describe(Description<RiderCategoryRequest>& type);
};

/// Asks to divide a route into stretches of one road type.
struct RouteTypeRequest {
  NullableText ID;
  Bytes Rawdata;  // the route's points
  int Start = 0;
  int End = 0;
  static void Describe(Description<RouteTypeRequest>& type);
};

/// One stretch of one road type.
struct RoadTypeSegment {
  int Point = 0;
  float Distance = 0;  // from the start
  float Spacing = 0;   // to the next point
  float Ele = 0;
  NullableText Type;
  static void Describe(Description<RoadTypeSegment>& type);
};

/// The answer of the service that finds them.
struct RoadPartitionRsp {
  int Code = 0;
  std::vector<RoadTypeSegment> Segments;
  static void Describe(Description<RoadPartitionRsp>& type);
};

/// What the AI trainer is asked for a route.
struct AiTrainerRequest {
  NullableText RiderGender;
  float RiderWeight = 0;  // kg
  NullableText RouteName;
  float TargetTime = 0;
  float BikeWeight = 0;  // kg
  float Wind = 0;
  float Temp = 0;
  static void Describe(Description<AiTrainerRequest>& type);
};

/// The AI trainer's pacing, one value per route partition in each list.
struct AiTrainerSuggest {
  std::vector<float> Times;
  std::vector<float> Speeds;
  std::vector<float> Powers;
  std::vector<float> Grades;
  std::vector<float> Eles;
  static void Describe(Description<AiTrainerSuggest>& type);
};

/// Asks for another pacing during the ride.
struct AdjustTrainerRequest {
  NullableText RiderGender;
  float RiderWeight = 0;  // kg
  NullableText RouteName;
  float TargetTime = 0;
  float BikeWeight = 0;  // kg
  float Wind = 0;
  float Temp = 0;
  std::vector<float> Times;
  std::vector<float> Speeds;
  std::vector<float> Powers;
  std::vector<float> Grades;
  std::vector<float> Eles;
  float GameTime = 0;
  int Segm = 0;
  static void Describe(Description<AdjustTrainerRequest>& type);
};

/// The adjusted pacing.
struct AiTrainerAdjust {
  std::vector<float> Times;
  std::vector<float> Speeds;
  std::vector<float> Powers;
  static void Describe(Description<AiTrainerAdjust>& type);
};

}  // namespace vorlix
