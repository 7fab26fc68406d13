#include "sport/service/GroupRides.h"

#include "server/OneService_test.h"

namespace vorlix {
namespace {

struct GroupRidesTest : OneService {
  App mei{service.Address(), "tablet"};
  GroupRidesTest() {
    SetClock("2025-03-01 08:00:00");
    mei.SignIn("mei", "ride1234"), app.SignIn("jonas", "ride1234");
  }
};

TEST_F(GroupRidesTest, PlansRidesTogether) {
  auto put = [](App& who, const std::string& path, const Value& body) { return who.Ask("PUT", path, ToJson(body)); };
  auto list = [](App& who, const char* status, const char* filter = "None") {
    const std::string wish =
        fmt::format(R"({{"gr_status":"{}","gr_filter":"{}","page_number":1,"page_size":9}})", status, filter);
    return who.Ask("GET", "/grouprides/", "", {{"X-GroupRideListRequest", wish}}).data;
  };
  Value plan = FromJson(R"({"gr_title":"Monthly","gr_access":"Private","gr_mode":"Challenge","gr_sport":"Cycling",
    "gr_start_time":"2025-03-31 17:00:00.0000","gr_end_time":"2025-03-31 18:00:00.0000","gr_repeat":"Month",
    "gr_route_target":{"gr_route_id":"hill01","competition_type":"ITT","gr_end_segment":-1,"gr_loop_count":1}})");
  EXPECT_EQ(put(app, "/groupride/challenge/create/", Value(plan).Set("gr_end_time", "2025-03-31 16:00:00")).code, 400);
  EXPECT_EQ(put(app, "/groupride/challenge/create/", Value(plan).Set("gr_founder", 2)).code, 403);
  for (auto [what, value] : {std::pair("gr_loop_count", 2e9), {"gr_start_segment", 99}}) {  // nobody could ride that
    const Value wrong = Value(plan["gr_route_target"]).Set(what, value);
    EXPECT_EQ(put(app, "/groupride/challenge/create/", Value(plan).Set("gr_route_target", wrong)).code, 400) << what;
  }
  EXPECT_EQ(list(mei, "All")["total_groups"], Value(0));
  plan.Set("gr_members", Value::Array({Value::Object({{"gr_member_id", mei.member}})}));
  Reply made = put(app, "/groupride/challenge/create/", plan);
  ASSERT_EQ(made.code, 201);
  EXPECT_EQ(LostBy<ChallengeGroupRideInfo>(made.data), "");
  const std::string id = made.data["gr_info"]["gr_id"].ToText();

  EXPECT_THAT(mei.Ask("GET", "/inboxs/0").body,
              testing::AllOf(HasSubstr("Jonas Berg invites you to ride: Monthly"),
                             HasSubstr("Jonas Berg lädt dich zur Ausfahrt ein: Monatlich")));
  EXPECT_EQ(list(mei, "Scheduled")["gr_data"].At(0)["gr_is_joined"], Value(false));
  EXPECT_EQ(LostBy<GroupRideListInfo>(list(mei, "Scheduled")), "");
  EXPECT_EQ(put(mei, "/groupride/challenge/update/" + id, plan).code, 403);
  EXPECT_EQ(mei.Ask("PUT", "/groupride/" + id, id).code, 200);
  EXPECT_EQ(list(mei, "Scheduled")["gr_data"].At(0)["gr_accept_member_count"], Value(2));
  App stranger(service.Address(), "phone");
  stranger.SignIn("rider", "ride1234");
  EXPECT_EQ(stranger.Ask("GET", "/groupride/challenge/" + id).code, 404);
  EXPECT_EQ(stranger.Ask("PUT", "/groupride/" + id, id).code, 400);

