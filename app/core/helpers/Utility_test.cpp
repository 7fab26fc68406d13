#include "app/core/helpers/Utility.h"

#include <gmock/gmock.h>
#include <unicode/timezone.h>

#include "app/core/helpers/M_DateTimeFormate.h"
#include "app/core/helpers/M_IntConvert.h"
#include "app/core/helpers/MathTool.h"
#include "app/core/language/LanguageManager.h"
#include "engine/base/Clock.h"
#include "engine/journey/NewApp.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {
namespace {

using testing::ElementsAre;

struct InZone {
  std::unique_ptr<icu::TimeZone> before{icu::TimeZone::createDefault()};
  explicit InZone(const char* name) { icu::TimeZone::adoptDefault(icu::TimeZone::createTimeZone(name)); }
  ~InZone() { icu::TimeZone::adoptDefault(before.release()); }
};

TEST(UtilityTest, WritesTimes) {
  InZone taipei("Asia/Taipei");
  auto evening = DateTime::Of(2024, 3, 7, 16, 30);
  EXPECT_EQ(Utility::VorlixFormat(evening), "2024/03/08");
  EXPECT_EQ(Utility::VorlixFormat(evening, false, true), "2024/03/07 16:30");
  EXPECT_EQ(Utility::VorlixNoDateFormat(evening, true), "00:30");
  for (auto [seconds, text] : std::map<int, const char*>{
           {59, "00:59"}, {3599, "59:59"}, {3600, "01:00:00"}, {360000, "100:00:00"}, {-1, "00:00"}})
    EXPECT_EQ(Utility::VorlixTotalTimeFormat(seconds), text);
  for (auto [text, isDate] : std::map<std::string, bool>{{"2024-02-29", true},
                                                         {"2023-02-29", false},
                                                         {"2024-2-9", false},
                                                         {"2024-02-29 ", false},
                                                         {"2024/02/09", false}})
    EXPECT_EQ(Utility::IsDateFormat(text), isDate) << text;
}

TEST(UtilityTest, KnowsWhenTheServicesDayBegins) {
  for (auto [zone, hour] : std::map<const char*, const char*>{{"Asia/Taipei", "8 AM"},
                                                              {"America/New_York", "7 PM"},
                                                              {"UTC", "0 AM"},
                                                              {"Pacific/Auckland", "12 PM"},
                                                              {"Pacific/Tongatapu", "1 PM"},
                                                              {"America/St_Johns", "9 PM"}}) {
    InZone there(zone);
    EXPECT_EQ(Utility::GetResetHour(), hour) << zone;
  }
}

TEST(UtilityTest, TellsRidersWhenTheDayBegins) {
  InZone there("Asia/Taipei");
  NewApp();
  auto& texts = LanguageManager::Instance();
  texts.Init(R"([{"Key":"en-US","Display":"English","Scale":1}])");
  texts.SetData(R"({"RESET_MSG_RESET_AT":{"en-US":"Begins at [RESET_TIME]"}})");
  texts.Reload();
  EXPECT_EQ(Utility::GetTimeOffsetText(), "(Begins at 8 AM)");
  NewApp();
}

TEST(UtilityTest, WritesPaceAndGrades) {
  for (auto [speed, text] : std::map<float, const char*>{
           {12.f, "5:00"}, {7.2f, "8:20"}, {0.f, "0:00"}, {-1.f, "0:00"}, {14.7f, "4:04"}, {60.f, "1:00"}})
    EXPECT_EQ(Utility::GetTimeSpeedWord(speed), text) << speed;
  EXPECT_FLOAT_EQ(Utility::GetTimeSpeed(30), 120);
  for (auto [grade, band] : std::map<float, int>{{-0.1f, 0}, {0.f, 1}, {4.99f, 1}, {5.f, 2}, {10.f, 3}, {15.f, 4}})
    EXPECT_EQ(Utility::GetGradeIdx(grade), band) << grade;
}

TEST(UtilityTest, SamplesAProfile) {
  Utility::RoadDatas profile;
  profile.Datas = {{0, 100}, {10, 110}, {10, 120}, {50, 140}};
  profile.MinDis = 100, profile.DisRange = 40, profile.EndEle = 50;
  EXPECT_THAT(Utility::GetSampleEle(profile, 8), ElementsAre(5, 10, 10, 10, 20, 30, 40, 50));
  EXPECT_THAT(Utility::GetSampleEle(profile, 1), ElementsAre(50));
  EXPECT_THAT(Utility::GetSampleEle({}, 2), ElementsAre(0, 0));
}

TEST(UtilityTest, ShowsAFlatRoadAsFlat) {
  auto info = std::make_shared<ErRoadInfo>();
  for (double z = 0; z < 100; z += 10) info->Datas.push_back({{0, 100, z}, {3, 100, z}, {-3, 100, z}, {0, 100, z}, 4});
  info->MainProperties.SubProperties.Segments = {{2}, {8}};
  info->MainProperties.SubProperties.Anchor = {{0, 0}, {0, 0}};
  ErSmoothRoad road;
  road.Load(info, DisplayMode::World, SportMode::Cycling);
  auto profile = Utility::GenGradeLineData(road, 2, 8);
  EXPECT_EQ(profile.Datas.size(), 7u);
  EXPECT_FLOAT_EQ(profile.MinEle, 90);
  EXPECT_FLOAT_EQ(profile.EleRange, 60);
  EXPECT_FLOAT_EQ(profile.MinDis, 20);
  EXPECT_FLOAT_EQ(profile.DisRange, 60);
  EXPECT_TRUE(Utility::GenGradeLineData(road, 8, 2).Datas.empty());
}

TEST(UtilityTest, CallsLaterUnlessTheOwnerIsGone) {
  Clock::Reset(), Steps::Reset();
  int calls = 0;
  StepOwner owner;
  {
    StepOwner gone;
    Utility::Invoke(
        gone, [&] { calls += 100; }, 0.1f);
  }
  Utility::Invoke(
      owner, [&] { ++calls; }, 0.15f);
  Utility::InvokeEndOfFrame(owner, [&] { calls += 10; });
  EXPECT_EQ(calls, 0);
  Steps::RunEndOfFrame();
  EXPECT_EQ(calls, 10);
  for (int i = 0; i < 3; ++i) Clock::Advance(0.1), Steps::RunFrame();
  EXPECT_EQ(calls, 11);
}

TEST(M_DateTimeFormateTest, ConvertsFileTimes) {
  InZone taipei("Asia/Taipei");
  using M = M_DateTimeFormate;
  EXPECT_EQ(M::GetTimeStamp(true), 28800);
  EXPECT_EQ(M::DateTimeToLongString("1970-01-01"), "116444736000000000");
  EXPECT_EQ(M::DateTimeToLongString("2000-01-01T08:00:00+08:00"), "125911584000000000");
  EXPECT_EQ(M::GetUTCDateTimeString("125911584000000000"), "01/01/2000 00:00:00");
  for (auto* text : {"soon", "-1", "9000000000000000000"}) EXPECT_EQ(M::GetUTCDateTimeString(text), text);
  auto local = M::LongUTCtoDateTime(125911584000000000);
  EXPECT_EQ(local, DateTime::Of(2000, 1, 1, 8));
  EXPECT_EQ(M::StringUTCtoDateTime(" 2000-01-01 "), local);
  EXPECT_EQ(M::DateTimeUTCToLong(local), 125911584000000000);
  EXPECT_EQ(M::DateTimeToUTCString(local), "01/01/2000 00:00:00");
  EXPECT_THROW(M::StringUTCtoDateTime("soon"), std::invalid_argument);
}

TEST(M_DateTimeFormateTest, WritesLabels) {
  using M = M_DateTimeFormate;
  auto date = DateTime::Of(2024, 3, 7, 20, 5);
  EXPECT_EQ(M::Formate1(date), "03/7/2024\n<size=35>08:05 PM</size>");
  EXPECT_EQ(M::Formate2(date), "MAR\n7");
  EXPECT_EQ(M::MyDateTime, date);
  EXPECT_EQ(M::TotalTimeToUIText(59.2f), "01:00");
  EXPECT_EQ(M::TotalTimeToUIText(3659.7f), "01:01:00");
  for (auto [text, seconds] : std::map<std::string, float>{{"1:02:03", 3723}, {"2:30", 150}, {"", 0}, {"45", -1}})
    EXPECT_EQ(M::DurationConvertTotalTime(text), seconds) << text;
  EXPECT_THROW(M::DurationConvertTotalTime("a:30"), std::invalid_argument);
}

TEST(M_IntConvertTest, ReadsWhatItWrites) {
  struct {
    int base;
    int64_t number;
    const char* text;
  } cases[] = {{40, 5, "05"},    {40, 45, "15"},  {40, 0, ""},  {62, 36, "0a"},
               {62, 3843, "zz"}, {16, 255, "FF"}, {2, 5, "101"}};
  for (auto& c : cases) {
    EXPECT_EQ(M_IntConvert(c.base).Int10Convert(c.number), c.text);
    EXPECT_EQ(M_IntConvert(c.base).ConverToInt10(c.text), c.number);
  }
  EXPECT_THROW(M_IntConvert::Int10Convert(5, 1), std::invalid_argument);
  EXPECT_THROW(M_IntConvert::Int10Convert(-5, 10), std::invalid_argument);
  EXPECT_EQ(M_IntConvert::Reverse("騎a"), "a騎");
}

TEST(MathToolTest, TellsInsideFromOutside) {
  Vec2 shape[] = {{0, 0}, {4, 0}, {4, 4}, {0, 4}};
  for (bool isClockwise : {false, true}) {
    if (isClockwise) std::reverse(std::begin(shape), std::end(shape));
    auto in = [&](Vec2 p) { return MathTool::IsInPolygon(p, shape[0], shape[1], shape[2], shape[3]); };
    EXPECT_TRUE(in({1, 3}) && MathTool::IsInPolygon(shape, {1, 3}));
    EXPECT_FALSE(in({5, 3}) || MathTool::IsInPolygon(shape, {5, 3}));
    EXPECT_FALSE(in({4, 2}));
  }
  Vec2 hook[] = {{0, 0}, {4, 0}, {4, 4}, {3, 4}, {3, 1}, {0, 1}};
  EXPECT_TRUE(MathTool::IsInPolygon(hook, {3.5f, 3}));
  EXPECT_FALSE(MathTool::IsInPolygon(hook, {1, 3}));
  EXPECT_FALSE(MathTool::IsInPolygon(std::span(hook, 2), {1, 0}));
}

}  // namespace
}  // namespace vorlix
