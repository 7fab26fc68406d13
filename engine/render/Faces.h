// The font files behind `Font`: which one has a character, how a word is shaped, and what a glyph looks like.
#pragma once
#include <numeric>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Font.h"

namespace vorlix {

/// A word's glyphs for a font size of 1; any size is a multiple of it, so texts break at the same places at every
/// scale.
struct ShapedWord {
  struct Glyph {
    int Unit;  // 16-bit unit of the word that it belongs to
    int Face;
    unsigned Number;
    float X, Y;
  };
  std::vector<Glyph> Glyphs;
  std::vector<float> Advances;  // one for each 16-bit unit
  std::u16string Text;
  float Width = 0;

  float StartOf(int unit) const { return std::accumulate(Advances.begin(), Advances.begin() + unit, 0.f); }
};

struct GlyphBitmap {
  int Width = 0, Height = 0;
  int Left = 0, Top = 0;  // of the picture's upper left corner from the pen, y upwards
  std::vector<uint8_t> Coverage;
};

class Faces {
 public:
  /// Remembered: the answer stays valid until `Trim`.
  static const ShapedWord& Shape(const Font& font, std::u16string_view word);
  /// Forgets words when they have become many. Not while answers of `Shape` are in use.
  static void Trim();

  /// The glyph at a size in pixels, moved right by a part of a pixel.
  static GlyphBitmap Render(int face, unsigned glyph, float pixels, float shift);
  /// The distance to the outline: 128 on it, more inside, `spread` pixels up to 0 and 255.
  static GlyphBitmap RenderDistance(int face, unsigned glyph, float pixels, int spread);
  /// The first font file of this computer whose path has that text in it; empty when there's none.
  static std::string FindFile(std::string_view part);

 private:
  friend class Font;
  static int FaceFor(const Font& font, char32_t character);
};

}  // namespace vorlix
