#include "tools/authoring/route/RoadStrip.h"

#include "app/world/ground/WorldLook.h"

namespace vorlix {

Object& RoadStrip::Make(const std::string& name, const std::vector<DVec3>& left, const std::vector<DVec3>& right) {
  std::vector<Mesh::Vertex> corners;
  std::vector<uint32_t> indices;
  float along = 0;
  for (size_t i = 0; i < left.size(); ++i) {
    if (i > 0) along += float(glm::distance(left[i - 1] + right[i - 1], left[i] + right[i]) / 2);
    corners.push_back({.Position = Vec3(left[i]), .Normal = Up, .Uv = {0, along}});
    corners.push_back({.Position = Vec3(right[i]), .Normal = Up, .Uv = {1, along}});
    if (i == 0) continue;
    const auto next = uint32_t(2 * i);
    indices.insert(indices.end(), {next - 2, next, next + 1, next - 2, next + 1, next - 1});
  }
  static const TexturePtr meadow = std::make_shared<Texture>(Bitmap(1, 1, {0.30f, 0.36f, 0.24f, 1}));
  const MaterialPtr surface = SurfaceOf("road")->Copy();
  surface->SetTexture("_Ground", meadow);
  Object& strip = Object::Make(name);
  strip.layer = Layer;
  ShowModel(strip, std::make_shared<Mesh>(corners, indices), {surface});
  return strip;
}

}  // namespace vorlix
