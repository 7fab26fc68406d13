#include <gtest/gtest.h>

#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"
#include "tools/debug/BleSamples.h"
#include "tools/debug/SlopeTools.h"
#include "tools/debug/TestScripts.h"

namespace vorlix {
namespace {

TEST(DebugTest, GradesAsATrainerHearsThem) {
  const std::pair<float, const char*> commands[] = {{5, "110000f4010000"},       {-1, "1100009cff0000"},
                                                    {0, "11000000000000"},       {2.567f, "11000000010000"},
                                                    {-0.001f, "11000000000000"}, {500, "110000ff7f0000"}};
  for (auto& [grade, command] : commands)
    EXPECT_EQ(SlopeTool::FTMSIndoorBikeSimulationParametersetTargetPower(grade), command) << grade;
}

TEST(DebugTest, ServosAndSensors) {
  using Channel = ServoReceiverSample::Channel;
  EXPECT_EQ((Channel{.RawValue = 0.5f}).GetValue(), 127);
  EXPECT_EQ((Channel{.IsInverted = true, .RawValue = 1}).GetValue(), 230);
  EXPECT_EQ((Channel{.RawValue = 1.4f}).GetValue(), 25) << "a push doesn't throw the servo to the other end";
  EXPECT_EQ(SensorTagSensor(SensorTag::baseUuid, "AA11", "AA12", "AA13").DataUuid,
            "F000AA11-0451-4000-B000-000000000000");
}

TEST(DebugTest, GradeBetweenTwoPlaces) {
  M_Grade tool;
  EXPECT_NEAR(tool.GetGarde("\"121.5,25.03_12\"", "121.5,25.04_43.2"), 31.2 / 3.12 / 1113.2 * 100, 1e-3);
  for (auto* odd : {"", "121.5,25.03", "121.5,25.03_1_2", "121.5_3", "a,b_3", "121.5,25.03_12"})
    EXPECT_EQ(tool.GetGarde("121.5,25.03_12", odd), 0) << odd;
  EXPECT_NEAR(M_Grade::Distance("121.5,25.03_12", "121.5,25.04_43.2"), 1.1132, 1e-4);
}

TEST(DebugTest, SectorInFrontOfSomebody) {
  Object& looker = Object::Make("Looker");
  auto& sector = looker.Add<TestTrans>();
  Object& target = Object::Make("Target");
  sector.Target = &target;
  const auto isSeenAt = [&](float distance, float angle) {
    target.SetPosition(AngleAxis(angle, Up) * Vec3(0, 0, distance));
    return sector.IsInside();
  };
  EXPECT_TRUE(isSeenAt(4, 0) && isSeenAt(4, -29));
  EXPECT_FALSE(isSeenAt(6, 0) || isSeenAt(4, 31));
  NewApp();
}

}  // namespace
}  // namespace vorlix
