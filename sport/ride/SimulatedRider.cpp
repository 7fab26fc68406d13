#include "sport/ride/SimulatedRider.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/base/values/Numbers.h"

namespace vorlix {

/// Chances of -1, 0 and +1, and the most that he gives on such a road in W for each kg.
struct Mood {
  float below;  // percent
  std::array<int, 3> chances;
  float most;
};
constexpr Mood Moods[] = {
    {0, {7, 2, 1}, 2}, {5, {2, 5, 3}, 3}, {10, {2, 4, 4}, 4}, {15, {1, 4, 5}, 5}, {1e9f, {0, 3, 7}, 6}};

int SimulatedRider::DrawChange(int power, int least, int most, float grade) {
  auto between = [&](float from, float to) { return std::uniform_real_distribution(from, to)(m_random); };
  const auto& mood = *std::ranges::find_if(Moods, [&](auto& one) { return !(grade >= one.below); });
  MinWkg = between(0.9f, 1) * 0.7f;
  MaxWkg = between(1, 1.1f) * mood.most;

  auto chances = mood.chances;
  if (power == most) chances[0] += std::exchange(chances[2], 0);
  if (power == least) chances[2] += std::exchange(chances[0], 0);
  int drawn = std::uniform_int_distribution(0, chances[0] + chances[1] + chances[2] - 1)(m_random);
  for (int change = -1; change < 1; ++change)
    if ((drawn -= chances[size_t(change + 1)]) < 0) return change;
  return 1;
}

void SimulatedRider::Update(double now, float weight, float grade) {
  if (now - m_lastUpdateTime < m_updateInterval) return;
  m_steps = std::uniform_int_distribution(86, 152)(m_random);
  if (m_lastPower == 0) {
    m_lastPower = int(weight * 2);
  } else {
    if (MaxWkg == 0) MinWkg = 0.7f, MaxWkg = 3;
    const int least = int(weight * MinWkg), most = int(weight * MaxWkg);
    const int change = DrawChange(m_lastPower, least, most, grade);
    m_lastPower =
        std::clamp(RoundToInt(float(m_lastPower) + float(change) * weight * 0.1f), least, std::max(least, most));
  }
  m_lastUpdateTime = now;
  m_updateInterval = std::uniform_real_distribution(2.f, 5.f)(m_random);
}

}  // namespace vorlix
