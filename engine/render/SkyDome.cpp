#include "engine/render/SkyDome.h"

#include <epoxy/gl.h>

#include "engine/base/Clock.h"
#include "engine/render/WorldShaders.h"

namespace vorlix {
namespace {

constexpr int WIDTH = 2048, HEIGHT = 512, STRIP = 16;
constexpr double STRIP_TIME = 0.4;  // seconds between two: a new sky every 13

// u goes round from north over east, v up to the zenith, finer near the horizon.
constexpr const char* PAINT_SKY = R"(
float Random(vec2 p) { return fract(sin(dot(p, vec2(12.9898, 78.233))) * 43758.5453); }
float Cloud(vec2 p) {
  vec2 cell = floor(p), t = fract(p);
  t = t * t * (3.0 - 2.0 * t);
  return mix(mix(Random(cell), Random(cell + vec2(1, 0)), t.x),
             mix(Random(cell + vec2(0, 1)), Random(cell + vec2(1, 1)), t.x), t.y);
}
float Clouds(vec2 p) {
  float sum = 0.0, size = 0.5;
  for (int i = 0; i < 6; ++i) {
    float n = Cloud(p);
    sum += (i < 2 ? n : 1.0 - abs(n * 2.0 - 1.0)) * size;
    p = p * 2.1 + vec2(17.1, 9.3), size *= 0.5;
  }
  return sum;
}
vec4 Paint() {
  float a = uv.x * 6.2831853, up = uv.y * uv.y, level = sqrt(1.0 - up * up);
  vec3 way = vec3(level * sin(a), up, level * cos(a));
  vec3 c = mix(Horizon(normalize(vec3(way.x, 0, way.z))), zenith, sqrt(up));
  float toward = max(dot(way, toSun), 0.0);
  c += sun * (0.05 * pow(toward, 24.0) + 0.25 * pow(toward, 300.0)) + sun * 6.0 * smoothstep(0.9994, 0.9998, toward);

  if (air_.z > 0.0) {  // a star is one pixel of this picture: more would be a smear
    vec2 pixel = floor(uv * vec2(2048, 512));
    float bright = Random(pixel + 7.0);  // most are faint
    bright *= bright;
    c += mix(vec3(0.7, 0.82, 1.0), vec3(1.0, 0.88, 0.72), Random(pixel + 3.0)) *
         (air_.z * step(1.0 - 0.006 * level, Random(pixel)) * (0.05 + 0.9 * bright * bright * bright) *
          smoothstep(0.05, 0.3, up));
  }

  vec2 p = way.xz / (up + 0.14) * 1.1 + 3.0 + vec2(seconds * 0.0004, 0.0);
  vec2 side = normalize(toSun.xz) * 0.05;
  float least = 0.72 - 0.24 * air_.y;
  float thick = smoothstep(least, least + 0.12, Clouds(p * 1.25) * 0.78 + Cloud(p * 0.42 + 4.0) * 0.28);
  // Towards the sun thinner: lit; thicker: in the cloud's own shade. That gives it a body.
  float relief = clamp(0.62 + (Clouds(p * 1.25) - Clouds((p + side * 1.6) * 1.25)) * 3.2 -
                       0.25 * smoothstep(0.5, 1.0, thick) * Cloud(p * 2.0), 0.0, 1.0);
  vec3 bright = sun * 0.85 + skyLight * 0.6, dark = skyLight * 0.85 + sun * 0.2;
  vec3 cloud = mix(dark * 0.9, bright, relief) + sun * 0.15 * pow(toward, 8.0) * (1.0 - thick);
  c = mix(c, mix(cloud, Horizon(way), 1.0 - smoothstep(0.0, 0.16, up)), thick * smoothstep(0.015, 0.12, up) * 0.95);
  return vec4(Shown(c), 1);
}
)";

const Stage& TheStage() {
  static const Stage stage{"sky",
                           R"(
layout(location = 0) in vec3 corner;
layout(location = 1) in vec2 uvOfCorner;
out vec2 uv;
void main() {
  uv = uvOfCorner;
  gl_Position = toClip * vec4(eye + corner * 100.0, 1);
  gl_Position.z = gl_Position.w * 0.999999;  // behind everything, however far the camera sees
}
)",
                           R"(
in vec2 uv;
out vec4 colour;
uniform sampler2D _MainTex;
)",   "void main() { colour = Paint(); }\n", "Picture", {}, WORLD_WORDS};
  return stage;
}

/// It reaches below the horizon, where the ground may end.
Mesh* MakeDome() {
  constexpr uint32_t SIDES = 32, RINGS = 12;
  std::vector<Mesh::Vertex> vertices;
  std::vector<uint32_t> indices;
  for (uint32_t j = 0; j <= RINGS; ++j)
    for (uint32_t i = 0; i <= SIDES; ++i) {
      const float u = float(i) / SIDES, v = float(j) / RINGS, up = v * v, level = std::sqrt(1 - up * up);
      const float round = 2 * glm::pi<float>() * u;
      vertices.push_back(
          {.Position = {level * std::sin(round), j ? up : -0.3f, level * std::cos(round)}, .Uv = {u, v}});
      if (i == SIDES || j == RINGS) continue;
      const uint32_t corner = j * (SIDES + 1) + i, above = corner + SIDES + 1;
      for (uint32_t k : {corner, above, above + 1, corner, above + 1, corner + 1}) indices.push_back(k);
    }
  return new Mesh(std::move(vertices), std::move(indices));
}

Vec3 ToVec3(Colour c) { return {c.r, c.g, c.b}; }

}  // namespace

void SkyDome::PaintRows(int first, int count) {
  static const Material* paint = [] {
    Shaders::Register("Paint sky", PAINT_SKY);
    return new Material("Paint sky");
  }();
  m_next->Use();
  glEnable(GL_SCISSOR_TEST);
  glScissor(0, first, WIDTH, count);
  FillTarget(*paint);
  glDisable(GL_SCISSOR_TEST);
}

void SkyDome::Paint(const Daylight& light) {
  const Look look{light.ToSun(), ToVec3(light.Sun), ToVec3(light.Zenith), light.Clouds};
  const bool hasJumped = glm::dot(look.toSun, m_look.toSun) < 0.9994f || glm::distance(look.sun, m_look.sun) > 0.2f ||
                         glm::distance(look.zenith, m_look.zenith) > 0.05f ||
                         std::abs(look.clouds - m_look.clouds) > 0.05f;
  const bool isWhole = !m_shown || hasJumped;
  if (!isWhole && Clock::GameTime() < m_nextStrip) return;
  m_nextStrip = Clock::GameTime() + STRIP_TIME;
  for (auto* target : {&m_shown, &m_next})
    if (!*target) {
      *target = std::make_unique<RenderTarget>(WIDTH, HEIGHT);
      glBindTexture(GL_TEXTURE_2D, (*target)->Picture()->Handle());
      glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_REPEAT);
    }
  if (isWhole) m_row = 0;
  PaintRows(m_row, isWhole ? HEIGHT : STRIP);
  m_row += isWhole ? HEIGHT : STRIP;
  if (m_row < HEIGHT) return;
  std::swap(m_shown, m_next);
  m_row = 0, m_look = look;
}

void SkyDome::Draw() const {
  static const Material* picture = new Material("Picture");
  static const Mesh* dome = MakeDome();
  Painter::Use(TheStage(), picture, m_shown->Picture().get());
  glDisable(GL_CULL_FACE);
  dome->Bind();
  glDrawElements(GL_TRIANGLES, GLsizei(dome->Indices().size()), GL_UNSIGNED_INT, nullptr);
}

}  // namespace vorlix
