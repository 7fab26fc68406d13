/*
 * Sorts what a canvas draws into few batches and sends them to OpenGL. After Begin, the caller
 * asks Find for a batch, then adds corners to the shared list and indices to that batch; a grid of
 * covered squares tells how far back a thing may go without changing what lies on top. The first
 * Draw uploads the recording and later ones reuse it until the next Begin, so what is added in
 * between isn't seen. Blending relies on colours that are multiplied by their alpha.
 */
#include "engine/render/PageBatches.h"

#include <epoxy/gl.h>

#include <glm/gtc/type_ptr.hpp>

#include "engine/render/Painter.h"

namespace vorlix {
namespace {

// Sizes come as whole eighths of a unit in 16 bits: 800 means 100 units, and the largest is just
// under 8192.
constexpr std::string_view VERTEX = R"(
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uvOfCorner;
layout(location = 2) in vec4 tintOfCorner;
layout(location = 3) in vec2 placeOfCorner;
layout(location = 4) in vec2 sizeOfAll;
layout(location = 5) in float fadeOfAll;
uniform mat4 toClip;
out vec2 uv, place, size, onPage;
out vec4 tint;
out float fade;
void main() {
  uv = uvOfCorner, place = placeOfCorner, size = sizeOfAll / 8.0, tint = tintOfCorner, fade = fadeOfAll;
  onPage = position;
  gl_Position = toClip * vec4(position, 0, 1);
}
)";

// `pixel` comes from how fast `place.x` changes on the screen: 200 units over 400 pixels give 0.5.
// RoundBox takes the distance to the outline, negative inside, and spreads it over one pixel, so
// the outline itself is half covered. Round lowers the radius by the inset to keep both curves
// around the same centre.
constexpr std::string_view BEFORE = R"(
in vec2 uv, place, size, onPage;
in vec4 tint;
in float fade;
out vec4 colour;
uniform sampler2D _MainTex;
uniform vec4 clipArea;
uniform vec4 clipSoftness;
#define pixel length(vec2(dFdx(place.x), dFdy(place.x)) * size.x)
vec4 Solid(vec4 c) { return vec4(c.rgb * c.a, c.a); }
vec4 Over(vec4 top, vec4 bottom) { return top + bottom * (1.0 - top.a); }
float RoundBox(vec2 from, vec2 to, float radius) {
  vec2 middle = (to - from) * 0.5;
  radius = clamp(radius, 0.0, min(middle.x, middle.y));
  vec2 corner = abs(place * size - from - middle) - middle + radius;
  float outside = length(max(corner, 0.0)) + min(max(corner.x, corner.y), 0.0) - radius;
  return clamp(0.5 - outside / pixel, 0.0, 1.0);
}
float Round(float radius, float inset) { return RoundBox(vec2(inset), size - inset, radius - inset); }
)";

// The usual ways of painting need little. Mesa's software renderer has a quick way for exactly that, which takes the
// first input for the colour to multiply with: `tint` has to stand before `uv`.
constexpr std::string_view SIMPLE_VERTEX = R"(
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uvOfCorner;
layout(location = 2) in vec4 tintOfCorner;
layout(location = 5) in float fadeOfAll;
uniform mat4 toClip;
out vec4 tint;
out vec2 uv;
void main() {
  uv = uvOfCorner, tint = vec4(tintOfCorner.rgb * tintOfCorner.a, tintOfCorner.a) * fadeOfAll;
  gl_Position = toClip * vec4(position, 0, 1);
}
)";
// The vertex shader has already multiplied the tint by its alpha and the fade, so Solid must leave
// it alone here.
constexpr std::string_view SIMPLE_BEFORE = R"(
in vec4 tint;
in vec2 uv;
out vec4 colour;
uniform sampler2D _MainTex;
#define Solid(c) (c)
)";

constexpr Stage SIMPLE_PAGE{"simple page", SIMPLE_VERTEX, SIMPLE_BEFORE, "void main() { colour = Paint(); }\n"};
// The maximum changes nothing, except that the quick way isn't taken: it would mix up the inputs of own shaders.
constexpr Stage PAGE{"page", VERTEX, BEFORE, "void main() { colour = max(Paint() * fade, vec4(0)); }\n"};
// `inside` holds the distances to the left, lower, right and upper edges. With a softness of 10, a
// point 5 from the left edge is half visible; the minimum of 0.0001 lets a softness of 0 work as a
// hard edge.
constexpr Stage CLIPPED_PAGE{"clipped page", VERTEX, BEFORE, R"(
void main() {
  vec4 inside = vec4(onPage - clipArea.xy, clipArea.zw - onPage);
  if (min(min(inside.x, inside.y), min(inside.z, inside.w)) < 0.0) discard;
  vec4 soft = clamp(inside / max(clipSoftness, vec4(0.0001)), 0.0, 1.0);
  colour = Paint() * (fade * min(soft.x, soft.z) * min(soft.y, soft.w));
}
)"};

}  // namespace

