#include "app/shell/AppLoop.h"

#include <gmock/gmock.h>
#include <httplib.h>

#include <thread>

#include "engine/base/Clock.h"
#include "engine/journey/NewApp.h"
#include "engine/net/Http.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

TEST(AppLoop, ADrivenClockStandsStillWhileAnAnswerIsDue) {
  NewApp();
  AppLoop loop({.Width = 320, .Height = 180, .OffScreen = true});
  Clock::Drive({});
  loop.RunFrame();
  const double before = Clock::RealTime();
  const int64_t frames = Clock::FrameNumber();
  EXPECT_GT(before, 0);
  {
    Clock::Hold hold;
    loop.RunFrame();
    EXPECT_EQ(Clock::RealTime(), before);
    EXPECT_EQ(Clock::FrameNumber(), frames + 1);  // so that a person could still press something
  }
  loop.RunFrame();
  EXPECT_GT(Clock::RealTime(), before);
}

struct SaysGoodbye : Component {
  std::string address;
  int frames = 0;
  void OnFrame() override {
    if (++frames == 10) AppLoop::Quit();
  }
  void OnAppQuitting() override { Http::Delete(address)->Send(); }
};

TEST(AppLoop, EndsWhenAskedAndLetsTheLastWordGoOut) {
  NewApp();
  httplib::Server server;
  std::atomic<int> goodbyes = 0;
  server.Delete("/session", [&](auto&, auto&) { ++goodbyes; });
  const int port = server.bind_to_any_port("127.0.0.1");
  std::thread serving([&] { server.listen_after_bind(); });

  AppLoop loop({.Width = 320, .Height = 180, .OffScreen = true});
  auto& component = Object::Make("App").Add<SaysGoodbye>();
  component.address = fmt::format("http://127.0.0.1:{}/session", port);
  const Stopwatch watch;
  loop.Run();
  EXPECT_EQ(component.frames, 10);
  EXPECT_GT(watch.Seconds(), 0.14);  // nine times a sixtieth of a second
  EXPECT_EQ(goodbyes, 1);
  NewApp();  // lets go of the connection, for which the server would wait
  server.stop();
  serving.join();
}

}  // namespace
}  // namespace vorlix
