#include "app/world/sky/WorldTime.h"

#include "app/core/GraphicsQuality.h"
#include "app/world/ground/OriginShifterManager.h"
#include "app/world/sky/DayProfile.h"
#include "app/world/sky/RouteSky.h"
#include "engine/base/Clock.h"
#include "engine/stage/Light.h"

namespace vorlix {

static constexpr float Day = 24 * 60;  // minutes
static Ref<WorldTime> instance;

WorldTime* WorldTime::Instance() { return instance.Get(); }
void WorldTime::OnEnabled() { instance = this; }
void WorldTime::OnDestroyed() { TheDay() = {}; }

float WorldTime::GetDayFraction() { return instance ? std::floor(instance->m_minutes + 1e-3f) / Day : 0; }

void WorldTime::SetLight(int choice) {
  constexpr float DayHour = 9, NightHour = 21, Fast = 4;
  const auto now = Clock::Now().Split();
  m_isRunning = choice == 0;
  SetTime(choice == 1 ? DayHour : choice == 2 ? NightHour : Fast * (float(now.hour) + float(now.minute) / 60));
}

void WorldTime::SetMinutes(float minutes) {
  m_minutes = std::fmod(minutes, Day);
  if (std::abs(m_minutes - m_shown) < 0.25f) return;  // nobody sees the sun move by less
  Show();
}

void WorldTime::SetCover(float cover) {
  if (std::abs(cover - m_cover) < 0.01f) return;
  m_cover = cover;
  Show();
}

void WorldTime::SetSky(RouteSky& sky) {
  m_sky = sky;
  Show();
}

void WorldTime::SetMist(float mist) {
  if (std::abs(mist - m_mist) < 0.01f && (mist > 0) == (m_mist > 0)) return;
  m_mist = mist;
  Show();
}

/// The whole sky has the colour of what's near.
static Daylight InMist(Daylight light, float mist) {
  constexpr float Near = 75;  // metres
  const float grey = (light.Horizon.r + light.Horizon.g + light.Horizon.b) / 3;
  const auto mix = [mist](Colour& colour, Vec3 to, float part) {
    const Vec3 mixed = glm::mix(Vec3(colour.r, colour.g, colour.b), to, part * mist);
    colour = {mixed.x, mixed.y, mixed.z, 1};
  };
  for (Colour* colour : {&light.Zenith, &light.Horizon, &light.HorizonAtSun})
    mix(*colour, Vec3(0.95f, 1, 1.06f) * grey, 0.95f);
  mix(light.Sun, Vec3(0), 0.8f);
  mix(light.SkyLight, 1.3f * Vec3(light.SkyLight.r, light.SkyLight.g, light.SkyLight.b), 1);
  light.Air = std::exp(glm::mix(std::log(light.Air), std::log(Near), mist));
  light.Clouds *= 1 - mist, light.Stars *= 1 - mist;
  return light;
}

void WorldTime::SetStreetLamps(bool areThere) {
  if (std::exchange(m_hasLamps, areThere) != areThere) Show();
}

void WorldTime::Show() {
  m_shown = m_minutes;
  const Daylight light = DayProfile::Get().At(GetHour());
  TheDay() = (m_sky ? m_sky->Over(light) : light).Under(m_cover);
  if (m_hasLamps) TheDay() = TheDay().InStreets();
  if (!VorlixQualitySetProcess::Fog) TheDay().Air = Daylight().Air;  // as clear as on any other day
  if (m_mist > 0) TheDay() = InMist(TheDay(), m_mist);
}

void WorldTime::OnFrame() {
  if (m_isRunning) SetMinutes(m_minutes + TimeScale * Clock::FrameTime());
  TheDay().Origin = OriginShifterManager::WorldOffset();
}

void WorldTime::Describe(Description<WorldTime>& type) {
  type.Offers<&WorldTime::SetTime, &WorldTime::GetHour, &WorldTime::SetRunning>();
}
static const Registered<WorldTime> registered;

}  // namespace vorlix
