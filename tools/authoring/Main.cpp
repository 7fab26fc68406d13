#include <sys/stat.h>

#include <cstdlib>
#include <iostream>

#include "app/core/VorlixSystem.h"
#include "app/core/resources/Folders.h"
#include "app/shell/AppLoop.h"
#include "app/shell/JourneyTools.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/journey/Hands.h"
#include "engine/journey/Journey.h"
#include "engine/net/Settings.h"
#include "tools/authoring/AuthorTool.h"
#include "tools/authoring/PackedContent.h"

using namespace vorlix;

namespace {

constexpr std::string_view Help = R"(vorlix-tools TOOL [ROUTE ...] [options]
What those who make routes and films work with. It needs neither account nor service.

  --content FOLDER   what vorlix-pack has made (build/content)
  --source FOLDER    what it's made of, and where a tool saves (content)
  --data FOLDER      where the tools keep their settings (~/.local/share/vorlix-tools)
  --offscreen        without a window
  --journey FILE     uses the tool as the Lua script FILE says; the exit code tells whether it held
  --out FOLDER       where a journey leaves its pictures and all that the tool wrote (out/<journey>)

Tools:
)";

struct Options {
  const AuthorTool* tool = nullptr;
  std::string wish;
  fs::path data, journey, out;
  bool isOffScreen = false;
};

/// None when something in it isn't known; `strange` says what.
std::optional<Options> ReadOptions(int count, char** values, std::string_view& strange) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string_view name = strange = values[i];
    fs::path* path = name == "--content"   ? &PackedContent::Folder
                     : name == "--source"  ? &PackedContent::Source
                     : name == "--data"    ? &options.data
                     : name == "--journey" ? &options.journey
                     : name == "--out"     ? &options.out
                                           : nullptr;
    if (path && i + 1 < count)
      *path = fs::absolute(values[++i]);
    else if (name == "--offscreen")
      options.isOffScreen = true;
    else if (name.starts_with("-"))
      return std::nullopt;
    else if (options.tool)
      options.wish += (options.wish.empty() ? "" : " ") + std::string(name);
    else if (!(options.tool = AuthorTool::Find(name)))
      return std::nullopt;
  }
  strange = "";
  if (!options.tool) return std::nullopt;
  if (options.out.empty() && !options.journey.empty()) {
    options.out = fs::path("out") / options.journey.stem();
    Delete(options.out);  // of the last time
  }
  if (!options.journey.empty()) options.data = options.out / "app";
  return options;
}

fs::path UsualData() {
  const char *data = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
  return (data ? fs::path(data) : fs::path(home ? home : ".") / ".local/share") / "vorlix-tools";
}

std::string fault;  // that kept the tool from opening

/// What makes no sense is told where it was typed, in place of an empty window.
void Open(const Options& options) try { options.tool->Open(options.wish); } catch (const std::exception& reason) {
  fault = reason.what();
  AppLoop::Quit();
  throw;
}

void Prepare(const Options& options) {
  Config::Set("data.folder", fs::absolute(options.data.empty() ? UsualData() : options.data).string());
  setenv("VORLIX_DEVICES", "simulated", 0);
  fs::create_directories(DataFolder());
  if (!TakeFolder(DataFolder()))
    throw std::runtime_error("The tools are already open: their window may lie behind others.");
  Settings::Open(DataFolder() / "settings.json");
  PackedContent::Link();
  VorlixSystem::Tool = [&options] { Open(options); };
}

/// In a process of its own, which the journey started.
int RunDriven(const Options& options, int socket) {
  JourneyHands hands(socket);
  Prepare(options);
  AddJourneyTools();
  AppLoop loop({.OffScreen = true});
  StartApp();
  hands.Serve([&] { loop.RunFrame(); }, &AppLoop::HasEnded);
  loop.End();
  return 0;
}

int Run(const Options& options) {
  if (!options.journey.empty()) {
    PackedContent::UseCopy(options.out / "work");
    auto app = [&](int socket) { return RunDriven(options, socket); };
    return RunJourney({options.journey, options.out, "", app}) ? 0 : 1;
  }
  Log::SetLevel(Log::Level::Error);  // the terminal isn't the place for all that it does
  Prepare(options);
  AppLoop loop({.Title = "Vorlix tools", .OffScreen = options.isOffScreen});
  StartApp();
  loop.Run();
  if (!fault.empty()) throw std::runtime_error(fault);
  return 0;
}

void PrintHelp(std::ostream& to) {
  to << Help;
  for (auto* tool : AuthorTool::All())
    to << "  " << tool->Name << std::string(17 - tool->Name.size(), ' ') << tool->About << "\n";
}

}  // namespace

int main(int count, char** values) {
  if (count > 1 && std::string_view(values[1]) == "--help") return PrintHelp(std::cout), 0;
  std::string_view strange;
  auto options = ReadOptions(count, values, strange);
  if (!options) {
    PrintHelp(std::cerr);
    if (!strange.empty()) std::cerr << "\nWhat does \"" << strange << "\" mean here?\n";
    return 2;
  }
  try {
    return Run(*options);
  } catch (const std::exception& reason) {
    return std::cerr << reason.what() << "\n", 1;
  }
}
