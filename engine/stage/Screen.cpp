#include "engine/stage/Screen.h"

#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/scene/Watched.h"
#include "engine/scene/World.h"
#include "engine/stage/Camera.h"
#include "engine/stage/GroundShadow.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Events.h"

namespace vorlix {

/// With a driven clock, pictures that nobody asks for are drawn this often only, in seconds of app time.
constexpr double DrivenPictureTime = 5;

static Screen* current = nullptr;

Screen::Screen(const Window::Setup& setup) : m_window(setup), m_target(m_window) {
  static const bool hasJoined = [] {
    World::Join(World::Phase::Picture, [] {
      if (current) current->ShowFrame();
    });
    return true;
  }();
  (void)hasJoined;
  EventSystem::Attach(m_window);
  Canvas::SetScreenSize({m_window.Width(), m_window.Height()});
  current = this;
}

Screen::~Screen() { current = nullptr; }
Screen* Screen::Get() { return current; }

void Screen::ShowFrame() {
  if (!isWatched) return;
  m_isAtRest = m_window.IsMinimized();
  if (m_isAtRest) return;
  if (Clock::IsDriven()) {
    if (Clock::RealTime() < m_nextPicture) return;
    m_nextPicture = Clock::RealTime() + DrivenPictureTime;
  }
  // A page at rest costs nothing: what the window shows already stays there.
  const SeenWorld shared;
  const bool showsWorld = Camera::GetMain() != nullptr;
  const uint64_t look = showsWorld ? 0 : Canvas::GetLook();
  const bool isUncovered = m_window.TakeUncovered();
  m_isAtRest = !showsWorld && look == m_shownLook && !isUncovered;
  if (m_isAtRest) return;
  m_shownLook = look;
  Draw(false);
  m_window.Present();
  ++m_pictures;
}

/// The world has a picture of its own, since its edges are smoothed before pages lie on it.
bool Screen::DrawWorld(bool isKept) {
  auto* main = Camera::GetMain();
  if (!main || main->Picture) return false;
  const std::string device = m_window.GraphicsDevice();
  const bool isSoftware = device.find("llvmpipe") != device.npos || device.find("softpipe") != device.npos;
  const bool isCoarse = !isKept && isSoftware && WorldQuality.MostRows > 0;
  const float share = isCoarse ? std::min(1.f, float(WorldQuality.MostRows) / float(m_window.Height())) : 1;
  const int width = int(std::lround(float(m_window.Width()) * share)),
            height = int(std::lround(float(m_window.Height()) * share));
  const int samples = WorldQuality.GetRealSamples();
  if (!m_world || m_world->Width() != width || m_world->Height() != height || m_worldSamples != samples) {
    m_world = std::make_unique<RenderTarget>(width, height, samples);
    m_worldSamples = samples;
  }
  World3D& world = SeenWorld::Get();
  world.Fineness = WorldQuality.Fineness;
  world.ShadowDistance = GroundShadow::NowMode == GroundShadow::Mode::Disable ? 0 : WorldQuality.ShadowDistance;
  return Guard("drawing the world", [&] {
    world.SkippedSteps = WorldQuality.SkippedSteps;  // what pages show of the world is seen from near
    main->Draw(*m_world);
    world.SkippedSteps = 0;
    m_world->ShowOn(m_target, samples == 0);
  });
}

void Screen::Draw(bool isKept) {
  for (auto* camera : Camera::GetShown())
    if (camera->Picture) Guard("drawing into a picture", [&] { camera->Draw(*camera->Picture); });
  if (!DrawWorld(isKept)) m_target.Clear({0, 0, 0, 1});
  Canvas::DrawAll(m_target);
}

Bitmap Screen::Capture() {
  const bool wasWatched = std::exchange(isWatched, true);  // whoever takes a picture looks
  Canvas::UpdateAll();
  isWatched = wasWatched;
  const SeenWorld shared;
  Draw(true);
  return m_target.Read();
}

}  // namespace vorlix
