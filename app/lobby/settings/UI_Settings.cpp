#include "app/lobby/settings/UI_Settings.h"

namespace vorlix {

void UI_Settings::InitVolume(Slider& slider, Text& text, float volume, Action<float> action) {
  auto show = [&text](float percent) { text.SetText(Format(percent, "0") + "%"); };
  slider.SetValueQuietly(volume * 100);
  show(slider.GetValue());
  slider.Changed.Set({&text, [show, action](float percent) {
                        show(percent);
                        action(std::clamp(percent / 100, 0.f, 1.f));
                      }});
}

void UI_Settings::InitAutoPair(bool isOn, Action<bool> action) {
  m_autoPair->SetOnQuietly(isOn);
  m_autoPair->Changed.Set(std::move(action));
}

void UI_Settings::SetTotalSize(const std::string& size) {
  m_totalSize.Set(size);
  m_calculating->SetActive(size.empty());
}

void SettingChoice::Describe(Description<SettingChoice>&) {}
void UI_Settings::Describe(Description<UI_Settings>&) {}
static const Registered<SettingChoice, UI_Settings> registered;

}  // namespace vorlix
