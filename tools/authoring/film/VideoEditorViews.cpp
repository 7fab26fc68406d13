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

void UI_CameraSetting::InitCamera(const BikeSmoothFollowProperty& setting) {
  SetSliderCamDistanceValue(setting.NowDistance);
  SetSliderCamHeightValue(setting.height);
  SetSliderCamLookAtHeightValue(setting.lookAtHeight);
  SetSliderCamOffsetAngleValue(setting.offsetAngle);
  SetSliderCamFOVValue(float(setting.fieldOfView));
  // A slider that moved has written what fits its range.
  SetInputCamDistanceValue(Shortest(setting.NowDistance));
  SetInputCamHeightValue(Shortest(setting.height));
  SetInputCamLookAtHeightValue(Shortest(setting.lookAtHeight));
  SetInputCamOffsetAngleValue(Shortest(setting.offsetAngle));
  SetInputCamFOVValue(std::to_string(setting.fieldOfView));
  Log::Info("初始化攝影機參數");
}

static const Registered<SliderAction, UI_Video, UI_VideoEditor, UI_CameraSetting> registered;

}  // namespace vorlix
