// One row of the devices page: a role, and the device that fills it with its live value.
#pragma once
#include "app/devices/DeviceData.h"
#include "app/devices/pages/DeviceLook.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// Without a device it offers to look for one.
class UI_Device : public Component, public ClickHandler {
 public:
  using UIDeviceType = vorlix::UIDeviceType;
  using Text = std::string;

  UIDeviceType ThisType = UIDeviceType::SmartTrainer;
  bool isPairing = false;  // a value has come since the device was put here
  bool isWait = false;     // the device of last time is on its way
  Child<Button> btn_Scan{this, "Btn_Scan"};
  Child<Button> btn_Detail{this, "Select"};

  void Init(UIDeviceType type);
  /// All of the card is its button.
  void OnPointerClick(PointerEvent&) override {
    if (btn_Scan->GetObject().IsActive() && btn_Scan->IsInteractable()) btn_Scan->Press();
  }
  void SetDeviceType(UIDeviceType type);
  /// The looks without and with a device.
  void ScanInit();
  void ConnectedInit(std::shared_ptr<BleBase> info);

  void SwitchBtnScan(bool isOpen);
  void OpenScan(bool switching) { btn_Scan->SetInteractable(switching); }
  /// Whether another device can take this one's place.
  void OpenSwitch(bool isShown) { btn_Switch->SetActive(isShown && isConnected); }
  void SetRawImage(Sprite picture, const Text& hexColor);  // none: the role's own
  static Colour HexGetColor(const Text& hexColor) { return ColourFromHex(hexColor); }
  void SetDeviceSource(DeviceSource source);

  void ButtonInit();
  void SetScanEvent(Action<> action) { btn_Scan->Clicked.Add(action); }
  void SetDetailEvent(Action<> action) { btn_Detail->Clicked.Add(action); }
  void SetSwitchEvent(Action<> action) { btn_Switch->Clicked.Add(action); }
  void SetSpeedInfoEvent(Action<> action) { btn_SpeedInfo->Clicked.Add(action); }

  void SetDeviceData(const Text& value);
  /// Readings of other devices change nothing.
  void DataUpdate(const Text& peripheralId, const ChannelDataBase& data);

  void IsFirmwareUpdate(bool switching);
  void IsSetupSmartGrade(bool switching);
  /// Shows that the device of last time is looked for, until the first value of any waiting row.
  void OpenAutoPairing(bool switching);
  void WaitToClosePair();
  /// The mark of the device that drives the avatar.
  void OpenVorlixSpeed(bool isShown);

  static void Describe(Description<UI_Device>& type);

 private:
  static Step ClosePairing(StepOwner& owner, Ref<UI_Device> row);
  void ShowValue(const Text& value) { text_DeviceDataValue->SetText(value); }

  Child<Button> btn_Switch{this, "Btn_Switch"};
  Child<Button> btn_SpeedInfo{this, "Vorlix Speed"};
  Child<vorlix::Text> text_DeviceType{this, "Device_Type"};
  Child<vorlix::Text> text_DeviceName{this, "Device_Name"};
  Child<vorlix::Text> text_DeviceDataValue{this, "Device_Data"};
  Child<Image> raw_DeviceImage{this, "Icon"};
  Child<> rect_AutoPairing{this, "DEVICE_CONN_STATE_SYNCING"};
  Child<> rect_Firmware{this, "Firmware Group"};
  Child<vorlix::Text> text_FirmwareRemind{this, "Firmware Group/Firmware"};
  Child<> rect_FirmwarePedal{this, "Firmware Group/Pedal"};
  Child<> rect_FirmwareOn{this, "Firmware Group/On"};
  Child<> rect_SmartGrade{this, "SmartGradeSetup Group"};
  Child<vorlix::Text> text_SmartGradeRemind{this, "SmartGradeSetup Group/SmartGradeSetup"};
  Child<> rect_SmartGradePedal{this, "SmartGradeSetup Group/Pedal"};
  Child<> rect_SmartGradeOn{this, "SmartGradeSetup Group/On"};
  Child<> rect_BleIcon{this, "Select/Connect/Connect Group/Icon_ble"};
  Child<> rect_AntIcon{this, "Select/Connect/Connect Group/Icon_antPlus"};

  Sprite ThisTypeTex;
  std::shared_ptr<BleBase> thisInfo = std::make_shared<BleBase>();
  bool isConnected = false;
  bool isWaitDataBack = false;
  static inline bool isConditionMet = false;  // some waiting row has its first value
};

}  // namespace vorlix
