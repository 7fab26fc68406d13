// How each C++ type is read and written, once for JSON, MessagePack, templates and scripts.
// A type of its own gets a `Codec` beside it: static Read(Reader&, T&) and Write(Writer&, const T&).
#pragma once
#include <array>
#include <map>
#include <optional>
#include <set>
#include <unordered_map>

#include "engine/base/Step.h"
#include "engine/base/values/Bytes.h"
#include "engine/base/values/Curve.h"
#include "engine/base/values/DateTime.h"
#include "engine/base/values/Gradient.h"
#include "engine/base/values/Maths.h"
#include "engine/reflect/Class.h"
#include "engine/reflect/Names.h"

namespace vorlix {

template <class T>
class Description;
template <class T>
const ClassInfo& ClassOf();

template <class T>
concept Described = requires(Description<T>& description) {
  T::Describe(description);
};
template <class T>
concept Live = std::derived_from<T, Referable>;
template <class T>
concept Record = Described<T> && !Live<T>;

void ReadRecord(Reader& from, void* record, const ClassInfo& type);
void WriteRecord(Writer& to, const void* record, const ClassInfo& type);
/// "1 0.5 2", a list, or {"x": …}
void ReadVector(Reader& from, float* values, int count);
void WriteVector(Writer& to, const float* values, int count);

template <class T>
struct Codec {
  static void Read(Reader& from, T& value) {
    if constexpr (std::same_as<T, bool>)
      value = from.ToBool();
    else if constexpr (std::is_enum_v<T>)
      value = from.GetKind() == Reader::Kind::Text ? EnumOf<T>(from.ToText()) : T(from.ToInteger());
    else if constexpr (std::integral<T>)
      value = T(from.ToInteger());
    else if constexpr (std::floating_point<T>)
      value = T(from.ToNumber());
    else if constexpr (Record<T>)
      ReadRecord(from, &value, ClassOf<T>());
    else
      static_assert(Record<T>, "this type has neither a Codec nor a Describe");
  }
  static void Write(Writer& to, const T& value) {
    if constexpr (std::same_as<T, bool>)
      to.Bool(value);
    else if constexpr (std::is_enum_v<T>)
      to.isPlain ? to.Integer(int64_t(value)) : to.Text(NameOf(value));
    else if constexpr (std::integral<T>)
      to.Integer(int64_t(value));
    else if constexpr (std::same_as<T, float>)
      to.Single(value);
    else if constexpr (std::floating_point<T>)
      to.Number(value);
    else
      WriteRecord(to, &value, ClassOf<T>());
  }
};

template <>
struct Codec<std::string> {
  static void Read(Reader& from, std::string& value) { value = from.ToText(); }
  static void Write(Writer& to, const std::string& value) { to.Text(value); }
};
template <>
struct Codec<Value> {
  static void Read(Reader& from, Value& value);
  static void Write(Writer& to, const Value& value);
  static bool IsNull(const Value& value) { return value.IsNull(); }
};
template <>
struct Codec<DateTime> {  // "2024-03-01 08:30:15.0000", in plain records ISO 8601
  static void Read(Reader& from, DateTime& value);
  static void Write(Writer& to, const DateTime& value);
};
template <>
struct Codec<Colour> {  // "#rrggbb"
  static void Read(Reader& from, Colour& value);
  static void Write(Writer& to, const Colour& value);
};
template <>
struct Codec<Curve> {
  static void Read(Reader& from, Curve& value) { value = Curve::Parse(from.ToText()); }
  static void Write(Writer& to, const Curve& value) { to.Text(value.ToText()); }
};
template <>
struct Codec<Gradient> {
  static void Read(Reader& from, Gradient& value) { value = Gradient::Parse(from.ToText()); }
  static void Write(Writer& to, const Gradient& value) { to.Text(value.ToText()); }
};
template <>
struct Codec<Quat> {  // as angles in degrees
  static void Read(Reader& from, Quat& value) {
    Vec3 angles{0};
    ReadVector(from, &angles[0], 3);
    value = FromEuler(angles);
  }
  static void Write(Writer& to, const Quat& value) {
    Vec3 angles = ToEuler(value);
    WriteVector(to, &angles[0], 3);
  }
};
template <int N>
struct Codec<glm::vec<N, float>> {
  static void Read(Reader& from, glm::vec<N, float>& value) { ReadVector(from, &value[0], N); }
  static void Write(Writer& to, const glm::vec<N, float>& value) { WriteVector(to, &value[0], N); }
};

/// A list without items counts as no value, as an unassigned one does at the service.
template <class List>
struct ListCodec {
  static void Read(Reader& from, List& list) {
    list.clear();
    from.ForEachItem([&](Reader& item) {
      if constexpr (requires { list.emplace_back(); } && !std::same_as<List, std::vector<bool>>) {
        Codec<typename List::value_type>::Read(item, list.emplace_back());
      } else {
        typename List::value_type value{};
        Codec<typename List::value_type>::Read(item, value);
        list.insert(list.end(), std::move(value));
      }
    });
  }
  static void Write(Writer& to, const List& list) {
    to.BeginList(list.size());
    for (const auto& item : list) Codec<typename List::value_type>::Write(to, item);
    to.EndList();
  }
  static bool IsNull(const List& list) { return list.empty(); }
};
/// Bytes travel as Base64 text.
template <>
struct Codec<std::vector<uint8_t>> {
  static void Read(Reader& from, std::vector<uint8_t>& value) { FromBase64(from.ToText(), value); }
  static void Write(Writer& to, const std::vector<uint8_t>& value) { to.Text(ToBase64(value)); }
  static bool IsNull(const std::vector<uint8_t>& value) { return value.empty(); }
};
template <class T>
struct Codec<std::vector<T>> : ListCodec<std::vector<T>> {};
template <class T>
struct Codec<std::set<T>> : ListCodec<std::set<T>> {};

template <class Map>
struct MapCodec {
  using Key = typename Map::key_type;
  static void Read(Reader& from, Map& map) {
    map.clear();
    from.ForEachMember([&](std::string_view name, Reader& member) {
      if constexpr (std::integral<Key>)
        Codec<typename Map::mapped_type>::Read(member, map[Key(Value(name).ToInteger())]);
      else if constexpr (std::is_enum_v<Key>)
        Codec<typename Map::mapped_type>::Read(member, map[EnumOf<Key>(name)]);
      else
        Codec<typename Map::mapped_type>::Read(member, map[Key(name)]);
    });
  }
  static void Write(Writer& to, const Map& map) {
    to.BeginMap(map.size());
    for (const auto& [key, value] : map) {
      if constexpr (std::integral<Key>)
        to.Name(std::to_string(key));
      else if constexpr (std::is_enum_v<Key>)
        to.Name(NameOf(key));
      else
        to.Name(key);
      Codec<typename Map::mapped_type>::Write(to, value);
    }
    to.EndMap();
  }
  static bool IsNull(const Map& map) { return map.empty(); }
};
template <class K, class T>
struct Codec<std::map<K, T>> : MapCodec<std::map<K, T>> {};
template <class K, class T>
struct Codec<std::unordered_map<K, T>> : MapCodec<std::unordered_map<K, T>> {};

template <class T>
struct Codec<std::optional<T>> {
  static void Read(Reader& from, std::optional<T>& value) {
    value.reset();
    if (from.GetKind() != Reader::Kind::Null) Codec<T>::Read(from, value.emplace());
  }
  static void Write(Writer& to, const std::optional<T>& value) { value ? Codec<T>::Write(to, *value) : to.Null(); }
  static bool IsNull(const std::optional<T>& value) { return !value; }
};
/// Scripts share such a record with the app; elsewhere it's a copy.
template <class T>
struct Codec<std::shared_ptr<T>> {
  static void Read(Reader& from, std::shared_ptr<T>& value) {
    value.reset();
    if constexpr (Record<T>)
      if (auto* handle = from.GetHandle(); handle && handle->type == &ClassOf<T>())
        return void(value = std::static_pointer_cast<T>(handle->record));
    if (from.GetKind() != Reader::Kind::Null) Codec<T>::Read(from, *(value = std::make_shared<T>()));
  }
  static void Write(Writer& to, const std::shared_ptr<T>& value) { value ? Codec<T>::Write(to, *value) : to.Null(); }
  static bool IsNull(const std::shared_ptr<T>& value) { return !value; }
};

template <class T>
bool IsKindOf(Referable* object) {
  return dynamic_cast<T*>(object);
}
template <class T>
struct Codec<Ref<T>> {
  static void Read(Reader& from, Ref<T>& value) { value = dynamic_cast<T*>(from.GetLive(&IsKindOf<T>)); }
  static void Write(Writer& to, const Ref<T>& value) {
    value ? to.Live({ClassInfo::Find(typeid(*value)), value.Get(), {}}) : to.Null();
  }
  static bool IsNull(const Ref<T>& value) { return !value; }
};
template <Live T>
struct Codec<T*> {
  static void Read(Reader& from, T*& value) { value = dynamic_cast<T*>(from.GetLive(&IsKindOf<T>)); }
  static void Write(Writer& to, T* value) { Codec<Ref<T>>::Write(to, value); }
};

template <class T>
T FromValue(const Value& value);
template <class T>
Value ToValue(const T& value);

/// A started step in the hands of a script.
struct StepHandle {
  Step step;
  void Stop() { step.Stop(); }
  bool IsRunning() const { return step.IsRunning(); }
  static void Describe(Description<StepHandle>& type);
};
template <>
struct Codec<Step> {
  static void Read(Reader& from, Step& value);
  static void Write(Writer& to, const Step& value);
};

/// Calls a function that lives elsewhere.
template <class R, class... Args>
struct CodecCall final : Delegate<R(Args...)>::Call {
  std::shared_ptr<Callable> function;
  explicit CodecCall(std::shared_ptr<Callable> f) : function(std::move(f)) {}
  bool IsLive() const override { return function->IsLive(); }
  R Run(Args... args) const override {
    std::array<Value, sizeof...(Args)> values{ToValue(args)...};
    if constexpr (std::is_void_v<R>)
      function->Call(values);
    else
      return FromValue<R>(function->Call(values));
  }
  bool Equals(const typename Delegate<R(Args...)>::Call& other) const override {
    auto* same = dynamic_cast<const CodecCall*>(&other);
    return same && (function == same->function || function->Equals(*same->function));
  }
  std::shared_ptr<const typename Delegate<R(Args...)>::Call> InCopy(const Twin& twin) const override {
    auto copy = function->InCopy(twin);
    return copy ? std::make_shared<CodecCall>(std::move(copy)) : nullptr;
  }
};
/// And the other way: a callback of the app as scripts call it. What it isn't given counts as no value.
template <class R, class... Args>
struct DelegateCallable final : Callable {
  Delegate<R(Args...)> delegate;
  explicit DelegateCallable(Delegate<R(Args...)> d) : delegate(std::move(d)) {}
  bool IsLive() const override { return bool(delegate); }
  Value Call(std::span<const Value> values) override { return CallWith(values, std::index_sequence_for<Args...>()); }
  template <size_t... I>
  Value CallWith(std::span<const Value> values, std::index_sequence<I...>) {
    [[maybe_unused]] auto at = [&](size_t i) { return i < values.size() ? values[i] : Value(); };
    if constexpr (std::is_void_v<R>)
      return delegate(FromValue<std::remove_cvref_t<Args>>(at(I))...), Value();
    else
      return ToValue(delegate(FromValue<std::remove_cvref_t<Args>>(at(I))...));
  }
};
template <class R, class... Args>
struct Codec<Delegate<R(Args...)>> {
  static void Read(Reader& from, Delegate<R(Args...)>& value) {
    auto function = from.GetFunction();
    value = function ? Delegate<R(Args...)>(std::make_shared<CodecCall<R, Args...>>(std::move(function))) : nullptr;
  }
  static void Write(Writer& to, const Delegate<R(Args...)>& value) {
    value ? to.Function(std::make_shared<DelegateCallable<R, Args...>>(value)) : to.Null();
  }
};
/// Reading binds one more listener: that's how templates fill events.
template <class... Args>
struct Codec<Event<Args...>> {
  static void Read(Reader& from, Event<Args...>& value) {
    Action<Args...> action;
    Codec<Action<Args...>>::Read(from, action);
    if (action) value.Bind(std::move(action));
  }
  static void Write(Writer& to, const Event<Args...>&) { to.Null(); }
};

// Copying inside a copied tree: references, lists of them, actions and events point into the copy.
template <class T>
void CopyInto(T& to, const T& from, const Twin&) {
  if constexpr (std::is_copy_assignable_v<T>) to = from;
}
template <class T>
void CopyInto(Ref<T>& to, const Ref<T>& from, const Twin& twin) {
  to = from ? dynamic_cast<T*>(twin(from.Get())) : nullptr;
}
template <class T>
void CopyInto(std::vector<Ref<T>>& to, const std::vector<Ref<T>>& from, const Twin& twin) {
  to.resize(from.size());
  for (size_t i = 0; i < from.size(); ++i) CopyInto(to[i], from[i], twin);
}
template <class R, class... Args>
void CopyInto(Delegate<R(Args...)>& to, const Delegate<R(Args...)>& from, const Twin& twin) {
  to = from.InCopy(twin);
}
template <class... Args>
void CopyInto(Event<Args...>& to, const Event<Args...>& from, const Twin& twin) {
  to.CopyBindings(from, twin);
}

template <class T>
const Type& TypeOf() {
  static constexpr Type type{[](Reader& from, void* value) { Codec<T>::Read(from, *static_cast<T*>(value)); },
                             [](Writer& to, const void* value) { Codec<T>::Write(to, *static_cast<const T*>(value)); },
                             [](const void* value) {
                               if constexpr (requires(const T& t) { Codec<T>::IsNull(t); })
                                 return Codec<T>::IsNull(*static_cast<const T*>(value));
                               else
                                 return value == nullptr;
                             },
                             [](void* to, const void* from, const Twin& twin) {
                               CopyInto(*static_cast<T*>(to), *static_cast<const T*>(from), twin);
                             },
                             [](const void* value) { return ToValue(*static_cast<const T*>(value)); }};
  return type;
}

}  // namespace vorlix
