// The lamp on a rider's bike.
#pragma once
#include "engine/stage/Light.h"

namespace vorlix {

/// Sits beside a `Light` on the handlebar and looks at its target. It takes over as the daylight goes.
class PlayerLight : public Component {
 public:
  void SetTarget(Object* i_target) { m_target = i_target; }
  /// Keeps how bright it is and how far it reaches, as the usual values.
  void SetLight();
  /// Half of that, as for riders who are seen beside others.
  void SetIntensityModified() { Set(m_intensityMultiplier, m_rangeMultiplier); }
  void SetIntensityDefault() { Set(1, 1); }

  void OnFrame() override;
  static void Describe(Description<PlayerLight>& type);

 private:
  void Set(float intensity, float range);

  Ref<Object> m_target;
  float m_defaultIntensity = -1, m_defaultRange = -1, m_intensity = -1;
  float m_intensityMultiplier = 0.5f, m_rangeMultiplier = 0.5f;
};

}  // namespace vorlix
