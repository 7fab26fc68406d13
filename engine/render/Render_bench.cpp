#include <benchmark/benchmark.h>
#include <epoxy/gl.h>
#include <fmt/core.h>

#include "engine/platform/Window.h"
#include "engine/render/Canvas2D.h"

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

/// Cards with a button and two texts on them: 500 widgets, as on the fullest pages.
static void RecordWidgets(Canvas2D& canvas, int round) {
  canvas.Begin({1920, 1080});
  canvas.Fill({0, 0, 1920, 1080}, {0.05f, 0.07f, 0.1f, 1});
  for (int i = 0; i < 125; ++i) {
    const Rect card{float(i % 5) * 380 + 20, float(i / 5) * 42 + 10, 360, 38};
    canvas.Box(card, {.Fill = {0.1f, 0.13f, 0.2f, 1}, .Radius = 10});
    canvas.Text(TextLayout(fmt::format("Rider {}", i), {.Size = 22}, {200, 30}), card.Min() + Vec2(16, 4));
    canvas.Box({card.X + 250, card.Y + 4, 100, 30}, {.Fill = {0, 0.9f, 1, 1}, .Radius = 15});
    canvas.Text(TextLayout(fmt::format("{} W", (i * 37 + round) % 400), {.Size = 20}, {90, 30}),
                card.Min() + Vec2(270, 4));
  }
}

static void RecordAPageOf500Widgets(benchmark::State& state) {
  Canvas2D canvas;
  int round = 0;
  for (auto _ : state) RecordWidgets(canvas, ++round);
  state.SetLabel("aim: under 1 ms");
}
BENCHMARK(RecordAPageOf500Widgets)->Unit(benchmark::kMillisecond);

/// Only what changed is drawn, so this is what a page costs while something on it moves.
static void DrawAPageOf500Widgets(benchmark::State& state) {
  static Window window({.OffScreen = true});
  const RenderTarget target(1920, 1080);
  Canvas2D canvas;
  RecordWidgets(canvas, 0);
  for (auto _ : state) {
    canvas.Draw(target);
    glFinish();
  }
  state.SetLabel("by software on all cores");
}
BENCHMARK(DrawAPageOf500Widgets)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace vorlix
