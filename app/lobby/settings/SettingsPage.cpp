#include "app/lobby/settings/SettingsPage.h"

#include "app/core/C_SoundManager.h"
#include "app/core/GraphicsQuality.h"
#include "app/core/MemberInfo.h"
#include "app/core/ThisComputer.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/ResourceDownload.h"
#include "app/core/resources/VorlixResource.h"
#include "app/devices/BleManager.h"
#include "app/lobby/hall/UI_NewLobby.h"
#include "app/lobby/settings/StoredRoutes.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/Entrance.h"
#include "app/ui/lists/UI_MenuList.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/Config.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"
#include "engine/stage/Screen.h"

namespace vorlix {

constexpr std::string_view WINDOW = "SettingDisPlayValue";
constexpr const char* WINDOW_MODES[] = {"DISPLAY_MODE_WINDOWED", "DISPLAY_MODE_FULLSCREEN", "DISPLAY_MODE_BORDERLESS"};

static int GetWindowMode() { return std::clamp(Settings::GetInt(WINDOW), 0, int(std::size(WINDOW_MODES)) - 1); }

static std::string Recommended(std::string text, bool isRecommended) {
  return isRecommended ? text + " (" + TextOf("OPTION_RECOMM") + ")" : text;
}
static std::string LevelText(int level) {
  return Recommended(TextOf(GraphicsQuality::QualityLevelDefine[level]), level == QulityJudge::GetLevel());
}

void SettingsPage::Open(Action<> onClosed) {
  auto& settings = VorlixSystem::System->DynamicPage("UI_Settings").GetOrAdd<SettingsPage>();
  settings.m_onClosed = std::move(onClosed);
  settings.Fill();
}

void SettingsPage::Fill() {
  auto& page = Page();
  page.Language->SetAction({this, &SettingsPage::OnLanguageClick});
  page.GraphicsQuality->SetAction({this, &SettingsPage::OnGraphicsClick});
  page.DisplayUnits->SetAction({this, [this] {
                                  Pick({TextOf("DATA_UNIT_MET"), TextOf("DATA_UNIT_IMP")},
                                       int(MemberInfo::Profile().DisplayUnit), {this, &SettingsPage::OnUnitsPicked});
                                }});
  page.Display->SetAction({this, [this] {
                             std::vector<std::string> modes;
                             for (auto* mode : WINDOW_MODES) modes.push_back(TextOf(mode));
                             Pick(modes, GetWindowMode(), {this, &SettingsPage::OnDisplayPicked});
                           }});
  ShowValues();

  if (auto* sounds = World::FindFirst<C_SoundManager>(true)) {
    page.InitMusic(sounds->GetMusicVolume(), {sounds, [sounds](float volume) {
                                                sounds->ChangeMusic(volume);
                                                sounds->ChangeMusicVolume();
                                                sounds->SaveConfig();
                                              }});
    page.InitSound(sounds->GetSoundVolume(), {sounds, [sounds](float volume) {
                                                sounds->ChangeSound(volume);
                                                sounds->SaveConfig();
                                              }});
  }
  if (auto* devices = BleManager::Instance.Get())
    page.InitAutoPair(devices->SettingsAutoConnect == 1, {devices, [devices](bool isOn) {
                                                            devices->SettingsAutoConnect = isOn;
                                                            devices->SaveConfig();
                                                          }});
  const auto build = VorlixSystem::Resource->GetScriptObject<HotFixRecord>("HotFixRecord");
  page.SetVersionValue(GetAppVersion() + (build ? "  (" + build->Version + ")" : ""));
  page.Storage->Clicked.Add(&StoredRoutes::Open);
  page.PrivacyPolicy->Clicked.Add([] { VorlixDomain::Instance()->OpenPage("APP_POLICY_URL"); });
  page.TermsOfUse->Clicked.Add([] { VorlixDomain::Instance()->OpenPage("APP_TERMS_URL"); });
  page.FeedBack->Clicked.Add([] { VorlixDomain::Instance()->OpenPage("APP_LETTER_URL"); });
  page.TrademarkNotices->Clicked.Add({this, &SettingsPage::OpenTrademarks});
  page.Home->Clicked.Add({this, &SettingsPage::Close});
  VorlixSystem::Route->OnTotalSizeChanged.Add({this, &SettingsPage::OnTotalSizeChanged});
  OnTotalSizeChanged();
}

void SettingsPage::ShowValues() {
  auto& page = Page();
  page.Language->SetValue(LanguageManager::Instance().GetNowTitle());
  page.GraphicsQuality->SetValue(LevelText(int(GraphicsQuality::NowQulityLevel)));
  page.DisplayUnits->SetValue(
      TextOf(MemberInfo::Profile().DisplayUnit == UnitsType::Metric ? "DATA_UNIT_MET" : "DATA_UNIT_IMP"));
  page.Display->SetValue(TextOf(WINDOW_MODES[GetWindowMode()]));
  const bool isSlow = QulityJudge::GetLevel() <= 1;  // lamps cost time
  BindStored(*page.Light, "SettingLightValue", {"MODE_AUTO", "MODE_DAY", "MODE_NIGHT"}, isSlow ? "MODE_DAY" : "");
  BindStored(*page.AvatarVisible, "SettingAvatarVisibleValue", {"MODE_SHOW", "MODE_HIDDEN"});
}

// ---- Choices

void SettingsPage::Pick(const std::vector<std::string>& titles, int chosen, Action<int> onPicked) {
  auto& list = *VorlixSystem::System->MenuListUI;
  list.ShowList(titles, TextScale(), chosen, {this, [this, onPicked](int index) {
                                                VorlixSystem::System->MenuListUI->CloseList();
                                                onPicked(index);
                                                ShowValues();
                                              }});
}

void SettingsPage::BindStored(SettingChoice& row, std::string key, Keys values, std::string_view recommended) {
  std::vector<std::string> titles;
  for (auto& value : values) titles.push_back(Recommended(TextOf(value), value == recommended));
  const int chosen = std::clamp(Settings::GetInt(key), 0, int(values.size()) - 1);
  row.SetValue(titles[size_t(chosen)]);
  row.SetAction({this, [this, titles, chosen, key] {
                   Pick(titles, chosen, [key](int index) { Settings::SetInt(key, index); });
                 }});
}

/// The best comes first.
void SettingsPage::OnGraphicsClick() {
  Pick({LevelText(3), LevelText(2), LevelText(1), LevelText(0)}, 3 - int(GraphicsQuality::NowQulityLevel),
       [](int index) { GraphicsQuality::Choose(QualityLevel(3 - index)); });
}

void SettingsPage::OnLanguageClick() {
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

void SettingsPage::OnUnitsPicked(int index) {
  Settings::SetInt(UnitsKey(), index);
  ApplyDisplayUnits();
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

void SettingsPage::OnDisplayPicked(int index) {
  Settings::SetInt(WINDOW, index);
  ApplyWindowMode();
}
void ApplyWindowMode() {
  if (auto* screen = Screen::Get()) screen->GetWindow().SetMode(Window::Mode(GetWindowMode()));
}

// ---- Routes on this computer

void SettingsPage::OnTotalSizeChanged() {
  Page().SetTotalSize("");
  StartOn(*this, VorlixSystem::Route->CalculateAllLocalRouteResourceSize(
                     {this, [this](uint64_t bytes) { Page().SetTotalSize(VorlixRoute::FormatFileSize(bytes)); }}));
}

// ---- And away

void SettingsPage::OpenTrademarks() {
  auto& page = VorlixSystem::System->DynamicPage("UI_TrademarkNoticesPanel");
  FindChild<Button>(page, "BTN_LABEL_BACK")->Clicked.Add({&page, &Object::Destroy});
}

void SettingsPage::Close() {
  Page().Close();
  m_onClosed();
}

void SettingsPage::OnDisabled() {
  if (VorlixSystem::Route) VorlixSystem::Route->OnTotalSizeChanged.Remove({this, &SettingsPage::OnTotalSizeChanged});
}

void SettingsPage::Describe(Description<SettingsPage>& type) { type.Needs<UI_Settings>(); }
static const Registered<SettingsPage> registered;
static const Entrance entrance(LobbyButton::Settings, [] {
  auto& lobby = *VorlixSystem::System->NewLobby;
  lobby.VideoOpen(false);  // nobody sees it behind the page
  SettingsPage::Open({&lobby, [&lobby] { lobby.VideoOpen(true); }});
});

}  // namespace vorlix
