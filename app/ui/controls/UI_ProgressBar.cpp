#include "app/ui/controls/UI_ProgressBar.h"

#include "engine/base/values/Numbers.h"

namespace vorlix {

void UI_ProgressBar::Init() { m_img_progress->GetOwnMaterial().SetShader("Progress"); }

void UI_ProgressBar::SetProgress(float progress) {
  m_img_progress->GetOwnMaterial().SetFloat("_Progress", progress);
  m_text_progress->SetText(std::to_string(std::clamp(RoundToInt(progress * 100), 0, 100)));
}

void UI_ProgressBarManager::Init() {
  m_progressBars.clear();
  for (auto* bar : GetObject().GetAllBelow<UI_ProgressBar>(true)) m_progressBars.emplace_back(bar), bar->Init();
}

void UI_ProgressBarManager::SetColors(Colour text, Colour progressBackground, Colour background) {
  m_bg->SetColour(background);
  for (auto& bar : m_progressBars) {
    bar->SetZoneTextColor(text);
    bar->SetProgressTextColor(text);
    bar->SetProgreeBgColor(progressBackground);
  }
}

void ColorSwitcher::OnValueChanged(bool isOn) {
  for (auto& text : targets)
    if (text) text->SetColour(isOn ? onSettings.color : offSettings.color);
}

void UI_ProgressBar::Describe(Description<UI_ProgressBar>& type) {
  type.Offers<&UI_ProgressBar::Init, &UI_ProgressBar::SetProgress, &UI_ProgressBar::SetProgreeBgColor,
              &UI_ProgressBar::SetZoneTextColor, &UI_ProgressBar::SetProgressTextColor>();
}
void UI_ProgressBarManager::Describe(Description<UI_ProgressBarManager>& type) {
  type.Offers<&UI_ProgressBarManager::Init, &UI_ProgressBarManager::SetColors, &UI_ProgressBarManager::SetProgress>();
}
void ColorSwitcher::TextSettings::Describe(Description<TextSettings>& type) {
  type.Field("color", &TextSettings::color);
}
void ColorSwitcher::Describe(Description<ColorSwitcher>& type) {
  type.Offers<&ColorSwitcher::targets, &ColorSwitcher::onSettings, &ColorSwitcher::offSettings,
              &ColorSwitcher::OnValueChanged>();
}
static const Registered<UI_ProgressBar, UI_ProgressBarManager, ColorSwitcher> registered;

}  // namespace vorlix
