#include "app/world/scenery/Scatter.h"

#include <random>

namespace vorlix {

void CopiesOfOne::AddTo(World3D& world) const {
  const auto* model = temp ? temp->GetBelow<Model>(true) : nullptr;
  if (!model || !model->Body) return;
  if (!m_field) m_field = std::make_shared<MeshField>(model->Body, model->Materials, GetCopies(), GetObject().layer);
  world.Add(m_field);
}

// An empty slot has no size, so nothing is seen of it.
void M_GPU_Tool::Init(int iTotal) {
  m_slots.assign(size_t(std::max(iTotal, 0)), {Mat4(0), {}});
  UsedIndex = 0;
  Renew();
}

void M_GPU_Tool::SetData(Vec3 iPos, Quat iRotation, Vec3 iScale) {
  if (m_slots.empty()) return;
  m_slots[UsedIndex].Place = PlaceAt(iPos, iRotation, iScale);
  UsedIndex = (UsedIndex + 1) % m_slots.size();
  Renew();
}

std::vector<MeshField::Copy> RandomCreate_GPUInstancing::GetCopies() const {
  constexpr int Half = 100, Side = 2 * Half;
  constexpr size_t Middle = Half * Side + Half;
  std::vector<size_t> spots(Side * Side);
  std::iota(spots.begin(), spots.end(), 0);
  std::swap(spots[0], spots[Middle]);
  std::shuffle(spots.begin() + 1, spots.end(), std::minstd_rand(7));
  spots.resize(std::min(spots.size(), size_t(std::max(instanceCount, 0))));
  std::vector<MeshField::Copy> copies;
  for (size_t spot : spots)
    copies.push_back(
        {PlaceAt(Vec3(int(spot % Side) - Half, 0, int(spot / Side) - Half), AngleAxis(270, Right)), Colour()});
  return copies;
}

void RandomCreate_GPUInstancing::AddTo(World3D& world) const {
  if (!PointList.empty()) CopiesOfOne::AddTo(world);
}

void M_GPU_Tool::Describe(Description<M_GPU_Tool>& type) {
  type.Offers<&M_GPU_Tool::temp, &M_GPU_Tool::Init, &M_GPU_Tool::SetData>();
}
void RandomCreate_GPUInstancing::Describe(Description<RandomCreate_GPUInstancing>& type) {
  using T = RandomCreate_GPUInstancing;
  type.Offers<&T::temp, &T::instanceCount, &T::SetPath, &T::SetPlayerPoint>();
}
static const Registered<M_GPU_Tool, RandomCreate_GPUInstancing> registered;

}  // namespace vorlix
