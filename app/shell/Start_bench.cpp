#include <benchmark/benchmark.h>
#include <signal.h>
#include <stdlib.h>
#include <sys/wait.h>
#include <unistd.h>

#include "app/core/Folders.h"
#include "app/shell/AppLoop.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/Text.h"
#include "engine/journey/NewApp.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

fs::path Content() { return fs::path(SOURCE_FOLDER) / "build/content"; }

/// The local service beside this program, with what the packer made.
class LocalService {
 public:
  explicit LocalService(const fs::path& folder) {
    const fs::path programs = fs::read_symlink("/proc/self/exe").parent_path();
    const fs::path log = folder / "service.log";
    fs::create_directories(folder);
    m_process = fork();
    if (m_process == 0) {
      if (!freopen(log.c_str(), "w", stdout)) _exit(1);
      execl((programs / "vorlix-service").c_str(), "vorlix-service", "--port", "0", "--data", folder.c_str(), "--files",
            Content().c_str(), nullptr);
      _exit(1);
    }
    constexpr std::string_view Greeting = "Vorlix service at ";
    std::string said;
    for (int i = 0; i < 500 && !said.ends_with('\n'); ++i, usleep(10000)) said = ReadFile(log).value_or("");
    if (!said.starts_with(Greeting)) throw std::runtime_error("the local service doesn't start");
    setenv("VORLIX_SERVICE_ADDRESS", std::string(Trim(said.substr(Greeting.size()))).c_str(), 1);
    setenv("VORLIX_PACKAGED_FOLDER", (Content() / "packaged").c_str(), 1);
    setenv("VORLIX_DEVICES", "simulated", 1);
  }
  ~LocalService() {
    kill(m_process, SIGTERM);
    waitpid(m_process, nullptr, 0);
  }

 private:
  pid_t m_process;
};

/// As the program does it, with a window that nobody sees.
void StartUntilSignIn(const fs::path& data) {
  Config::Load(Content() / "vorlix.conf");
  Settings::Open(data / "settings.json");
  AppLoop loop({.OffScreen = true});
  StartApp();
  for (Stopwatch watch; !World::Find("Page_SignIn"); loop.RunFrame())
    if (watch.Seconds() > 60) throw std::runtime_error("the sign-in page doesn't come");
}

}  // namespace

static void StartToSignInPage(benchmark::State& state) {
  state.SetLabel("aim: under 1 s");
  const fs::path folder = fs::temp_directory_path() / fmt::format("vorlix-bench-{}", getpid());
  {
    LocalService service(folder / "service");
    setenv("VORLIX_DATA_FOLDER", folder.c_str(), 1);
    StartUntilSignIn(folder);  // the first one downloads everything
    for (auto _ : state) {
      state.PauseTiming();
      NewApp();
      state.ResumeTiming();
      StartUntilSignIn(folder);
    }
    NewApp();
  }
  fs::remove_all(folder);
}
BENCHMARK(StartToSignInPage)->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace vorlix
