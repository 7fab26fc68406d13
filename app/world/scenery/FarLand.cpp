#include "app/world/scenery/FarLand.h"

#include "app/world/routes/AdditiveScenceResource.h"
#include "app/world/scenery/Terrain.h"
#include "app/world/scenery/TerrainPrefabList.h"
#include "app/world/scenery/WorldLook.h"
#include "app/world/sky/Clouds.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/scene/Object.h"

namespace vorlix {

constexpr std::string_view FarMark = "far ";

void FarLand::Load() {
  if (m_root) m_root->Destroy();
  m_blocks.clear();
  m_land = AdditiveScenceResource::Instance ? AdditiveScenceResource::Instance->GetPrefab("backdrop") : nullptr;
  m_root = Object::Make("FarLand");
  AfterShiftOrigin_OnlyMainRider(OriginShifterManager::WorldOffset());
  if (!m_land) return;

  std::map<std::pair<int, int>, Block> blocks;
  for (auto& part : m_land->parts) {
    if (part.material == "cloud") {
      AddClouds(std::span(&part.material, 1));
      continue;
    }
    if (!part.material.starts_with(FarMark)) {  // hills
      ShowModel(Object::Make(part.material, m_root.Get()), ToMesh(*m_land, std::span(&part.material, 1)),
                {SurfaceOf("land")});
      continue;
    }
    constexpr int Side = 4;
    const std::string tile = part.material.substr(FarMark.size());
    const auto words = Split(tile, "_");
    auto number = [&](size_t i) { return int(i < words.size() ? ParseNumber(words[i]).value_or(0) : 0) / Side; };
    blocks[{number(1), number(2)}].tiles.push_back(tile);
  }
  for (auto& [place, block] : blocks) {
    block.mesh = std::make_shared<Mesh>();
    Update(block);
    ShowModel(Object::Make("Block", m_root.Get()), block.mesh, {SurfaceOf("land")});
    m_blocks.push_back(std::move(block));
  }
}

/// Only where the weather shows them, and where there's time to draw them.
void FarLand::AddClouds(std::span<const std::string> material) {
  if (!C_VorlixMapBase::IsCanBuildPrefab("Class1") || !VorlixCloud_MeshManager::Instance()) return;
  Object& bank = Object::Make("CloudBank", m_root.Get());
  ShowModel(bank, ToMesh(*m_land, material), {SurfaceOf("cloud")});
  bank.Add<VorlixCloud_Mesh>();
}

void FarLand::Update(Block& block) {
  std::vector<std::string> parts;
  for (auto& tile : block.tiles)
    if (!block.hidden.contains(tile)) parts.push_back(std::string(FarMark) + tile);
  const auto land = ToMesh(*m_land, parts);
  block.mesh->Set(land->Vertices(), land->Indices());
}

void FarLand::OnStarted() {
  OriginShifterBase::OnStarted();
  AfterShiftOrigin_OnlyMainRider(OriginShifterManager::WorldOffset());
}

void FarLand::OnFrame() {
  std::set<std::string> loaded;
  for (auto* tile : Terrain::GetLoaded()) loaded.insert(tile->GetName());
  for (auto& block : m_blocks) {
    std::set<std::string> hidden;
    for (auto& tile : block.tiles)
      if (loaded.contains(tile)) hidden.insert(tile);
    if (hidden == block.hidden) continue;
    block.hidden = std::move(hidden);
    Update(block);
    return;  // one a frame
  }
}

void FarLand::AfterShiftOrigin_OnlyMainRider(Vec3 worldOffset) {
  if (m_root) m_root->SetWorldPosition(-worldOffset);
}

static const Registered<FarLand> registered;

}  // namespace vorlix
