// What each kind of land looks like: its grass, what grows and grazes on it, and how people build.
#pragma once
#include "tools/routes/plan/RoutePlan.h"

namespace vorlix {

/// A plant and how often it grows, compared with the others.
struct Plant {
  const char* name;
  float share, smallest, largest;
};
using Plants = std::vector<Plant>;

struct LandLook {
  double bends = 0, apart = 260;         // metres that the road swings to both sides, and from bend to bend
  Colour dry, lush;                      // grass
  float farmland = 0;                    // how much of it is sown
  Plants avenue;                         // lines the road
  float lined = 0.1f;                    // from -1, all of it, to 1, nothing
  Plants bushes, wood;                   // between those trees, and behind them
  Plants lone;                           // farther away
  float density = 0.1f, patches = 0.3f;  // of those: everywhere, and how much it changes
  const char* fence = nullptr;           // where there's no wood
  std::array<const char*, 3> houses{};
  const char* beasts = nullptr;      // what stands about on meadows
  const char* clothes = "everyday";  // or "summer" or "warm"
};

const LandLook& LookOf(RoutePlan::Land land);

}  // namespace vorlix
