/*
 * Packs small pictures into large square textures and hands out where each one lies. A request
 * turns its parameters into a key and looks that up on the one shelf; only when it's missing there
 * is the coverage rendered or computed, then added. The shelf fills its newest page and drops the
 * oldest once the limit is reached. A returned piece stays valid until its page is dropped, which
 * a later request can cause, so it's to be used at once and not kept.
 */
#include "engine/render/Atlas.h"

#include <deque>

#include "engine/render/Faces.h"

namespace vorlix {
namespace {

constexpr int PAGE_SIZE = 2048;
constexpr size_t MOST_PAGES = 4;  // then the oldest goes; a canvas that still shows it keeps it

struct Key {
  enum Kind : uint32_t { Glyph, Distance, Corner, Shadow, White } kind;
  // What these hold depends on the kind. Fractions are rounded to whole steps first, so that
  // nearly equal requests share a piece.
  uint32_t a, b, c;
  bool operator==(const Key&) const = default;
};
struct KeyHash {
  size_t operator()(const Key& key) const {
    uint64_t hash = (uint64_t(key.a) << 32 | key.b) * 0x9e3779b97f4a7c15u;
    hash ^= (uint64_t(key.kind) << 32 | key.c) * 0xc2b2ae3d27d4eb4fu;
    return size_t(hash ^ hash >> 29);
  }
};

/// Places rectangles in rows of similar height.
struct Page {
  struct Row {
    int y, height, used;
  };
  TexturePtr texture =
      std::make_shared<Texture>(Bitmap(PAGE_SIZE, PAGE_SIZE), TextureOptions{.Readable = true, .Blank = true});
  std::vector<Row> rows;
  int usedHeight = 0;

  std::optional<glm::ivec2> Reserve(int width, int height) {
    for (Row& row : rows) {
      // A row may be taller than needed by a quarter and two pixels: a height of 20 fits into rows
      // of 20 to 27. Looser rows would waste space, stricter ones would open too many.
      if (row.height < height || row.height > height + height / 4 + 2 || row.used + width > PAGE_SIZE) continue;
      row.used += width;
      return glm::ivec2(row.used - width, row.y);
    }
    if (usedHeight + height > PAGE_SIZE || width > PAGE_SIZE) return {};
    rows.push_back({usedHeight, height, width});
    usedHeight += height;
    return glm::ivec2(0, rows.back().y);
  }
};

struct Shelf {
  std::deque<Page> pages;
  std::unordered_map<Key, AtlasPiece, KeyHash> pieces;

  const AtlasPiece* Find(const Key& key) {
    auto known = pieces.find(key);
    return known == pieces.end() ? nullptr : &known->second;
  }

  /// Coverage becomes white with this alpha. A clear pixel stays free around it, since smoothing looks that far.
  const AtlasPiece& Add(const Key& key, const GlyphBitmap& picture) {
    AtlasPiece piece{nullptr, {}, picture.Width, picture.Height, picture.Left, picture.Top};
    if (picture.Width > 0 && picture.Height > 0) {
      // One pixel more on each side: a picture of 10 by 12 takes 12 by 14 and starts one pixel
      // further in. Reserve only places on the last page, so `pages.back()` is the right one
      // below.
      const glm::ivec2 place = Reserve(picture.Width + 2, picture.Height + 2) + 1;
      Page& page = pages.back();
      Bitmap pixels(picture.Width, picture.Height);
      for (size_t i = 0; i < picture.Coverage.size(); ++i)
        std::fill_n(&pixels.Rgba[i * 4], 3, uint8_t(255)), pixels.Rgba[i * 4 + 3] = picture.Coverage[i];
      page.texture->SetPart(place.x, place.y, pixels);
      constexpr float SCALE = 1.f / PAGE_SIZE;
      piece.Page = &page.texture;
      // Places count rows from the top, texture coordinates from the bottom, hence the turned y.
      piece.Uv = {float(place.x) * SCALE, float(PAGE_SIZE - place.y - picture.Height) * SCALE,
                  float(picture.Width) * SCALE, float(picture.Height) * SCALE};
    }
    // Empty pictures are remembered too, with a null page, so that a space isn't rendered again
    // each time.
    return pieces.insert_or_assign(key, piece).first->second;
  }