  // The month after has no 31st.
  SetClock("2025-03-31 17:30:00");
  EXPECT_EQ(list(mei, "Scheduled")["gr_data"].At(0)["gr_start_time"], Value("2025-04-30 17:00:00.0000"));
  EXPECT_EQ(list(mei, "Started")["total_groups"], Value(1));
  const std::string again = list(mei, "Scheduled")["gr_data"].At(0)["gr_id"].ToText();
  EXPECT_THAT(mei.Ask("GET", "/inboxs/0").body, HasSubstr("vorlix://groupride/" + again + "/Challenge"))
      << "she said yes to the last one";
  Value second = Value(plan).Set("gr_title", "Second").Set("gr_start_time", "2025-03-31 17:20:00.0000");
  second.Set("gr_sport", "Running");
  second.Remove("gr_repeat");
  second.Set("gr_mark", "once");
  const Reply made2 = put(app, "/groupride/challenge/create/", second);
  EXPECT_EQ(made2.code, 201);
  EXPECT_EQ(put(app, "/groupride/challenge/create/", second).data["gr_info"]["gr_id"], made2.data["gr_info"]["gr_id"])
      << "whose answer got lost";
  EXPECT_EQ(list(mei, "Played")["gr_data"].At(0)["gr_title"], Value("Second")) << "the last one first";
  EXPECT_EQ(list(mei, "Played", "Join")["total_groups"], Value(1)) << "she hasn't said yes to the second one";
  EXPECT_THAT(mei.Ask("GET", "/inboxs/0").body, HasSubstr("Jonas Berg invites you to run: Second"));
  EXPECT_EQ(mei.Ask("DELETE", "/groupride/" + id).code, 200);  // she leaves
  EXPECT_EQ(app.Ask("GET", "/groupride/challenge/" + id).data["gr_members"].Size(), 1u);
  EXPECT_EQ(app.Ask("DELETE", "/groupride/" + id).code, 400) << "others are riding";
  const std::string next = list(app, "Scheduled")["gr_data"].At(0)["gr_id"].ToText();
  EXPECT_EQ(app.Ask("DELETE", "/groupride/" + next).code, 200);  // he calls it off
  EXPECT_EQ(app.Ask("GET", "/groupride/challenge/" + next).code, 404);
}

TEST_F(GroupRidesTest, AsksAgainWhoSaidYes) {
  const std::string plan = R"({"gr_title":"Weekly","gr_access":"Public","gr_mode":"Challenge","gr_sport":"Cycling",
    "gr_start_time":"2025-03-02 18:00:00.0000","gr_end_time":"2025-03-02 19:00:00.0000","gr_repeat":"Week",
    "gr_route_target":{"gr_route_id":"hill01","competition_type":"ITT","gr_end_segment":-1,"gr_loop_count":2}})";
  const std::string id = app.Ask("PUT", "/groupride/challenge/create/", plan).data["gr_info"]["gr_id"].ToText();
  mei.Ask("PUT", "/groupride/" + id, id);
  const size_t before = mei.Ask("GET", "/inboxs/0").data.Size();
  for (const char* time : {"2025-03-02 18:30:00", "2025-03-09 18:30:00"}) {
    SetClock(time);
    EXPECT_EQ(mei.Ask("GET", "/inboxs/0").data.Size(), before + 1) << "she hasn't answered the second time";
  }
  auto listAfter = [&](std::initializer_list<const char*> times) {  // the computer's clock was wrong
    for (const char* time : times) {
      SetClock(time);
      app.Ask("GET", "/ping/");
    }
    return app.Ask("GET", "/grouprides/").body;
  };
  const auto isBack = testing::AllOf(HasSubstr("2025-03-16 18:00"), HasSubstr("2025-03-23 18:00"));
  const std::string list = listAfter({"2027-03-09 18:30:00", "2025-03-09 18:40:00"});
  EXPECT_THAT(list, testing::AllOf(isBack, testing::Not(HasSubstr("2027"))));
  EXPECT_THAT(listAfter({"2027-03-09 18:30:00", "2027-03-16 18:30:00", "2025-03-09 18:50:00"}),
              testing::AllOf(isBack, testing::Not(HasSubstr("2027-03-21"))))
      << "for weeks";
}

