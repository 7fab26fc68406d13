#include "app/world/sky/WorldSky.h"

#include "app/world/scenery/OriginShifterManager.h"
#include "engine/base/Clock.h"
#include "engine/stage/Light.h"

namespace vorlix {

static constexpr double Day = 24 * 60;  // minutes
static Ref<WorldSky> instance;

WorldSky* WorldSky::Instance() { return instance.Get(); }

void WorldSky::OnEnabled() {
  instance = this;
  m_shown = -1;
}
void WorldSky::OnDestroyed() { TheDay() = {}; }

void WorldSky::Begin(DisplayMode display, int lightValue, DateTime now) {
  constexpr int DayHour = 9, NightHour = 21, Auto = 0, Night = 2, Fast = 4;
  IsRunning = display == DisplayMode::World && lightValue == Auto;
  if (IsRunning) {
    const auto time = now.Split();
    m_minutes = std::fmod((time.hour * 60 + time.minute + time.second / 60.0) * Fast, Day);
    m_shown = -1;
  } else {
    SetTime(display == DisplayMode::World && lightValue == Night ? NightHour : DayHour, 0);
  }
}

void WorldSky::SetTime(int hour, int minute) {
  m_minutes = std::clamp(hour * 60 + minute, 0, int(Day) - 1);
  m_shown = -1;
  Show();
}

float WorldSky::GetDayFraction() {
  return instance ? float(instance->GetHour() * 60 + instance->GetMinute()) / float(Day) : 0;
}

void WorldSky::OnFrame() {
  if (IsRunning) m_minutes = std::fmod(m_minutes + double(Clock::FrameTime() * Scale), Day);
  Show();
}

void WorldSky::Show() {
  constexpr double Visible = 0.05;  // minutes
  auto& day = TheDay();
  if (std::abs(m_minutes - m_shown) > Visible) {
    day = Daylight::AtHour(float(m_minutes / 60));
    m_shown = m_minutes;
  }
  day.Origin = OriginShifterManager::WorldOffset();
}

void WorldSky::Describe(Description<WorldSky>& type) {
  type.Offers<&WorldSky::SetTime, &WorldSky::GetHour, &WorldSky::GetMinute, &WorldSky::IsRunning, &WorldSky::Scale>();
}
static const Registered<WorldSky> registered;

}  // namespace vorlix
