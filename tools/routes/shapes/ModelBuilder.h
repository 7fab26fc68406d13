// Puts models together from faces, boxes, cones and crowns of leaves.
#pragma once
#include <array>

#include "sport/roads/SceneMesh.h"

namespace vorlix {

Colour Shade(Colour colour, float factor);
Colour Mix(Colour from, Colour to, float t);

/// Twelve corners at equal distances and twenty faces: what round things begin with.
struct Icosahedron {
  static const std::array<Vec3, 12> Corners;
  static const std::array<std::array<uint32_t, 3>, 20> Faces;
};

/// Flat faces see the light on their own; bodies share corners and are lit as one.
class ModelBuilder {
 public:
  explicit ModelBuilder(std::string material = "model") { Use(std::move(material)); }
  /// What follows belongs to this material.
  ModelBuilder& Use(std::string material);
  SceneMesh Done();

  // ---- Flat faces
  /// Clockwise from its front.
  void Face(std::initializer_list<Vec3> corners, Colour colour);
  /// The same with a picture on it, from its lower left corner at 0 to its upper right one at 1.
  void Picture(std::initializer_list<Vec3> corners, std::initializer_list<Vec2> uvs, Colour colour);
  /// The air around a lamp, so many metres wide to each side.
  void Glow(Vec3 middle, float size, Colour colour);
  /// A triangle whose front looks away from a point.
  void FaceAwayFrom(Vec3 inside, Vec3 a, Vec3 b, Vec3 c, Colour colour);
  void Box(Vec3 low, Vec3 high, Colour colour, bool hasBottom = false);
  /// From one ring to another; a radius of 0 makes a tip.
  void Cone(Vec3 foot, float radius, Vec3 top, float topRadius, int sides, Colour colour);
  /// Twenty faces with uneven corners.
  void Lump(Vec3 middle, Vec3 size, Colour colour, int seed, float uneven = 0.25f);
  /// Walls with a gable roof along x.
  void House(Vec3 size, float roof, Colour wall, Colour tiles);
  /// Flat on a wall that looks along z (or another way after turns of 90°), a little in front of it.
  void Pane(float x, float y, float z, float width, float height, Colour colour, int quarterTurns = 0);

  // ---- Bodies
  uint32_t Corner(Vec3 position, Vec3 normal, Colour colour);
  void Triangle(uint32_t a, uint32_t b, uint32_t c);
  void Trunk(Vec3 from, Vec3 to, float below, float above, int sides, Colour colour);

  std::vector<MeshVertex>& Vertices() { return m_mesh.vertices; }

 private:
  SceneMesh m_mesh;
  std::vector<std::pair<std::string, std::vector<uint32_t>>> m_parts;
  size_t m_part = 0;
};

}  // namespace vorlix
