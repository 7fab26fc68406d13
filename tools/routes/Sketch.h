// A small picture to draw smooth lines, areas and labels on. Places are pixels from the top left.
#pragma once
#include <filesystem>
#include <functional>
#include <span>
#include <string_view>
#include <vector>

#include "engine/base/values/Maths.h"

namespace vorlix {

class Sketch {
 public:
  Sketch(int width, int height, Colour background = {0, 0, 0, 0});

  void Line(Vec2 from, Vec2 to, float thickness, Colour colour);
  void Lines(std::span<const Vec2> points, float thickness, Colour colour);
  void Disc(Vec2 middle, float radius, Colour colour);
  /// From a height down to the lower edge, column by column.
  void FillBelow(const std::function<float(float x)>& top, const std::function<Colour(float x, float y)>& colour,
                 float bottom = 1e9f);
  enum class Align { Left, Middle, Right };
  /// `place` is on the line that the letters stand on. Without a font on this machine nothing is written.
  void Label(Vec2 place, std::string_view text, float size, Colour colour, Align align = Align::Left);

  /// Red, green, blue and alpha, a byte each, the top row first.
  std::vector<uint8_t> GetBytes() const;
  /// Raises std::runtime_error when the file can't be written.
  void SavePng(const std::filesystem::path& file) const;

 private:
  void Blend(int x, int y, Colour colour, float share);

  int m_width, m_height;
  std::vector<Colour> m_pixels;
};

}  // namespace vorlix
