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

void PelotonBleApi::PelotonStartup() {
  auto onMain = [isHere = std::weak_ptr(m_isHere)](auto use) {
    PostToMain([=] {
      if (!isHere.expired() && BleManager::Instance) use();
    });
  };
  m_receiver->setCallback(
      [=, this](int64_t power, int64_t cadence) { onMain([=, this] { onDataReceived(power, cadence); }); },
      [=, this](int64_t resistance) { onMain([=, this] { onResistanceReceived(resistance); }); });
}

void PelotonBleApi::onDataReceived(int64_t power, int64_t cadence) {
  PelotonNotifyAction(DeviceId, "PowerCadence", PageName, MakeFrame(BleManager::Instance->isUsedRun, power, cadence));
}
void PelotonBleApi::onResistanceReceived(int64_t resistance) {
  BleManager::Instance->isUsedResistanceLevel = true;
  BleManager::Instance->ResistanceLevel = int(resistance);
}

void PelotonBleApi::UpdateMetricsData(const std::string& key, int64_t value) {
  Log::Trace("UpdateMetrics: {} : {}", key, value);
  m_receiver->updateMetricsData(key, value);
}

void PelotonBleApi::ConnectToPeripheralWithIdentifier(Id id, ConnectionActions actions) {
  actions.connectAction(id, DeviceId);
  actions.characteristicAction(id, "PowerCadence", PageName);
}

// ---- The device

void TabletBike::ToUseCharacteristic(Id) {
  Transport().StartNotifyPelotonData();
  TakeControl(TrainerProtocol::Tablet);
}

std::optional<BleDataType> TabletBike::Read(Id, ByteView frame, ChannelDataBase& readings) {
  if (frame.size() != 5) return std::nullopt;
  ByteReader in{frame, 1};
  readings.Watt = in.Get<uint16_t>();
  readings.RPM = in.Get<uint16_t>();
  return BleDataType{.ControlData = true, .PowerData = true, .CadenceData = true};
}

/// It has no frames: it's told the numbers.
void TabletBike::SendFrame(const Bytes&) {
  const TrainerTarget target = GetSuited();
  if (target.kind == TrainerTarget::Kind::Power)
    Transport().SetPelotonTargetPower(int(target.value));
  else
    Transport().SetPelotonGrade(target.value);
}

static const Registered<TabletBike> registered;

}  // namespace vorlix
