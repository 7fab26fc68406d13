// Signs along the last stretch.
#pragma once
#include <limits>

#include "engine/scene/Object.h"

namespace vorlix {

/// How far it still is. The sign is gone once the rider has passed it.
class C_SignProcess : public Component {
 public:
  int DestoryIndex = 0;  // a road point; in a template beside the road it counts from where the sign stands
  float ShowDis = 0;     // metres; a distance that's shorter counts as none
  float Dis = std::numeric_limits<float>::max();
  std::string UIShowText;
  bool IsLight = false;
  void Check(int iIndex);
  void OnFrame() override;
  static void Describe(Description<C_SignProcess>& type);
};

/// Lanterns come in several versions, of which only the one for a middling distance is shown.
class LootAtPlayer : public Component {
 public:
  void OnCreated() override { SetActive(GetName() == "roadside_lantern_day_LOD1"); }
  static void Describe(Description<LootAtPlayer>&) {}
};

}  // namespace vorlix
