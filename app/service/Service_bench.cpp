#include <benchmark/benchmark.h>

#include "app/service/LocalService_bench.h"
#include "app/service/VorlixDomain.h"
#include "engine/base/Config.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

void Finish() {
  while (Http::InFlight()) Http::Poll(0.001), World::RunFrame(0.001);
  World::RunFrame(0.001);
}

VorlixDomain& SignIn(const std::string& address) {
  Config::Set("service.local", address);
  auto& domain = Object::Make("VorlixDomain").Add<VorlixDomain>();
  ServerInfo server;
  server.ID = server.Status = 1;
  server.RequestDNS = address;
  domain.AppInfo.ServerList = {server};
  domain.SetMinServerLocation();
  GeneralLoginRequest login;
  login.Account = "rider";
  login.OriginPassword = "ride1234";
  domain.Login(login, [&](const AccountResponse& answer) { domain.VorlixToken = answer.Token; });
  Finish();
  if (domain.VorlixToken.empty()) throw std::runtime_error("the sample rider can't sign in");
  return domain;
}

/// Each asks for the member's profile, with a token to check, a look into the store and a record to read.
void AThousandSmallRequests(benchmark::State& state) {
  constexpr int Requests = 1000;
  const fs::path folder = fs::temp_directory_path() / fmt::format("vorlix-requests-{}", getpid());
  int answers = 0;
  {
    LocalService service(folder);
    NewApp();
    SignIn(service.Address());
    for (auto _ : state) {
      for (int i = 0; i < Requests; ++i)
        VorlixDomain::GetMemberProfile([&](const MemberProfile&) { ++answers; }, Action<int>());
      Finish();
    }
    NewApp();
  }
  fs::remove_all(folder);
  if (answers != Requests * state.iterations()) state.SkipWithError("some requests weren't answered");
  state.SetLabel("aim: under 1 s");
}
BENCHMARK(AThousandSmallRequests)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace vorlix
