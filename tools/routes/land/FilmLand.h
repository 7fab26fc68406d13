// What stands in a film. The land itself is filmed; boards and flags are there in 3D once more, since an event may want
// them with a look of its own.
#pragma once
#include <filesystem>

namespace vorlix {

/// From the tiles of a route's folder, in files of the target's folder: "land.mesh", "land.heights", "land.json" with
/// all in one tile, and "about.json" with how long the road is and how far such things are drawn.
void WriteFilmLand(const std::filesystem::path& route, const std::filesystem::path& target);

}  // namespace vorlix
