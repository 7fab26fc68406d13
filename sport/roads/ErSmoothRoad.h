// The geometry of a route for one sport: where its lane lies and how long, steep and bent it is.
// A point's index goes on past the last point, lap after lap; a step is the way to the next point in thousandths.
#pragma once
#include "sport/ride/RideEnums.h"
#include "sport/roads/ErRoadInfo.h"
#include "sport/roads/Geography.h"
#include "sport/roads/RoadSurfaceConfig.h"

namespace vorlix {

/// A point of a road that leads there and back.
struct EZRoadPointData {
  int Index = 0;
  Vec3 Center{0}, Right{0}, Gradright{0}, Left{0};
};

class ErSmoothRoad : public Referable {
 public:
  struct Turn {
    int Start, End;
  };

  // Each load replaces the whole geometry, and raises std::runtime_error for a road that can't be ridden.
  void LoadJson(std::string_view text, DisplayMode displayMode, SportMode sportMode);
  void Load(std::shared_ptr<const ErRoadInfo> info, DisplayMode displayMode, SportMode sportMode);
  /// For screens and tools: turned by an angle, then moved.
  void LoadJson(std::string_view text, float x = 0, float y = 0, float z = 0, float angle = 0);
  void LoadTwoWayData(std::string_view text, std::span<const EZRoadPointData> points, float x, float y, float z);

  float GetPropertyEleGain() const { return Properties().ElevationGain; }
  float GetPropertyDistance() const { return Properties().Distance; }
  float GetPropertyAvgGrade() const { return Properties().AvgGrade; }
  const std::string& GetPropertyDifficulty() const { return Properties().Difficulty; }
  const std::string& GetPropertyLevel() const { return Properties().Level; }
  const std::map<std::string, float>& GetPropertySlopeDistribution() const { return Properties().GradeDistribution; }
  int GetPropertyWarmupBasic() const { return Properties().WarmupDurationBasic; }
  int GetPropertyWarmupRecommand() const { return Properties().WarmupDurationRecommend; }
  float GetPropertyAvgPositiveSlope() const { return Properties().AvgPositiveGrade; }
  float GetPropertyClimbDistance() const { return Properties().ClimbDistance; }
  const std::vector<ErRoadSegment>& GetPropertySegmentInfo() const { return *Properties().Segments; }
  bool IsLoop() const { return Properties().IsLoop; }
  const std::shared_ptr<const ErRoadInfo>& GetInfo() const { return m_info; }

  float GetMaxELE() const { return m_MaxEle; }
  float GetMinELE() const { return m_MinEle; }
  int AllPointCount() const { return int(m_poss.size()); }
  int SegmentCount() const { return int(m_Segments.size()); }
  int GetRoadTypeCount() const { return int(m_RoadTypes.size()); }
  const std::vector<Vec3>& GetAllDuzCenter() const { return m_poss; }
  const std::vector<Vec3>& GetCenter() const { return m_Center; }  // only of a road there and back
  float GetLoopDistance() const { return m_loopDis; }
  const std::vector<Turn>& GetRightTurns() const { return m_RightTrun; }
  const std::vector<Turn>& GetLeftTurns() const { return m_LeftTrun; }

  // Positions. Films lie flat: their points have no height.
  Vec3 GetPoint(int i) const;
  Vec3 GetPoint(int i, float step) const;
  float GetRightBound(int i) const { return m_rightBounds[Wrap(i)]; }  // 0 or more
  float GetLeftBound(int i) const { return m_leftBounds[Wrap(i)]; }    // 0 or less
  /// Where a rider at that place looks; `angle` tells how far the bend turns, to the right if it's above 0.
  Quat GetRot(int i, Vec3 position, float& angle) const;
  Vec3 GetSegmentForward(int segment) const;
  /// How far the lane lies beside the middle of the road, for the camera of films.
  float ToCameraDis = 0;

  // Distances in metres.
  float GetDistance(int i) const;
  float GetDetailDistance(int i, float step) const;
  float GetDis(int i) const { return m_distance[Wrap(i)]; }
  float GetAccDistance(int i) const { return m_distance[size_t(std::clamp(i, 0, AllPointCount() - 1))]; }
  float GetGapDistance(int a, int b) const;
  float GetLastDistance(int i) const;
  float GetRemainingDistance(int i) const;
  float GetDistanceRange(int i) const;

