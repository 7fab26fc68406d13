#include "app/ui/PingView.h"

#include "engine/base/Clock.h"

namespace vorlix {

void PingView::SetOffline(bool isOffline) {
  m_isNetOff = isOffline;
  m_nowTime = 0;
  m_nowNetIconIdx = 0;
  if (isOffline && !m_netState.empty()) ShowIcon(m_netState.front());
}

void PingView::OnFrame() {
  if (!m_isNetOff || m_netState.empty()) return;
  m_nowTime += Clock::FrameTime();
  if (m_nowTime <= c_gap_time) return;
  m_nowTime -= c_gap_time;
  m_nowNetIconIdx = (m_nowNetIconIdx + 1) % m_netState.size();
  ShowIcon(m_netState[m_nowNetIconIdx]);
}

void PingView::Describe(Description<PingView>& type) { type.Offers<&PingView::m_netState, &PingView::m_netColor>(); }

}  // namespace vorlix
