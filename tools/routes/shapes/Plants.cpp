#include "tools/routes/shapes/Plants.h"

#include <map>

#include "sport/roads/Noise.h"

namespace vorlix {
namespace {

constexpr float FullTurn = 6.2831853f;
constexpr std::array<const char*, 3> Versions{"plant", "plant 1", "plant 2"};

struct Crown {
  Vec3 middle, half;
};

/// An uneven ball of leaves. Its normals look away from the middle of the whole crown, so that the crown is lit as one.
void Leaves(ModelBuilder& b, Vec3 middle, Vec3 size, bool isFine, int seed, const Crown& crown,
            const Foliage& foliage) {
  const float uneven = isFine ? 0.22f : 0.18f;
  std::vector<Vec3> points(Icosahedron::Corners.begin(), Icosahedron::Corners.end());
  std::vector<std::array<uint32_t, 3>> faces(Icosahedron::Faces.begin(), Icosahedron::Faces.end());
  if (isFine) {  // each face in four
    std::map<std::pair<uint32_t, uint32_t>, uint32_t> known;
    auto half = [&](uint32_t a, uint32_t c) {
      auto [at, isNew] = known.try_emplace({std::min(a, c), std::max(a, c)}, uint32_t(points.size()));
      if (isNew) points.push_back(glm::normalize(points[a]) + glm::normalize(points[c]));
      return at->second;
    };
    std::vector<std::array<uint32_t, 3>> finer;
    for (auto [p, q, r] : faces) {
      uint32_t x = half(p, q), y = half(q, r), z = half(r, p);
      finer.insert(finer.end(), {{p, x, z}, {x, q, y}, {z, y, r}, {x, y, z}});
    }
    faces = std::move(finer);
  }
  const auto first = uint32_t(b.Vertices().size());
  for (size_t i = 0; i < points.size(); ++i) {
    const Vec3 out = glm::normalize(points[i]);
    const float bump = 1 + uneven * (2 * Random(int(i), seed) - 1);
    Vec3 at = middle + out * size * bump;
    if (out.y < 0) at.y = middle.y + out.y * size.y * bump * 0.75f;  // flatter below
    const float height = (at.y - crown.middle.y) / crown.half.y;
    const float light = 0.5f + 0.5f * height + 0.25f * (Random(int(i), seed + 7) - 0.5f);
    b.Corner(at, Normalized(at - crown.middle) * 0.65f + out * 0.6f,
             Mix(foliage.low, foliage.high, std::clamp(light, 0.f, 1.f)));
  }
  for (auto [p, q, r] : faces) {
    auto at = [&](uint32_t i) { return b.Vertices()[first + i].position; };
    if (glm::dot(glm::cross(at(q) - at(p), at(r) - at(p)), at(p) + at(q) + at(r) - 3.f * middle) < 0) std::swap(q, r);
    b.Triangle(first + p, first + q, first + r);
  }
}

struct Lump {
  Vec3 at, size;
  uint32_t first, end;
};

/// Darker where lumps meet, down to a half: that gives the crown its depth.
void DarkenBetween(ModelBuilder& b, const std::vector<Lump>& lumps) {
  for (auto& own : lumps)
    for (uint32_t i = own.first; i < own.end; ++i) {
      auto& corner = b.Vertices()[i];
      float near = 9;
      for (auto& other : lumps)
        if (&other != &own) near = std::min(near, glm::length((corner.position - other.at) / other.size) - 1);
      const float factor = 0.5f + 0.5f * std::clamp(near / 0.45f + 0.1f, 0.f, 1.f);
      for (int part = 0; part < 3; ++part) corner.colour[part] = uint8_t(float(corner.colour[part]) * factor);
    }
}

}  // namespace

SceneMesh LeafTree(int seed, float trunk, Vec3 half, int lumps, const Foliage& foliage) {
  ModelBuilder b(Versions[0]);
  const Crown crown{{0, trunk + half.y, 0}, half};
  for (int version = 0; version < 3; ++version) {
    b.Use(Versions[size_t(version)]);
    const bool isFine = version == 0, isFar = version == 2;
    if (trunk > 0)
      b.Trunk({0, -0.6f, 0}, {0.1f, trunk + half.y * 0.7f, 0}, 0.075f * half.x + 0.08f, 0.05f * half.x, isFine ? 5 : 3,
              foliage.bark);
    if (isFar || lumps == 1) {
      Leaves(b, crown.middle, half * (isFar ? 0.95f : 1.f), isFine, seed, crown, foliage);
      continue;
    }
    std::vector<Lump> all;
    auto lump = [&](Vec3 at, Vec3 size, int number) {
      const auto first = uint32_t(b.Vertices().size());
      Leaves(b, at, size, isFine, number, crown, foliage);
      all.push_back({at, size, first, uint32_t(b.Vertices().size())});
    };
    lump(crown.middle + Vec3(0, half.y * 0.25f, 0), half * Vec3(0.62f, 0.7f, 0.62f), seed);
    for (int i = 0; i + 1 < lumps; ++i) {
      const float angle = FullTurn * (float(i) + 0.6f * Random(i, seed)) / float(lumps - 1);
      const Vec3 out(std::sin(angle) * 0.58f, -0.34f + 0.5f * Random(i, seed + 1), std::cos(angle) * 0.58f);
      lump(crown.middle + out * half, half * (0.38f + 0.14f * Random(i, seed + 2)), seed + 3 + i);
    }
    DarkenBetween(b, all);
  }
  return b.Done();
}

SceneMesh Pine(int seed, float height, const Foliage& foliage) {
  ModelBuilder b(Versions[0]);
  for (int version = 0; version < 3; ++version) {
    b.Use(Versions[size_t(version)]);
    const int tiers = version == 0 ? 6 : version == 1 ? 4 : 1, sides = version == 0 ? 9 : version == 1 ? 6 : 4;
    if (version < 2) b.Trunk({0, -0.6f, 0}, {0, height * 0.3f, 0}, 0.22f, 0.14f, version ? 3 : 5, foliage.bark);
    for (int tier = 0; tier < tiers; ++tier) {
      const float part = float(tier) / float(tiers), next = float(tier + 1) / float(tiers);
      float foot = height * (0.13f + 0.87f * part * 0.93f),
            top = height * std::min(0.13f + 0.87f * (next + 0.12f), 1.f);
      if (tiers == 1) foot = height * 0.12f, top = height;
      const float radius = height * 0.21f * (1 - part * 0.87f);
      const auto tip = b.Corner({0, top, 0}, Up, Mix(foliage.low, foliage.high, 0.35f + 0.5f * next));
      const auto inside = b.Corner({0, foot + (top - foot) * 0.12f, 0}, -Up, Shade(foliage.low, 0.5f));
      const auto first = uint32_t(b.Vertices().size());
      for (int i = 0; i < sides; ++i) {
        const float angle = FullTurn * (float(i) + 0.5f * float(tier % 2)) / float(sides);
        const Vec3 out(std::sin(angle), 0, std::cos(angle));
        const float away = radius * (0.82f + 0.36f * Random(i + tier * 17, seed));
        const float light = 0.45f + 0.4f * Random(i, seed + tier + 5) + 0.2f * part;
        b.Corner(out * away + Up * (foot - 0.05f * height * Random(i, seed + tier)), out + Up * 0.45f,
                 Mix(foliage.low, foliage.high, std::min(light, 1.f)));
      }
      for (uint32_t i = 0; i < uint32_t(sides); ++i) {
        const uint32_t here = first + i, there = first + (i + 1) % uint32_t(sides);
        b.Triangle(here, there, tip);
        if (version == 0) b.Triangle(there, here, inside);
      }
    }
  }
  return b.Done();
}

SceneMesh Palm(int seed) {
  ModelBuilder b;
  const float height = 6.6f + 1.6f * Random(seed, 1), lean = 0.5f + 0.9f * Random(seed, 2);
  const Vec3 middle(lean * 0.3f, height / 2, 0), top(lean, height, 0);
  const Colour bark{0.50f, 0.42f, 0.32f}, green{0.33f, 0.50f, 0.20f};
  for (auto [material, leaves, sides] : {std::tuple("model", 8, 5), {"model 1", 6, 3}, {"model 2", 4, 3}}) {
    b.Use(material);
    b.Cone({0, -0.5f, 0}, 0.25f, middle, 0.18f, sides, bark);
    b.Cone(middle, 0.18f, top, 0.13f, sides, Shade(bark, 1.05f));
    for (int i = 0; i < leaves; ++i) {
      const float angle = FullTurn * (float(i) + 0.4f * Random(i, seed + 5)) / float(leaves);
      const Vec3 out(std::sin(angle), 0, std::cos(angle)), side(out.z, 0, -out.x);
      const Vec3 bend = top + out * 1.7f + Vec3(0, 0.35f + 0.4f * Random(i, seed + 6), 0);
      const Vec3 tip = top + out * 3.2f - Vec3(0, 0.9f + 0.6f * Random(i, seed + 7), 0);
      const Colour own = Shade(green, 0.85f + 0.3f * Random(i, seed + 9));
      const float width = leaves == 8 ? 0.5f : leaves == 6 ? 0.65f : 0.9f;
      for (float s : {-1.f, 1.f}) {  // both halves of a leaf, seen from both sides
        const Vec3 edge = bend + side * (width * s) - Vec3(0, 0.3f, 0);
        b.Face({top, bend, edge}, own), b.Face({top, edge, bend}, Shade(own, 0.7f));
        b.Face({bend, tip, edge}, own), b.Face({bend, edge, tip}, Shade(own, 0.7f));
      }
    }
  }
  return b.Done();
}

SceneMesh Reeds() {
  ModelBuilder b;
  for (int i = 0; i < 9; ++i) {
    Vec3 foot(1.6f * Random(i, 1) - 0.8f, -0.2f, 1.6f * Random(i, 2) - 0.8f);
    Vec3 top = foot + Vec3(0.5f * Random(i, 3) - 0.25f, 1.3f + Random(i, 4), 0.5f * Random(i, 5) - 0.25f);
    Vec3 side(0.1f * std::cos(float(i)), 0, 0.1f * std::sin(float(i)));
    Colour colour = Shade({0.62f, 0.60f, 0.34f}, 0.8f + 0.4f * Random(i, 6));
    b.Face({foot - side, top, foot + side}, colour), b.Face({foot + side, top, foot - side}, colour);
  }
  return b.Done();
}

/// Four stems with white heads: each copy has a colour of its own.
SceneMesh Flowers() {
  ModelBuilder b("plant");
  const Colour green{0.30f, 0.46f, 0.18f}, white{1, 1, 1};
  for (int i = 0; i < 4; ++i) {
    const float angle = FullTurn * (float(i) + 0.4f * Random(i, 3)) / 4, high = 0.24f + 0.14f * Random(i, 4);
    const Vec3 out(std::sin(angle), 0, std::cos(angle)), side(out.z, 0, -out.x), foot = out * 0.05f,
                                                                                 top = out * 0.14f + Up * high;
    b.Face({foot - side * 0.02f, top, foot + side * 0.02f}, green);
    b.Face({foot + side * 0.02f, top, foot - side * 0.02f}, green);
    b.Cone(top - Up * 0.02f, 0, top + Up * 0.02f, 0.085f, 5, white);
    b.Cone(top + Up * 0.02f, 0.085f, top + Up * 0.035f, 0, 5, white);
  }
  return b.Done();
}

/// A cushion of upright sprigs, green at their feet and in bloom above.
SceneMesh Heather(int seed) {
  ModelBuilder b(Versions[0]);
  const Colour green{0.17f, 0.20f, 0.12f}, bloom{0.52f, 0.31f, 0.50f};
  for (auto [version, sprigs, sides] : {std::tuple(0, 15, 4), {1, 7, 3}}) {
    b.Use(Versions[size_t(version)]);
    for (int i = 0; i < sprigs; ++i) {
      const float away = std::sqrt((float(i) + 0.5f) / float(sprigs)), angle = 2.4f * float(i) + Random(i, seed);
      const Vec3 out(std::sin(angle), 0, std::cos(angle)), foot = out * away - Up * 0.15f;
      const float wide = (version ? 0.52f : 0.36f) * (0.8f + 0.4f * Random(i, seed + 1));
      const float high = (0.62f - 0.25f * away * away) * (0.8f + 0.4f * Random(i, seed + 2));
      const Vec3 tip = foot + out * (0.25f * away) + Up * high;
      const uint32_t top = b.Corner(tip, Normalized(Up + out * away), Shade(bloom, 0.8f + 0.45f * Random(i, seed + 3)));
      for (int k = 0; k < sides; ++k) {
        const float turn = angle + FullTurn * float(k) / float(sides);
        const Vec3 side(std::sin(turn), 0, std::cos(turn));
        b.Corner(foot + side * wide, Normalized(side + out * away + Up * 0.6f), green);
      }
      for (int k = 0; k < sides; ++k) b.Triangle(top + 1 + uint32_t(k), top, top + 1 + uint32_t((k + 1) % sides));
    }
  }
  return b.Done();
}

SceneMesh Vines() {
  ModelBuilder b(Versions[0]);
  const Foliage foliage{{0.12f, 0.21f, 0.08f}, {0.37f, 0.46f, 0.16f}, {0.36f, 0.28f, 0.22f}};
  constexpr float Length = 10;
  for (auto [version, pieces] : {std::pair(0, 10), {1, 4}, {2, 1}}) {
    b.Use(Versions[size_t(version)]);
    for (int i = 1; i < pieces && version == 0; i += 2)
      b.Trunk({0, -0.4f, Length * float(i) / float(pieces)}, {0, 0.8f, Length * float(i) / float(pieces)}, 0.05f, 0.05f,
              3, foliage.bark);
    const auto first = uint32_t(b.Vertices().size());
    for (int i = 0; i <= pieces; ++i) {  // a ridge of leaves, thick at each stock: four corners a ring
      const float z = Length * float(i) / float(pieces), thick = version == 2 ? 0.5f : float(i % 2);
      const float wide = 0.2f + 0.2f * thick + 0.12f * Random(i, version + 3),
                  high = 1.15f + 0.4f * thick + 0.3f * Random(i, version + 4), aside = 0.16f * (Random(i, 5) - 0.5f);
      const Colour top = Shade(foliage.high, 0.8f + 0.4f * Random(i, 6));
      b.Corner({aside - wide, 0.75f - 0.25f * thick, z}, {-1, -0.1f, 0}, foliage.low);
      b.Corner({aside - wide * 0.6f, high, z}, {-0.6f, 1, 0}, top);
      b.Corner({aside + wide * 0.6f, high, z}, {0.6f, 1, 0}, top);
      b.Corner({aside + wide, 0.75f - 0.25f * thick, z}, {1, -0.1f, 0}, foliage.low);
    }
    for (uint32_t i = 0; i < uint32_t(pieces); ++i)
      for (uint32_t side = 0; side < 3; ++side) {
        const uint32_t here = first + i * 4 + side, ahead = here + 4;
        b.Triangle(here, ahead, here + 1), b.Triangle(here + 1, ahead, ahead + 1);
      }
    const uint32_t end = first + uint32_t(pieces) * 4;
    b.Triangle(first, first + 1, first + 2), b.Triangle(first, first + 2, first + 3);
    b.Triangle(end, end + 2, end + 1), b.Triangle(end, end + 3, end + 2);
  }
  return b.Done();
}

}  // namespace vorlix
