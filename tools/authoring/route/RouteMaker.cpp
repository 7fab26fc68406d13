#include "tools/authoring/route/RouteMaker.h"

#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/MainThread.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/net/Settings.h"
#include "engine/reflect/Json.h"
#include "engine/ui/Style.h"
#include "tools/authoring/PackedContent.h"
#include "tools/authoring/route/Wayside.h"
#include "tools/routes/plan/RoadMaker.h"
#include "tools/routes/roads/M_RouteBase.h"
#include "tools/routes/shapes/Models.h"

namespace vorlix {

static void CheckSurface(const std::string& name) {
  const auto all = ReadSurfaces(PackedContent::Routes() / "surfaces.json");
  if (name.empty() || std::ranges::count(all, name, &SurfaceKind::name)) return;
  std::vector<std::string> names;
  for (auto& one : all) names.push_back(one.name);
  throw std::runtime_error("No road can be made of " + name + ", only of " + Join(names, ", "));
}

void RouteMaker::OnCreated() {
  for (const char* tab : {"Road", "Slopes", "Land"})
    m_tabs->Find(std::string("tab_") + tab)->Get<Button>()->Clicked.Add({this, &RouteMaker::ShowTab, std::string(tab)});
  m_open->Clicked.Add({this, &RouteMaker::ChooseRoute});
  m_save->Clicked.Add({this, [this] { AskWhich({this, [this] { Save(); }}); }});
  m_ride->Clicked.Add({this, [this] { AskWhich({this, &RouteMaker::RideIt}); }});
  m_title->EndEdit.Add({this, [this](const std::string& title) {
                          if (title != m_route.draft.title) Rename(title);
                        }});
  m_map->Clicked.Add({this, &RouteMaker::OnClicked});
  m_map->Chosen.Add({this, &RouteMaker::Choose});
  m_map->Moved.Add({this, &RouteMaker::OnMoved});
  m_map->ViewChanged.Add({this, [this] { m_surveyDue = Clock::RealTime() + 0.3; }});

  WireMarkers();
  WireLand();
  m_slopes->ChooseFile = [this](std::string_view) {
    if (m_roadFile.empty()) ChooseRoad();
    return std::exchange(m_roadFile, {});
  };
  m_slopes->ChooseTarget = [this](std::string_view ending) {
    const fs::path file = M_RouteBase::CreateDataPath("slopes" + std::string(ending));
    fs::create_directories(file.parent_path());
    Say("The list lies in " + PackedContent::Shown(file));
    return file;
  };
  m_chooser->Close();
  ShowTab("Road");
}

void RouteMaker::WireMarkers() {
  m_markers->Chosen.Add({this, &RouteMaker::Choose});
  m_markers->AddAfter.Add({this, [this] {
                             Try([&] {
                               auto& all = m_route.markers;
                               if (all.size() < 2) return;
                               const size_t next = (m_chosen + 1) % all.size();
                               const bool isEnd = next == 0 && !m_route.draft.isLoop;
                               const DVec3 from = all[m_chosen].place;
                               const DVec3 place = isEnd ? from + (from - all[m_chosen - 1].place) / 2.0
                                                         : (from + all[next].place) / 2.0;
                               m_chosen = m_route.Insert(m_chosen, place);
                             });
                           }});
  m_markers->Remove.Add({this, [this] {
                           Try([&] {
                             m_route.Remove(m_chosen);
                             if (m_chosen > 0) --m_chosen;
                           });
                         }});
  m_markers->FindName.Add({this, &RouteMaker::FindName});
  m_markers->Edited.Add({this, [this](auto& change) {
                           Try([&] {
                             change(m_route, m_chosen);
                             CheckSurface(m_route.markers.at(m_chosen).surface);
                           });
                         }});
}

void RouteMaker::WireLand() {
  m_land->LandChosen.Add({this, [this](RoutePlan::Land land) { Try([&] { m_route.ChooseLand(land); }); }});
  m_land->LoopChosen.Add({this, [this](bool isLoop) { Try([&] { m_route.draft.isLoop = isLoop; }); }});
  m_land->HeightsChosen.Add({this, &RouteMaker::ChooseHeights});
  m_land->CountryChosen.Add({this, [this](const std::string& country) {
                               if (country == m_route.draft.country) return;
                               Try([&] {
                                 if (country.size() != 2)
                                   throw std::runtime_error("A country has two letters, like tw");
                                 m_route.draft.country = country;
                                 Settings::SetText(LastCountry, country);
                               });
                             }});
  m_land->Placed.Add({this, &RouteMaker::PlaceThing});
  m_land->Removed.Add({this, &RouteMaker::RemoveThing});
  m_land->SaveObj.Add({this, &RouteMaker::SaveObj});
  m_land->SaveDoors.Add({this, &RouteMaker::SaveDoors});
}

void RouteMaker::ShowTab(const std::string& name) {
  for (const char* tab : {"Road", "Slopes", "Land"}) {
    m_side->Find(tab)->SetActive(name == tab);
    m_tabs->Find(std::string("tab_") + tab)
        ->Get<Image>()
        ->SetColour(Style::GetColour(name == tab ? "raised" : "clear"));
  }
  if (name == "Land" && m_route.IsBuilt()) m_surveyDue = Clock::RealTime();
}

void RouteMaker::Say(const std::string& what) { m_map->SetMessage(what); }

void RouteMaker::Try(const std::function<void()>& change) {
  const MarkedRoute before = m_route;
  try {
    change();
    m_isChanged = true;
    Refresh();
  } catch (const std::exception& fault) {
    m_route = before;
    Refresh();
    Say(fault.what());
  }
}

void RouteMaker::Choose(size_t marker) {
  m_chosen = marker;
  m_map->Show(m_route, m_chosen);
  m_profile->Show(m_route, m_chosen);
  m_markers->Show(m_route, m_chosen);
}

std::string RouteMaker::Build() {
  constexpr double Shortest = 0.25;  // km
  const size_t needed = m_route.draft.isLoop ? 3 : 2;
  if (m_route.markers.size() < needed || m_route.GetKilometres().back() <= Shortest) return "";
  try {
    m_route.Build(PackedContent::Routes());
    return "";
  } catch (const std::exception& reason) {
    return ReasonOf(reason);
  }
}

std::string RouteMaker::GetFigures() const {
  if (!m_route.IsBuilt()) {
    const double length = m_route.markers.size() > 1 ? m_route.GetKilometres().back() : 0;
    return length > 0 ? Format(length, "0.0") + " km" : "";
  }
  auto& road = m_route.info->MainProperties.SubProperties;
  return fmt::format("{} km, {} m up, {}", Format(road.Distance / 1000, "0.0"), Format(road.ElevationGain, "0"),
                     m_route.draft.isLoop ? "loop" : "one way");
}

/// What comes next while there's hardly a road.
static std::string HintFor(size_t markers) {
  if (markers == 1) return "Click where the road goes on";
  return markers == 2 ? "On the right a point can be made as high as you like" : "";
}

void RouteMaker::Refresh(bool isWhole) {
  if (m_chosen >= m_route.markers.size()) m_chosen = m_route.markers.empty() ? 0 : m_route.markers.size() - 1;
  m_route.info = nullptr;
  const std::string fault = isWhole ? Build() : "";
  m_about->SetText(GetFigures());
  if (!m_title->IsFocused()) m_title->SetText(m_route.draft.title);
  m_map->Show(m_route, m_chosen);
  if (!isWhole) return;
  Say(m_route.markers.empty() ? FirstHint : fault.empty() ? HintFor(m_route.markers.size()) : fault);
  if (m_route.IsBuilt())
    if (const std::string cleared = Wayside(m_route).ClearRoad(m_route.draft.things); !cleared.empty()) {
      m_route.Build(PackedContent::Routes());
      m_isChanged = true, Say(cleared);
    }
  m_route.WorkOnRoads();
  m_profile->Show(m_route, m_chosen);
  m_markers->Show(m_route, m_chosen);
  m_land->Show(m_route.draft);
  if (m_route.IsBuilt()) m_slopes->Load(ToJson(*m_route.info), "duz_" + m_route.plan->id + ".json");
  PackedContent::WorkOn(m_route.draft.title.empty() ? "route_new" : m_route.draft.GetId());
  m_surveyDue = Clock::RealTime() + 0.3;
}

// ---- The map

void RouteMaker::OnClicked(glm::dvec2 place) {
  Try([&] {
    const DVec3 there(place.x, m_route.HeightAt(place.x, place.y), place.y);
    // On the road it's one more of its markers, elsewhere the road goes on to there.
    const double near = 12 * m_map->GetView().metresPerUnit;
    const auto flat = [](DVec3 a, DVec3 b) { return std::hypot(a.x - b.x, a.z - b.z); };
    size_t behind = 0;
    for (auto& point : m_route.GetCentre()) {
      if (behind < m_route.markers.size() && point == m_route.markers[behind].place) ++behind;
      const bool isWayBack = behind == m_route.markers.size();
      if (flat(point, there) > near || behind == 0 || isWayBack) continue;
      m_chosen = m_route.Insert(behind - 1, {there.x, point.y, there.z});
      return;
    }
    m_chosen = m_route.Append(there);
  });
}

void RouteMaker::OnMoved(size_t marker, glm::dvec2 place, bool isDone) {
  if (marker >= m_route.markers.size()) return;
  m_chosen = marker;
  auto& moved = m_route.markers[marker].place;
  moved.x = place.x, moved.z = place.y;
  m_isChanged = true;
  Refresh(isDone);
}

void RouteMaker::OnFrame() {
  if (Clock::RealTime() >= m_keepDue) KeepUnsaved(), m_keepDue = Clock::RealTime() + 1;
  if (m_slopes->GetFound() != m_found) m_profile->ShowFound(m_route, m_found = m_slopes->GetFound());
  if (!m_surveying.IsRunning()) m_lastIdle = Clock::RealTime();
  m_map->ShowWork(Clock::RealTime() > m_lastIdle + 0.5);
  if (m_surveyDue < 0 || Clock::RealTime() < m_surveyDue || m_surveying.IsRunning()) return;
  m_surveyDue = -1;
  if (m_route.IsBuilt()) m_surveying = Survey();
}

Step RouteMaker::Survey() {
  auto survey = std::make_shared<LandSurvey>();
  survey->plan = m_route.plan, survey->road = m_route.info, survey->view = m_map->GetView();
  if (m_survey && m_survey->road == survey->road) survey->tiles = std::move(m_survey->tiles);
  auto drawn = Compute([survey] {
    if (survey->tiles.empty()) survey->MakeLand();
    survey->DrawLand();
  });
  co_await drawn;
  m_survey = survey;
  m_map->ShowLand(std::make_shared<Texture>(std::move(survey->picture)), survey->view);
  m_land->ShowThings(survey->Count(), survey->plan->byHand.without);
}

// ---- Names and things

/// A marker may have another number when the answer comes, or another route may be open.
static std::string PlaceOf(const MarkedRoute::Marker& marker) {
  return fmt::format("{:.2f} {:.2f}", marker.place.x, marker.place.z);
}

void RouteMaker::FindName() {
  if (m_chosen >= m_route.markers.size()) return;
  if (!m_names) {
    const std::string service = Config::Get("streets.service");
    m_names = std::make_unique<M_GetOSMData>(service.empty() ? "http://127.0.0.1:4520/maps" : service);
    m_names->GetOsmRoadNameEven = [this](const std::string& id, const std::string& road) {
      const auto marker = std::ranges::find(m_route.markers, id, &PlaceOf);
      m_isNamed = true;
      if (marker == m_route.markers.end()) return;
      if (road.empty()) return Say("No street has a name there");
      Try([&] { marker->street = road; });
    };
    m_names->FinishedEven = [this] {
      if (!m_isNamed) Say("The map service doesn't answer");
    };
  }
  m_isNamed = false;
  const GeoPoint place = ToGeo(m_route.markers[m_chosen].place, m_route.draft.origin);
  m_names->CheckRoadName(PlaceOf(m_route.markers[m_chosen]), place.Latitude, place.Longitude);
}

/// On the grass beside the chosen marker. Whoever can't know its name chooses it from a list.
void RouteMaker::PlaceThing(const std::string& wish) {
  const std::string name = Replace(wish, " ", "_");
  if (std::ranges::none_of(AllModels(), [&](auto& model) { return model.name == name; })) return ChooseThing(wish);
  const size_t before = m_route.draft.things.placed.size();
  Try([&] {
    if (m_route.draft.things.without.erase(name)) return;
    if (!m_route.IsBuilt()) throw std::runtime_error("Draw the road first, then what stands beside it");
    const DVec3 marker = m_route.markers.at(m_chosen).place;
    const auto thing = Wayside(m_route).FindPlace({name, marker.x, marker.z}, m_route.draft.things.placed);
    if (!thing) throw std::runtime_error(fmt::format("There's no room for a {} beside marker {}", name, m_chosen));
    m_route.draft.things.placed.push_back(*thing);
  });
  if (m_route.draft.things.placed.size() > before) Say(fmt::format("There's a {} beside marker {}", name, m_chosen));
}

void RouteMaker::ChooseThing(const std::string& wish) {
  std::vector<fs::path> names;
  for (auto& model : AllModels())
    if (ThingsByHand::KindOf(model.name) == model.name) names.push_back(model.name);
  std::ranges::sort(names);
  m_chooser->Open("What stands there", wish.empty() ? "" : "There's nothing called " + wish + ", but all of these",
                  names, {this, [this](const fs::path& name) { PlaceThing(name); }});
}

void RouteMaker::RemoveThing(const std::string& name) {
  Try([&] {
    auto& things = m_route.draft.things;
    const auto isSo = [&](auto& thing) { return ThingsByHand::KindOf(thing.name) == name; };
    if (things.without.erase(name) || std::erase_if(things.placed, isSo)) return;
    things.without.insert(name);
  });
}

void RouteMaker::Describe(Description<RouteMaker>& type) {
  using T = RouteMaker;
  type.Offers<&T::Open, &T::Save, &T::RideIt, &T::CountMarkers, &T::GetLength, &T::GetId>();
}
static const Registered<RouteMaker> registered;

}  // namespace vorlix
