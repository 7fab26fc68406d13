// Lands may have a sky of their own.
#pragma once
#include "engine/render/Daylight.h"
#include "engine/scene/Component.h"

namespace vorlix {

/// In the template "Gaia Runtime_" and the land's name. Each number is how many times as much there is of it as over
/// other lands at the same hour.
///
///   <Object component="RouteSky" horizon="1.2 1 0.8" air="0.7"/>
class RouteSky : public Component {
 public:
  Vec3 Sun{1}, Zenith{1}, Horizon{1};  // red, green, blue
  float Air = 1;                       // how far one sees
  float Clouds = 1;

  /// "Gaia Runtime", what the world over a land has: from a template that's named after it, where there's one.
  static Object& Make(const std::string& land);
  Daylight Over(Daylight light) const;

  void OnEnabled() override;
  static void Describe(Description<RouteSky>& type);
};

}  // namespace vorlix
