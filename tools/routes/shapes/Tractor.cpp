#include "tools/routes/shapes/Tractor.h"

namespace vorlix {
namespace {

constexpr Colour Red{0.76f, 0.17f, 0.12f}, Tyre{0.11f, 0.11f, 0.12f}, Rim{0.93f, 0.80f, 0.33f},
    Steel{0.34f, 0.36f, 0.38f}, Wood{0.52f, 0.38f, 0.25f};

/// Its axle lies along x.
void Wheel(ModelBuilder& b, Vec3 middle, float radius, float wide, int sides) {
  constexpr float FullTurn = 6.2831853f, Hub = 0.55f;
  const auto at = [&](int i, float x, float size) {
    const float angle = FullTurn * float(i % sides) / float(sides);
    return middle + Vec3(x, std::sin(angle) * radius * size, std::cos(angle) * radius * size);
  };
  for (int i = 0; i < sides; ++i) {
    const float out = wide / 2;
    b.FaceAwayFrom(middle, at(i, -out, 1), at(i, out, 1), at(i + 1, out, 1), Tyre);
    b.FaceAwayFrom(middle, at(i, -out, 1), at(i + 1, out, 1), at(i + 1, -out, 1), Tyre);
    for (float x : {-out, out}) {
      b.FaceAwayFrom(middle, at(i, x, 1), at(i + 1, x, 1), at(i + 1, x, Hub), Shade(Tyre, 1.3f));
      b.FaceAwayFrom(middle, at(i, x, 1), at(i + 1, x, Hub), at(i, x, Hub), Shade(Tyre, 1.3f));
      b.FaceAwayFrom(middle, at(i, x, Hub), at(i + 1, x, Hub), middle + Vec3(x * 0.8f, 0, 0), Rim);
    }
  }
}

void Trailer(ModelBuilder& b, int sides) {
  constexpr float Front = -2.3f, Back = -5.4f, Floor = 0.95f, High = 1.6f, Half = 0.95f, Thick = 0.06f;
  b.Box({-0.06f, 0.55f, Front}, {0.06f, 0.67f, -1.3f}, Steel, true);
  b.Box({-Half, Floor - 0.14f, Back}, {Half, Floor, Front}, Shade(Wood, 0.7f), true);
  for (float x : {-Half, Half}) b.Box({x - Thick, Floor, Back}, {x + Thick, High, Front}, Wood, true);
  for (float z : {Back, Front}) b.Box({-Half, Floor, z - Thick}, {Half, High, z + Thick}, Wood, true);
  for (int i = 0; i < 5; ++i)
    b.Lump({i % 2 ? 0.35f : -0.35f, High - 0.12f, Back + 0.5f + 0.52f * float(i)}, {0.55f, 0.34f, 0.5f},
           i % 3 ? Colour{0.74f, 0.20f, 0.13f} : Colour{0.62f, 0.66f, 0.20f}, i);
  for (float x : {-1.02f, 1.02f}) Wheel(b, {x, 0.48f, -3.9f}, 0.48f, 0.26f, sides);
}

void Body(ModelBuilder& b, int sides) {
  b.Box({-0.36f, 0.72f, 0.1f}, {0.36f, 1.42f, 2.1f}, Red, true);    // the engine
  b.Box({-0.3f, 0.78f, 2.1f}, {0.3f, 1.34f, 2.16f}, Steel, true);   // what lets air in
  b.Box({-0.62f, 0.62f, -1.25f}, {0.62f, 1.15f, 0.1f}, Red, true);  // below the seat
  b.Box({-0.78f, 2.5f, -1.3f}, {0.78f, 2.62f, 0.35f}, Red, true);   // the roof
  for (float x : {-0.68f, 0.68f}) {
    for (float z : {-1.15f, 0.2f}) b.Box({x - 0.04f, 1.1f, z - 0.04f}, {x + 0.04f, 2.5f, z + 0.04f}, Steel);
    b.Box({x * 1.4f - 0.26f, 1.48f, -1.45f}, {x * 1.4f + 0.26f, 1.56f, 0.0f}, Red, true);  // over a back wheel
  }
  b.Box({0.22f, 1.42f, 1.2f}, {0.3f, 2.35f, 1.28f}, Steel);  // the exhaust
  for (float x : {-0.95f, 0.95f}) {
    Wheel(b, {x, 0.76f, -0.72f}, 0.76f, 0.42f, sides);
    Wheel(b, {x * 0.8f, 0.44f, 1.6f}, 0.44f, 0.26f, sides);
  }
}

}  // namespace

SceneMesh Tractor() {
  constexpr Colour Trousers{0.20f, 0.27f, 0.40f}, Shirt{0.86f, 0.83f, 0.74f}, Skin{0.80f, 0.60f, 0.46f},
      Straw{0.88f, 0.76f, 0.46f};
  ModelBuilder b;
  Body(b, 14);
  Trailer(b, 12);
  b.Box({-0.2f, 1.15f, -0.85f}, {0.2f, 1.32f, -0.1f}, Trousers, true);  // who drives it
  b.Box({-0.24f, 1.3f, -0.85f}, {0.24f, 1.85f, -0.58f}, Shirt, true);
  for (float x : {-0.28f, 0.28f}) b.Box({x - 0.06f, 1.55f, -0.75f}, {x + 0.06f, 1.67f, -0.15f}, Shirt, true);
  b.Lump({0, 2.02f, -0.7f}, {0.13f, 0.16f, 0.14f}, Skin, 3, 0.05f);
  b.Cone({0, 2.1f, -0.7f}, 0.26f, {0, 2.14f, -0.7f}, 0.13f, 8, Straw);
  b.Cone({0, 2.14f, -0.7f}, 0.13f, {0, 2.27f, -0.7f}, 0, 8, Straw);
  b.Box({-0.14f, 1.5f, -0.12f}, {0.14f, 1.54f, 0.1f}, Tyre, true);
  b.Use("glass");
  for (float x : {-0.22f, 0.22f}) b.Pane(x, 1.02f, 2.16f, 0.14f, 0.14f, {0.98f, 0.94f, 0.78f, 1});
  for (float x : {-0.22f, 0.22f}) b.Glow({x, 1.09f, 2.25f}, 0.7f, {1, 0.86f, 0.6f});
  b.Use("model 1");
  Body(b, 7);
  Trailer(b, 6);
  return b.Done();
}

}  // namespace vorlix
