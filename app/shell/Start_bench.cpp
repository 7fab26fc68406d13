#include <benchmark/benchmark.h>
#include <stdlib.h>

#include "app/core/resources/Folders.h"
#include "app/lobby/account/VorlixQuickLogin.h"
#include "app/service/LocalService_bench.h"
#include "app/shell/AppLoop.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/journey/NewApp.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

/// As the program does it, with a window that nobody sees.
void StartUntil(const char* page, const fs::path& data) {
  Config::Load(LocalService::Content() / "vorlix.conf");
  Settings::Open(data / "settings.json");
  AppLoop loop({.OffScreen = true});
  StartApp();
  auto isThere = [page] {
    auto* found = World::Find(page);
    return found && found->IsActiveInHierarchy();
  };
  for (Stopwatch watch; !isThere(); loop.RunFrame())
    if (watch.Seconds() > 60) throw std::runtime_error(std::string(page) + " doesn't come");
}

}  // namespace

/// Again and again, when everything is already on the disk.
static void Start(benchmark::State& state, const char* page, bool isKnown) {
  state.SetLabel("aim: under 1 s");
  const fs::path folder = fs::temp_directory_path() / fmt::format("vorlix-bench-{}", getpid());
  {
    LocalService service(folder / "service");
    service.Serve(folder);
    StartUntil("Page_SignIn", folder);  // the first one downloads everything
    if (isKnown) {
      VorlixQuickLogin last;
      last.SetTempInfo("rider", "ride1234");
      last.StorageLoginInfo(false);
    }
    for (auto _ : state) {
      state.PauseTiming();
      NewApp();
      state.ResumeTiming();
      StartUntil(page, folder);
    }
    NewApp();
  }
  fs::remove_all(folder);
}
static void StartToSignInPage(benchmark::State& state) { Start(state, "Page_SignIn", false); }
static void StartOfAKnownRiderToLobby(benchmark::State& state) { Start(state, "UI_Menu", true); }
BENCHMARK(StartToSignInPage)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK(StartOfAKnownRiderToLobby)->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace vorlix
