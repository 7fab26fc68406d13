#include "server/OneService_test.h"
#include "sport/service/Uploads.h"

namespace vorlix {
namespace {

using ActivitiesTest = OneService;

TEST_F(ActivitiesTest, KeepsARideOnceAndGivesItBack) {
  app.SignIn("rider", "ride1234");
  Reply sent = app.Upload(Ride(2503010830151));
  EXPECT_EQ(sent.code, 201);
  EXPECT_EQ(sent.data["activity_id"], Value(2503010830151));
  EXPECT_EQ(app.Upload(Ride(2503010830151)).code, 409);
  EXPECT_EQ(app.Upload(Value::Object({{"activity_id", 5}})).code, 400);
  EXPECT_EQ(app.Ask("PUT", "/sportrecord/", "no snappy", {{"X-Content-Encoding", "snappy"}}).code, 400);

  Value activity = app.Ask("GET", "/activity/2503010830151").data;
  EXPECT_EQ(activity["activity_file"]["activity_isCompleted"], Value(true));
  EXPECT_EQ(activity["activity_file"]["sport_mode"], Value("Cycling"));
  EXPECT_EQ(activity["activity_equip_device"]["device"]["device_id"], Value("laptop"));
  EXPECT_EQ(app.Ask("GET", "/activity/77").code, 404);
  EXPECT_THAT(app.Ask("GET", "/member/riderecord/route/").body, HasSubstr(R"("ride_id":"hill01","ride_count":1)"));
}

TEST_F(ActivitiesTest, RewardsARideAndRanksItsBestLap) {
  app.SignIn("rider", "ride1234");
  const Value before = app.Ask("GET", "/member/profile/").data, record = app.Ask("GET", "/member/record/").data;
  Value ride =
      Ride(2503010830151).Set("activity_new_coin", 5000).Set("activity_distance_km", 900);  // nobody believes it
  Value answer = app.Upload(ride.Set("activity_rawdata", Recording({600, 540}))).data;      // 11.4 km
  EXPECT_EQ(answer["new_exp"], Value(114.0));
  EXPECT_EQ(answer["new_coin"], Value(11));
  EXPECT_EQ(answer["daily_coin"], Value(10));
  ASSERT_EQ(answer["record_update_list"].Size(), 4u);  // three stretches and the whole
  EXPECT_EQ(LostBy<PersonalActivityResponse>(answer), "");
  Value whole = answer["record_update_list"].At(3);
  EXPECT_EQ(whole["rank_record_id"], Value("hill01_Full"));
  EXPECT_EQ(whole["rank_status"], Value("Add"));
  EXPECT_GT(whole["rank_current"]["ranking"].ToInteger(), 0);
  EXPECT_EQ(whole["rank_current"]["record_info"]["record_avgPower"], Value(200.0));
  EXPECT_EQ(whole["rank_current"]["record_info"]["record_effort"], Value(2)) << "in his second round";

  auto best = [&] { return app.Ask("GET", "/memberrecord/2/hill01_Full").data["record_duration"]; };
  EXPECT_EQ(best(), Value(540.0));
  EXPECT_EQ(app.Ask("GET", "/ranking/2/hill01_02_00").data["rank_record"]["record_info"]["record_duration"],
            Value(180.0));
  Value again = ride.Set("activity_id", 2503010830152).Set("activity_rawdata", Recording({660}));
  answer = app.Upload(again).data;
  EXPECT_EQ(answer["record_update_list"].Size(), 0u);
  EXPECT_EQ(answer["daily_coin"], Value(0));
  EXPECT_EQ(best(), Value(540.0));

  Value profile = app.Ask("GET", "/member/profile/").data;
  EXPECT_EQ(profile["member_total_exp"], Value(before["member_total_exp"].ToNumber() + 180));
  EXPECT_EQ(profile["member_coin"], Value(before["member_coin"].ToInteger() + 11 + 10 + 6));
  auto total = [](const Value& all) { return all["member_activity_totalDistance_km"].ToNumber(); };
  EXPECT_NEAR(total(app.Ask("GET", "/member/record/").data) - total(record), 18, 0.001);

  Value easier = Value(ride).Set("activity_id", 2503010830153).Set("activity_gradient", 0.5);
  answer = app.Upload(easier.Set("activity_rawdata", Recording({300}))).data;
  EXPECT_EQ(answer["record_update_list"].Size(), 0u) << "hills half as high aren't ranked";
  EXPECT_EQ(best(), Value(540.0));

  SetClock("2025-07-01 00:00:00");  // the next season begins
  EXPECT_TRUE(best().IsNull());
  EXPECT_EQ(app.Ask("GET", "/memberrecord/1/hill01_Full").data["record_duration"], Value(540.0));
}

// Round a loop every ride is stopped by its rider.
TEST_F(ActivitiesTest, CountsAFreeRideWithALapAsFinished) {
  app.SignIn("rider", "ride1234");
  auto finished = [&] { return app.Ask("GET", "/member/record/").data["member_freeride_complete_count"].ToInteger(); };
  const int64_t before = finished();
  const Value stopped = Ride(2503010830151).Set("activity_completed_flag", 0);
  app.Upload(Value(stopped).Set("activity_rawdata", Recording({})));
  EXPECT_EQ(finished(), before);
  app.Upload(Value(stopped).Set("activity_id", 2503010830152).Set("activity_rawdata", Recording({600})));
  EXPECT_EQ(finished(), before + 1);
}

// A run over a kilometre is recorded up to the last step before the line.
TEST_F(ActivitiesTest, RewardsTheLastKilometreToo) {
  app.SignIn("rider", "ride1234");
  Bytes recording;
  FromBase64(Recording({99}), recording);
  const float metres = 983;
  std::memcpy(recording.data() + recording.size() - 16, &metres, sizeof metres);
  const Value answer = app.Upload(Ride(2503010830160).Set("activity_rawdata", ToBase64(recording))).data;
  EXPECT_EQ(answer["new_coin"], Value(1));
  EXPECT_EQ(answer["daily_coin"], Value(10));
}

// A flipped bit in a sample once kept the service busy for good, looking for a level that nobody can reach.
TEST_F(ActivitiesTest, GivesNothingForDistancesThatNobodyRides) {
  app.SignIn("rider", "ride1234");
  Bytes recording;
  FromBase64(Recording({30}), recording);
  for (const uint32_t bits : {0x7f000000u, 0x7f800000u, 0xff000000u}) {  // the last sample's distance
    std::memcpy(recording.data() + recording.size() - 16, &bits, sizeof bits);
    const Value answer = app.Upload(Ride(2503010830160 + bits % 7).Set("activity_rawdata", ToBase64(recording))).data;
    EXPECT_EQ(answer["new_coin"], Value(0));
    EXPECT_EQ(answer["new_exp"], Value(0.0));
    EXPECT_LE(answer["record_update_list"].Size(), 2u) << "nor a place among the fastest: that's for what came before";
  }
}

TEST_F(ActivitiesTest, EstimatesWhatARunBurned) {
  app.SignIn("rider", "ride1234");
  Value run = Ride(2503010830152).Set("sport_mode", 1).Set("activity_weight", 72);
  app.Upload(run.Set("activity_rawdata", Recording({600})));  // 6 km
  EXPECT_NEAR(app.Ask("GET", "/activity/running/2503010830152").data["activity_burned_kcal"].ToNumber(), 432, 0.1);
}

TEST_F(ActivitiesTest, ARideShowsPowersAndEarnsBadges) {
  app.SignIn("jonas", "ride1234");  // he hasn't ridden yet
  auto coins = [&] { return app.Ask("GET", "/member/profile/").data["member_coin"].ToInteger(); };
  const int64_t before = coins();
  const size_t known = app.Ask("GET", "/cyclingability/get/0").data.Size();
  app.Upload(Ride(3).Set("activity_type", "Workout"));
  EXPECT_EQ(coins(), before) << "without samples nobody has ridden";
  for (int id : {1, 2}) {
    SCOPED_TRACE(id);
    app.Upload(Ride(id).Set("activity_type", "Workout").Set("activity_rawdata", Recording({60})));
    EXPECT_EQ(coins(), before + (id == 1 ? 10 : 30)) << "each level is paid once";
    const Value powers = app.Ask("GET", "/cyclingability/get/0").data;
    ASSERT_EQ(powers.Size(), known + 2)
        << "6 and 30 seconds; it's too short for 4 minutes, and the second is no better";
    EXPECT_EQ(powers.At(0)["ability_value"].ToNumber(), 200);
  }
  const std::string mails = app.Ask("GET", "/inboxs/0").body;
  EXPECT_THAT(mails, testing::AllOf(HasSubstr("Earned: To the plan"), HasSubstr("Finish 1 workout: +10"),
                                    HasSubstr("Finish 2 workouts: +20")));
}

}  // namespace
}  // namespace vorlix
