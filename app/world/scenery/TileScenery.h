// What stands on one tile: thousands of trees and houses, which are copies of a few shapes.
#pragma once
#include <map>

#include "app/world/scenery/Shapes.h"
#include "engine/stage/Model.h"
#include "sport/roads/TerrainScenes.h"

namespace vorlix {

/// New things grow out of the ground within a second or two, so that none pops up.
class TileScenery : public Visible {
 public:
  void Place(const TerrainPrefabData& thing);
  /// All that was placed since the last call begins to grow.
  void FinishStep();
  size_t Count() const;
  /// Where a thing stands in its tile, and what it looks like; null when the route has no such thing.
  static Mat4 PlaceOf(const TerrainPrefabData& thing);
  static SceneryShapePtr ShapeOf(const TerrainPrefabData& thing);

  void AddTo(World3D& world) const override;
  void OnFrame() override;
  static void Describe(Description<TileScenery>&) {}

 private:
  using Copies = std::vector<MeshField::Copy>;  // relative to the tile
  struct Group {
    SceneryShapePtr shape;
    Copies grown, placed;
    std::shared_ptr<MeshField> field;
  };
  struct Batch {
    Group* group;
    Copies copies;
    std::shared_ptr<MeshField> field;
    float age = 0;
  };
  static std::shared_ptr<MeshField> MakeField(const SceneryShape& shape);
  static void Show(MeshField& field, const Copies& copies, float size = 1);

  std::map<std::string, Group> m_groups;  // by shape
  std::vector<Batch> m_growing;
};

}  // namespace vorlix
