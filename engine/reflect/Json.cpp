#include "engine/reflect/Json.h"

#include <fmt/format.h>
#include <simdjson.h>

#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

namespace dom = simdjson::dom;

class JsonReader final : public Reader {
 public:
  explicit JsonReader(dom::element element) : m_element(element) {}
  Kind GetKind() const override {
    switch (m_element.type()) {
      case dom::element_type::BOOL:
        return Kind::Bool;
      case dom::element_type::INT64:
        return Kind::Integer;
      case dom::element_type::UINT64:
      case dom::element_type::DOUBLE:
        return Kind::Number;
      case dom::element_type::STRING:
        return Kind::Text;
      case dom::element_type::ARRAY:
        return Kind::List;
      case dom::element_type::OBJECT:
        return Kind::Map;
      default:
        return Kind::Null;
    }
  }
  void ForEachItem(FunctionRef<void(Reader&)> use) override {
    if (!m_element.is_array()) return;
    dom::array items = m_element.get_array().value_unsafe();
    for (dom::element item : items) {
      JsonReader reader(item);
      use(reader);
    }
  }
  void ForEachMember(FunctionRef<void(std::string_view, Reader&)> use) override {
    if (!m_element.is_object()) return;
    dom::object members = m_element.get_object().value_unsafe();
    for (auto member : members) {
      JsonReader reader(member.value);
      use(member.key, reader);
    }
  }

 protected:
  bool Bool() override { return m_element.get_bool().value_unsafe(); }
  int64_t Integer() override { return m_element.get_int64().value_unsafe(); }
  double Number() override { return m_element.get_double().value_unsafe(); }
  std::string_view Text() override { return m_element.get_string().value_unsafe(); }

 private:
  dom::element m_element;
};

class JsonWriter final : public Writer {
 public:
  std::string out;
  bool isAscii = false;

  void Null() override { Put("null"); }
  void Bool(bool value) override { Put(value ? "true" : "false"); }
  void Integer(int64_t value) override { Put(fmt::format_int(value).str()); }
  // A float is written as the shortest text that reads back as that float. No value is better than a broken number.
  void Single(float value) override { std::isfinite(value) ? Put(Fraction(Shortest(value))) : Null(); }
  void Number(double value) override { std::isfinite(value) ? Put(Fraction(Shortest(value))) : Null(); }
  void Text(std::string_view value) override {
    Comma();
    Quote(value);
  }
  void BeginList(size_t) override { Open('['); }
  void EndList() override { End(']'); }
  void BeginMap(size_t) override { Open('{'); }
  void Name(std::string_view name) override {
    Text(name);
    out += ':';
    m_needsComma = false;
  }
  void EndMap() override { End('}'); }

 private:
  static std::string Fraction(std::string text) {
    return text.find_first_of(".eE") == std::string::npos ? text + ".0" : text;
  }
  void Comma() {
    if (m_needsComma) out += ',';
    m_needsComma = true;
  }
  void Put(std::string_view text) {
    Comma();
    out += text;
  }
  void Open(char bracket) {
    Comma();
    out += bracket;
    m_needsComma = false;
  }
  void End(char bracket) {
    out += bracket;
    m_needsComma = true;
  }
  void Quote(std::string_view text) {
    out += '"';
    if (isAscii)
      for (char16_t unit : ToUtf16(text))
        unit < 0x80 ? Escape(char(unit)) : void(out += fmt::format("\\u{:04x}", unsigned(unit)));
    else  // one broken byte would make all of it unreadable
      IsUtf8(text) ? QuoteBytes(text) : QuoteBytes(FromUtf32(ToUtf32(text)));
    out += '"';
  }
  /// Nearly all characters stand for themselves, so they're taken in one go up to the next that doesn't.
  void QuoteBytes(std::string_view text) {
    size_t done = 0;
    for (size_t i = 0; i < text.size(); ++i) {
      if (uint8_t(text[i]) >= 0x20 && text[i] != '"' && text[i] != '\\') continue;
      out += text.substr(done, i - done);
      Escape(text[i]);
      done = i + 1;
    }
    out += text.substr(done);
  }
  void Escape(char c) {
    switch (c) {
      case '"':
        out += "\\\"";
        break;
      case '\\':
        out += "\\\\";
        break;
      case '\n':
        out += "\\n";
        break;
      case '\r':
        out += "\\r";
        break;
      case '\t':
        out += "\\t";
        break;
      case '\b':
        out += "\\b";
        break;
      case '\f':
        out += "\\f";
        break;
      default:
        if (uint8_t(c) < 0x20)
          out += fmt::format("\\u{:04x}", int(c));
        else
          out += c;
    }
  }
  bool m_needsComma = false;
};

}  // namespace

std::string ToJson(const Type& type, const void* value, JsonStyle style) {
  JsonWriter writer;
  writer.isPlain = style == JsonStyle::Plain;
  writer.isAscii = style == JsonStyle::Ascii;
  type.write(writer, value);
  return std::move(writer.out);
}

void FromJson(std::string_view text, const Type& type, void* value) {
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
  thread_local dom::parser parser;
  dom::element root;
  if (auto error = parser.parse(text.data(), text.size()).get(root))
    throw std::runtime_error(std::string("no JSON: ") + simdjson::error_message(error));
  JsonReader reader(root);
  type.read(reader, value);
}

}  // namespace vorlix
