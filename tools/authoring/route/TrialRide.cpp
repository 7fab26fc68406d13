#include "tools/authoring/route/TrialRide.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/devices/BleManager.h"
#include "app/ride/RideStart.h"
#include "app/world/routes/VorlixRoute.h"
#include "app/world/scenery/TerrainPrefabList.h"
#include "engine/scene/World.h"
#include "tools/authoring/scenes/AuthorTool.h"
#include "tools/authoring/scenes/PackedContent.h"

namespace vorlix {

/// Of middle size: nobody has signed in.
static void MakeRider() {
  PersonalMemberInfo rider;
  rider.Profile.DisplayName = "Author";
  rider.Profile.Weight = 70, rider.Profile.Height = 175, rider.Profile.FTP = 200;
  rider.Profile.AvatarRace = rider.Profile.AvatarGender = rider.Profile.AvatarMorph = 1;
  MemberInfo::SetMemberInfo(rider);
}

static void Ride(const std::string& routeId) {
  const auto route = VorlixSystem::Route->GetRoute(routeId, DisplayMode::World);
  auto setting = route ? MakeRideSetting("Dev", *route, DisplayMode::World) : nullptr;
  if (!setting) throw std::runtime_error("there's no ride on " + routeId);
  MakeRider();
  setting->HasWarmUp = false;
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
