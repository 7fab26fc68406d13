// Soft bodies: balls and limbs that flow into each other, with one smooth skin.
//
//   Sculpture().Paint(skin).Soft(0.03f).Ball(chest, {0.17f, 0.2f, 0.11f}).Limb(shoulder, elbow, 0.05f,
//   0.04f).AddTo(shape);
#pragma once
#include "engine/render/Mesh.h"

namespace vorlix {

class Sculpture {
 public:
  struct Shape {
    std::vector<Mesh::Vertex> vertices;
    std::vector<uint32_t> indices;
    MeshPtr Finish() { return std::make_shared<Mesh>(std::move(vertices), std::move(indices)); }
  };

  Sculpture& Paint(Colour colour) { return m_colour = colour, *this; }
  /// How far the next ones flow into what's there, in metres.
  Sculpture& Soft(float distance) { return m_soft = distance, *this; }
  Sculpture& Ball(Vec3 centre, Vec3 radii);
  Sculpture& Limb(Vec3 from, Vec3 to, float fromRadius, float toRadius);
  // These take away.
  Sculpture& CarveBall(Vec3 centre, Vec3 radii);
  Sculpture& Cut(Vec3 point, Vec3 outwards);
  /// Only the skin ends there, with a sharp edge: for cloth over something else.
  Sculpture& Clip(Vec3 point, Vec3 outwards);

  /// `grain` is the size of its triangles.
  void AddTo(Shape& shape, float grain) const;

 private:
  enum class Kind { Ball, Limb, Carve, Cut };
  struct Part {
    Kind kind;
    Vec3 a, b;  // centre and radii, the two ends, or a point and a direction
    float from = 0, to = 0, soft = 0;
    Colour colour;
    float DistanceTo(Vec3 point) const;
  };
  Sculpture& Add(Part part);
  float DistanceTo(Vec3 point) const;
  Colour ColourAt(Vec3 point) const;
  Vec3 NormalAt(Vec3 point, float reach) const;

  struct Plane {
    Vec3 point, outwards;
  };
  static void ClipBy(const Plane& plane, Shape& shape);
  void Grow(Shape& shape, float grain) const;

  std::vector<Part> m_parts;
  std::vector<Plane> m_clips;
  Colour m_colour;
  float m_soft = 0.01f;
};

}  // namespace vorlix
