// The land that's too far away to be loaded: hills all around, and a plain version of each tile that isn't there.
#pragma once
#include <map>
#include <set>
#include <span>

#include "app/world/ground/OriginShifterManager.h"
#include "engine/render/Mesh.h"
#include "sport/roads/SceneMesh.h"

namespace vorlix {

class FarLand : public OriginShifterBase {
 public:
  /// Of the route whose resources are open.
  void Load();

  void OnStarted() override;
  void OnFrame() override;
  void AfterShiftOrigin_OnlyMainRider(Vec3 worldOffset) override;
  static void Describe(Description<FarLand>&) {}

 private:
  /// Sixteen tiles that are drawn together.
  struct Block {
    std::vector<std::string> tiles;
    std::set<std::string> hidden;  // those that are there themselves
    MeshPtr mesh;
  };
  void AddClouds(std::span<const std::string> material);
  void Update(Block& block);

  std::shared_ptr<const SceneMesh> m_land;
  std::vector<Block> m_blocks;
  Ref<Object> m_root;
};

}  // namespace vorlix
