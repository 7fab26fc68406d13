#include "tools/authoring/film/VideoModelTool.h"

#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/stage/Stage.h"
#include "tools/authoring/route/MoveRoderProcess.h"
#include "tools/authoring/route/RoadStrip.h"
#include "tools/routes/scene/DebugDraw.h"

namespace vorlix {

// ---- Film and rider

void VideoModelTool::OnCreated() {
  videoPlayer = GetObject().Add<C_Video>();
  m_bar->HidePlay();
  m_road->SetOn(openRoad);
  m_bar->SetBtnPrevious({this, &VideoModelTool::OnStep, -1, false});
  m_bar->SetBtnNext({this, &VideoModelTool::OnStep, 1, false});
  m_bar->SetBtnPreviousX({this, &VideoModelTool::OnStep, -1, true});
  m_bar->SetBtnNextX({this, &VideoModelTool::OnStep, 1, true});
  m_road->Changed.Add([this](bool isOn) { openRoad = isOn; });
}

void VideoModelTool::Begin(MoveRoderProcess& player) {
  m_playerMove = player;
  player.Speed = 0;
  playerCamera = player.m_camera->Get<Camera>();
  Log::Info("{}", playerCamera->GetName());
  const int last = player._ErSmoothRoad.AllPointCount() - 1;
  m_bar->SetSliderMaxValue(last);
  m_bar->SetSliderNowValue(0);
  m_bar->SetSliderVideo({this, &VideoModelTool::OnSlider});
  Init();
}

Step VideoModelTool::Init() {
  const RouteFilm film{m_playerMove->GetRouteID()};
  const std::string file = film.FindFilm();
  const auto table = film.ReadTable();
  if (file.empty() || !table) {
    m_bar->SetTextLeft("There's no film of this road.");
    m_bar->SetTextRight("");
    co_return;
  }
  videoPlayer->LoadJson(*table);
  videoPlayer->SetRouteVideo(file);
  m_pictures->SetVideoPlayer(*videoPlayer->m_videoPlayer);
  m_pictures->SetCamera(*playerCamera);
  SwitchLayer(false, openRoad);
  isOpen = openRoad;
  co_await Until([this] { return videoPlayer->VideoWidth() > 0; });
  m_pictures->OnCompleted(videoPlayer->VideoWidth(), videoPlayer->VideoHeight());
  m_isReady = true;
  GoToPoint(0);
}

void VideoModelTool::SwitchLayer(bool cube, bool road) {
  m_playerMove->GetObject().SetLayerOfAll(AvatarLayer);
  playerCamera->Layers =
      1u << AvatarLayer | (road ? 1u << RoadStrip::Layer : 0) | (cube ? 1u << M_DrawCube::RoadsPoint : 0);
}

void VideoModelTool::OnFrame() {
  if (!m_isReady || openRoad == isOpen) return;
  SwitchLayer(false, openRoad);
  isOpen = openRoad;
}

/// The table has the last word on the frame.
void VideoModelTool::GoToData(int point, int frame) {
  m_playerMove->Speed = 0;
  videoPlayer->SetVideoFrame(frame, true);
  m_playerMove->SetPlayerPos(point);
  videoPlayer->SetVideoPoint(point, true);
  nowPoint = point;
}

void VideoModelTool::GoToPoint(int point) {
  const int last = m_playerMove->_ErSmoothRoad.AllPointCount() - 1;
  point = std::clamp(point, 0, std::min(last, videoPlayer->GetPointCount() - 1));
  if (!m_isReady) return;
  const int frame = int(videoPlayer->GetFrame(point, 0));
  GoToData(point, frame);
  m_bar->SetSliderNowValue(point);
  m_bar->SetTextLeft(fmt::format("DUZ: <color=#0000FF>{}</color> / {}", point, last));
  m_bar->SetTextRight(fmt::format("Frame {}", frame));
}

void VideoModelTool::OnStep(int way, bool isMany) { GoToPoint(nowPoint + way * (isMany ? m_bar->GetMultiple() : 1)); }
void VideoModelTool::OnSlider(float point) {
  if (int(point) != nowPoint) GoToPoint(int(point));
}

void VideoModelTool::OnDestroyed() {
  if (playerCamera) playerCamera->Picture.reset();
}

void VideoModelTool::Describe(Description<VideoModelTool>& type) {
  type.Offers<&VideoModelTool::openRoad, &VideoModelTool::nowPoint, &VideoModelTool::GoToData>();
}

// ---- The camera of the route's films

void VideoCameraAdjust::Begin(MoveRoderProcess& player) {
  m_CameraSetting = player.m_camera;
  m_route = player.GetRouteID();
  Log::Info("Route ID:{}", m_route);
  m_panel->HideButtons();
  m_panel->InitCamera(GetSetting());
  Wire();
}

/// What's typed moves the slider.
void VideoCameraAdjust::Wire() {
  using T = VideoCameraAdjust;
  using Panel = UI_CameraSetting;
  m_panel->SetSliderCamDistance({this, &T::SliderCameraDistance});
  m_panel->SetSliderCamHeight({this, &T::SliderCameraHeight});
  m_panel->SetSliderCamLookAtHeight({this, &T::SliderCameraLookAtHeight});
  m_panel->SetSliderCamOffsetAngle({this, &T::SliderCameraOffsetAngle});
  m_panel->SetSliderFOV({this, &T::SliderCameraFOV});
  auto follow = [this](void (Panel::*listen)(Action<const std::string&>), void (Panel::*move)(float)) {
    (*m_panel.*
     listen)({this, [this, move](const std::string& text) { (*m_panel.*move)(float(ParseNumber(text).value_or(0))); }});
  };
  follow(&Panel::SetInputCamDistance, &Panel::SetSliderCamDistanceValue);
  follow(&Panel::SetInputCamHeight, &Panel::SetSliderCamHeightValue);
  follow(&Panel::SetInputCamLookAtHeight, &Panel::SetSliderCamLookAtHeightValue);
  follow(&Panel::SetInputCamOffsetAngle, &Panel::SetSliderCamOffsetAngleValue);
  follow(&Panel::SetInputCamFOV, &Panel::SetSliderCamFOVValue);
}

void VideoCameraAdjust::SliderCameraDistance(float value) {
  GetSetting().NowDistance = value;
  m_panel->SetInputCamDistanceValue(Format(value, "0.00"));
  Apply();
}
void VideoCameraAdjust::SliderCameraHeight(float value) {
  GetSetting().height = value;
  m_panel->SetInputCamHeightValue(Format(value, "0.00"));
  Apply();
}
void VideoCameraAdjust::SliderCameraLookAtHeight(float value) {
  GetSetting().lookAtHeight = value;
  m_panel->SetInputCamLookAtHeightValue(Format(value, "0.00"));
  Apply();
}
void VideoCameraAdjust::SliderCameraOffsetAngle(float value) {
  GetSetting().offsetAngle = std::trunc(value);
  m_panel->SetInputCamOffsetAngleValue(Format(value, "0"));
  Apply();
}
void VideoCameraAdjust::SliderCameraFOV(float value) {
  GetSetting().fieldOfView = int(value);
  m_panel->SetInputCamFOVValue(Format(value, "0"));
  Apply();
}

static const Registered<VideoModelTool, VideoCameraAdjust> registered;

}  // namespace vorlix
