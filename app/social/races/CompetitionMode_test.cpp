#include "app/social/races/CompetitionMode.h"

#include <gtest/gtest.h>

#include "app/core/language/LanguageManager.h"
#include "engine/base/Clock.h"
#include "engine/journey/NewApp.h"
#include "sport/rooms/RoomProtocol.h"

namespace vorlix {
namespace {

TEST(CompetitionModeTest, TellsWhatHappensInTheRace) {
  NewApp();
  auto& texts = LanguageManager::Instance();
  texts.Init(R"([{"Key":"en-US","Display":"English","Scale":1}])");
  texts.SetData(R"({"ANN_1STRIDER_REMAIN_DISTANCE_600M":{"en-US":"[RIDER1]: 600"},
                    "ANN_1STRIDER_REMAIN_DISTANCE_200M":{"en-US":"[RIDER1]: 200"},
                    "ANN_RIDER_ARRIVE":{"en-US":"[PLACE]. [RIDER_DNAME] [RESULT]"},
                    "ANN_FINISHING_TIME_LIMITED":{"en-US":"[REMAIN_MINUTE] min"}})");
  texts.Reload();
  Clock::Drive(DateTime::Of(2025, 6, 11, 8));
  Competition race;
  race.CloseTime = "2025-06-11T09:15:30Z";
  const CompetitionMode mode(race);
  for (auto& [news, text] : std::vector<std::pair<Announce, std::string>>{
           {{"Remaining", false, "Mei", 600}, "Mei: 600"},
           {{"Remaining", true, "Mei", 250}, "Mei: 200"},
           {{"Result", false, "[RESULT]", R"({"Rank":0,"Result":1503.456})"}, "1. [RESULT] 00:25:03.45"},
           {{"CloseNotice", true, "", {}}, "75 min"},
           {{"Weather", false, "", {}}, ""}})
    EXPECT_EQ(mode.GetAnnounceText(news), text);
  EXPECT_EQ(CompetitionMode(Competition()).GetAnnounceText({"CloseNotice", true, "", {}}), "") << "it never closes";
  NewApp();
}

}  // namespace
}  // namespace vorlix
