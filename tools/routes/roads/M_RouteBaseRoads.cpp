// Markers and junctions of the road network.
#include <set>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Value.h"
#include "tools/routes/roads/GPSEncoder.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {
namespace {

// Height is left out, so a grade is the climb over the way on the map and not along the slope.
float FlatDistance(Vec3 a, Vec3 b) { return std::hypot(a.x - b.x, a.z - b.z); }

EasyRoadMarkClass MarkOf(const RoadNetwork::Road& road, size_t i) {
  EasyRoadMarkClass mark;
  mark.WorldPosition = Vec3(road.markers[i]);
  mark.EasyroadType = road.type;
  // Derived from the position: whoever changes its height later has to set ELE again, as
  // FindMainRoad does.
  mark.ELE = mark.WorldPosition.y;
  const GeoPoint place = GPSEncoder::USCToGPS_Double(mark.WorldPosition);
  mark.Lat = place.Latitude, mark.Lng = place.Longitude;
  mark.ID = fmt::format("{}_{}", road.name, i);
  mark.EasyRoadPointIndex = int(i);
  return mark;
}

// Writes the way as text into the mark but returns it unrounded, so sums don't gather rounding
// errors. From (0, 10, 0) to (30, 12, 40) the way is 50, the text "50.00" and the grade 2 / 50 *
// 100 = 4 percent.
float SetWay(EasyRoadMarkClass& mark, Vec3 from) {
  const float way = FlatDistance(mark.WorldPosition, from);
  mark.Distance = fmt::format("{:.2f}", way);
  mark.Grade = M_CalculationGrade::CalculationGrade(way, mark.WorldPosition.y - from.y);
  return way;
}

std::string ToText(DVec3 vector) { return fmt::format("({:.12f}, {:.12f}, {:.12f})", vector.x, vector.y, vector.z); }

RoadNetwork::Junction ReadJunction(const Value& entry) {
  RoadNetwork::Junction junction{.name = entry["ID"].ToText()};
  junction.isT = entry["tCrossing"].ToBool();
  junction.source = entry["sourcePrefab"].ToText();
  if (junction.source.empty()) junction.source = junction.isT ? "Default T Crossing" : "Default X Crossing";
  Log::Info("911={},={}", junction.source, junction.isT);
  junction.angles = DVec3(M_RouteBase::StringToVector3(entry["Angle"].ToText()));
  // "25.03,121.5_12.5" splits into a position and the height 12.5, which replaces the height from
  // the conversion below.
  const auto place = Split(entry["Pos"].ToText(), "_");
  const auto height = place.size() == 2 ? ParseNumber(place[1]) : std::nullopt;
  if (!height) throw std::runtime_error(junction.name + " has no place");
  junction.position = DVec3(M_RouteBase::GPST0UCS(place[0]));
  junction.position.y = *height;
  for (auto& slot : entry["Connect"].Items()) {
    const std::string end = slot["CType"].ToText();
    // SaveConnectingData writes a free slot as an empty object, which has no CType.
    if (end.empty()) continue;
    const int64_t index = slot["Index"].ToInteger(-1);
    if (index < 0 || index > 3) throw std::runtime_error(junction.name + " has four slots, 0 to 3");
    junction.slots[size_t(index)] = {slot["RoadName"].ToText(), end == "Start"};
  }
  return junction;
}

}  // namespace

// The pointers lead into Network, so use them before its roads change.
std::vector<const RoadNetwork::Road*> M_RouteBase::FindMainRoadList() {
  std::vector<const RoadNetwork::Road*> roads;
  while (auto* road = Network.FindRoad(RoadNetwork::MainName(roads.size()))) roads.push_back(road);
  return roads;
}

// Goes through the pieces in order, takes each marker's height from the piece's centre line where
// a point matches, and keeps a copy by road in SameMainRoadMarks. LastRoadPos ends at the last
// marker found, which CheckRoadIsNeedReverse goes by.
RoadMarks M_RouteBase::FindMainRoad() {
  SameMainRoadMarks.clear();
  RoadMarks all;
  // One object for all pieces, since it carries the distance so far and the last place from one
  // piece to the next.
  M_RouteBase pass;
  const auto roads = FindMainRoadList();
  if (roads.empty()) Log::Error("{} 找不到", RoadNetwork::MainName(0));
  for (size_t n = 0; n < roads.size(); ++n) {
    RoadMarks marks;
    const auto centre = roads[n]->GetCentre();
    SplitPosDatas.assign(centre.begin(), centre.end());
    // The old search place belongs to the previous piece and could skip the start of this list.
    CheckSplitStartIndex = 0;
    for (size_t i = 0; i < roads[n]->markers.size(); ++i) {
      marks.push_back(MarkOf(*roads[n], i));
      marks.back().WorldPosition = MergeSplitAndMark(marks.back().WorldPosition);
      marks.back().ELE = marks.back().WorldPosition.y;
      marks.back().GaiaRoadIndex = int(n);
      LastRoadPos = marks.back().WorldPosition;
    }
    // Done before the marks are copied and moved, so that both results hold distances and grades.
    pass.HandleMainRoadGrade(marks);
    all.insert(all.end(), marks.begin(), marks.end());
    SameMainRoadMarks[roads[n]->name] = std::move(marks);
  }
  return all;
}

