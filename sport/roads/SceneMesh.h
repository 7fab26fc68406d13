// Ground, roads, trees and houses as triangles that a graphics card takes as they stand.
//
// A .mesh file holds, little-endian: "VMSH", then 32-bit counts of parts, vertices and indexes; the box of the whole
// mesh as 6 floats, low corner first; for each part its first index and count of indexes (32 bits each), the length of
// its material's name (LEB128) and the name; then the vertices (28 bytes each) and the indexes (32 bits each).
// Triangles are clockwise seen from their front.
#pragma once
#include "engine/base/values/Bytes.h"
#include "engine/base/values/Maths.h"

namespace vorlix {

/// Moved by less than a millimetre, to where sums are exact: tiles that meet there meet wherever the world's origin is.
inline Vec3 Snapped(Vec3 place) { return glm::round(place * 1024.f) / 1024.f; }

struct MeshVertex {
  Vec3 position{0};
  int8_t normal[4] = {0, 127, 0, 0};         // ÷ 127
  uint8_t colour[4] = {255, 255, 255, 255};  // what alpha means is the material's matter
  Vec2 uv{0};

  Vec3 GetNormal() const { return Vec3(normal[0], normal[1], normal[2]) / 127.f; }
  void SetNormal(Vec3 value);
  void SetColour(Colour value);
};
static_assert(sizeof(MeshVertex) == 28);

struct SceneMesh {
  struct Part {
    std::string material;
    uint32_t firstIndex = 0, indexCount = 0;
  };
  std::vector<MeshVertex> vertices;
  std::vector<uint32_t> indexes;
  std::vector<Part> parts;  // of `indexes`, one behind the other
  Vec3 low{0}, high{0};

  size_t TriangleCount() const { return indexes.size() / 3; }
  /// Opens a part; what's added from now on belongs to it.
  void Begin(std::string material);
  uint32_t Add(const MeshVertex& vertex);
  void AddTriangle(uint32_t a, uint32_t b, uint32_t c);

  Bytes Write() const;
  /// Raises std::runtime_error for a broken file.
  static SceneMesh Read(ByteView file);
};

}  // namespace vorlix
