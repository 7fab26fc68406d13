#include "app/ui/lists/UI_Slider.h"

#include <gmock/gmock.h>

#include "app/ui/TestPage_test.h"
#include "engine/base/Clock.h"

namespace vorlix {
namespace {

using testing::ElementsAre;

struct NumberPage : UI_Slider_ObjBase {
  static void Describe(Description<NumberPage>& type) { type.Base<UI_Slider_ObjBase>(); }
};

/// Shows a list of ten numbers.
struct Numbers : UI_Slider<NumberPage> {
  int at = 0;
  std::vector<std::string> heard;
  bool CheckBeforeChangePage(int mode) override { return at + mode >= 0 && at + mode < 10; }
  void OnNextMiddleObj(int mode, NumberPage& page) override {
    heard.push_back("fill" + std::to_string(mode));
    page.SetID(at += mode);
  }
  void OnNextLeftObj(NumberPage& page) override { page.SetID(at - 1); }
  void OnNextRightObj(NumberPage& page) override { page.SetID(at + 1); }
  void OnMiddleObjLeave(NumberPage& page) override { heard.push_back("leave " + page.ID.ToText()); }
  void OnMiddleInPlace(NumberPage& page) override { heard.push_back("there " + page.ID.ToText()); }
  static void Describe(Description<Numbers>& type) { type.Base<UI_SliderStrip>(); }
};
static const Registered<NumberPage, Numbers> registered;

struct Carousel : TestPage {
  Numbers* slider;
  Carousel() {
    Clock::Drive({});
    slider = &MakeView<Numbers>(R"(<Object component="Numbers" rect="middle centre 1000 600">
      <Object name="obj_Slider"><Object component="NumberPage"/><Object component="NumberPage"/><Object component="NumberPage"/></Object>
      <Button name="btn_leftPage" rect="left 80 80"/><Button name="btn_rightPage" rect="right 80 80"/>
    </Object>)");
    slider->Init(1000, 600);
  }
  void Begin(int at) {
    Run(2);
    slider->at = at;
    slider->InitMiddle();
    slider->heard.clear();
  }
  void Drag(float way, float seconds) {
    const Vec2 start = EventSystem::CentreOf(*page);
    const int moves = std::max(int(seconds / 0.02f), 1);
    EventSystem::Press(start);
    for (int i = 1; i <= moves; ++i) {
      EventSystem::Move(start + Vec2(way * float(i) / float(moves), 0));
      Run(0.02f);
    }
    EventSystem::Release(start + Vec2(way, 0));
  }
  /// What stands on the left, in the middle and on the right of the view.
  std::vector<int> Seen() {
    std::vector<int> seen;
    for (float x : {-1000, 0, 1000})
      for (auto* one : page->GetAllBelow<NumberPage>())
        if (std::abs(one->Rect->ToCanvas(one->Rect->GetArea().Centre()).x - 960 - x) < 0.1f)
          seen.push_back(int(one->ID.ToInteger()));
    return seen;
  }
};

TEST_F(Carousel, TurnsByHowFarAndHowFastItIsPulled) {
  struct {
    float way, seconds;
    int from, to;
    bool hasRightArrow = true;
  } cases[] = {{-400, 1, 5, 5},           {-600, 1, 5, 6},        {600, 1, 5, 4},          {-30, 0.02f, 5, 6},
               {30, 0.02f, 5, 4},         {-700, 0.5f, 9, 9},     {700, 0.5f, 0, 0},       {-900, 0.5f, 5, 6},
               {-40, 0.02f, 5, 5, false}, {-600, 1, 5, 6, false}, {600, 0.2f, 5, 4, false}};
  for (auto& one : cases) {
    SCOPED_TRACE(testing::Message() << one.way << " in " << one.seconds << " s from " << one.from);
    Begin(one.from);
    slider->SetBtnRightActive(one.hasRightArrow);
    Drag(one.way, one.seconds);
    EXPECT_EQ(slider->at, one.to);
    Run(2);
    EXPECT_THAT(Seen(), ElementsAre(one.to - 1, one.to, one.to + 1));
  }
}

TEST_F(Carousel, ArrowsWaitForItsRest) {
  Begin(5);
  Click("btn_rightPage");
  Click("btn_rightPage");
  EXPECT_EQ(slider->at, 6);
  Run(2);
  EXPECT_THAT(slider->heard, ElementsAre("leave 5", "fill1", "there 6"));
  // There and back again: not a hair's breadth may be left that keeps the arrows waiting.
  const Vec2 start = EventSystem::CentreOf(*page);
  EventSystem::Press(start);
  for (float x : {33.1f, 71.7f, 12.3f, 0.2f}) EventSystem::Move(start + Vec2(x, 0)), Run(0.1f);
  EventSystem::Release(start + Vec2(0.2f, 0));
  Run(0.1f);
  Click("btn_leftPage");
  EXPECT_EQ(slider->at, 5);
}

}  // namespace
}  // namespace vorlix
