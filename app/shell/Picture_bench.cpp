// What the picture of a ride costs while it's drawn by software. PICTURES=folder leaves one there to look at.
#include <benchmark/benchmark.h>
#include <stdlib.h>
#include <time.h>

#include "app/avatar/EquipmentManager.h"
#include "app/core/GraphicsQuality.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/service/LocalService_bench.h"
#include "app/shell/AppLoop.h"
#include "app/world/crowd/PopulationList.h"
#include "app/world/routes/RouteData.h"
#include "app/world/scenery/RouteTour.h"
#include "app/world/sky/WorldTime.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/journey/NewApp.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"
#include "engine/stage/Animator.h"
#include "engine/stage/Camera.h"
#include "engine/stage/GroundShadow.h"

namespace vorlix {
namespace {

double Milliseconds(clockid_t clock) {
  timespec time;
  clock_gettime(clock, &time);
  return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
}

float Option(const char* name, float usual) {
  const char* given = getenv(name);
  return given ? strtof(given, nullptr) : usual;
}

void AddRiders(Object& first, int count) {
  for (int i = 0; i < count; ++i) {
    Object& place = Object::Make("Rider", &first);
    place.SetPosition(i ? Vec3(i % 2 ? -1.6f : -0.2f, 0, 3.2f + 2.4f * float(i - 1)) : Vec3(0));
    place.Add<GroundShadow>();
    MemberAppearance wear;
    auto* rider = EquipmentManager::CreateRiderModel(1, 1 + i % 2, 1, wear, false, &place, true);
    auto* animator = rider->Get<Animator>();
    animator->SetFloat("speed", 32), animator->SetFloat("freq", 85), animator->SetFloat("power", 80);
  }
  VorlixSystem::Resource->GetPrefab("PlayerLight")->Make(&first).SetPosition({0, 0.95f, 0.6f});
}

/// On both sides of the road, from the rider on.
void AddSpectators(Object& first, int count) {
  auto& crowd = Object::Make("Crowd", &first).Add<C_PopulationListPrecess>();
  for (int i = 0; i < count; ++i) {
    const float side = i % 2 ? 1 : -1;
    crowd.Populations.push_back({.animNames = {"Clap", "Cheer", "Wave", "Jump"},
                                 .Pos = {4.7f * side, 0, 0.45f * float(i)},
                                 .Rot = AngleAxis(-90 * side, Up),
                                 .PrefabName = i % 3 ? "Man_warm" : "Girl_warm",
                                 .TagName = "Class0"});
  }
}

struct Scene {
  const char* route;
  float kilometre;
  int spectators;
};

/// The time that counts is the main thread's work and an eighth of what the others do: with the processor to itself the
/// picture takes no longer.
void Measure(benchmark::State& state, const Scene& scene) {
  const fs::path folder = fs::temp_directory_path() / fmt::format("vorlix-bench-{}", getpid());
  {
    LocalService service(folder / "service");
    service.Serve(folder);
    Config::Load(LocalService::Content() / "vorlix.conf");
    Settings::Open(folder / "settings.json");
    AppLoop loop({.Width = int(Option("WIDTH", 1280)), .Height = int(Option("HEIGHT", 720)), .OffScreen = true});
    StartApp();
    for (Stopwatch watch; !World::Find("Page_SignIn"); loop.RunFrame())
      if (watch.Seconds() > 60) throw std::runtime_error("the sign-in page doesn't come");
    GraphicsQuality::Choose(QualityLevel(int(Option("QUALITY", 0))));
    const char* wanted = getenv("ROUTE");
    const std::string route = wanted ? wanted : scene.route;
    fs::copy(LocalService::Content() / "routes" / route, RouteData::GetFolder(route, DisplayMode::World),
             fs::copy_options::recursive | fs::copy_options::skip_existing);  // as if it had been fetched
    RouteTour::Begin(route);
    RouteTour::GoTo(Option("KM", scene.kilometre));
    WorldTime::Instance()->SetTime(Option("HOUR", 10));
    auto& rider = *World::FindFirst<RouteTour>();
    AddRiders(rider.GetObject(), int(Option("RIDERS", 10)));
    AddSpectators(rider.GetObject(), scene.spectators);
    for (Stopwatch watch; !RouteTour::IsReady() && watch.Seconds() < 60;) loop.RunFrame();
    for (const Stopwatch watch; watch.Seconds() < 2;) loop.RunFrame();  // tiles are asked for once a second

    double least = 1e9;
    for (auto _ : state) {
      const double own = Milliseconds(CLOCK_THREAD_CPUTIME_ID), all = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
      loop.RunFrame();
      const double ownTook = Milliseconds(CLOCK_THREAD_CPUTIME_ID) - own,
                   allTook = Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - all;
      const double took = ownTook + (allTook - ownTook) / 8;
      least = std::min(least, took);
      state.SetIterationTime(took / 1000);
    }
    const auto counts = SeenWorld::Get().Count();
    state.SetLabel(fmt::format("aim: under 25 ms; {} triangles in {} calls, the quickest took {:.1f} ms",
                               counts.Triangles, counts.Calls, least));
    if (const char* pictures = getenv("PICTURES"))
      Screen::Get()->Capture().SavePng(fs::path(pictures) / (std::string(scene.route) + ".png"));
    RouteTour::End();
    NewApp();
  }
  fs::remove_all(folder);
}

}  // namespace

static void PictureOfARide(benchmark::State& state) { Measure(state, {"route_lagoon", 1, 0}); }
static void PictureOfARideInSnow(benchmark::State& state) { Measure(state, {"route_kestrel", 7.8f, 60}); }
BENCHMARK(PictureOfARide)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(60);
BENCHMARK(PictureOfARideInSnow)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(60);

}  // namespace vorlix
