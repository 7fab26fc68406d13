#include "engine/render/World3D.h"

#include <epoxy/gl.h>

#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>

#include "engine/render/Painter.h"

namespace vorlix {
namespace {

constexpr std::string_view VERTEX = R"(
layout(location = 0) in vec3 positionOfCorner;
layout(location = 1) in vec2 uvOfCorner;
layout(location = 2) in vec3 normalOfCorner;
layout(location = 3) in vec4 tintOfCorner;
layout(location = 4) in vec4 placeX;
layout(location = 5) in vec4 placeY;
layout(location = 6) in vec4 placeZ;
layout(location = 7) in vec4 tintOfAll;
uniform mat4 toClip;
uniform vec3 eye, sunDirection, sun, skyLight, groundLight;
uniform vec2 fog;
out vec4 tint;
out vec2 uv;
out vec3 position, normal, light;
out float haze;
void main() {
  vec4 corner = vec4(positionOfCorner, 1);
  position = vec3(dot(placeX, corner), dot(placeY, corner), dot(placeZ, corner));
  normal = normalize(vec3(dot(placeX.xyz, normalOfCorner), dot(placeY.xyz, normalOfCorner),
                          dot(placeZ.xyz, normalOfCorner)));
  light = mix(groundLight, skyLight, normal.y * 0.5 + 0.5) + sun * max(-dot(normal, sunDirection), 0.0);
  float far = clamp((distance(position, eye) - fog.x) * fog.y, 0.0, 1.0);
  haze = far * (2.0 - far);
  uv = uvOfCorner, tint = tintOfCorner * tintOfAll;
  gl_Position = toClip * vec4(position, 1);
}
)";

constexpr std::string_view BEFORE = R"(
in vec4 tint;
in vec2 uv;
in vec3 position, normal, light;
in float haze;
out vec4 colour;
uniform sampler2D _MainTex;
uniform vec3 eye, horizon;
vec4 Solid(vec4 c) { return vec4(c.rgb * c.a, c.a); }
vec4 Over(vec4 top, vec4 bottom) { return top + bottom * (1.0 - top.a); }
vec4 Lit(vec4 c) { return vec4(c.rgb * light, c.a); }
)";

constexpr std::string_view BEFORE_WITH_LAMPS = R"(
in vec4 tint;
in vec2 uv;
in vec3 position, normal, light;
in float haze;
out vec4 colour;
uniform sampler2D _MainTex;
uniform vec3 eye, horizon;
uniform int lampCount;
uniform vec4 lampPlaces[8], lampColours[8], lampDirections[8];
vec4 Solid(vec4 c) { return vec4(c.rgb * c.a, c.a); }
vec4 Over(vec4 top, vec4 bottom) { return top + bottom * (1.0 - top.a); }
vec4 Lit(vec4 c) {
  vec3 all = light, straight = normalize(normal);
  for (int i = 0; i < lampCount; ++i) {
    vec3 way = lampPlaces[i].xyz - position;
    float far = length(way), near = clamp(1.0 - far / lampPlaces[i].w, 0.0, 1.0);
    way /= max(far, 0.001);
    float edge = lampDirections[i].w;
    float cone = edge > 1.0 ? 1.0 : smoothstep(edge, mix(edge, 1.0, 0.4), -dot(way, lampDirections[i].xyz));
    all += lampColours[i].rgb * (near * near * cone * (0.3 + 0.7 * max(dot(straight, way), 0.0)));
  }
  return vec4(c.rgb * all, c.a);
}
)";

constexpr std::string_view AFTER = R"(
void main() {
  vec4 c = Paint();
#ifdef CUTOUT_ON
  if (c.a < 0.5) discard;
  c /= c.a;
#endif
  colour = vec4(mix(c.rgb, horizon * c.a, haze), c.a);
}
)";

