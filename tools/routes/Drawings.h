// A route as a person looks it up: from above, its profile coloured by grade, and the pictures of its cards.
#pragma once
#include "sport/roads/ErSmoothRoad.h"
#include "tools/routes/Sketch.h"
#include "tools/routes/plan/RoutePlan.h"

namespace vorlix {

/// Blue downhill, then green, yellow, orange and red.
Colour GradeColour(float percent);

Sketch DrawPlan(const ErSmoothRoad& road, int width, int height);
/// The way alone on the ground of a card.
Sketch DrawCardPlan(const ErSmoothRoad& road, int size);
Sketch DrawProfile(const ErSmoothRoad& road, int width, int height);
/// On dark pages: filled in the colours of its grades, from edge to edge.
Sketch DrawDarkProfile(const ErSmoothRoad& road, int width, int height);
/// How high a place on the way stands in that one: 0 at its lower edge to 1. `share` is the way's, 0 to 1.
float HeightInProfile(const ErSmoothRoad& road, float share);
/// The profile alone in white, for dark cards.
Sketch DrawWhiteProfile(const ErSmoothRoad& road, int width, int height);
/// A view of the land with the route's own profile as its ridge.
Sketch DrawBackground(const ErSmoothRoad& road, const RoutePlan& plan, int width, int height);

}  // namespace vorlix
