// What is known of a class while the app runs; `Description` fills it in.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/base/Action.h"
#include "engine/reflect/Stream.h"

namespace vorlix {

/// How values of one C++ type are read, written and copied.
struct Type {
  void (*read)(Reader& from, void* value);
  void (*write)(Writer& to, const void* value);
  bool (*isNull)(const void* value);
  void (*copy)(void* to, const void* from, const Twin& twin);
  Value (*toValue)(const void* value);  // as scripts get it
};

struct ClassInfo;

struct Field {
  std::string_view name;
  const Type* type;
  size_t offset;
  const ClassInfo& (*record)() = nullptr;  // when the value is a record itself

  void* In(void* object) const { return static_cast<char*>(object) + offset; }
  const void* In(const void* object) const { return static_cast<const char*>(object) + offset; }
};

using Arguments = std::span<const Value>;

struct Operation {
  std::string_view name;
  size_t parameters;
  bool isStatic;
  bool hasSeveralResults;
  std::function<Value(void* object, Arguments)> call;
};

struct ClassInfo {
  std::string name;
  std::type_index type = typeid(void);
  std::vector<Field> fields;
  std::vector<Operation> operations;  // of one name there may be several with other counts of parameters
  std::vector<const ClassInfo* (*)()> needs;
  Referable* (*makeLive)() = nullptr;  // for components
  std::shared_ptr<void> (*makeRecord)() = nullptr;
  mutable uint8_t idleHooks = 0;  // found out by the scene: hooks that the class doesn't use

  const Field* FindField(std::string_view fieldName) const;
  const Operation* FindOperation(std::string_view operationName, size_t parameters) const;

  /// Raises std::runtime_error for an unknown operation, naming what there is.
  Value Call(void* object, std::string_view operationName, Arguments arguments) const;

  /// A class by name, once `Registered` has named it; null for an unknown one.
  static const ClassInfo* Find(std::string_view name);
  static const ClassInfo* Find(std::type_index type);
  static std::vector<const ClassInfo*> All();
  static void Register(std::string_view name, std::type_index type, const ClassInfo& (*get)());
};

/// The most derived object behind a reference, as fields and operations want it.
inline void* Whole(Referable* object) { return dynamic_cast<void*>(object); }

/// Set by the scene: from an object or component to the one of that kind beside it.
inline Referable* (*FindBeside)(Referable* from, Reader::IsKind isKind) = nullptr;

}  // namespace vorlix
