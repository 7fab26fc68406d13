// One texture for all small shapes that pages are made of: glyphs, round corners, shadows. So a page of texts, cards
// and buttons is drawn in one go.
#pragma once
#include "engine/render/Rect.h"
#include "engine/render/Texture.h"

namespace vorlix {

struct AtlasPiece {
  const TexturePtr* Page = nullptr;  // null when there is nothing to draw
  Rect Uv;
  int Width = 0, Height = 0;  // pixels
  int Left = 0, Top = 0;      // of a glyph: its upper left corner from the pen, y upwards
};

class Atlas {
 public:
  /// A glyph as sharp as the screen allows. `shift` counts quarters of a pixel to the right.
  static const AtlasPiece& Glyph(int face, unsigned glyph, float pixels, int shift);
  /// For text that is outlined or drawn in the world: the distance to the outline instead of coverage.
  static const AtlasPiece& Distance(int face, unsigned glyph);
  static constexpr float DISTANCE_SIZE = 48;  // pixels of the font size that these are made for
  static constexpr int DISTANCE_SPREAD = 8;

  /// The lower left corner of a round rectangle, with a clear pixel around it, up to where its last two pixels are
  /// alike in both directions. With an edge, only that. All in pixels.
  static const AtlasPiece& Corner(float radius, float edge);
  /// The same corner blurred, `blur` pixels wider on both sides; its pixels are `ShadowScale` times as large.
  static const AtlasPiece& Shadow(float radius, float blur);
  static float ShadowScale(float blur) { return std::max(1.f, blur / 12); }

  /// A fully covered spot.
  static const AtlasPiece& White();
};

}  // namespace vorlix
