#include "engine/ui/Graphics.h"

#include "engine/ui/Controls.h"

namespace vorlix {

// ---- What all have

Colour Graphic::GetShownColour() const {
  return {m_colour.r * m_tint.r, m_colour.g * m_tint.g, m_colour.b * m_tint.b, m_colour.a * m_tint.a};
}

Material& Graphic::GetOwnMaterial() {
  if (!m_hasOwnMaterial) m_material = m_material ? m_material->Copy() : std::make_shared<Material>();
  m_hasOwnMaterial = true;
  return *m_material;
}

void Graphic::Sign(Signature& signature) const { signature.look.Add(GetShownColour(), m_material.get()); }

Widget::Touch Graphic::TouchAt(Vec2 point, const Rect& area) const {
  return m_catches && area.Contains(point) ? Touch::Caught : Touch::Through;
}

// ---- Texts

TextStyle Text::GetStyle() const {
  TextStyle style;
  style.Face = Font::Get(m_font);
  style.Size = m_fontSize;
  style.Tint = GetShownColour();
  style.Align = m_align.Across;
  style.Place = m_align.Down;
  style.Wrap = m_wrap;
  style.Markup = m_markup;
  style.LineSpacing = m_lineSpacing;
  style.CharacterSpacing = m_characterSpacing;
  style.BestFitSmallest = m_smallestFit;
  style.BestFitLargest = m_bestFit;
  return style;
}

const TextLayout& Text::GetLayout(Vec2 box) const {
  std::string text = GetText();
  TextStyle style = GetStyle();
  style.Wrap = m_wrap && box.x > 0;
  style.Overflow = m_overflow;
  if (m_layout.Box() != box || m_layoutStyle != style || m_layoutText != text) {
    m_layout = TextLayout(text, style, box);
    m_layoutText = std::move(text);
    m_layoutStyle = style;
  }
  return m_layout;
}

void Text::Draw(Canvas2D& canvas, const Rect& area) { canvas.Text(GetLayout(area.Size()), area.Min(), m_material); }

float Text::GetPreferredLength(int axis) const {
  auto& last = m_measured[axis];
  std::string text = GetText();
  TextStyle style = GetStyle();
  style.Tint = {};
  const float width = axis == 0 || !m_wrap ? 0 : GetRectangle().GetWidth();
  if (last.width != width || last.style != style || last.text != text) {
    last.result = axis == 0 ? TextLayout::PreferredWidth(text, style) : TextLayout::PreferredHeight(text, style, width);
    last.width = width, last.style = style, last.text = std::move(text);
  }
  return last.result;
}

void Text::Sign(Signature& signature) const {
  signature.layout.Add(m_text, m_font, m_fontSize, m_bestFit, m_wrap, m_markup, m_lineSpacing, m_characterSpacing);
  signature.look.Add(m_align.Across, m_align.Down, m_overflow, m_smallestFit);
  Graphic::Sign(signature);
}

Widget::Touch Text::TouchAt(Vec2 point, const Rect& area) const {
  return m_catches && area.Contains(point) && EventSystem::IsListening(GetObject()) ? Touch::Caught : Touch::Through;
}

// ---- Pictures

/// The usual look of a control, unless something else beside it shows what it is.
static void DrawPlain(const Image& image, Canvas2D& canvas, const Rect& area) {
  for (auto* widget : image.GetRectangle().GetWidgets())
    if (widget != &image && dynamic_cast<Graphic*>(widget)) return;
  Colour colour = Style::GetColour("raised");
  const Colour tint = image.GetShownColour();
  colour = {colour.r * tint.r, colour.g * tint.g, colour.b * tint.b, tint.a};
  canvas.Box(area, {.Fill = colour, .Radius = std::min(area.Height / 2, 28.f)});
}

void Image::Draw(Canvas2D& canvas, const Rect& whole) {
  if (IsPlain() && Get<Selectable>()) return DrawPlain(*this, canvas, whole);
  const Colour colour = GetShownColour();
  Rect area = whole;
  if (m_sprite && m_keepsAspect && m_sprite.Area.Height > 0) {
    const float ratio = m_sprite.Area.Width / m_sprite.Area.Height,
                height = std::min(whole.Height, whole.Width / ratio);
    area = {whole.Centre().x - height * ratio / 2, whole.Centre().y - height / 2, height * ratio, height};
  }
  if (m_fill < 1) return canvas.PartOfPicture(area, m_sprite, m_fill, m_fillFrom, colour, m_material);
  if (m_sprite) return canvas.Picture(area, m_sprite, colour, m_material, m_sliced);
  if (m_material) return canvas.Fill(area, colour, m_material);
  if (m_radius <= 0 && m_edge <= 0 && m_shadow <= 0) {
    if (colour.a > 0) canvas.Fill(area, colour);
    return;
  }
  canvas.Box(area, {.Fill = colour,
                    .Radius = m_radius,
                    .Edge = m_edge,
                    .EdgeColour = m_edgeColour,
                    .ShadowSize = m_shadow,
                    .ShadowOffset = {0, -m_shadow / 6}});
}

float Image::GetPreferredLength(int axis) const {
  const bool isSliced = m_sliced && m_sprite.Border != SpriteBorder{};
  return m_sprite && !isSliced ? m_sprite.Size()[axis] : -1;
}

void Image::Sign(Signature& signature) const {
  signature.layout.Add(m_sprite.Picture.get(), m_sliced);
  signature.look.Add(m_sprite.Area.Min(), m_sprite.Area.Size(), m_keepsAspect, m_fill, m_fillFrom, m_radius, m_edge,
                     m_shadow, Colour(m_edgeColour));
  Graphic::Sign(signature);
}

void RawImage::Draw(Canvas2D& canvas, const Rect& area) {
  if (m_texture) canvas.Picture(area, m_texture, GetShownColour(), m_material);
}

void RawImage::Sign(Signature& signature) const {
  signature.look.Add(m_texture.get());
  Graphic::Sign(signature);
}

void Polyline::Draw(Canvas2D& canvas, const Rect& area) {
  std::vector<Vec2> points;
  auto draw = [&] {
    canvas.Line(points, m_width, GetShownColour());
    points.clear();
  };
  for (Vec2 point : m_points)
    std::isnan(point.y) ? draw() : points.push_back(area.Min() + (m_relative ? point * area.Size() : point));
  draw();
}

void Polyline::Sign(Signature& signature) const {
  signature.look.Add(m_width, m_relative, m_points.size());
  for (auto& point : m_points) signature.look.Add(point);
  Graphic::Sign(signature);
}

float CanvasGroup::GetAlphaOf(const Object& object) {
  float alpha = 1;
  for (auto* at = &object; at; at = at->GetParent())
    if (auto* group = at->Get<CanvasGroup>(); group && group->IsEnabled()) alpha *= group->m_alpha;
  return alpha;
}

// ---- Descriptions

void Graphic::Describe(Description<Graphic>& type) {
  type.Base<Widget>()
      .Field("colour", &Graphic::m_colour)
      .Field("catches", &Graphic::m_catches)
      .Operation("SetColour", &Graphic::SetColour)
      .Operation("GetColour", &Graphic::GetColour)
      .Operation("SetAlpha", &Graphic::SetAlpha);
}
void Text::Describe(Description<Text>& type) {
  type.Base<Graphic>()
      .Field("text", &Text::m_text)
      .Field("font", &Text::m_font)
      .Field("fontSize", &Text::m_fontSize)
      .Field("bestFit", &Text::m_bestFit)
      .Field("smallestFit", &Text::m_smallestFit)
      .Field("lineSpacing", &Text::m_lineSpacing)
      .Field("characterSpacing", &Text::m_characterSpacing)
      .Field("align", &Text::m_align)
      .Field("wrap", &Text::m_wrap)
      .Field("overflow", &Text::m_overflow)
      .Field("markup", &Text::m_markup)
      .Operation("SetText", &Text::SetText)
      .Operation("GetText", &Text::GetText)
      .Operation("SetFontSize", &Text::SetFontSize);
}
void Image::Describe(Description<Image>& type) {
  type.Base<Graphic>()
      .Field("sprite", &Image::m_sprite)
      .Field("sliced", &Image::m_sliced)
      .Field("keepsAspect", &Image::m_keepsAspect)
      .Field("fill", &Image::m_fill)
      .Field("fillFrom", &Image::m_fillFrom)
      .Field("radius", &Image::m_radius)
      .Field("edge", &Image::m_edge)
      .Field("edgeColour", &Image::m_edgeColour)
      .Field("shadow", &Image::m_shadow)
      .Operation("SetSprite", &Image::SetSprite)
      .Operation("SetFill", &Image::SetFill);
}
void RawImage::Describe(Description<RawImage>& type) {
  type.Base<Graphic>().Field("texture", &RawImage::m_texture).Operation("SetTexture", &RawImage::SetTexture);
}
void Polyline::Describe(Description<Polyline>& type) {
  type.Base<Graphic>()
      .Field("points", &Polyline::m_points)
      .Field("lineWidth", &Polyline::m_width)
      .Field("relative", &Polyline::m_relative);
}
void CanvasGroup::Describe(Description<CanvasGroup>& type) {
  type.Base<Widget>()
      .Field("alpha", &CanvasGroup::m_alpha)
      .Field("catchesPointer", &CanvasGroup::m_catches)
      .Operation("SetAlpha", &CanvasGroup::SetAlpha);
}
void Mask2D::Describe(Description<Mask2D>& type) { type.Base<Widget>().Field("softness", &Mask2D::m_softness); }

static const Registered<Graphic, Text, Image, RawImage, Polyline, CanvasGroup, Mask2D> registered;

}  // namespace vorlix