TEST_F(GroupRidesTest, TellsRidersWhatBecomesOfThePlan) {
  Value plan = FromJson(R"({"gr_title":"Two laps","gr_access":"Public","gr_mode":"Challenge","gr_sport":"Cycling",
    "gr_start_time":"2025-03-02 18:00:00.0000","gr_end_time":"2025-03-02 19:00:00.0000",
    "gr_route_target":{"gr_route_id":"hill01","competition_type":"ITT","gr_end_segment":-1,"gr_loop_count":2}})");
  const std::string id = app.Ask("PUT", "/groupride/challenge/create/", ToJson(plan)).data["gr_info"]["gr_id"].ToText();
  mei.Ask("PUT", "/groupride/" + id, id);
  auto update = [&] { EXPECT_EQ(app.Ask("PUT", "/groupride/challenge/update/" + id, ToJson(plan)).code, 200); };
  auto mails = [&] { return mei.Ask("GET", "/inboxs/0").body; };
  plan.Set("gr_title", "2 laps"), update();
  EXPECT_THAT(mails(), testing::Not(HasSubstr("2 laps"))) << "it's the same ride";
  plan.Set("gr_sport", "Running"), update();
  EXPECT_THAT(mails(), testing::AllOf(HasSubstr("Jonas Berg has changed the plan: 2 laps"),
                                      HasSubstr("vorlix://groupride/" + id + "/Challenge")));
  plan.Set("gr_title", "Two late laps").Set("gr_start_time", "2025-03-02 18:30:00.0000"), update();
  EXPECT_THAT(mails(), testing::AllOf(HasSubstr("plan: Two late laps"), testing::Not(HasSubstr("plan: 2 laps"))))
      << "the last word is enough";
  app.Ask("DELETE", "/groupride/" + id);
  EXPECT_THAT(mails(), testing::AllOf(HasSubstr("Jonas Berg has called it off: Two late laps"),
                                      testing::Not(HasSubstr("vorlix://groupride/" + id + "/"))));
  EXPECT_THAT(app.Ask("GET", "/inboxs/0").body, testing::Not(HasSubstr("called it off"))) << "he knows";
}

TEST_F(GroupRidesTest, KnowsHowFarEachOfAGroupCame) {
  const Value plan = FromJson(R"({"gr_title":"Two laps","gr_access":"Public","gr_mode":"Challenge","gr_sport":"Cycling",
    "gr_start_time":"2025-03-01 08:10:00.0000","gr_end_time":"2025-03-01 09:00:00.0000",
    "gr_route_target":{"gr_route_id":"hill01","competition_type":"ITT","gr_end_segment":-1,"gr_loop_count":2}})");
  const Value info = app.Ask("PUT", "/groupride/challenge/create/", ToJson(plan)).data["gr_info"];
  const std::string id = info["gr_id"].ToText();
  mei.Ask("PUT", "/groupride/" + id, id);

  Value ride = Ride(2503010810001).Set("activity_type", "GroupRide").Set("activity_title", info["gr_uid"]);
  mei.Upload(Value(ride).Set("activity_id", 2503010800001).Set("activity_rawdata", Recording({300, 300})));
  EXPECT_EQ(app.Ask("GET", "/groupride/challenge/" + id).data["gr_ranks"].Size(), 0u) << "it begins in ten minutes";
  SetClock("2025-03-01 08:20:00");
  mei.Upload(Value(ride).Set("activity_completed_flag", 0).Set("activity_rawdata", Recording({270})));
  app.Upload(ride.Set("activity_rawdata", Recording({300, 300})));
  const Value results = app.Ask("GET", "/groupride/challenge/" + id).data["gr_ranks"];
  ASSERT_EQ(results.Size(), 2u);
  EXPECT_EQ(results.At(0)["member_display_name"], Value("Jonas Berg"));
  EXPECT_EQ(results.At(0)["ranking"], Value(1));
  EXPECT_EQ(results.At(1)["ranking"], Value(0)) << "whoever stops early has no place";
  EXPECT_NEAR(results.At(1)["record_info"]["record_distance"].ToNumber(), 2700, 20);
  EXPECT_EQ(app.Ask("GET", "/runningrank/" + info["gr_uid"].ToText() + "_ExFull").data.Size(), 2u);

  // Lists show it by its name, also to those who look at each other's lines.
  EXPECT_EQ(app.Ask("GET", "/activities/").data["activity_data"].At(0)["activity_title"], Value("Two laps"));
  EXPECT_EQ(mei.Ask("GET", "/activity/2503010810001").data["activity_file"]["activity_title"], Value("Two laps"));
}

