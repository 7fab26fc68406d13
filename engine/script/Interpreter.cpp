#include "engine/script/Interpreter.h"

#include <chrono>
#include <lua.hpp>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Object.h"

namespace vorlix {
namespace {

/// Keeps the stack as it was, whatever happens.
struct StackGuard {
  lua_State* lua;
  int top = lua_gettop(lua);
  ~StackGuard() { lua_settop(lua, top); }
};

/// C++ errors become script errors with their text. Lua's own errors pass through: they're no std::exception.
template <class F>
int Protected(lua_State* lua, F&& function) {
  try {
    return function();
  } catch (const std::exception& error) {
    luaL_where(lua, 1);
    lua_pushstring(lua, error.what());
  }
  lua_concat(lua, 2);
  return lua_error(lua);
}

const Handle& HandleAt(lua_State* lua, int index) { return *static_cast<Handle*>(lua_touserdata(lua, index)); }

/// The function of `owned`, if its owner is still there.
int CallWhileOwned(lua_State* lua) {
  const Handle& owner = HandleAt(lua, lua_upvalueindex(1));
  if (!owner.record && !owner.live) return 0;
  lua_pushvalue(lua, lua_upvalueindex(2));
  lua_insert(lua, 1);
  lua_call(lua, lua_gettop(lua) - 1, LUA_MULTRET);
  return lua_gettop(lua);
}

/// The object that a handle means. Raises an error when it's gone.
void* TargetOf(const Handle& handle) {
  if (handle.record) return handle.record.get();
  if (auto* live = handle.live.Get()) return Whole(live);
  throw std::runtime_error(handle.type->name + " was destroyed");
}

/// What `object:Operation()` is called on, with the object at the bottom of the stack: operations of the scene object
/// are also those of its components. Anything else would be taken for an object that it isn't.
void* CalledOn(lua_State* lua, const ClassInfo& type, std::string_view operation) {
  if (lua_type(lua, 1) == LUA_TUSERDATA) {
    auto& handle = HandleAt(lua, 1);
    void* target = TargetOf(handle);
    if (handle.type == &type) return target;
    if (auto* component = dynamic_cast<Component*>(handle.live.Get()); component && &type == &ClassOf<Object>())
      return &component->GetObject();
  }
  throw std::runtime_error(fmt::format("{0} is called with a colon: object:{0}(…)", operation));
}

using AppFunction = std::function<Value(Arguments)>;

enum class Wait { Seconds, Frame, Until, For };

}  // namespace

struct Interpreter::State : std::enable_shared_from_this<State> {
  lua_State* lua = luaL_newstate();
  int base = LUA_NOREF;  // what all libraries see
  std::map<std::string, int, std::less<>> environments;
  std::map<std::string, LineMap, std::less<>> lines;

  static State& Of(lua_State* lua) { return **static_cast<State**>(lua_getextraspace(lua)); }

  // ---- Values over the border

  void Push(lua_State* to, const Value& value) {
    luaL_checkstack(to, 4, "too many values");
    switch (value.GetKind()) {
      case Value::Kind::Null:
        lua_pushnil(to);
        break;
      case Value::Kind::Bool:
        lua_pushboolean(to, value.ToBool());
        break;
      case Value::Kind::Integer:
        lua_pushinteger(to, value.ToInteger());
        break;
      case Value::Kind::Number:
        lua_pushnumber(to, value.ToNumber());
        break;
      case Value::Kind::Text: {
        std::string text = value.ToText();
        lua_pushlstring(to, text.data(), text.size());
        break;
      }
      case Value::Kind::List: {
        lua_createtable(to, int(value.Size()), 0);
        lua_Integer at = 0;
        for (auto& item : value.Items()) Push(to, item), lua_rawseti(to, -2, ++at);
        break;
      }
      case Value::Kind::Map:
        lua_createtable(to, 0, int(value.Size()));
        for (auto& member : value.Members()) {
          lua_pushlstring(to, member.name.data(), member.name.size());
          Push(to, member.value);
          lua_rawset(to, -3);
        }
        break;
      case Value::Kind::Handle:
        PushHandle(to, *value.AsHandle());
        break;
      case Value::Kind::Function:
        PushCallable(to, value.AsFunction());
        break;
    }
  }

