// A platform's Bluetooth: sixteen calls, answered by messages.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "app/devices/bluetooth/BleMessage.h"
#include "engine/base/values/Bytes.h"

namespace vorlix {

/// It never answers inside a call, but when it's polled. Identifiers of services and characteristics go in and come out
/// in their 128-bit form; a peripheral's id is any text that stays the same.
class BlePlugin {
 public:
  /// Hears the answers: the name of the receiver's operation and a `BleMessage` for it.
  using Receiver = std::function<void(std::string_view operation, const std::string& message)>;
  /// Several UUIDs with "|" between them; none means all.
  using UuidList = std::optional<std::string>;
  using Text = const std::string&;

  virtual ~BlePlugin() = default;

  virtual void Startup(Receiver receiver, bool asCentral) = 0;
  virtual void Shutdown() = 0;
  virtual void PauseWithState(bool isPaused) = 0;
  virtual void ScanForPeripheralsWithServiceUUIDs(const UuidList& services) = 0;
  virtual void StopScanning() = 0;
  virtual void ConnectToPeripheralWithIdentifier(Text id) = 0;
  virtual void DisconnectFromPeripheralWithIdentifier(Text id) = 0;
  virtual void RetrieveListOfPeripheralsWithServiceUUIDs(const UuidList& services) = 0;
  virtual void RetrieveListOfPeripheralsWithUUIDs(const UuidList& ids) = 0;
  virtual void SubscribeToCharacteristicWithIdentifiers(Text id, Text service, Text characteristic,
                                                        bool isIndication) = 0;
  virtual void UnSubscribeFromCharacteristicWithIdentifiers(Text id, Text service, Text characteristic) = 0;
  virtual void ReadCharacteristicWithIdentifiers(Text id, Text service, Text characteristic) = 0;
  virtual void WriteCharacteristicWithIdentifiers(Text id, Text service, Text characteristic, ByteView data,
                                                  bool withResponse) = 0;
  virtual void ReadDescriptorWithIdentifiers(Text id, Text service, Text characteristic, Text descriptor) = 0;
  virtual void WriteDescriptorWithIdentifiers(Text id, Text service, Text characteristic, Text descriptor,
                                              ByteView data) = 0;
  virtual void ReadRssiWithIdentifier(Text id) = 0;

  /// Does what is due and answers. Once a frame, with the real time in seconds.
  virtual void Poll(double now) = 0;

 protected:
  void Tell(std::string_view operation, std::initializer_list<std::string_view> tokens) const {
    TellText(operation, BleMessage::Of(tokens));
  }
  void TellText(std::string_view operation, const std::string& message) const {
    if (m_receiver) m_receiver(operation, message);
  }

  Receiver m_receiver;
};

}  // namespace vorlix
