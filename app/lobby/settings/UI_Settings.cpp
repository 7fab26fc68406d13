#include "app/lobby/settings/UI_Settings.h"

#include "app/world/routes/VorlixRoute.h"
#include "engine/base/Log.h"

namespace vorlix {

// ---- Volumes

static void ShowPercent(Text& text, float percent) { text.SetText(Format(percent, "0") + "%"); }

static void InitVolume(Slider& slider, Text& text, float volume, Action<float> onChanged) {
  slider.SetValueQuietly(volume * 100);
  ShowPercent(text, slider.GetValue());
  slider.Changed.Set(std::move(onChanged));
}
void UI_Settings::InitMusicValue(float volume) {
  InitVolume(*sld_Music, *text_MusicValue, volume, {this, &UI_Settings::MusicValueChanged});
}
void UI_Settings::InitSoundValue(float volume) {
  InitVolume(*sld_Sound, *text_SoundValue, volume, {this, &UI_Settings::SoundValueChanged});
}
void UI_Settings::MusicValueChanged(float percent) {
  ShowPercent(*text_MusicValue, percent);
  MusicSliderAction(percent);
}
void UI_Settings::SoundValueChanged(float percent) {
  ShowPercent(*text_SoundValue, percent);
  SoundSliderAction(percent);
}

// ---- Pairing

static void ShowOnly(Toggle& shown, Toggle& hidden) {
  const bool hasKeyboard = EventSystem::GetSelected() == &hidden.GetObject();
  shown.SetOnQuietly(true), hidden.SetOnQuietly(false);
  shown.SetActive(true), hidden.SetActive(false);
  if (hasKeyboard) EventSystem::Select(&shown.GetObject());
}
void UI_Settings::InitAutoPairUI(int isOn) {
  if (isOn == 1) ShowOnly(*toggle_AutoPairOpen, *toggle_AutoPairClose);
  if (isOn == 0) ShowOnly(*toggle_AutoPairClose, *toggle_AutoPairOpen);
  toggle_AutoPairOpen->Changed.Set({this, &UI_Settings::AutoPairOpenAction});
  toggle_AutoPairClose->Changed.Set({this, &UI_Settings::AutoPairCloseAction});
}
void UI_Settings::AutoPairOpenAction(bool) {
  Log::Info("Devices are no longer paired by themselves");
  AutoPairAction(false);
}
void UI_Settings::AutoPairCloseAction(bool) {
  Log::Info("Devices are paired by themselves");
  AutoPairAction(true);
}

// ---- Routes on this computer

void UI_Settings::InitBtnRouteResourceStorage(const Action<>& onReady, const Action<>& onPressed) {
  if (!btn_RouteResourceStorage->IsActive() || !btn_RouteResourceStorage->IsEnabled()) return;
  btn_RouteResourceStorage->Clicked.Add(onPressed);
  onReady();
}

void UI_Settings::RouteResourceStorage_SetTotalSize(float textScale, uint64_t bytes) {
  text_routeResource_totalSize.Set(bytes > 0 ? VorlixRoute::FormatFileSize(bytes) : "", textScale);
  ROUTE_STATE_CALCULATING->SetActive(bytes == 0);
}

std::string UI_Settings::GetSizeString(float megabytes) {
  if (megabytes < 0.1f) return "0MB";
  return megabytes > 1000 ? Format(megabytes * 0.001f, "0.##") + "GB" : Format(megabytes, "0.##") + "MB";
}

void UI_Settings::Describe(Description<UI_Settings>& type) {
  using T = UI_Settings;
  type.Offers<&T::MusicSliderAction, &T::SoundSliderAction, &T::AutoPairAction, &T::Open, &T::Close, &T::InitBtnHome,
              &T::InitBtnGraphics, &T::InitBtnDisplayUnits, &T::InitBtnLanguage, &T::InitBtnDisplay, &T::InitBtnLight,
              &T::InitBtnAvatarVisible, &T::InitBtnPrivacyPolicy, &T::InitBtnTermsOfUse, &T::InitBtnTrademarkNotices,
              &T::InitBtnFeedBack, &T::SetGraphicsLevelText, &T::SetDisPlayUnitsText, &T::SetLanguageValue,
              &T::SetDisplayValue, &T::SetLightValue, &T::SetAvatarVisibleValue, &T::SetVersionValue,
              &T::InitMusicValue, &T::InitSoundValue, &T::InitMusicSlider, &T::InitSoundSlider, &T::MusicValueChanged,
              &T::SoundValueChanged, &T::InitAutoPairUI, &T::InitAutoPairOpenToggle, &T::InitAutoPairCloseToggle,
              &T::AutoPairOpenAction, &T::AutoPairCloseAction, &T::InitBtnRouteResourceStorage,
              &T::RouteResourceStorage_SetTotalSize, &T::GetSizeString>();
}
void UI_TrademarkNotices::Describe(Description<UI_TrademarkNotices>& type) {
  type.Offers<&UI_TrademarkNotices::InitBtnBack>();
}
static const Registered<UI_Settings, UI_TrademarkNotices> registered;

}  // namespace vorlix
