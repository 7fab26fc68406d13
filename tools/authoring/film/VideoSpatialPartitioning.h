// Cuts the land around a route's points into square tiles, and tells which of them lie around a place.
#pragma once
#include "engine/scene/Object.h"

namespace vorlix {

/// Places are seen from above: x goes east, y north. Tiles are counted from 1, from the south-western corner.
class VideoSpatialPartitioning : public Component {
 public:
  struct Tile {
    int Column = 1, Row = 1;
    bool operator==(const Tile&) const = default;
  };
  Vec2 mapRangeMax{0}, mapRangeMin{0}, mapRange{0};
  Vec2 mapTileSize{500, 500};
  Vec2 mapExpansion{50, 50};  // room around the outermost points
  Vec3 testPlayerVector{0};   // the tiles around it are told at the start

  void Init();
  void CalculateRouteRange();
  void SliceMapSpace() const;
  Tile GetMapNumber(Vec3 position) const;
  /// Nine of them, fewer at the edges.
  std::vector<Tile> GetSurroundingMapNumbers(Vec3 position) const;

  void OnStarted() override;
  static void Describe(Description<VideoSpatialPartitioning>& type);

 private:
  Vec2 GetOrigin() const { return mapRangeMin - mapExpansion; }
  Vec2 GetLimit() const { return mapRangeMax + mapExpansion; }
  Tile At(Vec2 place) const;
  Tile Held(int column, int row) const;
  Ref<Object> routePoint;
};

}  // namespace vorlix
