// A route as a person looks it up: from above, its profile coloured by grade, and the pictures of its cards.
#pragma once
#include "sport/roads/ErSmoothRoad.h"
#include "tools/routes/RoutePlan.h"
#include "tools/routes/Sketch.h"

namespace vorlix {

Sketch DrawPlan(const ErSmoothRoad& road, int width, int height);
/// The way alone on the ground of a card.
Sketch DrawCardPlan(const ErSmoothRoad& road, int size);
Sketch DrawProfile(const ErSmoothRoad& road, int width, int height);
/// The profile alone in white, for dark cards.
Sketch DrawWhiteProfile(const ErSmoothRoad& road, int width, int height);
/// A view of the land with the route's own profile as its ridge.
Sketch DrawBackground(const ErSmoothRoad& road, const RoutePlan& plan, int width, int height);

}  // namespace vorlix
