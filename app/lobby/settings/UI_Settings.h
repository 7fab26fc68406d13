// All settings on one page. What each does is decided by `SettingsPage`.
#pragma once
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class UI_Settings : public Component {
 public:
  // What hears of each change: volumes in percent, and whether devices are paired by themselves.
  Action<float> MusicSliderAction, SoundSliderAction;
  Action<bool> AutoPairAction;

  void Open() { SetActive(true); }
  void Close() { GetObject().Destroy(); }

  // ---- What a press does
  void InitBtnHome(Action<> action) { btn_Home->Clicked.Add(std::move(action)); }
  void InitBtnGraphics(Action<> action) { btn_Graphics->Clicked.Add(std::move(action)); }
  void InitBtnDisplayUnits(Action<> action) { btn_DisplayUnits->Clicked.Add(std::move(action)); }
  void InitBtnLanguage(Action<> action) { btn_Language->Clicked.Add(std::move(action)); }
  void InitBtnDisplay(Action<> action) { btn_DisPlay->Clicked.Add(std::move(action)); }
  void InitBtnLight(Action<> action) { btn_Light->Clicked.Add(std::move(action)); }
  void InitBtnAvatarVisible(Action<> action) { btn_AvatarVisible->Clicked.Add(std::move(action)); }
  void InitBtnPrivacyPolicy(Action<> action) { btn_PrivacyPolicy->Clicked.Add(std::move(action)); }
  void InitBtnTermsOfUse(Action<> action) { btn_TermsOfUse->Clicked.Add(std::move(action)); }
  void InitBtnTrademarkNotices(Action<> action) { btn_TrademarkNotices->Clicked.Add(std::move(action)); }
  void InitBtnFeedBack(Action<> action) { btn_FeedBack->Clicked.Add(std::move(action)); }

  // ---- What's chosen
  void SetGraphicsLevelText(const std::string& text, float scale) { text_GraphicsLevel.Set(text, scale); }
  void SetDisPlayUnitsText(const std::string& text, float scale) { text_DisplayUnits.Set(text, scale); }
  void SetLanguageValue(const std::string& text, float scale) { text_Language.Set(text, scale); }
  void SetDisplayValue(const std::string& text, float scale) { text_Display.Set(text, scale); }
  void SetLightValue(const std::string& text, float scale) { text_Light.Set(text, scale); }
  void SetAvatarVisibleValue(const std::string& text, float scale) { text_AvatarVisible.Set(text, scale); }
  void SetVersionValue(const std::string& text) { text_Version->SetText(text); }

  // ---- Volumes, from 0 to 1
  void InitMusicValue(float volume);
  void InitSoundValue(float volume);
  /// Beside the page's own: one more that hears of each change, in percent.
  void InitMusicSlider(Action<float> action) { sld_Music->Changed.Add(std::move(action)); }
  void InitSoundSlider(Action<float> action) { sld_Sound->Changed.Add(std::move(action)); }
  void MusicValueChanged(float percent);
  void SoundValueChanged(float percent);

  // ---- Pairing: one switch for each state, and only the one that holds is there
  /// 1 or 0; the switches stay as they are for anything else.
  void InitAutoPairUI(int isOn);
  void InitAutoPairOpenToggle(Action<bool> action) { toggle_AutoPairOpen->Changed.Add(std::move(action)); }
  void InitAutoPairCloseToggle(Action<bool> action) { toggle_AutoPairClose->Changed.Add(std::move(action)); }
  void AutoPairOpenAction(bool);
  void AutoPairCloseAction(bool);

  // ---- Routes on this computer
  /// The second action is for the button; the first one runs at once. Without the button neither does.
  void InitBtnRouteResourceStorage(const Action<>& onReady, const Action<>& onPressed);
  /// 0 is still being measured.
  void RouteResourceStorage_SetTotalSize(float textScale, uint64_t bytes);
  static std::string GetSizeString(float megabytes);
  static void Describe(Description<UI_Settings>& type);

 private:
  Child<Button> btn_Home{this, "BTN_LABEL_HOME"},
      btn_Graphics{this, "Scroll View/Viewport/Content/GraphicsQuality/btn"},
      btn_DisplayUnits{this, "Scroll View/Viewport/Content/DisplayUnits/btn"},
      btn_Language{this, "Scroll View/Viewport/Content/Language/btn"},
      btn_DisPlay{this, "Scroll View/Viewport/Content/Display/btn"},
      btn_Light{this, "Scroll View/Viewport/Content/Light/btn"},
      btn_AvatarVisible{this, "Scroll View/Viewport/Content/AvatarVisible/btn"},
      btn_RouteResourceStorage{this, "Scroll View/Viewport/Content/RouteResourceStorage/btn_Manage"},
      btn_PrivacyPolicy{this, "Scroll View/Viewport/Content/PrivacyPolicy/btn_View"},
      btn_TermsOfUse{this, "Scroll View/Viewport/Content/TermsOfUse/btn_View"},
      btn_FeedBack{this, "Scroll View/Viewport/Content/UserFeedback/btn_MailUs"},
      btn_TrademarkNotices{this, "Scroll View/Viewport/Content/TrademarkNotices/btn_View"};
  Child<Slider> sld_Music{this, "Scroll View/Viewport/Content/Music/Slider"},
      sld_Sound{this, "Scroll View/Viewport/Content/SoundEffect/Slider"};
  Child<Toggle> toggle_AutoPairOpen{this, "Scroll View/Viewport/Content/AutoPairDevice/Toggle/Open"},
      toggle_AutoPairClose{this, "Scroll View/Viewport/Content/AutoPairDevice/Toggle/Close"};
  Child<Text> text_MusicValue{this, "Scroll View/Viewport/Content/Music/Text"},
      text_SoundValue{this, "Scroll View/Viewport/Content/SoundEffect/Text"},
      text_Version{this, "Scroll View/Viewport/Content/Version/text_Version"};
  ScaledText text_GraphicsLevel{this, "Scroll View/Viewport/Content/GraphicsQuality/Text"},
      text_DisplayUnits{this, "Scroll View/Viewport/Content/DisplayUnits/Text"},
      text_Language{this, "Scroll View/Viewport/Content/Language/Text"},
      text_Display{this, "Scroll View/Viewport/Content/Display/Text"},
      text_Light{this, "Scroll View/Viewport/Content/Light/Text"},
      text_AvatarVisible{this, "Scroll View/Viewport/Content/AvatarVisible/Text"},
      text_routeResource_totalSize{this, "Scroll View/Viewport/Content/RouteResourceStorage/Layout/text_totalSize"};
  Child<> ROUTE_STATE_CALCULATING{this,
                                  "Scroll View/Viewport/Content/RouteResourceStorage/Layout/ROUTE_STATE_CALCULATING"};
};

/// What the app names that belongs to others.
class UI_TrademarkNotices : public Component {
 public:
  void InitBtnBack(Action<> action) { btn_back->Clicked.Add(std::move(action)); }
  static void Describe(Description<UI_TrademarkNotices>& type);

 private:
  Child<Button> btn_back{this, "BTN_LABEL_BACK"};
};

}  // namespace vorlix
