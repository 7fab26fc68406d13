#include "tools/authoring/PackedContent.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "app/core/resources/Folders.h"
#include "app/world/routes/RouteData.h"
#include "engine/base/Config.h"
#include "engine/journey/NewApp.h"
#include "engine/reflect/Json.h"
#include "engine/reflect/Value.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {

static const ResetByNewApp reset([] { PackedContent::Source = "content", PackedContent::Folder = "build/content"; });

static Value ReadRecord() {
  const fs::path file = PackedContent::Folder / "service.json";
  const auto text = ReadFile(file);
  if (!text) throw std::runtime_error("there's no " + file.string() + ": vorlix-pack makes it");
  return FromJson(*text);
}

/// A folder of links to what lies in another: the app adds files of its own.
static void LinkFiles(const fs::path& from, const fs::path& to) {
  Delete(to);
  fs::create_directories(to);
  std::error_code none;
  for (auto& entry : fs::directory_iterator(fs::absolute(from), none))
    fs::create_symlink(entry.path(), to / entry.path().filename());
}

void PackedContent::Link() {
  const Value record = ReadRecord();
  Config::Load(Folder / "vorlix.conf");
  Config::Set("resource.offset", record["resource_offset"].ToText());
  LinkFiles(Folder / record["root"].ToText(), DataFolder() / "System/Resource");
  for (auto* old : {"RouteV3", "VideoResource", "Video"}) Delete(DataFolder() / old);
  for (auto& written : record["routes"].Items()) {
    auto info = FromJson<RouteResponse>(ToJson(written));
    const std::string id = info.Route.ID;
    LinkFiles(Folder / "films" / id, DataFolder() / "Video" / id);
    // Addresses of films are those of a service; here only route and version count.
    if (info.Route.Video) info.Route.Video->Video_URL = "file:///" + std::string(info.Route.Video->Video_URL);
    for (auto& display : info.Route.Display) {
      const DisplayMode mode = display == "VIDEO" ? DisplayMode::Video : DisplayMode::World;
      RouteData route(id);
      route.UpdateInfoForDisplay(info, mode);
      LinkFiles(Folder / route.GetSource(mode).rootPath, route.GetFolder(mode));
      route.SetDownloaded(mode);
    }
  }
}

void PackedContent::UseCopy(const fs::path& folder) {
  constexpr auto All = fs::copy_options::recursive;
  const fs::path work = fs::absolute(folder);
  Delete(work);
  fs::create_directories(work);
  for (auto& entry : fs::directory_iterator(fs::absolute(Source).parent_path()))  // the packer reads sources too
    if (entry.is_directory() && entry.path().filename() != Source.filename())
      fs::create_directory_symlink(entry.path(), work / entry.path().filename());
  fs::copy(Source, work / "content", All);
  fs::copy(Folder, work / "packed", All | fs::copy_options::create_hard_links);  // files are replaced, never changed
  const fs::path key = Folder.string() + ".key";                                 // of the libraries
  if (fs::exists(key)) fs::copy(key, work / "packed.key");
  Source = work / "content", Folder = work / "packed";
}

std::string PackedContent::Pack() {
  const fs::path log = DataFolder() / "pack.log";
  std::string words[] = {(ProgramFolder() / "vorlix-pack").string(), Source.string(), Folder.string()};
  char* arguments[] = {words[0].data(), words[1].data(), words[2].data(), nullptr};
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_addopen(&files, STDOUT_FILENO, log.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
  posix_spawn_file_actions_adddup2(&files, STDOUT_FILENO, STDERR_FILENO);
  pid_t process = 0;
  const int fault = posix_spawn(&process, arguments[0], &files, nullptr, arguments, environ);
  posix_spawn_file_actions_destroy(&files);
  int status = 1;
  if (fault != 0 || waitpid(process, &status, 0) < 0) return "can't start " + words[0];
  return status == 0 ? "" : ReadFile(log).value_or("the packer failed");
}

void PackedContent::WorkOn(const std::string& routeId) {
  if (!IsPlainName(routeId)) throw std::invalid_argument("no route is called \"" + routeId + "\"");
  M_RouteBase::Folder = Routes() / routeId;
}

std::string PackedContent::Shown(const fs::path& file) {
  return fs::relative(file, fs::absolute(Source).parent_path()).string();
}

}  // namespace vorlix
