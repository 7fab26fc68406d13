#include "tools/routes/Models.h"

#include "tools/routes/Noise.h"

namespace vorlix {
namespace {

Colour Shade(Colour colour, float factor) {
  return {colour.r * factor, colour.g * factor, colour.b * factor, colour.a};
}

/// Adds flat faces to a mesh; each sees the light on its own.
class Builder {
 public:
  Builder() { m_mesh.Begin("model"); }
  SceneMesh Done() { return std::move(m_mesh); }

  /// Clockwise from its front.
  void Face(std::initializer_list<Vec3> corners, Colour colour) {
    std::vector<Vec3> points(corners);
    Vec3 normal = glm::cross(points[1] - points[0], points[2] - points[0]);
    normal = glm::length(normal) > 0 ? glm::normalize(normal) : Up;
    auto first = uint32_t(m_mesh.vertices.size());
    for (Vec3 point : points) {
      MeshVertex vertex;
      vertex.position = point;
      vertex.SetNormal(normal);
      vertex.SetColour(colour);
      m_mesh.Add(vertex);
    }
    for (uint32_t i = 1; i + 1 < points.size(); ++i) m_mesh.AddTriangle(first, first + i, first + i + 1);
  }

  void Box(Vec3 low, Vec3 high, Colour colour, bool hasBottom = false) {
    Vec3 a = low, b = high;
    Face({{a.x, a.y, a.z}, {a.x, b.y, a.z}, {b.x, b.y, a.z}, {b.x, a.y, a.z}}, colour);
    Face({{b.x, a.y, b.z}, {b.x, b.y, b.z}, {a.x, b.y, b.z}, {a.x, a.y, b.z}}, colour);
    Face({{a.x, a.y, b.z}, {a.x, b.y, b.z}, {a.x, b.y, a.z}, {a.x, a.y, a.z}}, colour);
    Face({{b.x, a.y, a.z}, {b.x, b.y, a.z}, {b.x, b.y, b.z}, {b.x, a.y, b.z}}, colour);
    Face({{a.x, b.y, a.z}, {a.x, b.y, b.z}, {b.x, b.y, b.z}, {b.x, b.y, a.z}}, colour);
    if (hasBottom) Face({{a.x, a.y, b.z}, {a.x, a.y, a.z}, {b.x, a.y, a.z}, {b.x, a.y, b.z}}, colour);
  }

  /// From one ring to another; a radius of 0 makes a tip.
  void Cone(Vec3 foot, float radius, Vec3 top, float topRadius, int sides, Colour colour, float uneven = 0) {
    auto ring = [&](Vec3 middle, float size, int i) {
      float angle = 6.2831853f * float(i % sides) / float(sides);
      size *= 1 + uneven * (Random(i % sides, int(middle.y * 7)) - 0.5f);
      return middle + Vec3(std::sin(angle) * size, 0, std::cos(angle) * size);
    };
    for (int i = 0; i < sides; ++i) {
      Colour side = Shade(colour, 1 + uneven * 0.4f * (Random(i, sides) - 0.5f));
      Vec3 a = ring(foot, radius, i), b = ring(foot, radius, i + 1), c = ring(top, topRadius, i + 1);
      if (topRadius > 0)
        Face({b, c, ring(top, topRadius, i), a}, side);
      else
        Face({b, top, a}, side);
    }
  }

