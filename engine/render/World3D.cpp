#include "engine/render/World3D.h"

#include <epoxy/gl.h>

#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/render/WorldShaders.h"

namespace vorlix {
namespace {

enum Need { BONES = 1, LAMPS = 2 };

/// How surfaces are drawn that need no more than that.
const Stage& StageFor(int needs) {
  static const std::string view(VIEW);
  static const std::array<std::string, 4> defines{view, view + "#define HAS_BONES 1\n", view + "#define HAS_LAMPS 1\n",
                                                  view + "#define HAS_BONES 1\n#define HAS_LAMPS 1\n"};
  static const auto stage = [](std::string_view name, int i) {
    return Stage{name, CORNERS, SURFACE, FINISHED, "Lit", PLACED, defines[size_t(i)]};
  };
  static const std::array<Stage, 4> stages{stage("world", 0), stage("world with bones", 1), stage("world with lamps", 2),
                                           stage("world with bones and lamps", 3)};
  return stages[size_t(needs)];
}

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

/// A thing as the device takes it: three rows of its place, its colour, and what's its own.
struct DeviceCopy {
  Vec4 x, y, z, tint, own{0};
};
constexpr size_t FLOATS = 16;  // of a copy in a field, which has nothing of its own

DeviceCopy ToDevice(const Mat4& place, Colour tint) {
  return {{place[0].x, place[1].x, place[2].x, place[3].x},
          {place[0].y, place[1].y, place[2].y, place[3].y},
          {place[0].z, place[1].z, place[2].z, place[3].z},
          {tint.r, tint.g, tint.b, tint.a}};
}

float LargestScale(const Mat4& place) {
  const auto square = [&](int axis) { return glm::dot(Vec3(place[axis]), Vec3(place[axis])); };
  return std::sqrt(std::max({square(0), square(1), square(2)}));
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
  for (unsigned i = 0; i < 5; ++i) {
    glEnableVertexAttribArray(5 + i);
    glVertexAttribDivisor(5 + i, 1);
    glVertexAttribPointer(5 + i, 4, GL_FLOAT, GL_FALSE, sizeof(DeviceCopy),
                          reinterpret_cast<const void*>(firstCopy * sizeof(DeviceCopy) + i * sizeof(Vec4)));
  }
}

Vec3 ToVec3(Colour c) { return {c.r, c.g, c.b}; }
Colour Mix(Colour a, Colour b, float t) {
  return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

bool Has(const MaterialPtr& material, std::string_view keyword) { return material && material->HasKeyword(keyword); }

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

// ---- Fields

MeshField::MeshField(MeshPtr mesh, std::vector<MaterialPtr> materials, const std::vector<Copy>& copies, int layer)
    : m_mesh(std::move(mesh)), m_materials(std::move(materials)), m_layer(layer) {
  SetCopies(copies);
}

void MeshField::SetCopies(const std::vector<Copy>& copies) {
  m_data.clear(), m_balls.clear();
  m_data.reserve(copies.size() * FLOATS), m_balls.reserve(copies.size());
  Vec3 centre(0);
  for (const Copy& copy : copies) {
    const DeviceCopy data = ToDevice(copy.Place, copy.Tint);
    m_data.insert(m_data.end(), &data.x.x, &data.x.x + FLOATS);
    m_balls.emplace_back(Vec3(copy.Place * Vec4(m_mesh->Centre(), 1)), m_mesh->Radius() * LargestScale(copy.Place));
    centre += Vec3(m_balls.back()) / float(copies.size());
  }
  float radius = 0;
  for (const Vec4& ball : m_balls) radius = std::max(radius, glm::distance(centre, Vec3(ball)) + ball.w);
  m_ball = Vec4(centre, radius);
}

// ---- What there is

struct World3D::Body {
  /// One shape with its materials: whatever has them is drawn together.
  struct Kind {
    struct Group {  // those that look equally large and run the same way round
      const Mesh* mesh = nullptr;
      std::vector<DeviceCopy> copies;
      size_t first = 0;
    };
    MeshPtr mesh;
    std::vector<MaterialPtr> materials;
    bool hasBones = false, isOpaque = false, isTransparent = false;  // it may be both, in parts
    int filling = 0;                                                  // the last one that it was part of
    std::vector<Group> groups;                                        // two a version: usual and mirrored

    const MaterialPtr& MaterialOf(size_t part) const {
      static const MaterialPtr none;
      return materials.empty() ? none : materials[std::min(part, materials.size() - 1)];
    }
  };
  struct Item {
    Kind* kind;
    DeviceCopy copy;
    Vec3 centre;
    float radius;
    int layer;
    bool isMirrored;
  };
  struct Field {
    Kind* kind;
    std::shared_ptr<const MeshField> field;
    Vec3 offset;
  };
  struct View {
    const Camera3D& camera;
    Frustum frustum;
    float lens, height;
    float SizeOf(Vec3 centre, float radius) const {  // as a part of half the picture's height
      const bool isFlat = camera.OrthographicSize > 0;
      const float reach = isFlat ? camera.OrthographicSize : lens * glm::distance(centre, camera.Position);
      return radius / std::max(reach, 0.001f);
    }
  };
  struct Glass {
    float depth;
    Kind* kind;
    const Mesh* mesh;
    bool isMirrored;
    DeviceCopy copy;
  };

  std::unordered_map<uint64_t, Kind> kinds;
  Kind* lastKind = nullptr;
  std::vector<Item> items;
  std::vector<Field> fields;
  std::vector<Vec4> bones;  // three rows each
  int filling = 1;
  bool areBonesUploaded = false;

  // What a camera sees
  std::vector<std::pair<Kind*, size_t>> groups;
  std::vector<Glass> glasses;
  std::vector<DeviceCopy> copies;
  bool hasLamps = false;

  unsigned buffer = 0, view = 0, boneBuffer = 0, boneTexture = 0;
  Mesh sky;
  Colour skyColours[2];
  Counts counts{};

  /// What a camera saw.
  void Forget() {
    for (auto& [kind, place] : groups) kind->groups[place].copies.clear();
    groups.clear(), glasses.clear();
  }
  Kind* Find(const MeshPtr& mesh, std::span<const MaterialPtr> materials, bool hasBones);
  void Put(const View& view, Kind& kind, const DeviceCopy& copy, Vec3 centre, float size, bool isMirrored);
  void ChooseItems(const View& view, float fineness);
  void ChooseFields(const View& view, float fineness);
  void Sort();

  void Upload(const Camera3D& camera, const Daylight& daylight, const Mat4& toClip, const Frustum& frustum);
  void UploadBones();
  void DrawPart(const Kind& kind, const Mesh& mesh, size_t part, bool isMirrored, size_t first, size_t count);
  void DrawSky(const Camera3D& camera, const Daylight& light, const Mat4& toClip);
  void DrawSun(const Camera3D& camera, const Daylight& light, const Mat4& toClip);
};

World3D::World3D() : m_body(new Body) {}
World3D::~World3D() {
  Body& body = *m_body;
  if (!body.buffer) return;
  for (unsigned buffer : {body.buffer, body.view, body.boneBuffer}) glDeleteBuffers(1, &buffer);
  glDeleteTextures(1, &body.boneTexture);
}

void World3D::Begin() {
  Body& body = *m_body;
  body.Forget();
  body.items.clear(), body.fields.clear(), body.bones.clear();
  body.lastKind = nullptr;
  std::erase_if(body.kinds, [&](auto& one) { return one.second.filling != body.filling; });
  ++body.filling;
  body.areBonesUploaded = false;
}

World3D::Body::Kind* World3D::Body::Find(const MeshPtr& mesh, std::span<const MaterialPtr> materials, bool hasBones) {
  const auto is = [&](const Kind& kind) {
    return kind.mesh == mesh && kind.hasBones == hasBones && std::ranges::equal(kind.materials, materials);
  };
  if (lastKind && is(*lastKind)) return lastKind;
  uint64_t key = reinterpret_cast<uint64_t>(mesh.get()) + hasBones;
  for (const MaterialPtr& material : materials)
    key = (key ^ reinterpret_cast<uint64_t>(material.get())) * 0x9fb21c651e98df25ull;
  auto found = kinds.find(key);
  while (found != kinds.end() && !is(found->second)) found = kinds.find(++key);
  if (found == kinds.end()) {
    Kind kind{.mesh = mesh, .materials = {materials.begin(), materials.end()}, .hasBones = hasBones};
    found = kinds.emplace(key, std::move(kind)).first;
  }
  Kind& kind = found->second;
  if (kind.filling != filling) {  // a keyword may have changed
    kind.filling = filling;
    kind.isOpaque = kind.isTransparent = false;
    for (size_t part = 0; part < mesh->Parts().size(); ++part)
      (Has(kind.MaterialOf(part), "TRANSPARENT_ON") ? kind.isTransparent : kind.isOpaque) = true;
  }
  return lastKind = &kind;
}

void World3D::Add(const MeshPtr& mesh, std::span<const MaterialPtr> materials, const Mat4& place,
                  const Particulars& own) {
  if (!mesh) return;
  Body& body = *m_body;
  Body::Item& item = body.items.emplace_back();
  item.kind = body.Find(mesh, materials, !own.Bones.empty());
  item.copy = ToDevice(place, own.Tint);
  item.copy.own.x = float(body.bones.size());
  for (const Mat4& bone : own.Bones) {
    const DeviceCopy rows = ToDevice(bone, {});
    body.bones.insert(body.bones.end(), {rows.x, rows.y, rows.z});
  }
  item.centre = Vec3(place * Vec4(mesh->Centre(), 1));
  item.radius = mesh->Radius() * LargestScale(place);
  item.layer = own.Layer;
  item.isMirrored = glm::determinant(glm::mat3(place)) < 0;
}

void World3D::Add(std::shared_ptr<const MeshField> field, Vec3 offset) {
  if (!field || field->m_balls.empty()) return;
  Body::Kind* kind = m_body->Find(field->m_mesh, field->m_materials, false);
  m_body->fields.push_back({kind, std::move(field), offset});
}

// ---- What a camera sees

void World3D::Body::Put(const View& view, Kind& kind, const DeviceCopy& copy, Vec3 centre, float size,
                        bool isMirrored) {
  size_t version = 0;
  while (version < kind.mesh->Simpler.size() && size < kind.mesh->Simpler[version].Size) ++version;
  const Mesh* mesh = version ? kind.mesh->Simpler[version - 1].Shape.get() : kind.mesh.get();
  if (kind.isTransparent) {
    const float depth = glm::dot(centre - view.camera.Position, view.camera.Rotation * Forward);
    glasses.push_back({depth, &kind, mesh, isMirrored, copy});
  }
  if (!kind.isOpaque) return;
  const size_t place = version * 2 + isMirrored;
  if (place >= kind.groups.size()) kind.groups.resize(place + 1);
  Kind::Group& group = kind.groups[place];
  if (group.copies.empty()) group.mesh = mesh, groups.emplace_back(&kind, place);
  group.copies.push_back(copy);
}

void World3D::Body::ChooseItems(const View& view, float fineness) {
  for (const Item& item : items) {
    if (!(view.camera.Layers >> (item.layer & 31) & 1) || !view.frustum.Sees(item.centre, item.radius)) continue;
    Put(view, *item.kind, item.copy, item.centre, view.SizeOf(item.centre, item.radius) * fineness, item.isMirrored);
  }
}

void World3D::Body::ChooseFields(const View& view, float fineness) {
  constexpr float SMALLEST = 4;  // pixels from edge to edge
  for (const Field& one : fields) {
    const MeshField& field = *one.field;
    if (!(view.camera.Layers >> (field.m_layer & 31) & 1)) continue;
    if (!view.frustum.Sees(Vec3(field.m_ball) + one.offset, field.m_ball.w)) continue;
    for (size_t i = 0; i < field.m_balls.size(); ++i) {
      const Vec3 centre = Vec3(field.m_balls[i]) + one.offset;
      const float radius = field.m_balls[i].w;
      if (!view.frustum.Sees(centre, radius)) continue;
      const float size = view.SizeOf(centre, radius);
      if (size * view.height < SMALLEST) continue;
      DeviceCopy copy;
      std::copy_n(&field.m_data[i * FLOATS], FLOATS, &copy.x.x);
      copy.x.w += one.offset.x, copy.y.w += one.offset.y, copy.z.w += one.offset.z;
      Put(view, *one.kind, copy, centre, size * fineness, false);
    }
  }
}

/// Small meshes first, the ground last: what they cover isn't painted. Glass goes from back to front.
void World3D::Body::Sort() {
  std::sort(groups.begin(), groups.end(), [](const auto& a, const auto& b) {
    const auto key = [](const auto& group) {
      const Kind& kind = *group.first;
      return std::tuple(kind.mesh->Radius(), kind.MaterialOf(0).get(), group.first, group.second);
    };
    return key(a) < key(b);
  });
  copies.clear();
  for (auto& [kind, place] : groups) {
    Kind::Group& group = kind->groups[place];
    group.first = copies.size();
    copies.insert(copies.end(), group.copies.begin(), group.copies.end());
  }
  std::stable_sort(glasses.begin(), glasses.end(), [](const Glass& a, const Glass& b) { return a.depth > b.depth; });
  for (const Glass& glass : glasses) copies.push_back(glass.copy);
}

World3D::Counts World3D::Choose(const Camera3D& camera, int width, int height) {
  Body& body = *m_body;
  body.Forget();
  const float lens = std::tan(glm::radians(camera.FieldOfView) / 2);
  const Body::View view{camera, Frustum(camera.ToClip(float(width) / float(std::max(height, 1)))), lens, float(height)};
  body.ChooseItems(view, Fineness);
  body.ChooseFields(view, Fineness);
  body.Sort();
  return {int(body.groups.size() + body.glasses.size()), 0};
}

// ---- Drawing

void World3D::Body::Upload(const Camera3D& camera, const Daylight& light, const Mat4& toClip, const Frustum& frustum) {
  if (!buffer) {
    for (unsigned* one : {&buffer, &view, &boneBuffer}) glGenBuffers(1, one);
    glGenTextures(1, &boneTexture);
  }
  glBindBuffer(GL_ARRAY_BUFFER, buffer);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(copies.size() * sizeof(DeviceCopy)), copies.data(), GL_STREAM_DRAW);

  const bool hasFog = light.FogEnd > 0 && !camera.Background;
  ViewBlock block{.toClip = toClip,
                  .eye = Vec4(camera.Position, float(std::fmod(Clock::GameTime(), 3600))),
                  .sunDirection = Vec4(Normalized(light.SunDirection), 0),
                  .sun = Vec4(ToVec3(light.Sun), 0),
                  .skyLight = Vec4(ToVec3(light.SkyLight), 0),
                  .groundLight = Vec4(ToVec3(light.GroundLight), 0),
                  .horizon = Vec4(ToVec3(light.Horizon), 0),
                  .fog = {light.FogStart, hasFog ? 1 / std::max(light.FogEnd - light.FogStart, 1.f) : 0, 0, 0}};
  std::vector<const PointLight*> lamps;
  for (const PointLight& lamp : light.Lights)
    if (frustum.Sees(lamp.Position, lamp.Range)) lamps.push_back(&lamp);
  std::sort(lamps.begin(), lamps.end(), [&](const PointLight* a, const PointLight* b) {
    return glm::distance(a->Position, camera.Position) < glm::distance(b->Position, camera.Position);
  });
  lamps.resize(std::min(lamps.size(), size_t(ViewBlock::MOST_LAMPS)));
  for (size_t i = 0; i < lamps.size(); ++i) {
    const PointLight& lamp = *lamps[i];
    const bool isCone = glm::length(lamp.Direction) > 0;
    block.lampPlaces[i] = Vec4(lamp.Position, std::max(lamp.Range, 0.01f));
    block.lampColours[i] = Vec4(ToVec3(lamp.Tint) * lamp.Intensity, 0);
    block.lampDirections[i] = Vec4(Normalized(lamp.Direction), isCone ? std::cos(glm::radians(lamp.Angle / 2)) : 2);
  }
  block.lampCount.x = float(lamps.size());
  hasLamps = !lamps.empty();
  glBindBuffer(GL_UNIFORM_BUFFER, view);
  glBufferData(GL_UNIFORM_BUFFER, sizeof block, &block, GL_STREAM_DRAW);
  glBindBufferBase(GL_UNIFORM_BUFFER, VIEW_BLOCK, view);
  UploadBones();
}

void World3D::Body::UploadBones() {
  if (bones.empty()) return;
  if (!std::exchange(areBonesUploaded, true)) {
    glBindBuffer(GL_TEXTURE_BUFFER, boneBuffer);
    glBufferData(GL_TEXTURE_BUFFER, GLsizeiptr(bones.size() * sizeof(Vec4)), bones.data(), GL_STREAM_DRAW);
  }
  glActiveTexture(GL_TEXTURE0 + BONES_UNIT);
  glBindTexture(GL_TEXTURE_BUFFER, boneTexture);
  glTexBuffer(GL_TEXTURE_BUFFER, GL_RGBA32F, boneBuffer);
  glActiveTexture(GL_TEXTURE0);
}

void World3D::Body::DrawPart(const Kind& kind, const Mesh& mesh, size_t part, bool isMirrored, size_t first,
                             size_t count) {
  static const Material* usual = new Material("Lit");
  const Mesh::Part& range = mesh.Parts()[part];
  if (range.Count == 0) return;
  const MaterialPtr& material = kind.MaterialOf(part);
  Painter::Use(StageFor((kind.hasBones ? BONES : 0) | (hasLamps ? LAMPS : 0)), material ? material.get() : usual,
               nullptr);
  Has(material, "TWO_SIDED_ON") ? glDisable(GL_CULL_FACE) : glEnable(GL_CULL_FACE);
  glFrontFace(isMirrored ? GL_CCW : GL_CW);
  mesh.Bind();
  UseCopies(buffer, first);
  glDrawElementsInstanced(GL_TRIANGLES, range.Count, GL_UNSIGNED_INT,
                          reinterpret_cast<const void*>(size_t(range.First) * 4), GLsizei(count));
  ++counts.Calls, counts.Triangles += range.Count / 3 * int(count);
}

void World3D::Body::DrawSky(const Camera3D& camera, const Daylight& light, const Mat4& toClip) {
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
  glUniformMatrix4fv(program.Place("toClip"), 1, GL_FALSE, glm::value_ptr(toClip));
  glUniform3f(program.Place("eye"), camera.Position.x, camera.Position.y, camera.Position.z);
  glDisable(GL_CULL_FACE);
  sky.Bind();
  glDrawElements(GL_TRIANGLES, GLsizei(sky.Indices().size()), GL_UNSIGNED_INT, nullptr);
}

void World3D::Body::DrawSun(const Camera3D& camera, const Daylight& light, const Mat4& toClip) {
  static Material* glow = new Material("Sun");
  glow->SetVector("_Color", Vec4(ToVec3(light.Sun), 1));
  static Mesh* card = new Mesh({{.Position = {-1, -1, 0}, .Uv = {0, 0}},
                                {.Position = {-1, 1, 0}, .Uv = {0, 1}},
                                {.Position = {1, 1, 0}, .Uv = {1, 1}},
                                {.Position = {1, -1, 0}, .Uv = {1, 0}}},
                               {0, 1, 2, 0, 2, 3});
  const Vec3 toSun = -Normalized(light.SunDirection);
  const Mat4 place = PlaceAt(camera.Position + toSun * 100.f, LookRotation(toSun), Vec3(45));
  const Program& program = Painter::Use(SKY, glow, nullptr);
  glUniformMatrix4fv(program.Place("toClip"), 1, GL_FALSE, glm::value_ptr(toClip * place));
  glUniform3f(program.Place("eye"), 0, 0, 0);
  card->Bind();
  glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_INT, nullptr);
}

void World3D::Draw(const RenderTarget& target, const Camera3D& camera, const Daylight& daylight) {
  Choose(camera, target.Width(), target.Height());
  const Mat4 toClip = camera.ToClip(float(target.Width()) / float(std::max(target.Height(), 1)));
  Body& body = *m_body;
  body.counts = {};
  body.Upload(camera, daylight, toClip, Frustum(toClip));

  target.Clear(camera.Background.value_or(daylight.Horizon), true);
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  glDisable(GL_BLEND);
  glCullFace(GL_BACK);
  for (auto& [kind, place] : body.groups) {
    const Body::Kind::Group& group = kind->groups[place];
    for (size_t part = 0; part < group.mesh->Parts().size(); ++part)
      if (!Has(kind->MaterialOf(part), "TRANSPARENT_ON"))
        body.DrawPart(*kind, *group.mesh, part, place & 1, group.first, group.copies.size());
  }
  if (!camera.Background) body.DrawSky(camera, daylight, toClip);

  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glDepthMask(GL_FALSE);
  if (!camera.Background) body.DrawSun(camera, daylight, toClip);
  const size_t firstGlass = body.copies.size() - body.glasses.size();
  for (size_t i = 0; i < body.glasses.size();) {
    const Body::Glass& glass = body.glasses[i];
    size_t end = i + 1;  // neighbours of one kind are drawn together
    while (end < body.glasses.size() && body.glasses[end].kind == glass.kind && body.glasses[end].mesh == glass.mesh &&
           body.glasses[end].isMirrored == glass.isMirrored)
      ++end;
    for (size_t part = 0; part < glass.mesh->Parts().size(); ++part)
      if (Has(glass.kind->MaterialOf(part), "TRANSPARENT_ON"))
        body.DrawPart(*glass.kind, *glass.mesh, part, glass.isMirrored, firstGlass + i, end - i);
    i = end;
  }
  glDepthMask(GL_TRUE);
}

World3D::Counts World3D::Count() const { return m_body->counts; }

}  // namespace vorlix
