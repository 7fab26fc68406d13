/*
 * Fades banks of cloud around the rider and tints them by the hour. A mesh takes its own copies of
 * its materials when created, then joins the manager's list until it is destroyed. The manager
 * makes two passes over that list: one turns the rider's height and distance into cover and hides
 * what is out of range, the other blends the hour's light towards neutral and hands it to the
 * meshes that are active.
 */
#include "app/world/sky/Clouds.h"

#include "app/core/GraphicsQuality.h"
#include "app/world/ground/OriginShifterManager.h"
#include "app/world/sky/DayNight.h"
#include "app/world/sky/DayProfile.h"
#include "engine/scene/World.h"

namespace vorlix {

void VorlixCloud_Mesh::OnCreated() {
  auto* model = Get<Model>();
  if (!model || !model->Body || model->Materials.empty()) return;
  // Cover and tints are written into these materials; without copies, models that share one would
  // change together.
  for (auto& material : model->Materials) material = material->Copy();
  targetCloudCover = model->Materials[0]->GetFloat("_CloudCover");
  Low = Vec3(1e9f), High = Vec3(-1e9f);
  for (auto& corner : model->Body->Vertices())
    Low = glm::min(Low, corner.Position), High = glm::max(High, corner.Position);
  // Comes last, as SetCover and SetInfluence use the model and its first material unchecked: a
  // mesh that failed the test above mustn't get on the list.
  if (auto* manager = VorlixCloud_MeshManager::Instance()) manager->AddCloudMeshes(this);
}

/// What isn't closed is seen through, which takes longer to draw.
void VorlixCloud_Mesh::SetCover(float cover) {
  constexpr float Closed = 0.85f;
  auto& materials = Get<Model>()->Materials;
  for (auto& material : materials) material->SetFloat("_CloudCover", cover);
  materials[0]->SetKeyword("TRANSPARENT_ON", cover < Closed);
}

void VorlixCloud_Mesh::SetInfluence(float brightness, float opacity, Colour top, Colour sides) {
  for (auto& material : Get<Model>()->Materials) {
    material->SetFloat("_GaiaBrightness", brightness), material->SetFloat("_GaiaOpacity", opacity);
    material->SetColour("_GaiaTint1", top), material->SetColour("_GaiaTint2", sides);
  }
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
  // Sweeps out empty references as well; until then the loops have to skip them.
  std::erase_if(CloudMeshes, [&](auto& known) { return !known || known.Get() == mesh; });
}

float VorlixCloud_MeshManager::CoverAt(float above, float away, float targetCover) {
  constexpr float Farthest = 60, Fades = 50, Closes = 10;  // metres
  if (above <= 0 || away >= Farthest) return -1;
  // With a target of 0.8, 5 m above gives 5 * 0.8 / 10 = 0.4; more than 10 m above gives 1.
  float cover = above <= Closes ? above * targetCover / Closes : 1;
  // At 55 m away, a cover of 1 and a target of 0.8 give 0.8 * 5 / 10 = 0.4.
  if (away >= Fades) cover *= targetCover * (Farthest - away) / (Farthest - Fades);
  return cover;
}

void VorlixCloud_MeshManager::CheckPlayerHeight() {
  const Vec3 rider = OriginShifterManager::RiderPosition();
  for (auto& mesh : CloudMeshes) {
    if (!mesh) continue;
    const Vec3 place = mesh->GetObject().GetWorldPosition(), low = mesh->Low + place, high = mesh->High + place;
    // Clamping the rider into the box gives its nearest point, so inside the box the distance is
    // 0.
    const float away = glm::distance(rider, glm::clamp(rider, low, high));
    const float cover = CoverAt(rider.y - low.y, away, mesh->targetCloudCover);
    mesh->SetActive(cover >= 0 && VorlixQualitySetProcess::Clouds);
    if (cover >= 0) mesh->SetCover(cover);
  }
}

void VorlixCloud_MeshManager::UpdateGaiaInfluence() {
  if (CloudMeshes.empty()) return;
  const float hour = C_DayNightChangeManager::GetTimeOfDayMainValue() * 24;
  const DayProfile& day = DayProfile::Get();
  // Weight 0 gives the neutral 1, weight 1 the value itself: 1.4 at 0.7 becomes 1 + 0.4 * 0.7 =
  // 1.28.
  const auto toOne = [](float value, float weight) { return 1 + (value - 1) * std::clamp(weight, 0.f, 1.f); };
  const Colour sun = TheDay().Sun;
  // Dividing by the strongest channel keeps the hue without the brightness; 0.001 prevents a
  // division by zero under a black sun.
  const float most = std::max({sun.r, sun.g, sun.b, 0.001f});
  const auto tint = [&](float weight) {
    return Colour{toOne(sun.r / most, weight), toOne(sun.g / most, weight), toOne(sun.b / most, weight), 1};
  };
  const float brightness = day.CloudBrightness.keys.empty() ? 1 : std::clamp(day.CloudBrightness.At(hour), 0.f, 1.4f);
  const float opacity = day.CloudOpacity.keys.empty() ? 1 : day.CloudOpacity.At(hour);
  for (auto& mesh : CloudMeshes)
    if (mesh && mesh->IsActiveInHierarchy())
      mesh->SetInfluence(toOne(brightness, m_cloudDomeBrightness), toOne(opacity, m_cloudOpacity),
                         tint(m_sunToColorTop), tint(m_sunToColorBottom));
}

void VorlixCloud_MeshManager::Describe(Description<VorlixCloud_MeshManager>& type) {
  using T = VorlixCloud_MeshManager;
  type.Offers<&T::m_cloudOpacity, &T::m_cloudDomeBrightness, &T::m_sunToColorTop, &T::m_sunToColorBottom>();
}

static const Registered<VorlixCloud_Mesh, VorlixCloud_MeshManager> registered;

}  // namespace vorlix
