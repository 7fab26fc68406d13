// The people of a route: those beside the road, a tile at a time, and groups of riders.
#pragma once
#include "engine/reflect/Description.h"

namespace vorlix {

/// Somebody who stands and watches.
struct AudiencePopulationStruct {
  std::vector<std::string> animNames;  // what he may do
  Vec3 Pos{0};                         // within the tile
  Quat Rot{1, 0, 0, 0};
  Vec3 Scale{1};
  std::string PrefabName;  // "Man_" or "Girl_" and what's worn: summer, everyday or warm
  std::string TagName;     // "Class0" to "Class2", as for things
  static void Describe(Description<AudiencePopulationStruct>&);
};

/// Somebody who goes to and fro on his own way.
struct WalkPopulationStruct {
  std::vector<std::string> animNames;
  Vec3 Pos{0}, Scale{1};
  std::string PrefabName;
  float MoveSpeed = 0;  // km/h
  bool IsReversedPath = false, IsStayOnGround = false;
  bool IsAutoMove = true;       // else he watches until an event of the road sends him off
  std::vector<Vec3> Waypoints;  // within the tile
  static void Describe(Description<WalkPopulationStruct>&);
};

/// Riders who go round a loop together, whoever else is on the road.
struct MovieGroup {
  int StartIndex = 0;  // road point
  int RiderCount = 0;
  float Speed = 0;        // km/h
  std::string RiderBase;  // a figure in the scene that they're copies of; without one they're dressed as a team
  static void Describe(Description<MovieGroup>&);
};

/// Those of a route, as "RiderGroups_" and its id.
struct MovieGroups {
  std::vector<MovieGroup> m_Groups;
  static void Describe(Description<MovieGroups>&);
};

}  // namespace vorlix
