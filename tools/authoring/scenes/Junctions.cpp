#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/ui/DevelopmentScene.h"
#include "app/world/development/Meadow.h"
#include "app/world/ground/WorldLook.h"
#include "app/world/sky/WorldTime.h"
#include "engine/scene/World.h"
#include "tools/authoring/AuthorTool.h"
#include "tools/authoring/PackedContent.h"
#include "tools/authoring/junctions/NavigationPanels.h"
#include "tools/authoring/route/RoadStrip.h"
#include "tools/routes/shapes/Models.h"

namespace vorlix {

/// Along a road, a tree on each side in turn.
static void PlantAvenue(const RoadNetwork::Road& road, const std::vector<RoadNetwork::Road>& all) {
  constexpr size_t Apart = 6;  // points
  constexpr double Aside = 9, Free = 8;
  static const MeshPtr tree = ToMesh(ModelOf("oak").mesh, std::vector<std::string>{"plant"});
  const auto centre = road.GetCentre();
  const auto directions = DirectionsOf(centre, false);
  for (size_t i = Apart; i + Apart < centre.size(); i += Apart) {
    const DVec3 place = Beside(centre[i], directions[i], i / Apart % 2 ? Aside : -Aside);
    bool isFree = true;
    for (auto& other : all)
      for (auto& point : other.GetCentre()) isFree &= glm::distance(point, place) > Free;
    if (!isFree) continue;
    Object& object = Object::Make("Tree");
    object.SetPosition(Vec3(place));
    object.SetAngles({0, float(i) * 47, 0});
    ShowModel(object, tree, {SurfaceOf("plant")});
  }
}

static void Open(const std::string& wish) {
  const std::string name = wish.empty() ? "Crossroads" : wish;
  const auto settings = VorlixSystem::Resource->GetScriptObject<RouteConnectAsset>(name);
  if (!settings) throw std::runtime_error("there's no network " + name);
  auto asset = std::make_shared<RouteConnectAsset>(*settings);
  asset->Roads = RoadNetwork::Read(PackedContent::Source / "settings/RouteConnectAsset" / (name + ".roads"));

  World::OpenScene("Junctions");
  Object& main = Object::Make("Main");
  main.SetPosition({0, -0.08f, 0});  // below the roads
  main.Add<Meadow>();
  main.Add<WorldTime>().SetTime(10);
  float height = 0;
  for (auto& road : asset->Roads.roads) {
    Object& strip = RoadStrip::Make(road.name, road.GetLeft(), road.GetRight());
    strip.SetPosition({0, height -= 0.01f, 0});  // roads that cross would flicker through each other
    PlantAvenue(road, asset->Roads.roads);
  }
  Object::Make("Main Camera").Add<Camera>().IsMain = true;
  auto& rider = Object::Make("Player").Add<NewMoveRoderProcess>();
  rider.Begin(asset, 20);

  DevelopmentScene::Open("Navigation");
  Object& page = *World::Find("Navigation");
  page.Get<V_TestProcess>()->Begin(rider);
  page.GetBelow<V_BigMapTest>()->Begin(rider);
}
static const AuthorTool tool("junctions", "rides through a network of roads, and asks for the way", &Open);

}  // namespace vorlix
