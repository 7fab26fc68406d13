#include "sport/speed/HotfixPowerSpeed.h"

#include <gtest/gtest.h>

namespace vorlix {
namespace {

HotfixPowerSpeed Rider(float rider, float bike, float grade = 0) {
  HotfixPowerSpeed model;
  model.SetRiderWeight(rider);
  model.SetBikeWeight(bike);
  model.SetGrade(grade);
  return model;
}

TEST(PowerSpeedTest, SteadySpeedBalancesThePower) {
  struct Case {
    float power, grade, rider, speed;
  };
  // Solved separately, in double precision.
  for (auto c : {Case{100, 0, 70, 25.58f},
                 {200, 0, 70, 33.66f},
                 {300, 0, 70, 39.20f},
                 {200, 5, 70, 14.74f},
                 {200, 8, 75, 9.6f},
                 {0, -5, 75, 53.4f},
                 {0, 0, 75, 0},
                 {0, 3, 75, 0},
                 {-5000, -5, 75, 0}})
    EXPECT_NEAR(Rider(c.rider, 9, c.grade).GetSteadySpeed(c.power), c.speed, c.rider == 70 ? 0.006f : 0.06f)
        << c.power << " W at " << c.grade << " %";

  auto windy = Rider(70, 9);
  windy.SetWind(1);
  EXPECT_NEAR(windy.GetSteadySpeed(200), 33.05f, 0.006f);
  auto drafting = Rider(70, 9);
  drafting.SetAirDiscount(0.71f);
  EXPECT_GT(drafting.GetSteadySpeed(200), 40);

  // With the brakes on, a descent has a slower speed that holds.
  auto braking = Rider(75, 9, -5);
  float slower = braking.GetSteadySpeed(-100);
  EXPECT_GT(slower, 30);
  EXPECT_LT(slower, 53);
}

TEST(PowerSpeedTest, UpAtOnceAndDownByTheForces) {
  auto model = Rider(75, 9);
  const float steady = model.GetSteadySpeed(200);
  EXPECT_NEAR(model.GetInertiaSpeed(10, 200, 0.1f), 10 + (steady - 10) * 0.1f, 1e-4);
  for (float seconds : {1.f, 60.f, 1e9f}) EXPECT_EQ(model.GetInertiaSpeed(10, 200, seconds), steady);
  EXPECT_EQ(model.GetInertiaSpeed(60, 200, 1e9f), model.GetInertiaSpeed(60, 200, 60));
  EXPECT_NEAR(model.GetInertiaSpeed(steady + 0.01f, 200, 60), steady, 0.01f);
  EXPECT_LT(model.GetInertiaSpeed(30, 0, 1), 17) << "whoever stops pedalling on the flat brakes";
  EXPECT_EQ(model.GetInertiaSpeed(1, 0, 5), 0);

  // A second without power, as when a meter drops out, is made up for in a few.
  float speed = model.GetInertiaSpeed(steady, 0, 1), seconds = 0;
  for (; speed < 0.98f * steady; seconds += 0.02f) speed = model.GetInertiaSpeed(speed, 200, 0.02f);
  EXPECT_LT(seconds, 4);
}

TEST(PowerSpeedTest, OnceASecond) {
  SecondPowerSpeed model;
  model.SetRiderWeight(75), model.SetBikeWeight(9);
  for (int i = 0; i < 3; ++i) EXPECT_EQ(model.GetInertiaSpeed(10, 200, 0.25f), 10);
  const float steady = model.GetInertiaSpeed(10, 200, 0.25f);
  EXPECT_GT(steady, 30);
  const float slower = model.GetInertiaSpeed(steady + 10, 0, 1);
  EXPECT_GT(slower, steady);
  EXPECT_LT(slower, steady + 10);
}

TEST(PowerSpeedTest, NeverAnswersWithSomethingThatIsNoNumber) {
  float strange[] = {0, -1, 1e30f, -1e30f, NAN, INFINITY, -INFINITY};
  for (float a : strange)
    for (float b : strange)
      for (float c : strange) {
        HotfixPowerSpeed model = Rider(a, b, c);
        model.SetWind(a), model.SetAirDiscount(b), model.SetCrr(c);
        for (float result :
             {model.GetInertiaSpeed(a, b, c), Rider(a, 9, b).GetInertiaSpeed(20, c, 0.1f), model.GetSteadySpeed(a),
              model.CalculateSpeed(a, b, c, 0.1f), model.CalculateSpeed(70, 1, 90, a), model.AdjustSpeed(a, b),
              model.CalculateCadence(a, b, c), model.CalculateRunningCadence(170, a, b, c),
              model.CalculateRunningSpeed(a, b, 180, c)})
          ASSERT_TRUE(std::isfinite(result)) << a << " " << b << " " << c;
      }
}

TEST(PowerSpeedTest, CadenceTurnsAVirtualGear) {
  struct Case {
    float weight, slope, ratio;
  };
  for (auto c : {Case{30, 0, 3.4542696f},
                 {30, -10, 6.2576704f},
                 {30, -25, 6.2576704f},
                 {30, 10, 1.7118028f},
                 {30, 15, 1.7203096f},
                 {30, 25, 1.0903037f},
                 {130, 0, 2.7037918f}})
    EXPECT_FLOAT_EQ(HotfixPowerSpeed::CalculateGearRatio(c.weight, c.slope), c.ratio) << c.slope;

  HotfixPowerSpeed model, other;
  float target = 3.4542696f * 2.1111503f * 1.5f * 3.6f;
  EXPECT_NEAR(model.CalculateSpeed(30, 0, 90, 1), target * 0.1f, 1e-3);
  EXPECT_NEAR(model.CalculateSpeed(30, 0, 90, 10), target, 1e-3);
  EXPECT_EQ(other.CalculateSpeed(30, 0, 0, 1), 0);  // each rider has a speed of its own
  EXPECT_NEAR(HotfixPowerSpeed::CalculateCadence(target, 30, 0), 90, 1e-3);

  // Legs don't follow a bike that rolls from a descent into the next climb.
  EXPECT_EQ(HotfixPowerSpeed::PedalledCadence(70), 70);
  EXPECT_LT(HotfixPowerSpeed::PedalledCadence(105), HotfixPowerSpeed::PedalledCadence(190));
  EXPECT_LE(HotfixPowerSpeed::PedalledCadence(400), 110);
}

TEST(PowerSpeedTest, StepsAndRunningSpeedTellOfEachOther) {
  // 180 steps of a 1.75 m runner: 0.7 × 1.75 m × (1 + 0.1 + 0.1 × (0.3125 + 0.1)) a step
  HotfixRunSpeed runner;
  runner.SetHeight(1.75f), runner.SetWeight(70);
  EXPECT_NEAR(runner.RunSpeed(180), 4.194f, 0.001f);
  // 0.625 × 1.70 m × (1 + 0.1 + 0.025 + 0.01)
  EXPECT_NEAR(HotfixPowerSpeed::CalculateRunningCadence(170, 70, 10, 0), 166.667f / 1.2059f, 0.01f);
}

TEST(PowerSpeedTest, ScriptsCallItByName) {
  auto model = Rider(70, 9);
  auto& type = ClassOf<HotfixPowerSpeed>();
  auto call = [&](std::string_view name, std::vector<Value> values) {
    return type.Call(&model, name, values).ToNumber();
  };
  EXPECT_NEAR(call("GetSteadySpeed", {200}), 33.66, 0.006);
  EXPECT_NEAR(call("JetWeightToFrontalArea", {}), 0.4871, 1e-4);
  EXPECT_NEAR(call("JetWeightToFrontalArea", {70, 1, 9}), 0.5966, 1e-4);
}

}  // namespace
}  // namespace vorlix
