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
};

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

  int Place(const char* name) const;
};

/// The shaders that are there from the start.
std::map<std::string, std::string, std::less<>> UsualSurfaces();

class Painter {
 public:
  /// Makes the material's program current, with all values set. Texture unit 0 stays for the caller's main texture,
  /// which is bound here too: the material's own "_MainTex" when none is given, or white.
  static const Program& Use(const Stage& stage, const Material* material, const Texture* mainTexture);

 private:
  static const Program& Find(const Stage& stage, const Material& material);
  static unsigned Array(const Material& material, const std::string& name, const Material::Value* value);
};

}  // namespace vorlix
