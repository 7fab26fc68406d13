#include "app/devices/pages/UI_DevicePage.h"

#include "app/devices/BleManager.h"
#include "app/devices/UI_BleToast.h"
#include "engine/scene/World.h"

namespace vorlix {

UI_DevicePage* UI_DevicePage::GetPage() { return World::FindFirst<UI_DevicePage>(true); }

void UI_DevicePage::Init() {
  btn_Ant->SetActive(false);
  UI_DeviceConnection->SportTypeClicked.Add({this, [this] { OnClickSportType(); }});
  UI_DeviceConnection->Init();
  UI_SelectSmartTrianer->Init();
  UI_DeviceList->Init();
  UI_ActivateSmartGrade->Init();
  UI_DeviceDetail->Init();
  btn_Back->Clicked.Add({this, &UI_DevicePage::GoBack});
  btn_SpeedInfoClose->Clicked.Add({this, [this] { rect_SpeedInfo->SetActive(false); }});
}

void UI_DevicePage::OnEnabled() { Layout::Rebuild(*rect_SportType); }

/// However it ends, also when the member is signed out: from now on the trainer hears its commands again.
void UI_DevicePage::OnDestroyed() {
  if (BleManager::Instance) BleManager::Instance->isOpenDetailUI = false;
}

void UI_DevicePage::Close() {
  OnCloseDevicePage();
  SetActive(false);
  GetObject().Destroy();
}

// ---- The way back

void UI_DevicePage::GoBack() {
  switch (NowDevicePage) {
    case DevicePage::DeviceList:
      LeaveDeviceList();
      return LeaveSelection();
    case DevicePage::SelectSmartTrianer:
      return LeaveSelection();
    case DevicePage::Connection:
      break;
    default:
      return;
  }
  Close();
  auto& registry = *BleManager::Instance;
  bool isMissing =
      registry.GetSpeedMode() == SpeedMode::NoDevice && registry.GetRunningSpeedMode() == RunningSpeedMode::NoDevice;
  if (auto* toast = World::FindFirst<UI_BleToast>(true)) toast->SwitchAction(isMissing);
}

void UI_DevicePage::LeaveDeviceList() {
  if (UI_DeviceList->IsActiveInHierarchy()) OnCloseDeviceList();
  UI_DeviceList->Close();
}

void UI_DevicePage::LeaveSelection() {
  if (UI_SelectSmartTrianer->IsActiveInHierarchy()) OnCloseSelectYourSmartTrianer();
  UI_SelectSmartTrianer->Close();
  if (!UI_DeviceConnection->IsActiveInHierarchy()) OnOpenDeviceConnection();
  UI_DeviceConnection->Open();
  NowDevicePage = DevicePage::Connection;
}

// ---- For scripts and templates

void UI_ActivateSmartGrade::Describe(Description<UI_ActivateSmartGrade>& type) {
  type.Operation("Init", &UI_ActivateSmartGrade::Init)
      .Operation("SetCancelEvent", &UI_ActivateSmartGrade::SetCancelEvent)
      .Operation("SetOkEvent", &UI_ActivateSmartGrade::SetOkEvent);
}

void UI_DevicePage::Describe(Description<UI_DevicePage>& type) {
  using T = UI_DevicePage;
  type.Field("UI_DeviceConnection", &T::UI_DeviceConnection)
      .Field("UI_SelectSmartTrianer", &T::UI_SelectSmartTrianer)
      .Field("UI_DeviceList", &T::UI_DeviceList)
      .Field("UI_ActivateSmartGrade", &T::UI_ActivateSmartGrade)
      .Field("UI_DeviceDetail", &T::UI_DeviceDetail)
      .Field("OnOpenDevicePage", &T::OnOpenDevicePage)
      .Field("OnCloseDevicePage", &T::OnCloseDevicePage)
      .Field("OnOpenDeviceConnection", &T::OnOpenDeviceConnection)
      .Field("OnCloseDeviceConnection", &T::OnCloseDeviceConnection)
      .Field("OnOpenSelectYourSmartTrianer", &T::OnOpenSelectYourSmartTrianer)
      .Field("OnCloseSelectYourSmartTrianer", &T::OnCloseSelectYourSmartTrianer)
      .Field("OnOpenDeviceList", &T::OnOpenDeviceList)
      .Field("OnCloseDeviceList", &T::OnCloseDeviceList)
      .Field("OnOpenActivateSmartGrade", &T::OnOpenActivateSmartGrade)
      .Field("OnCloseActivateSmartGrade", &T::OnCloseActivateSmartGrade)
      .Field("OnOpenDeviceDetail", &T::OnOpenDeviceDetail)
      .Field("OnCloseDeviceDetail", &T::OnCloseDeviceDetail)
      .Field("OnClickSportType", &T::OnClickSportType)
      .Field("AutoPair", &T::AutoPair);
  type.Operation("GetPage", &T::GetPage)
      .Operation("Init", &T::Init)
      .Operation("Open", &T::Open)
      .Operation("Close", &T::Close)
      .Operation("ClickBack", &T::ClickBack)
      .Operation("SetBackEvent", &T::SetBackEvent)
      .Operation("SetAutoPairClickEvent", &T::SetAutoPairClickEvent)
      .Operation("SetAutoPairOpen", &T::SetAutoPairOpen)
      .Operation("SetAutoPairInteractable", &T::SetAutoPairInteractable)
      .Operation("SetAntClickEvent", &T::SetAntClickEvent)
      .Operation("SetAntOpen", &T::SetAntOpen)
      .Operation("IsSupportBle", &T::IsSupportBle)
      .Operation("SetDevicePage", &T::SetDevicePage)
      .Operation("GetDevicePage", &T::GetDevicePage)
      .Operation("OpenSpeedInfo", &T::OpenSpeedInfo)
      .Operation("SetSpeedInfoName", &T::SetSpeedInfoName)
      .Operation("SetSpeedInfoSubtitle", &T::SetSpeedInfoSubtitle)
      .Operation("SetSpeedInfoDescription", &T::SetSpeedInfoDescription);
}
static const Registered<UI_ActivateSmartGrade, UI_DevicePage> registered;

}  // namespace vorlix
