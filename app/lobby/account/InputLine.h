// What the account pages share: fields that say what's wrong with them, and the one main button of a page.
#pragma once
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/InputField.h"

namespace vorlix {

/// The paths of an object's parts; declared children keep only a view of theirs.
struct PartPaths {
  PartPaths(std::string path) : self(path), message(path + "/Message"), line(path + "/BottomLine") {}
  const std::string self, message, line;
};

/// "Message" below something that was filled in, and "BottomLine", which is red while there's an error.
class ErrorLine : protected PartPaths {
 public:
  ErrorLine(Component* owner, std::string path)
      : PartPaths(std::move(path)), m_message(owner, message), m_line(owner, line) {}

  void ShowError(const std::string& text, float scale);
  void CloseError();
  void ShowLine(bool isShown) { m_line->SetActive(isShown); }

 private:
  ScaledText m_message;
  Child<Image> m_line;
};

class InputLine : public ErrorLine {
 public:
  InputLine(Component* owner, std::string path) : ErrorLine(owner, std::move(path)), m_input(owner, self) {}
  InputField* operator->() const { return m_input.operator->(); }
  /// The first one that's wrong is written anew at once.
  void ShowError(const std::string& text, float scale);
  bool IsFilled() const { return !m_input->GetText().empty(); }

 private:
  Child<InputField> m_input;
};

/// Its text shows whether it can be pressed.
class MainButton {
 public:
  MainButton(Component* owner, std::string path)
      : m_paths{path, path + "/Text"}, m_button(owner, m_paths[0]), m_text(owner, m_paths[1]) {}
  Button* operator->() const { return m_button.operator->(); }
  void SetOn(bool isOn);
  /// As a click would, when it's on.
  void Press() { m_button->IsInteractable() ? m_button->Press() : void(); }

 private:
  const std::string m_paths[2];
  Child<Button> m_button;
  Child<Text> m_text;
};

}  // namespace vorlix
