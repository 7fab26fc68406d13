#include "app/lobby/settings/DesktopScreen.h"

#include "app/core/Options.h"
#include "engine/stage/Screen.h"

namespace vorlix {

void DesktopScreen::OnCreated() {
  m_NowValue = Options::GetDisPlayValue();
  Init();
  CheckDropdown();
}

static std::pair<int, int> ScreenSize() {
  auto* screen = Screen::Get();
  return screen ? screen->GetWindow().GetScreenSize() : std::pair(0, 0);
}

void DesktopScreen::Init() {
  const auto [width, height] = ScreenSize();
  m_Resolution.clear();
  for (auto& mode : m_Dropdown) m_Resolution.push_back({width, height, mode == "FullScreen", mode == "Borderless"});
}

const ResolutionData& DesktopScreen::GetMode() const {
  return m_Resolution[size_t(std::clamp(m_NowValue, 0, int(m_Resolution.size()) - 1))];
}

void DesktopScreen::CheckDropdown() {
  const auto& mode = GetMode();
  if (auto* screen = Screen::Get())
    screen->GetWindow().SetMode(mode.full         ? Window::Mode::FullScreen
                                : mode.borderless ? Window::Mode::Borderless
                                                  : Window::Mode::Plain);
}

Rect DesktopScreen::GetScreenPosition() const {
  const auto [width, height] = ScreenSize();
  const auto& mode = GetMode();
  return {float(width / 2 - mode.width / 2), float(height / 2 - mode.height / 2), float(mode.width),
          float(mode.height)};
}

Step DesktopScreen::ChangeBorder() {
  co_await Seconds(0.05);
  if (auto* screen = Screen::Get()) screen->GetWindow().SetMode(Window::Mode::Borderless);
}

void DesktopScreen::Describe(Description<DesktopScreen>& type) {
  using T = DesktopScreen;
  type.Offers<&T::m_NowValue, &T::Init, &T::CheckDropdown, &T::ChangeBorder>();
}
static const Registered<DesktopScreen> registered;

}  // namespace vorlix
