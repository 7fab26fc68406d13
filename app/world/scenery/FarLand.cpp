#include "app/world/scenery/FarLand.h"

#include "app/world/ground/Terrain.h"
#include "app/world/ground/VorlixMapBase.h"
#include "app/world/ground/WorldLook.h"
#include "app/world/scenery/AdditiveScenceResource.h"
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

/// What one sees through comes last: where a bank grows thin at the mountains.
static MeshPtr WithThinPartsLast(const Mesh& bank) {
  std::vector<uint32_t> indices;
  std::vector<Mesh::Part> parts;
  for (bool isThin : {false, true}) {
    const int first = int(indices.size());
    for (size_t i = 0; i + 2 < bank.Indices().size(); i += 3) {
      const auto begin = bank.Indices().begin() + long(i);
      const bool isThick = std::all_of(begin, begin + 3, [&](uint32_t k) { return bank.Vertices()[k].Tint.a > 0.99f; });
      if (isThick != isThin) indices.insert(indices.end(), begin, begin + 3);
    }
    parts.push_back({first, int(indices.size()) - first});
  }
  return std::make_shared<Mesh>(bank.Vertices(), std::move(indices), std::move(parts));
}

/// Only where the weather shows them, and where there's time to draw them.
void FarLand::AddClouds(std::span<const std::string> material) {
  if (!C_VorlixMapBase::IsCanBuildPrefab("Class1") || !VorlixCloud_MeshManager::Instance()) return;
  Object& bank = Object::Make("CloudBank", m_root.Get());
  const MaterialPtr thick = SurfaceOf("cloud"), thin = thick->Copy();
  thin->SetKeyword("TRANSPARENT_ON");
  ShowModel(bank, WithThinPartsLast(*ToMesh(*m_land, material)), {thick, thin});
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
