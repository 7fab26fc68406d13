// Ties a film to its road: both are seen beside each other, and an author records which picture belongs to which point.
#pragma once
#include "engine/render/RenderTarget.h"
#include "engine/ui/Graphics.h"
#include "tools/authoring/Unsaved.h"
#include "tools/authoring/film/RouteFilm.h"
#include "tools/authoring/film/UI_VideoRefPointList.h"
#include "tools/authoring/film/VideoEditorViews.h"

namespace vorlix {

class MoveRoderProcess;

/// The page's driver. It plays the film, rides its road, and writes the table that filmed rides play by.
class VideoEditor : public Component {
 public:
  enum class VideoViewMode { Separate, Mixed };
  VideoViewMode NowMode = VideoViewMode::Separate;
  /// In the mixed view: whether the film is covered by the road's points, and by the road.
  bool OpenCube = false, OpenRoad = false;
  bool UseStop = false;      // pauses at each reference point
  float m_playerSpeed = 50;  // km/h

  /// The road's scene is there, with its rider.
  void Begin(MoveRoderProcess& player);
  /// Shows what belongs together, with the chosen row's camera.
  void GoToData(int point, int frame);

  void OnCreated() override;
  void OnFixedStep() override;
  void OnFrame() override;
  void OnAppQuitting() override { KeepUnsaved(); }
  void OnDestroyed() override;
  static void Describe(Description<VideoEditor>& type);

 private:
  // Set-up
  Step LoadScenesEnd();
  void WireBars();
  void WireList();
  void WireCamera();

  // Film and rider
  void OnClickPlayButton(bool isFilm);
  void SetPlaying(bool isPlaying);
  int GetFrameOfPoint() const;
  void CheckPlaySpeed();
  Step FramePlay();
  void OnClickVideoPreviousAction(int frames) { GoToFrame(int(videoPlayer->GetVideoFrame()) - frames); }
  void OnClickVideoNextAction(int frames) { GoToFrame(int(videoPlayer->GetVideoFrame()) + frames); }
  void OnChangeSliderValue(float value);
  void PointerDownAction() { SetPlaying(false); }
  void OnClickPreviousAction(int points) { GoToPoint(m_currentIndex - points); }
  void OnClickNextAction(int points) { GoToPoint(m_currentIndex + points); }
  void OnPlayerChangeSliderValue(float value);
  void PlayerPointerDownAction() { SetPlaying(false); }
  void PlayerPointerUpAction();
  void GoToFrame(int frame);
  void GoToPoint(int point);
  void ShowFilmBar(int frame);
  void ShowRiderBar(int point);
  void UIDataUpdate() { ShowFilmBar(int(videoPlayer->GetVideoFrame())), ShowRiderBar(m_currentIndex); }
  void GetStopPoint(int point);
  void CheckStopPoint();
  int GetLastPoint() const;
  int GetLastFrame() const { return int(videoPlayer->GetVideoAllFrame()); }

  // Views
  void OnSwitchClick();
  void OnLineClick();
  void OnSwitched(bool VideoEditor::*setting);
  void SetPlayerCameraMask(VideoViewMode mode);
  void SwitchLayer(bool cube, bool road);
  void ShowLinks();
  void FitPictures();
  Step ShowNote(std::string text, double seconds = 8);

  // Points
  void OnRecordClick();
  void OnPointsChanged();
  void OnRowPressed(int position);
  void OnClickPagePrevious() { ui_videoRefPointList->ChangePage(ui_videoRefPointList->NowPage - 1); }
  void OnClickPageNext() { ui_videoRefPointList->ChangePage(ui_videoRefPointList->NowPage + 1); }
  void OnChangedValue(const std::string& text);

  // Their cameras
  void OnClickCamera();
  void AddPointClick();
  void CameraSave();
  using Setting = BikeSmoothFollowProperty;
  void SliderCameraDistance(float value) {
    OnMoved(&Setting::NowDistance, value, &UI_CameraSetting::SetInputCamDistanceValue);
  }
  void SliderCameraHeight(float value) { OnMoved(&Setting::height, value, &UI_CameraSetting::SetInputCamHeightValue); }
  void SliderCameraLookAtHeight(float value) {
    OnMoved(&Setting::lookAtHeight, value, &UI_CameraSetting::SetInputCamLookAtHeightValue);
  }
  void SliderCameraOffsetAngle(float value) {
    OnMoved(&Setting::offsetAngle, value, &UI_CameraSetting::SetInputCamOffsetAngleValue);
  }
  void SliderCameraFOV(float value);
  void InputCameraDistance(const std::string& text) {
    OnTyped(&Setting::NowDistance, text, &UI_CameraSetting::SetSliderCamDistanceValue);
  }
  void InputCameraHeight(const std::string& text) {
    OnTyped(&Setting::height, text, &UI_CameraSetting::SetSliderCamHeightValue);
  }
  void InputCameraLookAtHeight(const std::string& text) {
    OnTyped(&Setting::lookAtHeight, text, &UI_CameraSetting::SetSliderCamLookAtHeightValue);
  }
  void InputCameraOffsetAngle(const std::string& text) {
    OnTyped(&Setting::offsetAngle, text, &UI_CameraSetting::SetSliderCamOffsetAngleValue);
  }
  void InputCameraFOV(const std::string& text);
  void OnMoved(float Setting::*field, float value, void (UI_CameraSetting::*show)(const std::string&));
  void OnTyped(float Setting::*field, const std::string& text, void (UI_CameraSetting::*show)(float));
  void CameraDataChange(const VideoPointCameraData& entry, float snapTime, float damping);
  void ApplyCamera() { m_CameraSetting->SetVideoSetting(NowCamSettng); }

