// What a workout shows over the road, and the buttons with which the rider makes it harder or easier.
#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/hud/OutputGauges.h"
#include "app/hud/SmallPanels.h"
#include "app/hud/riders/RiderLists.h"
#include "app/hud/road/RideUI_RouteInfo.h"
#include "app/hud/workout/RideUI_IntensityController.h"
#include "app/hud/workout/RideUI_LessonDetail.h"
#include "app/service/GlucoseMonitor.h"
#include "app/training/WorkoutRide.h"
#include "app/training/modes/WorkoutMode.h"
#include "engine/base/Clock.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

constexpr float IntensityStep = 0.01f, MostIntensity = 1;
constexpr double EditTime = 5;  // seconds without a touch

void WorkoutMode::OnUIReady() {
  RoadRideMode::OnUIReady();
  if (!MainUI) return;
  // The list fits between the blocks and the intensity, however many ride here.
  Move(MainUI->RiderListSlider, {0, -152});
  Move(MainUI->IntensityController, {0, -10});
  if (MainUI->LessonDetail) {
    auto& detail = *MainUI->LessonDetail;
    detail.SetLessonName(GetTitle(), TextScale());
    detail.SetWorkoutChart(m_ride);
    detail.ChangeIntensity(m_ftp, VorlixSystem::CurrentIntensity);
    if (!GlucoseMonitor::Instance().GetBionimeID().empty()) {
      detail.CreateBloodSugarChart(m_ride.Duration);
      detail.DrawBloodSugarTexture();
    }
  }
  if (MainUI->UI_Start) MainUI->UI_Start->InitStartEvent({this, &WorkoutMode::Start});
  if (MainUI->IntensityController) BindIntensity();
}

void WorkoutMode::OnDrawGradeLine(const ErSmoothRoad& road, const RideSetting&, float gradeScale) {
  if (!MainUI || !MainUI->RouteInfo) return;
  MainUI->RouteInfo->SetGradeInfo(road, road.GetSegmentPoint(0), road.GetFinishPoint(), gradeScale, true);
  MainUI->RouteInfo->SetGoalDot(false);
}

// ---- Harder or easier

void WorkoutMode::BindIntensity() {
  auto& controller = *MainUI->IntensityController;
  controller.SetStatusTitle(TextOf("TEXT_INTENSITY"), TextScale());
  controller.SetIntensityValue(m_ftp, VorlixSystem::CurrentIntensity);
  controller.SetStatus(m_isTargetPowerActive, false);
  if (!m_rules.CanChangeIntensity) return;
  controller.btn_IntensityControl->Clicked.Add({this, [this] { OpenIntensity(true); }});
  controller.OnIntensityEditOver = {this, [this] { OpenIntensity(false); }};
  const Action<> up{this, &WorkoutMode::ChangeIntensity, 1}, down{this, &WorkoutMode::ChangeIntensity, -1};
  controller.btn_IntensityPlus->OnClick = controller.btn_IntensityPlus->OnLongPress = up;
  controller.btn_IntensityMinus->OnClick = controller.btn_IntensityMinus->OnLongPress = down;
  controller.SetSwitchEvent({this, &WorkoutMode::SwitchTargets});
}

void WorkoutMode::ShowIntensity(bool isOpen) {
  auto& controller = *MainUI->IntensityController;
  const float intensity = VorlixSystem::CurrentIntensity;
  controller.SetIntensityValue(m_ftp, intensity);
  controller.SetStatus(m_isTargetPowerActive, isOpen);
  controller.SetStatusTitle(isOpen || m_isTargetPowerActive ? TextOf("TEXT_INTENSITY") : "ERG", TextScale());
  const bool canChange = isOpen && m_ride.CanChangeIntensity && m_isTargetPowerActive;
  controller.btn_IntensityPlus->SetInteractable(canChange && intensity < MostIntensity);
  controller.btn_IntensityMinus->SetInteractable(canChange && intensity > -MostIntensity);
  if (isOpen) controller.SetAutoCloseTimer(Clock::GameTime() + EditTime);
}

