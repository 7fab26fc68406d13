#include <benchmark/benchmark.h>

#include "engine/reflect/Json.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

/// 40 km with a point every 5 m, bends and hills.
static std::string LongRoad() {
  ErRoadInfo road;
  DVec3 at(0);
  for (int i = 0; i < 8000; ++i) {
    double angle = std::sin(i * 0.03) + std::sin(i * 0.0021) * 2;
    DVec3 forward(std::sin(angle), 0, std::cos(angle)), right(forward.z, 0, -forward.x);
    at += forward * 5.0;
    at.y = 200 + 150 * std::sin(i * 0.004);
    road.Datas.push_back({at, at + right * 3.5, at - right * 3.5, at + right * 3.0, 4});
  }
  auto& properties = road.MainProperties.SubProperties;
  properties.Anchor = {{0.4f, 0.8f}, {0, 0}};
  properties.Segments.emplace();
  for (int point = 20; point < 8000; point += 400) properties.Segments->push_back({point});
  return ToJson(road);
}

static void LoadARoadOf40Kilometres(benchmark::State& state) {
  std::string json = LongRoad();
  for (auto _ : state) {
    ErSmoothRoad road;
    road.LoadJson(json, DisplayMode::Dashboard, SportMode::Cycling);
    benchmark::DoNotOptimize(road.GetLoopDistance());
  }
}
BENCHMARK(LoadARoadOf40Kilometres)->Unit(benchmark::kMillisecond);

static void RoadQuestionsOf1000Riders(benchmark::State& state) {
  ErSmoothRoad road;
  road.LoadJson(LongRoad(), DisplayMode::Dashboard, SportMode::Cycling);
  float sum = 0;
  for (auto _ : state)
    for (int rider = 0; rider < 1000; ++rider) {
      int i = rider * 37;
      float angle;
      sum += road.GetRot(i, road.GetPoint(i, 300), angle).w + angle;
      sum += road.GetDetailDistance(i, 300) + road.GetRemainingDistance(i) + road.GetEle(i, 300);
      sum += road.GetSlop(i) + road.GetSlop(i, 300, 10) + road.GetElevationGain(20, i);
      sum += float(road.GetNextSegmentPoint(i) + road.CheckSegmentIndex(i) + road.CheckRoadTypeIndex(i));
    }
  benchmark::DoNotOptimize(sum);
}
BENCHMARK(RoadQuestionsOf1000Riders)->Unit(benchmark::kMicrosecond);

}  // namespace vorlix
