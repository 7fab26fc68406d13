#include "app/devices/Readings.h"

#include "app/devices/BleManager.h"
#include "engine/base/Clock.h"

namespace vorlix {

/// A strap that slips, or hears another's radio, tells what no heart does.
static int HeartRateOf(int bpm) { return bpm >= 25 && bpm <= 240 ? bpm : 0; }

Readings ReadDevices() {
  auto* devices = BleManager::Instance.Get();
  if (!devices) return {};
  auto isSilent = [devices](UIDeviceType role, double ChannelDataBase::*toldAt) {
    constexpr double Longest = 2.5;  // seconds
    const auto device = devices->BleRowData.GetData(devices->GetChosen(role));
    return !device || (*device).*toldAt == 0 || Clock::RealTime() - (*device).*toldAt > Longest;
  };
  const auto riding = devices->GetBleData(), running = devices->GetRunningBleData();
  return {.HasTrainer = devices->GetBleUseControl(),
          .HasPower = devices->GetBleUsePower(),
          .HasCadence = devices->GetBleUseCadence(),
          .HasSpeed = devices->GetBleUseSpeed(),
          .HasSteps = devices->GetBleUseRunningCadence(),
          .HasHeartRate = devices->GetBleUseHeartRate(),
          .HasLevel = devices->isUsedResistanceLevel,
          .IsPowerLost = isSilent(UIDeviceType::Power, &ChannelDataBase::powerToldAt),
          .IsCadenceLost = isSilent(UIDeviceType::Cadence, &ChannelDataBase::cadenceToldAt),
          .PowerWatts = riding.Watt,
          .CadenceRpm = riding.RPM,
          .StepsPerMinute = running.SPM,
          .HeartRateBpm = HeartRateOf(riding.BPM),
          .Level = devices->isUsedResistanceLevel ? devices->ResistanceLevel : 0,
          .RidingKmh = riding.Speed,
          .RunningKmh = running.RunningSpeed,
          .RidesBy = devices->GetSpeedMode(),
          .RunsBy = devices->GetRunningSpeedMode()};
}

std::optional<SportMode> GetOwnSport() {
  auto* devices = BleManager::Instance.Get();
  bool rides = devices && devices->GetCyclingData(), runs = devices && devices->GetRunningData();
  if (!rides && !runs) {
    using Known = BleRecord;
    rides = Known::IsSmartTrainingID() || Known::IsPowerID() || Known::IsCadenceID() || Known::IsSpeedID();
    runs = Known::IsSmartTreadmillID() || Known::IsRunningCadenceID() || Known::IsRunningSpeedID();
  }
  if (rides == runs) return std::nullopt;
  return runs ? SportMode::Running : SportMode::Cycling;
}

}  // namespace vorlix
