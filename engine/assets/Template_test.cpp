#include "engine/assets/Template.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/scene/Child.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

struct TestToggle : Component {
  Event<bool> Changed;
  Colour tint;
  void ForgetSample() { tint = {}; }
  static void Describe(Description<TestToggle>& type) { type.Offers<&TestToggle::Changed, &TestToggle::tint>(); }
};

struct TestSpot {
  std::string name;
  float size = 1;
  static void Describe(Description<TestSpot>& type) { type.Offers<&TestSpot::name, &TestSpot::size>(); }
};

struct TestView : Component {
  Child<TestToggle> m_toggle{this, "Answer"};
  Child<TestToggle> m_other{this, "Missing"};
  std::vector<std::string> m_states;
  Curve m_opening;
  Vec2 m_size{0};
  Ref<TestToggle> m_first;
  std::vector<TestSpot> m_spots;
  std::vector<std::vector<Vec2>> m_ways;
  int m_choice = 0, m_raised = 0;
  void OnCheckClick(int choice) { m_choice = choice; }
  void OnRaised(bool on) { m_raised += on ? 1 : 100; }
  static void Describe(Description<TestView>& type) {
    type.Offers<&TestView::m_states, &TestView::m_opening, &TestView::m_size, &TestView::m_first, &TestView::m_spots,
                &TestView::m_ways, &TestView::OnCheckClick, &TestView::OnRaised>();
  }
};
static const Registered<TestView, TestToggle> registered;

std::optional<std::string> Parts(const std::string& name) {
  if (name != "parts/card.xml") return {};
  return R"(<Object name="Card"><Object name="{title}"/><Object name="Body"><slot/></Object></Object>)";
}

TEST(TemplateTest, BuildsAPageAndItsCopies) {
  World::Reset();
  auto page = Template::Parse("Page", R"(
    <TestView name="Page" m_opening="0:0 0.17:1" position="1 2 3">
      <with m_states="net_0 net_1 net_2" m_first="First/Body/Answer" m_size="5">
        <m_spots name="a" size="2"/><m_spots name="b"/>
        <m_ways>1 2|3 4</m_ways><m_ways>5 6|7 8</m_ways>
      </with>
      <TestToggle name="Answer" tint="#ff0000">
        <on event="Changed" object="." call="OnCheckClick" value="7"/>
        <on event="Changed" object="." call="OnRaised"/>
      </TestToggle>
      <include src="parts/card.xml" name="First" title="Head" active="false"><TestToggle name="Answer"/></include>
    </TestView>)",
                              Parts);
  EXPECT_THAT(page->MissingChildren(), testing::ElementsAre("Page: Missing (TestView)"));
  auto& object = page->Make(nullptr);
  auto* view = object.Get<TestView>();
  EXPECT_THAT(view->m_states, testing::ElementsAre("net_0", "net_1", "net_2"));
  EXPECT_NEAR(view->m_opening.At(0.085f), 0.5, 1e-5);
  EXPECT_EQ(view->m_size, Vec2(5, 5));
  EXPECT_EQ(view->m_spots.at(0).size, 2);
  EXPECT_EQ(view->m_ways, (std::vector<std::vector<Vec2>>{{{1, 2}, {3, 4}}, {{5, 6}, {7, 8}}}));
  EXPECT_EQ(object.GetPosition(), Vec3(1, 2, 3));
  EXPECT_TRUE(object.Find("First/Head"));
  EXPECT_FALSE(object.Find("First")->IsActive());
  EXPECT_EQ(view->m_first.Get(), object.Find("First/Body/Answer")->Get<TestToggle>());
  view->m_toggle->Changed.Raise(true);
  EXPECT_EQ(view->m_choice, 7);
  EXPECT_EQ(view->m_raised, 1);

  EXPECT_EQ(view->m_toggle->tint, Colour(1, 0, 0));
  page->ForgetSamples();
  EXPECT_EQ(page->Make(nullptr).Get<TestView>()->m_toggle->tint, Colour());
  World::Reset();
}

TEST(TemplateTest, NamesEveryFaultWithItsLine) {
  try {
    Template::Parse("bad.xml",
                    "<TestView>\n<Nothing/>\n<TestToggle tint=\"red\" size=\"3\"/>\n<with "
                    "m_first=\"Nobody\"/>\n<include src=\"none.xml\"/></TestView>",
                    Parts);
    FAIL();
  } catch (const std::exception& error) {
    std::string text = error.what();
    for (auto* part : {"bad.xml:2: there's no component Nothing", "bad.xml:3: no colour: red", "has a field size",
                       "bad.xml:4: there's no object Nobody", "bad.xml:5: can't include none.xml"})
      EXPECT_NE(text.find(part), std::string::npos) << text;
  }
}

}  // namespace
}  // namespace vorlix
