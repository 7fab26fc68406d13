#include <benchmark/benchmark.h>

#include "engine/base/Log.h"
#include "tools/pack/Wardrobe_test.h"

namespace vorlix {
namespace {

/// What forty riders cost each frame before anything is drawn: their movement, and handing it to the renderer.
void FortyRiders(benchmark::State& state) {
  Log::SetLevel(Log::Level::Error);
  Wardrobe wardrobe;
  std::vector<DressedFigure*> figures;
  for (int i = 0; i < 40; ++i) {
    auto& place = Object::Make("Rider");
    place.SetPosition({float(i % 4), 0, float(i) * 2});
    const MemberAppearance wear{.JerseyId = 1201 + i % 8, .BikeId = 10001 + i % 3};
    auto* rider = EquipmentManager::CreateRiderModel(1 + i % 3, 1 + i % 2, i % 4, wear, false, &place, true);
    auto* animator = rider->Get<Animator>();
    animator->SetFloat("speed", 35), animator->SetFloat("freq", 88), animator->SetFloat("power", 80);
    animator->GetBone(HumanBone::Head);  // for the tag above it
    figures.push_back(rider->Get<DressedFigure>());
  }
  World3D world;
  for (auto _ : state) {
    World::RunFrame(1 / 60.0);
    world.Begin();
    for (auto* figure : figures) figure->AddTo(world);
  }
  Log::SetLevel(Log::Level::Info);
  state.SetLabel("aim: under 0.5 ms");
}
BENCHMARK(FortyRiders)->Unit(benchmark::kMillisecond);

/// A figure that's shaped while somebody looks at it from close by.
void StepOfASlider(benchmark::State& state) {
  Log::SetLevel(Log::Level::Error);
  Wardrobe wardrobe;
  auto* rider = EquipmentManager::CreateRiderModel(1, 1, 0, {}, true, nullptr, true);
  int step = 0;
  for (auto _ : state) {
    rider->f_Deformer("Waist", float(++step % 100));
    benchmark::DoNotOptimize(rider->Get<DressedFigure>()->GetBody());
  }
  Log::SetLevel(Log::Level::Info);
  state.SetLabel("aim: under 5 ms");
}
BENCHMARK(StepOfASlider)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace vorlix
