#include "engine/script/Library.h"

#include "engine/base/Log.h"
#include "engine/base/values/Digest.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Value.h"

namespace vorlix {

// The name too: a library that was signed for one place could do harm in another.
static std::string Sealed(std::string_view name, std::string_view text, const Value& lines) {
  return ToLower(name) + "\n" + ToJson(lines) + "\n" + std::string(text);
}

std::string SealLibrary(std::string_view name, std::string_view text, const LineMap& lines, ByteView privateKey) {
  Value files = Value::Object();
  for (auto& [line, file] : lines) files.Set(std::to_string(line), file);
  Value symbols;
  symbols.Set("signature", ToBase64(Sign(AsBytes(Sealed(name, text, files)), privateKey)));
  symbols.Set("files", std::move(files));
  return ToJson(symbols);
}

std::optional<LineMap> OpenSeal(std::string_view name, std::string_view text, std::string_view symbols,
                                ByteView publicKey) try {
  Value seal = FromJson(symbols);
  Bytes signature;
  FromBase64(seal["signature"].ToText(), signature);
  if (!IsSignedBy(AsBytes(Sealed(name, text, seal["files"])), signature, publicKey)) return {};
  LineMap lines;
  for (auto& file : seal["files"].Members()) lines[int(Value(file.name).ToInteger())] = file.value.ToText();
  return lines;
} catch (const std::exception& error) {
  Log::Warning("a library's symbols can't be read: {}", error.what());
  return {};
}

}  // namespace vorlix
