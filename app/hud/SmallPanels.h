// Panels that show one thing each.
#pragma once
#include "app/hud/panel/RidePanel.h"
#include "app/ui/UITweens.h"
#include "engine/stage/Camera.h"
#include "engine/ui/Layout.h"
#include "engine/video/FilmPlayer.h"

namespace vorlix {

/// The button that starts a workout.
class RideUI_Start : public RidePanel {
 public:
  void Init() {}
  void InitStartEvent(Action<> action) { btn_Start->Clicked.Add(action); }
  static void Describe(Description<RideUI_Start>& type);

 private:
  Child<Button> btn_Start{this, "btn_Start"};
};

/// One line above the road, for five seconds. A new one takes its place at once.
class RideUI_TextMessage : public RidePanel {
 public:
  void Init() { m_fontSize = text_ShowMessage->GetFontSize(); }
  void ShowTextEvent(const std::string& message, float scale);
  bool IsShowingMessage() const { return text_ShowMessage->IsActiveInHierarchy() && text_ShowMessage->IsEnabled(); }
  /// Nobody takes the message away then, and it would be old when the panel is back.
  void OnDisabled() override { text_ShowMessage->SetActive(false); }
  static void Describe(Description<RideUI_TextMessage>& type);

 private:
  Step CloseLater();
  Child<Text> text_ShowMessage{this, "text_Message"};
  Child<UICanvasFadeTween> m_fade{this, "text_Message"};
  float m_fontSize = 0;
  int showTime = 5;  // seconds
  Step m_showing;
};

/// How long already.
class RideUI_TopInfo : public RidePanel {
 public:
  void Init() { m_fontSize = text_Time->GetFontSize(); }
  void SetTime(const std::string& value, float scale);
  static void Describe(Description<RideUI_TopInfo>& type);

 private:
  Child<Text> text_Time{this, "text_Time"};
  float m_fontSize = 0;
};

/// A filmed road, with the rider drawn over it.
class RideUI_VideoRoute : public RidePanel {
 public:
  void Init();
  void SetVideoPlayer(FilmPlayer& player);
  /// The film's size is known: it covers the whole screen, whatever the screen's shape is, and has no more pixels than
  /// that.
  void OnCompleted(int width, int height);
  /// From now on the camera draws here what stands before the film.
  void SetCamera(Camera& camera);
  /// As large as the screen. Made when it's first asked for.
  const std::shared_ptr<RenderTarget>& GetAvatarRenderTex();
  void SetAvatarRenderTex(std::shared_ptr<RenderTarget> target);

  void OnFrame() override;
  void OnDestroyed() override;
  static void Describe(Description<RideUI_VideoRoute>& type);

 private:
  Child<RawImage> _videoImg{this, "VideoRawImage"}, _avatarImg{this, "GameRawImage"};
  Child<AspectFitter> _videoFitter{this, "VideoRawImage"};
  std::shared_ptr<RenderTarget> _avatarTex;
  Ref<FilmPlayer> m_player;
  Ref<Camera> m_camera;
  Vec2 m_screen{0}, m_film{0};  // pixels
};

/// Whether the others hear the rider.
class RideUI_VoiceChat : public RidePanel {
 public:
  void InitBtn_VoiceChat(Action<> action) { m_button->Clicked.Add(action); }
  void MuteVoiceChat() { Show(true); }
  void OpenVoiceChat() { Show(false); }
  bool IsNowMute() const { return IsMute; }
  static void Describe(Description<RideUI_VoiceChat>& type);

 private:
  void Show(bool isMute);
  Child<Button> m_button{this, "Btn_VoiceChat"};
  Child<Image> m_background{this, "Btn_VoiceChat"}, m_icon{this, "Btn_VoiceChat/Image"};
  Sprite m_OnBtn, m_OnImage, m_MuteBtn, m_MuteImage;
  bool IsMute = false;
};

}  // namespace vorlix
