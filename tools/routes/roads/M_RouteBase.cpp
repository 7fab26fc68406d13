/*
 * Reads positions and vectors from texts, turns degrees into scene coordinates, converts between
 * degrees and web map tiles, and holds the start values of the shared route state. Texts go
 * through ReadNumbers, which raises an exception when it finds too few numbers; for positions
 * GPSEncoder then does the conversion. The public readers catch an empty position or vector first
 * and answer zero, except GPST0UCS and the one in BaseGeoJsonData. The tile methods share one
 * scale, the number of tiles across the earth.
 */
#include "tools/routes/roads/M_RouteBase.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <stdexcept>

#include "app/core/GameData.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/journey/NewApp.h"
#include "tools/routes/roads/GPSEncoder.h"
#include "tools/routes/roads/GeoJsonRoads.h"

namespace vorlix {
namespace {

using std::numbers::pi;

/// The first numbers of a list; more may follow.
template <size_t Count>
std::array<double, Count> ReadNumbers(std::string_view text) {
  const auto parts = Split(text, ",");
  std::array<double, Count> numbers{};
  for (size_t i = 0; i < Count; ++i) {
    auto number = i < parts.size() ? ParseNumber(Trim(parts[i])) : std::nullopt;
    if (!number) throw std::invalid_argument(fmt::format("\"{}\" doesn't hold {} numbers", text, Count));
    numbers[i] = *number;
  }
  return numbers;
}

GeoPoint ReadPosition(std::string_view text) {
  auto [latitude, longitude] = ReadNumbers<2>(text);
  return {latitude, longitude};
}

std::string_view WithoutParentheses(std::string_view text) {
  const bool hasBoth = text.size() > 1 && text.front() == '(' && text.back() == ')';
  return hasBoth ? text.substr(1, text.size() - 2) : text;
}

bool IsMissing(std::string_view position) {
  if (position.empty()) Log::Error("666");
  return position.empty();
}

// Clamped so that the shift stays within 32 bits: zoom 3 gives 8 tiles, and anything above 30
// counts as 30.
double TilesAcross(int zoom) { return double(1u << std::clamp(zoom, 0, 30)); }

}  // namespace

// A shared member that's added to M_RouteBase needs its start value here too, or it keeps what
// earlier work left in it.
static const ResetByNewApp reset([] {
  using T = M_RouteBase;
  T::Network = {}, T::Tiles = nullptr, T::Folder = "Assets";
  T::SameMainRoadMarks.clear(), T::SameOtherRoadMarks.clear(), T::SplitPosDatas.clear();
  T::ObjectPool.clear(), T::PrefabPathPool.clear(), T::_Cubes.clear();
  T::LastRoadPos = Vec3(0), T::CheckSplitStartIndex = 0;
});

// ---- Positions and vectors

Vec3 M_RouteBase::LatLngToVectr3(GeoPoint point) { return GPSEncoder::GPSToUCS(point); }
Vec3 M_RouteBase::GPST0UCS(std::string_view position) { return LatLngToVectr3(ReadPosition(position)); }
Vec3 M_RouteBase::LatLngToVectr3(std::string_view position) {
  return IsMissing(position) ? Vec3(0) : GPST0UCS(position);
}
Vec3 M_RouteBase::LatLngToVectr3ByOtheOrigin(std::string_view position, std::string_view origin) {
  return IsMissing(position) ? Vec3(0) : Vec3(GPSEncoder::GPSToUCS(ReadPosition(position), ReadPosition(origin)));
}

Vec3 BaseGeoJsonData::StringToVector3(std::string_view vector) {
  auto [x, y, z] = ReadNumbers<3>(WithoutParentheses(vector));
  return {x, y, z};
}

Vec3 M_RouteBase::StringToVector3(std::string_view vector) {
  if (vector.empty()) return Vec3(0);
  Log::Info("165={}", WithoutParentheses(vector));
  return BaseGeoJsonData::StringToVector3(vector);
}

Vec3 M_RouteBase::StringToVector2(std::string_view vector) {
  if (vector.empty()) return Vec3(0);
  auto [x, y] = ReadNumbers<2>(WithoutParentheses(vector));
  return {x, y, 0};
}

float M_RouteBase::GetLatLonDis(float lat01, float lon01, float lat02, float lon02) {
  // A degree of longitude shrinks towards the poles; its length at the first point's latitude is
  // used for the whole way, which holds only while the points are close.
  const MetresPerDegree metres(lat01);
  return std::hypot((lon02 - lon01) * metres.Longitude, (lat02 - lat01) * metres.Latitude);
}

// ---- Tiles

MapTile M_RouteBase::WorldToTilePos_Double(double longitude, double latitude, int zoom) {
  // Rows are even in the Mercator projection, not in degrees, and grow southwards. At zoom 1 the
  // place 0, 0 gives column 180 / 360 * 2 = 1 and row (1 - 0) / 2 * 2 = 1, the middle of the map.
  const double angle = ConvertDegreeToRadians(latitude), across = TilesAcross(zoom);
  return {(longitude + 180) / 360 * across, (1 - std::log(std::tan(angle) + 1 / std::cos(angle)) / pi) / 2 * across};
}

MapTile M_RouteBase::WorldToTilePos(double longitude, double latitude, int zoom) {
  auto place = WorldToTilePos_Double(longitude, latitude, zoom);
  return {std::trunc(place.Column), std::trunc(place.Row)};
}

GeoPoint M_RouteBase::TileToWorldPos(double column, double row, int zoom) {
  const double across = TilesAcross(zoom);
  // Undoes WorldToTilePos_Double: at zoom 1, row 1 makes the argument of sinh 0 and so the
  // latitude 0, while row 0 is about 85.05 degrees north.
  return {std::atan(std::sinh(pi - 2 * pi * row / across)) * 180 / pi, column / across * 360 - 180};
}

Vec3 M_RouteBase::tileCenter() {
  auto tile = WorldToTilePos(GameData::CenterLng, GameData::CenterLat, GameData::ZoomLevel);
  // Whole numbers name a tile's upper left corner, so half a tile more leads to its middle.
  auto middle = TileToWorldPos(tile.Column + 0.5, tile.Row + 0.5, GameData::ZoomLevel);
  return {middle.Latitude, middle.Longitude, 0};
}

}  // namespace vorlix
