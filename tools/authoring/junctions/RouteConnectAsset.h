// A network of roads to ride through: its roads, and the ways out of their junctions.
//
// content/settings/RouteConnectAsset has a file for each, and beside it one with the roads as they were drawn.
// Indices of points count a road there and back, so a junction of the way back lies in their upper half.
#pragma once
#include "engine/reflect/Description.h"
#include "tools/routes/roads/RoadNetwork.h"

namespace vorlix {

/// One way out of a junction. All that leave a road at the same point belong to one junction.
struct RouteConnectData {
  int TOEZP = 0;  // the road that it leads to; -1 is the one that it leaves
  int TargetIndex = 0, FromIndex = 0;
  int TargetDir = 0;          // 0 left, 1 ahead, else right
  bool IsDefault = false;     // for whoever doesn't choose in time
  bool IsChangeRoad = false;  // goes on along the road that it leaves
  std::vector<Vec3> TurnCubespos;
  static void Describe(Description<RouteConnectData>& type);
};

struct RouteRoadData {
  std::string DUZ;  // the road's name
  std::vector<RouteConnectData> ConnectDatas;
  std::vector<std::string> CanUsedMode{"FreeRide", "Comptition", "Event", "ERG"};
  double CenterLat = 0, CenterLng = 0;
  Vec3 Center{0};
  bool CanPushStrava = false;
  static void Describe(Description<RouteRoadData>& type);
};

struct RouteConnectAsset {
  std::vector<RouteRoadData> Datas;
  int StartRoadIndex = 0;
  float TotalDistance = 0;  // metres
  static void Describe(Description<RouteConnectAsset>& type);

  RoadNetwork Roads;
  /// As rides read a road. Raises std::runtime_error for one that isn't among the roads.
  std::string GetText(const std::string& road) const;
};

}  // namespace vorlix
