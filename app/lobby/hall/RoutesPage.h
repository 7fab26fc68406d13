// Drives the lobby's page of routes.
#pragma once
#include "app/world/routes/RouteData.h"
#include "engine/scene/Component.h"

namespace vorlix {

class Page_Indoor;

class RoutesPage : public Component {
 public:
  /// In front of the lobby, with the routes of the first region, and one of them in front of these.
  void Open(const std::string& route = "");
  void SetRouteDataToUI(std::string region);
  void RunSetRouteDataToUI(std::string region, Action<> onDone);

  void OnCreated() override;
  static void Describe(Description<RoutesPage>& type);

 private:
  Page_Indoor& View() const;
  Step Update(std::string region);
  Step Fill(std::string region, Action<> onDone);
  void AddCard(int index, const RouteData& route);
  void OnRouteClick(std::string key);

  std::vector<std::string> m_shown;
  std::string m_wanted;  // shown in front once the routes are there
  Step m_filling;
};

}  // namespace vorlix
