// Trees, houses and roadside things, built from a few boxes, cones and lumps with coloured corners.
#pragma once
#include "sport/roads/SceneMesh.h"

namespace vorlix {

struct Model {
  std::string name;  // as placement lists call it
  SceneMesh mesh;    // metres, standing on height 0; the front looks along z
};

/// All there are, always the same.
const std::vector<Model>& AllModels();
const Model& ModelOf(std::string_view name);

}  // namespace vorlix
