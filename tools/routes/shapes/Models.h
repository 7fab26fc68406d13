// Everything that placement lists can name.
//
// A model has up to three versions for near and far. They're parts of one mesh, whose materials are called "plant" (one
// body, facets come from the triangles), "model" (flat faces) and "glass" (lit in the evening where alpha is 1), with
// " 1" and " 2" behind them for the simpler versions.
#pragma once
#include "sport/roads/SceneMesh.h"

namespace vorlix {

struct RouteModel {
  std::string name;  // as placement lists call it
  SceneMesh mesh;    // metres, standing on height 0; the front looks along z
  int variants = 1;  // "oak" with three stands for "oak", "oak_2" and "oak_3"

  /// Triangles of the version that's seen most.
  float Weight() const;
  /// From its middle to its farthest corner, seen from above.
  float Reach() const;
};

/// All there are, always the same.
const std::vector<RouteModel>& AllModels();
const RouteModel& ModelOf(std::string_view name);

}  // namespace vorlix
