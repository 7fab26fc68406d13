// The window with what is seen in it: the world through its main camera, and the pages over it.
#pragma once
#include <memory>

#include "engine/platform/Window.h"
#include "engine/render/RenderTarget.h"

namespace vorlix {

/// How the world behind the pages is drawn; these are always as sharp as the window.
struct PictureQuality {
  int Samples = 0;     // a pixel. Below 4 the finished picture's edges are smoothed instead, which costs far less
  int MostRows = 0;    // of its picture while drawing is done by software; 0 for as many as the window has
  float Fineness = 1;  // above 1 things keep their finer versions for longer
  float FarShare = 1;  // of the main camera's depth
  float ShadowDistance = 25;  // m: farther away a soft blot has to do
  int SkippedSteps = 0;       // of the largest versions of each texture

  int GetRealSamples() const { return Samples >= 4 ? Samples : 0; }
};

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
  static inline PictureQuality WorldQuality;

 private:
  void ShowFrame();
  void Draw(bool isKept);
  bool DrawWorld(bool isKept);

  Window m_window;
  RenderTarget m_target;
  std::unique_ptr<RenderTarget> m_world;
  int m_worldSamples = 0;
  double m_nextPicture = 0;
  uint64_t m_shownLook = 0;
  int m_pictures = 0;
  bool m_isAtRest = false;
};

}  // namespace vorlix
