#include <benchmark/benchmark.h>

#include "app/devices/BleManager.h"
#include "app/devices/simulated/SimPlugin.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace vorlix {

/// A second of frames with ten sensors that tell their values ten times in it, the simulated sensors included.
static void ASecondOf100Notifications(benchmark::State& state) {
  Log::SetLevel(Log::Level::Error);
  Config::Set("devices", "simulated");
  World::Reset();
  Clock::Drive(DateTime::Of(2024, 3, 1));
  auto& registry = Object::Make("Devices").Add<BleManager>();
  auto& sim = *registry.BleAction->GetSimulation();
  auto run = [](int frames) {
    for (int i = 0; i < frames; ++i) World::RunFrame(1.0 / 60);
  };
  run(1);
  for (int i = 0; i < 10; ++i) {
    auto sensor = std::make_unique<SimPowerMeter>();
    std::string id = sensor->id = fmt::format("AA:BB:CC:00:01:{:02}", i);
    sensor->interval = 0.1;
    sim.Add(std::move(sensor));
    registry.PressUIToConnectAction(id, UIDeviceType::Power, DeviceSource::Ble);
    run(60);
  }
  int heard = 0;
  registry.DeviceData = [&](std::string, std::shared_ptr<ChannelDataBase>) { ++heard; };
  for (auto _ : state) run(60);
  double perSecond = heard / double(state.iterations());
  if (perSecond < 90) state.SkipWithError("the sensors aren't heard");
  World::Reset();
  Config::Reset();
  Log::SetLevel(Log::Level::Info);
  state.SetLabel("aim: under 10 ms, 1 % of a core");
}
BENCHMARK(ASecondOf100Notifications)->Unit(benchmark::kMillisecond);

}  // namespace vorlix
