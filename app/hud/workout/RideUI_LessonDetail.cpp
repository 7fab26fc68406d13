#include "app/hud/workout/RideUI_LessonDetail.h"

#include "app/core/VorlixSystem.h"
#include "app/ui/texts/Marquee.h"
#include "engine/base/Log.h"

namespace vorlix {

void RideUI_LessonDetail::Init() { lessonNameFontSize = lessonNameTxt->GetFontSize(); }

// ---- The blocks

void RideUI_LessonDetail::SetWorkoutChart(std::vector<IntervalInfo> intervals, int duration) {
  m_intervals = std::move(intervals);
  m_duration = duration;
}

void RideUI_LessonDetail::ChangeIntensity(int /*ftp*/, float exPower) {
  if (m_intervals.empty()) return;
  if (lessonMaxPower == 0)
    for (auto& interval : m_intervals)
      if (interval.Type != IntervalType::FreeRide)
        lessonMaxPower = std::max({lessonMaxPower, interval.OnPower, interval.OffPower});
  Log::Info("VorlixSystem.System.CurrentIntensity={},intensity={}", VorlixSystem::CurrentIntensity, exPower);
  workoutChart->ClearSection();
  workoutChart->SetMaxPower(lessonMaxPower + VorlixSystem::CurrentIntensity);
  workoutChart->SetPowerInfo(0, workoutChart->m_MaxPower);
  workoutChart->AddIntervals(m_intervals, m_duration, exPower);
  workoutChart->Draw();
}

void RideUI_LessonDetail::SetIntervalComplete(float intervalProgress) {
  auto& icon = Object::Make("icon_Complete", &workoutChart->GetObject()).Add<Image>();
  icon.SetSprite(completeIcon);
  icon.SetColour(Style::GetColour("good"));
  icon.SetCatchesPointer(false);
  auto& place = icon.GetRectangle();
  place.SetAnchors({intervalProgress, 0}, {intervalProgress, 0});  // the window may get wider
  place.SetSizeDelta({30, 30});
  place.SetPosition({0, 26});
}

void RideUI_LessonDetail::SetLessonName(String name, float scale) {
  lessonNameTxt->SetText(name);
  lessonNameTxt->SetFontSize(std::floor(lessonNameFontSize * scale));
  m_naming.Stop();
  if (m_nameMask->GetWidth() < lessonNameTxt->GetPreferredWidth())
    m_naming = Marquee(*lessonNameTxt, m_nameMask->GetWidth());
}

void RideUI_LessonDetail::CreateBloodSugarChart(int totalDuration) {
  bloodSugarInfo->SetActive(true);
  bloodSugarInfo->CreateBloodSugarChart(totalDuration);
}

// ---- What comes next

void RideUI_LessonDetail::ShowHint(String value, Colour background, float start, float end) {
  m_hinting.Stop();
  hintTxt->SetText(value);
  const bool isDark = background.g < 0.2f;  // red and violet
  hintTxt->SetColour(Style::GetColour(isDark ? "white" : "black"));
  hintBackgroundImg->SetColour(background);
  leftHintShadowImg->SetAnchors({0, 1}, {start, 1});
  rightHintShadowImg->SetAnchors({end, 1}, {1, 1});
  for (auto* shadow : {leftHintShadowImg.Get(), rightHintShadowImg.Get()}) {
    shadow->SetSizeDelta({0, 16});
    shadow->SetX(0);
    shadow->SetActive(true);
  }
  FadeIn(hintBackgroundImg->GetObject());
  m_hinting = CloseHint();
}

Step RideUI_LessonDetail::CloseHint() {
  co_await Seconds(hintCloseTime);
  hintBackgroundImg->SetActive(false);
  leftHintShadowImg->SetActive(false);
  rightHintShadowImg->SetActive(false);
}

// ---- Other screens

/// Where the name would stand far from the times it goes, and they share the width.
Step RideUI_LessonDetail::CheckLayout() {
  co_await NextFrame();
  const float span = std::abs((m_workout->GetPosition().x - m_workout->GetWidth() / 2) -
                              (m_total->GetPosition().x + m_total->GetWidth() / 2));
  co_await NextFrame();
  if (m_info->GetWidth() > span) co_return;
  m_workout->SetActive(false);
  m_splitLine->SetActive(false);
  auto move = [](Rectangle& time, float part) {
    time.SetAnchors({part, time.GetAnchorMin().y}, {part, time.GetAnchorMax().y});
    time.SetX(0);
  };
  move(*m_interval, 0.33f);
  move(*m_total, 0.67f);
}

void RideUI_LessonDetail::Describe(Description<RideUI_LessonDetail>& type) {
  using T = RideUI_LessonDetail;
  type.Base<RidePanel>()
      .Offers<&T::hintCloseTime, &T::completeIcon, &T::Init, &T::ChangeIntensity, &T::SetLessonName, &T::SetLessonRatio,
              &T::SetIntervalComplete, &T::SetLessonRemainingTime, &T::SetIntervalRemainingTime, &T::ShowHint,
              &T::ClearText, &T::CreateBloodSugarChart, &T::DrawBloodSugarTexture, &T::UpdateBloodSugarChart>();
}
static const Registered<RideUI_LessonDetail> registered;

}  // namespace vorlix
