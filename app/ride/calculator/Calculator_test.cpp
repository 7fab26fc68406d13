#include <gmock/gmock.h>

#include "app/ride/calculator/CyclingPowerCalculator.h"
#include "app/ui/TestPage_test.h"

namespace vorlix {
namespace {

struct PowerCalculator : TestPage {
  PowerCalculator() { Make("development/CyclingPowerCalculator.xml"); }
  std::string Result() const { return TextOf("Result/Viewport/Content/resultText"); }
  /// From field to field, as a person writes.
  void Fill(const std::vector<std::string>& texts) {
    for (auto& text : texts) {
      if (&text != &texts.front()) EventSystem::Key("Tab");
      EventSystem::Type(text);
      Run(0.02f);
    }
  }
};

TEST_F(PowerCalculator, GivesPowerForASpeedAndSpeedForAPower) {
  Fill({"75", "9", "2", "5", "1,0.5", "30"});
  EventSystem::Key("Tab");
  EXPECT_EQ(EventSystem::GetSelected(), page->Find("Form/calculateButton"));
  EventSystem::Key("Return");
  Run(0.02f);
  // v · (m·g·(sin + 0.005·cos) + ½·ρ·cd·A·(factor · air speed)²) / 0.95
  const float v = 30 / 3.6f, air = 35 / 3.6f, area = 74 * 0.0077529633f + 0.061656613f;
  for (float factor : {1.f, 0.5f}) {
    const float grade = std::atan(0.02f), drag = 0.315f * 1.22601f * area * air * air * factor * factor;
    const float power = v * (84 * 9.80665f * (std::sin(grade) + 0.005f * std::cos(grade)) + drag) / 0.95f;
    EXPECT_NEAR(CyclingPowerCalculator::CalculatePower(75, 9, 2, 30, 5, factor), power, 0.02f);
    EXPECT_THAT(Result(), testing::HasSubstr(fmt::format("Factor : \n{}\nPower Output : \n{}.", factor, int(power))));
  }
  SavePicture("power-calculator.png");

  Click("Form/powerInput");
  EventSystem::Type("200");
  Click("Form/calculateButton2");
  const float speed = std::stof(Result().substr(Result().find("Speed : \n") + 9));
  EXPECT_NEAR(CyclingPowerCalculator::CalculatePower(75, 9, 2, speed, 5, 1), 200, 0.01f);
}

TEST_F(PowerCalculator, KeepsItsResultWhenANumberIsWrong) {
  Fill({"75", "9", "0", "0", "1", "30"});
  Click("Form/calculateButton");
  const std::string before = Result();
  EXPECT_THAT(before, testing::StartsWith("Frontal Area : \n"));
  page->Find("Form/slopeInput")->Get<InputField>()->SetText("steep");
  Click("Form/calculateButton");
  EXPECT_EQ(Result(), before);
}

TEST(PowerCalculatorModel, AStrongTailWindPushes) {
  EXPECT_LT(CyclingPowerCalculator::CalculatePower(75, 9, 0, 20, -40, 1),
            CyclingPowerCalculator::CalculatePower(75, 9, 0, 20, -20, 1));
}

}  // namespace
}  // namespace vorlix
