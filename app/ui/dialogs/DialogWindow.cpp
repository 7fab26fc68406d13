#include "app/ui/dialogs/DialogWindow.h"

#include "engine/base/Clock.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

Step DialogWindow::RunShowOpen() {
  auto* group = Get<CanvasGroup>();
  for (float time = 0;; time += Clock::FrameTime()) {
    const float part = std::min(time / c_show_time, 1.f);
    OnOpening();
    GetWindow().SetScale(Vec3(m_aniScale.At(part)));
    group->SetAlpha(m_aniAlpha.At(part));
    if (part >= 1) co_return;
    co_await NextFrame();
  }
}

void DialogWindow::Describe(Description<DialogWindow>& type) {
  type.Needs<CanvasGroup>().Offers<&DialogWindow::m_aniScale, &DialogWindow::m_aniAlpha>();
}

void SetScaled(Text& text, std::string value, float size, float scale) {
  const float scaled = float(ScaledFontSize(size, scale));
  text.SetText(std::move(value));
  text.SetFontSize(scaled);
  text.SetBestFit(scaled);
}

}  // namespace vorlix
