// A small note over the lobby: no device drives the speed. A tap on it leads to the devices.
#pragma once
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class UI_BleToast : public Component {
 public:
  bool HavePowerDevice = false;  // a trainer takes commands

  void InitBtnToast(Action<> action) { btn_toast->Clicked.Add(action); }
  void InitBtnClose(Action<> action) { btn_close->Clicked.Add(action); }
  void OpenAction() { SetActive(true); }
  void CloseAction() { SetActive(false); }
  void SwitchAction(bool isOpen) { SetActive(isOpen); }
  void ShowMessage(std::string key) { m_message.Show(std::move(key)); }
  static void Describe(Description<UI_BleToast>& type);

 private:
  Child<Button> btn_toast{this, ""};
  Child<Button> btn_close{this, "btnClose"};
  ScaledText m_message{this, "LOBBY_PAIR_DEVICE"};
};

}  // namespace vorlix
