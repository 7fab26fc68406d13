// A library of scripts on its way from the packer to the app: one joined text, and a symbol file that says where its
// lines came from and who packed it.
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/values/Bytes.h"
#include "engine/script/Interpreter.h"

namespace vorlix {

/// The symbol file of a library, signed together with its name and text. Names are "LogicLogin".
std::string SealLibrary(std::string_view name, std::string_view text, const LineMap& lines, ByteView privateKey);
/// The lines, or none when name, text and symbols don't belong together or nobody with that key sealed them.
std::optional<LineMap> OpenSeal(std::string_view name, std::string_view text, std::string_view symbols,
                                ByteView publicKey);

}  // namespace vorlix
