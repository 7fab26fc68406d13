// Where a road crosses itself. Land has one height at each place, so there's no bridge: both ways lie in one plane
// there.
#pragma once
#include <vector>

#include "engine/base/values/Maths.h"

namespace vorlix {

class Crossings {
 public:
  /// Of a line that's seen from above and has a point every `PointSpacing`.
  Crossings(const std::vector<glm::dvec2>& line, bool isLoop);

  /// Brings both ways over each crossing to one height, by long ramps.
  void Level(std::vector<double>& heights) const;
  /// Raises std::runtime_error for one where there was no room for them.
  void Check(const std::vector<double>& heights) const;
  /// How much the road rises to its right at each point, as a fraction: over a crossing as much as the other way does.
  std::vector<double> Bank(const std::vector<double>& heights) const;

 private:
  struct Way {
    int point;          // the nearest one
    glm::dvec2 along;   // where it leads
    double beyond = 0;  // metres from that point to where both meet
  };
  struct Crossing {
    Way first, second;
    /// The sine of that between both ways; 0 where the road leads back on itself. There's one every few metres then.
    double angle = 0;
  };
  std::vector<Crossing> m_all;
  bool m_isLoop;
  int m_count;

  int Wrap(int point) const;
  double GetGrade(const std::vector<double>& heights, const Way& way) const;
  double GetHeight(const std::vector<double>& heights, const Way& way) const;
  /// The whole change at a point, less and less around it; `wide` is in metres.
  void Change(std::vector<double>& values, int point, double change, double wide) const;
};

}  // namespace vorlix
