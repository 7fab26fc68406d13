// The lobby: who enters it, what its buttons do, and the two loops that run while it's open.
#include "app/avatar/AvatarPlayerSystem.h"
#include "app/avatar/EquipmentManager.h"
#include "app/core/Catalogues.h"
#include "app/core/LanguageManager.h"
#include "app/core/MemberInfo.h"
#include "app/core/Utility.h"
#include "app/core/VorlixResource.h"
#include "app/core/VorlixSystem.h"
#include "app/devices/BleManager.h"
#include "app/devices/UI_BleToast.h"
#include "app/hotupdate/Modules.h"
#include "app/lobby/account/LogicAccount.h"
#include "app/ui/UI_FunBtn.h"
#include "app/lobby/hall/UI_LevelUp.h"
#include "app/lobby/hall/UI_LightLoading.h"
#include "app/lobby/hall/UI_Lobby.h"
#include "app/lobby/races/RaceList.h"
#include "app/lobby/settings/SettingsPage.h"
#include "app/profile/mail/MailTools.h"
#include "app/lobby/hall/UI_Menu.h"
#include "app/lobby/hall/UI_MenuList.h"
#include "app/lobby/hall/UI_NetState.h"
#include "app/lobby/hall/UI_NewLobby.h"
#include "app/lobby/hall/UI_SimpleInfo.h"
#include "app/profile/badges/BadgeInfo.h"
#include "app/records/C_PlayerRecord.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/UI_PageList.h"
#include "app/ui/UI_Popup.h"
#include "app/ui/UI_Signal.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/net/Settings.h"

