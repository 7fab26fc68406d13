// What pages show: texts, pictures and lines, and what clips or fades them.
#pragma once
#include "engine/ui/Layout.h"
#include "engine/ui/Style.h"

namespace vorlix {

/// Anything with a colour. A control that it belongs to may tint it on top of that.
class Graphic : public Widget {
 public:
  Colour GetColour() const { return m_colour; }
  virtual void SetColour(Colour colour) { m_colour = colour; }
  void SetAlpha(float alpha) { m_colour.a = alpha; }
  void SetTint(Colour tint) { m_tint = tint; }  // by its control
  /// What is drawn: the colour with the tint on it.
  Colour GetShownColour() const;

  void SetCatchesPointer(bool catches) { m_catches = catches; }

  const MaterialPtr& GetMaterial() const { return m_material; }
  void SetMaterial(MaterialPtr material) { m_material = std::move(material); }
  /// A copy for this one alone, made when it's first asked for.
  Material& GetOwnMaterial();

  void Sign(Signature& signature) const override;
  Touch TouchAt(Vec2 point, const Rect& area) const override;
  static void Describe(Description<Graphic>& type);

 protected:
  StyleColour m_colour;
  bool m_catches = true;
  MaterialPtr m_material;

 private:
  Colour m_tint;
  bool m_hasOwnMaterial = false;
};

/// A text. Lets the pointer through unless something on its object listens to it.
class Text : public Graphic {
 public:
  Text() { m_colour = Style::GetColour("text"); }
  /// What is shown; kinds of text that change theirs on the way override it.
  virtual std::string GetText() const { return m_text; }
  virtual void SetText(std::string text) { m_text = std::move(text); }
  void ForgetSample() { m_text.clear(); }

  float GetFontSize() const { return m_fontSize; }
  void SetFontSize(float size) { m_fontSize = size; }
  void SetFont(std::string name) { m_font = std::move(name); }
  Alignment GetAlign() const { return m_align; }
  void SetAlign(Alignment align) { m_align = align; }
  void SetWrap(bool wrap) { m_wrap = wrap; }
  void SetMarkup(bool markup) { m_markup = markup; }
  void SetCharacterSpacing(float spacing) { m_characterSpacing = spacing; }
  /// Takes the largest size up to this that fits; 0 is the font size as it is.
  void SetBestFit(float largest) { m_bestFit = largest; }
  float GetBestFit() const { return m_bestFit; }

  // Measuring needs no layout pass.
  float GetPreferredWidth() const { return GetPreferredLength(0); }
  float GetPreferredHeight() const { return GetPreferredLength(1); }
  float GetPreferredWidth(std::string_view text) const { return TextLayout::PreferredWidth(text, GetStyle()); }
  /// How many 16-bit units of a text its rectangle would show.
  int CountFitting(std::string_view text) const { return LayOut(text).VisibleCharacters(); }
  TextLayout LayOut(std::string_view text) const { return {text, GetStyle(), GetRectangle().GetSize()}; }
  TextStyle GetStyle() const;

  void Sign(Signature& signature) const override;
  void Draw(Canvas2D& canvas, const Rect& area) override;
  Touch TouchAt(Vec2 point, const Rect& area) const override;
  float GetPreferredLength(int axis) const override;
  static void Describe(Description<Text>& type);

 protected:
  /// Its layout as it's drawn, kept until something of it changes.
  const TextLayout& GetLayout(Vec2 box) const;

  std::string m_text, m_font;
  float m_fontSize = 30, m_bestFit = 0, m_smallestFit = 10, m_lineSpacing = 1, m_characterSpacing = 0;
  Alignment m_align;
  bool m_wrap = true, m_overflow = true, m_markup = false;

