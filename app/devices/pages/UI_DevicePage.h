// Where a rider finds, connects and looks after trainers and sensors. It shows what it's told; the device library
// decides.
#pragma once
#include "app/devices/pages/UI_DeviceConnection.h"
#include "app/devices/pages/UI_DeviceDetail.h"
#include "app/devices/pages/UI_SelectSmartTrianer.h"

namespace vorlix {

/// Asks before a trainer gets grades that are made for it.
class UI_ActivateSmartGrade : public Component {
 public:
  void Init() {}
  void SetCancelEvent(Action<> action) { btn_Cancel->Clicked.Add(action); }
  void SetOkEvent(Action<> action) { btn_Ok->Clicked.Add(action); }
  static void Describe(Description<UI_ActivateSmartGrade>& type);

 private:
  Child<Button> btn_Cancel{this, "Btn_Cancel"};
  Child<Button> btn_Ok{this, "Btn_Ok"};
};

class UI_DevicePage : public Component {
 public:
  /// What Back leaves.
  enum class DevicePage { Connection, SelectSmartTrianer, DeviceList };

  Child<vorlix::UI_DeviceConnection> UI_DeviceConnection{this, "UI_DeviceConnection"};
  Child<vorlix::UI_SelectSmartTrianer> UI_SelectSmartTrianer{this, "UI_SelectYourSmartTrianer"};
  Child<vorlix::UI_DeviceList> UI_DeviceList{this, "UI_DeviceList"};
  Child<vorlix::UI_ActivateSmartGrade> UI_ActivateSmartGrade{this, "UI_ActivateSmartGrade"};
  Child<vorlix::UI_DeviceDetail> UI_DeviceDetail{this, "UI_DeviceDetail"};

  // For the device library.
  Action<> OnOpenDevicePage, OnCloseDevicePage, OnOpenDeviceConnection, OnCloseDeviceConnection;
  Action<> OnOpenSelectYourSmartTrianer, OnCloseSelectYourSmartTrianer, OnOpenDeviceList, OnCloseDeviceList;
  Action<> OnOpenActivateSmartGrade, OnCloseActivateSmartGrade, OnOpenDeviceDetail, OnCloseDeviceDetail;
  Action<> OnClickSportType;
  DevicePage NowDevicePage = DevicePage::Connection;
  bool AutoPair = false;
  bool IsForWarmup = false;  // it waits for a device, and goes on with the first one

  static UI_DevicePage* GetPage();
  void Init();
  void Open() { SetActive(true); }
  void Close();
  void ClickBack() { btn_Back->Press(); }

  void SetBackEvent(Action<> action) { btn_Back->Clicked.Add(action); }
  void SetAutoPairClickEvent(Action<> action) { btn_AutoPair->Clicked.Add(action); }
  void SetAutoPairOpen(bool isShown) { btn_AutoPair->SetActive(isShown); }
  void SetAutoPairInteractable(bool isEnabled) { btn_AutoPair->SetInteractable(isEnabled); }
  void SetAntClickEvent(Action<>) {}  // ANT+ has no button of its own
  void SetAntOpen(bool) {}
  void IsSupportBle(bool isSupported) { ob_Ble->SetActive(isSupported); }
  void SetDevicePage(DevicePage page) { NowDevicePage = page; }
  DevicePage GetDevicePage() const { return NowDevicePage; }

  void OpenSpeedInfo() { rect_SpeedInfo->SetActive(true); }
  void SetSpeedInfoName(const std::string& text) { text_SpeedInfoName->SetText(text); }
  void SetSpeedInfoSubtitle(const std::string& text) { text_SpeedInfoSubtitle->SetText(text); }
  void SetSpeedInfoDescription(const std::string& text) { text_SpeedInfoDescription->SetText(text); }

  void OnEnabled() override;
  void OnDestroyed() override;
  static void Describe(Description<UI_DevicePage>& type);

 private:
  void GoBack();
  void LeaveDeviceList();
  void LeaveSelection();

  Child<Button> btn_Back{this, "Btn_Back"};
  Child<Button> btn_Ant{this, "Button Group/Ant_button"};
  Child<Button> btn_AutoPair{this, "Button Group/AutoPair_button"};
  Child<> ob_Ble{this, "Button Group/Ble_button"};
  Child<> rect_SportType{this, "UI_DeviceConnection/SportType"};
  Child<> rect_SpeedInfo{this, "UI_SpeedInfo"};
  Child<Text> text_SpeedInfoName{this, "UI_SpeedInfo/Bg/Scroll View/Viewport/Content/Name"};
  Child<Text> text_SpeedInfoSubtitle{this, "UI_SpeedInfo/Bg/Scroll View/Viewport/Content/Subtitle"};
  Child<Text> text_SpeedInfoDescription{this, "UI_SpeedInfo/Bg/Scroll View/Viewport/Content/Description"};
  Child<Button> btn_SpeedInfoClose{this, "UI_SpeedInfo/Bg/Close"};
};

}  // namespace vorlix
