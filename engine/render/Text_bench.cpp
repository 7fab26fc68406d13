#include <benchmark/benchmark.h>

#include "engine/render/TextLayout.h"

namespace vorlix {

static void LayOutALabel(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(TextLayout("Average power 245 W", {.Size = 32}, {400, 60}));
  state.SetLabel("aim: under 3 us");
}
BENCHMARK(LayOutALabel)->Unit(benchmark::kMicrosecond);

static void MeasureALabel(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(TextLayout::PreferredWidth("Average power 245 W", {.Size = 32}));
  state.SetLabel("aim: under 2 us");
}
BENCHMARK(MeasureALabel)->Unit(benchmark::kMicrosecond);

}  // namespace vorlix
