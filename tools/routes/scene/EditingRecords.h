// What road builders note down while they work: on points of a map, on junctions, and on things that stand in a scene.
#pragma once
#include <limits>

#include "engine/scene/Object.h"
#include "tools/routes/roads/RoadNetwork.h"

namespace vorlix {

/// On a thing that was placed: the road point that it's nearest to.
struct C_GOValueClass : Component {
  int NearBlackPoint = 0;
  static void Describe(Description<C_GOValueClass>& type) { type.Offers<&C_GOValueClass::NearBlackPoint>(); }
};

/// On a stand-in for a tile: things that are put on it go to the tile itself.
struct ChoiseTerrainToMove : Component {
  Ref<Object> ChoiseTerrain;
  static void Describe(Description<ChoiseTerrainToMove>& type) { type.Offers<&ChoiseTerrainToMove::ChoiseTerrain>(); }
};

struct C_Point_Editor : Component {
  float Distance = 0;  // from point 0
  static void Describe(Description<C_Point_Editor>& type) { type.Offers<&C_Point_Editor::Distance>(); }
};

/// How the roads of a junction are joined.
struct C_Connect_P_Editor : Component {
  bool ShowPlayerPath = false;
  int TotalCount = 5;
  float Length1 = 2.85f, Length2 = 2.85f, Percent = 1;
  const RoadNetwork::Road* eZRoad = nullptr;
  std::vector<Ref<Object>> ConnectGOs, BaZGOs;
  std::vector<Vec3> InCenter, InRight, InLeft;
  static void Describe(Description<C_Connect_P_Editor>& type) {
    using T = C_Connect_P_Editor;
    type.Offers<&T::ShowPlayerPath, &T::TotalCount, &T::Length1, &T::Length2, &T::Percent>();
  }
};

struct PathInfosectionData {
  std::string ID;
  float ELE = 0, DIS = 0;  // height, and how far along
};

struct C_PathInfoData {};  // nothing more is noted of a way as a whole

/// How much a scene has to draw, from place to place.
struct PerformanceCheckProcess : Component {
  using Whole = std::numeric_limits<int>;
  using Large = std::numeric_limits<int64_t>;
  int MaxBatches = Whole::min(), MinBatches = Whole::max(), AvgBatches = 0, TotalBatches = 0;
  int MaxBatcheIndex = 0, MinBatcheIndex = 0;
  float TotalCheckCount = 0, Count_0_300 = 0, Count_300_600 = 0, Count_600_900 = 0, Count_900_2000 = 0;
  int64_t MaxTris = Large::min(), MinTris = Large::max(), AvgTris = 0, TotalTris = 0;
  int64_t MaxTrisIndex = 0, MinTrisIndex = 0, TotalTrisCheckCount = 0;
  // The author's own counter notes them.
  void Check(int) {}
  void CheckBatches(int) {}
  void CheckTris(int) {}
  static void Describe(Description<PerformanceCheckProcess>&) {}
};

/// Marks that scenes carry for their author alone.
struct M_CloseTool : Component {
  static void Describe(Description<M_CloseTool>&) {}
};
struct M_OpenMoveTool : Component {
  static void Describe(Description<M_OpenMoveTool>&) {}
};
struct M_CreateBuildiinds : Component {
  static void Describe(Description<M_CreateBuildiinds>&) {}
};
struct EasyRoadConectingEditor : Component {
  static void Describe(Description<EasyRoadConectingEditor>&) {}
};
struct MainEditor_Strava : Component {
  static void Describe(Description<MainEditor_Strava>&) {}
};

/// Trees that were made into objects of their own.
struct C_TerrainTreeToPrefab {
  Ref<Object> TreeGroup;
  // Tiles keep their trees: `M_RouteBase` tells where they stand, and removes them.
  void BuildAllTerrainTrees(const std::string& /*tile*/) {}
  void RemoveAllTerrainTrees(const std::string& /*tile*/) {}
  void BuildPrefab(Object*) {}
  void BuidRealTrees(const std::string& /*tile*/, const std::string& /*tree*/) {}
};

struct C_Connecting {
  /// A junction called "Connect" at the origin, in the network that's being worked on.
  static void CreatOneConnect();
};

}  // namespace vorlix
