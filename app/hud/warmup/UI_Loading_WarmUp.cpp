#include "app/hud/warmup/UI_Loading_WarmUp.h"

#include "app/hud/road/RideUI_SegmentRecord.h"
#include "engine/base/values/DateTime.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

constexpr float BarWidth = 800;

// What fills a round bar keeps within its round end from the first second on.
static const bool hasSurface = [] {
  Shaders::Register("BarInPill", R"(
vec4 Paint() {
  float r = size.y * 0.5, end = max(size.x - r, r);
  vec2 at = place * size;
  return Solid(vec4(tint.rgb, tint.a * clamp((r - length(at - vec2(clamp(at.x, r, end), r))) / pixel + 0.5, 0.0, 1.0)));
}
)");
  return true;
}();

void UI_Loading_WarmUp::Init() {
  size_RouteTitle = int(text_RouteTitle->GetFontSize());
  size_Subtitle = int(text_Subtitle->GetFontSize());
  m_start = text_RouteTitle->GetRectangle().GetPosition();
  FinishLoading = UseWarmUp = false;
  for (auto* bar : {rect_Warmup.Get(), rect_LoadingProgress.Get()})
    bar->Get<Image>()->GetOwnMaterial().SetShader("BarInPill");
  btn_StartRide->Clicked.Clear();
  const Action<bool> follow{this, [this](bool) { ShowRecord(); }};
  for (auto* toggle : {m_toggleGrad100.Get(), m_toggleHoldPr.Get()}) toggle->Changed.Set(follow);
}

// ---- While something loads

void UI_Loading_WarmUp::Open() {
  UseWarmUp = false;
  SetActive(true);
}

void UI_Loading_WarmUp::OpenWarmupLoading() {
  UseWarmUp = true;
  SetActive(true);
  obj_BikeData->SetActive(true);
  obj_WarmupUI->SetActive(true);
  obj_WarmupLoading->SetActive(true);
  obj_WarmupLoadingSceneText->SetActive(true);  // where the button will be
  TextMarquee(*text_RouteTitle, img_Mask->GetWidth());
}

void UI_Loading_WarmUp::OpenLoadingMsg(bool isOpen) {
  text_LoadingTitle->SetActive(isOpen);
  obj_LoadingProgress->SetActive(isOpen);
}

void UI_Loading_WarmUp::SetLoadingProgress(float progress) {
  if (progress > 1) return;
  rect_LoadingProgress->SetSizeDelta({std::max(progress, 0.f) * BarWidth, 20});
  text_LoadingProgress->SetText(Format(progress * 100, "0.0") + "%");
}

// ---- The ride

void UI_Loading_WarmUp::SetRouteTitle(String text, float scale) {
  text_RouteTitle->SetText(text);
  text_RouteTitle->SetFontSize(std::floor(float(size_RouteTitle) * scale));
  text_RouteTitle->GetRectangle().SetPosition(m_start);
}
void UI_Loading_WarmUp::SetSubtitle(String text, float scale) {
  text_Subtitle->SetText(text);
  text_Subtitle->SetFontSize(std::floor(float(size_Subtitle) * scale));
}

void UI_Loading_WarmUp::InitProgress(int basic, int recommended) {
  BasicWarmupSec = float(basic), WarmupTotalSec = float(recommended);
  const float x = std::min(Ratio(BasicWarmupSec, WarmupTotalSec), 1.f) * BarWidth;
  rect_BasicWarmupLine->SetPosition({x, 0});
  text_BasicWarmupValue->GetRectangle().SetPosition({x / 2, 0});
  text_RecommendValue->GetRectangle().SetPosition({x + (BarWidth - x) / 2, 0});
  text_BasicWarmupValue->SetText(FormatDuration(basic, "mm:ss"));
  text_RecommendValue->SetText(FormatDuration(recommended - basic, "mm:ss"));
}

void UI_Loading_WarmUp::SetNowProgress(float seconds) {
  const float ratio = Ratio(seconds, WarmupTotalSec);
  if (seconds > BasicWarmupSec) obj_BasicWarmupOk->SetActive(true);
  if (ratio > 1) obj_RecommendOk->SetActive(true);
  const float width = std::min(ratio, 1.f) * BarWidth;
  rect_Warmup->SetSizeDelta({width, 60});
  for (auto* label : {text_BasicWarmupValue.Get(), text_RecommendValue.Get()}) {
    const bool isCovered = label->GetRectangle().GetPosition().x < width;
    label->SetColour(Style::GetColour(isCovered ? "on-accent" : "text"));
  }
}

void UI_Loading_WarmUp::SetDuration(float seconds) { text_Duration->SetText(FormatDuration(seconds, "hh:mm:ss")); }

// ---- The body

static std::string WithUnit(const std::string& value, std::string_view unit) {
  return fmt::format("{}<size=30>{}</size>", value, unit);
}

void UI_Loading_WarmUp::SetRiderWeightHeight(String height, String weight) {
  text_RiderWeightHeight->SetText(WithUnit(height, "cm,") + " " + WithUnit(weight, "kg"));
}
void UI_Loading_WarmUp::SetRiderWeightHeight(int feet, int inches, String pounds) {
  text_RiderWeightHeight->SetText(WithUnit(std::to_string(feet), "ft") + " " + WithUnit(std::to_string(inches), "in,") +
                                  " " + WithUnit(pounds, "lb"));
}
void UI_Loading_WarmUp::SetValue(Object& group, String value, std::string_view unit) {
  group.Find("Value")->Get<Text>()->SetText(WithUnit(value, unit));
}
void UI_Loading_WarmUp::SetAverage(Object& group, String value) { group.Find("AvgValue")->Get<Text>()->SetText(value); }

