// The rows of one sport on the devices page.
#pragma once
#include "app/devices/pages/UI_Device.h"

namespace vorlix {

class SportPage : public Component {
 public:
  void Init();
  void Open() { SetActive(true); }
  void Close();
  void ButtonInit();  // without hiding it
  static void Describe(Description<SportPage>& type);

 protected:
  struct Row {
    UI_Device* row;
    UIDeviceType role;
  };
  virtual std::vector<Row> GetRows() const = 0;
};

class UI_TypeCycling : public SportPage {
 public:
  Child<UI_Device> UI_DeviceSmartTrainer{this, "Device_SmartTrainer"};
  Child<UI_Device> UI_DevicePower{this, "Device_Power"};
  Child<UI_Device> UI_DeviceCadence{this, "Device_Cadence"};
  Child<UI_Device> UI_DeviceSpeed{this, "Device_Speed"};
  static void Describe(Description<UI_TypeCycling>& type);

 private:
  std::vector<Row> GetRows() const override;
};

class UI_TypeRunning : public SportPage {
 public:
  Child<UI_Device> UI_DeviceSmartTreadmill{this, "Device_SmartTreadmill"};
  Child<UI_Device> UI_DeviceRunningCadence{this, "Device_FootPod"};
  Child<UI_Device> UI_DeviceRunningSpeed{this, "Device_Speed"};
  static void Describe(Description<UI_TypeRunning>& type);

 private:
  std::vector<Row> GetRows() const override;
};

class UI_TypeHealth : public SportPage {
 public:
  Child<UI_Device> UI_DeviceHeartRate{this, "Device_HeartRate"};
  Child<UI_Device> UI_DeviceBloodSugar{this, "Device_BloodSugar"};
  static void Describe(Description<UI_TypeHealth>& type);

 private:
  std::vector<Row> GetRows() const override;
};

}  // namespace vorlix