void WorkoutMode::OpenIntensity(bool isOpen) {
  if (MainUI->LessonDetail) MainUI->LessonDetail->ChangeIntensity(m_ftp, VorlixSystem::CurrentIntensity);
  ShowIntensity(isOpen);
}

void WorkoutMode::ChangeIntensity(int steps) {
  float& intensity = VorlixSystem::CurrentIntensity;
  // Whole steps: hundredths that are added up drift.
  intensity =
      std::clamp(std::round(intensity / IntensityStep + float(steps)) * IntensityStep, -MostIntensity, MostIntensity);
  OpenIntensity(true);
}

void WorkoutMode::SwitchTargets() {
  m_isTargetPowerActive = !m_isTargetPowerActive;
  ShowIntensity(true);
}

// ---- From block to block

void WorkoutMode::ShowHint() {
  if (!MainUI || !MainUI->LessonDetail) return;
  const float intensity = GetIntensity();
  const int seconds = m_input.EndTime - m_input.StartTime;
  const auto [unit, size] = seconds >= 3600 ? std::pair("TIME_UNIT_HR", 3600.f)
                            : seconds >= 60 ? std::pair("TIME_UNIT_MIN", 60.f)
                                            : std::pair("TIME_UNIT_SEC", 1.f);
  auto watts = [&](float power) { return Format(std::max(0.f, (power + intensity) * float(m_ftp)), "0"); };
  std::string message;
  Colour colour = IntervalInfo::GetFreerideColor();
  if (m_input.IsSlope) {
    message = Replace(TextOf("TOAST_MSG_ERG_FREERIDE"), "[GRADE]", Format(m_input.StartInput, "0"));
  } else {
    const float power = m_input.StartInput + intensity;
    colour = IntervalInfo::GetPowerColor(RoundToInt(power * 100));
    const bool isSteady = m_input.StartInput == m_input.EndInput;
    message = TextOf(isSteady ? "TOAST_MSG_ERG_STEADY_POWER" : "TOAST_MSG_ERG_RANGE_POWER");
    for (auto& [name, value] : {std::pair{"[TARGET]", watts(m_input.StartInput)},
                                {"[START_TARGET]", watts(m_input.StartInput)},
                                {"[END_TARGET]", watts(m_input.EndInput)}})
      message = Replace(message, name, value);
  }
  message = Replace(message, "[INT_TIME]", Format(float(seconds) / size, "0.#") + TextOf(unit));
  const float all = float(m_ride.Duration);
  MainUI->LessonDetail->ShowHint(message, colour, Ratio(float(m_input.StartTime), all),
                                 Ratio(float(m_input.EndTime), all));
}

// ---- Each frame

void WorkoutMode::OnUIUpdate() {
  if (!MainUI) return;
  if (MainUI->TopInfo) MainUI->TopInfo->SetTime(GetNowTimeText(), 1);
  if (MainUI->RiderListSlider) {
    const auto [value, unit] = GetRiderOutputInfo();
    MainUI->RiderListSlider->SetMyOutput(value, unit);
  }
  ShowRoute();
  if (MainUI->LessonDetail) ShowTimes();
  if (MainUI->TextMessage) ShowText();
  if (MainUI->WorkoutOutputInfo) ShowGauge();
}

void WorkoutMode::ShowTimes() {
  auto& detail = *MainUI->LessonDetail;
  const float now = RecordTime();
  auto left = [now](int end) { return GetTimeText(std::floor(std::max(0.f, float(end) - now))); };
  detail.SetLessonRemainingTime(left(m_ride.Duration));
  detail.SetIntervalRemainingTime(left(m_input.EndTime));
  detail.SetLessonRatio(std::clamp(Ratio(now, float(m_ride.Duration)), 0.f, 1.f));
  detail.UpdateBloodSugarChart(now);
}

