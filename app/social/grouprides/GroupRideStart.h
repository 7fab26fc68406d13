// What a group's plan says of the ride itself.
#pragma once
#include "sport/service/GroupRides.h"

namespace vorlix {

struct RideSetting;

/// Its name, its room and its end.
void TakeOverHead(RideSetting& setting, const GroupRideInfo& ride);
/// All of a challenge's plan.
void TakeOverPlan(RideSetting& setting, const ChallengeGroupRideInfo& ride);
/// The authored setting that a ride like this begins with.
std::string GetGroupRideKind(bool isRunning, bool isRace);

}  // namespace vorlix
