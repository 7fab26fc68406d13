#include "app/editor/framework/ccUIEventListener.h"

#include "engine/base/Clock.h"
#include "engine/platform/Window.h"
#include "engine/ui/Controls.h"

namespace vorlix {

void ccUIEventListener::f_RegClick(VoidDelegateV2 handler, ccData data1, ccData data2, std::string sound) {
  if (onClickV2 == handler && m_OSaveData1 == data1 && m_OSaveData2 == data2) return;
  onClickV2 = std::move(handler);
  m_OSaveData1 = std::move(data1), m_OSaveData2 = std::move(data2);
  m_strEffectSound = std::move(sound);
}

void ccUIEventListener::f_UnRegClick() {
  onClickV2 = nullptr, m_OSaveData1 = {}, m_OSaveData2 = {};
  m_strEffectSound.clear();
  LeaveWhenUnheard();
}

void ccUIEventListener::f_RegHover(VoidDelegateV2 handler, ccData data) {
  onHover = std::move(handler), m_oHoverSaveData1 = std::move(data);
}

void ccUIEventListener::f_UnRegHover() {
  onHover = nullptr, m_oHoverSaveData1 = {};
  LeaveWhenUnheard();
}

void ccUIEventListener::LeaveWhenUnheard() {
  if (!onClickV2 && !onHover) Destroy();
}

void ccUIEventListener::OnPointerDown(PointerEvent&) { clickDownTime = float(Clock::GameTime()); }
void ccUIEventListener::OnPointerUp(PointerEvent&) { clickUpTime = float(Clock::GameTime()); }

bool ccUIEventListener::OnKey(const InputEvent& event) {
  if (event.Key != "Return" && event.Key != "Space") return false;
  const auto* on = EventSystem::At(EventSystem::CentreOf(GetObject()));
  while (on && on != &GetObject()) on = on->GetParent();
  if (!on) return false;  // another page lies over it
  if (!event.Repeated) clickDownTime = clickUpTime = 0, Click();
  return true;
}

void ccUIEventListener::Click() {
  const bool isLong =
      ClickWaitTime > 0 && clickDownTime != 0 && clickUpTime != 0 && clickUpTime - clickDownTime >= ClickWaitTime;
  const auto* control = Component::Get<Selectable>();
  if (isLong || (control && !control->IsInteractable())) return;
  const auto handler = onClickV2;
  const ccData data1 = m_OSaveData1, data2 = m_OSaveData2;  // it may register another
  handler(GetObject(), data1, data2);
}

static const Registered<ccUIEventListener> registered;

}  // namespace vorlix
