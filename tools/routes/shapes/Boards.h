// What belongs to the app and stands beside roads by templates: boards and flags of events, lanterns, a ferry.
//
// Boards and flags are all of one material, since each one more is drawn by itself. It carries the picture that a
// template chooses: "board" is print that can be lit from behind, "cloth" waves in the wind. Feet, frames and poles
// have a u below 0: there their own colour counts.
#pragma once
#include "tools/routes/shapes/ModelBuilder.h"

namespace vorlix {

/// A panel on two feet, 2.6 m wide.
SceneMesh BoardOnFeet();
/// What holds a large screen: its wall is 6.4 m wide and begins 2.2 m above the ground.
SceneMesh ScreenFrame();
SceneMesh RoadMirror();
/// Two panels that lean against each other.
SceneMesh BoardLikeATent();
/// Flags as high as two people: one with a bent pole, one like a fin.
SceneMesh FeatherFlag();
SceneMesh FinFlag();
SceneMesh Lantern();
/// What it throws on the ground at night: a disc of light.
SceneMesh LanternPool();
/// With a bow at both ends, so that it never has to turn.
SceneMesh Ferry();

}  // namespace vorlix
