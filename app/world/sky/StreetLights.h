// Lamps along the streets of a town.
#pragma once
#include "engine/scene/Component.h"

namespace vorlix {

/// As long as it's there, roads, houses and trees are lit by lamps at night. It has to come before the first tile with
/// such a street is shown: each one takes over the shared surfaces.
class StreetLights : public Component {
 public:
  void OnEnabled() override { Switch(true); }
  void OnDisabled() override { Switch(false); }
  static void Describe(Description<StreetLights>&) {}

 private:
  static void Switch(bool areThere);
};

}  // namespace vorlix
