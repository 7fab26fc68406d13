#include "app/world/scenery/Scatter.h"

#include <random>

#include "app/world/ground/OriginShifterManager.h"
#include "app/world/ground/Terrain.h"

namespace vorlix {

void CopiesOfOne::AddTo(World3D& world) const {
  const auto* model = temp ? temp->GetBelow<Model>(true) : nullptr;
  if (!model || !model->Body) return;
  if (!m_field) m_field = std::make_shared<MeshField>(model->Body, model->Materials, GetCopies(), GetObject().layer);
  world.Add(m_field, GetObject().GetShownPosition());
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
  if (OnLand) PutOnLand(copies);
  return copies;
}

/// Each of its own size and in one of a meadow's colours.
void RandomCreate_GPUInstancing::PutOnLand(std::vector<MeshField::Copy>& copies) const {
  static constexpr Colour Colours[] = {{1, 0.96f, 0.9f}, {1, 0.82f, 0.25f}, {0.95f, 0.3f, 0.25f}, {0.62f, 0.5f, 0.95f}};
  const Vec3 middle = GetObject().GetWorldPosition(), offset = OriginShifterManager::WorldOffset();
  std::minstd_rand dice(11);
  const auto random = [&](float from, float to) { return std::uniform_real_distribution<float>(from, to)(dice); };
  std::erase_if(copies, [&](MeshField::Copy& copy) {
    const Vec3 spot = Vec3(copy.Place[3]) * Spacing + Vec3(random(0, Spacing), 0, random(0, Spacing));
    const Vec3 place = middle + spot + offset;
    const Terrain* tile = Terrain::At(place.x, place.z);
    const float turn = random(0, 360), size = random(0.7f, 1.3f);
    copy.Tint = Colours[dice() % std::size(Colours)];
    if (!tile && !Terrain::GetLoaded().empty()) return true;
    const float height = tile ? tile->Heights->HeightAt(place.x, place.z) - offset.y - middle.y : 0;
    copy.Place = PlaceAt({spot.x, height, spot.z}, AngleAxis(turn, Up), Vec3(size));
    return false;
  });
}

/// The land comes tile by tile.
void RandomCreate_GPUInstancing::OnFrame() {
  if (OnLand && std::exchange(m_tiles, Terrain::GetLoaded().size()) != Terrain::GetLoaded().size()) Renew();
}

void RandomCreate_GPUInstancing::AddTo(World3D& world) const {
  if (OnLand || !PointList.empty()) CopiesOfOne::AddTo(world);
}

void M_GPU_Tool::Describe(Description<M_GPU_Tool>& type) {
  type.Offers<&M_GPU_Tool::temp, &M_GPU_Tool::Init, &M_GPU_Tool::SetData>();
}
void RandomCreate_GPUInstancing::Describe(Description<RandomCreate_GPUInstancing>& type) {
  using T = RandomCreate_GPUInstancing;
  type.Offers<&T::temp, &T::instanceCount, &T::OnLand, &T::Spacing, &T::SetPath, &T::SetPlayerPoint>();
}
static const Registered<M_GPU_Tool, RandomCreate_GPUInstancing> registered;

}  // namespace vorlix
