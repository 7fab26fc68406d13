// Draws an animal on four legs: "Default" stands and wags its tail, "Rider" runs beside its owner.
#pragma once
#include "app/avatar/figure/DressedFigure.h"

namespace vorlix {

class PetFigure : public DressedFigure {
 public:
  void OnCreated() override;
  void OnFrame() override { MoveAgain(); }
  /// Beside somebody who goes that fast, in m/s.
  void GoAlong(float speed);
  void SetOwnEyes(bool) override {}  // it isn't the one who looks
  void Sign(Fingerprint& look) const override;
  static void Describe(Description<PetFigure>& type) { type.Base<DressedFigure>(); }

 protected:
  Pose MakePose(const FigureRig& rig) const override;
};

}  // namespace vorlix
