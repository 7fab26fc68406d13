// Finds the way through a network of roads: offers the ways out of the next junction in time, takes the one that was
// picked or its default, and turns the rider round where he likes.
//
//   20 points before a junction      nothing yet
//   10                               `RemindChoiseEven` at each point; `GetChoiseValue` is asked all the time
//   3                                too late to choose: the default counts
//   0                                a curve leads over to the new road
#pragma once
#include "tools/authoring/junctions/C_AutoTurnAroundProcess.h"

namespace vorlix {

class RouteConnectProcess : public Referable {
 public:
  using Ways = std::vector<RouteConnectData>;

  Event<> SetRoadFinishedEven;
  Event<const Ways&> RemindChoiseEven;
  Event<> CloseRemindChoiseEven, AfterCatmullRomPathEven, AfterCatmullRomPath5IndexEven;
  Event<> StartTurnAroundEven, AfterTurnAroundEven;
  Delegate<int()> GetChoiseValue;  // which way was picked; -1 for none

  /// On the network's first road. Raises std::runtime_error when one of them can't be ridden.
  RouteConnectProcess(std::shared_ptr<const RouteConnectAsset> asset, int firstIndex);
  void SetRideMove(RiderMove& rider);

  /// Once a frame: picks the way that was chosen, and turns the rider.
  void Update();
  void StartTurnAround();

  const RoadPtr& GetRoad() const { return m_road; }
  const std::string& GetDUZName() const { return NowRoadData->DUZ; }
  int GetRoadPointIndex() const { return RoadPointIndex; }  // passed last

  static constexpr int None = INT_MAX;

 private:
  const RouteRoadData& GetNextRouteRoadData(int roadIndex) const;
  void GetSanityConnectDataRemindIndex();
  void PlayerChoiseDUZ(int way);
  void UseDefaultChoiseDUZ();
  bool IsTheSameDirection() const;
  void OnOverPoint();
  void BuildCatmullRomPath();
  void AfterCatmullRomPath();
  void AfterAutoTurnAroundProcess(int index);
  void RideOnFrom(int index);

  std::shared_ptr<const RouteConnectAsset> DuZData;
  const RouteRoadData* NowRoadData;
  RoadPtr m_road;
  Ref<RiderMove> _RiderMove;
  int RoadPointIndex, RemindIndex = None;
  Ways SanityConnectDatas;
  std::optional<RouteConnectData> NowConnectData;  // chosen and not taken yet
  int AfterCatmullRomPathIndex = -1;
  std::unique_ptr<C_CatmullRomPathProcess> _C_CatmullRomPathProcess;
  std::unique_ptr<C_AutoTurnAroundProcess> _M_AutoTurnAroundProcess;
};

}  // namespace vorlix
