// Drives the list of all routes.
#pragma once
#include "app/world/routes/RouteData.h"
#include "engine/scene/Component.h"

namespace vorlix {

class Page_Routes;

class RouteList : public Component {
 public:
  void Open();

  void OnCreated() override;
  static void Describe(Description<RouteList>& type);

 private:
  Page_Routes& View() const;
  void AddRow(const RouteData& route);
  void OnRouteClick(std::string key);
  /// Only the routes whose name or place it names stay.
  void Filter(const std::string& text);

  std::vector<std::string> m_words;  // what each row can be found by
};

}  // namespace vorlix
