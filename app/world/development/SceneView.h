// Small things that objects of a scene carry: what hides while nobody sees it, what has a size in metres, what moves by
// a push.
#pragma once
#include "engine/base/Action.h"
#include "engine/stage/Animator.h"
#include "engine/stage/Camera.h"

namespace vorlix {

struct M_RendererExtensions {
  /// Whether a camera sees any of what an object shows.
  static bool IsVisibleFrom(const Object& renderer, const Camera& camera);
};

/// Shrinks to nothing while no camera sees its object.
class M_RenderOrNotProcess : public Component {
 public:
  void OnCreated() override;
  void OnFrame() override;
  static void Describe(Description<M_RenderOrNotProcess>&) {}

 protected:
  Vec3 InitScale{1};

 private:
  Vec3 m_middle{0};  // of what it shows, from its place
  float m_radius = -1;
};
/// The same for what is as wide as it's high.
class M_SceneObjectVisible : public M_RenderOrNotProcess {
 public:
  void OnCreated() override;
  static void Describe(Description<M_SceneObjectVisible>& type);
};

/// Between metres and the size of models, which are made for somebody of 1.77 m.
struct M_scaleTool {
  static constexpr float Usual = 1.77f;
  static float GetGameScale(float iRealWordSize) { return iRealWordSize / Usual; }
  static float GetSaveScale(float iLocalScale) { return iLocalScale * Usual; }
};
class C_ScaleToolProcess : public Component {
 public:
  float RealHight = 0;  // metres
  void SetScale(float iRealScale);
  void OnCreated() override;
  void OnStarted() override { OnCreated(); }
  static void Describe(Description<C_ScaleToolProcess>& type);
};

/// Lets a cyclist pedal as fast as a bicycle goes.
class C_BikeAnimatorControl : public Component {
 public:
  Ref<Animator> BikeAni;
  float BikeSpeed = 0, CurrentSlope = 0, Power = 0, RotDegree = 0;
  bool isPause = false;
  void PlayAni();
  void OnCreated() override;
  void OnFixedStep() override { PlayAni(); }
  static void Describe(Description<C_BikeAnimatorControl>& type);
};

/// Something that's pushed over level ground, and a vehicle that pushes itself.
class M_BycycleVehicle : public Component {
 public:
  float BoostForce = 5000, MaxBoost = 10, Downforce = 1;  // newtons, seconds, 0 to 5
  float DiffGearing = 4, BrakeForce = 1500;               // for whoever drives it
  bool IsPlayer = true;
  float mass = 85, drag = 0.6f;  // kilograms; the share of its speed that it loses in a second
  bool boosting = false, allowBoost = true;

  float GetSpeed() const { return m_speed * 3.6f; }  // km/h
  float GetBoost() const { return m_boost; }
  void SetBoost(float seconds) { m_boost = std::clamp(seconds, 0.f, MaxBoost); }
  float GetSteerAngle() const { return m_steerAngle; }  // degrees
  void SetSteerAngle(float degrees) { m_steerAngle = std::clamp(degrees, 0.f, 50.f); }
  float GetSteerSpeed() const { return m_steerSpeed; }
  void SetSteerSpeed(float share) { m_steerSpeed = std::clamp(share, 0.001f, 1.f); }
  float GetDriftIntensity() const { return m_driftIntensity; }
  void SetDriftIntensity(float share) { m_driftIntensity = std::clamp(share, 0.f, 2.f); }
  void SetBoosting(bool isOn) { boosting = isOn; }
  /// Back to where it began.
  void Respawn();

  void OnStarted() override;
  void OnFixedStep() override;
  static void Describe(Description<M_BycycleVehicle>& type);

 private:
  float m_speed = 0, m_boost = 10;
  float m_steerAngle = 30, m_steerSpeed = 0.2f, m_driftIntensity = 1;
  Vec3 spawnPosition{0};
  Quat spawnRotation{1, 0, 0, 0};
};

/// A label in the world, beside whom it follows, and turned to who watches.
class UI_Follow : public Component {
 public:
  Ref<Object> Target;                    // without one it's the ride's rider
  float TargetPosX = 0, TargetPosY = 0;  // metres to his right and above him

  void Init();
  void OnStarted() override { Init(); }
  void OnLateFrame() override;
  static void Describe(Description<UI_Follow>& type);

 private:
  Ref<Object> _playerCamera;  // without one it's the main camera
};

/// Hides an object and shows it again; figures in it go on with the movement that they were in.
class ActiveDeactiveObject : public Component {
 public:
  Ref<Object> target;
  void UpdateRegister(bool isTrue);
  void Switch() { UpdateRegister(target && !target->IsActive()); }
  static void Describe(Description<ActiveDeactiveObject>& type);
};

}  // namespace vorlix
