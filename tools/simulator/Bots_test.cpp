#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/values/Digest.h"
#include "sport/records/ActivityDataReader.h"
#include "tools/routes/plan/RoadMaker.h"
#include "tools/simulator/RideSystemSimulator.h"
#include "tools/simulator/SimulatorConfig.h"

extern const char SOURCE_FOLDER[];

namespace vorlix::VorlixSimulatorSpace {
namespace {

QueryMember Member() {
  QueryMember member;
  member.MemberID = 1234, member.Weight = 70, member.DisplayName = "Bot";
  return member;
}

size_t CountFiles(const fs::path& folder) {
  size_t count = 0;
  for (auto& entry : fs::recursive_directory_iterator(folder)) count += entry.is_regular_file();
  return count;
}

TEST(Bots, AreShelteredByALineOfOthers) {
  RideSystemSimulator bot(Member(), 200, 200);
  struct Row {
    std::vector<float> others;
    float discount;
  };
  for (const Row& row : std::initializer_list<Row>{{{}, 1},
                                                   {{-3, 0}, 1},  // behind and beside
                                                   {{3, 6, 20}, 0.7333f},
                                                   {{1, 3.4f}, 0.8281f},  // too near, so the next one counts
                                                   {{2.3f}, 1},
                                                   {{5}, 1},
                                                   {{3, 6, 9, 12}, 0.62f + 0.7f / 2.7f * 0.38f}}) {
    bot.CheckWindDiscount(row.others);
    EXPECT_NEAR(bot.GetAirDiscount(), row.discount, 0.0001f) << row.others.size();
  }
}

TEST(Bots, RecordWhatTheServiceCanRead) {
  Clock::Drive(DateTime::Of(2024, 5, 6, 7, 8, 9));
  const fs::path folder = fs::temp_directory_path() / ("vorlix-bots-" + ToHex(RandomBytes(6)));
  Config::Set("data.folder", folder.string());
  const fs::path routes = fs::path(SOURCE_FOLDER) / "content/routes";
  ErSmoothRoad road;
  road.Load(MakeRoad(RoutePlan::Read(routes / "route_harbour.route"), ReadSurfaces(routes / "surfaces.json")),
            DisplayMode::World, SportMode::Cycling);
  RideSystemSimulator bot(Member(), 200, 201);
  bot.PlaceAtStart(road, road.GetSegmentPoint(0), -1);
  EXPECT_NEAR(bot.GetDistance(), -15, 0.5);  // three points before the line
  bot.StartRecord(ActivityType::Competition, SportMode::Cycling, "race");
  bot.SaveSegmRcord(uint8_t(300), 2, 8.5f);
  bot.SaveRcord(9);
  const auto record = bot.StopRecord();
  ASSERT_TRUE(record);
  EXPECT_EQ(record->ID, 2405060708091234);
  EXPECT_EQ(record->Type, ActivityType::Competition);
  EXPECT_EQ(record->CompleteFlag, 1);
  std::vector<size_t> fields;
  ForEachGroup(record->RawDatas, [&](auto group) { fields.push_back(group.size()); });
  EXPECT_EQ(fields, (std::vector<size_t>{8, 5}));
  EXPECT_EQ(CountFiles(folder), 1u);
  bot.RemoveRecord();
  EXPECT_EQ(CountFiles(folder), 0u);
  Delete(folder);
  Config::Reset();
  Clock::Reset();
}

TEST(Bots, AskForTheirConfiguration) {
  const fs::path folder = fs::temp_directory_path() / ("vorlix-bots-" + ToHex(RandomBytes(6)));
  Config::Set("simulator.folder", folder.string());
  Config::Set("simulator.test", "http://127.0.0.1:1");
  Config::Set("simulator.test.game", "127.0.0.1:4531");
  EXPECT_EQ(loadServerConfig(), 0);
  EXPECT_TRUE(LoadAccounts().empty());
  EXPECT_EQ(requestServer(0), "http://127.0.0.1:1");
  EXPECT_EQ(serverInfo(0).GamePort, 4531);
  EXPECT_EQ(requestServer(2) + std::string(serverInfo(2).GameIP), "");
  WriteFile(folder / "PlayerAccounts.json", R"([{"account":"a","password":"x","powerLow":100,"powerHigh":200}])");
  EXPECT_EQ(LoadAccounts().at(0).powerHigh, 200);
  WriteFile(folder / "PlayerAccounts.json", "null");
  EXPECT_ANY_THROW(LoadAccounts());
  Delete(folder);
  Config::Reset();
}

}  // namespace
}  // namespace vorlix::VorlixSimulatorSpace
