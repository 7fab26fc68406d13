// A message with a title. Each one is a page of its own that ends with the first press.
#pragma once
#include "app/ui/dialogs/DialogWindow.h"

namespace vorlix {

class UI_TitlePopup : public DialogWindow {
 public:
  void Init();
  // The action runs before the popup is closed.
  void ShowPopup(const std::string& title, const std::string& message, const std::string& button, float scale,
                 Action<> action);
  void ShowDialog(const std::string& title, const std::string& message, const std::string& button0,
                  const std::string& button1, float scale, Action<int> action);
  void ClosePopup();
  void SetButtoColor(int index, Colour colour);
  static void Describe(Description<UI_TitlePopup>& type);

 protected:
  Object& GetWindow() const override { return *m_winRoot; }

 private:
  struct Item {
    Ref<Button> button;
    Ref<Text> text;
    float fontSize = 0;
  };
  void SetTexts(const std::string& title, const std::string& message, std::initializer_list<std::string> buttons,
                float scale);
  /// Closes after the action, unless that has shown the next message here.
  void Press(const Action<>& action);

  Child<> m_winRoot{this, "WindowPopup"}, m_buttonRoot{this, "WindowPopup/ButtonRoot"};
  Child<Text> text_Title{this, "WindowPopup/Title"}, text_Message{this, "WindowPopup/Message"};
  float fontSize_text_Title = 0, fontSize_text_Message = 0;
  std::vector<Item> btn_Buttons;
  int m_messageCount = 0;
};

}  // namespace vorlix
