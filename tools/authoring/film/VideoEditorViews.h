// What the film editor is operated by. The views show and report; `VideoEditor` decides.
#pragma once
#include "app/world/cameras/BikeSmoothFollow.h"
#include "app/world/film/C_Video.h"
#include "engine/scene/Child.h"
#include "engine/ui/InputField.h"

namespace vorlix {

/// The whole number in a text; 0 when it's none.
int ReadWhole(const std::string& text);

/// Tells when a slider is taken and let go.
class SliderAction : public Component, public PressHandler {
 public:
  void Init(Action<> up, Action<> down, Action<int> move);
  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;
  static void Describe(Description<SliderAction>&) {}

 private:
  Action<> PointerUpAction, PointerDownAction;
  Action<int> PointerMoveAction;
};

/// A bar: steps through the film, or along the road.
class UI_Video : public Component {
 public:
  void SetTextRight(const std::string& text) { t_right->SetText(text); }
  void SetTextLeft(const std::string& text) { t_left->SetText(text); }
  void SetBtnPlay(Action<> action) { btn_play->Clicked.Add(std::move(action)); }
  void SetBtnPrevious(Action<> action) { btn_previous->Clicked.Add(std::move(action)); }
  void SetBtnNext(Action<> action) { btn_next->Clicked.Add(std::move(action)); }
  void SetBtnPreviousX(Action<> action) { btn_previousX10->Clicked.Add(std::move(action)); }
  void SetBtnNextX(Action<> action) { btn_nextX10->Clicked.Add(std::move(action)); }
  int GetMultiple() const { return ReadWhole(imp_multiple->GetText()); }
  void SetSliderVideo(Action<float> action) { slider_video->Changed.Add(std::move(action)); }
  void SetSliderMaxValue(int value) { slider_video->SetEnds(0, float(value)); }
  void SetSliderNowValue(int value) { slider_video->SetValue(float(value)); }
  void SetPlayState(bool playing) { m_playText->SetText(playing ? "Pause" : "Play"); }
  void HidePlay() { btn_play->SetActive(false); }
  void SetSliderAction(Action<> up, Action<> down, Action<int> move) {
    sliderAction->Init(std::move(up), std::move(down), std::move(move));
  }
  static void Describe(Description<UI_Video>& type);

 private:
  Child<Button> btn_play{this, "Controls/btn_play"}, btn_previous{this, "Controls/btn_previous"},
      btn_next{this, "Controls/btn_next"}, btn_previousX10{this, "Controls/btn_previousX10"},
      btn_nextX10{this, "Controls/btn_nextX10"};
  Child<Text> m_playText{this, "Controls/btn_play/Text"}, t_left{this, "Controls/Place/t_left"},
      t_right{this, "Controls/t_right"};
  Child<InputField> imp_multiple{this, "Controls/imp_multiple"};
  Child<Slider> slider_video{this, "slider_video"};
  Child<SliderAction> sliderAction{this, "slider_video"};
};

/// The buttons over the pictures.
class UI_VideoEditor : public Component {
 public:
  void SetBtnSwitch(Action<> action) { btn_switch->Clicked.Add(std::move(action)); }
  void SetBtnRecord(Action<> action) { btn_record->Clicked.Add(std::move(action)); }
  void SetBtnLine(Action<> action) { btn_line->Clicked.Add(std::move(action)); }
  void SetTitle(const std::string& text) { m_title->SetText(text); }
  static void Describe(Description<UI_VideoEditor>&) {}

