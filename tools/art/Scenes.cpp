#include "tools/art/Scenes.h"

#include <fmt/format.h>

#include <array>
#include <cmath>

#include "tools/art/Svg.h"

namespace vorlix {
namespace {

/// Heights from a few waves; the same for a seed on every machine. Sharp ones are peaks, the others hills.
float Ridge(int seed, float x, bool isSharp = false) {
  float height = 0;
  for (int wave = 1; wave <= 5; ++wave) {
    float phase = float((seed * 7919 + wave * 104729) % 628) / 100, turn = x * float(wave) * 1.7f + phase;
    height += (isSharp ? 1 - 2 * std::abs(std::sin(turn / 1.6f)) : std::sin(turn)) / float(wave);
  }
  return height / 2;
}

std::string Mix(const std::string& from, const std::string& to, float share) {
  std::string mixed = "#";
  for (size_t i = 1; i < 7; i += 2) {
    int a = std::stoi(from.substr(i, 2), nullptr, 16), b = std::stoi(to.substr(i, 2), nullptr, 16);
    mixed += fmt::format("{:02x}", int(std::lround(float(a) + float(b - a) * share)));
  }
  return mixed;
}

}  // namespace

std::string Landscape::Draw() const {
  constexpr int Width = 1600, Height = 900, Layers = 5;
  std::string svg = fmt::format(
      R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {} {}"><defs><linearGradient id="sky" x2="0" y2="1">)"
      R"(<stop stop-color="{}"/><stop offset=".75" stop-color="{}"/></linearGradient>)"
      R"(<radialGradient id="glow"><stop stop-color="#fff" stop-opacity=".5"/><stop offset=".4" stop-color="#fff" stop-opacity=".16"/><stop offset="1" stop-color="#fff" stop-opacity="0"/>)"
      R"(</radialGradient></defs><rect width="{}" height="{}" fill='url(#sky)'/>)",
      Width, Height, skyTop, skyLow, Width, Height);
  svg += fmt::format(
      R"(<circle cx="{0}" cy="330" r="420" fill='url(#glow)'/><circle cx="{0}" cy="330" r="46" fill="#fff" opacity=".9"/>)",
      sun * Width);
  for (int layer = 0; layer < Layers; ++layer) {
    const float base = 430 + float(layer) * 95, steep = 130 - float(layer) * 16;
    svg += fmt::format(R"(<path fill="{}" d="M0 {})", Mix(far, near, float(layer) / (Layers - 1)), Height);
    for (int x = 0; x <= Width; x += 10)
      svg +=
          fmt::format("L{} {:.1f}", x,
                      base - steep * Ridge(seed * 10 + layer, float(x) / 420 * (1 + float(layer) * 0.25f), layer < 2));
    svg += fmt::format(R"(L{} {}z"/>)", Width, Height);
  }
  return svg + "</svg>";
}

std::string DrawBadge(int level) {
  struct Metal {
    std::string_view light, dark;
  };
  static constexpr std::array<Metal, 7> metals{{{"#d8a47a", "#9a6236"},
                                                {"#dfe6ee", "#93a1b3"},
                                                {"#ffdd85", "#d9982a"},
                                                {"#8fe3c0", "#2a9d74"},
                                                {"#8bd4ff", "#2072c4"},
                                                {"#d0b3ff", "#7a48cf"},
                                                {"#ffb199", "#d83a3a"}}};
  const auto& metal = metals[size_t(level - 1) % metals.size()];
  std::string chevrons;
  for (int i = 0; i < std::min(level, 4); ++i)
    chevrons += fmt::format("M96 {0}l32-22 32 22", 150 + (std::min(level, 4) - 1) * 9 - i * 22);
  std::string star =
      level > 4
          ? fmt::format(
                R"(<path fill="{}" d="M128 {}l5.500 11 12 1.800-8.700 8.500 2 12-10.800-5.700-10.800 5.700 2-12-8.700-8.500 12-1.800z"/>)",
                Palette::Paper, 42)
          : "";
  return fmt::format(
      R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 256"><defs><linearGradient id="m" x2=".4" y2="1">)"
      R"(<stop stop-color="{0}"/><stop offset="1" stop-color="{1}"/></linearGradient></defs>)"
      R"(<path fill='url(#m)' d="M128 12l98 40v76c0 56-40 92-98 116C70 220 30 184 30 128V52z"/>)"
      R"(<path fill="{2}" d="M128 28l83 34v66c0 47-33 78-83 99-50-21-83-52-83-99V62z"/>)"
      R"(<path fill="none" stroke='url(#m)' stroke-width="12" stroke-linecap="round" stroke-linejoin="round" d="{3}"/>{4}</svg>)",
      metal.light, metal.dark, Palette::Night, chevrons, star);
}

std::string DrawCoin() {
  return fmt::format(
      R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 128 128"><defs><linearGradient id="g" x2=".4" y2="1">)"
      R"(<stop stop-color="#ffe08a"/><stop offset="1" stop-color="#e79a1e"/></linearGradient></defs>)"
      R"(<circle cx="64" cy="64" r="58" fill='url(#g)'/><circle cx="64" cy="64" r="46" fill="none" stroke="#fff" stroke-opacity=".55" stroke-width="4"/>)"
      R"(<path fill="{}" d="M71 28L42 70h19l-5 30 30-43H67z"/></svg>)",
      Palette::Night);
}

std::string DrawQuietProfile(int width, int height) {
  std::string line;
  for (int x = 0; x <= width; x += 8)
    line += fmt::format("{}{} {:.1f}", x ? "L" : "M", x,
                        float(height) * (0.62f - 0.22f * Ridge(3, float(x) / float(width) * 3.4f)));
  return fmt::format(
      R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {0} {1}"><path fill="#fff" opacity=".14" d="{2}V{1}H0z"/>)"
      R"(<path fill="none" stroke="#fff" opacity=".5" stroke-width="3" d="{2}"/></svg>)",
      width, height, line);
}

}  // namespace vorlix
