// The roads that an author draws: a row of markers each, a smooth curve through them, and the junctions where they
// meet.
//
//   # a note                       gone when a tool saves the file
//   road MainRoad_0                a route leads along "MainRoad_0", "MainRoad_1" … up to the first that's missing
//   type Country lane              what it's built like; may be missing
//   markers 0,3,0 -4.5,3.5,110 …   east,height,north in metres around the route's origin
//   junction Connect_0
//   at 0,3,0                       its place,
//   turned 0,90,0                  how it's turned in degrees,
//   scale 1,1,1                    and its size
//   crossing T                     or X
//   source Round Place             the template that it's made of; may be missing
//   slot 2 end MainRoad_0          up to four roads meet there, slots 0 to 3, each with its start or its end
#pragma once
#include <array>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/values/Maths.h"

namespace vorlix {

/// Between the points of a road that's ridden, in metres.
constexpr double PointSpacing = 5;
constexpr double HalfRoadWidth = 3.5;

/// A place beside another, seen along a direction from above (east, north) of length 1; left below 0.
inline DVec3 Beside(DVec3 place, glm::dvec2 along, double right) {
  return {place.x + along.y * right, place.y, place.z - along.x * right};
}

struct RoadNetwork {
  struct Road {
    std::string name, type;
    std::vector<DVec3> markers;

    /// A point at each marker, and others between them so that none are much farther apart than `PointSpacing`. A
    /// closed road leads from the last marker to the first.
    std::vector<DVec3> GetCentre(bool isClosed = false) const;
    std::vector<DVec3> GetRight() const { return GetSide(HalfRoadWidth); }
    std::vector<DVec3> GetLeft() const { return GetSide(-HalfRoadWidth); }

   private:
    std::vector<DVec3> GetSide(double right) const;
  };
  struct Slot {
    std::string road;      // empty where none joins
    bool isStart = false;  // of the road, or its end
  };
  struct Junction {
    std::string name, source;
    DVec3 position{0}, angles{0}, scale{1};
    bool isT = false;
    std::array<Slot, 4> slots;
  };

  std::vector<Road> roads;
  std::vector<Junction> junctions;

  const Road* FindRoad(std::string_view name) const;
  Junction* FindJunction(std::string_view name);
  /// Raises std::runtime_error for a second road or junction of that name, and for what no text can hold.
  void Add(Road road);
  void Add(Junction junction);

  static std::string MainName(size_t number) { return "MainRoad_" + std::to_string(number); }
  /// The pieces of the main road as one. A later piece that was drawn towards the one before is turned round.
  Road GetMainRoad() const;

  std::string Write() const;
  /// Raises std::runtime_error with the line that's wrong.
  static RoadNetwork Parse(std::string_view text);
  static RoadNetwork Read(const std::filesystem::path& file);
};

/// Directions along a line as its points see them: from the one before to the one behind.
std::vector<glm::dvec2> DirectionsOf(const std::vector<DVec3>& line, bool isClosed);

}  // namespace vorlix
