/*
 * Checks coroutine steps that belong to an owner: how they begin, go on over frames, stop, fail
 * and wait for one another. The coroutines of Page add to a log, so that the text shows how far
 * each came and when its locals went. The fixture moves Clock by hand, so a step that waits for
 * time or a frame goes on only inside Run. Stopping a step, or completing what it waits for, acts
 * at once without a frame.
 */
#include "engine/base/Step.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/DrivenClock.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"

namespace vorlix {
namespace {

/// Writes down when its locals are cleaned up.
struct Note {
  std::string* log;
  std::string text;
  ~Note() { *log += text; }
};

struct Page : StepOwner {
  std::string log;
  bool isHidden = false;
  std::shared_ptr<Page>* self = nullptr;
  bool MayRunSteps() const override { return !isHidden && StepOwner::MayRunSteps(); }

  Step Count(std::string name, double seconds) {
    // Lives in the coroutine's frame, so its text comes at the end or when the step is stopped:
    // "a0a1a2-a" after a full run, "a0-a" when stopped during the first wait.
    Note end{&log, "-" + name};
    log += name + "0";
    co_await Seconds(seconds);
    log += name + "1";
    co_await NextFrame();
    log += name + "2";
  }
  Step After(Step other) {
    co_await other;
    log += "after";
  }
  Step Whatever(Step other) {
    co_await other.Outcome();
    log += "whatever";
  }
  Step DestroyMyself() {
    co_await NextFrame();
    auto page = std::move(*self);
    // Taken before the reset, because sharedLog is a member of the page; the string lives on
    // through the test's own pointer. After the reset nothing here may touch the page.
    std::string& keep = *sharedLog;
    page.reset();
    keep += "still here";
    co_await NextFrame();
    keep += "never";
  }
  Step StopMyself() {
    StopSteps();
    // StopSteps lets the running piece go on to its next wait; there the step ends, though an
    // empty Step gives it nothing to wait for.
    co_await Step();
    log += "never";
  }
  Step Fail() {
    co_await NextFrame();
    throw std::runtime_error("on purpose");
  }
  Step WaitFor(std::shared_ptr<Completion> completion) {
    co_await completion;
    log += "done";
  }
  std::shared_ptr<std::string> sharedLog = std::make_shared<std::string>();
};

struct StepTest : testing::Test {
  StepTest() { Clock::Reset(), Steps::Reset(); }
  ~StepTest() override { Steps::Reset(); }
  void Run(int frames) {
    // The clock moves first, so that the frame sees the new time: a wait of 0.25 s is over in the
    // third frame, at 0.3 s.
    for (; frames > 0; --frames) Clock::Advance(0.1), Steps::RunFrame();
  }
};

TEST_F(StepTest, RunsAtOnceAndGoesOnInTime) {
  Page page;
  auto step = page.Count("a", 0.25);
  EXPECT_EQ(page.log, "a0");
  Run(2);
  EXPECT_EQ(page.log, "a0");
  Run(1);
  EXPECT_EQ(page.log, "a0a1");
  Run(1);
  EXPECT_EQ(page.log, "a0a1a2-a");
  EXPECT_EQ(step.GetState(), Step::State::Finished);
}

TEST_F(StepTest, RealTimeLeavesOutThatTheProcessWasStopped) {
  const auto sleep = [](double seconds) { std::this_thread::sleep_for(std::chrono::duration<double>(seconds)); };
  HasStoodStill(0.1);
  const double before = Clock::RealTime();
  sleep(0.2);
  EXPECT_EQ(Clock::RealTime(), before) << "who begins to wait now, waits as long as ever";
  // True although its own limit is 1000: the pause of 0.2 s is measured against the 0.1 s given
  // before.
  EXPECT_TRUE(HasStoodStill(1000));
  sleep(0.2);
  EXPECT_GE(Clock::RealTime(), before + 0.2);
  EXPECT_FALSE(HasStoodStill(1000));
}

TEST_F(StepTest, EndsWithItsOwnerAndCleansUp) {
  std::string log;
  {
    Page page;
    page.Count("a", 1);
    page.isHidden = true;
    // Covers 1.1 s, longer than the wait of 1 s, so the missing "a1" shows that hiding ended the
    // step.
    Run(11);
    EXPECT_EQ(page.log, "a0-a");
    page.isHidden = false;
    page.Count("b", 1);
    page.StopSteps();
    EXPECT_EQ(page.log, "a0-ab0-b");
  }
  // Another owner keeps it going while the first is hidden.
  Page page, other;
  page.isHidden = true;
  auto step = StartOn(other, page.Count("c", 1));
  Run(5);
  EXPECT_TRUE(step.IsRunning());
  other.StopSteps();
  EXPECT_EQ(page.log, "c0-c");
}

TEST_F(StepTest, AStoppedStepEndsWhoeverWaitsForItUnlessTheyWantTheOutcome) {
  Page page, other;
  auto child = page.Count("c", 1);
  auto waiting = other.After(child), asking = other.Whatever(child);
  child.Stop();
  EXPECT_EQ(page.log, "c0-c");
  EXPECT_EQ(waiting.GetState(), Step::State::Stopped);
  EXPECT_EQ(other.log, "whatever");
  EXPECT_EQ(asking.GetState(), Step::State::Finished);
  EXPECT_EQ(other.After(child).GetState(), Step::State::Stopped);
  auto whole = other.After(page.Count("d", 0));
  Run(3);
  EXPECT_EQ(whole.GetState(), Step::State::Finished);
}

TEST_F(StepTest, MayDestroyItsOwnerWhileItRuns) {
  auto page = std::make_shared<Page>();
  auto log = page->sharedLog;
  // The test's pointer is the page's only owner, so the step that moves from it can destroy the
  // page.
  page->self = &page;
  page->DestroyMyself();
  Run(3);
  EXPECT_EQ(*log, "still here");
  EXPECT_EQ(Steps::Count(), 0);
}

TEST_F(StepTest, MayStopItselfAndThenWaitForNoStep) {
  Page page;
  EXPECT_EQ(page.StopMyself().GetState(), Step::State::Stopped);
  Run(1);
  EXPECT_EQ(page.log, "");
}

TEST_F(StepTest, AnErrorEndsOnlyThatStep) {
  std::string heard;
  Log::SetListener([&](Log::Level level, const std::string& text) {
    if (level == Log::Level::Error) heard += text;
  });
  Page page;
  auto failing = page.Fail();
  page.Count("a", 0);
  Run(3);
  Log::SetListener({});
  EXPECT_EQ(failing.GetState(), Step::State::Failed);
  EXPECT_NE(heard.find("on purpose"), std::string::npos);
  EXPECT_EQ(page.log, "a0a1a2-a");
}

TEST_F(StepTest, WaitsForWhatHappensOnce) {
  Page page;
  auto answer = std::make_shared<Completion>();
  auto step = page.WaitFor(answer);
  answer->Complete();
  EXPECT_EQ(page.log, "done");
  auto lost = page.WaitFor(std::make_shared<Completion>());
  EXPECT_EQ(page.log, "done");

  int sum = 0;
  auto computed = Compute([&] { sum = 42; });
  auto waiting = page.WaitFor(computed);
  EXPECT_TRUE(Clock::IsHeld());
  while (waiting.IsRunning()) RunPosted();
  EXPECT_EQ(sum, 42);
  EXPECT_FALSE(Clock::IsHeld());

  // A program that ends doesn't take from the work what it reads.
  std::atomic<bool> hasBegun = false, hasEnded = false;
  Compute([&] {
    hasBegun = true;
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    hasEnded = true;
  });
  while (!hasBegun) std::this_thread::yield();
  // EndWork has to wait for work that has begun, since the lambda writes to locals of this test;
  // the loop above makes sure that it has.
  EndWork();
  EXPECT_TRUE(hasEnded);
  RunPosted();
}

}  // namespace
}  // namespace vorlix
