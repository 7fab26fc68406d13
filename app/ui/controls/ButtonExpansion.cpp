#include "app/ui/controls/ButtonExpansion.h"

#include "app/core/language/LanguageManager.h"
#include "app/ui/controls/PageBits.h"

namespace vorlix {

void ButtonExpansion::Paint(Colour colour) {
  for (auto& text : button_text) text->SetColour(colour);
  for (auto& image : button_image) image->SetColour(colour);
}

bool ButtonExpansion::GetMyInteractable() {
  if (!button) return false;
  isInteractable = button->IsInteractable();
  isDisable = !isInteractable;
  return isInteractable;
}

void ButtonExpansion::SetMyInteractable(bool value) {
  isDisable = !value;
  UIOnDisable(value);
}

void ButtonExpansion::UIOnDisable(bool value) {
  if (!isPress) Paint(value ? color_normal : color_disable);
}

void ButtonExpansion::SetNormalColour(Colour colour) {
  color_normal = colour;
  Show(colour);
}

void ButtonExpansion::OnStarted() {
  UIOnDisable(GetMyInteractable());
  if (isCenter) ToCenter();
}

void ButtonExpansion::OnFrame() {
  if (button && button->IsInteractable() != isInteractable) UIOnDisable(GetMyInteractable());
}

void ButtonExpansion::OnPointerDown(PointerEvent&) {
  Show(color_pressed);
  isPress |= !isDisable;
}

void ButtonExpansion::OnPointerUp(PointerEvent&) {
  Show(color_normal);
  isPress = false;  // also when it was switched off meanwhile: otherwise it would never change its colour again
}

void ButtonExpansion::OnEnabled() {
  LanguageManager::Instance().SetLanguageFinished.Add({this, &ButtonExpansion::SetLanguageFinished});
}
void ButtonExpansion::OnDisabled() {
  LanguageManager::Instance().SetLanguageFinished.Remove({this, &ButtonExpansion::SetLanguageFinished});
}
void ButtonExpansion::SetLanguageFinished() {
  if (isCenter) ToCenter();
}

void ButtonExpansion::ToCenter() {
  if (button_text.empty()) return;
  auto& text = *button_text[0];
  if (!button_image.empty())
    return CentreTogether(button_image[0]->GetRectangle(), text, button->GetRectangle().GetWidth());
  text.GetRectangle().SetSize({text.GetPreferredWidth(), text.GetPreferredHeight()});
  text.GetRectangle().SetPosition({0, 0});
}

void ButtonExpansion::Describe(Description<ButtonExpansion>& type) {
  type.Offers<&ButtonExpansion::button, &ButtonExpansion::button_text, &ButtonExpansion::button_image,
              &ButtonExpansion::color_normal, &ButtonExpansion::color_pressed, &ButtonExpansion::color_highlighted,
              &ButtonExpansion::color_disable, &ButtonExpansion::isCenter, &ButtonExpansion::SetMyInteractable,
              &ButtonExpansion::ToCenter>();
}
void ButtonExtend::SpriteState::Describe(Description<SpriteState>& type) {
  type.Offers<&SpriteState::highlighted, &SpriteState::pressed, &SpriteState::selected, &SpriteState::disabled>();
}
void ButtonExtend::Describe(Description<ButtonExtend>& type) {
  type.Offers<&ButtonExtend::ButtonText, &ButtonExtend::ButtonImage, &ButtonExtend::sprState, &ButtonExtend::button>();
}
static const Registered<ButtonExpansion, ButtonExtend> registered;

}  // namespace vorlix
