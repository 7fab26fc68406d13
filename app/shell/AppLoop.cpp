#include "app/shell/AppLoop.h"

#include <csignal>
#include <thread>

#include "app/core/ThisComputer.h"
#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/base/DrivenClock.h"
#include "engine/base/MainThread.h"
#include "engine/net/Http.h"
#include "engine/net/OpenAddress.h"
#include "engine/scene/Watched.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

constexpr double ShortestFrame = 1.0 / 240;
constexpr double LongestFrame = 1.0 / 3;      // after a longer one the game takes a short break
constexpr double DrivenFrameTime = 1.0 / 30;  // steps of the world are the same as ever
constexpr double UnwatchedFrameTime = 0.2;    // as many of them as fit into a frame
constexpr double LongestIdle = 0.004;         // so that an answer needn't wait for the next frame
constexpr double QuitTime = 1;

volatile std::sig_atomic_t hasEnded = 0;
void OnSignal(int) { hasEnded = 1; }

void Sleep(double seconds) { std::this_thread::sleep_for(std::chrono::duration<double>(seconds)); }

}  // namespace

AppLoop::AppLoop(const Window::Setup& setup)
    : m_screen(setup), m_lastFrame(Clock::RealTime()), m_slept(GetSleptTime()) {
  hasEnded = 0;
  SetHasScreen(!setup.OffScreen);
  std::signal(SIGINT, OnSignal);
  std::signal(SIGTERM, OnSignal);
}

void AppLoop::Quit() { hasEnded = 1; }
bool AppLoop::HasEnded() { return hasEnded; }

void AppLoop::Run() {
  while (!hasEnded && !m_screen.GetWindow().IsClosed()) {
    RunFrame();
    WaitForNextFrame();
  }
  End();
}

void AppLoop::RunFrame() {
  TellOfPauses();
  if (Clock::IsDriven()) return RunDrivenFrame();
  Http::Poll();
  const double now = Clock::RealTime();
  World::RunFrame(std::min(now - std::exchange(m_lastFrame, now), LongestFrame));
}

/// The app is away while its window is minimized. Who closes the lid leaves it too, and comes back a frame later. So
/// does who stops its process.
void AppLoop::TellOfPauses() {
  constexpr double ShortestSleep = 1, ShortestStop = 20;
  const double slept = GetSleptTime();
  const bool hasSlept = slept - std::exchange(m_slept, slept) > ShortestSleep;
  const bool wasStopped = !Clock::IsDriven() && HasStoodStill(ShortestStop);
  const bool isAway = m_screen.GetWindow().IsMinimized() || hasSlept || wasStopped;
  if (std::exchange(m_isAway, isAway) != isAway) World::PauseApp(isAway);
}

/// As fast as frames can be computed. While an answer is due, time stands still, but a frame comes now and then: what
/// is on its way can be watched and cancelled.
void AppLoop::RunDrivenFrame() {
  Http::Poll();
  for (int i = 0; Clock::IsHeld() && i < 25; ++i) {
    Http::InFlight() > 0 ? Http::Poll(0.002) : Sleep(0.0005);
    RunPosted();
  }
  World::RunFrame(Clock::IsHeld() ? 0 : isWatched ? DrivenFrameTime : UnwatchedFrameTime);
}

/// A window that was drawn waits for its display by itself; one that's hidden or at rest, and none at all, doesn't.
void AppLoop::WaitForNextFrame() {
  const bool hasWaited = !m_screen.GetWindow().IsOffScreen() && !m_screen.IsAtRest();
  const double next = m_lastFrame + (hasWaited ? ShortestFrame : 1 / Clock::TargetRate);
  for (double left; !hasEnded && (left = next - Clock::RealTime()) > 0; Http::Poll())
    Sleep(std::min(left, LongestIdle));
}

void AppLoop::End() {
  World::QuitApp();
  Audio::Close();
  Http::Finish(QuitTime);
  EndWork();
}

}  // namespace vorlix
