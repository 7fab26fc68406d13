// Where the sea breaks on a coast.
#pragma once
#include "tools/routes/land/Tiles.h"

namespace vorlix {

/// A part "surf" on the water along the shore, whose u tells how many metres it's away.
void AddSurf(std::vector<Tile>& tiles);

}  // namespace vorlix
