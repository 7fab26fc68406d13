#include "app/lobby/hall/UI_LightLoading.h"

#include "engine/base/Clock.h"

namespace vorlix {

void UI_LightLoading::OnFrame() {
  constexpr float TurnsASecond = 0.8f;
  m_ring->SetRotation(m_ring->GetRotation() * AngleAxis(-360 * TurnsASecond * Clock::FrameTime(), Forward));
}

void UI_LightLoading::Describe(Description<UI_LightLoading>& type) {
  type.Field("m_msgText", &UI_LightLoading::m_msgText)
      .Operation("ShowLoading", &UI_LightLoading::ShowLoading)
      .Operation("Close", &UI_LightLoading::Close)
      .Operation("SetRaycastTarget", &UI_LightLoading::SetRaycastTarget);
}
static const Registered<UI_LightLoading> registered;

}  // namespace vorlix
