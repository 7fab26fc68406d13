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

}  // namespace
}  // namespace vorlix