constexpr Stage WORLD{"world", VERTEX, BEFORE, AFTER, "Lit"};
constexpr Stage WORLD_WITH_LAMPS{"world with lamps", VERTEX, BEFORE_WITH_LAMPS, AFTER, "Lit"};

/// The sky lies behind everything, however far the camera sees.
constexpr Stage SKY{"sky", R"(
layout(location = 0) in vec3 positionOfCorner;
layout(location = 1) in vec2 uvOfCorner;
layout(location = 3) in vec4 tintOfCorner;
uniform mat4 toClip;
uniform vec3 eye;
out vec4 tint;
out vec2 uv;
void main() {
  tint = tintOfCorner, uv = uvOfCorner;
  gl_Position = toClip * vec4(eye + positionOfCorner, 1);
  gl_Position.z = gl_Position.w * 0.999999;
}
)",
                    R"(
in vec4 tint;
in vec2 uv;
out vec4 colour;
uniform sampler2D _MainTex;
#define Solid(c) (c)
)",
                    "void main() { colour = Paint(); }\n"};

constexpr size_t FLOATS = 16;  // of a copy: three rows of its place, and its colour

void Append(std::vector<float>& data, const Mat4& place, Colour tint) {
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 4; ++column) data.push_back(place[column][row]);
  for (float part : {tint.r, tint.g, tint.b, tint.a}) data.push_back(part);
}

float LargestScale(const Mat4& place) {
  return std::max({glm::length(Vec3(place[0])), glm::length(Vec3(place[1])), glm::length(Vec3(place[2]))});
}

/// The sides of what a camera sees, pointing inwards.
struct Frustum {
  std::array<Vec4, 5> sides;
  explicit Frustum(const Mat4& toClip) {
    const Mat4 rows = glm::transpose(toClip);
    sides = {rows[3] + rows[0], rows[3] - rows[0], rows[3] + rows[1], rows[3] - rows[1], rows[3] - rows[2]};
    for (Vec4& side : sides) side /= std::max(glm::length(Vec3(side)), 1e-9f);
  }
  bool Sees(Vec3 centre, float radius) const {
    return std::all_of(sides.begin(), sides.end(),
                       [&](const Vec4& side) { return glm::dot(Vec3(side), centre) + side.w > -radius; });
  }
};

void UseCopies(unsigned buffer, size_t firstCopy) {
  glBindBuffer(GL_ARRAY_BUFFER, buffer);
  for (unsigned i = 0; i < 4; ++i) {
    glEnableVertexAttribArray(4 + i);
    glVertexAttribDivisor(4 + i, 1);
    glVertexAttribPointer(4 + i, 4, GL_FLOAT, GL_FALSE, FLOATS * 4,
                          reinterpret_cast<const void*>((firstCopy * FLOATS + i * 4) * 4));
  }
}

Vec3 ToVec3(Colour c) { return {c.r, c.g, c.b}; }
Colour Mix(Colour a, Colour b, float t) {
  return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

}  // namespace

Mat4 PlaceAt(Vec3 position, const Quat& rotation, Vec3 scale) {
  Mat4 place = glm::mat4_cast(rotation);
  for (int i = 0; i < 3; ++i) place[i] *= scale[i];
  place[3] = Vec4(position, 1);
  return place;
}

Mat4 Camera3D::ToClip(float aspect) const {
  const Quat back = glm::conjugate(Rotation);
  const Mat4 view = PlaceAt(back * -Position, back);
  const float height = OrthographicSize;
  const Mat4 lens = height > 0 ? glm::orthoLH_NO(-height * aspect, height * aspect, -height, height, Near, Far)
                               : glm::perspectiveLH_NO(glm::radians(FieldOfView), aspect, Near, Far);
  return lens * view;
}

Vec3 Camera3D::ToView(Vec3 world, float aspect) const {
  const Vec4 clip = ToClip(aspect) * Vec4(world, 1);
  const float ahead = glm::dot(world - Position, Rotation * Forward);
  const float w = OrthographicSize > 0 ? 1 : std::max(std::abs(clip.w), 1e-6f);
  return {clip.x / w * 0.5f + 0.5f, clip.y / w * 0.5f + 0.5f, ahead};
}

