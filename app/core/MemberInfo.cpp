#include "app/core/MemberInfo.h"

#include "engine/base/Log.h"
#include "engine/base/values/Maths.h"
#include "engine/journey/NewApp.h"

namespace vorlix {
namespace {

template <class T>
T& Held(std::optional<T>& part, const char* error) {
  if (!part) throw std::runtime_error(error);
  return *part;
}

auto FindLink(auto& links, auto matches) { return std::find_if(links.begin(), links.end(), matches); }
auto ByProvider(SocialProvider provider) {
  return [provider](const SNSOAuth& link) { return link.Provider == provider; };
}
auto ById(std::string_view id) {
  return [id](const SNSOAuth& link) { return link.ID == id; };
}
bool RemoveLink(std::vector<SNSOAuth>& links, auto matches) {
  auto found = FindLink(links, matches);
  if (found == links.end()) return false;
  links.erase(found);
  return true;
}

}  // namespace

MemberAccountInfo& MemberInfo::Account() { return Held(s_account, "Member information has not been set."); }
MemberProfile& MemberInfo::Profile() { return Held(s_profile, "Member profile has not been set."); }
MemberAppearance& MemberInfo::Appearance() { return Held(s_appearance, "Member appearance has not been set."); }
MemberRecord& MemberInfo::Record() { return Held(s_record, "Member record has not been set."); }

void MemberInfo::SetMemberInfo(const std::optional<PersonalMemberInfo>& info) {
  if (info && !s_isSet) {
    s_account = info->Account;
    s_profile = info->Profile;
    s_appearance = info->Appearance;
    s_record = info->Record;
    s_equipments = info->Eqpts;
    s_links = info->SNSAuths;
    s_friends = info->Friends;
    s_abilities = info->Abilitys;
    s_isSet = true;
  } else if (!info && s_isSet) {
    // Pages that are still open show nobody, until the word about it has been read.
    s_account.emplace();
    s_profile.emplace();
    s_appearance.emplace();
    s_record.emplace();
    s_equipments.clear();
    s_links.clear();
    s_friends.clear();
    s_abilities.clear();
    s_isSet = false;
  }
  if (!s_isSet) Log::Info("Clear Member.");
}

void MemberInfo::UpdateAccount(const MemberAccountInfo& account) {
  Log::Info("Member Account update");
  s_account = account;
}
void MemberInfo::UpdateProfile(const MemberProfile& profile) {
  Log::Info("Member Profile update");
  if (s_profile && s_profile->Level < profile.Level) OnLevelUpgrade.Raise(s_profile->Level, profile.Level);
  const auto units = s_profile ? s_profile->DisplayUnit : profile.DisplayUnit;  // chosen here: the service may lag
  s_profile = profile;
  s_profile->DisplayUnit = units;
}
void MemberInfo::UpdateRecord(const MemberRecord& record) {
  Log::Info("Member Record update");
  s_record = record;
}
void MemberInfo::UpdateAppearance(const MemberAppearance& appearance) {
  Log::Info("Member Appearance update");
  s_appearance = appearance;
}
void MemberInfo::UpdateEquips(const std::vector<int>& ids) {
  Log::Info("Member Equips update");
  s_equipments = ids;
}
void MemberInfo::UpdateFriends(const std::vector<FriendProfile>& friends) {
  Log::Info("Member Friends update => {}", friends.size());
  s_friends = friends;
}
void MemberInfo::UpdateAbilitys(const std::vector<AbilityLevel>& abilities) {
  Log::Info("Member Abilitys update => {}", abilities.size());
  s_abilities = abilities;
}

float MemberInfo::GetLevelProgress() {
  auto& profile = Profile();
  return Ratio(profile.TotalExp - float(profile.LevelStartExp), float(profile.LevelEndExp - profile.LevelStartExp));
}

bool MemberInfo::IsFriend(int memberId) {
  return std::any_of(s_friends.begin(), s_friends.end(), [&](auto& one) { return one.MemberID == memberId; });
}

int MemberInfo::GetAbilityLevel(std::string_view method, std::string_view type) {
  for (auto& ability : s_abilities)
    if (ability.Method == method && ability.Type == type) return ability.Level;
  return -1;
}

SNSOAuth MemberInfo::GetSnsInfo(SocialProvider provider) {
  auto found = FindLink(s_links, ByProvider(provider));
  return found == s_links.end() ? SNSOAuth() : *found;
}
void MemberInfo::SetSnsToken(SocialProvider provider, const std::string& accessToken, const std::string& refreshToken) {
  for (auto& link : s_links)
    if (link.Provider == provider) link.AccessToken = accessToken, link.RefreshToken = refreshToken;
}
SocialProvider MemberInfo::GetSnsProvider(std::string_view outsideId) {
  auto found = FindLink(s_links, ById(outsideId));
  return found == s_links.end() ? SocialProvider::NONE : found->Provider;
}
bool MemberInfo::RemoveSNSInfo(std::string_view outsideId) { return RemoveLink(s_links, ById(outsideId)); }
bool MemberInfo::RemoveSNSInfo(SocialProvider provider) { return RemoveLink(s_links, ByProvider(provider)); }

void MemberInfo::Reset() {
  SetMemberInfo({});
  s_account.reset(), s_profile.reset(), s_appearance.reset(), s_record.reset();
  OnLevelUpgrade.Clear();
  for (auto* event : {&OnProfileUpdate, &OnAppearanceUpdate, &OnRecordUpdate}) event->Clear();
}

void MemberInfo::Describe(Description<MemberInfo>& type) {
  type.Operation("IsSetMyInfo", &IsSetMyInfo)
      .Operation("ID", &ID)
      .Operation(
          "Account", +[] { return Account(); })
      .Operation(
          "Profile", +[] { return Profile(); })
      .Operation(
          "Appearance", +[] { return Appearance(); })
      .Operation(
          "Record", +[] { return Record(); })
      .Operation(
          "EqptDatas", +[] { return EqptDatas(); })
      .Operation(
          "Friends", +[] { return Friends(); })
      .Operation(
          "Abilitys", +[] { return Abilitys(); })
      .Operation("SetMemberInfo", &SetMemberInfo)
      .Operation("UpdateAccount", &UpdateAccount)
      .Operation("UpdateProfile", &UpdateProfile)
      .Operation("UpdateRecord", &UpdateRecord)
      .Operation("UpdateAppearance", &UpdateAppearance)
      .Operation("UpdateEquips", &UpdateEquips)
      .Operation("UpdateFriends", &UpdateFriends)
      .Operation("UpdateAbilitys", &UpdateAbilitys)
      .Operation("GetMemberNextExp", &GetMemberNextExp)
      .Operation("GetLevelProgress", &GetLevelProgress)
      .Operation("GetNowStepExp", &GetNowStepExp)
      .Operation("GetStepLevelExp", &GetStepLevelExp)
      .Operation("IsFriend", &IsFriend)
      .Operation("GetAbilityLevel", &GetAbilityLevel)
      .Operation("GetSnsInfo", &GetSnsInfo)
      .Operation("AddSNSInfo", &AddSNSInfo)
      .Operation("IsLinked", &IsLinked)
      .Operation(
          "SNSOAuthList", +[] { return SNSOAuthList(); })
      .Operation("SetSnsToken", &SetSnsToken)
      .Operation("GetSnsProvider", &GetSnsProvider)
      .Operation("GetSnsID", &GetSnsID)
      .Operation("IsExistToken", &IsExistToken)
      .Operation(
          "RemoveSNSInfo", +[](const Value& which) {  // an account's id, or the number of a provider
            return which.GetKind() == Value::Kind::Integer ? RemoveSNSInfo(SocialProvider(which.ToInteger()))
                                                           : RemoveSNSInfo(which.ToText());
          });
}
static const Registered<MemberInfo> registered;
static const ResetByNewApp reset(&MemberInfo::Reset);

}  // namespace vorlix
