#include "app/ui/texts/TextFit.h"

#include "engine/base/values/Text.h"

namespace vorlix {

std::string WithoutTags(const std::string& text) {
  return Replace(text, "<", "<\u200B");  // no tag begins with a blank, not even with one of no width
}

bool IsTextLongerThanVisible(const Text& text) {
  const std::string shown = text.GetText();
  return text.CountFitting(shown) < LengthUtf16(shown);
}

Shortened DrawMore(const Text& text, const std::string& endMessage, bool isHighlighted) {
  const std::string source = isHighlighted ? WithoutTags(text.GetText()) : text.GetText(),
                    cleaned = Replace(Replace(source, "\n ", "\n"), "\n\n", "\n");
  const int visible = text.CountFitting(cleaned);
  if (visible >= LengthUtf16(cleaned)) return {cleaned};

  int kept = std::min(visible + LengthUtf16(endMessage) + 5, LengthUtf16(cleaned));
  std::string candidate;
  for (;; --kept) {
    candidate = SubstringUtf16(cleaned, 0, kept) + "..." + endMessage;
    if (kept == 0 || text.CountFitting(candidate) >= LengthUtf16(candidate)) break;
  }
  if (isHighlighted && !endMessage.empty())
    candidate = Replace(candidate, endMessage, "<color=#05ebfa>" + endMessage + "</color>");
  return {candidate, true};
}

Step LayoutReset(Ref<Rectangle> rectangle) {
  co_await EndOfFrame();
  if (rectangle) rectangle->RebuildLayout();
}

}  // namespace vorlix