  Value Read(lua_State* from, int index, int depth = 0) {
    switch (lua_type(from, index)) {
      case LUA_TBOOLEAN:
        return bool(lua_toboolean(from, index));
      case LUA_TNUMBER:
        return lua_isinteger(from, index) ? Value(int64_t(lua_tointeger(from, index)))
                                          : Value(double(lua_tonumber(from, index)));
      case LUA_TSTRING: {
        size_t size;
        const char* text = lua_tolstring(from, index, &size);
        return std::string_view(text, size);
      }
      case LUA_TUSERDATA:
        return HandleAt(from, index);
      case LUA_TFUNCTION:
        lua_pushvalue(from, index);
        return Value(std::shared_ptr<Callable>(std::make_shared<Function>(*this, Keep(from))));
      case LUA_TTABLE:
        return ReadTable(from, lua_absindex(from, index), depth);
      default:
        return {};
    }
  }

  Value ReadTable(lua_State* from, int index, int depth) {
    if (depth > 50) throw std::runtime_error("this table holds itself");
    luaL_checkstack(from, 3, "a table is nested too deeply");
    Value::List list;
    for (lua_Integer i = 1; lua_rawgeti(from, index, i) != LUA_TNIL; ++i, lua_pop(from, 1))
      list.push_back(Read(from, -1, depth + 1));
    lua_pop(from, 1);
    if (!list.empty()) return list;
    Value map;
    for (lua_pushnil(from); lua_next(from, index); lua_pop(from, 1))
      if (lua_type(from, -2) == LUA_TSTRING) map.Set(lua_tostring(from, -2), Read(from, -1, depth + 1));
    return map.IsNull() ? Value::Array() : map;
  }

  std::vector<Value> ReadAll(lua_State* from, int first) {
    std::vector<Value> values;
    int last = lua_gettop(from);
    values.reserve(size_t(std::max(0, last - first + 1)));
    for (int i = first; i <= last; ++i) values.push_back(Read(from, i));
    return values;
  }

  int PushResults(lua_State* to, const Operation& operation, const Value& result) {
    if (!operation.hasSeveralResults) return Push(to, result), 1;
    for (auto& item : result.Items()) Push(to, item);
    return int(result.Size());
  }

  // ---- Described classes

  void PushHandle(lua_State* to, const Handle& handle) {
    if (!handle.type) throw std::runtime_error("this object's class has no description");
    new (lua_newuserdatauv(to, sizeof(Handle), 0)) Handle(handle);
    if (lua_rawgetp(to, LUA_REGISTRYINDEX, handle.type) == LUA_TNIL) {
      lua_pop(to, 1);
      PushMetatable(to, *handle.type);
    }
    lua_setmetatable(to, -2);
  }

  void PushMetatable(lua_State* to, const ClassInfo& type) {
    lua_newtable(to);
    auto set = [&](const char* name, lua_CFunction function) {
      lua_pushlightuserdata(to, const_cast<ClassInfo*>(&type));
      lua_newtable(to);  // operations that were asked for before
      lua_pushcclosure(to, function, 2);
      lua_setfield(to, -2, name);
    };
    set("__index", &GetMember);
    set("__newindex", &SetMember);
    set("__eq", [](lua_State* lua) {
      auto &a = HandleAt(lua, 1), &b = HandleAt(lua, 2);
      lua_pushboolean(lua, a.record ? a.record == b.record : a.live == b.live);
      return 1;
    });
    set("__gc", [](lua_State* lua) { return HandleAt(lua, 1).~Handle(), 0; });
    set("__tostring", [](lua_State* lua) { return lua_pushstring(lua, HandleAt(lua, 1).type->name.c_str()), 1; });
    lua_pushboolean(to, false);
    lua_setfield(to, -2, "__metatable");
    lua_pushvalue(to, -1);
    lua_rawsetp(to, LUA_REGISTRYINDEX, &type);
  }

  /// A function for all operations of that name; `isStatic` ones are called on the class.
  static bool PushOperation(lua_State* lua, const ClassInfo& type, const char* name, bool isStatic) {
    const Operation* first = nullptr;
    for (auto& operation : type.operations)
      if (operation.name == name && (operation.isStatic || !isStatic)) first = first ? first : &operation;
    if (!first) return false;
    lua_pushlightuserdata(lua, const_cast<ClassInfo*>(&type));
    lua_pushlightuserdata(lua, const_cast<Operation*>(first));
    lua_pushboolean(lua, isStatic);
    lua_pushcclosure(lua, &CallOperation, 3);
    return true;
  }

