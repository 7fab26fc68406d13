#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/scene/Builder.h"
#include "engine/scene/Child.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

std::string hooks;

struct Hooked : Component {
  void OnCreated() override { hooks += "c"; }
  void OnEnabled() override { hooks += "e"; }
  void OnStarted() override { hooks += "s"; }
  void OnFixedStep() override { hooks += "x"; }
  void OnFrame() override { hooks += "f"; }
  void OnLateFrame() override { hooks += "l"; }
  void OnDisabled() override { hooks += "d"; }
  void OnDestroyed() override { hooks += "D"; }
};

struct Button : Component {
  Event<> Clicked;
  static void Describe(Description<Button>& type) { type.Field("Clicked", &Button::Clicked); }
};

struct Row : Component {
  Child<Button> m_button{this, "Panel/Go now"};
  Child<Object> m_icon{this, "Panel/Icon", Optional};
  Children<> m_marks{this, "Mark{0}", 1};
  int m_clicks = 0;
  Ref<Object> m_panel;

  void OnClick() { ++m_clicks; }
  void CloseMyself() {
    GetObject().Destroy();
    ++m_clicks;
  }
  Step Tick() {
    while (true) {
      co_await Seconds(1);
      ++m_clicks;
    }
  }
  void OnNote(const std::string& text) { hooks += text; }
  static void Describe(Description<Row>& type) { type.Offers<&Row::m_panel, &Row::OnNote>(); }
};
static const Registered<Row, Button> registered;

struct SceneTest : testing::Test {
  SceneTest() { World::Reset(), hooks.clear(); }
  ~SceneTest() override { World::Reset(); }

  Object& MakeRow() {
    auto& row = Object::Make("Row");
    auto& panel = Object::Make("Panel", &row);
    Object::Make("Go now", &panel).Add<Button>();
    Object::Make("Mark1", &row);
    Object::Make("Mark2", &row);
    row.Add<Row>().m_panel = panel;
    return row;
  }
};

TEST_F(SceneTest, HooksComeInOrder) {
  auto& object = Object::Make("Thing");
  object.Add<Hooked>();
  EXPECT_EQ(hooks, "ce");
  World::RunFrame(0.04);
  EXPECT_EQ(hooks, "cesxxfl");
  hooks.clear();
  object.SetActive(false);
  World::RunFrame(0.02);
  object.SetActive(true);
  World::RunFrame(0.02);
  EXPECT_EQ(hooks, "dexfl");
  hooks.clear();
  object.Destroy();
  World::RunFrame(0.02);
  EXPECT_EQ(hooks, "dD");
}

struct NeedsHooked : Hooked {
  static void Describe(Description<NeedsHooked>& type) { type.Needs<Button>(); }
};
struct KindOfButton : Button {
  static void Describe(Description<KindOfButton>& type) { type.Base<Button>(); }
};
struct OpensItsChild : Component {
  void OnCreated() override { Find("Child")->SetActive(true); }
};

struct AddsAnother : Component {
  void OnCreated() override { GetObject().Add<Hooked>(); }
};

TEST_F(SceneTest, WhatIsAddedWhileAnotherIsCreatedIsCreatedOnce) {
  Object::Make("Thing").Add<AddsAnother>();
  EXPECT_EQ(hooks, "ce");
  hooks.clear();
  auto& pattern = Builder::NewObject("Pattern", nullptr);
  Builder::NewComponent(pattern, ClassOf<AddsAnother>());
  pattern.Copy(nullptr);
  EXPECT_EQ(hooks, "ce");
  Builder::Free(pattern);
}

TEST_F(SceneTest, AKindOfWhatIsNeededWillDo) {
  auto& object = Object::Make("Thing");
  object.Add<KindOfButton>();
  object.Add<NeedsHooked>();
  EXPECT_EQ(object.GetComponents().size(), 2u);
}

TEST_F(SceneTest, NothingIsEnabledBeforeItIsCreated) {
  Object::Make("Thing").Add<NeedsHooked>();  // the button comes first, and to life first
  EXPECT_EQ(hooks, "ce");
  hooks.clear();
  auto& pattern = Builder::NewObject("Pattern", nullptr);
  Builder::NewComponent(pattern, ClassOf<OpensItsChild>());
  auto& child = Builder::NewObject("Child", &pattern);
  Builder::NewComponent(child, ClassOf<Hooked>());
  child.SetActive(false);
  pattern.Copy(nullptr);
  EXPECT_EQ(hooks, "ce");
  Builder::Free(pattern);
}

TEST_F(SceneTest, ADestroyedObjectIsGoneAtOnceAndReadableUntilTheFrameEnds) {
  auto& object = MakeRow();
  Ref<Object> ref = object;
  Ref<Row> row = object.Get<Row>();
  row->m_button->Clicked.Add({row.Get(), &Row::CloseMyself});
  row->m_button->Clicked.Add({row.Get(), &Row::OnClick});
  object.Find("Panel/Go now")->Get<Button>()->Clicked.Raise();
  EXPECT_FALSE(ref);
  EXPECT_FALSE(World::Find("Row"));
  EXPECT_EQ(row->m_clicks, 1);
  EXPECT_EQ(ref->GetName(), "Row");
  World::RunFrame(0.02);
  EXPECT_THROW(ref->GetName(), DeadReference);
}

