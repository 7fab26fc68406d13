// A bike with a tablet built in: its own service tells power and cadence, and takes targets.
#pragma once
#include "app/devices/BleDeviceBase.h"
#include "app/devices/QuietBridge.h"

namespace vorlix {

/// What the tablet's service offers. Its callbacks come from a thread of its own.
class TabletBikeService {
 public:
  virtual ~TabletBikeService() = default;
  virtual void setCallback(std::function<void(int64_t power, int64_t cadence)> onData,
                           std::function<void(int64_t level)> onResistance) = 0;
  virtual void updateMetricsData(const std::string& key, int64_t value) = 0;
};

class PelotonBleApi : public QuietBridge {
 public:
  static constexpr const char *DeviceId = "Peloton", *PageName = "PelotonData";
  explicit PelotonBleApi(std::shared_ptr<TabletBikeService> receiver) : m_receiver(std::move(receiver)) {}

  /// From now on the app hears the tablet.
  void PelotonStartup();
  Action<Text, Text, Text, Bytes> PelotonNotifyAction;  // what the rider does
  /// Whether it's used for running, power, cadence.
  static Bytes MakeFrame(bool isRunning, int64_t power, int64_t cadence);
  void UpdateMetricsData(const std::string& key, int64_t value);

  /// It's always there; whoever has disconnected it finds it again.
  void ScanForPeripheralsWithServiceUUIDs(const UuidList&, Action<Text, Text> action) override {
    m_advertised.AdvertiseBike(DeviceId);
    action(DeviceId, DeviceId);
  }
  void ConnectToPeripheralWithIdentifier(Id id, ConnectionActions actions) override;
  void DisconnectFromPeripheralWithIdentifier(Id id, Action<Text, Text> action) override { action(id, DeviceId); }

 private:
  void onDataReceived(int64_t power, int64_t cadence);
  void onResistanceReceived(int64_t resistance);

  std::shared_ptr<TabletBikeService> m_receiver;
  std::shared_ptr<bool> m_isHere = std::make_shared<bool>(true);  // for what still comes after its end
};

/// Reads its frames, and tells it targets by their names.
class TabletBike : public BleDeviceBase {
 public:
  static void Describe(Description<TabletBike>& type) { type.Base<BleDeviceBase>(); }

 private:
  void ToUseCharacteristic(Id page) override;
  std::optional<BleDataType> Read(Id page, ByteView frame, ChannelDataBase& readings) override;
  void SendFrame(const Bytes& frame) override;
};

}  // namespace vorlix
