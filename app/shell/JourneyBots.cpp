// Company for journeys: bots, or a second app that another script uses. Each is a program of its own that lives in the
// app's time, frame for frame.
#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <map>

#include "app/core/MemberInfo.h"
#include "app/core/resources/Folders.h"
#include "app/service/VorlixGaming.h"
#include "app/shell/AppLoop.h"
#include "app/shell/JourneyTools.h"
#include "engine/base/Config.h"
#include "engine/base/DrivenClock.h"
#include "engine/base/Log.h"
#include "engine/journey/Hands.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

constexpr int AnswerTime = 60'000;  // ms

/// It's told with each frame how late it is, and answers once it's there too. When this app ends it goes on, and comes
/// along with the next.
class Companion {
 public:
  Companion(const std::string& name, const std::string& program, std::vector<std::string> options,
            const fs::path& log = "/dev/null") {
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends)) throw std::runtime_error(program + ": no socket");
    m_socket = ends[0];
    constexpr int Theirs = 9;
    options.insert(options.begin(), (ProgramFolder() / program).string());
    for (const std::string& option :
         {std::string("--service"), Config::Get("service.address"), std::string("--follow"), std::to_string(Theirs)})
      options.push_back(option);
    std::vector<char*> arguments;
    for (std::string& option : options) arguments.push_back(option.data());
    arguments.push_back(nullptr);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, ends[1], Theirs);
    posix_spawn_file_actions_addopen(&actions, STDOUT_FILENO, log.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
    const int fault = posix_spawn(&m_process, arguments[0], &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    close(ends[1]);
    if (fault) throw std::runtime_error("can't start " + options[0]);
    Journeys::Keep({name, m_socket});
  }
  /// One that an app before this one has started.
  explicit Companion(int socket) : m_socket(socket) {}
  ~Companion() { close(m_socket); }
  Companion(const Companion&) = delete;

  /// False when it has gone.
  bool Follow() {
    const int64_t now = DrivenTime().UnixMilliseconds();
    return now == m_last || Tell(m_last = now).has_value();
  }
  /// The time, or 0: then bots leave their room, and the answer is how many did.
  std::optional<int> Tell(int64_t now) {
    char answer = 0;
    pollfd arrival{m_socket, POLLIN, 0};
    const bool isHere = send(m_socket, &now, sizeof now, MSG_NOSIGNAL) == sizeof now &&
                        ::poll(&arrival, 1, AnswerTime) > 0 && read(m_socket, &answer, 1) == 1;
    return isHere ? std::optional<int>(answer) : std::nullopt;
  }
  /// Nobody leads it any more, so it ends.
  void Part() {
    shutdown(m_socket, SHUT_RDWR);
    if (m_process) waitpid(std::exchange(m_process, 0), nullptr, 0);
  }

 private:
  int m_socket = -1;
  pid_t m_process = 0;
  int64_t m_last = 0;
};

struct Friend {
  Companion app;
  bool isHere = true;
};
std::vector<std::unique_ptr<Companion>> groups;  // of bots
std::map<std::string, std::unique_ptr<Friend>> friends;

/// From the first one on, all keep step with the app's frames.
void KeepCompany() {
  static bool isFollowing = false;
  if (std::exchange(isFollowing, true)) return;
  World::Join(World::Phase::Input, [] {
    std::erase_if(groups, [](auto& group) {
      const bool isThere = group->Follow();
      if (!isThere) Log::Error("the bots have gone");
      return !isThere;
    });
    for (auto& [name, one] : friends) one->isHere = one->isHere && one->app.Follow();
  });
}

/// What a companion leaves lies beside what this app leaves.
fs::path FolderOf(const std::string& name) { return DataFolder().parent_path() / name; }