  static int CallOperation(lua_State* lua) {
    return Protected(lua, [&] {
      auto& state = Of(lua);
      auto& type = *static_cast<const ClassInfo*>(lua_touserdata(lua, lua_upvalueindex(1)));
      auto* operation = static_cast<const Operation*>(lua_touserdata(lua, lua_upvalueindex(2)));
      bool isStatic = lua_toboolean(lua, lua_upvalueindex(3));
      void* object = isStatic ? nullptr : CalledOn(lua, type, operation->name);
      auto arguments = state.ReadAll(lua, isStatic ? 1 : 2);
      while (arguments.size() > operation->parameters && arguments.back().IsNull()) arguments.pop_back();
      if (operation->parameters != arguments.size()) operation = type.FindOperation(operation->name, arguments.size());
      if (!operation)
        type.Call(object, static_cast<const Operation*>(lua_touserdata(lua, lua_upvalueindex(2)))->name,
                  arguments);  // says what's wrong
      return state.PushResults(lua, *operation, operation->Call(object, arguments));
    });
  }

  static int GetMember(lua_State* lua) {
    lua_pushvalue(lua, 2);
    if (lua_rawget(lua, lua_upvalueindex(2)) != LUA_TNIL) return 1;
    return Protected(lua, [&] {
      auto& type = *static_cast<const ClassInfo*>(lua_touserdata(lua, lua_upvalueindex(1)));
      const char* name = luaL_checkstring(lua, 2);
      auto& handle = HandleAt(lua, 1);
      if (auto* field = type.FindField(name)) {
        Of(lua).Push(lua, ValueOf(*field, TargetOf(handle), handle));
        return 1;
      }
      bool isComponent = dynamic_cast<Component*>(handle.live.Get());
      if (!PushOperation(lua, type, name, false) &&
          !(isComponent && PushOperation(lua, ClassOf<Object>(), name, false)))
        throw std::runtime_error(type.name + " has no operation or field " + name);
      lua_pushvalue(lua, 2);
      lua_pushvalue(lua, -2);
      lua_rawset(lua, lua_upvalueindex(2));
      return 1;
    });
  }

  /// Records inside records are worked on in place: the script holds the outer one with them.
  static Value ValueOf(const Field& field, void* target, const Handle& owner) {
    if (field.record && owner.record)
      return Handle{&field.record(), {}, std::shared_ptr<void>(owner.record, field.In(target))};
    return field.type->toValue(field.In(target));
  }

  static int SetMember(lua_State* lua) {
    return Protected(lua, [&] {
      auto& type = *static_cast<const ClassInfo*>(lua_touserdata(lua, lua_upvalueindex(1)));
      const char* name = luaL_checkstring(lua, 2);
      auto* field = type.FindField(name);
      if (!field) throw std::runtime_error(type.name + " has no field " + name);
      field->type->read(*ReadFrom(Of(lua).Read(lua, 3)), field->In(TargetOf(HandleAt(lua, 1))));
      return 0;
    });
  }

  /// What a class's name means: its static operations, and `Name(…)` to make a record.
  void PushClass(lua_State* to, const ClassInfo& type) {
    lua_newtable(to);
    lua_newtable(to);
    lua_pushlightuserdata(to, const_cast<ClassInfo*>(&type));
    lua_pushcclosure(
        to,
        [](lua_State* lua) {
          return Protected(lua, [&] {
            auto& info = *static_cast<const ClassInfo*>(lua_touserdata(lua, lua_upvalueindex(1)));
            const char* name = luaL_checkstring(lua, 2);
            if (!PushOperation(lua, info, name, true))
              throw std::runtime_error(info.name + " has no static operation " + name);
            lua_pushvalue(lua, 2);
            lua_pushvalue(lua, -2);
            lua_rawset(lua, 1);
            return 1;
          });
        },
        1);
    lua_setfield(to, -2, "__index");
    lua_pushlightuserdata(to, const_cast<ClassInfo*>(&type));
    lua_pushcclosure(
        to,
        [](lua_State* lua) {
          return Protected(lua, [&] {
            auto& info = *static_cast<const ClassInfo*>(lua_touserdata(lua, lua_upvalueindex(1)));
            if (!info.makeRecord) throw std::runtime_error("a script can't make a " + info.name);
            Handle made{&info, {}, info.makeRecord()};
            if (lua_istable(lua, 2)) ReadRecord(*ReadFrom(Of(lua).Read(lua, 2)), made.record.get(), info);
            return Of(lua).PushHandle(lua, made), 1;
          });
        },
        1);
    lua_setfield(to, -2, "__call");
    lua_setmetatable(to, -2);
  }

