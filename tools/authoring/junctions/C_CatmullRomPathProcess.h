// Carries a rider through a junction: along five points of a curve from the road that he leaves to the one that he
// enters, and to the next point there.
#pragma once
#include "app/ride/RiderMove.h"
#include "tools/authoring/junctions/HeadingBlend.h"
#include "tools/authoring/junctions/RouteConnectAsset.h"
#include "tools/routes/roads/NewErSmoothRoad.h"

namespace vorlix {

using RoadPtr = std::shared_ptr<NewErSmoothRoad>;

/// A road of the network where it lies in the world.
RoadPtr LoadRoadOf(const RouteConnectAsset& asset, const RouteRoadData& data);

class C_CatmullRomPathProcess : public Referable {
 public:
  static constexpr int SmoothCount = 5;
  Action<> Finishedeven;

  void Init(const RoadPtr& from, int fromIndex, const RoadPtr& to, int targetIndex, RiderMove& rider);
  static std::vector<Vec3> CreateSmoothPath(const NewErSmoothRoad& path1, const NewErSmoothRoad& path2, int fromIndex,
                                            int targetIndex);
  void OnOverPoint();
  Quat GetRot(Vec3 position, float& angle) const { return m_heading.GetRot(position, angle); }
  const RoadPtr& GetNewErSmoothRoad() const { return NextErSmoothRoad; }

 private:
  void RideTo(Vec3 target, Vec3 forward);

  RoadPtr NextErSmoothRoad;
  std::vector<Vec3> SmoothPath;
  Ref<RiderMove> _RiderMove;
  int RideIndex = 0, TargetIndex = 0;
  HeadingBlend m_heading;
};

}  // namespace vorlix
