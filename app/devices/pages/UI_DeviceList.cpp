#include "app/devices/pages/UI_DeviceList.h"

#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {

// ---- One device

void UI_DeviceItem::ShowDevice(const BleBase& info, const std::string& hexColor, const std::string& more) {
  std::string name = WithoutTags(info.Peripheral_name);
  if (info.Ble_source()) name += "<color=#999999> (" + info.Peripheral_ID + ") </color>";
  text_DeviceName->SetText(name + more);
  text_DeviceName->SetColour(ColourFromHex(hexColor));
  SetDeviceSource(info.Ant_source() ? DeviceSource::Ant : DeviceSource::Ble, ColourFromHex(hexColor));
}

void UI_DeviceItem::BleItemInit(Info info) {
  ShowDevice(*info, "#ffffff");
  ob_Connect->SetActive(true);
  ob_Pairing->SetActive(false);
  ob_Connected->SetActive(false);
  thisInfo = std::move(info);
  btn_Connect->SetInteractable(true);
}

void UI_DeviceItem::BleItemConnectedInit(Info info) {
  ShowDevice(
      *info, "#06e5f3",
      Replace("\n<size=26><color=#999999>[DEVICE]</color></size>", "[DEVICE]", TextOf("DEVICE_INFO_LASTCONNECTED")));
  Connected();
  thisInfo = std::move(info);
  btn_Connect->SetInteractable(false);
}

void UI_DeviceItem::ShowState(const Object& state) {
  for (auto* one : {&ob_Connect, &ob_Pairing, &ob_Syncing, &ob_Connected}) (*one)->SetActive(one->Get() == &state);
}

void UI_DeviceItem::SetDeviceSource(DeviceSource source, Colour colour) {
  if (source != DeviceSource::Ble && source != DeviceSource::Ant) return;
  bool isBle = source == DeviceSource::Ble;
  ob_IconBle->SetActive(isBle);
  ob_IconAnt->SetActive(!isBle);
  (isBle ? ob_IconBle : ob_IconAnt)->SetColour(colour);
}

// ---- The list

void UI_DeviceList::Open(UIBleType type) {
  SetActive(true);
  Text_Pedal->SetActive(type != UIBleType::Health);
  if (type != UIBleType::Health)
    Text_Pedal->SetText(
        TextOf(type == UIBleType::Running ? "DEVICE_CONN_TIP_STEP_TO_PAIR" : "DEVICE_CONN_TIP_PEDAL_TO_PAIR"));
  Text_Pedal->SetFontSize(TextSize(36));
}

void UI_DeviceList::Close() {
  Clear();
  Text_Pedal->SetActive(false);
  SetActive(false);
  btn_Rescan->Clicked.Clear();
  ScanStatus(false);
}

void UI_DeviceList::Clear() {
  for (auto& item : go_DeviceList)
    if (item) item->Destroy();
  go_DeviceList.clear();
  ui_DeviceItemList.clear();
  d_DeviceItemUI.clear();
}

void UI_DeviceList::ScanStatus(bool isScanning) {
  btn_Rescan->SetInteractable(!isScanning);
  SetBtnScanText(TextOf(isScanning ? "BTN_LABEL_SCANNING" : "BTN_LABEL_SCAN"),
                 LanguageManager::Instance().GetNowTextScale());
}

void UI_DeviceList::SetBtnScanText(const std::string& text, float scale) {
  Text_ScanStatus->SetText(text);
  Text_ScanStatus->SetFontSize(float(ScaledFontSize(fontsize_text_ScanStatus, scale)));
}

void UI_DeviceList::SetTip(const std::string& text) {
  Text_Pedal->SetText(text);
  Text_Pedal->SetActive(true);
}

UI_DeviceItem& UI_DeviceList::AddItem(Info device, bool showsConnection) {
  auto& object = VorlixSystem::Resource->MakeUI("Btn_DeviceItem", *scroll_Content);
  auto& item = *object.Get<UI_DeviceItem>();
  item.Init();
  object.SetName(device->Peripheral_name);
  item.BleItemInit(device);
  item.SetConnectEvent({this, &UI_DeviceList::OnItemClick, device->Peripheral_ID, device});
  if (device->IsConnected && showsConnection) item.BleItemConnectedInit(device);
  go_DeviceList.push_back(object);
  ui_DeviceItemList.push_back(item);
  return item;
}

void UI_DeviceList::SetDeviceList(const std::vector<Info>& devices, ItemAction action) {
  for (auto& device : devices) AddItem(device, true);
  d_OnItemClick = std::move(action);
}

void UI_DeviceList::SetDeviceItem(Info device, ItemAction action, bool isConnectedNotNotify) {
  auto& item = AddItem(device, !isConnectedNotNotify);
  d_DeviceItemUI.emplace(device->Peripheral_ID, item);
  d_OnItemClick = std::move(action);
}

UI_DeviceItem* UI_DeviceList::GetDeviceItem(const std::string& peripheralId) const {
  auto found = d_DeviceItemUI.find(peripheralId);
  if (found != d_DeviceItemUI.end()) return found->second.Get();
  Log::Info("The list has no device {}", peripheralId);
  return nullptr;
}

void UI_DeviceList::OnItemClick(const std::string& id, Info info) {
  if (std::exchange(isClickConnect, true)) return;
  d_OnItemClick(id, std::move(info));
}

// ---- For scripts and templates

void UI_DeviceItem::Describe(Description<UI_DeviceItem>& type) {
  using T = UI_DeviceItem;
  type.Offers<&T::Init, &T::BleItemInit, &T::BleItemConnectedInit, &T::GetDeviceItemInfo, &T::SetConnectEvent,
              &T::Connect, &T::Connecting, &T::Syncing, &T::Connected, &T::SetDeviceSource, &T::HexGetColor>();
}

void UI_DeviceList::Describe(Description<UI_DeviceList>& type) {
  using T = UI_DeviceList;
  type.Offers<&T::go_DeviceList, &T::isClickConnect, &T::Init, &T::Open, &T::Close, &T::Clear, &T::SetRescanEvent,
              &T::ScanStatus, &T::SetBtnScanText, &T::SetTitle, &T::SetTip, &T::SetDeviceList, &T::SetDeviceItem,
              &T::GetDeviceItem, &T::OnItemClick, &T::SetCallback>();
}
static const Registered<UI_DeviceItem, UI_DeviceList> registered;

}  // namespace vorlix
