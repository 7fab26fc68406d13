// The body of one thing that people wear or ride, as it lies in its bundle: in four versions from fine to simple, with
// the bones that move it.
//
// The bytes, little-endian: "VPRT", the counts of blend shapes and bones as a byte each; for each bone the length of
// its name (a byte), the name, and 12 floats that lead from the mesh to the bone, row by row; then for each version the
// counts of corners and indexes (32 bits each), the corners as they stand below, and the indexes (16 bits each).
// Triangles are clockwise seen from their front.
#pragma once
#include <array>
#include <memory>

#include "engine/base/values/Bytes.h"
#include "engine/reflect/Codec.h"

namespace vorlix {

struct PartShape {
  static constexpr int VERSIONS = 4, BLENDS = 4;
  /// Of the first one: for pages that show a figure from close by.
  static constexpr int FINE = 0, NEAR = 1;

  struct Corner {
    Vec3 position{0};
    int8_t normal[3] = {0, 127, 0};  // ÷ 127
    uint8_t gloss = 0;
    uint8_t colour[4] = {255, 255, 255, 255};  // the last one: how much of it takes the thing's own hue
    int8_t blends[BLENDS] = {};                // outwards at the full weight, in quarters of a millimetre
    uint8_t bones[2] = {0, 0};
    uint8_t secondBone = 0;      // how much the second one counts
    uint8_t area = 0;            // 1 to 3: it may be painted in a colour of its own
    uint16_t print[2] = {0, 0};  // in the picture that the cloth carries, ÷ 65535; both 0 where there's none

    Vec3 GetNormal() const { return Vec3(normal[0], normal[1], normal[2]) / 127.f; }
  };
  struct Version {
    std::vector<Corner> corners;
    std::vector<uint16_t> indices;
  };
  struct Bone {
    std::string name;
    Mat4 fromMesh{1};
  };

  std::string name;
  int blendCount = 0;
  bool hasPrint = false;
  std::vector<Bone> bones;
  std::array<Version, VERSIONS> versions;

  Bytes Write() const;
  /// Raises std::runtime_error for a broken one.
  static std::shared_ptr<const PartShape> Read(std::string name, ByteView data);
  /// From whatever bundle is open; null and an error in the log when there's none of that name.
  static std::shared_ptr<const PartShape> Find(const std::string& name);
};
static_assert(sizeof(PartShape::Corner) == 32);
using PartShapePtr = std::shared_ptr<const PartShape>;

/// Templates name a shape.
template <>
struct Codec<PartShapePtr> {
  static void Read(Reader& from, PartShapePtr& value) { value = PartShape::Find(from.ToText()); }
  static void Write(Writer& to, const PartShapePtr& value) { to.Text(value ? value->name : ""); }
  static bool IsNull(const PartShapePtr& value) { return !value; }
};

}  // namespace vorlix
