#include "app/devices/simulated/SimTablet.h"

#include <cmath>
#include <thread>

namespace vorlix {

void SimTablet::updateMetricsData(const std::string& key, int64_t value) {
  using Kind = TrainerTarget::Kind;
  if (key == "targetPower") m_rider.SetLoad({Kind::Power, float(value)});
  if (key == "grade") m_rider.SetLoad({Kind::Grade, float(value) / 100});
}

/// Like a real one from a thread of its own.
Step SimTablet::Tell() {
  constexpr double Interval = 0.5;
  constexpr float Flat = 30, PerPercent = 3;  // how hard the bike brakes, of 100
  while (true) {
    co_await RealSeconds(Interval);
    std::thread([this] {
      m_onData(std::lround(m_rider.Watts()), std::lround(m_rider.Rpm()));
      m_onResistance(std::lround(std::clamp(Flat + PerPercent * m_rider.Grade(), 0.f, 100.f)));
    }).join();
  }
}

}  // namespace vorlix
