#include "tools/routes/plan/Crossings.h"

#include <algorithm>

#include "tools/routes/plan/RoadMaker.h"

namespace vorlix {

static double Cross(glm::dvec2 a, glm::dvec2 b) { return a.x * b.y - a.y * b.x; }

/// Beyond the ends of an open road its last points go on.
int Crossings::Wrap(int point) const {
  return m_isLoop ? (point % m_count + m_count) % m_count : std::clamp(point, 0, m_count - 1);
}

Crossings::Crossings(const std::vector<glm::dvec2>& line, bool isLoop) : m_isLoop(isLoop), m_count(int(line.size())) {
  constexpr double Near = 2 * HalfRoadWidth + 1, Parallel = 0.3;
  constexpr int Bend = 20, Apart = 8;  // points
  const auto at = [&](int i) { return line[size_t(Wrap(i))]; };
  const auto away = [&](int a, int b) { return glm::distance(at(a), at(b)); };
  for (int a = 0; a < m_count; ++a)
    for (int b = a + Bend; b < (isLoop ? std::min(m_count, a + m_count - Bend) : m_count);) {
      const double here = away(a, b);
      const bool isNearest = here < std::min({Near, away(a - 1, b), away(a + 1, b), away(a, b - 1), away(a, b + 1)});
      const auto isSame = [&](auto& one) {
        return std::abs(one.first.point - a) + std::abs(one.second.point - b) < Apart;
      };
      if (isNearest && std::ranges::none_of(m_all, isSame)) {
        Way first{a, glm::normalize(at(a + 1) - at(a - 1))}, second{b, glm::normalize(at(b + 1) - at(b - 1))};
        double angle = Cross(first.along, second.along);
        if (std::abs(angle) < Parallel) angle = 0;
        if (angle != 0) first.beyond = Cross(at(b) - at(a), second.along) / angle;
        if (angle != 0) second.beyond = Cross(at(b) - at(a), first.along) / angle;
        m_all.push_back({first, second, angle});
      }
      b += std::max(int((here - Near) / PointSpacing), 1);
    }
}

double Crossings::GetGrade(const std::vector<double>& heights, const Way& way) const {
  const auto at = [&](int i) { return heights[size_t(Wrap(i))]; };
  return (at(way.point + 1) - at(way.point - 1)) / (2 * PointSpacing);
}
double Crossings::GetHeight(const std::vector<double>& heights, const Way& way) const {
  return heights[size_t(way.point)] + GetGrade(heights, way) * way.beyond;
}

void Crossings::Change(std::vector<double>& values, int point, double change, double wide) const {
  const int reach = int(3 * wide / PointSpacing);
  for (int i = -reach; i <= reach; ++i)
    if (m_isLoop || Wrap(point + i) == point + i)
      values[size_t(Wrap(point + i))] += change * std::exp(-0.5 * std::pow(i * PointSpacing / wide, 2));
}

void Crossings::Level(std::vector<double>& heights) const {
  constexpr double Hair = 0.02;  // that the later way lies lower, or both would flicker through each other
  constexpr int Rounds = 8;      // ramps of one crossing may reach the next
  for (int round = 0; round < Rounds; ++round)
    for (auto& [first, second, angle] : m_all) {
      const double half = (GetHeight(heights, second) + Hair - GetHeight(heights, first)) / 2;
      const double wide = 50 + 25 * std::abs(half);
      Change(heights, first.point, half, wide);
      Change(heights, second.point, -half, wide);
    }
}

void Crossings::Check(const std::vector<double>& heights) const {
  constexpr double Most = 1;
  const auto kilometre = [](const Way& way) { return (way.point * PointSpacing - RunIn) / 1000; };
  for (auto& [first, second, angle] : m_all)
    if (angle != 0 && std::abs(GetHeight(heights, first) - GetHeight(heights, second)) > Most)
      throw std::runtime_error(
          fmt::format("the road crosses itself at kilometre {:.1f} and {:.1f}: it needs one height there",
                      kilometre(first), kilometre(second)));
}

std::vector<double> Crossings::Bank(const std::vector<double>& heights) const {
  constexpr double Wide = 15;
  std::vector<double> banks(heights.size());
  const auto bank = [&](const Way& own, const Way& other, double angle) {
    const glm::dvec2 right(own.along.y, -own.along.x);
    const double rise =
        GetGrade(heights, own) * Cross(right, other.along) + GetGrade(heights, other) * Cross(own.along, right);
    Change(banks, own.point, rise / angle, Wide);
  };
  for (auto& [first, second, angle] : m_all)
    if (angle != 0) bank(first, second, angle), bank(second, first, -angle);
  return banks;
}

}  // namespace vorlix
