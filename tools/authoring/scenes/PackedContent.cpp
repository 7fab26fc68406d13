#include "tools/authoring/scenes/PackedContent.h"

#include "app/core/resources/Folders.h"
#include "app/world/routes/RouteData.h"
#include "engine/base/Config.h"
#include "engine/reflect/Json.h"
#include "engine/reflect/Value.h"
#include "tools/routes/M_RouteBase.h"

namespace vorlix {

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

void PackedContent::WorkOn(const std::string& routeId) {
  if (!IsPlainName(routeId)) throw std::invalid_argument("no route is called \"" + routeId + "\"");
  M_RouteBase::Folder = Source / "routes" / routeId;
}

}  // namespace vorlix
