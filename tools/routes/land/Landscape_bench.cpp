// The world's logic while somebody rides: tiles come and go, things are placed, the origin is shifted.
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "app/world/ground/OriginShifterManager.h"
#include "app/world/routes/RouteData.h"
#include "app/world/scenery/AdditiveScenceResource.h"
#include "app/world/scenery/MapTerrainLoadManager.h"
#include "app/world/scenery/TerrainPrefabList.h"
#include "engine/assets/Bundle.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"
#include "sport/roads/ErSmoothRoad.h"
#include "tools/routes/RouteFiles.h"
#include "tools/routes/shapes/Models.h"

extern const char SOURCE_FOLDER[];

namespace vorlix {
namespace {

class BenchRider : public ShiftedRider {
 public:
  Vec3 place{0};
  Vec3 GetNowPos() const override { return place; }
  void Reposition(Vec3 offset) override { GetObject().SetWorldPosition(place - offset); }
  static void Describe(Description<BenchRider>&) {}
};
const Registered<BenchRider> registered;

/// A route's files as the app finds them on the disk.
struct RouteOnDisk {
  fs::path folder = fs::temp_directory_path() / "vorlix-landscape-bench";
  const std::string id = "route_orchard";

  RouteOnDisk() {
    Log::SetLevel(Log::Level::Error);
    Config::Set("data.folder", folder.string());
    const fs::path plans = folder / "plans", made = folder / "made",
                   content = fs::path(SOURCE_FOLDER) / "content/routes";
    for (auto* file : {"route_orchard.route", "surfaces.json"}) WriteFile(plans / file, *ReadFile(content / file));
    RouteFiles{plans, made}.WriteAll();
    auto wrap = [&](const std::string& file, std::initializer_list<std::array<std::string, 3>> objects) {
      BundleWriter bundle;
      for (auto& [name, type, source] : objects) bundle.Add(name, type, *ReadFile(made / source));
      WriteFile(RouteData::GetFolder(id, DisplayMode::World) / file, bundle.Write(16));
    };
    BundleWriter manifest;
    manifest.Add("AssetBundleManifest", "text", "{}");
    WriteFile(RouteData::GetFolder(id, DisplayMode::World) / "RouteAssetBundle", manifest.Write(16));
    wrap("info_duz_" + id + "_json.vorlixbundle", {{"duz_" + id, "text", id + "/duz_" + id + ".json"}});
    wrap("prefab_prefab_backdrop.vorlixbundle", {{"prefab_backdrop", "mesh", id + "/backdrop.mesh"}});
    for (auto& name : Split(*ReadFile(made / id / "models"), " "))
      wrap(Bundle::FileName("Prefab", "prefab_" + name), {{"prefab_" + name, "mesh", "models/" + name + ".mesh"}});
    for (auto& file : ListFiles(made / id, ".heights")) {
      const std::string name = file.stem(), base = id + "/" + name;
      wrap(Bundle::FileName("terrain scenes", name),
           {{name, "mesh", base + ".mesh"}, {name, "heights", base + ".heights"}, {name, "scenery", base + ".json"}});
    }
  }
  ~RouteOnDisk() {
    Config::Reset();
    Delete(folder);
  }
};

/// A frame at 60 a second, at 35 km/h; each tenth of a second counts as a frame's worth of placing.
void ALandscapeGoesBy(benchmark::State& state) {
  RouteOnDisk route;
  World::Reset();
  Clock::Drive({});
  Object& main = Object::Make("Main");
  main.Add<OriginShifterManager>();
  auto& files = main.Add<AdditiveScenceResource>();
  files.SetRoute(route.id, 16);
  auto& things = main.Add<TerrainPrefabListManager>();
  things.StartSystem(ControllerType::FreeRide, "bench");
  auto& tiles = main.Add<C_VorlixMapTerrainLoadManager>();
  auto& rider = Object::Make("Rider").Add<BenchRider>();
  OriginShifterManager::SetMainRider(&rider);
  ErSmoothRoad road;
  road.LoadJson(files.GetDUZInfo(), DisplayMode::World, SportMode::Cycling);
  float ridden = 100;
  auto move = [&](float metres) {
    ridden += metres;
    const float point = ridden / 5;
    rider.place = road.GetPoint(int(point), (point - std::floor(point)) * 1000);
    rider.Reposition(OriginShifterManager::WorldOffset());
    OriginShifterManager::instance()->ShiftPlayerOrigin();
  };
  move(0);
  auto list = std::make_shared<TerrainSceneStorage>(FromJson<TerrainSceneStorage>(
      *ReadFile(route.folder / "made" / route.id / ("TerrainScenes_" + route.id + ".json"))));
  tiles.Init(list, rider.GetObject().GetWorldPosition());
  tiles.SetPlayer(rider.GetObject());
  while (tiles.ISSomeTerrainLoading() || things.IsLoading) World::RunFrame(1 / 60.0);

  auto work = [] {  // of this thread alone: others may hold the processor meanwhile
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
  };
  double longest = 0;
  for (auto _ : state) {
    const double begin = work();
    move(35 / 3.6f / 60);
    World::RunFrame(1 / 60.0);
    longest = std::max(longest, work() - begin);
  }
  state.SetLabel(fmt::format("aim: under 0.5 ms; the longest of all took {:.1f} ms", longest));
  World::Reset();
  Clock::Reset();
}
BENCHMARK(ALandscapeGoesBy)->Unit(benchmark::kMillisecond)->Iterations(20000);

}  // namespace
}  // namespace vorlix
