// Turns materials into programs of the graphics device. For engine/render only.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/render/Material.h"

namespace vorlix {

/// What surrounds a material's own lines: how corners are placed and what is done to the colour afterwards.
struct Stage {
  std::string_view Name;
  std::string_view Vertex;
  std::string_view Before;  // the surface's own lines
  std::string_view After;
  std::string_view Usual = "Default";  // the shader that stands in for a missing or broken one
  std::string_view VertexEnd = {};     // after the lines with which a material moves its corners; without it, it can't
  std::string_view Defines = {};
};

// What a stage hands to all programs at once: a block of numbers called "View", and textures called "bones" and
// "grain".
constexpr int VIEW_BLOCK = 0, BONES_UNIT = 14, GRAIN_UNIT = 15;

struct Program {
  struct Uniform {
    std::string name;
    int place;
    unsigned type;
    int unit;    // of a texture, else -1
    Vec4 usual;  // what the shader itself gives
  };
  unsigned number = 0;
  std::vector<Uniform> uniforms;  // without those of the stage

  int Place(const char* name) const;  // a literal: it's remembered by its address
  mutable std::vector<std::pair<const char*, int>> places;
};

/// A shader's own lines: what colour its surface has, and how its corners move.
struct Surface {
  std::string Paint, Place;
};
/// The shaders that are there from the start.
std::map<std::string, Surface, std::less<>> UsualSurfaces();

class Painter {
 public:
  /// Makes the material's program current, with all values set. Texture unit 0 stays for the caller's main texture,
  /// which is bound here too: the material's own "_MainTex" when none is given, or white.
  static const Program& Use(const Stage& stage, const Material* material, const Texture* mainTexture);
  /// Of the textures of materials: see `Texture::Handle`.
  static inline int SkippedSteps = 0;

 private:
  static const Program& Find(const Stage& stage, const Material& material);
  static unsigned Array(const Material& material, const std::string& name, const Material::Value* value);
};

}  // namespace vorlix