Vec3 Camera3D::ToWorld(Vec3 view, float aspect) const {
  const float half = OrthographicSize > 0 ? OrthographicSize : std::tan(glm::radians(FieldOfView) / 2) * view.z;
  return Position + Rotation * Vec3((view.x * 2 - 1) * half * aspect, (view.y * 2 - 1) * half, view.z);
}

Daylight Daylight::AtHour(float hour) {
  struct Look {
    float hour;
    Colour sun, sky, ground, zenith, horizon;
    float fogEnd;
  };
  const Look night{0,
                   {0.16f, 0.2f, 0.32f},
                   {0.13f, 0.16f, 0.26f},
                   {0.06f, 0.07f, 0.1f},
                   {0.02f, 0.04f, 0.1f},
                   {0.09f, 0.13f, 0.23f},
                   600};
  const Look dawn{6.5f,
                  {0.95f, 0.66f, 0.42f},
                  {0.4f, 0.42f, 0.52f},
                  {0.22f, 0.2f, 0.2f},
                  {0.27f, 0.42f, 0.66f},
                  {0.97f, 0.8f, 0.66f},
                  700};
  const Look day{9,
                 {0.92f, 0.86f, 0.76f},
                 {0.44f, 0.5f, 0.6f},
                 {0.26f, 0.25f, 0.22f},
                 {0.2f, 0.44f, 0.78f},
                 {0.74f, 0.85f, 0.94f},
                 1000};
  const Look dusk{18.8f,
                  {0.98f, 0.55f, 0.3f},
                  {0.38f, 0.36f, 0.48f},
                  {0.2f, 0.17f, 0.18f},
                  {0.2f, 0.27f, 0.5f},
                  {0.96f, 0.62f, 0.44f},
                  700};
  auto at = [](float hour, Look look) {
    look.hour = hour;
    return look;
  };
  const Look looks[] = {night, at(4.5f, night), dawn, day, at(16, day), dusk, at(20.5f, night), at(24, night)};
  hour = std::clamp(hour, 0.f, 24.f);
  size_t next = 1;
  while (looks[next].hour < hour) ++next;
  const Look &a = looks[next - 1], &b = looks[next];
  const float t = (hour - a.hour) / (b.hour - a.hour);

  Daylight light;
  light.Sun = Mix(a.sun, b.sun, t), light.SkyLight = Mix(a.sky, b.sky, t),
  light.GroundLight = Mix(a.ground, b.ground, t);
  light.Zenith = Mix(a.zenith, b.zenith, t), light.Horizon = Mix(a.horizon, b.horizon, t);
  light.FogEnd = Lerp(a.fogEnd, b.fogEnd, t);
  // From the east over the south to the west; at night the moon takes the same way.
  const float way = hour > 5 && hour < 20.5f ? (hour - 5) / 15.5f : std::fmod(hour + 3.5f, 24.f) / 8.5f;
  const float turn = glm::pi<float>() * way;
  light.SunDirection = -Normalized(Vec3(std::cos(turn), 0.12f + 0.9f * std::sin(turn), -0.45f));
  return light;
}

MeshField::MeshField(MeshPtr mesh, std::vector<MaterialPtr> materials, const std::vector<Copy>& copies, int layer)
    : m_meshes{std::move(mesh)}, m_materials(std::move(materials)), m_layer(layer) {
  SetCopies(copies);
}

void MeshField::SetSimpler(std::vector<MeshPtr> meshes) {
  m_meshes.resize(1);
  for (MeshPtr& mesh : meshes) m_meshes.push_back(std::move(mesh));
}

