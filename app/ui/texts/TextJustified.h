// Texts for reading: paragraphs whose lines are all as wide as their box, and texts cut after some lines.
#pragma once
#include "engine/ui/Graphics.h"

namespace vorlix {

/// Spreads the words of each line but a paragraph's last. Chinese and Japanese have no words to spread; there, no line
/// begins with a blank or a parenthesis.
class TextJustified : public Text {
 public:
  std::string GetText() const override;
  static std::string GetLang();
  /// Where words aren't spread, no line ends at a blank; elsewhere each may.
  static std::string TryConvertToNoBreakingSpace(const std::string& text);
  /// For the size that it has now. It happens by itself when the text, its look or its box changes.
  void StartJustification() const;
  // Words with so many blanks between them, and some more that are spread.
  static std::string GenerateSentenceWithSpace(const std::vector<std::string>& words, int count) {
    return GenerateSentenceWithExtraSpaces(words, count, 0);
  }
  static std::string GenerateSentenceWithExtraSpaces(const std::vector<std::string>& words, int count, int extras);
  float GetLineHeight() const { return m_text.empty() ? 0 : GetPreferredHeight() * m_lineSpacing; }
  void Sign(Signature& signature) const override;
  static void Describe(Description<TextJustified>& type);

 private:
  std::string Justify(const std::string& text) const;
  std::string FillLine(const std::string& line) const;
  std::string ClearUpPunctuationMode(std::string text) const;

  bool m_Justified = false;
  /// What was last set, and for which box.
  mutable std::string m_source, m_JustifiedText, m_lang;
  mutable TextStyle m_style;
  mutable float m_width = -1;
};

/// Keeps some lines of the text beside it, and ends with a coloured "more".
class TextReduction : public Component {
 public:
  /// To be called after its text was set.
  Step ToReduceText();
  void ReduceText();
  /// "05EBFA"
  static std::string ColorToHex(Colour colour);
  /// Where the last blank is; -1 without one.
  static int FindSpaceCount(const std::string& text);
  static void Describe(Description<TextReduction>& type);

 private:
  int Rows = 1;
  StyleColour ShowColor;
  std::string MoreText = ".... ";
};

}  // namespace vorlix
