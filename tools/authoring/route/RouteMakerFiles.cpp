// What the page opens and saves: routes, courses from maps, land from files, and what other programs want.
#include "engine/base/MainThread.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/net/Settings.h"
#include "tools/authoring/PackedContent.h"
#include "tools/authoring/route/MeshExport.h"
#include "tools/authoring/route/RouteMaker.h"
#include "tools/authoring/route/TrialRide.h"
#include "tools/routes/roads/Doors.h"
#include "tools/routes/roads/GeoJsonRoads.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {

/// Without the file that a packer would name.
std::string RouteMaker::ReasonOf(const std::exception& fault) {
  const std::string text = fault.what();
  const size_t end = text.find(".route: ");
  return end == text.npos ? text : text.substr(end + 8);
}

fs::path RouteMaker::GetFolder() const { return PackedContent::Routes() / m_route.draft.GetId(); }

/// What lies beside a route that nobody has saved yet goes along.
void RouteMaker::Rename(const std::string& title) {
  Try([&] {
    if (Trim(title).empty()) throw std::runtime_error("A route needs a name");
    const fs::path old = GetFolder();
    m_route.draft.title = title;
    const fs::path folder = GetFolder();
    if (folder != old && fs::exists(old) && !fs::exists(folder) && !fs::exists(old.string() + ".route"))
      fs::rename(old, folder);
  });
}

void RouteMaker::KeepUnsaved() {
  const bool isWorthIt = m_isChanged && m_route.markers.size() > 1;
  m_unsaved.Keep(isWorthIt ? m_route.draft.GetId() + ".draft" : "", isWorthIt ? m_route.ToDraft().ToText() : "");
}

/// "lagoon" will do for route_lagoon.
static std::string IdOf(const fs::path& wish) {
  const std::string name = wish.stem().string();
  return name.empty() || name.starts_with("route_") ? name : "route_" + name;
}

std::optional<RouteDraft> RouteMaker::TakeUnsaved(const std::string& id) {
  std::optional<RouteDraft> draft;
  m_unsaved.Take(id + ".draft", [&](const std::string& text) {
    draft = RouteDraft::FromText(text);
    if (!fs::exists(PackedContent::Routes() / (draft->GetId() + ".route"))) draft->id.clear();
  });
  return draft;
}

void RouteMaker::Open(const std::string& wish) {
  MarkedRoute opened;
  const fs::path file = wish;
  auto unsaved = file.has_extension() ? std::nullopt : TakeUnsaved(IdOf(file));
  const bool isUnsaved = unsaved.has_value();
  size_t courses = 1;  // in the file
  if (isUnsaved) {
    opened.Take(std::move(*unsaved));
  } else if (wish.empty()) {
    opened.draft = {.title = "New route", .country = "tw", .isLoop = true, .origin = {23.97, 121.6}};
    for (int number = 2; fs::exists(PackedContent::Routes() / (opened.draft.GetId() + ".route")); ++number)
      opened.draft.title = fmt::format("New route {}", number);
  } else if (file.extension() == ".geojson" || file.extension() == ".json" || file.extension() == ".roads") {
    const auto text = ReadFile(file);
    if (!text) throw std::runtime_error("can't read " + file.string());
    RouteDraft draft{.title = Replace(file.stem().string(), "_", " "), .country = "tw", .origin = {23.97, 121.6}};
    draft.title[0] = char(std::toupper(draft.title[0]));
    if (file.extension() == ".roads")
      draft.roads = RoadNetwork::Parse(*text);
    else
      draft = RouteDraft::FromGeoJson(*text, draft.title, Settings::GetText(LastCountry, draft.country)),
      courses = BaseGeoJsonData::CountCourses(*text);
    opened.Take(std::move(draft));
  } else {
    opened.Take(RouteDraft::Open(PackedContent::Routes(), IdOf(file)));
  }
  m_route = std::move(opened);
  m_chosen = 0;
  m_isChanged = isUnsaved;
  m_survey = nullptr;
  m_map->ShowLand(nullptr, {});
  Refresh();
  m_map->Fit(m_route);
  if (isUnsaved) Say("This wasn't saved the last time");
  if (courses > 1) Say(fmt::format("This is the first of {} courses in that file", courses));
}

