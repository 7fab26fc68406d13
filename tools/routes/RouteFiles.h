// Writes all that the app and the service need of a route, as plain files for the packer to wrap:
//
//   routes.json               the service's route records, easiest route first; "RootPath" is "routes/<id>/"
//   texts.json                {"en-US": {"ROUTE_TITLE_LAGOON": …}, "zh-TW": {…}}: titles, subtitles, descriptions and,
//                             as lists, the names of segments
//   RoadSurfaceCrr.json       the config of that name
//   textures/                 RouteTex_<id>, img_routebg_<id>, img_eventbg_<id>, white_low_slopeLine_<id> (.png)
//   models/<name>.mesh        what placement lists name: template "prefab_<name>". Also "gate_start" and "gate_finish"
//                             for the templates "door_2_lane_<start or finish>_<kind>"
//   <id>/duz_<id>.json        the road: text "duz_<id>" in "info_duz_<id>_json"
//   <id>/TerrainScenes_<id>.json    the list of tiles, the settings asset of that name
//   <id>/RiderGroups_<id>.json      groups that ride round it, the settings asset of that name, if there are any
//   <id>/Terrain_<column>_<row>.json     one tile: {"Position": where its root stands, "Datas": what stands on it,
//                             "Populations" and "WalkPopulations": people who watch and who walk, all relative to the
//                             root; "Events": what happens at its road points}
//   <id>/Terrain_<column>_<row>.mesh     its ground and road (sport/roads/SceneMesh.h), relative to the root
//   <id>/Terrain_<column>_<row>.heights  its ground for whatever stands on it (sport/roads/HeightGrid.h)
//   <id>/backdrop.mesh        far land around the whole route, relative to its origin (see Backdrop.h); loaded once
//   <id>/groups/<id>_<kind>_group.xml    templates with a place for gates at each segment
//   <id>/models               the names of all that stands beside it
//   <id>/made                 what it was made from, and its branch: a route that hasn't changed isn't made again
//
// Materials in meshes: "ground" (uv in steps of 5 m, alpha is how much may be sown), "road" (u from 0 to 1 between its
// edges, v in metres, alpha tells the surface), "pavement", those of Models.h, and "water" (alpha lets the ground shine
// through).
#pragma once
#include "engine/reflect/Value.h"
#include "tools/routes/plan/RoadMaker.h"

namespace vorlix {

struct RouteFiles {
  std::filesystem::path content;  // content/routes
  std::filesystem::path out;
  int offset = 16;    // byte offset of the bundles that the packer makes
  std::string maker;  // changes with the program: then all is made anew

  /// Writes everything. Raises std::runtime_error with file and line for a plan that's wrong.
  void WriteAll() const;

  /// What the service tells of a route. `branch` changes with its files, so that the app knows of the new ones.
  static Value ServiceRecord(const RoutePlan& plan, const ErRoadInfo& road, const std::vector<SurfaceKind>& surfaces,
                             int index, int branch, int offset, bool isDefault);
};

}  // namespace vorlix