// ---- What covers what

Cover::Part Cover::PartOf(const Rect& area, Vec2 page) {
  const Vec2 scale = Vec2(COLUMNS, ROWS) / glm::max(page, Vec2(1, 1));
  // The 0.01 keeps neighbours with a common edge from sharing a square through rounding. On a page
  // 2048 wide, x from 0 to 400 takes columns 0 to 99, and what begins at 400 starts in column 100.
  // Things off the page count in the squares at its border.
  const auto from = [](float at, int count) { return std::clamp(int(at + 0.01f), 0, count - 1); };
  const auto to = [](float at, int count) { return std::clamp(int(std::ceil(at - 0.01f)), 1, count); };
  const int left = from(area.X * scale.x, COLUMNS), right = to((area.X + area.Width) * scale.x, COLUMNS);
  Part part{from(area.Y * scale.y, ROWS), to((area.Y + area.Height) * scale.y, ROWS), left / 64, (right + 63) / 64};
  for (int word = part.firstWord; word < part.endWord; ++word) {
    // Sets the bits `first` to `last`: for columns 0 to 99, the second word gets bits 0 to 35. An
    // area without width may set none, and the check also keeps the shift below 64.
    const int first = std::max(left - word * 64, 0), last = std::min(right - word * 64, 64) - 1;
    if (first <= last) part.columns[size_t(word)] = (~0ull << first) & (~0ull >> (63 - last));
  }
  return part;
}

void Cover::Add(const Part& part) {
  for (int row = part.firstRow; row < part.endRow; ++row)
    for (int word = part.firstWord; word < part.endWord; ++word)
      m_rows[size_t(row)][size_t(word)] |= part.columns[size_t(word)];
}

bool Cover::Touches(const Part& part) const {
  // Squares count as a whole, so things close together may touch here without overlapping. That
  // costs a batch at worst, not the right order.
  for (int row = part.firstRow; row < part.endRow; ++row)
    for (int word = part.firstWord; word < part.endWord; ++word)
      if (m_rows[size_t(row)][size_t(word)] & part.columns[size_t(word)]) return true;
  return false;
}

// ---- Recording

PageBatches::~PageBatches() {
  if (!m_arrangement) return;
  glDeleteBuffers(2, m_buffers);
  glDeleteVertexArrays(1, &m_arrangement);
}

void PageBatches::Begin(Vec2 size) {
  // Lets go of textures and materials at once. The rest is reset when Find takes the batch again,
  // which keeps the memory of its indices.
  for (size_t i = 0; i < m_used; ++i) m_batches[i]->texture = nullptr, m_batches[i]->material = nullptr;
  m_size = size;
  m_used = 0;
  Corners.clear();
  m_isUploaded = false;
}

PageBatches::Batch& PageBatches::Find(const Rect& bounds, const TexturePtr* texture, const MaterialPtr* material,
                                      const std::optional<Clip>& clip) {
  const Texture* wantedTexture = texture ? texture->get() : nullptr;
  const Material* wantedMaterial = material ? material->get() : nullptr;
  const Cover::Part part = Cover::PartOf(bounds, m_size);
  constexpr size_t FAR_ENOUGH = 24;
  Batch* found = nullptr;  // as early as possible, so that later things find their like as well
  // Goes from the newest batch back. A match is noted before the overlap check, because a thing
  // may join the very batch it touches: its indices come later there. After text, picture, text, a
  // new text that touches neither of the last two joins the first batch; one that touches the
  // picture goes to the third.
  for (size_t back = 0; back < std::min(m_used, FAR_ENOUGH); ++back) {
    Batch& batch = *m_batches[m_used - 1 - back];
    if (batch.texture.get() == wantedTexture && batch.material.get() == wantedMaterial && batch.clip == clip)
      found = &batch;
    if (batch.cover.Touches(part)) break;  // that must stay below
  }
  if (!found) {
    if (m_used == m_batches.size()) m_batches.push_back(std::make_unique<Batch>());
    found = m_batches[m_used++].get();
    found->texture = texture ? *texture : nullptr;
    found->material = material ? *material : nullptr;
    found->clip = clip;
    found->isOpaque = true, found->isTinted = false;
    found->cover.Clear();
    found->indices.clear();
  }
  found->cover.Add(part);
  return *found;
}

// ---- Drawing

static_assert(sizeof(PageBatches::Corner) == 32);

