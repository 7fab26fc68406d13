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
  Canvas() { TheWindow(), canvas.Begin({64, 64}); }

  /// Draws the canvas on a black target of 64 x 64 pixels; places are asked with y upwards, as they were drawn.
  void Draw() {
    target.emplace(64, 64);
    target->Clear({0, 0, 0, 1});
    canvas.Draw(*target);
    picture = target->Read();
  }
  std::string At(int x, int y) const {
    const Colour c = picture.At(x, 63 - y);
    const auto part = [](float v) { return int(std::lround(v * 255)); };
    return fmt::format("{:02x}{:02x}{:02x}", part(c.r), part(c.g), part(c.b));
  }

  Canvas2D canvas;
  std::optional<RenderTarget> target;
  Bitmap picture;
};

const Colour RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1}, CLEAR{0, 0, 0, 0};

/// Four squares: red and green above, blue and white below.
Bitmap Squares(int size) {
  Bitmap pixels(size * 2, size * 2, Colour{});
  for (int y = 0; y < size * 2; ++y)
    for (int x = 0; x < size * 2; ++x)
      if (x < size || y < size) pixels.Set(x, y, y < size ? (x < size ? RED : GREEN) : BLUE);
  return pixels;
}

TEST_F(Canvas, BoxesHaveExactSidesRoundCornersAndAnEdge) {
  canvas.Box({8, 8, 40, 24}, {.Fill = RED, .Radius = 8, .Edge = 2, .EdgeColour = GREEN});
  canvas.Box({8, 40, 40, 20}, {.Fill = BLUE, .Radius = 10});
  Draw();
  EXPECT_EQ(At(7, 20), "000000");
  EXPECT_EQ(At(8, 20), "00ff00");
  EXPECT_EQ(At(9, 20), "00ff00");
  EXPECT_EQ(At(10, 20), "ff0000");
  EXPECT_EQ(At(47, 20), "00ff00");
  EXPECT_EQ(At(48, 20), "000000");
  EXPECT_EQ(At(28, 31), "00ff00");
  EXPECT_EQ(At(28, 32), "000000");
  for (int x : {8, 47})
    for (int y : {8, 31, 40, 59}) EXPECT_EQ(At(x, y), "000000") << x << " " << y;
  // The pill touches its side in the middle. A corner's colour is a trifle off, depending on where the atlas keeps it.
  EXPECT_THAT(At(9, 50), testing::AnyOf("0000ff", "0000fe"));
  EXPECT_EQ(At(28, 40), "0000ff");
}

TEST_F(Canvas, TurnedAndScaledThingsStayInPlace) {
  canvas.Push();
  canvas.Transform(MoveBy({32, 32}));
  canvas.Transform(TurnBy(90));
  canvas.Box({4, -4, 20, 8}, {.Fill = RED, .Radius = 2});  // to the right, so turned it's above
  canvas.Pop();
  canvas.Transform(ScaleBy({0.5f, 0.5f}));
  canvas.Fill({0, 0, 20, 20}, GREEN);
  Draw();
  EXPECT_EQ(At(32, 45), "ff0000");
  EXPECT_EQ(At(45, 32), "000000");
  EXPECT_EQ(At(9, 9), "00ff00");
  EXPECT_EQ(At(10, 9), "000000");
}

TEST_F(Canvas, PicturesStandUprightAndSlicesKeepTheirBorders) {
  auto squares = std::make_shared<Texture>(Squares(4), TextureOptions{.Point = true});
  canvas.Picture({0, 32, 32, 32}, squares);
  Sprite white(squares);
  white.Area = {4, 0, 4, 4};
  canvas.Picture({32, 32, 16, 16}, white, BLUE);
  canvas.Picture({0, 0, 32, 24}, Sprite(squares, {.Left = 4, .Bottom = 4, .Right = 2, .Top = 4}));
  Draw();
  EXPECT_EQ(At(4, 60), "ff0000");
  EXPECT_EQ(At(28, 60), "00ff00");
  EXPECT_EQ(At(4, 36), "0000ff");
  EXPECT_EQ(At(28, 36), "ffffff");
  EXPECT_EQ(At(40, 40), "0000ff");
  EXPECT_EQ(At(3, 23), "ff0000");  // the left border stays 4 wide, whatever the width
  EXPECT_EQ(At(4, 23), "00ff00");
  EXPECT_EQ(At(3, 3), "0000ff");
  EXPECT_EQ(At(5, 3), "ffffff");
}

TEST_F(Canvas, PartsFillClockwiseFromBelow) {
  canvas.PartOfPicture({0, 0, 32, 32}, {}, 0.25f, Canvas2D::FillFrom::BottomClockwise, RED);
  canvas.PartOfPicture({32, 0, 32, 32}, {}, 0.75f, Canvas2D::FillFrom::BottomClockwise, RED);
  canvas.PartOfPicture({0, 40, 64, 8}, {}, 0.5f, Canvas2D::FillFrom::Left, RED);
  Draw();
  EXPECT_EQ(At(4, 4), "ff0000");  // clockwise from below is to the left
  EXPECT_EQ(At(4, 28), "000000");
  EXPECT_EQ(At(28, 4), "000000");
  EXPECT_EQ(At(60, 28), "ff0000");
  EXPECT_EQ(At(60, 4), "000000");
  EXPECT_EQ(At(31, 44), "ff0000");
  EXPECT_EQ(At(32, 44), "000000");
}

