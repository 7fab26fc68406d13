#include "app/devices/pages/UI_DeviceDetail.h"

#include "engine/net/OpenAddress.h"
#include "engine/ui/Style.h"

namespace vorlix {

void UI_DeviceDetail::Show(Text& text, String value) {
  text.SetActive(true);
  text.SetText(WithoutTags(value));
}

void UI_DeviceDetail::SetDeviceModel(Sprite picture) {
  raw_DeviceImage->SetActive(!picture);
  raw_DeviceModel->SetActive(bool(picture));
  raw_DeviceModel->SetSprite(std::move(picture));
}

void UI_DeviceDetail::SetProgress(float fraction) {
  rect_Progress->SetActive(true);
  img_Progress->SetFill(fraction);
}

void UI_DeviceDetail::SetDeviceSource(DeviceSource source) {
  rect_IconBle->SetActive(!IsAnt(source));
  rect_IconAnt->SetActive(IsAnt(source));
}

void UI_DeviceDetail::IsSpeedUsed(bool isShown) {
  rect_SpeedUsed->SetActive(isShown);
  Layout::Rebuild(*rect_SpeedUsed);
}

void UI_DeviceDetail::EnableSupport(bool isEnabled) {
  for (auto* button : {&btn_Contact, &btn_Manual, &btn_Tutorial}) (*button)->SetInteractable(isEnabled);
}

/// While it can't be pressed, it says how far the update is.
void UI_DeviceDetail::ShowAsButton(bool isOne) {
  btn_Update->SetTints(isOne);
  btn_Update->GetTarget()->SetColour(Style::GetColour(isOne ? "accent" : "raised"));
  text_Progress->SetColour(Style::GetColour(isOne ? "on-accent" : "text"));
}

void UI_DeviceDetail::CloseUpdateAction() {
  for (auto* button : {&btn_Update, &btn_Back, &btn_Disconnect}) (*button)->SetInteractable(false);
  ShowAsButton(false);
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
  ShowAsButton(true);
  for (auto* button : {&btn_Update, &btn_Back, &btn_Disconnect}) (*button)->SetInteractable(true);
  rect_Progress->SetActive(false);
  SetDeviceModel({});
  SetActive(false);
}

void UI_DeviceDetail::Describe(Description<UI_DeviceDetail>& type) {
  using T = UI_DeviceDetail;
  type.Offers<&T::Init, &T::Open, &T::Close, &T::SetBackEvent, &T::SetDisconnectEvent, &T::SetCheckUpdateEvent,
              &T::SetUpdateEvent, &T::SetActivateEvent, &T::SetChangeEvent, &T::SetResetEvent,
              &T::SetClickSpeedInfoEvent, &T::SetUsedSpeedEvent, &T::SetContactEvent, &T::SetManualEvent,
              &T::SetTutorialEvent>();
  type.Offers<&T::SetDeviceRaw, &T::SetDeviceModel, &T::SetDeviceName, &T::SetDeviceFirmware, &T::SetMacAddress,
              &T::SetSmartGrade, &T::SetFirmwareProgress, &T::SetProgress, &T::SetDeviceSource,
              &T::IsActivateSmartGrade, &T::IsOpenVorlixSpeed, &T::IsOpenUsedVorlixSpeedButton, &T::IsActivateSpeedUse,
              &T::IsSpeedUsed, &T::CheckUpdateOpen, &T::UpdateOpen, &T::CloseUpdateAction, &T::CloseButton,
              &T::ClickBack>()
      .Operation("OpenAddress", &OpenAddress);  // for the links that the device library knows
}
static const Registered<UI_DeviceDetail> registered;

}  // namespace vorlix
