#include <gmock/gmock.h>

#include "engine/assets/Template.h"
#include "engine/platform/Window.h"
#include "engine/render/RenderTarget.h"
#include "engine/scene/World.h"
#include "engine/ui/Widgets.h"

namespace vorlix {
namespace {

struct Ui : testing::Test {
  Ui() { World::Reset(), EventSystem::Reset(), Canvas::SetScreenSize({1920, 1080}); }
  ~Ui() override { World::Reset(); }

  Object& Make(std::string_view xml) {
    canvas = &Object::Make("Canvas").Add<Canvas>();
    page = &Template::Parse("test", xml)->Make(&canvas->GetObject());
    World::RunFrame(0.02);
    return *page;
  }
  Rect BoundsOf(std::string_view path) const {
    auto* object = page->Find(path);
    if (!object) throw std::runtime_error("no " + std::string(path));
    return Rectangle::AddTo(*object).GetBounds();
  }
  void SavePicture(const char* file) const {
    static Window window({.OffScreen = true});
    const RenderTarget target(int(Canvas::GetScreenSize().x), int(Canvas::GetScreenSize().y));
    target.Clear({0, 0, 0, 1});
    Canvas::DrawAll(target);
    target.SavePng(file);
  }

  Canvas* canvas = nullptr;
  Object* page = nullptr;
};

TEST_F(Ui, RectsSayWhereThingsStand) {
  Make(R"(<Object name="Page">
    <Image name="top" rect="top stretch 0 96"/>
    <Image name="corner" rect="bottom right 300 80 40 20"/>
    <Image name="middle" rect="middle centre 100 50 10 20"/>
    <Image name="side" rect="left stretch 200 50"/>
    <Image name="inside" rect="fill 10 20 30 40"/>
    <Object name="plain"><Image name="full"/></Object>
  </Object>)");
  EXPECT_EQ(BoundsOf("top"), (Rect{0, 984, 1920, 96}));
  EXPECT_EQ(BoundsOf("corner"), (Rect{1580, 20, 300, 80}));
  EXPECT_EQ(BoundsOf("middle"), (Rect{920, 535, 100, 50}));
  EXPECT_EQ(BoundsOf("side"), (Rect{0, 50, 200, 980}));
  EXPECT_EQ(BoundsOf("inside"), (Rect{10, 40, 1880, 1020}));
  EXPECT_EQ(BoundsOf("plain/full"), (Rect{0, 0, 1920, 1080}));
}

struct Clicks : Component {
  int count = 0;
  void OnClick() { ++count; }
  static void Describe(Description<Clicks>& type) { type.Operation("OnClick", &Clicks::OnClick); }
};
static const Registered<Clicks> registered;

TEST_F(Ui, WhatCoversAButtonGetsItsClick) {
  Make(R"(<Object name="Page" component="Clicks">
    <Button name="Go" rect="middle centre 300 100"><Text text="Go"/><on event="Clicked" object="." call="OnClick"/></Button>
    <Image name="Cover" active="false"/>
  </Object>)");
  auto& clicks = page->Get<Clicks>()->count;
  EventSystem::Click(*page->Find("Go"));
  EXPECT_EQ(clicks, 1);
  page->Find("Cover")->SetActive(true);
  EventSystem::Click(*page->Find("Go"));
  page->Find("Cover")->SetActive(false);
  page->Find("Go")->Get<Button>()->SetInteractable(false);
  EventSystem::Click(*page->Find("Go"));
  EXPECT_EQ(clicks, 1);
  page->Find("Go")->Get<Button>()->Press();
  EXPECT_EQ(clicks, 2);
}

TEST_F(Ui, AListScrollsByTheButtonsInIt) {
  Make(R"(<Object name="Page" component="Clicks">
    <ScrollView name="List" rect="top left 400 300" horizontal="false">
      <Mask2D name="Viewport">
        <Object name="Content" rect="top stretch 0 0" layout="vertical" fit="height" spacing="10">
          <Button name="Row1" size="0 190"><on event="Clicked" object="." call="OnClick"/></Button>
          <Button name="Row2" size="0 190"/>
          <Button name="Row3" size="0 190"/>
        </Object>
      </Mask2D>
    </ScrollView>
  </Object>)");
  auto& list = *page->Find("List")->Get<ScrollView>();
  EXPECT_EQ(list.GetContent()->GetSize(), Vec2(400, 590));
  EXPECT_EQ(list.GetVerticalPosition(), 1);
  EXPECT_EQ(EventSystem::At({100, 1080 - 310}), nullptr);  // the rows go on there, but nobody sees them
  auto& row = *page->Find("List/Viewport/Content/Row1");
  EventSystem::Press(EventSystem::CentreOf(row));
  EventSystem::Move(EventSystem::CentreOf(row) + Vec2(0, 100));
  EXPECT_NEAR(list.GetVerticalPosition(), 1 - 100.f / 290, 1e-4);
  EventSystem::Move(EventSystem::CentreOf(row) + Vec2(0, -300));
  EXPECT_GT(list.GetVerticalPosition(), 1);  // pulled beyond its end, and not all the way
  EXPECT_LT(list.GetVerticalPosition(), 1.5f);
  World::RunFrame(0.02);
  EventSystem::Release(EventSystem::CentreOf(row));
  for (int i = 0; i < 100; ++i) World::RunFrame(0.02);
  EXPECT_NEAR(list.GetVerticalPosition(), 1, 1e-3);
  EXPECT_EQ(page->Get<Clicks>()->count, 0);
  EventSystem::Scroll({100, 1000}, {0, -1});
  EXPECT_NEAR(list.GetVerticalPosition(), 1 - 120.f / 290, 1e-3);
  EventSystem::Scroll({100, 1000}, {0, -9});
  EXPECT_NEAR(list.GetVerticalPosition(), 0, 1e-3);
}

TEST_F(Ui, FieldsTakeWhatTheyAreFor) {
  Make(R"(<Object name="Page">
    <InputField name="Name" rect="top left 300 80" placeholder="Name" characterLimit="6"/>
    <InputField name="Age" rect="top left 300 80 0 100" content="Digits"/>
    <InputField name="Secret" rect="top left 300 80 0 200" content="Password"/>
  </Object>)");
  auto field = [&](const char* name) { return page->Find(name)->Get<InputField>(); };
  std::string heard;
  field("Name")->Changed.Add([&](const std::string& text) { heard += "[" + text + "]"; });
  field("Name")->EndEdit.Add([&](const std::string& text) { heard += "end " + text; });
  EventSystem::Click(*page->Find("Name"));
  EventSystem::Type("Ann");
  EventSystem::Type("騎士騎士騎士");
  EventSystem::Key("Backspace");
  field("Name")->SetText("Ann騎士");
  EXPECT_FALSE(field("Name")->GetPlaceholderPart()->IsActive());
  EventSystem::Click(*page->Find("Age"));
  EXPECT_EQ(heard, "[Ann][Ann騎士騎][Ann騎士]end Ann騎士");
  EventSystem::Type("4a2");
  EXPECT_EQ(field("Age")->GetText(), "42");
  EventSystem::Click(*page->Find("Secret"));
  EventSystem::Type("ab👍");
  EXPECT_EQ(field("Secret")->GetTextPart()->GetText(), "••••");
  EventSystem::Key("Backspace");
  EXPECT_EQ(field("Secret")->GetText(), "ab");
}

TEST_F(Ui, ControlsTellOnlyOfChanges) {
  Make(R"(<Object name="Page" component="ToggleGroup">
    <Toggle name="A" rect="top left 100 60" on="true"/>
    <Toggle name="B" rect="top left 100 60 200 0"/>
    <Slider name="Volume" rect="top left 444 60 0 100" min="0" max="10" whole="true" value="4"/>
  </Object>)");
  std::string heard;
  auto listen = [&](const char* name) {
    page->Find(name)->Get<Toggle>()->Changed.Add(
        [&heard, name](bool on) { heard += name + std::string(on ? "+" : "-"); });
  };
  listen("A"), listen("B");
  EventSystem::Click(*page->Find("B"));
  EventSystem::Click(*page->Find("B"));  // one of them stays on
  EXPECT_EQ(heard, "A-B+");
  auto& slider = *page->Find("Volume")->Get<Slider>();
  slider.Changed.Add([&](float value) { heard += std::to_string(int(value)); });
  heard.clear();
  slider.SetValue(40);
  slider.SetValue(11);
  EventSystem::Click(*page->Find("Volume"));
  EventSystem::Drag(*page->Find("Volume"), {-82, 0});
  EXPECT_EQ(heard, "10543");
}

}  // namespace
}  // namespace vorlix
