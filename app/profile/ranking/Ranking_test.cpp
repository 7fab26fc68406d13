#include <random>

#include "app/profile/ranking/UI_GroupRideHistory.h"
#include "app/profile/ranking/UI_Rank.h"
#include "app/ui/TestPage_test.h"

namespace vorlix {
namespace {

struct Ranking : TestPage {
  static std::pair<int, int> Rows(const RankingView& view) { return {view.CurrentMinIndex(), view.CurrentMaxIndex()}; }
  static void Add(UI_Rank& view, int first, int last) {
    for (int key = first; key != last + (first < last ? 1 : -1); first < last ? ++key : --key) view.AddRank(key);
  }
  std::string Of(int key, const std::string& path) const {
    return TextOf(fmt::format("Scroll View/Viewport/Content/{}/{}", key, path));
  }
};

TEST_F(Ranking, KeepsOnlyTheRowsAroundWhatsSeen) {
  auto& view = MakeView<UI_Rank>("ui/UI_Rank.xml");
  EXPECT_EQ(Rows(view), std::pair(0, 0));
  Add(view, 1, 40);
  view.SetRankSelect(3);
  Add(view, 41, 60);
  EXPECT_EQ(Rows(view), std::pair(21, 60));
  Add(view, 20, 2);
  EXPECT_EQ(Rows(view), std::pair(2, 40));
  int place = 0;
  for (int key = 2; key <= 40; ++key) {
    const int next = page->Find(fmt::format("Scroll View/Viewport/Content/{}", key))->GetSiblingIndex();
    EXPECT_GT(next, std::exchange(place, next)) << "in the order of the list";
  }
  view.SetRankSelect(3), view.SetRankSelect(50);  // gone, and made anew without its look; not there
}

TEST_F(Ranking, TellsOnceThatItsAtAnEnd) {
  auto& view = MakeView<UI_Rank>("ui/UI_Rank.xml");
  int up = 0, down = 0;
  view.InitOnScrollTopEvent([&up] { ++up; });
  view.InitOnScrollBottomEvent([&] { ++down < 2 ? Add(view, 41, 60) : void(); });
  view.AddRank(1), Run(0.1f);
  EXPECT_EQ(up + down, 0) << "a list that's shorter than its place";
  Add(view, 2, 40), Run(0.1f);
  view.GetList()->SetVerticalPosition(0), Run(0.02f);
  EXPECT_EQ(Rows(view), std::pair(21, 60));
  EXPECT_GT(view.GetList()->GetVerticalPosition(), 0.1f) << "what was seen is still there";
  Run(0.1f);
  view.GetList()->SetVerticalPosition(0), Run(0.5f);
  EXPECT_EQ(down, 2) << "though there's nothing more";
  int arrived = 0;
  view.MoveToRank(21, [&arrived] { ++arrived; }), Run(2);
  EXPECT_EQ(arrived, 1);
  EXPECT_EQ(up, 1);
}

TEST_F(Ranking, ValuesAsTheyRead) {
  auto& row = MakeView<UI_Rank>("ui/UI_Rank.xml").AddRank(1);
  const std::string result = "info_simple/text_Result", weight = "info_simple/text_WeightSet";
  row.SetResult("12.3", true);
  EXPECT_EQ(Of(1, result), "12.3<size=25>km</size>(DNF)");
  row.SetMaxPowerResult("812.3", true);
  EXPECT_EQ(Of(1, result), "812.3<size=25>w</size>");
  row.SetMaxPowerResult("250", false);
  EXPECT_EQ(Of(1, result), "250<size=25>w</size>(DNF)");
  row.SetWeight(0, 72.46f);
  EXPECT_EQ(Of(1, weight), "72.5<size=25>kg</size>");
  row.SetWeight(1, 45);
  EXPECT_EQ(Of(1, weight), "99.2<size=25>lb</size>");
}

TEST_F(Ranking, TakesALongerNameAfterAShortOne) {
  auto& row = MakeView<UI_Rank>("ui/UI_Rank.xml").AddRank(1);
  row.SetDisplayName("Li"), Run(0.1f);
  row.SetDisplayName("Mei Tanaka"), Run(0.1f);
  EXPECT_EQ(Of(1, "info_simple/text_DisplayName"), "Mei Tanaka");
}

TEST_F(Ranking, PressedAgainAStretchLeadsBackToTheWholeRoute) {
  auto& view = MakeView<UI_Rank>("ui/UI_Rank.xml");
  std::string pressed;
  view.InitSelectFullRouteEvent([&] { pressed += "all "; });
  view.RemoveFlag();
  view.AddFlag(false, true, 0, 1, 0, 0.4f, [&] { pressed += "first "; });
  view.AddFlag(true, true, 1, 0, 0.4f, 1, [&] { pressed += "last "; });
  Run(0.02f);
  for (auto* button : {"obj_Flag/btn_0_1", "obj_Flag/btn_1_0", "obj_Flag/btn_1_0", "obj_Flag/btn_1_0"}) Click(button);
  EXPECT_EQ(pressed, "first last all last ");
}

TEST_F(Ranking, ChosenRiderOfAGroupRide) {
  auto& view = MakeView<UI_GroupRideHistory>("ui/UI_GroupRideHistory.xml");
  view.SetRunOrCyplingUI(true);
  const auto height = [&](int index) { return Rectangle::Of(view.GetRankOBJ(index).GetObject())->GetHeight(); };
  const auto lines = [&](int index) { return view.GetRankOBJ(index).Find("Lines")->IsActive(); };
  for (int index = 0; index < 4; ++index) view.AddRiderInfo(index);
  const float closed = height(0);
  view.SetNoLineRankSelect(0);
  EXPECT_GT(height(0), closed);
  EXPECT_FALSE(lines(0));
  view.SetRankSelect(1);
  EXPECT_EQ(height(0), closed);
  EXPECT_TRUE(lines(1));
  view.SetRankSelect(0);
  EXPECT_TRUE(lines(0)) << "though they weren't shown the last time";
  view.AllRankLeave(), view.SetRankSelect(0);
  EXPECT_EQ(height(0), closed) << "it still counts as chosen";
  view.RemoveAllRanks();
  EXPECT_EQ(view.GetRankSelect(), -1);
  EXPECT_FALSE(view.IsExistRank(0));
}

}  // namespace
}  // namespace vorlix
