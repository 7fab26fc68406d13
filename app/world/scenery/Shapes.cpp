#include "app/world/scenery/Shapes.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/world/ground/Terrain.h"
#include "app/world/ground/WorldLook.h"
#include "app/world/scenery/AdditiveScenceResource.h"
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

// ---- What belongs to the app

static SceneryShapePtr FindOwn(const std::string& name) {
  static std::map<std::string, std::weak_ptr<const SceneryShape>> shapes;
  auto& known = shapes[name];
  auto shape = known.lock();
  if (!shape && VorlixSystem::Resource)
    if (const auto mesh = VorlixSystem::Resource->GetRemoteBinaryData("Mesh", name))
      known = shape = Make(SceneMesh::Read(AsBytes(*mesh)));
  return shape;
}

void SceneryModel::OnCreated() {
  if (!shape.empty()) Show(shape);
}

void SceneryModel::Show(const std::string& newShape) {
  shape = newShape;
  m_shape = FindOwn(shape);
  if (!m_shape) return;
  Body = m_shape->Versions[0];
  for (size_t i = 0; i < m_shape->Materials.size(); ++i)
    if (i >= Materials.size())
      Materials.push_back(m_shape->Materials[i]);
    else if (!Materials[i])
      Materials[i] = m_shape->Materials[i];
}

void SceneryModel::Describe(Description<SceneryModel>& type) {
  type.Field("shape", &SceneryModel::shape).Field("materials", &SceneryModel::Materials);
}

void LiesOnGround::OnStarted() {
  constexpr float Reach = 2;  // metres
  const Vec3 middle = GetObject().GetWorldPosition();
  const auto at = [&](float east, float north) { return Terrain::Under(middle + Vec3(east, 0, north)); };
  const auto here = at(0, 0), west = at(-Reach, 0), east = at(Reach, 0), south = at(0, -Reach), north = at(0, Reach);
  if (!here || !west || !east || !south || !north) return;
  GetObject().SetWorldPosition(*here);
  GetObject().SetWorldRotation(LookRotation(*north - *south, glm::cross(*north - *south, *east - *west)));
}

static const Registered<SceneryShapes, SceneryModel, LiesOnGround> registered;

}  // namespace vorlix
