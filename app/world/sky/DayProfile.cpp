/*
 * Works out the daylight for an hour from gradients keyed by hour, and the sun's direction by
 * formula. Get loads one shared profile on first use and keeps it until Forget; AddKey writes into
 * that same profile, so later calls of At see the change.
 */
#include "app/world/sky/DayProfile.h"

#include <glm/gtc/constants.hpp>

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"

namespace vorlix {

static Vec3 ToSunAt(float hour) {
  constexpr float MoonRises = 20.2f, MoonSets = 4.8f;  // nothing shines then, or all shadows would jump
  if (hour >= MoonRises || hour <= MoonSets) return Normalized(Vec3(0.5f, 0.5f, 0.6f));
  // 5:00 gives 0 and 20:00 gives pi. Before scaling to length 1, x runs from 1 to -1, and y peaks
  // at 0.9 at 12:30.
  const float turn = glm::pi<float>() * std::clamp((hour - 5) / 15, 0.f, 1.f);
  return Normalized(Vec3(std::cos(turn), 0.1f + 0.8f * std::sin(turn), -0.5f));
}

Daylight DayProfile::At(float hour) const {
  Daylight light;
  // Turned round, as ToSunAt points towards the sun and light travels away from it.
  light.SunDirection = -ToSunAt(hour);
  // An empty gradient leaves the colour that Daylight starts with.
  for (auto& [colour, gradient] : {std::pair(&light.Sun, &Sun),
                                   {&light.SkyLight, &SkyLight},
                                   {&light.GroundLight, &GroundLight},
                                   {&light.Zenith, &Zenith},
                                   {&light.Horizon, &Horizon},
                                   {&light.HorizonAtSun, &HorizonAtSun}})
    if (!gradient->keys.empty()) *colour = gradient->At(hour);
  light.Stars = Stars.At(hour);
  return light;
}

void DayProfile::AddKey(float hour, const Daylight& light) {
  Sun.Put(hour, light.Sun), SkyLight.Put(hour, light.SkyLight), GroundLight.Put(hour, light.GroundLight);
  Zenith.Put(hour, light.Zenith), Horizon.Put(hour, light.Horizon), HorizonAtSun.Put(hour, light.HorizonAtSun);
}

static std::shared_ptr<DayProfile> shared;
void DayProfile::Forget() { shared = nullptr; }

DayProfile& DayProfile::Get() {
  static DayProfile none;  // without content it's always noon
  // Tried again at each call until a profile is found; keys added to the stand-by before then
  // don't carry over.
  if (!shared && VorlixSystem::Resource) shared = VorlixSystem::Resource->GetScriptObject<DayProfile>("Day");
  return shared ? *shared : none;
}

void DayProfile::Describe(Description<DayProfile>& type) {
  using T = DayProfile;
  type.Offers<&T::Sun, &T::SkyLight, &T::GroundLight, &T::Zenith, &T::Horizon, &T::HorizonAtSun, &T::Stars,
              &T::CloudBrightness, &T::CloudOpacity, &T::FogDensity>();
}
static const Registered<DayProfile> registered;

}  // namespace vorlix