TEST_F(SceneTest, ACopiedRowIsBoundToItsOwnChildren) {
  auto& original = MakeRow();
  auto* row = original.Get<Row>();
  row->m_button->Clicked.Bind({row, &Row::OnClick});
  auto& copy = original.Copy(nullptr);
  auto* twin = copy.Get<Row>();
  EXPECT_EQ(twin->m_panel.Get(), copy.Find("Panel"));
  EXPECT_EQ(twin->m_marks.size(), 2u);
  EXPECT_FALSE(twin->m_icon);
  // A child that has moved away stays bound.
  twin->m_button->GetObject().SetParent(&Object::Make("Elsewhere"));
  twin->m_button->Clicked.Raise();
  EXPECT_EQ(twin->m_clicks, 1);
  EXPECT_EQ(row->m_clicks, 0);
  EXPECT_THAT(twin->MissingChildren(), testing::ElementsAre("Panel/Go now"));
}

TEST_F(SceneTest, StepsEndWhenHidden) {
  auto& object = MakeRow();
  auto* row = object.Get<Row>();
  auto step = row->Tick();
  for (int i = 0; i < 25; ++i) World::RunFrame(0.1);
  EXPECT_EQ(row->m_clicks, 2);
  object.SetActive(false);
  EXPECT_FALSE(step.IsRunning());
}

TEST_F(SceneTest, FindsByPathNameAndKind) {
  auto& row = MakeRow();
  row.Find("Panel")->SetActive(false);
  EXPECT_TRUE(row.Find("Panel/Go now"));
  EXPECT_FALSE(row.FindByName("Go now"));
  EXPECT_FALSE(row.GetBelow<Button>());
  EXPECT_TRUE(row.GetBelow<Button>(true));
  EXPECT_EQ(World::Find("Row/Mark2"), row.Find("Mark2"));
  const Value hello = "hello";
  World::Tell(row, "OnNote", {&hello, 1});
  World::Tell(row, "OnNothing", {&hello, 1});
  EXPECT_EQ(hooks, "hello");
}

TEST_F(SceneTest, PlacesAreLeftHandedAndKeptWhenMoved) {
  auto& parent = Object::Make("Parent");
  parent.SetAngles({0, 90, 0});
  parent.SetPosition({10, 0, 0});
  parent.SetScale({2, 2, 2});
  auto& child = Object::Make("Child", &parent);
  child.SetPosition({0, 0, 1});
  auto near = [](Vec3 a, Vec3 b) { return glm::length(a - b) < 1e-4f; };
  EXPECT_TRUE(near(parent.GetForward(), {1, 0, 0}));
  EXPECT_TRUE(near(child.GetWorldPosition(), {12, 0, 0}));
  child.SetParent(nullptr, true);
  EXPECT_TRUE(near(child.GetPosition(), {12, 0, 0}) && near(child.GetScale(), {2, 2, 2}));
  child.SetParent(&parent, true);
  EXPECT_TRUE(near(child.GetPosition(), {0, 0, 1}) && near(child.GetScale(), {1, 1, 1}));
}

struct Rolling : Component {
  void OnFixedStep() override { GetObject().SetPosition(GetObject().GetPosition() + Vec3(0, 0, 0.2f)); }
};

TEST_F(SceneTest, WhatMovesInStepsIsDrawnBetweenItsLastTwoPlaces) {
  auto& rider = Object::Make("Rider");
  auto& camera = Object::Make("Camera", &rider);
  camera.SetPosition({0, 2, -4});
  rider.Add<Rolling>();
  World::RunFrame(0.02);
  float last = -1, least = 1, most = 0;
  for (int frame = 0; frame < 60; ++frame) {
    World::RunFrame(1 / 60.0);
    const float way = rider.GetShownPosition().z - std::exchange(last, rider.GetShownPosition().z);
    if (frame > 0) least = std::min(least, way), most = std::max(most, way);
    EXPECT_NEAR(camera.GetShownPosition().z, last - 4, 1e-4f);
    EXPECT_NEAR(std::remainder(rider.GetPosition().z, 0.2f), 0, 1e-4f) << "stored places aren't touched";
  }
  EXPECT_NEAR(least, 10.f / 60, 1e-3f);
  EXPECT_NEAR(most, 10.f / 60, 1e-3f);

  // The origin moves inside a step: what is drawn goes on at its pace, 1000 m away.
  struct Shift : Component {
    void OnFixedStep() override {
      GetObject().SetPosition(GetObject().GetPosition() - Vec3(0, 0, 1000));
      SetEnabled(false);
    }
  };
  rider.Add<Shift>();
  World::RunFrame(0.02);
  EXPECT_NEAR(rider.GetShownPosition().z, last + 0.2f - 1000, 1e-3f);
  rider.SetPosition({5, 0, 0});  // placed by hand, between steps
  EXPECT_EQ(rider.GetShownPosition(), Vec3(5, 0, 0));
}

TEST_F(SceneTest, SlowFramesCostNoWay) {
  auto& runner = Object::Make("Runner");
  runner.Add<Rolling>();
  for (int frame = 0; frame < 30; ++frame) World::RunFrame(1 / 3.0);
  EXPECT_NEAR(runner.GetPosition().z, 100, 0.3f) << "10 s at 10 m/s";
}

TEST_F(SceneTest, ClosingASceneKeepsWhatShouldStay) {
  World::OpenScene("Lobby");
  auto& stays = Object::Make("Stays");
  Ref<Object> goes = Object::Make("Goes");
  World::KeepAcrossScenes(stays);
  World::CloseScene("Lobby");
  EXPECT_TRUE(World::Find("Stays"));
  EXPECT_FALSE(goes);
}

}  // namespace
}  // namespace vorlix
