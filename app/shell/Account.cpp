// Who is signed in: the way into the lobby, and back to the sign-in page.
#include "app/avatar/wardrobe/KeptOutfit.h"
#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/Catalogues.h"
#include "app/core/resources/VorlixResource.h"
#include "app/devices/BleManager.h"
#include "app/hotupdate/Modules.h"
#include "app/lobby/account/LogicAccount.h"
#include "app/lobby/hall/LobbyHome.h"
#include "app/lobby/hall/UI_NewLobby.h"
#include "app/lobby/settings/SettingsPage.h"
#include "app/profile/badges/BadgeInfo.h"
#include "app/records/C_PlayerRecord.h"
#include "app/service/VorlixDomain.h"
#include "app/training/Ftp.h"
#include "app/ui/UI_FunBtn.h"

namespace vorlix {

// ---- In

void VorlixSystem::OnGetMemberData(const PersonalMemberInfo& info) {
  MemberInfo::SetMemberInfo(info);
  ApplyDisplayUnits();
  ApplyLanguage();
  BleManager::Instance->SetMember(MemberInfo::ID());
  NewLobby->Get<LobbyHome>()->ShowProfile();
}

/// A ride that's taken up again needs them too, and doesn't pass the lobby.
static void LoadCatalogues(VorlixResource& resource) {
  DeviceInfo::Data().LoadDataFromText(resource.GetConfig("DeviceData"));
  BadgeInfo::Data().LoadDataFromText(resource.GetConfig("BadgeData"));
  BadgeInfo::Data().LoadBadgeLangFromText(resource.GetConfig("BadgeLang"));
  SlopeInfo::Data().LoadDataFromText(resource.GetConfig("SmartTrainerGradeTable"));
}

void VorlixSystem::OnEnterLobbyClick() {
  Guard("catalogues", [this] { LoadCatalogues(*Resource); });
  RegularCheckPing();
  if (VorlixDomain::Instance()->IsSelectLocation()) {
    if (!CheckReRide({}, {this, &VorlixSystem::ChangeToLobby}, "")) ChangeToLobby();
  } else {
    ShowToast("SERVER_HEAD_SELECT", 1);
  }
  if (BleManager::Instance->isUsedPeloton) BleManager::Instance->StartPeloton();
  if (m_isBleOn) return;
  m_isBleOn = true;
  BleActionModule::Instance().BleManagerActionInit();
  DeviceConnectionModule::Instance().DeviceConnectionActionInit();
}

void VorlixSystem::ChangeToLobby() { ChangeScene(Location::Lobby, false, {this, &VorlixSystem::RunEnterLobby}); }

void VorlixSystem::RunEnterLobby() {
  CloseLoading();
  if (!MemberInfo::IsSetMyInfo()) return;  // signed out while the scene was loading
  KeptOutfit::Resume();
  ResumeFtp();
  BackToLobby();
  AskForCampaign();
  C_PlayerRecord::BeginCheckActData(std::to_string(MemberInfo::ID()));
}

void VorlixSystem::OpenProfileAvatarPage() {
  LogicAccount::CreateBG();
  LoginModule::Instance().OpenProfileAvatarPage();
}

// ---- Out

void VorlixSystem::OnServerKickout() {
  CloseLightLoading();  // whoever waited for the answer hears nothing more
  if (auto& login = LoginModule::Instance(); login.IsInitialized()) login.ClearQuickLoginData();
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
  CloseLightLoading();  // pages that still load something end here
  Show(Place::Page);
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
