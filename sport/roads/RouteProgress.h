// Keeps count of what a rider passes on the way round: the start, segments, laps and road types.
#pragma once
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

class RouteProgress {
 public:
  struct Passed {
    bool Start = false, Segment = false, Lap = false, RoadType = false;
  };

  /// The road must outlive it. `pathIndex` is the point where the rider stands.
  RouteProgress(const ErSmoothRoad& road, int startSegment, int pathIndex);

  /// As the rider begins to move. A start that isn't ahead of him counts as passed now, or he'd never start.
  Passed Begin();
  /// The rider has reached the next point.
  Passed Advance();

  int GetPathIndex() const { return m_pathIndex; }
  int GetStartIndex() const { return m_startIndex; }
  int GetNextSegmentPoint() const { return m_nextSegment; }
  int GetLoopCount() const { return m_pathIndex < m_startIndex ? 0 : m_road->GetLoopCount(m_pathIndex, m_startIndex); }

 private:
  void FindNext();

  const ErSmoothRoad* m_road;
  int m_startSegment, m_startIndex, m_pathIndex;
  int m_nextSegment = 0, m_nextLap = 0, m_nextType = 0;
};

}  // namespace vorlix