void RouteMaker::TryToOpen(const std::string& wish) {
  try {
    Open(wish);
  } catch (const std::exception& fault) {
    if (m_route.draft.title.empty()) Open("");
    Say(ReasonOf(fault));
  }
}

/// Routes, what came from elsewhere, and a new one.
void RouteMaker::ChooseRoute() {
  static const fs::path New = "New route";
  std::vector<fs::path> files{New};
  for (auto* ending : {".geojson", ".roads", ".route"})
    for (auto& file : ListFiles(PackedContent::Routes(), ending)) files.push_back(file);
  const std::string hint = m_isChanged ? "Your changes aren't saved yet: they're gone when you open another route."
                                       : "Courses from maps (.geojson) show here when they lie in " +
                                             PackedContent::Shown(PackedContent::Routes());
  m_chooser->Open("Open a route", hint, files, {this, [this](const fs::path& file) {
                                                  if (file == New)
                                                    m_unsaved.Keep("", "");  // else what's open would come back
                                                  TryToOpen(file == New ? "" : file.string());
                                                }});
}

void RouteMaker::ChooseRoad() {
  std::vector<fs::path> files;
  std::error_code none;
  for (auto& folder : fs::directory_iterator(PackedContent::Folder / "work/routes", none))
    for (auto& file : ListFiles(folder.path(), ".json"))
      if (file.filename().string().starts_with("duz_")) files.push_back(file);
  std::sort(files.begin(), files.end());
  m_chooser->Open("Load a road", "Roads as they're ridden. That of the open route is loaded by itself.", files,
                  {this, [this](const fs::path& file) {
                     m_roadFile = file;
                     m_slopes->LoadJson();
                   }});
}

void RouteMaker::ChooseHeights(bool isOn) {
  if (!isOn) return Try([&] { m_route.UseHeights({}, ""); });
  m_land->Show(m_route.draft);  // off until there's a file
  auto files = ListFiles(PackedContent::Routes(), ".raw");
  for (auto& file : ListFiles(GetFolder(), ".raw")) files.push_back(file);
  m_chooser->Open("Heights from a file",
                  "Height maps (.raw, 16 bits) show here when they lie in " +
                      PackedContent::Shown(PackedContent::Routes()) + ". Their middle is that of the land.",
                  files, {this, &RouteMaker::UseHeights}, true);
}

void RouteMaker::UseHeights(const fs::path& file) {
  Try([&] {
    const auto size = m_chooser->GetMeasures();
    const fs::path folder = GetFolder(), own = folder / file.filename();
    fs::create_directories(folder);
    if (file != own) fs::copy_file(file, own, fs::copy_options::overwrite_existing);
    m_route.UseHeights(folder, fmt::format("{} {} {} {}", own.filename().string(), Shortest(size.width),
                                           Shortest(size.lowest), Shortest(size.highest)));
  });
}

/// With what's left to do after a change: a film shows the road as it was.
static std::string SavedAs(const std::string& id) {
  const Value film = FromJson(ReadFile(PackedContent::Folder / "films" / id / "film.json").value_or("{}"));
  if (film["version"].IsNull()) return "Saved as " + id + ". ./run offers it in the lobby";
  return film["source"].IsNull() ? "Saved. Film it anew when it's done: tools/film/film " + id
                                 : "Saved. Tie its film to the new road: ./run --tool film " + id;
}

static void CheckIsNew(const RouteDraft& draft) {
  if (fs::exists(PackedContent::Routes() / (draft.GetId() + ".route")))
    throw std::runtime_error("There's already a route of that name: give yours another one");
}

