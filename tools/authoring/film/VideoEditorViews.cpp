#include "tools/authoring/film/VideoEditorViews.h"

#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

int ReadWhole(const std::string& text) {
  constexpr int64_t Most = 1'000'000'000;
  return int(std::clamp(ParseInteger(text).value_or(0), -Most, Most));
}

// ---- Bars

void SliderAction::Init(Action<> up, Action<> down, Action<int> move) {
  PointerUpAction = std::move(up), PointerDownAction = std::move(down), PointerMoveAction = std::move(move);
}

void SliderAction::OnPointerDown(PointerEvent&) {
  Log::Info("On Pointer Down");
  if (PointerDownAction) PointerDownAction();
}

void SliderAction::OnPointerUp(PointerEvent&) {
  Log::Info("On Pointer Up");
  if (PointerUpAction) PointerUpAction();
}

void UI_Video::Describe(Description<UI_Video>& type) { type.Offers<&UI_Video::GetMultiple>(); }

// ---- The camera's panel

Slider& UI_CameraSetting::GetSlider(CameraValue value) const {
  const Child<Slider>* all[] = {&sld_cameraDistance, &sld_cameraHeight, &sld_cameraLookAtHeight, &sld_cameraOffsetAngle,
                                &sld_cameraFOV};
  return **all[int(value)];
}

InputField& UI_CameraSetting::GetInput(CameraValue value) const {
  const Child<InputField>* all[] = {&inp_cameraDistance, &inp_cameraHeight, &inp_cameraLookAtHeight,
                                    &inp_cameraOffsetAngle, &inp_cameraFOV};
  return **all[int(value)];
}

void UI_CameraSetting::SetSliderValue(CameraValue value, float number) {
  GetSlider(value).SetValue(number);
  float* members[] = {&_CameraData.CamDistance, &_CameraData.CamHeight, &_CameraData.CamLookAtHeight,
                      &_CameraData.CamOffsetAngle};
  if (value == CameraValue::FOV)
    _CameraData.CamFOV = int(number);
  else
    *members[int(value)] = number;
}

void UI_CameraSetting::InitCamera(const BikeSmoothFollowProperty& setting) {
  const std::pair<CameraValue, float> values[] = {{CameraValue::Distance, setting.NowDistance},
                                                  {CameraValue::Height, setting.height},
                                                  {CameraValue::LookAtHeight, setting.lookAtHeight},
                                                  {CameraValue::OffsetAngle, setting.offsetAngle},
                                                  {CameraValue::FOV, float(setting.fieldOfView)}};
  for (auto& [value, number] : values) SetSliderValue(value, number);
  for (auto& [value, number] : values) SetInputValue(value, Shortest(number));
  Log::Info("初始化攝影機參數");
}

static const Registered<SliderAction, UI_Video, UI_VideoEditor, UI_CameraSetting> registered;

}  // namespace vorlix
