#include "engine/reflect/Value.h"

#include "engine/base/values/Numbers.h"
#include "engine/reflect/Json.h"

namespace vorlix {
namespace {
const Value nothing;
}

Value::Value() = default;
Value::Value(const Value&) = default;
Value::Value(Value&&) noexcept = default;
Value::~Value() = default;
Value& Value::operator=(const Value&) = default;
Value& Value::operator=(Value&&) noexcept = default;
Value::Value(bool value) : m_value(value) {}
Value::Value(Whole value) : m_value(value.value) {}
Value::Value(Fraction value) : m_value(value.value) {}
Value::Value(std::string value) : m_value(std::move(value)) {}
Value::Value(std::string_view value) : m_value(std::string(value)) {}
Value::Value(const char* value) : m_value(std::string(value)) {}
Value::Value(List value) : m_value(std::move(value)) {}
Value::Value(vorlix::Handle value) : m_value(std::move(value)) {}
Value::Value(std::shared_ptr<Callable> value) : m_value(std::move(value)) {}

Value Value::Object(std::initializer_list<Member> members) {
  Value value;
  value.m_value = Map(members);
  return value;
}

Value Value::Array(std::initializer_list<Value> items) { return List(items); }

bool Value::ToBool(bool otherwise) const {
  switch (GetKind()) {
    case Kind::Bool:
      return std::get<bool>(m_value);
    case Kind::Integer:
      return std::get<int64_t>(m_value) != 0;
    case Kind::Number:
      return std::get<double>(m_value) != 0;
    case Kind::Text: {
      auto& text = std::get<std::string>(m_value);
      return text == "true" || text == "True" || text == "1" ||
             (text != "false" && text != "False" && text != "0" && otherwise);
    }
    default:
      return otherwise;
  }
}

int64_t Value::ToInteger(int64_t otherwise) const {
  switch (GetKind()) {
    case Kind::Bool:
      return std::get<bool>(m_value);
    case Kind::Integer:
      return std::get<int64_t>(m_value);
    case Kind::Number: {
      double number = std::get<double>(m_value);
      return std::abs(number) < 9.2e18 ? int64_t(number) : otherwise;
    }
    case Kind::Text:
      if (auto integer = ParseInteger(std::get<std::string>(m_value))) return *integer;
      if (auto number = ParseNumber(std::get<std::string>(m_value))) return Value(*number).ToInteger(otherwise);
      return otherwise;
    default:
      return otherwise;
  }
}

double Value::ToNumber(double otherwise) const {
  switch (GetKind()) {
    case Kind::Bool:
      return std::get<bool>(m_value);
    case Kind::Integer:
      return double(std::get<int64_t>(m_value));
    case Kind::Number:
      return std::get<double>(m_value);
    case Kind::Text:
      return ParseNumber(std::get<std::string>(m_value)).value_or(otherwise);
    default:
      return otherwise;
  }
}

std::string Value::ToText(std::string_view otherwise) const {
  switch (GetKind()) {
    case Kind::Bool:
      return std::get<bool>(m_value) ? "true" : "false";
    case Kind::Integer:
      return std::to_string(std::get<int64_t>(m_value));
    case Kind::Number:
      return Shortest(std::get<double>(m_value));
    case Kind::Text:
      return std::get<std::string>(m_value);
    default:
      return std::string(otherwise);
  }
}

const Value& Value::operator[](std::string_view name) const& {
  for (auto& member : Members())
    if (member.name == name) return member.value;
  return nothing;
}

const Value& Value::At(size_t index) const& { return index < Items().size() ? Items()[index] : nothing; }
size_t Value::Size() const { return GetKind() == Kind::Map ? Members().size() : Items().size(); }

const Value::List& Value::Items() const& {
  static const List none;
  auto* list = std::get_if<List>(&m_value);
  return list ? *list : none;
}

const Value::Map& Value::Members() const& {
  static const Map none;
  auto* map = std::get_if<Map>(&m_value);
  return map ? *map : none;
}

std::shared_ptr<Callable> Value::AsFunction() const {
  auto* function = std::get_if<std::shared_ptr<Callable>>(&m_value);
  return function ? *function : nullptr;
}

Value& Value::Set(std::string_view name, Value value) {
  if (IsNull()) m_value = Map();
  auto& map = std::get<Map>(m_value);
  for (auto& member : map)
    if (member.name == name) return member.value = std::move(value), *this;
  map.push_back({std::string(name), std::move(value)});
  return *this;
}

Value& Value::Add(Value value) {
  if (IsNull()) m_value = List();
  std::get<List>(m_value).push_back(std::move(value));
  return *this;
}

void Value::Remove(std::string_view name) {
  if (auto* map = std::get_if<Map>(&m_value)) std::erase_if(*map, [&](auto& member) { return member.name == name; });
}

bool Value::operator==(const Value& other) const {
  if (GetKind() != other.GetKind()) return false;
  switch (GetKind()) {
    case Kind::Handle:
      return AsHandle()->live == other.AsHandle()->live && AsHandle()->record == other.AsHandle()->record;
    case Kind::Map: {
      auto &a = Members(), &b = other.Members();
      return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                        [](auto& x, auto& y) { return x.name == y.name && x.value == y.value; });
    }
    case Kind::List:
      return Items() == other.Items();
    case Kind::Function:
      return AsFunction() == other.AsFunction();
    case Kind::Text:
      return std::get<std::string>(m_value) == std::get<std::string>(other.m_value);
    case Kind::Number:
      return ToNumber() == other.ToNumber();
    default:
      return ToInteger() == other.ToInteger();
  }
}

Value FromJson(std::string_view text) { return FromJson<Value>(text); }
std::string ToJson(const Value& value) { return ToJson<Value>(value); }

}  // namespace vorlix
