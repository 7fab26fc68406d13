// The page on which a route is made: markers on a map, how steep the road gets, the land around it, and "Ride it".
#pragma once
#include "tools/authoring/Unsaved.h"
#include "tools/authoring/route/LandSurvey.h"
#include "tools/authoring/route/RoutePanels.h"
#include "tools/authoring/route/SlopeChecker.h"
#include "tools/routes/roads/MapPoints.h"

namespace vorlix {

class RouteMaker : public Component {
 public:
  /// A route of the folder, a course from a map maker (.geojson) or drawn roads; empty for a new one. Raises
  /// std::runtime_error for what can't be read, and then the page stays as it was. What wasn't saved the last time
  /// comes back.
  void Open(const std::string& routeOrFile);
  /// The same for whoever has typed it: the page says what's wrong, and offers a new route.
  void TryToOpen(const std::string& routeOrFile);
  /// False when it can't be ridden yet, and the page says why.
  bool Save();
  void RideIt();
  const MarkedRoute& GetRoute() const { return m_route; }
  size_t CountMarkers() const { return m_route.markers.size(); }
  double GetLength() const { return m_route.IsBuilt() ? m_route.plan->Length() : 0; }  // metres
  std::string GetId() const { return m_route.draft.GetId(); }

  void OnCreated() override;
  void OnFrame() override;
  void OnAppQuitting() override { KeepUnsaved(); }
  static void Describe(Description<RouteMaker>& type);

 private:
  void WireMarkers();
  void WireLand();
  void ShowTab(const std::string& name);
  /// Everything anew; `isWhole` is false while a marker is still being dragged.
  void Refresh(bool isWhole = true);
  /// Tells why the road can't be ridden; nothing while there's too little of it.
  std::string Build();
  std::string GetFigures() const;
  void Choose(size_t marker);
  void Say(const std::string& what);
  /// Does something to the route and shows it, or says why it can't be.
  void Try(const std::function<void()>& change);
  static constexpr const char* FirstHint = "Click on the map to draw a road";
  static constexpr const char* LastCountry = "routeCountry";  // the setting: courses from maps don't say theirs

  void OnClicked(glm::dvec2 place);
  void OnMoved(size_t marker, glm::dvec2 place, bool isDone);
  void FindName();
  void PlaceThing(const std::string& wish);
  void ChooseThing(const std::string& wish);
  void RemoveThing(const std::string& name);
  Step Survey();

  // Files
  std::filesystem::path GetFolder() const;  // the route's own
  std::optional<RouteDraft> TakeUnsaved(const std::string& id);
  void KeepUnsaved();
  static std::string ReasonOf(const std::exception& fault);
  void Rename(const std::string& title);
  /// A saved route with a new title may be another one. What's asked for goes on when that's clear.
  void AskWhich(const Action<>& goOn);
  void PartFromSaved();
  void ChooseRoute();
  void ChooseRoad();
  void ChooseHeights(bool isOn);
  void UseHeights(const std::filesystem::path& file);
  void SaveObj();
  void SaveDoors();
  Step Pack();

  Child<InputField> m_title{this, "Title"};
  Child<Text> m_about{this, "About"};
  Child<RouteMap> m_map{this, "Map"};
  Child<RouteProfile> m_profile{this, "Profile"};
  Child<Object> m_tabs{this, "Side/Tabs"}, m_side{this, "Side"};
  Child<Button> m_open{this, "Side/Actions/btn_Open"}, m_save{this, "Side/Actions/btn_Save"},
      m_ride{this, "Side/Actions/btn_Ride"};
  Child<MarkerPanel> m_markers{this, "Side/Road"};
  Child<SlopeChecker> m_slopes{this, "Side/Slopes/SlopeChecker"};
  Child<LandPanel> m_land{this, "Side/Land"};
  Child<FileChooser> m_chooser{this, "Chooser"};

  MarkedRoute m_route;
  size_t m_chosen = 0;
  bool m_isChanged = false;  // since it was saved or opened
  Unsaved m_unsaved;
  double m_surveyDue = -1, m_keepDue = 0, m_lastIdle = 0;
  std::shared_ptr<LandSurvey> m_survey;
  std::unique_ptr<M_GetOSMData> m_names;
  bool m_isNamed = false;  // an answer came since the last question
  std::vector<int> m_found;
  std::filesystem::path m_roadFile;  // that was chosen for the slope check
  Step m_surveying, m_packing;
};

}  // namespace vorlix
