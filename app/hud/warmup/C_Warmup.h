// The warm-up: the rider pedals against a gentle slope while the road is still being built.
#pragma once
#include "app/hud/warmup/UI_Loading_WarmUp.h"
#include "sport/ride/RideEnums.h"

namespace vorlix {

struct Readings;

class C_Warmup : public Component {
 public:
  void StartWarmup(SportMode sport);
  void CloseWarmup() { Init(); }
  bool IsRunning() const { return b_StartWarmup; }
  void OnFrame() override;
  static void Describe(Description<C_Warmup>& type);

 private:
  /// Of all samples that weren't 0.
  struct Average {
    float sum = 0;
    int count = 0;
    float Add(float value);
  };
  void Init();
  void RunStep();
  void SetWarmupSlope(float percent);
  float GetSpeedForType(const Readings& now, float seconds) const;
  static float GetRunSpeedForType(const Readings& now);

  bool b_StartWarmup = false, m_isRun = false;
  float WarmupTime = 0;
  int NextTime = 0;
  float m_speed = 0;  // km/h
  Average m_watt, m_speeds, m_heartRate, m_cadence, m_runCadence, m_runSpeeds;
};

}  // namespace vorlix
