#include "tools/routes/scene/DetailGroups.h"

#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/stage/Camera.h"

namespace vorlix {

static float ToCamera(const Object& object) {
  const auto* camera = Camera::GetMain();
  return camera ? glm::distance(camera->GetObject().GetWorldPosition(), object.GetWorldPosition()) : 0;
}

void LODGroup::OnFrame() {
  if (!Shape) return;
  if (!m_whole) m_whole = Shape->Body;
  const int versions = m_whole ? int(m_whole->Simpler.size()) + 1 : 1;
  const bool isNear = M_LODGroupProcess::GetLODPercentage(ToCamera(GetObject())) <= ScreenHeight;
  Shape->SetEnabled(!m_isOn || (Forced < 0 ? isNear : Forced < versions));
  const bool isSimpler = m_isOn && Forced > 0 && Forced < versions;
  Shape->Body = isSimpler ? m_whole->Simpler[size_t(Forced) - 1].Shape : m_whole;
}

void M_LODGroupProcess::SetPrefab(Object* object, float distance) {
  auto* shape = object && !object->Get<LODGroup>() ? object->GetBelow<Model>() : nullptr;
  if (!shape) return;
  Group = object->Add<LODGroup>();
  Group->Shape = shape;
  Group->ScreenHeight = GetLODPercentage(distance);
}

float M_LODGroupProcess::GetLODPercentage(float distance) {
  const auto* camera = Camera::GetMain();
  return camera ? Ratio(distance, SeenWorld::Get().Fineness * (camera->FarPlane - camera->NearPlane)) : 0;
}

void MLodGroupGOProcess::OnFrame() { Log::Info("{}", Shortest(ToCamera(GetObject()))); }

void LODGroup::Describe(Description<LODGroup>& type) {
  using T = LODGroup;
  type.Offers<&T::ScreenHeight, &T::Shape, &T::Forced, &T::IsOn, &T::SetOn>();
}
static const Registered<LODGroup, MLodGroupGOProcess> registered;

}  // namespace vorlix
