// What a person writes about a route, in content/routes/<id>.route:
//
//   # a note
//   title      Lagoon Loop | 潟湖環線         English | Traditional Chinese; so are subtitle, about and segment names
//   country    tw                             decides the flag and the lobby's group
//   origin     23.479 121.501                 latitude and longitude of the middle of the map
//   land       coast                          ground, trees, houses and far hills: coast, orchards, mountains, city,
//                                             island, moor or vineyards. Around a coast's or a city's loop lies water
//                                             on the inner side, around an island on the outer one; the right side of a
//                                             road with an end counts as the inner one
//   loop       yes                            or no: from one place to another
//   shape      0,0 0,7 2,11/45 …              corners seen from above, east,north in any unit; "/45" is a corner's own
//                                             radius. The start lies at the first one
//   bends      90                             radius of the other corners in metres
//   profile    0:3 0.7:3 1.3:5 … 6:3          kilometre:height in metres; the last one is the length
//   roads      town.roads                     in place of shape and profile: drawn roads (RoadNetwork.h), or a course
//                                             from a map maker (town.geojson), as a file in the route's own folder,
//                                             content/routes/<id>. Its first marker is kilometre 0, and places count
//                                             from the origin
//   heights    hills.raw 6000 0 850           land from a file there (HeightMaps.h), in place of invented hills: how
//                                             wide it is, around the origin, and its lowest and highest height in
//                                             metres
//   surface    0:asphalt 4.3:wood …           from a kilometre on; the names stand in surfaces.json
//   village    0.25 2.3                       kilometres with houses
//   landmark   2.4:windmill                   one thing beside the road: windmill, chapel, lighthouse …
//   thing      2.1:ferry/40 2.9:lantern/-5.5      things with a life of their own, as content/templates/Roadside has
//                                             them: metres to the right of the road's middle, or to the left below 0
//   event      2.1:Ferry.StartMove            what an object of the ride is told when the rider comes there
//   crowd      0:16 4.3:12                    kilometre:how many people stand there and watch
//   walk       0.1:400 4.2:250                from a kilometre on people go for walks, for so many metres
//   villagers  7.7:16                         kilometre:how many people wait there, and walk off when a rider comes
//   riders     1.2:5/28                       kilometre:riders/km/h: a group that rides round and round; only on loops
//   segment    2.0  Dune Straight | 沙丘直線   timed stretches; the first starts at 0, and a way from one place to
//                                             another ends with one at its last kilometre
//
// What an author has put on the land by hand lies beside it (ThingsByHand.h).
#pragma once
#include <array>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "sport/roads/HeightGrid.h"
#include "tools/routes/plan/ThingsByHand.h"
#include "tools/routes/roads/RoadNetwork.h"

namespace vorlix {

using Texts = std::array<std::string, 2>;  // English, Traditional Chinese

struct RoutePlan {
  struct Corner {
    double east = 0, north = 0;
    std::optional<double> radius;
  };
  struct Mark {
    double kilometre = 0;
    std::string name;
  };
  struct Segment {
    double kilometre = 0;
    Texts name;
  };
  enum class Land { coast, orchards, mountains, city, island, moor, vineyards };

  std::string id;
  Texts title, subtitle, about;
  std::string country;
  double latitude = 0, longitude = 0;
  Land land = Land::coast;
  bool isLoop = false, isForWorkouts = false;
  std::vector<Corner> shape;
  double bends = 80;
  std::vector<std::pair<double, double>> profile;
  /// Drawn ones, ready to ride, in place of the shape. The profile then only tells the height of both ends.
  std::shared_ptr<const RoadNetwork> roads;
  std::shared_ptr<const RoadNetwork> drawn;  // the same as their author drew them
  std::shared_ptr<const HeightGrid> heights;
  std::string heightsLine;  // where they come from
  std::vector<Mark> surfaces, landmarks, events;
  struct Thing : Mark {
    double aside = 0;  // metres
  };
  std::vector<Thing> things;
  std::vector<double> villages;
  struct People {
    double kilometre = 0, many = 0;  // people, or metres that they walk
  };
  std::vector<People> crowds, walks, villagers;
  struct Group {
    double kilometre = 0, riders = 0, speed = 0;  // km/h
  };
  std::vector<Group> groups;
  std::vector<Segment> segments;
  ThingsByHand byHand;

  double Length() const { return profile.back().first * 1000; }  // metres

  /// Raises std::runtime_error with the line that's wrong. `folder` is the route's own; drawn roads that aren't in
  /// their file yet may be handed over.
  static RoutePlan Parse(std::string id, std::string_view text, const std::filesystem::path& folder = {},
                         std::shared_ptr<const RoadNetwork> drawn = {});
  static RoutePlan Read(const std::filesystem::path& file);
  /// What the line "heights" says.
  static std::shared_ptr<const HeightGrid> ReadHeights(const std::filesystem::path& folder, std::string_view value);
};

}  // namespace vorlix
