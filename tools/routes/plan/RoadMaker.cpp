#include "tools/routes/plan/RoadMaker.h"

#include "engine/base/Files.h"
#include "engine/base/values/Numbers.h"
#include "engine/reflect/Json.h"
#include "engine/reflect/Names.h"
#include "sport/roads/Noise.h"
#include "tools/routes/plan/Crossings.h"
#include "tools/routes/plan/Lands.h"

namespace vorlix {
namespace {

using Point = glm::dvec2;  // east, north
using Line = std::vector<Point>;
using HighPoint = glm::dvec3;  // and the height, which doesn't count for distances

double Apart(Point a, Point b) { return glm::distance(a, b); }
double Apart(HighPoint a, HighPoint b) { return glm::distance(Point(a), Point(b)); }

template <class T>
double LengthOf(const std::vector<T>& line, bool isLoop) {
  double length = isLoop ? Apart(line.back(), line.front()) : 0;
  for (size_t i = 1; i < line.size(); ++i) length += Apart(line[i - 1], line[i]);
  return length;
}

/// Averages neighbours by a bell curve; a line that isn't closed keeps its ends.
template <class T>
std::vector<T> Smooth(const std::vector<T>& values, double sigma, bool isLoop) {
  const int reach = int(std::ceil(3 * sigma)), count = int(values.size());
  std::vector<double> weights;
  for (int k = 0; k <= reach; ++k) weights.push_back(std::exp(-0.5 * k * k / (sigma * sigma)));
  auto at = [&](int i) {
    if (isLoop) return values[size_t((i % count + count) % count)];
    if (i < 0) return 2.0 * values.front() - values[size_t(std::min(-i, count - 1))];
    if (i >= count) return 2.0 * values.back() - values[size_t(std::max(2 * count - 2 - i, 0))];
    return values[size_t(i)];
  };
  std::vector<T> smooth(values.size());
  for (int i = 0; i < count; ++i) {
    T sum = at(i) * weights[0];
    double total = weights[0];
    for (int k = 1; k <= reach; ++k) {
      sum += (at(i - k) + at(i + k)) * weights[size_t(k)];
      total += 2 * weights[size_t(k)];
    }
    smooth[size_t(i)] = sum / total;
  }
  return smooth;
}

/// Points at equal distances along a line. A loop's last one lies a spacing before its first.
template <class T>
std::vector<T> Resample(const std::vector<T>& line, double spacing, bool isLoop) {
  std::vector<T> closed = line;
  if (isLoop) closed.push_back(line.front());
  const double length = LengthOf(closed, false);
  const auto pieces = size_t(std::max(std::lround(length / spacing), 2L));
  std::vector<T> points{closed.front()};
  double passed = 0;
  for (size_t i = 1; i < closed.size(); ++i) {
    double piece = Apart(closed[i - 1], closed[i]);
    while (points.size() <= pieces && double(points.size()) * length / double(pieces) <= passed + piece + 1e-9)
      points.push_back(glm::mix(closed[i - 1], closed[i],
                                (double(points.size()) * length / double(pieces) - passed) / std::max(piece, 1e-9)));
    passed += piece;
  }
  if (isLoop) points.resize(pieces);
  return points;
}

/// The plan's corners as a road builder would join them: straights and arcs.
Line RoundCorners(const RoutePlan& plan, double scale) {
  const size_t count = plan.shape.size();
  auto corner = [&](size_t i) { return Point(plan.shape[i % count].east, plan.shape[i % count].north) * scale; };
  Line line;
  for (size_t i = 0; i < count; ++i) {
    Point here = corner(i);
    if (!plan.isLoop && (i == 0 || i + 1 == count)) {
      line.push_back(here);
      continue;
    }
    Point in = here - corner(i + count - 1), out = corner(i + 1) - here;
    double room = 0.49 * std::min(glm::length(in), glm::length(out));
    in = glm::normalize(in), out = glm::normalize(out);
    double turn = std::acos(std::clamp(glm::dot(in, out), -1.0, 1.0)), half = std::tan(turn / 2);
    if (turn < 0.01) {
      line.push_back(here);
      continue;
    }
    double radius = std::min(plan.shape[i].radius.value_or(plan.bends), room / half);
    bool isLeft = in.x * out.y - in.y * out.x > 0;
    Point side = isLeft ? Point(-in.y, in.x) : Point(in.y, -in.x);
    Point start = here - in * radius * half, middle = start + side * radius;
    int steps = 2 + int(turn * radius / 2);
    for (int k = 0; k <= steps; ++k) {
      double angle = turn * k / steps;
      line.push_back(middle - side * radius * std::cos(angle) + in * radius * std::sin(angle));
    }
  }
  return line;
}

/// No road is quite straight: long gentle waves to both sides, none at the ends.
void Sway(Line& line, const LandLook& look) {
  const Line straight = line;
  const size_t count = line.size();
  for (size_t i = 1; i + 1 < count; ++i) {
    Point along = glm::normalize(straight[i + 1] - straight[i - 1]);
    double ends = std::min(1.0, std::min(double(i), double(count - i)) / 150);
    line[i] += Point(-along.y, along.x) * (ends * look.bends * double(Noise(float(i) / float(look.apart), 0)));
  }
}

/// The road from above, as long as the profile says: the unit of the shape is chosen for it.
Line MakeLine(const RoutePlan& plan) {
  const double length = plan.Length() + (plan.isLoop ? 0 : RunIn + RunOut);
  Line corners;
  for (auto& corner : plan.shape) corners.emplace_back(corner.east, corner.north);
  double scale = length / LengthOf(corners, plan.isLoop);
  Line line;
  for (int tries = 0; tries < 30; ++tries) {
    line = Smooth(Resample(RoundCorners(plan, scale), 1, plan.isLoop), 6, plan.isLoop);
    if (const LandLook& look = LookOf(plan.land); look.bends > 0) {
      Sway(line, look);
      line = Smooth(Resample(line, 1, plan.isLoop), look.bends / 4, plan.isLoop);  // where a bend meets a corner
    }
    double reached = LengthOf(line, plan.isLoop);
    if (std::abs(reached - length) < 0.01) break;
    scale *= length / reached;
  }
  if (plan.isLoop) {  // the first corner is the start, which lies some way into the road
    Point start = Point(plan.shape[0].east, plan.shape[0].north) * scale;
    auto nearest = std::min_element(
        line.begin(), line.end(), [&](Point a, Point b) { return glm::distance(a, start) < glm::distance(b, start); });
    auto first = size_t(nearest - line.begin()) + line.size() - size_t(RunIn);
    std::rotate(line.begin(), line.begin() + ptrdiff_t(first % line.size()), line.end());
  }
  line = Resample(line, PointSpacing, plan.isLoop);
  Point middle(0);
  for (auto& point : line) middle += point / double(line.size());
  for (auto& point : line) point -= middle;
  return line;
}

/// A curve through the given heights that never swings beyond them.
class Profile {
 public:
  Profile(const RoutePlan& plan) : m_isLoop(plan.isLoop), m_length(plan.profile.back().first) {
    for (auto& [kilometre, height] : plan.profile) m_points.push_back({kilometre, height, 0});
    const size_t last = m_points.size() - 1;
    auto rise = [&](size_t i) {
      return (m_points[i + 1].height - m_points[i].height) / (m_points[i + 1].at - m_points[i].at);
    };
    for (size_t i = 0; i <= last; ++i) {
      bool isEnd = i == 0 || i == last;
      if (isEnd && !m_isLoop) continue;  // flat where the road goes on beyond the profile
      double before = rise(isEnd ? last - 1 : i - 1), after = rise(isEnd ? 0 : i);
      m_points[i].slope = before * after > 0 ? 2 * before * after / (before + after) : 0;
    }
  }
  double At(double kilometre) const {
    if (m_isLoop) kilometre -= std::floor(kilometre / m_length) * m_length;
    kilometre = std::clamp(kilometre, 0.0, m_length);
    size_t i = 1;
    while (m_points[i].at < kilometre) ++i;
    auto &from = m_points[i - 1], &to = m_points[i];
    double span = to.at - from.at, t = (kilometre - from.at) / span, u = 1 - t;
    return from.height * (1 + 2 * t) * u * u + from.slope * span * t * u * u + to.height * t * t * (3 - 2 * t) -
           to.slope * span * t * t * u;
  }

