// Turns a rider round on a road that leads there and back: a little beyond the next point he swings over to the other
// side, to the point opposite the one that he passed last.
#pragma once
#include "tools/authoring/junctions/C_CatmullRomPathProcess.h"

namespace vorlix {

class C_AutoTurnAroundProcess : public Referable {
 public:
  Action<int> Finishedeven;  // with the point that he passed last, on the other side

  /// From now on he tells this when he reaches a point.
  void Change(const RoadPtr& road, RiderMove& rider, int currentIndex);
  void OnOverPoint();
  /// 0 until he reaches the next point, 1 on the way out, 2 on the way back.
  int GetStateIndex() const { return StateIndex; }
  Quat GetRot(Vec3 position, float& angle) const { return m_heading.GetRot(position, angle); }
  int GetNextRoadIndexAfterTurnAroundONHead() const { return int(_ErSmoothRoad->Get_Center().size()) - 1 - Index; }
  /// So far beyond the point behind `index`, where he turns.
  Vec3 GetTurnAroundONHead(int index, float distance);

 private:
  RoadPtr _ErSmoothRoad;
  Ref<RiderMove> _RiderMove;
  int StateIndex = 0, Index = 0, m_currentIndex = 0;
  HeadingBlend m_heading;
};

}  // namespace vorlix
