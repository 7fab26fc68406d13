#include "tools/routes/roads/RoadNetwork.h"

#include <algorithm>

#include "engine/base/Files.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "sport/roads/PathFollower.h"

namespace vorlix {
namespace {

[[noreturn]] void Refuse(std::string what) { throw std::runtime_error(std::move(what)); }

double FlatDistance(DVec3 a, DVec3 b) { return std::hypot(a.x - b.x, a.z - b.z); }

/// Markers at one place are one.
std::vector<DVec3> WithoutRepeats(const std::vector<DVec3>& markers, bool isClosed) {
  std::vector<DVec3> places;
  for (auto& marker : markers)
    if (places.empty() || FlatDistance(places.back(), marker) > 0.01) places.push_back(marker);
  while (isClosed && places.size() > 1 && FlatDistance(places.front(), places.back()) <= 0.01) places.pop_back();
  return places;
}

DVec3 ReadVector(std::string_view text) {
  const auto parts = Split(text, ",");
  DVec3 vector{0};
  for (int i = 0; i < 3; ++i) {
    auto number = parts.size() == 3 ? ParseNumber(parts[size_t(i)]) : std::nullopt;
    if (!number || !(std::abs(*number) < 1e7)) Refuse(fmt::format("\"{}\" should be three numbers", text));
    vector[i] = *number;
  }
  return vector;
}

std::string ToText(DVec3 vector) {
  return fmt::format("{},{},{}", Shortest(vector.x), Shortest(vector.y), Shortest(vector.z));
}

/// The first word; `text` keeps the others.
std::string_view TakeWord(std::string_view& text) {
  const size_t end = std::min(text.find(' '), text.size());
  auto word = text.substr(0, end);
  text = Trim(text.substr(end));
  return word;
}

void CheckName(std::string_view name) {
  if (name.empty() || name != Trim(name) || name.find_first_of("\r\n") != name.npos)
    Refuse(fmt::format("\"{}\" is no name", name));
}

void ReadSlot(RoadNetwork::Junction& junction, std::string_view value) {
  auto number = ParseInteger(TakeWord(value));
  const auto end = TakeWord(value);
  if (!number || *number < 0 || *number > 3 || (end != "start" && end != "end") || value.empty())
    Refuse("a slot is a number from 0 to 3, start or end, and a road");
  auto& slot = junction.slots[size_t(*number)];
  if (!slot.road.empty()) Refuse(fmt::format("slot {} is taken", *number));
  slot = {std::string(value), end == "start"};
}

void ReadLine(RoadNetwork& network, bool& isRoad, std::string_view key, std::string_view value) {
  if (value.empty()) Refuse("there's nothing behind " + std::string(key));
  if (key == "road" || key == "junction") {
    isRoad = key == "road";
    isRoad ? network.Add(RoadNetwork::Road{std::string(value), {}, {}})
           : network.Add(RoadNetwork::Junction{.name = std::string(value)});
    return;
  }
  if (isRoad && !network.roads.empty()) {
    auto& road = network.roads.back();
    if (key == "type") return void(road.type = value);
    if (key == "markers") {
      while (!value.empty()) road.markers.push_back(ReadVector(TakeWord(value)));
      return;
    }
  } else if (!isRoad) {
    auto& junction = network.junctions.back();
    if (key == "at") return void(junction.position = ReadVector(value));
    if (key == "turned") return void(junction.angles = ReadVector(value));
    if (key == "scale") return void(junction.scale = ReadVector(value));
    if (key == "source") return void(junction.source = value);
    if (key == "crossing" && (value == "T" || value == "X")) return void(junction.isT = value == "T");
    if (key == "slot") return ReadSlot(junction, value);
  }
  Refuse(fmt::format("\"{} {}\" has no meaning here", key, value));
}

}  // namespace

std::vector<glm::dvec2> DirectionsOf(const std::vector<DVec3>& line, bool isClosed) {
  const size_t count = line.size();
  std::vector<glm::dvec2> directions;
  for (size_t i = 0; i < count; ++i) {
    const bool isFirst = i == 0 && !isClosed, isLast = i + 1 == count && !isClosed;
    const DVec3 &to = line[isLast ? i : (i + 1) % count], &from = line[isFirst ? i : (i + count - 1) % count];
    directions.push_back(glm::normalize(glm::dvec2(to.x, to.z) - glm::dvec2(from.x, from.z)));
  }
  return directions;
}

std::vector<DVec3> RoadNetwork::Road::GetCentre(bool isClosed) const {
  const auto places = WithoutRepeats(markers, isClosed);
  const size_t count = places.size();
  if (count < 2) return places;
  const size_t pieces = isClosed ? count : count - 1;
  std::vector<DVec3> centre;
  for (size_t i = 0; i < pieces; ++i) {
    const DVec3 &from = places[i], &to = places[(i + 1) % count];
    const DVec3 way = to - from;
    const double length = glm::length(way);
    // The markers around count with their direction only: a short piece between long ones would get a loop.
    const bool isFirst = i == 0 && !isClosed, isLast = i + 1 == pieces && !isClosed;
    const DVec3 before = isFirst ? way : from - places[(i + count - 1) % count];
    const DVec3 behind = isLast ? way : places[(i + 2) % count] - to;
    const Vec3 p0(-before * (length / glm::length(before))), p2(way);
    const Vec3 p3(way + behind * (length / glm::length(behind)));
    centre.push_back(from);
    const auto steps = std::lround(length / PointSpacing);
    for (long k = 1; k < steps; ++k)
      centre.push_back(from + DVec3(WayCurve::GetCatmullRomPosition(float(k) / float(steps), p0, Vec3(0), p2, p3)));
  }
  if (!isClosed) centre.push_back(places.back());
  return centre;
}

std::vector<DVec3> RoadNetwork::Road::GetSide(double right) const {
  auto line = GetCentre();
  if (line.size() < 2) return line;
  const auto along = DirectionsOf(line, false);
  for (size_t i = 0; i < line.size(); ++i) line[i] = Beside(line[i], along[i], right);
  return line;
}

const RoadNetwork::Road* RoadNetwork::FindRoad(std::string_view name) const {
  auto found = std::find_if(roads.begin(), roads.end(), [&](auto& road) { return road.name == name; });
  return found == roads.end() ? nullptr : &*found;
}

RoadNetwork::Junction* RoadNetwork::FindJunction(std::string_view name) {
  auto found = std::find_if(junctions.begin(), junctions.end(), [&](auto& junction) { return junction.name == name; });
  return found == junctions.end() ? nullptr : &*found;
}

void RoadNetwork::Add(Road road) {
  CheckName(road.name);
  if (FindRoad(road.name)) Refuse("there are two roads called " + road.name);
  roads.push_back(std::move(road));
}

void RoadNetwork::Add(Junction junction) {
  CheckName(junction.name);
  if (FindJunction(junction.name)) Refuse("there are two junctions called " + junction.name);
  junctions.push_back(std::move(junction));
}

RoadNetwork::Road RoadNetwork::GetMainRoad() const {
  Road all;
  for (size_t i = 0; auto* piece = FindRoad(MainName(i)); ++i) {
    auto markers = piece->markers;
    if (i == 0) {
      all = *piece;
      continue;
    }
    if (markers.empty()) continue;
    if (!all.markers.empty() &&
        glm::distance(all.markers.back(), markers.back()) < glm::distance(all.markers.back(), markers.front()))
      std::reverse(markers.begin(), markers.end());
    all.markers.insert(all.markers.end(), markers.begin(), markers.end());
  }
  return all;
}

std::string RoadNetwork::Write() const {
  constexpr size_t InALine = 5;
  std::string text;
  for (auto& road : roads) {
    text += "road " + road.name + "\n";
    if (!road.type.empty()) text += "type " + road.type + "\n";
    for (size_t i = 0; i < road.markers.size(); ++i)
      text += (i == 0 ? "markers " : i % InALine ? " " : "\n  ") + ToText(road.markers[i]);
    if (!road.markers.empty()) text += "\n";
  }
  for (auto& junction : junctions) {
    text +=
        fmt::format("junction {}\nat {}\nturned {}\nscale {}\ncrossing {}\n", junction.name, ToText(junction.position),
                    ToText(junction.angles), ToText(junction.scale), junction.isT ? "T" : "X");
    if (!junction.source.empty()) text += "source " + junction.source + "\n";
    for (size_t i = 0; i < junction.slots.size(); ++i)
      if (auto& slot = junction.slots[i]; !slot.road.empty())
        text += fmt::format("slot {} {} {}\n", i, slot.isStart ? "start" : "end", slot.road);
  }
  return text;
}

RoadNetwork RoadNetwork::Parse(std::string_view text) {
  RoadNetwork network;
  bool isRoad = true;
  std::string key;
  int number = 0;
  for (auto& line : Split(text, "\n")) {
    ++number;
    std::string_view content = Trim(line);
    if (content.empty() || content[0] == '#') continue;
    if (line[0] != ' ') key = TakeWord(content);  // otherwise it goes on with the line before
    try {
      ReadLine(network, isRoad, key, content);
    } catch (const std::exception& error) {
      Refuse(fmt::format("line {}: {}", number, error.what()));
    }
  }
  for (auto& road : network.roads)
    if (road.markers.size() < 2) Refuse(road.name + " needs two markers at least");
  for (auto& junction : network.junctions)
    for (auto& slot : junction.slots)
      if (!slot.road.empty() && !network.FindRoad(slot.road))
        Refuse(fmt::format("{} joins {}, which isn't there", junction.name, slot.road));
  return network;
}

RoadNetwork RoadNetwork::Read(const std::filesystem::path& file) {
  auto text = ReadFile(file);
  if (!text) Refuse("can't read " + file.string());
  try {
    return Parse(*text);
  } catch (const std::exception& error) {
    Refuse(fmt::format("{}: {}", file.filename().string(), error.what()));
  }
}

}  // namespace vorlix
