// Signs along the last stretch, and the big screen at its end.
#pragma once
#include "engine/stage/Camera.h"

namespace vorlix {

/// How far it still is. The sign is gone once the rider has passed it.
class C_SignProcess : public Component {
 public:
  int DestoryIndex = 0;  // a road point; in a template beside the road it counts from where the sign stands
  void Check(int iIndex);
  void OnFrame() override;
  static void Describe(Description<C_SignProcess>& type);
};

/// Fits a camera's picture to the wall that shows it.
class QuadCaptureCamera : public Component {
 public:
  Ref<Object> quad;  // its scale is the wall's width and height in metres
  int Rows = 270;    // of the picture
  virtual void InitializeSettings(Vec3 quadScale);

  void OnFrame() override;
  static void Describe(Description<QuadCaptureCamera>& type);

 private:
  Vec3 m_scale{0};
};

/// Beside it: while somebody sees the wall, the picture is renewed twice a second. The camera looks at the rider who is
/// nearest.
class UpdateReflectionProbe : public Component {
 public:
  void OnFrame() override;
  static void Describe(Description<UpdateReflectionProbe>&) {}

 private:
  double m_next = 0;
};

}  // namespace vorlix
