// Whoever plans a ride decides who stays in it.
#pragma once
#include "app/ride/RideModeBase.h"
#include "sport/service/GroupRides.h"

namespace vorlix::Removal {

bool IsUpTo(const GroupRideInfo& ride);
/// Sends the rider away, after a question.
void Ask(RideModeBase& mode, const RideData& rider);
/// For who was sent away: his ride is over, and what he rode is kept.
void Suffer(RideModeBase& mode);

}  // namespace vorlix::Removal
