// The lower left corner: what the rider gives.
#pragma once
#include <span>

#include "app/hud/panel/RidePanel.h"

namespace vorlix {

/// A band of effort: what it's called, from which percent on, and its colour.
struct ZoneLevel {
  std::string_view text;
  int value;
  Colour color;
};

/// A ring that fills with the effort, and the sensors beside it. A sensor that isn't there shows "–".
class OutputGauge : public RidePanel {
 public:
  using String = const std::string&;
  static constexpr float MIN_POWER_DEGREE = 53.6f, MAX_POWER_DEGREE = 306.4f;  // the ring's ends, clockwise from below
  static constexpr std::string_view TEXT_DEFAULT_VALUE = "0", TEXT_UNUSED_VALUE = "–";

  void SetLevelValue(bool isUsed, String value) { Show(*_levelValueTxt, isUsed, value); }
  void SetCadenceValue(bool isUsed, String value) { Show(*_cadenceValueTxt, isUsed, value); }
  void SetHeartRateValue(bool isUsed, String value) { Show(*_heartRateValueTxt, isUsed, value); }
  /// The row comes with its first value: most riders wear no monitor.
  void SetBloodSugarValue(bool isUsed, String value);
  void SetLevelValue(String value) { SetLevelValue(true, value); }
  void SetCadenceValue(String value) { SetCadenceValue(true, value); }
  void SetHeartRateValue(String value) { SetHeartRateValue(true, value); }
  void SetBloodSugarValue(String value) { SetBloodSugarValue(true, value); }
  void SetLevelDisplay(bool isActive) { _levelItem->SetActive(isActive); }
  static void Describe(Description<OutputGauge>& type);

 protected:
  static void Show(Text& text, bool isUsed, String value);
  void ShowNoReadings();
  /// Measures the ring and empties it.
  void InitArc();
  /// A fifth of the way to a ratio of 0 to 1, which is cut to these ends. Gives the one that's shown now.
  float MoveArc(float ratio);

  Child<> _levelItem{this, "Layout/UI_Level"};
  Child<Text> _levelValueTxt{this, "Layout/UI_Level/Value"};
  Child<Text> _cadenceValueTxt{this, "Layout/UI_Cadence/Value"};
  Child<Text> _heartRateValueTxt{this, "Layout/UI_HeartRate/Value"};
  Child<> _bloodSugarItem{this, "Layout/UI_BloodSugar"};
  Child<Text> _bloodSugarValueTxt{this, "Layout/UI_BloodSugar/Value"};
  Child<Image> _powerProgressMaskImg{this, "UI_Power/Progress/Mask"};
  Child<Image> _powerStartImg{this, "UI_Power/Progress/Start"};
  Child<Image> _powerEndImg{this, "UI_Power/Progress/End"};

 private:
  float m_radius = 0;  // on which the ring's end moves
};

/// With the zone of the effort and the speed in the ring.
class ZoneGauge : public OutputGauge {
 public:
  /// The zone at a place on the ring, 0 to 1.
  const ZoneLevel& GetZoneLevel(float ratio) const;
  void SetSpeedValue(String value) { _speedValueTxt->SetText(value); }
  static void Describe(Description<ZoneGauge>& type);

 protected:
  ZoneGauge(std::span<const ZoneLevel> zones, float fullPercent) : m_zoneLevels(zones), m_full(fullPercent) {}
  void ShowEffort(float ratio);
  float FullShare() const { return m_full * 0.01f; }

  Child<Text> _powerZoneTxt{this, "UI_Power/Zone"};
  Child<Text> _speedValueTxt{this, "UI_Power/Speed"};

 private:
  std::span<const ZoneLevel> m_zoneLevels;
  float m_full;  // percent of the rider's threshold that fill the ring
};

/// A cyclist's: power.
class RideUI_OutputInfo : public ZoneGauge {
 public:
  RideUI_OutputInfo();
  void Init();
  /// Both in watts.
  void SetPowerValue(int value, int ftp);
  static void Describe(Description<RideUI_OutputInfo>& type);

 private:
  Child<Text> _powerValueTxt{this, "UI_Power/Value"};
};

/// A runner's: pace. It stands on the same object as the cyclist's and shows the same ring.
class RunningUI_OutputInfo : public ZoneGauge {
 public:
  RunningUI_OutputInfo();
  /// The threshold pace in seconds for a kilometre.
  void Init(int threshold);
  void SetTimeSpeedValue(float kmh, int threshold);
  static void Describe(Description<RunningUI_OutputInfo>& type);

 private:
  Child<Text> _powerValueTxt{this, "UI_Power/TimeSpeed/Value"};
};

/// In a workout: how much of the target is reached. The ring glows once it's all of it.
class RideUI_WorkoutOutputInfo : public OutputGauge {
 public:
  using OutputGauge::SetCadenceValue;
  void Init();
  void SetPowerRatio(float ratio);
  void SetPowerValue(String value) { _powerValueTxt->SetText(value); }
  void SetPowerValue(String value, bool /*isReached*/) { SetPowerValue(value); }  // that's what the glow says
  // Below the power stands its target, or that there's none.
  void SetPowerTarget(String value);
  void SetPowerFree(String value, float scale);
  void RemovePowerTarget() { _powerTargetTxt->SetActive(false); }
  void RemovePowerFree() { _powerFreeTxt->SetActive(false); }
  void SetCadenceValue(bool isUsed, String value, bool isReached);
  void SetCadenceValue(String value, bool isReached) { SetCadenceValue(true, value, isReached); }
  void SetCadenceTarget(String target);
  void RemoveCadenceTarget() { _cadenceTargetTxt->SetActive(false); }
  void SetPowerHint(bool isActive);
  static void Describe(Description<RideUI_WorkoutOutputInfo>& type);

 private:
  Step FadeGlow(float alpha);

  Child<Image> _cadenceIconImg{this, "Layout/UI_Cadence/Icon"};
  Child<Text> _cadenceTargetTxt{this, "Layout/UI_Cadence/Target"};
  Child<Image> _powerGlowImg{this, "UI_Power/Glow"};
  Child<Text> _powerValueTxt{this, "UI_Power/Value"};
  Child<Text> _powerTargetTxt{this, "UI_Power/Target"};
  Child<Text> _powerFreeTxt{this, "UI_Power/Free"};
  StyleColour targetColor, notReachedColor;
  float _currentTargetAlpha = 0;
  Step m_fading;
};

}  // namespace vorlix
