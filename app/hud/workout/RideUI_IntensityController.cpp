#include "app/hud/workout/RideUI_IntensityController.h"

#include "app/hud/panel/RidePanel.h"
#include "engine/base/Clock.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {

void RideUI_IntensityController::Init() { fontSize_text_statusTitle = m_title->GetFontSize(); }

void RideUI_IntensityController::SetStatusTitle(String value, float scale) {
  m_title->SetText(Replace(value, " ", "\n"));
  m_title->SetFontSize(float(ScaledFontSize(fontSize_text_statusTitle, scale)));
}

void RideUI_IntensityController::SetIntensityValue(int ftp, float value) {
  OnStatusChanged(m_tempIsActivate, ftp, value);
  // 0.29 × 100 is a hair below 29.
  auto whole = [](float percent) { return int(std::floor(percent + 0.001f)); };
  m_tempStatusValue = (whole(value * 100) >= 0 ? "+" : "-") + std::to_string(whole(std::abs(value) * 100));
  m_value->SetText(m_tempStatusValue);
}

void RideUI_IntensityController::SetStatus(bool isActivated, bool isBarOpen) {
  m_tempIsActivate = isActivated;
  const bool isValueShown = isActivated || isBarOpen;
  const Colour white, accent = Style::GetColour("accent");
  m_title->SetColour(isValueShown ? Style::GetColour("muted") : accent);
  m_value->SetText(isValueShown ? m_tempStatusValue : "OFF");
  m_value->SetColour(isValueShown ? white : accent);
  m_unit->SetText(isValueShown ? "%" : "");
  m_switchText->SetColour(isActivated ? white : accent);
  for (Object* part : {&btn_IntensityPlus->GetObject(), &btn_IntensityMinus->GetObject(), m_bar.Get()})
    isBarOpen ? FadeIn(*part) : part->SetActive(false);
}

void RideUI_IntensityController::SetAutoCloseTimer(double time) {
  closeTime = time;
  if (!m_closing.IsRunning()) m_closing = WaitForClose();
}
Step RideUI_IntensityController::WaitForClose() {
  while (Clock::GameTime() <= closeTime) co_await NextFrame();
  m_closing = {};
  OnIntensityEditOver();
}

void RideUI_IntensityController::Describe(Description<RideUI_IntensityController>& type) {
  using T = RideUI_IntensityController;
  type.Offers<&T::OnStatusChanged, &T::OnIntensityEditOver, &T::Init, &T::SetStatusTitle, &T::SetIntensityValue,
              &T::SetStatus, &T::SetSwitchEvent, &T::SetAutoCloseTimer>();
}
static const Registered<RideUI_IntensityController> registered;

}  // namespace vorlix