void MeshField::SetCopies(const std::vector<Copy>& copies) {
  const Mesh& mesh = *m_meshes[0];
  m_data.clear(), m_balls.clear();
  Vec3 centre(0);
  for (const Copy& copy : copies) {
    Append(m_data, copy.Place, copy.Tint);
    m_balls.emplace_back(Vec3(copy.Place * Vec4(mesh.Centre(), 1)), mesh.Radius() * LargestScale(copy.Place));
    centre += Vec3(m_balls.back()) / float(copies.size());
  }
  float radius = 0;
  for (const Vec4& ball : m_balls) radius = std::max(radius, glm::distance(centre, Vec3(ball)) + ball.w);
  m_ball = Vec4(centre, radius);
}

struct World3D::Body {
  struct Item {
    MeshPtr mesh;
    size_t part;
    MaterialPtr material;
    Mat4 place;
    Colour tint;
    int layer;
    Vec3 centre;
    float radius;
    bool isMirrored;
  };
  struct View {
    const Camera3D& camera;
    const Daylight& daylight;
    Mat4 toClip;
    Frustum frustum;
    std::vector<PointLight> lamps;
  };

  std::vector<Item> items;
  std::vector<std::shared_ptr<const MeshField>> fields;
  std::vector<const Item*> opaque, transparent;
  struct VisibleField {
    const MeshField* field;
    const Mesh* mesh;
    size_t firstCopy;
    int count;
  };
  std::vector<VisibleField> visibleFields;
  static constexpr uint8_t HIDDEN = 255;
  std::vector<uint8_t> levels;  // of the copies in one field
  std::vector<float> copies;
  unsigned buffer = 0;
  Mesh sky;
  Colour skyColours[2];
  Counts counts{};

  static bool Has(const MaterialPtr& material, std::string_view keyword) {
    return material && material->HasKeyword(keyword);
  }
  static bool IsSeen(const Camera3D& camera, int layer) { return camera.Layers >> (layer & 31) & 1; }

  void UseMaterial(const View& view, const MaterialPtr& material, bool isMirrored);
  void DrawPart(const Mesh& mesh, size_t part, int count);
  void DrawGroups(const View& view, const std::vector<const Item*>& sorted, size_t firstCopy);
  void FindFields(const View& view, int height);
  void DrawFields(const View& view, bool transparentOnes);
  void DrawSky(const View& view);
  void DrawSun(const View& view);
};

World3D::World3D() : m_body(new Body) {}
World3D::~World3D() {
  if (m_body->buffer) glDeleteBuffers(1, &m_body->buffer);
}

void World3D::Begin() { m_body->items.clear(), m_body->fields.clear(); }

void World3D::Add(const MeshPtr& mesh, std::span<const MaterialPtr> materials, const Mat4& place, int layer,
                  Colour tint) {
  if (!mesh) return;
  const Vec3 centre(place * Vec4(mesh->Centre(), 1));
  const float radius = mesh->Radius() * LargestScale(place);
  const bool isMirrored = glm::determinant(glm::mat3(place)) < 0;
  for (size_t part = 0; part < mesh->Parts().size(); ++part) {
    const MaterialPtr material = materials.empty() ? nullptr : materials[std::min(part, materials.size() - 1)];
    m_body->items.push_back({mesh, part, material, place, tint, layer, centre, radius, isMirrored});
  }
}

void World3D::Add(std::shared_ptr<const MeshField> field) {
  if (field && !field->m_balls.empty()) m_body->fields.push_back(std::move(field));
}

