#pragma once
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// Greets the member, who picks a game server here and goes on to the lobby.
class Page_SelectServer : public Component {
 public:
  void Init();
  void SetServerBtn(const std::string& name, int ping);
  void SetServerBtn(const std::string& name) { m_textServerName->SetText(name); }
  void SetServerBtn(float r, float g, float b, float a) { m_stateImg->SetColour({r, g, b, a}); }
  /// How good the line to it is.
  static Colour GetServerColor(int ping);
  void SetHelloText(const std::string& text, float scale) { m_textHello.Set(text, scale); }
  void SetVersionText(const std::string& version) { m_textVersion->SetText(version); }
  void SetAvatarTexture(TexturePtr texture) { m_avatar->SetTexture(std::move(texture)); }
  /// Where the member's rider stands. It's let go with the page.
  Object* GetCharTran() const { return m_char.Get(); }
  void SetCharPosition(int avatarGender);

  void InitBtnBack(Action<> action) { m_btnBack->Clicked.Add(std::move(action)); }
  void InitBtnServer(Action<> action) { m_btnServer->Clicked.Add(std::move(action)); }
  void InitBtnReady(Action<> action) { m_btnReady->Clicked.Add(std::move(action)); }

  void OnDestroyed() override;
  static void Describe(Description<Page_SelectServer>& type);

 private:
  Child<Button> m_btnServer{this, "Btn_Server"}, m_btnBack{this, "Btn_Back"}, m_btnReady{this, "Btn_Ready"};
  Child<Text> m_textServerName{this, "Btn_Server/Text_Name"};
  Child<Image> m_stateImg{this, "Btn_Server/State"};
  ScaledText m_textHello{this, "Text_Hello"};
  Child<Text> m_textVersion{this, "Version"};
  Child<RawImage> m_avatar{this, "Avatar"};
  Child<> m_char{this, "Char"};
};

}  // namespace vorlix
