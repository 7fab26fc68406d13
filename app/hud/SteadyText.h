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
  void Draw(Canvas2D& canvas, const Rect& area) override;
  float GetPreferredLength(int axis) const override;
  std::string GetText() const override;
  static void Describe(Description<SteadyText>& type);

 private:
  void Show(std::string text);

  int m_decimals = -1;  // always so many, so that digits keep their places; below 0: as it's given
  float m_hold = 0;     // seconds that one step back has to last before it's shown
  std::optional<std::string> m_given;
  std::string m_waiting;
  double m_until = 0;
  int m_direction = 0;            // of the last change: 1 up, -1 down
  mutable bool m_isSeen = false;  // it's the picture that asks, not somebody who wants the number
};

}  // namespace vorlix
