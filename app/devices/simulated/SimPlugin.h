// Bluetooth without a radio: simulated peripherals behind the same calls as real ones.
#pragma once
#include "app/devices/bluetooth/BlePlugin.h"
#include "app/devices/simulated/SimPeripherals.h"

namespace vorlix {

class SimPlugin : public BlePlugin {
 public:
  /// With a trainer, a power meter, a strap, a speed sensor and a foot pod.
  SimPlugin();
  explicit SimPlugin(std::unique_ptr<SimPeripheral> only) { Add(std::move(only)); }
  SimRider rider;
  void Add(std::unique_ptr<SimPeripheral> peripheral);
  /// By id or name; null when there's none.
  template <class T = SimPeripheral>
  T* Find(std::string_view idOrName) {
    for (auto& one : m_devices)
      if (one.peripheral->id == idOrName || one.peripheral->name == idOrName)
        return dynamic_cast<T*>(one.peripheral.get());
    return nullptr;
  }
  /// Out of reach for so long: its connection breaks, and no scan finds it.
  void DropOut(std::string_view idOrName, double seconds);

  void Startup(Receiver receiver, bool asCentral) override;
  void Shutdown() override;
  void PauseWithState(bool) override {}
  void ScanForPeripheralsWithServiceUUIDs(const UuidList& services) override;
  void StopScanning() override { m_isScanning = false; }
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
  void WriteDescriptorWithIdentifiers(Text id, Text service, Text characteristic, Text descriptor, ByteView) override;
  void ReadRssiWithIdentifier(Text id) override;
  void Poll(double now) override;

 private:
  struct Device {
    std::unique_ptr<SimPeripheral> peripheral;
    enum class Link { None, Wanted, Up } link = Link::None;
    int connection = 0;  // counts them, so that answers of an earlier one are dropped
    double absentUntil = 0, measuresAt = 0;
    bool IsPresent(double now) const { return now >= absentUntil; }
  };
  struct Due {
    double at;
    std::function<void()> action;
  };

  void After(double seconds, std::function<void()> action) { m_due.push_back({m_now + seconds, std::move(action)}); }
  /// As above, unless the connection has ended by then.
  void AfterOn(Device& device, double seconds, std::function<void()> action);
  Device* FindDevice(Text id);
  /// Null when the peripheral isn't connected or has no such characteristic; then the app hears an error.
  Device* Reach(Text id, Text characteristic);
  void Advertise();
  void Connect(Device& device);
  void Break(Device& device);
  void Report(Device& device, const std::vector<SimPeripheral::Report>& reports);
  void RunDue();

  std::vector<Device> m_devices;
  std::vector<Due> m_due;
  double m_now = 0;
  bool m_isScanning = false;
  int m_scan = 0;
};

}  // namespace vorlix
