#include "app/training/modes/FTPUIManager.h"

#include "engine/base/Clock.h"

namespace vorlix {

constexpr float RingRate = 0.5f;  // of the ring, a second

Text& FTPUIManager::Of(UIType type) const {
  const Child<Text>* const texts[] = {&timeText, &wattText, &timeinfoText, &wattinfoText};
  return **texts[size_t(type)];
}

void FTPUIManager::ShowBar(float fill) {
  wattBar->SetFill(fill);
  wattBarO->SetActive(fill > 0);
  wattBarO->SetAngles({0, 0, -360 * fill});
}

void FTPUIManager::ScriptInit() {
  targetBar = 0;
  ShowBar(0);
}

void FTPUIManager::OnFrame() { ShowBar(MoveTowards(wattBar->GetFill(), targetBar, RingRate * Clock::FrameTime())); }

void FTPUIManager::Describe(Description<FTPUIManager>& type) {
  using T = FTPUIManager;
  type.Offers<&T::SetUIDesplay, &T::GetUIDesplay, &T::ProgressBar, &T::OpenEffect, &T::ScriptInit>();
}
static const Registered<FTPUIManager> registered;

}  // namespace vorlix
