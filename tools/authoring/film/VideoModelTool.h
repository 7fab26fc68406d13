// Looks at a filmed road with its rider from any point, and changes the camera of the route's films while one looks.
#pragma once
#include "app/hud/SmallPanels.h"
#include "tools/authoring/film/RouteFilm.h"
#include "tools/authoring/film/VideoEditorViews.h"

namespace vorlix {

class MoveRoderProcess;

/// The film with the rider over it, as a ride's table puts them together.
class VideoModelTool : public Component {
 public:
  bool openRoad = true;  // the road is drawn too
  int nowPoint = 0;

  /// The road's scene is there, with its rider.
  void Begin(MoveRoderProcess& player);
  void SwitchLayer(bool cube, bool road);
  void GoToData(int point, int frame);
  MoveRoderProcess* GetMoveRoderProcess() const { return m_playerMove.Get(); }

  void OnCreated() override;
  void OnFrame() override;
  void OnDestroyed() override;
  static void Describe(Description<VideoModelTool>& type);

 private:
  Step Init();
  void OnStep(int way, bool isMany);
  void OnSlider(float point);
  void GoToPoint(int point);

  Child<RideUI_VideoRoute> m_pictures{this, "UI_VideoRoute"};
  Child<UI_Video> m_bar{this, "Bar/Inner/ui_player"};
  Child<Toggle> m_road{this, "ui_cameraSettings/Head/Road/Place/Toggle"};
  Ref<C_Video> videoPlayer;
  Ref<Camera> playerCamera;
  Ref<MoveRoderProcess> m_playerMove;
  bool isOpen = true;  // what's applied of `openRoad`
  bool m_isReady = false;
};

/// Five sliders for the camera of the route's films. All who use that setting see the change; nothing is kept.
class VideoCameraAdjust : public Component {
 public:
  void Begin(MoveRoderProcess& player);
  BikeSmoothFollowProperty& GetSetting() const { return m_CameraSetting->GetCameraSetting(m_route); }
  void SliderCameraDistance(float value);
  void SliderCameraHeight(float value);
  void SliderCameraLookAtHeight(float value);
  void SliderCameraOffsetAngle(float value);
  void SliderCameraFOV(float value);

  static void Describe(Description<VideoCameraAdjust>&) {}

 private:
  void Wire();
  void Apply() { m_CameraSetting->SetVideoCamera(m_route); }
  Child<UI_CameraSetting> m_panel{this, ""};
  Ref<BikeSmoothFollow> m_CameraSetting;
  std::string m_route;
};

}  // namespace vorlix