// All of a workout comes before a part of it, then watts for each kilogram count.
TEST_F(GroupRidesTest, RanksThoseWhoTrainedTogether) {
  App robin(service.Address(), "phone");
  robin.SignIn("rider", "ride1234");
  const Value hills =
      app.Ask("GET", "/trainingplan/workouts/1", "", {{"X-TrainingWorkoutListRequest", R"({"workout_filter":"All"})"}})
          .data["workout_data"]
          .At(0);
  const Value plan = FromJson(R"({"gr_title":"Hills","gr_access":"Public","gr_mode":"Workout","gr_sport":"Cycling",
    "gr_start_time":"2025-03-01 08:10:00.0000","gr_end_time":"2025-03-01 09:00:00.0000"})")
                         .Set("gr_workout_target", Value::Object({{"workout_id", hills["workout_id"]}}));
  const Value info = app.Ask("PUT", "/groupride/workout/create/", ToJson(plan)).data["gr_info"];
  const std::string id = info["gr_id"].ToText();
  mei.Ask("PUT", "/groupride/" + id, id), robin.Ask("PUT", "/groupride/" + id, id);
  auto results = [&](const char* order = "Duration") {
    const std::string wish = fmt::format(R"({{"segment_id":"{}_ExFull","record_section":{},"rank_order":"{}"}})",
                                         info["gr_uid"].ToText(), info["gr_section"].ToInteger(), order);
    return mei.Ask("GET", "/rankings/workout/", "", {{"X-SegmentRankListRequest", wish}});
  };
  EXPECT_EQ(results().code, 404);
  SetClock("2025-03-01 08:20:00");

  auto ride = [&](App& who, int64_t number, int seconds, double weight) {
    Value record = Ride(number).Set("activity_type", "GroupRide").Set("activity_title", info["gr_uid"]);
    record.Set("activity_weight", weight).Set("activity_rawdata", Recording({seconds}));
    EXPECT_EQ(who.Upload(record).code, 201);
  };
  ride(robin, 2503010810000, 600, 1);   // nobody weighs that
  ride(robin, 2503010810001, 300, 50);  // though he says that he has finished it
  ride(app, 2503010810003, 600, 80);
  ride(mei, 2503010810002, 300, 60);  // her trainer lost its power, and she came back
  ride(mei, 2503010811002, 600, 60);
  ride(mei, 2503010821002, 60, 60);
  const Value list = results().data;
  EXPECT_EQ(LostBy<SegmentRankListInfo>(list), "");
  std::string places;
  for (const Value& row : list["rank_data"].Items())
    places += row["ranking"].ToText() + " " + row["member_display_name"].ToText() + "; ";
  EXPECT_EQ(places, "1 Mei Lin; 2 Jonas Berg; 0 Robin Rider; ");
  EXPECT_EQ(results("MaxPower").data["rank_data"].At(1)["ranking"], Value(1)) << "all had the same top power";

  const Value others = mei.Ask("GET", "/activity/2503010810003").data;
  EXPECT_NE(others["activity_file"]["activity_rawdata"].ToText(), "");
  EXPECT_EQ(others["activity_equip_device"], Value::Object()) << "nobody else's business";
}

}  // namespace
}  // namespace vorlix
