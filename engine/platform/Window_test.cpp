#include "engine/platform/Window.h"

#include <gtest/gtest.h>
#include <pthread.h>

#include <atomic>
#include <future>
#include <thread>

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

TEST(SoftwareRenderer, FreesNoLockThatAThreadStillHolds) {
  pthread_mutex_t lock = PTHREAD_MUTEX_INITIALIZER;
  std::promise<void> isHeld;
  std::atomic<bool> isLetGo = false;
  const auto holder = std::async(std::launch::async, [&] {
    pthread_mutex_lock(&lock);
    isHeld.set_value();
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    isLetGo = true;
    pthread_mutex_unlock(&lock);
  });
  isHeld.get_future().wait();
  EXPECT_EQ(pthread_mutex_destroy(&lock), 0);
  EXPECT_TRUE(isLetGo);
}

}  // namespace
}  // namespace vorlix