void World3D::Body::UseMaterial(const View& view, const MaterialPtr& material, bool isMirrored) {
  static const Material* usual = new Material("Lit");
  const Stage& stage = view.lamps.empty() ? WORLD : WORLD_WITH_LAMPS;
  const Program& program = Painter::Use(stage, material ? material.get() : usual, nullptr);
  const auto set = [&](const char* name, Vec3 v) { glUniform3f(program.Place(name), v.x, v.y, v.z); };
  const Daylight& light = view.daylight;
  glUniformMatrix4fv(program.Place("toClip"), 1, GL_FALSE, glm::value_ptr(view.toClip));
  set("eye", view.camera.Position), set("horizon", ToVec3(light.Horizon));
  set("sunDirection", Normalized(light.SunDirection)), set("sun", ToVec3(light.Sun));
  set("skyLight", ToVec3(light.SkyLight)), set("groundLight", ToVec3(light.GroundLight));
  const bool hasFog = light.FogEnd > 0 && !view.camera.Background;
  glUniform2f(program.Place("fog"), light.FogStart, hasFog ? 1 / std::max(light.FogEnd - light.FogStart, 1.f) : 0);
  if (!view.lamps.empty()) {
    std::vector<Vec4> places, colours, directions;
    for (const PointLight& lamp : view.lamps) {
      const bool isCone = glm::length(lamp.Direction) > 0;
      places.emplace_back(lamp.Position, std::max(lamp.Range, 0.01f));
      colours.emplace_back(ToVec3(lamp.Tint) * lamp.Intensity, 0);
      directions.emplace_back(Normalized(lamp.Direction), isCone ? std::cos(glm::radians(lamp.Angle / 2)) : 2);
    }
    const auto count = GLsizei(places.size());
    glUniform1i(program.Place("lampCount"), count);
    glUniform4fv(program.Place("lampPlaces"), count, &places[0].x);
    glUniform4fv(program.Place("lampColours"), count, &colours[0].x);
    glUniform4fv(program.Place("lampDirections"), count, &directions[0].x);
  }
  Has(material, "TWO_SIDED_ON") ? glDisable(GL_CULL_FACE) : glEnable(GL_CULL_FACE);
  glFrontFace(isMirrored ? GL_CCW : GL_CW);
}

void World3D::Body::DrawPart(const Mesh& mesh, size_t part, int count) {
  const Mesh::Part& range = mesh.Parts()[part];
  if (range.Count == 0) return;
  glDrawElementsInstanced(GL_TRIANGLES, range.Count, GL_UNSIGNED_INT,
                          reinterpret_cast<const void*>(size_t(range.First) * 4), count);
  ++counts.Calls, counts.Triangles += range.Count / 3 * count;
}

/// Neighbours in the list with the same mesh and material are copies of one another: one call draws them.
void World3D::Body::DrawGroups(const View& view, const std::vector<const Item*>& sorted, size_t firstCopy) {
  const Material* last = nullptr;
  bool isFirst = true, wasMirrored = false;
  for (size_t i = 0; i < sorted.size();) {
    const Item& item = *sorted[i];
    size_t end = i + 1;
    while (end < sorted.size() && sorted[end]->mesh == item.mesh && sorted[end]->part == item.part &&
           sorted[end]->material == item.material && sorted[end]->isMirrored == item.isMirrored)
      ++end;
    if (isFirst || last != item.material.get() || wasMirrored != item.isMirrored)
      UseMaterial(view, item.material, item.isMirrored);
    isFirst = false, last = item.material.get(), wasMirrored = item.isMirrored;
    item.mesh->Bind();
    UseCopies(buffer, firstCopy + i);
    DrawPart(*item.mesh, item.part, int(end - i));
    i = end;
  }
}

