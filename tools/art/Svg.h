// Drawings as SVG text, and what becomes of them.
#pragma once
#include <string>
#include <string_view>

#include "engine/base/values/Bytes.h"

namespace vorlix {

/// The colours of all that's drawn for Vorlix: night and paper for areas, one blue that leads, one orange that calls.
namespace Palette {
inline constexpr std::string_view Night = "#0d1726", Dusk = "#1b2c45", Slate = "#5b6f8c", Mist = "#c6d3e3",
                                  Paper = "#f5f8fc", Blue = "#2686df", Sky = "#1cb9ff", Orange = "#ff7a2f",
                                  Gold = "#f6b73c", Green = "#35b26f", Red = "#e5484d";
}

/// A PNG of that size; the drawing is stretched to fill it. Raises std::runtime_error for a drawing that can't be read.
Bytes RenderSvg(std::string_view svg, int width, int height);

}  // namespace vorlix
