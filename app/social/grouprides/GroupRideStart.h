// What a group's plan says of the ride itself.
#pragma once
#include "sport/service/GroupRides.h"

namespace vorlix {

/// Takes over the plan. The setting is already one of the ride's kind and route.
void TakeOverPlan(RideSetting& setting, const ChallengeGroupRideInfo& ride);
/// The authored setting that a ride like this begins with.
std::string GetGroupRideKind(bool isRunning, bool isRace);

}  // namespace vorlix
