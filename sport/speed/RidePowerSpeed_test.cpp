#include "sport/speed/RidePowerSpeed.h"

#include <gtest/gtest.h>

namespace vorlix {
namespace {

RidePowerSpeed Rider(float grade = 0) {
  RidePowerSpeed model;
  model.SetRiderWeight(75), model.SetBikeWeight(9), model.SetGrade(grade);
  return model;
}

/// Metres in ten minutes from the steady speed on, with so many frames a second.
double Metres(const RidePowerSpeed& model, int frames, float (*watts)(double)) {
  double metres = 0;
  float speed = model.GetSteadySpeed(200);
  for (int i = 0; i < 600 * frames; ++i) {
    speed = model.GetInertiaSpeed(speed, watts(double(i) / frames), 1.f / float(frames));
    metres += double(speed) / 3.6 / frames;
  }
  return metres;
}

TEST(RidePowerSpeedTest, TheSameWattsGoAsFarHoweverTheyAreSpread) {
  float (*patterns[])(double) = {
      [](double) { return 200.f; },
      [](double second) { return std::fmod(second, 2) < 1 ? 300.f : 100.f; },
      [](double second) { return std::fmod(second, 5) < 1 ? 1000.f : 0.f; },
      [](double second) { return std::fmod(second, 20) < 10 ? 250.f : 150.f; },
  };
  for (float grade : {-2.f, 0.f, 3.f, 8.f}) {
    const auto model = Rider(grade);
    const double steady = model.GetSteadySpeed(200) / 3.6 * 600;
    for (auto pattern : patterns)
      for (int frames : {5, 30, 144})
        EXPECT_NEAR(Metres(model, frames, pattern), steady, steady * 0.01)
            << grade << " %, pattern " << &pattern - patterns << ", " << frames << " frames a second";
  }
}

TEST(RidePowerSpeedTest, StartsAndRollsAsOnARoad) {
  const auto model = Rider();
  const float steady = model.GetSteadySpeed(200);
  EXPECT_GT(model.GetInertiaSpeed(0, 200, 0.02f), 0.5f) << "the first turn of the pedals is felt";
  float speed = 0, seconds = 0;
  for (; speed < 0.9f * steady; seconds += 0.02f) speed = model.GetInertiaSpeed(speed, 200, 0.02f);
  EXPECT_NEAR(seconds, 26, 2);

  EXPECT_GT(model.GetInertiaSpeed(steady, 0, 1), steady - 2) << "a meter that drops out costs next to nothing";
  for (speed = 43, seconds = 0; speed > 0 && seconds < 600; ++seconds) speed = model.GetInertiaSpeed(speed, 0, 1);
  EXPECT_GT(seconds, 60);
  EXPECT_LT(seconds, 240);

  // However steep it is: who pedals moves on, who doesn't stands, and nobody rolls back.
  for (float watts : {1.f, 20.f, 200.f}) {
    const auto climb = Rider(25);
    EXPECT_NEAR(climb.GetInertiaSpeed(30, watts, 60), climb.GetSteadySpeed(watts), 0.01f);
    EXPECT_GT(climb.GetInertiaSpeed(0, watts, 0.01f), 0);
    EXPECT_EQ(climb.GetInertiaSpeed(30, 0, 60), 0);
  }
  EXPECT_NEAR(Rider(-8).GetInertiaSpeed(0, 0, 60), Rider(-8).GetSteadySpeed(0), 3);
}

TEST(RidePowerSpeedTest, SpeedHasNoStepsWhereTheGradeHasNone) {
  float last = Rider(-3).GetSteadySpeed(200);
  for (float grade = -3; grade < 3; grade += 0.05f) {
    const float speed = Rider(grade).GetSteadySpeed(200);
    EXPECT_NEAR(speed, last, 0.5f) << grade;
    last = speed;
  }
}

TEST(RidePowerSpeedTest, NeverAnswersWithSomethingThatIsNoNumber) {
  const float strange[] = {0, -1, 1e30f, -1e30f, NAN, INFINITY, -INFINITY};
  for (float a : strange)
    for (float b : strange)
      for (float c : strange) {
        RidePowerSpeed model = Rider(a);
        model.SetWind(b), model.SetCrr(c);
        for (float speed : {model.GetInertiaSpeed(a, b, c), model.GetInertiaSpeed(20, 200, 0.1f)})
          ASSERT_TRUE(std::isfinite(speed) && speed >= 0) << a << " " << b << " " << c;
      }
}

}  // namespace
}  // namespace vorlix
