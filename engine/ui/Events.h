// Pointer and keys: who hears what a person does. The handlers below are interfaces that a component implements; an
// event goes to the thing under the pointer, or up from there to the first one that listens to it.
//
//   class Row : public Component, public DragHandler { … void OnDrag(PointerEvent& event) override { … } };
#pragma once
#include <set>
#include <string>
#include <string_view>

#include "engine/scene/Object.h"

namespace vorlix {

struct InputEvent;
class Window;

struct PointerEvent {
  int Pointer = 0;      // 0 is the mouse's left button, fingers count from 1
  int Clicks = 1;       // 2 is the second press of a double click
  Vec2 Position{0, 0};  // on the canvas, in its units from the lower left corner
  Vec2 Movement{0, 0};  // since the last event, in the same units
  Vec2 Start{0, 0};     // where it was pressed
  Vec2 Scroll{0, 0};    // notches of the wheel, away from the user is positive
  Vec2 Screen{0, 0};    // the position in pixels
  bool IsDragging = false;
  Ref<Object> Pressed;  // what it was pressed on
  Ref<Object> Dragged;  // what listens to the drag
};

/// A button went down on it, and up again wherever it is by then. With a drag, the release comes right after its begin.
struct PressHandler {
  virtual ~PressHandler() = default;
  virtual void OnPointerDown(PointerEvent&) {}
  virtual void OnPointerUp(PointerEvent&) {}
};
/// Pressed and let go on the same thing, without a drag in between.
struct ClickHandler {
  virtual ~ClickHandler() = default;
  virtual void OnPointerClick(PointerEvent&) = 0;
};
/// The pointer is over it or over something in it.
struct HoverHandler {
  virtual ~HoverHandler() = default;
  virtual void OnPointerEnter(PointerEvent&) {}
  virtual void OnPointerExit(PointerEvent&) {}
};
struct DragHandler {
  virtual ~DragHandler() = default;
  virtual void OnBeginDrag(PointerEvent&) {}
  virtual void OnDrag(PointerEvent&) {}
  virtual void OnEndDrag(PointerEvent&) {}
};
struct WheelHandler {
  virtual ~WheelHandler() = default;
  virtual void OnScroll(PointerEvent&) = 0;
};
/// Has the keyboard while it's selected.
struct KeyHandler {
  virtual ~KeyHandler() = default;
  virtual void OnSelected() {}
  virtual void OnDeselected() {}
  virtual bool OnKey(const InputEvent&) { return false; }  // whether it was meant for it
  virtual void OnTyped(const std::string& /*text*/) {}
  virtual bool WantsText() const { return false; }  // then a touch screen shows its keyboard
};

namespace EventSystem {

/// Takes the window's events at the start of every frame, and keeps canvases as large as the window.
void Attach(Window& window);
void Handle(const InputEvent& event);

// As if a person did it, for tests and journeys. Places are pixels from the lower left corner.
void Press(Vec2 place, int pointer = 0, int clicks = 1);
void Move(Vec2 place, int pointer = 0);
void Release(Vec2 place, int pointer = 0);
void Click(Vec2 place);
void Click(Object& object);                         // in its middle: what covers it gets it
void Drag(Object& object, Vec2 by, int moves = 8);  // from its middle, in pixels
void Scroll(Vec2 place, Vec2 notches);
void Key(std::string name);  // down and up
void Type(std::string text);

/// What a pointer at this place meets; null when there's nothing but the scene behind the pages.
Object* At(Vec2 place);
/// The middle of an object in pixels.
Vec2 CentreOf(const Object& object);
/// Whether a component of it has any pointer handler.
bool IsListening(const Object& object);

/// What has the keyboard.
Object* GetSelected();
void Select(Object* object);
/// The next control that a person could press, in the order of the page: the Tab key, unless a `KeyHandler` takes it.
void SelectNext(bool backwards = false);
/// The page's main button, when there's just one in reach: the Enter key, unless something selected takes it.
void PressMain();
/// The way back from the foremost page; false when none is in reach.
bool PressBack();
/// Whether what's selected was chosen by keys, and so should be seen.
bool IsByKeyboard();
/// What was copied last, in whatever program.
std::string GetCopied();
void Copy(const std::string& text);
/// Whether a key is down right now.
bool IsHeld(std::string_view key);
/// All that are. The mouse's buttons are among them: "Mouse 0" is the left one, 1 the right, 2 the middle one.
const std::set<std::string, std::less<>>& GetHeld();
/// Where the mouse is (pixels), and how far its wheel has been turned since the start, in notches.
Vec2 GetMouse();
double GetWheel();
/// Fingers that are down, and where (pixels).
std::vector<std::pair<int, Vec2>> GetTouches();
/// Keys that nothing selected has taken: "Escape" closes a page.
Event<const InputEvent&>& KeyPressed();
void Reset();

}  // namespace EventSystem
}  // namespace vorlix
