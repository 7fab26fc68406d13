/*
 * Keeps triangles in plain memory, checks and measures them, and packs them for OpenGL when
 * they're bound after a change. The builder gathers corners, indices and parts in lists of its own
 * and hands them to a mesh in Finish. Its bodies go through Add, which applies the current place
 * and colour, and through Triangle, which keeps the winding and lets the last part grow. Bind
 * needs the graphics context, as does the destructor of a mesh that was bound.
 */
#include "engine/render/Mesh.h"

#include <epoxy/gl.h>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/render/World3D.h"

namespace vorlix {
namespace {

struct DeviceVertex {
  Vec3 position;
  Vec2 uv;
  int8_t normal[4];
  uint8_t tint[4];
  uint8_t bones[4];  // two numbers and the second one's weight
};

}  // namespace

Mesh::Mesh(std::vector<Vertex> vertices, std::vector<uint32_t> indices, std::vector<Part> parts) {
  Set(std::move(vertices), std::move(indices), std::move(parts));
}

Mesh::~Mesh() {
  if (!m_arrangement) return;
  glDeleteVertexArrays(1, &m_arrangement);
  glDeleteBuffers(2, m_buffers);
}

void Mesh::Set(std::vector<Vertex> vertices, std::vector<uint32_t> indices, std::vector<Part> parts) {
  m_vertices = std::move(vertices), m_indices = std::move(indices), m_parts = std::move(parts);
  // A bad triangle is overwritten with zeros instead of erased, since erasing would shift the
  // indices that the parts point to. That needs a corner 0, so without corners the indices go as
  // well. An unfinished last triangle is dropped: 8 indices become 6.
  m_indices.resize(m_indices.size() / 3 * 3);
  for (size_t i = 0; i < m_indices.size(); i += 3) {
    if (std::max({m_indices[i], m_indices[i + 1], m_indices[i + 2]}) < m_vertices.size()) continue;
    std::fill_n(&m_indices[i], 3, 0u);  // a triangle without an area
  }
  if (m_vertices.empty()) m_indices.clear();
  const int count = int(m_indices.size());
  if (m_parts.empty()) m_parts = {{0, count}};
  // First is clamped before Count, which depends on it. With 12 indices, {9, 6} becomes {9, 3},
  // and {15, 3} becomes {12, 0}, which draws nothing.
  for (Part& part : m_parts) {
    part.First = std::clamp(part.First, 0, count);
    part.Count = std::clamp(part.Count, 0, count - part.First);
  }
  // The centre is that of the box around the corners, and the radius reaches to the farthest
  // corner from there. An empty mesh starts at 0 instead of the huge values, and so ends with a
  // radius of 0.
  Vec3 min(m_vertices.empty() ? 0 : 1e30f), max = -min;
  for (const Vertex& vertex : m_vertices) min = glm::min(min, vertex.Position), max = glm::max(max, vertex.Position);
  m_centre = (min + max) / 2.f;
  m_radius = 0;
  for (const Vertex& vertex : m_vertices) m_radius = std::max(m_radius, glm::distance(vertex.Position, m_centre));
  m_changed = true;
}

void Mesh::Bind() const {
  if (!m_arrangement) glGenVertexArrays(1, &m_arrangement), glGenBuffers(2, m_buffers);
  // Stays bound for the draw call that follows. It has to come before the buffers are set up,
  // because it remembers the attributes and the index buffer.
  glBindVertexArray(m_arrangement);
  if (!m_changed) return;

  std::vector<DeviceVertex> data;
  data.reserve(m_vertices.size());
  const auto toByte = [](float part) { return uint8_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); };
  const auto toSigned = [](float part) { return int8_t(std::lround(std::clamp(part, -1.f, 1.f) * 127)); };
  for (const Vertex& v : m_vertices)
    data.push_back({v.Position,
                    v.Uv,
                    {toSigned(v.Normal.x), toSigned(v.Normal.y), toSigned(v.Normal.z), 0},
                    {toByte(v.Tint.r), toByte(v.Tint.g), toByte(v.Tint.b), toByte(v.Tint.a)},
                    {v.Bones[0], v.Bones[1], toByte(v.SecondBone), 0}});
  glBindBuffer(GL_ARRAY_BUFFER, m_buffers[0]);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(data.size() * sizeof(DeviceVertex)), data.data(), GL_STATIC_DRAW);
  const auto attribute = [](unsigned number, int count, unsigned type, bool toOne, size_t offset) {
    glEnableVertexAttribArray(number);
    glVertexAttribPointer(number, count, type, toOne, sizeof(DeviceVertex), reinterpret_cast<const void*>(offset));
  };
  attribute(0, 3, GL_FLOAT, false, offsetof(DeviceVertex, position));
  attribute(1, 2, GL_FLOAT, false, offsetof(DeviceVertex, uv));
  attribute(2, 4, GL_BYTE, true, offsetof(DeviceVertex, normal));
  attribute(3, 4, GL_UNSIGNED_BYTE, true, offsetof(DeviceVertex, tint));
  // Not scaled to one: the shader gets the bone numbers as they are, and the weight as 0 to 255.
  attribute(4, 4, GL_UNSIGNED_BYTE, false, offsetof(DeviceVertex, bones));
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_buffers[1]);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(m_indices.size() * 4), m_indices.data(), GL_STATIC_DRAW);
  m_changed = false;
}

