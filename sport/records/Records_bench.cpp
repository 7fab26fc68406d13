#include <benchmark/benchmark.h>

#include "sport/records/ActivityDataReader.h"
#include "sport/records/FitFileHandler.h"
#include "sport/records/RecordFileIO.h"

namespace vorlix {
namespace {

const fs::path folder = fs::temp_directory_path() / "vorlix-records-bench";

RecordFileIO Begun() {
  RecordFileIO file(folder);
  file.CreareFile("1", "20240301083015");
  file.SetDate(DateTime::Of(2024, 3, 1, 8, 30, 15));
  file.CloseWriter();
  return file;
}

RecordField Second(int t) {
  RecordField data{-404070523, 1804000000, 12 + t % 100 * 0.1f, 140, 90, t * 10.f, 36, uint16_t(200 + t % 50)};
  data.TotalTime = float(t);
  return data;
}

const ActivityFile& TenHours() {
  static const ActivityFile ride = [] {
    auto file = Begun();
    for (int t = 0; t < 36000; ++t) file.SetRawDataWithGeo(Second(t));
    auto read = *ActivityDataReader::ReadActivityFile(file.GetFilePath());
    Delete(folder);
    return read;
  }();
  return ride;
}

void RecordOneSample(benchmark::State& state) {
  auto file = Begun();
  int t = 0;
  for (auto _ : state) file.SetRawDataWithGeo(Second(++t));
  state.SetLabel("aim: under 20 us");
  Delete(folder);
}
BENCHMARK(RecordOneSample);

void StatisticsOfTenHours(benchmark::State& state) {
  auto& ride = TenHours();
  for (auto _ : state) benchmark::DoNotOptimize(ActivityDataReader::ConvertToNetworkData(ride.record));
  state.SetLabel("aim: under 100 ms with the next");
}
BENCHMARK(StatisticsOfTenHours)->Unit(benchmark::kMillisecond);

void FitOfTenHours(benchmark::State& state) {
  auto ride = ActivityDataReader::ConvertToNetworkData(TenHours().record);
  for (auto _ : state) benchmark::DoNotOptimize(FitFileHandler::ConvertToFitFormat(ride, {}));
  state.SetLabel("aim: under 100 ms with the last");
}
BENCHMARK(FitOfTenHours)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace vorlix