  /// A lump of leaves or stone: twenty faces with uneven corners.
  void Lump(Vec3 middle, Vec3 size, Colour colour, int seed, float uneven = 0.25f) {
    const float t = 1.618034f;
    const Vec3 corners[] = {{-1, t, 0},  {1, t, 0},  {-1, -t, 0}, {1, -t, 0}, {0, -1, t},  {0, 1, t},
                            {0, -1, -t}, {0, 1, -t}, {t, 0, -1},  {t, 0, 1},  {-t, 0, -1}, {-t, 0, 1}};
    const int faces[][3] = {{0, 11, 5},  {0, 5, 1},  {0, 1, 7},  {0, 7, 10}, {0, 10, 11}, {1, 5, 9}, {5, 11, 4},
                            {11, 10, 2}, {10, 7, 6}, {7, 1, 8},  {3, 9, 4},  {3, 4, 2},   {3, 2, 6}, {3, 6, 8},
                            {3, 8, 9},   {4, 9, 5},  {2, 4, 11}, {6, 2, 10}, {8, 6, 7},   {9, 8, 1}};
    auto at = [&](int i) {
      return middle + glm::normalize(corners[i]) * size * (1 + uneven * (Random(i, seed) - 0.5f) * 2);
    };
    for (auto& face : faces) {
      Vec3 a = at(face[0]), b = at(face[1]), c = at(face[2]);
      if (glm::dot(glm::cross(b - a, c - a), a + b + c - 3.f * middle) < 0) std::swap(b, c);
      float height = ((a + b + c).y / 3 - middle.y) / size.y;  // darker below, as in the shade
      Face({a, b, c}, Shade(colour, 0.86f + 0.18f * height + 0.1f * (Random(face[0], seed + face[1]) - 0.5f)));
    }
  }

  /// Walls with a gable roof along x.
  void House(Vec3 size, float roof, Colour wall, Colour tiles) {
    float x = size.x / 2, z = size.z / 2, h = size.y, top = h + roof, out = 0.35f;
    Box({-x, -1, -z}, {x, h, z}, wall);
    Face({{-x, h, z}, {-x, top, 0}, {-x, h, -z}}, wall);
    Face({{x, h, -z}, {x, top, 0}, {x, h, z}}, wall);
    float eaves = h - out * roof / z;
    Vec3 ridgeLeft(-x - out, top, 0), ridgeRight(x + out, top, 0);
    Face({{x + out, eaves, z + out}, ridgeRight, ridgeLeft, {-x - out, eaves, z + out}}, tiles);
    Face({{-x - out, eaves, -z - out}, ridgeLeft, ridgeRight, {x + out, eaves, -z - out}}, Shade(tiles, 0.92f));
  }
  /// Flat on a wall that looks along z, a little in front of it.
  void Pane(float x, float y, float z, float width, float height, Colour colour) {
    z += 0.04f;
    Face({{x + width / 2, y, z}, {x + width / 2, y + height, z}, {x - width / 2, y + height, z}, {x - width / 2, y, z}},
         colour);
  }

