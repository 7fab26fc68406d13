#include "tools/routes/Sketch.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include <png.h>

#include "engine/base/Files.h"
#include "engine/base/values/Text.h"
#include FT_FREETYPE_H

namespace vorlix {

Sketch::Sketch(int width, int height, Colour background)
    : m_width(width), m_height(height), m_pixels(size_t(width) * size_t(height), background) {}

void Sketch::Blend(int x, int y, Colour colour, float share) {
  if (x < 0 || y < 0 || x >= m_width || y >= m_height || !(share > 0)) return;
  auto& under = m_pixels[size_t(y) * size_t(m_width) + size_t(x)];
  float alpha = colour.a * std::min(share, 1.f), all = alpha + under.a * (1 - alpha);
  if (all <= 0) return;
  float part = alpha / all;
  under = {glm::mix(under.r, colour.r, part), glm::mix(under.g, colour.g, part), glm::mix(under.b, colour.b, part),
           all};
}

void Sketch::Line(Vec2 from, Vec2 to, float thickness, Colour colour) {
  Vec2 points[] = {from, to};
  Lines(points, thickness, colour);
}

void Sketch::Lines(std::span<const Vec2> points, float thickness, Colour colour) {
  // Each pixel keeps its largest share, so that joints aren't painted twice.
  std::vector<float> shares(m_pixels.size());
  for (size_t i = 0; i + 1 < points.size(); ++i) {
    Vec2 from = points[i], to = points[i + 1], along = to - from;
    float reach = thickness / 2 + 1;
    int left = std::max(int(std::min(from.x, to.x) - reach), 0), top = std::max(int(std::min(from.y, to.y) - reach), 0);
    int right = std::min(int(std::max(from.x, to.x) + reach), m_width - 1);
    int bottom = std::min(int(std::max(from.y, to.y) + reach), m_height - 1);
    for (int y = top; y <= bottom; ++y)
      for (int x = left; x <= right; ++x) {
        Vec2 pixel(float(x) + 0.5f, float(y) + 0.5f);
        float t = std::clamp(Ratio(glm::dot(pixel - from, along), glm::dot(along, along)), 0.f, 1.f);
        float share = thickness / 2 + 0.5f - glm::distance(pixel, from + along * t);
        auto& most = shares[size_t(y) * size_t(m_width) + size_t(x)];
        most = std::max(most, std::min(share, 1.f));
      }
  }
  for (int y = 0; y < m_height; ++y)
    for (int x = 0; x < m_width; ++x) Blend(x, y, colour, shares[size_t(y) * size_t(m_width) + size_t(x)]);
}

void Sketch::Disc(Vec2 middle, float radius, Colour colour) { Line(middle, middle, 2 * radius, colour); }

void Sketch::FillBelow(const std::function<float(float)>& top, const std::function<Colour(float, float)>& colour,
                       float bottom) {
  for (int x = 0; x < m_width; ++x) {
    float edge = top(float(x) + 0.5f);
    for (int y = std::max(int(edge), 0); y < std::min(m_height, int(std::min(bottom, 1e6f))); ++y)
      Blend(x, y, colour(float(x) + 0.5f, float(y) + 0.5f), float(y) + 1 - edge);
  }
}

static FT_Face FindFont() {
  static FT_Face face = [] {
    FT_Library library = nullptr;
    FT_Face found = nullptr;
    FcConfig* fonts = FcInitLoadConfigAndFonts();
    FcPattern* wanted = FcNameParse(reinterpret_cast<const FcChar8*>("Inter:medium"));
    FcConfigSubstitute(fonts, wanted, FcMatchPattern);
    FcDefaultSubstitute(wanted);
    FcResult result;
    FcPattern* font = FcFontMatch(fonts, wanted, &result);
    FcChar8* file = nullptr;
    int index = 0;
    if (font && FcPatternGetString(font, FC_FILE, 0, &file) == FcResultMatch && FT_Init_FreeType(&library) == 0) {
      FcPatternGetInteger(font, FC_INDEX, 0, &index);
      if (FT_New_Face(library, reinterpret_cast<const char*>(file), index & 0xffff, &found) != 0) found = nullptr;
    }
    if (font) FcPatternDestroy(font);
    FcPatternDestroy(wanted);
    FcConfigDestroy(fonts);
    return found;
  }();
  return face;
}

void Sketch::Label(Vec2 place, std::string_view text, float size, Colour colour, Align align) {
  FT_Face font = FindFont();
  if (!font || FT_Set_Char_Size(font, 0, FT_F26Dot6(size * 64), 72, 72) != 0) return;
  auto letters = ToUtf32(text);
  if (align != Align::Left) {
    float width = 0;
    for (char32_t letter : letters)
      if (FT_Load_Char(font, letter, FT_LOAD_DEFAULT) == 0) width += float(font->glyph->advance.x) / 64;
    place.x -= align == Align::Middle ? width / 2 : width;
  }
  for (char32_t letter : letters) {
    if (FT_Load_Char(font, letter, FT_LOAD_RENDER) != 0) continue;
    auto* glyph = font->glyph;
    for (int y = 0; y < int(glyph->bitmap.rows); ++y)
      for (int x = 0; x < int(glyph->bitmap.width); ++x)
        Blend(int(std::lround(place.x)) + glyph->bitmap_left + x, int(std::lround(place.y)) - glyph->bitmap_top + y,
              colour, float(glyph->bitmap.buffer[y * glyph->bitmap.pitch + x]) / 255);
    place.x += float(glyph->advance.x) / 64;
  }
}

std::vector<uint8_t> Sketch::GetBytes() const {
  std::vector<uint8_t> bytes;
  bytes.reserve(m_pixels.size() * 4);
  for (auto pixel : m_pixels)
    for (float part : {pixel.r, pixel.g, pixel.b, pixel.a})
      bytes.push_back(uint8_t(std::lround(std::clamp(part, 0.f, 1.f) * 255)));
  return bytes;
}

void Sketch::SavePng(const std::filesystem::path& file) const {
  const auto bytes = GetBytes();
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = png_uint_32(m_width), image.height = png_uint_32(m_height);
  image.format = PNG_FORMAT_RGBA;
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  Bytes encoded(size);
  if (!png_image_write_to_memory(&image, encoded.data(), &size, 0, bytes.data(), 0, nullptr))
    throw std::runtime_error("can't make the picture " + file.string() + ": " + image.message);
  encoded.resize(size);
  WriteFile(file, encoded);
}

}  // namespace vorlix
