// The lobby's background come alive: mist drifts through the valleys.
#pragma once
#include "engine/ui/Graphics.h"

namespace vorlix {

class MovingLandscape : public Component {
 public:
  void OnCreated() override;
  void OnFrame() override;
  static void Describe(Description<MovingLandscape>& type);

 private:
  MaterialPtr m_mist;
};

}  // namespace vorlix
