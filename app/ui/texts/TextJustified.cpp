#include "app/ui/texts/TextJustified.h"

#include <unicode/uchar.h>

#include "app/core/language/LanguageManager.h"
#include "app/ui/texts/TextFit.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

constexpr std::string_view FirmBlank = "\u00a0";

/// The text of each line of a layout, with the blank or line feed at its end.
std::vector<std::string> LinesOf(const TextLayout& layout, const std::string& text) {
  std::vector<std::string> lines;
  auto& all = layout.Lines();
  for (size_t i = 0; i < all.size(); ++i)
    lines.push_back(SubstringUtf16(text, all[i].Start, i + 1 < all.size() ? all[i + 1].Start - all[i].Start : -1));
  return lines;
}

}  // namespace

std::string TextJustified::GetLang() { return LanguageManager::Instance().GetNowLangKey(); }

std::string TextJustified::TryConvertToNoBreakingSpace(const std::string& text) {
  return LanguageManager::Instance().IsCJ() ? Replace(text, " ", FirmBlank) : Replace(text, FirmBlank, " ");
}

std::string TextJustified::GetText() const {
  const std::string lang = GetLang();
  TextStyle style = GetStyle();
  style.Tint = {};
  const float width = GetRectangle().GetWidth();
  if (m_source == m_text && m_style == style && m_width == width && m_lang == lang) return m_JustifiedText;
  m_source = m_text, m_style = style, m_width = width, m_lang = lang;
  StartJustification();
  return m_JustifiedText;
}

void TextJustified::StartJustification() const {
  m_JustifiedText = TryConvertToNoBreakingSpace(m_text);
  if (LanguageManager::Instance().IsCJ())
    m_JustifiedText = ClearUpPunctuationMode(m_JustifiedText);
  else if (m_Justified)
    m_JustifiedText = Justify(m_JustifiedText);
}

std::string TextJustified::Justify(const std::string& text) const {
  auto lines = LinesOf(LayOut(text), text);
  for (size_t i = 0; i + 1 < lines.size(); ++i)
    if (!lines[i].ends_with('\n')) lines[i] = FillLine(lines[i]);
  return Join(lines, "");
}

std::string TextJustified::GenerateSentenceWithExtraSpaces(const std::vector<std::string>& words, int count,
                                                           int extras) {
  const int gaps = int(words.size()) - 1;
  const float step = extras > 1 ? float(gaps) / float(extras) : 1e9f;
  float next = extras == 1 ? 1 : step;
  std::string sentence;
  for (int i = 0; i <= gaps; ++i) {
    sentence += words[size_t(i)];
    if (i == gaps) break;
    sentence.append(size_t(count), ' ');
    if (extras > 0 && i + 1 == int(std::nearbyint(next))) sentence += ' ', next += step;
  }
  return sentence;
}

std::string TextJustified::FillLine(const std::string& line) const {
  auto words = Split(line, " ");
  std::erase(words, "");
  if (words.size() < 2) return line;
  auto fits = [&](const std::string& sentence) {  // with a blank behind it, that counts
    return GetPreferredWidth(sentence + std::string(FirmBlank)) <= m_width;
  };
  if (!fits(GenerateSentenceWithSpace(words, 1))) return line;
  int blanks = 1, extras = 0;
  while (fits(GenerateSentenceWithSpace(words, blanks + 1))) ++blanks;
  while (extras + 1 < int(words.size()) && fits(GenerateSentenceWithExtraSpaces(words, blanks, extras + 1))) ++extras;
  return GenerateSentenceWithExtraSpaces(words, blanks, extras) + " ";
}

std::string TextJustified::ClearUpPunctuationMode(std::string text) const {
  auto isBad = [](char16_t c) { return c == u'\u00a0' || c == u'(' || c == u')'; };
  auto isPassed = [](char16_t c) { return c == u'\u00a0' || u_ispunct(c); };
  std::u16string all = ToUtf16(text);
  for (size_t round = 0, limit = all.size(); round < limit; ++round) {
    const TextLayout layout = LayOut(FromUtf16(all));
    auto& lines = layout.Lines();
    bool isChanged = false;
    for (size_t i = 1; i < lines.size() && !isChanged; ++i) {
      const int start = lines[i].Start;
      if (start >= int(all.size()) || !isBad(all[size_t(start)])) continue;
      int at = start - 1;
      while (at > 0 && isPassed(all[size_t(at)])) --at;
      if (at <= 0 || all[size_t(at)] == '\n' || all[size_t(at - 1)] == '\n') continue;
      all.insert(size_t(at), 1, '\n');
      isChanged = true;
    }
    if (!isChanged) break;
  }
  return FromUtf16(all);
}

void TextJustified::Sign(Signature& signature) const {
  Text::Sign(signature);
  signature.layout.Add(m_Justified, LanguageManager::Instance().IsCJ());
}

void TextJustified::Describe(Description<TextJustified>& type) {
  using T = TextJustified;
  type.Base<Text>()
      .Offers<&T::m_Justified, &T::GetLang, &T::TryConvertToNoBreakingSpace, &T::StartJustification,
              &T::GenerateSentenceWithSpace, &T::GenerateSentenceWithExtraSpaces, &T::GetLineHeight>();
}

// ---- Some lines only

Step TextReduction::ToReduceText() {
  co_await Seconds(0.001);
  ReduceText();
}

void TextReduction::ReduceText() {
  auto& text = *Get<Text>();
  auto& texts = LanguageManager::Instance();
  text.GetRectangle().RebuildLayout();
  text.SetMarkup(true);
  const std::string source = WithoutTags(text.GetText());
  const auto lines = LinesOf(text.LayOut(source), source);
  if (int(lines.size()) < Rows || Rows < 1) return;

  const std::string label = texts.GetValue("BTN_LABEL_MORE"), last = lines[size_t(Rows - 1)];
  std::string result = Join({lines.begin(), lines.begin() + Rows - 1}, "");
  if (!Trim(last).empty() || lines.size() < 4) {
    const int room = texts.IsChinese() ? LengthUtf16(label) + 1 : LengthUtf16(MoreText) + LengthUtf16(label);
    const std::string kept = SubstringUtf16(last, 0, std::max(LengthUtf16(last) - room, 0));
    result += SubstringUtf16(kept, 0, FindSpaceCount(kept));
  }
  text.SetText(fmt::format("{}{}<color=#{}>{}</color>", result, MoreText, ColorToHex(ShowColor), label));
}

std::string TextReduction::ColorToHex(Colour colour) {
  auto part = [](float value) { return int(std::nearbyint(std::clamp(value, 0.f, 1.f) * 255)); };
  return fmt::format("{:02X}{:02X}{:02X}", part(colour.r), part(colour.g), part(colour.b));
}

int TextReduction::FindSpaceCount(const std::string& text) {
  const size_t place = text.rfind(' ');
  return place == text.npos ? -1 : LengthUtf16(text.substr(0, place));
}

void TextReduction::Describe(Description<TextReduction>& type) {
  type.Needs<Text>()
      .Offers<&TextReduction::Rows, &TextReduction::ShowColor, &TextReduction::MoreText, &TextReduction::ToReduceText,
              &TextReduction::ReduceText, &TextReduction::ColorToHex, &TextReduction::FindSpaceCount>();
}

static const Registered<TextJustified, TextReduction> registered;

}  // namespace vorlix
