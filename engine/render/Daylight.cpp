#include "engine/render/Daylight.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>

namespace vorlix {
namespace {

struct Look {
  Vec3 sun, skyLight, groundLight, zenith, horizon, horizonAtSun;
};
constexpr Look DAY{{3.7f, 3.05f, 2.1f},   {0.40f, 0.51f, 0.69f}, {0.34f, 0.30f, 0.19f},
                   {0.02f, 0.21f, 0.85f}, {0.49f, 0.81f, 1.17f}, {1.21f, 1.12f, 0.96f}};
constexpr Look LOW_SUN{{3.9f, 2.1f, 0.95f},   {0.42f, 0.42f, 0.56f}, {0.29f, 0.21f, 0.16f},
                       {0.04f, 0.15f, 0.50f}, {0.66f, 0.44f, 0.34f}, {1.55f, 0.58f, 0.15f}};
constexpr Look AFTERGLOW{
    {0, 0, 0},          {0.22f, 0.23f, 0.38f}, {0.11f, 0.09f, 0.1f}, {0.025f, 0.07f, 0.32f}, {0.42f, 0.31f, 0.45f},
    {2.1f, 0.72f, 0.2f}};
constexpr Look NIGHT{{0.2f, 0.27f, 0.42f},  {0.13f, 0.18f, 0.31f},  {0.08f, 0.09f, 0.12f},
                     {0.01f, 0.02f, 0.05f}, {0.035f, 0.06f, 0.13f}, {0.09f, 0.11f, 0.18f}};

Look Mix(const Look& a, const Look& b, float t) {
  return {glm::mix(a.sun, b.sun, t),
          glm::mix(a.skyLight, b.skyLight, t),
          glm::mix(a.groundLight, b.groundLight, t),
          glm::mix(a.zenith, b.zenith, t),
          glm::mix(a.horizon, b.horizon, t),
          glm::mix(a.horizonAtSun, b.horizonAtSun, t)};
}
Colour ToColour(Vec3 v) { return {v.x, v.y, v.z, 1}; }
float Part(float value, float from, float to) { return std::clamp((value - from) / (to - from), 0.f, 1.f); }

// Hours
constexpr float SUNSET = 19, DARK = 20.2f, MOON_IS_UP = 21, MOON_SETS = 4, LIGHT = 4.8f, SUNRISE = 6;

}  // namespace

Vec3 Daylight::ToSun() const { return -Normalized(SunDirection); }
float Daylight::Brightness() const { return std::clamp((Sun.r + Sun.g + Sun.b) * ToSun().y / 6, 0.f, 1.f); }

Daylight Daylight::Under(float cover) const {
  Daylight light = *this;
  const auto mix = [&](Colour& colour, Vec3 to, float part) {
    colour = ToColour(glm::mix(Vec3(colour.r, colour.g, colour.b), to, part * cover));
  };
  const auto grey = [](Colour c, float times) { return Vec3(0.94f, 1, 1.08f) * (times * (c.r + c.g + c.b) / 3); };
  mix(light.HorizonAtSun, grey(Horizon, 1.05f), 0.8f);
  mix(light.Zenith, grey(Horizon, 0.62f), 0.8f);
  mix(light.Horizon, grey(Horizon, 0.95f), 0.85f);
  mix(light.SkyLight, grey(SkyLight, 1.35f), 0.8f);
  mix(light.Sun, grey(Sun, 0.42f), 0.85f);
  light.Clouds = glm::mix(Clouds, 1.4f, cover), light.Air = glm::mix(Air, Air * 0.75f, cover);
  light.Stars *= 1 - cover;
  return light;
}

Daylight Daylight::InStreets() const {
  const float lit = 1 - Part(Sun.g, 0.35f, 0.8f);
  Daylight light = *this;
  const auto add = [lit](Colour& colour, Vec3 more) {
    colour = {colour.r + more.x * lit, colour.g + more.y * lit, colour.b + more.z * lit, 1};
  };
  const float moon = 1 - 0.65f * lit;  // nobody sees it there
  light.Sun = {Sun.r * moon, Sun.g * moon, Sun.b * moon, 1};
  add(light.SkyLight, {0.13f, 0.09f, 0.04f}), add(light.GroundLight, {0.16f, 0.1f, 0.03f});
  add(light.Horizon, {0.035f, 0.02f, 0.01f}), add(light.HorizonAtSun, {0.035f, 0.02f, 0.01f});
  return light;
}

Daylight Daylight::AtHour(float hour) {
  hour = std::clamp(hour, 0.f, 24.f);
  const float night = std::max(Part(hour, SUNSET, DARK), 1 - Part(hour, LIGHT, SUNRISE));
  const bool isMoon = hour >= DARK || hour <= LIGHT;
  const float turn = glm::pi<float>() * std::clamp((hour - 5) / 15, 0.f, 1.f);
  const Vec3 toSun = isMoon ? Normalized(Vec3(0.5f, 0.5f, 0.6f))
                            : Normalized(Vec3(std::cos(turn), 0.1f + 0.8f * std::sin(turn), -0.5f));
  const float low = isMoon ? 1 : 1 - Part(toSun.y, 0.2f, 0.65f);
  Look look = night < 0.5f ? Mix(Mix(DAY, LOW_SUN, low), AFTERGLOW, night * 2) : Mix(AFTERGLOW, NIGHT, night * 2 - 1);
  // One is gone before the other comes, or all shadows would jump.
  look.sun = isMoon ? NIGHT.sun * (hour < 12 ? 1 - Part(hour, MOON_SETS, LIGHT) : Part(hour, DARK, MOON_IS_UP))
                    : Mix(DAY, LOW_SUN, low).sun * ((1 - night) * (1 - night));

  Daylight light;
  light.SunDirection = -toSun;
  light.Sun = ToColour(look.sun), light.SkyLight = ToColour(look.skyLight),
  light.GroundLight = ToColour(look.groundLight);
  light.Zenith = ToColour(look.zenith), light.Horizon = ToColour(look.horizon);
  light.HorizonAtSun = ToColour(look.horizonAtSun);
  light.Stars = night * night;
  return light;
}

}  // namespace vorlix
