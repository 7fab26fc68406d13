#include "sport/workouts/PlanInfo.h"

#include <gtest/gtest.h>

namespace vorlix {
namespace {

TEST(PlanInfoTest, ReadsWhatItWrites) {
  const std::string head =
      "<plan_file><author>Ann</author><name/><description>Ride &amp; rest</description>"
      "<sportType>BIKE</sportType>";
  auto plan =
      PlanSystem::GetPlan(head + R"(<traningLengthInWeeks>8</traningLengthInWeeks><tags><tag name="climb"/></tags>
      <workouts><workout name="A" numOfRestDays="2"/><worout name="B"/><x name="C" numOfRestDays="1"/></workouts></plan_file>)",
                          "hills");
  ASSERT_TRUE(plan);
  EXPECT_EQ(plan->GetTotalNumberOfDays(), 6);
  const auto again = PlanSystem::GetPlan(PlanSystem::GetPlanDataString(*plan), "hills");
  ASSERT_TRUE(again);
  EXPECT_EQ(PlanSystem::GetPlanDataString(*again), PlanSystem::GetPlanDataString(*plan));
  EXPECT_EQ(again->GetTotalNumberOfDays(), 6);
  EXPECT_EQ(again->LengthInWeeks, 8);
  EXPECT_EQ(again->Description, "Ride & rest");

  EXPECT_TRUE(PlanSystem::GetPlan(head + "<trainingLengthInWeeks>4</trainingLengthInWeeks></plan_file>", "older"));
  EXPECT_FALSE(PlanSystem::GetPlan(head + "<traningLengthInWeeks>soon</traningLengthInWeeks></plan_file>", "x"));
  EXPECT_FALSE(PlanSystem::GetPlan("<workout_file/>", "x"));
}

}  // namespace
}  // namespace vorlix
