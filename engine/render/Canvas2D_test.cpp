#include "engine/render/Canvas2D.h"

#include <gmock/gmock.h>

#include "engine/platform/Window.h"

namespace vorlix {
namespace {

Colour Hex(const char* text) {
  Colour colour;
  EXPECT_TRUE(ParseColour(text, colour)) << text;
  return colour;
}

struct Canvas : testing::Test {
  static Window& TheWindow() {
    static Window window({.Width = 64, .Height = 64, .OffScreen = true});
    return window;
  }
  Canvas() { TheWindow(); }

  Canvas2D canvas;
};

void Label(Canvas2D& canvas, const char* text, const Rect& box, const TextStyle& style) {
  canvas.Text(TextLayout(text, style, box.Size()), box.Min());
}

void DrawSamplePage(Canvas2D& canvas, float pixelsPerUnit) {
  const Colour ink = Hex("#f4f6fa"), muted = Hex("#9aa3b5"), accent = Hex("#05ebfa"), card = Hex("#1b2233");
  const Font* strong = Font::Get("Inter SemiBold");
  canvas.Begin({1920, 1080}, pixelsPerUnit);
  canvas.Fill({0, 0, 1920, 1080}, Hex("#0d111b"));
  Label(canvas, "Good morning, 小明", {120, 900, 1200, 90},
        {.Face = Font::Get("Inter Display Bold"), .Size = 64, .Tint = ink});
  Label(canvas, "Three rides this week · 本週騎了三次", {120, 850, 1200, 50}, {.Size = 28, .Tint = muted});

  const Canvas2D::BoxStyle cardStyle{
      .Fill = card, .Radius = 28, .ShadowSize = 48, .ShadowOffset = {0, -16}, .ShadowColour = {0, 0, 0, 0.45f}};
  canvas.Box({120, 260, 1040, 540}, cardStyle);
  Label(canvas, "River Loop", {176, 690, 700, 60}, {.Face = strong, .Size = 44, .Tint = ink});
  Label(canvas,
        "A flat lap along the water with two short rises. Good for a steady hour, or for a first ride with "
        "friends. 沿著河岸的平坦路線，適合輕鬆騎乘一小時。",
        {176, 540, 640, 130}, {.Size = 26, .Tint = muted, .LineSpacing = 1.15f});

  std::vector<Vec2> profile;
  for (int i = 0; i <= 200; ++i) {
    const float t = float(i) / 200;
    profile.emplace_back(176 + t * 928, 420 + 36 * std::sin(t * 9) + 18 * std::sin(t * 23));
  }
  std::vector<Canvas2D::Vertex> area;
  std::vector<uint16_t> triangles;
  for (const Vec2& point : profile) {
    const auto first = uint16_t(area.size());
    area.push_back({.Position = point, .Tint = {accent.r, accent.g, accent.b, 0.35f}});
    area.push_back({.Position = {point.x, 340}, .Tint = {accent.r, accent.g, accent.b, 0}});
    if (first)
      for (int corner : {-2, -1, 0, -1, 0, 1}) triangles.push_back(uint16_t(first + corner));
  }
  canvas.Mesh(area, triangles);
  canvas.Line(profile, 4, accent);
  Label(canvas, "6.2 km", {176, 290, 200, 40}, {.Size = 24, .Tint = ink});
  Label(canvas, "48 m up", {904, 290, 200, 40}, {.Size = 24, .Tint = ink, .Align = TextAlign::Right});

  canvas.Box({876, 668, 228, 72}, {.Fill = accent, .Radius = 36});
  Label(canvas, "Ride", {876, 668, 228, 72},
        {.Face = strong, .Size = 30, .Tint = Hex("#06222a"), .Align = TextAlign::Centre, .Place = TextPlace::Middle});
  auto edge = std::make_shared<Material>("Button");
  edge->SetColour("_EdgeColor", Hex("#3a4560"));
  canvas.Fill({876, 572, 228, 72}, {0, 0, 0, 0}, edge);
  Label(canvas, "Details", {876, 572, 228, 72},
        {.Face = strong, .Size = 30, .Tint = ink, .Align = TextAlign::Centre, .Place = TextPlace::Middle});

  canvas.Box({1220, 260, 580, 540}, cardStyle);
  Label(canvas, "This week", {1276, 700, 400, 50}, {.Face = strong, .Size = 34, .Tint = ink});
  const struct {
    const char* name;
    const char* value;
    float part;
    const char* colour;
  } bars[] = {{"Endurance", "1 h 40", 0.83f, "#35ac01"},
              {"Tempo", "38 min", 0.52f, "#fea100"},
              {"Threshold", "12 min", 0.2f, "#fe5400"}};
  float y = 612;
  for (const auto& bar : bars) {
    Label(canvas, bar.name, {1276, y, 300, 36}, {.Size = 24, .Tint = muted});
    Label(canvas, bar.value, {1444, y, 300, 36},
          {.Face = Font::Get("Inter Medium Tabular"), .Size = 24, .Tint = ink, .Align = TextAlign::Right});
    auto material = std::make_shared<Material>("Progress");
    material->SetFloat("_Progress", bar.part);
    material->SetColour("_Color0", Hex("#2a3348"));
    canvas.Fill({1276, y - 24, 468, 12}, Hex(bar.colour), material);
    y -= 110;
  }
  auto outlined = std::make_shared<Material>("Text");
  outlined->SetKeyword("OUTLINE_ON");
  outlined->SetFloat("_OutlineWidth", 0.5f);
  outlined->SetColour("_OutlineColor", Hex("#05ebfa"));
  canvas.Text(TextLayout("Well done! 做得好", {.Face = strong, .Size = 56, .Tint = Hex("#0d111b")}, {900, 80}),
              {120, 120}, outlined);
  Label(canvas, "8 pt small print stays readable, 12 pt too: 注意事項", {1220, 150, 600, 30},
        {.Size = 16, .Tint = muted});
}

TEST_F(Canvas, SamplePage) {
  RenderTarget target(1920, 1080);
  DrawSamplePage(canvas, 1);
  canvas.Draw(target);
  const Bitmap picture = target.Read();
  if (const char* folder = std::getenv("PICTURES")) picture.SavePng(fs::path(folder) / "sample_page.png");
}

}  // namespace
}  // namespace vorlix
