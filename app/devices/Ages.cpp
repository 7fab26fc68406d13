#include "app/devices/Ages.h"

namespace vorlix {

static constexpr double IdleAfter = 3;  // seconds

static constexpr struct {
  bool BleDataType::*kind;
  void (*end)(ChannelDataBase&);
} Aging[] = {{&BleDataType::PowerData, [](ChannelDataBase& data) { data.Watt = 0; }},
             {&BleDataType::CadenceData, [](ChannelDataBase& data) { data.RPM = 0; }},
             {&BleDataType::SpeedData, [](ChannelDataBase& data) { data.Speed = 0; }},
             {&BleDataType::RunningSpeedData, [](ChannelDataBase& data) { data.RunningSpeed = 0; }},
             {&BleDataType::RunningCadenceData, [](ChannelDataBase& data) { data.SPM = 0; }},
             {&BleDataType::HeartRateData, [](ChannelDataBase& data) { data.BPM = 0; }}};

void Ages::Note(const BleDataType& heard, double now) {
  for (size_t i = 0; i < m_heardAt.size(); ++i)
    if (heard.*Aging[i].kind) m_heardAt[i] = now;
}
void Ages::EndOld(ChannelDataBase& readings, double now) const {
  for (size_t i = 0; i < m_heardAt.size(); ++i)
    if (m_heardAt[i] > 0 && now - m_heardAt[i] > IdleAfter) Aging[i].end(readings);
}

void StopIdleRates(ChannelDataBase& readings, double now) {
  if (readings.wheelTurnedAt > 0 && now - readings.wheelTurnedAt > IdleAfter)
    readings.Speed = readings.wheelTurnedAt = 0;
  if (readings.crankTurnedAt > 0 && now - readings.crankTurnedAt > IdleAfter) {
    readings.RPM = 0;
    readings.crankTurnedAt = 0;
  }
}

}  // namespace vorlix
