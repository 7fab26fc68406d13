#include "app/service/Endpoints.h"

namespace vorlix {

void MemberEndpoints::Offer(std::vector<Operation>& toScripts) {
  OfferRows(toScripts, SendEmail, AddServerHealth, GetExternalLinked, GetFitInfo, GetFriendInfos, GetFriendRequests,
            GetSendedFriendRequestIDs, AddFriendRequest, AddFriend, RemoveFriend, GetFriendAvatar, GetLinkCode,
            AddSNSLink, UpdateSNSLink, RemoveSNSLink, UpdatePassword, UpdateEmail, CheckMailVerify, CheckPassword,
            CheckUserID, CheckEmail, GetMemberAccount, GetMemberAppearance, UpdateMemberAppearance, GetMemberRecord,
            GetMemberAbilityLevel, GetMemberProfile, UpdateProfileDisplayName, UpdateProfileCountry, UpdateProfileFTP,
            UpdateProfileFTPace, UpdateProfileGender, UpdateProfileLang, UpdateProfileBirthday, UpdateProfileHeight,
            UpdateProfileWeight, UpdateProfileAvatar, GetMemberEquipments, AddMemberEquipment, GetMileageStatus);
}

}  // namespace vorlix
