// Where each character of a text goes. Needs no window, and is quick enough to be asked in loops.
#pragma once
#include <string_view>
#include <vector>

#include "engine/render/Font.h"
#include "engine/render/Rect.h"

namespace vorlix {

enum class TextAlign { Left, Centre, Right };
enum class TextPlace { Top, Middle, Bottom };

struct TextStyle {
  const Font* Face = nullptr;  // none is the app's font
  float Size = 24;
  Colour Tint;
  TextAlign Align = TextAlign::Left;
  TextPlace Place = TextPlace::Top;
  bool Wrap = true;            // at the width of the box
  bool Overflow = false;       // shows lines that the height of the box doesn't hold
  bool Markup = true;          // <color=#rrggbb>, <size=N>
  float LineSpacing = 1;       // times the font's own
  float CharacterSpacing = 0;  // in hundredths of the size
  /// With a largest size above 0, the largest size that fits the box is taken, down to the smallest.
  float BestFitSmallest = 10, BestFitLargest = 0;

  bool operator==(const TextStyle&) const = default;
};

/// A text set into a box. Indexes count 16-bit units of the source text, tags included, so that "everything is visible"
/// is `VisibleCharacters() == LengthUtf16(text)`. Positions start at the lower left corner of the box.
class TextLayout {
 public:
  struct Line {
    int Start;       // index of its first character
    float Baseline;  // y
    float Top, Height;
    float X, Width;  // without blanks that hang over the end of a wrapped line
  };
  struct Character {
    float X, Width;  // nothing wide: tags, line feeds, the second half of a pair
  };
  struct Glyph {
    int Character;
    int Face;
    unsigned Number;
    float X, Y;  // on the baseline
    float Size;
    Colour Tint;
  };

  TextLayout() = default;
  TextLayout(std::string_view text, const TextStyle& style, Vec2 box);

  const std::vector<Line>& Lines() const { return m_lines; }
  /// One for each 16-bit unit, and one more for the place behind the last.
  const std::vector<Character>& Characters() const { return m_characters; }
  const std::vector<Glyph>& Glyphs() const { return m_glyphs; }
  int VisibleCharacters() const { return m_visible; }
  float Size() const { return m_size; }  // what best fit chose
  Vec2 Box() const { return m_box; }
  /// The smallest rectangle around the lines.
  Rect Bounds() const;
  int LineOf(int character) const;
  /// Where a cursor goes for a pointer at this place.
  int CharacterAt(Vec2 place) const;

  /// The width in one line (the longest, if there are line feeds), without a box.
  static float PreferredWidth(std::string_view text, const TextStyle& style);
  /// The height when set into this width; a width of 0 or less doesn't wrap.
  static float PreferredHeight(std::string_view text, const TextStyle& style, float width = 0);

 private:
  std::vector<Line> m_lines;
  std::vector<Character> m_characters;
  std::vector<Glyph> m_glyphs;
  int m_visible = 0;
  float m_size = 0;
  Vec2 m_box{0, 0};
};

}  // namespace vorlix
