#include "app/world/sky/DynamicPostProcessTool.h"

#include "app/core/GraphicsQuality.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/world/ground/OriginShifterManager.h"
#include "app/world/sky/DayNight.h"
#include "engine/base/Clock.h"
#include "engine/scene/Watched.h"
#include "engine/stage/GroundShadow.h"

namespace vorlix {

void LookOverDay::Apply(PictureLook& look, float hour) const {
  const auto set = [hour](float& value, const Curve& curve, float times = 1) {
    if (!curve.keys.empty()) value = curve.At(hour) * times;
  };
  const auto setColour = [hour](Vec3& value, const Gradient& gradient) {
    if (gradient.keys.empty()) return;
    const Colour colour = gradient.At(hour);
    value = {colour.r, colour.g, colour.b};
  };
  if (ao_enableOverride) set(look.Occlusion, ao_intensity), set(look.OcclusionDeep, ao_thicknessModifier);
  if (b_enableOverride)
    set(look.Bloom, b_intensity), set(look.BloomFrom, b_threshold), set(look.BloomKnee, b_softKnee),
        set(look.BloomClamp, b_clamp);
  if (ca_enableOverride) set(look.Fringes, ca_intensity);
  if (cg_enableOverride) {
    set(look.Temperature, cg_temperature), set(look.Tint, cg_tint);
    set(look.Contrast, cg_contrast), set(look.Saturation, cg_saturation);
    setColour(look.Filter, cg_colorFilter), setColour(look.Lift, cg_lift);
    setColour(look.Gamma, cg_gamma), setColour(look.Gain, cg_gain);
    const Curve* mixer[] = {&cg_mixerRedOutRedIn,   &cg_mixerRedOutGreenIn,   &cg_mixerRedOutBlueIn,
                            &cg_mixerGreenOutRedIn, &cg_mixerGreenOutGreenIn, &cg_mixerGreenOutBlueIn,
                            &cg_mixerBlueOutRedIn,  &cg_mixerBlueOutGreenIn,  &cg_mixerBlueOutBlueIn};
    for (int i = 0; i < 9; ++i) set(look.Mixer[size_t(i / 3)][i % 3], *mixer[i], 0.01f);  // in percent
    set(look.Toe, cg_toneMapping_toeStrength), set(look.Shoulder, cg_toneMapping_shoulderStrength);
    set(look.ToeLength, cg_toneMapping_toeLength), set(look.ShoulderLength, cg_toneMapping_shoulderLength);
    set(look.ShoulderAngle, cg_toneMapping_shoulderAngle);
    if (!cg_toneMapping_gamma.keys.empty()) look.Gamma *= cg_toneMapping_gamma.At(hour);
  }
  if (ssr_enableOverride)
    set(look.Mirrors, ssr_distanceFade), set(look.MirrorsFar, ssr_maximumMarchDistance),
        set(look.MirrorsEdge, ssr_vignette);
  if (v_enableOverride) set(look.Vignette, v_intensity), set(look.VignetteSoftness, v_smoothness);
}

float LookOverDay::Adapt(float exposure, float sun, float hour, float seconds) const {
  if (!ae_enableOverride || ae_minLuminance.keys.empty()) return 1;
  if (!ae_filteringValue1.keys.empty()) {
    const float low = ae_filteringValue0.At(hour) / 100, high = ae_filteringValue1.At(hour) / 100;
    sun = std::clamp(Ratio(sun - low, high - low), 0.f, 1.f);
  }
  const float wanted = glm::mix(ae_maxLuminance.At(hour), ae_minLuminance.At(hour), sun);
  return MoveTowards(exposure, wanted, seconds * (wanted > exposure ? ae_speedUp : ae_speedDown).At(hour));
}

void DynamicPostProcessTool::SetLand(const std::string& land) {
  if (VorlixSystem::Resource) SetCurves(VorlixSystem::Resource->GetScriptObject<LookOverDay>("Look_" + land));
}

LookOverDay& DynamicPostProcessTool::GetProfile() {
  auto own = m_curves ? std::make_shared<LookOverDay>(*m_curves) : std::make_shared<LookOverDay>();
  SetCurves(own);
  return *own;
}

void DynamicPostProcessTool::OnFrame() {
  const float time = C_DayNightChangeManager::GetTimeOfDayMainValue();
  const int quality = VorlixQualitySetProcess::Quality;
  if (m_curves && isWatched) {
    const float sun = GroundShadow::SunAt ? GroundShadow::SunAt(OriginShifterManager::RiderPosition()) : 1;
    m_exposure = m_curves->Adapt(m_exposure, sun, time * 24, Clock::FrameTime());
  }
  TheLook().Exposure = m_exposure;
  if (time == prevTime && quality == m_quality) return;
  prevTime = time, m_quality = quality;
  PictureLook look;
  if (m_curves) m_curves->Apply(look, time * 24);
  if (quality < 1 || !VorlixQualitySetProcess::PostEffects)
    look.Bloom = look.Fringes = look.Toe = look.Shoulder = look.ShoulderAngle = 0;
  if (quality < 2) look.Occlusion = 0;
  if (quality < 3) look.Mirrors = 0;
  look.Exposure = m_exposure;
  TheLook() = look;
}

void DynamicPostProcessTool::OnDisabled() { TheLook() = {}, prevTime = -1; }

void C_VorlixMapFPSManager::OnFrame() {
  constexpr double Interval = 5;
  constexpr float Smooth = 25;
  if (!GetFPSEven || Clock::RealTime() < m_nextSample) return;
  m_nextSample = Clock::RealTime() + Interval;
  NowFPS = GetFPSEven() / Smooth;
}

void LookOverDay::Describe(Description<LookOverDay>& type) {
  using T = LookOverDay;
  type.Offers<&T::ao_enableOverride, &T::ao_intensity, &T::ao_thicknessModifier>();
  type.Offers<&T::ae_enableOverride, &T::ae_filteringValue0, &T::ae_filteringValue1, &T::ae_minLuminance,
              &T::ae_maxLuminance, &T::ae_speedDown, &T::ae_speedUp>();
  type.Offers<&T::b_enableOverride, &T::b_intensity, &T::b_threshold, &T::b_softKnee, &T::b_clamp>();
  type.Offers<&T::ca_enableOverride, &T::ca_intensity>();
  type.Offers<&T::cg_enableOverride, &T::cg_temperature, &T::cg_tint, &T::cg_contrast, &T::cg_saturation,
              &T::cg_colorFilter, &T::cg_lift, &T::cg_gamma, &T::cg_gain>();
  type.Offers<&T::cg_mixerRedOutRedIn, &T::cg_mixerRedOutGreenIn, &T::cg_mixerRedOutBlueIn, &T::cg_mixerGreenOutRedIn,
              &T::cg_mixerGreenOutGreenIn, &T::cg_mixerGreenOutBlueIn, &T::cg_mixerBlueOutRedIn,
              &T::cg_mixerBlueOutGreenIn, &T::cg_mixerBlueOutBlueIn>();
  type.Offers<&T::cg_toneMapping_toeStrength, &T::cg_toneMapping_toeLength, &T::cg_toneMapping_shoulderStrength,
              &T::cg_toneMapping_shoulderLength, &T::cg_toneMapping_shoulderAngle, &T::cg_toneMapping_gamma>();
  type.Offers<&T::ssr_enableOverride, &T::ssr_maximumMarchDistance, &T::ssr_distanceFade, &T::ssr_vignette>();
  type.Offers<&T::v_enableOverride, &T::v_intensity, &T::v_smoothness>();
}
void DynamicPostProcessTool::Describe(Description<DynamicPostProcessTool>& type) {
  type.Offers<&DynamicPostProcessTool::profilePool, &DynamicPostProcessTool::SetLand>();
}
void C_VorlixMapFPSManager::Describe(Description<C_VorlixMapFPSManager>& type) {
  type.Offers<&C_VorlixMapFPSManager::NowFPS>();
}
static const Registered<DefaultProfile, LookOverDay, DynamicPostProcessTool, C_VorlixMapFPSManager> registered;

}  // namespace vorlix