namespace vorlix {

// ---- Binding, once at the start

void VorlixSystem::BindLobby() {
  auto find = [this](auto& widget) { widget = GetObject().GetBelow<std::remove_reference_t<decltype(*widget)>>(true); };
  find(FunBtnUI), find(SimpleInfoUI), find(MenuListUI), find(MenuUI), find(LobbyUI), find(PopupUI), find(SignalUI);
  find(LightLoadingUI), find(LevelUpUI), find(NetStateUI), find(BleToast), find(NewLobby), find(PageListUI);

  FunBtnUI->Init();
  FunBtnUI->SetBleStatus(false);
  MenuListUI->Init();
  NetStateUI->Init();
  PopupUI->Init();
  LobbyUI->Init(VorlixDomain::Instance()->Location == AppLocation::cn);
  BleToast->PairStatusChanged.Add({FunBtnUI.Get(), &UI_FunBtn::SetBleStatus});
  BleToast->InitBtnClose({BleToast.Get(), &UI_BleToast::CloseAction});
  if (BleManager::Instance) BleManager::Instance->RolesChanged.Add({this, &VorlixSystem::ShowDeviceToast});
  BindMenus();
}

void VorlixSystem::BindMenus() {
  Action<> pair{this, [this] {
                  DynamicPage("UI_DevicePage").SetActive(true);
                  DeviceConnectionModule::Instance().DeviceConnectionInit();
                }};
  // What isn't built yet says so and stays in the lobby.
  Action<> later{this, &VorlixSystem::ShowToast, std::string("TOAST_MSG_NOT_YET"), 3.f};
  Action<> network{this, [this] {
                     VorlixDomain::Instance()->Ping({this, &VorlixSystem::UpdateNetUI});
                     NetStateUI->Open();
                   }};

  BleToast->InitBtnToast(pair);
  FunBtnUI->InitBtnPair(pair);
  FunBtnUI->InitBtnNetwork(network);
  FunBtnUI->InitBtnSetting([] { SettingsPage::Open({}); });
  FunBtnUI->InitBtnStore([] { StoreModule::Instance().Setup(); });
  FunBtnUI->InitBtnMail(&MailTools::Open);
  FunBtnUI->InitBtnMige([] { LogicMileageModule::Instance().Open(); });
  SimpleInfoUI->InitBtnHead(later);
  LobbyUI->InitBtnAvatar({this, [this] {
                            LobbyUI->Exit();
                            auto& equipment = EquipmentManager::Instance();
                            equipment.SetLeaveDoing({this, &VorlixSystem::BackToLobby});
                            equipment.OpenAvatarUI();
                          }});

  MenuUI->SetMenuPadding(28, 60);
  MenuUI->InitBtnFreeRide({this, &VorlixSystem::OnLobbyIndoorClick});
  MenuUI->InitBtnERG(later);
  MenuUI->InitBtnFTP(later);
  MenuUI->InitBtnCompetition(later);
  MenuUI->InitBtnGroupRide(later);

  auto& indoor = *LobbyUI->Indoor;
  indoor.InitBtnHome({this, &VorlixSystem::BackToLobby});
  indoor.InitBtnArena({this, [this] { RaceList::Open({this, &VorlixSystem::OnLobbyIndoorClick}); }});
  indoor.InitBtnFTP(later);
  indoor.InitBtnTWN({this, &VorlixSystem::ShowRoutes, std::string("TWN")});
  indoor.InitBtnEU({this, &VorlixSystem::ShowRoutes, std::string("EU")});
  indoor.InitBtnOTHER({this, &VorlixSystem::ShowRoutes, std::string("OTHER")});

  NewLobby->OnEnterLobby.Add({this, &VorlixSystem::OnEnterLobbyView});
  NewLobby->OnLeaveLobby.Add({this, &VorlixSystem::OnLeaveLobbyView});
}

// ---- Coming in

void VorlixSystem::OnGetMemberData(const PersonalMemberInfo& info) {
  MemberInfo::SetMemberInfo(info);
  ApplyDisplayUnits();
  SimpleInfoUI->SetNameText(MemberInfo::Profile().DisplayName);
  ShowLevelAndCoins();
}

void VorlixSystem::OnEnterLobbyClick() {
  if (VorlixDomain::Instance()->IsSelectLocation()) {
    if (!CheckReRide({}, {this, &VorlixSystem::ChangeToLobby}, "")) ChangeToLobby();
  } else {
    ShowToast("SERVER_HEAD_SELECT", 1);
  }
  if (m_isBleOn) return;
  m_isBleOn = true;
  BleActionModule::Instance().BleManagerActionInit();
  DeviceConnectionModule::Instance().DeviceConnectionActionInit();
}

void VorlixSystem::ChangeToLobby() {
  ChangeScene(Location::Lobby, false, {this, &VorlixSystem::RunEnterLobby}, "Lobby");
}

void VorlixSystem::RunEnterLobby() {
  CloseLoading();
  if (!MemberInfo::IsSetMyInfo()) return;  // signed out while the scene was loading
  BackToLobby();
  C_PlayerRecord::BeginCheckActData(std::to_string(MemberInfo::ID()));
  DeviceInfo::Data().LoadDataFromText(Resource->GetConfig("DeviceData"));
  BadgeInfo::Data().LoadDataFromText(Resource->GetConfig("BadgeData"));
  BadgeInfo::Data().LoadBadgeLangFromText(Resource->GetConfig("BadgeLang"));
  SlopeInfo::Data().LoadDataFromText(Resource->GetConfig("SmartTrainerGradeTable"));
}

void VorlixSystem::BackToLobby() {
  LobbyUI->ClosePageIndoor();
  NewLobby->Init();
  NewLobby->VideoOpen(true);
  ShowLobbyRider();
  LobbyUI->Enter();
  NewLobby->Enter();
  FunBtnUI->Open();
  FunBtnUI->OpenLobbyGroup();
  SimpleInfoUI->Open();
  ShowDeviceToast();
  RefreshProfile();
}

void VorlixSystem::ShowLobbyRider() {
  auto& profile = MemberInfo::Profile();
  NewLobby->CreateLobbyPlayer(profile.AvatarRace, profile.AvatarGender, profile.AvatarMorph, MemberInfo::Appearance(),
                              profile.DisplayName, true);
  auto& previews = AvatarPlayerSystem::Instance();
  previews.Init();
  auto* head = previews.GetAvatarHeadPlayer(MemberInfo::ID(), profile.AvatarRace, profile.AvatarGender,
                                            profile.AvatarMorph, MemberInfo::Appearance(), AvatarPlayerType::Lobby, true);
  SimpleInfoUI->SetHeadTexture(head->HeadTexture());
}

void VorlixSystem::ShowLevelAndCoins() {
  SimpleInfoUI->SetLevelText(Format(MemberInfo::Profile().Level, "00"));
  SimpleInfoUI->SetLevelBar(MemberInfo::GetLevelProgress());
  SimpleInfoUI->SetCoinText(Format(MemberInfo::Profile().Coin, "#,##0"));
}

void VorlixSystem::RefreshProfile() {
  Action<const MemberProfile&> show{this, [this](const MemberProfile& profile) {
                                      MemberInfo::UpdateProfile(profile);
                                      ShowLevelAndCoins();
                                    }};
  VorlixDomain::GetMemberProfile(show, [](int code) { Log::Info("刷新會員資料失敗 {}", code); });
}
void VorlixSystem::UpdateCoin() { RefreshProfile(); }

/// Reminds the rider while nothing drives the speed.
void VorlixSystem::ShowDeviceToast() {
  auto* devices = BleManager::Instance.Get();
  bool isDriven = devices && (devices->m_SpeedOutputMode != SpeedMode::NoDevice ||
                              devices->m_RunningSpeedOutputMode != RunningSpeedMode::NoDevice);
  BleToast->SwitchAction(!isDriven && SimpleInfoUI->IsActive());  // at home only
  FunBtnUI->SetBleStatus(isDriven);
}

// ---- While it's open

static std::string ReadMailsKey() { return "mailReaded_" + std::to_string(MemberInfo::ID()); }

void VorlixSystem::OnEnterLobbyView() {
  if (m_mailOwner != MemberInfo::ID()) {  // the marks of another member don't count
    m_mailOwner = MemberInfo::ID();
    isReaded.clear();
  }
  if (isReaded.empty())
    Guard("read mails", [&] { isReaded = FromJson<std::vector<int>>(Settings::GetText(ReadMailsKey(), "[]")); });
  if (!m_checkingPing.IsRunning()) m_checkingPing = RegularCheckPing();
  if (!m_checkingMail.IsRunning()) m_checkingMail = RegularCheckMail();
  MenuUI->Open();
  LobbyUI->OpenBtnAvatar(true);
}

void VorlixSystem::SaveReaded() { Settings::SetText(ReadMailsKey(), ToJson(isReaded)); }

void VorlixSystem::OnLeaveLobbyView() {
  m_checkingMail.Stop();
  MenuUI->Close();
  LobbyUI->OpenBtnAvatar(false);
}

Step VorlixSystem::RegularCheckPing() {
  for (; MemberInfo::IsSetMyInfo(); co_await Seconds(10))
    VorlixDomain::Instance()->Ping({this, &VorlixSystem::UpdateNetUI});
}

Step VorlixSystem::RegularCheckMail() {
  Action<int> onFailed{this, [this](int code) {
                         OnCheckMail(false);
                         Log::Info("{} 檢查未讀信件失敗", code);
                       }};
  for (; MemberInfo::IsSetMyInfo(); co_await Seconds(30))
    VorlixDomain::Instance()->CheckNotReadMail(isReaded, {this, &VorlixSystem::OnCheckMail}, onFailed);
}

void VorlixSystem::OnCheckMail(bool isUnread) { FunBtnUI->SetMailHint(isUnread); }

void VorlixSystem::UpdateNetUI() {
  auto& server = VorlixDomain::Instance()->CurrentServerInfo;
  if (!server) return;
  auto name = server->Name.find(LanguageManager::Instance().GetNowLangKey());
  FunBtnUI->SetNetLevel(server->Ping);
  NetStateUI->SetNetLevel(TextOf(server->Ping > 1000 ? "NETWORK_RECONN" : "NETWORK_PING"), server->Ping,
                          name == server->Name.end() ? std::string(server->DisplayName) : name->second);
}

// ---- Going out

void VorlixSystem::OnServerKickout() {
  m_checkingMail.Stop();
  LoginModule::Instance().ClearQuickLoginData();
  if (!MemberInfo::IsSetMyInfo()) return;
  MemberInfo::SetMemberInfo({});
  ShowMessage("ALERT_MSG_KICKOUT_LOGIN", "BTN_LABEL_OK", {this, [this] {
                                                            // A scene that's still loading comes to its end first.
                                                            if (IsLoadingOn())
                                                              m_isKickedOut = true;
                                                            else
                                                              OpenSignInAgain();
                                                          }});
}

void VorlixSystem::OpenSignInAgain() {
  NewLobby->Exit();
  LobbyUI->Exit();
  FunBtnUI->Close();
  SimpleInfoUI->Close();
  BleToast->CloseAction();
  if (auto* pages = Find("MainUI/DynamicUI")) pages->DestroyChildren();
  Resource->ReleaseUI();
  SetCurrentState(Location::ReLogin);
  LogicAccount::CreateBG();
  LoginModule::Instance().OpenSignInPage();
}

void VorlixSystem::LogoutBackToLogin() {
  LoginModule::Instance().ClearQuickLoginData();
  VorlixDomain::Instance()->Logout();
  MemberInfo::SetMemberInfo({});
  OpenSignInAgain();
}

}  // namespace vorlix
