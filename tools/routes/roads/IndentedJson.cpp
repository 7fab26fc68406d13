/*
 * Writes maps and lists over several lines by calling itself for each item one level deeper;
 * scalars and empty ones go to ToJson as they are.
 */
#include "tools/routes/roads/IndentedJson.h"

namespace vorlix {

std::string ToIndentedJson(const Value& value, size_t depth) {
  const bool isMap = value.GetKind() == Value::Kind::Map;
  if ((!isMap && value.GetKind() != Value::Kind::List) || value.Size() == 0) return ToJson(value);
  std::string text;
  const auto add = [&](const std::string& name, const Value& item) {
    text += (text.empty() ? "\n" : ",\n") + std::string(2 * depth + 2, ' ') + name + ToIndentedJson(item, depth + 1);
  };
  for (auto& [name, item] : value.Members()) add(ToJson(Value(name)) + ": ", item);
  for (auto& item : value.Items()) add("", item);
  // Two blanks fewer than the items, so the closing bracket lines up with the line that opened it.
  text += "\n" + std::string(2 * depth, ' ');
  return isMap ? "{" + text + "}" : "[" + text + "]";
}

}  // namespace vorlix
