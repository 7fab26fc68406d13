#include "engine/scene/World.h"
#include "tools/authoring/AuthorTool.h"
#include "tools/authoring/film/VideoEditor.h"
#include "tools/authoring/scenes/FilmedRoadScene.h"

namespace vorlix {

static void Open(const std::string& route) {
  auto& rider = OpenFilmedRoad(route, "VideoEditor");
  World::Find("VideoEditor")->Get<VideoEditor>()->Begin(rider);
}
static const AuthorTool tool("film", "ties a film to its road", &Open);

}  // namespace vorlix