  /// A function of the app; one that came from here is given back as it was.
  void PushCallable(lua_State* to, std::shared_ptr<Callable> callable) {
    if (!callable) return lua_pushnil(to);
    if (auto* own = dynamic_cast<Function*>(callable.get()); own && own->state.lock().get() == this)
      return void(lua_rawgeti(to, LUA_REGISTRYINDEX, own->reference));
    PushFunction(to, [callable](Arguments arguments) { return callable->Call(arguments); });
  }
  /// It's freed once no script holds it any more.
  static void PushFunction(lua_State* to, AppFunction function) {
    new (lua_newuserdatauv(to, sizeof(AppFunction), 0)) AppFunction(std::move(function));
    if (luaL_newmetatable(to, "AppFunction")) {
      lua_pushcclosure(
          to, [](lua_State* lua) { return std::destroy_at(&AppFunctionAt(lua, 1)), 0; }, 0);
      lua_setfield(to, -2, "__gc");
    }
    lua_setmetatable(to, -2);
    lua_pushcclosure(to, &CallFunction, 1);
  }
  static AppFunction& AppFunctionAt(lua_State* lua, int index) {
    return *static_cast<AppFunction*>(lua_touserdata(lua, index));
  }
  static int CallFunction(lua_State* lua) {
    return Protected(lua, [&] {
      auto& state = Of(lua);
      state.Push(lua, AppFunctionAt(lua, lua_upvalueindex(1))(state.ReadAll(lua, 1)));
      return 1;
    });
  }

  // ---- Functions of scripts in the hands of the app

  /// Takes the value on top of the stack into keeping.
  int Keep(lua_State* from) { return luaL_ref(from, LUA_REGISTRYINDEX); }

  struct Reference {
    std::weak_ptr<State> state;
    int reference;
    Reference(State& s, int r) : state(s.weak_from_this()), reference(r) {}
    Reference(const Reference&) = delete;
    ~Reference() {
      if (auto owner = state.lock(); owner && owner->lua) luaL_unref(owner->lua, LUA_REGISTRYINDEX, reference);
    }
    bool IsHeld() const {
      auto owner = state.lock();
      return owner && owner->lua;
    }
    State& Get() const {
      auto owner = state.lock();
      if (!owner || !owner->lua) throw std::runtime_error("the interpreter has ended");
      return *owner;
    }
  };

  struct Function final : Callable, Reference {
    using Reference::Reference;
    bool IsLive() const override { return IsHeld(); }
    Value Call(Arguments arguments) override {
      auto& owner = Get();
      StackGuard guard{owner.lua};
      lua_rawgeti(owner.lua, LUA_REGISTRYINDEX, reference);
      return owner.CallTop(arguments);
    }
    bool Equals(const Callable& other) const override {
      auto* same = dynamic_cast<const Function*>(&other);
      if (!same || !IsLive()) return false;
      auto* lua = Get().lua;
      StackGuard guard{lua};
      lua_rawgeti(lua, LUA_REGISTRYINDEX, reference);
      lua_rawgeti(lua, LUA_REGISTRYINDEX, same->reference);
      return lua_rawequal(lua, -1, -2);
    }
  };

  struct Table final : ScriptObject, Reference {
    using Reference::Reference;
    Value Call(std::string_view method, Arguments arguments) override { return Run(method, arguments, true); }
    Value CallStatic(std::string_view function, Arguments arguments) override {
      return Run(function, arguments, false);
    }
    Value Run(std::string_view name, Arguments arguments, bool withSelf) {
      auto& owner = Get();
      StackGuard guard{owner.lua};
      PushField(name);
      if (!lua_isfunction(owner.lua, -1)) throw std::runtime_error("the script has no function " + std::string(name));
      if (withSelf) lua_rawgeti(owner.lua, LUA_REGISTRYINDEX, reference);
      return owner.CallTop(arguments, withSelf);
    }
    bool Has(std::string_view method) override {
      StackGuard guard{Get().lua};
      PushField(method);
      return !lua_isnil(guard.lua, -1);
    }
    Value Get(std::string_view field) override {
      StackGuard guard{Get().lua};
      PushField(field);
      return Get().Read(guard.lua, -1);
    }
    void Set(std::string_view field, const Value& value) override {
      StackGuard guard{Get().lua};
      lua_rawgeti(guard.lua, LUA_REGISTRYINDEX, reference);
      Get().Push(guard.lua, value);
      lua_setfield(guard.lua, -2, std::string(field).c_str());
    }
    using Reference::Get;

