#include "app/hud/riders/UI_ShowPlayerData.h"

namespace vorlix {

constexpr float PowerWidth = 229, High = 160, Low = 106;

void UI_ShowPlayerData::SetPowerHeight(float height) {
  constexpr float Around = 84;  // the name above, and the edge below
  m_bgPower->SetSize({PowerWidth, height});
  m_panel->SetHeight(height + Around);
}

void UI_ShowPlayerData::UiInit() {
  for (auto* text : {&m_textSpeed1, &m_textHeartRate, &m_textCadence, &m_textSpeed2}) FrameOf(*text).SetActive(false);
  m_obNoneHeartRate->SetActive(false);
  m_obNoneCadence->SetActive(false);
  SetPowerHeight(High);
}

void UI_ShowPlayerData::SetDisplayMode(bool useHeartRate, bool useCadence) {
  UiInit();
  const bool isAny = useHeartRate || useCadence;
  FrameOf(m_textHeartRate).SetActive(useHeartRate);
  FrameOf(m_textCadence).SetActive(useCadence);
  FrameOf(m_textSpeed2).SetActive(isAny);
  FrameOf(m_textSpeed1).SetActive(!isAny);
  m_obNoneHeartRate->SetActive(!useHeartRate);
  m_obNoneCadence->SetActive(!useCadence);
  if (!useHeartRate || !useCadence) SetPowerHeight(Low);
}

void UI_ShowPlayerData::SetSpeedText(String value) {
  m_textSpeed1->SetText(value + "<size=42>kph</size>");
  m_textSpeed2->SetText(value + "<size=22>kph</size>");
}

void UI_ShowPlayerData::Describe(Description<UI_ShowPlayerData>& type) {
  using T = UI_ShowPlayerData;
  type.Base<Panel>()
      .Offers<&T::Init, &T::UiInit, &T::SetDisplayMode, &T::SetDisplayerNameText, &T::SetSpeedText,
              &T::SetHeartRateText, &T::SetCadenceText, &T::SetPowerText>();
}
static const Registered<UI_ShowPlayerData> registered;

}  // namespace vorlix
