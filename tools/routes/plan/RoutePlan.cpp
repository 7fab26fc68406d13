#include "tools/routes/plan/RoutePlan.h"

#include "engine/base/Files.h"
#include "engine/base/values/Lines.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Names.h"
#include "tools/routes/plan/RoadMaker.h"
#include "tools/routes/roads/GeoJsonRoads.h"
#include "tools/routes/roads/HeightMaps.h"

namespace vorlix {
namespace {

[[noreturn]] void Refuse(std::string what) { throw std::runtime_error(std::move(what)); }

std::vector<std::string> Words(std::string_view text) {
  auto words = Split(text, " ");
  std::erase(words, "");
  return words;
}

double Number(std::string_view text) {
  auto number = ParseNumber(text);
  if (!number) Refuse("\"" + std::string(text) + "\" is no number");
  return *number;
}

/// "4.3:wood"
std::pair<double, std::string> Pair(std::string_view text, char separator) {
  size_t place = text.find(separator);
  if (place == text.npos) Refuse(fmt::format("\"{}\" should have a \"{}\"", text, separator));
  return {Number(text.substr(0, place)), std::string(text.substr(place + 1))};
}

Texts InBothLanguages(std::string_view text) {
  auto parts = Split(text, "|");
  if (parts.size() != 2) Refuse("this needs English | Chinese");
  return {std::string(Trim(parts[0])), std::string(Trim(parts[1]))};
}

RoutePlan::Corner ReadCorner(std::string_view text) {
  size_t slash = text.find('/');
  auto [east, north] = Pair(text.substr(0, slash), ',');
  RoutePlan::Corner corner{east, Number(north), {}};
  if (slash != text.npos) corner.radius = Number(text.substr(slash + 1));
  return corner;
}

RoadNetwork ReadRoads(const RoutePlan& plan, const fs::path& file) {
  if (file.extension() != ".geojson") return RoadNetwork::Read(file);
  const auto text = ReadFile(file);
  if (!text) Refuse("can't read " + file.string());
  if (plan.latitude == 0 && plan.longitude == 0) Refuse("the origin stands before roads that lie somewhere on earth");
  return BaseGeoJsonData::ReadNetwork(*text, {plan.latitude, plan.longitude});
}

void ReadLine(RoutePlan& plan, const fs::path& folder, std::string_view key, std::string_view value) {
  auto words = Words(value);
  if (words.empty()) Refuse("there's nothing behind " + std::string(key));
  if (key == "title")
    plan.title = InBothLanguages(value);
  else if (key == "subtitle")
    plan.subtitle = InBothLanguages(value);
  else if (key == "about")
    plan.about = InBothLanguages(value);
  else if (key == "country")
    plan.country = words[0];
  else if (key == "origin" && words.size() == 2)
    plan.latitude = Number(words[0]), plan.longitude = Number(words[1]);
  else if (key == "land") {
    plan.land = EnumOf<RoutePlan::Land>(words[0]);
    if (NameOf(plan.land) != words[0]) Refuse("there's no land called " + words[0]);
  } else if (key == "loop")
    plan.isLoop = words[0] == "yes";
  else if (key == "workouts")
    plan.isForWorkouts = words[0] == "yes";
  else if (key == "shape")
    for (auto& word : words) plan.shape.push_back(ReadCorner(word));
  else if (key == "roads") {
    if (!IsPlainName(value)) Refuse(std::string(value) + " is no file's name");
    if (!plan.drawn) plan.drawn = std::make_shared<RoadNetwork>(ReadRoads(plan, folder / value));
    plan.roads = plan.drawn;
  } else if (key == "heights") {
    plan.heightsLine = value;
    plan.heights = RoutePlan::ReadHeights(folder, value);
  } else if (key == "bends")
    plan.bends = Number(words[0]);
  else if (key == "profile")
    for (auto& word : words) {
      auto [kilometre, height] = Pair(word, ':');
      plan.profile.emplace_back(kilometre, Number(height));
    }
  else if (key == "surface" || key == "landmark" || key == "event")
    for (auto& word : words) {
      auto [kilometre, name] = Pair(word, ':');
      if (key == "event" && name.find('.') == name.npos)
        Refuse(name + " should be an object, a point and an operation");
      (key == "surface" ? plan.surfaces : key == "event" ? plan.events : plan.landmarks).push_back({kilometre, name});
    }
  else if (key == "thing")
    for (auto& word : words) {
      auto [kilometre, thing] = Pair(word, ':');
      const size_t slash = thing.find('/');
      if (slash == thing.npos) Refuse(thing + " should have a \"/\" and how far from the road it stands");
      plan.things.push_back({{kilometre, thing.substr(0, slash)}, Number(thing.substr(slash + 1))});
    }
  else if (key == "village")
    for (auto& word : words) plan.villages.push_back(Number(word));
  else if (key == "crowd" || key == "walk" || key == "villagers")
    for (auto& word : words) {
      auto [kilometre, many] = Pair(word, ':');
      (key == "crowd" ? plan.crowds : key == "walk" ? plan.walks : plan.villagers).push_back({kilometre, Number(many)});
    }
  else if (key == "riders")
    for (auto& word : words) {
      auto [kilometre, group] = Pair(word, ':');
      auto [riders, speed] = Pair(group, '/');
      plan.groups.push_back({kilometre, riders, Number(speed)});
    }
  else if (key == "segment")
    plan.segments.push_back({Number(words[0]), InBothLanguages(value.substr(value.find(' ')))});
  else
    Refuse("unknown: " + std::string(key));
}

template <class List, class Get>
void CheckOrder(const List& list, double end, const char* what, Get kilometre) {
  double last = -1;
  for (auto& item : list) {
    if (kilometre(item) <= last || kilometre(item) > end)
      Refuse(fmt::format("{}: kilometre {} is out of order or beyond the end", what, kilometre(item)));
    last = kilometre(item);
  }
}

/// Makes drawn roads ready to ride, and measures them.
void TakeRoads(RoutePlan& plan) {
  if (!plan.shape.empty() || !plan.profile.empty()) Refuse("roads take the place of shape and profile");
  plan.roads = std::make_shared<RoadNetwork>(MakeRideable(*plan.roads, plan.isLoop));
  auto& points = plan.roads->roads[0].markers;
  const double length = LengthOfRide(*plan.roads, plan.isLoop);
  auto heightAt = [&](double metres) { return points[size_t(std::lround(metres / PointSpacing)) % points.size()].y; };
  plan.profile = {{0, heightAt(RunIn)}, {length / 1000, heightAt(RunIn + length)}};
  // Nobody writes down a drawn road's length to the metre.
  if (!plan.isLoop && !plan.segments.empty() && std::abs(plan.segments.back().kilometre - length / 1000) < 0.02)
    plan.segments.back().kilometre = length / 1000;
}

void Check(const RoutePlan& plan) {
  if (!plan.roads && plan.shape.size() < (plan.isLoop ? 3 : 2)) Refuse("shape needs more corners");
  if (plan.profile.size() < 2 || plan.profile[0].first != 0) Refuse("profile needs a height at 0 and at the end");
  CheckOrder(plan.profile, 300, "profile", [](auto& item) { return item.first; });
  double end = plan.profile.back().first;
  if (end < 0.5) Refuse("a route is at least 0.5 km long");
  CheckOrder(plan.surfaces, end, "surface", [](auto& item) { return item.kilometre; });
  CheckOrder(plan.segments, end, "segment", [](auto& item) { return item.kilometre; });
  CheckOrder(plan.crowds, end, "crowd", [](auto& item) { return item.kilometre; });
  CheckOrder(plan.walks, end, "walk", [](auto& item) { return item.kilometre; });
  CheckOrder(plan.villagers, end, "villagers", [](auto& item) { return item.kilometre; });
  CheckOrder(plan.groups, end, "riders", [](auto& item) { return item.kilometre; });
  const auto checkPlace = [&](const RoutePlan::Mark& mark) {
    if (mark.kilometre > end) Refuse(fmt::format("{}: kilometre {} is beyond the end", mark.name, mark.kilometre));
  };
  std::ranges::for_each(plan.landmarks, checkPlace);
  std::ranges::for_each(plan.things, checkPlace);
  std::ranges::for_each(plan.events, checkPlace);
  if (plan.isForWorkouts && !plan.isLoop) Refuse("workouts: none may run out of road");
  if (!plan.groups.empty() && !plan.isLoop) Refuse("riders: a road with an end has no groups that go round it");
  if (plan.isLoop && plan.profile.front().second != plan.profile.back().second)
    Refuse("profile: a loop ends as high as it starts");
  if (plan.segments.size() < 3 || plan.segments[0].kilometre != 0)
    Refuse("a route needs at least three segments, the first at 0");
  if ((plan.segments.back().kilometre == end) == plan.isLoop)
    Refuse(plan.isLoop ? "segment: a loop's end is its start"
                       : "segment: the last one stands at the end, at kilometre " + Shortest(end));
  if (plan.title[0].empty() || plan.country.size() != 2) Refuse("title and country are missing");
}

}  // namespace

std::shared_ptr<const HeightGrid> RoutePlan::ReadHeights(const fs::path& folder, std::string_view value) {
  const auto words = Words(value);
  if (words.size() != 4 || !IsPlainName(words[0])) Refuse("heights are a file, its width, and lowest and highest");
  const HeightRange range{float(Number(words[2])), float(Number(words[3]))};
  if (!(Number(words[1]) >= 100)) Refuse("that's no width for land");
  return std::make_shared<HeightGrid>(
      M_TerainHeightMapIO::ImportLand(folder / words[0], float(Number(words[1])), range));
}

RoutePlan RoutePlan::Parse(std::string id, std::string_view text, const fs::path& folder,
                           std::shared_ptr<const RoadNetwork> drawn) {
  // Texts are found by the id with "route" replaced, and file names are lower case.
  if (!IsPlainName(id) || id != ToLower(id) || id.find("route") == id.npos)
    Refuse(id + ": a route's name is lower case and holds \"route\"");
  RoutePlan plan;
  plan.id = id;
  plan.drawn = std::move(drawn);
  ForEachLine(text, id + ".route", [&](const ContentLine& line) { ReadLine(plan, folder, line.name, line.rest); });
  try {
    if (plan.roads) TakeRoads(plan);
    Check(plan);
    plan.byHand = ThingsByHand::Read(folder);
  } catch (const std::exception& error) {
    Refuse(fmt::format("{}.route: {}", id, error.what()));
  }
  return plan;
}

RoutePlan RoutePlan::Read(const std::filesystem::path& file) {
  auto text = ReadFile(file);
  if (!text) Refuse("can't read " + file.string());
  return Parse(file.stem().string(), *text, file.parent_path() / file.stem());
}

}  // namespace vorlix
