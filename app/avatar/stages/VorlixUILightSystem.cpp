#include "app/avatar/stages/VorlixUILightSystem.h"

#include "app/core/resources/VorlixResource.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace vorlix {

void VorlixUILightSystem::CreateSingleLight(const std::string& name) {
  Log::Info("設定人物光源={}", name);
  if (m_singleLight && m_singleLight->GetName() == name) return;
  DeleteSingleLight();
  auto* resource = World::FindFirst<VorlixResource>();
  auto light = resource ? resource->GetPrefab(name) : nullptr;
  if (!light) return;
  Object& made = light->Make(nullptr);
  made.SetName(name);
  made.SetWorldPosition(Vec3(0));
  m_singleLight = made;
}

void VorlixUILightSystem::DeleteSingleLight() {
  if (m_singleLight) m_singleLight->Destroy();
  m_singleLight = nullptr;
}

void VorlixUILightSystem::SetSingleLightPosition(float x, float y, float z) {
  if (m_singleLight) m_singleLight->SetWorldPosition({x, y, z});
}

void VorlixUILightSystem::Describe(Description<VorlixUILightSystem>& type) {
  type.Offers<&VorlixUILightSystem::CreateSingleLight, &VorlixUILightSystem::DeleteSingleLight,
              &VorlixUILightSystem::SetSingleLightPosition>();
}
static const Registered<VorlixUILightSystem> registered;

}  // namespace vorlix
