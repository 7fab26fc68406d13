// The message that everyone shares: one window with up to three buttons. There's no queue, the newest message wins.
#pragma once
#include <optional>

#include "app/ui/dialogs/DialogWindow.h"

namespace vorlix {

class UI_PointerEvent;

class UI_Popup : public DialogWindow {
 public:
  void Init();
  /// The action hears which button was pressed, 0 or 1, once the popup is closed: it may show the next message.
  void ShowPopup(const std::string& message, const std::string& button, float scale, Action<int> action);
  void ShowDialog(const std::string& message, const std::string& button0, const std::string& button1, float scale,
                  Action<int> action);
  /// With a third answer. Enter takes the last one.
  void ShowChoice(const std::string& message, const std::array<std::string, 3>& buttons, float scale,
                  Action<int> action);
  /// How a ride went. Without coins or a bonus their rows aren't there; neither is a second button without a text.
  void SetFinishGameMessage(const std::string& message, const std::string& button0, const std::string& button1,
                            const std::string& duration, int coins, int bonus, const std::string& info, float scale,
                            Action<int> action);
  void ShowFinishGame();
  /// Other words in the message that's open, as a download tells how far it is.
  void ChangeMessage(const std::string& message);
  void ClosePopup();
  /// Nobody has to answer any more, if that's still the message.
  void Withdraw(const std::string& message);
  void OnCheckClick(int index);
  /// Escape says no to a question, leaves one alone that must be answered, and takes the only button of what just tells
  /// something. False when nothing is open, or when the app can't do without what the button does: "Try again".
  bool Dismiss();
  /// Enter then takes the first button of the message that's open.
  void PreferFirst();

  /// For messages that come in between: what is showing, to be shown again later. None when it's closed.
  struct Shown {
    std::string message;
    std::array<std::string, 3> buttons;
    bool isDangerous[2] = {false, false};
    bool isReport = false, hasLine = false;  // its figures stay as they are
    float scale = 1;
    Action<int> action;
  };
  std::optional<Shown> GetShown() const;
  void ShowAgain(const Shown& shown);

  // The colours of a button, until the popup closes: callers warn of a choice that destroys something.
  void ResetButtonColors();
  void SetButtonColor_Original(int index);
  void SetButtonColor_Dangerious(int index);
  void SetButtonColor(int index, Colour text, Colour pressedEdge, Colour pressedText, Colour pressedBackground);

  /// Pages of their own, in front of the others.
  void ShowScrollRoleInfoUI(const std::string& title, const std::string& subtitle, const std::string& content,
                            float scale);
  void ShowTable_SeeMore(const std::string& title, const std::string& content);
  static void Describe(Description<UI_Popup>& type);

 protected:
  Object& GetWindow() const override { return *m_winRoot; }

 private:
  struct PopUpItemButton {
    Ref<Button> button;
    Ref<Text> text;
    Ref<UI_PointerEvent> pointerEvent;
    Colour ownPressedColor;
    void Init(Object& go);
    void Paint(Colour text, Colour edge, Colour pressed) const;
  };
  PopUpItemButton& GetButton(int index) { return m_buttons.at(size_t(index)); }
  void FitWindow(bool isReport);
  void SetMessage(const std::string& message, bool isReport, float scale);
  void SetButtons(const std::array<std::string, 3>& texts, float scale);
  void ShowReport(bool hasLine);
  void Show(Action<int> action);
  Object* OpenPage(const std::string& name) const;

  Child<> m_winRoot{this, "WindowPopup"};
  Child<Text> m_msgText{this, "WindowPopup/Message"};
  Children<> m_btns{this, "WindowPopup/ButtonRoot/Button{0}", 0, 3};
  Child<> m_reportRoot{this, "WindowPopup/Report"}, m_lineRoot{this, "WindowPopup/Report/Line"};
  Child<> m_durRoot{this, "WindowPopup/Report/Row/Duration"};
  Child<> m_coinRoot{this, "WindowPopup/Report/Row/Coin"}, m_bonuRoot{this, "WindowPopup/Report/Row/Bonus"};
  Child<Text> m_durText{this, "WindowPopup/Report/Row/Duration/Text"};
  Child<Text> m_coinText{this, "WindowPopup/Report/Row/Coin/Text"};
  Child<Text> m_bonuText{this, "WindowPopup/Report/Row/Bonus/Text"}, m_infoText{this, "WindowPopup/Report/Info"};
  StyleColour m_originalPressedColor;

  std::vector<PopUpItemButton> m_buttons;
  bool m_isPainted[2] = {false, false};  // since the last message
  Shown m_shown;
};

}  // namespace vorlix
