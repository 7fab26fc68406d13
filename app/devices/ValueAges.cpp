#include "app/devices/ValueAges.h"

namespace vorlix {
namespace {

constexpr double IdleAfter = 3;  // seconds

using Data = ChannelDataBase;
struct Kind {
  bool BleDataType::*kind;
  /// Copies the value, and tells whether it's more than 0.
  bool (*copy)(const Data& from, Data& to);
};
template <auto... Member>
bool Copy(const Data& from, Data& to) {
  ((to.*Member = from.*Member), ...);
  return ((from.*Member > 0) || ...);
}
constexpr Kind Kinds[] = {{&BleDataType::PowerData, Copy<&Data::Watt, &Data::AvgWatt>},
                          {&BleDataType::CadenceData, Copy<&Data::RPM, &Data::AvgRPM>},
                          {&BleDataType::SpeedData, Copy<&Data::Speed, &Data::AvgSpeed>},
                          {&BleDataType::RunningSpeedData, Copy<&Data::RunningSpeed, &Data::AvgRunningSpeed>},
                          {&BleDataType::RunningCadenceData, Copy<&Data::SPM, &Data::AvgSPM>},
                          {&BleDataType::HeartRateData, Copy<&Data::BPM>}};

}  // namespace

void ValueAges::Take(const std::string& place, const BleDataType& kinds, const Data& said, Data& readings, double now) {
  for (size_t i = 0; i < m_sources.size(); ++i) {
    if (!(kinds.*Kinds[i].kind)) continue;
    Source& source = m_sources[i];
    const bool isTaken = source.movedAt > 0 && now - source.movedAt <= IdleAfter;
    if (isTaken && source.place != place) continue;
    source.place = place;
    source.heardAt = now;
    if (Kinds[i].copy(said, readings)) source.movedAt = now;
  }
}

void ValueAges::EndOld(Data& readings, double now) const {
  for (size_t i = 0; i < m_sources.size(); ++i)
    if (m_sources[i].heardAt > 0 && now - m_sources[i].heardAt > IdleAfter) Kinds[i].copy({}, readings);
}

void StopIdleRates(ChannelDataBase& readings, double now) {
  if (readings.wheelTurnedAt > 0 && now - readings.wheelTurnedAt > IdleAfter)
    readings.Speed = readings.wheelTurnedAt = 0;
  if (readings.crankTurnedAt > 0 && now - readings.crankTurnedAt > IdleAfter) {
    readings.RPM = 0;
    readings.crankTurnedAt = 0;
  }
  if (readings.newsAt > 0 && now - readings.newsAt > IdleAfter) readings.Watt = readings.RPM = readings.BPM = 0;
}

}  // namespace vorlix
