#include <malloc.h>
#include <sys/stat.h>

#include <cstdlib>
#include <iostream>

#include "app/core/VorlixSystem.h"
#include "app/core/resources/Folders.h"
#include "app/lobby/settings/DesktopScreen.h"
#include "app/shell/AppLoop.h"
#include "app/shell/JourneyTools.h"
#include "engine/base/Config.h"
#include "engine/base/values/Numbers.h"
#include "engine/journey/Hands.h"
#include "engine/journey/Journey.h"
#include "engine/net/Settings.h"
#include "engine/scene/Object.h"

using namespace vorlix;

namespace {

constexpr std::string_view Help = R"(vorlix [--data FOLDER] [--config FILE] [--service ADDRESS] [--size WIDTHxHEIGHT]
       [--offscreen] [--journey FILE [--out FOLDER]] [--scene development/NAME] [--editor FOLDER]

  --data FOLDER      where settings, rides and downloads are kept; default ~/.local/share/vorlix
  --config FILE      addresses, keys and switches
  --service ADDRESS  the service that it signs in to, like http://127.0.0.1:4520
  --size WxH         of the window in pixels; default 1920x1080, or what the screen has room for
  --offscreen        without a window
  --journey FILE     uses the app off-screen as the Lua script FILE says; the exit code tells whether it held
  --out FOLDER       where a journey leaves its pictures and all that the app wrote; default out/<journey>
  --scene NAME       instead of the sign-in page a scene for developers, like development/Models
  --editor FOLDER    before the sign-in page the avatar editor; it keeps what's designed in that folder
  --follow FD        another journey's time: comes through that socket
)";

struct Options {
  fs::path data, config, journey, out, designs;
  std::string service, scene;
  int width = 1920, height = 1080, follow = -1;
  bool isOffScreen = false;
};

/// "1024x768"; false when it's anything else.
bool ReadSize(std::string_view text, Options& options) {
  const size_t by = std::min(text.find('x'), text.size());
  const auto width = ParseInteger(text.substr(0, by)),
             height = ParseInteger(text.substr(std::min(by + 1, text.size())));
  auto isSane = [](auto& length) { return length && *length >= 64 && *length <= 16384; };
  if (!isSane(width) || !isSane(height)) return false;
  options.width = int(*width), options.height = int(*height);
  return true;
}

/// None when something in it isn't known; `strange` says what.
std::optional<Options> ReadOptions(int count, char** values, std::string_view& strange) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string_view name = strange = values[i];
    if (name == "--offscreen") {
      options.isOffScreen = true;
      continue;
    }
    auto take = [&](auto& option) { option = values[++i]; };
    if (i + 1 == count) return std::nullopt;
    if (name == "--data")
      take(options.data);
    else if (name == "--config")
      take(options.config);
    else if (name == "--service")
      take(options.service);
    else if (name == "--size") {
      if (!ReadSize(values[++i], options)) return std::nullopt;
    } else if (name == "--journey")
      take(options.journey);
    else if (name == "--scene")
      take(options.scene);
    else if (name == "--editor")
      take(options.designs);
    else if (name == "--out")
      take(options.out);
    else if (name == "--follow")
      options.follow = int(ParseInteger(values[++i]).value_or(-1));
    else
      return std::nullopt;
  }
  if (options.out.empty()) options.out = fs::path("out") / options.journey.stem();
  return options;
}

/// What is said on the command line counts more than the environment, where the configuration looks first.
void Prefer(const char* variable, const std::string& value) {
  if (!value.empty()) setenv(variable, value.c_str(), 1);
}

void Prepare(const Options& options, const fs::path& data) {
  if (!options.config.empty() && !Config::Load(options.config))
    throw std::runtime_error("can't read " + options.config.string());
  Prefer("VORLIX_SERVICE_ADDRESS", options.service);
  Prefer("VORLIX_DEVELOPMENT_SCENE", options.scene);
  if (!options.designs.empty()) {
    Prefer("VORLIX_DESIGNS_FOLDER", fs::absolute(options.designs).string());
    Prefer("VORLIX_START_PLACE", "editor");
  }
  Prefer("VORLIX_DATA_FOLDER", data.empty() ? "" : fs::absolute(data).string());
  fs::create_directories(DataFolder());
  if (!TakeFolder(DataFolder()))
    throw std::runtime_error("Vorlix is already running: its window may lie behind others.");
  Settings::Open(DataFolder() / "settings.json");
}

int RunApp(const Options& options) {
  Prepare(options, options.data);
  AppLoop loop({.Title = "Vorlix", .Width = options.width, .Height = options.height, .OffScreen = options.isOffScreen});
  StartApp();
  VorlixSystem::System->GetObject().GetOrAdd<DesktopScreen>();
  loop.Run();
  return 0;
}

/// Large blocks go back to the system when they're freed. The library would raise both limits with each of them, until
/// free memory lies scattered between what's in use and the app grows with every change of pages.
void KeepMemoryLevel() {
  constexpr int Limit = 128 * 1024;
  mallopt(M_MMAP_THRESHOLD, Limit);
  mallopt(M_TRIM_THRESHOLD, Limit);
}

/// In a process of its own, which the journey started.
int RunDrivenApp(const Options& options, int socket) {
  JourneyHands hands(socket);
  Prepare(options, options.out / "app");
  Prefer("VORLIX_DEVICES", "simulated");
  AddJourneyTools();
  AddJourneyFriends(options.journey.parent_path() / "../friends", options.config);
  AppLoop loop({.Width = options.width, .Height = options.height, .OffScreen = true});
  StartApp();
  auto runFrame = [&] {
    loop.RunFrame();
    if (options.follow >= 0) FollowFriend(options.follow);
  };
  hands.Serve(runFrame, &AppLoop::HasEnded);
  loop.End();
  return 0;
}

int Run(const Options& options) {
  if (options.journey.empty()) return RunApp(options);
  auto app = [&](int socket) { return RunDrivenApp(options, socket); };
  return RunJourney({options.journey, options.out, options.service, app}) ? 0 : 1;
}

}  // namespace

int main(int count, char** values) {
  if (count > 1 && std::string_view(values[1]) == "--help") return std::cout << Help, 0;
  std::string_view strange;
  auto options = ReadOptions(count, values, strange);
  if (!options) return std::cerr << Help << "\nWhat does \"" << strange << "\" mean here?\n", 2;
  umask(077);  // rides and settings are nobody else's business
  KeepMemoryLevel();
  try {
    return Run(*options);
  } catch (const std::exception& fault) {
    return std::cerr << fault.what() << "\n", 1;
  }
}
