// A way to devices that can only some of what Bluetooth can: what it leaves out does nothing.
#pragma once
#include "app/devices/IBleBridge.h"

namespace vorlix {

class QuietBridge : public IBleBridge {
 public:
  void Shutdown(Action<>) override {}
  void Cleanup() override {}
  void PauseWithState(bool) override {}
  void StopScanning() override {}
  void RetrieveListOfPeripheralsWithServiceUUIDs(const UuidList&, Action<Text, Text>) override {}
  void RetrieveListOfPeripheralsWithUUIDs(const UuidList&, Action<Text, Text>) override {}
  void SubscribeToCharacteristicWithIdentifiers(Id, Id, Id, Action<Text, Text, Text>, Action<Text, Text, Text, Bytes>,
                                                bool) override {}
  void UnSubscribeFromCharacteristicWithIdentifiers(Id, Id, Id, Action<Text, Text, Text>) override {}
  void ReadCharacteristicWithIdentifiers(Id, Id, Id, Action<Text, Text, Text, Bytes>) override {}
  void WriteCharacteristicWithIdentifiers(Id, Id, Id, ByteView, bool, Action<Text, Text, Text>) override {}
  void ReadDescriptorWithIdentifiers(Id, Id, Id, Id, Action<Text, Text, Text, Text, Bytes>) override {}
  void WriteDescriptorWithIdentifiers(Id, Id, Id, Id, ByteView, Action<Text, Text, Text, Text>) override {}
  void ReadRssiWithIdentifier(Id) override {}
  void AddAdvertisementDataListeners(AdvertisementActions actions) override { m_advertised = std::move(actions); }
  void Finish(double, FunctionRef<bool()>) override {}

 protected:
  AdvertisementActions m_advertised;
};

}  // namespace vorlix
