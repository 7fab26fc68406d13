// Several routes in one world: where each one's road lies in it, and what's joined.
#pragma once
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "sport/roads/TerrainScenes.h"

namespace vorlix {

/// A list of tiles like any other, and where the route's road lies among them.
struct MergeRouteAsset : TerrainSceneStorage {
  std::string SceneName;
  std::vector<std::string> MergeGos;  // the groups of things that were joined
  float OffsetX = 0, OffsetY = 0, OffsetZ = 0, Angle = 0;
  static void Describe(Description<MergeRouteAsset>&);
};

struct C_MergeRouteAsset {
  /// From "RouteEditorAssets/Script/MergeTool/UserData/<name>.asset" in the route's folder; null where there's none.
  static std::shared_ptr<MergeRouteAsset> LoadAsset(const std::string& routeName);
};

/// The place for joining networks of roads. Each route keeps its own until then.
struct C_MergeRoadNetwork {};

struct M_GetMergeOB {
  static std::vector<std::string> GetMergeOBName(std::string_view routeName);
  static std::vector<std::string> GetMergeOB_old_street();
  static std::vector<std::string> GetMergeOB_river_east();
  static std::vector<std::string> GetMergeOB_park_hill();
  static std::vector<std::string> GetMergeOB_mt_ridge();
  static std::vector<std::string> GetMergeOB_OtherRoad();
};

}  // namespace vorlix
