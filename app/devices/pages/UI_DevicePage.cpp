#include "app/devices/pages/UI_DevicePage.h"

#include "app/core/VorlixSystem.h"
#include "app/devices/BleManager.h"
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
  if (!BleManager::Instance) return;
  BleManager::Instance->isOpenDetailUI = false;
  BleManager::Instance->DestroyBleModel();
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
  if (VorlixSystem::System) VorlixSystem::System->ShowDeviceToast();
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
  type.Offers<&UI_ActivateSmartGrade::Init, &UI_ActivateSmartGrade::SetCancelEvent,
              &UI_ActivateSmartGrade::SetOkEvent>();
}

void UI_DevicePage::Describe(Description<UI_DevicePage>& type) {
  using T = UI_DevicePage;
  type.Offers<&T::UI_DeviceConnection, &T::UI_SelectSmartTrianer, &T::UI_DeviceList, &T::UI_ActivateSmartGrade,
              &T::UI_DeviceDetail, &T::OnOpenDevicePage, &T::OnCloseDevicePage, &T::OnOpenDeviceConnection,
              &T::OnCloseDeviceConnection, &T::OnOpenSelectYourSmartTrianer, &T::OnCloseSelectYourSmartTrianer,
              &T::OnOpenDeviceList, &T::OnCloseDeviceList, &T::OnOpenActivateSmartGrade, &T::OnCloseActivateSmartGrade,
              &T::OnOpenDeviceDetail, &T::OnCloseDeviceDetail, &T::OnClickSportType, &T::AutoPair, &T::IsForWarmup>();
  type.Offers<&T::GetPage, &T::Init, &T::Open, &T::Close, &T::ClickBack, &T::SetBackEvent, &T::SetAutoPairClickEvent,
              &T::SetAutoPairOpen, &T::SetAutoPairInteractable, &T::SetAntClickEvent, &T::SetAntOpen, &T::IsSupportBle,
              &T::SetDevicePage, &T::GetDevicePage, &T::OpenSpeedInfo, &T::SetSpeedInfoName, &T::SetSpeedInfoSubtitle,
              &T::SetSpeedInfoDescription>();
}
static const Registered<UI_ActivateSmartGrade, UI_DevicePage> registered;

}  // namespace vorlix
