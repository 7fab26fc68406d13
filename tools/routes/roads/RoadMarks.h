// What's known of a road's markers: where they are on earth, how far along, how steep the way there is.
#pragma once
#include <string>
#include <vector>

#include "engine/scene/Object.h"

namespace vorlix {

struct EasyRoadMarkClass {
  int SegmentPointIndex = -1, SegmentRoadIndex = -1;  // in the file that it was read from, where a segment begins
  Vec3 WorldPosition{0}, INITWorldPosition{0}, WorldRotation{0};
  Ref<Object> GO;            // what stands for it in a scene
  std::string Type;          // "Main" for one of a route that was read from a file
  std::string EasyroadType;  // of its road
  std::string ID;            // its road and its place there: "MainRoad_0_12"
  std::string Distance;      // "12.50": metres from the one before, seen from above
  float TotalDistance = 0, ELE = 0;
  double Lat = 0, Lng = 0;
  float Grade = 0;  // percent, from the one before
  std::string StreetName;
  bool CanLerp = false;  // whether it may be moved along its road, and how far it was
  float LerpValue = 0;
  int GaiaRoadIndex = 0, EasyRoadPointIndex = 0;  // the piece of the main road, and the place there
};
using RoadMarks = std::vector<EasyRoadMarkClass>;

}  // namespace vorlix
