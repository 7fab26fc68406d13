#include "app/world/sky/Clouds.h"

#include "app/core/GraphicsQuality.h"
#include "app/world/scenery/OriginShifterManager.h"
#include "engine/scene/World.h"

namespace vorlix {

void VorlixCloud_Mesh::OnCreated() {
  auto* model = Get<Model>();
  if (!model || !model->Body || model->Materials.empty()) return;
  auto& material = model->Materials[0];
  material = material->Copy();
  targetCloudCover = material->GetFloat("_CloudCover");
  Low = Vec3(1e9f), High = Vec3(-1e9f);
  for (auto& corner : model->Body->Vertices())
    Low = glm::min(Low, corner.Position), High = glm::max(High, corner.Position);
  if (auto* manager = VorlixCloud_MeshManager::Instance()) manager->AddCloudMeshes(this);
}

void VorlixCloud_Mesh::OnDestroyed() {
  if (auto* manager = VorlixCloud_MeshManager::Instance()) manager->RemoveCloudMeshes(this);
}

VorlixCloud_MeshManager* VorlixCloud_MeshManager::Instance() {
  static Ref<VorlixCloud_MeshManager> instance;
  if (!instance) instance = World::FindFirst<VorlixCloud_MeshManager>();
  return instance.Get();
}

void VorlixCloud_MeshManager::RemoveCloudMeshes(VorlixCloud_Mesh* mesh) {
  std::erase_if(CloudMeshes, [&](auto& known) { return !known || known.Get() == mesh; });
}

float VorlixCloud_MeshManager::CoverAt(float above, float away, float targetCover) {
  constexpr float Farthest = 60, Fades = 50, Closes = 10;  // metres
  if (above <= 0 || away >= Farthest) return -1;
  float cover = above <= Closes ? above * targetCover / Closes : 1;
  if (away >= Fades) cover *= targetCover * (Farthest - away) / (Farthest - Fades);
  return cover;
}

void VorlixCloud_MeshManager::CheckPlayerHeight() {
  const Vec3 rider = OriginShifterManager::RiderPosition();
  for (auto& mesh : CloudMeshes) {
    if (!mesh) continue;
    const Vec3 place = mesh->GetObject().GetWorldPosition(), low = mesh->Low + place, high = mesh->High + place;
    const float away = glm::distance(rider, glm::clamp(rider, low, high));
    const float cover = CoverAt(rider.y - low.y, away, mesh->targetCloudCover);
    mesh->SetActive(cover >= 0 && VorlixQualitySetProcess::Clouds);
    if (cover >= 0) mesh->Get<Model>()->Materials[0]->SetFloat("_CloudCover", cover);
  }
}

static const Registered<VorlixCloud_Mesh, VorlixCloud_MeshManager> registered;

}  // namespace vorlix
