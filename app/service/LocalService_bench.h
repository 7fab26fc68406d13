// Starts the local service for a bench: the program beside this one, with what the packer made.
#pragma once
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <string>

#include "app/core/resources/Folders.h"
#include "engine/base/values/Text.h"

namespace vorlix {

class LocalService {
 public:
  static fs::path Content() { return fs::path(SOURCE_FOLDER) / "build/content"; }

  /// Keeps its data in the folder.
  explicit LocalService(const fs::path& folder) {
    const fs::path program = ProgramFolder() / "vorlix-service", log = folder / "service.log";
    fs::create_directories(folder);
    m_process = fork();
    if (m_process == 0) {
      if (!freopen(log.c_str(), "w", stdout)) _exit(1);
      execl(program.c_str(), "vorlix-service", "--port", "0", "--data", folder.c_str(), "--files", Content().c_str(),
            nullptr);
      _exit(1);
    }
    constexpr std::string_view Greeting = "Vorlix service at ";
    std::string said;
    for (int i = 0; i < 500 && !said.ends_with('\n'); ++i, usleep(10000)) said = ReadFile(log).value_or("");
    if (!said.starts_with(Greeting)) throw std::runtime_error("the local service doesn't start");
    m_address = Trim(said.substr(Greeting.size()));
  }
  ~LocalService() {
    for (auto* name : {ForAddress, ForPackaged, ForDevices, ForData}) unsetenv(name);  // the next bench has its own
    kill(m_process, SIGTERM);
    waitpid(m_process, nullptr, 0);
  }
  LocalService(const LocalService&) = delete;

  const std::string& Address() const { return m_address; }
  /// As long as it runs, an app in this program signs in here and keeps its data in that folder.
  void Serve(const fs::path& data) const {
    setenv(ForAddress, m_address.c_str(), 1);
    setenv(ForPackaged, (Content() / "packaged").c_str(), 1);
    setenv(ForDevices, "simulated", 1);
    setenv(ForData, data.c_str(), 1);
  }
  /// Seconds that it has kept a processor busy.
  double BusySeconds() const {
    std::string line;
    std::getline(std::ifstream(fmt::format("/proc/{}/stat", m_process)), line);
    const auto fields = Split(line, " ");
    return fields.size() < 15 ? 0 : (std::stod(fields[13]) + std::stod(fields[14])) / double(sysconf(_SC_CLK_TCK));
  }

 private:
  static constexpr const char *ForAddress = "VORLIX_SERVICE_ADDRESS", *ForPackaged = "VORLIX_PACKAGED_FOLDER",
                              *ForDevices = "VORLIX_DEVICES", *ForData = "VORLIX_DATA_FOLDER";
  pid_t m_process;
  std::string m_address;
};

}  // namespace vorlix
