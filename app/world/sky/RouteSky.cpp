#include "app/world/sky/RouteSky.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/world/sky/WorldTime.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"
#include "engine/scene/Object.h"

namespace vorlix {

Object& RouteSky::Make(const std::string& land) {
  Log::Info("507,Sky_filter={}", land);
  const auto& resource = VorlixSystem::Resource;
  const auto made = resource && !land.empty() ? resource->GetPrefab("Gaia Runtime_" + land) : nullptr;
  Object& world = made ? made->Make(nullptr) : Object::Make("");
  world.SetName("Gaia Runtime");
  return world;
}

Daylight RouteSky::Over(Daylight light) const {
  const auto times = [](Colour& colour, Vec3 by) { colour.r *= by.x, colour.g *= by.y, colour.b *= by.z; };
  times(light.Sun, Sun);
  times(light.Zenith, Zenith);
  times(light.Horizon, Horizon), times(light.HorizonAtSun, Horizon);
  light.Air *= Air, light.Clouds *= Clouds;
  return light;
}

void RouteSky::OnEnabled() {
  if (auto* day = WorldTime::Instance()) day->SetSky(*this);
}

void RouteSky::Describe(Description<RouteSky>& type) {
  using T = RouteSky;
  type.Field("sun", &T::Sun)
      .Field("zenith", &T::Zenith)
      .Field("horizon", &T::Horizon)
      .Field("air", &T::Air)
      .Field("clouds", &T::Clouds);
}
static const Registered<RouteSky> registered;

}  // namespace vorlix
