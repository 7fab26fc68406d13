#include "app/ui/DevelopmentScene.h"
#include "engine/scene/World.h"
#include "tools/authoring/AuthorTool.h"
#include "tools/authoring/route/RouteMaker.h"

namespace vorlix {

static void Open(const std::string& routeOrFile) {
  DevelopmentScene::Open("RouteMaker");
  World::FindFirst<RouteMaker>()->TryToOpen(routeOrFile);
}
static const AuthorTool tool("route", "makes a route from markers on a map, or opens one or a map's .geojson", &Open);

}  // namespace vorlix
