#include "engine/ui/Events.h"

#include <map>
#include <set>

#include "engine/platform/Window.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"

namespace vorlix {
namespace {

constexpr float DragStart = 10;  // units: less is an unsteady finger

/// What one finger or mouse button is doing.
struct Pointer {
  PointerEvent event;
  bool isDown = false;
  std::vector<Ref<Object>> over;  // what it's on, from the inside out
  Ref<Object> clicked;            // would get the click
  std::string met;                // what the first press of a double click was on
};

std::map<int, Pointer> pointers;
std::set<std::string, std::less<>> heldKeys;
double wheel = 0;
Ref<Object> selected;
bool isByKeyboard = false;
Ref<Window> attached;  // it may end before the last page does

template <class Handler>
bool Listens(const Object& object) {
  for (auto* component : object.GetComponents())
    if (component->IsEnabled() && dynamic_cast<Handler*>(component)) return true;
  return false;
}

/// The first one from here up that listens to such events.
template <class Handler>
Object* FindListener(Object* from) {
  while (from && !Listens<Handler>(*from)) from = from->GetParent();
  return from;
}

template <class Handler, class Use>
void Tell(const Ref<Object>& object, const Use& use) {
  if (!object) return;
  for (auto* component : std::vector(object->GetComponents()))
    if (auto* handler = dynamic_cast<Handler*>(component); handler && component->IsLive() && component->IsEnabled())
      Guard("pointer event", [&] { use(*handler); });
}

// ---- What lies under a point

Object* FindAt(const Object& object, const Standing& standing, Vec2 point) {
  const Vec2 here = standing.FromCanvas(point);
  const Rect area = standing.Area();
  auto* rectangle = Rectangle::On(object);
  bool isCaught = false, hasGraphic = false;
  if (rectangle)
    for (auto* widget : rectangle->GetWidgets()) {
      if (!widget->IsEnabled()) continue;
      const auto touch = widget->TouchAt(here, area);
      if (touch == Widget::Touch::Blocked) return nullptr;
      isCaught |= touch == Widget::Touch::Caught;
      hasGraphic |= dynamic_cast<Graphic*>(widget) != nullptr;
    }
  auto& children = object.GetChildren();
  for (size_t i = children.size(); i-- > 0;)
    if (children[i]->IsActive())
      if (auto* found = FindAt(*children[i], standing.Inner(*children[i], Rectangle::On(*children[i])), point))
        return found;
  if (!isCaught && !hasGraphic && rectangle && area.Contains(here)) isCaught = EventSystem::IsListening(object);
  return isCaught ? const_cast<Object*>(&object) : nullptr;
}

Canvas* CanvasOf(const Object* object) {
  Canvas* canvas = nullptr;
  for (; object; object = object->GetParent())
    if (auto* found = object->Get<Canvas>()) canvas = found;
  return canvas;
}

float UnitOf(const Object* object) {
  auto* canvas = CanvasOf(object);
  if (!canvas)
    if (auto all = Canvas::GetAll(); !all.empty()) canvas = all.back();
  return canvas ? canvas->GetPixelsPerUnit() : 1;
}

/// Moves the event to a place, in the units of whoever hears it.
void MoveTo(PointerEvent& event, Vec2 place, const Object* listener) {
  const float unit = UnitOf(listener);
  event.Movement = (place - event.Screen) / unit;
  event.Screen = place;
  event.Position = place / unit;
}

// ---- Hovering

void Hover(Pointer& pointer, Object* now) {
  std::vector<Ref<Object>> over;
  for (auto* at = now; at; at = at->GetParent()) over.emplace_back(at);
  auto before = std::exchange(pointer.over, over);
  for (auto& one : before)
    if (std::find(over.begin(), over.end(), one) == over.end())
      Tell<HoverHandler>(one, [&](auto& handler) { handler.OnPointerExit(pointer.event); });
  for (size_t i = over.size(); i-- > 0;)
    if (std::find(before.begin(), before.end(), over[i]) == before.end())
      Tell<HoverHandler>(over[i], [&](auto& handler) { handler.OnPointerEnter(pointer.event); });
}

// ---- Dragging

void LetGo(Pointer& pointer) {
  auto pressed = std::exchange(pointer.event.Pressed, nullptr);
  Tell<PressHandler>(pressed, [&](auto& handler) { handler.OnPointerUp(pointer.event); });
}

void DragOn(Pointer& pointer) {
  auto& event = pointer.event;
  if (!event.Dragged) return;
  if (!event.IsDragging) {
    if (glm::distance(event.Position, event.Start) < DragStart) return;
    event.IsDragging = true;
    Tell<DragHandler>(event.Dragged, [&](auto& handler) { handler.OnBeginDrag(event); });
    // What was pressed inside of a list that now moves isn't pressed any more.
    if (event.Pressed != event.Dragged) LetGo(pointer);
    pointer.clicked = nullptr;
  }
  Tell<DragHandler>(event.Dragged, [&](auto& handler) { handler.OnDrag(event); });
}

// ---- Double clicks

/// Whoever double-clicks what opens a page doesn't mean what lies there at the second click. What was only made anew
/// has the same name.
bool IsForEarlierPage(const InputEvent& event) {
  auto* target = FindListener<ClickHandler>(EventSystem::At(event.Position));
  const std::string name = target ? target->GetName() : "";
  auto& met = pointers[event.Pointer].met;
  if (event.Clicks > 1 && !met.empty()) return name != met;
  met = name;
  return false;
}

}  // namespace

// ---- A person's doing

void EventSystem::Press(Vec2 place, int number, int clicks) {
  auto& pointer = pointers[number];
  auto& event = pointer.event;
  auto* target = At(place);
  event.Pointer = number;
  event.Clicks = clicks;
  MoveTo(event, place, target);
  event.Start = event.Position;
  event.IsDragging = false;
  pointer.isDown = true;
  if (number == 0) heldKeys.insert("Mouse 0");
  Hover(pointer, target);

  isByKeyboard = false;
  auto* keyboard = FindListener<KeyHandler>(target);
  if (keyboard != GetSelected()) Select(keyboard);
  event.Pressed = FindListener<PressHandler>(target);
  pointer.clicked = FindListener<ClickHandler>(target);
  event.Dragged = FindListener<DragHandler>(target);
  Tell<PressHandler>(event.Pressed, [&](auto& handler) { handler.OnPointerDown(event); });
}

void EventSystem::Move(Vec2 place, int number) {
  auto& pointer = pointers[number];
  pointer.event.Pointer = number;
  auto* target = At(place);
  MoveTo(pointer.event, place, pointer.event.Dragged ? pointer.event.Dragged.Get() : target);
  Hover(pointer, target);
  if (pointer.isDown) DragOn(pointer);
}

void EventSystem::Release(Vec2 place, int number) {
  if (number == 0) heldKeys.erase("Mouse 0");
  auto found = pointers.find(number);
  if (found == pointers.end() || !found->second.isDown) return;
  if (found->second.event.Screen != place) Move(place, number);
  auto& pointer = found->second;
  auto* target = At(place);
  pointer.isDown = false;
  LetGo(pointer);
  if (pointer.clicked && pointer.clicked == FindListener<ClickHandler>(target))
    Tell<ClickHandler>(pointer.clicked, [&](auto& handler) { handler.OnPointerClick(pointer.event); });
  if (pointer.event.IsDragging)
    Tell<DragHandler>(pointer.event.Dragged, [&](auto& handler) { handler.OnEndDrag(pointer.event); });
  pointer.event.IsDragging = false;
  pointer.event.Dragged = pointer.clicked = nullptr;
  if (number > 0) Hover(pointer, nullptr);  // a finger that's gone is over nothing
}

void EventSystem::Click(Vec2 place) {
  Move(place);
  Press(place);
  Release(place);
}
void EventSystem::Click(Object& object) { Click(CentreOf(object)); }

void EventSystem::Drag(Object& object, Vec2 by, int moves) {
  const Vec2 start = CentreOf(object);
  Press(start);
  for (int i = 1; i <= moves; ++i) Move(start + by * (float(i) / float(moves)));
  Release(start + by);
}

void EventSystem::Scroll(Vec2 place, Vec2 notches) {
  PointerEvent event;
  wheel += notches.y;
  auto* target = FindListener<WheelHandler>(At(place));
  event.Screen = place;
  MoveTo(event, place, target);
  event.Scroll = notches;
  Tell<WheelHandler>(target, [&](auto& handler) { handler.OnScroll(event); });
}

void EventSystem::Key(std::string name) {
  InputEvent event{.What = InputEvent::KeyDown, .Key = std::move(name)};
  Handle(event);
  event.What = InputEvent::KeyUp;
  Handle(event);
}
void EventSystem::Type(std::string text) { Handle({.What = InputEvent::TextTyped, .Text = std::move(text)}); }

void EventSystem::Handle(const InputEvent& event) {
  switch (event.What) {
    case InputEvent::PointerDown:
      if (!IsForEarlierPage(event)) Press(event.Position, event.Pointer, event.Clicks);
      return;
    case InputEvent::PointerMove:
      return Move(event.Position, event.Pointer);
    case InputEvent::PointerUp:
      return Release(event.Position, event.Pointer);
    case InputEvent::Wheel:
      return Scroll(event.Position, event.Scroll);
    case InputEvent::KeyUp:
      return void(heldKeys.erase(event.Key));
    case InputEvent::FocusLost:
      return heldKeys.clear();  // their release goes to another window
    case InputEvent::KeyDown: {
      heldKeys.insert(event.Key);
      bool isTaken = false;
      Tell<KeyHandler>(GetSelected(), [&](auto& handler) { isTaken |= handler.OnKey(event); });
      if (isTaken) return;
      if (event.Key == "Tab") SelectNext(event.Shift);
      if (event.Key == "Return" && !event.Repeated) PressMain();
      KeyPressed().Raise(event);
      return;
    }
    case InputEvent::TextTyped:
      return Tell<KeyHandler>(GetSelected(), [&](auto& handler) { handler.OnTyped(event.Text); });
    default:
      return;
  }
}

void EventSystem::Attach(Window& window) {
  static bool isJoined = false;
  if (!std::exchange(isJoined, true))
    World::Join(World::Phase::Input, [] {
      if (!attached) return;
      Canvas::SetScreenSize({attached->Width(), attached->Height()});
      for (auto& event : attached->TakeEvents()) Handle(event);
    });
  attached = &window;
}

// ---- Questions

Object* EventSystem::At(Vec2 place) {
  auto canvases = Canvas::GetAll();
  for (size_t i = canvases.size(); i-- > 0;) {
    auto& root = canvases[i]->GetObject();
    if (auto* found = FindAt(root, Standing::Of(root), place / canvases[i]->GetPixelsPerUnit())) return found;
  }
  return nullptr;
}

Vec2 EventSystem::CentreOf(const Object& object) {
  const Standing standing = Standing::Of(object);
  return Apply(standing.toCanvas, standing.Area().Centre()) * UnitOf(&object);
}

bool EventSystem::IsListening(const Object& object) {
  return Listens<PressHandler>(object) || Listens<ClickHandler>(object) || Listens<DragHandler>(object) ||
         Listens<HoverHandler>(object) || Listens<WheelHandler>(object);
}

Object* EventSystem::GetSelected() { return selected && selected->IsActiveInHierarchy() ? selected.Get() : nullptr; }

void EventSystem::Select(Object* object) {
  if (selected == object) return;
  auto before = std::exchange(selected, object);
  Tell<KeyHandler>(before, [](auto& handler) { handler.OnDeselected(); });
  if (selected != object) return;  // a listener chose something else
  bool wantsText = false;
  Tell<KeyHandler>(selected, [&](auto& handler) {
    handler.OnSelected();
    wantsText |= handler.WantsText();
  });
  if (attached) wantsText ? attached->StartTyping(CentreOf(*object)) : attached->StopTyping();
}

/// What a dialog covers isn't there for the keyboard either: a press at that share of a control's width and height has
/// to reach it.
static std::vector<Selectable*> FindReachable(float share = 0.5f) {
  std::vector<Selectable*> all;
  for (auto* canvas : Canvas::GetAll())
    for (auto* control : canvas->GetObject().GetAllBelow<Selectable>()) {
      if (!control->IsInteractable()) continue;
      const Standing standing = Standing::Of(control->GetObject());
      const Rect area = standing.Area();
      const Vec2 place = Apply(standing.toCanvas, area.Min() + Vec2(area.Width, area.Height) * share);
      auto* on = EventSystem::At(place * canvas->GetPixelsPerUnit());
      while (on && on != &control->GetObject()) on = on->GetParent();
      if (on) all.push_back(control);
    }
  return all;
}

void EventSystem::PressMain() {
  Button* main = nullptr;
  for (auto* control : FindReachable())
    if (auto* button = dynamic_cast<Button*>(control); button && button->IsMain())
      if (std::exchange(main, button)) return;
  if (main) main->Press();
}

bool EventSystem::PressBack() {
  constexpr float Edge = 0.02f;  // a list lies over the middle of what closes it
  Button* back = nullptr;
  for (auto* control : FindReachable(Edge))
    if (auto* button = dynamic_cast<Button*>(control); button && button->IsBack()) back = button;
  if (!back) return false;
  Select(nullptr);  // what was typed there ends before the page does, as when somebody presses the button
  back->Press();
  return true;
}

void EventSystem::SelectNext(bool backwards) {
  std::vector<Object*> all;
  for (auto* control : FindReachable()) all.push_back(&control->GetObject());
  if (all.empty()) return;
  const auto now = std::find(all.begin(), all.end(), GetSelected());
  const size_t place = size_t(now - all.begin()), count = all.size();
  isByKeyboard = true;
  Select(now == all.end() ? (backwards ? all.back() : all.front())
                          : all[(place + (backwards ? count - 1 : 1)) % count]);
}
bool EventSystem::IsByKeyboard() { return isByKeyboard; }

std::string EventSystem::GetCopied() { return attached ? attached->GetCopied() : ""; }
void EventSystem::Copy(const std::string& text) {
  if (attached) attached->Copy(text);
}

bool EventSystem::IsHeld(std::string_view key) { return heldKeys.contains(key); }
const std::set<std::string, std::less<>>& EventSystem::GetHeld() { return heldKeys; }
Vec2 EventSystem::GetMouse() {
  const auto mouse = pointers.find(0);
  return mouse == pointers.end() ? Vec2(0) : mouse->second.event.Screen;
}
double EventSystem::GetWheel() { return wheel; }

std::vector<std::pair<int, Vec2>> EventSystem::GetTouches() {
  std::vector<std::pair<int, Vec2>> touches;
  for (auto& [number, pointer] : pointers)
    if (number > 0 && pointer.isDown) touches.emplace_back(number, pointer.event.Screen);
  return touches;
}

Event<const InputEvent&>& EventSystem::KeyPressed() {
  static Event<const InputEvent&> event;
  return event;
}

void EventSystem::Reset() {
  pointers.clear();
  heldKeys.clear();
  wheel = 0;
  selected = nullptr;
  isByKeyboard = false;
  attached = nullptr;
  KeyPressed().Clear();
}

}  // namespace vorlix
