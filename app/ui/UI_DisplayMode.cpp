#include "app/ui/UI_DisplayMode.h"

namespace vorlix {

constexpr std::string_view NAMES[] = {"3D", "VIDEO", "DASHBOARD"};

void UI_DisplayMode::Init(const std::vector<std::string>& displayModes, Action<DisplayMode> clickDisplayAction) {
  m_displayMode = std::move(clickDisplayAction);
  CloseAllTag();
  std::optional<size_t> first;
  for (auto& name : displayModes) {
    const size_t tag = size_t(std::find(std::begin(NAMES), std::end(NAMES), name) - NAMES);
    if (tag == std::size(NAMES)) continue;
    m_tags[tag]->SetActive(true);
    if (!first) first = tag;
  }
  for (size_t i = 0; i < std::size(NAMES); ++i) m_tags[i]->Changed.Set({this, &UI_DisplayMode::OnToggle, i});
  if (first) SetUIDisplayType(DisplayMode(*first), true);
}

void UI_DisplayMode::SetUIDisplayType(DisplayMode mode, bool click) {
  if (size_t(mode) >= std::size(NAMES)) return;
  Focus(size_t(mode));
  if (click) m_displayMode(mode);
}

/// Quietly: each choice is reported once, by whoever made it.
void UI_DisplayMode::Focus(size_t chosen) {
  for (size_t i = 0; i < std::size(NAMES); ++i) {
    m_tags[i]->SetOnQuietly(i == chosen);
    m_tags[i]->Get<Image>()->SetSprite(i == chosen ? m_TagFocus : m_TagNormal);
    m_names[i]->SetActive(i == chosen);
  }
}

void UI_DisplayMode::OnToggle(size_t tag, bool isOn) {
  if (!isOn) return m_tags[tag]->SetOnQuietly(true);  // the chosen one stays
  SetUIDisplayType(DisplayMode(tag), true);
}

void UI_DisplayMode::CloseAllTag() {
  for (auto& tag : m_tags) tag->SetActive(false);
}

void UI_DisplayMode::Describe(Description<UI_DisplayMode>& type) {
  type.Offers<&UI_DisplayMode::m_TagNormal, &UI_DisplayMode::m_TagFocus, &UI_DisplayMode::Init,
              &UI_DisplayMode::SetUIDisplayType, &UI_DisplayMode::OpenGroup>();
}
static const Registered<UI_DisplayMode> registered;

}  // namespace vorlix
