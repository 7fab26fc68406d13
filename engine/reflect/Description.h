// One description per class: templates set its fields, scripts call its operations, records travel by it.
//
//   void Page_Login::Describe(Description<Page_Login>& type) {
//     type.Base<Page>().Needs<Image>().Field("m_tries", &Page_Login::m_tries).Operation("Open", &Page_Login::Open);
//   }
//   static const Registered<Page_Login> registered;   // templates, scripts and copies find it by name
#pragma once
#include "engine/reflect/Codec.h"

namespace vorlix {

/// One argument of a called operation: a record or an object that the caller holds, or a value of its own.
template <class Parameter>
class Argument {
  using Given = std::remove_cvref_t<Parameter>;
  using T = std::conditional_t<std::same_as<Given, std::string_view>, std::string, Given>;

 public:
  explicit Argument(const Value& value) {
    if constexpr (Live<T>) {
      m_target = FromValue<Ref<T>>(value).Get();
      if (!m_target) throw std::runtime_error("an argument should be a living " + ClassOf<T>().name);
    } else {
      if constexpr (Record<T>)
        if (auto* handle = value.AsHandle(); handle && handle->type == &ClassOf<T>() && handle->record) {
          m_target = static_cast<T*>(handle->record.get());
          return;
        }
      m_own = FromValue<T>(value);
    }
  }
  Parameter Get() {
    if constexpr (Live<T>)
      return *m_target;
    else if constexpr (std::is_lvalue_reference_v<Parameter>)
      return m_own ? *m_own : *m_target;
    else
      return m_own ? Parameter(std::move(*m_own)) : Parameter(*m_target);
  }

 private:
  T* m_target = nullptr;
  std::conditional_t<Live<T>, char, std::optional<T>> m_own{};
};

template <class R, class F, class... Parameters, size_t... I>
Value CallWith(F&& function, [[maybe_unused]] Arguments values, std::index_sequence<I...>, std::tuple<Parameters...>*) {
  std::tuple<Argument<Parameters>...> arguments{Argument<Parameters>(values[I])...};
  if constexpr (std::is_void_v<R>) {
    function(std::get<I>(arguments).Get()...);
    return {};
  } else {
    return ToValue(function(std::get<I>(arguments).Get()...));
  }
}

template <class>
inline constexpr bool IsTuple = false;
template <class... T>
inline constexpr bool IsTuple<std::tuple<T...>> = true;

template <class>
inline constexpr bool IsVector = false;
template <class T>
inline constexpr bool IsVector<std::vector<T>> = !std::same_as<T, bool>;
template <class>
inline constexpr bool IsOptional = false;
template <class T>
inline constexpr bool IsOptional<std::optional<T>> = true;
template <class T>
concept SharedRecord = Record<typename T::element_type> && std::same_as<T, std::shared_ptr<typename T::element_type>>;

/// The member's own name, out of the text that the compiler has for a function of it.
std::string NameOfMember(std::string_view source);

template <class T>
class Description {
 public:
  explicit Description(ClassInfo& info) : m_info(info) {}

  /// Takes over what the base class describes.
  template <class B>
  Description& Base() {
    static_assert(std::derived_from<T, B>);
    char* place = reinterpret_cast<char*>(0x1000);  // only to learn where the base lies in T
    size_t shift = reinterpret_cast<char*>(static_cast<B*>(reinterpret_cast<T*>(place))) - place;
    m_info.TakeOver(ClassOf<B>(), shift);
    return *this;
  }

  /// An object that gets this component gets that one too.
  template <class Other>
  Description& Needs() {
    m_info.needs.push_back([] { return &ClassOf<Other>(); });
    return *this;
  }

  template <class M, class C>
  requires(!std::is_function_v<M>) Description& Field(std::string_view name, M C::*member) {
    static_assert(std::derived_from<T, C>);
    M T::*own = member;
    size_t offset = std::bit_cast<std::ptrdiff_t>(own);  // that's what a member pointer is on this platform
    const ClassInfo& (*record)() = nullptr;
    if constexpr (Record<M>) record = &ClassOf<M>;
    m_info.SetField({name, &TypeOf<M>(), offset, record});
    return *this;
  }

  template <class R, class C, class... P>
  Description& Operation(std::string_view name, R (C::*operation)(P...)) {
    return Add<R, P...>(name, false, operation, [](const vorlix::Operation& self, void* object, Arguments values) {
      auto function = self.GetTarget<R (C::*)(P...)>();
      C* target = static_cast<T*>(object);
      return CallWith<R>([&](auto&&... a) -> R { return (target->*function)(std::forward<decltype(a)>(a)...); }, values,
                         std::index_sequence_for<P...>(), (std::tuple<P...>*)nullptr);
    });
  }
  template <class R, class C, class... P>
  Description& Operation(std::string_view name, R (C::*operation)(P...) const) {
    return Operation(name, reinterpret_cast<R (C::*)(P...)>(operation));
  }
  /// A static operation or a free function: scripts call it on the class.
  template <class R, class... P>
  Description& Operation(std::string_view name, R (*operation)(P...)) {
    return Add<R, P...>(name, true, operation, [](const vorlix::Operation& self, void*, Arguments values) {
      return CallWith<R>(self.GetTarget<R (*)(P...)>(), values, std::index_sequence_for<P...>(),
                         (std::tuple<P...>*)nullptr);
    });
  }

