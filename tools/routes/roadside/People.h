// People beside the road: those who watch where the plan wants a crowd, and those who go for a walk.
#pragma once
#include "tools/routes/land/Tiles.h"

namespace vorlix {

/// After all that stands there.
void AddPeople(std::vector<Tile>& tiles, const Ground& ground, const RoutePlan& plan);

}  // namespace vorlix