   private:
    void PushField(std::string_view name) {
      auto* lua = Get().lua;
      lua_rawgeti(lua, LUA_REGISTRYINDEX, reference);
      lua_getfield(lua, -1, std::string(name).c_str());
    }
  };

  static int AddTraceback(lua_State* lua) {
    luaL_traceback(lua, lua, lua_tostring(lua, 1), 1);
    return 1;
  }

  /// Calls the function on the stack, with `below` arguments above it and then these.
  Value CallTop(Arguments arguments, int below = 0) {
    for (auto& argument : arguments) Push(lua, argument);
    int count = int(arguments.size()) + below, function = lua_gettop(lua) - count;
    lua_pushcfunction(lua, &AddTraceback);
    lua_insert(lua, function);
    Check(lua_pcall(lua, count, 1, function));
    return Read(lua, -1);
  }

  void Check(int status) {
    if (status == LUA_OK) return;
    const char* text = lua_tostring(lua, -1);
    throw std::runtime_error(InSources(text ? text : "an error without a text"));
  }

  /// Gives lines of a joined library back as those of its source files.
  std::string InSources(std::string message) const {
    for (auto& [library, files] : lines) {
      std::string mark = library + ":";
      for (size_t at = message.find(mark); at != message.npos; at = message.find(mark, at + 1)) {
        size_t digits = at + mark.size(), end = digits;
        while (end < message.size() && isdigit(uint8_t(message[end]))) ++end;
        if (end == digits || end - digits > 8) continue;
        int line = std::stoi(message.substr(digits, end - digits));
        auto file = files.upper_bound(line);
        if (file == files.begin()) continue;
        --file;
        message.replace(at, end - at, file->second + ":" + std::to_string(line - file->first + 1));
      }
    }
    return message;
  }

  // ---- Steps

  struct Thread : Reference {
    lua_State* lua;
    Thread(State& owner, lua_State* thread, int reference) : Reference(owner, reference), lua(thread) {}
  };

  static Step RunThread(std::shared_ptr<Thread> thread) {
    while (thread->IsHeld()) {
      int results = 0, status = lua_resume(thread->lua, nullptr, 0, &results);
      if (status == LUA_OK) co_return;
      if (status != LUA_YIELD) {
        const char* text = lua_tostring(thread->lua, -1);
        luaL_traceback(thread->lua, thread->lua, text ? text : "an error without a text", 0);
        throw std::runtime_error(thread->Get().InSources(lua_tostring(thread->lua, -1)));
      }
      auto kind = Wait(lua_tointeger(thread->lua, 1));
      Value value = results > 1 ? thread->Get().Read(thread->lua, 2) : Value();
      lua_settop(thread->lua, 0);
      if (kind == Wait::Seconds)
        co_await Seconds(value.ToNumber());
      else if (kind == Wait::Frame)
        co_await NextFrame();
      else if (kind == Wait::For)
        co_await FromValue<Step>(value).Outcome();
      else {
        auto condition = value.AsFunction();
        if (!condition) throw std::runtime_error("wait_until takes a function");
        std::function<bool()> holds = [condition] { return condition->Call({}).ToBool(); };
        co_await Until(holds);
      }
    }
  }

  /// The function on top of a stack becomes a step.
  Step Start(lua_State* from) {
    auto* thread = lua_newthread(lua);
    auto owned = std::make_shared<Thread>(*this, thread, Keep(lua));
    lua_xmove(from, thread, 1);
    return RunThread(std::move(owned));
  }

  template <Wait Kind>
  static int Yield(lua_State* lua) {
    if (!lua_isyieldable(lua)) return luaL_error(lua, "only a step can wait: start(function() … end)");
    lua_settop(lua, 1);
    lua_pushinteger(lua, int(Kind));
    lua_insert(lua, 1);
    return lua_yield(lua, 2);
  }

