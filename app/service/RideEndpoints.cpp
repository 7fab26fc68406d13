#include "app/service/Endpoints.h"

namespace vorlix {

void RideEndpoints::Offer(std::vector<Operation>& toScripts) {
  OfferRows(toScripts, GetPushingEvent, GetRouteEvents, GetRouteRecord, GetRankList, GetWorkoutRankList,
            GetRunningRanks, GetEndedCompetitions, GetMemberRankRecord, GetRankingStatus, GetCompetitions,
            GetCurrentSection, GetAllRouteSection, GetDefaultRoutes, GetGroupRideList, RemoveGroupRide,
            GetChallengeGroupRide, AddChallengeGroupRide, GetWorkoutGroupRide, AddWorkoutGroupRide, GetActivityList,
            GetActivity, GetRunningActInfo, UploadSportRecord);
}

}  // namespace vorlix
