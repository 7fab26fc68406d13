#include "app/lobby/hall/UI_LightLoading.h"

#include "engine/base/Clock.h"

namespace vorlix {

void UI_LightLoading::OnFrame() {
  constexpr float TurnsASecond = 0.8f;
  m_ring->SetRotation(m_ring->GetRotation() * AngleAxis(-360 * TurnsASecond * Clock::FrameTime(), Forward));
}

void UI_LightLoading::Describe(Description<UI_LightLoading>& type) {
  type.Offers<&UI_LightLoading::m_msgText, &UI_LightLoading::ShowLoading, &UI_LightLoading::Close,
              &UI_LightLoading::SetRaycastTarget>();
}
static const Registered<UI_LightLoading> registered;

}  // namespace vorlix
