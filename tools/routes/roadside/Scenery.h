// Plants the land and puts up houses, posts and landmarks beside the road.
#pragma once
#include "tools/routes/land/Tiles.h"

namespace vorlix {

/// Nothing stands nearer than this to the middle of a road, in metres.
constexpr float RoadRoom = 4.2f;

void AddScenery(std::vector<Tile>& tiles, const Ground& ground, const RoutePlan& plan, const ErRoadInfo& road);

}  // namespace vorlix
