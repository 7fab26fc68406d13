#include "app/world/sky/VorlixWeather.h"

#include "app/core/GraphicsQuality.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/world/ground/OriginShifterManager.h"
#include "app/world/sky/CloudVeils.h"
#include "app/world/sky/Clouds.h"
#include "app/world/sky/DayProfile.h"
#include "app/world/sky/VorlixSnow.h"
#include "app/world/sky/VorlixWater.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/render/PictureLook.h"
#include "engine/scene/World.h"
#include "engine/stage/Light.h"

namespace vorlix {

static Ref<VorlixWeather> instance;

VorlixWeather* VorlixWeather::Instance() {
  if (!instance) instance = World::FindFirst<VorlixWeather>();
  return instance.Get();
}

VorlixWeather* VorlixWeather::Begin(Object& main, const std::string& routeName, DisplayMode mode) {
  if (!VorlixSystem::Resource) return nullptr;
  auto setting = VorlixSystem::Resource->GetScriptObject<VorlixWeather_SceneSetting>("VorlixWeather_" + routeName);
  if (!setting) return nullptr;
  auto& weather = main.GetOrAdd<VorlixWeather>();
  weather.StartWeather(std::move(setting), nullptr, mode);
  return &weather;
}

void VorlixWeather::StartWeather(std::shared_ptr<VorlixWeather_SceneSetting> settingProfile, Object* playerTransform,
                                 DisplayMode mode) {
  if (m_sceneSetting) return;
  m_sceneSetting = std::move(settingProfile);
  m_playerTransform = playerTransform;
  auto& clouds = GetObject().GetOrAdd<VorlixCloud_MeshManager>();
  UpdateEvent.Add({&clouds, &VorlixCloud_MeshManager::CheckPlayerHeight});
  UpdateEvent.Add({&clouds, &VorlixCloud_MeshManager::UpdateGaiaInfluence});
  if (mode == DisplayMode::World && m_sceneSetting->oceanEnabled) {
    const auto ocean =
        VorlixSystem::Resource ? VorlixSystem::Resource->GetPrefab(m_sceneSetting->oceanPrefab) : nullptr;
    if (ocean) ocean->Make(nullptr).SetScale(m_sceneSetting->oceanScale);
  }
  if (!IsSnowEnabled()) return;
  auto& snow = GetObject().GetOrAdd<VorlixSnow>();
  snow.StartModule(GetSnowSettings());
  UpdateEvent.Add({&snow, &VorlixSnow::CheckCameraHeight});
  UpdateEvent.Add({&snow, &VorlixSnow::UpdateGaiaInfluence});
}

void VorlixWeather::PlaceWater(Object& water) const {
  if (!m_sceneSetting) return;
  if (m_sceneSetting->UseGaiaWater) water.SetPosition(m_sceneSetting->GaiaWaterPosition);
  if (m_sceneSetting->oceanEnabled) water.SetActive(false);
}

void VorlixWeather::StartPostEffectCloud() {
  if (!m_sceneSetting || !VorlixQualitySetProcess::Clouds) return;
  auto& clouds = GetObject().GetOrAdd<VorlixCloud_PostEffect>();
  const Action<float, float> update{&clouds, &VorlixCloud_PostEffect::UpdatePostEffects};
  UpdatePostEffectEvent.Remove(update);  // a loop's next lap comes by here again
  if (clouds.StartModule(GetCloudSettings())) UpdatePostEffectEvent.Add(update);
}

void VorlixWeather::CheckPlayerHeight() {
  if (auto* clouds = Get<VorlixCloud_PostEffect>()) clouds->CheckPlayerHeight(GetPlayerPosition().y);
}

void VorlixWeather::SetPostEffectForce(bool isForward, bool applyPlayerSpeed) {
  if (auto* clouds = Get<VorlixCloud_PostEffect>()) clouds->SetPostEffectForce(isForward, applyPlayerSpeed);
}

Step VorlixWeather::WaitForSceneSetting(Action<> done) {
  while (!m_sceneSetting) co_await NextFrame();
  done();
}

void VorlixWeather::EndWeather() {
  if (!m_sceneSetting) return;
  m_sceneSetting = nullptr;
  UpdateEvent.Clear();
  UpdatePostEffectEvent.Clear();
  if (auto* clouds = Get<VorlixCloud_PostEffect>()) clouds->EndModule();
  if (auto* clouds = Get<VorlixCloud_MeshManager>()) clouds->EndModule();
  if (auto* waters = Get<VorlixWaterManager>()) waters->EndModule();
  if (auto* snow = Get<VorlixSnow>()) snow->EndModule();
}

void VorlixWeather::OnFrame() {
  if (!m_sceneSetting) return;
  UpdateEvent.Raise();
  UpdatePostEffectEvent.Raise(m_playerSpeed, GetPlayerPosition().y);
}

Vec3 VorlixWeather::GetPlayerPosition() const {
  const Vec3 drawn = m_playerTransform ? m_playerTransform->GetWorldPosition() : OriginShifterManager::RiderPosition();
  return drawn + OriginShifterManager::WorldOffset();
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
  // It ends as its last day begins. After the year's last one there's none to name, so that's part of it.
  const bool isToNewYear = endMonth == 12 && endDay == 31;
  return now >= dayOf(startMonth, startDay) && (isToNewYear || now <= dayOf(endMonth, endDay));
}

bool VorlixWeather::IsSnowSeason() const {
  const auto& snow = GetSnowSettings();
  return IsSeason(snow.SnowStartMonth, snow.SnowStartDay, snow.SnowEndMonth, snow.SnowEndDay);
}

void C_weatherControl::OnDestroyed() {
  DayProfile::Forget();
  TheDay() = {}, TheLook() = {};
}

void VorlixSnow_Style::Describe(Description<VorlixSnow_Style>& type) {
  using T = VorlixSnow_Style;
  type.Offers<&T::m_texture, &T::m_normalMap, &T::m_tilingMultiplier, &T::particlePrefab, &T::terrainMaterial,
              &T::terrainMaterial_snow>();
}
void VorlixSnow_Setting::Describe(Description<VorlixSnow_Setting>& type) {
  using T = VorlixSnow_Setting;
  type.Offers<&T::StartHeight, &T::SoftHeightLine, &T::HeightlineEdgeNoise, &T::HeightlineEdgeScale, &T::SnowStartMonth,
              &T::SnowStartDay, &T::SnowEndMonth, &T::SnowEndDay, &T::snowStyle>();
}
void CloudStyle::Describe(Description<CloudStyle>& type) {
  using T = CloudStyle;
  type.Offers<&T::color, &T::texture, &T::startTiling, &T::targetTiling, &T::speed, &T::ColorCurve, &T::delay,
              &T::interval>();
}
void VorlixCloud_PostEffectStyle::Describe(Description<VorlixCloud_PostEffectStyle>& type) {
  using T = VorlixCloud_PostEffectStyle;
  type.Offers<&T::shader, &T::depthScale, &T::depthContrast, &T::isDepthVisualized, &T::speedMultiplier,
              &T::speedOffset, &T::tintOverTime, &T::cloudStyles>();
}
void VorlixCloud_PostEffectCloudSetting::Describe(Description<VorlixCloud_PostEffectCloudSetting>& type) {
  using T = VorlixCloud_PostEffectCloudSetting;
  type.Offers<&T::cloudEnabled, &T::alwaysOn, &T::lowPoint, &T::highPoint, &T::CloudStartMonth, &T::CloudStartDay,
              &T::CloudEndMonth, &T::CloudEndDay, &T::style>();
}
void VorlixWeather_SceneSetting::Describe(Description<VorlixWeather_SceneSetting>& type) {
  using T = VorlixWeather_SceneSetting;
  type.Offers<&T::UseGaiaWater, &T::GaiaWaterPosition, &T::oceanEnabled, &T::oceanPrefab, &T::oceanPosition,
              &T::oceanScale>();
  type.Offers<&T::waveScale, &T::cloudSettings, &T::snowEnabled, &T::snowSettings>();
}
void VorlixWeather::Describe(Description<VorlixWeather>& type) {
  type.Offers<&VorlixWeather::IsSnowEnabled, &VorlixWeather::StartPostEffectCloud, &VorlixWeather::EndWeather>();
}
static const Registered<VorlixSnow_Style, C_weatherControl, VorlixSnow_Setting, CloudStyle, VorlixCloud_PostEffectStyle,
                        VorlixCloud_PostEffectCloudSetting, VorlixWeather_SceneSetting, VorlixWeather>
    registered;

}  // namespace vorlix
