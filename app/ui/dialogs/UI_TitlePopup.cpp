#include "app/ui/dialogs/UI_TitlePopup.h"

namespace vorlix {

void UI_TitlePopup::Init() {
  fontSize_text_Title = text_Title->GetFontSize();
  fontSize_text_Message = text_Message->GetFontSize();
  btn_Buttons.clear();
  for (auto* child : m_buttonRoot->GetChildren()) {
    auto* text = child->Find("Text")->Get<Text>();
    btn_Buttons.push_back({child->Get<Button>(), text, text->GetFontSize()});
  }
}

void UI_TitlePopup::SetTexts(const std::string& title, const std::string& message,
                             std::initializer_list<std::string> buttons, float scale) {
  SetActive(true);
  ++m_messageCount;
  SetScaled(*text_Title, title, fontSize_text_Title, scale);
  SetScaled(*text_Message, message, fontSize_text_Message, scale);
  btn_Buttons.at(1).button->SetActive(false);
  auto* item = btn_Buttons.data();
  for (auto& text : buttons) {
    SetScaled(*item->text, text, item->fontSize, scale);
    item++->button->SetActive(true);
  }
  m_winRoot->Get<Rectangle>()->RebuildLayout();
  RunShowOpen();
}

void UI_TitlePopup::ShowPopup(const std::string& title, const std::string& message, const std::string& button,
                              float scale, Action<> action) {
  SetTexts(title, message, {button}, scale);
  btn_Buttons[0].button->Clicked.Set({this, [=, this] { Press(action); }});
}

void UI_TitlePopup::ShowDialog(const std::string& title, const std::string& message, const std::string& button0,
                               const std::string& button1, float scale, Action<int> action) {
  SetTexts(title, message, {button0, button1}, scale);
  for (size_t i = 0; i < btn_Buttons.size(); ++i)
    btn_Buttons[i].button->Clicked.Set({this, [=, this] { Press([=] { action(int(i)); }); }});
}

void UI_TitlePopup::Press(const Action<>& action) {
  const int count = m_messageCount;
  Guard("popup", [&] { action(); });
  if (count == m_messageCount) ClosePopup();
}

void UI_TitlePopup::ClosePopup() {
  SetActive(false);
  GetObject().Destroy();
}

void UI_TitlePopup::SetButtoColor(int index, Colour colour) {
  auto& item = btn_Buttons.at(size_t(index));
  item.button->Get<Image>()->SetColour(colour);
  item.text->SetColour(colour);
}

void UI_TitlePopup::Describe(Description<UI_TitlePopup>& type) {
  type.Base<DialogWindow>()
      .Offers<&UI_TitlePopup::Init, &UI_TitlePopup::ShowPopup, &UI_TitlePopup::ShowDialog, &UI_TitlePopup::ClosePopup,
              &UI_TitlePopup::SetButtoColor>();
}
static const Registered<UI_TitlePopup> registered;

}  // namespace vorlix
