// What badges are earned with. The app shows how far a member is, and the service pays.
#pragma once
#include <string_view>

#include "sport/service/Members.h"

namespace vorlix {

/// The ids that the app knows by name.
struct BadgeCode {
  static constexpr std::string_view BADGE_RIDE_DAY = "BADGE_RIDE_DAY", BADGE_RIDE_DISTANCE = "BADGE_RIDE_DISTANCE",
                                    BADGE_ERG_TIMES = "BADGE_ERG_TIMES", BADGE_RIDE_CONTINUOU = "BADGE_RIDE_CONTINUOU",
                                    BADGE_RIDE_ROUTE = "BADGE_RIDE_ROUTE", BADGE_RIDE_KCAL = "BADGE_RIDE_KCAL",
                                    BADGE_RIDE_EG = "BADGE_RIDE_EG", BADGE_RIDE_TSS = "BADGE_RIDE_TSS",
                                    BADGE_FRIENDS_AMOUNT = "BADGE_FRIENDS_AMOUNT",
                                    BADGE_RIDE_DAYTIME = "BADGE_RIDE_DAYTIME", BADGE_RIDE_NIGHT = "BADGE_RIDE_NIGHT";
};

/// What a member has of it, in the unit of what its levels ask for. 0 for an unknown badge.
int GetBadgeParam(std::string_view badge, const MemberRecord& record, size_t friends);

/// What a level asks for in words: "Ride on [PARAM] [day/days]" becomes "Ride on 1 day".
std::string GetBadgeCondition(std::string text, int64_t asked);

}  // namespace vorlix
