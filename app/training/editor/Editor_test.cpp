#include <gmock/gmock.h>

#include "app/training/editor/NumInfoSetting.h"
#include "app/training/editor/UI_ERG_CreateLesson.h"
#include "app/training/editor/UI_ERG_IntervalEdit.h"
#include "app/ui/TestPage_test.h"

namespace vorlix {
namespace {

struct EditorTest : TestPage {
  static std::vector<IntervalInfo> ReadIntervals(const std::string& xml) {
    return LessonInfo::Read(
               "<workout_file><author/><name/><description/><sportType/><workout>" + xml + "</workout></workout_file>",
               "x")
        .value()
        .Intervals;
  }
  void Write(std::string_view path, std::string_view text) {
    auto& field = *page->Find("UI_EditPage/scroll_field_IntervalInfo/Viewport/content_field_IntervalInfo")
                       ->Find(path)
                       ->Get<InputField>();
    field.Focus();
    field.SetText(text);
    EventSystem::Select(nullptr);
  }
};

// Powers are finer than whole watts: who looks at an interval and presses OK has changed nothing.
TEST_F(EditorTest, KeepsWhatNobodyChanged) {
  auto& edit = MakeView<UI_ERG_IntervalEdit>("parts/training/UI_ERG_IntervalEdit.xml");
  const auto intervals = ReadIntervals(R"(
      <Warmup Duration="601" PowerLow="0.453" PowerHigh="0.757" Cadence="90"><textevent timeoffset="5" message="Go"/></Warmup>
      <SteadyState Duration="3661" Power="0.853" HeartRate="140"/><FreeRide Duration="300" FlatRoad="1"/>
      <IntervalsT Repeat="5" OnDuration="40" OffDuration="20" OnPower="1.207" OffPower="0.503" Cadence="95" CadenceResting="80"/>)");
  auto write = [](const IntervalInfo& interval) {
    LessonInfo lesson;
    lesson.Intervals = {interval};
    return lesson.Write();
  };
  for (auto& interval : intervals) {
    edit.Show(interval, 217);
    EXPECT_EQ(write(edit.Read()), write(interval));
  }
}

TEST_F(EditorTest, CarriesMinutesAndSeconds) {
  auto& edit = MakeView<UI_ERG_IntervalEdit>("parts/training/UI_ERG_IntervalEdit.xml");
  int heard = 0;
  edit.OnEditValue = [&heard] { ++heard; };
  edit.Show(ReadIntervals(R"(<SteadyState Duration="3540" Power="0.8"/>)").at(0), 200);
  Write("obj_Duration/input_Second", "130");
  EXPECT_EQ(edit.Read().Length, 3670);
  Write("obj_Duration/input_Minute", "");
  EXPECT_EQ(edit.Read().Length, 3610);
  Write("obj_Type_Power/input_TargetPower", "150");
  EXPECT_EQ(edit.Read().OnPower, 0.75f);
  EXPECT_EQ(heard, 6) << "totals follow the keys, and once more when the field is left";

  edit.Show(
      ReadIntervals(R"(<IntervalsT Repeat="5" OnDuration="40" OffDuration="20" OnPower="1" OffPower="0.5"/>)").at(0),
      200);
  for (auto* field : {"obj_Repeat/input_Repeat", "obj_PowerOn/input_Hour", "obj_PowerOff/input_Hour"})
    Write(field, "9999");
  EXPECT_GT(edit.Read().TotalDuration(), 24 * 3600);
}

// A finger scrolls the strip, and takes an interval only by holding it. A mouse takes it at once.
TEST_F(EditorTest, TakesAnIntervalByHand) {
  auto& editor = MakeView<UI_ERG_CreateLesson>("parts/training/UI_ERG_CreateLesson.xml");
  std::string xml;
  for (int minute = 1; minute <= 8; ++minute)
    xml += fmt::format(R"(<SteadyState Duration="{}" Power="0.8"/>)", minute * 60);
  editor.ShowIntervals(ReadIntervals(xml), 200);
  Run(0.1f);
  std::vector<std::pair<int, int>> moves;
  editor.OnMove = [&moves](int from, int to) { moves.emplace_back(from, to); };
  const std::string strip = "obj_IntervalArea/IntervalEditScrollList/Viewport/Content";
  auto pull = [&](int pointer, float held) {
    const Vec2 start = EventSystem::CentreOf(*page->Find(strip + "/2"));
    EventSystem::Press(start, pointer);
    Run(held);
    for (int i = 1; i <= 10; ++i) EventSystem::Move(start + Vec2(-32.4f * float(i), 0), pointer), Run(0.02f);
    EventSystem::Release(start + Vec2(-324, 0), pointer);
    Run(1);
  };
  const float left = page->Find(strip)->Get<Rectangle>()->GetPosition().x;
  pull(1, 0.1f);
  EXPECT_TRUE(moves.empty());
  EXPECT_LT(page->Find(strip)->Get<Rectangle>()->GetPosition().x, left - 200);
  page->Find("obj_IntervalArea/IntervalEditScrollList")->Get<ScrollView>()->SetHorizontalPosition(0);
  Run(0.5f);
  pull(1, 0.4f);
  pull(0, 0);
  EXPECT_THAT(moves, testing::ElementsAre(std::pair(2, 1), std::pair(1, 0)));
}

TEST_F(EditorTest, BadgeOfAProgramme) {
  auto& badge = MakeView<NumInfoSetting>(
      R"(<Image component="NumInfoSetting"><Text name="Num"/><Text name="LevelName"/><Text name="Level"/></Image>)");
  badge.SettingInfo(3, "Sprint", 60);
  EXPECT_EQ(TextOf("Num") + TextOf("LevelName") + TextOf("Level"),
            "3" + vorlix::TextOf("PROG_WORKOUT_INT_TITLE06") + vorlix::TextOf("PROG_WORKOUT_INT_POWER_M"));
  const Colour before = badge.Get<Image>()->GetColour();
  badge.SettingInfo(4, "Walk", 45);
  EXPECT_EQ(TextOf("Num") + TextOf("LevelName") + TextOf("Level"), "4");
  EXPECT_EQ(badge.Get<Image>()->GetColour(), before);
}

}  // namespace
}  // namespace vorlix
