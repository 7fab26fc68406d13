// What the panels over a ride have in common.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// A part of the overlay. It's told what to show, usually each frame, and decides nothing itself.
class RidePanel : public Component {
 public:
  /// Off is for good: the panel is gone for the rest of the ride.
  void SetActive(bool isActive);
  static void Describe(Description<RidePanel>& type);

 protected:
  /// Starts what goes on by itself while the panel is there.
  virtual void Watch() {}
};

/// For what comes for a moment: it fades in rather than startle.
void FadeIn(Object& object);

}  // namespace vorlix
