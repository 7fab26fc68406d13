// What a group will ride, on the pages of its plans: the route's profile and map, or the workout's chart.
#pragma once
#include "app/training/WorkoutDrawing.h"
#include "app/world/routes/RouteFetcher.h"
#include "app/world/routes/RouteHill.h"

namespace vorlix {

class RoutePreview : public Component {
 public:
  /// The map says what's missing of the route on this computer, and fetches it.
  void ShowRoute(const std::string& id, DisplayMode display);
  void ShowLesson(const LessonInfo& lesson);
  /// The route of last, or nothing is needed.
  bool IsHere() const { return !m_map->IsActive() || m_fetcher->IsHere(); }
  bool IsDownloading() const { return m_fetcher->IsDownloading(); }
  /// Once the route has come.
  void SetHereEvent(Action<> action) { m_fetcher->OnHere = std::move(action); }
  /// Runs the action at once, or when the rider agrees to end a running download.
  void Leave(Action<> action) { m_fetcher->Leave(std::move(action)); }
  static void Describe(Description<RoutePreview>& type);

 private:
  void ShowHill(const RouteData& route);

  Child<RouteHill> m_hillImage{this, "SlopeImage"};
  Child<> m_map{this, "UI_Route_Map"};
  Child<RouteFetcher> m_fetcher{this, "UI_Route_Map"};
  Child<WorkoutDrawing> m_ChartTool{this, "ERGLesson"};
};

}  // namespace vorlix
