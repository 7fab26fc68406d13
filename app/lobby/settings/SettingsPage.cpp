#include "app/lobby/settings/SettingsPage.h"

#include "app/core/C_SoundManager.h"
#include "app/core/GraphicsQuality.h"
#include "app/core/MemberInfo.h"
#include "app/core/Options.h"
#include "app/core/ThisComputer.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/ResourceDownload.h"
#include "app/core/resources/VorlixResource.h"
#include "app/devices/BleManager.h"
#include "app/lobby/hall/UI_NewLobby.h"
#include "app/lobby/settings/DesktopScreen.h"
#include "app/lobby/settings/StoredRoutes.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/Entrance.h"
#include "app/ui/lists/UI_MenuList.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/Config.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"

namespace vorlix {

static std::string Recommended(std::string text, bool isRecommended) {
  return isRecommended ? text + " (" + TextOf("OPTION_RECOMM") + ")" : text;
}
static std::string LevelText(int level) {
  return Recommended(TextOf(GraphicsQuality::QualityLevelDefine[level]), level == QulityJudge::GetLevel());
}

// The texts of each setting's values, in their order.
using Names = std::vector<std::string>;
static Names UnitNames() { return {TextOf("DATA_UNIT_MET"), TextOf("DATA_UNIT_IMP")}; }
static Names AvatarNames() { return {TextOf("MODE_SHOW"), TextOf("MODE_HIDDEN")}; }
static Names LightNames() {
  const bool isSlow = QulityJudge::GetLevel() <= 1;  // lamps cost time
  return {TextOf("MODE_AUTO"), Recommended(TextOf("MODE_DAY"), isSlow), TextOf("MODE_NIGHT")};
}
static Names DisplayNames() {
  return {TextOf("DISPLAY_MODE_WINDOWED"), TextOf("DISPLAY_MODE_FULLSCREEN"), TextOf("DISPLAY_MODE_BORDERLESS")};
}
static const std::string& At(const Names& names, int value) {
  return names[size_t(std::clamp(value, 0, int(names.size()) - 1))];
}

static C_SoundManager* Sounds() { return World::FindFirst<C_SoundManager>(true); }

void SettingsPage::Open(Action<> onClosed) {
  auto& settings = VorlixSystem::System->DynamicPage("UI_Settings").GetOrAdd<SettingsPage>();
  settings.m_onClosed = std::move(onClosed);
  settings.ShowValues();
}

void SettingsPage::OnCreated() {
  using T = SettingsPage;
  auto& page = Page();
  page.InitBtnGraphics({this, &T::OnOpenSettingsGraphicsClick});
  page.InitBtnLanguage({this, &T::OnOpenSettingsLangClick});
  page.InitBtnDisplayUnits({this, &T::OnOpenSettingsDisplayUnitsClick});
  page.InitBtnDisplay({this, &T::OnOpenSettingsDisplayClick});
  page.InitBtnLight({this, &T::OnOpenSettingsLightClick});
  page.InitBtnAvatarVisible({this, &T::OnOpenSettingsAvatarVisibleClick});
  page.MusicSliderAction = {this, &T::OnSettingsMusicValueChanged};
  page.SoundSliderAction = {this, &T::OnSettingsSoundValueChanged};
  page.AutoPairAction = {this, &T::OnSettingsAutoPairChanged};
  page.InitBtnRouteResourceStorage({this, &T::OnRouteResourceStorageSectionInit}, &StoredRoutes::Open);
  page.InitBtnPrivacyPolicy([] { VorlixDomain::Instance()->OpenPage("APP_POLICY_URL"); });
  page.InitBtnTermsOfUse([] { VorlixDomain::Instance()->OpenPage("APP_TERMS_URL"); });
  page.InitBtnFeedBack([] { VorlixDomain::Instance()->OpenPage("APP_LETTER_URL"); });
  page.InitBtnTrademarkNotices({this, &T::OnOpenTrademarkNoticesClick});
  page.InitBtnHome({this, &T::OnSettingsHomeClick});

  if (auto* sounds = Sounds()) {
    page.InitMusicValue(sounds->GetMusicVolume());
    page.InitSoundValue(sounds->GetSoundVolume());
  }
  if (auto* devices = BleManager::Instance.Get()) page.InitAutoPairUI(devices->SettingsAutoConnect);
  const auto build = VorlixSystem::Resource->GetScriptObject<HotFixRecord>("HotFixRecord");
  page.SetVersionValue(GetAppVersion() + (build ? "  (" + build->Version + ")" : ""));
}

void SettingsPage::ShowValues() {
  auto& page = Page();
  const float scale = TextScale();
  page.SetLanguageValue(LanguageManager::Instance().GetNowTitle(), scale);
  page.SetGraphicsLevelText(LevelText(int(GraphicsQuality::NowQulityLevel)), scale);
  page.SetDisPlayUnitsText(At(UnitNames(), int(MemberInfo::Profile().DisplayUnit)), scale);
  page.SetDisplayValue(At(DisplayNames(), Options::GetDisPlayValue()), scale);
  page.SetLightValue(At(LightNames(), Options::GetLightValue()), scale);
  page.SetAvatarVisibleValue(At(AvatarNames(), Options::GetAvatarVisibleValue()), scale);
}

// ---- Choices

void SettingsPage::Pick(const std::vector<std::string>& names, int chosen, Action<int> onPicked) {
  auto& list = *VorlixSystem::System->MenuListUI;
  list.ShowList(names, TextScale(), chosen, {this, [this, onPicked](int index) {
                                               VorlixSystem::System->MenuListUI->CloseList();
                                               onPicked(index);
                                               ShowValues();
                                             }});
}

/// The best comes first.
void SettingsPage::OnOpenSettingsGraphicsClick() {
  Pick({LevelText(3), LevelText(2), LevelText(1), LevelText(0)}, 3 - int(GraphicsQuality::NowQulityLevel),
       [](int index) { GraphicsQuality::Choose(QualityLevel(3 - index)); });
}
void SettingsPage::OnOpenSettingsLightClick() {
  Pick(LightNames(), Options::GetLightValue(), [](int index) { Settings::SetInt(Options::Light, index); });
}
void SettingsPage::OnOpenSettingsAvatarVisibleClick() {
  Pick(AvatarNames(), Options::GetAvatarVisibleValue(), [](int index) { Settings::SetInt(Options::Avatar, index); });
}

void SettingsPage::OnOpenSettingsLangClick() {
  auto& texts = LanguageManager::Instance();
  VorlixSystem::System->MenuListUI->ShowList(texts.GetLangTitles(), texts.GetLangScales(), texts.GetNowIndex(),
                                             {this, &SettingsPage::OnLanguagePicked});
}

void SettingsPage::OnLanguagePicked(int index) {
  VorlixSystem::System->MenuListUI->CloseList();
  LanguageManager::Instance().SetLangType(index);
  ApplyLanguage();
  ShowValues();
  ProfileLangRequest request;
  request.MemberID = MemberInfo::ID();
  request.Lang = LanguageManager::Instance().GetNowLangKey();
  VorlixDomain::UpdateProfileLang(request);
}

void ApplyLanguage() {
  auto& texts = LanguageManager::Instance();
  const std::string key = fmt::format("Vorlix2_Lang_Picker_{}", MemberInfo::ID());
  // Where nobody has picked one, it's that of the computer.
  if (!texts.IsJustPicked && Settings::Has("Vorlix2_Lang_Picker")) texts.SetLangKey(Settings::GetText(key));
  texts.IsJustPicked = false;
  Settings::SetText(key, texts.GetNowLangKey());
}

static std::string UnitsKey() { return fmt::format("Vorlix2_Display_Unit_{}", MemberInfo::ID()); }

void SettingsPage::OnOpenSettingsDisplayUnitsClick() {
  Pick(UnitNames(), int(MemberInfo::Profile().DisplayUnit), [](int index) {
    Settings::SetInt(UnitsKey(), index);
    ApplyDisplayUnits();
  });
}
void ApplyDisplayUnits() {
  if (!MemberInfo::IsSetMyInfo()) return;
  // Older versions kept one choice for all members of a computer: whoever comes back first takes it over.
  constexpr std::string_view Shared = "Vorlix2_Display_Unit";
  if (Settings::Has(Shared)) {
    if (!Settings::Has(UnitsKey())) Settings::SetInt(UnitsKey(), Settings::GetInt(Shared));
    Settings::Delete(Shared);
  }
  if (Settings::Has(UnitsKey())) MemberInfo::Profile().DisplayUnit = UnitsType(Settings::GetInt(UnitsKey()) == 1);
}

void SettingsPage::OnOpenSettingsDisplayClick() {
  Pick(DisplayNames(), Options::GetDisPlayValue(), [](int index) {
    Settings::SetInt(Options::Window, index);
    auto& screen = VorlixSystem::System->GetObject().GetOrAdd<DesktopScreen>();
    screen.m_NowValue = index;
    screen.CheckDropdown();
  });
}

// ---- Sounds and devices

void SettingsPage::OnSettingsMusicValueChanged(float percent) {
  auto& sounds = *Sounds();
  sounds.ChangeMusic(std::clamp(percent / 100, 0.f, 1.f));
  sounds.ChangeMusicVolume();
  sounds.SaveConfig();
}
void SettingsPage::OnSettingsSoundValueChanged(float percent) {
  auto& sounds = *Sounds();
  sounds.ChangeSound(std::clamp(percent / 100, 0.f, 1.f));
  sounds.SaveConfig();
}
void SettingsPage::OnSettingsAutoPairChanged(bool isOn) {
  auto& devices = *BleManager::Instance;
  devices.SettingsAutoConnect = isOn;
  devices.SaveConfig();
  Page().InitAutoPairUI(isOn);
}

// ---- Routes on this computer

void SettingsPage::OnRouteResourceStorageSectionInit() {
  VorlixSystem::Route->OnTotalSizeChanged.Add({this, &SettingsPage::OnTotalSizeChanged});
  OnTotalSizeChanged();
}
void SettingsPage::OnTotalSizeChanged() {
  const Action<uint64_t> show{this,
                              [this](uint64_t bytes) { Page().RouteResourceStorage_SetTotalSize(TextScale(), bytes); }};
  show(0);
  StartOn(*this, VorlixSystem::Route->CalculateAllLocalRouteResourceSize(show));
}
void SettingsPage::OnClose_RouteResourceStorage() {
  StopSteps();
  if (VorlixSystem::Route) VorlixSystem::Route->OnTotalSizeChanged.Remove({this, &SettingsPage::OnTotalSizeChanged});
}

// ---- And away

void SettingsPage::OnOpenTrademarkNoticesClick() {
  auto& page = VorlixSystem::System->DynamicPage("UI_TrademarkNoticesPanel");
  page.Get<UI_TrademarkNotices>()->InitBtnBack({&page, &Object::Destroy});
}

void SettingsPage::OnSettingsHomeClick() {
  Page().Close();
  m_onClosed();
}

void SettingsPage::Describe(Description<SettingsPage>& type) { type.Needs<UI_Settings>(); }
static const Registered<SettingsPage> registered;
static const Entrance entrance(LobbyButton::Settings, [] {
  auto& lobby = *VorlixSystem::System->NewLobby;
  lobby.VideoOpen(false);  // nobody sees it behind the page
  SettingsPage::Open({&lobby, [&lobby] { lobby.VideoOpen(true); }});
});

}  // namespace vorlix
