// Cameras that a person moves over a scene: one with mouse and keys, its twin with fingers.
#pragma once
#include "app/avatar/stages/OrbitCamera.h"
#include "app/avatar/stages/OrbitInput.h"

namespace vorlix {

/// On what can be chosen in a scene: how the camera goes round it.
class ParameterConfiguration : public Component {
 public:
  std::string tag = "Untagged";             // cameras choose by it
  float scrollWheelZoomingSensitivity = 0;  // 0: half of the way between the two distances
  float mouseRotationSpeed = 200;
  float MobileZoomingSensitivity = 20, MobileRotationSpeed = 5;  // of the twin for fingers
  float maxDistance = 100, minDistance = 2, targetDistance = 0;  // 0: as above
  float targetWeight = 2;
  bool isSettingRotate = false;
  Vec3 currentRotate{0};  // x from above, y the way round

  static void Describe(Description<ParameterConfiguration>& type);
};

/// Its aim slides over the ground, or stays on what was chosen. Both are kept within boxes around the scene's middle.
class RoamingCamera : public OrbitCamera {
 public:
  std::vector<std::string> targetsTag;  // what can be chosen
  Vec3 targetOffset{0};
  bool isFoollowTarget = true;
  float targetWeight = 5, focusSpeed = 10;  // a close look ends so many of the thing's sizes away from it
  bool limitMap = true;
  Vec3 center{0};
  float limitX = 100, limitZ = 100, minHeight = 1, maxHeight = 100;              // of the camera
  float aimlimitX = 100, aimlimitZ = 100, aimMinHeight = 0, aimMaxHeight = 100;  // of its aim
  uint32_t groundMask = ~0u;
  bool IsFixedXAngle = true, isClampXAngle = true;
  float xAngle = 45;
  bool isCanSetCamera = true, useFixedUpdate = false;

  // How far the camera still is from where it wants to be, and by how many degrees it looks elsewhere.
  float LinerDistance = 0, LinerAngle = 0;

  Event<Object*> SelectTargetAction, FocusStartAction, FocusEndAction;
  Event<> ResetTargetAction, ResetCameraTransfomCompleteAction;

  bool FollowingTarget() const { return bool(targetSelect); }
  Object* GetTarget() const { return targetSelect.Get(); }
  void SetTarget(Object& target) { SetTarget(target, &target); }
  /// With the settings of another object.
  virtual void SetTarget(Object& target, const Object* tParameter);
  void ResetTarget();
  /// The camera's own settings again; what was chosen stays chosen.
  virtual void ResetParameters() = 0;
  /// A close look at what was chosen.
  void ForcusTarget();
  /// Glides there. Degrees.
  void SetCameraPostionRotation(Vec3 positon, Vec3 rotation);
  bool RayToGround(Vec3 dir, Vec3& point) const;

  void OnStarted() override;
  void OnFrame() override;
  void OnFixedStep() override;
  void OnLateFrame() override;
  void OnDestroyed() override;
  static void Describe(Description<RoamingCamera>& type);

 protected:
  virtual BaseInput& GetInput() = 0;
  virtual bool IsChoosing() = 0;
  virtual void Take(const ParameterConfiguration& parameter) = 0;
  /// What the person does moves `m_wanted`.
  virtual void Steer() = 0;
  virtual float GetSpeed() const { return moveLerpSpeed; }
  virtual bool IsHeldFast() const { return false; }  // it keeps to the hand without gliding

  /// To the right, up and ahead, as it's seen. It lets go of what was chosen.
  void Slide(Vec3 way);
  void TurnBy(float yaw, float pitch);
  void SetDistance(float distance);

 private:
  void Move();
  void GlideToPose();
  void AimFromView();
  Vec3 KeepAim(Vec3 aim) const;
  Vec3 KeepPlace(Vec3 place) const;
  void LimitPitch();

