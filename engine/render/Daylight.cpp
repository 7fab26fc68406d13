#include "engine/render/Daylight.h"

#include <algorithm>
#include <cmath>

namespace vorlix {
namespace {

Colour ToColour(Vec3 v) { return {v.x, v.y, v.z, 1}; }
float Part(float value, float from, float to) { return std::clamp((value - from) / (to - from), 0.f, 1.f); }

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

}  // namespace vorlix
