#include "app/lobby/hall/UI_LevelUp.h"

#include "engine/base/Clock.h"

namespace vorlix {

void UI_LevelUp::ShowLevelUp(const std::string& level, const std::string& message, float seconds) {
  SetActive(true);
  m_level->SetText(level);
  m_message->SetText(message);
  RunCountDown(seconds);
}

Step UI_LevelUp::RunCountDown(float seconds) {
  m_loading->SetFill(1);
  for (float elapsed = 0; elapsed < seconds; elapsed += Clock::FrameTime()) {
    m_loading->SetFill(1 - elapsed / seconds);
    co_await NextFrame();
  }
  CloseUI();
}

void UI_LevelUp::Describe(Description<UI_LevelUp>& type) {
  type.Offers<&UI_LevelUp::ShowLevelUp, &UI_LevelUp::CloseUI>();
}
static const Registered<UI_LevelUp> registered;

}  // namespace vorlix
