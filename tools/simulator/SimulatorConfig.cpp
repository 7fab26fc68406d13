#include "tools/simulator/SimulatorConfig.h"

#include "app/core/resources/Folders.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/reflect/Json.h"

namespace vorlix::VorlixSimulatorSpace {
namespace {

std::string NameOfChoice(int choice) {
  return choice == int(ServerSelect::Test)         ? "simulator.test"
         : choice == int(ServerSelect::Production) ? "simulator.production"
                                                   : "";
}

template <class T>
T ReadConfig(const char* name, const char* kind, T otherwise) {
  const fs::path file = ConfigFolder() / name;
  const auto text = ReadFile(file);
  if (text && FromJson(*text).IsNull()) throw std::runtime_error(file.string() + " is empty");
  if (text) return FromJson<T>(*text);
  Log::Warning("{}設定檔不存在 {}", kind, file.string());
  return otherwise;
}

}  // namespace

fs::path ConfigFolder() {
  const std::string folder = Config::Get("simulator.folder");
  return folder.empty() ? PackagedFolder() / "VorlixSimulatorConfig" : fs::path(folder);
}

int loadServerConfig() { return ReadConfig<ServerConfig>("ServerConfig.json", "Server", {}).serverSelect; }
std::vector<SimulatedLoginInfo> LoadAccounts() {
  return ReadConfig<std::vector<SimulatedLoginInfo>>("PlayerAccounts.json", "Account", {});
}

std::string requestServer(int choice) {
  const std::string name = NameOfChoice(choice);
  return name.empty() ? "" : Config::Get(name);
}

ServerInfo serverInfo(int choice) {
  const std::string name = NameOfChoice(choice), address = name.empty() ? "" : Config::Get(name + ".game");
  ServerInfo server;
  const size_t colon = address.rfind(':');
  if (colon == address.npos) return server;
  server.GameIP = address.substr(0, colon);
  server.GamePort = int(ParseInteger(address.substr(colon + 1)).value_or(0));
  return server;
}

void ServerConfig::Describe(Description<ServerConfig>& type) { type.Field("serverId", &ServerConfig::serverSelect); }
void SimulatedLoginInfo::Describe(Description<SimulatedLoginInfo>& type) {
  type.Offers<&SimulatedLoginInfo::account, &SimulatedLoginInfo::powerLow, &SimulatedLoginInfo::powerHigh>();
}

}  // namespace vorlix::VorlixSimulatorSpace
