// What is known of a class while the app runs; `Description` fills it in.
#pragma once
#include <algorithm>
#include <array>
#include <cstring>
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

/// Something that can be called by name. What it calls is kept as plain bytes, so that thousands of them cost little.
struct Operation {
  using Target = std::array<std::byte, 2 * sizeof(void*)>;  // a member or function pointer

  std::string_view name;
  size_t parameters = 0;
  bool isStatic = false;
  bool hasSeveralResults = false;
  Value (*run)(const Operation& self, void* object, Arguments arguments) = nullptr;
  Target target{};
  std::shared_ptr<void> held;  // what a function that isn't a plain one needs
  size_t shift = 0;            // from the object to the base class that has the operation

  Value Call(void* object, Arguments arguments) const {
    return run(*this, object ? static_cast<char*>(object) + shift : nullptr, arguments);
  }
  template <class F>
  void SetTarget(F function) {
    static_assert(sizeof(F) <= sizeof(Target) && std::is_trivially_copyable_v<F>);
    std::memcpy(target.data(), &function, sizeof function);
  }
  template <class F>
  F GetTarget() const {
    F function;
    std::memcpy(&function, target.data(), sizeof function);
    return function;
  }
};

struct ClassInfo {
  std::string name;
  std::type_index type = typeid(void);
  std::vector<Field> fields;
  std::vector<Operation> operations;  // of one name there may be several with other counts of parameters
  std::vector<const ClassInfo* (*)()> needs;
  std::vector<const ClassInfo*> bases;  // that its description took over
  Referable* (*makeLive)() = nullptr;  // for components
  std::shared_ptr<void> (*makeRecord)() = nullptr;
  std::shared_ptr<void> (*copyRecord)(const void* record) = nullptr;
  uint8_t hooks = 0;  // of components: those of the frame loop that the class has

  // For descriptions. A later field or operation of a name replaces the earlier one.
  void SetField(Field field);
  void SetOperation(Operation operation);
  void TakeOver(const ClassInfo& base, size_t shift);

  /// That class, or one that took over its description.
  bool Is(const ClassInfo& kind) const { return this == &kind || std::ranges::find(bases, &kind) != bases.end(); }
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
