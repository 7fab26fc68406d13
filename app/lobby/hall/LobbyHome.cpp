#include "app/lobby/hall/LobbyHome.h"

#include "app/avatar/stages/AvatarPlayerSystem.h"
#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/lobby/hall/FunctionBar.h"
#include "app/lobby/hall/UI_LevelUp.h"
#include "app/lobby/hall/UI_Lobby.h"
#include "app/lobby/hall/UI_Menu.h"
#include "app/lobby/hall/UI_NewLobby.h"
#include "app/lobby/hall/UI_SimpleInfo.h"
#include "app/profile/badges/BadgeWall.h"
#include "app/service/VorlixDomain.h"
#include "app/training/Ftp.h"
#include "app/ui/Entrance.h"
#include "app/ui/UI_FunBtn.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/net/Settings.h"

namespace vorlix {

static VorlixSystem& System() { return *VorlixSystem::System; }

void LobbyHome::OnCreated() {
  auto& stage = *Get<UI_NewLobby>();
  stage.OnEnterLobby.Add({this, &LobbyHome::OnEntered});
  stage.OnLeaveLobby.Add({this, &LobbyHome::OnLeft});
  MemberInfo::OnLevelUpgrade.Add({this, &LobbyHome::OnLevelUpgrade});
}

// ---- In and out

void LobbyHome::Enter() {
  auto& system = System();
  auto& stage = *Get<UI_NewLobby>();
  system.LobbyUI->ClosePageIndoor();
  stage.Init();
  ShowRider();
  system.LobbyUI->Enter();
  stage.Enter();
  system.Show(Place::Lobby);
  RefreshProfile();
}

void LobbyHome::OnEntered() {
  ReadMailMarks();
  System().RegularCheckMail();
  System().MenuUI->Open();
  System().LobbyUI->OpenBtnAvatar(true);
}

void LobbyHome::OnLeft() {
  System().FunBtnUI->Get<FunctionBar>()->StopMail();
  System().MenuUI->Close();
  System().LobbyUI->OpenBtnAvatar(false);
}

void LobbyHome::ReadMailMarks() {
  auto& marks = System().isReaded;
  if (std::exchange(m_mailOwner, MemberInfo::ID()) != MemberInfo::ID()) marks.clear();  // another member's don't count
  if (marks.empty())
    Guard("read mails", [&] {
      marks = FromJson<std::vector<int>>(Settings::GetText("mailReaded_" + std::to_string(MemberInfo::ID()), "[]"));
    });
}

// ---- The member

void LobbyHome::ShowRider() {
  auto& profile = MemberInfo::Profile();
  Get<UI_NewLobby>()->CreateLobbyPlayer(profile.AvatarRace, profile.AvatarGender, profile.AvatarMorph,
                                        MemberInfo::Appearance(), profile.DisplayName, true);
  auto& previews = AvatarPlayerSystem::Instance();
  previews.Init();
  auto* head =
      previews.GetAvatarHeadPlayer(MemberInfo::ID(), profile.AvatarRace, profile.AvatarGender, profile.AvatarMorph,
                                   MemberInfo::Appearance(), AvatarPlayerType::Lobby, true);
  System().SimpleInfoUI->SetHeadTexture(head->HeadTexture());
}

void LobbyHome::ShowProfile() {
  auto& profile = MemberInfo::Profile();
  auto& strip = *System().SimpleInfoUI;
  strip.SetNameText(profile.DisplayName);
  strip.SetLevelText(Format(profile.Level, "00"));
  strip.SetLevelBar(MemberInfo::GetLevelProgress());
  strip.SetCoinText(Format(profile.Coin, "#,##0"));
  // Badges with two levels are silver, with more they're gold.
  int silver = 0, gold = 0;
  for (auto& badge : BadgeInfo::Data().BadgeList) {
    const int reached = UI_Badge::SetBadgeProgress(badge).BadgeLevel - 1;
    silver += reached == 2, gold += reached > 2;
  }
  strip.SetSilverText(std::to_string(silver));
  strip.SetGoldText(std::to_string(gold));
}

void LobbyHome::RefreshProfile() {
  Action<const MemberProfile&> show{this, [this](const MemberProfile& profile) {
                                      if (!MemberInfo::IsSetMyInfo()) return;  // signed out meanwhile
                                      MemberInfo::UpdateProfile(profile);
                                      ResumeFtp();
                                      ShowProfile();
                                      VorlixDomain::GetMemberAbilityLevel(&MemberInfo::UpdateAbilitys, [](int code) {
                                        Log::Info("刷新會員bilitys失敗 {}", code);
                                      });
                                    }};
  VorlixDomain::GetMemberProfile(show, [](int code) { Log::Info("刷新會員資料失敗 {}", code); });
  Action<const MemberRecord&> count{this, [this](const MemberRecord& record) {  // badges go by it
                                      if (!MemberInfo::IsSetMyInfo()) return;
                                      MemberInfo::UpdateRecord(record);
                                      ShowProfile();
                                    }};
  VorlixDomain::GetMemberRecord(count, Action<int>());
}

void LobbyHome::OnLevelUpgrade(int, int to) {
  constexpr float Shown = 10;  // seconds
  System().LevelUpUI->ShowLevelUp(std::to_string(to), TextOf("LEVEL_MSG_REACHED"), Shown);
}

void LobbyHome::Describe(Description<LobbyHome>& type) { type.Needs<UI_NewLobby>(); }

/// Behind the member's picture, and behind their looks.
class MemberDoors : public Component {
 public:
  void OnCreated() override {
    if (auto* strip = Get<UI_SimpleInfo>()) strip->InitBtnHead(Entrance::Of(LobbyButton::Profile));
    if (auto* lobby = Get<UI_Lobby>()) lobby->InitBtnAvatar(Entrance::Of(LobbyButton::Style));
  }
  static void Describe(Description<MemberDoors>&) {}
};
static const Registered<LobbyHome, MemberDoors> registered;

}  // namespace vorlix
