#include "app/hud/SmallPanels.h"

#include "engine/base/Numbers.h"
#include "engine/ui/Canvas.h"

namespace vorlix {

void RideUI_TextMessage::ShowTextEvent(const std::string& message, float scale) {
  m_showing.Stop();
  text_ShowMessage->SetText(message);
  text_ShowMessage->SetFontSize(float(ScaledFontSize(m_fontSize, scale)));
  FadeIn(text_ShowMessage->GetObject());
  m_showing = CloseLater();
}
Step RideUI_TextMessage::CloseLater() {
  co_await Seconds(showTime);
  text_ShowMessage->SetActive(false);
}

void RideUI_TopInfo::SetTime(const std::string& value, float scale) {
  text_Time->SetText(value);
  text_Time->SetFontSize(float(ScaledFontSize(m_fontSize, scale)));
}

// ---- Films

void RideUI_VideoRoute::Init() {
  if (auto* sample = Find("VideoDisplay")) sample->Destroy();
  _videoImg->SetActive(true);
}

const std::shared_ptr<RenderTarget>& RideUI_VideoRoute::GetAvatarRenderTex() {
  const Vec2 screen = Canvas::GetScreenSize();
  if (!_avatarTex) SetAvatarRenderTex(std::make_shared<RenderTarget>(int(screen.x), int(screen.y)));
  return _avatarTex;
}
void RideUI_VideoRoute::SetAvatarRenderTex(std::shared_ptr<RenderTarget> target) {
  _avatarTex = std::move(target);
  _avatarImg->SetTexture(_avatarTex ? _avatarTex->Picture() : nullptr);
}
void RideUI_VideoRoute::SetVideoTexture(TexturePtr picture) { _videoImg->SetTexture(std::move(picture)); }

void RideUI_VideoRoute::OnCompleted(int width, int height) {
  if (width > 0 && height > 0) _videoFitter->Set(AspectFitter::Mode::EnvelopeParent, float(width) / float(height));
}

// ---- Voices

void RideUI_VoiceChat::Show(bool isMute) {
  IsMute = isMute;
  m_background->SetSprite(isMute ? m_MuteBtn : m_OnBtn);
  m_icon->SetSprite(isMute ? m_MuteImage : m_OnImage);
}

// ---- Descriptions

void RideUI_Start::Describe(Description<RideUI_Start>& type) {
  type.Base<RidePanel>().Offers<&RideUI_Start::Init, &RideUI_Start::InitStartEvent>();
}
void RideUI_TextMessage::Describe(Description<RideUI_TextMessage>& type) {
  using T = RideUI_TextMessage;
  type.Base<RidePanel>().Offers<&T::showTime, &T::Init, &T::ShowTextEvent, &T::IsShowingMessage>();
}
void RideUI_TopInfo::Describe(Description<RideUI_TopInfo>& type) {
  type.Base<RidePanel>().Offers<&RideUI_TopInfo::Init, &RideUI_TopInfo::SetTime>();
}
void RideUI_VideoRoute::Describe(Description<RideUI_VideoRoute>& type) {
  type.Base<RidePanel>().Offers<&RideUI_VideoRoute::Init, &RideUI_VideoRoute::OnCompleted>();
}
void RideUI_VoiceChat::Describe(Description<RideUI_VoiceChat>& type) {
  using T = RideUI_VoiceChat;
  type.Base<RidePanel>()
      .Offers<&T::m_OnBtn, &T::m_OnImage, &T::m_MuteBtn, &T::m_MuteImage, &T::InitBtn_VoiceChat, &T::MuteVoiceChat,
              &T::OpenVoiceChat, &T::IsNowMute>();
}
static const Registered<RideUI_Start, RideUI_TextMessage, RideUI_TopInfo, RideUI_VideoRoute, RideUI_VoiceChat>
    registered;

}  // namespace vorlix
