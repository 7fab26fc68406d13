#include "app/ui/DevelopmentScene.h"
#include "tools/authoring/scenes/AuthorTool.h"

namespace vorlix {

static void Open(const std::string&) { DevelopmentScene::Open("RouteMaker"); }
static const AuthorTool tool("route", "makes a route from markers on a map", &Open);

}  // namespace vorlix
