#include "app/world/scenery/TileScenery.h"

#include "engine/base/Clock.h"
#include "engine/base/values/Text.h"
#include "engine/scene/Object.h"

namespace vorlix {

constexpr float GrowTime = 1.6f;  // seconds

void TileScenery::AddTo(World3D& world) const {
  const Vec3 tile = GetObject().GetWorldPosition();
  for (auto& [name, group] : m_groups) world.Add(group.field, tile);
  for (auto& batch : m_growing) world.Add(batch.field, tile);
}

/// Names of files are taken as they were exported.
static std::string NameOfShape(std::string_view name) {
  const size_t ending = name.find(".json");
  return ending == name.npos ? std::string(Trim(name)) : ToLower(Trim(name.substr(0, ending)));
}

/// Greens wander between a bluish one and a first yellow.
static Colour TintOfPlant(Vec3 place) {
  auto random = [&](float salt) {
    const float value = std::sin(place.x * 12.9898f + place.z * 78.233f + salt) * 43758.547f;
    return value - std::floor(value);
  };
  const float light = 0.88f + 0.26f * random(1);
  const Vec3 tint = glm::mix(Vec3(0.86f, 0.96f, 1.0f), Vec3(1.12f, 1.0f, 0.82f), random(0)) * light;
  return {tint.x, tint.y, tint.z, 1};
}

Mat4 TileScenery::PlaceOf(const TerrainPrefabData& thing) {
  return PlaceAt(thing.Pos, FromEuler(thing.Rotation), thing.Scale);
}

SceneryShapePtr TileScenery::ShapeOf(const TerrainPrefabData& thing) {
  return SceneryShapes::Find(NameOfShape(thing.Name));
}

void TileScenery::Place(const TerrainPrefabData& thing) {
  const std::string name = NameOfShape(thing.Name);
  auto& group = m_groups[name];
  if (!group.shape) group.shape = SceneryShapes::Find(name);
  if (!group.shape) return;
  group.placed.push_back({PlaceOf(thing), group.shape->IsPlant ? TintOfPlant(thing.Pos) : Colour()});
}

void TileScenery::FinishStep() {
  for (auto& [name, group] : m_groups)
    if (!group.placed.empty()) {
      m_growing.push_back({&group, std::exchange(group.placed, {}), MakeField(*group.shape)});
      Show(*m_growing.back().field, m_growing.back().copies, 0.01f);
    }
}

size_t TileScenery::Count() const {
  size_t count = 0;
  for (auto& [name, group] : m_groups) count += group.grown.size();
  for (auto& batch : m_growing) count += batch.copies.size();
  return count;
}

std::shared_ptr<MeshField> TileScenery::MakeField(const SceneryShape& shape) {
  return std::make_shared<MeshField>(shape.Versions[0], shape.Materials, Copies());
}

void TileScenery::Show(MeshField& field, const Copies& copies, float size) {
  const Mat4 scale = PlaceAt(Vec3(0), {1, 0, 0, 0}, Vec3(size));
  Copies drawn = copies;
  for (auto& copy : drawn) copy.Place = copy.Place * scale;
  field.SetCopies(drawn);
}

void TileScenery::OnFrame() {
  if (m_growing.empty()) return;
  for (auto& batch : m_growing) {
    batch.age += Clock::FrameTime();
    if (batch.age < GrowTime) {
      const float left = 1 - batch.age / GrowTime;
      Show(*batch.field, batch.copies, 1 - left * left);
      continue;
    }
    auto& group = *batch.group;
    group.grown.insert(group.grown.end(), batch.copies.begin(), batch.copies.end());
    if (!group.field) group.field = MakeField(*group.shape);
    Show(*group.field, group.grown);
  }
  std::erase_if(m_growing, [](auto& batch) { return batch.age >= GrowTime; });
}

static const Registered<TileScenery> registered;

}  // namespace vorlix