  glm::ivec2 Reserve(int width, int height) {
    if (!pages.empty()) {
      if (auto place = pages.back().Reserve(width, height)) return *place;
    }
    if (pages.size() == MOST_PAGES) {
      // Must come before the page goes, since its pieces are known by the address of its texture.
      // The other pages don't move: a deque keeps its elements in place when one is taken or added
      // at an end.
      std::erase_if(pieces, [&](auto& entry) { return entry.second.Page == &pages.front().texture; });
      pages.pop_front();
    }
    return pages.emplace_back().Reserve(width, height).value_or(glm::ivec2(0, 0));
  }
};

Shelf& TheShelf() {
  static Shelf* shelf = new Shelf;
  return *shelf;
}

/// How far a point lies outside of a round corner whose rectangle reaches without end to the upper right; negative
/// inside.
float OutsideOfCorner(float x, float y, float radius) {
  const float dx = radius - x, dy = radius - y;
  // Beyond the centre of the arc only the nearer straight side counts. With radius 10, the point
  // (20, 3) gives max(-10, 7) - 10 = -3: three inside of the lower side.
  if (dx <= 0 || dy <= 0) return std::max(dx, dy) - radius;
  return std::sqrt(dx * dx + dy * dy) - radius;
}

uint8_t ToCoverage(float part) { return uint8_t(std::lround(std::clamp(part, 0.f, 1.f) * 255)); }

/// Three passes of a sliding average come close to what a soft light makes.
void Blur(std::vector<float>& picture, int size, int reach) {
  std::vector<float> line(static_cast<size_t>(size));
  auto smooth = [&](size_t start, size_t step) {
    for (int pass = 0; pass < 3; ++pass) {
      for (int i = 0; i < size; ++i) line[size_t(i)] = picture[start + size_t(i) * step];
      for (int i = 0; i < size; ++i) {
        float sum = 0;
        // Reads from the copy in `line`, as `picture` is being overwritten. Past the ends the
        // border pixel repeats.
        for (int k = i - reach; k <= i + reach; ++k) sum += line[size_t(std::clamp(k, 0, size - 1))];
        picture[start + size_t(i) * step] = sum / float(2 * reach + 1);
      }
    }
  };
  for (int i = 0; i < size; ++i) smooth(size_t(i) * size_t(size), 1);
  for (int i = 0; i < size; ++i) smooth(size_t(i), size_t(size));
}

}  // namespace

const AtlasPiece& Atlas::Glyph(int face, unsigned glyph, float pixels, int shift) {
  // The size in eighths of a pixel above two bits of shift, so `shift` must be 0 to 3: 12.5 pixels
  // with shift 3 give 100 * 4 + 3 = 403.
  const Key key{Key::Glyph, uint32_t(face), glyph, uint32_t(std::lround(pixels * 8)) << 2 | uint32_t(shift)};
  if (const AtlasPiece* known = TheShelf().Find(key)) return *known;
  return TheShelf().Add(key, Faces::Render(face, glyph, pixels, float(shift) / 4));
}

const AtlasPiece& Atlas::Distance(int face, unsigned glyph) {
  const Key key{Key::Distance, uint32_t(face), glyph, 0};
  if (const AtlasPiece* known = TheShelf().Find(key)) return *known;
  return TheShelf().Add(key, Faces::RenderDistance(face, glyph, DISTANCE_SIZE, DISTANCE_SPREAD));
}

const AtlasPiece& Atlas::Corner(float radius, float edge) {
  const Key key{Key::Corner, uint32_t(std::lround(radius * 4)), uint32_t(std::lround(edge * 4)), 0};
  if (const AtlasPiece* known = TheShelf().Find(key)) return *known;
  // A clear pixel, the arc and two equal pixels: radius 8 makes 11.
  const int size = int(std::ceil(std::max(radius, edge))) + 3;
  GlyphBitmap corner{size, size};
  for (int row = size - 1; row >= 0; --row)
    for (int x = 0; x < size; ++x) {
      // Pixel 0 is the clear one, so the shape begins at the left border of pixel 1, whose centre
      // is at 0.5. Rows are written from the top down.
      const float outside = OutsideOfCorner(float(x) - 0.5f, float(row) - 0.5f, radius);
      float covered = std::clamp(0.5f - outside, 0.f, 1.f);
      if (edge > 0) covered -= std::clamp(0.5f - (outside + edge), 0.f, 1.f);
      corner.Coverage.push_back(ToCoverage(covered));
    }
  return TheShelf().Add(key, corner);
}

const AtlasPiece& Atlas::Shadow(float radius, float blur) {
  const Key key{Key::Shadow, uint32_t(std::lround(radius * 2)), uint32_t(std::lround(blur * 2)), 0};
  if (const AtlasPiece* known = TheShelf().Find(key)) return *known;
  // Wide shadows are computed small: a blur of 48 has scale 4 and reaches 12 pixels here.
  const float scale = ShadowScale(blur), reach = blur / scale, round = radius / scale;
  const int size = int(std::ceil(2 * reach + round)) + 2;
  // Computed with room beyond the straight sides, so that the blur finds them going on.
  const int whole = size + int(std::ceil(reach));
  std::vector<float> picture(size_t(whole) * size_t(whole));
  for (int y = 0; y < whole; ++y)
    for (int x = 0; x < whole; ++x)
      picture[size_t(y) * size_t(whole) + size_t(x)] =
          std::clamp(0.5f - OutsideOfCorner(float(x) + 0.5f - reach, float(y) + 0.5f - reach, round), 0.f, 1.f);
  // Three passes of a third each add up to about `reach`, so the shadow fades out just within its
  // margin.
  Blur(picture, whole, std::max(1, int(std::lround(reach / 3))));
  GlyphBitmap corner{size, size};
  for (int row = size - 1; row >= 0; --row)
    for (int x = 0; x < size; ++x)
      corner.Coverage.push_back(ToCoverage(picture[size_t(row) * size_t(whole) + size_t(x)]));
  return TheShelf().Add(key, corner);
}

const AtlasPiece& Atlas::White() {
  const Key key{Key::White, 0, 0, 0};
  if (const AtlasPiece* known = TheShelf().Find(key)) return *known;
  GlyphBitmap white{4, 4};
  white.Coverage.assign(16, 255);
  return TheShelf().Add(key, white);
}

}  // namespace vorlix
