#include <benchmark/benchmark.h>

#include "sport/speed/HotfixPowerSpeed.h"

namespace vorlix {

static void SpeedModelOneFrame(benchmark::State& state) {
  HotfixPowerSpeed model;
  model.SetRiderWeight(75);
  model.SetBikeWeight(9);
  float speed = 0, grade = 0;
  for (auto _ : state) {
    model.SetCrr(0.004f);
    model.SetAirDiscount(1);
    model.SetWind(1);
    model.SetGrade(grade = grade > 9 ? -9 : grade + 0.01f);
    benchmark::DoNotOptimize(HotfixPowerSpeed::CalculateCadence(speed, 75, grade));
    benchmark::DoNotOptimize(speed = model.GetInertiaSpeed(speed, 200, 1 / 60.f));
  }
}
BENCHMARK(SpeedModelOneFrame);

}  // namespace vorlix
