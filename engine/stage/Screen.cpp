#include "engine/stage/Screen.h"

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/scene/World.h"
#include "engine/stage/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Events.h"

namespace vorlix {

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
  Draw();
  m_window.Present();
  ++m_pictures;
}

void Screen::Draw() {
  for (auto* camera : Camera::GetShown())
    if (camera->Picture) Guard("drawing into a picture", [&] { camera->Draw(*camera->Picture); });
  auto* main = Camera::GetMain();
  if (!main || !Guard("drawing the world", [&] { main->Draw(m_target); })) m_target.Clear({0, 0, 0, 1});
  Canvas::DrawAll(m_target);
}

Bitmap Screen::Capture() {
  Canvas::UpdateAll();
  Draw();
  return m_target.Read();
}

}  // namespace vorlix
