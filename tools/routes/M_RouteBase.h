// The small arithmetic of route authors: positions and vectors from texts, distances, grades and the tiles of web maps.
#pragma once
#include <string_view>

#include "sport/roads/Geography.h"

namespace vorlix {

/// A column and a row of the usual web maps, counted from the upper left corner; the fraction is a place in the tile.
struct MapTile {
  double Column = 0, Row = 0;
  bool operator==(const MapTile&) const = default;
};

/// Positions are texts like "25.03,121.5", latitude first; vectors like "(1.00, 2.00, 3.00)", also without parentheses.
/// Any other text raises std::invalid_argument. An empty one is zero, where nothing else is said.
struct M_RouteBase {
  static Vec3 LatLngToVectr3(GeoPoint point);
  static Vec3 LatLngToVectr3(std::string_view position);
  static Vec3 LatLngToVectr3ByOtheOrigin(std::string_view position, std::string_view origin);
  static Vec3 GPST0UCS(std::string_view position);  // an empty text is refused too

  static Vec3 StringToVector3(std::string_view vector);
  static Vec3 StringToVector2(std::string_view vector);

  /// Metres, good for neighbouring points.
  static float GetLatLonDis(float lat01, float lon01, float lat02, float lon02);
  static double ConvertDegreeToRadians(double degrees) { return degrees * 0.017453292519943295; }

  // Zoom 0 is the whole earth in one tile; each step up to 30 halves their sides.
  static MapTile WorldToTilePos(double longitude, double latitude, int zoom);  // whole numbers
  static MapTile WorldToTilePos_Double(double longitude, double latitude, int zoom);
  // The same under the names that map makers use.
  static MapTile tileCoordinates(double longitude, double latitude, int zoom) {
    return WorldToTilePos(longitude, latitude, zoom);
  }
  static MapTile tileCoordinates_Double(double longitude, double latitude, int zoom) {
    return WorldToTilePos_Double(longitude, latitude, zoom);
  }
  static GeoPoint TileToWorldPos(double column, double row, int zoom);
  /// Latitude and longitude of the middle of the tile that holds the shared map centre.
  static Vec3 tileCenter();
};

struct BaseGeoJsonData {
  static Vec3 StringToVector3(std::string_view vector);  // an empty text is refused
};

struct M_CalculationGrade {
  /// Percent; 0 for a piece without length.
  static float CalculationGrade(float distance, float climb) { return Ratio(climb, distance) * 100; }
};

}  // namespace vorlix
