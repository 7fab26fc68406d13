#include "app/world/scenery/WorldLook.h"

#include "engine/scene/Object.h"
#include "engine/stage/Model.h"

namespace vorlix {

MeshPtr ToMesh(const SceneMesh& from, std::span<const std::string> materials) {
  std::vector<Mesh::Vertex> vertices;
  std::vector<uint32_t> indices, places(from.vertices.size(), UINT32_MAX);
  std::vector<Mesh::Part> parts;
  for (auto& material : materials) {
    const int first = int(indices.size());
    for (auto& part : from.parts) {
      if (part.material != material) continue;
      for (uint32_t i = part.firstIndex; i < part.firstIndex + part.indexCount; ++i) {
        const uint32_t corner = from.indexes[i];
        if (places[corner] == UINT32_MAX) {
          places[corner] = uint32_t(vertices.size());
          const MeshVertex& v = from.vertices[corner];
          auto colour = [&](int k) { return float(v.colour[k]) / 255; };
          vertices.push_back({v.position, v.GetNormal(), v.uv, {colour(0), colour(1), colour(2), colour(3)}});
        }
        indices.push_back(places[corner]);
      }
    }
    parts.push_back({first, int(indices.size()) - first});
  }
  return std::make_shared<Mesh>(std::move(vertices), std::move(indices), std::move(parts));
}

void ShowModel(Object& object, MeshPtr body, std::vector<MaterialPtr> materials) {
  auto& model = object.GetOrAdd<Model>();
  model.Body = std::move(body);
  model.Materials = std::move(materials);
}

void ShowTile(Terrain& tile) {
  std::vector<MaterialPtr> materials;
  for (auto& name : tile.Materials) materials.push_back(SurfaceOf(name));
  ShowModel(tile.GetObject(), tile.Surface, std::move(materials));
}

// ---- Surfaces

MaterialPtr SurfaceOf(const std::string& name) {
  static std::map<std::string, MaterialPtr> surfaces;
  auto& surface = surfaces[name];
  if (surface) return surface;
  surface = std::make_shared<Material>(name == "model" ? "Lit" : "World/" + name);
  if (name == "water") surface->SetKeyword("TRANSPARENT_ON");
  if (name == "grass") surface->SetKeyword("TWO_SIDED_ON");
  return surface;
}

static const bool areRegistered = [] {
  Shaders::Register("World/ground", R"(
vec4 Paint() { return Lit(vec4(tint.rgb, 1)); }
)");
  Shaders::Register("World/road", R"(
vec4 Paint() {
  float across = (uv.x - 0.5) * 7.0, fromMiddle = abs(across), soft = fwidth(across) * 0.7 + 0.004;
  float edge = 1.0 - smoothstep(0.06, 0.06 + soft, abs(fromMiddle - 3.1));
  float along = abs(fract(uv.y / 9.0) - 0.5) * 9.0, softAlong = fwidth(uv.y) + 0.01;
  float dash = (1.0 - smoothstep(0.06, 0.06 + soft, fromMiddle)) * (1.0 - smoothstep(1.5 - softAlong, 1.5 + softAlong, along));
  vec3 own = mix(tint.rgb, vec3(0.88), max(edge, dash) * step(0.9, tint.a));
  return Lit(vec4(own, 1));
}
)");
  Shaders::Register("World/pavement", R"(
vec4 Paint() { return Lit(vec4(tint.rgb, 1)); }
)");
  Shaders::Register("World/plant", R"(
vec4 Paint() { return Lit(vec4(tint.rgb, 1)); }
)");
  Shaders::Register("World/glass", R"(
vec4 Paint() { return Lit(vec4(tint.rgb, 1)); }
)");
  Shaders::Register("World/grass", R"(
vec4 Paint() {
  vec3 own = uv.x > 1.5 ? vec3(0.98, 0.75, 0.2) : uv.x > 0.5 ? vec3(0.98, 0.95, 0.85) : tint.rgb * mix(0.92, 1.3, uv.y);
  return Lit(vec4(own, 1));
}
)");
  Shaders::Register("World/water", R"(
vec4 Paint() { return Solid(vec4(0.2, 0.45, 0.55, 0.85)); }
)");
  // Each section of the line has the colour of its grade and blends into the next one.
  Shaders::Register("ArtTools/GradeShader", R"(
uniform samplerBuffer _gradientTime;
uniform samplerBuffer _gradeColorIdx;
uniform samplerBuffer _colorPool;
uniform float _colorCount = 0.0;
uniform float _fadeIn = 0.0;
uniform float _fadeOut = 0.0;
vec3 ColourOf(int section) { return texelFetch(_colorPool, int(texelFetch(_gradeColorIdx, section).x)).rgb; }
vec4 Paint() {
  int last = int(_colorCount) - 1, section = 0;
  while (section < last && texelFetch(_gradientTime, section + 1).x <= uv.x) ++section;
  vec3 own = ColourOf(section);
  if (section < last) own = mix(own, ColourOf(section + 1), smoothstep(-0.015, 0.0, uv.x - texelFetch(_gradientTime, section + 1).x));
  float ends = mix(1.0, smoothstep(0.0, 0.08, uv.x), _fadeIn) * mix(1.0, 1.0 - smoothstep(0.92, 1.0, uv.x), _fadeOut);
  return Solid(vec4(own, 0.85 * ends));
}
)");
  Shaders::Register("World/hills", R"(
vec4 Paint() { return Lit(vec4(tint.rgb, 1)); }
)");
  return true;
}();

}  // namespace vorlix
