// Which service the bots use, and who they are: "ServerConfig.json" and "PlayerAccounts.json" in one folder. Addresses
// and the administrator's code are settings: "simulator.test", "simulator.production" and "service.admin"; the rooms
// are at "simulator.test.game" and "simulator.production.game", like 127.0.0.1:4534.
#pragma once
#include "engine/base/Files.h"
#include "sport/service/Accounts.h"

namespace vorlix::VorlixSimulatorSpace {

enum class ServerSelect { Test, Production };  // any other number: no service

struct ServerConfig {
  int serverSelect = 0;
  static void Describe(Description<ServerConfig>& type);
};

/// One bot: an account and the watts between which it rides. A password may stand there too; nobody needs it.
struct SimulatedLoginInfo {
  std::string account;
  int powerLow = 0, powerHigh = 0;
  static void Describe(Description<SimulatedLoginInfo>& type);
};

/// "simulator.folder", else the folder "VorlixSimulatorConfig" of what came with the program.
fs::path ConfigFolder();
/// A missing file is said in the log: then it's the test service, and there are no accounts. A broken one raises an
/// error.
int loadServerConfig();
std::vector<SimulatedLoginInfo> LoadAccounts();
std::string requestServer(int choice);
ServerInfo serverInfo(int choice);

}  // namespace vorlix::VorlixSimulatorSpace
