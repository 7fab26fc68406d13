#include <gmock/gmock.h>

#include "app/training/editor/NumInfoSetting.h"
#include "app/training/editor/UI_ERG_CreateLesson.h"
#include "app/training/editor/UI_ERG_IntervalEdit.h"
#include "app/ui/TestPage_test.h"

namespace vorlix {
namespace {

struct EditorTest : TestPage {
  void Write(std::string_view path, std::string_view text) {
    auto& field = *page->Find("UI_EditPage/scroll_field_IntervalInfo/Viewport/content_field_IntervalInfo")
                       ->Find(path)
                       ->Get<InputField>();
    field.Focus();
    field.SetText(text);
    EventSystem::Select(nullptr);
  }
};

TEST_F(EditorTest, CarriesMinutesAndSeconds) {
  auto& edit = MakeView<UI_ERG_IntervalEdit>("parts/training/UI_ERG_IntervalEdit.xml");
  int heard = 0, heardTimes = 0;
  edit.OnEditValue = [&heard] { ++heard; };
  edit.OnEditIntervalTime = [&heardTimes] { ++heardTimes; };
  auto time = [&] { return std::array{edit.GetHour(), edit.GetMinute(), edit.GetSecond()}; };
  edit.SetSteady(0, 59, 0, 160, 0, 0);
  Write("obj_Duration/input_Second", "130");
  EXPECT_EQ(time(), (std::array{1, 1, 10}));
  Write("obj_Duration/input_Minute", "");
  EXPECT_EQ(time(), (std::array{1, 0, 10}));
  EXPECT_EQ(heard, 5) << "the check follows the keys, and once more when the field is left";
  EXPECT_EQ(heardTimes, 0);

  edit.SetIntervals(5, 0, 0, 40, 0, 0, 20, 200, 100, 95, 0, 80, 0);
  Write("obj_PowerOn/input_Second", "75");
  EXPECT_EQ(edit.GetPowerOn_Minute(), 1);
  EXPECT_EQ(edit.GetPowerOff_Second(), 20);
  EXPECT_EQ(heardTimes, 3);
}

TEST_F(EditorTest, EachTextSaysWhetherItComesInTime) {
  auto& edit = MakeView<UI_ERG_IntervalEdit>("parts/training/UI_ERG_IntervalEdit.xml");
  EXPECT_TRUE(edit.IsTextTimeCorrect(60)) << "there's none";
  int asked = 0;
  for (int at : {90, 30}) edit.AddText().CheckTime = [&asked, at](int length) { return ++asked, at < length; };
  EXPECT_FALSE(edit.IsTextTimeCorrect(60));
  EXPECT_EQ(asked, 2);
}

// A finger scrolls the strip, and takes an interval only by holding it. A mouse takes it at once.
TEST_F(EditorTest, TakesAnIntervalByHand) {
  auto& editor = MakeView<UI_ERG_CreateLesson>("parts/training/UI_ERG_CreateLesson.xml");
  int time = 0, dropped = 0, pressed = 0;
  for (int minutes = 1; minutes <= 8; ++minutes) {
    auto& block = editor.AddInterval(-1);
    block.SetBarTime(time, time + minutes * 60);
    block.OnDragEnd = [&dropped] { ++dropped; };
    block.btn_Edit->SetListener([&pressed] { ++pressed; });
    time = block.i_endTime;
  }
  Run(0.1f);
  const std::string strip = "obj_IntervalArea/IntervalEditScrollList/Viewport/Content";
  auto pull = [&](int pointer, float held, int moves) {
    const Vec2 start = EventSystem::CentreOf(*page->Find(strip + "/2"));
    EventSystem::Press(start, pointer);
    Run(held);
    for (int i = 1; i <= moves; ++i) EventSystem::Move(start + Vec2(-32.4f * float(i), 0), pointer), Run(0.02f);
    EventSystem::Release(start + Vec2(-32.4f * float(moves), 0), pointer);
    Run(1);
  };
  auto lengths = [&] {
    std::vector<int> minutes;
    for (int i = 0, end = 0; i < 4; ++i) {
      const auto& block = *editor.GetIntervalUI(i);
      EXPECT_EQ(block.i_startTime, end) << "the times follow the order";
      end = block.i_endTime;
      minutes.push_back((end - block.i_startTime) / 60);
    }
    return minutes;
  };
  const float left = page->Find(strip)->Get<Rectangle>()->GetPosition().x;
  pull(1, 0.1f, 10);
  EXPECT_EQ(dropped, 0);
  EXPECT_LT(page->Find(strip)->Get<Rectangle>()->GetPosition().x, left - 200);
  page->Find("obj_IntervalArea/IntervalEditScrollList")->Get<ScrollView>()->SetHorizontalPosition(0);
  Run(0.5f);
  pull(1, 0.4f, 10);
  EXPECT_THAT(lengths(), testing::ElementsAre(1, 3, 2, 4));
  pull(0, 0, 10);
  EXPECT_THAT(lengths(), testing::ElementsAre(3, 1, 2, 4));
  EXPECT_EQ(dropped, 2);
  pull(1, 0.4f, 0);
  EXPECT_EQ(pressed, 0) << "taken and put back is no press";
  pull(1, 0.1f, 0);
  EXPECT_EQ(pressed, 1);
  editor.ChangeUIIndex(0, 3);
  EXPECT_THAT(lengths(), testing::ElementsAre(1, 2, 4, 3));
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
