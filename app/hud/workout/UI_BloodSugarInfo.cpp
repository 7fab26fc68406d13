#include "app/hud/workout/UI_BloodSugarInfo.h"

#include "app/service/GlucoseMonitor.h"
#include "engine/base/Clock.h"
#include "engine/ui/Tween.h"

namespace vorlix {

void UI_BloodSugarInfo::OnCreated() {
  m_path->SetEnabled(false);
  m_token->SetActive(false);
}

void UI_BloodSugarInfo::CreateBloodSugarChart(int seconds) {
  totalDuration = seconds;
  currentDuration = 0;
  m_path->CreatePathTexture();
  m_path->ResetPath();
  m_path->SetEnabled(true);
  m_token->SetPosition({0, 0});
  m_tokenBackground->SetColour(normalBloodSugarColor);
  const Vec2 size = m_path->GetRectangle().GetSize();
  m_unit = {Ratio(size.x, float(totalDuration)), size.y / float(MAX_BLOOD_SUGAR_VALUE - MIN_BLOOD_SUGAR_VALUE)};
}

void UI_BloodSugarInfo::UpdateBloodSugarChart(int duration) {
  if (totalDuration <= 0 || duration == currentDuration || duration % std::max(refreshInterval, 1) > 0) return;
  currentDuration = duration;
  DrawBloodSugarTexture();
}

std::vector<Vec2> UI_BloodSugarInfo::GetPath(const std::vector<int>& values) const {
  std::vector<Vec2> path;
  for (size_t i = 0; i < values.size(); ++i) {
    const int time = int(i) * 60;
    if (time > totalDuration || (!isPreviewMeasure && time > currentDuration)) break;
    const int value = std::clamp(values[i], MIN_BLOOD_SUGAR_VALUE, MAX_BLOOD_SUGAR_VALUE) - MIN_BLOOD_SUGAR_VALUE;
    path.push_back(Vec2(time, value) * m_unit);
  }
  // At the workout's end the line reaches the right edge.
  const float end = float(totalDuration) * m_unit.x;
  if (totalDuration == currentDuration && !path.empty() && path.back().x < end) path.emplace_back(end, path.back().y);
  return path;
}

void UI_BloodSugarInfo::DrawBloodSugarTexture() {
  auto path = GetPath(GlucoseMonitor::Instance().GetMeasureResults());
  const Vec2 last = path.empty() ? Vec2(0, 0) : path.back();
  m_token->SetActive(!path.empty());  // most riders wear no monitor
  m_path->DrawPathOnTexture(std::move(path));
  m_moving.Stop();
  m_moving = MoveToken(last);
}

Step UI_BloodSugarInfo::MoveToken(Vec2 to) {
  constexpr float Duration = 0.5f;
  const Vec2 from = m_token->GetPosition();
  const Colour start = m_tokenBackground->GetColour();
  const Colour end = GetTokenColor(GlucoseMonitor::Instance().GetGlucoseValue());
  for (float elapsed = 0; elapsed < Duration; elapsed += Clock::FrameTime()) {
    const float t = elapsed / Duration;
    m_token->SetPosition(from + (to - from) * t);
    m_token->GetObject().SetScale(Vec3(tokenScaleCurve.At(t)));
    m_tokenBackground->SetColour(Tweens::Between(start, end, t));
    co_await NextFrame();
  }
  m_token->SetPosition(to);
  m_token->GetObject().SetScale(Vec3(1));
  m_tokenBackground->SetColour(end);
}

Colour UI_BloodSugarInfo::GetTokenColor(int value) const {
  if (value >= highBloodSugar.value) return highBloodSugar.color;
  if (value <= criticalBloodSugar.value) return criticalBloodSugar.color;
  return value <= lowBloodSugar.value ? lowBloodSugar.color : normalBloodSugarColor;
}

void BloodSugarLevel::Describe(Description<BloodSugarLevel>& type) {
  type.Offers<&BloodSugarLevel::value, &BloodSugarLevel::color>();
}
void UI_BloodSugarInfo::Describe(Description<UI_BloodSugarInfo>& type) {
  using T = UI_BloodSugarInfo;
  type.Offers<&T::refreshInterval, &T::isPreviewMeasure, &T::highBloodSugar, &T::lowBloodSugar, &T::criticalBloodSugar,
              &T::normalBloodSugarColor>();
}
static const Registered<UI_BloodSugarInfo> registered;

}  // namespace vorlix
