#include "app/devices/pages/DeviceLook.h"

#include "app/core/language/LanguageManager.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

Colour ColourFromHex(const std::string& text) {
  Colour colour;
  return text.starts_with('#') && ParseColour(text, colour) ? colour : Colour{};
}

float TextSize(float size) { return float(ScaledFontSize(size, TextScale())); }

}  // namespace vorlix