  // Heights in metres, grades as fractions. A piece without length is flat.
  float GetELE(int i) const { return m_poss[Wrap(i)].y; }
  float GetEle(int i, float step) const;
  float GetEleRange(int i) const { return Ratio(GetELE(i), m_MaxEle - m_MinEle); }
  float GetSlop(int i) const { return Grade(Wrap(i), Wrap(int64_t(i) + 1)); }
  /// The grade some metres ahead; its point is kept for `GetPresetsettingCrr`.
  float GetSlop(int i, float step, float metres);
  float GetBackSlop(int i) const { return Grade(Wrap(int64_t(i) - 1), Wrap(i)); }
  float GetElevationGain(int start, int now) const;
  float GetRoadTypeEleRatio(int type, int end, float min, float range) const;

  // Segments and laps.
  int GetSegmentPoint(int segment) const;
  int GetFinishPoint() const;
  int GetFinishPoint(int start, int end, int loops) const;
  int GetSegmentLastPoint() const { return m_Segments.back(); }
  int GetNextSegment(int segment) const { return (segment + 1) % SegmentCount(); }
  bool IsLastSegment(int segment) const { return (segment + 1) % SegmentCount() == 0; }
  /// The segment that a point lies in; -1 before the first.
  int CheckSegmentIndex(int i) const { return GetPassSegmentCount(i) % SegmentCount(); }
  int GetNextSegmentPoint(int i) const { return NextMark(m_Segments, i); }
  /// How many segment starts lie behind, less one.
  int GetPassSegmentCount(int i) const;
  bool IsOverLastSegment(int i) const { return i >= m_Segments.back(); }
  bool IsOverTargetSegment(int i, int segment) const;
  int GetNextLoopPoint(int i, int start) const;
  int GetLoopCount(int i, int start) const { return (i - start) / AllPointCount(); }

  int CheckRoadTypeIndex(int i) const;
  int GetNextTypePoint(int i) const { return NextMark(m_RoadTypes, i); }
  float GetRoadTypeDisRatio(int type, float min, float range) const;

  float GetCrr(int i) const;
  RoadSurfaceType GetSurface(int i) const {
    return m_CrrTypes.empty() ? RoadSurfaceType{} : RoadSurfaceType(m_CrrTypes[Wrap(i)]);
  }
  float GetPresetsettingCrr() const { return GetCrr(m_presetsettingPoint); }
  GeoPoint GetGps(Vec3 position) const;
  double GetNowLat(int i) const { return GetGps(m_poss[Wrap(i)]).Latitude; }
  double GetNowLng(int i) const { return GetGps(m_poss[Wrap(i)]).Longitude; }

  /// Whether a place that another rider reports can be one: on the road, within a thousand laps.
  bool IsPlace(int i, float step) const;

  /// How far a way turns at its middle point, seen from above; above 0 to the left.
  static float GetSignedAngle(Vec3 p1, Vec3 p2, Vec3 p3);
  static void Describe(Description<ErSmoothRoad>& type);

 private:
  struct Heading {
    int start, end;
    Quat from, to;
    float angle;
  };

  const ErRoadSubProperties& Properties() const { return m_info->MainProperties.SubProperties; }
  void Begin(std::shared_ptr<const ErRoadInfo> info, size_t points);
  void SetPoint(size_t i, Vec3 center, Vec3 right, Vec3 left, float anchor);
  void Measure();
  void FindTurns();
  void FindHeadings();
  void ReadMarks();
  void ReadSurface();
  void ReadOrigin();
  size_t Wrap(int64_t i) const;
  int64_t Lap(int i) const;
  float Grade(size_t from, size_t to) const;
  float PieceLength(size_t i) const;
  Vec3 Seen(size_t i) const;
  int NextMark(const std::vector<int>& marks, int i) const;

  std::shared_ptr<const ErRoadInfo> m_info;
  std::vector<Vec3> m_poss, m_Center;
  std::vector<int> m_Segments, m_RoadTypes, m_CrrTypes;
  std::vector<float> m_rightBounds, m_leftBounds, m_distance;
  std::vector<double> m_climb;  // from point 0 to each point, and behind them that of a whole lap
  float m_loopDis = 0, m_endDis = 0, m_MaxEle = 0, m_MinEle = 0;
  std::vector<Turn> m_RightTrun, m_LeftTrun;
  std::vector<Heading> m_headings;
  std::vector<int> m_headingOf;  // a point's turn, or -1
  int m_presetsettingPoint = 0;
  bool m_isFlatten = false;
  GeoPoint m_origin;
  MetresPerDegree m_metres{0};
};

}  // namespace vorlix
