#include "app/world/sky/VorlixWeather.h"

#include "app/world/scenery/OriginShifterManager.h"
#include "engine/base/Clock.h"

namespace vorlix {

void VorlixWeather::StartWeather(std::shared_ptr<VorlixWeather_SceneSetting> settingProfile, Object* playerTransform) {
  if (m_sceneSetting) return;
  m_sceneSetting = std::move(settingProfile);
  m_playerTransform = playerTransform;
}

void VorlixWeather::EndWeather() {
  m_sceneSetting = nullptr;
  UpdateEvent.Clear();
  UpdatePostEffectEvent.Clear();
}

void VorlixWeather::OnFrame() {
  if (!m_sceneSetting) return;
  UpdateEvent.Raise();
  UpdatePostEffectEvent.Raise(m_playerSpeed, GetPlayerPosition().y);
}

Vec3 VorlixWeather::GetPlayerPosition() const {
  return (m_playerTransform ? m_playerTransform->GetWorldPosition() : Vec3(0)) + OriginShifterManager::WorldOffset();
}

// ---- Seasons

int VorlixWeather::GetValidDay(int month, int day) {
  if (month < 1 || month > 12) return day;
  const int year = Clock::Now().Split().year;
  const DateTime next = DateTime::Of(year, month, 1).AddMonths(1);
  return std::clamp(day, 1, next.AddSeconds(-1).Split().day);
}

bool VorlixWeather::IsSeason(int startMonth, int startDay, int endMonth, int endDay) {
  const DateTime now = Clock::Now();
  const auto dayOf = [year = now.Split().year](int month, int day) {
    month = std::clamp(month, 1, 12);
    return DateTime::Of(year, month, GetValidDay(month, day));
  };
  return now >= dayOf(startMonth, startDay) && now <= dayOf(endMonth, endDay);
}

bool VorlixWeather::IsSnowSeason() const {
  const auto& snow = GetSnowSettings();
  return IsSeason(snow.SnowStartMonth, snow.SnowStartDay, snow.SnowEndMonth, snow.SnowEndDay);
}

void VorlixSnow_Setting::Describe(Description<VorlixSnow_Setting>& type) {
  using T = VorlixSnow_Setting;
  type.Offers<&T::StartHeight, &T::SoftHeightLine, &T::SnowStartMonth, &T::SnowStartDay, &T::SnowEndMonth,
              &T::SnowEndDay>();
}
void VorlixWeather_SceneSetting::Describe(Description<VorlixWeather_SceneSetting>& type) {
  type.Offers<&VorlixWeather_SceneSetting::snowEnabled, &VorlixWeather_SceneSetting::snowSettings>();
}
void VorlixWeather::Describe(Description<VorlixWeather>& type) {
  type.Offers<&VorlixWeather::IsSnowEnabled, &VorlixWeather::EndWeather>();
}
static const Registered<VorlixWeather_SceneSetting, VorlixWeather> registered;

}  // namespace vorlix
