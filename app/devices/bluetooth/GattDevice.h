// What Bluetooth sensors and trainers speak: subscribes to what a device has, reads it and writes at its control point.
#pragma once
#include "app/devices/BleDeviceBase.h"
#include "app/devices/bluetooth/Gatt.h"

namespace vorlix {

class GattDevice : public BleDeviceBase {
 public:
  void ToUseCharacteristic(Id characteristic) override;
  /// What one is called here, in whatever form it's given; empty for one that isn't used.
  static Text VorlixUseCharacteristic(Id uuid);
  static void Describe(Description<GattDevice>& type) {
    type.Base<BleDeviceBase>().Offers<&GattDevice::VorlixUseCharacteristic>();
  }

 protected:
  std::optional<BleDataType> Read(Id characteristic, ByteView value, ChannelDataBase& readings) override;
  void SendFrame(const Bytes& frame) override;
  bool IsListening() override;
  TrainerTarget Suited(TrainerTarget target) const override;

 private:
  void OfferKnown();
  void AskForControl();
  void LoseControl();
  void HearAnswer(ByteView value);
  void HearStatus(ByteView value);
  void KeepText(const Text& characteristic, ByteView value);

  BleDataType m_promised;
  bool m_mustAsk = false;  // somebody else had the trainer's ear
  bool m_knowsGrades = true;
  // Where it doesn't say what it can do, what most can.
  Gatt::Range m_levels{0, 20}, m_inclines{0, 15};
};

}  // namespace vorlix
