#include <benchmark/benchmark.h>
#include <simdjson.h>

#include "engine/reflect/Json.h"

namespace vorlix {
namespace {

/// About what a list of activities looks like: 200 records of 12 members.
struct BenchActivity {
  int64_t id = 1234567890123;
  std::string name = "Morning ride", route = "kestrel", start = "2025-06-11T08:00:00Z";
  float distance = 42.195f, speed = 31.7f, weight = 71.5f;
  int power = 245, cadence = 92, heartRate = 148;
  bool isValid = true;
  std::vector<int> zones{120, 900, 1400, 800, 200, 30, 2};
  static void Describe(Description<BenchActivity>& type) {
    type.Field("activity_id", &BenchActivity::id)
        .Field("activity_name", &BenchActivity::name)
        .Field("route_id", &BenchActivity::route)
        .Field("start_time", &BenchActivity::start)
        .Field("distance", &BenchActivity::distance)
        .Field("avg_speed", &BenchActivity::speed)
        .Field("weight", &BenchActivity::weight)
        .Field("avg_power", &BenchActivity::power)
        .Field("avg_cadence", &BenchActivity::cadence)
        .Field("avg_heart_rate", &BenchActivity::heartRate)
        .Field("is_valid", &BenchActivity::isValid)
        .Field("zones", &BenchActivity::zones);
  }
};
using Activities = std::vector<BenchActivity>;

/// The library alone: every value is looked at, none is kept.
void Visit(simdjson::dom::element value, size_t& sum) {
  if (value.is_object())
    for (auto [name, member] : value.get_object()) sum += name.size(), Visit(member, sum);
  else if (value.is_array())
    for (auto item : value.get_array()) Visit(item, sum);
  else if (std::string_view text; !value.get(text))
    sum += text.size();
  else if (double number; !value.get(number))
    sum += size_t(number);
}

void ReadJsonBare(benchmark::State& state) {
  const simdjson::padded_string text(ToJson(Activities(200)));
  for (auto _ : state) {
    simdjson::dom::parser parser;
    size_t sum = 0;
    Visit(parser.parse(text), sum);
    benchmark::DoNotOptimize(sum);
  }
  state.SetLabel("200 activities by the JSON library alone");
}
BENCHMARK(ReadJsonBare)->Unit(benchmark::kMicrosecond);

void ReadJson(benchmark::State& state) {
  const std::string text = ToJson(Activities(200));
  for (auto _ : state) benchmark::DoNotOptimize(FromJson<Activities>(text));
  state.SetLabel("into records; aim: under 400 us");
}
BENCHMARK(ReadJson)->Unit(benchmark::kMicrosecond);

void WriteJson(benchmark::State& state) {
  const Activities activities(200);
  for (auto _ : state) benchmark::DoNotOptimize(ToJson(activities));
  state.SetLabel("aim: under 400 us");
}
BENCHMARK(WriteJson)->Unit(benchmark::kMicrosecond);

void ReadMessagePack(benchmark::State& state) {
  const Bytes bytes = ToMessagePack(Activities(200));
  for (auto _ : state) benchmark::DoNotOptimize(FromMessagePack<Activities>(bytes));
  state.SetLabel("aim: under 400 us");
}
BENCHMARK(ReadMessagePack)->Unit(benchmark::kMicrosecond);

void WriteMessagePack(benchmark::State& state) {
  const Activities activities(200);
  for (auto _ : state) benchmark::DoNotOptimize(ToMessagePack(activities));
  state.SetLabel("aim: under 400 us");
}
BENCHMARK(WriteMessagePack)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace vorlix
