#include "tools/routes/roads/MergeRoutes.h"

#include "engine/base/Files.h"
#include "engine/reflect/Json.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {

void MergeRouteAsset::Describe(Description<MergeRouteAsset>& type) {
  using T = MergeRouteAsset;
  type.Field("SceneName", &T::SceneName)
      .Field("MergeGos", &T::MergeGos)
      .Field("TerrainScenes", &T::Scenes)
      .Field("OffsetX", &T::OffsetX)
      .Field("OffsetY", &T::OffsetY)
      .Field("OffsetZ", &T::OffsetZ)
      .Field("Angle", &T::Angle);
}

std::shared_ptr<MergeRouteAsset> C_MergeRouteAsset::LoadAsset(const std::string& routeName) {
  if (!IsPlainName(routeName)) return nullptr;
  const auto text = ReadFile(M_RouteBase::Folder / "RouteEditorAssets" / "Script" / "MergeTool" / "UserData" /
                             (routeName + ".asset"));
  return text ? std::make_shared<MergeRouteAsset>(FromJson<MergeRouteAsset>(*text)) : nullptr;
}

std::optional<std::array<float, 4>> M_RouteBase::GetRoadOffsetAndAngle(std::string_view name) {
  const size_t first = name.find('_');
  std::string route(first == name.npos ? "" : name.substr(first + 1));
  if (route.find("TWN_") == route.npos) route = "TWN_" + route;
  const auto world = C_MergeRouteAsset::LoadAsset(route);
  if (!world) return std::nullopt;
  return std::array{world->OffsetX, world->OffsetY, world->OffsetZ, world->Angle};
}

std::vector<std::string> M_GetMergeOB::GetMergeOBName(std::string_view routeName) {
  if (routeName == "route_old_street") return GetMergeOB_old_street();
  if (routeName == "route_river_east") return GetMergeOB_river_east();
  if (routeName == "route_park_hill") return GetMergeOB_park_hill();
  return routeName == "route_mt_ridge" ? GetMergeOB_mt_ridge() : GetMergeOB_OtherRoad();
}

std::vector<std::string> M_GetMergeOB::GetMergeOB_old_street() {
  return {"Road Network",  "BuildingGroup",   "landmark_group", "roadside_group",
          "lantern_group", "spotLight_group", "low - Level",    "repeat_group"};
}
std::vector<std::string> M_GetMergeOB::GetMergeOB_river_east() {
  return {"Road Network", "BuildingGroup", "roadside_group", "repeat_group"};
}
std::vector<std::string> M_GetMergeOB::GetMergeOB_park_hill() {
  return {"Road Network", "BuildingGroup", "roadside_group", "Landmark_group", "repeat_group"};
}
std::vector<std::string> M_GetMergeOB::GetMergeOB_mt_ridge() {
  return {"Road Network",     "door_group",       "landmark_group",   "BuildingGroup",
          "landmark_Start",   "landmark_mt_arch", "landmark_mt_golf", "landmark_mt_publicInstitution",
          "landmark_mt_Park", "landmark_End",     "repeat_group"};
}
std::vector<std::string> M_GetMergeOB::GetMergeOB_OtherRoad() {
  return {"Road Network",   "roadside_group", "BuildingGroup",   "repeat_group",
          "landmark_group", "low - Level",    "Population_Group"};
}

}  // namespace vorlix
