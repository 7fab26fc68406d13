// The tablet of a bike without the bike: it tells what the simulated rider does, and loads him.
#pragma once
#include "app/devices/platforms/TabletBike.h"
#include "app/devices/simulated/SimPeripherals.h"

namespace vorlix {

class SimTablet : public TabletBikeService {
 public:
  /// It tells for as long as the place is there.
  SimTablet(Component& place, SimRider& rider) : m_rider(rider), m_telling(StartOn(place, Tell())) {}
  ~SimTablet() override { m_telling.Stop(); }

  void setCallback(std::function<void(int64_t, int64_t)> onData, std::function<void(int64_t)> onResistance) override {
    m_onData = std::move(onData), m_onResistance = std::move(onResistance);
  }
  void updateMetricsData(const std::string& key, int64_t value) override;

 private:
  Step Tell();

  SimRider& m_rider;
  std::function<void(int64_t, int64_t)> m_onData;
  std::function<void(int64_t)> m_onResistance;
  Step m_telling;
};

}  // namespace vorlix
