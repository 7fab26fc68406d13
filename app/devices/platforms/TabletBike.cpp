#include "app/devices/platforms/TabletBike.h"

#include "app/devices/BleManager.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"

namespace vorlix {

Bytes PelotonBleApi::MakeFrame(bool isRunning, int64_t power, int64_t cadence) {
  ByteWriter frame;
  frame.Put(uint8_t(isRunning));
  for (int64_t value : {power, cadence}) frame.Put(uint16_t(std::clamp<int64_t>(value, 0, 65535)));
  return std::move(frame.data);
}

PelotonBleApi::PelotonBleApi(std::shared_ptr<TabletBikeService> receiver) : m_receiver(std::move(receiver)) {
  std::weak_ptr<bool> isHere = m_isHere;
  auto onData = [this, isHere](int64_t power, int64_t cadence) {
    PostToMain([=, this] {
      if (isHere.expired()) return;
      PelotonNotifyAction(DeviceId, "PowerCadence", PageName,
                          MakeFrame(BleManager::Instance->isUsedRun, power, cadence));
    });
  };
  auto onResistance = [isHere](int64_t level) {
    PostToMain([=] {
      if (isHere.expired() || !BleManager::Instance) return;
      BleManager::Instance->isUsedResistanceLevel = true;
      BleManager::Instance->ResistanceLevel = int(level);
    });
  };
  m_receiver->setCallback(onData, onResistance);
}

void PelotonBleApi::UpdateMetricsData(const std::string& key, int64_t value) {
  Log::Trace("UpdateMetrics: {} : {}", key, value);
  m_receiver->updateMetricsData(key, value);
}

void PelotonBleApi::ConnectToPeripheralWithIdentifier(Id id, ConnectionActions actions) {
  actions.connectAction(id, DeviceId);
  actions.characteristicAction(id, "PowerCadence", PageName);
}

/// The characteristic is the target's name.
void PelotonBleApi::WriteCharacteristicWithIdentifiers(Id id, Id service, Id key, ByteView data, bool,
                                                       Action<Text, Text, Text> action) {
  if (data.size() != sizeof(int32_t)) return;
  UpdateMetricsData(key, ByteReader{data}.Get<int32_t>());
  action(id, service, key);
}

// ---- The device

void TabletBike::OnCharacteristic(Id page) {
  Transport().NotifyUUID(page, "PowerCadence", PeripheralID);
  TakeControl(TrainerProtocol::Tablet);
}

std::optional<BleDataType> TabletBike::Read(Id, ByteView frame, ChannelDataBase& readings) {
  if (frame.size() != 5) return std::nullopt;
  ByteReader in{frame, 1};
  readings.Watt = in.Get<uint16_t>();
  readings.RPM = in.Get<uint16_t>();
  return BleDataType{.ControlData = true, .PowerData = true, .CadenceData = true};
}

/// The kind of target, and its value.
void TabletBike::SendFrame(const Bytes& frame) {
  const bool isPower = TrainerTarget::Kind(frame[0]) == TrainerTarget::Kind::Power;
  Transport().Write(isPower ? "targetPower" : "grade", "PowerCadence", PeripheralID, true, ByteView(frame).subspan(1));
}

static const Registered<TabletBike> registered;

}  // namespace vorlix
