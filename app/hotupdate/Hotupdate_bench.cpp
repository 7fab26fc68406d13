#include <benchmark/benchmark.h>

#include "app/hotupdate/Modules.h"
#include "app/hotupdate/VorlixLogic.h"
#include "engine/base/Files.h"

namespace vorlix {
namespace {

/// A module in front of the library that the app is delivered with.
template <class Module>
class LoadedModule {
 public:
  explicit LoadedModule(const std::string& library) {
    const fs::path folder = fs::path(SOURCE_FOLDER) / "logic" / library;
    m_scripts.Load(library, ReadFile(folder / (library + ".lua")).value());
    Module::Instance().Init(&m_scripts);
  }
  ~LoadedModule() { Module::Instance().Init(nullptr); }
  Module* operator->() { return &Module::Instance(); }

 private:
  Interpreter m_scripts{VorlixLogic::LongestScript};
};

void CallAScriptWithThreeNumbers(benchmark::State& state) {
  LoadedModule<GroupRideModule> rides("LogicGroupRide");
  float speed = 30;
  for (auto _ : state) benchmark::DoNotOptimize(speed += rides->SpeedBoost(speed, 32, 4));
  state.SetLabel("aim: under 0.3 us");
}
BENCHMARK(CallAScriptWithThreeNumbers);

/// What a ride asks of the speed model in each frame.
void SpeedModelOneFrameByScript(benchmark::State& state) {
  LoadedModule<PowerSpeedModule> model("HotfixPowerSpeed");
  model->SetRiderWeight(75);
  model->SetBikeWeight(9);
  float speed = 0, grade = 0;
  for (auto _ : state) {
    model->SetCrr(0.004f);
    model->SetAirDiscount(1);
    model->SetWind(1);
    model->SetGrade(grade = grade > 9 ? -9 : grade + 0.01f);
    benchmark::DoNotOptimize(model->CalculateCadence(speed, 75, grade));
    benchmark::DoNotOptimize(model->GetSteadySpeed(200));
    benchmark::DoNotOptimize(speed = model->GetInertiaSpeed(speed, 200, 1 / 60.f));
  }
  state.SetLabel("aim: under 50 us");
}
BENCHMARK(SpeedModelOneFrameByScript);

}  // namespace
}  // namespace vorlix
