#include "engine/net/OpenAddress.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/values/Text.h"
#include "engine/net/Http.h"

namespace vorlix {
namespace {

std::string last;
bool hasScreen = false;
Action<> onNothing;

/// A browser may be xdg-open's own process, so that its end comes with the browser's. What fails does so at once.
void Await(pid_t process) {
  constexpr auto LongestFailure = std::chrono::seconds(10);
  const auto start = std::chrono::steady_clock::now();
  int status = 0;
  waitpid(process, &status, 0);
  if (status != 0 && std::chrono::steady_clock::now() - start < LongestFailure) PostToMain([] { onNothing(); });
}

/// With a list of arguments and no shell, an address can't become a command. The browser may outlive the app, so it
/// gets none of its files: one of them may be a lock.
bool Start(const char* program, std::string argument) {
  std::string name = program;
  char* arguments[] = {name.data(), argument.data(), nullptr};
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
  pid_t process = 0;
  const int error = posix_spawnp(&process, program, &files, nullptr, arguments, environ);
  posix_spawn_file_actions_destroy(&files);
  if (error != 0) return false;
  std::thread(Await, process).detach();
  return true;
}

}  // namespace

bool OpenAddress(std::string_view address) {
  bool isMail = ToLower(address.substr(0, 7)) == "mailto:";
  if (!isMail && !Http::IsWebAddress(address)) {
    Log::Warning("Not opened, since it's no web or mail address: {}", Http::WithoutQuery(address));
    return false;
  }
  last = Http::Escape(address);
  Log::Info("Open {}", Http::WithoutQuery(last));
  if (hasScreen && !Start("xdg-open", last)) {
    Log::Warning("There is no program to open addresses with (xdg-open)");
    onNothing();
  }
  return true;
}

const std::string& LastOpenedAddress() { return last; }
void WhenNothingOpens(Action<> action) { onNothing = std::move(action); }
void SetHasScreen(bool value) { hasScreen = value; }

}  // namespace vorlix
