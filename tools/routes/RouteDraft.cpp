#include "tools/routes/RouteDraft.h"

#include <unicode/translit.h>

#include <sstream>

#include "engine/base/Files.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Names.h"
#include "engine/reflect/Value.h"
#include "sport/roads/Noise.h"
#include "tools/routes/plan/RoadMaker.h"
#include "tools/routes/roads/GeoJsonRoads.h"

namespace vorlix {
namespace {

constexpr const char* RoadsFile = "main.roads";
constexpr const char *Start = "Start | 起點", *Finish = "Finish | 終點", *HalfWay = "1/2 | 1/2";
constexpr const char *OneThird = "1/3 | 1/3", *TwoThirds = "2/3 | 2/3", *Next = "Next stretch | 下一段";

std::string InBothLanguages(const std::string& text) {
  return text.find('|') == text.npos ? text + " | " + text : text;
}
std::string InOne(const Texts& texts) { return texts[0] == texts[1] ? texts[0] : texts[0] + " | " + texts[1]; }

/// Things beside a road that has become shorter: what stood at its end stands at the new one, the rest is gone.
std::string UpTo(double length, const std::string& line) {
  constexpr double Near = 0.1;
  std::string kept, word;
  bool isEndTaken = false, isChanged = false;
  for (std::istringstream words(line); words >> word;) {
    const size_t colon = std::min(word.find(':'), word.size());
    const auto kilometre = ParseNumber(std::string_view(word).substr(0, colon));
    if (kilometre && *kilometre > length) {
      isChanged = true;
      if (*kilometre > length + Near || std::exchange(isEndTaken, true)) continue;
      word = Shortest(length) + word.substr(colon);
    }
    kept += (kept.empty() && line[0] != ' ' ? "" : " ") + word;
  }
  return isChanged ? kept : line;
}

/// Lines of an older plan that a draft says nothing of, as far as they suit its road.
std::string OtherLines(std::string_view plan, const RouteDraft& draft, double length) {
  static const std::set<std::string_view> places{"village", "landmark", "thing",     "event",
                                                 "crowd",   "walk",     "villagers", "riders"};
  std::set<std::string_view> ours{"title", "country", "origin", "land",    "loop",   "shape",
                                  "bends", "profile", "roads",  "segment", "heights"};
  if (!draft.surfaces.empty()) ours.insert("surface");
  if (!draft.isLoop) ours.insert({"riders", "workouts"});  // they go round and round
  std::string kept, key;
  for (auto line : Split(plan, "\n")) {
    if (!line.empty() && line[0] != ' ') key = line.substr(0, line.find(' '));
    if (places.count(key)) line = UpTo(length, line);
    if (!ours.count(key) && !Trim(line).empty() && line != key) kept += line + "\n";
  }
  return kept;
}

/// At least three timed stretches, however many streets have a name.
RouteDraft::Marks Segments(const RouteDraft& draft, double length) {
  RouteDraft::Marks all;
  constexpr double Shortest = 0.2;  // nobody wants to hear of less
  for (auto& [kilometre, name] : draft.streets)
    if (kilometre < length - Shortest / 2)
      all.emplace_back(all.empty() && kilometre < Shortest ? 0 : kilometre, InBothLanguages(name));
  // A name where the road ends is that of its finish.
  const bool isNamed = !draft.streets.empty() && draft.streets.back().first >= length - Shortest / 2;
  const std::string finish = isNamed ? InBothLanguages(draft.streets.back().second) : Finish;
  if (all.empty() && draft.isLoop) return {{0, Start}, {length / 3, OneThird}, {length * 2 / 3, TwoThirds}};
  if (all.empty()) return {{0, Start}, {length / 2, HalfWay}, {length, finish}};
  if (all[0].first > 0) all.emplace(all.begin(), 0, Start);
  all.emplace_back(length, finish);
  while (all.size() < (draft.isLoop ? 4 : 3)) {
    size_t longest = 1;
    for (size_t i = 2; i < all.size(); ++i)
      if (all[i].first - all[i - 1].first > all[longest].first - all[longest - 1].first) longest = i;
    all.emplace(all.begin() + ptrdiff_t(longest), (all[longest - 1].first + all[longest].first) / 2, Next);
  }
  if (draft.isLoop) all.pop_back();
  return all;
}

bool IsNamedByItself(const Texts& texts) {
  const std::string name = texts[0] + " | " + texts[1];
  return name == Start || name == Finish || name == HalfWay || name == OneThird || name == TwoThirds || name == Next;
}

double DistanceTo(DVec3 place, DVec3 from, DVec3 to) {
  const DVec3 way = to - from;
  const double share = std::clamp(Ratio(glm::dot(place - from, way), glm::dot(way, way)), 0.0, 1.0);
  return glm::distance(place, from + way * share);
}

/// Only as many points as straight pieces between them need to stay within so many metres of a line.
void AddFewer(const std::vector<DVec3>& line, size_t first, size_t last, double near, std::vector<size_t>& kept) {
  constexpr double FarthestApart = 250;
  size_t farthest = first;
  double distance = glm::distance(line[first], line[last]) > FarthestApart ? 0 : near;
  for (size_t i = first + 1; i < last; ++i)
    if (const double away = DistanceTo(line[i], line[first], line[last]); away > distance)
      distance = away, farthest = i;
  if (farthest == first) return kept.push_back(last);
  AddFewer(line, first, farthest, near, kept);
  AddFewer(line, farthest, last, near, kept);
}

/// The road swings out between a long piece and a sharp bend: there it needs more of them.
bool AddWhereItSwings(const std::vector<DVec3>& line, double near, std::vector<size_t>& kept) {
  RoadNetwork::Road road;
  for (size_t i : kept) road.markers.push_back(line[i]);
  const auto centre = road.GetCentre();
  std::vector<size_t> more;
  auto at = centre.begin();
  for (size_t k = 0; k + 1 < kept.size(); ++k) {
    const auto next = std::find(at + 1, centre.end(), line[kept[k + 1]]);
    if (next == centre.end()) break;
    double farthest = near;
    size_t found = 0;
    for (size_t i = kept[k] + 1; i < kept[k + 1]; ++i) {
      double away = 1e9;
      for (auto from = at; from != next; ++from) away = std::min(away, DistanceTo(line[i], *from, *(from + 1)));
      if (away > farthest) farthest = away, found = i;
    }
    if (found > 0) more.push_back(found);
    at = next;
  }
  kept.insert(kept.end(), more.begin(), more.end());
  std::sort(kept.begin(), kept.end());
  return !more.empty();
}

/// As many markers as the road through them needs to stay within so many metres of a line.
std::vector<DVec3> Fewer(std::vector<DVec3> line, double near) {
  const auto isSame = [](DVec3 a, DVec3 b) { return std::hypot(a.x - b.x, a.z - b.z) < 0.02; };  // somebody waited
  line.erase(std::unique(line.begin(), line.end(), isSame), line.end());
  if (line.size() < 3) return line;
  std::vector<size_t> kept{0};
  AddFewer(line, 0, line.size() - 1, near, kept);
  while (AddWhereItSwings(line, near, kept)) {
  }
  std::vector<DVec3> markers;
  for (size_t i : kept) markers.push_back(line[i]);
  return markers;
}

/// Who waits at a light stands still, but his recorder wanders about: it turns round more often within a few metres
/// than any road does. One place stays of that.
std::vector<DVec3> WithoutWaits(const std::vector<DVec3>& line) {
  constexpr double Near = 10, Turned = glm::radians(540.0);
  std::vector<DVec3> made;
  for (size_t first = 0, end; first < line.size(); first = end) {
    DVec3 sum = line[first], last(0);
    double turned = 0;
    for (end = first + 1; end < line.size(); ++end) {
      const DVec3 middle = sum / double(end - first), way = (line[end] - line[end - 1]) * DVec3(1, 0, 1);
      if (std::hypot(line[end].x - middle.x, line[end].z - middle.z) > Near) break;
      sum += line[end];
      if (glm::length(way) < 0.02) continue;
      turned += std::abs(std::atan2(last.x * way.z - last.z * way.x, glm::dot(last, way)));
      last = way;
    }
    const bool hasWaited = turned > Turned;
    made.push_back(hasWaited ? sum / double(end - first) : line[first]);
    if (!hasWaited) end = first + 1;
  }
  return made;
}

/// The road that a plan leads along, from its start on, as somebody would have drawn it.
RoadNetwork Redraw(const RoutePlan& plan) {
  auto line = DrawRoad(plan).GetMainRoad().markers;
  const auto runIn = ptrdiff_t(RunIn / PointSpacing);
  if (plan.isLoop)
    std::rotate(line.begin(), line.begin() + runIn, line.end());
  else
    line = {line.begin() + runIn, line.end() - ptrdiff_t(RunOut / PointSpacing)};
  RoadNetwork network;
  constexpr double Near = 0.6;  // else hairpins are cut
  network.Add({RoadNetwork::MainName(0), {}, Fewer(line, Near)});
  return network;
}

}  // namespace

/// 磨坊 becomes "mo fang".
static std::string ToLatin(const std::string& text) {
  static UErrorCode status = U_ZERO_ERROR;
  static const std::unique_ptr<icu::Transliterator> latin(
      icu::Transliterator::createInstance("Any-Latin; Latin-ASCII", UTRANS_FORWARD, status));
  auto letters = icu::UnicodeString::fromUTF8(text);
  if (latin) latin->transliterate(letters);
  std::string made;
  return letters.toUTF8String(made);
}

std::string RouteDraft::GetId() const {
  if (!id.empty()) return id;
  std::string made = "route";
  bool isNewWord = true;
  for (char letter : ToLower(ToLatin(title.substr(0, title.find('|'))))) {
    const bool isPlain = (letter >= 'a' && letter <= 'z') || (letter >= '0' && letter <= '9');
    if (isPlain) made += (isNewWord ? "_" : "") + std::string(1, letter);
    isNewWord = !isPlain;
  }
  if (made == "route") throw std::runtime_error("\"" + title + "\" needs a letter or a digit");
  return made;
}

std::string RouteDraft::Write(const fs::path& content) const {
  std::string all = title + country + heights;
  for (auto* marks : {&streets, &surfaces})
    for (auto& [kilometre, name] : *marks) all += name;
  if (all.find_first_of("\r\n") != all.npos) throw std::runtime_error("a name has more than one line");
  const double length = LengthOfRide(MakeRideable(roads, isLoop), isLoop) / 1000;
  std::string plan = fmt::format("title      {}\ncountry    {}\norigin     {} {}\nland       {}\nloop       {}\n",
                                 InBothLanguages(title), country, Shortest(origin.Latitude), Shortest(origin.Longitude),
                                 NameOf(land), isLoop ? "yes" : "no");
  plan += fmt::format("roads      {}\n", RoadsFile);
  if (!heights.empty()) plan += "heights    " + heights + "\n";
  const auto at = [](double kilometre) { return Shortest(RoundHalfEven(kilometre, 3)); };
  if (!surfaces.empty()) {
    plan += "surface   ";
    for (auto& [kilometre, name] : surfaces)
      if (kilometre < length) plan += fmt::format(" {}:{}", at(kilometre), name);
    plan += "\n";
  }
  for (auto& [kilometre, name] : Segments(*this, length))
    plan += fmt::format("segment    {}  {}\n", at(kilometre), name);
  const std::string older = parent.empty() ? GetId() : parent;
  return plan + OtherLines(ReadFile(content / (older + ".route")).value_or(""), *this, length);
}

RoutePlan RouteDraft::MakePlan(const fs::path& content) const {
  auto plan = RoutePlan::Parse(GetId(), Write(content), content / GetId(), std::make_shared<RoadNetwork>(roads));
  plan.byHand = things;
  return plan;
}

void RouteDraft::Save(const fs::path& content) const {
  const std::string name = GetId(), plan = Write(content);
  const fs::path folder = content / name;
  RoutePlan::Parse(name, plan, folder, std::make_shared<RoadNetwork>(roads));
  fs::create_directories(folder);
  WriteFile(folder / RoadsFile, roads.Write());
  if (things.IsEmpty())
    Delete(folder / ThingsByHand::FileName);
  else
    WriteFile(folder / ThingsByHand::FileName, things.Write());
  WriteFile(content / (name + ".route"), plan);
}

static Value ToValue(const RouteDraft::Marks& marks) {
  Value list = Value::Array();
  for (auto& [kilometre, name] : marks) list.Add(Value::Object({{"at", kilometre}, {"name", name}}));
  return list;
}
static RouteDraft::Marks ToMarks(const Value& list) {
  RouteDraft::Marks marks;
  for (auto& mark : list.Items()) marks.emplace_back(mark["at"].ToNumber(), mark["name"].ToText());
  return marks;
}

std::string RouteDraft::ToText() const {
  return ToJson(Value::Object({{"id", id},
                               {"title", title},
                               {"country", country},
                               {"land", NameOf(land)},
                               {"loop", isLoop},
                               {"latitude", origin.Latitude},
                               {"longitude", origin.Longitude},
                               {"heights", heights},
                               {"streets", ToValue(streets)},
                               {"surfaces", ToValue(surfaces)},
                               {"things", things.Write()},
                               {"roads", roads.Write()}}));
}

RouteDraft RouteDraft::FromText(std::string_view text) {
  const Value record = FromJson(text);
  return {.id = record["id"].ToText(),
          .title = record["title"].ToText(),
          .country = record["country"].ToText(),
          .land = EnumOf<RoutePlan::Land>(record["land"].ToText()),
          .isLoop = record["loop"].ToBool(),
          .origin = {record["latitude"].ToNumber(), record["longitude"].ToNumber()},
          .roads = RoadNetwork::Parse(record["roads"].ToText()),
          .streets = ToMarks(record["streets"]),
          .surfaces = ToMarks(record["surfaces"]),
          .heights = record["heights"].ToText(),
          .things = ThingsByHand::Parse(record["things"].ToText())};
}

RouteDraft RouteDraft::Open(const fs::path& content, const std::string& id) {
  const RoutePlan plan = RoutePlan::Read(content / (id + ".route"));
  RouteDraft draft{.id = id,
                   .title = InOne(plan.title),
                   .country = plan.country,
                   .land = plan.land,
                   .isLoop = plan.isLoop,
                   .origin = {plan.latitude, plan.longitude},
                   .roads = plan.drawn ? *plan.drawn : Redraw(plan)};
  for (auto& segment : plan.segments)
    if (!IsNamedByItself(segment.name)) draft.streets.emplace_back(segment.kilometre, InOne(segment.name));
  for (auto& surface : plan.surfaces) draft.surfaces.emplace_back(surface.kilometre, surface.name);
  draft.heights = plan.heightsLine;
  draft.things = plan.byHand;
  return draft;
}

double RouteDraft::UsualHeight(RoutePlan::Land land, double east, double north) {
  using Land = RoutePlan::Land;
  const bool isByWater = land == Land::coast || land == Land::city;
  const float hills = isByWater ? 3 : land == Land::mountains ? 260 : land == Land::island ? 30 : 70;
  const float lowest = isByWater ? 3 : land == Land::mountains ? 600 : land == Land::island ? 12 : 120;
  const float noise = Noise(float(east) / 2600 + 3, float(north) / 2600 + 7, 2);
  return std::round(10 * (lowest + hills * (0.5f + noise))) / 10;
}

RouteDraft RouteDraft::FromGeoJson(std::string_view text, std::string title, std::string country,
                                   RoutePlan::Land land) {
  RouteDraft draft;
  draft.title = std::move(title), draft.country = std::move(country), draft.land = land;
  double south = 90, north = -90, west = 180, east = -180;
  for (auto& line : BaseGeoJsonData().CheckGeoJsonMainRoadData(text))
    for (auto& point : line) {
      south = std::min(south, point.Lat), north = std::max(north, point.Lat);
      west = std::min(west, point.Lng), east = std::max(east, point.Lng);
    }
  draft.origin = {RoundHalfEven((south + north) / 2, 4), RoundHalfEven((west + east) / 2, 4)};
  draft.roads = BaseGeoJsonData::ReadNetwork(text, draft.origin);
  constexpr double Accuracy = 3;  // of recorders, in metres
  for (auto& road : draft.roads.roads) {
    road.markers = Fewer(WithoutWaits(road.markers), Accuracy);
    if (std::ranges::all_of(road.markers, [](auto& marker) { return marker.y == 0; }))
      for (auto& marker : road.markers) marker.y = UsualHeight(land, marker.x, marker.z);
  }
  const auto markers = draft.roads.GetMainRoad().markers;
  draft.isLoop = markers.size() > 2 && glm::distance(markers.front(), markers.back()) < 50;
  return draft;
}

}  // namespace vorlix
