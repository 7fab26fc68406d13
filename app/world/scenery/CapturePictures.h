// Pictures of the world within the world: the big screen at a finish, mirrors in hairpins, shadows on walls.
#pragma once
#include "engine/stage/Camera.h"

namespace vorlix {

/// Fits its camera to a flat object: it sees as much as that one covers.
class QuadCaptureCamera : public Component {
 public:
  Ref<Object> quad;  // its scale is its width and height in metres
  virtual void InitializeSettings(Vec3 quadScale);

  void OnFrame() override;
  static void Describe(Description<QuadCaptureCamera>& type);

 private:
  Vec3 m_scale{0};
};

/// The wall shows what its camera sees: whoever comes next. At Low quality it keeps its poster.
class FinishCamera : public QuadCaptureCamera {
 public:
  int Rows = 270;  // of the picture
  void InitializeSettings(Vec3 quadScale) override;
  void OnFrame() override;
  static void Describe(Description<FinishCamera>& type);
};

/// A round one, bent outwards: it shows both arms of a bend. At Low quality it only shines.
class RoadMirror : public QuadCaptureCamera {
 public:
  void InitializeSettings(Vec3 quadScale) override;
  static void Describe(Description<RoadMirror>& type) { type.Base<QuadCaptureCamera>(); }
};

/// On something that shows a picture of what's around it, made by a camera on it or below it: that's renewed twice a
/// second, and only while somebody may see it.
class UpdateReflectionProbe : public Component {
 public:
  float Size = 4, Farthest = 250;  // metres
  void OnFrame() override;
  static void Describe(Description<UpdateReflectionProbe>& type);

 private:
  double m_next = 0;
};

/// Beside a camera that looks along the light: what's between it and a wall throws its shadow there.
class ProjectorShadow : public Component {
 public:
  int mRenderTexSize = 2048;
  Ref<Object> Thing, Wall;
  void OnStarted() override;
  static void Describe(Description<ProjectorShadow>& type);
};

}  // namespace vorlix
