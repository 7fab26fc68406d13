// One connected ANT+ sensor or trainer: reads its pages, and tells a trainer what to do.
#pragma once
#include "app/devices/BleDeviceBase.h"
#include "app/devices/ant/TrainerReplies.h"

namespace vorlix {

namespace AntPages {

using Kinds = std::optional<BleDataType>;
/// Puts one page of a kind of device into the readings and says which kinds of data it carried; none for a page without
/// any. What a device doesn't know it sends as all ones, and that changes nothing.
Kinds Read(std::string_view kind, ByteView page, ChannelDataBase& readings, double now);

}  // namespace AntPages

class AntSensor : public BleDeviceBase {
 public:
  int distanceTraveled = 0;  // m, since it's connected
  float elapsedTime = 0;     // s, as the trainer counts them
  TrainerCapabilities trainerCapabilities;
  UserConfiguration userConfiguration;

  void SetWindSpeed(int kmh) override;
  static void Describe(Description<AntSensor>& type);

 private:
  void ToUseCharacteristic(Id kind) override;
  std::optional<BleDataType> Read(Id kind, ByteView page, ChannelDataBase& readings) override;
  void SendFrame(const Bytes& frame) override;
  void Ask(uint8_t page);
  void ReadMaker(ByteView page);
  void HearStatus(ByteView page);
  void CountOn(ByteView page);

  std::set<uint8_t> m_asked;
  std::optional<uint8_t> m_lastDistance, m_lastTime;  // they begin anew after 255
};

}  // namespace vorlix
