// The signed-in member, for every part of the app.
#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/Action.h"
#include "sport/service/Members.h"

namespace vorlix {

class MemberInfo {
 public:
  static bool IsSetMyInfo() { return s_isSet; }
  static int ID() { return s_account ? s_account->MemberID : 0; }
  // These four raise an error without a member.
  static MemberAccountInfo& Account();
  static MemberProfile& Profile();
  static MemberAppearance& Appearance();
  static MemberRecord& Record();
  static std::vector<int>& EqptDatas() { return s_equipments; }
  static std::vector<SNSOAuth>& SNSOAuthList() { return s_links; }
  static std::vector<FriendProfile>& Friends() { return s_friends; }
  static std::vector<AbilityLevel>& Abilitys() { return s_abilities; }

  /// A member who is set isn't replaced by another one: the caller clears first, with none.
  static void SetMemberInfo(const std::optional<PersonalMemberInfo>& info);
  static void UpdateAccount(const MemberAccountInfo& account);
  static void UpdateProfile(const MemberProfile& profile);
  static void UpdateRecord(const MemberRecord& record);
  static void UpdateAppearance(const MemberAppearance& appearance);
  static void UpdateEquips(const std::vector<int>& ids);
  static void UpdateFriends(const std::vector<FriendProfile>& friends);
  static void UpdateAbilitys(const std::vector<AbilityLevel>& abilities);

  static int GetMemberNextExp() { return Profile().LevelEndExp; }
  static float GetLevelProgress();
  static int GetNowStepExp() { return int(Profile().TotalExp - float(Profile().LevelStartExp)); }
  static int GetStepLevelExp() { return Profile().LevelEndExp - Profile().LevelStartExp; }
  static bool IsFriend(int memberId);
  static int GetAbilityLevel(std::string_view method, std::string_view type);  // -1 for none

  /// The first linked account of a service; an empty record of provider NONE when there's none.
  static SNSOAuth GetSnsInfo(SocialProvider provider);
  static void SetSnsToken(SocialProvider provider, const std::string& accessToken, const std::string& refreshToken);
  static void AddSNSInfo(const SNSOAuth& link) { s_links.push_back(link); }
  static SocialProvider GetSnsProvider(std::string_view outsideId);
  static bool RemoveSNSInfo(std::string_view outsideId);
  static bool RemoveSNSInfo(SocialProvider provider);
  static std::string GetSnsID(SocialProvider provider) { return GetSnsInfo(provider).ID; }
  static bool IsLinked(SocialProvider provider) { return !GetSnsInfo(provider).ID.empty(); }
  static bool IsExistToken(SocialProvider provider) { return !GetSnsInfo(provider).AccessToken.empty(); }

  static inline Event<int, int> OnLevelUpgrade;  // old and new level
  static inline Event<> OnProfileUpdate, OnAppearanceUpdate, OnRecordUpdate;

  /// No member and no listeners: for tests and a new start.
  static void Reset();
  static void Describe(Description<MemberInfo>& type);

 private:
  static inline bool s_isSet = false;
  static inline std::optional<MemberAccountInfo> s_account;
  static inline std::optional<MemberProfile> s_profile;
  static inline std::optional<MemberAppearance> s_appearance;
  static inline std::optional<MemberRecord> s_record;
  static inline std::vector<int> s_equipments;
  static inline std::vector<SNSOAuth> s_links;
  static inline std::vector<FriendProfile> s_friends;
  static inline std::vector<AbilityLevel> s_abilities;
};

}  // namespace vorlix
