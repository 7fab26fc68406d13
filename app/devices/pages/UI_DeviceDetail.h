// One connected device: what it is, its firmware, how it feels grades, and where help is.
#pragma once
#include "app/devices/DeviceData.h"
#include "app/devices/pages/DeviceLook.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class UI_DeviceDetail : public Component {
 public:
  using String = const std::string&;

  void Init() {}
  void Open() { SetActive(true); }
  /// As it was before any device was shown, but for the listeners of most buttons: they stay.
  void Close();

  void SetBackEvent(Action<> action) { btn_Back->Clicked.Add(action); }
  void SetDisconnectEvent(Action<> action) { btn_Disconnect->Clicked.Add(action); }
  void SetCheckUpdateEvent(Action<> action) { btn_CheckUpdate->Clicked.Add(action); }
  void SetUpdateEvent(Action<> action) { btn_Update->Clicked.Add(action); }
  void SetActivateEvent(Action<> action) { btn_Activate->Clicked.Add(action); }
  void SetChangeEvent(Action<> action) { btn_Change->Clicked.Add(action); }
  void SetResetEvent(Action<> action) { btn_Reset->Clicked.Add(action); }
  void SetClickSpeedInfoEvent(Action<> action) { btn_SpeedInfo->Clicked.Add(action); }
  void SetUsedSpeedEvent(Action<> action) { btn_SpeedUse->Clicked.Set(action); }
  void SetContactEvent(Action<> action) { btn_Contact->Clicked.Add(action); }
  void SetManualEvent(Action<> action) { btn_Manual->Clicked.Add(action); }
  void SetTutorialEvent(Action<> action) { btn_Tutorial->Clicked.Add(action); }

  void SetDeviceRaw(Sprite picture) { raw_DeviceImage->SetSprite(std::move(picture)); }
  /// In place of the icon, when there is one.
  void SetDeviceModel(Sprite picture);
  void SetDeviceName(String name) { text_DeviceName->SetText(WithoutTags(name)); }
  void SetDeviceFirmware(String text) { Show(*text_Firmware, text); }
  void SetMacAddress(String text) { Show(*text_MacAddress, text); }
  void SetSmartGrade(String text) { text_SmartGrade->SetText(text); }
  void SetFirmwareProgress(String text) { text_Progress->SetText(text); }
  void SetProgress(float fraction);
  void SetDeviceSource(DeviceSource source);

  void IsActivateSmartGrade(bool isShown) { rect_SmartGradeOk->SetActive(isShown); }
  void IsOpenVorlixSpeed(bool isShown) { rect_VorlixSpeed->SetActive(isShown); }
  void IsOpenUsedVorlixSpeedButton(bool isEnabled) { btn_SpeedUse->SetInteractable(isEnabled); }
  void IsActivateSpeedUse(bool isShown) { rect_btnSpeedUse->SetActive(isShown); }
  void IsSpeedUsed(bool isShown);
  void CheckUpdateOpen(bool isShown) { btn_CheckUpdate->SetActive(isShown); }
  void UpdateOpen(bool isShown) { btn_Update->SetActive(isShown); }

  /// While an update runs there's no way out.
  void CloseUpdateAction();
  void CloseButton() { EnableSupport(false); }
  void ClickBack() { btn_Back->Press(); }

  static void Describe(Description<UI_DeviceDetail>& type);

 private:
  static void Show(Text& text, String value);
  void EnableSupport(bool isEnabled);
  void ShowAsButton(bool isOne);

  Child<Button> btn_Back{this, "Btn_Back"};
  Child<Button> btn_Disconnect{this, "Btn_Disconnect"};
  Child<Button> btn_CheckUpdate{this, "Device Info/Device Group/Btn_CheckForUpdate"};
  Child<Button> btn_Update{this, "Device Info/Device Group/Btn_Update"};
  Child<Button> btn_Activate{this, "Device Info/Grade Group/Btn_Activate"};
  Child<Button> btn_Change{this, "Device Info/Grade Group/Change Smart Grade/Btn_Change"};
  Child<Button> btn_Reset{this, "Device Info/Grade Group/Change Smart Grade/Btn_Reset"};
  Child<Button> btn_SpeedInfo{this, "Device Info/Vorlix Speed/TextGroup"};
  Child<Button> btn_SpeedUse{this, "Device Info/Vorlix Speed/Speed Use/Btn_Use"};
  Child<Button> btn_Contact{this, "Device Info/Official Support Group/Support/Btn_Contact"};
  Child<Button> btn_Manual{this, "Device Info/Official Support Group/Support/Btn_Manual"};
  Child<Button> btn_Tutorial{this, "Device Info/Official Support Group/Support/Btn_Tutorial"};
  Child<Image> raw_DeviceImage{this, "Icon_Device"};
  Child<Image> raw_DeviceModel{this, "Device_Model"};
  Child<Image> img_Progress{this, "Device Info/Device Group/Progress/ProgressBar"};
  Child<Text> text_DeviceName{this, "Device Info/Device Group/Text_DeviceName"};
  Child<Text> text_Firmware{this, "Device Info/Device Group/Text_Firmware"};
  Child<Text> text_MacAddress{this, "Device Info/Device Group/Text_MacAddress"};
  Child<Text> text_SmartGrade{this, "Device Info/Grade Group/Text_SmartGrade"};
  Child<Text> text_Progress{this, "Device Info/Device Group/Btn_Update/BTN_LABEL_UPDATE"};
  Child<> rect_IconBle{this, "Device Info/Device Group/Text_DeviceName/Icon_Ble"};
  Child<> rect_IconAnt{this, "Device Info/Device Group/Text_DeviceName/Icon_Ant"};
  Child<> rect_SmartGradeOk{this, "Device Info/Grade Group/Text_SmartGrade/OK"};
  Child<> rect_Progress{this, "Device Info/Device Group/Progress"};
  Child<> rect_VorlixSpeed{this, "Device Info/Vorlix Speed"};
  Child<> rect_btnSpeedUse{this, "Device Info/Vorlix Speed/Speed Use"};
  Child<> rect_SpeedUsed{this, "Device Info/Vorlix Speed/Used"};
};

}  // namespace vorlix
