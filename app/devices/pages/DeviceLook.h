// What the rows, the list and the detail of the device pages share.
#pragma once
#include <string>

#include "app/core/language/LanguageManager.h"
#include "app/ui/texts/TextFit.h"
#include "engine/base/values/Maths.h"

namespace vorlix {

/// "#rrggbb" or "#rrggbbaa"; what's no colour is opaque white.
Colour ColourFromHex(const std::string& text);
/// For this language: some need larger letters than others.
float TextSize(float size);

}  // namespace vorlix