void PageBatches::Upload() {
  if (!m_arrangement) {
    glGenVertexArrays(1, &m_arrangement);
    glGenBuffers(2, m_buffers);
    glBindVertexArray(m_arrangement);
    glBindBuffer(GL_ARRAY_BUFFER, m_buffers[0]);
    const auto attribute = [](unsigned number, int count, unsigned type, bool toOne, size_t offset) {
      glEnableVertexAttribArray(number);
      glVertexAttribPointer(number, count, type, toOne, sizeof(Corner), reinterpret_cast<const void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, false, offsetof(Corner, position));
    attribute(1, 2, GL_FLOAT, false, offsetof(Corner, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Corner, tint));
    attribute(3, 2, GL_UNSIGNED_SHORT, true, offsetof(Corner, place));
    attribute(4, 2, GL_UNSIGNED_SHORT, false, offsetof(Corner, size));
    attribute(5, 1, GL_UNSIGNED_BYTE, true, offsetof(Corner, fade));
  }
  static std::vector<uint32_t> indices;
  indices.clear();
  for (size_t i = 0; i < m_used; ++i)
    indices.insert(indices.end(), m_batches[i]->indices.begin(), m_batches[i]->indices.end());
  // Bound before the index buffer, whose binding belongs to the arrangement.
  glBindVertexArray(m_arrangement);
  glBindBuffer(GL_ARRAY_BUFFER, m_buffers[0]);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(Corners.size() * sizeof(Corner)), Corners.data(), GL_DYNAMIC_DRAW);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_buffers[1]);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 4), indices.data(), GL_DYNAMIC_DRAW);
  m_triangles = int(indices.size() / 3);
  m_isUploaded = true;
  ++m_uploads;
}

void PageBatches::Draw(const RenderTarget& target, const Mat4& toClip, bool isFlat) {
  static const Material* picture = new Material("Picture");
  static const Material* area = new Material("Area");
  if (!m_isUploaded) Upload();
  target.Use(!isFlat);
  isFlat ? glDisable(GL_DEPTH_TEST) : glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  glBindVertexArray(m_arrangement);
  glDisable(GL_CULL_FACE);
  // Depth is tested for pages in the world but not written, so within a page the order of the
  // batches decides.
  glDepthMask(GL_FALSE);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  size_t start = 0;
  for (size_t i = 0; i < m_used; ++i) {
    const Batch& batch = *m_batches[i];
    if (batch.indices.empty()) continue;
    // Scissors cut along the target's pixels, so they suit flat pages with hard edges; other clips
    // are cut in the shader.
    const bool hasHardClip = batch.clip && isFlat && batch.clip->softness == Edges();
    const bool hasSoftClip = batch.clip && !hasHardClip;
    if (hasHardClip) CutOff(batch.clip->area, target);
    const bool isArea = !batch.texture && !batch.material;
    const Stage& stage = hasSoftClip ? CLIPPED_PAGE : batch.material ? PAGE : SIMPLE_PAGE;
    const Material* material = isArea ? area : batch.material || batch.isTinted ? batch.material.get() : picture;
    const Program& program = Painter::Use(stage, material, batch.texture.get());
    glUniformMatrix4fv(program.Place("toClip"), 1, GL_FALSE, glm::value_ptr(toClip));
    if (hasSoftClip) {
      const Vec2 min = batch.clip->area.Min(), max = batch.clip->area.Max();
      glUniform4f(program.Place("clipArea"), min.x, min.y, max.x, max.y);
      const auto& [low, high] = batch.clip->softness;
      glUniform4f(program.Place("clipSoftness"), low.x, low.y, high.x, high.y);
    }
    // Opaque colour replaces what is below, so blending can be off. A soft clip makes its edges
    // see-through and needs it.
    isArea&& batch.isOpaque && !hasSoftClip ? glDisable(GL_BLEND) : glEnable(GL_BLEND);
    glDrawElements(GL_TRIANGLES, GLsizei(batch.indices.size()), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(start * 4));
    if (hasHardClip) glDisable(GL_SCISSOR_TEST);
    // Follows the order in which Upload joined the indices: after batches of 6 and 12, the third
    // begins at index 18, byte 72.
    start += batch.indices.size();
  }
  glDepthMask(GL_TRUE);
}

void PageBatches::CutOff(const Rect& clip, const RenderTarget& target) const {
  const Vec2 scale = Vec2(target.Width(), target.Height()) / m_size;
  // Both edges are rounded, not the width, so clips with a common edge meet at the same pixel.
  // With a page of 1920 on a target of 960, x from 100 to 300 becomes 50 to 150. glScissor refuses
  // negative sizes, hence the 0.
  const Vec2 min = glm::round(clip.Min() * scale), max = glm::round(clip.Max() * scale);
  glEnable(GL_SCISSOR_TEST);
  glScissor(int(min.x), int(min.y), std::max(0, int(max.x - min.x)), std::max(0, int(max.y - min.y)));
}

}  // namespace vorlix
