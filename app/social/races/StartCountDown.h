// The last minutes before riders go off together: how long it still takes, how many are there, and a tone for each of
// the last seconds.
#pragma once
#include <optional>

namespace vorlix {

class RideMainUI;

class StartCountDown {
 public:
  /// Each frame, with the seconds that are left; none while nobody knows when the start is.
  void Show(RideMainUI* panels, std::optional<double> left, int riders);

 private:
  int m_second = 60;  // that was shown last
};

}  // namespace vorlix
