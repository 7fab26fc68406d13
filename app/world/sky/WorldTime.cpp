#include "app/world/sky/WorldTime.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/stage/Light.h"

namespace vorlix {

void WorldTime::SetLight(int choice) {
  constexpr float Day = 9, Night = 21;
  const auto now = Clock::Now().Split();
  m_isRunning = choice == 0;
  SetTime(choice == 1 ? Day : choice == 2 ? Night : 4 * (float(now.hour) + float(now.minute) / 60));
}

void WorldTime::SetMinutes(float minutes) {
  m_minutes = std::fmod(minutes, 24 * 60.f);
  if (std::abs(m_minutes - m_shown) < 0.25f) return;  // nobody sees the sun move by less
  m_shown = m_minutes;
  TheDay() = Daylight::AtHour(GetHour());
}

void WorldTime::OnFrame() {
  if (m_isRunning) SetMinutes(m_minutes + TimeScale * Clock::FrameTime());
}

void WorldTime::Describe(Description<WorldTime>& type) {
  type.Offers<&WorldTime::SetTime, &WorldTime::GetHour, &WorldTime::SetRunning, &WorldTime::IsDay>();
}
static const Registered<WorldTime> registered;

}  // namespace vorlix
