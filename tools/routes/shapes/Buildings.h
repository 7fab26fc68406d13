// Houses, landmarks and what stands beside a road. Windows are of the material "glass"; where its alpha is 1 somebody
// is at home in the evening. Far versions are "model 1" and "model 2".
#pragma once
#include "tools/routes/shapes/ModelBuilder.h"

namespace vorlix {

SceneMesh Cottage(Vec3 size, float roof, Colour wall, Colour tiles);
SceneMesh Hut();
SceneMesh Chapel();
SceneMesh Windmill();
SceneMesh Lighthouse();
SceneMesh Temple();
/// Shops below, flats above; its front is 10 m wide.
SceneMesh TownHouse(int seed);
SceneMesh Tower(int seed);

SceneMesh Post();
SceneMesh StreetLamp();
/// With fruit below a striped roof, or covered for the night.
SceneMesh MarketStall(bool isOpen);
SceneMesh Bench();
SceneMesh Bale();
SceneMesh Sheep(int seed);
SceneMesh Boat();
// Five metres of them, along z.
SceneMesh Fence();
SceneMesh StoneWall(int seed);
SceneMesh Barrier();
/// An arch over the road with a chequered or plain band.
SceneMesh Gate(Colour colour, bool isFinish);

}  // namespace vorlix