 private:
  mutable TextLayout m_layout;
  mutable std::string m_layoutText;
  mutable TextStyle m_layoutStyle;
  /// What was measured last, by axis.
  struct Measured {
    std::string text;
    TextStyle style;
    float width = -1, result = 0;
  };
  mutable Measured m_measured[2];
};

/// A picture, or a plain area with round corners when it has no sprite. One that a control brought along and nobody
/// styled shows the usual look of a control.
class Image : public Graphic {
 public:
  const Sprite& GetSprite() const { return m_sprite; }
  void SetSprite(Sprite sprite) { m_sprite = std::move(sprite); }
  /// How much of it is there, 0 to 1; by itself a ring that closes clockwise from below.
  float GetFill() const { return m_fill; }
  void SetFill(float amount) { m_fill = amount; }
  float GetRadius() const { return m_radius; }
  void SetEdge(float width, Colour colour) { m_edge = width, m_edgeColour = colour; }
  /// What nobody has styled yet.
  bool IsPlain() const { return !m_sprite && !m_material && m_colour == Colour{} && m_radius <= 0 && m_edge <= 0; }

  void Sign(Signature& signature) const override;
  void Draw(Canvas2D& canvas, const Rect& area) override;
  float GetPreferredLength(int axis) const override;
  static void Describe(Description<Image>& type);

 protected:
  Sprite m_sprite;
  bool m_sliced = true, m_keepsAspect = false;
  float m_fill = 1;
  Canvas2D::FillFrom m_fillFrom = Canvas2D::FillFrom::BottomClockwise;
  float m_radius = 0, m_edge = 0, m_shadow = 0;
  StyleColour m_edgeColour;
};

/// A whole texture: a film, a downloaded portrait, what a camera draws (`SetTexture(target.Picture())`). Without one
/// it shows nothing.
class RawImage : public Graphic {
 public:
  const TexturePtr& GetTexture() const { return m_texture; }
  void SetTexture(TexturePtr texture) { m_texture = std::move(texture); }

  void Sign(Signature& signature) const override;
  void Draw(Canvas2D& canvas, const Rect& area) override;
  static void Describe(Description<RawImage>& type);

 protected:
  TexturePtr m_texture;
};

/// A line through points, in units from the lower left corner or in parts of the rectangle. One whose height is no
/// number is a gap.
class Polyline : public Graphic {
 public:
  Polyline() { m_catches = false; }
  void SetPoints(std::vector<Vec2> points) { m_points = std::move(points); }
  void ForgetSample() { m_points.clear(); }
  void SetWidth(float width) { m_width = width; }

  void Sign(Signature& signature) const override;
  void Draw(Canvas2D& canvas, const Rect& area) override;
  static void Describe(Description<Polyline>& type);

 private:
  std::vector<Vec2> m_points;
  float m_width = 3;
  bool m_relative = false;
};

/// Fades everything in its object, and can hide it from the pointer.
class CanvasGroup : public Widget {
 public:
  float GetAlpha() const { return m_alpha; }
  void SetAlpha(float alpha) { m_alpha = alpha; }
  bool GetCatchesPointer() const { return m_catches; }
  void SetCatchesPointer(bool catches) { m_catches = catches; }
  /// What the groups at and above an object leave of its opacity.
  static float GetAlphaOf(const Object& object);

  void Sign(Signature& signature) const override { signature.look.Add(m_alpha); }
  bool Surrounds() const override { return m_alpha < 1; }
  void Surround(Canvas2D& canvas, const Rect&) override { canvas.Fade(m_alpha); }
  Touch TouchAt(Vec2, const Rect&) const override { return m_catches ? Touch::Through : Touch::Blocked; }
  static void Describe(Description<CanvasGroup>& type);

 private:
  float m_alpha = 1;
  bool m_catches = true;
};

/// Shows its children only inside its rectangle.
class Mask2D : public Widget {
 public:
  void Sign(Signature& signature) const override { signature.look.Add(m_softness); }
  bool Surrounds() const override { return true; }
  void Surround(Canvas2D& canvas, const Rect& area) override { canvas.Clip(area, m_softness); }
  Touch TouchAt(Vec2 point, const Rect& area) const override {
    return area.Contains(point) ? Touch::Through : Touch::Blocked;
  }
  /// How far within its edges things begin to fade, across and up.
  Vec2 GetSoftness() const { return m_softness; }
  void SetSoftness(Vec2 softness) { m_softness = softness; }
  static void Describe(Description<Mask2D>& type);

 protected:
  Vec2 m_softness{0, 0};
};

}  // namespace vorlix
