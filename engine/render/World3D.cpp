#include "engine/render/World3D.h"

#include <epoxy/gl.h>

#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <utility>

#include "engine/render/SkyDome.h"
#include "engine/render/WorldShaders.h"

namespace vorlix {
namespace {

float LargestScale(const Mat4& place) {
  const auto square = [&](int axis) { return glm::dot(Vec3(place[axis]), Vec3(place[axis])); };
  return std::sqrt(std::max({square(0), square(1), square(2)}));
}

bool Has(const MaterialPtr& material, std::string_view keyword) { return material && material->HasKeyword(keyword); }

}  // namespace

Frustum::Frustum(const Mat4& toClip) {
  const Mat4 rows = glm::transpose(toClip);
  Sides = {rows[3] + rows[0], rows[3] - rows[0], rows[3] + rows[1], rows[3] - rows[1], rows[3] - rows[2]};
  for (Vec4& side : Sides) side /= std::max(glm::length(Vec3(side)), 1e-9f);
}

bool Frustum::Sees(Vec3 centre, float radius) const {
  return std::all_of(Sides.begin(), Sides.end(),
                     [&](const Vec4& side) { return glm::dot(Vec3(side), centre) + side.w > -radius; });
}

Mat4 PlaceAt(Vec3 position, const Quat& rotation, Vec3 scale) {
  Mat4 place = glm::mat4_cast(rotation);
  for (int i = 0; i < 3; ++i) place[i] *= scale[i];
  place[3] = Vec4(position, 1);
  return place;
}

Mat4 Camera3D::ToClip(float aspect) const {
  if (Aspect > 0) aspect = Aspect;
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

// ---- Fields

MeshField::MeshField(MeshPtr mesh, std::vector<MaterialPtr> materials, const std::vector<Copy>& copies, int layer)
    : m_mesh(std::move(mesh)), m_materials(std::move(materials)), m_layer(layer) {
  SetCopies(copies);
}

void MeshField::SetCopies(const std::vector<Copy>& copies) {
  m_data.clear(), m_balls.clear();
  m_data.reserve(copies.size() * FLOATS_OF_FIELD), m_balls.reserve(copies.size());
  Vec3 centre(0);
  for (const Copy& copy : copies) {
    const DeviceCopy data = DeviceCopy::At(copy.Place, copy.Tint);
    m_data.insert(m_data.end(), &data.x.x, &data.x.x + FLOATS_OF_FIELD);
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
    int filling = 0;                                                 // the last one that it was part of
    std::vector<Group> groups;  // four a version: mirrored or not, by lamplight or not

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
    bool isMirrored, hasShadow, isOnlyShadow;
    Vec3 foot, up;  // of the ground that takes its shadow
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
  struct Shadow {
    Kind* kind;
    const Mesh* mesh;
    bool isMirrored;
    DeviceCopy copy;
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
  std::vector<Shadow> shadows;
  std::vector<DeviceCopy> copies;
  std::vector<PointLight> lamps;  // that shine on something there

  unsigned buffer = 0, boneBuffer = 0, boneTexture = 0;
  SkyDome sky;
  Counts counts{};

  /// What a camera saw.
  void Forget() {
    for (auto& [kind, place] : groups) kind->groups[place].copies.clear();
    groups.clear(), glasses.clear(), shadows.clear();
  }
  Kind* Find(const MeshPtr& mesh, std::span<const MaterialPtr> materials, bool hasBones);
  static DeviceCopy CopyOf(const Field& one, size_t number) {
    DeviceCopy copy;
    std::copy_n(&one.field->m_data[number * FLOATS_OF_FIELD], FLOATS_OF_FIELD, &copy.x.x);
    copy.x.w += one.offset.x, copy.y.w += one.offset.y, copy.z.w += one.offset.z;
    return copy;
  }
  template <class Use>
  void ForEach(const Use& use) const;
  template <class Use>
  static void ForEachTriangle(const Kind& kind, const DeviceCopy& copy, const Vec4* bones, const Use& use);
  bool IsLamplit(Vec3 centre, float radius) const;
  void Put(const View& view, Kind& kind, const DeviceCopy& copy, Vec3 centre, float radius, float size,
           bool isMirrored);
  void ChooseItems(const View& view, float fineness);
  void CastShadows(const View& view, Vec3 toSun, float farthest);
  void ChooseFields(const View& view, float fineness);
  void Sort();

  void ChooseLamps(const Camera3D& camera, const Daylight& light, const Frustum& frustum);
  void Upload(const Camera3D& camera, const Daylight& light, const Mat4& toClip);
  void UploadBones();
  void DrawPart(const Kind& kind, const Mesh& mesh, size_t part, bool isMirrored, bool isLamplit, size_t first,
                size_t count);
  void DrawCopies(const Mesh& mesh, size_t part, bool isMirrored, size_t first, size_t count);
  void DrawShadows(size_t first);
  void DrawGlasses(size_t first);
};

World3D::World3D() : m_body(new Body) {}
World3D::~World3D() {
  Body& body = *m_body;
  if (!body.buffer) return;
  for (unsigned buffer : {body.buffer, body.boneBuffer}) glDeleteBuffers(1, &buffer);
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
  item.copy = DeviceCopy::At(place, own.Tint);
  item.copy.own = {float(body.bones.size()), own.Sun, 0, 0};
  for (const Mat4& bone : own.Bones) {
    const DeviceCopy rows = DeviceCopy::At(bone);
    body.bones.insert(body.bones.end(), {rows.x, rows.y, rows.z});
  }
  item.centre = Vec3(place * Vec4(mesh->Centre(), 1));
  item.radius = mesh->Radius() * LargestScale(place);
  item.layer = own.Layer;
  item.isMirrored = glm::determinant(glm::mat3(place)) < 0;
  item.hasShadow = own.Ground != nullptr, item.isOnlyShadow = own.IsOnlyShadow;
  if (own.Ground) item.foot = Vec3((*own.Ground)[3]), item.up = Normalized(Vec3((*own.Ground)[1]));
}

void World3D::Add(std::shared_ptr<const MeshField> field, Vec3 offset) {
  if (!field || field->m_balls.empty()) return;
  Body::Kind* kind = m_body->Find(field->m_mesh, field->m_materials, false);
  m_body->fields.push_back({kind, std::move(field), offset});
}

// ---- What a camera sees

/// Whether a lamp may shine on anything within a ball.
bool World3D::Body::IsLamplit(Vec3 centre, float radius) const {
  return std::any_of(lamps.begin(), lamps.end(), [&](const PointLight& lamp) {
    const Vec3 way = centre - lamp.Position, axis = Normalized(lamp.Direction);
    const float far = glm::length(way), ahead = glm::dot(way, axis);
    if (far > lamp.Range + radius) return false;
    if (axis == Vec3(0) || far < radius) return true;
    const float angle = glm::radians(lamp.Angle / 2), aside = std::sqrt(std::max(far * far - ahead * ahead, 0.f));
    return aside * std::cos(angle) - ahead * std::sin(angle) < radius;  // away from the cone's side
  });
}

void World3D::Body::Put(const View& view, Kind& kind, const DeviceCopy& copy, Vec3 centre, float radius, float size,
                        bool isMirrored) {
  size_t version = 0;
  while (version < kind.mesh->Simpler.size() && size < kind.mesh->Simpler[version].Size) ++version;
  const Mesh* mesh = version ? kind.mesh->Simpler[version - 1].Shape.get() : kind.mesh.get();
  if (kind.isTransparent) {
    const float depth = glm::dot(centre - view.camera.Position, view.camera.Rotation * Forward);
    glasses.push_back({depth, &kind, mesh, isMirrored, copy});
  }
  if (!kind.isOpaque) return;
  const size_t place = version * 4 + IsLamplit(centre, radius) * 2 + isMirrored;
  if (place >= kind.groups.size()) kind.groups.resize(place + 1);
  Kind::Group& group = kind.groups[place];
  if (group.copies.empty()) group.mesh = mesh, groups.emplace_back(&kind, place);
  group.copies.push_back(copy);
}

void World3D::Body::ChooseItems(const View& view, float fineness) {
  for (const Item& item : items) {
    if (item.isOnlyShadow || !(view.camera.Layers >> (item.layer & 31) & 1) ||
        !view.frustum.Sees(item.centre, item.radius))
      continue;
    Put(view, *item.kind, item.copy, item.centre, item.radius, view.SizeOf(item.centre, item.radius) * fineness,
        item.isMirrored);
  }
}

/// Thin shadows break into dots where they're far away: there a soft blot has to do.
void World3D::Body::CastShadows(const View& view, Vec3 toSun, float farthest) {
  constexpr float LIFT = 0.015f;
  constexpr float LOWEST = 0.2f;  // of the sun, or shadows would have no end
  for (const Item& item : items) {
    if (!item.hasShadow || !(view.camera.Layers >> (item.layer & 31) & 1)) continue;
    const float steep = glm::dot(toSun, item.up);
    if (steep <= 0 || item.copy.own.y <= 0.05f || glm::distance(item.centre, view.camera.Position) > farthest) continue;
    // Along the sun onto the ground: p - way * (distance above the ground)
    const Vec3 way = toSun / std::max(steep, LOWEST);
    const float height = glm::dot(item.foot, item.up) + LIFT;
    DeviceCopy copy = item.copy;
    for (int row = 0; row < 3; ++row) {
      Vec4& to = (&copy.x)[row];
      to -= way[row] * (item.up.x * item.copy.x + item.up.y * item.copy.y + item.up.z * item.copy.z);
      to.w += way[row] * height;
    }
    const auto& simpler = item.kind->mesh->Simpler;
    const Mesh* mesh = simpler.empty() ? item.kind->mesh.get() : simpler[0].Shape.get();
    shadows.push_back({item.kind, mesh, item.isMirrored, copy});
  }
  std::sort(shadows.begin(), shadows.end(), [](const Shadow& a, const Shadow& b) {
    return std::tie(a.kind->hasBones, a.mesh, a.kind, a.isMirrored) <
           std::tie(b.kind->hasBones, b.mesh, b.kind, b.isMirrored);
  });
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
      Put(view, *one.kind, CopyOf(one, i), centre, radius, size * fineness, false);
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
  for (const Shadow& shadow : shadows) copies.push_back(shadow.copy);
  for (const Glass& glass : glasses) copies.push_back(glass.copy);
}

World3D::Counts World3D::Choose(const Camera3D& camera, int width, int height, Vec3 toSun) {
  Body& body = *m_body;
  body.Forget();
  const float lens = std::tan(glm::radians(camera.FieldOfView) / 2);
  const Body::View view{camera, Frustum(camera.ToClip(float(width) / float(std::max(height, 1)))), lens, float(height)};
  body.ChooseItems(view, Fineness);
  body.ChooseFields(view, Fineness);
  body.CastShadows(view, toSun, ShadowDistance);
  body.Sort();
  return {int(body.groups.size() + body.glasses.size()), 0};
}

// ---- What a ray meets

/// Where a corner of a mesh is: bones have moved it within the thing, and the thing stands somewhere.
static Vec3 CornerAt(const Mesh::Vertex& corner, const DeviceCopy& copy, const Vec4* bones) {
  const auto put = [](const Vec4* rows, Vec3 p) {
    const Vec4 at(p, 1);
    return Vec3(glm::dot(rows[0], at), glm::dot(rows[1], at), glm::dot(rows[2], at));
  };
  Vec3 at = corner.Position;
  if (bones)
    at = glm::mix(put(bones + corner.Bones[0] * 3, at), put(bones + corner.Bones[1] * 3, at), corner.SecondBone);
  return put(&copy.x, at);
}

/// Calls `use` for each thing: its kind, its place, a ball around it, and its bones if it has any.
template <class Use>
void World3D::Body::ForEach(const Use& use) const {
  for (const Item& item : items)
    use(*item.kind, item.copy, item.centre, item.radius,
        item.kind->hasBones ? &bones[size_t(item.copy.own.x)] : nullptr);
  for (const Field& one : fields)
    for (size_t i = 0; i < one.field->m_balls.size(); ++i)
      use(*one.kind, CopyOf(one, i), Vec3(one.field->m_balls[i]) + one.offset, one.field->m_balls[i].w, nullptr);
}

/// The three corners of each triangle that isn't of glass.
template <class Use>
void World3D::Body::ForEachTriangle(const Kind& kind, const DeviceCopy& copy, const Vec4* bones, const Use& use) {
  const Mesh& mesh = *kind.mesh;
  for (size_t part = 0; part < mesh.Parts().size(); ++part) {
    const Mesh::Part& range = mesh.Parts()[part];
    if (Has(kind.MaterialOf(part), "TRANSPARENT_ON")) continue;
    for (int i = range.First; i < range.First + range.Count; i += 3) {
      const auto at = [&](int k) { return CornerAt(mesh.Vertices()[mesh.Indices()[size_t(i + k)]], copy, bones); };
      use(at(0), at(1), at(2));
    }
  }
}

std::optional<World3D::Meeting> World3D::Meet(Vec3 from, Vec3 way, float farthest) const {
  std::optional<Meeting> first;
  way = Normalized(way);
  m_body->ForEach([&](const Body::Kind& kind, const DeviceCopy& copy, Vec3 centre, float radius, const Vec4* bones) {
    const float past = glm::dot(centre - from, way), aside = glm::distance(centre, from + way * past);
    if (aside > radius || past < -radius || past - radius > farthest) return;
    Body::ForEachTriangle(kind, copy, bones, [&](Vec3 a, Vec3 b, Vec3 c) {
      b -= a, c -= a;
      const Vec3 normal = glm::cross(b, c), to = from - a, across = glm::cross(to, way);
      const float steep = -glm::dot(way, normal);
      if (std::abs(steep) < 1e-9f) return;
      const float distance = glm::dot(to, normal) / steep, u = glm::dot(c, across) / steep,
                  v = -glm::dot(b, across) / steep;
      if (distance < 0 || distance > farthest || u < 0 || v < 0 || u + v > 1) return;
      farthest = distance;
      first = {distance, Normalized(steep > 0 ? normal : -normal)};
    });
  });
  return first;
}

void World3D::Enclose(Vec3& low, Vec3& high) const {
  m_body->ForEach([&](const Body::Kind& kind, const DeviceCopy& copy, Vec3, float, const Vec4* bones) {
    Body::ForEachTriangle(kind, copy, bones, [&](Vec3 a, Vec3 b, Vec3 c) {
      low = glm::min(low, glm::min(a, glm::min(b, c))), high = glm::max(high, glm::max(a, glm::max(b, c)));
    });
  });
}

// ---- What goes to the device

void World3D::Body::ChooseLamps(const Camera3D& camera, const Daylight& light, const Frustum& frustum) {
  lamps.clear();
  for (const PointLight& lamp : light.Lights)
    if (lamp.Intensity > 0 && frustum.Sees(lamp.Position, lamp.Range)) lamps.push_back(lamp);
  std::sort(lamps.begin(), lamps.end(), [&](const PointLight& a, const PointLight& b) {
    return glm::distance(a.Position, camera.Position) < glm::distance(b.Position, camera.Position);
  });
  if (lamps.size() > ViewBlock::MOST_LAMPS) lamps.resize(ViewBlock::MOST_LAMPS);
}

void World3D::Body::Upload(const Camera3D& camera, const Daylight& light, const Mat4& toClip) {
  if (!buffer) {
    for (unsigned* one : {&buffer, &boneBuffer}) glGenBuffers(1, one);
    glGenTextures(1, &boneTexture);
  }
  glBindBuffer(GL_ARRAY_BUFFER, buffer);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(copies.size() * sizeof(DeviceCopy)), copies.data(), GL_STREAM_DRAW);

  ViewBlock view(light, toClip, camera.Position);
  if (camera.Background) view.air = Vec4(0);
  for (const PointLight& lamp : lamps) view.AddLamp(lamp);
  view.Use();
  UploadBones();
  UseGrain();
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

// ---- Drawing

void World3D::Body::DrawCopies(const Mesh& mesh, size_t part, bool isMirrored, size_t first, size_t count) {
  const Mesh::Part& range = mesh.Parts()[part];
  glFrontFace(isMirrored ? GL_CCW : GL_CW);
  mesh.Bind();
  UseCopies(buffer, first);
  glDrawElementsInstanced(GL_TRIANGLES, range.Count, GL_UNSIGNED_INT,
                          reinterpret_cast<const void*>(size_t(range.First) * 4), GLsizei(count));
  ++counts.Calls, counts.Triangles += range.Count / 3 * int(count);
}

void World3D::Body::DrawPart(const Kind& kind, const Mesh& mesh, size_t part, bool isMirrored, bool isLamplit,
                             size_t first, size_t count) {
  static const Material* usual = new Material("Lit");
  if (mesh.Parts()[part].Count == 0) return;
  const MaterialPtr& material = kind.MaterialOf(part);
  Painter::Use(StageOfWorld(kind.hasBones, isLamplit ? int(lamps.size()) : 0), material ? material.get() : usual,
               nullptr);
  constexpr int HideInside = 2;
  const bool showsInside = Has(material, "TWO_SIDED_ON") ||
                           (Has(material, "CULLING_BY_QUALITY") && Shaders::GetInt("_CullingMode", HideInside) == 0);
  showsInside ? glDisable(GL_CULL_FACE) : glEnable(GL_CULL_FACE);
  DrawCopies(mesh, part, isMirrored, first, count);
}

/// Each pixel grows dark once, however many parts throw their shadow there.
void World3D::Body::DrawShadows(size_t first) {
  static const Material* dark = new Material("Area");
  if (shadows.empty()) return;
  glEnable(GL_STENCIL_TEST);
  glStencilFunc(GL_EQUAL, 0, 255), glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
  glEnable(GL_POLYGON_OFFSET_FILL), glPolygonOffset(-2, -8);
  glDisable(GL_CULL_FACE);
  for (size_t i = 0; i < shadows.size();) {
    const Shadow& shadow = shadows[i];
    size_t end = i + 1;
    const auto isAlike = [&](const Shadow& other) {  // whatever its paint, unless one can see through some of it
      return other.mesh == shadow.mesh && other.isMirrored == shadow.isMirrored &&
             other.kind->hasBones == shadow.kind->hasBones &&
             (other.kind == shadow.kind || !(other.kind->isTransparent || shadow.kind->isTransparent));
    };
    while (end < shadows.size() && isAlike(shadows[end])) ++end;
    Painter::Use(StageOfShadows(shadow.kind->hasBones), dark, nullptr);
    for (size_t part = 0; part < shadow.mesh->Parts().size(); ++part)
      if (!Has(shadow.kind->MaterialOf(part), "TRANSPARENT_ON") && shadow.mesh->Parts()[part].Count > 0)
        DrawCopies(*shadow.mesh, part, shadow.isMirrored, first + i, end - i);
    i = end;
  }
  glDisable(GL_POLYGON_OFFSET_FILL), glDisable(GL_STENCIL_TEST);
}

void World3D::Body::DrawGlasses(size_t first) {
  for (size_t i = 0; i < glasses.size();) {
    const Glass& glass = glasses[i];
    const bool isOneBody = Has(glass.kind->MaterialOf(0), "ONE_BODY_ON");
    size_t end = i + 1;  // neighbours of one kind are drawn together
    while (!isOneBody && end < glasses.size() && glasses[end].kind == glass.kind && glasses[end].mesh == glass.mesh &&
           glasses[end].isMirrored == glass.isMirrored)
      ++end;
    const auto draw = [&] {
      for (size_t part = 0; part < glass.mesh->Parts().size(); ++part)
        if (Has(glass.kind->MaterialOf(part), "TRANSPARENT_ON"))
          DrawPart(*glass.kind, *glass.mesh, part, glass.isMirrored, true, first + i, end - i);
    };
    if (isOneBody) {  // how far away its nearest side is comes first
      glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE), glDepthMask(GL_TRUE);
      draw();
      glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE), glDepthMask(GL_FALSE);
    }
    draw();
    i = end;
  }
}

void World3D::Draw(const RenderTarget& target, const Camera3D& camera, const Daylight& daylight) {
  const Mat4 toClip = camera.ToClip(float(target.Width()) / float(std::max(target.Height(), 1)));
  Body& body = *m_body;
  body.counts = {};
  body.ChooseLamps(camera, daylight, Frustum(toClip));
  Choose(camera, target.Width(), target.Height(), daylight.ToSun());
  body.Upload(camera, daylight, toClip);
  const bool hasSky = !camera.Background;
  if (hasSky) body.sky.Paint(daylight);

  Painter::SkippedSteps = SkippedSteps;
  target.Clear(camera.Background.value_or(Colour{0, 0, 0, 1}), true);
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  glDisable(GL_BLEND);
  glCullFace(GL_BACK);
  for (auto& [kind, place] : body.groups) {
    const Body::Kind::Group& group = kind->groups[place];
    for (size_t part = 0; part < group.mesh->Parts().size(); ++part)
      if (!Has(kind->MaterialOf(part), "TRANSPARENT_ON"))
        body.DrawPart(*kind, *group.mesh, part, place & 1, place & 2, group.first, group.copies.size());
  }
  if (hasSky) body.sky.Draw();

  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glDepthMask(GL_FALSE);
  const size_t firstGlass = body.copies.size() - body.glasses.size();
  body.DrawShadows(firstGlass - body.shadows.size());
  body.DrawGlasses(firstGlass);
  glDepthMask(GL_TRUE);
  Painter::SkippedSteps = 0;
}

void World3D::WarmUp(const RenderTarget& target) {
  Body& body = *m_body;
  body.Forget();
  body.copies = {DeviceCopy::At(Mat4(1))};
  body.lamps = {PointLight()};
  body.Upload({}, {}, PlaceAt({0, 0, 1e6f}));
  body.sky.Paint({});
  target.Clear({}, true);
  glEnable(GL_DEPTH_TEST), glDepthFunc(GL_LEQUAL), glCullFace(GL_BACK);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  for (bool isGlass : {false, true}) {
    isGlass ? glEnable(GL_BLEND) : glDisable(GL_BLEND);
    glDepthMask(!isGlass);
    for (auto& [key, kind] : body.kinds)
      for (size_t part = 0; part < kind.mesh->Parts().size(); ++part)
        for (bool isLamplit : {false, true})
          if (Has(kind.MaterialOf(part), "TRANSPARENT_ON") == isGlass)
            body.DrawPart(kind, *kind.mesh, part, false, isLamplit, 0, 1);
  }
  static const Material* dark = new Material("Area");
  for (bool hasBones : {false, true}) {
    const auto one = std::ranges::find_if(body.kinds, [&](auto& kind) { return kind.second.hasBones == hasBones; });
    if (one == body.kinds.end()) continue;
    Painter::Use(StageOfShadows(hasBones), dark, nullptr);
    body.DrawCopies(*one->second.mesh, 0, false, 0, 1);
  }
  glDepthMask(GL_TRUE);
}

World3D::Counts World3D::Count() const { return m_body->counts; }

}  // namespace vorlix
