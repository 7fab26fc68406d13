#include "tools/routes/RouteDraft.h"

#include <set>

#include "engine/base/Files.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Names.h"
#include "tools/routes/GeoJsonRoads.h"
#include "tools/routes/RoadMaker.h"

namespace vorlix {
namespace {

constexpr const char* RoadsFile = "main.roads";

/// Lines of an older plan that a draft says nothing of.
std::string OtherLines(std::string_view plan) {
  static const std::set<std::string_view> ours{"title", "country", "origin",  "land",  "loop",
                                               "shape", "bends",   "profile", "roads", "segment"};
  std::string kept;
  bool isKept = true;
  for (auto& line : Split(plan, "\n")) {
    if (!line.empty() && line[0] != ' ') isKept = !ours.count(std::string_view(line).substr(0, line.find(' ')));
    if (isKept && !Trim(line).empty()) kept += line + "\n";
  }
  return kept;
}

/// At least three timed stretches, whether there are streets or not.
std::string Segments(const RouteDraft& draft, double length) {
  std::vector<std::pair<double, std::string>> all;
  for (auto& [kilometre, name] : draft.streets)
    if (kilometre < length - 0.05) all.emplace_back(all.empty() ? 0 : kilometre, name + " | " + name);
  if (all.size() < (draft.isLoop ? 3 : 2)) {
    all = {{0, "Start | 起點"}};
    if (draft.isLoop)
      all.insert(all.end(), {{length / 3, "One third | 三分之一"}, {length * 2 / 3, "Two thirds | 三分之二"}});
    else
      all.emplace_back(length / 2, "Half way | 中途");
  }
  if (!draft.isLoop) all.emplace_back(length, "Finish | 終點");
  std::string text;
  for (auto& [kilometre, name] : all)
    text += fmt::format("segment    {}  {}\n", Shortest(RoundHalfEven(kilometre, 3)), name);
  return text;
}

}  // namespace

std::string RouteDraft::GetId() const {
  std::string id = "route";
  bool isNewWord = true;
  for (char letter : ToLower(title)) {
    const bool isPlain = (letter >= 'a' && letter <= 'z') || (letter >= '0' && letter <= '9');
    if (isPlain) id += (isNewWord ? "_" : "") + std::string(1, letter);
    isNewWord = !isPlain;
  }
  if (id == "route") throw std::runtime_error("\"" + title + "\" needs a Latin letter or a digit");
  return id;
}

void RouteDraft::Save(const fs::path& content) const {
  for (auto& text : {title, country})
    if (text.find_first_of("|\r\n") != text.npos) throw std::runtime_error("\"" + text + "\" can't be in a plan");
  const std::string id = GetId();
  const fs::path file = content / (id + ".route"), roadsFile = content / id / RoadsFile;
  const double length = LengthOfRide(MakeRideable(roads, isLoop), isLoop) / 1000;
  const std::string plan =
      fmt::format(
          "title      {0} | {0}\ncountry    {1}\norigin     {2} {3}\nland       {4}\nloop       {5}\nroads      {6}\n",
          title, country, Shortest(origin.Latitude), Shortest(origin.Longitude), NameOf(land), isLoop ? "yes" : "no",
          RoadsFile) +
      Segments(*this, length) + OtherLines(ReadFile(file).value_or(""));

  const auto before = ReadFile(roadsFile);
  fs::create_directories(roadsFile.parent_path());
  WriteFile(roadsFile, roads.Write());
  try {
    RoutePlan::Parse(id, plan, roadsFile.parent_path());
    WriteFile(file, plan);
  } catch (...) {
    if (before)
      WriteFile(roadsFile, *before);
    else
      Delete(roadsFile);
    throw;
  }
}

RouteDraft RouteDraft::FromGeoJson(std::string_view text, std::string title, std::string country) {
  RouteDraft draft;
  draft.title = std::move(title), draft.country = std::move(country);
  double south = 90, north = -90, west = 180, east = -180;
  for (auto& line : BaseGeoJsonData().CheckGeoJsonMainRoadData(text))
    for (auto& point : line) {
      south = std::min(south, point.Lat), north = std::max(north, point.Lat);
      west = std::min(west, point.Lng), east = std::max(east, point.Lng);
    }
  draft.origin = {RoundHalfEven((south + north) / 2, 4), RoundHalfEven((west + east) / 2, 4)};
  draft.roads = BaseGeoJsonData::ReadNetwork(text, draft.origin);
  const auto markers = draft.roads.GetMainRoad().markers;
  draft.isLoop = markers.size() > 2 && glm::distance(markers.front(), markers.back()) < 50;
  return draft;
}

}  // namespace vorlix
