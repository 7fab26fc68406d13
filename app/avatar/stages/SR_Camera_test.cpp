#include "app/avatar/stages/SR_Camera.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/journey/NewApp.h"
#include "engine/platform/Window.h"
#include "engine/scene/World.h"
#include "engine/stage/Model.h"
#include "engine/ui/Canvas.h"

namespace vorlix {
namespace {

/// A floor with a box on it, seen from 10 m away and from above.
class RoamingTest : public testing::Test {
 protected:
  void SetUp() override {
    NewApp();
    Clock::Drive({});
    Canvas::SetScreenSize({1000, 1000});
    auto& floor = Object::Make("Floor").Add<Model>();
    floor.Body = MeshBuilder().Cone(100, 100, 0.01f, 16).Finish();
    thing = Object::Make("Thing");
    thing->Add<ParameterConfiguration>().tag = "Bicycle";
    thing->SetPosition({3, 0, 10});
    thing->Add<Model>().Body = MeshBuilder().Cone(0.5f, 0.5f, 1, 16).Finish();
  }
  void TearDown() override { World::Reset(); }
  template <class T>
  T& MakeCamera() {
    auto& object = Object::Make("Camera");
    object.SetPosition({0, 7, -7}), object.SetAngles({45, 0, 0});
    object.Add<Camera>();
    auto& eye = object.Add<T>();
    eye.targetsTag = {"Bicycle"};
    EventSystem::Move({500, 500});
    Wait();
    return eye;
  }
  void Wait(int frames = 300) {
    for (int i = 0; i < frames; ++i) World::RunFrame(0.02);
  }
  void Key(InputEvent::Kind what, const char* key) { EventSystem::Handle({.What = what, .Key = key}); }
  Vec2 ScreenOf(const Component& eye, Vec3 point) { return Vec2(eye.Get<Camera>()->ToView(point)) * 1000.f; }
  Ref<Object> thing;
};

TEST_F(RoamingTest, MouseAndKeysSlideTurnZoomAndChoose) {
  auto& eye = MakeCamera<SR_Camera>();
  const auto place = [&] { return eye.GetObject().GetPosition(); };
  EXPECT_LT(glm::distance(place(), Vec3(0, 7, -7)), 0.1f) << "nothing has moved it yet";
  Key(InputEvent::KeyDown, "W");
  Wait(50);
  Key(InputEvent::KeyUp, "W");
  Wait();
  EXPECT_NEAR(place().z, 3, 0.3f) << "10 m a second";

  Key(InputEvent::KeyDown, "Mouse 1");
  World::RunFrame(0.02);
  EventSystem::Move({600, 500});  // 20 degrees
  World::RunFrame(0.02);
  Key(InputEvent::KeyUp, "Mouse 1");
  Wait();
  EXPECT_NEAR(eye.GetObject().GetAngles().y, 20, 0.5f);
  EXPECT_NEAR(eye.GetObject().GetAngles().x, 45, 0.1f) << "it's pinned";

  std::vector<std::string> told;
  eye.SelectTargetAction.Add([&](Object* object) { told.push_back("chosen " + object->GetName()); });
  eye.ResetTargetAction.Add([&] { told.emplace_back("let go"); });
  eye.FocusEndAction.Add([&](Object*) { told.emplace_back("close"); });
  EventSystem::Move(ScreenOf(eye, {3, 0.5f, 10}));
  World::RunFrame(0.02);
  EventSystem::Press(EventSystem::GetMouse());
  World::RunFrame(0.02);
  EventSystem::Release(EventSystem::GetMouse());
  World::RunFrame(0.02);
  EventSystem::Move({500, 500});
  Wait();
  ASSERT_EQ(told, std::vector<std::string>{"chosen Thing"});
  EXPECT_LT(glm::distance(ScreenOf(eye, {3, 0, 10}), Vec2(500)), 5.f) << "it's in the middle now";
  EventSystem::Key("F");
  Key(InputEvent::KeyDown, "F");
  Wait();
  Key(InputEvent::KeyUp, "F");
  EXPECT_NEAR(glm::distance(place(), {3, 0, 10}), 2, 0.1f) << "twice its size";
  Key(InputEvent::KeyDown, "D");
  Wait(2);
  Key(InputEvent::KeyUp, "D");
  EXPECT_EQ(told, (std::vector<std::string>{"chosen Thing", "close", "let go", "let go"})) << "each frame that slides";
}

TEST_F(RoamingTest, GlidesToAPoseAndStaysInItsBox) {
  auto& eye = MakeCamera<SR_Camera>();
  eye.IsFixedXAngle = false, eye.maxHeight = 20;
  bool isThere = false;
  eye.ResetCameraTransfomCompleteAction.Add([&] { isThere = true; });
  eye.SetCameraPostionRotation({5, 50, 5}, {120, 90, 0});
  Wait(600);
  EXPECT_TRUE(isThere);
  EXPECT_LT(glm::distance(eye.GetObject().GetPosition(), Vec3(5, 20, 5)), 0.01f);
  EXPECT_NEAR(eye.GetObject().GetAngles().x, 90, 0.1f);
}

TEST_F(RoamingTest, OneFingerSlidesTwoTurnOrPinch) {
  auto& eye = MakeCamera<SR_MobileCamera>();
  const auto place = [&] { return eye.GetObject().GetPosition(); };
  const Vec3 before = place();
  EventSystem::Press({500, 500}, 1);
  Wait(2);
  EventSystem::Move({500, 300}, 1);
  Wait();
  EXPECT_NEAR(place().z - before.z, 200 * 0.2f * 0.02f, 0.05f) << "the ground keeps to the finger";
  EXPECT_NEAR(eye.GetObject().GetAngles().y, 0, 0.1f);

  EventSystem::Press({700, 300}, 2);
  Wait(2);
  EventSystem::Move({400, 300}, 1), EventSystem::Move({800, 300}, 2);
  Wait();
  EXPECT_NEAR(place().y, 2 * std::sin(glm::radians(45.f)), 0.05f) << "200 pixels are 10 m: as near as it may come";
  EventSystem::Move({500, 300}, 1), EventSystem::Move({900, 300}, 2);
  Wait();
  EXPECT_NEAR(eye.GetObject().GetAngles().y, 100 * 2 * 0.02f, 0.2f);
}

TEST_F(RoamingTest, TellsTapsFromDoubleClicksAndLongPresses) {
  PCInput mouse;
  const auto frame = [&](double seconds) { World::RunFrame(seconds), mouse.Update(); };
  EventSystem::Move({500, 500});
  frame(0.02);
  const auto click = [&](double seconds, Vec2 by = {0, 0}) {
    EventSystem::Press({500, 500});
    frame(0.02), mouse.IsTap();
    EventSystem::Release(Vec2(500) + by);
    frame(seconds);
    return mouse.IsTap();
  };
  EXPECT_TRUE(click(0.1));
  EXPECT_FALSE(click(0.1, {2, 0})) << "it went away";
  EXPECT_FALSE(click(0.2)) << "too long";
  std::string seconds;
  for (int i = 0; i < 3; ++i) {
    EventSystem::Press({500, 500});
    frame(0.1);
    seconds += mouse.IsDoubleClick() ? '2' : '1';
    EventSystem::Release({500, 500});
    frame(0.05);
  }
  EXPECT_EQ(seconds, "121") << "the third belongs to no pair";
  EventSystem::Press({500, 500});
  int presses = 0;
  for (int i = 0; i < 200; ++i) frame(0.02), presses += mouse.IsLongTouch();
  EXPECT_EQ(presses, 1);
  EXPECT_EQ(mouse.GetAxis(InputAxis(7)), 0);
}

}  // namespace
}  // namespace vorlix
