// Cameras that go after something: each has a rule of its own for where it is.
#pragma once
#include "app/world/ground/OriginShifterManager.h"
#include "engine/stage/Camera.h"

namespace vorlix {

/// What they share: whom they follow, nothing between them and him, and their place when the origin moves.
class ChaseCamera : public OriginShifterBase {
 public:
  uint32_t lineOfSightMask = 0;  // layers that block the view

  virtual void SetTarget(Object& t) { m_target = t; }
  Object* GetTarget() const { return m_target.Get(); }
  void OnStarted() override;
  void AfterShiftOrigin_OnlyMainRider(Vec3 worldOffset) override;
  static void Describe(Description<ChaseCamera>& type);

 protected:
  /// The place, or whatever stands between it and the target.
  Vec3 KeepInSight(Vec3 place, Vec3 target) const;
  /// The difference of two angles, the short way.
  static float Delta(float from, float to) { return std::remainder(to - from, 360.f); }

 private:
  Ref<Object> m_target;
  Vec3 m_worldOffset{0};
};

/// Stays behind and above, turns with the target, and looks up when he would leave the picture.
class SpringFollowCamera : public ChaseCamera {
 public:
  float distance = 4, height = 1, smoothLag = 0.2f, maxSpeed = 10, snapLag = 0.3f;
  float clampHeadPositionScreenSpace = 0.75f;  // 0 to 1: how high in the picture his middle may be
  Vec3 centerOffset{0};                        // from his place to his middle

  Vec3 GetCenterOffset() const { return centerOffset; }
  static float AngleDistance(float a, float b);

  void SetTarget(Object& t) override;
  void OnLateFrame() override { Follow(true); }
  static void Describe(Description<SpringFollowCamera>& type);

 protected:
  void Follow(bool isSnapping);
  bool isSnapping = false;

 private:
  void Snap(Vec3 centre, const Object& target, bool goesOn);
  void Drift(Vec3 centre);
  void LookAt(Vec3 centre);
  Vec3 velocity{0};
};

/// Drifts after a target that all of them share, and gets behind him while the right mouse button is held.
class SmoothCameraFollow : public SpringFollowCamera {
 public:
  void SetTarget(Object& t) override;
  void OnLateFrame() override;
  static void Describe(Description<SmoothCameraFollow>& type);

 private:
  static inline Ref<Object> target;
};

/// On an object that carries the camera: sticks to a vehicle and turns to where it goes.
class CarCam : public ChaseCamera {
 public:
  float cameraStickiness = 10, cameraRotationSpeed = 5;
  float rotationThreshold = 1;  // m/s: slower ones say by their look where they go
  void OnFixedStep() override;
  static void Describe(Description<CarCam>& type);

 private:
  std::optional<Vec3> m_last;
};

/// From a motorbike: always at the same angle, and the faster, the wider it sees.
class MotorCamera : public ChaseCamera {
 public:
  float distance = 5, haight = 5;
  float Angle = 20, backAngle = 0;  // degrees from above, and from straight behind
  float smooth = 0.3f, Speed = 10;  // seconds, km/h
  float AdjustLineOfSight(Vec3 target, Vec3 direction) const;
  void OnFrame() override;
  static void Describe(Description<MotorCamera>& type);

 private:
  float yVelocity = 0;
};

/// Right behind a bicycle, in every step.
class BikeCamera : public ChaseCamera {
 public:
  float LookHeight = 0, CameraHeight = 0, CameraDistance = 0, CameraMaxDistance = 0;
  void CameraInit();
  /// How far the camera is from what it looks at; whether that's too far.
  bool CheckDistance(Vec3& p);
  static Vec3 VectorCaculate(Vec3 a, Vec3 b, bool plus) { return plus ? a + b : a - b; }

  void OnEnabled() override { Get<Camera>()->FieldOfView = 45; }
  void OnDisabled() override { Get<Camera>()->FieldOfView = 30; }
  void OnFixedStep() override;
  static void Describe(Description<BikeCamera>& type);

 protected:
  Vec3 GetPlace(float behind) const;
  Ref<Object> LookTarget;  // on the bicycle
  float cSpeed = 0, dis = 0;
};

/// The same, softened: it gives way when the bicycle leaves it behind.
class M_BikeCamera : public BikeCamera {
 public:
  M_BikeCamera() { LookHeight = 2.8f, CameraHeight = 1.5f, CameraDistance = 10, CameraMaxDistance = 15; }
  void OnFixedStep() override;
  static void Describe(Description<M_BikeCamera>& type);
};

/// Bright places may be brighter than white. Here every camera's are, so there's nothing to switch.
class SetCameraHdr : public Component {
 public:
  void SetHDR() {}
  static void Describe(Description<SetCameraHdr>& type);
};

}  // namespace vorlix
