// Courses from map makers, as GeoJSON. A point may be no more than longitude and latitude; what tools have added to it
// (height, distance so far, grade and a place in the world) is taken over, what's missing is worked out.
#pragma once
#include <array>
#include <functional>
#include <map>
#include <string_view>

#include "sport/roads/Geography.h"
#include "tools/routes/roads/RoadMarks.h"
#include "tools/routes/roads/RoadNetwork.h"

namespace vorlix {

struct BaseGeoJsonData {
  struct RV3 {
    double Lat = 0, Lng = 0;
    float Ele = 0, TotalDistance = 0, Grade = 0;
    Vec3 WorldPosition{0};
    int SegmentPointIndex = -1, SegmentRoadIndex = -1;
  };
  using Line = std::vector<RV3>;
  using Marks = std::map<std::string, RoadMarks>;

  std::vector<std::pair<int, int>> SegmentDatas;  // line and point where a segment begins
  Marks SameMainRoadMarks, SameOtherRoadMarks;

  /// How many a text holds. All but the first are left alone.
  static size_t CountCourses(std::string_view data);

  static Vec3 StringToVector3(std::string_view vector);  // an empty text is refused

  /// The lines of the first course in a text. Raises std::runtime_error for one that holds none.
  std::vector<Line> CheckGeoJsonMainRoadData(std::string_view data);
  /// Only places and heights, of a single line.
  static Line CheckGeoJsonOnlyMainRoadData(std::string_view data);
  std::vector<Line> CheckGeoJsonOtherRoadData(std::string_view data) const;
  /// The main roads and the side roads, of which a course has none.
  std::array<Marks, 2> ReadAllStravaRoad(std::string_view data);

  /// Courses have no second kind of road.
  std::vector<Line> ReadSecondStravaRoad(std::string_view) const { return {}; }

  /// The same as roads to work with, in metres around an origin.
  static RoadNetwork ReadNetwork(std::string_view data, GeoPoint origin);
};

/// The place for tools that work on all roads of a course at once. Nobody has needed one yet.
struct AllRoadEditorTool {};

/// The lines along roads, by the name of the road.
struct C_RoadSideData {
  using Lines = std::map<std::string, std::vector<Vec3>, std::less<>>;
  Lines D_Left, D_Right, D_Centers;
  // For whoever edits them: the marks that he works on, and who hears that he's done.
  std::function<void()> OKEven;
  RoadMarks _RIghts, _Lefts, _CenterDatas;
  std::vector<int> MarkIndexs;
  std::vector<std::string> AlreadySetRoadNames;

  void Take(const RoadNetwork& network);
  // Null where there's no such road.
  const std::vector<Vec3>* GetLeftSideDatas(std::string_view id) const { return Find(D_Left, id); }
  const std::vector<Vec3>* GetRightSideDatas(std::string_view id) const { return Find(D_Right, id); }
  const std::vector<Vec3>* GetCenterDatas(std::string_view id) const { return Find(D_Centers, id); }
  /// A share of the way along the left side, 0 to 1.
  Vec3 GetLeftSidePosByLerp(std::string_view id, float lerp) const;
  /// Metres beside the way to the next point, left above 0.
  static Vec3 OffsetPos(Vec3 next, Vec3 position, float offset);

 private:
  static const std::vector<Vec3>* Find(const Lines& lines, std::string_view id);
};

}  // namespace vorlix
