// Texts that are longer than their place.
#pragma once
#include "engine/ui/Graphics.h"

namespace vorlix {

/// For a part that somebody else wrote, in a text with markup: "<" is only a character there, and begins no tag.
std::string WithoutTags(const std::string& text);

/// True when a text box doesn't show all of its text.
bool IsTextLongerThanVisible(const Text& text);

/// A text cut to what fits its box, with "..." and an end message: "A long way through the hills... more".
struct Shortened {
  std::string Text;
  bool IsShortened = false;  // otherwise all of it fits
};
/// The highlighted end message has the app's accent colour.
Shortened DrawMore(const Text& text, const std::string& endMessage, bool isHighlighted);

/// Lays something out again once this frame is over, for sizes that are only known then.
Step LayoutReset(Ref<Rectangle> rectangle);
inline void LayoutUpdate(Rectangle& rectangle) { StartOn(rectangle, LayoutReset(rectangle)); }

}  // namespace vorlix
