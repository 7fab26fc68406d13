// Whoever plans a ride decides who stays in it.
#pragma once
#include "app/ride/RideModeBase.h"
#include "sport/service/GroupRides.h"

namespace vorlix::Removal {

bool IsUpTo(const GroupRideInfo& ride);
/// Sends the rider away, after a question.
void Ask(RideModeBase& mode, const RideData& rider);
/// For who was sent away: his ride is over, and what he rode is kept. The text says why.
void Suffer(RideModeBase& mode, const std::string& textKey = "GROUPRIDE_REMOVED");
/// Until the start, so that nobody waits at the line for a ride that was called off.
Step WatchPlan(RideModeBase& mode, GroupRideInfo ride);

}  // namespace vorlix::Removal
