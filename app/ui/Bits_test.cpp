// The small things that pages and scenes carry.
#include <gmock/gmock.h>

#include "app/ui/SceneHelpers.h"
#include "app/ui/TestPage_test.h"
#include "app/ui/VorlixUIManager.h"
#include "app/ui/controls/PageBits.h"

namespace vorlix {
namespace {

struct Bits : TestPage {};

TEST_F(Bits, TextsAndTheirNeighbours) {
  for (auto [digits, date] :
       {std::pair("", ""), {"1", "1"}, {"12", "12/"}, {"123", "12/3"}, {"1231", "12/31/"}, {"12311990", "12/31/1990"}})
    EXPECT_EQ(ShowDate::ToDate(digits), date);

  auto& page = Make(R"(<Object rect="middle 400 100">
    <Text name="Words" text="one two" component="NonBreakingSpaceTextComponent"/>
    <Object name="Group" rect="middle 300 60" component="UiCenter"><with m_icon="Group/Icon" m_text="Group/Label"/>
      <Image name="Icon" rect="middle 40 40"/><Text name="Label" text="Ride" rect="middle 10 10"/></Object>
  </Object>)");
  EXPECT_EQ(TextOf("Words"), "one two");
  SetLanguage("zh-TW");
  page.Find("Words")->Get<Text>()->SetText("a b c");
  Run(0.04f);
  EXPECT_EQ(TextOf("Words"), "a\u00a0b\u00a0c");

  auto place = [&](const char* name) { return Rectangle::On(*page.Find(name)); };
  auto *icon = place("Group/Icon"), *label = place("Group/Label");
  const float left = icon->GetPosition().x - 20, right = label->GetPosition().x + label->GetWidth() / 2;
  EXPECT_NEAR(left, -right, 0.1) << "in the middle, as one";
  EXPECT_NEAR(label->GetPosition().x - label->GetWidth() / 2 - (left + 40), 10, 0.1);
}

TEST_F(Bits, TheScrollBarGoesWhenTheContentRests) {
  auto& page = Make(R"(<Object component="ScrollEffect"><with ui_bar="Bar" ui_content="Content"/>
    <Image name="Bar"/><Object name="Content" rect="middle 10 10"/></Object>)");
  EXPECT_TRUE(IsShown("Bar"));
  Run(0.7f);
  EXPECT_FALSE(IsShown("Bar"));
  Rectangle::On(*page.Find("Content"))->SetY(-50);
  Run(0.1f);
  EXPECT_TRUE(IsShown("Bar"));
  Run(0.5f);
  EXPECT_FALSE(IsShown("Bar"));
}

TEST_F(Bits, AHiddenFigureGoesOnWhereItWas) {
  auto& figure = Object::Make("Figure");
  auto& animator = figure.Add<Animator>();
  animator.AddState("Wave");
  animator.AddState("Leave", {std::make_shared<ExitAnimClose>()});
  figure.Add<ResumeAnimator>();
  animator.Play("Wave");
  Run(1);
  ResumeAnimator::RestoreAnimator(figure);
  figure.SetActive(false);
  Run(5);
  figure.SetActive(true);
  EXPECT_EQ(animator.GetState(), "Wave");
  EXPECT_NEAR(animator.GetStateTime(), 1, 0.05);
  animator.Play("Leave");
  EXPECT_TRUE(figure.IsActive());
  animator.Play("Wave");
  EXPECT_FALSE(figure.IsActive());

  Ref<Object> brief = Object::Make("Brief");
  brief->Add<AutoDestory>();
  Run(1.9f);
  EXPECT_TRUE(brief);
  Run(0.3f);
  EXPECT_FALSE(brief);
}

TEST_F(Bits, AStripTellsWhatIsBeingFetched) {
  auto& strip = MakeView<VorlixUIManager>("parts/lobby/HotFixPage.xml");
  auto& page = *strip.Find("HotFixPage");
  auto& bar = *Rectangle::On(*page.Find("Bar/Progress"));
  strip.StartHotFix();
  EXPECT_TRUE(page.IsActive());
  Run(0.04f);
  const float width = page.Get<Image>()->GetRectangle().GetWidth();
  auto rightEnd = [&] { return bar.GetPosition().x / width; };
  strip.SetHotFixInfo("Fetching", 0.25f, "12.3", "45.6", "MB");
  EXPECT_FLOAT_EQ(rightEnd(), 0.25f);
  EXPECT_EQ(page.Find("Size")->Get<Text>()->GetText(), "<color=#ff00a0>12.3 MB</color> / 45.6 MB");
  SavePicture("fetching.png");
  strip.SetHotFixInfo("", 1.5f, "", "45.6", "MB");
  EXPECT_FLOAT_EQ(rightEnd(), 1);
  EXPECT_FALSE(page.Find("Size")->IsActive()) << "a size that nobody knows";
  strip.EndHotFix();
  EXPECT_FALSE(page.IsActive());

  auto& dark = *strip.Find("LoadSceneOn");
  auto alpha = [&] { return dark.IsActive() ? dark.Get<CanvasGroup>()->GetAlpha() : 0; };
  EXPECT_EQ(alpha(), 0);
  strip.StartSceneLoading("");
  EXPECT_EQ(alpha(), 1) << "the next page comes out of the dark";
  Run(0.5f);
  EXPECT_EQ(alpha(), 0);
}

}  // namespace
}  // namespace vorlix
