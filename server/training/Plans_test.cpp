#include "server/OneService_test.h"
#include "server/base/Call.h"
#include "sport/service/Workouts.h"

namespace vorlix {
namespace {

using PlansTest = OneService;

TEST_F(PlansTest, LeadsThroughATrainingPlan) {
  app.SignIn("rider", "ride1234");
  EXPECT_EQ(LostBy<std::vector<TrainingPlanData>>(app.Ask("GET", "/trainingplan/plans/").data), "");
  EXPECT_EQ(LostBy<std::vector<PlanWorkoutDetail>>(app.Ask("GET", "/trainingplan/detail/1").data), "");
  const httplib::Headers all{{"X-TrainingWorkoutListRequest", R"({"workout_filter":"All"})"}};
  EXPECT_EQ(LostBy<TrainingWorkoutListInfo>(app.Ask("GET", "/trainingplan/workouts/1", "", all).data), "");
  const std::string begin = R"({"plan_id":"1","start_time":"2025-03-30"})";
  for (int i = 0; i < 2; ++i) EXPECT_EQ(app.Ask("POST", "/trainingplan/reserve/", begin).code, 201);
  auto days = [&] { return app.Ask("GET", "/trainingplan/reserve/").data; };
  ASSERT_EQ(days().Size(), 4u) << "the second beginning takes the first one's place";
  EXPECT_EQ(LostBy<std::vector<TrainingResult>>(days()), "");
  EXPECT_EQ(days().At(1)["workout_start_time"], Value("2025-04-01 12:00:00.0000"));
  const std::string done = fmt::format(R"({{"plan_result_id":{},"workout_state":1,"workout_completion_rate":0.95}})",
                                       days().At(0)["plan_result_id"].ToInteger());
  App other(service.Address(), "tablet");
  other.SignIn("mei", "ride1234");
  EXPECT_EQ(other.Ask("PUT", "/trainingplan/result/", done).code, 404);
  EXPECT_EQ(app.Ask("PUT", "/trainingplan/result/", done).code, 200);
  EXPECT_EQ(days().At(0)["workout_state"], Value(1));
  const std::string end =
      fmt::format(R"({{"reserve_id":{},"reserve_state":2}})", days().At(0)["reserve_id"].ToInteger());
  EXPECT_EQ(app.Ask("PUT", "/trainingplan/reserve/", end).code, 200);
  EXPECT_EQ(days().Size(), 0u);
}

TEST_F(PlansTest, KeepsAMembersOwnWorkouts) {
  app.SignIn("rider", "ride1234");
  App mei(service.Address(), "tablet");
  mei.SignIn("mei", "ride1234");
  const std::string mine =
      R"({"Name":"Secret","Data":"<workout_file><workout><SteadyState Duration='600' Power='0.8'/></workout></workout_file>","Mark":"m1"})";
  const Value id = app.Ask("POST", "/lesson/", mine).data;
  EXPECT_EQ(app.Ask("POST", "/lesson/", mine).data, id) << "its answer had got lost";
  EXPECT_EQ(app.Ask("GET", "/lessons/").data.Size(), 1u);
  EXPECT_NE(mei.Ask("POST", "/lesson/", mine).data, id);
  auto plan = [&](App& who, const std::string& way = "create/") {
    const DateTime now = *ParseDate(app.Ask("GET", "/member/account/").data["member_login_time"].ToText());
    Value ride = Value::Object(
        {{"gr_title", "With it"}, {"gr_mode", "Workout"}, {"gr_workout_target", Value::Object({{"workout_id", id}})}});
    ride.Set("gr_start_time", WireDate(now.AddSeconds(600))).Set("gr_end_time", WireDate(now.AddSeconds(6000)));
    return who.Ask("PUT", "/groupride/workout/" + way, ToJson(ride));
  };
  EXPECT_EQ(plan(mei).code, 400) << "she can't read it by its number";
  const Value ride = plan(app).data;
  EXPECT_EQ(ride["gr_workout"]["workout_title"], Value("Secret"));
  EXPECT_EQ(app.Ask("DELETE", fmt::format("/lesson/{}", id.ToInteger())).code, 200);
  EXPECT_EQ(app.Ask("GET", "/lessons/").data.Size(), 0u);
  const std::string number = ride["gr_info"]["gr_id"].ToText();
  EXPECT_EQ(mei.Ask("GET", "/groupride/workout/" + number).data["gr_workout"]["workout_title"], Value("Secret"))
      << "the group still rides it";
  EXPECT_EQ(plan(app, "update/" + number).code, 200) << "and may be told of another hour";
}

}  // namespace
}  // namespace vorlix
