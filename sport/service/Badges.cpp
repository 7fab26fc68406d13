#include "sport/service/Badges.h"

#include <map>

#include "engine/base/values/Text.h"

namespace vorlix {

int GetBadgeParam(std::string_view badge, const MemberRecord& record, size_t friends) {
  const std::map<std::string_view, float> counts = {
      {BadgeCode::BADGE_RIDE_DAY, record.RideTotalDay},
      {BadgeCode::BADGE_RIDE_DISTANCE, record.ActivityTotalDistance},
      {BadgeCode::BADGE_ERG_TIMES, record.WorkoutCompleteDay},
      {BadgeCode::BADGE_RIDE_CONTINUOU, record.RideContinuousDay},
      {BadgeCode::BADGE_RIDE_ROUTE, record.FreeRideCompleteDay},
      {BadgeCode::BADGE_RIDE_KCAL, record.ActivityTotalBurned},
      {BadgeCode::BADGE_RIDE_EG, record.ActivityTotalElevation},
      {BadgeCode::BADGE_RIDE_TSS, record.HighTSSCount},
      {BadgeCode::BADGE_FRIENDS_AMOUNT, friends},
      {BadgeCode::BADGE_RIDE_DAYTIME, record.DayTotalDay},
      {BadgeCode::BADGE_RIDE_NIGHT, record.NightTotalDay},
  };
  const auto found = counts.find(badge);
  return found == counts.end() ? 0 : int(found->second);
}

std::string GetBadgeCondition(std::string text, int64_t asked) {
  return Inflect(Replace(std::move(text), "[PARAM]", std::to_string(asked)), asked);
}

}  // namespace vorlix