  // ---- Scripts that would never end

  using RealClock = std::chrono::steady_clock;
  std::chrono::duration<double> longest{0};
  int64_t frame = -1;           // of the last look at the time
  RealClock::time_point since;  // the first look in that frame

  void Limit(double seconds) {
    constexpr int Steps = 1'000'000;  // of the script, from one look to the next
    longest = std::chrono::duration<double>(seconds);
    lua_sethook(lua, &LookAtTime, LUA_MASKCOUNT, Steps);
  }
  static void LookAtTime(lua_State* lua, lua_Debug*) {
    auto& state = Of(lua);
    const auto now = RealClock::now();
    if (std::exchange(state.frame, Clock::FrameNumber()) != Clock::FrameNumber()) state.since = now;
    if (now - state.since > state.longest) luaL_error(lua, "this would never end");
  }

  void Open() {
    *static_cast<State**>(lua_getextraspace(lua)) = this;
    // The safe part of the standard library.
    static constexpr luaL_Reg libraries[] = {{"_G", luaopen_base},
                                             {"string", luaopen_string},
                                             {"table", luaopen_table},
                                             {"math", luaopen_math},
                                             {"utf8", luaopen_utf8}};
    for (auto& library : libraries) {
      luaL_requiref(lua, library.name, library.func, true);
      lua_pop(lua, 1);
    }
    lua_newtable(lua);
    for (auto* name :
         {"assert", "error", "ipairs", "next", "pairs", "pcall", "select", "setmetatable", "tonumber", "tostring",
          "type", "rawequal", "rawget", "rawset", "rawlen", "string", "table", "math", "utf8"}) {
      lua_getglobal(lua, name);
      lua_setfield(lua, -2, name);
    }
    lua_getfield(lua, -1, "string");
    lua_pushnil(lua);
    lua_setfield(lua, -2, "dump");
    lua_pop(lua, 1);
    base = Keep(lua);
    SetFunction("wait", &Yield<Wait::Seconds>);
    SetFunction("wait_frame", &Yield<Wait::Frame>);
    SetFunction("wait_until", &Yield<Wait::Until>);
    SetFunction("wait_for", &Yield<Wait::For>);
    SetFunction("start", [](lua_State* l) {
      return Protected(l, [&] {
        Value owner = Of(l).Read(l, 2);
        luaL_checktype(l, 1, LUA_TFUNCTION);
        lua_pushvalue(l, 1);
        Step step = Of(l).Start(l);
        if (auto* handle = owner.AsHandle()) {
          auto* live = dynamic_cast<StepOwner*>(handle->live.Get());
          if (!live) throw std::runtime_error("a step's owner is a living component");
          StartOn(*live, step);
        }
        return Of(l).Push(l, ToValue(step)), 1;
      });
    });
    // owned(page, function(…) … end): a function that does nothing once the page is gone.
    SetFunction("owned", [](lua_State* l) {
      luaL_checktype(l, 1, LUA_TUSERDATA);
      luaL_checktype(l, 2, LUA_TFUNCTION);
      lua_settop(l, 2);
      lua_pushcclosure(l, &CallWhileOwned, 2);
      return 1;
    });
    SetFunction("print", [](lua_State* l) {
      std::string text;
      for (int i = 1; i <= lua_gettop(l); ++i, lua_pop(l, 1))
        text += (i > 1 ? " " : "") + std::string(luaL_tolstring(l, i, nullptr));
      return Log::Info("{}", text), 0;
    });
  }

  void SetFunction(const char* name, lua_CFunction function) {
    StackGuard guard{lua};
    lua_rawgeti(lua, LUA_REGISTRYINDEX, base);
    lua_pushcfunction(lua, function);
    lua_setfield(lua, -2, name);
  }