  /// A function that holds what it needs; scripts call it on the class too.
  template <class R, class... P>
  Description& Function(std::string_view name, std::function<R(P...)> function) {
    Add<R, P...>(name, true, nullptr, [](const vorlix::Operation& self, void*, Arguments values) {
      return CallWith<R>(*static_cast<std::function<R(P...)>*>(self.held.get()), values,
                         std::index_sequence_for<P...>(), (std::tuple<P...>*)nullptr);
    });
    m_info.operations.back().held = std::make_shared<std::function<R(P...)>>(std::move(function));
    return *this;
  }
  /// Fields and operations under their own names: type.Offers<&T::Init, &T::Close>().
  template <auto... Member>
  Description& Offers() {
    (Offer<Member>(), ...);
    return *this;
  }
  /// An operation that was described elsewhere.
  Description& Add(vorlix::Operation operation) { return m_info.SetOperation(std::move(operation)), *this; }

 private:
  template <auto Member>
  void Offer() {
    static const std::string name = NameOfMember(__PRETTY_FUNCTION__);
    if constexpr (std::is_member_object_pointer_v<decltype(Member)>)
      Field(name, Member);
    else
      Operation(name, Member);
  }
  template <class R, class... P, class F>
  Description& Add(std::string_view name, bool isStatic, F target,
                   Value (*run)(const vorlix::Operation&, void*, Arguments)) {
    vorlix::Operation operation{name, sizeof...(P), isStatic, IsTuple<std::remove_cvref_t<R>>, run};
    operation.SetTarget(target);
    return Add(std::move(operation));
  }

  ClassInfo& m_info;
};

/// The class's own name, out of the text that the compiler has for a function of it.
std::string LastNameIn(std::string_view source);
template <class T>
std::string ClassNameOf() {
  return LastNameIn(__PRETTY_FUNCTION__);
}

/// A record on the heap, held by its address alone: that spares a class of counters for each.
template <class T>
std::shared_ptr<void> Held(T* record) {
  return {static_cast<void*>(record), +[](void* held) { delete static_cast<T*>(held); }};
}

const ClassInfo* MakeClass(const ClassInfo& known, void (*describe)(ClassInfo&));

template <class T>
const ClassInfo& ClassOf() {
  static_assert(
      Described<T> || !requires { &T::Describe; },
      "this class inherits Describe from its base; give it one of its own that starts with type.Base<...>()");
  static const ClassInfo* info = [] {
    ClassInfo known{ClassNameOf<T>(), typeid(T)};
    if constexpr (Live<T>) {
      if constexpr (std::is_default_constructible_v<T>) known.makeLive = []() -> Referable* { return new T; };
      if constexpr (requires { T::template HooksOf<T>(); }) known.hooks = T::template HooksOf<T>();
    } else {
      if constexpr (std::is_default_constructible_v<T>) known.makeRecord = [] { return Held(new T); };
      if constexpr (std::is_copy_constructible_v<T>)
        known.copyRecord = [](const void* record) { return Held(new T(*static_cast<const T*>(record))); };
    }
    if constexpr (Described<T>)
      return MakeClass(known, [](ClassInfo& made) {
        Description<T> description(made);
        T::Describe(description);
      });
    else
      return MakeClass(known, nullptr);
  }();
  return *info;
}

/// Makes classes known by name. It stands in the file that defines their `Describe`.
template <class... T>
struct Registered {
  Registered() { (ClassInfo::Register(ClassNameOf<T>(), typeid(T), &ClassOf<T>), ...); }
};

/// Reads a `Value` like any other source.
std::unique_ptr<Reader> ReadFrom(const Value& value);
Value WrittenValue(const Type& type, const void* value);

template <class T>
T FromValue(const Value& value) {
  if constexpr (std::same_as<T, Value>)
    return value;
  else if constexpr (std::same_as<T, bool>)
    return value.ToBool();
  else if constexpr (std::integral<T>)
    return T(value.ToInteger());
  else if constexpr (std::floating_point<T>)
    return T(value.ToNumber());
  else if constexpr (std::same_as<T, std::string>)
    return value.ToText();
  else {
    if constexpr (SharedRecord<T>)  // the thing itself, as a script got it
      if (auto* handle = value.AsHandle(); handle && handle->type == &ClassOf<typename T::element_type>())
        return std::static_pointer_cast<typename T::element_type>(handle->record);
    T result{};
    Codec<T>::Read(*ReadFrom(value), result);
    return result;
  }
}

/// Records and objects become handles, so that a script works on the thing itself and not on a text about it.
template <class T>
Value ToValue(const T& value) {
  if constexpr (std::same_as<T, Value>)
    return value;
  else if constexpr (std::is_arithmetic_v<T> || std::is_convertible_v<T, std::string_view>)
    return Value(value);
  else if constexpr (std::is_enum_v<T>)
    return Value(int64_t(value));
  else if constexpr (Live<T>)
    return Handle{ClassInfo::Find(typeid(value)), const_cast<T*>(&value), {}};
  else if constexpr (Record<T>)
    return Handle{&ClassOf<T>(), {}, ClassOf<T>().copyRecord(&value)};
  else if constexpr (SharedRecord<T>)
    return value ? Value(Handle{&ClassOf<typename T::element_type>(), {}, value}) : Value();
  else if constexpr (IsOptional<T>)
    return value ? ToValue(*value) : Value();
  else if constexpr (IsVector<T>) {
    Value::List values;
    for (const auto& item : value) values.push_back(ToValue(item));
    return values;
  } else if constexpr (IsTuple<T>)
    return std::apply([](auto&... v) { return Value(Value::List{ToValue(v)...}); }, value);
  else
    return WrittenValue(TypeOf<T>(), &value);
}
}  // namespace vorlix
