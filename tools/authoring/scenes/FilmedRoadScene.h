// What the tools for films have in common: a route's land with a rider on it and its points marked, behind a page.
#pragma once
#include "tools/authoring/route/MoveRoderProcess.h"

namespace vorlix {

/// The harbour when no route was named.
MoveRoderProcess& OpenFilmedRoad(const std::string& route, const std::string& page);

}  // namespace vorlix
