// Routes and films on their way into bundles. Their files are made in the work folder.
#include <set>

#include "engine/base/values/Text.h"
#include "tools/pack/Packer.h"
#include "tools/routes/RouteFiles.h"

namespace vorlix {

static std::function<Bytes()> Reading(const fs::path& file) {
  return [file] {
    const std::string content = ReadFile(file).value();
    return Bytes(content.begin(), content.end());
  };
}
std::function<void(BundleWriter&)> Packer::Holding(const std::string& name, const char* type, const fs::path& file) {
  return [=](BundleWriter& bundle) { bundle.Add(name, type, ReadFile(file).value()); };
}

/// Shapes that the templates beside roads show.
static std::set<std::string> ShapesIn(const fs::path& templates) {
  constexpr std::string_view Attribute = " shape=\"";
  std::set<std::string> names;
  for (auto& file : ListFiles(templates, ".xml")) {
    const std::string text = ReadFile(file).value_or("");
    for (size_t at = text.find(Attribute); at != text.npos; at = text.find(Attribute, at + 1)) {
      const size_t start = at + Attribute.size();
      names.insert(text.substr(start, text.find('"', start) - start));
    }
  }
  return names;
}

/// What a plan's "thing" and "event" lines name has to be there.
void Packer::CheckRoadside(const fs::path& plan) {
  const RoutePlan route = RoutePlan::Read(plan);
  for (auto& thing : route.things)
    if (!fs::exists(m_content / "templates/Roadside" / ("roadside_" + thing.name + "_default.xml")))
      m_problems.push_back(fmt::format("{}:1: there's no template roadside_{}_default", plan.string(), thing.name));
  for (auto& event : route.events) {
    const std::string operation = event.name.substr(event.name.rfind('.') + 1);
    if (std::ranges::none_of(ClassInfo::All(), [&](auto* type) { return type->FindOperation(operation, 0); }))
      m_problems.push_back(fmt::format("{}:1: no class has an operation {}", plan.string(), operation));
  }
}

void Packer::PlanRoutes() {
  const fs::path content = m_content / "routes", made = m_out / "work/routes";
  if (!fs::is_directory(content)) return;
  const std::string maker = ProgramStamp({"tools/routes", "sport/roads"}) + std::to_string(m_offset);
  std::string stamp = maker;
  for (auto& file : ListFiles(content)) {
    stamp += file.filename().string() + ReadFile(file).value_or("");
    for (auto& part : ListFiles(content / file.stem()))  // its road, what stands beside it, and films of any size
      stamp += fmt::format("{} {} {}", part.filename().string(), fs::file_size(part),
                           fs::last_write_time(part).time_since_epoch().count());
  }
  stamp = Stamp(stamp);
  if (ReadFile(made / "stamp") != stamp) {
    RouteFiles{content, made, m_offset, maker}.WriteAll();
    WriteFile(made / "stamp", stamp);
  }

  m_routes = FromJson(ReadFile(made / "routes.json").value());
  PlanFilms(made);
  for (auto& file : ListFiles(made / "textures")) {
    const std::string name = file.stem();
    PlanPicture(name, stamp, content.string(), Reading(file));
  }

  const auto models = ListFiles(made / "models");
  std::set<std::string> besideRoads;
  for (auto& record : m_routes.Items()) {
    const std::string id = record["route_detail_info"]["route_id"].ToText();
    PlanRoute(id, made / id, (content / (id + ".route")).string());
    CheckRoadside(content / (id + ".route"));
    const auto names = Split(ReadFile(made / id / "models").value(), " ");
    for (auto& file : models) {
      const std::string name = file.stem();
      if (!std::ranges::count(names, name)) continue;
      besideRoads.insert(name);
      m_plans["routes/" + id + "/" + Bundle::FileName("Prefab", "prefab_" + name)] = {
          Stamp(maker), {}, Holding("prefab_" + name, "mesh", file)};
    }
  }
  // Gates and what templates show belong to the app itself.
  auto shown = ShapesIn(m_content / "templates/Roadside");
  for (auto& file : models) {
    const std::string name = file.stem();
    if (shown.erase(name) || !besideRoads.count(name))
      PlanObject("Mesh", name, "mesh", stamp, content.string(), Reading(file));
  }
  for (auto& name : shown) m_problems.push_back((m_content / "templates/Roadside").string() + ":1: no shape " + name);
}

/// All that only this route has.
void Packer::PlanRoute(const std::string& id, const fs::path& folder, const std::string& place) {
  const std::string stamp = Stamp(ReadFile(folder / "made").value()), out = "routes/" + id + "/";
  for (const std::string name : {"TerrainScenes_" + id, "RiderGroups_" + id})
    if (fs::exists(folder / (name + ".json")))
      PlanObject("ScriptObject", name, "settings", stamp, place, Reading(folder / (name + ".json")));
  for (auto& file : ListFiles(folder / "groups"))
    PlanObject("Prefab", file.stem().string(), "template", stamp, place, Reading(file));
  m_plans[out + ToLower("info_duz_" + id + "_json.vorlixbundle")] = {
      stamp, {}, Holding(ToLower("duz_" + id), "text", folder / ("duz_" + id + ".json"))};
  for (auto& file : ListFiles(folder, ".mesh")) {
    const std::string name = file.stem();
    if (!name.starts_with("Terrain_")) {
      m_plans[out + Bundle::FileName("Prefab", "prefab_" + name)] = {
          stamp, {}, Holding("prefab_" + name, "mesh", file)};
      continue;
    }
    m_plans[out + Bundle::FileName("terrain scenes", name)] = {
        stamp, {}, [name, folder](BundleWriter& bundle) {
          for (auto [type, ending] : {std::pair("mesh", ".mesh"), {"heights", ".heights"}, {"scenery", ".json"}})
            bundle.Add(name, type, ReadFile(folder / (name + ending)).value());
        }};
  }
}

}  // namespace vorlix
