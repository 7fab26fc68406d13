#include "app/devices/pages/SportPage.h"

namespace vorlix {

using enum UIDeviceType;

void SportPage::Init() {
  for (auto& [row, role] : GetRows()) row->Init(role);
}
void SportPage::Close() {
  SetActive(false);
  ButtonInit();
}
void SportPage::ButtonInit() {
  for (auto& [row, role] : GetRows()) row->ButtonInit();
}

std::vector<SportPage::Row> UI_TypeCycling::GetRows() const {
  return {{&*UI_DeviceSmartTrainer, SmartTrainer},
          {&*UI_DevicePower, Power},
          {&*UI_DeviceCadence, Cadence},
          {&*UI_DeviceSpeed, Speed}};
}
std::vector<SportPage::Row> UI_TypeRunning::GetRows() const {
  return {{&*UI_DeviceSmartTreadmill, SmartTreadmill},
          {&*UI_DeviceRunningCadence, RunningCadence},
          {&*UI_DeviceRunningSpeed, RunningSpeed}};
}
std::vector<SportPage::Row> UI_TypeHealth::GetRows() const {
  return {{&*UI_DeviceHeartRate, HeartRate}, {&*UI_DeviceBloodSugar, BloodSugar}};
}

void SportPage::Describe(Description<SportPage>& type) {
  type.Offers<&SportPage::Init, &SportPage::Open, &SportPage::Close, &SportPage::ButtonInit>();
}
void UI_TypeCycling::Describe(Description<UI_TypeCycling>& type) {
  type.Base<SportPage>()
      .Offers<&UI_TypeCycling::UI_DeviceSmartTrainer, &UI_TypeCycling::UI_DevicePower,
              &UI_TypeCycling::UI_DeviceCadence, &UI_TypeCycling::UI_DeviceSpeed>();
}
void UI_TypeRunning::Describe(Description<UI_TypeRunning>& type) {
  type.Base<SportPage>()
      .Offers<&UI_TypeRunning::UI_DeviceSmartTreadmill, &UI_TypeRunning::UI_DeviceRunningCadence,
              &UI_TypeRunning::UI_DeviceRunningSpeed>();
}
void UI_TypeHealth::Describe(Description<UI_TypeHealth>& type) {
  type.Base<SportPage>().Offers<&UI_TypeHealth::UI_DeviceHeartRate, &UI_TypeHealth::UI_DeviceBloodSugar>();
}
static const Registered<UI_TypeCycling, UI_TypeRunning, UI_TypeHealth> registered;

}  // namespace vorlix
