// Points the editor's camera at parts of the rider, the bicycle and the stage, by name.
#pragma once
#include "app/avatar/stages/SR_Camera.h"

namespace vorlix {

/// Stays with what was chosen. A hand on its picture may bring it nearer, to that or to another spot.
class EditorCamera : public SR_MobileCamera, public HandledCamera {
 public:
  float closeDistance = 1.1f;  // metres: of a close look

  void SetTarget(Object& target, const Object* tParameter) override;
  void OnStarted() override;
  void Rise(float degrees) override { TurnBy(0, degrees); }
  void Zoom(float amount, Vec2 spot) override;
  void LookClosely(Vec2 spot) override;
  void ShowAll() override;
  bool SeesAll() const override { return m_wanted.distance >= m_all - 0.01f; }
  static void Describe(Description<EditorCamera>& type);

 protected:
  void Steer() override;

 private:
  Vec3 ToSpot(Vec2 spot) const;
  Ref<const Object> m_settings;
  float m_all = 0;  // how far away it's asked to be
  Vec3 m_aside{0};  // from the target to where it looks
};

class CameraManager {
 public:
  void f_InitCamera(Object* tCamera);
  /// Where names are looked for: the figure, with all around it.
  void f_InitMainPos(Object* tMainPos) { _tMainPos = tMainPos; }

  // Settings may come from another object. A name that nobody has leaves the camera alone.
  void f_SetTarget(const std::string& strTarget, const Object* tParameter = nullptr);
  void f_SetTarget(Object* tTarget, const Object* tParameter = nullptr);
  EditorCamera* GetCamera() const { return _SRCamera.Get(); }
  Object* GetTarget() const { return _CurTarget.Get(); }

 private:
  Object* Find(const std::string& name) const;

  Ref<EditorCamera> _SRCamera;
  Ref<Object> _CurTarget, _tMainPos;
};

}  // namespace vorlix
