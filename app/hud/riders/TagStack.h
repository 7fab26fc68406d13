// Riders beside each other have tags that would cover each other.
#pragma once
#include <vector>

#include "app/hud/riders/RideUI_PlayerInfo.h"

namespace vorlix {

/// Lets such tags stand one above the other, as the main camera sees them: the rider's own stays where it is, and the
/// nearer one is lower. For each frame; `own` may be null.
void StackTags(RideUI_PlayerInfo* own, const std::vector<RideUI_PlayerInfo*>& others);

}  // namespace vorlix
