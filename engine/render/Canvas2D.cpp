/*
 * Turns drawing calls into corners and indices, gathered in batches until Draw hands them to a
 * target. Begin starts a page and resets the stack of states; each call then applies the current
 * transform on the processor, so that corners are stored in page units, with y upwards. Shapes
 * come down to the same steps: work out the bounds, let the body's Find choose a batch or reject
 * the shape, append corners to the list that all batches share, and append indices to that batch.
 * Small shapes and plain colour without a material often borrow their texture from the atlas.
 */
#include "engine/render/Canvas2D.h"

#include <utility>

#include "engine/render/Atlas.h"
#include "engine/render/PageBatches.h"

namespace vorlix {

// An Affine is three columns: where the x axis goes, where the y axis goes, and the offset.
Affine MoveBy(Vec2 offset) { return {1, 0, 0, 1, offset.x, offset.y}; }
// Counterclockwise, as y points upwards: 90 degrees take (1, 0) to (0, 1).
Affine TurnBy(float degrees) {
  const float s = std::sin(glm::radians(degrees)), c = std::cos(glm::radians(degrees));
  return {c, s, -s, c, 0, 0};
}
Affine ScaleBy(Vec2 factor) { return {factor.x, 0, 0, factor.y, 0, 0}; }
// The inner one acts first. Moving by 10 outside of scaling by 2 takes x = 1 to 12; the other way
// round it would be 22. Only the third column is a point and so gets the outer offset.
Affine Combine(const Affine& outer, const Affine& inner) {
  return {outer[0] * inner[0].x + outer[1] * inner[0].y, outer[0] * inner[1].x + outer[1] * inner[1].y,
          Apply(outer, inner[2])};
}
Vec2 Apply(const Affine& transform, Vec2 point) {
  return transform[0] * point.x + transform[1] * point.y + transform[2];
}
Rect BoundsOf(const Affine& transform, const Rect& area) {
  // All four corners are needed, since after a turn any of them may be the outermost.
  const Vec2 a = Apply(transform, area.Min()), b = Apply(transform, area.Max());
  const Vec2 c = Apply(transform, {area.X, area.Y + area.Height}), d = Apply(transform, {area.X + area.Width, area.Y});
  const Vec2 min = glm::min(glm::min(a, b), glm::min(c, d)), max = glm::max(glm::max(a, b), glm::max(c, d));
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

namespace {

uint8_t ToByte(float part) { return uint8_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); }

Rect Common(const Rect& a, const Rect& b) {
  // The maximum never falls below the minimum, so areas that don't meet give an empty rectangle
  // instead of a negative size.
  const Vec2 min = glm::max(a.Min(), b.Min()), max = glm::max(min, glm::min(a.Max(), b.Max()));
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

}  // namespace

struct Canvas2D::Body {
  using Batch = PageBatches::Batch;
  struct State {
    // From local units to page units.
    Affine transform{1, 0, 0, 1, 0, 0};
    float fade = 1;
    // In page units and always upright, whatever the transform.
    std::optional<PageBatches::Clip> clip;
  };

  PageBatches batches;
  float pixelsPerUnit = 1;
  // Never empty: Begin leaves one state and Pop keeps the last.
  std::vector<State> states{State{}};

  State& state() { return states.back(); }
  /// Neither turned nor mirrored: then edges can be set on whole pixels.
  bool IsUpright() const {
    const Affine& t = states.back().transform;
    return t[0].y == 0 && t[1].x == 0 && t[0].x > 0 && t[1].y > 0;
  }
  /// Screen pixels for one unit under the current transform.
  float Scale() const {
    const Affine& t = states.back().transform;
    // The root of the determinant, so uneven scaling gives the mean of both: factors 2 and 8 count
    // as 4. Turning and mirroring change nothing.
    return std::sqrt(std::abs(t[0].x * t[1].y - t[0].y * t[1].x)) * pixelsPerUnit;
  }
  float Snap(float at) const { return std::round(at * pixelsPerUnit) / pixelsPerUnit; }

  /// Where something with these bounds on the page is to be added; null when nothing of it would show.
  Batch* Find(const Rect& bounds, const TexturePtr* texture, const MaterialPtr* material, Colour tint) {
    const State& s = state();
    if (s.fade <= 0 || (s.clip && !bounds.Touches(s.clip->area))) return nullptr;
    std::optional<PageBatches::Clip> clip;  // only for what it really cuts
    if (s.clip) {
      // Inside of the soft rim the clip has no effect. With a clip from 0 to 100 and a softness of
      // 10, something from 20 to 60 is added without a clip, something from 5 to 60 with it.
      const Vec2 min = s.clip->area.Min() + s.clip->softness.min, max = s.clip->area.Max() - s.clip->softness.max;
      if (bounds.X < min.x || bounds.Y < min.y || bounds.X + bounds.Width > max.x || bounds.Y + bounds.Height > max.y)
        clip = s.clip;
    }
    Batch& batch = batches.Find(bounds, texture, material, clip);
    const bool isOpaque = tint.a >= 1 && s.fade >= 1;
    // Both marks hold for the whole batch: one translucent addition ends its being opaque, one
    // colour or fade makes it tinted.
    batch.isOpaque &= isOpaque, batch.isTinted |= !isOpaque || tint != Colour{};
    return &batch;
  }

  // `place` is the position within the shape from 0 to 1, clamped, and `whole` the size of the
  // shape, kept in eighths of a unit up to about 8191. The fade travels beside the tint and isn't
  // multiplied into it.
  PageBatches::Corner Make(Vec2 position, Vec2 uv, Colour tint, Vec2 place = {0, 0}, Vec2 whole = {0, 0}) {
    const auto part = [](float v) { return uint16_t(std::clamp(v, 0.f, 1.f) * 65535 + 0.5f); };
    const auto length = [](float v) { return uint16_t(std::clamp(v * 8, 0.f, 65535.f)); };
    return {position,
            uv,
            {ToByte(tint.r), ToByte(tint.g), ToByte(tint.b), ToByte(tint.a)},
            {part(place.x), part(place.y)},
            {length(whole.x), length(whole.y)},
            {ToByte(state().fade), 0, 0, 0}};
  }

  static void AddQuad(std::vector<uint32_t>& indices, uint32_t lowerLeft, uint32_t lowerRight, uint32_t upperLeft,
                      uint32_t upperRight) {
    // Two triangles that share the diagonal from lower left to upper right, both counterclockwise
    // as long as nothing is mirrored.
    const uint32_t quad[] = {lowerLeft, lowerRight, upperRight, lowerLeft, upperRight, upperLeft};
    indices.insert(indices.end(), std::begin(quad), std::end(quad));
  }

  /// A grid of lines at the given places: what sliced pictures, boxes and simple quads are made of. Places are local.
  struct Grid {
    // Where the lines cross the axes and the texture coordinates there. Only the first `columns`
    // and `rows` entries are read.
    std::array<float, 4> x, y, u, v;
    int columns = 4, rows = 4;  // lines of it that count
    bool hasMiddle = true;
  };
  void AddGrid(const Grid& grid, Colour tint, const TexturePtr* texture, const MaterialPtr* material,
               const Rect& whole) {
    const size_t lastX = size_t(grid.columns) - 1, lastY = size_t(grid.rows) - 1;
    const Rect area{grid.x[0], grid.y[0], grid.x[lastX] - grid.x[0], grid.y[lastY] - grid.y[0]};
    Batch* batch = Find(BoundsOf(state().transform, area), texture, material, tint);
    if (!batch) return;
    // Indices count from the start of the shared list, so this must be taken before the corners
    // are added.
    const auto first = uint32_t(batches.Corners.size());
    // A side without length gives 0 here instead of a division by zero.
    const Vec2 scale{whole.Width > 0 ? 1 / whole.Width : 0, whole.Height > 0 ? 1 / whole.Height : 0};
    for (size_t j = 0; j <= lastY; ++j)
      for (size_t i = 0; i <= lastX; ++i) {
        const Vec2 at{grid.x[i], grid.y[j]};
        // A shadow's grid begins outside of `whole`; Make clamps the places that fall below 0 or
        // above 1.
        batches.Corners.push_back(
            Make(Apply(state().transform, at), {grid.u[i], grid.v[j]}, tint, (at - whole.Min()) * scale, whole.Size()));
      }
    const auto columns = uint32_t(grid.columns);
    for (uint32_t j = 0; j < lastY; ++j)
      for (uint32_t i = 0; i < lastX; ++i) {
        if (!grid.hasMiddle && i == 1 && j == 1) continue;
        // Cells without an extent add no triangles, but their corners stay, so that the numbering
        // below remains regular.
        if (grid.x[i] == grid.x[i + 1] || grid.y[j] == grid.y[j + 1]) continue;
        // Corners lie row by row: with 40 as the first and 4 columns, cell (2, 1) has 46 and 47
        // below, 50 and 51 above.
        const uint32_t corner = first + j * columns + i;
        AddQuad(batch->indices, corner, corner + 1, corner + columns, corner + columns + 1);
      }
  }

  /// Plain colour, without a look at a texture: software feels every pixel.
  void AddArea(const Rect& area, Colour tint) { AddPicture(area, {0, 0, 1, 1}, nullptr, tint); }
  void AddPicture(const Rect& area, const Rect& uv, const TexturePtr* texture, Colour tint,
                  const MaterialPtr* material = nullptr) {
    Grid grid;
    grid.columns = grid.rows = 2;
    grid.x = {area.X, area.X + area.Width}, grid.y = {area.Y, area.Y + area.Height};
    grid.u = {uv.X, uv.X + uv.Width}, grid.v = {uv.Y, uv.Y + uv.Height};
    AddGrid(grid, tint, texture, material, area);
  }

  /// A round rectangle, or only its edge when that has a width. Its sides lie on whole pixels, so just the corners need
  /// the atlas; what's between them is plain colour.
  void AddRound(const Rect& area, float radius, float edge, Colour tint) {
    const float scale = Scale(), pixel = 1 / scale;
    // Turned sides don't lie on whole pixels, so here the whole outline comes from the stretched
    // piece, whose clear pixel smooths it. The margin of one pixel puts that clear pixel outside
    // of the area.
    if (!IsUpright())
      return AddCorners(area, Atlas::Corner(radius * scale, edge * scale), pixel, pixel, tint, edge <= 0);
    const AtlasPiece& piece = Atlas::Corner(radius * scale, edge * scale);
    if (!piece.Page) return;
    // Without the clear pixel and the second of the two equal ones: a piece of 11 pixels covers 9.
    // Small areas cut it at their middle.
    const float corner = std::min({float(piece.Width - 2) * pixel, area.Width / 2, area.Height / 2});
    const float right = area.X + area.Width, top = area.Y + area.Height;
    const float width = area.Width - 2 * corner, height = area.Height - 2 * corner;
    if (edge > 0) {
      // The strips end where the corners begin. If they overlapped, a translucent colour would
      // show twice there.
      AddArea({area.X + corner, area.Y, width, edge}, tint), AddArea({area.X + corner, top - edge, width, edge}, tint);
      AddArea({area.X, area.Y + corner, edge, height}, tint),
          AddArea({right - edge, area.Y + corner, edge, height}, tint);
    } else {
      // A full-height strip in the middle and one on each side between the corners: 100 by 60 with
      // corners of 9 gives 82 by 60 and twice 9 by 42.
      AddArea({area.X + corner, area.Y, width, area.Height}, tint);
      AddArea({area.X, area.Y + corner, corner, height}, tint);
      AddArea({right - corner, area.Y + corner, corner, height}, tint);
    }
    // The piece begins with a clear pixel, which isn't needed here.
    const Vec2 unit = piece.Uv.Size() / Vec2(piece.Width, piece.Height), start = piece.Uv.Min() + unit;
    const Vec2 used = unit * corner * scale, end = start + used;
    AddPicture({area.X, area.Y, corner, corner}, {start.x, start.y, used.x, used.y}, piece.Page, tint);
    // A negative width runs through the texture backwards, which mirrors the one corner that the
    // atlas holds.
    AddPicture({right - corner, area.Y, corner, corner}, {end.x, start.y, -used.x, used.y}, piece.Page, tint);
    AddPicture({area.X, top - corner, corner, corner}, {start.x, end.y, used.x, -used.y}, piece.Page, tint);
    AddPicture({right - corner, top - corner, corner, corner}, {end.x, end.y, -used.x, -used.y}, piece.Page, tint);
  }

  /// The corner piece of the atlas at all four corners, mirrored, and its last pixels stretched between them. `margin`
  /// is how far the piece begins outside of the area; both are in units.
  void AddCorners(const Rect& area, const AtlasPiece& piece, float margin, float unitsPerPixel, Colour tint,
                  bool hasMiddle) {
    if (!piece.Page) return;
    const Rect outer = area.Grown(margin);
    const float reach = float(piece.Width - 1) * unitsPerPixel;  // up to the border between two equal pixels
    Grid grid;
    grid.hasMiddle = hasMiddle;
    auto place = [&](std::array<float, 4>& at, std::array<float, 4>& uv, float start, float length, float uvStart,
                     float uvLength) {
      // In a short side each corner gets half, and the texture is cut off at the same point
      // instead of being squeezed.
      const float used = std::min(reach, length / 2);
      at = {start, start + used, start + length - used, start + length};
      const float end = uvStart + uvLength * (used / unitsPerPixel) / float(piece.Width);
      // Into the piece, standing still across the middle, and back out: this mirrors it and
      // stretches its last pixels.
      uv = {uvStart, end, end, uvStart};
    };
    place(grid.x, grid.u, outer.X, outer.Width, piece.Uv.X, piece.Uv.Width);
    place(grid.y, grid.v, outer.Y, outer.Height, piece.Uv.Y, piece.Uv.Height);
    AddGrid(grid, tint, piece.Page, nullptr, area);
  }

  /// On whole pixels when it's upright, and never thinner than one.
  Rect Snapped(const Rect& area) {
    if (!IsUpright()) return area;
    const Affine& t = state().transform;
    const Vec2 a = Apply(t, area.Min()), b = Apply(t, area.Max());
    const float pixel = 1 / pixelsPerUnit;
    const Vec2 min{Snap(a.x), Snap(a.y)};
    // Both borders are rounded on their own, not the size, so neighbours that share a border still
    // meet without a gap. From 10.4 to 10.45 at one pixel per unit would vanish at 10; it becomes
    // 10 to 11.
    const Vec2 max{std::max(Snap(b.x), min.x + (area.Width > 0 ? pixel : 0)),
                   std::max(Snap(b.y), min.y + (area.Height > 0 ? pixel : 0))};
    const Vec2 factor{t[0].x, t[1].y};
    // Back to local units, because the caller applies the transform again. The factors can't be 0,
    // as IsUpright requires them to be positive.
    const Vec2 corner = (min - t[2]) / factor, size = (max - min) / factor;
    return {corner.x, corner.y, size.x, size.y};
  }

  void AddGlyphs(const TextLayout& layout, Vec2 place);
  void AddDistanceGlyphs(const TextLayout& layout, Vec2 place, const MaterialPtr& material);
};

Canvas2D::Canvas2D() : m_body(new Body) {}
Canvas2D::~Canvas2D() = default;

void Canvas2D::Begin(Vec2 size, float pixelsPerUnit) {
  m_body->batches.Begin(size);
  // Later steps divide by this, so it must stay above 0.
  m_body->pixelsPerUnit = std::max(pixelsPerUnit, 0.01f);
  // Also drops states that were pushed on the page before and never popped.
  m_body->states.assign(1, {});
}

void Canvas2D::Push() { m_body->states.push_back(m_body->state()); }
void Canvas2D::Pop() {
  // One Pop too many does nothing.
  if (m_body->states.size() > 1) m_body->states.pop_back();
}
void Canvas2D::Transform(const Affine& inner) { m_body->state().transform = Combine(m_body->state().transform, inner); }
// Fades multiply: two of 0.5 leave 0.25, until Pop brings back the earlier value.
void Canvas2D::Fade(float alpha) { m_body->state().fade *= std::clamp(alpha, 0.f, 1.f); }

void Canvas2D::Clip(const Rect& area, Vec2 softness) {
  auto& clip = m_body->state().clip;
  // Under a turned transform this is the upright rectangle around the area, so the clip lets
  // through more than the turned shape itself.
  const Rect onPage = BoundsOf(m_body->state().transform, m_body->Snapped(area));
  const Vec2 own = softness * m_body->Scale() / m_body->pixelsPerUnit;
  if (!clip) return void(clip = {onPage, {own, own}});
  // Each edge is as soft as the area that it belongs to.
  const Rect before = std::exchange(clip->area, Common(clip->area, onPage));
  for (int axis : {0, 1}) {
    const auto take = [&](float& soft, float inwards) {
      // A new edge that lies further in brings its own softness, one at the same place the larger
      // of both, one further out changes nothing. With 0 to 100 before and 20 to 120 now, the left
      // edge is the new one and the right edge stays as it was.
      if (inwards >= 0) soft = inwards > 0 ? own[axis] : std::max(soft, own[axis]);
    };
    take(clip->softness.min[axis], onPage.Min()[axis] - before.Min()[axis]);
    take(clip->softness.max[axis], before.Max()[axis] - onPage.Max()[axis]);
  }
}

void Canvas2D::Soften(Vec2 softness) {
  const Vec2 own = softness * m_body->Scale() / m_body->pixelsPerUnit;
  // Overrides all four edges of the current clip, so it has to follow Clip; without one it does
  // nothing.
  if (auto& clip = m_body->state().clip) clip->softness = {own, own};
}

void Canvas2D::Fill(const Rect& area, Colour colour, const MaterialPtr& material) {
  const Rect snapped = m_body->Snapped(area);
  m_body->AddPicture(snapped, {0, 0, 1, 1}, nullptr, colour, material ? &material : nullptr);
}

void Canvas2D::Box(const Rect& area, const BoxStyle& style) {
  const Rect box = m_body->Snapped(area);
  if (box.Width <= 0 || box.Height <= 0) return;
  const float scale = m_body->Scale(), pixel = scale > 0 ? 1 / scale : 1;
  constexpr float LARGEST = 500;  // pixels: a corner must fit into the atlas
  const float radius = std::min({style.Radius, box.Width / 2, box.Height / 2, LARGEST * pixel});
  // Then the filling covers what's behind it, and the middle of the shadow needn't be drawn.
  const bool isSolid = style.Fill.a >= 1 && m_body->state().fade >= 1;
  if (style.ShadowSize > 0 && style.ShadowColour.a > 0) {
    const float blur = std::min(style.ShadowSize * scale, LARGEST);
    Rect shadow = box;
    shadow.X += style.ShadowOffset.x, shadow.Y += style.ShadowOffset.y;
    // The piece begins `blur` pixels outside, and each of its pixels covers `ShadowScale` screen
    // pixels. A shadow of 24 units at 2 pixels per unit is a blur of 48: the margin is 24 units
    // and each pixel of the piece 2 units.
    m_body->AddCorners(shadow, Atlas::Shadow(radius * scale, blur), blur * pixel, Atlas::ShadowScale(blur) * pixel,
                       style.ShadowColour, !isSolid);
  }
  // Whole pixels, at least one: 0.3 units at 2 pixels per unit are 0.6 pixels and become 1.
  const float edge =
      style.Edge > 0 && style.EdgeColour.a > 0 ? std::max(std::round(style.Edge * scale), 1.f) * pixel : 0;
  if (style.Fill.a > 0) {
    // Under an edge the filling ends half way, or its colour would shine through at the rim.
    const float inset = style.EdgeColour.a >= 1 ? std::floor(edge * scale / 2) * pixel : 0;
    // The radius shrinks along, so that both curves keep the same centre.
    m_body->AddRound(box.Grown(-inset), std::max(radius - inset, 0.f), 0, style.Fill);
  }
  if (edge > 0) m_body->AddRound(box, radius, edge, style.EdgeColour);
}

void Canvas2D::Picture(const Rect& area, const Sprite& sprite, Colour tint, const MaterialPtr& material, bool sliced) {
  if (!sprite) return Fill(area, tint, material);
  const Vec2 texture = sprite.Picture->Size();
  const Vec2 from = sprite.Area.Min() / texture, to = sprite.Area.Max() / texture;
  const SpriteBorder& border = sprite.Border;
  const MaterialPtr* own = material ? &material : nullptr;
  if (!sliced || border == SpriteBorder{})
    return m_body->AddPicture(area, {from.x, from.y, to.x - from.x, to.y - from.y}, &sprite.Picture, tint, own);

  // A rectangle that is smaller than both borders together makes them smaller.
  Body::Grid grid;
  const Rect box = m_body->Snapped(area);
  const Vec2 borders{border.Left + border.Right, border.Bottom + border.Top};
  // One factor for all four borders, so corners keep their proportions: borders of 10 and 10 in a
  // box 12 wide shrink to 6 each.
  const float shrink =
      std::min({1.f, borders.x > 0 ? box.Width / borders.x : 1, borders.y > 0 ? box.Height / borders.y : 1});
  grid.x = {box.X, box.X + border.Left * shrink, box.X + box.Width - border.Right * shrink, box.X + box.Width};
  grid.y = {box.Y, box.Y + border.Bottom * shrink, box.Y + box.Height - border.Top * shrink, box.Y + box.Height};
  // Not shrunk: a smaller border still shows all of its part of the texture.
  grid.u = {from.x, from.x + border.Left / texture.x, to.x - border.Right / texture.x, to.x};
  grid.v = {from.y, from.y + border.Bottom / texture.y, to.y - border.Top / texture.y, to.y};
  m_body->AddGrid(grid, tint, &sprite.Picture, own, box);
}

void Canvas2D::Picture(const Rect& area, const TexturePtr& texture, Colour tint, const MaterialPtr& material) {
  // The sprite made here ends with the call, so no pointer to its texture may be kept beyond it.
  Picture(area, Sprite(texture), tint, material, false);
}

void Canvas2D::PartOfPicture(const Rect& area, const Sprite& sprite, float amount, FillFrom from, Colour tint,
                             const MaterialPtr& material) {
  amount = std::clamp(amount, 0.f, 1.f);
  if (amount == 0) return;
  if (amount == 1) return Picture(area, sprite, tint, material, false);

  // The outline of what shows, in parts of the rectangle.
  std::vector<Vec2> outline{{0, 0}, {amount, 0}, {amount, 1}, {0, 1}};
  if (from == FillFrom::BottomClockwise) {
    // From the middle to the rim; a turn of 0 points downwards.
    const auto rim = [](float turn) {
      const float angle = turn * 2 * glm::pi<float>();
      const Vec2 ray{-std::sin(angle), -std::cos(angle)};
      // Stretches the ray until its longer part is half a side, which puts it on the rim. A turn
      // of 0.25 points left and ends at (0, 0.5), so the turn is clockwise.
      return Vec2(0.5f, 0.5f) + ray * (0.5f / std::max(std::abs(ray.x), std::abs(ray.y)));
    };
    outline = {{0.5f, 0.5f}, rim(0)};
    // The corners of the rectangle lie at these turns. Each one already passed has to be in the
    // outline, or the last edge would cut it off. With 0.3 only the lower left one is: centre,
    // (0.5, 0), (0, 0), then about (0, 0.66).
    for (float corner : {0.125f, 0.375f, 0.625f, 0.875f})
      if (corner < amount) outline.push_back(rim(corner));
    outline.push_back(rim(amount));
  }
  const AtlasPiece& white = Atlas::White();
  const Vec2 texture = sprite ? sprite.Picture->Size() : Vec2(1, 1);
  // The sprite's part of its texture, or all from 0 to 1 for a material alone, or a single point
  // in the white spot for plain colour.
  const Rect uv = sprite     ? Rect{sprite.Area.X / texture.x, sprite.Area.Y / texture.y, sprite.Area.Width / texture.x,
                                sprite.Area.Height / texture.y}
                  : material ? Rect{0, 0, 1, 1}
                             : Rect{white.Uv.Centre().x, white.Uv.Centre().y, 0, 0};
  const TexturePtr* picture = sprite ? &sprite.Picture : material ? nullptr : white.Page;
  Body::Batch* batch =
      m_body->Find(BoundsOf(m_body->state().transform, area), picture, material ? &material : nullptr, tint);
  if (!batch) return;
  const auto first = uint32_t(m_body->batches.Corners.size());
  for (const Vec2& at : outline)
    m_body->batches.Corners.push_back(m_body->Make(Apply(m_body->state().transform, area.Min() + at * area.Size()),
                                                   uv.Min() + at * uv.Size(), tint, at, area.Size()));
  // A fan around the first point. For the clockwise filling that is the centre, which sees the
  // whole outline even past one half, when the shape is no longer convex.
  for (uint32_t i = 2; i < outline.size(); ++i)
    for (uint32_t corner : {first, first + i - 1, first + i}) batch->indices.push_back(corner);
}

void Canvas2D::Line(std::span<const Vec2> points, float width, Colour colour, bool closed) {
  const Affine& transform = m_body->state().transform;
  std::vector<Vec2> path;
  for (Vec2 point : points) {
    const Vec2 onPage = Apply(transform, point);
    // Points closer than a twentieth of a pixel are dropped, since a step without length has no
    // direction and would spoil the corners with NaN.
    if (path.empty() || glm::distance(path.back(), onPage) > 0.05f / m_body->pixelsPerUnit) path.push_back(onPage);
  }
  // A closed path that repeats its first point would have such a step at the seam.
  if (closed && path.size() > 2 && glm::distance(path.back(), path.front()) < 0.05f / m_body->pixelsPerUnit)
    path.pop_back();
  if (path.size() < 2) return;
  closed = closed && path.size() > 2;

  // Half of it to each side, and one more pixel over which it fades out. Thinner than a pixel means paler.
  const float pixel = 1 / m_body->pixelsPerUnit;
  const float wanted = width * m_body->Scale() * pixel;
  // A line a quarter of a pixel wide is drawn one pixel wide with a quarter of its alpha.
  if (wanted < pixel) colour.a *= wanted / pixel;
  const float half = std::max(wanted, pixel) / 2;
  // Distances from the middle line, from left to right. Three pixels wide gives 2, 1, -1, -2:
  // clear outside, full inside, with the true border half way.
  const float reach[4] = {half + pixel / 2, half - pixel / 2, pixel / 2 - half, -half - pixel / 2};

  Rect bounds{path[0].x, path[0].y, 0, 0};
  Vec2 max = path[0];
  for (Vec2 point : path) {
    bounds.X = std::min(bounds.X, point.x), bounds.Y = std::min(bounds.Y, point.y);
    max = glm::max(max, point);
  }
  bounds.Width = max.x - bounds.X, bounds.Height = max.y - bounds.Y;
  const AtlasPiece& white = Atlas::White();
  // The point of a bend lies less than twice as far out as a straight side, so twice the outermost
  // reach is enough.
  Body::Batch* batch = m_body->Find(bounds.Grown(half * 2 + pixel), white.Page, nullptr, colour);
  if (!batch) return;

  // The same colour without alpha, so that only the alpha changes across the rim.
  Colour clear = colour;
  clear.a = 0;
  const size_t count = path.size();
  uint32_t previous = 0;
  bool hasPrevious = false;
  auto addCut = [&](Vec2 at, Vec2 side, bool isEnd) {
    const auto first = uint32_t(m_body->batches.Corners.size());
    for (int i = 0; i < 4; ++i)
      m_body->batches.Corners.push_back(
          m_body->Make(at + side * reach[i], white.Uv.Centre(), i == 0 || i == 3 || isEnd ? clear : colour));
    // Joins this cut to the one before with three strips, so cuts must be added in the order of
    // the path.
    if (hasPrevious)
      for (uint32_t i = 0; i < 3; ++i)
        Body::AddQuad(batch->indices, previous + i, first + i, previous + i + 1, first + i + 1);
    previous = first, hasPrevious = true;
  };
  auto direction = [&](size_t from) { return glm::normalize(path[(from + 1) % count] - path[from]); };
  auto leftOf = [](Vec2 d) { return Vec2(-d.y, d.x); };
  // A closed path visits its first point again at the end, which draws the segment across the
  // seam.
  for (size_t k = 0; k < count + (closed ? 1 : 0); ++k) {
    const size_t i = k % count;
    if (!closed && (i == 0 || i == count - 1)) {
      // An open end has two cuts, half a pixel outside and half a pixel inside, between which the
      // line fades out lengthwise. At the start the outer one comes first, at the end last.
      const Vec2 along = direction(i == 0 ? 0 : count - 2);
      const Vec2 outwards = along * (i == 0 ? -pixel / 2 : pixel / 2);
      if (i == 0) addCut(path[i] + outwards, leftOf(along), true);
      addCut(path[i] - outwards, leftOf(along), false);
      if (i != 0) addCut(path[i] + outwards, leftOf(along), true);
      continue;
    }
    const Vec2 in = direction((i + count - 1) % count), out = direction(i);
    const Vec2 middle = leftOf(in) + leftOf(out);
    const float length2 = glm::dot(middle, middle);
    if (length2 > 1) {  // up to a right angle and a bit the sides meet in a point
      // This length keeps both sides at full width. At a right angle `middle` has a squared length
      // of 2 and the factor is 1, so the point lies 1.41 times as far out. The factor grows
      // without end as the path turns back, hence the limit.
      addCut(path[i], middle * (2 / length2), false);
    } else {  // a sharp bend is cut off, in two steps
      addCut(path[i], leftOf(in), false);
      addCut(path[i], leftOf(out), false);
    }
  }
}

void Canvas2D::Mesh(std::span<const Vertex> vertices, std::span<const uint16_t> indices, const TexturePtr& texture,
                    const MaterialPtr& material) {
  if (vertices.empty()) return;
  Vec2 min(1e30f), max(-1e30f);
  for (const Vertex& vertex : vertices) {
    const Vec2 at = Apply(m_body->state().transform, vertex.Position);
    min = glm::min(min, at), max = glm::max(max, at);
  }
  const AtlasPiece& white = Atlas::White();
  const TexturePtr* picture = texture ? &texture : material ? nullptr : white.Page;
  Body::Batch* batch = m_body->Find({min.x, min.y, max.x - min.x, max.y - min.y}, picture,
                                    material ? &material : nullptr, vertices[0].Tint);
  if (!batch) return;
  batch->isTinted = true;  // each corner may have a colour of its own
  const auto first = uint32_t(m_body->batches.Corners.size());
  for (const Vertex& vertex : vertices)
    m_body->batches.Corners.push_back(m_body->Make(Apply(m_body->state().transform, vertex.Position),
                                                   texture || material ? vertex.Uv : white.Uv.Centre(), vertex.Tint,
                                                   vertex.Uv));
  // One or two indices left over at the end are ignored.
  for (size_t i = 0; i + 2 < indices.size(); i += 3) {
    // A triangle that names a missing vertex is left out; its indices would otherwise reach
    // corners of other shapes or past the list.
    if (std::max({indices[i], indices[i + 1], indices[i + 2]}) >= vertices.size()) continue;
    for (size_t k = i; k < i + 3; ++k) batch->indices.push_back(first + indices[k]);
  }
}

void Canvas2D::Text(const TextLayout& layout, Vec2 place, const MaterialPtr& material) {
  if (material && material->Shader() != "Default")  // which would show the distances as they are
    m_body->AddDistanceGlyphs(layout, place, material);
  else
    m_body->AddGlyphs(layout, place);
}

/// Each glyph in exactly the size that it has on the screen, on whole pixels, with its place between two kept in four
/// steps. Turned text can't be that sharp, so it's simply laid along its way.
void Canvas2D::Body::AddGlyphs(const TextLayout& layout, Vec2 place) {
  const Affine& transform = state().transform;
  const bool isUpright = IsUpright();
  const float scale = Scale();
  constexpr float LARGEST = 400;  // pixels: beyond, glyphs are enlarged
  Batch* batch = nullptr;
  // The bounds of the whole text serve for each glyph, so that Find is asked once per atlas page
  // and not once per letter.
  const Rect bounds = BoundsOf(transform, [&] {
    Rect all = layout.Bounds();  // letters may reach a little over their lines
    all.X += place.x, all.Y += place.y;
    return all.Grown(layout.Size() / 20);
  }());
  for (const TextLayout::Glyph& glyph : layout.Glyphs()) {
    const float wanted = glyph.Size * scale;
    if (wanted < 1) continue;
    // Coarser steps for large text, so that fewer sizes fill the atlas: 13.3 becomes 13.25, 50.3
    // becomes 50.5.
    const float steps = wanted < 40 ? 8 : 2;
    const float pixels = std::min(std::round(wanted * steps) / steps, LARGEST);
    const Vec2 pen = Apply(transform, place + Vec2(glyph.X, glyph.Y));
    int shift = 0;
    Vec2 origin{0, 0};
    if (isUpright) {
      // A pen at 10.3 pixels is 41 quarters: pixel 10 and shift 1. Rounding down also suits places
      // left of the page: -1 quarter is pixel -1 with shift 3.
      const int quarters = int(std::floor(pen.x * pixelsPerUnit * 4 + 0.5f));
      shift = quarters & 3;
      origin = {float(quarters >> 2), std::round(pen.y * pixelsPerUnit)};
    }
    const AtlasPiece& piece = Atlas::Glyph(glyph.Face, glyph.Number, pixels, shift);
    if (!piece.Page) continue;
    // Glyphs of one text may lie on several atlas pages, and each page needs a batch with its own
    // texture.
    if (!batch || batch->texture != *piece.Page) batch = Find(bounds, piece.Page, nullptr, glyph.Tint);
    // Find rejects by fade and bounds, which are the same for the glyphs that follow, so none of
    // them would show either.
    if (!batch) return;
    const auto first = uint32_t(batches.Corners.size());
    batch->isTinted = true;
    // Exactly 1 for upright text up to the limit, even if the size was rounded, so that each pixel
    // of the piece meets one of the screen. Text of 800 pixels is drawn from 400 and enlarged
    // twice.
    const float enlarged = wanted > LARGEST || !isUpright ? wanted / pixels : 1;
    for (int i = 0; i < 4; ++i) {
      // Bit 0 is right and bit 1 is top, which gives the order that AddQuad expects.
      const bool right = i & 1, top = i & 2;
      const Vec2 offset{float(piece.Left + (right ? piece.Width : 0)), float(piece.Top - (top ? 0 : piece.Height))};
      // Upright text is placed in screen pixels and then divided back into page units. Turned text
      // goes from pixels to local units first and then along the axes of the transform.
      const Vec2 at = isUpright ? (origin + offset * enlarged) / pixelsPerUnit
                                : pen + (transform[0] * offset.x + transform[1] * offset.y) * (enlarged / scale);
      batches.Corners.push_back(
          Make(at, {piece.Uv.X + (right ? piece.Uv.Width : 0), piece.Uv.Y + (top ? piece.Uv.Height : 0)}, glyph.Tint));
    }
    AddQuad(batch->indices, first, first + 1, first + 2, first + 3);
  }
}

/// For materials that outline, thicken or soften text: their glyphs carry the distance to the outline.
void Canvas2D::Body::AddDistanceGlyphs(const TextLayout& layout, Vec2 place, const MaterialPtr& material) {
  const Affine& transform = state().transform;
  Rect box = layout.Bounds();
  box.X += place.x, box.Y += place.y;
  const Rect bounds = BoundsOf(transform, box.Grown(layout.Size() / 20));
  // Never 0, as the places below are divided by it.
  const Vec2 size = glm::max(box.Size(), Vec2(0.01f));
  Batch* batch = nullptr;
  for (const TextLayout::Glyph& glyph : layout.Glyphs()) {
    const AtlasPiece& piece = Atlas::Distance(glyph.Face, glyph.Number);
    if (!piece.Page) continue;
    if (!batch || batch->texture != *piece.Page) batch = Find(bounds, piece.Page, &material, glyph.Tint);
    if (!batch) return;
    const auto first = uint32_t(batches.Corners.size());
    // The pieces exist in one size only and are scaled: a font size of 24 makes each pixel half a
    // unit. So nothing is set on whole pixels here.
    const float unitsPerPixel = glyph.Size / Atlas::DISTANCE_SIZE;
    for (int i = 0; i < 4; ++i) {
      const bool right = i & 1, top = i & 2;
      const Vec2 offset{float(piece.Left + (right ? piece.Width : 0)), float(piece.Top - (top ? 0 : piece.Height))};
      const Vec2 at = place + Vec2(glyph.X, glyph.Y) + offset * unitsPerPixel;
      // The place is counted over the whole text and not over one letter, so that a material can
      // run across all of it.
      batches.Corners.push_back(Make(
          Apply(transform, at), {piece.Uv.X + (right ? piece.Uv.Width : 0), piece.Uv.Y + (top ? piece.Uv.Height : 0)},
          glyph.Tint, (at - box.Min()) / size, size));
    }
    AddQuad(batch->indices, first, first + 1, first + 2, first + 3);
  }
}

void Canvas2D::Draw(const RenderTarget& target) {
  // Takes 0 to the page size to -1 to 1: on a page 800 wide, x = 400 lands at 0. An empty page
  // counts as 1 by 1, which avoids a division by zero.
  const Vec2 scale = 2.f / glm::max(m_body->batches.Size(), Vec2(1, 1));
  m_body->batches.Draw(target, {scale.x, 0, 0, 0, 0, scale.y, 0, 0, 0, 0, 1, 0, -1, -1, 0, 1}, true);
}

void Canvas2D::Draw(const RenderTarget& target, const Mat4& toClip) { m_body->batches.Draw(target, toClip, false); }

Canvas2D::Counts Canvas2D::Count() const {
  const PageBatches& all = m_body->batches;
  return {all.CountBatches(), all.CountTriangles(), all.CountUploads()};
}

}  // namespace vorlix
