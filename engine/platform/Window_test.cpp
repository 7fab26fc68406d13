#include "engine/platform/Window.h"

#include <gtest/gtest.h>

namespace vorlix {
namespace {

TEST(Window, WorksOffScreenAndHearsInjectedEvents) {
  Window window({.Width = 320, .Height = 200, .OffScreen = true});
  EXPECT_FALSE(window.GraphicsDevice().empty());
  window.Inject({.What = InputEvent::KeyDown, .Key = "Escape"});
  window.Inject({.What = InputEvent::PointerDown, .Pointer = 1, .Position = {10, 20}});
  const auto events = window.TakeEvents();
  ASSERT_EQ(events.size(), 2u);
  EXPECT_EQ(events[1].Position, Vec2(10, 20));
  EXPECT_TRUE(window.TakeEvents().empty());
  window.SetSize(640, 360);
  EXPECT_EQ(window.Width(), 640);
  window.Inject({.What = InputEvent::Quit});
  EXPECT_FALSE(window.IsClosed());
  window.TakeEvents();
  EXPECT_TRUE(window.IsClosed());
}

}  // namespace
}  // namespace vorlix
