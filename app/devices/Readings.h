// What the rider does now, and which sport is his: all that most other rooms want to know of the devices.
#pragma once
#include "sport/ride/RideFrame.h"

namespace vorlix {

Readings ReadDevices();

/// The only sport that the rider's devices are for: those that are connected, else those of earlier rides. None when
/// there are none, or some for each.
std::optional<SportMode> GetOwnSport();

}  // namespace vorlix
