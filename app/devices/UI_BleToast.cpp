#include "app/devices/UI_BleToast.h"

namespace vorlix {

void UI_BleToast::Describe(Description<UI_BleToast>& type) {
  type.Field("HavePowerDevice", &UI_BleToast::HavePowerDevice)
      .Field("PairStatusChanged", &UI_BleToast::PairStatusChanged)
      .Operation("InitBtnToast", &UI_BleToast::InitBtnToast)
      .Operation("InitBtnClose", &UI_BleToast::InitBtnClose)
      .Operation("OpenAction", &UI_BleToast::OpenAction)
      .Operation("CloseAction", &UI_BleToast::CloseAction)
      .Operation("SwitchAction", &UI_BleToast::SwitchAction);
}
static const Registered<UI_BleToast> registered;

}  // namespace vorlix
