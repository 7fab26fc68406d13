// The hills between two lands that lie in one world.
#pragma once
#include "tools/routes/land/Tiles.h"

namespace vorlix {

/// What's seen of a land from afar, as `MakeBackdrop` makes it, at its place in the shared world.
struct FarView {
  SceneMesh mesh;
  std::vector<Vec2> tiles;  // their corners in the south-west
};

/// Each land keeps the hills that are nearer to it. On the way to the other one they become that one's, so that nobody
/// sees where they meet. Banks of clouds stay away: they'd hide the lower land.
SceneMesh JoinHills(const std::array<FarView, 2>& lands);

}  // namespace vorlix