/// Takes the copies that are in sight and larger than a pixel or two, each with the mesh for its size.
void World3D::Body::FindFields(const View& view, int height) {
  const bool isFlat = view.camera.OrthographicSize > 0;
  const float lens = std::tan(glm::radians(view.camera.FieldOfView) / 2);
  visibleFields.clear();
  for (const auto& field : fields) {
    if (!IsSeen(view.camera, field->m_layer) || !view.frustum.Sees(Vec3(field->m_ball), field->m_ball.w)) continue;
    levels.assign(field->m_balls.size(), HIDDEN);
    for (size_t i = 0; i < levels.size(); ++i) {
      const Vec3 centre(field->m_balls[i]);
      const float radius = field->m_balls[i].w;
      if (!view.frustum.Sees(centre, radius)) continue;
      const float reach = isFlat ? view.camera.OrthographicSize : lens * glm::distance(centre, view.camera.Position);
      const float size = radius / std::max(reach, 0.001f);  // as a part of the picture's height
      if (size * float(height) < 1.5f) continue;
      const size_t level = size > 0.1f ? 0 : size > 0.033f ? 1 : 2;
      levels[i] = uint8_t(std::min(level, field->m_meshes.size() - 1));
    }
    for (size_t level = 0; level < field->m_meshes.size(); ++level) {
      const size_t first = copies.size() / FLOATS;
      for (size_t i = 0; i < levels.size(); ++i)
        if (levels[i] == level)
          copies.insert(copies.end(), &field->m_data[i * FLOATS], &field->m_data[i * FLOATS] + FLOATS);
      const size_t count = copies.size() / FLOATS - first;
      if (count > 0) visibleFields.push_back({field.get(), field->m_meshes[level].get(), first, int(count)});
    }
  }
}

void World3D::Body::DrawFields(const View& view, bool transparentOnes) {
  for (const auto& [field, mesh, firstCopy, count] : visibleFields)
    for (size_t part = 0; part < mesh->Parts().size(); ++part) {
      const auto& materials = field->m_materials;
      const MaterialPtr material = materials.empty() ? nullptr : materials[std::min(part, materials.size() - 1)];
      if (Has(material, "TRANSPARENT_ON") != transparentOnes) continue;
      UseMaterial(view, material, false);
      mesh->Bind();
      UseCopies(buffer, firstCopy);
      DrawPart(*mesh, part, count);
    }
}

void World3D::Body::DrawSky(const View& view) {
  const Daylight& light = view.daylight;
  if (sky.Vertices().empty() || skyColours[0] != light.Zenith || skyColours[1] != light.Horizon) {
    constexpr int SIDES = 12, RINGS = 14;
    std::vector<Mesh::Vertex> vertices;
    std::vector<uint32_t> indices;
    for (uint32_t j = 0; j <= RINGS; ++j)
      for (uint32_t i = 0; i <= SIDES; ++i) {
        const float part = float(j) / RINGS, up = (part * part * 1.05f - 0.05f) * glm::half_pi<float>();
        const float round = 2 * glm::pi<float>() * float(i) / SIDES;
        const float high = std::pow(std::clamp(std::sin(up), 0.f, 1.f), 0.6f);
        const Vec3 at{std::cos(up) * std::sin(round), j == 0 ? -1 : std::sin(up), std::cos(up) * std::cos(round)};
        vertices.push_back({.Position = at * 100.f, .Tint = Mix(light.Horizon, light.Zenith, high)});
        if (i == SIDES || j == RINGS) continue;
        const uint32_t corner = j * (SIDES + 1) + i, above = corner + SIDES + 1;
        for (uint32_t k : {corner, above, above + 1, corner, above + 1, corner + 1}) indices.push_back(k);
      }
    sky.Set(std::move(vertices), std::move(indices));
    skyColours[0] = light.Zenith, skyColours[1] = light.Horizon;
  }
  static const Material* area = new Material("Area");
  const Program& program = Painter::Use(SKY, area, nullptr);
  glUniformMatrix4fv(program.Place("toClip"), 1, GL_FALSE, glm::value_ptr(view.toClip));
  glUniform3f(program.Place("eye"), view.camera.Position.x, view.camera.Position.y, view.camera.Position.z);
  glDisable(GL_CULL_FACE);
  sky.Bind();
  DrawPart(sky, 0, 1);
}

