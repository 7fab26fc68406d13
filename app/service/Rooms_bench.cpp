// A room of 100 riders who tell five times a second where they are.
#include <benchmark/benchmark.h>

#include <thread>

#include "app/service/LocalService_bench.h"
#include "engine/net/Http.h"
#include "engine/reflect/Json.h"
#include "sport/rooms/RoomConnection.h"
#include "sport/service/Riders.h"

namespace vorlix {
namespace {

constexpr int Riders = 100;
constexpr double UpdateGap = 0.2, RideSeconds = 4;

double Now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

struct BenchRider : RoomListener {
  RoomConnection connection{*this};
  int member = 0;
  bool isIn = false, isMeasuring = false;
  double next = 0;
  std::vector<double>* delays = nullptr;

  void DebugReturn(Log::Level, const std::string&) override {}
  void OnOperationResponse(const RoomMessage&) override {}
  void OnStatusChanged(RoomStatus status) override {
    if (status == RoomStatus::Connect) connection.EstablishEncryption();
    isIn = status == RoomStatus::EncryptionEstablished;
  }
  void OnEvent(const RoomMessage& event) override {
    if (!isMeasuring || event.Code != uint8_t(VorlixEventCode::RidersMoved)) return;
    const double now = Now();
    for (const auto& rider : FromJson<std::vector<RideSyncData>>(event["1"].ToText()))
      if (rider.DataTime > 0) delays->push_back(now - std::floor(now / 1000) * 1000 - rider.DataTime / 1e6);
  }
  void Move(double now) {
    next = now + UpdateGap;
    const RideSyncData update{.Distance = float(now),
                              .Speed = 40,
                              .Power = 250,
                              .Point = 12,
                              .Step = 500,
                              .DataTime = int((now - std::floor(now / 1000) * 1000) * 1e6)};
    connection.SendOperation(VorlixOperationCode::UpdateRide, Value::Object({{"0", ToJson(update, JsonStyle::Plain)}}),
                             true);
  }
};

struct RoomFigures {
  double busy = 0, delay = 0;  // s in each second; s at the 99th percentile
};

RoomFigures RideTogether() {
  setenv("VORLIX_SERVICE_ADMIN", "bench", 1);
  const fs::path folder = fs::temp_directory_path() / ("vorlix-rooms-" + std::to_string(getpid()));
  RoomFigures figures;
  {
    LocalService service(folder);
    auto version = Http::Get(service.Address() + "/version/Linux/latest");
    version->Send();
    while (!version->IsDone()) Http::Poll(0.01);
    const Value server = FromJson(version->Reply)["response_data"]["version_server_list"].At(0);
    std::vector<double> delays;
    std::vector<std::unique_ptr<BenchRider>> riders;
    for (int i = 1; i <= Riders; ++i) {
      auto& rider = *riders.emplace_back(std::make_unique<BenchRider>());
      rider.isMeasuring = i % 10 == 0, rider.delays = &delays;
      const Value data = Value::Object(
          {{"MemberID", i}, {"RideID", "bench"}, {"Mode", "FreeRide"}, {"Token", "bench"}, {"Moves", true}});
      rider.connection.Connect("127.0.0.1:" + server["server_game_port"].ToText(), "Vorlix", ToJson(data));
    }
    auto serve = [&](double seconds, bool isRiding) {
      for (double end = Now() + seconds; Now() < end; std::this_thread::sleep_for(std::chrono::microseconds(500)))
        for (auto& rider : riders) {
          rider->connection.Service();
          if (const double now = Now(); isRiding && rider->isIn && now >= rider->next) rider->Move(now);
        }
    };
    serve(0.5, false);
    for (size_t i = 0; i < riders.size(); ++i) riders[i]->next = Now() + UpdateGap * double(i) / Riders;
    delays.clear();
    const double before = service.BusySeconds();
    serve(RideSeconds, true);
    figures.busy = (service.BusySeconds() - before) / RideSeconds;
    if (delays.empty()) throw std::runtime_error("nobody heard of anybody");
    const auto late = delays.begin() + std::ptrdiff_t(double(delays.size()) * 0.99);
    std::nth_element(delays.begin(), late, delays.end());
    figures.delay = *late;
  }
  Delete(folder);
  return figures;
}
const RoomFigures& Figures() {
  static const RoomFigures figures = RideTogether();
  return figures;
}

void Show(benchmark::State& state, double RoomFigures::*figure, const char* aim) {
  for (auto _ : state) state.SetIterationTime(Figures().*figure);
  state.SetLabel(aim);
}
void RoomOf100_BusyInASecond(benchmark::State& state) { Show(state, &RoomFigures::busy, "aim: under 100 ms"); }
void RoomOf100_UpdateReachesOthers99(benchmark::State& state) { Show(state, &RoomFigures::delay, "aim: under 20 ms"); }
BENCHMARK(RoomOf100_BusyInASecond)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(RoomOf100_UpdateReachesOthers99)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace vorlix
