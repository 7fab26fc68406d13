#include <benchmark/benchmark.h>

#include "engine/scene/World.h"
#include "engine/stage/Camera.h"
#include "engine/stage/Model.h"

namespace vorlix {
namespace {

/// Rolls along and turns its wheels and cranks.
struct Rider : Component {
  Object* parts[20];
  float turn = 0;
  void OnCreated() override {
    static const MeshPtr box = MeshBuilder().Box({0.1f, 0.4f, 0.1f}).Finish();
    for (int i = 0; i < 20; ++i) {
      parts[i] = &Object::Make("Part", i % 4 ? parts[i - 1] : &GetObject());
      parts[i]->SetPosition({0, 0.3f, 0});
      parts[i]->Add<Model>().Body = box;
    }
  }
  void OnFixedStep() override {
    turn += 1;
    GetObject().SetPosition(GetObject().GetPosition() + Vec3(0, 0, 0.001f));
    for (int i = 0; i < 20; i += 2) parts[i]->SetAngles({turn, 0, 0});
  }
};

/// All but the drawing itself: 500 things by the road and 40 riders of 20 parts each.
void FrameOfARideWithoutDrawing(benchmark::State& state) {
  World::Reset();
  const MeshPtr tree = MeshBuilder().Cone(1, 0, 4).Finish(), house = MeshBuilder().Box({8, 6, 5}).Finish();
  auto& scenery = Object::Make("Scenery");
  for (int i = 0; i < 500; ++i) {
    auto& thing = Object::Make("Thing", &scenery);
    thing.SetPosition({i % 2 ? 8.f : -8.f, 0, float(i)});
    thing.Add<Model>().Body = i % 10 ? tree : house;
  }
  for (int i = 0; i < 40; ++i) {
    auto& rider = Object::Make("Rider");
    rider.SetPosition({float(i % 4), 0, float(i) * 2 + 4});
    rider.Add<Rider>();
  }
  auto& camera = Object::Make("Main Camera").Add<Camera>();
  for (auto _ : state) {
    World::RunFrame(1 / 60.0);
    const SeenWorld shared;
    benchmark::DoNotOptimize(SeenWorld::Get().Choose(camera.GetLens(), 1280, 720));
  }
  World::Reset();
  state.SetLabel("aim: under 1 ms");
}
BENCHMARK(FrameOfARideWithoutDrawing)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace vorlix
