#include <gmock/gmock.h>

#include "app/training/plans/PlanDialogs.h"
#include "app/training/workouts/UI_ERG.h"
#include "app/ui/TestPage_test.h"

namespace vorlix {
namespace {

struct TrainingPages : TestPage {};

// Pictures are made for what's near, and only once it has something to show.
TEST_F(TrainingPages, OnlyTheNearestWorkoutsAreThere) {
  auto& list = MakeView<UI_ERG_LessonList>("parts/training/UI_ERG_LessonList.xml");
  int pictures = 0;
  for (int i = 0; i < 5; ++i) {
    auto& entry = *list.AddLessonInfo().GetLessonUI(0);
    entry.OnSetImage = [&pictures] { ++pictures; };
    entry.isSetInfo = true;
  }
  auto open = [&] {
    std::vector<int> pages;
    for (int i = 0; i < 5; ++i) {
      EXPECT_FALSE(list.Pages[size_t(i)]->GetLessonUI(1)->IsActive());
      if (list.Pages[size_t(i)]->GetLessonUI(0)->IsActive()) pages.push_back(i);
    }
    return pages;
  };
  pictures = 0;
  list.ActiveCurrentPage();
  EXPECT_EQ(pictures, 2);
  EXPECT_THAT(open(), testing::ElementsAre(0, 1));
  list.NextPage(3);
  EXPECT_THAT(open(), testing::ElementsAre(2, 3, 4));
  list.Clear(true);
  EXPECT_TRUE(page->Find("Nothing")->IsActive());
}

// The lines of a hard workout are gone with it, and nothing of its description stays.
TEST_F(TrainingPages, OneWorkoutLeavesNothingToTheNext) {
  auto& detail = MakeView<UI_ERG_DetailPage>("parts/training/UI_ERG_DetailPage.xml");
  auto lines = [&](float power) {
    LessonInfo lesson;
    lesson.Intervals = {{.Type = IntervalType::SteadyState, .Length = 60, .OnPower = power, .IsContinuous = true}};
    detail.SetChart(lesson);
    std::vector<std::string> names;
    for (auto* line : page->Find("obj_DetailInfo/obj_ChartArea/obj_SplitLine")->GetChildren())
      names.push_back(line->GetName());
    return names;
  };
  EXPECT_EQ(lines(6).size(), 8u) << "780 W for a rider whose FTP is 130 W";
  EXPECT_THAT(lines(1), testing::ElementsAre("600w", "500w", "400w", "300w", "200w", "100w"));
  detail.SetDescription(std::string(2000, 'x'), 1);
  EXPECT_TRUE(page->Find("text_Description")->Get<Button>()->IsInteractable());
  detail.Close();
  detail.SetDescription("", 1);
  EXPECT_FALSE(page->Find("text_Description")->Get<Button>()->IsInteractable());
  EXPECT_EQ(TextOf("text_Description"), "");
}

TEST_F(TrainingPages, AMonthBeginsAnew) {
  auto& calendar = MakeView<CalendarController>("parts/training/UI_Plans_Calendar.xml");
  calendar.CreateItems(35);
  calendar.Close();
  calendar.CreateItems(3);
  std::vector<std::string> names;
  for (auto* cell : page->Find("Bg/Area")->GetChildren()) names.push_back(cell->GetName());
  EXPECT_THAT(names, testing::ElementsAre("Item", "Item1", "Item2", "Item3"));
}

}  // namespace
}  // namespace vorlix