 private:
  SceneMesh m_mesh;
};

constexpr Colour Bark{0.36f, 0.27f, 0.20f}, Glass{0.20f, 0.26f, 0.33f}, White{0.93f, 0.92f, 0.88f};
constexpr Colour RedTiles{0.66f, 0.31f, 0.21f}, Slate{0.33f, 0.35f, 0.40f}, Stone{0.56f, 0.54f, 0.50f};

SceneMesh Pine(float height, Colour green) {
  Builder b;
  b.Cone({0, -0.5f, 0}, 0.22f, {0, height * 0.3f, 0}, 0.15f, 4, Bark);
  for (int i = 0; i < 3; ++i) {
    float foot = height * (0.16f + 0.25f * float(i)), size = height * (0.23f - 0.055f * float(i));
    b.Cone({0, foot, 0}, size, {0, std::min(foot + height * 0.44f, height), 0}, 0, 6,
           Shade(green, 0.85f + 0.1f * float(i)), 0.3f);
  }
  return b.Done();
}

SceneMesh LeafTree(float trunk, Vec3 crown, Colour green, int seed, bool isDouble) {
  Builder b;
  b.Cone({0, -0.5f, 0}, 0.2f, {0, trunk + crown.y * 0.3f, 0}, 0.12f, 4, Bark);
  b.Lump({0, trunk + crown.y * 0.8f, 0}, crown, green, seed);
  if (isDouble)
    b.Lump({crown.x * 0.55f, trunk + crown.y * 0.45f, crown.z * 0.35f}, crown * 0.62f, Shade(green, 0.93f), seed + 1);
  return b.Done();
}

SceneMesh Palm() {
  Builder b;
  Vec3 top(0.9f, 7.2f, 0);
  b.Cone({0, -0.5f, 0}, 0.24f, {0.3f, 3.6f, 0}, 0.17f, 4, {0.50f, 0.42f, 0.32f});
  b.Cone({0.3f, 3.6f, 0}, 0.17f, top, 0.13f, 4, {0.52f, 0.44f, 0.34f});
  for (int i = 0; i < 7; ++i) {
    float angle = 6.2831853f * (float(i) + 0.3f * Random(i, 5)) / 7;
    Vec3 out(std::sin(angle), 0, std::cos(angle)), side(out.z, 0, -out.x);
    Vec3 bend = top + out * 1.7f + Vec3(0, 0.55f, 0), tip = top + out * 3.2f - Vec3(0, 1.1f, 0);
    Colour green = Shade({0.33f, 0.50f, 0.20f}, 0.9f + 0.25f * Random(i, 9));
    for (float s : {-1.f, 1.f}) {  // both halves of a leaf, seen from both sides
      Vec3 edge = bend + side * (0.5f * s) - Vec3(0, 0.3f, 0);
      b.Face({top, bend, edge}, green), b.Face({top, edge, bend}, Shade(green, 0.7f));
      b.Face({bend, tip, edge}, green), b.Face({bend, edge, tip}, Shade(green, 0.7f));
    }
  }
  return b.Done();
}

SceneMesh Reeds() {
  Builder b;
  for (int i = 0; i < 9; ++i) {
    Vec3 foot(1.6f * Random(i, 1) - 0.8f, -0.2f, 1.6f * Random(i, 2) - 0.8f);
    Vec3 top = foot + Vec3(0.5f * Random(i, 3) - 0.25f, 1.3f + Random(i, 4), 0.5f * Random(i, 5) - 0.25f);
    Vec3 side(0.1f * std::cos(float(i)), 0, 0.1f * std::sin(float(i)));
    Colour colour = Shade({0.62f, 0.60f, 0.34f}, 0.8f + 0.4f * Random(i, 6));
    b.Face({foot - side, top, foot + side}, colour), b.Face({foot + side, top, foot - side}, colour);
  }
  return b.Done();
}

SceneMesh Rock() {
  Builder b;
  b.Lump({0, 0.05f, 0}, {1.3f, 1.0f, 1.1f}, Stone, 3, 0.3f);
  return b.Done();
}

SceneMesh Cottage(Vec3 size, float roof, Colour wall, Colour tiles) {
  Builder b;
  b.House(size, roof, wall, tiles);
  b.Pane(0, 0, size.z / 2, 1, 2.1f, {0.35f, 0.25f, 0.18f});
  for (float y = 1; y + 1.2f < size.y; y += 2.7f)
    for (float x = -size.x / 2 + 1.3f; x < size.x / 2 - 0.7f; x += 2.2f)
      if (y > 2 || std::abs(x) > 1.1f) b.Pane(x, y, size.z / 2, 0.9f, 1.2f, Glass);
  b.Box({size.x / 4, size.y, -0.9f}, {size.x / 4 + 0.6f, size.y + roof + 0.7f, -0.3f}, Shade(tiles, 0.8f));
  return b.Done();
}

SceneMesh Hut() {
  Builder b;
  for (float x : {-1.7f, 1.7f})
    for (float z : {-1.4f, 1.4f}) b.Box({x - 0.12f, -2, z - 0.12f}, {x + 0.12f, 0.9f, z + 0.12f}, Bark);
  b.Box({-2.4f, 0.8f, -2}, {2.4f, 1, 2.8f}, {0.55f, 0.45f, 0.34f}, true);
  b.Box({-1.9f, 1, -1.6f}, {1.9f, 3.2f, 1.6f}, {0.36f, 0.52f, 0.56f});
  b.Pane(-0.9f, 1, 1.6f, 0.9f, 1.9f, {0.85f, 0.80f, 0.68f}), b.Pane(0.8f, 1.8f, 1.6f, 1, 0.8f, Glass);
  b.Face({{2.3f, 3.1f, 2.1f}, {2.3f, 3.9f, -2}, {-2.3f, 3.9f, -2}, {-2.3f, 3.1f, 2.1f}}, {0.58f, 0.56f, 0.53f});
  b.Face({{-2.3f, 3.1f, 2.1f}, {-2.3f, 3.9f, -2}, {2.3f, 3.9f, -2}, {2.3f, 3.1f, 2.1f}}, {0.38f, 0.36f, 0.34f});
  return b.Done();
}

SceneMesh Chapel() {
  Builder b;
  b.House({6, 5, 10}, 3, White, RedTiles);
  b.Box({-2, -1, 5}, {2, 11, 8.5f}, White);
  b.Pane(0, 0, 8.5f, 1.6f, 3, {0.35f, 0.25f, 0.18f}), b.Pane(0, 7.8f, 8.5f, 1, 2, Glass);
  b.Cone({0, 11, 6.75f}, 2.8f, {0, 17, 6.75f}, 0, 4, RedTiles);
  return b.Done();
}

SceneMesh Windmill() {
  Builder b;
  b.Cone({0, -1, 0}, 3.4f, {0, 10, 0}, 2.1f, 8, White);
  b.Cone({0, 10, 0}, 2.5f, {0, 12.6f, 0}, 0, 8, RedTiles);
  b.Box({-0.3f, 9.6f, 1.5f}, {0.3f, 10.2f, 3}, Bark, true);
  for (int i = 0; i < 4; ++i) {
    float angle = 0.5f + 1.5707963f * float(i);
    Vec3 hub(0, 9.9f, 2.9f), out(std::cos(angle), std::sin(angle), 0), side(-out.y, out.x, 0);
    Vec3 a = hub + out * 1.2f, c = hub + out * 7.5f;
    b.Face({a, c, c + side * 1.3f, a + side * 1.3f}, {0.86f, 0.80f, 0.68f});
    b.Face({a, a + side * 1.3f, c + side * 1.3f, c}, {0.86f, 0.80f, 0.68f});
  }
  return b.Done();
}

SceneMesh Lighthouse() {
  Builder b;
  for (int i = 0; i < 5; ++i) {
    auto radius = [](int k) { return 2.5f - 0.2f * float(k); };
    b.Cone({0, i == 0 ? -2 : 3.2f * float(i), 0}, radius(i), {0, 3.2f * float(i + 1), 0}, radius(i + 1), 10,
           i % 2 ? Colour{0.78f, 0.22f, 0.18f} : White);
  }
  b.Cone({0, 16, 0}, 2, {0, 16.3f, 0}, 2, 10, Slate);
  b.Cone({0, 16.3f, 0}, 1.1f, {0, 18.2f, 0}, 1.1f, 8, {1, 0.93f, 0.65f});
  b.Cone({0, 18.2f, 0}, 1.5f, {0, 19.6f, 0}, 0, 8, {0.78f, 0.22f, 0.18f});
  return b.Done();
}

SceneMesh Post() {
  Builder b;
  b.Box({-0.06f, -0.3f, -0.04f}, {0.06f, 0.8f, 0.04f}, White);
  b.Box({-0.065f, 0.55f, -0.045f}, {0.065f, 0.7f, 0.045f}, {0.15f, 0.15f, 0.17f});
  return b.Done();
}

SceneMesh Flag(Colour colour) {
  Builder b;
  b.Cone({0, -0.3f, 0}, 0.04f, {0, 4, 0}, 0.03f, 3, Slate);
  std::initializer_list<Vec3> front = {{0, 0.9f, 0}, {0.75f, 1.3f, 0}, {0.85f, 3.2f, 0}, {0, 4, 0}};
  std::initializer_list<Vec3> back = {{0, 4, 0}, {0.85f, 3.2f, 0}, {0.75f, 1.3f, 0}, {0, 0.9f, 0}};
  b.Face(front, colour), b.Face(back, colour);
  return b.Done();
}

/// An arch over the road with a chequered or plain band.
SceneMesh Gate(Colour colour, bool isFinish) {
  Builder b;
  const float half = 5.2f;
  for (float x : {-half, half}) b.Box({x - 0.35f, -1, -0.35f}, {x + 0.35f, 5.6f, 0.35f}, colour);
  b.Box({-half, 4.4f, -0.3f}, {half, 5.6f, 0.3f}, colour, true);
  for (int i = 0; i < 16; ++i)
    for (int row = 0; row < 2; ++row)
      for (float side : {-1.f, 1.f}) {
        if (isFinish ? (i + row) % 2 : row == 0 || i % 4 == 3) continue;
        float left = -4.4f + 0.55f * float(i), low = 4.6f + 0.4f * float(row), z = 0.33f * side;
        Vec3 a(left, low, z), c(left, low + 0.4f, z), d(left + 0.55f, low + 0.4f, z), e(left + 0.55f, low, z);
        side < 0 ? b.Face({a, c, d, e}, White) : b.Face({e, d, c, a}, White);
      }
  return b.Done();
}

/// Big enough that its edge is never seen. Its alpha lets the ground shine through.
SceneMesh Water() {
  SceneMesh mesh;
  mesh.Begin("water");
  constexpr int Side = 16;
  for (int row = 0; row <= Side; ++row)
    for (int column = 0; column <= Side; ++column) {
      MeshVertex vertex;
      vertex.position = Vec3(column - Side / 2, 0, row - Side / 2) * 750.f;
      vertex.SetColour({0.16f, 0.42f, 0.50f, 0.85f});
      vertex.uv = Vec2(vertex.position.x, vertex.position.z) / 5.f;
      mesh.Add(vertex);
    }
  for (uint32_t row = 0; row < Side; ++row)
    for (uint32_t column = 0; column < Side; ++column) {
      uint32_t a = row * (Side + 1) + column, c = a + Side + 1;
      mesh.AddTriangle(a, c, a + 1);
      mesh.AddTriangle(a + 1, c, c + 1);
    }
  return mesh;
}

}  // namespace

const std::vector<Model>& AllModels() {
  static const std::vector<Model> models = [] {
    const Colour pine{0.17f, 0.31f, 0.19f}, leaf{0.33f, 0.47f, 0.18f}, apple{0.40f, 0.53f, 0.20f};
    return std::vector<Model>{{"pine_tall", Pine(13, pine)},
                              {"pine_small", Pine(7, Shade(pine, 1.2f))},
                              {"oak", LeafTree(2.2f, {2.9f, 2.5f, 2.9f}, leaf, 11, true)},
                              {"birch", LeafTree(2.4f, {1.5f, 2.6f, 1.5f}, {0.50f, 0.58f, 0.24f}, 21, false)},
                              {"poplar", LeafTree(1.4f, {1.1f, 5.2f, 1.1f}, {0.29f, 0.44f, 0.20f}, 31, false)},
                              {"apple_tree", LeafTree(1, {1.5f, 1.2f, 1.5f}, apple, 41, false)},
                              {"palm", Palm()},
                              {"bush", LeafTree(-0.5f, {1.2f, 0.9f, 1.2f}, {0.36f, 0.46f, 0.20f}, 51, false)},
                              {"reeds", Reeds()},
                              {"rock", Rock()},
                              {"house_small", Cottage({8, 3.2f, 6}, 2.4f, {0.90f, 0.84f, 0.72f}, RedTiles)},
                              {"house_large", Cottage({11, 5.8f, 8}, 3, {0.87f, 0.77f, 0.62f}, {0.58f, 0.30f, 0.22f})},
                              {"house_stone", Cottage({9, 5.6f, 7}, 3.6f, Stone, Slate)},
                              {"barn", Cottage({14, 4.5f, 9}, 4, {0.48f, 0.30f, 0.22f}, {0.45f, 0.42f, 0.40f})},
                              {"hut", Hut()},
                              {"chapel", Chapel()},
                              {"windmill", Windmill()},
                              {"lighthouse", Lighthouse()},
                              {"post", Post()},
                              {"flag", Flag({0.95f, 0.45f, 0.13f})},
                              {"gate_start", Gate({0.10f, 0.55f, 0.38f}, false)},
                              {"gate_finish", Gate({0.13f, 0.15f, 0.20f}, true)},
                              {"water", Water()}};
  }();
  return models;
}

const Model& ModelOf(std::string_view name) {
  for (auto& model : AllModels())
    if (model.name == name) return model;
  throw std::runtime_error("there's no model " + std::string(name));
}

}  // namespace vorlix
