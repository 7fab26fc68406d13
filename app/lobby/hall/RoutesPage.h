// Drives the lobby's page of routes.
#pragma once
#include "app/world/routes/RouteData.h"
#include "engine/scene/Component.h"

namespace vorlix {

class Page_Indoor;

class RoutesPage : public Component {
 public:
  /// In front of the lobby, with the routes of the first region.
  void Open();
  void ShowRegion(std::string region);

  void OnCreated() override;
  static void Describe(Description<RoutesPage>& type);

 private:
  Page_Indoor& View() const;
  Step Fill(std::string region);
  void AddCard(int index, const RouteData& route, const std::string& region);
  void SetPicture(const RouteResponse& route);
  void OnRouteClick(std::string key);

  std::vector<std::string> m_shown;
  Step m_filling;
};

}  // namespace vorlix
