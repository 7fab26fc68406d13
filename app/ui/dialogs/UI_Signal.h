// The short message that goes by itself. There's one, and a new text replaces it.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

class UI_Signal : public Component {
 public:
  void ShowSignal(const std::string& message, float seconds);
  void ShowWelldone(const std::string& message, float seconds);
  /// With 0 seconds it stays until the next message or `CloseSignal`.
  void ShowLoading(const std::string& message, float seconds);
  void ShowWaitTime(float seconds);
  Step RunShow(float seconds);
  void CloseSignal() { SetActive(false); }
  static void Describe(Description<UI_Signal>& type);

 private:
  void SetMessage(const std::string& message, bool isWelldone, bool isLoading);
  void Show();

  Child<Text> m_message{this, "Window/Message"};
  Child<> m_welldone{this, "Window/Welldone"}, m_loading{this, "Window/Loading"};
  float FontSize = 60;
};

}  // namespace vorlix
