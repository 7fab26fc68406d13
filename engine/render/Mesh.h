// Shapes of the 3D world, as data and on the graphics device, and a builder for those that nobody modelled.
#pragma once
#include <memory>
#include <span>
#include <vector>

#include "engine/base/values/Maths.h"

namespace vorlix {

/// Triangles whose corners run clockwise as seen from outside. Can be made and read without a window.
class Mesh {
 public:
  struct Vertex {
    Vec3 Position{0, 0, 0};
    Vec3 Normal{0, 0, 0};
    Vec2 Uv{0, 0};
    Colour Tint;
    // For bodies that bend: the numbers of two bones, and how much the second one counts.
    uint8_t Bones[2] = {0, 0};
    float SecondBone = 0;
  };
  /// Triangles that share a material: the n-th part takes the n-th.
  struct Part {
    int First = 0, Count = 0;  // in the indices
  };

  Mesh() = default;
  Mesh(std::vector<Vertex> vertices, std::vector<uint32_t> indices, std::vector<Part> parts = {});
  ~Mesh();
  Mesh(const Mesh&) = delete;
  Mesh& operator=(const Mesh&) = delete;

  /// New content. Triangles with an index that has no corner are left out; without parts it's all one.
  void Set(std::vector<Vertex> vertices, std::vector<uint32_t> indices, std::vector<Part> parts = {});

  const std::vector<Vertex>& Vertices() const { return m_vertices; }
  const std::vector<uint32_t>& Indices() const { return m_indices; }
  const std::vector<Part>& Parts() const { return m_parts; }
  Vec3 Centre() const { return m_centre; }
  float Radius() const { return m_radius; }  // of a ball around the centre that holds everything

  /// Drawn in its place where it looks small: where its radius is less than that part of half the picture's height.
  /// From fine to simple:
  ///
  ///   tree->Simpler = {{0.28f, middle}, {0.08f, far}};
  struct Version {
    float Size;
    std::shared_ptr<Mesh> Shape;
  };
  std::vector<Version> Simpler;

 private:
  friend class World3D;
  friend class SkyDome;
  void Bind() const;  // uploads when it has changed

  std::vector<Vertex> m_vertices;
  std::vector<uint32_t> m_indices;
  std::vector<Part> m_parts;
  Vec3 m_centre{0, 0, 0};
  float m_radius = 0;
  mutable unsigned m_arrangement = 0, m_buffers[2] = {};
  mutable bool m_changed = true;
};

using MeshPtr = std::shared_ptr<Mesh>;

/// Puts simple bodies together. Each stands at the current place and has the current colour.
class MeshBuilder {
 public:
  MeshBuilder& At(const Mat4& place) { return m_place = place, *this; }
  MeshBuilder& At(Vec3 position, Vec3 eulerDegrees = {0, 0, 0}, Vec3 scale = {1, 1, 1});
  MeshBuilder& Paint(Colour colour) { return m_colour = colour, *this; }
  /// What follows is drawn with the next material.
  MeshBuilder& NextPart();

  MeshBuilder& Box(Vec3 size);  // around its middle
  MeshBuilder& Ball(float radius, int sides = 12);
  /// From the ground up; equal radii make a pillar.
  MeshBuilder& Cone(float below, float above, float height, int sides = 8);
  MeshBuilder& Tube(Vec3 from, Vec3 to, float radius, int sides = 8);
  MeshBuilder& Ring(float radius, float thickness, int sides = 24);  // around x, like a wheel that rolls north
  MeshBuilder& Card(Vec2 size);  // upright, seen from the south, standing on the ground
  /// Four corners clockwise, with the texture's corners from its lower left one.
  MeshBuilder& Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d);

  MeshPtr Finish();

 private:
  uint32_t Add(Vec3 position, Vec3 normal, Vec2 uv = {0, 0});
  void Triangle(uint32_t a, uint32_t b, uint32_t c);

  Mat4 m_place{1};
  Colour m_colour;
  std::vector<Mesh::Vertex> m_vertices;
  std::vector<uint32_t> m_indices;
  std::vector<Mesh::Part> m_parts{{}};
};

}  // namespace vorlix