void WorkoutMode::ShowText() {
  if (!IsStartRecord() || m_nextText == m_ride.Texts.size()) return;
  const WorkoutTextInfo& next = m_ride.Texts[m_nextText];
  if (RecordTime() < float(next.TriggerTime)) return;
  ++m_nextText;
  const std::string message = WorkoutRide::TextOfLesson(next.Message);
  MainUI->TextMessage->ShowTextEvent(WithTestResults(Replace(message, "[CYCLING_TITLE]", GetTitle())), TextScale());
}

std::string_view WorkoutMode::LevelOfTest(int seconds, float perKilogram, bool isMan) {
  constexpr int Sprint = 6;  // seconds
  constexpr std::string_view Levels[] = {"BEGINNER", "NORMAL", "HIGH", "DEVELOPMENT", "JUNIOR", "ELITE"};
  constexpr float Men[] = {7, 10, 21, 22, 23}, Others[] = {6, 8, 15.5f, 16.5f, 17.5f};
  if (seconds == Sprint)
    return Levels[std::ranges::count_if(isMan ? Men : Others, [&](float least) { return perKilogram >= least; })];
  return Levels[perKilogram >= (isMan ? 6 : 5)];
}

/// What short tests have shown: of each its best.
std::string WorkoutMode::WithTestResults(std::string message) const {
  std::map<std::string, const SpTestInfo*> best;
  for (auto& [block, test] : m_tests) {
    auto [place, isNew] = best.emplace(test.id, &test);
    if (!isNew && test.Average() > place->second->Average()) place->second = &test;
  }
  auto& rider = MemberInfo::Profile();
  for (auto& [id, test] : best) {
    const float perKilogram = Ratio(test->Average(), rider.Weight);
    const auto level = LevelOfTest(test->seconds, perKilogram, rider.Gender == GenderType::Male);
    const std::string word = TextOf("ERG_TXTEVENT_LEVEL_" + std::string(level));
    message = Replace(message, "[SPRIT" + id + "_LEVEL]", word);
    message = Replace(message, "[ENDURANCE" + id + "_LEVEL]", word);
    message = Replace(message, "[WKG" + id + "_RESULT]", Format(perKilogram, "0.0"));
  }
  return message;
}

float WorkoutMode::GetCompletionRatio() const {
  constexpr float FullShare = 0.83f;  // of the FTP
  return std::min(Ratio(float(CurrentPower()), FullShare * float(m_ftp)), 1.f);
}

void WorkoutMode::ShowGauge() {
  auto& gauge = *MainUI->WorkoutOutputInfo;
  const int power = CurrentPower(), planned = GetPlannedWatts();
  const bool isFree = !IsStartRecord() || m_input.IsSlope;
  const bool isReached = !isFree && power >= 1 && CurrentTargetPower() > 0 && power >= CurrentTargetPower();
  gauge.SetPowerHint(isReached);
  gauge.SetPowerValue(std::to_string(power), isReached);
  if (isFree)
    gauge.SetPowerFree(TextOf("RIDE_HEAD_FREERIDE"), TextScale());
  else
    gauge.SetPowerTarget(std::to_string(planned));
  if (m_rules.ShowsTargetRing)
    gauge.SetPowerRatio(isFree ? GetCompletionRatio() : Ratio(float(power), float(planned)));
  else
    gauge.SetPowerRatio(IsStartRecord() && m_input.IsSlope ? 1 : GetCompletionRatio());
  const int cadenceAim = m_input.TargetCadence;
  if (cadenceAim < 1)
    gauge.RemoveCadenceTarget();
  else
    gauge.SetCadenceTarget(std::to_string(cadenceAim));
  gauge.SetCadenceValue(IsUseCadence(), std::to_string(CurrentCadence()),
                        IsUseCadence() && cadenceAim > 0 && CurrentCadence() >= cadenceAim);
  gauge.SetHeartRateValue(IsUseHeartRate(), std::to_string(CurrentHeartRate()));
  gauge.SetLevelValue(IsUseLevel(), std::to_string(CurrentLevel()));
  gauge.SetBloodSugarValue(Now->HasGlucose, std::to_string(Now->GlucoseMgPerDl));
}

}  // namespace vorlix
