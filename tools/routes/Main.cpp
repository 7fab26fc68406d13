#include <fmt/core.h>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Names.h"
#include "tools/routes/Drawings.h"
#include "tools/routes/RouteDraft.h"
#include "tools/routes/RouteFiles.h"

using namespace vorlix;

static constexpr const char* Help =
    "vorlix-route [NAME] [options]\n"
    "What a route is like, in figures and pictures; without a name a line for each.\n"
    "  --content FOLDER    where the routes are written down (content/routes)\n"
    "  --pictures FOLDER   where plan and profile are drawn (out/routes)\n"
    "  --write FOLDER      make all files of all routes that the packer wraps\n"
    "  --new FILE          make a route called NAME from a course on a map (GeoJSON). ./run then offers it\n"
    "  --country CODE      where it lies, like tw\n"
    "  --land KIND         coast, orchards, mountains, city, island, moor or vineyards (orchards)\n";

static void MakeRoute(const fs::path& content, const fs::path& course, const std::string& name,
                      const std::string& country, const std::string& land) {
  const auto text = ReadFile(course);
  if (!text) throw std::runtime_error("can't read " + course.string());
  if (name.empty() || country.empty()) throw std::runtime_error("a new route needs a name and --country");
  const auto draft = RouteDraft::FromGeoJson(*text, name, country, EnumOf<RoutePlan::Land>(land));
  if (NameOf(draft.land) != land) throw std::runtime_error("there's no land called " + land);
  const fs::path plan = content / (draft.GetId() + ".route");
  if (fs::exists(plan)) throw std::runtime_error(plan.string() + " is there already");
  draft.Save(content);
  fmt::print("See {}: it says more about the route, and can be changed. ./run offers it.\n", plan.string());
}

static int Width(std::string_view text) { return int(ToUtf32(text).size()); }

static void PrintLine(const RoutePlan& plan, const ErRoadSubProperties& road) {
  fmt::print("{:<15} {}{:{}}{:>6} km {:>5} m up  {}, {}\n", plan.id, plan.title[0], "",
             std::max(18 - Width(plan.title[0]), 1), Format(road.Distance / 1000, "0.0"),
             Format(road.ElevationGain, "0"), plan.isLoop ? "loop" : "one way", ToLower(road.Difficulty));
}

static void PrintAll(const RoutePlan& plan, const ErSmoothRoad& road) {
  auto& about = road.GetInfo()->MainProperties.SubProperties;
  fmt::print("{} ({})\n{}\n\n", plan.title[0], plan.id, plan.subtitle[0]);
  const int start = road.GetSegmentPoint(0), finish = road.GetFinishPoint();
  fmt::print("Length   {} km, {}\n", Format((road.GetDistance(finish) - road.GetDistance(start)) / 1000, "0.00"),
             plan.isLoop ? "a loop" : "one way");
  fmt::print("Climb    {} m, between {} and {} m above the sea\n", Format(road.GetElevationGain(start, finish), "0"),
             Format(about.MinElevation, "0"), Format(about.MaxElevation, "0"));
  float steepest = 0;
  for (int i = start; i < finish; ++i) steepest = std::max(steepest, road.GetSlop(i));
  fmt::print("Grades   {} % on average uphill, {} % at most\n", Format(about.AvgPositiveGrade, "0.0"),
             Format(steepest * 100, "0.0"));
  for (auto [band, name] : {std::pair("0_less", "down"),
                            {"0_5", "0 to 5 %"},
                            {"5_10", "5 to 10 %"},
                            {"10_15", "10 to 15 %"},
                            {"15_more", "above 15 %"}})
    if (float kilometres = about.GradeDistribution.at(band); kilometres > 0)
      fmt::print("           {:<11}{:>5} km  {}\n", name, Format(kilometres, "0.0"),
                 std::string(size_t(kilometres / about.Distance * 1000 * 40 + 0.5f), '#'));
  fmt::print("Segments\n");
  for (int i = 0; i < road.SegmentCount(); ++i) {
    int from = road.GetSegmentPoint(i);
    int to = i + 1 < road.SegmentCount() ? road.GetSegmentPoint(i + 1) : finish;
    float metres = road.GetDistance(to) - road.GetDistance(from), rise = road.GetELE(to) - road.GetELE(from);
    auto& name = plan.segments[size_t(i)].name[0];
    fmt::print("  {:>2}  {:>5} km  {}", i + 1, Format((road.GetDistance(from) - road.GetDistance(start)) / 1000, "0.0"),
               name);
    if (metres > 0)
      fmt::print("{:{}}{:>5} km {:>6} % {:>4} m up", "", std::max(22 - Width(name), 1), Format(metres / 1000, "0.0"),
                 Format(100 * rise / metres, "0.0"), Format(road.GetElevationGain(from, to), "0"));
    fmt::print("\n");
  }
  if (plan.isLoop) {
    fmt::print("Laps\n");
    for (int laps : {1, 3, 5, 10}) {
      int end = road.GetFinishPoint(0, -1, laps);
      fmt::print("  {:>2}  {:>5} km {:>5} m up\n", laps,
                 Format((road.GetDistance(end) - road.GetDistance(start)) / 1000, "0.0"),
                 Format(road.GetElevationGain(start, end), "0"));
    }
  }
}

static int Run(int count, char** values) {
  fs::path content = "content/routes", pictures = "out/routes", write, course, country, land = "orchards";
  std::string name;
  for (int i = 1; i < count; ++i) {
    std::string_view value = values[i];
    fs::path* folder = value == "--content"    ? &content
                       : value == "--pictures" ? &pictures
                       : value == "--write"    ? &write
                       : value == "--new"      ? &course
                       : value == "--country"  ? &country
                       : value == "--land"     ? &land
                                               : nullptr;
    if (folder && i + 1 < count)
      *folder = values[++i];
    else if (value.starts_with("-")) {
      fmt::print("{}", Help);
      return value == "--help" || value == "-h" ? 0 : 2;
    } else
      name = value;
  }
  if (!course.empty()) return MakeRoute(content, course, name, country.string(), land.string()), 0;
  if (!write.empty()) return RouteFiles{content, write}.WriteAll(), 0;

  auto surfaces = ReadSurfaces(content / "surfaces.json");
  bool isFound = false;
  for (auto& file : ListFiles(content, ".route")) {
    if (!name.empty() && file.stem() != name && file.stem() != "route_" + name) continue;
    isFound = true;
    auto plan = RoutePlan::Read(file);
    auto info = MakeRoad(plan, surfaces);
    if (name.empty()) {
      PrintLine(plan, info->MainProperties.SubProperties);
      continue;
    }
    ErSmoothRoad road;
    road.Load(info, DisplayMode::Dashboard, SportMode::Cycling);
    PrintAll(plan, road);
    fs::create_directories(pictures);
    DrawPlan(road, 900, 900).SavePng(pictures / (plan.id + "_plan.png"));
    DrawProfile(road, 1200, 420).SavePng(pictures / (plan.id + "_profile.png"));
    fmt::print("\nSee {0}_plan.png and {0}_profile.png in {1}\n", plan.id, pictures.string());
  }
  if (!isFound) throw std::runtime_error("there's no route " + name + " in " + content.string());
  return 0;
}

int main(int count, char** values) {
  Log::SetLevel(Log::Level::Warning);
  try {
    return Run(count, values);
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
