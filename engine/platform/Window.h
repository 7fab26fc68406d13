// The place where the app is seen and touched: a window of the desktop, or a picture in memory that behaves like one.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/values/Maths.h"

namespace vorlix {

/// What a person did. Positions are pixels from the lower left corner, with y upwards.
struct InputEvent {
  enum Kind { PointerDown, PointerUp, PointerMove, Wheel, KeyDown, KeyUp, TextTyped, FocusLost, Quit };
  Kind What = PointerMove;
  int Pointer = 0;  // the mouse's left button; fingers count from 1
  int Clicks = 1;   // 2 is the second press of a double click
  Vec2 Position{0, 0};
  Vec2 Scroll{0, 0};  // notches of the wheel, away from the user is positive
  std::string Key;    // "A", "Escape", "Return", "Left", "Tab", "Backspace" …
  std::string Text;   // what was typed, UTF-8
  bool Repeated = false;
  bool Shift = false, Control = false, Alt = false;
};

/// There's one at a time. The graphics device stays open until the process ends, so textures outlive a window.
class Window : public Referable {
 public:
  struct Setup {
    std::string Title;
    int Width = 1920, Height = 1080;
    bool OffScreen = false;
  };

  /// Makes the graphics context current on this thread. Raises std::runtime_error when there is no display.
  explicit Window(const Setup& setup);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  bool IsOffScreen() const;
  int Width() const;  // in pixels
  int Height() const;
  void SetSize(int width, int height);
  /// Of the screen on which it stands.
  std::pair<int, int> GetScreenSize() const;
  /// A window in the middle of the screen, all of the screen, or a window as large as the screen without an edge, so
  /// that others can stand in front of it.
  enum class Mode { Plain, FullScreen, Borderless };
  void SetMode(Mode mode);
  /// Put away for a while: nobody sees it.
  void SetMinimized(bool on);
  bool IsMinimized() const;

  /// What happened since the last call, with injected events in their place.
  std::vector<InputEvent> TakeEvents();
  /// For tests and journeys: as if a person had done it.
  void Inject(InputEvent event);
  /// Somebody has closed the window, or wants the app to end.
  bool IsClosed() const;
  /// Wakes the input method (and a touch screen's keyboard) while a text is edited. The place is in pixels.
  void StartTyping(Vec2 place);
  void StopTyping();
  /// What was copied last, in whatever program.
  std::string GetCopied() const;
  void Copy(const std::string& text);

  /// Whether its picture was lost since the last call, as when it's new or another window no longer covers it.
  bool TakeUncovered();
  /// Shows what was drawn, and waits for the screen. Off-screen windows never wait.
  void Present();
  /// The name of the graphics device; software renderers say so in it.
  std::string GraphicsDevice() const;
  /// Where the drawing goes, for engine/render only. Software draws pages several times faster without a depth.
  unsigned Framebuffer(bool withDepth) const;

 private:
  struct Body;
  std::unique_ptr<Body> m_body;
};

}  // namespace vorlix
