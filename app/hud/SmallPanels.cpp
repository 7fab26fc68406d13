#include "app/hud/SmallPanels.h"

#include "engine/base/values/Numbers.h"
#include "engine/ui/Canvas.h"

namespace vorlix {

void RideUI_TextMessage::ShowTextEvent(const std::string& message, float scale) {
  m_showing.Stop();
  text_ShowMessage->SetText(message);
  text_ShowMessage->SetBestFit(float(ScaledFontSize(m_fontSize, scale)));  // a long one has two lines
  text_ShowMessage->SetActive(true);
  m_fade->FadeIn();
  m_showing = CloseLater();
}
Step RideUI_TextMessage::CloseLater() {
  constexpr double Fading = 0.3;
  co_await Seconds(showTime - Fading);
  m_fade->FadeOut();
  co_await Seconds(Fading);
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

void RideUI_VideoRoute::SetVideoPlayer(FilmPlayer& player) {
  m_player = player;
  _videoImg->SetTexture(player.GetPicture());
}

void RideUI_VideoRoute::OnCompleted(int width, int height) {
  if (width <= 0 || height <= 0) return;
  m_film = {width, height};
  _videoFitter->Set(AspectFitter::Mode::EnvelopeParent, float(width) / float(height));
  const Vec2 screen = Canvas::GetScreenSize();
  const float share = std::min(std::max(screen.x / m_film.x, screen.y / m_film.y), 1.f);
  if (m_player) m_player->SetPictureSize(int(std::lround(m_film.x * share)), int(std::lround(m_film.y * share)));
}

void RideUI_VideoRoute::SetCamera(Camera& camera) {
  m_camera = camera;
  camera.Background = Colour{0, 0, 0, 0};
  camera.Picture = GetAvatarRenderTex();
}

const std::shared_ptr<RenderTarget>& RideUI_VideoRoute::GetAvatarRenderTex() {
  constexpr int Samples = 4;  // a rider's edges on a film would be seen
  m_screen = Canvas::GetScreenSize();
  if (!_avatarTex) SetAvatarRenderTex(std::make_shared<RenderTarget>(int(m_screen.x), int(m_screen.y), Samples));
  return _avatarTex;
}
void RideUI_VideoRoute::SetAvatarRenderTex(std::shared_ptr<RenderTarget> target) {
  _avatarTex = std::move(target);
  _avatarImg->SetTexture(_avatarTex ? _avatarTex->Picture() : nullptr);
}

/// The window may get another shape at any time.
void RideUI_VideoRoute::OnFrame() {
  if (!m_camera || m_screen == Canvas::GetScreenSize()) return;
  _avatarTex.reset();
  SetCamera(*m_camera);
  OnCompleted(int(m_film.x), int(m_film.y));
}

void RideUI_VideoRoute::OnDestroyed() {
  if (m_camera) m_camera->Picture.reset();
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
