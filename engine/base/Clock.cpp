#include "engine/base/Clock.h"

#include <chrono>
#include <limits>
#include <utility>

#include "engine/base/DrivenClock.h"

namespace vorlix {
namespace {

using Steady = std::chrono::steady_clock;
using Seconds = std::chrono::duration<double>;

struct State {
  Steady::time_point start = Steady::now(), lastLook = start;
  Seconds longestBreak{std::numeric_limits<double>::infinity()};
  bool hasStoodStill = false;
  double game = 0, driven = 0;
  double ahead = 0, slept = 0;  // that somebody set a driven clock forward, or its computer slept
  float frame = 0;
  int64_t number = 0;
  bool isDriven = false, inFixedStep = false;
  DateTime drivenStart;
};
State state;
int holds = 0;

}  // namespace

double Clock::Scale = 1;
double Clock::TargetRate = 60;

float Clock::FrameTime() { return state.inFixedStep ? FixedStep : state.frame; }
double Clock::GameTime() { return state.game; }
int64_t Clock::FrameNumber() { return state.number; }
bool Clock::IsDriven() { return state.isDriven; }

double Clock::RealTime() {
  if (state.isDriven) return state.driven;
  const auto now = Steady::now();
  const auto passed = now - std::exchange(state.lastLook, now);
  if (passed > state.longestBreak) state.start += passed, state.hasStoodStill = true;
  return Seconds(now - state.start).count();
}

DateTime Clock::UtcNow() {
  if (state.isDriven) return DrivenTime().AddSeconds(state.ahead);
  auto now = std::chrono::system_clock::now().time_since_epoch();
  auto ticks = std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100;
  return {DateTime::FromUnixMilliseconds(0).ticks + ticks};
}

void Clock::Drive(DateTime utc) {
  state.isDriven = true;
  state.driven = state.ahead = state.slept = 0;
  state.drivenStart = utc;
}

void Clock::Advance(double seconds) {
  state.driven += seconds;
  state.frame = float(seconds * Scale);
  state.game += seconds * Scale;
  ++state.number;
}

void Clock::BeginFixedStep(bool inside) { state.inFixedStep = inside; }

void Clock::Reset() {
  state = {};
  Scale = 1;
  TargetRate = 60;
}

Clock::Hold::Hold() { ++holds; }
Clock::Hold::~Hold() { --holds; }
bool Clock::IsHeld() { return holds > 0; }

void SetDrivenClock(double seconds) { state.ahead += seconds; }
void SleepDriven(double seconds) {
  state.drivenStart = state.drivenStart.AddSeconds(seconds);
  state.slept += seconds;
}
double DrivenUpTime() { return state.driven + state.slept; }
DateTime DrivenTime() { return state.drivenStart.AddSeconds(state.driven); }

bool HasStoodStill(double longest) {
  Clock::RealTime();  // finds out, unless somebody has looked already
  state.longestBreak = Seconds(longest);
  return std::exchange(state.hasStoodStill, false);
}

}  // namespace vorlix
