#include "app/service/VorlixGaming.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/journey/NewApp.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"
#include "sport/rooms/OneRoom_test.h"

namespace vorlix {
namespace {

using Code = VorlixOperationCode;

struct GamingTest : testing::Test {
  GamingTest() {
    NewApp();
    Clock::Drive(DateTime::Of(2025, 6, 11, 8));
    World::OpenScene("test");
    gaming = &Object::Make("Gaming").Add<VorlixGaming>();
    ServerInfo server;
    server.GameIP = "127.0.0.1", server.GamePort = room.port;
    gaming->SetLocation(server);
    Run(0.5);
  }
  ~GamingTest() override { NewApp(); }
  void Run(double seconds) {
    for (double end = Clock::RealTime() + seconds; Clock::RealTime() < end - 0.001;)
      World::RunFrame(0.02), room.Serve();
  }

  OneRoom room;
  VorlixGaming* gaming;
};

TEST_F(GamingTest, ReadsARoomTenRidersAtATime) {
  std::vector<size_t> lists;
  gaming->OnGetAllSyncs.Add([&](const std::vector<RideSyncData>& riders) { lists.push_back(riders.size()); });
  ASSERT_TRUE(gaming->Join("hill01", "FreeRide", {.MemberID = 1}));
  EXPECT_FALSE(gaming->Join("hill02", "FreeRide", {.MemberID = 1})) << "one room at a time";
  Run(0.6);
  EXPECT_EQ(lists, std::vector<size_t>{23});
  EXPECT_EQ(room.Count(Code::NewGetAllRiders), 3);
  // Between two lists, those who have moved are heard of.
  room.Say(RoomMessageKind::Event, uint8_t(VorlixEventCode::RidersMoved),
           Value::Object(
               {{"1", R"([{"MemberID":7,"Speed":30},{"MemberID":99,"Speed":31}])"}, {"2", Value::Array({99, 12, 7})}}));
  Run(0.3);
  EXPECT_EQ(gaming->GetRiders()[11].Rank, 2) << "also who hasn't moved has another place";
  EXPECT_EQ(lists, (std::vector<size_t>{23, 24}));
  Run(0.6);
  EXPECT_EQ(lists.back(), 23u) << "who isn't in the next whole list has gone";
}

TEST_F(GamingTest, TellsFiveTimesASecondAtMost) {
  gaming->Join("hill01", "FreeRide", {.MemberID = 1});
  Run(0.3);
  RideSyncData rider;
  EXPECT_TRUE(gaming->UpdateRider(rider));
  Run(0.1);
  EXPECT_FALSE(gaming->UpdateRider(rider));
  EXPECT_FALSE(gaming->GetPlayerID());
  EXPECT_NEAR(rider.DataTime, 400, 60);
  Run(0.14);
  EXPECT_TRUE(gaming->UpdateRider(rider));
  Run(0.1);
  EXPECT_EQ(room.Count(Code::UpdateRide), 2);
}

TEST_F(GamingTest, TakesTheClockFromTheFastestAnswer) {
  std::vector<int> offsets;
  gaming->OnGetServerTime.Add([&](int offset) { offsets.push_back(offset); });
  gaming->Join("hill01", "FreeRide", {.MemberID = 1});
  Run(0.3);
  for (double delay : {0.12, 0.08, 0.1}) {
    const int64_t sent = Clock::UtcNow().UnixMilliseconds();
    for (double end = Clock::RealTime() + delay; Clock::RealTime() < end - 0.001;) World::RunFrame(0.02);
    room.Say(RoomMessageKind::Reply, uint8_t(Code::GetServerTime),
             Value::Object({{"0", sent}, {"1", sent + 5000 + int64_t(delay * 500)}}));
    for (int i = 0; i < 5; ++i) World::RunFrame(0), room.Serve();
  }
  ASSERT_EQ(offsets.size(), 2u) << "the third was slower than the second";
  EXPECT_NEAR(gaming->GetOffsetTime(), 5000, 2);

  // Then somebody sets this computer's clock.
  Clock::Drive(Clock::UtcNow().AddSeconds(-3600 - Clock::RealTime()));
  World::RunFrame(0.02);
  EXPECT_NEAR(gaming->GetOffsetTime(), 3605000, 2);
  EXPECT_EQ(offsets.size(), 3u);
}

TEST_F(GamingTest, KnowsTheServicesTimeFromAnyAnswer) {
  auto ahead = [] { return VorlixGaming::ServerUTCNow().SecondsSince(Clock::UtcNow()); };
  const DateTime now = Clock::UtcNow();
  gaming->TakeDate(now, now.AddSeconds(-0.9));
  EXPECT_EQ(ahead(), 0) << "it's cut to the second";
  gaming->TakeDate(now.AddSeconds(-8), now.AddSeconds(-7));
  EXPECT_EQ(ahead(), 0) << "the answer was slow";
  gaming->TakeDate(now, now.AddSeconds(-86400));
  EXPECT_NEAR(ahead(), -86400, 1.01);
}

TEST_F(GamingTest, ComesBackUnlessItWasSentAway) {
  gaming->Join("hill01", "FreeRide", {.MemberID = 1});
  Run(0.2);
  EXPECT_TRUE(gaming->IsConnect);
  room.line.reset();
  Run(0.2);
  EXPECT_TRUE(gaming->IsConnect);
  EXPECT_EQ(room.joins, 2);
  room.isAway = true;
  Run(3);
  EXPECT_GE(room.joins, 4);
  EXPECT_LE(room.joins, 6) << "he doesn't knock in every frame";
  room.isAway = false;
  Run(1.5);
  EXPECT_TRUE(gaming->IsConnect);
  room.joins = 2;

  // Whoever leaves in a callback may join another room at once.
  gaming->OnKnockedOut.Add([&] {
    gaming->Leave();
    EXPECT_TRUE(gaming->Join("hill02", "FreeRide", {.MemberID = 1}));
  });
  room.Say(RoomMessageKind::Reply, uint8_t(Code::PlayerKnockedOut), Value::Object());
  Run(0.2);
  EXPECT_EQ(room.joins, 3);
  EXPECT_EQ(gaming->GetCurrentRideID(), "hill02");
  gaming->OnKnockedOut.Clear();
  room.Say(RoomMessageKind::Reply, uint8_t(Code::PlayerKnockedOut), Value::Object());
  Run(0.1);
  room.line.reset();
  Run(0.5);
  EXPECT_EQ(room.joins, 3);
  EXPECT_FALSE(gaming->IsConnect);
}

}  // namespace
}  // namespace vorlix
