#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/world/scenery/MapTerrainLoadManager.h"
#include "engine/base/values/Text.h"
#include "engine/scene/World.h"
#include "engine/stage/Light.h"
#include "engine/ui/Controls.h"
#include "tools/authoring/AuthorTool.h"
#include "tools/authoring/route/MergedWorld.h"
#include "tools/authoring/route/MoveRoderProcess.h"

namespace vorlix {

/// High in the south, with a view over the whole world. Meanwhile the air is clear, and all tiles are there.
class Lookout : public Component {
 public:
  void Begin(const TerrainSceneStorage& tiles) {
    DVec3 low(1e9), high(-1e9);
    for (auto& tile : tiles.Scenes) low = glm::min(low, tile.Center), high = glm::max(high, tile.Center);
    const double wide = high.x - low.x;
    m_place = Vec3((low + high) / 2.0 + DVec3(0, 0.35, -0.6) * wide);
    Get<Camera>()->IsMain = true;  // the newest one that's active counts
    Get<Camera>()->NearPlane = 10, Get<Camera>()->FarPlane = 30000;
    GetObject().SetRotation(LookRotation({0, -0.35f, 0.6f}));
    SetActive(false);
  }

  void OnEnabled() override {
    m_air = TheDay().Air;
    LoadTilesWithin(DVec3(1e5));
  }
  void OnDisabled() override {
    TheDay().Air = m_air;
    LoadTilesWithin(DVec3(1000));
  }
  void OnLateFrame() override {
    GetObject().SetWorldPosition(m_place - OriginShifterManager::WorldOffset());
    TheDay().Air = 1e5f;
  }
  static void Describe(Description<Lookout>& type) { type.Needs<Camera>(); }

 private:
  static void LoadTilesWithin(DVec3 size) {
    for (auto* tiles : World::FindAll<C_VorlixMapTerrainLoadManager>()) tiles->CheckLoadSize = size;
  }

  Vec3 m_place{0};
  float m_air = 0;
};
static const Registered<Lookout> registered;

/// One of the two roads, on the page of the tool "rider" with two more buttons.
static void Ride(const std::array<std::string, 2>& roads, size_t which) {
  AuthorTool::Find("rider")->Open(roads[which]);
  auto& lookout = Object::Make("Lookout").Add<Lookout>();
  lookout.Begin(*VorlixSystem::Resource->GetScriptObject<TerrainSceneStorage>("MergeRoute_" + roads[which]));
  Object* buttons = World::Find("RouteRider")->Find("Merged");
  buttons->SetActive(true);
  buttons->Find("btn_Other")->Get<Button>()->Clicked.Add({buttons, [=] { Ride(roads, 1 - which); }});
  auto& above = *buttons->Find("btn_Above");
  above.Get<Button>()->Clicked.Add({buttons, [&above, &lookout] {
                                      const bool isAbove = !lookout.GetObject().IsActive();
                                      lookout.SetActive(isAbove);
                                      above.Find("Text")->Get<Text>()->SetText(isAbove ? "Back to the rider"
                                                                                       : "See both from above");
                                    }});
}

static void Open(const std::string& wish) {
  const auto routes = Split(wish.empty() ? "route_orchard route_heather" : wish, " ");
  if (routes.size() != 2) throw std::runtime_error("which two routes?");
  Ride(MergeWorlds(routes[0], routes[1]), 0);
}
static const AuthorTool tool("merged", "puts the lands of two routes side by side, and rides both", &Open);

}  // namespace vorlix
