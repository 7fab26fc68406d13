// The window about the line to the service: which server, how quick it answers, and what's wrong.
#pragma once
#include "app/ui/PingView.h"
#include "engine/scene/Child.h"

namespace vorlix {

class UI_NetState : public PingView {
 public:
  /// Nothing is known before the first answer.
  void Init();
  void Open() { SetActive(true); }
  void Close() { SetActive(false); }
  void SetNetLevel(const std::string& message, int ping, const std::string& server);
  Colour getPingColor(int ping) const { return IsOffline(ping) ? Colour() : GetColour(ping); }
  static void Describe(Description<UI_NetState>& type);

 private:
  void ShowOnline(bool isOnline);
  void ShowIcon(const Sprite& icon) override { m_netIcon->SetSprite(icon); }

  Child<Text> m_textServerName{this, "Window/Server"}, m_textPing{this, "Window/Ping/Value"},
      m_netMsg{this, "Window/Ping/Msg"};
  Child<> m_netUnit{this, "Window/Ping/Unit"}, m_netAlert{this, "Window/State/Alert"};
  Child<Image> m_netIcon{this, "Window/State/Icon"};
};

}  // namespace vorlix
