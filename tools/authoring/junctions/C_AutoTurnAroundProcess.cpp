#include "tools/authoring/junctions/C_AutoTurnAroundProcess.h"

namespace vorlix {

void C_AutoTurnAroundProcess::Change(const RoadPtr& road, RiderMove& rider, int currentIndex) {
  _ErSmoothRoad = road;
  _RiderMove = &rider;
  m_currentIndex = currentIndex;
  rider.OnOverTarget.Set({this, &C_AutoTurnAroundProcess::OnOverPoint});
}

Vec3 C_AutoTurnAroundProcess::GetTurnAroundONHead(int index, float distance) {
  const auto& centre = _ErSmoothRoad->Get_Center();
  const auto count = int(centre.size());
  Index = index % count;
  const Vec3 from = centre[size_t(Index)], next = centre[size_t((Index + 1) % count)];
  const Vec3 target = next + Normalized(next - from) * distance;
  m_currentIndex = GetNextRoadIndexAfterTurnAroundONHead();
  m_heading.Begin(_ErSmoothRoad->GetPoint(Index + 1) - _ErSmoothRoad->GetPoint(Index));
  m_heading.TurnTo(_ErSmoothRoad->GetPoint(m_currentIndex) - target, _RiderMove->GetNowPos(), target);
  return target;
}

void C_AutoTurnAroundProcess::OnOverPoint() {
  const auto& road = *_ErSmoothRoad;
  const Vec3 place = _RiderMove->GetNowPos();
  if (StateIndex == 0) {
    constexpr float Beyond = 2;  // metres
    const Vec3 turn = GetTurnAroundONHead(m_currentIndex, Beyond);
    _RiderMove->SetNewWayStart(place, turn, road.GetPoint(m_currentIndex + 2));
  } else if (StateIndex == 1) {
    const Vec3 back = road.GetPoint(m_currentIndex), next = road.GetPoint(m_currentIndex + 1);
    m_heading.TurnTo(road.GetPoint(m_currentIndex + 2) - next, place, back);
    _RiderMove->SetNewWayStart(place, back, next);
  } else {
    _RiderMove->OnOverTarget.Clear();
    return Finishedeven(m_currentIndex);
  }
  ++StateIndex;
}

}  // namespace vorlix