void UI_Loading_WarmUp::ShowOnly(std::initializer_list<Object*> groups) {
  for (auto* group : {&*m_power, &*m_speed, &*m_heartRate, &*m_cadence, &*m_runCadence, &*m_runSpeed})
    group->SetActive(std::find(groups.begin(), groups.end(), group) != groups.end());
}
void UI_Loading_WarmUp::SetBikeDisplayMode(bool usesHeartRate, bool usesCadence) {
  const bool isRowTaken = m_btnConnect->IsActive();  // the second one: nothing moves him yet
  ShowOnly({m_power.Get(), usesHeartRate && isRowTaken ? nullptr : m_speed.Get(),
            usesHeartRate ? m_heartRate.Get() : nullptr, usesCadence ? m_cadence.Get() : nullptr});
}
void UI_Loading_WarmUp::SetRunDisplayMode(bool usesHeartRate, bool usesCadence) {
  ShowOnly({m_runSpeed.Get(), usesHeartRate ? m_heartRate.Get() : nullptr, usesCadence ? m_runCadence.Get() : nullptr});
  m_startCaption.Show("BTN_LABEL_GORUN");
}

void UI_Loading_WarmUp::MarkOnly(const Object* marked) {
  for (auto* group : {&*m_power, &*m_speed, &*m_cadence, &*m_runCadence, &*m_runSpeed})
    group->Find("Vorlix Speed")->SetActive(group == marked);
}
void UI_Loading_WarmUp::SetVorlixSpeedType(SpeedMode mode) {
  MarkOnly(mode == SpeedMode::Speed     ? m_speed.Get()
           : mode == SpeedMode::Cadence ? m_cadence.Get()
           : mode == SpeedMode::Power   ? m_power.Get()
                                        : nullptr);
}
void UI_Loading_WarmUp::SetRunningVorlixSpeedType(RunningSpeedMode mode) {
  MarkOnly(mode == RunningSpeedMode::RunningCadence ? m_runCadence.Get()
           : mode == RunningSpeedMode::RunningSpeed ? m_runSpeed.Get()
                                                    : nullptr);
}

void UI_Loading_WarmUp::AskToConnect(const std::string& key) {
  m_btnConnect->SetActive(!key.empty());
  if (!key.empty()) m_connect.Show(key);
}

// ---- The choices

void UI_Loading_WarmUp::OpenGrad(bool isOpen) {
  m_toggleGrad100->SetOn(true);
  m_grades->SetActive(isOpen);
}

void UI_Loading_WarmUp::SetPrTime(float seconds) {
  m_PrTime = seconds;
  m_prTitle->SetActive(true);
  ShowRecord();
}

void UI_Loading_WarmUp::ClosePrTime() {
  m_PrTime = -1;
  for (auto* part : {&*m_prTitle, &*m_prGroup, &*m_noRecord, &*m_noFullGrade}) part->SetActive(false);
}

/// The time to match or to break; only on the full grade is it the same ride.
void UI_Loading_WarmUp::ShowRecord() {
  if (!m_prTitle->IsActive()) return;
  const bool hasRecord = m_PrTime > 0, isFullGrade = m_toggleGrad100->IsOn();
  m_prGroup->SetActive(hasRecord && isFullGrade);
  m_noRecord->SetActive(!hasRecord);
  m_noFullGrade->SetActive(hasRecord && !isFullGrade);
  const float goal = std::floor(RideUI_SegmentRecord::GoalOf(m_toggleHoldPr->IsOn(), m_PrTime));
  m_prValue->SetText(hasRecord ? "(PR: " + FormatDuration(goal, "hh:mm:ss") + ")" : "");
}

// ---- The start

void UI_Loading_WarmUp::InitBtnBack(Action<> action) {
  m_back->Clicked.Set(std::move(action));
  m_back->SetActive(true);
}
void UI_Loading_WarmUp::OpenBtnStartRide() {
  FinishLoading = true;
  obj_WarmupLoading->SetActive(false);
  UseWarmUp ? OpenBtnStartRideUI() : CloseAll();
}
void UI_Loading_WarmUp::OpenBtnStartRideUI() {
  if (!FinishLoading) return;
  obj_WarmupLoadingSceneText->SetActive(false);
  btn_StartRide->SetActive(true);
}

void UI_Loading_WarmUp::Describe(Description<UI_Loading_WarmUp>& type) {
  using T = UI_Loading_WarmUp;
  type.Offers<&T::Init, &T::Open, &T::Close, &T::OpenWarmupLoading, &T::OpenLoadingMsg, &T::SetLoadingTitle,
              &T::SetLoadingProgress, &T::SetBackGround, &T::SetRouteTitle, &T::TextMarquee, &T::SetSubtitle,
              &T::SetRequirements, &T::InitProgress, &T::OpenGrad, &T::GetGradScale, &T::SetPrTime, &T::ClosePrTime,
              &T::GetPrTime, &T::GetIsHoldPr, &T::InitBtnStartRide, &T::InitBtnBack, &T::OpenBtnStartRide>();
}
static const Registered<UI_Loading_WarmUp> registered;

}  // namespace vorlix
