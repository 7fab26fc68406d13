// A value whose type is only known while the app runs: what JSON, scripts and templates hold.
#pragma once
#include <concepts>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/Action.h"

namespace vorlix {

struct ClassInfo;
class Value;

/// An object or a record that a script holds: scene objects weakly, records together with their other owners.
struct Handle {
  const ClassInfo* type = nullptr;
  Ref<Referable> live;           // a scene object or component
  std::shared_ptr<void> record;  // or a record
};

/// A function that lives elsewhere, usually in a script.
struct Callable {
  virtual ~Callable() = default;
  virtual Value Call(std::span<const Value> arguments) = 0;
  virtual bool IsLive() const { return true; }
  virtual bool Equals(const Callable& other) const { return this == &other; }
  /// Its counterpart in a copied tree; null when it stays itself.
  virtual std::shared_ptr<Callable> InCopy(const Twin&) const { return nullptr; }
};

class Value {
 public:
  struct Member;
  using List = std::vector<Value>;
  using Map = std::vector<Member>;  // in the order in which members were added
  enum class Kind { Null, Bool, Integer, Number, Text, List, Map, Handle, Function };

  // Not inline: values come and go in every described operation, and would fill each of them with the same code.
  Value();
  Value(const Value& other);
  Value(Value&& other) noexcept;
  ~Value();
  Value& operator=(const Value& other);
  Value& operator=(Value&& other) noexcept;

  Value(std::nullptr_t) : Value() {}
  Value(bool value);
  template <std::integral T>
  Value(T value) : Value(Whole{int64_t(value)}) {}
  template <std::floating_point T>
  Value(T value) : Value(Fraction{double(value)}) {}
  Value(std::string value);
  Value(std::string_view value);
  Value(const char* value);
  Value(List value);
  Value(vorlix::Handle value);
  Value(std::shared_ptr<Callable> value);
  /// A map: Value::Object({{"id", 1}, {"name", "Ann"}}).
  static Value Object(std::initializer_list<Member> members = {});
  static Value Array(std::initializer_list<Value> items = {});

  Kind GetKind() const { return Kind(m_value.index()); }
  bool IsNull() const { return GetKind() == Kind::Null; }

  // Reading never fails: another kind gives the default. Numbers and texts read as each other.
  bool ToBool(bool otherwise = false) const;
  int64_t ToInteger(int64_t otherwise = 0) const;
  double ToNumber(double otherwise = 0) const;
  std::string ToText(std::string_view otherwise = "") const;

  /// The member of that name, or Null.
  const Value& operator[](std::string_view name) const&;
  /// The item at that place, or Null.
  const Value& At(size_t index) const&;
  size_t Size() const;
  const List& Items() const&;   // empty for other kinds
  const Map& Members() const&;  // empty for other kinds
  // Of a value that is about to end they are copies, so that a loop over `FromJson(text).Items()` is sound.
  Value operator[](std::string_view name) && { return std::as_const(*this)[name]; }
  Value At(size_t index) && { return std::as_const(*this).At(index); }
  List Items() && { return std::as_const(*this).Items(); }
  Map Members() && { return std::as_const(*this).Members(); }
  const vorlix::Handle* AsHandle() const { return std::get_if<vorlix::Handle>(&m_value); }
  std::shared_ptr<Callable> AsFunction() const;

  /// Sets a member and turns Null into a map.
  Value& Set(std::string_view name, Value value);
  /// Adds an item and turns Null into a list.
  Value& Add(Value value);
  void Remove(std::string_view name);

  bool operator==(const Value& other) const;

 private:
  struct Whole {
    int64_t value;
  };
  struct Fraction {
    double value;
  };
  explicit Value(Whole value);
  explicit Value(Fraction value);
  std::variant<std::monostate, bool, int64_t, double, std::string, List, Map, vorlix::Handle, std::shared_ptr<Callable>>
      m_value;
};

struct Value::Member {
  std::string name;
  Value value;
};

/// Raises std::runtime_error with the place of the fault. A byte-order mark is skipped, every member is checked.
Value FromJson(std::string_view text);
std::string ToJson(const Value& value);

}  // namespace vorlix
