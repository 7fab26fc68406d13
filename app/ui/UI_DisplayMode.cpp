#include "app/ui/UI_DisplayMode.h"

#include <algorithm>

namespace vorlix {

constexpr std::string_view NAMES[] = {"3D", "VIDEO", "DASHBOARD"};

void UI_DisplayMode::Init(const std::vector<std::string>& displayModes, Action<DisplayMode> clickDisplayAction) {
  m_displayMode = std::move(clickDisplayAction);
  ShowTags(displayModes);
  for (size_t i = 0; i < std::size(NAMES); ++i) m_tags[i]->Changed.Set({this, &UI_DisplayMode::OnToggle, i});
  const auto first = std::ranges::find_first_of(displayModes, NAMES);
  if (first != displayModes.end()) SetUIDisplayType(DisplayMode(std::ranges::find(NAMES, *first) - NAMES), true);
}

void UI_DisplayMode::ShowTags(const std::vector<std::string>& displayModes) {
  for (size_t i = 0; i < std::size(NAMES); ++i) m_tags[i]->SetActive(std::ranges::count(displayModes, NAMES[i]) > 0);
}

void UI_DisplayMode::SetUIDisplayType(DisplayMode mode, bool click) {
  if (size_t(mode) >= std::size(NAMES)) return;
  SetBtnFocus(m_tags[size_t(mode)]->GetName());
  if (click) m_displayMode(mode);
}

/// Quietly: each choice is reported once, by whoever made it.
void UI_DisplayMode::SetBtnFocus(const std::string& chosen) {
  for (size_t i = 0; i < std::size(NAMES); ++i) {
    const std::string& tag = m_tags[i]->GetName();
    m_names[i]->SetActive(tag == chosen);
    if (chosen.empty()) continue;
    m_tags[i]->SetOnQuietly(tag == chosen);
    tag == chosen ? SetTagFocus(tag) : SetTagNormal(tag);
  }
}

void UI_DisplayMode::SetPicture(const std::string& tag, const Sprite& picture) {
  if (auto* image = FindChild<Image>(GetObject(), tag)) image->SetSprite(picture);
}

void UI_DisplayMode::OnToggle(size_t tag, bool isOn) {
  if (!isOn) return m_tags[tag]->SetOnQuietly(true);  // the chosen one stays
  SetUIDisplayType(DisplayMode(tag), true);
}

void UI_DisplayMode::CloseAllTag() {
  for (auto& tag : m_tags) tag->SetActive(false);
}

void UI_DisplayMode::Describe(Description<UI_DisplayMode>& type) {
  using T = UI_DisplayMode;
  type.Offers<&T::m_TagNormal, &T::m_TagFocus, &T::Init, &T::SetDisplayModeEvent, &T::SetUIDisplayType, &T::OpenGroup,
              &T::CloseAllTag, &T::SetBtnFocus, &T::SetTagNormal, &T::SetTagFocus>();
}
static const Registered<UI_DisplayMode> registered;

}  // namespace vorlix