// x and z must match exactly. The search starts at the last hit, which can be found again, and
// never looks behind it, so markers have to come in the order of the road. Without a match the
// marker comes back unchanged and the search place stays.
Vec3 M_RouteBase::MergeSplitAndMark(Vec3 marker) {
  for (size_t i = CheckSplitStartIndex; i < SplitPosDatas.size(); ++i) {
    if (SplitPosDatas[i].x != marker.x || SplitPosDatas[i].z != marker.z) continue;
    CheckSplitStartIndex = i;
    return SplitPosDatas[i];
  }
  return marker;
}

std::vector<Vec3> M_RouteBase::FindOtherRoad() {
  SameOtherRoadMarks.clear();
  std::vector<Vec3> places;
  for (auto& road : Network.roads) {
    if (road.name.find("MainRoad_") != road.name.npos) continue;
    auto& marks = SameOtherRoadMarks[road.name];
    for (size_t i = 0; i < road.markers.size(); ++i) {
      marks.push_back(MarkOf(road, i));
      places.push_back(marks.back().WorldPosition);
    }
  }
  return places;
}

// The first marker has no predecessor and keeps its values. TotalDistance is only passed on to the
// kept copy, not worked out here.
void M_RouteBase::HandleGrade(RoadMarks& marks) {
  for (size_t i = 1; i < marks.size(); ++i) {
    auto& mark = marks[i];
    SetWay(mark, marks[i - 1].WorldPosition);
    auto kept = SameMainRoadMarks.find(RoadNetwork::MainName(size_t(mark.GaiaRoadIndex)));
    // A negative point index becomes a huge size_t and is passed over as well.
    if (kept == SameMainRoadMarks.end() || size_t(mark.EasyRoadPointIndex) >= kept->second.size()) continue;
    auto& same = kept->second[size_t(mark.EasyRoadPointIndex)];
    same.Distance = mark.Distance, same.TotalDistance = mark.TotalDistance, same.Grade = mark.Grade;
  }
}

void M_RouteBase::HandleMainRoadGrade(RoadMarks& marks) {
  // A total other than zero means that a piece came before: its last place, PrePos, is then the
  // start for the first marker here. After a piece of 100 metres, a marker 10 metres further on
  // gets the total 110. In the first piece marker 0 is the start and gets no distance.
  const bool goesOn = TotalMainRoadDistance != 0;
  for (size_t i = goesOn ? 0 : 1; i < marks.size(); ++i) {
    TotalMainRoadDistance += SetWay(marks[i], i == 0 ? PrePos : marks[i - 1].WorldPosition);
    marks[i].TotalDistance = TotalMainRoadDistance;
    PrePos = marks[i].WorldPosition;
  }
}

std::vector<Vec3> M_RouteBase::CheckRoadIsNeedReverse(std::string_view road, std::vector<Vec3> points) {
  // Nothing lies before the first piece: where something else was read last says nothing of its direction.
  if (points.empty() || road == RoadNetwork::MainName(0)) return points;
  // The end nearer to where the last piece stopped comes first: from x = 100, points running from
  // 200 to 101 are turned, while equal distances keep the order.
  if (glm::distance(LastRoadPos, points.back()) < glm::distance(LastRoadPos, points.front())) {
    std::reverse(points.begin(), points.end());
    Log::Info("翻轉={}", road);
  }
  return points;
}

