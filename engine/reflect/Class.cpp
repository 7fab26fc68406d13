#include "engine/reflect/Class.h"

#include <map>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/reflect/Description.h"

namespace vorlix {
namespace {

struct Registry {
  std::map<std::string, const ClassInfo& (*)(), std::less<>> byName;
  std::unordered_map<std::type_index, const ClassInfo& (*)()> byType;
};
Registry& GetRegistry() {
  static Registry registry;
  return registry;
}

}  // namespace

void ClassInfo::Register(std::string_view name, std::type_index type, const ClassInfo& (*get)()) {
  auto& registry = GetRegistry();
  if (!registry.byName.emplace(name, get).second) Log::Error("two classes are called {}", name);
  registry.byType.emplace(type, get);
}

const ClassInfo* ClassInfo::Find(std::string_view name) {
  auto& classes = GetRegistry().byName;
  auto found = classes.find(name);
  return found == classes.end() ? nullptr : &found->second();
}

const ClassInfo* ClassInfo::Find(std::type_index type) {
  auto& classes = GetRegistry().byType;
  auto found = classes.find(type);
  return found == classes.end() ? nullptr : &found->second();
}

std::vector<const ClassInfo*> ClassInfo::All() {
  std::vector<const ClassInfo*> all;
  for (auto& [name, get] : GetRegistry().byName) all.push_back(&get());
  return all;
}

void ClassInfo::SetField(Field field) {
  std::erase_if(fields, [&](auto& old) { return old.name == field.name; });
  fields.push_back(field);
}

void ClassInfo::SetOperation(Operation operation) {
  std::erase_if(operations,
                [&](auto& old) { return old.name == operation.name && old.parameters == operation.parameters; });
  operations.push_back(std::move(operation));
}

void ClassInfo::TakeOver(const ClassInfo& base, size_t shift) {
  for (auto field : base.fields) fields.push_back((field.offset += shift, field));
  for (auto operation : base.operations) operations.push_back((operation.shift += shift, std::move(operation)));
  needs.insert(needs.end(), base.needs.begin(), base.needs.end());
  bases.push_back(&base);
  bases.insert(bases.end(), base.bases.begin(), base.bases.end());
}

const Field* ClassInfo::FindField(std::string_view fieldName) const {
  for (auto& field : fields)
    if (field.name == fieldName) return &field;
  return nullptr;
}

const Operation* ClassInfo::FindOperation(std::string_view operationName, size_t parameters) const {
  for (auto& operation : operations)
    if (operation.parameters == parameters && operation.name == operationName) return &operation;
  return nullptr;
}

Value ClassInfo::Call(void* object, std::string_view operationName, Arguments arguments) const {
  if (auto* operation = FindOperation(operationName, arguments.size())) {
    if (!object && !operation->isStatic)
      throw std::runtime_error(name + "." + std::string(operationName) + " needs an object");
    return operation->Call(object, arguments);
  }
  std::string counts;
  for (auto& operation : operations)
    if (operation.name == operationName)
      counts += (counts.empty() ? "" : " or ") + std::to_string(operation.parameters);
  if (counts.empty()) throw std::runtime_error(name + " has no operation " + std::string(operationName));
  throw std::runtime_error(name + "." + std::string(operationName) + " takes " + counts + " arguments, not " +
                           std::to_string(arguments.size()));
}

std::string NameOfMember(std::string_view source) {
  source = source.substr(source.find("Member = ") + 9);
  source = source.substr(0, source.find_first_of(";]"));
  return std::string(source.substr(source.rfind(':') + 1));
}

std::string LastNameIn(std::string_view source) {
  source = source.substr(source.find("T = ") + 4);
  source = source.substr(0, source.find_first_of(";]"));
  return std::string(source.substr(source.rfind(':') + 1));
}

const ClassInfo* MakeClass(const ClassInfo& known, void (*describe)(ClassInfo&)) {
  auto* made = new ClassInfo(known);  // lives as long as the program
  if (describe) describe(*made);
  return made;
}

std::vector<EnumName> WithNames(std::span<const EnumName> all) {
  std::vector<EnumName> named;
  for (auto& one : all)
    if (!one.name.empty()) named.push_back(one);
  return named;
}

std::string NameIn(const std::vector<EnumName>& names, int64_t value) {
  for (auto& one : names)
    if (one.value == value) return std::string(one.name);
  std::string flags;
  int64_t left = value;
  for (auto& one : names)
    if (one.value > 0 && (left & one.value) == one.value) {
      flags += (flags.empty() ? "" : ", ") + std::string(one.name);
      left &= ~one.value;
    }
  return left == 0 && !flags.empty() ? flags : std::to_string(value);
}

int64_t ValueIn(const std::vector<EnumName>& names, std::string_view name) {
  int64_t value = 0;
  while (!name.empty()) {
    size_t comma = std::min(name.find(", "), name.size());
    std::string_view part = name.substr(0, comma);
    for (auto& one : names)
      if (one.name == part) value |= one.value;
    if (value == 0 && !part.empty() && (isdigit(part[0]) || part[0] == '-'))
      value = std::strtoll(std::string(part).c_str(), nullptr, 10);
    name.remove_prefix(std::min(comma + 2, name.size()));
  }
  return value;
}

}  // namespace vorlix
