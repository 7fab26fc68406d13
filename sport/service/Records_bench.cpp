#include <benchmark/benchmark.h>
#include <simdjson.h>

#include "engine/reflect/Json.h"
#include "sport/service/Uploads.h"

namespace vorlix {
namespace {

SegmentRankListInfo RankingOf500() {
  SegmentRankListInfo list;
  list.TotalRanks = 500;
  for (int i = 0; i < 500; ++i) {
    SegmentRankInfo row;
    row.Record.RecordID = "2506110800" + std::to_string(i);
    row.Record.SegmentID = "route_lagoon_Full";
    row.Record.MemberID = 1000 + i;
    row.Record.StartTime = DateTime::Of(2025, 6, 11, 8);
    row.Record.Duration = 1800.5f + float(i);
    row.Record.Distance = 20.4f;
    row.Ranking = row.Index = i;
    row.DisplayName = "Rider " + std::to_string(i);
    row.Country = "TW";
    row.Weight = 71.5f;
    list.Ranks.push_back(row);
  }
  return list;
}

/// A sample a second, each of about 30 bytes.
LocalRecordData RideOf5Hours() {
  LocalRecordData ride;
  ride.ID = 250611080000000042;
  ride.Title = "route_lagoon";
  ride.CreateTime = DateTime::Of(2025, 6, 11, 8);
  for (int i = 0; i < 5 * 3600 * 30; ++i) ride.RawDatas.push_back(uint8_t(i * 31 >> 3));
  return ride;
}

void ParseBare(benchmark::State& state, const std::string& json) {
  const simdjson::padded_string text(json);
  for (auto _ : state) {
    simdjson::dom::parser parser;
    benchmark::DoNotOptimize(parser.parse(text).value());
  }
  state.SetLabel("by the JSON library alone, without records");
}

void ReadRankingBare(benchmark::State& state) { ParseBare(state, ToJson(RankingOf500())); }
BENCHMARK(ReadRankingBare)->Unit(benchmark::kMicrosecond);

void ReadRanking(benchmark::State& state) {
  const std::string text = ToJson(RankingOf500());
  for (auto _ : state) benchmark::DoNotOptimize(FromJson<SegmentRankListInfo>(text));
  state.SetLabel("500 rows; aim: under 4 ms");
}
BENCHMARK(ReadRanking)->Unit(benchmark::kMicrosecond);

void ReadRideBare(benchmark::State& state) { ParseBare(state, ToJson(RideOf5Hours())); }
BENCHMARK(ReadRideBare)->Unit(benchmark::kMicrosecond);

void ReadRide(benchmark::State& state) {
  const std::string text = ToJson(RideOf5Hours());
  for (auto _ : state) benchmark::DoNotOptimize(FromJson<LocalRecordData>(text));
  state.SetLabel("5 hours; aim: under 16 ms, a frame");
}
BENCHMARK(ReadRide)->Unit(benchmark::kMicrosecond);

void PackRide(benchmark::State& state) {
  const LocalRecordData ride = RideOf5Hours();
  for (auto _ : state) benchmark::DoNotOptimize(ToMessagePack(ride));
  state.SetLabel("5 hours; aim: under 4 ms");
}
BENCHMARK(PackRide)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace vorlix
