// A small note over the lobby: no device drives the speed.
#pragma once
#include "engine/scene/Component.h"

namespace vorlix {

class UI_BleToast : public Component {
 public:
  bool HavePowerDevice = false;  // a trainer takes commands
  /// Hears whether a device drives the speed: the lobby's pair button shows it.
  Event<bool> PairStatusChanged;

  void OpenAction() { SetActive(true); }
  void CloseAction() { SetActive(false); }
  void SwitchAction(bool isOpen) {
    SetActive(isOpen);
    PairStatusChanged.Raise(!isOpen);
  }
  static void Describe(Description<UI_BleToast>& type);
};

}  // namespace vorlix
