#include "tools/routes/RouteFiles.h"

#include "engine/base/Files.h"
#include "engine/base/values/Digest.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"
#include "sport/ride/RideEnums.h"
#include "tools/routes/Drawings.h"
#include "tools/routes/land/Backdrop.h"
#include "tools/routes/land/CloudBank.h"
#include "tools/routes/land/Surf.h"
#include "tools/routes/roadside/People.h"
#include "tools/routes/roadside/Scenery.h"
#include "tools/routes/shapes/Models.h"

namespace vorlix {
namespace {

double Kilometres(double metres) { return RoundHalfEven(metres / 1000, 3); }

/// The lobby has a page for each of these.
const char* RegionOf(const std::string& country) {
  static const std::set<std::string> europe{"at", "be", "ch", "cz", "de", "dk", "es", "fi", "fr", "gb", "gr", "hr",
                                            "hu", "ie", "it", "lu", "nl", "no", "pl", "pt", "ro", "se", "si", "sk"};
  return country == "tw" ? "TWN" : europe.count(country) ? "EU" : "OTHER";
}

/// Writes a route's files and keeps a digest of all of them.
class Folder {
 public:
  explicit Folder(fs::path path) : m_path(std::move(path)) {
    Delete(m_path);
    fs::create_directories(m_path / "groups");
  }
  void Write(const std::string& name, ByteView content) {
    WriteFile(m_path / name, content);
    m_digests += name + Md5(content);
  }
  void Write(const std::string& name, const std::string& content) { Write(name, AsBytes(content)); }
  int Branch() const { return int(std::stoul(Md5(AsBytes(m_digests)).substr(0, 7), nullptr, 16)) + 1; }

