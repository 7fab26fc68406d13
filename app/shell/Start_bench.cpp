#include <benchmark/benchmark.h>
#include <stdlib.h>

#include "app/core/Folders.h"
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
void StartUntilSignIn(const fs::path& data) {
  Config::Load(LocalService::Content() / "vorlix.conf");
  Settings::Open(data / "settings.json");
  AppLoop loop({.OffScreen = true});
  StartApp();
  for (Stopwatch watch; !World::Find("Page_SignIn"); loop.RunFrame())
    if (watch.Seconds() > 60) throw std::runtime_error("the sign-in page doesn't come");
}

}  // namespace

static void StartToSignInPage(benchmark::State& state) {
  state.SetLabel("aim: under 1 s");
  const fs::path folder = fs::temp_directory_path() / fmt::format("vorlix-bench-{}", getpid());
  {
    LocalService service(folder / "service");
    setenv("VORLIX_SERVICE_ADDRESS", service.Address().c_str(), 1);
    setenv("VORLIX_PACKAGED_FOLDER", (LocalService::Content() / "packaged").c_str(), 1);
    setenv("VORLIX_DEVICES", "simulated", 1);
    setenv("VORLIX_DATA_FOLDER", folder.c_str(), 1);
    StartUntilSignIn(folder);  // the first one downloads everything
    for (auto _ : state) {
      state.PauseTiming();
      NewApp();
      state.ResumeTiming();
      StartUntilSignIn(folder);
    }
    NewApp();
  }
  fs::remove_all(folder);
}
BENCHMARK(StartToSignInPage)->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace vorlix
