#include "engine/scene/World.h"
#include "tools/authoring/AuthorTool.h"
#include "tools/authoring/film/VideoModelTool.h"
#include "tools/authoring/film/VideoSpatialPartitioning.h"
#include "tools/authoring/scenes/FilmedRoadScene.h"

namespace vorlix {

static void Open(const std::string& route) {
  auto& rider = OpenFilmedRoad(route, "VideoViewer");
  Object& page = *World::Find("VideoViewer");
  page.Get<VideoModelTool>()->Begin(rider);
  page.GetBelow<VideoCameraAdjust>()->Begin(rider);
  page.Add<VideoSpatialPartitioning>().testPlayerVector = rider.GetNowPosition();
}
static const AuthorTool tool("viewer", "shows a filmed road with its rider, and moves the camera", &Open);

}  // namespace vorlix
