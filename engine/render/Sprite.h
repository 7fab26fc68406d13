// A piece of a texture that widgets show, and how it's stretched.
#pragma once
#include "engine/render/Rect.h"
#include "engine/render/Texture.h"

namespace vorlix {

/// Widths at the four sides that keep their size when a sprite is stretched.
struct SpriteBorder {
  float Left = 0, Bottom = 0, Right = 0, Top = 0;
  bool operator==(const SpriteBorder&) const = default;
};

struct Sprite {
  std::string Name;
  TexturePtr Picture;
  Rect Area;            // pixels of the texture, from its lower left corner
  SpriteBorder Border;  // pixels

  Sprite() = default;
  explicit Sprite(TexturePtr whole, SpriteBorder border = {}) : Picture(std::move(whole)), Border(border) {
    if (Picture) Name = Picture->Name, Area = {0, 0, float(Picture->Width()), float(Picture->Height())};
  }

  explicit operator bool() const { return Picture != nullptr; }
  Vec2 Size() const { return Area.Size(); }
  bool operator==(const Sprite& o) const { return Picture == o.Picture && Area == o.Area && Border == o.Border; }
};

}  // namespace vorlix
