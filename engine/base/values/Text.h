// Texts are UTF-8; lengths and indexes that a rider or a record can see count 16-bit units.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace vorlix {

/// Whether it's text at all.
bool IsUtf8(std::string_view text);
int LengthUtf16(std::string_view text);
/// A part by 16-bit units, cut at whole characters.
std::string SubstringUtf16(std::string_view text, int start, int length = -1);
std::u16string ToUtf16(std::string_view text);
std::string FromUtf16(std::u16string_view text);
/// Characters as code points; a broken byte becomes U+FFFD.
std::u32string ToUtf32(std::string_view text);
std::string FromUtf32(std::u32string_view text);

std::vector<std::string> Split(std::string_view text, std::string_view separator);
std::string Join(const std::vector<std::string>& parts, std::string_view separator);
std::string Replace(std::string text, std::string_view from, std::string_view to);
/// "3 [lap/laps]": of each pair the first word with a 1, otherwise the second.
std::string Inflect(std::string text, int64_t count);
std::string_view Trim(std::string_view text);
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
/// The places "{0}", "{1}" … filled with the given texts.
std::string Fill(std::string_view pattern, const std::vector<std::string>& values);
/// The order of names in lists, the same in every language setting.
int CompareNames(std::string_view a, std::string_view b);
std::string EscapeHtml(std::string_view text);
/// Percent escapes for one part of an address.
std::string EscapeUrl(std::string_view text);
/// The other way. What is no whole escape stays as it is.
std::string UnescapeUrl(std::string_view text);

}  // namespace vorlix
