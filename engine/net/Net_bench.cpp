#include <arpa/inet.h>
#include <benchmark/benchmark.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/base/Files.h"
#include "engine/net/Http.h"
#include "engine/net/Settings.h"

namespace vorlix {

static void FrameWith300RequestsInFlight(benchmark::State& state) {
  // Connections come to stand, but nobody answers.
  int listening = socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in place{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
  socklen_t size = sizeof place;
  bind(listening, reinterpret_cast<sockaddr*>(&place), size);
  listen(listening, 64);
  getsockname(listening, reinterpret_cast<sockaddr*>(&place), &size);
  for (int i = 0; i < 300; ++i) Http::Get(fmt::format("http://127.0.0.1:{}/", ntohs(place.sin_port)))->Send();
  for (int i = 0; i < 20; ++i) Http::Poll(0.001);
  for (auto _ : state) Http::Poll();
  Http::Reset();
  close(listening);
  state.SetLabel("aim: under 0.1 ms");
}
BENCHMARK(FrameWith300RequestsInFlight)->Unit(benchmark::kMicrosecond);

static void SaveARideInTheSettings(benchmark::State& state) {
  fs::path folder = fs::temp_directory_path() / "vorlix-settings-bench";
  Settings::Open(folder / "settings.json");
  for (int i = 0; i < 100; ++i) Settings::SetInt("setting " + std::to_string(i), i);
  char kind = 0;
  for (auto _ : state) Settings::SetText("ride", std::string(20000, char('a' + ++kind % 26)));
  Settings::Open("");
  Delete(folder);
  state.SetLabel("aim: under 1 ms");
}
BENCHMARK(SaveARideInTheSettings)->Unit(benchmark::kMicrosecond);

}  // namespace vorlix
