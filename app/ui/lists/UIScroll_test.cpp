#include <gtest/gtest.h>

#include "app/ui/lists/UIScroll_PageByPage.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"
#include "engine/ui/Widgets.h"

namespace vorlix {
namespace {

struct PagedScroll : testing::Test {
  PagedScroll() {
    NewApp();
    Clock::Drive({});
    Canvas::SetScreenSize({1920, 1080});
    auto made = Template::Parse("pages", R"(
      <Canvas name="Pages"><Object name="List" component="UIScroll_PageByPage" rect="middle centre 1000 600">
        <with DisplayPageInfoCount="2" obj_PageInfo="List/Dot"/>
        <Mask2D name="ViewPort"><Object name="Content" rect="left 0 0"/></Mask2D>
        <Object name="PageInfo" rect="bottom centre 0 60">
          <Button name="btn_leftPage" rect="left 60 60"/><Button name="btn_rightPage" rect="right 60 60"/>
        </Object>
        <Image name="Dot" size="30 30" active="false"/>
      </Object></Canvas>)");
    list = made->Make(nullptr).GetBelow<UIScroll_PageByPage>();
    Run(0.02f);
    list->Init();
  }
  ~PagedScroll() override { NewApp(); }
  void Run(float seconds) {
    for (float time = 0; time < seconds - 0.01f; time += 0.02f) World::RunFrame(0.02);
  }
  void Add(int count) {
    while (count-- > 0) list->AddPage(Rectangle::AddTo(Object::Make("Page")));
  }
  float ContentX() const { return list->Find("ViewPort/Content")->Get<Rectangle>()->GetPosition().x; }

  UIScroll_PageByPage* list;
};

TEST_F(PagedScroll, TurnsByHowFarAndHowFastItIsPulled) {
  struct {
    float way, seconds;
    int from, to;
  } cases[] = {{-400, 1, 1, 1},   {-600, 1, 1, 2},    {600, 1, 1, 0},   {-30, 0.02f, 1, 2},
               {30, 0.02f, 1, 0}, {-600, 0.1f, 2, 2}, {600, 0.1f, 0, 0}};
  Add(3);
  for (auto& one : cases) {
    SCOPED_TRACE(testing::Message() << one.way << " in " << one.seconds << " s from page " << one.from);
    list->ChangeToPageDirectly(one.from);
    Run(0.02f);
    const Vec2 start = EventSystem::CentreOf(list->GetObject());
    EventSystem::Press(start);
    const int moves = std::max(int(one.seconds / 0.02f), 1);
    for (int i = 1; i <= moves; ++i) {
      EventSystem::Move(start + Vec2(one.way * float(i) / float(moves), 0));
      Run(0.02f);
    }
    EventSystem::Release(start + Vec2(one.way, 0));
    EXPECT_EQ(list->GetCurrentPage(), one.to);
    Run(3);
    EXPECT_EQ(ContentX(), -1000.f * float(one.to)) << "it has glided into place";
  }
}

TEST_F(PagedScroll, KeepsTrackOfItsPages) {
  std::vector<int> heard;
  list->OnChangePage.Add([&](int page, Rectangle&) { heard.push_back(page); });
  Add(1);
  EXPECT_FALSE(list->Find("PageInfo")->IsActive()) << "one page needs no dots";
  Add(3);
  EXPECT_TRUE(list->Find("PageInfo")->IsActive());
  list->ChangeToPageDirectly(2);
  list->ChangeToPageDirectly(5);
  list->RemovePage(2);
  EXPECT_EQ(list->GetCurrentPage(), 1);
  EXPECT_EQ(heard, (std::vector{0, 0, 0, 0, 2, 1}));
  list->ClickLeftButton();
  EXPECT_FALSE(list->Find("PageInfo/btn_leftPage")->IsActive());
  list->ClearAll();
  Run(0.04f);
  EXPECT_EQ(list->GetPageCount(), 0);
  EXPECT_TRUE(list->Find("ViewPort/Content")->GetChildren().empty());
}

TEST_F(PagedScroll, OfManyPagesOnlyTheNeighboursHaveDots) {
  Add(100);
  for (int page : {0, 50, 99}) {
    SCOPED_TRACE(page);
    list->ChangeToPageDirectly(page);
    int dots = 0;
    for (auto* dot : list->Find("PageInfo")->GetAllBelow<Image>()) dots += !dot->Get<Button>();
    EXPECT_EQ(dots, 18) << "as many as the view has room for";
    EXPECT_TRUE(list->Find("PageInfo/" + std::to_string(page + 1))->IsActive()) << "its own among them";
  }
  EXPECT_LE(list->Find("PageInfo")->Get<Rectangle>()->GetWidth(), 1000);
}

}  // namespace
}  // namespace vorlix
