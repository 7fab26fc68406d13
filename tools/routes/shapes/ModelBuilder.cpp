#include "tools/routes/shapes/ModelBuilder.h"

#include "sport/roads/Noise.h"

namespace vorlix {

constexpr float FullTurn = 6.2831853f, T = 1.618034f;

const std::array<Vec3, 12> Icosahedron::Corners{{{-1, T, 0},
                                                 {1, T, 0},
                                                 {-1, -T, 0},
                                                 {1, -T, 0},
                                                 {0, -1, T},
                                                 {0, 1, T},
                                                 {0, -1, -T},
                                                 {0, 1, -T},
                                                 {T, 0, -1},
                                                 {T, 0, 1},
                                                 {-T, 0, -1},
                                                 {-T, 0, 1}}};
const std::array<std::array<uint32_t, 3>, 20> Icosahedron::Faces{
    {{0, 11, 5},  {0, 5, 1},  {0, 1, 7},  {0, 7, 10}, {0, 10, 11}, {1, 5, 9}, {5, 11, 4},
     {11, 10, 2}, {10, 7, 6}, {7, 1, 8},  {3, 9, 4},  {3, 4, 2},   {3, 2, 6}, {3, 6, 8},
     {3, 8, 9},   {4, 9, 5},  {2, 4, 11}, {6, 2, 10}, {8, 6, 7},   {9, 8, 1}}};

Colour Shade(Colour colour, float factor) {
  return {colour.r * factor, colour.g * factor, colour.b * factor, colour.a};
}

Colour Mix(Colour from, Colour to, float t) {
  return {glm::mix(from.r, to.r, t), glm::mix(from.g, to.g, t), glm::mix(from.b, to.b, t), glm::mix(from.a, to.a, t)};
}

ModelBuilder& ModelBuilder::Use(std::string material) {
  for (m_part = 0; m_part < m_parts.size(); ++m_part)
    if (m_parts[m_part].first == material) return *this;
  m_parts.emplace_back(std::move(material), std::vector<uint32_t>());
  return *this;
}

SceneMesh ModelBuilder::Done() {
  for (auto& [material, indexes] : m_parts) {
    if (indexes.empty()) continue;
    m_mesh.Begin(material);
    for (size_t i = 0; i < indexes.size(); i += 3) m_mesh.AddTriangle(indexes[i], indexes[i + 1], indexes[i + 2]);
  }
  return std::move(m_mesh);
}

// ---- Flat faces

void ModelBuilder::Face(std::initializer_list<Vec3> corners, Colour colour) {
  std::vector<Vec3> points(corners);
  Vec3 normal = Normalized(glm::cross(points[1] - points[0], points[2] - points[0]));
  if (normal == Vec3(0)) normal = Up;
  auto first = uint32_t(m_mesh.vertices.size());
  for (Vec3 point : points) Corner(point, normal, colour);
  for (uint32_t i = 1; i + 1 < points.size(); ++i) Triangle(first, first + i, first + i + 1);
}

void ModelBuilder::Picture(std::initializer_list<Vec3> corners, std::initializer_list<Vec2> uvs, Colour colour) {
  Face(corners, colour);
  size_t corner = m_mesh.vertices.size() - uvs.size();
  for (Vec2 uv : uvs) m_mesh.vertices[corner++].uv = uv;
}

void ModelBuilder::Glow(Vec3 middle, float size, Colour colour) {
  const Vec3 x(size, 0, 0), y(0, size, 0);
  Use("lamplight");
  Picture({middle - x - y, middle - x + y, middle + x + y, middle + x - y},
          {{-size, -size}, {-size, size}, {size, size}, {size, -size}}, colour);
}

void ModelBuilder::FaceAwayFrom(Vec3 inside, Vec3 a, Vec3 b, Vec3 c, Colour colour) {
  if (glm::dot(glm::cross(b - a, c - a), a - inside) < 0) std::swap(b, c);
  Face({a, b, c}, colour);
}

void ModelBuilder::Box(Vec3 a, Vec3 b, Colour colour, bool hasBottom) {
  Face({{a.x, a.y, a.z}, {a.x, b.y, a.z}, {b.x, b.y, a.z}, {b.x, a.y, a.z}}, colour);
  Face({{b.x, a.y, b.z}, {b.x, b.y, b.z}, {a.x, b.y, b.z}, {a.x, a.y, b.z}}, colour);
  Face({{a.x, a.y, b.z}, {a.x, b.y, b.z}, {a.x, b.y, a.z}, {a.x, a.y, a.z}}, colour);
  Face({{b.x, a.y, a.z}, {b.x, b.y, a.z}, {b.x, b.y, b.z}, {b.x, a.y, b.z}}, colour);
  Face({{a.x, b.y, a.z}, {a.x, b.y, b.z}, {b.x, b.y, b.z}, {b.x, b.y, a.z}}, colour);
  if (hasBottom) Face({{a.x, a.y, b.z}, {a.x, a.y, a.z}, {b.x, a.y, a.z}, {b.x, a.y, b.z}}, colour);
}

void ModelBuilder::Cone(Vec3 foot, float radius, Vec3 top, float topRadius, int sides, Colour colour) {
  auto ring = [&](Vec3 middle, float size, int i) {
    float angle = FullTurn * float(i % sides) / float(sides);
    return middle + Vec3(std::sin(angle) * size, 0, std::cos(angle) * size);
  };
  for (int i = 0; i < sides; ++i) {
    Vec3 a = ring(foot, radius, i), b = ring(foot, radius, i + 1), c = ring(top, topRadius, i + 1);
    if (topRadius > 0)
      Face({b, c, ring(top, topRadius, i), a}, colour);
    else
      Face({b, top, a}, colour);
  }
}

void ModelBuilder::Lump(Vec3 middle, Vec3 size, Colour colour, int seed, float uneven) {
  auto at = [&](uint32_t i) {
    const Vec3 out = glm::normalize(Icosahedron::Corners[i]);
    return middle + out * size * (1 + uneven * (Random(int(i), seed) - 0.5f) * 2);
  };
  for (auto& face : Icosahedron::Faces) {
    Vec3 a = at(face[0]), b = at(face[1]), c = at(face[2]);
    if (glm::dot(glm::cross(b - a, c - a), a + b + c - 3.f * middle) < 0) std::swap(b, c);
    float height = ((a + b + c).y / 3 - middle.y) / size.y;  // darker below, as in the shade
    Face({a, b, c}, Shade(colour, 0.86f + 0.18f * height + 0.1f * (Random(int(face[0]), seed + int(face[1])) - 0.5f)));
  }
}

void ModelBuilder::House(Vec3 size, float roof, Colour wall, Colour tiles) {
  float x = size.x / 2, z = size.z / 2, h = size.y, top = h + roof, out = 0.35f;
  Box({-x, -1, -z}, {x, h, z}, wall);
  Face({{-x, h, z}, {-x, top, 0}, {-x, h, -z}}, wall);
  Face({{x, h, -z}, {x, top, 0}, {x, h, z}}, wall);
  float eaves = h - out * roof / z;
  Vec3 ridgeLeft(-x - out, top, 0), ridgeRight(x + out, top, 0);
  Face({{x + out, eaves, z + out}, ridgeRight, ridgeLeft, {-x - out, eaves, z + out}}, tiles);
  Face({{-x - out, eaves, -z - out}, ridgeLeft, ridgeRight, {x + out, eaves, -z - out}}, Shade(tiles, 0.92f));
}

void ModelBuilder::Pane(float x, float y, float z, float width, float height, Colour colour, int quarterTurns) {
  z += 0.04f;
  auto turned = [&](float across, float up) {
    Vec3 at(across, up, z);
    for (int i = 0; i < quarterTurns; ++i) at = {at.z, at.y, -at.x};
    return at;
  };
  Face({turned(x + width / 2, y), turned(x + width / 2, y + height), turned(x - width / 2, y + height),
        turned(x - width / 2, y)},
       colour);
}

// ---- Bodies

uint32_t ModelBuilder::Corner(Vec3 position, Vec3 normal, Colour colour) {
  MeshVertex vertex;
  vertex.position = position;
  normal = Normalized(normal);
  vertex.SetNormal(normal == Vec3(0) ? Up : normal);
  vertex.SetColour(colour);
  return m_mesh.Add(vertex);
}

void ModelBuilder::Triangle(uint32_t a, uint32_t b, uint32_t c) {
  auto& indexes = m_parts[m_part].second;
  indexes.insert(indexes.end(), {a, b, c});
}

void ModelBuilder::Trunk(Vec3 from, Vec3 to, float below, float above, int sides, Colour colour) {
  const auto first = uint32_t(m_mesh.vertices.size());
  for (int i = 0; i < sides; ++i) {
    float angle = FullTurn * float(i) / float(sides);
    Vec3 out(std::sin(angle), 0, std::cos(angle));
    Corner(from + out * below, out, colour);
    Corner(to + out * above, out, Shade(colour, 0.7f));
  }
  for (uint32_t i = 0; i < uint32_t(sides); ++i) {
    uint32_t a = first + i * 2, b = first + (i + 1) % uint32_t(sides) * 2;
    Triangle(a, b, b + 1);
    Triangle(a, b + 1, a + 1);
  }
}

}  // namespace vorlix
