#include "app/world/ground/WorldLook.h"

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
  for (auto& name : tile.Materials) {
    materials.push_back(SurfaceOf(name)->Copy());
    materials.back()->SetTexture("_Ground", tile.Picture);
  }
  tile.GetObject().layer = GroundLayer;
  ShowModel(tile.GetObject(), tile.Surface, std::move(materials));
}

}  // namespace vorlix
