#include <benchmark/benchmark.h>

#include "engine/scene/World.h"
#include "engine/script/Interpreter.h"

namespace vorlix {
namespace {

struct BenchBike : Component {
  float speed = 0;
  void SetSpeed(float s) { speed = s; }
  static void Describe(Description<BenchBike>& type) { type.Operation("SetSpeed", &BenchBike::SetSpeed); }
};
const Registered<BenchBike> registered;

void CallFromAScript(benchmark::State& state) {
  constexpr int Calls = 1000;
  World::Reset();
  {
    Interpreter scripts;
    scripts.Load("Bench", "function Ride(bike) for i = 1, 1000 do bike:SetSpeed(i) end end");
    const Value bike = ToValue(Ref<BenchBike>(Object::Make("Bike").Add<BenchBike>()));
    auto ride = scripts.Evaluate("Ride", "Bench").AsFunction();
    while (state.KeepRunningBatch(Calls)) ride->Call({&bike, 1});
  }
  World::Reset();
  state.SetLabel("aim: under 0.3 us");
}
BENCHMARK(CallFromAScript);

}  // namespace
}  // namespace vorlix
