// Bots for a race or a group ride of a service.
#include <csignal>
#include <iostream>
#include <thread>

#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/DrivenClock.h"
#include "engine/base/MainThread.h"
#include "engine/base/values/Numbers.h"
#include "engine/net/Http.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"
#include "engine/stage/Screen.h"
#include "sport/roads/RoadSurfaceConfig.h"
#include "tools/routes/plan/RoadMaker.h"
#include "tools/simulator/BotRace.h"
#include "tools/simulator/Company.h"

using namespace vorlix;
using namespace vorlix::VorlixSimulatorSpace;

namespace {

constexpr const char* UsualService = "http://127.0.0.1:4520";
constexpr const char* Help =
    R"(vorlix-simulator (--race ID | --group-ride NUMBER | --company) [--service ADDRESS] [--bots N] [--record] [--again]
                 [--data FOLDER] [--files FOLDER] [--window] [--follow FD]

Lets bots ride a race or a group ride of a service; with --company in each that opens its doors. The service lets them
in when both were started with the same code in VORLIX_SERVICE_ADMIN.

  --service ADDRESS  default http://127.0.0.1:4520
  --bots N           how many ride; default 10, at most as many as there are accounts
  --record           they send their rides when they've finished
  --again            they start once more after the finish
  --data FOLDER      where they keep their rides until then; default out/bots
  --files FOLDER     accounts and routes: default is this project's folder
  --window           shows the panel, and waits for its switches and buttons
  --follow FD        a journey's time: comes through that socket
)";

struct Options {
  std::string race, service;  // none: what the configuration says
  fs::path data = "out/bots", files = ".";
  bool isCompany = false, isGroupRide = false, isRecording = false, isAgain = false, hasWindow = false;
  size_t bots = 10;
  int follow = -1;
};

std::optional<Options> ReadOptions(int count, char** values) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string_view name = values[i];
    if (name == "--company") {
      options.isCompany = true;
      continue;
    }
    if (name == "--record" || name == "--again" || name == "--window") {
      (name == "--record" ? options.isRecording : name == "--again" ? options.isAgain : options.hasWindow) = true;
      continue;
    }
    if (i + 1 == count) return {};
    const std::string value = values[++i];
    if (name == "--race" || name == "--group-ride")
      options.race = value, options.isGroupRide = name == "--group-ride";
    else if (name == "--service")
      options.service = value;
    else if (name == "--data")
      options.data = value;
    else if (name == "--files")
      options.files = value;
    else if (name == "--bots" && ParseInteger(value))
      options.bots = size_t(*ParseInteger(value));
    else if (name == "--follow" && ParseInteger(value))
      options.follow = int(*ParseInteger(value));
    else
      return {};
  }
  const bool isComplete = options.race.empty() ? options.isCompany || options.hasWindow : !options.isCompany;
  return isComplete ? std::optional(options) : std::nullopt;
}

/// The service says where its rooms are.
std::string RoomsOf(const std::string& service) {
  auto request = Http::Get(service + "/version/Linux/latest");
  request->Send();
  while (!request->IsDone()) Http::Poll(0.05);
  if (!request->IsSuccess()) throw std::runtime_error(service + " doesn't answer");
  const Value server = FromJson(request->Reply)["response_data"]["version_server_list"].At(0);
  return fmt::format("{}:{}", server["server_game_ip"].ToText(), server["server_game_port"].ToInteger());
}

/// Whatever the configuration chooses has an address: the one that was given, the settings', or this computer's.
void FindServices(const Options& options) {
  for (const std::string name : {"simulator.test", "simulator.production"}) {
    if (!options.service.empty()) Config::Set(name, options.service);
    const std::string address = Config::Get(name, UsualService);
    Config::Set(name, address);
    const bool isChosen =
        name == (loadServerConfig() == int(ServerSelect::Production) ? "simulator.production" : "simulator.test");
    if (isChosen && (!options.service.empty() || Config::Get(name + ".game").empty()))
      Config::Set(name + ".game", RoomsOf(address));
  }
}

/// So many of the accounts, in a folder of this run's own.
void WriteAccounts(const Options& options) {
  const fs::path from = options.files / "tools/simulator/VorlixSimulatorConfig", to = options.data / "config";
  const Value all = FromJson(ReadFile(from / "PlayerAccounts.json").value_or("[]"));
  if (options.bots > all.Size()) std::cerr << "There are " << all.Size() << " accounts: no more can ride.\n";
  Value some = Value::Array();
  for (size_t i = 0; i < std::min(options.bots, all.Size()); ++i) some.Add(all.At(i));
  WriteFile(to / "PlayerAccounts.json", ToJson(some));
  WriteFile(to / "ServerConfig.json", ReadFile(from / "ServerConfig.json").value_or(R"({"serverId": 0})"));
  Config::Set("simulator.folder", to.string());
}

