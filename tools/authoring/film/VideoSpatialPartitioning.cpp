#include "tools/authoring/film/VideoSpatialPartitioning.h"

#include "app/world/ground/OriginShifterManager.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace vorlix {

static Vec2 FromAbove(Vec3 place) { return {place.x, place.z}; }

void VideoSpatialPartitioning::OnStarted() {
  Init();
  CalculateRouteRange();
  SliceMapSpace();
  const Tile here = GetMapNumber(testPlayerVector);
  Log::Info("角色地圖編號:{0} - {1}", here.Column, here.Row);
  for (auto& tile : GetSurroundingMapNumbers(testPlayerVector))
    Log::Info("附近九宮格編號:{0} - {1}", tile.Column, tile.Row);
}

void VideoSpatialPartitioning::Init() { routePoint = World::Find("路點"); }

static void AddMarks(const Object& object, std::vector<Vec2>& places) {
  const std::string& name = object.GetName();
  if (name == "C" || name == "L" || name == "R")
    places.push_back(FromAbove(object.GetWorldPosition() + OriginShifterManager::WorldOffset()));
  for (auto* child : object.GetChildren()) AddMarks(*child, places);
}

void VideoSpatialPartitioning::CalculateRouteRange() {
  std::vector<Vec2> places;
  if (routePoint) AddMarks(*routePoint, places);
  if (!places.empty()) mapRangeMax = mapRangeMin = places.front();
  for (Vec2 place : places) mapRangeMax = glm::max(mapRangeMax, place), mapRangeMin = glm::min(mapRangeMin, place);
  mapRange = mapRangeMax - mapRangeMin;
}

void VideoSpatialPartitioning::SliceMapSpace() const {
  Log::Info("地圖開始切割");
  const Vec2 origin = GetOrigin(), limit = GetLimit();
  const Tile last = At(limit);
  for (int column = 1; column <= last.Column; ++column)
    for (int row = 1; row <= last.Row; ++row) {
      const Vec2 corner = origin + Vec2(column - 1, row - 1) * mapTileSize;
      const Vec2 end = glm::min(corner + mapTileSize - 1.f, limit);
      Log::Info("Slice {0}-{1}: ({2:.2f}, {3:.2f}) to ({4:.2f}, {5:.2f})", column, row, corner.x, corner.y, end.x,
                end.y);
    }
  Log::Info("結束地圖切割");
}

VideoSpatialPartitioning::Tile VideoSpatialPartitioning::At(Vec2 place) const {
  const Vec2 tiles = glm::floor((place - GetOrigin()) / glm::max(mapTileSize, 1.f)) + 1.f;
  return {int(tiles.x), int(tiles.y)};
}

VideoSpatialPartitioning::Tile VideoSpatialPartitioning::Held(int column, int row) const {
  const Tile last = At(GetLimit());
  return {std::clamp(column, 1, last.Column), std::clamp(row, 1, last.Row)};
}

VideoSpatialPartitioning::Tile VideoSpatialPartitioning::GetMapNumber(Vec3 position) const {
  const Tile tile = At(FromAbove(position));
  return Held(tile.Column, tile.Row);
}

std::vector<VideoSpatialPartitioning::Tile> VideoSpatialPartitioning::GetSurroundingMapNumbers(Vec3 position) const {
  const Tile middle = GetMapNumber(position);
  std::vector<Tile> tiles;
  for (int column = -1; column <= 1; ++column)
    for (int row = -1; row <= 1; ++row) {
      const Tile tile = Held(middle.Column + column, middle.Row + row);
      if (std::ranges::count(tiles, tile) == 0) tiles.push_back(tile);
    }
  return tiles;
}

void VideoSpatialPartitioning::Describe(Description<VideoSpatialPartitioning>& type) {
  using T = VideoSpatialPartitioning;
  type.Offers<&T::mapRangeMax, &T::mapRangeMin, &T::mapTileSize, &T::mapExpansion, &T::testPlayerVector>();
}
static const Registered<VideoSpatialPartitioning> registered;

}  // namespace vorlix
