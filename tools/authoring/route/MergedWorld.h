// Puts the lands of two routes into one world, side by side, with a route of its own for each of their roads.
#pragma once
#include <array>
#include <string>

namespace vorlix {

/// The first land stays where it is, the second one lies east of it, and hills join them. All files are the tools' own
/// data. Gives the ids of the two new routes, which `VorlixSystem::Route` knows from now on. Raises std::runtime_error
/// for a route that isn't there.
std::array<std::string, 2> MergeWorlds(const std::string& firstId, const std::string& secondId);

}  // namespace vorlix