BotRace& MakeScene(const Options& options) {
  const fs::path file = options.files / "tools/simulator/Simulator.xml";
  World::OpenScene("Simulator");
  Object& scene = Template::Parse(file.string(), ReadFile(file).value_or(""))->Make(nullptr);
  BotRace& race = options.isGroupRide ? static_cast<BotRace&>(scene.Add<GroupRideEmu>()) : scene.Add<VorlixSimulator>();
  race.m_ui = scene.GetBelow<UI_VorlixSimulator_SelectCompetition>();
  const fs::path routes = options.files / "content/routes";
  const fs::path kinds = routes / "surfaces.json";
  RoadSurfaceConfig::SetSource([kinds] { return ReadFile(kinds).value_or("{}"); });
  const auto surfaces = ReadSurfaces(kinds);
  for (auto& plan : ListFiles(routes, ".route"))
    race._duzDataPool.emplace_back("DUZ_" + plan.stem().string(), ToJson(*MakeRoad(RoutePlan::Read(plan), surfaces)));
  scene.Find("UI/Panel/Window/Room/InputField")->Get<InputField>()->SetText(options.race);
  scene.Find("UI/Panel/Window/SaveRecord/Toggle")->Get<Toggle>()->SetOn(options.isRecording);
  scene.Find("UI/Panel/Window/NonStop/Toggle")->Get<Toggle>()->SetOn(options.isAgain);
  scene.Find("UI/Panel/Window/NewWindDiscount/Toggle")->Get<Toggle>()->SetOn(true);
  return race;
}

volatile std::sig_atomic_t hasEnded = 0;

class Simulation {
 public:
  explicit Simulation(const Options& options) : m_race(MakeScene(options)), m_hasJoined(options.hasWindow) {}

  /// Where nobody looks, a ride that comes to nothing ends with its reason.
  void RunFrame(double seconds) {
    Http::Poll();
    RunPosted();
    World::RunFrame(seconds);
    if (!m_hasWindow && !m_race.GetFault().empty()) throw std::runtime_error(m_race.GetFault());
    // As soon as the service has told who the bots are, and the race is open, somebody presses the button.
    if (m_hasJoined || !m_race.IsReady() || !m_race.AreDoorsOpen()) return;
    m_hasJoined = true;
    World::Find("Simulator/UI/Panel/BtnJoin")->Get<Button>()->Press();
  }
  /// How many have left their room.
  char Leave() {
    const auto& riders = m_race.GetRiders();
    const auto count = std::count_if(riders.begin(), riders.end(), [](auto& rider) { return rider->IsInRoom(); });
    World::Find("Simulator/UI/Panel/BtnLeave")->Get<Button>()->Press();
    return char(count);
  }
  bool IsOver() const { return m_hasJoined && m_race.HasEveryoneFinished(); }

 private:
  BotRace& m_race;
  bool m_hasJoined, m_hasWindow = m_hasJoined;
};

constexpr double FrameTime = 1.0 / 50;

void RunInRealTime(const Options& options) {
  std::optional<Screen> screen;
  if (options.hasWindow) screen.emplace(Window::Setup{.Title = "Vorlix simulator", .Width = 1280, .Height = 720});
  Simulation simulation(options);
  double last = Clock::RealTime();
  while (!hasEnded && !(screen ? screen->GetWindow().IsClosed() : !options.isAgain && simulation.IsOver())) {
    const double now = Clock::RealTime();
    simulation.RunFrame(std::min(now - std::exchange(last, now), 0.5));
    std::this_thread::sleep_for(std::chrono::duration<double>(last + FrameTime - Clock::RealTime()));
  }
}

/// The journey's app sends its time, Unix milliseconds, and waits until the bots have got there too. 0 isn't a time,
/// but calls them all back.
void Follow(const Options& options) {
  int64_t time = 0;
  if (read(options.follow, &time, sizeof time) != sizeof time) return;
  Clock::Drive(DateTime::FromUnixMilliseconds(time));
  Simulation simulation(options);
  do {
    const char answer = time == 0 ? simulation.Leave() : '\0';
    const DateTime target = DateTime::FromUnixMilliseconds(time);
    // When the app's computer sleeps for hours, the bots don't ride through them.
    if (const double late = target.SecondsSince(Clock::UtcNow()); late > 3600) SleepDriven(late);
    for (double left; (left = target.SecondsSince(Clock::UtcNow())) > 0.0005;) {
      // What's asked of the service takes no time there either.
      while (Http::InFlight() > 0) Http::Poll(0.01);
      simulation.RunFrame(std::min(left, 1.0 / 30));
    }
    if (write(options.follow, &answer, 1) != 1) return;
  } while (read(options.follow, &time, sizeof time) == sizeof time);
}

}  // namespace

int main(int count, char** values) {
  if (count > 1 && std::string_view(values[1]) == "--help") return std::cout << Help, 0;
  const auto options = ReadOptions(count, values);
  if (!options) return std::cerr << Help, 2;
  std::signal(SIGPIPE, SIG_IGN);
  for (int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { hasEnded = 1; });
  try {
    fs::create_directories(options->data);
    if (options->isCompany) {
      KeepCompany(
          {options->service.empty() ? UsualService : options->service, options->data, options->files, options->bots},
          hasEnded);
      return 0;
    }
    Config::Set("data.folder", fs::absolute(options->data).string());
    WriteAccounts(*options);
    FindServices(*options);
    options->follow < 0 ? RunInRealTime(*options) : Follow(*options);
    World::Reset();
  } catch (const std::exception& fault) {
    return std::cerr << fault.what() << "\n", 1;
  }
}
