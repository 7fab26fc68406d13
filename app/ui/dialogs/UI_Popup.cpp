#include "app/ui/dialogs/UI_Popup.h"

#include <algorithm>

#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/ui/controls/UI_PointerEvent.h"
#include "app/ui/dialogs/UI_SeeMorePage.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"

namespace vorlix {

constexpr float c_msgSize = 72, c_btnSize = 38, c_infosize = 42;
constexpr Colour White{1, 1, 1, 1}, Red{1, 0, 0, 1};

// ---- Buttons

void UI_Popup::PopUpItemButton::Init(Object& go) {
  button = go.Get<Button>();
  text = go.GetBelow<Text>(true);
  pointerEvent = &go.GetOrAdd<UI_PointerEvent>();
  ownPressedColor = button->GetColours().Pressed;
  go.Get<Image>()->GetOwnMaterial().SetShader("Button");
  go.SetActive(false);
}

void UI_Popup::PopUpItemButton::Paint(Colour textColour, Colour edge, Colour pressed) const {
  text->SetColour(textColour);
  button->Get<Image>()->GetOwnMaterial().SetColour("_EdgeColor", edge);
  ColourBlock colours = button->GetColours();
  colours.Pressed = pressed;
  button->SetColours(colours);
}

void UI_Popup::SetButtonColor(int index, Colour text, Colour pressedEdge, Colour pressedText,
                              Colour pressedBackground) {
  auto& item = GetButton(index);
  m_shown.isDangerous[index % 2] = text == Red;
  m_isPainted[index % 2] = true;
  item.Paint(text, text, item.ownPressedColor);
  item.pointerEvent->SetOnPointerUpEvent({this, [=, this] {
                                            auto& one = GetButton(index);
                                            one.Paint(text, text, one.ownPressedColor);
                                          }});
  item.pointerEvent->SetOnPointerDownEvent(
      {this, [=, this] { GetButton(index).Paint(pressedText, pressedEdge, pressedBackground); }});
}

void UI_Popup::SetButtonColor_Original(int index) {
  SetButtonColor(index, White, White, White, m_originalPressedColor);
}
void UI_Popup::SetButtonColor_Dangerious(int index) { SetButtonColor(index, Red, Red, White, Red); }

void UI_Popup::ResetButtonColors() {
  for (int index : {0, 1}) SetButtonColor_Original(index);
}

// ---- Messages

void UI_Popup::Init() {
  m_buttons.resize(m_btns.size());
  for (size_t i = 0; i < m_btns.size(); ++i) m_buttons[i].Init(m_btns[i]);
  ResetButtonColors();
  GetButton(2).Paint(White, White, GetButton(2).ownPressedColor);
}

void UI_Popup::SetMessage(const std::string& message, bool isReport, float scale) {
  SetActive(true);
  if (!isReport)  // an earlier message's figures aren't this one's
    for (auto* part : {&m_reportRoot, &m_durRoot, &m_lineRoot}) (*part)->SetActive(false);
  m_shown.message = message, m_shown.scale = scale, m_shown.isReport = isReport;
  m_msgText->GetRectangle().SetSizeDelta({-200, isReport ? 340 : 520});
  SetScaled(*m_msgText, message, c_msgSize, scale);
  FitWindow(isReport);
}

/// A line of text needs no page.
void UI_Popup::FitWindow(bool isReport) {
  constexpr float Height = 760, Room = 520, Least = 280, Margin = 80, Top = -20;
  const float wanted = m_msgText->GetPreferredHeight() + 2 * Margin;
  const float spare = isReport ? 0 : Room - std::clamp(wanted, Least, Room);
  Rectangle::Of(*m_winRoot)->SetHeight(Height - spare);
  auto& text = m_msgText->GetRectangle();
  text.SetPosition({text.GetPosition().x, Top + spare / 2});  // in the middle of what's left
}

void UI_Popup::PreferFirst() { EventSystem::Select(&m_btns[0]); }

void UI_Popup::ChangeMessage(const std::string& message) { m_msgText->SetText(m_shown.message = message); }

void UI_Popup::SetButtons(const std::array<std::string, 3>& texts, float scale) {
  m_shown.buttons = texts;
  for (size_t i = 0; i < texts.size(); ++i) {
    SetScaled(*m_buttons[i].text, texts[i], c_btnSize, scale);
    m_btns[i].SetActive(i == 0 || !texts[i].empty());
  }
}

void UI_Popup::Show(Action<int> action) {
  // A message that came before this one may still have been open, with a warning of its own.
  for (int index : {0, 1}) {
    if (!m_isPainted[index]) SetButtonColor_Original(index);
    m_isPainted[index] = false;
  }
  m_shown.action = std::move(action);
  RunShowOpen();
  // Enter says yes, unless that would lose something, and reaches nothing below.
  const size_t yes = m_btns[2].IsActive() ? 2 : m_btns[1].IsActive() && !m_shown.isDangerous[1] ? 1 : 0;
  EventSystem::Select(&m_btns[yes]);
}

void UI_Popup::ShowPopup(const std::string& message, const std::string& button, float scale, Action<int> action) {
  ShowDialog(message, button, "", scale, std::move(action));
}

void UI_Popup::ShowDialog(const std::string& message, const std::string& button0, const std::string& button1,
                          float scale, Action<int> action) {
  ShowChoice(message, {button0, button1, ""}, scale, std::move(action));
}

void UI_Popup::ShowChoice(const std::string& message, const std::array<std::string, 3>& buttons, float scale,
                          Action<int> action) {
  SetMessage(message, false, scale);
  SetButtons(buttons, scale);
  Show(std::move(action));
}

void UI_Popup::SetFinishGameMessage(const std::string& message, const std::string& button0, const std::string& button1,
                                    const std::string& duration, int coins, int bonus, const std::string& info,
                                    float scale, Action<int> action) {
  SetMessage(message, true, scale);
  m_durText->SetText(duration);
  m_coinRoot->SetActive(coins > 0);
  m_coinText->SetText("+" + std::to_string(coins));
  m_bonuRoot->SetActive(bonus > 0);
  m_infoText->SetActive(bonus > 0);
  m_bonuText->SetText("+" + std::to_string(bonus));
  if (bonus > 0) SetScaled(*m_infoText, info, c_infosize, scale);
  SetButtons({button0, button1, ""}, scale);
  ShowReport(coins > 0 || bonus > 0);
  Show(std::move(action));
}

void UI_Popup::ShowReport(bool hasLine) {
  m_shown.hasLine = hasLine;
  m_reportRoot->SetActive(true);
  m_durRoot->SetActive(true);
  m_lineRoot->SetActive(hasLine);
}

void UI_Popup::ShowFinishGame() {
  SetActive(true);
  RunShowOpen();
}

void UI_Popup::ClosePopup() {
  SetActive(false);
  ResetButtonColors();
  for (size_t index : {1, 2}) m_btns[index].SetActive(false);
  for (auto* part : {&m_reportRoot, &m_durRoot, &m_lineRoot}) (*part)->SetActive(false);
}

void UI_Popup::Withdraw(const std::string& message) {
  if (IsActive() && m_shown.message == message) ClosePopup();
}

void UI_Popup::OnCheckClick(int index) {
  auto action = m_shown.action;
  ClosePopup();
  action(index);
}

bool UI_Popup::Dismiss() {
  if (!IsActive()) return false;
  const auto says = [this](size_t index, std::initializer_list<const char*> keys) {
    return std::ranges::any_of(keys, [&](auto* key) { return m_shown.buttons[index] == TextOf(key); });
  };
  if (!m_btns[1].IsActive()) {
    if (says(0, {"BTN_LABEL_RETRY", "BTN_LABEL_DOWNLOAD_NOW", "BTN_LABEL_GOOGLEPLAY"})) return false;
    const std::string message = m_shown.message;
    OnCheckClick(0);
    return !IsActive() || m_shown.message != message;  // one that comes back can't be dismissed
  }
  // "Go on" at the left stays where one is; at the right it leads somewhere.
  if (says(0, {"BTN_LABEL_CANCEL", "BTN_LABEL_NO", "BTN_LABEL_BACK", "BTN_LABEL_CONT"}))
    OnCheckClick(0);
  else if (says(1, {"BTN_LABEL_CANCEL", "BTN_LABEL_NO"}))
    OnCheckClick(1);
  return true;
}

std::optional<UI_Popup::Shown> UI_Popup::GetShown() const { return IsActive() ? std::optional(m_shown) : std::nullopt; }

void UI_Popup::ShowAgain(const Shown& shown) {
  for (int index : {0, 1})
    if (shown.isDangerous[index]) SetButtonColor_Dangerious(index);
  SetMessage(shown.message, shown.isReport, shown.scale);
  SetButtons(shown.buttons, shown.scale);
  if (shown.isReport) ShowReport(shown.hasLine);
  Show(shown.action);
}

// ---- Pages of their own

Object* UI_Popup::OpenPage(const std::string& name) const {
  auto page = VorlixSystem::Resource->GetUI(name);
  if (!page) return nullptr;
  Object& made = page->Make(GetObject().GetParent()->Find("DynamicUI"));
  Rectangle::AddTo(made).Fill();
  return &made;
}

void UI_Popup::ShowScrollRoleInfoUI(const std::string& title, const std::string& subtitle, const std::string& content,
                                    float scale) {
  auto* page = OpenPage("popupinfo");
  if (!page) return Log::Error("260!");
  page->Find("Bg/Close")->Get<Button>()->Clicked.Add({page, &Object::Destroy});
  for (auto& [name, value] :
       {std::pair("Route name", title), {"Route subtitle", subtitle}, {"Route Description", content}}) {
    auto& text = *page->Find("Bg/Scroll View/Viewport/Content")->Find(name)->Get<Text>();
    text.SetText(value);
    text.SetFontSize(std::trunc(text.GetFontSize() * scale));
  }
}

void UI_Popup::ShowTable_SeeMore(const std::string& title, const std::string& content) {
  auto* page = OpenPage("table_seeMore");
  if (!page) return;
  auto& view = *page->Get<UI_SeeMorePage>();
  view.Init();
  view.SetTitle(title);
  view.SetDescription(content);
}

void UI_Popup::Describe(Description<UI_Popup>& type) {
  type.Base<DialogWindow>()
      .Offers<&UI_Popup::m_originalPressedColor, &UI_Popup::Init, &UI_Popup::ShowPopup, &UI_Popup::ShowDialog,
              &UI_Popup::SetFinishGameMessage, &UI_Popup::ShowFinishGame, &UI_Popup::OnCheckClick,
              &UI_Popup::ClosePopup, &UI_Popup::ResetButtonColors, &UI_Popup::SetButtonColor_Original,
              &UI_Popup::SetButtonColor_Dangerious, &UI_Popup::SetButtonColor, &UI_Popup::ShowScrollRoleInfoUI,
              &UI_Popup::ShowTable_SeeMore>();
}
static const Registered<UI_PointerEvent, UI_Popup> registered;

}  // namespace vorlix
