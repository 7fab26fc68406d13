// What an author has put on the land or taken away, beside all that grows there by itself. It lies as "things.txt" in
// the route's own folder:
//
//   without birch                      none of these
//   bench -120.5 340.2 90              metres east and north of the origin, and the way it looks in degrees
#pragma once
#include <filesystem>
#include <set>
#include <string>
#include <vector>

namespace vorlix {

struct ThingsByHand {
  struct Thing {
    std::string name;
    double east = 0, north = 0, heading = 0;
  };
  std::set<std::string> without;
  std::vector<Thing> placed;

  static constexpr const char* FileName = "things.txt";
  /// Nothing by hand where there's no such file. Raises std::runtime_error with the line that's wrong.
  static ThingsByHand Read(const std::filesystem::path& folder);
  static ThingsByHand Parse(std::string_view text);
  std::string Write() const;
  bool IsEmpty() const { return without.empty() && placed.empty(); }
  /// "oak_2" is an oak that looks a little different.
  static std::string KindOf(const std::string& name);
};

}  // namespace vorlix