void World3D::Body::DrawSun(const View& view) {
  static Material* glow = new Material("Sun");
  glow->SetVector("_Color", Vec4(ToVec3(view.daylight.Sun), 1));
  static Mesh* card = new Mesh({{.Position = {-1, -1, 0}, .Uv = {0, 0}},
                                {.Position = {-1, 1, 0}, .Uv = {0, 1}},
                                {.Position = {1, 1, 0}, .Uv = {1, 1}},
                                {.Position = {1, -1, 0}, .Uv = {1, 0}}},
                               {0, 1, 2, 0, 2, 3});
  const Vec3 toSun = -Normalized(view.daylight.SunDirection);
  const Mat4 place = PlaceAt(view.camera.Position + toSun * 100.f, LookRotation(toSun), Vec3(45));
  const Program& program = Painter::Use(SKY, glow, nullptr);
  glUniformMatrix4fv(program.Place("toClip"), 1, GL_FALSE, glm::value_ptr(view.toClip * place));
  glUniform3f(program.Place("eye"), 0, 0, 0);
  card->Bind();
  DrawPart(*card, 0, 1);
}

void World3D::Draw(const RenderTarget& target, const Camera3D& camera, const Daylight& daylight) {
  const float aspect = float(target.Width()) / float(std::max(target.Height(), 1));
  const Mat4 toClip = camera.ToClip(aspect);
  Body::View view{camera, daylight, toClip, Frustum(toClip), daylight.Lights};
  constexpr size_t MOST_LAMPS = 8;
  const auto nearer = [&](const PointLight& a, const PointLight& b) {
    return glm::distance(a.Position, camera.Position) < glm::distance(b.Position, camera.Position);
  };
  std::sort(view.lamps.begin(), view.lamps.end(), nearer);
  if (view.lamps.size() > MOST_LAMPS) view.lamps.resize(MOST_LAMPS);

  Body& body = *m_body;
  body.counts = {};
  body.opaque.clear(), body.transparent.clear(), body.copies.clear();
  for (const Body::Item& item : body.items) {
    if (!Body::IsSeen(camera, item.layer) || !view.frustum.Sees(item.centre, item.radius)) continue;
    (Body::Has(item.material, "TRANSPARENT_ON") ? body.transparent : body.opaque).push_back(&item);
  }
  // Small meshes first, the ground last: what they cover isn't painted.
  std::sort(body.opaque.begin(), body.opaque.end(), [](const Body::Item* a, const Body::Item* b) {
    const float first = a->mesh->Radius(), second = b->mesh->Radius();
    return std::tie(first, a->mesh, a->part, a->material, a->isMirrored) <
           std::tie(second, b->mesh, b->part, b->material, b->isMirrored);
  });
  const Vec3 ahead = camera.Rotation * Forward;
  std::stable_sort(body.transparent.begin(), body.transparent.end(), [&](const Body::Item* a, const Body::Item* b) {
    return glm::dot(a->centre, ahead) > glm::dot(b->centre, ahead);
  });
  for (const auto* list : {&body.opaque, &body.transparent})
    for (const Body::Item* item : *list) Append(body.copies, item->place, item->tint);
  body.FindFields(view, target.Height());
  if (!body.buffer) glGenBuffers(1, &body.buffer);
  glBindBuffer(GL_ARRAY_BUFFER, body.buffer);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(body.copies.size() * 4), body.copies.data(), GL_STREAM_DRAW);

  target.Clear(camera.Background.value_or(daylight.Horizon), true);
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  glDisable(GL_BLEND);
  glCullFace(GL_BACK);
  body.DrawFields(view, false);
  body.DrawGroups(view, body.opaque, 0);
  if (!camera.Background) body.DrawSky(view);

  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glDepthMask(GL_FALSE);
  if (!camera.Background) body.DrawSun(view);
  body.DrawFields(view, true);
  body.DrawGroups(view, body.transparent, body.opaque.size());
  glDepthMask(GL_TRUE);
}

World3D::Counts World3D::Count() const { return m_body->counts; }

}  // namespace vorlix
