#include "app/world/scenery/Shapes.h"

#include "app/world/routes/AdditiveScenceResource.h"
#include "app/world/scenery/WorldLook.h"
#include "engine/base/Log.h"
#include "engine/scene/Object.h"

namespace vorlix {

static SceneryShapePtr Make(const SceneMesh& mesh) {
  auto shape = std::make_shared<SceneryShape>();
  for (std::string_view version : {"", " 1", " 2"}) {
    std::vector<std::string> materials;
    for (auto& part : mesh.parts) {
      const bool isSimpler = part.material.ends_with(" 1") || part.material.ends_with(" 2");
      if (version.empty() ? !isSimpler : part.material.ends_with(version)) materials.push_back(part.material);
    }
    if (materials.empty()) break;
    shape->Versions.push_back(ToMesh(mesh, materials));
    if (version.empty())
      for (auto& material : materials) shape->Materials.push_back(SurfaceOf(material));
  }
  shape->IsPlant = !mesh.parts.empty() && mesh.parts[0].material == "plant";
  if (shape->Versions.empty()) return nullptr;
  constexpr float SIZES[] = {0.28f, 0.08f};  // below which the next one is fine enough
  for (size_t i = 1; i < shape->Versions.size(); ++i)
    shape->Versions[0]->Simpler.push_back({SIZES[i - 1], shape->Versions[i]});
  return shape;
}

SceneryShapePtr SceneryShapes::Find(const std::string& name) {
  auto* route = AdditiveScenceResource::Instance.Get();
  if (!route) return nullptr;
  auto& shapes = route->GetObject().GetOrAdd<SceneryShapes>().m_shapes;
  auto [known, isNew] = shapes.try_emplace(name);
  if (!isNew) return known->second;
  if (auto mesh = route->GetPrefab(name)) known->second = Make(*mesh);
  if (!known->second) Log::Warning("BuildGOByPrefab={} is null", name);
  return known->second;
}

static const Registered<SceneryShapes> registered;

}  // namespace vorlix
