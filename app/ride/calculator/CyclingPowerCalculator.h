#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Widgets.h"

namespace vorlix {

/// For developers: what the ride's model makes of a speed or a power, side by side for several shares of the wind that
/// reach the rider. Masses are kg, the slope percent, speeds km/h, powers W.
class CyclingPowerCalculator : public Component {
 public:
  void TestPower();
  void TestSpeed();

  static float CalculatePower(float weight, float bikeWeight, float slope, float speed, float wind, float windFactor);
  static float CalculateFrontalArea(float weight, float bikeWeight, float slope);

  void OnStarted() override;
  static void Describe(Description<CyclingPowerCalculator>& type);

 private:
  struct Inputs;
  Inputs Read(const InputField& speedOrPower) const;

  Child<InputField> weightInput{this, "Form/weightInput"}, bikeWeightInput{this, "Form/bikeWeightInput"},
      slopeInput{this, "Form/slopeInput"}, windSpeedInput{this, "Form/windSpeedInput"},
      windResistanceFactorsInput{this, "Form/windResistanceFactorsInput"}, speedInput{this, "Form/speedInput"},
      powerInput{this, "Form/powerInput"};
  Child<Button> calculateButton{this, "Form/calculateButton"}, calculateButton2{this, "Form/calculateButton2"};
  Child<Text> resultText{this, "Result/Viewport/Content/resultText"};
};

}  // namespace vorlix