 private:
  Child<Button> btn_switch{this, "Button_Switch"}, btn_record{this, "Button_Record"}, btn_line{this, "Button_Line"};
  Child<Text> m_title{this, "Title"};
};

/// The camera's panel: a slider and a field for each of its five values.
class UI_CameraSetting : public Component {
 public:
  void SetBtnAddPoint(Action<> action) { btn_AddPoint->Clicked.Add(std::move(action)); }
  void SetBtnSave(Action<> action) { btn_Save->Clicked.Add(std::move(action)); }
  void SetSliderCamDistance(Action<float> action) { sld_cameraDistance->Changed.Add(std::move(action)); }
  void SetSliderCamHeight(Action<float> action) { sld_cameraHeight->Changed.Add(std::move(action)); }
  void SetSliderCamLookAtHeight(Action<float> action) { sld_cameraLookAtHeight->Changed.Add(std::move(action)); }
  void SetSliderCamOffsetAngle(Action<float> action) { sld_cameraOffsetAngle->Changed.Add(std::move(action)); }
  void SetSliderFOV(Action<float> action) { sld_cameraFOV->Changed.Add(std::move(action)); }
  void SetInputCamDistance(Action<const std::string&> action) { inp_cameraDistance->EndEdit.Add(std::move(action)); }
  void SetInputCamHeight(Action<const std::string&> action) { inp_cameraHeight->EndEdit.Add(std::move(action)); }
  void SetInputCamLookAtHeight(Action<const std::string&> action) {
    inp_cameraLookAtHeight->EndEdit.Add(std::move(action));
  }
  void SetInputCamOffsetAngle(Action<const std::string&> action) {
    inp_cameraOffsetAngle->EndEdit.Add(std::move(action));
  }
  void SetInputCamFOV(Action<const std::string&> action) { inp_cameraFOV->EndEdit.Add(std::move(action)); }

  void SetSliderCamDistanceValue(float value) { sld_cameraDistance->SetValue(value), _CameraData.CamDistance = value; }
  void SetSliderCamHeightValue(float value) { sld_cameraHeight->SetValue(value), _CameraData.CamHeight = value; }
  void SetSliderCamLookAtHeightValue(float value) {
    sld_cameraLookAtHeight->SetValue(value), _CameraData.CamLookAtHeight = value;
  }
  void SetSliderCamOffsetAngleValue(float value) {
    sld_cameraOffsetAngle->SetValue(value), _CameraData.CamOffsetAngle = value;
  }
  void SetSliderCamFOVValue(float value) { sld_cameraFOV->SetValue(value), _CameraData.CamFOV = int(value); }
  void SetInputCamDistanceValue(const std::string& text) { inp_cameraDistance->SetText(text); }
  void SetInputCamHeightValue(const std::string& text) { inp_cameraHeight->SetText(text); }
  void SetInputCamLookAtHeightValue(const std::string& text) { inp_cameraLookAtHeight->SetText(text); }
  void SetInputCamOffsetAngleValue(const std::string& text) { inp_cameraOffsetAngle->SetText(text); }
  void SetInputCamFOVValue(const std::string& text) { inp_cameraFOV->SetText(text); }

  /// For a camera that belongs to no point.
  void HideButtons() { btn_AddPoint->SetActive(false), btn_Save->SetActive(false); }
  void InitCamera(const BikeSmoothFollowProperty& setting);
  const VideoPointCameraData& GetCameraData() const { return _CameraData; }
  static void Describe(Description<UI_CameraSetting>&) {}

 private:
  Child<Slider> sld_cameraDistance{this, "Panel/Values/Distance/sld_cameraDistance"},
      sld_cameraHeight{this, "Panel/Values/Height/sld_cameraHeight"},
      sld_cameraLookAtHeight{this, "Panel/Values/LookAt/sld_cameraLookAtHeight"},
      sld_cameraOffsetAngle{this, "Panel/Values/Angle/sld_cameraOffsetAngle"},
      sld_cameraFOV{this, "Panel/Values/FieldOfView/sld_cameraFOV"};
  Child<InputField> inp_cameraDistance{this, "Panel/Values/Distance/inp_cameraDistance"},
      inp_cameraHeight{this, "Panel/Values/Height/inp_cameraHeight"},
      inp_cameraLookAtHeight{this, "Panel/Values/LookAt/inp_cameraLookAtHeight"},
      inp_cameraOffsetAngle{this, "Panel/Values/Angle/inp_cameraOffsetAngle"},
      inp_cameraFOV{this, "Panel/Values/FieldOfView/inp_cameraFOV"};
  Child<Button> btn_AddPoint{this, "Panel/btn_AddPoint"}, btn_Save{this, "Panel/btn_Save"};
  VideoPointCameraData _CameraData;
};

}  // namespace vorlix
