#include "tools/routes/roads/GeoJsonRoads.h"

#include "engine/base/Log.h"
#include "engine/reflect/Value.h"
#include "tools/routes/roads/GPSEncoder.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {
namespace {

/// A feature that's a line, or several.
bool IsCourse(const Value& feature) { return feature["geometry"]["type"].ToText("LineString").ends_with("LineString"); }

const Value& FindCourse(const Value& document) {
  for (auto& feature : document["features"].Items())
    if (IsCourse(feature)) return feature;
  throw std::runtime_error("there's no line in it");
}

BaseGeoJsonData::RV3 ReadPoint(const Value& entry) {
  BaseGeoJsonData::RV3 point;
  point.Lng = entry.At(0).ToNumber(), point.Lat = entry.At(1).ToNumber();
  if (entry.Size() < 2 || !(std::abs(point.Lat) <= 90) || !(std::abs(point.Lng) <= 180))
    throw std::runtime_error("a point needs longitude and latitude");
  point.Ele = float(entry.At(2).ToNumber());
  return point;
}

float FlatDistance(Vec3 a, Vec3 b) { return std::hypot(a.x - b.x, a.z - b.z); }

}  // namespace

size_t BaseGeoJsonData::CountCourses(std::string_view data) {
  const Value document = FromJson(data);
  return size_t(std::ranges::count_if(document["features"].Items(), IsCourse));
}

std::vector<BaseGeoJsonData::Line> BaseGeoJsonData::CheckGeoJsonMainRoadData(std::string_view data) {
  const Value document = FromJson(data);
  const Value& course = FindCourse(document);
  auto& segments = course["properties"]["segments"];
  Log::Info("54,Segment={}", segments.Size());
  SegmentDatas.clear();
  for (auto& pair : segments.Items())
    SegmentDatas.emplace_back(int(pair.At(0).ToInteger()), int(pair.At(1).ToInteger()));

  // A single line has no list around it.
  const Value& coordinates = course["geometry"]["coordinates"];
  const bool isSingle = coordinates.At(0).At(0).Size() == 0;
  const size_t count = isSingle ? 1 : coordinates.Size();
  Log::Info("49,Segment={}", count);
  std::vector<Line> lines;
  RV3 last;
  bool isFirst = true;
  for (size_t a = 0; a < count; ++a) {
    Line line;
    for (auto& entry : (isSingle ? coordinates : coordinates.At(a)).Items()) {
      RV3 point = ReadPoint(entry);
      if (entry.Size() >= 6) {
        const Value place = entry.At(5).Size() ? entry.At(5) : FromJson(entry.At(5).ToText());
        point.WorldPosition = {place.At(0).ToNumber(), place.At(1).ToNumber(), place.At(2).ToNumber()};
        point.TotalDistance = float(entry.At(3).ToNumber()), point.Grade = float(entry.At(4).ToNumber());
      } else {
        point.WorldPosition = Vec3(GPSEncoder::GPSToUCS(GeoPoint{point.Lat, point.Lng}));
        point.WorldPosition.y = point.Ele;
        const float way = isFirst ? 0 : FlatDistance(point.WorldPosition, last.WorldPosition);
        point.TotalDistance = last.TotalDistance + way;
        point.Grade = M_CalculationGrade::CalculationGrade(way, point.Ele - last.Ele);
      }
      const std::pair here{int(a), int(line.size())};
      if (std::find(SegmentDatas.begin(), SegmentDatas.end(), here) != SegmentDatas.end())
        point.SegmentRoadIndex = here.first, point.SegmentPointIndex = here.second;
      isFirst = false;
      line.push_back(last = point);
    }
    lines.push_back(std::move(line));
  }
  return lines;
}

BaseGeoJsonData::Line BaseGeoJsonData::CheckGeoJsonOnlyMainRoadData(std::string_view data) {
  const Value document = FromJson(data);
  Line line;
  for (auto& entry : FindCourse(document)["geometry"]["coordinates"].Items()) line.push_back(ReadPoint(entry));
  return line;
}

std::vector<BaseGeoJsonData::Line> BaseGeoJsonData::CheckGeoJsonOtherRoadData(std::string_view data) const {
  const Value document = FromJson(data);
  return std::vector<Line>(FindCourse(document)["geometry"]["coordinates"].Size());
}

