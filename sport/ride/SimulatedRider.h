// Somebody who pedals by chance, harder where it goes up: for rides without any device.
#pragma once
#include <random>

namespace vorlix {

class SimulatedRider {
 public:
  /// Every few seconds he changes his mind. `now` is in seconds, weight in kg, grade in percent.
  void Update(double now, float weight, float grade);
  int GetPower() const { return m_lastPower; }  // W
  int GetStepsPerMinute() const { return m_steps; }

 private:
  int DrawChange(int power, int least, int most, float grade);

  std::mt19937 m_random;  // the same for each ride
  double m_lastUpdateTime = 0;
  float m_updateInterval = 2;
  float MinWkg = 0, MaxWkg = 0;  // W for each kg; 0 before the first draw
  int m_lastPower = 0, m_steps = 0;
};

}  // namespace vorlix