MeshBuilder& MeshBuilder::At(Vec3 position, Vec3 eulerDegrees, Vec3 scale) {
  return At(PlaceAt(position, FromEuler(eulerDegrees), scale));
}

// Called before the first triangle, this leaves an empty part behind, so that what follows takes
// the second material.
MeshBuilder& MeshBuilder::NextPart() {
  m_parts.push_back({int(m_indices.size()), 0});
  return *this;
}

uint32_t MeshBuilder::Add(Vec3 position, Vec3 normal, Vec2 uv) {
  // The inverse transpose keeps normals at right angles to stretched surfaces: with x scaled by 2,
  // (1, 1, 0) turns to (0.5, 1, 0) before it's normalised. The place must have an inverse, so no
  // scale may be 0.
  const Vec3 turned = glm::inverse(glm::transpose(glm::mat3(m_place))) * normal;
  m_vertices.push_back({Vec3(m_place * Vec4(position, 1)), glm::normalize(turned), uv, m_colour});
  return uint32_t(m_vertices.size()) - 1;
}

void MeshBuilder::Triangle(uint32_t a, uint32_t b, uint32_t c) {
  if (glm::determinant(glm::mat3(m_place)) < 0) std::swap(b, c);  // mirrored
  for (uint32_t corner : {a, b, c}) m_indices.push_back(corner);
  m_parts.back().Count += 3;
}

MeshBuilder& MeshBuilder::Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d) {
  const Vec3 normal = glm::normalize(glm::cross(b - a, c - a));
  const uint32_t first = Add(a, normal, {0, 0});
  Add(b, normal, {0, 1}), Add(c, normal, {1, 1}), Add(d, normal, {1, 0});
  Triangle(first, first + 1, first + 2), Triangle(first, first + 2, first + 3);
  return *this;
}

MeshBuilder& MeshBuilder::Box(Vec3 size) {
  const Vec3 h = size / 2.f;
  for (int axis = 0; axis < 3; ++axis)
    for (float side : {-1.f, 1.f}) {
      // `v` changes its sign along with `out`, so the corners stay clockwise from outside on both
      // sides of an axis. Faces don't share corners, which makes 24 and keeps the edges sharp.
      Vec3 out(0), u(0), v(0);
      out[axis] = h[axis] * side;
      u[(axis + 1) % 3] = h[(axis + 1) % 3], v[(axis + 2) % 3] = h[(axis + 2) % 3] * side;
      Quad(out - u - v, out + u - v, out + u + v, out - u + v);
    }
  return *this;
}

MeshBuilder& MeshBuilder::Ball(float radius, int sides) {
  const int rings = std::max(sides / 2, 2);
  const auto first = uint32_t(m_vertices.size());
  // Rows go from the lower pole up, with one corner more than sides, so that the seam has both u =
  // 0 and u = 1. 12 sides give 7 rows of 13 corners.
  for (int j = 0; j <= rings; ++j)
    for (int i = 0; i <= sides; ++i) {
      const float up = glm::pi<float>() * float(j) / float(rings),
                  round = -2 * glm::pi<float>() * float(i) / float(sides);
      const Vec3 normal{std::sin(up) * std::sin(round), -std::cos(up), std::sin(up) * std::cos(round)};
      Add(normal * radius, normal, {float(i) / float(sides), float(j) / float(rings)});
    }
  const auto row = uint32_t(sides) + 1;
  for (uint32_t j = 0; j < uint32_t(rings); ++j)
    for (uint32_t i = 0; i < uint32_t(sides); ++i) {
      const uint32_t at = first + j * row + i;
      // At a pole the whole row lies in one point, so one triangle of each square there would have
      // no area and is left out.
      if (j > 0) Triangle(at, at + row + 1, at + 1);
      if (j + 1 < uint32_t(rings)) Triangle(at, at + row, at + row + 1);
    }
  return *this;
}

