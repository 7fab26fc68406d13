#include "engine/journey/Journey.h"

#include <gmock/gmock.h>

#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/journey/Hands.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

using testing::HasSubstr;

Step ShowIn(StepOwner&, double seconds) {
  co_await Seconds(seconds);
  Object::Make("Late");
}

/// An app without a window that counts its starts and its orderly ends.
struct TestJourney : testing::Test {
  fs::path folder = fs::temp_directory_path() / fmt::format("vorlix-journey-{}", getpid());
  std::string told;
  TestJourney() { fs::create_directories(folder / "steps"); }  // else it would use what lies beside the folder
  ~TestJourney() override { Delete(folder); }

  int RunApp(int socket) const {
    JourneyHands hands(socket);
    auto add = [&](const char* name) {
      auto file = folder / name;
      WriteFile(file, ReadFile(file).value_or("") + "|");
    };
    add("starts");
    Journeys::AddOperation("fail", [](Arguments given) { return Log::Error("{}", given[0].ToText()), Value(); });
    Journeys::AddOperation("crash", [](Arguments) -> Value { raise(SIGKILL), std::abort(); });
    Journeys::AddOperation("now", [](Arguments) { return Value(Clock::UtcNow().UnixMilliseconds()); });
    Journeys::AddOperation("show_in", [](Arguments given) {
      static StepOwner owner;
      return ShowIn(owner, given[0].ToNumber()), Value();
    });
    hands.Serve([] { World::RunFrame(0.05); });
    NewApp();
    add("ends");
    return 0;
  }

  bool Holds(std::string_view script) {
    WriteFile(folder / "test.lua", script);
    testing::internal::CaptureStdout();
    bool holds = RunJourney({folder / "test.lua", folder, "", [this](int socket) { return RunApp(socket); }});
    told = testing::internal::GetCapturedStdout();
    return holds;
  }
};

TEST_F(TestJourney, FailsOnWhateverWentWrong) {
  struct {
    const char *script, *fault;
  } cases[] = {
      {"check(1 > 2, 'one is more')", "test.lua:1: this doesn't hold: one is more"},
      {"wait_for('Late', 1)", "Late isn't there after 1 s"},
      {"fail('disk full')", "an error in the log: disk full"},
      {"pcall(fail, 'disk full')", "an error in the log: disk full"},
      {"expect_error('disk') fail('disk full') fail('no net')", "an error in the log: no net"},
      {"expect_error('disk')", "no error came with the text: disk"},
      {"crash()", "the app crashed: Killed"},
      {"read('../secret')", "a journey stays in its folder"},
      {"clik('Button')", "there's no clik"},
  };
  for (auto& [script, fault] : cases) {
    EXPECT_FALSE(Holds(script)) << script;
    EXPECT_THAT(told, HasSubstr(fault));
  }
}

TEST_F(TestJourney, TellsWhyAnAppDoesntStart) {
  WriteFile(folder / "test.lua", "");
  auto app = [](int) -> int { throw std::runtime_error("no display"); };
  testing::internal::CaptureStdout();
  EXPECT_FALSE(RunJourney({folder / "test.lua", folder, "", app}));
  EXPECT_THAT(testing::internal::GetCapturedStdout(), HasSubstr("error   app: no display"));
}

TEST_F(TestJourney, TimeIsTheApps) {
  EXPECT_TRUE(Holds(R"(
    local start = now()
    show_in(500)
    check(not pcall(wait_for, "Late", 499), "not yet")
    wait_for("Late", 2)
    wait_until(function() return now() >= start + 600000 end, 100)
    expect_error("disk")
    expect_error("flood", true)  -- or not
    fail("disk full")
  )")) << told;
}

TEST_F(TestJourney, AnAppEndsAndComesBack) {
  EXPECT_TRUE(Holds(R"(
    run_for(100)
    local before = now()
    restart()
    check(read("ends") == "|", "it ended in peace")
    kill()
    check(read("ends") == "|", "nothing was tidied up")
    check(read("starts") == "|||", "but it's here again")
    check(now() > before and now() < before + 10000, "time went on")
  )")) << told;
}

TEST(NewApp, LeavesNothingBehind) {
  Object::Make("Page");
  Config::Set("key", "value");
  Clock::Drive({});
  static bool isReset = false;
  const ResetByNewApp reset([] { isReset = true; });
  NewApp();
  EXPECT_EQ(World::Find("Page"), nullptr);
  EXPECT_EQ(Config::Get("key"), "");
  EXPECT_FALSE(Clock::IsDriven());
  EXPECT_TRUE(isReset);
}

}  // namespace
}  // namespace vorlix
