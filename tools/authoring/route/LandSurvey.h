// What the land around a road looks like from above, and what stands on it. It takes a moment, so it's done aside.
#pragma once
#include "engine/render/Texture.h"
#include "tools/authoring/route/RouteMap.h"
#include "tools/routes/land/Tiles.h"

namespace vorlix {

struct LandSurvey {
  std::shared_ptr<const RoutePlan> plan;
  std::shared_ptr<const ErRoadInfo> road;
  MapView view;

  Bitmap picture;
  std::vector<Tile> tiles;  // with all that stands on them

  /// Trees show as dots.
  void DrawLand();
  void MakeLand();
  /// Kinds of things and how many there are of each.
  std::map<std::string, int> Count() const;
};

}  // namespace vorlix