void RouteMaker::AskWhich(const Action<>& goOn) {
  const std::string id = m_route.draft.id;
  const fs::path saved = PackedContent::Routes() / (id + ".route");
  if (!m_route.IsBuilt() || !fs::exists(saved) || RoutePlan::Read(saved).title == m_route.plan->title) return goOn();
  const fs::path yes = "Yes: " + id + " stays as it was", no = "No: " + id + " gets the new name";
  m_chooser->Open("Is this another route?", id + " is saved under another name.", {yes, no},
                  {this, [this, yes, goOn](const fs::path& answer) {
                     if (answer == yes) Try([this] { PartFromSaved(); });
                     if (answer != yes || m_route.draft.id.empty()) goOn();
                   }});
}

void RouteMaker::PartFromSaved() {
  const fs::path old = GetFolder();
  RouteDraft another = m_route.draft;
  another.parent = std::exchange(another.id, "");
  CheckIsNew(another);
  m_route.draft = std::move(another);
  const std::string heights = m_route.draft.heights.substr(0, m_route.draft.heights.find(' '));
  if (heights.empty()) return;
  fs::create_directories(GetFolder());
  fs::copy_file(old / heights, GetFolder() / heights, fs::copy_options::overwrite_existing);
}

bool RouteMaker::Save() {
  try {
    if (m_route.markers.size() < 2) throw std::runtime_error(FirstHint);
    auto draft = m_route.ToDraft();
    if (draft.id.empty()) CheckIsNew(draft);
    draft.Save(PackedContent::Routes());
    m_route.draft.id = draft.GetId();
    m_route.draft.parent.clear();
    m_isChanged = false;
    Say(SavedAs(m_route.draft.id));
    return true;
  } catch (const std::exception& fault) {
    Say(ReasonOf(fault));
    return false;
  }
}

void RouteMaker::RideIt() {
  if (m_packing.IsRunning()) return;
  if ((m_isChanged || m_route.draft.id.empty()) && !Save()) return;
  m_packing = Pack();
}

Step RouteMaker::Pack() {
  Say("Making the land…");
  m_ride->SetInteractable(false);
  auto fault = std::make_shared<std::string>();
  auto packed = Compute([fault] { *fault = PackedContent::Pack(); });
  co_await packed;
  m_ride->SetInteractable(true);
  if (!fault->empty()) {
    Say(fault->substr(0, fault->find('\n')));
    co_return;
  }
  KeepUnsaved();  // somebody has gone on drawing meanwhile
  TrialRide::Begin(m_route.draft.id);
}

void RouteMaker::SaveObj() {
  if (!m_survey || m_survey->tiles.empty()) return Say("The land isn't there yet");
  const Vec3 place(m_chosen < m_route.markers.size() ? m_route.markers[m_chosen].place : DVec3(0));
  for (auto& tile : m_survey->tiles) {
    const Vec3 from = place - tile.corner;
    if (from.x < 0 || from.z < 0 || from.x >= TileSize || from.z >= TileSize) continue;
    const fs::path file = M_MeshToObjProcess::MeshToString(GetFolder() / "Objects", tile.Name(), tile.mesh);
    return Say(fmt::format("{}: {} triangles", PackedContent::Shown(file), tile.mesh.TriangleCount()));
  }
  Say("No tile lies below the marker");
}

void RouteMaker::SaveDoors() {
  if (!m_route.IsBuilt()) return Say(FirstHint);
  auto& road = m_route.road;
  Object& gates = Object::Make("Gates");
  for (int i = 0; i < road.SegmentCount(); ++i) {
    Object& gate = Object::Make("door_" + std::to_string(i), &gates);
    gate.SetPosition(Vec3(road.GetInfo()->Datas[size_t(road.GetSegmentPoint(i))].Center));
    gate.SetRotation(LookRotation(road.GetSegmentForward(i) * Vec3(1, 0, 1)));
  }
  M_DoorSettingProcess::WriteDoorSetting();
  gates.Destroy();
  Say(fmt::format("{} gates lie in {}", road.SegmentCount(),
                  PackedContent::Shown(M_RouteBase::CreateDataPath("DoorSetting_.json"))));
}

}  // namespace vorlix
