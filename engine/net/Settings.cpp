#include "engine/net/Settings.h"

#include "engine/base/Files.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/reflect/Value.h"

namespace vorlix::Settings {
namespace {

std::map<std::string, Value, std::less<>> values;
fs::path file;

/// The whole file each time: it's small, and so there is always a whole one.
void Save() {
  if (file.empty()) return;
  Value all = Value::Object();
  for (auto& [key, value] : values) all.Set(key, value);
  Guard("saving the settings", [&] { WriteFile(file, ToJson(all)); });
  FlushSoon(file);
}

void Set(std::string_view key, Value value) {
  auto [place, isNew] = values.try_emplace(std::string(key));
  if (!isNew && place->second == value) return;
  place->second = std::move(value);
  Save();
}

/// Another kind of value than the one asked for counts as none.
const Value* Find(std::string_view key, std::initializer_list<Value::Kind> kinds) {
  auto place = values.find(key);
  if (place == values.end()) return nullptr;
  return std::ranges::count(kinds, place->second.GetKind()) > 0 ? &place->second : nullptr;
}

}  // namespace

void Open(const fs::path& path) {
  values.clear();
  file = path;
  auto content = file.empty() ? std::nullopt : ReadFile(file);
  if (!content) return;
  try {
    for (auto& [key, value] : FromJson(*content).Members()) values[key] = value;
  } catch (const std::exception& error) {
    Log::Warning("The settings in {} are damaged ({}); they stay beside it as .damaged", file.string(), error.what());
    std::error_code ignored;
    fs::rename(file, file.string() + ".damaged", ignored);
  }
}

std::string GetText(std::string_view key, std::string_view otherwise) {
  auto* value = Find(key, {Value::Kind::Text});
  return value ? value->ToText() : std::string(otherwise);
}

int GetInt(std::string_view key, int otherwise) {
  auto* value = Find(key, {Value::Kind::Integer});
  return value ? int(value->ToInteger()) : otherwise;
}

float GetFloat(std::string_view key, float otherwise) {
  auto* value = Find(key, {Value::Kind::Number, Value::Kind::Integer});
  return value ? float(value->ToNumber()) : otherwise;
}

void SetText(std::string_view key, std::string_view value) { Set(key, Value(value)); }
void SetInt(std::string_view key, int value) { Set(key, value); }
void SetFloat(std::string_view key, float value) { Set(key, value); }

bool Has(std::string_view key) { return values.contains(key); }

void Delete(std::string_view key) {
  auto place = values.find(key);
  if (place == values.end()) return;
  values.erase(place);
  Save();
}

void DeleteAll() {
  if (values.empty()) return;
  values.clear();
  Save();
}

}  // namespace vorlix::Settings
