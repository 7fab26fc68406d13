#include "app/ui/dialogs/UI_Signal.h"

#include "app/core/language/LanguageManager.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

void UI_Signal::SetMessage(const std::string& message, bool isWelldone, bool isLoading) {
  m_message->SetText(message);
  m_message->SetFontSize(float(ScaledFontSize(FontSize, LanguageManager::Instance().GetNowTextScale())));
  m_welldone->SetActive(isWelldone);
  m_loading->SetActive(isLoading);
}

void UI_Signal::ShowSignal(const std::string& message, float seconds) {
  SetMessage(message, false, false);
  ShowWaitTime(seconds);
}

void UI_Signal::ShowWelldone(const std::string& message, float seconds) {
  SetMessage(message, true, false);
  ShowWaitTime(seconds);
}

void UI_Signal::ShowLoading(const std::string& message, float seconds) {
  SetMessage(message, false, true);
  seconds > 0 ? ShowWaitTime(seconds) : Show();
}

/// Whatever was to end the last message is forgotten.
void UI_Signal::Show() {
  StopSteps();
  SetActive(true);
}

void UI_Signal::ShowWaitTime(float seconds) {
  Show();
  RunShow(seconds);
}

Step UI_Signal::RunShow(float seconds) {
  co_await Seconds(seconds);
  CloseSignal();
}

void UI_Signal::Describe(Description<UI_Signal>& type) {
  type.Offers<&UI_Signal::FontSize, &UI_Signal::ShowSignal, &UI_Signal::ShowWelldone, &UI_Signal::ShowLoading,
              &UI_Signal::ShowWaitTime, &UI_Signal::CloseSignal>();
}
static const Registered<UI_Signal> registered;

}  // namespace vorlix
