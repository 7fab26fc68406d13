/*
 * Tests the choice of language, the lookups, the scaled labels and the failures of broken tables.
 * The fixture starts each of its tests with a new app on a German computer and a list of English
 * and Chinese, so the language begins as the default. Load adds a table and reads all tables given
 * so far.
 */
#include "app/core/language/LanguageManager.h"

#include <gmock/gmock.h>

#include "app/core/language/ChangeLanguage.h"
#include "engine/journey/NewApp.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

struct LanguageTest : testing::Test {
  LanguageManager* texts = nullptr;
  LanguageTest() {
    NewApp();
    // LC_ALL is asked first, so the LANG of the machine that runs the tests has no say.
    setenv("LC_ALL", "de_DE.UTF-8", 1);
    // Fetched only after NewApp, which does away with the manager before it.
    texts = &LanguageManager::Instance();
    texts->Init(R"([{"Key":"en-US","Display":"English","Scale":1},{"Key":"zh-TW","Display":"繁體中文","Scale":1.25}])");
  }
  ~LanguageTest() override {
    NewApp();
    unsetenv("LC_ALL");
  }
  void Load(const char* table) {
    texts->SetData(table);
    texts->Reload();
  }
};

TEST_F(LanguageTest, FollowsTheRidersChoice) {
  EXPECT_EQ(texts->GetNowLangKey(), "en-US") << "German isn't offered yet";
  EXPECT_EQ(texts->GetValue("BTN_OK"), "GetValue Fail,檔案未讀完");
  Load(R"({"BTN_OK":{"en-US":"Fine","zh-TW":"好"},"ONLY":{"de-DE":"Nur"}})");
  // The key is in the table, but only in German, so it counts as missing in English.
  EXPECT_EQ(texts->GetValue("ONLY"), "Error Key=ONLY");

  auto& label = Object::Make("BTN_OK");
  label.Add<Text>().SetFontSize(18);
  label.Add<ChangeLanguage>();
  EXPECT_EQ(label.Get<Text>()->GetText(), "Fine");
  texts->SetLangType(1);
  EXPECT_EQ(label.Get<Text>()->GetText(), "好");
  // 18 times 1.25 is 22.5, which becomes 23.
  EXPECT_EQ(label.Get<Text>()->GetFontSize(), 23);
  EXPECT_EQ(label.Copy(nullptr).Get<Text>()->GetFontSize(), 23) << "a copy doesn't grow once more";
  // Init finds the choice that SetLangType stored, so neither the German locale nor the default is
  // used.
  texts->Init(R"([{"Key":"en-US","Display":"English","Scale":1},{"Key":"zh-TW","Display":"繁體中文","Scale":1.25}])");
  EXPECT_EQ(texts->GetNowTitle(), "繁體中文") << "at the next start too";
}

TEST_F(LanguageTest, PutsTitlesTogether) {
  Load(R"({"ROUTE_TITLE_0012":{"en-US":"A_B"},"ROUTE_DESC_0012":{"en-US":"[DISTANCE] km, [ELE_GAIN] m"},
           "ROUTE_SEGMENTS_0012":{"en-US":[{"title":"One"},{"title":"Two"}]},
           "COMP_TITLE_7":{"en-US":"Big_race"},"EVENT_DESC_8":{"en-US":"[DISTANCE]_km at [AVG_GRADE]"},
           "COMP_DESC_7":{"en-US":"[LAPS] laps, [TOTAL_DISTANCE] km, [TOTAL_ELE_GAIN] m"}})");
  EXPECT_EQ(texts->GetRouteTitle("route_0012"), "A_B");
  EXPECT_EQ(texts->GetRouteTitle("Route_7"), "Route_7");
  // 120.5 shows as 120 and, further below, 1.25 as 1.2: Format takes a tie to the even digit,
  // unlike the font size above.
  EXPECT_EQ(texts->GetRouteDescription("route_0012", 1, 2, 120.5f, 12.34f), "12.3 km, 120 m");
  EXPECT_EQ(texts->GetSegmentTitle("route_0012", 1), "Two");
  EXPECT_EQ(texts->GetSegmentTitle("route_0012", 2), "GetValue Fail");
  EXPECT_EQ(texts->GetEventTitle("7"), "Big\u00a0race") << "an event without a title of its own";
  EXPECT_EQ(texts->GetEventDescription("8", 1.25f, 0, 0, 12.34f), "12.34\u00a0km at 1.2");
  EXPECT_EQ(texts->GetCompetitionDescription("7", 0, 0, 100, 12.34f, 3), "3 laps, 37.0 km, 300.0 m");
}

TEST_F(LanguageTest, StopsAtBrokenTables) {
  Load(R"({"A":{"en-US":"a"}})");
  for (auto* table : {R"({"A":{"en-US":"again"}})", R"({"B":{"en-US":[{"name":"x"}]}})", "nothing"}) {
    // Forgets the tables of the round before, so that each round has one good table followed by
    // one that must fail: a repeated key, a part without a title, and no table at all.
    texts->Init("[]");
    texts->SetData(R"({"A":{"en-US":"a"}})");
    texts->SetData(table);
    EXPECT_THROW(texts->Reload(), std::runtime_error) << table;
    EXPECT_FALSE(texts->InitOK);
  }
}

TEST(Languages, AreTakenFromTheComputer) {
  for (auto [locale, key] : {std::pair("zh_TW.UTF-8", "zh-TW"),
                             {"zh_CN.UTF-8", "zh-CN"},
                             {"zh", "zh-TW"},
                             {"ja_JP", "ja-JP"},
                             {"C", "en-US"},
                             {"", "en-US"},
                             {"pl_PL", "en-US"}})
    EXPECT_EQ(LanguageManager::LanguageOf(locale), key) << locale;
}

}  // namespace
}  // namespace vorlix