// Renames the caller's junctions too, by their place in the span, so that they match the file.
void M_RouteBase::SaveConnectingData(std::span<RoadNetwork::Junction> junctions, std::string_view file) {
  const auto path = CreateDataPath(std::string(file) + ".json");
  std::vector<std::string> texts;
  for (size_t j = 0; j < junctions.size(); ++j) {
    auto& junction = junctions[j];
    junction.name = fmt::format("Connect_{}", j);
    const GeoPoint place = GPSEncoder::USCToGPS_Double(Vec3(junction.position));
    Value connect = Value::Array();
    for (size_t i = 0; i < junction.slots.size(); ++i) {
      auto& slot = junction.slots[i];
      connect.Add(slot.road.empty() ? Value::Object()
                                    : Value::Object({{"Index", std::to_string(i)},
                                                     {"RoadName", slot.road},
                                                     {"CType", slot.isStart ? "Start" : "End"}}));
    }
    texts.push_back(ToJson(Value::Object(
        {{"ID", junction.name},
         {"Pos", fmt::format("{:.13f},{:.12f}_{:.5f}", place.Latitude, place.Longitude, junction.position.y)},
         {"Angle", ToText(junction.angles)},
         {"Scale", ToText(junction.scale)},
         {"tCrossing", junction.isT},
         {"Connect", connect}})));
  }
  std::filesystem::create_directories(path.parent_path());
  WriteFile(path, "[" + Join(texts, ",\r") + "]");
  Log::Info("新路口檔={}", file);
}

void M_RouteBase::BuildConnecting(std::string_view json) {
  const Value file = FromJson(json);
  std::vector<RoadNetwork::Junction> junctions;
  std::set<std::string> names;
  for (auto& entry : file.Items()) {
    junctions.push_back(ReadJunction(entry));
    if (!names.insert(junctions.back().name).second)
      throw std::runtime_error("there are two junctions called " + junctions.back().name);
  }
  // Changes go to a copy, so that an exception on the way leaves Network whole until the move
  // below.
  RoadNetwork changed = Network;
  std::erase_if(changed.junctions, [&](auto& junction) { return names.count(junction.name) > 0; });
  for (auto junction : junctions) {
    // SetConnecting fills the slots later, as it looks for the junctions in Network. A slot whose
    // road is unknown is logged and stays free, and the others are still joined.
    junction.slots = {};
    changed.Add(std::move(junction));
  }
  Network = std::move(changed);
  for (auto& junction : junctions)
    for (size_t i = 0; i < junction.slots.size(); ++i)
      if (auto& slot = junction.slots[i]; !slot.road.empty())
        SetConnecting(slot.isStart, int(i), slot.road, junction.name);
}

bool M_RouteBase::SetConnecting(bool isStart, int slot, std::string_view road, std::string_view junction) {
  auto* found = Network.FindJunction(junction);
  if (!found || !Network.FindRoad(road) || slot < 0 || slot > 3) {
    Log::Warning("{} can't join {} in slot {}: one of them isn't there", road, junction, slot);
    return false;
  }
  found->slots[size_t(slot)] = {std::string(road), isStart};
  return true;
}

// The type comes from the first marker, and the cubes are named like the IDs that MarkOf gives.
void M_RouteBase::BuildOneRoad(Object* parent, std::string name, const RoadMarks& marks) {
  if (marks.size() < 2) return Log::Info("路點少於2={}", name);
  RoadNetwork::Road road{name, marks[0].EasyroadType, {}};
  for (auto& mark : marks) road.markers.emplace_back(mark.WorldPosition);
  Network.Add(std::move(road));
  for (size_t i = 0; i < marks.size(); ++i)
    BuildDebugCube(fmt::format("{}_{}", name, i), marks[i].WorldPosition).SetParent(parent, true);
}

std::string M_RouteBase::Add100ToID(std::string_view id) {
  auto parts = Split(id, "_");
  const bool isMain = parts.back() == "MR";
  // The number to raise is the third part where the name ends in "MR" and the last part otherwise:
  // "a_1_2_b_3_4" becomes "a_1_2_b_3_104".
  const size_t place = isMain ? 2 : parts.size() - 1;
  if (parts.size() < (isMain ? 4 : 6)) throw std::invalid_argument(fmt::format("\"{}\" is no point's name", id));
  for (size_t i : {size_t(2), place})
    if (!ParseInteger(parts[i])) throw std::invalid_argument(fmt::format("\"{}\" has no number there", id));
  parts[place] = std::to_string(*ParseInteger(parts[place]) + 100);
  if (isMain) return fmt::format("{}_{}_{}_MR", parts[0], parts[1], parts[2]);
  return fmt::format("{}_{}_{}_{}_{}_{}", parts[0], parts[1], parts[2], parts[3], parts[4], parts[place]);
}

void M_RouteBase::ReadJsionContent(const std::filesystem::path& file) const {
  Log::Info("259,iPath={}", file.string());
  const auto text = ReadFile(file);
  if (!text) throw std::runtime_error("can't read " + file.string());
  // Parsed before anybody is told, so a broken file reaches neither listener. The one for the
  // content hears of it before the one for the path.
  const Value document = FromJson(*text);
  if (_ReadJsionContentEven) _ReadJsionContentEven(document);
  if (_ReadJsionContentPathEven) _ReadJsionContentPathEven(file);
}

}  // namespace vorlix
