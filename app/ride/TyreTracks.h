// What tyres leave on gravel.
#pragma once
#include "app/world/scenery/Scatter.h"

namespace vorlix {

/// The rider's last few hundred metres of it; then the oldest pieces are taken again. Low quality has none.
class TyreTracks : public Component {
 public:
  /// Each frame of a ride, with where he is in the world and whether the road takes tracks there.
  static void Follow(Vec3 place, bool isSoft);

  void OnCreated() override;
  static void Describe(Description<TyreTracks>&) {}

 private:
  void Leave(Vec3 place, bool isSoft);
  Ref<M_GPU_Tool> m_pieces;
  std::optional<Vec3> m_last;
};

}  // namespace vorlix
