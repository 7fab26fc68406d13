// The speed model of whoever is on the road: riders, and bots beside them.
#pragma once
#include "sport/speed/HotfixPowerSpeed.h"

namespace vorlix {

/// Here the forces decide in both directions, and nobody brakes: the same watts take a rider as far, however they're
/// spread over the seconds, and who stops pedalling rolls on.
class RidePowerSpeed : public HotfixPowerSpeed {
 public:
  /// Never backwards, and never quite 0 while there's power.
  float GetInertiaSpeed(float speed, float power, float seconds) const;
  float GetSteadySpeed(float power) const { return CalculateVelocity(power, Params()); }
  static void Describe(Description<RidePowerSpeed>&);

 private:
  BikeParams Params() const;
};

}  // namespace vorlix
