// Bots for journeys: a program of its own that rides with the app, frame for frame in the same time.
#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include "app/core/Folders.h"
#include "app/core/MemberInfo.h"
#include "app/service/VorlixGaming.h"
#include "app/shell/JourneyTools.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/journey/Hands.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

constexpr int AnswerTime = 30'000;  // ms

class Bots {
 public:
  Bots(std::vector<std::string> options) {
    std::error_code none;
    const fs::path programs = fs::read_symlink("/proc/self/exe", none).parent_path();
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends)) throw std::runtime_error("bots: no socket");
    m_socket = ends[0];
    constexpr int Theirs = 9;
    options.insert(options.begin(), (programs / "vorlix-simulator").string());
    for (const std::string& option : {std::string("--service"), Config::Get("service.address"), std::string("--follow"),
                                      std::to_string(Theirs), std::string("--data"), (DataFolder() / "bots").string(),
                                      std::string("--files"), (programs / "../..").lexically_normal().string()})
      options.push_back(option);
    std::vector<char*> arguments;
    for (std::string& option : options) arguments.push_back(option.data());
    arguments.push_back(nullptr);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, ends[1], Theirs);
    const int fault = posix_spawn(&m_process, arguments[0], &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    close(ends[1]);
    if (fault) throw std::runtime_error("bots: can't start " + options[0]);
  }
  ~Bots() {
    close(m_socket);  // they end with it
    waitpid(m_process, nullptr, 0);
  }
  Bots(const Bots&) = delete;

  /// False when they have gone.
  bool Follow() {
    const int64_t now = Clock::UtcNow().UnixMilliseconds();
    if (now == m_last) return true;
    m_last = now;
    char answer = 0;
    pollfd arrival{m_socket, POLLIN, 0};
    return send(m_socket, &now, sizeof now, MSG_NOSIGNAL) == sizeof now && ::poll(&arrival, 1, AnswerTime) > 0 &&
           read(m_socket, &answer, 1) == 1;
  }

 private:
  int m_socket = -1;
  pid_t m_process = 0;
  int64_t m_last = 0;
};
std::vector<std::unique_ptr<Bots>> groups;

Value StartBots(Arguments given) {
  const Value wish = given.empty() ? Value() : given[0];
  std::vector<std::string> options = {"--bots", wish["count"].ToText("10")};
  const bool isGroupRide = !wish["group_ride"].IsNull();
  options.push_back(isGroupRide ? "--group-ride" : "--race");
  options.push_back(wish[isGroupRide ? "group_ride" : "race"].ToText());
  if (wish["record"].ToBool()) options.push_back("--record");
  static bool isFollowing = false;
  if (!std::exchange(isFollowing, true))
    World::Join(World::Phase::Input, [] {
      std::erase_if(groups, [](auto& group) {
        const bool isThere = group->Follow();
        if (!isThere) Log::Error("the bots have gone");
        return !isThere;
      });
    });
  groups.push_back(std::make_unique<Bots>(options));
  return {};
}

VorlixGaming& Gaming() {
  if (!VorlixGaming::Instance()) throw std::runtime_error("the app can't join rooms yet");
  return *VorlixGaming::Instance();
}

}  // namespace

void AddJourneyBots() {
  Journeys::AddOperation("bots", &StartBots);
  Journeys::AddOperation("join_room", [](Arguments given) {
    return Value(Gaming().Join(given.empty() ? "" : given[0].ToText(), "Competition", {.MemberID = MemberInfo::ID()}));
  });
  Journeys::AddOperation("riders", [](Arguments) { return FromJson(ToJson(Gaming().GetRiders())); });
  Journeys::AddOperation("end_bots", [](Arguments) { return groups.clear(), Value(); });
}

}  // namespace vorlix
