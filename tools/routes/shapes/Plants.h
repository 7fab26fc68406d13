// Trees, bushes and crops. Each comes in up to three versions: materials "plant", "plant 1" and "plant 2".
#pragma once
#include "tools/routes/shapes/ModelBuilder.h"

namespace vorlix {

/// What a crown's leaves look like in the shade below and in the light above, and the trunk.
struct Foliage {
  Colour low, high, bark{0.30f, 0.25f, 0.21f};
};

/// `crown` is half its size; one of several lumps looks like a tree, a single one like a bush or a poplar.
SceneMesh LeafTree(int seed, float trunk, Vec3 crown, int lumps, const Foliage& foliage);
SceneMesh Pine(int seed, float height, const Foliage& foliage);
SceneMesh Palm(int seed);
SceneMesh Reeds();
/// Low cushions that cover the ground.
SceneMesh Flowers();
SceneMesh Heather(int seed);
/// Ten metres of a row, along z.
SceneMesh Vines();

}  // namespace vorlix
