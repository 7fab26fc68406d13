// The main loop: one frame after the other, until somebody ends the app.
#pragma once
#include "engine/stage/Screen.h"

namespace vorlix {

class AppLoop {
 public:
  explicit AppLoop(const Window::Setup& setup);
  /// Until `Quit`, a closed window, or a signal that asks for the end. Then the app's quit hooks run, and what they
  /// still send goes out.
  void Run();
  void RunFrame();
  void End();
  /// The app ends after this frame.
  static void Quit();
  static bool HasEnded();

 private:
  void RunDrivenFrame();
  void TellOfPauses();
  void WaitForNextFrame();

  Screen m_screen;
  double m_lastFrame;  // real time at its begin
  double m_slept;      // seconds, of this computer
  bool m_isAway = false;
};

/// Makes the app's first objects. From then on the main loop does the rest.
void StartApp();

}  // namespace vorlix
