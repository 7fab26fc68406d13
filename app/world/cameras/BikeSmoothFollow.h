// The camera of a ride: it follows the rider softly, as one of its settings says.
#pragma once
#include <map>

#include "app/world/ground/OriginShifterManager.h"
#include "engine/stage/Camera.h"
#include "engine/ui/Canvas.h"

namespace vorlix {

/// Where a camera is, as seen from the point that it follows. Metres, seconds, degrees.
struct BikeSmoothFollowProperty {
  std::string Name;  // of films: the route's id or "default"
  float CameraNearPlane = 0;
  float NowDistance = 0, height = 1.75f;  // behind and above
  float lookAtHeight = 0.9f;
  float offsetAngle = 0;  // from straight behind
  float rotationSnapTime = 0.3f, heightDamping = 2;
  int fieldOfView = 60;
  float distanceSnapTime = 0;  // a rate: the share of a second
  float yRotationAdjustment = 0;
  bool targetActive = false;  // the rider is seen
  Vec3 targetOffset{0};       // to the right, up and ahead of the rider
  bool movingForward = false, applyPlayerSpeed = false;
  bool rotateCameraZAxis = false;  // it leans with the rider
  static void Describe(Description<BikeSmoothFollowProperty>& type);
};

struct BikeSmoothFollow_CameraSettings {
  int m_CameraIndex = 0;
  std::vector<BikeSmoothFollowProperty> m_bikeSmoothFollowProperties;
  static void Describe(Description<BikeSmoothFollow_CameraSettings>& type);
};

/// It's on the main camera's object.
class BikeSmoothFollow : public OriginShifterBase {
 public:
  using Property = BikeSmoothFollowProperty;

  /// One of the presets, 0 to 8.
  void SetCamera(int index);
  void SetCameraDefault() { SetCamera(0); }
  void SetTarget(Object* target);
  /// Shows the rider with what stands over him, or only what he sees of himself.
  void SetTargetActive(bool isShown);
  /// Behind the rider at once, or at a place that looks along a direction.
  void SetCameraNoLerp();
  void SetCameraNoLerp(Vec3 position, Vec3 forward);

  // ---- Films: a setting for each route; one of a name that isn't there is the one called "default"
  void SetVideoCamera(const std::string& routeId);
  void InitVideoCameraSettings();
  Property& GetCameraSetting(const std::string& routeId);
  void AddNewSetting(const std::string& routeId);
  void AddBikeSmoothFollowProperty(const Property& setting);
  /// From now on the film says where the camera is.
  void StartVideoEditor();
  void SetVideoSetting(std::shared_ptr<Property> setting);
  void AdjustCameraForHorizontalOffset();

  void OnStarted() override;
  void OnLateFrame() override { SetCamera(); }
  void AfterShiftOrigin_OnlyMainRider(Vec3 worldOffset) override;
  static void Describe(Description<BikeSmoothFollow>& type);

 private:
  struct Aim {
    Vec3 point, forward;
    float yaw;
  };
  Vec3 FindEyes() const;
  Aim GetAim();
  void SetCamera();
  Property& Now();
  void Apply();
  void Place(Vec3 point, float yaw, float height, float roll);
  float GetRoll() const;

  std::shared_ptr<BikeSmoothFollow_CameraSettings> m_camSettng, m_videoCamSettng;
  std::map<std::string, Property> VideoCameraSetting;
  std::shared_ptr<Property> m_settingProperty;
  std::string m_videoRouteID;
  bool isVideoEditor = false, isFirstEntry = true, m_IsShowTarget = true;
  float fastestDuration = 1, slowestDuration = 2.5f;
  Ref<Object> m_target;
  std::vector<Ref<Canvas>> m_hidden;
  float usedDistance = 0, m_yaw = 0, m_roll = 0;
  float yVelocity = 0, zVelocity = 0, zRotationVelocity = 0, targetOffsetXVelocity = 0;
  Vec3 m_worldOffset{0}, m_eyes{0}, m_eyesVelocity{0};
};

}  // namespace vorlix
