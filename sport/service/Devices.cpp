#include "sport/service/Devices.h"

namespace vorlix {

void RideEquip::Describe(Description<RideEquip>& type) {
  type.Offers<&RideEquip::Type, &RideEquip::Brand, &RideEquip::Model, &RideEquip::Quality>();
}

void MemberDeviceInfo::Describe(Description<MemberDeviceInfo>& type) {
  type.Field("device_id", &MemberDeviceInfo::ID)
      .Field("device_platform", &MemberDeviceInfo::Platform)
      .Field("device_model", &MemberDeviceInfo::Model)
      .Field("device_create_time", &MemberDeviceInfo::CreateTime);
}

void MemberEquipInfo::Describe(Description<MemberEquipInfo>& type) {
  type.Field("equip_mac_address", &MemberEquipInfo::MacAddress)
      .Field("equip_source", &MemberEquipInfo::Source)
      .Field("equip_model", &MemberEquipInfo::Model)
      .Field("equip_brand", &MemberEquipInfo::Brand);
}

void ActivityEquipDevice::Describe(Description<ActivityEquipDevice>& type) {
  type.Field("quality", &ActivityEquipDevice::Quality)
      .Field("device", &ActivityEquipDevice::Device)
      .Field("equip_control", &ActivityEquipDevice::Control)
      .Field("equip_power", &ActivityEquipDevice::Power)
      .Field("equip_cadence", &ActivityEquipDevice::Cadence)
      .Field("equip_speed", &ActivityEquipDevice::Speed)
      .Field("equip_heartrate", &ActivityEquipDevice::Heartrate);
}

static const Registered<ActivityEquipDevice, RideEquip, MemberDeviceInfo, MemberEquipInfo> registered;

}  // namespace vorlix
