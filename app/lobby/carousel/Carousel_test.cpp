#include <gtest/gtest.h>

#include "app/lobby/carousel/Page_Entrance.h"
#include "app/lobby/carousel/UI_Slider_CompetitionInfo.h"
#include "engine/assets/Template.h"
#include "engine/base/Files.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"

extern const char SOURCE_FOLDER[];

namespace vorlix {
namespace {

struct Carousel : testing::Test {
  Carousel() { NewApp(); }
  ~Carousel() override { NewApp(); }
  static std::optional<std::string> Read(const std::string& name) {
    return ReadFile(fs::path(SOURCE_FOLDER) / "content/templates" / name);
  }
  template <class T>
  static T& Make(const std::string& name) {
    return *Template::Parse(name, Read("ui/" + name + ".xml").value(), &Read)->Make(nullptr).GetBelow<T>(true);
  }
};

TEST_F(Carousel, APlaceInTheRankingShowsOnlyWhoIsThere) {
  auto& page = Make<UI_Slider_CompetitionInfoObj>("UI_Slider_CompetitionInfo");
  auto& row = *page.Find("UI_Route_Ranking/obj_HasRanking/obj_2");
  auto name = [&] { return row.Find("text_Name")->IsActive() ? row.Find("text_Name")->Get<Text>()->GetText() : ""; };
  int opened = 0;
  for (const char* rider : {"Mika", "Jana"}) page.SetRankingInfo(1, 2, rider, "00:16:31", nullptr, [&] { ++opened; });
  EXPECT_EQ(name(), "Jana");
  row.Get<Button>()->Clicked.Raise();
  EXPECT_EQ(opened, 1) << "once, however often it was filled";
  page.GetClass().Call(Whole(&page), "SetRankingInfoClose", std::array{Value(1)});  // as libraries do
  EXPECT_EQ(name(), "");
}

TEST_F(Carousel, EveryEntryOfARouteCanBePressed) {
  auto& page = Make<Page_Entrance>("Page_Entrance");
  int chosen = -1;
  page.InitBtnItems({&page, [&](int entry) { chosen = entry; }});
  page.SetItemTitle(17, "Last Hill");
  auto& last = *page.Find("List/Viewport/Content/Item18");
  EXPECT_EQ(last.Find("Number")->Get<Text>()->GetText(), "18");
  last.Get<Button>()->Clicked.Raise();
  EXPECT_EQ(chosen, 17);
}

}  // namespace
}  // namespace vorlix
