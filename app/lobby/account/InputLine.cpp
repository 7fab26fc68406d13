#include "app/lobby/account/InputLine.h"

namespace vorlix {

void ErrorLine::ShowError(const std::string& text, float scale) {
  m_message.Set(text, scale);
  m_message->SetActive(true);
  m_line->SetColour({1, 0, 0, 1});
}

void ErrorLine::CloseError() {
  m_message->SetActive(false);
  m_line->SetColour({1, 1, 1, 1});
}

void InputLine::ShowError(const std::string& text, float scale) {
  ErrorLine::ShowError(text, scale);
  auto* selected = EventSystem::GetSelected();
  if (!selected || !selected->Get<InputField>()) m_input->Focus();
}

void MainButton::SetOn(bool isOn) {
  constexpr float Grey = 67 / 255.f;
  m_button->SetInteractable(isOn);
  m_text->SetTint(isOn ? Colour{1, 1, 1, 1} : Colour{Grey, Grey, Grey, 1});
}

}  // namespace vorlix
