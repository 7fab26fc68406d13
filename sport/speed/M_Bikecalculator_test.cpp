#include "sport/speed/M_Bikecalculator.h"

#include <gtest/gtest.h>

namespace vorlix {

TEST(BikecalculatorTest, SpeedAndPowerAreEachOthersAnswer) {
  using C = M_Bikecalculator;
  C calculator;
  calculator.Rider_weight = 75, calculator.Bicycle_weight = 9, calculator.Distance = 40;
  // 0.5 × 0.388 × 1.1865 × v³ + 84 × 9.8 × 0.005 × v = 190 W
  float speed = calculator.Culator(C::CulatorType::Velocity, 200);
  EXPECT_NEAR(speed, 31.49f, 0.02f);
  EXPECT_NEAR(calculator.Time, 40 * 60 / speed, 0.01f);
  EXPECT_NEAR(calculator.Culator(C::CulatorType::Power, speed), 200, 1);

  C american = calculator;
  american.Units = C::BikecalculatorUnits::US, american.Temperature = 77;
  american.Rider_weight = 75 / 0.4536f, american.Bicycle_weight = 9 / 0.4536f, american.Distance = 40 / 1.609f;
  EXPECT_NEAR(american.Culator(C::CulatorType::Velocity, 200) * 1.609f, speed, 0.02f);

  float now = 0;
  for (int i = 0; i < 200; ++i) now = calculator.CulatorAccSpeed(now, 200, 0.1f);
  EXPECT_NEAR(now, speed, 0.1f);
}

TEST(BikecalculatorTest, RoundsHalvesToTheEvenNeighbour) {
  EXPECT_EQ(M_Bikecalculator::MakeDecimal2(0.125f), 0.12f);
  EXPECT_EQ(M_Bikecalculator::MakeDecimal2(0.375f), 0.38f);
  EXPECT_EQ(M_Bikecalculator::MakeDecimal2(0.05f), 0.05f);
}

}  // namespace vorlix