TEST_F(Canvas, ClipsAndFadesWhatLiesInside) {
  canvas.Push();
  canvas.Clip({8, 8, 16, 16});
  canvas.Clip({0, 0, 16, 64});
  canvas.Fade(0.5f);
  canvas.Fill({0, 0, 64, 64}, RED);
  canvas.Pop();
  canvas.Push();
  canvas.Clip({32, 0, 32, 64}, {8, 0});
  canvas.Fill({0, 32, 64, 32}, GREEN);
  canvas.Pop();
  canvas.Fill({0, 0, 4, 4}, BLUE);
  Draw();
  EXPECT_EQ(At(8, 8), "800000");
  EXPECT_EQ(At(15, 23), "800000");
  EXPECT_EQ(At(16, 12), "000000");
  EXPECT_EQ(At(12, 24), "000000");
  EXPECT_EQ(At(31, 40), "000000");
  EXPECT_EQ(At(48, 40), "00ff00");
  EXPECT_LT(At(33, 40), At(37, 40));
  EXPECT_EQ(At(0, 0), "0000ff");
}

TEST_F(Canvas, KeepsTheOrderOfWhatOverlapsAndJoinsTheRest) {
  auto squares = std::make_shared<Texture>(Squares(4), TextureOptions{.Point = true});
  for (float x : {0.f, 20.f, 40.f}) {
    canvas.Fill({x, 0, 16, 16}, RED);
    canvas.Picture({x, 0, 8, 8}, squares);
    canvas.Fill({x, 0, 2, 2}, GREEN);
  }
  Draw();
  EXPECT_EQ(canvas.Count().Batches, 3);
  for (int x : {0, 20, 40}) {
    EXPECT_EQ(At(x + 12, 12), "ff0000");
    EXPECT_EQ(At(x + 6, 2), "ffffff");
    EXPECT_EQ(At(x + 1, 1), "00ff00");
  }
}

TEST_F(Canvas, MaterialsChangeWithoutANewRecording) {
  auto bar = std::make_shared<Material>("Progress");
  bar->SetFloat("_Progress", 0.25f);
  bar->SetFloat("_Radius", 0);
  bar->SetColour("_Color0", BLUE);
  canvas.Fill({0, 0, 64, 8}, RED, bar);
  Draw();
  EXPECT_EQ(At(10, 4), "ff0000");
  EXPECT_EQ(At(40, 4), "0000ff");
  bar->SetFloat("_Progress", 0.75f);
  Draw();
  EXPECT_EQ(At(40, 4), "ff0000");
  EXPECT_EQ(canvas.Count().Uploads, 1);
}

TEST_F(Canvas, OwnShadersGetArraysTexturesAndKeywords) {
  Shaders::Register("test chart", R"(
uniform samplerBuffer _Heights;
uniform sampler2D _Icon;
uniform float _Usual = 1.0;
vec4 Paint() {
#ifdef ICON_ON
  return texture(_Icon, place) * _Usual;
#else
  return place.y < texelFetch(_Heights, int(place.x * float(textureSize(_Heights)))).x ? Solid(tint) : vec4(0);
#endif
}
)");
  auto chart = std::make_shared<Material>("test chart");
  chart->SetFloats("_Heights", {0.25f, 0.75f});
  chart->SetTexture("_Icon", std::make_shared<Texture>(Squares(4)));
  canvas.Fill({0, 0, 64, 64}, RED, chart);
  Draw();
  EXPECT_EQ(At(16, 32), "000000");
  EXPECT_EQ(At(48, 32), "ff0000");
  chart->SetFloats("_Heights", {0.75f, 0.25f});
  Draw();
  EXPECT_EQ(At(16, 32), "ff0000");
  chart->SetKeyword("ICON_ON");
  Draw();
  EXPECT_EQ(At(2, 2), "0000ff");
  EXPECT_EQ(At(61, 61), "00ff00");
}

TEST_F(Canvas, TextIsSharpAndStaysInItsBox) {
  const TextLayout layout("HIH", {.Face = Font::Get("Inter Bold"), .Size = 40, .Tint = GREEN}, {64, 60});
  canvas.Text(layout, {0, 0});
  Draw();
  int full = 0, partly = 0;
  const Rect bounds = layout.Bounds();
  for (int y = 0; y < 64; ++y)
    for (int x = 0; x < 64; ++x) {
      if (At(x, y) == "000000") continue;
      EXPECT_TRUE(bounds.Contains({float(x) + 0.5f, float(y) + 0.5f}));
      ++(At(x, y) == "00ff00" ? full : partly);
    }
  EXPECT_GT(full, 400);
  EXPECT_LT(partly, full / 2);
}

TEST_F(Canvas, OldTextStaysWhenManyNewGlyphsNeedItsPlace) {
  canvas.Text(TextLayout("old", {.Size = 30, .Tint = GREEN}, {64, 60}), {0, 0});
  Draw();
  const Bitmap before = picture;
  Canvas2D other;
  for (int size = 390; size > 240; --size) {
    other.Begin({64, 64});
    other.Text(TextLayout("WMQ", {.Size = float(size)}, {2000, 500}), {0, 0});
  }
  Draw();
  EXPECT_EQ(picture.Rgba, before.Rgba);
}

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
  Label(canvas, "Even the small print stays readable. 注意事項", {1220, 150, 600, 30}, {.Size = 16, .Tint = muted});
}

/// PICTURES=/tmp engine_render_tests --gtest_filter='*Sample*' leaves it there to look at.
TEST_F(Canvas, SamplePageTakesFewCalls) {
  const char* folder = std::getenv("PICTURES");
  for (int height : {1080, 720}) {
    const RenderTarget page(height * 16 / 9, height);
    DrawSamplePage(canvas, float(height) / 1080);
    canvas.Draw(page);
    EXPECT_LE(canvas.Count().Batches, 12);
    if (folder) page.SavePng(fs::path(folder) / fmt::format("sample_page_{}.png", height));
  }
}

}  // namespace
}  // namespace vorlix
