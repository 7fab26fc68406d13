// How a smart trainer looks, for the page that tells about it.
#pragma once
#include "engine/stage/Model.h"

namespace vorlix {

/// One that takes the place of the rear wheel. Its axle lies along x, and it stands on the ground.
class TrainerFigure : public Model {
 public:
  void OnCreated() override;
  static void Describe(Description<TrainerFigure>& type);
};

}  // namespace vorlix
