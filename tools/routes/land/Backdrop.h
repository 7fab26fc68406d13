// What's seen from afar.
#pragma once
#include "tools/routes/land/Tiles.h"

namespace vorlix {

/// In metres of the whole route: a part "far Terrain_<column>_<row>" for each tile while that isn't loaded, and "hills
/// <column> <row>" for the land around, which hides below the tiles where there are any.
SceneMesh MakeBackdrop(const Ground& ground, const std::vector<Tile>& tiles);

}  // namespace vorlix