  /// A library's own names, then what all see, then the described classes. A misspelt name is an error, not nil.
  void PushEnvironment(const std::string& library) {
    auto found = environments.find(library);
    if (found != environments.end()) return void(lua_rawgeti(lua, LUA_REGISTRYINDEX, found->second));
    lua_newtable(lua);
    lua_newtable(lua);
    lua_rawgeti(lua, LUA_REGISTRYINDEX, base);
    lua_pushcclosure(
        lua,
        [](lua_State* l) {
          lua_pushvalue(l, 2);
          if (lua_rawget(l, lua_upvalueindex(1)) != LUA_TNIL) return 1;
          const char* name = luaL_checkstring(l, 2);
          return Protected(l, [&] {
            auto* type = ClassInfo::Find(name);
            if (!type) throw std::runtime_error("there's no " + std::string(name));
            Of(l).PushClass(l, *type);
            lua_pushvalue(l, 2);
            lua_pushvalue(l, -2);
            lua_rawset(l, lua_upvalueindex(1));
            return 1;
          });
        },
        1);
    lua_setfield(lua, -2, "__index");
    lua_setmetatable(lua, -2);
    lua_pushvalue(lua, -1);
    environments[library] = Keep(lua);
  }

  /// Compiles a text; only text, since prepared code could break the interpreter.
  bool Compile(const std::string& name, std::string_view text, const std::string& library) {
    if (luaL_loadbufferx(lua, text.data(), text.size(), ("=" + name).c_str(), "t") != LUA_OK) return false;
    PushEnvironment(library);
    lua_setupvalue(lua, -2, 1);
    return true;
  }

  std::shared_ptr<ScriptObject> Find(const std::string& library, std::string_view table) {
    StackGuard guard{lua};
    auto found = environments.find(library);
    if (found == environments.end()) return nullptr;
    lua_rawgeti(lua, LUA_REGISTRYINDEX, found->second);
    lua_pushlstring(lua, table.data(), table.size());
    if (lua_rawget(lua, -2) != LUA_TTABLE) return nullptr;
    return std::make_shared<Table>(*this, Keep(lua));
  }
};

Interpreter::Interpreter(double longest) : m_state(std::make_shared<State>()) {
  m_state->Open();
  if (longest > 0) m_state->Limit(longest);
}

Interpreter::~Interpreter() {
  // Callbacks that live on see from now on that it's over.
  lua_close(std::exchange(m_state->lua, nullptr));
}

void Interpreter::Load(const std::string& library, std::string_view text, LineMap lines) {
  if (m_state->environments.count(library)) return;
  StackGuard guard{m_state->lua};
  m_state->lines[library] = std::move(lines);
  if (!m_state->Compile(library, text, library)) m_state->Check(LUA_ERRSYNTAX);
  m_state->CallTop({});
}

std::shared_ptr<ScriptObject> Interpreter::Find(const std::string& library, std::string_view table) {
  return m_state->Find(library, table);
}

std::shared_ptr<ScriptObject> Interpreter::Make(const std::string& library, std::string_view type,
                                                Arguments arguments) {
  auto found = std::dynamic_pointer_cast<State::Table>(m_state->Find(library, type));
  if (!found) return nullptr;
  auto* lua = m_state->lua;
  StackGuard guard{lua};
  lua_rawgeti(lua, LUA_REGISTRYINDEX, found->reference);
  if (lua_getfield(lua, -1, "new") == LUA_TFUNCTION) {
    m_state->CallTop(arguments);
    if (!lua_istable(lua, -1) && !lua_isuserdata(lua, -1))
      throw std::runtime_error(std::string(type) + ".new gave no object");
    return std::make_shared<State::Table>(*m_state, m_state->Keep(lua));
  }
  lua_newtable(lua);
  lua_newtable(lua);
  lua_rawgeti(lua, LUA_REGISTRYINDEX, found->reference);
  lua_setfield(lua, -2, "__index");
  lua_setmetatable(lua, -2);
  return std::make_shared<State::Table>(*m_state, m_state->Keep(lua));
}

Value Interpreter::Evaluate(std::string_view text, const std::string& library) {
  StackGuard guard{m_state->lua};
  if (!m_state->Compile("line", "return " + std::string(text), library)) {
    lua_pop(m_state->lua, 1);
    if (!m_state->Compile("line", text, library)) m_state->Check(LUA_ERRSYNTAX);
  }
  return m_state->CallTop({});
}

void Interpreter::Define(std::string_view name, std::function<Value(Arguments)> function) {
  auto* lua = m_state->lua;
  StackGuard guard{lua};
  lua_rawgeti(lua, LUA_REGISTRYINDEX, m_state->base);
  State::PushFunction(lua, std::move(function));
  lua_setfield(lua, -2, std::string(name).c_str());
}

}  // namespace vorlix
