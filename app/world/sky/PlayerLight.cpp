#include "app/world/sky/PlayerLight.h"

namespace vorlix {

void PlayerLight::SetLight() {
  const auto* light = Get<Light>();
  if (!light) return;
  m_defaultIntensity = m_intensity = light->Intensity, m_defaultRange = light->Range;
}

void PlayerLight::Set(float intensity, float range) {
  auto* light = Get<Light>();
  if (!light || m_defaultIntensity < 0) return;
  m_intensity = m_defaultIntensity * intensity, light->Range = m_defaultRange * range;
}

void PlayerLight::OnFrame() {
  auto* light = Get<Light>();
  if (!light) return;
  if (m_target)
    GetObject().SetWorldRotation(LookRotation(m_target->GetWorldPosition() - GetObject().GetWorldPosition()));
  if (m_intensity < 0) SetLight();
  const float dark = std::clamp(1 - TheDay().Brightness() * 4, 0.f, 1.f);
  light->Intensity = m_intensity * dark;
  light->SetEnabled(dark > 0);  // a lamp costs something in every pixel that it may reach
}

void PlayerLight::Describe(Description<PlayerLight>& type) {
  type.Offers<&PlayerLight::SetLight, &PlayerLight::SetIntensityModified, &PlayerLight::SetIntensityDefault,
              &PlayerLight::SetTarget>();
}
static const Registered<PlayerLight> registered;

}  // namespace vorlix
