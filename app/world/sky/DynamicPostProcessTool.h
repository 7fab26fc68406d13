// The look of the finished picture changes over the day: warm evenings, blue nights.
#pragma once
#include "engine/base/Action.h"
#include "engine/base/values/Curve.h"
#include "engine/base/values/Gradient.h"
#include "engine/render/PictureLook.h"
#include "engine/scene/Component.h"

namespace vorlix {

/// content/settings/LookOverDay: one for each kind of land. Keys stand at hours, 0 to 24; what has none stays as it is.
/// A group that is switched off keeps the values that the picture's look has anyway.
struct LookOverDay {
  bool ao_enableOverride = true;  // corners grow dark: from High quality on
  Curve ao_intensity, ao_thicknessModifier;
  bool ae_enableOverride =
      true;  // eyes get used to the light: how bright they see the sun's and the shade, and how fast
  Curve ae_filteringValue0, ae_filteringValue1;  // percent of the sun below and above which more doesn't count
  Curve ae_minLuminance, ae_maxLuminance, ae_speedDown, ae_speedUp;
  bool b_enableOverride = true;  // light shines over its edges: from Medium quality on
  Curve b_intensity, b_threshold, b_softKnee, b_clamp;
  bool ca_enableOverride = true;
  Curve ca_intensity;
  bool cg_enableOverride = true;
  Curve cg_temperature, cg_tint, cg_contrast, cg_saturation;
  Gradient cg_colorFilter, cg_lift, cg_gamma, cg_gain;
  Curve cg_mixerRedOutRedIn, cg_mixerRedOutGreenIn, cg_mixerRedOutBlueIn;
  Curve cg_mixerGreenOutRedIn, cg_mixerGreenOutGreenIn, cg_mixerGreenOutBlueIn;
  Curve cg_mixerBlueOutRedIn, cg_mixerBlueOutGreenIn, cg_mixerBlueOutBlueIn;
  Curve cg_toneMapping_toeStrength, cg_toneMapping_toeLength, cg_toneMapping_shoulderStrength,
      cg_toneMapping_shoulderLength, cg_toneMapping_shoulderAngle, cg_toneMapping_gamma;
  bool ssr_enableOverride = true;  // water shows what stands behind it: at Ultra quality
  Curve ssr_maximumMarchDistance, ssr_distanceFade, ssr_vignette;
  bool v_enableOverride = true;
  Curve v_intensity, v_smoothness;

  void Apply(PictureLook& look, float hour) const;
  /// Brightness as eyes see it that are used to so much sun, a while after they were used to another.
  float Adapt(float exposure, float sun, float hour, float seconds) const;
  static void Describe(Description<LookOverDay>& type);
};

/// A look that a scene may keep for an hour; nobody reads it.
struct DefaultProfile {
  float Time = 0;
  std::string Profile;
  static void Describe(Description<DefaultProfile>& type) {
    type.Offers<&DefaultProfile::Time, &DefaultProfile::Profile>();
  }
};

/// On "Main" of a ride's scene. Reads its curves only when the hour has moved.
class DynamicPostProcessTool : public Component {
 public:
  /// Of a kind of land; one without a file of its own looks plain.
  void SetLand(const std::string& land);
  void SetCurves(std::shared_ptr<const LookOverDay> curves) { m_curves = std::move(curves), prevTime = -1; }
  /// Of this ride alone, to be changed: what's seen follows at once.
  LookOverDay& GetProfile();

  std::vector<DefaultProfile> profilePool;

  void OnFrame() override;
  void OnDisabled() override;
  static void Describe(Description<DynamicPostProcessTool>& type);

 private:
  std::shared_ptr<const LookOverDay> m_curves;
  float prevTime = -1, m_exposure = 1;
  int m_quality = -1;
};

/// How smooth the ride is drawn, for those who show less when it isn't. 1 stands for 25 pictures a second.
class C_VorlixMapFPSManager : public Component {
 public:
  Delegate<float()> GetFPSEven;
  float NowFPS = 30;

  void OnFrame() override;
  static void Describe(Description<C_VorlixMapFPSManager>& type);

 private:
  double m_nextSample = 0;
};

}  // namespace vorlix