  // Files
  FilmedRoad GetFilmedRoad() const;
  void OnExportClick() { Export(false); }
  void OnNewExportClick() { Export(true); }
  void OnImportClick() { Import(false); }
  void OnNewImportClick() { Import(true); }
  void Export(bool withCameras);
  void Import(bool withCameras);
  Value BuildTable(bool withCameras);
  void UseTable();
  void UsePoints(VideoPoints points);
  std::string UnsavedName() const { return "film_" + m_files.Route + ".points"; }
  void KeepUnsaved();
  Step KeepNowAndThen();
  std::string WritePoints() const { return ToJson(WriteVideoPoints(ui_videoRefPointList->GetPoints())); }

  Child<UI_VideoEditor> ui_videoEditor{this, "ui_videoEditor"};
  Child<UI_VideoRefPointList> ui_videoRefPointList{this, "ui_videoEditor/ui_videoRefPointList"};
  Child<UI_Video> ui_video{this, "Left/Work/Bars/ui_video"}, ui_player{this, "Left/Work/Bars/ui_player"};
  Child<UI_CameraSetting> ui_cameraSettings{this, "ui_cameraSettings"};
  Child<> m_separate{this, "Left/Work/ui_mode/Separate"}, m_mixed{this, "Left/Work/ui_mode/Mixed"};
  Child<> m_filmLines{this, "Left/Work/ui_mode/Separate/Pictures/Film/Frame/ui_line"},
      m_roadLines{this, "Left/Work/ui_mode/Separate/Pictures/Road/Frame/ui_line"},
      m_mixedLines{this, "Left/Work/ui_mode/Mixed/Pictures/Frame/ui_line"},
      m_links{this, "Left/Work/ui_mode/Separate/ui_line"};
  Child<Polyline> m_link{this, "Left/Work/ui_mode/Separate/ui_line/Link"};
  Child<RawImage> m_film{this, "Left/Work/ui_mode/Separate/Pictures/Film/Frame/VideoRawImage"},
      m_filmBehind{this, "Left/Work/ui_mode/Mixed/Pictures/Frame/VideoRawImage"},
      m_road{this, "Left/Work/ui_mode/Separate/Pictures/Road/Frame/GameRawImage"},
      m_roadBefore{this, "Left/Work/ui_mode/Mixed/Pictures/Frame/GameRawImage"},
      m_profile{this, "Left/Work/ui_mode/Separate/Profile"};
  Child<Button> m_stops{this, "Left/Work/ui_mode/Separate/Pictures/Road/Frame/Stops"},
      m_cubes{this, "Left/Work/ui_mode/Mixed/Pictures/Frame/Over/Points"},
      m_roads{this, "Left/Work/ui_mode/Mixed/Pictures/Frame/Over/Road"};
  Child<Text> m_note{this, "Note/Text"};

  RouteFilm m_files;
  Ref<C_Video> videoPlayer;
  Ref<MoveRoderProcess> m_playerMove;
  Ref<BikeSmoothFollow> m_CameraSetting;
  std::shared_ptr<RenderTarget> m_Avatar;  // what the rider's camera sees
  std::shared_ptr<BikeSmoothFollowProperty> CamSettng, NowCamSettng;
  Vec2 videoUiPos{0};
  bool isVideoPlay = false, isReady = false, OpenLine = true;
  bool isShowing = false;  // a slider is moved by what it shows, not by a person
  bool nowOpenCube = false, nowOpenRoad = false;
  int m_currentIndex = 0, nowPointIndex = 0;
  int StopPoint = -1, ListIndex = -1;  // the next reference point: on the road, and its row
  std::string m_exported;              // the points that needn't be kept
  Unsaved m_unsaved;
  int m_notes = 0;  // shown so far
};

}  // namespace vorlix
