// What values are read from and written to: JSON, MessagePack, a template's attributes and `Value` all look alike.
#pragma once
#include <string>
#include <string_view>

#include "engine/base/FunctionRef.h"
#include "engine/reflect/Value.h"

namespace vorlix {

/// One value in some source. Scalars read as each other: a number as a text, a text as a number.
class Reader {
 public:
  using Kind = Value::Kind;
  using IsKind = bool (*)(Referable*);

  virtual ~Reader() = default;
  virtual Kind GetKind() const = 0;
  virtual void ForEachItem(FunctionRef<void(Reader&)> use) = 0;
  virtual void ForEachMember(FunctionRef<void(std::string_view, Reader&)> use) = 0;
  /// The scene object or component that's meant, if it's of that kind.
  virtual Referable* GetLive(IsKind) { return nullptr; }
  virtual const Handle* GetHandle() { return nullptr; }
  virtual std::shared_ptr<Callable> GetFunction() { return nullptr; }

  bool ToBool();
  int64_t ToInteger();
  double ToNumber();
  std::string ToText();

 protected:
  virtual bool Bool() = 0;
  virtual int64_t Integer() = 0;
  virtual double Number() = 0;
  virtual std::string_view Text() = 0;  // valid until the next call
};

class Writer {
 public:
  virtual ~Writer() = default;
  virtual void Null() = 0;
  virtual void Bool(bool value) = 0;
  virtual void Integer(int64_t value) = 0;
  virtual void Single(float value) = 0;
  virtual void Number(double value) = 0;
  virtual void Text(std::string_view value) = 0;
  virtual void BeginList(size_t count) = 0;
  virtual void EndList() = 0;
  virtual void BeginMap(size_t count) = 0;
  virtual void Name(std::string_view name) = 0;
  virtual void EndMap() = 0;
  virtual void Live(const Handle&) { Null(); }
  virtual void Function(std::shared_ptr<Callable>) { Null(); }

  /// Plain records write enumerations as numbers, and members without a value as null; others leave them out.
  bool isPlain = false;
};

}  // namespace vorlix
