#include "app/world/sky/VorlixWater.h"

#include "app/world/sky/DayNight.h"
#include "app/world/sky/VorlixWeather.h"
#include "engine/base/Clock.h"
#include "engine/scene/Watched.h"
#include "engine/scene/World.h"

namespace vorlix {

void VorlixWater::SetStyle(std::shared_ptr<const VorlixWater_Setting> style) {
  m_style = style ? std::move(style) : std::make_shared<VorlixWater_Setting>();
  m_material = MaterialOn(GetObject(), true);
  m_material->SetColour("_WaveSpeed",
                        {m_style->waveSpeed.x, m_style->waveSpeed.y, m_style->waveSpeed.z, m_style->waveSpeed.w});
  m_material->SetFloat("_Roughness", m_style->roughness), m_material->SetFloat("_Swell", m_style->swell);
  m_material->SetFloat("_Clearness", m_style->clearness);
  SetWaveScale(m_style->waveScale);
}

void VorlixWater::OnStarted() {
  if (!m_style) SetStyle(nullptr);
  if (auto* all = VorlixWaterManager::Instance()) all->AddWater(this);
}

void VorlixWater::OnDestroyed() {
  OnDestroyEvent.Raise(this);
  OnDestroyEvent.Clear();
}

void VorlixWater::UpdateMaterial(Colour tint, float influence) {
  const float hour = C_DayNightChangeManager::GetTimeOfDayMainValue() * 24;
  const auto set = [&](const char* name, const Gradient& gradient) {
    if (!gradient.keys.empty()) m_material->SetColour(name, gradient.At(hour));
  };
  set("_oceanColor", m_style->m_OceanColor), set("_horizonColor", m_style->m_HorizonColor);
  if (!m_style->m_ReflectionScale.keys.empty())
    m_material->SetFloat("_ReflectionScale", m_style->m_ReflectionScale.At(hour));

  // After so much the patterns look the same again: numbers stay small however long a ride takes.
  const Colour speed = m_material->GetColour("_WaveSpeed");
  const double gone = m_material->GetFloat("_WaveScale") * Clock::GameTime() / 20;
  const auto repeat = [&](float times, double length) { return float(std::fmod(times * gone, length)); };
  m_material->SetColour("_WaveOffset",
                        {repeat(speed.r, 2.5), repeat(speed.g, 2.2222), repeat(speed.b, 1), repeat(speed.a, 1)});
  influence = std::clamp(influence, 0.f, 1.f);
  const auto mix = [influence](float to) { return 1 + (to - 1) * influence; };
  m_material->SetColour("_GaiaTint", {mix(tint.r), mix(tint.g), mix(tint.b), mix(tint.a)});
}

VorlixWaterManager* VorlixWaterManager::Instance() {
  static Ref<VorlixWaterManager> instance;
  if (!instance) instance = World::FindFirst<VorlixWaterManager>();
  return instance.Get();
}

void VorlixWaterManager::AddWater(VorlixWater* water) {
  WaterMeshes.emplace_back(water);
  water->OnDestroyEvent.Add({this, &VorlixWaterManager::RemoveWater});
}

void VorlixWaterManager::RemoveWater(VorlixWater* water) {
  std::erase_if(WaterMeshes, [&](auto& known) { return !known || known.Get() == water; });
}

void VorlixWaterManager::UpdateGaiaInfluence() {
  if (!isWatched) return;
  const Colour sun = TheDay().Sun;
  const float most = std::max({sun.r, sun.g, sun.b, 0.001f});
  const auto* weather = Get<VorlixWeather>();
  const float waves = weather ? weather->GetWaveScale() : 0;
  for (auto& water : WaterMeshes)
    if (water && waves > 0) water->SetWaveScale(waves);
  for (auto& water : WaterMeshes)
    if (water) water->UpdateMaterial({sun.r / most, sun.g / most, sun.b / most, 1}, m_sunToWaveEdgeColor);
}

void VorlixWater_Setting::Describe(Description<VorlixWater_Setting>& type) {
  using T = VorlixWater_Setting;
  type.Offers<&T::m_OceanColor, &T::m_HorizonColor, &T::m_ReflectionScale, &T::waveSpeed, &T::waveScale, &T::roughness,
              &T::swell, &T::clearness>();
}
void VorlixWaterManager::Describe(Description<VorlixWaterManager>& type) {
  type.Offers<&VorlixWaterManager::m_sunToWaveEdgeColor, &VorlixWaterManager::Count>();
}
static const Registered<VorlixWater_Setting, VorlixWater, VorlixWaterManager> registered;

}  // namespace vorlix
