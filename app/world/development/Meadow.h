// Ground for scenes that have no land.
#pragma once
#include "engine/scene/Object.h"

namespace vorlix {

/// A flat meadow at its object's height, as far as one sees. What falls meets it.
class Meadow : public Component {
 public:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  static void Describe(Description<Meadow>&) {}
};

}  // namespace vorlix
