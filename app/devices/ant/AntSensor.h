// One connected ANT+ sensor or trainer: reads its pages, and tells a trainer what to do.
#pragma once
#include "app/devices/BleDeviceBase.h"

namespace vorlix {

namespace AntPages {

using Kinds = std::optional<BleDataType>;
/// Puts one page of a kind of device into the readings and says which kinds of data it carried; none for a page without
/// any. What a device doesn't know it sends as all ones, and that changes nothing.
Kinds Read(std::string_view kind, ByteView page, ChannelDataBase& readings, double now);
/// Makers have numbers; an empty text for others.
std::string_view GetManufacturer(int id);

}  // namespace AntPages

class AntSensor : public BleDeviceBase {
 public:
  static void Describe(Description<AntSensor>& type) { type.Base<BleDeviceBase>(); }

 private:
  void OnCharacteristic(Id kind) override;
  std::optional<BleDataType> Read(Id kind, ByteView page, ChannelDataBase& readings) override;
  void SendFrame(const Bytes& frame) override;
  void ReadMaker(ByteView page);
  void HearStatus(ByteView page);
};

}  // namespace vorlix
