// A value holds only as long as its device repeats it.
#pragma once
#include <array>

#include "app/devices/DeviceData.h"

namespace vorlix {

/// Says when each kind of data was last heard. What isn't heard any more for three seconds is over.
class Ages {
 public:
  void Note(const BleDataType& heard, double now);
  void EndOld(ChannelDataBase& readings, double now) const;

 private:
  std::array<double, 6> m_heardAt{};
};

/// A sensor repeats its last turn until the next one comes. Without one for three seconds wheel or crank stand still.
void StopIdleRates(ChannelDataBase& readings, double now);

}  // namespace vorlix
