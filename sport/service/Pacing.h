// The pacing that the service suggests for a route. Each list has a value for every partition of it.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"

namespace vorlix {

/// What the AI trainer is asked for a route.
struct AiTrainerRequest {
  NullableText RiderGender;
  float RiderWeight = 0;  // rider weight (kg)
  NullableText RouteName;
  float TargetTime = 0;
  float BikeWeight = 0;  // bike weight (kg)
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
  float RiderWeight = 0;  // rider weight (kg)
  NullableText RouteName;
  float TargetTime = 0;
  float BikeWeight = 0;  // bike weight (kg)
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
