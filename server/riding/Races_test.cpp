#include "server/riding/Races.h"

#include "server/OneService_test.h"
#include "sport/service/Routes.h"

namespace vorlix {
namespace {

using RacesTest = OneService;

TEST_F(RacesTest, RunsARaceFromItsListToItsResult) {
  SetClock("2025-03-01 08:01:00");
  app.SignIn("rider", "ride1234");
  const Value race = app.Ask("GET", "/competitions/").data.At(0);
  EXPECT_EQ(race["competition_start_time"], Value("2025-03-01 08:05:00.0000"));
  const std::string place = fmt::format("/ranking/{}/evening_ExFull", race["competition_section"].ToInteger());
  EXPECT_EQ(app.Ask("GET", place).data["rank_is_exist"], Value(false));

  Value ride = Ride(2503010805001).Set("activity_type", "Competition").Set("activity_title", "evening");
  ride.Set("activity_create_time", "2025-03-01 08:05:00.0000").Set("activity_end_time", "2025-03-01 08:15:00.0000");
  auto hasResult = [&](int64_t id, std::initializer_list<int> laps) {
    const Value sent = app.Upload(Value(ride).Set("activity_id", id).Set("activity_rawdata", Recording(laps))).data;
    return sent["record_update_list"].Size() > 0;
  };
  EXPECT_FALSE(hasResult(2503010805004, {300, 270})) << "it begins in four minutes";
  SetClock("2025-03-01 08:15:00");
  EXPECT_FALSE(hasResult(2503010805001, {300})) << "one lap of two is no result";
  ride.Set("activity_id", 2503010805002).Set("activity_rawdata", Recording({300, 270}));
  const Value change = app.Upload(ride).data["record_update_list"].At(0);
  EXPECT_EQ(change["rank_record_id"], Value("evening_ExFull"));
  EXPECT_EQ(change["rank_status"], Value("Add"));
  EXPECT_EQ(app.Ask("GET", place).data["rank_record"]["record_info"]["record_duration"], Value(570.0));
  const Value slower = app.Upload(ride.Set("activity_id", 2503010805003).Set("activity_rawdata", Recording({300, 300})))
                           .data["record_update_list"]
                           .At(0);
  EXPECT_EQ(slower["rank_status"], Value("NotChange"));
  EXPECT_EQ(slower["rank_current"]["record_info"]["record_duration"], Value(600.0));
  EXPECT_EQ(slower["rank_last"]["record_info"]["record_duration"], Value(570.0));

  auto countEnded = [&](App& who) { return who.Ask("GET", "/competitions/ended/").data.Size(); };
  App mei(service.Address(), "tablet");
  mei.SignIn("mei", "ride1234");
  EXPECT_EQ(countEnded(app), countEnded(mei) + 1) << "for him it's over, though others may still come in";
  SetClock("2025-03-01 08:26:00");
  const Value ended = app.Ask("GET", "/competitions/ended/").data;
  EXPECT_EQ(ended.At(0)["competition_isparticipate"], Value(true));
  EXPECT_EQ(LostBy<std::vector<CompetitionWithIsParticipate>>(ended), "");
  EXPECT_EQ(LostBy<std::vector<CompetitionWithAccess>>(app.Ask("GET", "/competitions/").data), "");
  // Who comes late belongs to the race that has begun, not to the next one.
  Database store(folder / "data/service.db", Database::Reading{});
  auto startAt = [&](int hour, int minute) {
    return RaceAt(store, "evening", DateTime::Of(2025, 3, 1, hour, minute))["competition_start_time"].ToText().substr(
        11, 5);
  };
  EXPECT_EQ(startAt(8, 4) + startAt(8, 9) + startAt(8, 30), "08:0508:0508:35");
  EXPECT_EQ(LostBy<std::vector<ScheduledEventRank>>(app.Ask("GET", "/events/routes/hill01").data), "");
}

TEST_F(RacesTest, ARideOverAnEventsEndCountsInTheOneThatWasEntered) {
  SetClock("2025-03-02 23:50:00");  // Sunday
  app.SignIn("rider", "ride1234");
  auto section = [&] { return app.Ask("GET", "/events/routes/hill01").data.At(0)["event_section"].ToInteger(); };
  const int64_t entered = section();
  SetClock("2025-03-03 00:10:00");
  Value ride = Ride(2503022355001).Set("activity_type", "Event").Set("activity_title", "week");
  ride.Set("activity_create_time", "2025-03-02 23:55:00.0000").Set("activity_end_time", "2025-03-03 00:05:00.0000");
  app.Upload(ride.Set("activity_rawdata", Recording({600})));
  auto isRanked = [&](int64_t in) {
    return app.Ask("GET", fmt::format("/ranking/{}/week_ExFull", in)).data["rank_is_exist"].ToBool();
  };
  EXPECT_NE(section(), entered);
  EXPECT_TRUE(isRanked(entered));
  EXPECT_FALSE(isRanked(section()));
}

// What somebody claims to have ridden is held against the road.
TEST_F(RacesTest, OnlyWhatCanBeRiddenCounts) {
  SetClock("2025-03-01 08:06:00");
  App cheat(service.Address(), "tablet");
  cheat.SignIn("mei", "ride1234");
  app.SignIn("rider", "ride1234");
  ByteWriter stream;  // two laps within a second, and a hundred kilometres in the next
  auto put = [&](auto... fields) { stream.Put(uint8_t(sizeof...(fields) / 2)), (stream.Put(fields), ...); };
  for (int i = 0; i <= 6; ++i)
    put(SampleTag::Segment, uint8_t(i % 3), SampleTag::FlagSerial, i, SampleTag::RelatTimestamp, float(i) / 8);
  put(SampleTag::RelatTimestamp, 0.f, SampleTag::Distance, 0.f),
      put(SampleTag::RelatTimestamp, 2.f, SampleTag::Distance, 1e5f);
  const std::string forged = ToBase64(stream.data);
  auto upload = [&](int64_t id, const char* type, const Value& title, const std::string& recording) {
    Value ride = Ride(id).Set("activity_type", type).Set("activity_title", title).Set("activity_rawdata", recording);
    return cheat.Upload(ride.Set("activity_create_time", "2025-03-01 08:05:30.0000")).data;
  };
  for (auto [type, title] : {std::pair("FreeRide", "hill01"), {"Competition", "evening"}, {"Event", "week"}}) {
    const Value answer = upload(2503010830160 + title[0], type, title, forged);
    EXPECT_EQ(answer["record_update_list"], Value::Array()) << type;
    EXPECT_EQ(answer["new_coin"], Value(0)) << type;
  }

  const Value plan = FromJson(R"({"gr_title":"Ours","gr_access":"Private","gr_mode":"Challenge",
    "gr_start_time":"2025-03-01 08:05:00.0000","gr_end_time":"2025-03-01 09:00:00.0000",
    "gr_route_target":{"gr_route_id":"hill01","gr_end_segment":-1,"gr_loop_count":1}})");
  const Value ride = app.Ask("PUT", "/groupride/challenge/create/", ToJson(plan)).data["gr_info"];
  EXPECT_EQ(upload(2503010830170, "GroupRide", ride["gr_uid"], Recording({300}))["record_update_list"], Value::Array())
      << "nobody asked her";
}

}  // namespace
}  // namespace vorlix
