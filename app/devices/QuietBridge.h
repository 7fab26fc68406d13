// A way to devices that can only some of what Bluetooth can: what it leaves out does nothing.
#pragma once
#include "app/devices/IBleBridge.h"
#include "app/devices/bluetooth/BleUUID.h"

namespace vorlix {

class QuietBridge : public IBleBridge {
 public:
  BluetoothLeDevice* Startup(bool, Action<>, Action<Text>, Action<Text>, Action<Text, Text>) override {
    return nullptr;
  }
  void Shutdown(Action<>) override {}
  void Cleanup() override {}
  void PauseWithState(bool) override {}
  void StopScanning() override {}
  void RetrieveListOfPeripheralsWithServiceUUIDs(const UuidList&, Action<Text, Text>) override {}
  void RetrieveListOfPeripheralsWithUUIDs(const UuidList&, Action<Text, Text>) override {}
  void UnSubscribeFromCharacteristicWithIdentifiers(Id, Id, Id, Action<Text, Text, Text>) override {}
  void ReadCharacteristicWithIdentifiers(Id, Id, Id, Action<Text, Text, Text, Bytes>) override {}
  void ReadDescriptorWithIdentifiers(Id, Id, Id, Id, Action<Text, Text, Text, Text, Bytes>) override {}
  void WriteDescriptorWithIdentifiers(Id, Id, Id, Id, ByteView, Action<Text, Text, Text, Text>) override {}
  void ReadRssiWithIdentifier(Id) override {}
  void AddAdvertisementDataListeners(AdvertisementActions actions) override { m_advertised = std::move(actions); }
  void Finish(double, FunctionRef<bool()>) override {}

 protected:
  /// Tells of a trainer as if it had a radio.
  void FindBike(Id id, Id name, const Action<Text, Text>& action) const {
    const Text service = WidenedUUID(BleUUID::Service_FitnessMachine);
    m_advertised.DidAdvertiseServiceAction(id, service);
    m_advertised.DidAdvertiseServiceDataAction(id, service, {1, 1 << 5, 0});  // and no treadmill
    action(id, name);
  }

  AdvertisementActions m_advertised;
};

}  // namespace vorlix