  Ref<Object> targetSelect, AimOriginPoint;
  bool isFocusing = false, isSetting = false;
  Vec3 setPostion{0}, setRotate{0};
};

/// Keys and the screen's edge slide it, the middle button drags, the right one turns, the wheel brings it nearer.
class SR_Camera : public RoamingCamera {
 public:
  bool useKeyboardInput = true, useScreenEdgeInput = true, usePanning = true, useMouseRotation = true,
       useKeyboardRotation = true, useScrollwheelZooming = true, useKeyboardZooming = true;
  float keyboardMovementSpeed = 10, screenEdgeBorder = 100, screenEdgeMovementSpeed = 5, panningSpeed = 100,
        mouseRotationSpeed = 200, keyboardRotationSpeed = 3, scrollWheelZoomingSensitivity = 20,
        keyboardZoomingSensitivity = 10;
  std::string panningKey = "Mouse 2", mouseRotationKey = "Mouse 1", rotateRightKey = "X", rotateLeftKey = "Z",
              riseKey = "Q", dropKey = "E", focusKey = "F";
  bool IsSelfRotate = false;  // it turns where it stands
  bool adaptivepanningSpeed = false, adaptiveScrollWheelSpeed = true, doubleClick = false, isCheckUI = true,
       CameraRotateLerp = false;

  void SetIsWorking(bool iWorking) { IsWorking = iWorking; }
  void SetTarget(Object& target, const Object* tParameter) override;
  using RoamingCamera::SetTarget;
  void ResetParameters() override;
  void OnStarted() override;
  static void Describe(Description<SR_Camera>& type);

 protected:
  BaseInput& GetInput() override { return m_input; }
  bool IsChoosing() override;
  void Take(const ParameterConfiguration& parameter) override;
  void Steer() override;
  bool IsHeldFast() const override { return !CameraRotateLerp && m_input.GetKey(mouseRotationKey); }

 private:
  bool IsOnPage() const { return isCheckUI && m_input.IsPointerOverUIObject(); }
  float GetDirection(const std::string& more, const std::string& less) const;
  void SlideByKeysAndMouse(float seconds);
  void TurnByMouse(float seconds);

  PCInput m_input;
  struct {
    float wheel = 0, most = 0, least = 0, weight = 0, turning = 0;
  } m_own;
};

/// One finger slides and two turn, or the other way round; two that part bring it nearer.
class SR_MobileCamera : public RoamingCamera {
 public:
  bool isCanRoatate = true, isCanpanning = true;
  FingerType fingerType = FingerType::SingleFingerTranslation;
  float RotationSpeed = 2, panningSpeed = 0.2f;
  float ZoomingSensitivity = 20;        // pixels a metre
  float ZoomThreshold = 30;             // degrees: two fingers that go more alike than this drag
  float ZoomDirectionSensitivity = 10;  // metres a second
  float LerpDamping = 5, setSpeed = 5;

  /// Raises it (1), lowers it (-1) or lets it be.
  void SetZoomDirection(int dir) { ZoomDirection = dir; }
  void SetTarget(Object& target, const Object* tParameter) override;
  using RoamingCamera::SetTarget;
  void ResetParameters() override;
  void OnStarted() override;
  static void Describe(Description<SR_MobileCamera>& type);

 protected:
  BaseInput& GetInput() override { return m_input; }
  bool IsChoosing() override;
  void Take(const ParameterConfiguration& parameter) override;
  void Steer() override;
  float GetSpeed() const override { return LerpDamping; }

 private:
  void ReadTwoFingers();
  Vec2 GetOneTouchAxis() const;

  MobileInput m_input;
  int ZoomDirection = 0;
  Vec2 oldTouch1{0}, oldTouch2{0}, TwoTouchAxis{0};
  float ZoomSensitivity = 0;
  struct {
    float pinch = 0, most = 100, least = 2, weight = 5, turning = 200, distance = 10;
  } m_own;
};

/// Goes round and round.
class Rotate : public Component {
 public:
  void OnFrame() override;
  static void Describe(Description<Rotate>&) {}
};

}  // namespace vorlix
