#include "app/world/scenery/Shapes.h"

#include "app/ui/DevelopmentScene.h"
#include "app/world/scenery/RouteTour.h"
#include "engine/scene/World.h"
#include "tools/authoring/route/SceneTest.h"
#include "tools/authoring/scenes/AuthorTool.h"
#include "tools/authoring/scenes/PackedContent.h"
#include "tools/routes/M_RouteBase.h"

namespace vorlix {

/// A tree on the road, with the land around it.
static void Open(const std::string& wish) {
  constexpr float Ahead = 14, LeftOutFrom = 100;  // metres
  const std::string route = wish.empty() ? "route_orchard" : wish;
  PackedContent::WorkOn(route);
  RouteTour::Begin(route);
  RouteTour::GoTo(0.3f);
  auto& rider = World::FindFirst<RouteTour>()->GetObject();
  Object& tree = Object::Make("oak");
  tree.SetWorldPosition(rider.GetWorldPosition() + rider.GetForward() * Ahead);
  const auto shape = SceneryShapes::Find("oak");
  if (!shape) throw std::runtime_error("no oak grows on " + route);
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
