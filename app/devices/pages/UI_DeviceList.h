// The devices that a search found, to be connected with a tap.
#pragma once
#include <map>

#include "app/devices/DeviceData.h"
#include "app/devices/pages/DeviceLook.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// The tabs of the devices page.
enum class UIBleType { Cycling, Running, Health };

class UI_DeviceItem : public Component {
 public:
  using DeviceSource = vorlix::DeviceSource;
  using Info = std::shared_ptr<BleBase>;

  void Init() { thisInfo = std::make_shared<BleBase>(); }
  /// The looks of a device that can be connected, and of one that is.
  void BleItemInit(Info info);
  void BleItemConnectedInit(Info info);
  Info GetDeviceItemInfo() const { return thisInfo; }
  void SetConnectEvent(Action<> action) { btn_Connect->Clicked.Add(action); }

  void Connect() { ShowState(*ob_Connect); }
  void Connecting() { ShowState(*ob_Pairing); }
  void Syncing() { ShowState(*ob_Syncing); }
  void Connected() { ShowState(*ob_Connected); }
  void SetDeviceSource(DeviceSource source, Colour colour);
  static Colour HexGetColor(const std::string& hexColor) { return ColourFromHex(hexColor); }

  static void Describe(Description<UI_DeviceItem>& type);

 private:
  void ShowState(const Object& state);
  void ShowDevice(const BleBase& info, const std::string& hexColor, const std::string& more = "");

  Child<Button> btn_Connect{this, "btn"};
  Child<Text> text_DeviceName{this, "Device_name"};
  Child<Image> ob_IconBle{this, "Ble Group/Icon_ble"};
  Child<Image> ob_IconAnt{this, "Ble Group/Icon_ant"};
  Child<> ob_Connect{this, "BTN_LABEL_CONNECT"};
  Child<> ob_Pairing{this, "DEVICE_CONN_STATE_PAIRING"};
  Child<> ob_Syncing{this, "DEVICE_CONN_STATE_SYNCING"};
  Child<> ob_Connected{this, "DEVICE_CONN_STATE_CONNECTED"};
  Info thisInfo;
};

class UI_DeviceList : public Component {
 public:
  using Info = std::shared_ptr<BleBase>;
  using ItemAction = Action<std::string, Info>;

  std::vector<Ref<Object>> go_DeviceList;
  bool isClickConnect = false;  // one was tapped: no other can be until whoever decides clears this

  void Init() { fontsize_text_ScanStatus = Text_ScanStatus->GetFontSize(); }
  void Open(UIBleType type);
  void Close();
  void Clear();
  void SetRescanEvent(Action<> action) { btn_Rescan->Clicked.Add(action); }
  void ScanStatus(bool isScanning);
  void SetBtnScanText(const std::string& text, float scale);
  void SetTitle(const std::string& text) { Text_Title->SetText(text); }
  void SetTip(const std::string& text);

  void SetDeviceList(const std::vector<Info>& devices, ItemAction action);
  /// As the one above, and the item can be asked for by the device's id.
  void SetDeviceItem(Info device, ItemAction action, bool isConnectedNotNotify);
  UI_DeviceItem* GetDeviceItem(const std::string& peripheralId) const;
  void OnItemClick(const std::string& id, Info info);
  void SetCallback(ItemAction action) { d_OnItemClick = action; }

  static void Describe(Description<UI_DeviceList>& type);

 private:
  UI_DeviceItem& AddItem(Info device, bool showsConnection);

  Child<Button> btn_Rescan{this, "Btn_Rescan"};
  Child<Text> Text_Title{this, "Title"};
  Child<Text> Text_ScanStatus{this, "Btn_Rescan/Text"};
  Child<> scroll_Content{this, "Scroll View/Viewport/Content"};
  Child<Text> Text_Pedal{this, "Scroll View/DEVICE_CONN_TIP_PEDAL_TO_PAIR"};
  std::vector<Ref<UI_DeviceItem>> ui_DeviceItemList;
  std::map<std::string, Ref<UI_DeviceItem>> d_DeviceItemUI;
  ItemAction d_OnItemClick;
  float fontsize_text_ScanStatus = 0;
};

}  // namespace vorlix