Value StartBots(Arguments given) {
  const Value wish = given.empty() ? Value() : given[0];
  std::vector<std::string> options = {"--bots",  wish["count"].ToText("10"),
                                      "--data",  FolderOf("bots").string(),
                                      "--files", (ProgramFolder() / "../..").lexically_normal().string()};
  const bool isGroupRide = !wish["group_ride"].IsNull();
  options.push_back(isGroupRide ? "--group-ride" : "--race");
  options.push_back(wish[isGroupRide ? "group_ride" : "race"].ToText());
  for (const char* choice : {"record", "again"})
    if (wish[choice].ToBool()) options.push_back(std::string("--") + choice);
  KeepCompany();
  groups.push_back(std::make_unique<Companion>("", "vorlix-simulator", options));
  return {};
}

Value Invite(const fs::path& scripts, const fs::path& config, const std::string& name) {
  const fs::path folder = FolderOf(name);
  fs::create_directories(folder);
  setenv("VORLIX_JOURNEY_TIME", Format(DrivenTime(), "yyyy-MM-dd HH:mm:ss").c_str(), 1);
  KeepCompany();
  const std::vector<std::string> options = {
      "--journey", (scripts / (name + ".lua")).string(), "--out", folder.string(), "--config", config.string()};
  friends[name].reset(new Friend{{name, "vorlix", options, folder / "journey.log"}});
  return {};
}

/// Its journey has to hold as well, and its last line says whether it did.
Value AwaitFriend(const std::string& name, double seconds) {
  const auto found = friends.find(name);
  if (found == friends.end()) throw std::runtime_error("nobody was invited for " + name);
  if (!Journeys::RunUntil(seconds, [&] { return !found->second->isHere; }))
    throw std::runtime_error(name + " hasn't come to its end");
  found->second->app.Part();
  friends.erase(found);
  const std::string log = ReadFile(FolderOf(name) / "journey.log").value_or("");
  if (log.find(name + ".lua held.") == log.npos) throw std::runtime_error(name + " failed: " + log);
  return {};
}

VorlixGaming& Gaming() {
  if (!VorlixGaming::Instance()) throw std::runtime_error("the app can't join rooms yet");
  return *VorlixGaming::Instance();
}

}  // namespace

void AddJourneyBots() {
  for (const auto& [name, socket] : Journeys::GetKept()) {
    KeepCompany();
    char end;
    if (!name.empty())
      friends[name].reset(new Friend{Companion(socket)});
    else if (recv(socket, &end, 1, MSG_PEEK | MSG_DONTWAIT) != 0)  // else they were sent home
      groups.push_back(std::make_unique<Companion>(socket));
  }
  Journeys::AddOperation("bots", &StartBots);
  Journeys::AddOperation("join_room", [](Arguments given) {
    return Value(Gaming().Join(given.empty() ? "" : given[0].ToText(), "Competition", {.MemberID = MemberInfo::ID()}));
  });
  Journeys::AddOperation("riders", [](Arguments) { return FromJson(ToJson(Gaming().GetRiders())); });
  Journeys::AddOperation("call_back_bots", [](Arguments) {
    int count = 0;
    for (auto& group : groups) count += group->Tell(0).value_or(0);
    return Value(count);
  });
  Journeys::AddOperation("end_bots", [](Arguments) {
    for (auto& group : groups) group->Part();
    return groups.clear(), Value();
  });
}

void AddJourneyFriends(const fs::path& scripts, const fs::path& config) {
  auto name = [](Arguments given) { return given.empty() ? "" : given[0].ToText(); };
  Journeys::AddOperation("friend", [=](Arguments given) { return Invite(scripts, config, name(given)); });
  Journeys::AddOperation("await_friend", [=](Arguments given) {
    return AwaitFriend(name(given), given.size() > 1 ? given[1].ToNumber() : 60);
  });
}

void FollowFriend(int socket) {
  static int64_t time = 0;
  while (DrivenTime().UnixMilliseconds() >= time)
    if ((time && write(socket, "", 1) != 1) || read(socket, &time, sizeof time) != sizeof time) return AppLoop::Quit();
}

}  // namespace vorlix
