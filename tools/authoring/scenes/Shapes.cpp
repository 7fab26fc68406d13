#include "app/world/scenery/Shapes.h"

#include "app/ui/DevelopmentScene.h"
#include "app/world/scenery/RouteTour.h"
#include "engine/base/values/Text.h"
#include "engine/scene/World.h"
#include "tools/authoring/AuthorTool.h"
#include "tools/authoring/PackedContent.h"
#include "tools/authoring/route/SceneTest.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {

/// Each land has one of them.
static std::string FindTree(const std::string& route) {
  const auto growing = Split(ReadFile(PackedContent::Folder / "work/routes" / route / "models").value_or(""), " ");
  for (const char* name : {"oak", "palm", "pine_tall", "birch", "cypress", "bush"})
    if (std::ranges::count(growing, name)) return name;
  throw std::runtime_error("no tree grows on " + route);
}

/// A tree on the road, with the land around it.
static void Open(const std::string& wish) {
  constexpr float Ahead = 14, LeftOutFrom = 100;  // metres
  const std::string route = wish.empty() ? "route_orchard" : wish;
  PackedContent::WorkOn(route);
  RouteTour::Begin(route);
  RouteTour::GoTo(0.3f);
  auto& rider = World::FindFirst<RouteTour>()->GetObject();
  Object& tree = Object::Make(FindTree(route));
  tree.SetWorldPosition(rider.GetWorldPosition() + rider.GetForward() * Ahead);
  const auto shape = SceneryShapes::Find(tree.GetName());
  auto& model = tree.Add<Model>();
  model.Body = shape->Versions[0], model.Materials = shape->Materials;
  M_LODGroupProcess process;
  process.SetPrefab(&tree, LeftOutFrom);

  DevelopmentScene::Open("SceneTest");
  auto& panel = *World::FindFirst<LODExampleClass>();
  panel._GO = tree, panel.group = process.Group;
}
static const AuthorTool tool("shapes", "shows a shape's coarser versions, and saves it for other programs", &Open);

}  // namespace vorlix
