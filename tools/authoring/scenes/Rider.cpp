#include "app/ui/DevelopmentScene.h"
#include "tools/authoring/route/MoveRoderProcess.h"
#include "tools/authoring/scenes/AuthorTool.h"
#include "tools/authoring/scenes/PackedContent.h"

namespace vorlix {

static void Open(const std::string& wish) {
  const std::string route = wish.empty() ? "route_lagoon" : wish;
  PackedContent::WorkOn(route);
  MoveRoderProcess::Begin(route, [](MoveRoderProcess& rider) { rider.Speed = 30, rider.IsShowMale = true; });
  Object::Make("Aside").Add<PagesAside>();
}
static const AuthorTool tool("rider", "rides along a route at an even speed; keys 1 to 9 are cameras", &Open);

}  // namespace vorlix