MeshBuilder& MeshBuilder::Cone(float below, float above, float height, int sides) {
  const auto first = uint32_t(m_vertices.size());
  // How far the wall's normal leans up: radii of 2 and 1 over a height of 2 give 0.5, a pillar
  // gives 0.
  const float slope = (below - above) / std::max(height, 1e-4f);
  for (int i = 0; i <= sides; ++i) {
    const float round = -2 * glm::pi<float>() * float(i) / float(sides), u = float(i) / float(sides);
    const Vec3 out{std::sin(round), 0, std::cos(round)};
    Add(out * below, out + Up * slope, {u, 0});
    Add(out * above + Up * height, out + Up * slope, {u, 1});
  }
  for (uint32_t i = 0; i < uint32_t(sides); ++i) {
    const uint32_t at = first + i * 2;
    Triangle(at, at + 1, at + 3), Triangle(at, at + 3, at + 2);
  }
  for (int end = 0; end < 2; ++end) {
    const float radius = end ? above : below;
    if (radius <= 0) continue;
    const Vec3 normal = end ? Up : -Up, middle = Up * (end ? height : 0);
    const uint32_t centre = Add(middle, normal, {0.5f, 0.5f});
    for (int i = 0; i <= sides; ++i) {
      const float round = -2 * glm::pi<float>() * float(i) / float(sides);
      Add(middle + Vec3(std::sin(round), 0, std::cos(round)) * radius, normal);
      if (i == 0) continue;
      // `last` is the rim corner before the one just added: for i = 1 these are centre + 1 and
      // centre + 2.
      const uint32_t last = centre + uint32_t(i);
      end ? Triangle(centre, last + 1, last) : Triangle(centre, last, last + 1);
    }
  }
  return *this;
}

MeshBuilder& MeshBuilder::Tube(Vec3 from, Vec3 to, float radius, int sides) {
  const Vec3 along = to - from;
  if (glm::length(along) < 1e-5f) return *this;
  const Mat4 place = m_place;
  // The look rotation needs a second direction that isn't nearly parallel to the first, so steep
  // tubes take Forward.
  const Vec3 side = std::abs(glm::normalize(along).y) > 0.99f ? Forward : Up;
  const Quat turn = LookRotation(along, side) * AngleAxis(90, Right);  // from up to forward
  // The tube's own turn stands to the right of the current place and so is applied first. Add and
  // Triangle read m_place, hence the change for this one call.
  m_place = place * PlaceAt(from, turn);
  Cone(radius, radius, glm::length(along), sides);
  m_place = place;
  return *this;
}

MeshBuilder& MeshBuilder::Ring(float radius, float thickness, int sides) {
  constexpr int AROUND = 6;
  const auto first = uint32_t(m_vertices.size());
  // The last corner around the tube lies on the first, for the texture's seam. A radius of 0.4
  // with a thickness of 0.1 reaches from 0.35 to 0.45.
  for (int i = 0; i <= sides; ++i)
    for (int k = 0; k <= AROUND; ++k) {
      const float turn = 2 * glm::pi<float>() * float(i) / float(sides), own = 2 * glm::pi<float>() * float(k) / AROUND;
      const Vec3 out{0, std::cos(turn), std::sin(turn)};
      const Vec3 normal = out * std::cos(own) + Right * std::sin(own);
      Add(out * radius + normal * (thickness / 2), normal, {float(i) / float(sides), float(k) / AROUND});
    }
  for (uint32_t i = 0; i < uint32_t(sides); ++i)
    for (uint32_t k = 0; k < AROUND; ++k) {
      const uint32_t at = first + i * (AROUND + 1) + k, next = at + AROUND + 1;
      Triangle(at, next, next + 1), Triangle(at, next + 1, at + 1);
    }
  return *this;
}

MeshBuilder& MeshBuilder::Card(Vec2 size) {
  const float half = size.x / 2;
  return Quad({-half, 0, 0}, {-half, size.y, 0}, {half, size.y, 0}, {half, 0, 0});
}

MeshPtr MeshBuilder::Finish() {
  // Moving takes the first part away, which Triangle needs for `m_parts.back()`. Assigning a fresh
  // builder brings it back and resets place and colour too, so the builder can be used again.
  auto mesh = std::make_shared<Mesh>(std::move(m_vertices), std::move(m_indices), std::move(m_parts));
  *this = {};
  return mesh;
}

}  // namespace vorlix
