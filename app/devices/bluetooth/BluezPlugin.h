// Real Bluetooth devices on Linux: the same calls as any platform's, made to the Bluetooth service of the computer.
#pragma once
#include <deque>
#include <map>

#include "app/devices/bluetooth/BlePlugin.h"
#include "app/devices/bluetooth/SystemBus.h"

namespace vorlix {

/// Keeps a picture of what the service knows, and acts when that changes. Without a service or an adapter nothing is
/// found, and things begin to work as soon as there is one. A peripheral's id is its address.
class BluezPlugin : public BlePlugin {
 public:
  void Startup(Receiver receiver, bool asCentral) override;
  void Shutdown() override;
  void PauseWithState(bool) override {}
  void ScanForPeripheralsWithServiceUUIDs(const UuidList& services) override;
  void StopScanning() override;
  void ConnectToPeripheralWithIdentifier(Text id) override;
  void DisconnectFromPeripheralWithIdentifier(Text id) override;
  void RetrieveListOfPeripheralsWithServiceUUIDs(const UuidList& services) override;
  void RetrieveListOfPeripheralsWithUUIDs(const UuidList& ids) override;
  void SubscribeToCharacteristicWithIdentifiers(Text id, Text service, Text characteristic, bool) override;
  void UnSubscribeFromCharacteristicWithIdentifiers(Text id, Text service, Text characteristic) override;
  void ReadCharacteristicWithIdentifiers(Text id, Text service, Text characteristic) override;
  void WriteCharacteristicWithIdentifiers(Text id, Text service, Text characteristic, ByteView data,
                                          bool withResponse) override;
  void ReadDescriptorWithIdentifiers(Text id, Text service, Text characteristic, Text descriptor) override;
  void WriteDescriptorWithIdentifiers(Text id, Text service, Text characteristic, Text descriptor,
                                      ByteView data) override;
  void ReadRssiWithIdentifier(Text id) override;
  void Poll(double now) override;

 private:
  using Interfaces = std::map<std::string, Value>;  // their properties
  struct Operation {
    SystemBus::Address to;
    const char* method;
    const char* signature;
    Value arguments;
    std::function<void(const Value& results)> done;
  };
  /// A peripheral that the app wants or has.
  struct Link {
    int number = 0;          // answers to an earlier one are dropped
    std::string path, name;  // no path until the service knows the peripheral
    double callAt = 0;       // when to ask for the connection
    bool isUp = false, isExplored = false;
    double resolvedAt = 0;
    std::deque<Operation> operations;  // one after the other: the service would let some overtake others
    bool isBusy = false;
  };
  struct Subscription {
    std::string id, service, characteristic;
  };

  void Open();
  void LearnAll();
  void Learn(const std::string& path, const Value& interfaces);
  void Forget(const std::string& path, const Value& interfaces);
  void LoseService();
  void OnChanged(const SystemBus::Signal& signal);
  const Value& Get(const std::string& path, const char* interface, const char* property) const;
  std::string NameOf(const std::string& path) const;
  std::string FindDevice(Text id) const;
  void Call(const std::string& path, const char* interface, const char* method, SystemBus::Reply reply);

  void UpdateDiscovery();
  void Advertise(const std::string& path);
  void UpdateLink(Text id, Link& link);
  void Explore(Text id, Link& link);
  void TellAttribute(Text id, const std::string& path);

  /// An empty path and an error for the app when it isn't there.
  SystemBus::Address FindAttribute(Text id, Text service, Text characteristic, Text descriptor = "");
  void Enqueue(Text id, Operation operation);
  void RunNext(Text id);

  std::unique_ptr<SystemBus> m_bus;
  std::map<std::string, Interfaces> m_objects;       // by path
  std::map<std::string, Link> m_links;               // by id
  std::map<std::string, Subscription> m_subscribed;  // by path
  std::vector<std::function<void()>> m_later;        // answers that wait for the next poll
  std::string m_adapter, m_state;
  bool m_isStartTold = false, m_isLearning = false;
  bool m_isScanWanted = false, m_isScanNew = false, m_isDiscovering = false;
  int m_lastLink = 0, m_lastDiscovery = 0;
  double m_discoverAt = 0;  // not before
  double m_now = 0, m_openedAt = 0;
};

}  // namespace vorlix
