#include "app/devices/pages/UI_DeviceDetail.h"

#include "engine/net/OpenAddress.h"

namespace vorlix {

void UI_DeviceDetail::Show(Text& text, String value) {
  text.SetActive(true);
  text.SetText(WithoutTags(value));
}

void UI_DeviceDetail::SetProgress(float fraction) {
  rect_Progress->SetActive(true);
  img_Progress->SetFill(fraction);
}

void UI_DeviceDetail::SetDeviceSource(bool isBle) {
  rect_IconBle->SetActive(isBle);
  rect_IconAnt->SetActive(!isBle);
}

void UI_DeviceDetail::IsSpeedUsed(bool isShown) {
  rect_SpeedUsed->SetActive(isShown);
  Layout::Rebuild(*rect_SpeedUsed);
}

void UI_DeviceDetail::EnableSupport(bool isEnabled) {
  for (auto* button : {&btn_Contact, &btn_Manual, &btn_Tutorial}) (*button)->SetInteractable(isEnabled);
}

void UI_DeviceDetail::CloseUpdateAction() {
  for (auto* button : {&btn_Update, &btn_Back, &btn_Disconnect}) (*button)->SetInteractable(false);
  EnableSupport(false);
  text_Firmware->SetActive(false);
}

void UI_DeviceDetail::Close() {
  text_Firmware->SetActive(false);
  for (auto* button : {&btn_Contact, &btn_Manual, &btn_Tutorial}) (*button)->Clicked.Clear();
  EnableSupport(true);
  CheckUpdateOpen(false);
  UpdateOpen(false);
  SetFirmwareProgress(TextOf("BTN_LABEL_UPDATE"));
  for (auto* button : {&btn_Update, &btn_Back, &btn_Disconnect}) (*button)->SetInteractable(true);
  rect_Progress->SetActive(false);
  SetActive(false);
}

void UI_DeviceDetail::Describe(Description<UI_DeviceDetail>& type) {
  using T = UI_DeviceDetail;
  type.Operation("Init", &T::Init)
      .Operation("Open", &T::Open)
      .Operation("Close", &T::Close)
      .Operation("SetBackEvent", &T::SetBackEvent)
      .Operation("SetDisconnectEvent", &T::SetDisconnectEvent)
      .Operation("SetCheckUpdateEvent", &T::SetCheckUpdateEvent)
      .Operation("SetUpdateEvent", &T::SetUpdateEvent)
      .Operation("SetActivateEvent", &T::SetActivateEvent)
      .Operation("SetChangeEvent", &T::SetChangeEvent)
      .Operation("SetResetEvent", &T::SetResetEvent)
      .Operation("SetClickSpeedInfoEvent", &T::SetClickSpeedInfoEvent)
      .Operation("SetUsedSpeedEvent", &T::SetUsedSpeedEvent)
      .Operation("SetContactEvent", &T::SetContactEvent)
      .Operation("SetManualEvent", &T::SetManualEvent)
      .Operation("SetTutorialEvent", &T::SetTutorialEvent);
  type.Operation("SetDeviceRaw", &T::SetDeviceRaw)
      .Operation("SetDeviceName", &T::SetDeviceName)
      .Operation("SetDeviceFirmware", &T::SetDeviceFirmware)
      .Operation("SetMacAddress", &T::SetMacAddress)
      .Operation("SetSmartGrade", &T::SetSmartGrade)
      .Operation("SetFirmwareProgress", &T::SetFirmwareProgress)
      .Operation("SetProgress", &T::SetProgress)
      .Operation("SetDeviceSource", &T::SetDeviceSource)
      .Operation("IsActivateSmartGrade", &T::IsActivateSmartGrade)
      .Operation("IsOpenVorlixSpeed", &T::IsOpenVorlixSpeed)
      .Operation("IsOpenUsedVorlixSpeedButton", &T::IsOpenUsedVorlixSpeedButton)
      .Operation("IsActivateSpeedUse", &T::IsActivateSpeedUse)
      .Operation("IsSpeedUsed", &T::IsSpeedUsed)
      .Operation("CheckUpdateOpen", &T::CheckUpdateOpen)
      .Operation("UpdateOpen", &T::UpdateOpen)
      .Operation("CloseUpdateAction", &T::CloseUpdateAction)
      .Operation("CloseButton", &T::CloseButton)
      .Operation("ClickBack", &T::ClickBack)
      .Operation("OpenAddress", &OpenAddress);  // for the links that the device library knows
}
static const Registered<UI_DeviceDetail> registered;

}  // namespace vorlix
