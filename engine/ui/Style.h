// One look for all pages: named colours and looks, and sprites and materials by name.
#pragma once
#include <functional>

#include "engine/reflect/Description.h"
#include "engine/render/Material.h"
#include "engine/render/Sprite.h"

namespace vorlix {

/// A colour that templates may also name: `colour="accent"`, `colour="accent 0.5"` with its opacity.
struct StyleColour : Colour {
  StyleColour() = default;
  StyleColour(Colour colour) : Colour(colour) {}
};

namespace Style {

/// Raises std::runtime_error for an unknown name.
Colour GetColour(std::string_view name);

}  // namespace Style

namespace Sprites {

/// Whoever keeps the app's sprites answers here. An empty answer means that there's none of that name.
void SetLookup(std::function<Sprite(std::string_view name)> lookup);
/// "panel", "button", "pill", "circle" and "ring" are always there, white and ready to be tinted. What nobody knows is
/// a calm round rectangle, so that a page can be built before its icons are drawn.
Sprite Find(std::string_view name);
/// A name by which scripts can hand on a sprite that the app made while it runs.
std::string NameOf(const Sprite& sprite);

}  // namespace Sprites

namespace Materials {

/// Whoever keeps the app's materials answers here. All who ask share one.
void SetLookup(std::function<MaterialPtr(const std::string& name)> lookup);

}  // namespace Materials

template <>
struct Codec<StyleColour> {
  static void Read(Reader& from, StyleColour& value);
  static void Write(Writer& to, const StyleColour& value) { Codec<Colour>::Write(to, value); }
};
template <>
struct Codec<Sprite> {
  static void Read(Reader& from, Sprite& value);
  static void Write(Writer& to, const Sprite& value);
  static bool IsNull(const Sprite& value) { return !value; }
};
template <>
struct Codec<TexturePtr> {
  static void Read(Reader& from, TexturePtr& value);
  static void Write(Writer& to, const TexturePtr& value);
  static bool IsNull(const TexturePtr& value) { return !value; }
};
template <>
struct Codec<MaterialPtr> {
  static void Read(Reader& from, MaterialPtr& value);
  static void Write(Writer& to, const MaterialPtr&) { to.Null(); }
  static bool IsNull(const MaterialPtr&) { return true; }
};

}  // namespace vorlix
