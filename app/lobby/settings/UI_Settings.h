// All settings on one page. What each does is decided by `SettingsPage`.
#pragma once
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// A setting with a few values: the whole line opens the list of them.
class SettingChoice : public Component {
 public:
  void SetValue(const std::string& text) { m_value.Set(text); }
  void SetAction(Action<> action) { m_button->Clicked.Set(std::move(action)); }
  static void Describe(Description<SettingChoice>& type);

 private:
  ScaledText m_value{this, "Text"};
  Child<Button> m_button{this, "btn"};
};

class UI_Settings : public Component {
 public:
  Child<SettingChoice> Language{this, "Scroll View/Viewport/Content/Language"},
      DisplayUnits{this, "Scroll View/Viewport/Content/DisplayUnits"},
      GraphicsQuality{this, "Scroll View/Viewport/Content/GraphicsQuality"},
      Light{this, "Scroll View/Viewport/Content/Light"},
      AvatarVisible{this, "Scroll View/Viewport/Content/AvatarVisible"},
      Display{this, "Scroll View/Viewport/Content/Display"};
  Child<Button> Home{this, "BTN_LABEL_HOME"},
      Storage{this, "Scroll View/Viewport/Content/RouteResourceStorage/btn_Manage"},
      PrivacyPolicy{this, "Scroll View/Viewport/Content/PrivacyPolicy/btn_View"},
      TermsOfUse{this, "Scroll View/Viewport/Content/TermsOfUse/btn_View"},
      FeedBack{this, "Scroll View/Viewport/Content/UserFeedback/btn_MailUs"},
      TrademarkNotices{this, "Scroll View/Viewport/Content/TrademarkNotices/btn_View"};

  /// From 0 to 1; the action hears of each change.
  void InitMusic(float volume, Action<float> action) { InitVolume(*m_music, *m_musicText, volume, std::move(action)); }
  void InitSound(float volume, Action<float> action) { InitVolume(*m_sound, *m_soundText, volume, std::move(action)); }
  void InitAutoPair(bool isOn, Action<bool> action);
  /// An empty one is still being measured.
  void SetTotalSize(const std::string& size);
  void SetVersionValue(const std::string& text) { m_version->SetText(text); }
  void Close() { GetObject().Destroy(); }
  static void Describe(Description<UI_Settings>& type);

 private:
  static void InitVolume(Slider& slider, Text& text, float volume, Action<float> action);

  Child<Slider> m_music{this, "Scroll View/Viewport/Content/Music/Slider"},
      m_sound{this, "Scroll View/Viewport/Content/SoundEffect/Slider"};
  Child<Text> m_musicText{this, "Scroll View/Viewport/Content/Music/Text"},
      m_soundText{this, "Scroll View/Viewport/Content/SoundEffect/Text"},
      m_version{this, "Scroll View/Viewport/Content/Version/text_Version"};
  Child<Toggle> m_autoPair{this, "Scroll View/Viewport/Content/AutoPairDevice/Toggle/Open"};
  ScaledText m_totalSize{this, "Scroll View/Viewport/Content/RouteResourceStorage/Layout/text_totalSize"};
  Child<> m_calculating{this, "Scroll View/Viewport/Content/RouteResourceStorage/Layout/ROUTE_STATE_CALCULATING"};
};

}  // namespace vorlix
