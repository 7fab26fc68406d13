// A value holds only as long as its device repeats it, and comes from one place of the device.
#pragma once
#include <array>

#include "app/devices/DeviceData.h"

namespace vorlix {

/// Many trainers tell their cadence in two places, and it's right in one. The first place that says more than 0 counts,
/// until it has been silent or 0 for three seconds. What isn't heard anywhere for as long is over.
class ValueAges {
 public:
  /// Puts what one place says into the device's readings.
  void Take(const std::string& place, const BleDataType& kinds, const ChannelDataBase& said, ChannelDataBase& readings,
            double now);
  void EndOld(ChannelDataBase& readings, double now) const;

 private:
  struct Source {
    std::string place;
    double heardAt = 0, movedAt = 0;  // it was more than 0 then
  };
  std::array<Source, 6> m_sources;
};

/// A sensor repeats its last turn until the next one comes. Without one for three seconds wheel or crank stand still,
/// and so does what's told with each turn or beat.
void StopIdleRates(ChannelDataBase& readings, double now);

}  // namespace vorlix
