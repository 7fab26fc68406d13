#include "engine/platform/Window.h"

#include <gtest/gtest.h>

namespace vorlix {
namespace {

TEST(Window, WorksOffScreenAndHearsInjectedEvents) {
  Window window({.Width = 320, .Height = 200, .OffScreen = true});
  EXPECT_FALSE(window.GraphicsDevice().empty());
  window.Inject({.What = InputEvent::KeyDown, .Key = "Escape"});
  window.Inject({.What = InputEvent::PointerDown, .Pointer = 1, .Position = {10, 20}});
  EXPECT_FALSE(window.IsHeld("Escape"));
  const auto events = window.TakeEvents();
  ASSERT_EQ(events.size(), 2u);
  EXPECT_EQ(events[1].Position, Vec2(10, 20));
  EXPECT_TRUE(window.IsHeld("Escape"));
  window.Inject({.What = InputEvent::FocusLost});
  window.TakeEvents();
  EXPECT_FALSE(window.IsHeld("Escape"));

  window.SetSize(640, 360);
  ASSERT_EQ(window.TakeEvents().size(), 1u);
  EXPECT_EQ(window.Width(), 640);
}

}  // namespace
}  // namespace vorlix