 private:
  fs::path m_path;
  std::string m_digests;
};

/// Places for gates, one at each segment; a ride shows the one that comes next.
std::string GatesXml(const std::string& name, const ErSmoothRoad& road) {
  std::string xml = fmt::format("<Object name=\"{}\">\n", name);
  for (int i = 0; i < road.SegmentCount(); ++i) {
    int point = road.GetSegmentPoint(i);
    Vec3 middle = Vec3(road.GetInfo()->Datas[size_t(point)].Center);
    Vec3 turn = ToEuler(LookRotation(road.GetSegmentForward(i) * Vec3(1, 0, 1)));
    xml += fmt::format("  <Object name=\"{}\" position=\"{} {} {}\" rotation=\"0 {} 0\">\n", i, Shortest(middle.x),
                       Shortest(middle.y), Shortest(middle.z), Shortest(turn.y));
    xml += "    <Object name=\"Roadside\"/>\n    <Object name=\"DoorPosition_2\"/>\n  </Object>\n";
  }
  return xml + "</Object>\n";
}

void WriteRoute(Folder& folder, const RoutePlan& plan, const std::shared_ptr<const ErRoadInfo>& info) {
  ErSmoothRoad road;
  road.Load(info, DisplayMode::Dashboard, SportMode::Cycling);
  folder.Write("duz_" + plan.id + ".json", ToJson(*info));
  for (auto& kind : EnumNames<ControllerType>()) {
    std::string name = ToLower(fmt::format("{}_{}_group", plan.id, kind.name));
    folder.Write("groups/" + name + ".xml", GatesXml(name, road));
  }

  Ground ground(plan, *info);
  auto tiles = MakeTiles(ground, *info);
  AddScenery(tiles, ground, plan, *info);
  AddPeople(tiles, ground, plan);
  if (plan.land == RoutePlan::Land::island) AddSurf(tiles);
  TerrainSceneStorage scenes;
  std::set<std::string> models;
  for (auto& tile : tiles) {
    for (auto& thing : tile.scenery)
      if (!thing.IsUsedDataPoolPrefab) models.insert(thing.Name);
    scenes.Scenes.push_back(tile.Scene());
    folder.Write(tile.Name() + ".mesh", tile.mesh.Write());
    folder.Write(tile.Name() + ".heights", tile.heights.Write());
    folder.Write(tile.Name() + ".json",
                 fmt::format(R"({{"Position":{},"Datas":{},"Populations":{},"WalkPopulations":{},"Events":{}}})",
                             ToJson(tile.corner), ToJson(tile.scenery), ToJson(tile.audience), ToJson(tile.walkers),
                             ToJson(tile.events)));
  }
  folder.Write("models", Join({models.begin(), models.end()}, " "));
  folder.Write("TerrainScenes_" + plan.id + ".json", ToJson(scenes));
  MovieGroups groups;
  for (auto& group : plan.groups)
    groups.m_Groups.push_back(
        {int((group.kilometre * 1000 + RunIn) / PointSpacing), int(group.riders), float(group.speed)});
  if (!groups.m_Groups.empty()) folder.Write("RiderGroups_" + plan.id + ".json", ToJson(groups));
  SceneMesh backdrop = MakeBackdrop(ground, tiles);
  if (plan.land == RoutePlan::Land::mountains) AddCloudBank(backdrop, ground);
  folder.Write("backdrop.mesh", backdrop.Write());
}

void DrawCards(const fs::path& folder, const RoutePlan& plan, const std::shared_ptr<const ErRoadInfo>& info) {
  ErSmoothRoad road;
  road.Load(info, DisplayMode::Dashboard, SportMode::Cycling);
  DrawCardPlan(road, 640).SavePng(folder / ("RouteTex_" + plan.id + ".png"));
  DrawWhiteProfile(road, 1160, 160).SavePng(folder / ("white_low_slopeLine_" + plan.id + ".png"));
  auto view = DrawBackground(road, plan, 1024, 576);
  for (const char* use : {"img_routebg_", "img_eventbg_"}) view.SavePng(folder / (use + plan.id + ".png"));
}

/// What earlier routes left behind.
void RemoveOthers(const fs::path& out, const std::function<bool(const std::string& id)>& isThere) {
  std::error_code none;
  for (auto& folder : fs::directory_iterator(out, none))
    if (const std::string id = folder.path().filename(); id.find("route_") == 0 && !isThere(id)) {
      Delete(folder.path());
      for (auto& picture : ListFiles(out / "textures"))
        if (picture.stem().string().ends_with(id)) Delete(picture);
    }
}

/// An author's own route is called the same in languages that he doesn't speak: else they'd miss its texts.
void AddTexts(Value& english, Value& chinese, Value& others, const RoutePlan& plan) {
  auto key = [&](const char* kind) { return ToUpper(Replace(plan.id, "route", kind)); };
  for (auto [kind, texts] :
       {std::pair("ROUTE_TITLE", &plan.title), {"ROUTE_SUBTITLE", &plan.subtitle}, {"ROUTE_DESC", &plan.about}}) {
    english.Set(key(kind), (*texts)[0]);
    chinese.Set(key(kind), (*texts)[1]);
    if (plan.drawn) others.Set(key(kind), (*texts)[0]);
  }
  Value names[2] = {Value::Array(), Value::Array()};
  for (auto& segment : plan.segments)
    for (size_t i = 0; i < 2; ++i) names[i].Add(segment.name[i]);
  english.Set(key("ROUTE_SEGMENTS"), names[0]);
  chinese.Set(key("ROUTE_SEGMENTS"), names[1]);
  if (plan.drawn) others.Set(key("ROUTE_SEGMENTS"), names[0]);
}

/// What isn't said to be anything else is asphalt.
double RollingBetween(int start, int end, const ErRoadSubProperties& road, const std::vector<SurfaceKind>& surfaces) {
  auto rollingOn = [&](int type) {
    const auto kind = std::ranges::find(surfaces, type, &SurfaceKind::type);
    return kind == surfaces.end() ? 0 : kind->rolling;
  };
  double sum = rollingOn(0) * (end - start);
  for (auto& part : road.RoadSurface)
    sum +=
        (rollingOn(part.Type) - rollingOn(0)) * std::max(0, std::min(part.End + 1, end) - std::max(part.Start, start));
  return Ratio(sum, double(end - start));
}

/// Where it begins to go up, down or along: metres from the start, height, point, kind, and how heavily wheels roll.
Value RoadTypesOf(const ErRoadInfo& info, const std::vector<SurfaceKind>& surfaces) {
  auto& road = info.MainProperties.SubProperties;
  Value types = Value::Array();
  for (size_t i = 0; i < road.RoadTypeSegments.size(); ++i) {
    auto& [point, kind] = road.RoadTypeSegments[i];
    const int end = i + 1 < road.RoadTypeSegments.size() ? road.RoadTypeSegments[i + 1].Point : int(info.Datas.size());
    types.Add(Value::Array({std::max(0.0, (point - road.Segments->front().Point) * PointSpacing),
                            RoundHalfEven(info.Datas[size_t(point)].Center.y, 1), point, kind,
                            RoundHalfEven(RollingBetween(point, end, road, surfaces), 4)}));
  }
  return types;
}

}  // namespace

Value RouteFiles::ServiceRecord(const RoutePlan& plan, const ErRoadInfo& info, const std::vector<SurfaceKind>& surfaces,
                                int index, int branch, int offset, bool isDefault) {
  auto& road = info.MainProperties.SubProperties;
  Value bands = Value::Object(), segments = Value::Array();
  for (auto& [band, kilometres] : road.GradeDistribution) bands.Set(band, RoundHalfEven(kilometres, 3));
  for (auto& segment : *road.Segments)
    segments.Add(Value::Object({{"route_segment_id", fmt::format("{}_{}", plan.id, segments.Size())},
                                {"route_id", plan.id},
                                {"route_segment_index", segments.Size()},
                                {"route_segment_point", segment.Point},
                                {"route_segment_from_start", Kilometres(segment.FromStartPointDistance)},
                                {"route_segment_to_next", Kilometres(segment.ToNextPointDistance)},
                                {"route_segment_elevation", RoundHalfEven(segment.Elevation, 1)},
                                {"route_segment_is_entry_point", segment.IsEntryPoint}}));
  Value modes = Value::Array({"FREERIDE"});
  if (plan.isForWorkouts) modes.Add("ERG");
  auto oneDecimal = [](double value) { return RoundHalfEven(value, 1); };
  Value route = Value::Object({{"route_id", plan.id},
                               {"route_index", index},
                               {"route_sort", RegionOf(plan.country)},
                               {"route_status", "ON"},
                               {"route_location", plan.title[0]},
                               {"route_country", plan.country},
                               {"route_loop", plan.isLoop},
                               {"route_mode", modes},
                               {"route_display", Value::Array({"3D"})},
                               {"route_isDefault", isDefault},
                               {"route_isShowGradeLine", true},
                               {"route_sponsor", ""},
                               {"route_distance", Kilometres(road.Distance)},
                               {"route_elevationGain", oneDecimal(road.ElevationGain)},
                               {"route_minElevation", oneDecimal(road.MinElevation)},
                               {"route_maxElevation", oneDecimal(road.MaxElevation)},
                               {"route_avgSlope", oneDecimal(road.AvgGrade)},
                               {"route_avgPositiveGrade", oneDecimal(road.AvgPositiveGrade)},
                               {"route_climbDistance", Kilometres(road.ClimbDistance)},
                               {"route_difficulty", road.Difficulty},
                               {"route_level", road.Level},
                               {"route_warmupDurationBasic", road.WarmupDurationBasic},
                               {"route_warmupDurationRecommand", road.WarmupDurationRecommend},
                               {"route_slopeDistribution", bands},
                               {"route_road_types", RoadTypesOf(info, surfaces)},
                               {"route_segments", segments}});
  route.Set("route_resource", Value::Object({{"resource_id", plan.id + "_3d"},
                                             {"route_id", plan.id},
                                             {"resource_branch", branch},
                                             {"resource_offset", offset},
                                             {"resource_url", Value::Object({{"RootPath", "routes/" + plan.id + "/"},
                                                                             {"RecordFile", "record.json"}})}}));
  return Value::Object({{"route_detail_info", route},
                        {"route_is_event_in_progress", false},
                        {"route_is_own", plan.drawn != nullptr}});  // its author's alone: nobody else has ridden it
}

void RouteFiles::WriteAll() const {
  struct Route {
    RoutePlan plan;
    std::shared_ptr<const ErRoadInfo> road;
    std::string stamp;  // of all that it's made from
  };
  auto surfaces = ReadSurfaces(content / "surfaces.json");
  std::vector<Route> routes;
  for (auto& file : ListFiles(content, ".route")) {
    auto plan = RoutePlan::Read(file);
    auto road = MakeRoad(plan, surfaces);
    std::string from = maker + *ReadFile(file) + *ReadFile(content / "surfaces.json");
    for (auto& part : ListFiles(content / plan.id)) from += *ReadFile(part);
    routes.push_back({std::move(plan), std::move(road), Md5(AsBytes(from))});
  }
  RemoveOthers(out, [&](const std::string& id) {
    return std::any_of(routes.begin(), routes.end(), [&](auto& route) { return route.plan.id == id; });
  });
  std::stable_sort(routes.begin(), routes.end(), [](auto& a, auto& b) {
    auto effort = [](auto& route) { return route.road->MainProperties.SubProperties.ElevationGain; };
    return effort(a) < effort(b);
  });

  fs::create_directories(out / "textures");
  Delete(out / "models");  // with those that nobody makes any more
  fs::create_directories(out / "models");
  for (auto& model : AllModels()) WriteFile(out / "models" / (model.name + ".mesh"), model.mesh.Write());
  Value records = Value::Array(), english = Value::Object(), chinese = Value::Object(), others = Value::Object();
  bool hasDefault = false;
  for (auto& [plan, road, stamp] : routes) {
    const bool isDefault = !plan.drawn && !std::exchange(hasDefault, true);  // an author's own is nobody's first one
    const fs::path made = out / plan.id / "made";
    auto last = Split(ReadFile(made).value_or(""), " ");
    if (last.size() != 2 || last[0] != stamp) {
      Folder folder(out / plan.id);
      WriteRoute(folder, plan, road);
      DrawCards(out / "textures", plan, road);
      last = {stamp, std::to_string(folder.Branch())};
      WriteFile(made, Join(last, " "));
    }
    AddTexts(english, chinese, others, plan);
    records.Add(ServiceRecord(plan, *road, surfaces, int(records.Size()) + 1, std::stoi(last[1]), offset, isDefault));
  }
  WriteFile(out / "routes.json", ToJson(records));
  Value texts = Value::Object({{"en-US", english}, {"zh-TW", chinese}});
  if (others.Size() > 0) texts.Set("others", others);
  WriteFile(out / "texts.json", ToJson(texts));
  WriteFile(out / "RoadSurfaceCrr.json", ReadFile(content / "surfaces.json").value());
}

}  // namespace vorlix
