#include "app/ride/FpsCounter.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/scene/Watched.h"

namespace vorlix {

void FpsCounter::UpdateFPS(int index) {
  if (!isWatched) m_LastRecordTime = 0;  // counted anew once somebody looks
  const double now = Clock::RealTime(), passed = now - m_LastRecordTime;
  // While a driven clock stands still, frames are no pictures of the ride.
  if (!isWatched || std::exchange(m_lastPicture, now) == now) return;
  ++m_FrameCount;
  if (passed < 1) return;
  if (m_LastRecordTime != 0) {  // else the first window only begins
    m_FPS = float(m_FrameCount / passed);
    if (m_FPS > m_MaxFPS) m_MaxFPS = m_FPS, m_MaxFPSPoint = index;
    if (m_FPS < m_MinFPS) m_MinFPS = m_FPS, m_MinFPSPoint = index;
    m_FPSTotal += m_FPS;
    ++m_FPSCount;
  }
  m_LastRecordTime = now;
  m_FrameCount = 0;
}

std::string FpsCounter::GetDebugMessage() const {
  return fmt::format("FPS總結 最大FPS: {}, 最大FPS點位: {}, 最小FPS: {}, 最小FPS點位: {}, 平均: {}", m_MaxFPS,
                     m_MaxFPSPoint, m_MinFPS, m_MinFPSPoint, m_FPSTotal / float(std::max(m_FPSCount, 1)));
}

}  // namespace vorlix