std::array<BaseGeoJsonData::Marks, 2> BaseGeoJsonData::ReadAllStravaRoad(std::string_view data) {
  const auto lines = CheckGeoJsonMainRoadData(data);
  SameMainRoadMarks.clear(), SameOtherRoadMarks.clear();
  for (size_t j = 0; j < lines.size(); ++j) {
    const std::string name = RoadNetwork::MainName(j);
    auto& marks = SameMainRoadMarks[name];
    for (auto& point : lines[j]) {
      EasyRoadMarkClass mark;
      mark.Type = "Main";
      mark.ID = fmt::format("{}_{}", name, marks.size());
      mark.Lat = point.Lat, mark.Lng = point.Lng, mark.ELE = point.Ele, mark.Grade = point.Grade;
      mark.WorldPosition = point.WorldPosition;
      mark.TotalDistance = point.TotalDistance;
      mark.SegmentPointIndex = point.SegmentPointIndex, mark.SegmentRoadIndex = point.SegmentRoadIndex;
      mark.GaiaRoadIndex = int(j), mark.EasyRoadPointIndex = int(marks.size());
      marks.push_back(std::move(mark));
    }
  }
  Log::Info("建路,賽道共={}", SameMainRoadMarks.size());
  return {SameMainRoadMarks, SameOtherRoadMarks};
}

/// Where a recorder didn't know how high it was it says nothing, or 0: then the road is on its way between two places
/// that it knew.
static void FillHeights(RoadNetwork& network) {
  std::vector<DVec3*> points;
  for (auto& road : network.roads)
    for (auto& marker : road.markers) points.push_back(&marker);
  const auto isKnown = [](const DVec3* point) { return point->y != 0; };
  for (auto to = points.begin(); to != points.end();) {
    const auto from = std::find_if_not(to, points.end(), isKnown);
    to = std::find_if(from, points.end(), isKnown);
    const bool isFirst = from == points.begin(), isLast = to == points.end();
    if (isFirst && isLast) return;
    const DVec3 before = **(isFirst ? to : from - 1), behind = **(isLast ? from - 1 : to);
    for (auto point = from; point != to; ++point) {
      const double passed = std::hypot((*point)->x - before.x, (*point)->z - before.z),
                   left = std::hypot((*point)->x - behind.x, (*point)->z - behind.z);
      (*point)->y = glm::mix(before.y, behind.y, Ratio(passed, passed + left));
    }
  }
}

RoadNetwork BaseGeoJsonData::ReadNetwork(std::string_view data, GeoPoint origin) {
  RoadNetwork network;
  // Places in the world that a file brings along may count from anywhere.
  for (auto& line : BaseGeoJsonData().CheckGeoJsonMainRoadData(data)) {
    RoadNetwork::Road road{RoadNetwork::MainName(network.roads.size()), {}, {}};
    for (auto& point : line) {
      DVec3 place = ToWorld({point.Lat, point.Lng}, origin);
      road.markers.emplace_back(place.x, point.Ele, place.z);
    }
    network.Add(std::move(road));
  }
  FillHeights(network);
  return network;
}

void C_RoadSideData::Take(const RoadNetwork& network) {
  D_Left.clear(), D_Right.clear(), D_Centers.clear();
  for (auto& road : network.roads) {
    const auto centre = road.GetCentre(), right = road.GetRight(), left = road.GetLeft();
    D_Centers[road.name].assign(centre.begin(), centre.end());
    D_Right[road.name].assign(right.begin(), right.end());
    D_Left[road.name].assign(left.begin(), left.end());
  }
}

const std::vector<Vec3>* C_RoadSideData::Find(const Lines& lines, std::string_view id) {
  auto found = lines.find(id);
  return found == lines.end() ? nullptr : &found->second;
}

Vec3 C_RoadSideData::GetLeftSidePosByLerp(std::string_view id, float lerp) const {
  if (D_Left.empty()) return Vec3(0);
  auto* line = GetLeftSideDatas(id);
  if (!line || line->empty()) {
    Log::Error("沒有路邊資料={}", id);
    return Vec3(0);
  }
  float length = 0;
  for (size_t i = 1; i < line->size(); ++i) length += glm::distance((*line)[i - 1], (*line)[i]);
  float left = length * std::clamp(lerp, 0.f, 1.f);
  for (size_t i = 1; i < line->size(); ++i) {
    const Vec3 from = (*line)[i - 1], to = (*line)[i];
    const float piece = glm::distance(from, to);
    if (left <= piece) return glm::mix(from, to, Ratio(left, piece));
    left -= piece;
  }
  return line->back();
}

Vec3 C_RoadSideData::OffsetPos(Vec3 next, Vec3 position, float offset) {
  const Vec3 along = Normalized(next - position);
  return Vec3(Beside(position, {along.x, along.z}, -offset));
}

}  // namespace vorlix
