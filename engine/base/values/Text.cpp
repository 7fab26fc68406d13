#include "engine/base/values/Text.h"

#include <unicode/coll.h>
#include <unicode/unistr.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

#include <charconv>
#include <memory>

namespace vorlix {
namespace {

/// Calls `use(codePoint, bytesBefore)` for each character; broken bytes become U+FFFD.
template <class Use>
void ForEachCharacter(std::string_view text, Use use) {
  auto* bytes = reinterpret_cast<const uint8_t*>(text.data());
  int32_t length = int32_t(text.size());
  for (int32_t at = 0; at < length;) {
    int32_t begin = at;
    UChar32 c;
    U8_NEXT(bytes, at, length, c);
    use(c < 0 ? char32_t(0xFFFD) : char32_t(c), size_t(begin));
  }
}

void Append(std::string& text, char32_t c) {
  uint8_t bytes[4];
  int32_t length = 0;
  UBool failed = false;
  U8_APPEND(bytes, length, 4, UChar32(c), failed);
  if (failed) return Append(text, 0xFFFD);
  text.append(reinterpret_cast<char*>(bytes), size_t(length));
}

std::string FromIcu(const icu::UnicodeString& text) {
  std::string result;
  text.toUTF8String(result);
  return result;
}
icu::UnicodeString ToIcu(std::string_view text) {
  return icu::UnicodeString::fromUTF8({text.data(), int32_t(text.size())});
}

}  // namespace

bool IsUtf8(std::string_view text) {
  uint8_t all = 0;
  for (char byte : text) all |= uint8_t(byte);
  if (all < 0x80) return true;
  auto* bytes = reinterpret_cast<const uint8_t*>(text.data());
  const auto length = int32_t(text.size());
  for (int32_t at = 0; at < length;) {
    UChar32 c;
    U8_NEXT(bytes, at, length, c);
    if (c < 0) return false;
  }
  return true;
}

int LengthUtf16(std::string_view text) {
  int length = 0;
  ForEachCharacter(text, [&](char32_t c, size_t) { length += c > 0xFFFF ? 2 : 1; });
  return length;
}

std::string SubstringUtf16(std::string_view text, int start, int length) {
  size_t begin = text.size(), end = text.size();
  int units = 0;
  int64_t last = length < 0 ? INT64_MAX : int64_t(start) + length;
  ForEachCharacter(text, [&](char32_t c, size_t at) {
    if (units >= start && begin == text.size()) begin = at;
    int next = units + (c > 0xFFFF ? 2 : 1);
    if (next > last && end == text.size()) end = at;
    units = next;
  });
  return begin < end ? std::string(text.substr(begin, end - begin)) : std::string();
}

std::u16string ToUtf16(std::string_view text) {
  std::u16string result;
  ForEachCharacter(text, [&](char32_t c, size_t) {
    if (c > 0xFFFF)
      result += char16_t(U16_LEAD(c)), result += char16_t(U16_TRAIL(c));
    else
      result += char16_t(c);
  });
  return result;
}

std::string FromUtf16(std::u16string_view text) {
  std::string result;
  for (size_t i = 0; i < text.size(); ++i) {
    bool isPair = U16_IS_LEAD(text[i]) && i + 1 < text.size() && U16_IS_TRAIL(text[i + 1]);
    Append(result, isPair ? char32_t(U16_GET_SUPPLEMENTARY(text[i], text[i + 1])) : char32_t(text[i]));
    i += isPair;
  }
  return result;
}

std::u32string ToUtf32(std::string_view text) {
  std::u32string result;
  ForEachCharacter(text, [&](char32_t c, size_t) { result += c; });
  return result;
}

std::string FromUtf32(std::u32string_view text) {
  std::string result;
  for (char32_t c : text) Append(result, c);
  return result;
}

std::vector<std::string> Split(std::string_view text, std::string_view separator) {
  if (separator.empty()) return {std::string(text)};
  std::vector<std::string> parts;
  for (size_t at = 0;;) {
    size_t next = text.find(separator, at);
    parts.emplace_back(text.substr(at, next - at));
    if (next == text.npos) return parts;
    at = next + separator.size();
  }
}

std::string Join(const std::vector<std::string>& parts, std::string_view separator) {
  std::string text;
  for (size_t i = 0; i < parts.size(); ++i) text.append(i ? separator : "").append(parts[i]);
  return text;
}

std::string Replace(std::string text, std::string_view from, std::string_view to) {
  for (size_t at = text.find(from); at != text.npos && !from.empty(); at = text.find(from, at + to.size()))
    text.replace(at, from.size(), to);
  return text;
}

std::string Inflect(std::string text, int64_t count) {
  for (size_t start = 0; (start = text.find('[', start)) != text.npos;) {
    const size_t end = text.find(']', start), middle = text.find('/', start);
    if (end == text.npos || middle > end) return text;
    text = text.substr(0, start) +
           (count == 1 ? text.substr(start + 1, middle - start - 1) : text.substr(middle + 1, end - middle - 1)) +
           text.substr(end + 1);
  }
  return text;
}

std::string_view Trim(std::string_view text) {
  size_t first = text.find_first_not_of(" \t\r\n");
  return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
}

std::string ToLower(std::string_view text) { return FromIcu(ToIcu(text).toLower(icu::Locale::getRoot())); }
std::string ToUpper(std::string_view text) { return FromIcu(ToIcu(text).toUpper(icu::Locale::getRoot())); }

std::string Fill(std::string_view pattern, const std::vector<std::string>& values) {
  std::string text;
  for (size_t i = 0; i < pattern.size(); ++i) {
    size_t number = 0, end = i + 1;
    while (end < pattern.size() && isdigit(uint8_t(pattern[end])) && end < i + 4)
      number = number * 10 + size_t(pattern[end++] - '0');
    bool isPlace =
        pattern[i] == '{' && end > i + 1 && end < pattern.size() && pattern[end] == '}' && number < values.size();
    if (isPlace)
      text += values[number], i = end;
    else
      text += pattern[i];
  }
  return text;
}

int CompareNames(std::string_view a, std::string_view b) {
  static std::unique_ptr<icu::Collator> collator = [] {
    UErrorCode status = U_ZERO_ERROR;
    return std::unique_ptr<icu::Collator>(icu::Collator::createInstance(icu::Locale::getRoot(), status));
  }();
  if (!collator) return a.compare(b);
  UErrorCode status = U_ZERO_ERROR;
  return collator->compareUTF8({a.data(), int32_t(a.size())}, {b.data(), int32_t(b.size())}, status);
}

std::string EscapeHtml(std::string_view text) {
  std::string result;
  for (char c : text) {
    switch (c) {
      case '&':
        result += "&amp;";
        break;
      case '<':
        result += "&lt;";
        break;
      case '>':
        result += "&gt;";
        break;
      case '"':
        result += "&quot;";
        break;
      case '\'':
        result += "&#39;";
        break;
      default:
        result += c;
    }
  }
  return result;
}

std::string EscapeUrl(std::string_view text) {
  std::string result;
  for (char c : text) {
    if (isalnum(uint8_t(c)) || std::string_view("-_.~").find(c) != std::string_view::npos) {
      result += c;
    } else {
      result += '%';
      for (int half : {uint8_t(c) >> 4, uint8_t(c) & 15}) result += "0123456789ABCDEF"[half];
    }
  }
  return result;
}

std::string UnescapeUrl(std::string_view text) {
  std::string result;
  for (size_t i = 0; i < text.size(); ++i) {
    uint8_t byte = 0;
    const bool isWhole = text[i] == '%' && i + 2 < text.size();
    if (isWhole && std::from_chars(&text[i + 1], &text[i + 1] + 2, byte, 16).ptr == &text[i + 1] + 2)
      result += char(byte), i += 2;
    else
      result += text[i];
  }
  return result;
}

}  // namespace vorlix
