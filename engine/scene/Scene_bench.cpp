#include <benchmark/benchmark.h>

#include "engine/scene/World.h"

namespace vorlix {
namespace {

struct Turning : Component {
  float angle = 0;
  void OnFrame() override { angle += 1; }
  void Add() { angle += 1; }
};

Step Wait(StepOwner&, double seconds) { co_await Seconds(seconds); }

/// A ride's length, in which nothing is there but time.
void FortyMinutesOfAnEmptyScene(benchmark::State& state) {
  World::Reset();
  for (auto _ : state)
    for (int frame = 0; frame < 40 * 60 * 60; ++frame) World::RunFrame(1 / 60.0);
  state.SetLabel("aim: under 1 s");
}
BENCHMARK(FortyMinutesOfAnEmptyScene)->Unit(benchmark::kMillisecond);

void FrameWith10000Components(benchmark::State& state) {
  World::Reset();
  for (int i = 0; i < 10000; ++i) Object::Make("Wheel").Add<Turning>();
  World::RunFrame(0.001);
  for (auto _ : state) World::RunFrame(0.001);
  World::Reset();
  state.SetLabel("aim: under 0.3 ms");
}
BENCHMARK(FrameWith10000Components)->Unit(benchmark::kMicrosecond);

void FrameWith2000WaitingSteps(benchmark::State& state) {
  World::Reset();
  StepOwner owner;
  for (int i = 0; i < 2000; ++i) Wait(owner, 1e9);
  for (auto _ : state) World::RunFrame(0.001);
  World::Reset();
  state.SetLabel("aim: under 0.1 ms");
}
BENCHMARK(FrameWith2000WaitingSteps)->Unit(benchmark::kMicrosecond);

/// A page of 40 rows with 10 things each; the last one's last is looked up.
void FindByPath(benchmark::State& state) {
  World::Reset();
  auto& list = Object::Make("List", &Object::Make("Page"));
  for (int row = 0; row < 40; ++row)
    for (int thing = 0; thing < 10; ++thing) {
      auto* parent = list.Find("Row" + std::to_string(row));
      Object::Make("Text" + std::to_string(thing), parent ? parent : &Object::Make("Row" + std::to_string(row), &list));
    }
  for (auto _ : state) benchmark::DoNotOptimize(World::Find("Page/List/Row39/Text9"));
  World::Reset();
  state.SetLabel("aim: under 0.5 us");
}
BENCHMARK(FindByPath);

void EventWith10Listeners(benchmark::State& state) {
  World::Reset();
  Event<> event;
  auto& wheel = Object::Make("Wheel").Add<Turning>();
  for (int i = 0; i < 10; ++i) event.Add({&wheel, &Turning::Add});
  for (auto _ : state) event.Raise();
  World::Reset();
  state.SetLabel("aim: under 0.3 us");
}
BENCHMARK(EventWith10Listeners);

}  // namespace
}  // namespace vorlix
