// Texts for reading: paragraphs whose lines are all as wide as their box, and texts cut after some lines.
#pragma once
#include "engine/ui/Graphics.h"

namespace vorlix {

/// Spreads the words of each line but a paragraph's last. Chinese and Japanese have no words to spread; there, no line
/// begins with a blank or a parenthesis.
class TextJustified : public Text {
 public:
  std::string GetText() const override;
  float GetLineHeight() const { return m_text.empty() ? 0 : GetPreferredHeight() * m_lineSpacing; }
  void Sign(Signature& signature) const override;
  static void Describe(Description<TextJustified>& type);

 private:
  std::string Justify(const std::string& text) const;
  std::string FillLine(const std::string& line) const;
  std::string ClearUpPunctuationMode(std::string text) const;

  bool m_Justified = false;
  /// What was last set, and for which box.
  mutable std::string m_source, m_JustifiedText;
  mutable TextStyle m_style;
  mutable float m_width = -1;
  mutable bool m_isCJ = false;
};

/// Keeps some lines of the text beside it, and ends with a coloured "more".
class TextReduction : public Component {
 public:
  /// To be called after its text was set.
  Step ToReduceText();
  void ReduceText();
  static void Describe(Description<TextReduction>& type);

 private:
  int Rows = 1;
  StyleColour ShowColor;
  std::string MoreText = ".... ";
};

}  // namespace vorlix
