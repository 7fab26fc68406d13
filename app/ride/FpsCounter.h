// How fast pictures come during a ride, and where on the route it was slowest.
#pragma once
#include <limits>
#include <string>

namespace vorlix {

class FpsCounter {
 public:
  /// Each frame, with the road point that the rider is at.
  void UpdateFPS(int index);
  float GetFPS() const { return m_FPS; }
  /// Of the best rate so far; 0 before the first measurement.
  float GetFPSRatio() const { return m_FPSCount > 0 ? m_FPS / m_MaxFPS : 0; }
  std::string GetDebugMessage() const;

 private:
  float m_FPS = 0;
  int m_FrameCount = 0;
  double m_LastRecordTime = 0, m_lastPicture = -1;
  int m_MaxFPSPoint = -1, m_MinFPSPoint = -1;
  float m_MaxFPS = std::numeric_limits<float>::lowest(), m_MinFPS = std::numeric_limits<float>::max();
  float m_FPSTotal = 0;
  int m_FPSCount = 0;
};

}  // namespace vorlix
