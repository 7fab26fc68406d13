#include "server/riding/Room.h"

#include <gtest/gtest.h>

#include "engine/reflect/Json.h"

namespace vorlix {
namespace {

RideData Rider(int member) {
  return {.MemberID = member, .DisplayName = fmt::format("Rider {}", member), .Remaining = 2000};
}

TEST(Room, TellsOfARaceWhatEverybodyWantsToKnow) {
  const DateTime start = DateTime::Of(2025, 6, 11, 8, 5);
  Room room(
      "sprint", start.AddSeconds(-60),
      FromJson(R"({"competition_id":"sprint","competition_type":"RR","competition_start_time":"2025-06-11 08:05:00",
                         "competition_close_time":"2025-06-11 09:05:00","competition_close_duration":120})"),
      0);
  for (int member : {11, 12, 13}) room.Enter(Rider(member), start);
  std::string told;
  auto listen = [&](double seconds) {
    const auto news = room.TakeNews(start.AddSeconds(seconds));
    for (const Announce& one : news.Announces)
      told += fmt::format("{} {} {}; ", one.Type, one.DisplayName, one.Data.ToText());
    return news.IsInfoNew;
  };
  auto ride = [&](int member, float remaining, double seconds) {
    room.Move(
        member,
        {.Remaining = remaining, .Distance = 2000 - remaining, .Duration = float(seconds), .Finish = remaining <= 0},
        start.AddSeconds(seconds));
  };
  EXPECT_TRUE(listen(0));
  ride(12, 990, 90), ride(11, 980, 91);  // only the first one's way is told
  ride(12, 500, 130), ride(11, 190, 160), ride(12, 180, 161);
  EXPECT_FALSE(listen(170));
  EXPECT_EQ(told, "Remaining Rider 12 1000; Remaining Rider 12 600; Remaining Rider 11 200; ");

  // Once somebody is there, the others have two minutes, and hear of it.
  told.clear();
  ride(11, 0, 180);
  EXPECT_TRUE(listen(180));
  EXPECT_EQ(told, R"(Result Rider 11 {"Rank":0,"Result":180.0}; CloseNotice  ; )");
  EXPECT_EQ(FromJson(room.GetInfo()["Competition"].ToText())["competition_close_time"],
            Value("2025-06-11 08:10:00.0000"));

  // Who has finished stays on the list as the first, also after going home; whoever comes back has the old place at the
  // start.
  ride(11, 0, 184);
  bool isLast = false;
  EXPECT_EQ(FromJson<std::vector<RideSyncData>>(room.GetPage(0, 1, isLast))[0].Duration, 180) << "his time stands";
  room.Leave(11);
  ride(13, 5, 185);
  listen(186);
  const auto riders = FromJson<std::vector<RideSyncData>>(room.GetPage(0, 10, isLast));
  ASSERT_EQ(riders.size(), 3u);
  EXPECT_TRUE(isLast);
  EXPECT_EQ(riders[0].MemberID * 10 + riders[0].Rank, 111);
  EXPECT_EQ(riders[1].MemberID * 10 + riders[1].Rank, 123);
  EXPECT_EQ(riders[2].MemberID * 10 + riders[2].Rank, 132);
  EXPECT_EQ(room.GetInfo()["PlayerCount"], Value(2));
  EXPECT_NE(room.GetUser(11), "") << "who comes late wants to know his name";
  room.Enter(Rider(11), start.AddSeconds(187));
  EXPECT_EQ(room.GetPlayerID(11), 0);
  EXPECT_EQ(FromJson<std::vector<RideSyncData>>(room.GetPage(0, 1, isLast))[0].Duration, 180);
  for (int member : {11, 12}) room.Leave(member);
  EXPECT_FALSE(room.IsOver(start.AddSeconds(310))) << "nobody has another race in it, two minutes after the first one";
  EXPECT_TRUE(room.IsOver(start.AddSeconds(3600)));
}

TEST(Room, BelievesNobodyWhoCannotHaveComeSoFar) {
  const DateTime start = DateTime::Of(2025, 6, 11, 8, 5);
  Room room(
      "sprint", start.AddSeconds(-60),
      FromJson(R"({"competition_id":"sprint","competition_type":"RR","competition_start_time":"2025-06-11 08:05:00",
                         "competition_close_time":"2025-06-11 09:05:00","competition_close_duration":120})"),
      0, {2000, start});
  room.Enter(Rider(11), start);
  room.Enter({.MemberID = 12, .Distance = 1e7f, .Duration = 150, .Finish = true}, start);
  bool isLast = false;
  const auto entered = FromJson<std::vector<RideSyncData>>(room.GetPage(1, 1, isLast));
  EXPECT_FALSE(entered.at(0).Finish);
  EXPECT_LT(entered[0].Distance, 100);
  struct Claim {
    double at;  // s after the start
    float duration;
    bool isBelieved;
  };
  for (const Claim& claim :
       {Claim{-5, 200, false}, {1, 0.5f, false}, {1, 200, false}, {150, 3, false}, {151, 150, true}}) {
    room.Move(12, {.Remaining = 190, .Distance = 1e7f, .Duration = claim.duration, .Finish = true},
              start.AddSeconds(claim.at));
    const auto news = room.TakeNews(start.AddSeconds(claim.at));
    const bool isAnnounced = std::ranges::any_of(news.Announces, [](auto& one) { return one.Type == "Result"; });
    EXPECT_EQ(isAnnounced, claim.isBelieved) << claim.at;
    if (claim.at <= 1) EXPECT_TRUE(news.Announces.empty()) << "nor is he before the line";
  }
}

TEST(Room, KeepsWhoHasFinishedAGroupRide) {
  for (int founder : {12, 0}) {  // without one it's a road that anybody may ride at any time
    Room room("gr0123", DateTime::Of(2025, 6, 11, 8), {}, founder);
    for (int member : {11, 12, 13}) room.Enter(Rider(member), room.GetMade());
    room.Move(11, {.Distance = 2000, .Duration = 300, .Finish = true}, room.GetMade());
    for (int member : {11, 13}) room.Leave(member);
    bool isLast = false;
    std::vector<int> members;
    for (auto& rider : FromJson<std::vector<RideSyncData>>(room.GetPage(0, 10, isLast)))
      members.push_back(rider.MemberID);
    EXPECT_EQ(members, founder ? std::vector({11, 12}) : std::vector({12}));
    room.Enter(Rider(11), room.GetMade()), room.Leave(11);
    EXPECT_EQ(room.GetUser(11), "") << "he came for another try, and gave it up";
  }
}

}  // namespace
}  // namespace vorlix
