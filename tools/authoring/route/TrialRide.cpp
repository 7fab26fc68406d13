#include "tools/authoring/route/TrialRide.h"

#include "app/core/VorlixSystem.h"
#include "app/devices/BleManager.h"
#include "app/ride/development/DevelopmentRide.h"
#include "app/world/scenery/TerrainPrefabList.h"
#include "engine/scene/World.h"
#include "tools/authoring/AuthorTool.h"
#include "tools/authoring/PackedContent.h"

namespace vorlix {

static void Ride(const std::string& routeId) {
  auto setting = MakeDevelopmentRide(routeId, "Author");
  BleManager::Instance->UseRecordConnect("AA:BB:CC:00:00:01", "Sim Trainer", DeviceSource::Ble);
  // Such a ride is bare, but an author wants to see all that he has planted.
  const auto plant = [routeId] {
    World::Find("Main")->GetOrAdd<TerrainPrefabListManager>().StartSystem(ControllerType::FreeRide, routeId);
  };
  VorlixSystem::System->ChangeScene(Location::VorlixMap, false, plant, std::move(setting));
}

void TrialRide::Begin(const std::string& routeId) {
  PackedContent::Link();
  // The app begins anew with what was packed, and again when the ride is over.
  VorlixSystem::Tool = [routeId] {
    VorlixSystem::Tool = [routeId] { AuthorTool::Find("route")->Open(routeId); };
    Ride(std::string(routeId));
  };
  VorlixSystem::System->Restart();
}

}  // namespace vorlix
