// Numbers that are read in a glance, with a pulse of 170: they keep still.
#pragma once
#include "engine/ui/Graphics.h"

namespace vorlix {

/// A number that changes when the rider did something, not when a sensor wavers between two values.
///
///   <SteadyText name="Speed" decimals="1" hold="1"/>
class SteadyText : public Text {
 public:
  void SetText(std::string text) override;
  void OnFrame() override;
  static void Describe(Description<SteadyText>& type);

 private:
  void Show(std::string text);

  int m_decimals = -1;  // always so many, so that digits keep their places; below 0: as it's given
  float m_hold = 0;     // seconds that one step back has to last before it's shown
  std::optional<std::string> m_given;
  std::string m_waiting;
  double m_until = 0;
  bool m_isRising = false;
};

}  // namespace vorlix
