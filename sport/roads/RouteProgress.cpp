#include "sport/roads/RouteProgress.h"

namespace vorlix {

RouteProgress::RouteProgress(const ErSmoothRoad& road, int startSegment, int pathIndex)
    : m_road(&road),
      m_startSegment(startSegment),
      m_startIndex(road.GetSegmentPoint(startSegment)),
      m_pathIndex(pathIndex) {
  FindNext();
}

void RouteProgress::FindNext() {
  m_nextSegment = m_road->GetNextSegmentPoint(m_pathIndex);
  m_nextLap = m_road->GetNextLoopPoint(m_pathIndex, m_startIndex);
  m_nextType = m_road->GetNextTypePoint(m_pathIndex);
}

RouteProgress::Passed RouteProgress::Begin() {
  bool isAtStart = m_pathIndex >= m_startIndex;
  return {isAtStart, isAtStart, isAtStart, false};
}

RouteProgress::Passed RouteProgress::Advance() {
  ++m_pathIndex;
  Passed passed{false, m_pathIndex >= m_nextSegment, m_pathIndex >= m_nextLap, m_pathIndex >= m_nextType};
  passed.Start = passed.Segment && m_road->GetPassSegmentCount(m_pathIndex) == m_startSegment;
  FindNext();
  return passed;
}

}  // namespace vorlix
