// The window with what is seen in it: the world through its main camera, and the pages over it.
#pragma once
#include <memory>

#include "engine/platform/Window.h"
#include "engine/render/RenderTarget.h"

namespace vorlix {

/// Joins the frame: hands on what a person does, and draws. There's one at a time.
class Screen {
 public:
  explicit Screen(const Window::Setup& setup);
  ~Screen();
  Screen(const Screen&) = delete;
  /// Null when the app runs without one, as most tests do.
  static Screen* Get();

  Window& GetWindow() { return m_window; }
  /// What is seen right now, to be kept or shared.
  Bitmap Capture();
  /// The last frame looked like the one before and wasn't drawn, so nothing has waited for the display either.
  bool IsAtRest() const { return m_isAtRest; }
  /// How many pictures the window was given, for tests.
  int CountPictures() const { return m_pictures; }
  /// With a driven clock, pictures that nobody asks for are drawn this often only, in seconds of app time.
  double DrivenPictureTime = 5;

 private:
  void ShowFrame();
  void Draw();

  Window m_window;
  RenderTarget m_target;
  double m_nextPicture = 0;
  uint64_t m_shownLook = 0;
  int m_pictures = 0;
  bool m_isAtRest = false;
};

}  // namespace vorlix