 private:
  struct Node {
    double at, height, slope;
  };
  std::vector<Node> m_points;
  bool m_isLoop;
  double m_length;
};

int TypeOf(const std::string& surface, const std::vector<SurfaceKind>& surfaces) {
  for (auto& known : surfaces)
    if (known.name == surface) return known.type;
  throw std::runtime_error("there's no surface " + surface);
}

/// Flat, up or down, from stretches that are long enough to ride them at one pace.
std::vector<ErRoadType> FindRoadTypes(const std::vector<double>& heights, bool isLoop) {
  constexpr size_t Shortest = 60;  // points
  auto smooth = Smooth(heights, 20, isLoop);
  std::vector<ErRoadType> types;
  for (size_t i = 0; i + 1 < smooth.size(); ++i) {
    double grade = (smooth[i + 1] - smooth[i]) / PointSpacing;
    const char* type = grade > 0.02 ? "climb" : grade < -0.02 ? "descent" : "flat";
    if (!types.empty() && (types.back().Type == type || i - size_t(types.back().Point) < Shortest)) continue;
    types.push_back({int(i), type});
  }
  return types;
}

/// Length, climb, grades, and how hard it is.
void AddFigures(ErRoadSubProperties& road, const RoutePlan& plan, const std::vector<double>& heights) {
  const size_t count = heights.size();
  const size_t start = size_t(RunIn / PointSpacing);
  const size_t pieces = plan.isLoop ? count : size_t(std::lround(plan.Length() / PointSpacing));
  double up = 0, uphill = 0;
  std::map<std::string, double> bands{{"0_less", 0}, {"0_5", 0}, {"5_10", 0}, {"10_15", 0}, {"15_more", 0}};
  for (size_t i = 0; i < pieces; ++i) {
    double rise = heights[(start + i + 1) % count] - heights[(start + i) % count], grade = 100 * rise / PointSpacing;
    if (rise > 0) up += rise, uphill += PointSpacing;
    bands[grade < 0    ? "0_less"
          : grade < 5  ? "0_5"
          : grade < 10 ? "5_10"
          : grade < 15 ? "10_15"
                       : "15_more"] += PointSpacing;
  }
  for (auto& [band, metres] : bands) road.GradeDistribution[band] = float(metres / 1000);
  auto [lowest, highest] = std::minmax_element(heights.begin(), heights.end());
  double length = double(pieces) * PointSpacing;
  road.Distance = float(length);
  road.ElevationGain = float(std::round(up));
  road.MinElevation = float(std::round(*lowest * 10) / 10), road.MaxElevation = float(std::round(*highest * 10) / 10);
  road.AvgGrade = float(100 * (heights[(start + pieces) % count] - heights[start]) / length);
  road.AvgPositiveGrade = float(Ratio(100 * up, uphill));
  road.ClimbDistance = float(uphill);

  // How hard it is follows from the climbing in all and on each kilometre.
  double effort = up / 100 + up / length * 100;
  const char* words[] = {"Casual", "Intermediate", "Challenge", "Master"};
  const char* letters[] = {"B", "A", "S", "SS"};
  int level = effort < 1.5 ? 0 : effort < 5 ? 1 : effort < 15 ? 2 : 3;
  road.DifficultyIndex = float(level + 1);
  road.Difficulty = words[level];
  road.Level = letters[level];
  road.WarmupDurationBasic = 3 + level;
  road.WarmupDurationRecommend = 8 + 2 * level;
}

/// The sharpest bend from one point to the next, in degrees.
double SharpestTurn(const std::vector<HighPoint>& line, bool isLoop) {
  double sharpest = 0;
  const size_t count = line.size();
  for (size_t i = isLoop ? 0 : 1; i + (isLoop ? 0 : 1) < count; ++i) {
    const Point in = Point(line[i]) - Point(line[(i + count - 1) % count]);
    const Point out = Point(line[(i + 1) % count]) - Point(line[i]);
    sharpest = std::max(sharpest, std::abs(std::atan2(in.x * out.y - in.y * out.x, glm::dot(in, out))));
  }
  return glm::degrees(sharpest);
}

/// How much the grade changes from one point to the next, at most, in percent.
double LargestJump(const std::vector<double>& heights, bool isLoop) {
  double largest = 0;
  const size_t count = heights.size();
  for (size_t i = isLoop ? 0 : 1; i + (isLoop ? 0 : 1) < count; ++i)
    largest = std::max(
        largest, std::abs(heights[(i + 1) % count] - 2 * heights[i] + heights[(i + count - 1) % count]) / PointSpacing);
  return largest * 100;
}

RoadNetwork OneRoad(const Line& line, const std::vector<double>& heights) {
  RoadNetwork::Road road{RoadNetwork::MainName(0), {}, {}};
  for (size_t i = 0; i < line.size(); ++i) road.markers.emplace_back(line[i].x, heights[i], line[i].y);
  RoadNetwork network;
  network.Add(std::move(road));
  return network;
}

}  // namespace

std::vector<SurfaceKind> ReadSurfaces(const std::filesystem::path& file) {
  auto text = ReadFile(file);
  if (!text) throw std::runtime_error("can't read " + file.string());
  std::vector<SurfaceKind> surfaces;
  const auto table = FromJson<Value>(*text);
  for (auto& [key, entry] : table.Members())
    surfaces.push_back({int(Value(key).ToInteger()), entry["note"].ToText(), entry["roadWheelsCrr"].ToNumber()});
  return surfaces;
}

RoadNetwork DrawRoad(const RoutePlan& plan) {
  const Line line = MakeLine(plan);
  const Profile profile(plan);
  std::vector<double> heights;
  for (size_t i = 0; i < line.size(); ++i) heights.push_back(profile.At((double(i) * PointSpacing - RunIn) / 1000));
  heights = Smooth(heights, 20 / PointSpacing, plan.isLoop);
  Crossings(line, plan.isLoop).Level(heights);
  return OneRoad(line, heights);
}

RoadNetwork MakeRideable(const RoadNetwork& drawn, bool isLoop) {
  constexpr double Sharpest = 20, Jump = 0.4;  // what a rider can steer, and what a trainer can follow
  const auto main = drawn.GetMainRoad();
  std::vector<HighPoint> line;
  for (auto& marker : main.markers) line.emplace_back(marker.x, marker.z, marker.y);
  const auto checkLength = [&] {
    const double length = line.empty() ? 0 : LengthOf(line, isLoop);
    if (length < 100 || length > 300'000)
      throw std::runtime_error(fmt::format("A route is 0.5 to 300 km long, and this one is {} km",
                                           Shortest(RoundHalfEven(length / 1000, 1))));
  };
  checkLength();
  line.clear();
  for (auto& point : main.GetCentre(isLoop)) line.emplace_back(point.x, point.z, point.y);
  if (!isLoop) {
    auto beyond = [](HighPoint end, HighPoint before, double metres) {
      return end + HighPoint(glm::normalize(Point(end) - Point(before)) * metres, 0);
    };
    line.insert(line.begin(), beyond(line[0], line[1], RunIn));
    line.push_back(beyond(line.back(), line[line.size() - 2], RunOut));
  }
  line = Resample(line, 1, isLoop);
  std::vector<HighPoint> even;
  for (int tries = 0; tries < 20 && (even.empty() || SharpestTurn(even, isLoop) > Sharpest); ++tries) {
    line = Resample(Smooth(line, 6, isLoop), 1, isLoop);
    if (isLoop) checkLength();  // a tangle gets shorter
    even = line;
    if (isLoop) std::rotate(even.begin(), even.end() - ptrdiff_t(RunIn), even.end());
    even = Resample(even, PointSpacing, isLoop);
  }
  Line places;
  std::vector<double> heights;
  for (auto& point : even) places.emplace_back(point), heights.push_back(point.z);
  const Crossings crossings(places, isLoop);
  for (int tries = 0; tries == 0 || LargestJump(heights, isLoop) > Jump; ++tries) {
    if (tries == 400) throw std::runtime_error("the heights of the road are too far apart to ride it");
    heights = Smooth(heights, 20 / PointSpacing, isLoop);
    if (tries < 5) crossings.Level(heights);
  }
  crossings.Check(heights);
  return OneRoad(places, heights);
}

double LengthOfRide(const RoadNetwork& rideable, bool isLoop) {
  const double points = double(rideable.roads.at(0).markers.size());
  return isLoop ? points * PointSpacing : (points - 1) * PointSpacing - RunIn - RunOut;
}

std::shared_ptr<const ErRoadInfo> MakeRoad(const RoutePlan& plan, const std::vector<SurfaceKind>& surfaces) {
  const RoadNetwork network = plan.roads ? *plan.roads : DrawRoad(plan);
  const auto line = network.GetMainRoad().GetCentre(plan.isLoop);
  const auto along = DirectionsOf(line, plan.isLoop);
  const size_t count = line.size();
  Line places;
  std::vector<double> heights;
  for (auto& point : line) places.emplace_back(point.x, point.z), heights.push_back(point.y);
  const auto banks = Crossings(places, plan.isLoop).Bank(heights);
  ErRoadInfo info;
  for (size_t i = 0; i < count; ++i) {
    auto at = [&](double right) { return Beside(line[i], along[i], right) + DVec3(0, banks[i] * right, 0); };
    info.Datas.push_back({at(0), at(HalfRoadWidth), at(-HalfRoadWidth), at(HalfRoadWidth - 0.5), 4});
  }

  auto& road = info.MainProperties.SubProperties;
  road.Name = plan.id;
  road.CenterLat = plan.latitude, road.CenterLong = plan.longitude;
  road.IsLoop = plan.isLoop;
  road.RideAnchor = 0.4f, road.RunAnchor = 0.8f;
  road.Anchor = {{0.4f, 0.8f}, {0.4f, 0.8f}};
  using Land = RoutePlan::Land;
  road.SkyFilter = NameOf(plan.land);
  road.WaterFilter = plan.land == Land::coast    ? "lagoon"
                     : plan.land == Land::city   ? "harbour"
                     : plan.land == Land::island ? "sea"
                                                 : "";
  AddFigures(road, plan, heights);

  auto pointAt = [&](double kilometre) { return int(std::lround((kilometre * 1000 + RunIn) / PointSpacing)); };
  road.Segments.emplace();
  for (size_t i = 0; i < plan.segments.size(); ++i) {
    double from = plan.segments[i].kilometre;
    bool isLast = i + 1 == plan.segments.size();
    double next = isLast ? plan.profile.back().first : plan.segments[i + 1].kilometre;
    int point = pointAt(from);
    road.Segments->push_back({point, float(from * 1000), float((next - from) * 1000), float(heights[size_t(point)]),
                              plan.isLoop || !isLast});
  }
  if (plan.isLoop && !plan.surfaces.empty())  // a lap begins on the last metres before the start
    road.RoadSurface.push_back({TypeOf(plan.surfaces.back().name, surfaces), 0, pointAt(0) - 1});
  for (size_t i = 0; i < plan.surfaces.size(); ++i) {
    bool isLast = i + 1 == plan.surfaces.size();
    int start = i == 0 && !plan.isLoop ? 0 : pointAt(plan.surfaces[i].kilometre);
    int end = isLast ? int(count) - 1 : std::min(pointAt(plan.surfaces[i + 1].kilometre), int(count)) - 1;
    road.RoadSurface.push_back({TypeOf(plan.surfaces[i].name, surfaces), start, end});
  }
  road.RoadTypeSegments = FindRoadTypes(heights, plan.isLoop);
  return ErRoadInfo::Parse(ToJson(info));
}

}  // namespace vorlix
