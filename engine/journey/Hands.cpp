#include "engine/journey/Hands.h"

#include <chrono>
#include <map>

#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/base/DrivenClock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/journey/Wire.h"
#include "engine/scene/Watched.h"
#include "engine/scene/World.h"
#include "engine/stage/Screen.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Widgets.h"

namespace vorlix {
namespace {

using Time = std::chrono::steady_clock;

constexpr double LongestAnswer = 60;  // real seconds that the clock may stand still
const std::function<void()>* frame = nullptr;
Wire* wire = nullptr;
std::vector<Journeys::Kept> kept;

void RunFrame() {
  static Time::time_point lastMove;
  double before = Clock::RealTime();
  if (!frame) throw std::runtime_error("no journey is under way");
  (*frame)();
  auto now = Time::now();
  if (Clock::RealTime() != before) lastMove = now;
  if (now - lastMove > std::chrono::duration<double>(LongestAnswer)) {
    lastMove = now;
    throw std::runtime_error("an answer or a worker has been due for a minute");
  }
}

// ---- Finding

/// One name of a path. "Row#2" is the second shown thing of that name among its neighbours, "Row" any of them.
struct PathPart {
  std::string_view name;
  int64_t number = 0;

  explicit PathPart(std::string_view text) : name(text) {
    size_t mark = text.rfind('#');
    if (mark == text.npos) return;
    if (auto counted = ParseInteger(text.substr(mark + 1))) name = text.substr(0, mark), number = *counted;
  }
};

Object* FindBelow(const std::vector<Object*>& among, std::string_view path, bool anywhere, bool hiddenToo = false) {
  size_t slash = std::min(path.find('/'), path.size());
  const PathPart part(path.substr(0, slash));
  std::string_view rest = path.substr(std::min(slash + 1, path.size()));
  int seen = 0;
  for (auto* object : among) {
    if (!hiddenToo && !object->IsActiveInHierarchy()) continue;
    if (object->GetName() == part.name && (part.number == 0 || ++seen == part.number)) {
      auto* found = rest.empty() ? object : FindBelow(object->GetChildren(), rest, false, hiddenToo);
      if (found) return found;
    }
    if (anywhere)
      if (auto* found = FindBelow(object->GetChildren(), path, true, hiddenToo)) return found;
  }
  return nullptr;
}

bool IsSeen(const Object& object) {
  for (auto* at = &object; at; at = at->GetParent())
    if (auto* group = at->Get<CanvasGroup>(); group && group->GetAlpha() <= 0) return false;
  return true;
}

Object* Find(const std::string& path) {
  for (auto& scene : World::GetScenes())
    if (auto* found = FindBelow(scene->roots, path, true); found && IsSeen(*found)) return found;
  return nullptr;
}

/// What code may open, though a person doesn't see it yet.
Object* FindHidden(const std::string& path) {
  for (auto& scene : World::GetScenes())
    if (auto* found = FindBelow(scene->roots, path, true, true)) return found;
  return nullptr;
}

Object& Get(const Value& path) {
  auto* found = Find(path.ToText());
  if (!found) throw std::runtime_error(path.ToText() + " isn't there");
  return *found;
}

// ---- Pointer and keys

Screen& GetScreen() {
  if (!Screen::Get()) throw std::runtime_error("the app has no window");
  return *Screen::Get();
}

void Do(InputEvent event) {
  GetScreen().GetWindow().Inject(std::move(event));
  RunFrame();
}

/// Nobody hits a thing that still slides into its place: a person waits for it.
Vec2 PlaceOf(Object& object) {
  Ref<Object> target = object;
  Vec2 last = EventSystem::CentreOf(object);
  Journeys::RunUntil(2, [&] {
    if (!target) throw std::runtime_error("it went away before it could be touched");
    return std::exchange(last, EventSystem::CentreOf(*target)) == last;
  });
  return last;
}

bool IsIn(const Object* object, const Object& outer) {
  while (object && object != &outer) object = object->GetParent();
  return object;
}

/// What a way in page units is in pixels.
Vec2 ToPixels(const Object& object, Vec2 way) {
  const auto* canvas = object.GetAbove<Canvas>();
  return canvas ? way * canvas->GetPixelsPerUnit() : way;
}

/// So far from its middle, in page units. False when something that covers it got the press.
bool Click(Object& object, Vec2 aside = {0, 0}) {
  const Vec2 place = PlaceOf(object) + ToPixels(object, aside);
  auto* hit = EventSystem::At(place);
  const bool isHit = hit && (IsIn(hit, object) || IsIn(&object, *hit));
  if (!isHit) Log::Info("{} is covered by {}", object.GetPath(), hit ? hit->GetPath() : "nothing; it's out of sight");
  Do({.What = InputEvent::PointerMove, .Position = place});
  Do({.What = InputEvent::PointerDown, .Position = place});
  Do({.What = InputEvent::PointerUp, .Position = place});
  return isHit;
}

void Drag(Object& object, Vec2 by) {
  constexpr int moves = 8;
  const Vec2 start = PlaceOf(object);
  by = ToPixels(object, by);
  Do({.What = InputEvent::PointerMove, .Position = start});
  Do({.What = InputEvent::PointerDown, .Position = start});
  for (int i = 1; i <= moves; ++i)
    Do({.What = InputEvent::PointerMove, .Position = start + by * (float(i) / float(moves))});
  Do({.What = InputEvent::PointerUp, .Position = start + by});
}

void Scroll(Object& object, float notches) {
  Do({.What = InputEvent::Wheel, .Position = PlaceOf(object), .Scroll = {0, notches}});
}

void Key(const std::string& name, bool withControl = false) {
  Do({.What = InputEvent::KeyDown, .Key = name, .Control = withControl});
  Do({.What = InputEvent::KeyUp, .Key = name, .Control = withControl});
}

/// Touches the field and types in place of what's there.
void Write(Object& object, const std::string& text) {
  const std::string path = object.GetPath();
  const Ref<Object> field = object;  // the touch may make it go away
  Click(object);
  auto* selected = EventSystem::GetSelected();
  if (!selected || !field || !IsIn(selected, *field)) throw std::runtime_error(path + " takes no text");
  Key("A", true);
  Key("Backspace");
  if (!text.empty()) Do({.What = InputEvent::TextTyped, .Text = text});
}

// ---- Looking into things

std::string TextOf(const Object& object) {
  if (auto* field = object.Get<InputField>()) return field->GetText();
  if (auto* text = object.Get<Text>()) return text->GetText();
  auto* text = object.GetBelow<Text>();
  if (!text) throw std::runtime_error(object.GetPath() + " shows no text");
  return text->GetText();
}

/// What a journey can hold: no objects, but what is written about them.
Value Sent(const Value& value) {
  if (auto* handle = value.AsHandle()) {
    if (auto* component = dynamic_cast<Component*>(handle->live.Get())) return component->GetObject().GetPath();
    if (auto* object = dynamic_cast<Object*>(handle->live.Get())) return object->GetPath();
    if (!handle->record) return {};
    Value record = Value::Object();
    for (auto& field : handle->type->fields)
      record.Set(field.name, WrittenValue(*field.type, field.In(handle->record.get())));
    return record;
  }
  if (value.GetKind() == Value::Kind::Function) return {};
  if (value.GetKind() != Value::Kind::List) return value;
  Value::List sent;
  for (auto& item : value.Items()) sent.push_back(Sent(item));
  return sent;
}

Value ValueOf(const Object& object, const std::string& name) {
  for (auto* component : object.GetComponents()) {
    if (auto* field = component->GetClass().FindField(name))
      return Sent(field->type->toValue(field->In(Whole(component))));
  }
  throw std::runtime_error(object.GetPath() + " has no field " + name);
}

/// On a component of the object of that path, or a static operation of the class of that name.
Value Call(const std::string& path, const std::string& operation, Arguments arguments) {
  auto* object = Find(path);
  if (!object) object = FindHidden(path);
  if (!object) {
    auto* type = ClassInfo::Find(path);
    if (!type) throw std::runtime_error(path + " isn't there");
    auto* found = type->FindOperation(operation, arguments.size());
    if (found && !found->isStatic) throw std::runtime_error(path + " isn't there, and " + operation + " needs one");
    return Sent(type->Call(nullptr, operation, arguments));
  }
  for (auto* component : object->GetComponents()) {
    if (auto* found = component->GetClass().FindOperation(operation, arguments.size()))
      return Sent(found->Call(Whole(component), arguments));
  }
  return Sent(ClassOf<Object>().Call(object, operation, arguments));
}

/// A page of the journey's own, over all others.
void Open(const std::string& name, const std::string& xml, const Value& parts) {
  auto made = Template::Parse(name, xml, [&](const std::string& part) -> std::optional<std::string> {
    return parts[part].IsNull() ? std::nullopt : std::optional(parts[part].ToText());
  });
  if (auto missing = made->MissingChildren(); !missing.empty()) throw std::runtime_error(missing.front());
  auto& canvas = Object::Make("Journey").Add<Canvas>();
  canvas.SetOrder(1000);
  made->Make(&canvas.GetObject());
  RunFrame();
}

// ---- What there is to do

/// As `Find` takes it: "List/Row#2" for the second shown one of that name.
std::string PathOf(const Object& object) {
  std::string path;
  for (auto* at = &object; at; at = at->GetParent()) {
    std::string name = at->GetName();
    int same = 0, place = 0;
    if (at->GetParent())
      for (auto* sibling : at->GetParent()->GetChildren())
        if (sibling->IsActive() && sibling->GetName() == name) {
          ++same;
          if (sibling == at) place = same;
        }
    if (place > 1) name += "#" + std::to_string(place);
    path = path.empty() ? name : name + "/" + path;
  }
  return path;
}

/// Whatever would hear a press in its middle right now. The pointer doesn't leave the window.
Value ListPressable() {
  Value paths = Value::Array();
  const auto& window = GetScreen().GetWindow();
  auto isInWindow = [size = Vec2(window.Width(), window.Height())](Vec2 place) {
    return place.x >= 0 && place.y >= 0 && place.x < size.x && place.y < size.y;
  };
  auto visit = [&](auto& self, const Object& object) -> void {
    if (!object.IsActive()) return;
    auto* control = object.Get<Selectable>();
    if (control ? control->IsInteractable() : EventSystem::IsListening(object)) {
      const Vec2 middle = EventSystem::CentreOf(object);
      const auto* hit = isInWindow(middle) ? EventSystem::At(middle) : nullptr;
      while (hit && hit != &object && !EventSystem::IsListening(*hit)) hit = hit->GetParent();
      if (hit == &object) paths.Add(PathOf(object));
    }
    for (auto* child : object.GetChildren()) self(self, *child);
  };
  for (auto* canvas : Canvas::GetAll()) visit(visit, canvas->GetObject());
  return paths;
}

// ---- The operations

std::map<std::string, Journeys::Operation>& Operations() {
  auto at = [](Arguments given, size_t index) { return index < given.size() ? given[index] : Value(); };
  static std::map<std::string, Journeys::Operation> operations{
      {"wait_for",
       [=](Arguments given) {
         std::string path = at(given, 0).ToText();
         double limit = at(given, 1).ToNumber(10);
         if (Find(path) || Journeys::RunUntil(limit, [&] { return Find(path); })) return Value();
         throw std::runtime_error(fmt::format("{} isn't there after {} s", path, limit));
       }},
      {"run_for",
       [=](Arguments given) {
         double end = Clock::RealTime() + at(given, 0).ToNumber();
         do RunFrame();
         while (Clock::RealTime() < end - 1e-6);
         return Value();
       }},
      {"set_clock", [=](Arguments given) { return SetDrivenClock(at(given, 0).ToNumber() * 3600), Value(); }},
      {"sleep", [=](Arguments given) { return SleepDriven(at(given, 0).ToNumber() * 3600), Value(); }},
      {"watch", [=](Arguments given) { return isWatched = at(given, 0).ToBool(), Value(); }},
      {"click",
       [=](Arguments given) {
         return Value(Click(Get(at(given, 0)), {float(at(given, 1).ToNumber()), float(at(given, 2).ToNumber())}));
       }},
      {"write", [=](Arguments given) { return Write(Get(at(given, 0)), at(given, 1).ToText()), Value(); }},
      {"drag",
       [=](Arguments given) {
         return Drag(Get(at(given, 0)), {float(at(given, 1).ToNumber()), float(at(given, 2).ToNumber())}), Value();
       }},
      {"scroll", [=](Arguments given) { return Scroll(Get(at(given, 0)), float(at(given, 1).ToNumber())), Value(); }},
      {"key", [=](Arguments given) { return Key(at(given, 0).ToText(), at(given, 1).ToBool()), Value(); }},
      {"resize",
       [=](Arguments given) {
         GetScreen().GetWindow().SetSize(int(at(given, 0).ToInteger()), int(at(given, 1).ToInteger()));
         return RunFrame(), Value();
       }},
      {"minimize",
       [=](Arguments given) {
         GetScreen().GetWindow().SetMinimized(at(given, 0).ToBool());
         return RunFrame(), Value();
       }},
      {"visible", [=](Arguments given) { return Value(Find(at(given, 0).ToText()) != nullptr); }},
      {"pressable", [](Arguments) { return ListPressable(); }},
      {"text", [=](Arguments given) { return Value(TextOf(Get(at(given, 0)))); }},
      {"value", [=](Arguments given) { return ValueOf(Get(at(given, 0)), at(given, 1).ToText()); }},
      {"call",
       [=](Arguments given) {
         return Call(at(given, 0).ToText(), at(given, 1).ToText(), given.subspan(std::min<size_t>(2, given.size())));
       }},
      {"open",
       [=](Arguments given) { return Open(at(given, 0).ToText(), at(given, 1).ToText(), at(given, 2)), Value(); }},
      {"picture", [=](Arguments given) { return GetScreen().Capture().SavePng(at(given, 0).ToText()), Value(); }}};
  return operations;
}

Value Perform(const Value& wish) {
  Value answer = Value::Object();
  try {
    auto found = Operations().find(wish["do"].ToText());
    if (found == Operations().end()) throw std::runtime_error("the app has no such operation");
    answer.Set("value", found->second(wish["with"].Items()));
  } catch (const std::exception& fault) {
    answer.Set("fault", fault.what());
  }
  return answer.Set("time", DrivenTime().UnixMilliseconds());
}

}  // namespace

void Journeys::AddOperation(std::string name, Operation operation) {
  Operations()[std::move(name)] = std::move(operation);
}

bool Journeys::RunUntil(double seconds, const std::function<bool()>& condition) {
  const double end = Clock::RealTime() + seconds;
  do {
    RunFrame();
    if (condition()) return true;
  } while (Clock::RealTime() < end - 1e-6);
  return false;
}

void Journeys::Keep(const Kept& company) {
  if (wire) wire->Write(Value::Object({{"keep", company.name}}), company.socket);
}
std::vector<Journeys::Kept> Journeys::GetKept() { return kept; }

// ---- The app's end

JourneyHands::JourneyHands(int socket) : m_wire(new Wire(socket)) {
  auto start = m_wire->Read(10);
  Clock::Drive(DateTime::FromUnixMilliseconds(start ? (*start)["time"].ToInteger() : 0));
  wire = m_wire.get();
  if (start)
    for (const Value& one : (*start)["company"].Items())
      kept.push_back({one["name"].ToText(), int(one["socket"].ToInteger())});
  Log::SetListener([this](Log::Level level, const std::string& text) {
    if (level == Log::Level::Error) m_wire->Write(Value::Object({{"error", text}}));
  });
}

JourneyHands::~JourneyHands() {
  Log::SetListener({});
  wire = nullptr;
}

void JourneyHands::Serve(const std::function<void()>& runFrame, const std::function<bool()>& hasEnded) {
  frame = &runFrame;
  Value names = Value::Array();
  for (auto& operation : Operations()) names.Add(operation.first);
  m_wire->Write(Value::Object({{"operations", names}, {"time", DrivenTime().UnixMilliseconds()}}));
  while (auto wish = m_wire->Read()) {
    if ((*wish)["do"].ToText() == "quit") break;
    m_wire->Write(Perform(*wish));
    if (hasEnded && hasEnded()) break;  // a person has quit it
  }
  frame = nullptr;
}

}  // namespace vorlix
