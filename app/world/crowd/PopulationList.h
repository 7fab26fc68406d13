// Who stands and walks on a tile.
#pragma once
#include "engine/scene/Component.h"
#include "sport/roads/Population.h"

namespace vorlix {

/// On the tile's root. At a lower quality fewer come to watch.
class C_PopulationListPrecess : public Component {
 public:
  std::vector<AudiencePopulationStruct> Populations;
  std::vector<WalkPopulationStruct> WalkPopulations;

  void BuildAllAudiencePopulation();
  void BuildAllWalkPopulation();
  /// None of them is there at the lowest quality any more.
  void AllAudiencePopulationClass1();
  // Lists come from the route's plan; there's nothing to keep.
  void SaveAllAudiencePopulation() {}
  void SaveAllWalkPopulation() {}

  void OnStarted() override;
  static void Describe(Description<C_PopulationListPrecess>& type);
};

}  // namespace vorlix
