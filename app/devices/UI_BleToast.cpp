#include "app/devices/UI_BleToast.h"

namespace vorlix {

void UI_BleToast::Describe(Description<UI_BleToast>& type) {
  type.Offers<&UI_BleToast::HavePowerDevice, &UI_BleToast::InitBtnToast, &UI_BleToast::InitBtnClose,
              &UI_BleToast::OpenAction, &UI_BleToast::CloseAction, &UI_BleToast::SwitchAction>();
}
static const Registered<UI_BleToast> registered;

}  // namespace vorlix
