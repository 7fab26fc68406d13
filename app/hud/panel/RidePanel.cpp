#include "app/hud/panel/RidePanel.h"

#include "engine/ui/Tween.h"

namespace vorlix {

void RidePanel::SetActive(bool isActive) {
  GetObject().SetActive(isActive);
  isActive ? Watch() : GetObject().Destroy();
}

void FadeIn(Object& object) {
  if (object.IsActive()) return;
  object.SetActive(true);
  auto& group = object.GetOrAdd<CanvasGroup>();
  group.SetAlpha(0);
  Tween::StopAll(group);
  Tweens::Alpha(group, 1, {.Seconds = 0.2f});
}

void RidePanel::Describe(Description<RidePanel>& type) { type.Offers<&RidePanel::SetActive>(); }

}  // namespace vorlix
