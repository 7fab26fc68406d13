// Which rows of a long list there are: a run of keys, counted from 1, that moves along the list as it's pulled.
#pragma once
#include <algorithm>

namespace vorlix {

class RankWindow {
 public:
  static constexpr int MaxRankCount = 40, Page = 20, Recycled = 10;

  RankWindow() = default;
  explicit RankWindow(int count) : m_count(count) {}

  int First() const { return m_first; }  // 0 and -1 when there's none
  int Last() const { return m_last; }
  int Size() const { return m_last - m_first + 1; }
  bool Has(int key) const { return key >= m_first && key <= m_last; }

  void ShowAround(int key) {
    if (key < 1 || key > m_count) return;
    m_first = std::max(1, key - MaxRankCount / 2);
    m_last = std::min(m_count, m_first + MaxRankCount - 1);
  }
  /// More at the lower end; what's far away at the other one goes. False when there are no more.
  bool Next() {
    if (m_last >= m_count) return false;
    for (const int last = std::min(m_count, m_last + Page); m_last < last; ++m_last)
      if (Size() >= MaxRankCount) m_first += Recycled;
    return true;
  }
  bool Previous() {
    if (m_first <= 1) return false;
    for (const int first = std::max(1, m_first - Page + 1); m_first > first; --m_first)
      if (Size() >= MaxRankCount) m_last -= Recycled;
    return true;
  }

 private:
  int m_count = 0, m_first = 0, m_last = -1;
};

}  // namespace vorlix
