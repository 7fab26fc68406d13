// Things that are left out where they'd be too small to matter.
#pragma once
#include "engine/stage/Model.h"

namespace vorlix {

/// Shows its shape up to a distance from the main camera. Somebody who looks at its simpler versions may force one.
class LODGroup : public Component {
 public:
  float ScreenHeight = 0;  // at which it's left out, as `M_LODGroupProcess::GetLODPercentage` measures it
  Ref<Model> Shape;
  int Forced = -1;  // 0 is the finest one, beyond the last there's nothing, -1 is the group's own choice

  bool IsOn() const { return m_isOn; }
  /// Switched off it shows its shape at any distance.
  void SetOn(bool isOn) { m_isOn = isOn; }
  void OnFrame() override;
  static void Describe(Description<LODGroup>& type);

 private:
  bool m_isOn = true;
  MeshPtr m_whole;  // the finest version
};

struct M_LODGroupProcess {
  Ref<LODGroup> Group;  // the one that was added last
  /// Nothing for an object without a shape, or with such a group.
  void SetPrefab(Object* object, float distance);
  /// A distance as a share of what the main camera sees, at the quality that's chosen.
  static float GetLODPercentage(float distance);
};

/// Tells the log each frame how far its object is from the main camera.
class MLodGroupGOProcess : public Component {
 public:
  Ref<LODGroup> _LODGroup;
  void OnFrame() override;
  static void Describe(Description<MLodGroupGOProcess>& type) { type.Offers<&MLodGroupGOProcess::_LODGroup>(); }
};

}  // namespace vorlix
