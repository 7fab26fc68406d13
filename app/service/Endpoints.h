// All operations of the service that are no more than one request with one answer.
#pragma once
#include "app/service/Endpoint.h"
#include "sport/service/Accounts.h"
#include "sport/service/GroupRides.h"
#include "sport/service/Mileage.h"
#include "sport/service/Pacing.h"
#include "sport/service/PartnerStores.h"
#include "sport/service/ProfileUpdates.h"
#include "sport/service/Routes.h"
#include "sport/service/Store.h"
#include "sport/service/Uploads.h"

namespace vorlix {

/// The member, friends, mail and accounts elsewhere.
struct MemberEndpoints {
  static void Offer(std::vector<Operation>& toScripts);

  // Only 201 counts as success under these rules; a 200 goes to onFailed. The rule sets stand
  // above the rows because a static constexpr initializer can only use members already defined.
  static constexpr EndpointRules Created{.success = 201};
  // A string goes out as it is, without the quotes that JSON would put round it. A PUT also
  // declares the body as text; for a POST only the body changes.
  static constexpr EndpointRules AsText{.sends = Sends::Text};
  // For questions asked with no member signed in: they go to the Bootstrap address, and the
  // request is built with authorization off.
  static constexpr EndpointRules BeforeSignIn{.sends = Sends::Text, .server = Server::Bootstrap, .isAuthorized = false};

  // Authorization stays on although the address is Bootstrap's, since the two rules are
  // independent. With no success rule of its own, this POST has to be answered with 200.
  static constexpr Endpoint<void, MailData> SendEmail{
      "SendEmail", "POST /email/", {.server = Server::Bootstrap, .tellsDevice = true}};
  // Unlike SendEmail, this one expects 201 and doesn't send the computer's ID.
  static constexpr Endpoint<void, ServerHealth> AddServerHealth{
      "AddServerHealth", "POST /serverhealth/", {.success = 201, .server = Server::Bootstrap}};
  static constexpr Endpoint<ExternalLinkedInfo, std::string> GetExternalLinked{"GetExternalLinked",
                                                                               "GET /member/external/{0}"};
  // Both values are strings, the first for {0} and the second for {1}, so the compiler can't
  // notice a swap. A 404 goes to the middle callback; through Ask, which passes none, the answer
  // just stays empty.
  static constexpr EndpointOr<FitEquipment, std::string, std::string> GetFitInfo{"GetFitInfo",
                                                                                 "GET /equipment/{0}/{1}"};

  // Not an EndpointOr, so a member without friends has to come as a 200 with an empty list; a 404
  // would reach onFailed.
  static constexpr Endpoint<std::vector<FriendProfile>> GetFriendInfos{"GetFriendInfos", "GET /member/friends/"};
  static constexpr Endpoint<std::vector<FriendRequest>> GetFriendRequests{"GetFriendRequests", "GET /friend/requests/"};
  static constexpr Endpoint<std::vector<int>> GetSendedFriendRequestIDs{"GetSendedFriendRequestIDs",
                                                                        "GET /friend/requests/sended/"};
  static constexpr Endpoint<void, SetFriendRequest> AddFriendRequest{"AddFriendRequest", "POST /friend/request/",
                                                                     Created};
  // The line has no mark, so the string is the body. RemoveFriend takes its string in the path,
  // because a DELETE is sent without a body.
  static constexpr Endpoint<void, std::string> AddFriend{"AddFriend", "PUT /friend/", AsText};
  static constexpr Endpoint<void, std::string> RemoveFriend{"RemoveFriend", "DELETE /friend/{0}"};
  // The number is written into the path as text: 42 gives /member/avatar/42.
  static constexpr Endpoint<FriendAvatar, int> GetFriendAvatar{"GetFriendAvatar", "GET /member/avatar/{0}"};

  /// Proves to a page in the browser who has opened it.
  static constexpr Endpoint<std::string> GetLinkCode{"GetLinkCode", "GET /sns/linkcode/"};
  // Adding expects 201 and updating 200, though both send the same record, so the two can't share
  // a rule set.
  static constexpr Endpoint<void, SNSOAuth> AddSNSLink{"AddSNSLink", "POST /sns/", Created};
  static constexpr Endpoint<void, SNSOAuth> UpdateSNSLink{"UpdateSNSLink", "PUT /sns/"};
  static constexpr Endpoint<void, std::string> RemoveSNSLink{"RemoveSNSLink", "DELETE /sns/{0}"};
  static constexpr Endpoint<void, std::string> UpdatePassword{"UpdatePassword", "PUT /member/password/update/", AsText};
  static constexpr Endpoint<void, std::string> UpdateEmail{"UpdateEmail", "PUT /member/email/update/", AsText};
  // In these checks the verdict is the decoded bool, so a false still arrives in onSuccess.
  // onFailed means that the question itself got no usable answer.
  static constexpr Endpoint<bool> CheckMailVerify{"CheckMailVerify", "GET /checkinfo/mailverify/"};
  static constexpr Endpoint<bool, std::string> CheckPassword{"CheckPassword", "POST /checkinfo/password/", AsText};
  static constexpr Endpoint<bool, std::string> CheckUserID{"CheckUserID", "POST /checkinfo/userid/", BeforeSignIn};
  static constexpr Endpoint<bool, std::string> CheckEmail{"CheckEmail", "POST /checkinfo/email/", BeforeSignIn};

  static constexpr Endpoint<MemberAccountInfo> GetMemberAccount{"GetMemberAccount", "GET /member/account/"};
  static constexpr Endpoint<MemberAppearance> GetMemberAppearance{"GetMemberAppearance", "GET /member/appearance/"};
  // Sends the same record that GetMemberAppearance gives, so a change to its fields affects both
  // directions.
  static constexpr Endpoint<void, MemberAppearance> UpdateMemberAppearance{"UpdateMemberAppearance",
                                                                           "PUT /member/appearance/"};
  static constexpr Endpoint<MemberRecord> GetMemberRecord{"GetMemberRecord", "GET /member/record/"};
  static constexpr Endpoint<std::vector<AbilityLevel>> GetMemberAbilityLevel{"GetMemberAbilityLevel",
                                                                             "GET /member/abilitylevels/"};
  static constexpr Endpoint<MemberProfile> GetMemberProfile{"GetMemberProfile", "GET /member/profile/"};
  // Each of the profile updates sends a record of its own and ignores the content of the reply:
  // with void, only the code 200 matters. A page that needs the stored state asks
  // GetMemberProfile.
  static constexpr Endpoint<void, ProfileDisplayNameRequest> UpdateProfileDisplayName{
      "UpdateProfileDisplayName", "PUT /member/profile/displayname/"};
  static constexpr Endpoint<void, ProfileCountryRequest> UpdateProfileCountry{"UpdateProfileCountry",
                                                                              "PUT /member/profile/country/"};
  static constexpr Endpoint<void, ProfileFTPRequest> UpdateProfileFTP{"UpdateProfileFTP", "PUT /member/profile/ftp/"};
  static constexpr Endpoint<void, ProfileFTPaceRequest> UpdateProfileFTPace{"UpdateProfileFTPace",
                                                                            "PUT /member/profile/ftpace/"};
  static constexpr Endpoint<void, ProfileGenderRequest> UpdateProfileGender{"UpdateProfileGender",
                                                                            "PUT /member/profile/gender/"};
  static constexpr Endpoint<void, ProfileLangRequest> UpdateProfileLang{"UpdateProfileLang",
                                                                        "PUT /member/profile/lang/"};
  static constexpr Endpoint<void, ProfileBirthdayRequest> UpdateProfileBirthday{"UpdateProfileBirthday",
                                                                                "PUT /member/profile/birthday/"};
  static constexpr Endpoint<void, ProfileHeightRequest> UpdateProfileHeight{"UpdateProfileHeight",
                                                                            "PUT /member/profile/height/"};
  static constexpr Endpoint<void, ProfileWeightRequest> UpdateProfileWeight{"UpdateProfileWeight",
                                                                            "PUT /member/profile/weight/"};
  static constexpr Endpoint<void, ProfileAvatarRequest> UpdateProfileAvatar{"UpdateProfileAvatar",
                                                                            "PUT /member/profile/avatar/"};

  // The list comes as numbers, while AddMemberEquipment sends strings, so an answer from here
  // can't be passed on there without conversion.
  static constexpr Endpoint<std::vector<int>> GetMemberEquipments{"GetMemberEquipments", "GET /memberequipment/"};
  // The vector is a single value and so a single JSON body, not one value per item.
  static constexpr Endpoint<void, std::vector<std::string>> AddMemberEquipment{"AddMemberEquipment",
                                                                               "POST /memberequipment/", Created};
  static constexpr Endpoint<MileageInfo> GetMileageStatus{"GetMileageStatus", "GET /mileage/status/"};
};

/// Routes, rankings, events and group rides.
struct RideEndpoints {
  static void Offer(std::vector<Operation>& toScripts);

  // Changes only what the reply is asked to be: the request record of a GET still travels as JSON
  // in its header.
  static constexpr EndpointRules Packed{.packedReply = true};
  // Packs both ways and expects 201. It suits PUT rows, the only ones whose packed bytes are sent.
  static constexpr EndpointRules PackedNew{.success = 201, .packedReply = true, .sends = Sends::Pack};

  // That there's no event is a normal answer: the default other code, 404, calls the middle
  // callback and not onFailed.
  static constexpr EndpointOr<ScheduledEvent> GetPushingEvent{"GetPushingEvent", "GET /event/pushing/"};
  // A 404 and an empty list part ways here: the first goes to the middle callback, the second to
  // onSuccess, as emptyIsOther is off. A page has to handle both.
  static constexpr EndpointOr<std::vector<ScheduledEventRank>, std::string> GetRouteEvents{"GetRouteEvents",
                                                                                           "GET /events/routes/{0}"};
  static constexpr Endpoint<std::vector<RideRecord>> GetRouteRecord{"GetRouteRecord", "GET /member/riderecord/route/"};
  // The record goes as ASCII JSON in a header named "X-" plus its type's name, so the address is
  // the same for every ranking, and a change of that name changes the request.
  static constexpr EndpointOr<SegmentRankListInfo, SegmentRankListRequest> GetRankList{"GetRankList", "GET /rankings/"};
  // Same record and answer as GetRankList but no middle callback, so here a 404 is a failure.
  static constexpr Endpoint<SegmentRankListInfo, SegmentRankListRequest> GetWorkoutRankList{"GetWorkoutRankList",
                                                                                            "GET /rankings/workout/"};
  // The mark fills only part of the last segment: "R1" gives /runningrank/R1_ExFull.
  static constexpr Endpoint<std::vector<RunningRanksInfo>, std::string> GetRunningRanks{"GetRunningRanks",
                                                                                        "GET /runningrank/{0}_ExFull"};
  static constexpr EndpointOr<std::vector<CompetitionWithIsParticipate>> GetEndedCompetitions{
      "GetEndedCompetitions", "GET /competitions/ended/"};
  /// The member's best on a ranking: route, segment word, season.
  static constexpr EndpointOr<BaseSegmentRank, std::string, std::string, int> GetMemberRankRecord{
      "GetMemberRankRecord", "GET /memberrecord/{2}/{0}_{1}", {.other = 406}};
  // The marks go by argument order, not by their place in the path: ("R1", "climb", 5) gives
  // /ranking/5/R1_climb. GetMemberRankRecord has a middle callback for 406; here every code but
  // 200 fails.
  static constexpr Endpoint<SegmentRankCheckInfo, std::string, std::string, int> GetRankingStatus{
      "GetRankingStatus", "GET /ranking/{2}/{0}_{1}"};
  // A 200 with an empty list calls the middle callback, just as a 404 does. If that callback is
  // left out, the empty list still reaches onSuccess.
  static constexpr EndpointOr<std::vector<CompetitionWithAccess>> GetCompetitions{
      "GetCompetitions", "GET /competitions/", {.emptyIsOther = true}};
  // Having no middle callback, it gives a 404 to onFailed like an error. Ask can't tell these
  // apart either: the answer is empty in both cases.
  static constexpr Endpoint<SectionData> GetCurrentSection{"GetCurrentSection", "GET /section/"};
  static constexpr Endpoint<std::vector<SectionRankInfo>, std::string> GetAllRouteSection{"GetAllRouteSection",
                                                                                          "GET /sections/route/{0}"};
  // Goes to the Bootstrap address with authorization still on. The platform is fixed in the line
  // and isn't a value to pass.
  static constexpr Endpoint<std::vector<RouteV2>> GetDefaultRoutes{
      "GetDefaultRoutes", "GET /routes/v2/default/Linux", {.server = Server::Bootstrap}};

  static constexpr Endpoint<GroupRideListInfo, GroupRideListRequest> GetGroupRideList{"GetGroupRideList",
                                                                                      "GET /grouprides/", Packed};
  static constexpr Endpoint<void, int> RemoveGroupRide{"RemoveGroupRide", "DELETE /groupride/{0}"};
  static constexpr Endpoint<ChallengeGroupRideInfo, int> GetChallengeGroupRide{"GetChallengeGroupRide",
                                                                               "GET /groupride/challenge/{0}", Packed};
  // A PUT that has to be answered with 201. It brings back the type that GetChallengeGroupRide
  // gives, so one callback can serve both.
  static constexpr Endpoint<ChallengeGroupRideInfo, ChallengeGroupRideRequest> AddChallengeGroupRide{
      "AddChallengeGroupRide", "PUT /groupride/challenge/create/", PackedNew};
  static constexpr Endpoint<WorkoutGroupRideInfo, int> GetWorkoutGroupRide{"GetWorkoutGroupRide",
                                                                           "GET /groupride/workout/{0}", Packed};
  static constexpr Endpoint<WorkoutGroupRideInfo, WorkoutGroupRideRequest> AddWorkoutGroupRide{
      "AddWorkoutGroupRide", "PUT /groupride/workout/create/", PackedNew};

  // The request has to stay a record, as its type names the header that carries it.
  static constexpr Endpoint<ActivityListInfo, ActivityListRequest> GetActivityList{"GetActivityList",
                                                                                   "GET /activities/", Packed};
  // The ID is 64 bits wide, unlike the int of the group rides; narrowing it before the call could
  // ask for another activity.
  static constexpr EndpointOr<PersonalActivityWithInfo, int64_t> GetActivity{"GetActivity", "GET /activity/{0}",
                                                                             Packed};
  // Same kind of ID and same rules as GetActivity, but another answer type, so the two need
  // separate callbacks.
  static constexpr EndpointOr<RunningActInfo, int64_t> GetRunningActInfo{"GetRunningActInfo",
                                                                         "GET /activity/running/{0}", Packed};
  /// A finished ride; see also `VorlixDomain::RetryUploadSportRecord`.
  static constexpr Endpoint<PersonalActivityResponse, LocalRecordData> UploadSportRecord{
      "UploadSportRecord", "PUT /sportrecord/", PackedNew};
};

/// Workouts, plans, pacing, abilities and the shop.
struct TrainingEndpoints {
  static void Offer(std::vector<Operation>& toScripts);

  // For a 404, onSuccess is given an empty Value in place of the reply's data, so these rows need
  // no middle callback.
  static constexpr EndpointRules EmptyForNone{.noneIsEmpty = true};
  // Equal to RideEndpoints::Packed, but used by the store rows alone, so a change here leaves the
  // rides as they are.
  static constexpr EndpointRules PackedReply{.packedReply = true};

  static constexpr Endpoint<std::vector<Lesson>> GetLessons{"GetLessons", "GET /lessons/"};
  // The number in the answer is decoded only after a 201. UpdateLesson sends the same record but
  // expects 200 and ignores the reply's content.
  static constexpr Endpoint<int, Lesson> AddLesson{"AddLesson", "POST /lesson/", {.success = 201}};
  static constexpr Endpoint<void, Lesson> UpdateLesson{"UpdateLesson", "PUT /lesson/"};
  static constexpr Endpoint<void, int> RemoveLesson{"RemoveLesson", "DELETE /lesson/{0}"};

  // Two codes are good here: 201 calls onSuccess and 202 the middle callback. Setting the other
  // code to 202 takes 404 off that callback, so a 404 is a failure.
  static constexpr EndpointOr<void, AddAbilityInfo> AddCyclingAbility{
      "AddCyclingAbility", "POST /cyclingability/add/", {.success = 201, .other = 202}};
  static constexpr EndpointOr<std::vector<PartnerStoreData>> GetPartnerStore{
      "GetPartnerStore", "GET /partnerstore/", {.emptyIsOther = true}};
  // A question sent as POST, so the record is a JSON body rather than a header. Success stays 200,
  // unlike for AddLesson.
  static constexpr Endpoint<std::vector<int>, RiderCategoryRequest> GetCourseRecom{"GetCourseRecom",
                                                                                   "POST /qaxo/course_recommendation/"};
  static constexpr Endpoint<std::vector<int>, RiderCategoryRequest> GetItemRecom{"GetItemRecom",
                                                                                 "POST /qaxo/item_recommendation/"};
  static constexpr Endpoint<std::vector<RoadTypeSegment>, RouteTypeRequest> GetRoadPartition{
      "GetRoadPartition", "POST /qaxo/request_route_partition/"};
  static constexpr Endpoint<std::vector<TrainingPlanData>> GetTrainingPlans{"GetTrainingPlans",
                                                                            "GET /trainingplan/plans/", EmptyForNone};
  // Both rules are written out because EmptyForNone keeps authorization on. With it off, the GET
  // also passes Format::None instead of asking for JSON.
  static constexpr Endpoint<std::vector<PlanWorkoutDetail>, int> GetPlansDetail{
      "GetPlansDetail", "GET /trainingplan/detail/{0}", {.isAuthorized = false, .noneIsEmpty = true}};
  // The path uses up the number, so this POST has an empty body.
  static constexpr Endpoint<std::string, int> AddPlanPageClick{"AddPlanPageClick", "POST /trainingplan/click/{0}"};
  // The keys are up to the caller: a map doesn't fix them, as the request records of other rows
  // do.
  static constexpr Endpoint<void, std::map<std::string, std::string>> AddReserveWorkout{
      "AddReserveWorkout", "POST /trainingplan/reserve/", {.success = 201}};
  static constexpr Endpoint<std::vector<TrainingResult>> GetReserveWorkout{"GetReserveWorkout",
                                                                           "GET /trainingplan/reserve/", EmptyForNone};
  // Adding, listing and updating share one path and differ in the method: the POST expects 201,
  // the GET and this PUT 200.
  static constexpr Endpoint<void, UpdatePlanReserveRequest> UpdateReserveState{"UpdateReserveState",
                                                                               "PUT /trainingplan/reserve/"};
  static constexpr Endpoint<void, UpdatePlanResultRequest> UpdateTrainResult{"UpdateTrainResult",
                                                                             "PUT /trainingplan/result/"};
  static constexpr Endpoint<AiTrainerSuggest, AiTrainerRequest> GetAiTrainer{"GetAiTrainer",
                                                                             "POST /qaxo/request_trainer/"};
  static constexpr Endpoint<AiTrainerAdjust, AdjustTrainerRequest> GetAdjustTrainer{
      "GetAdjustTrainer", "POST /qaxo/request_suggestion_adjustment/"};

  static constexpr Endpoint<StoreMainInfo> GetStoreMainInfo{"GetStoreMainInfo", "GET /store/main/", PackedReply};
  // The featured and the product list share request and answer types, so one callback can serve
  // both rows.
  static constexpr Endpoint<StoreProductListInfo, StoreProductListRequest> GetStoreFeaturedList{
      "GetStoreFeaturedList", "GET /store/featured/", PackedReply};
  static constexpr Endpoint<StoreProductListInfo, StoreProductListRequest> GetStoreProductList{
      "GetStoreProductList", "GET /store/products/", PackedReply};
  static constexpr Endpoint<StoreProductInfo, StoreProductRequest> GetStoreProductInfo{
      "GetStoreProductInfo", "GET /store/product/info/", PackedReply};
  // Not PackedNew, which expects 201: a purchase is answered with 200. The answer has the type of
  // GetStoreMainInfo, so the callback for that row fits here too.
  static constexpr Endpoint<StoreMainInfo, StorePurchaseRequest> ProcessStorePurchase{
      "ProcessStorePurchase", "PUT /store/purchase/", {.packedReply = true, .sends = Sends::Pack}};
};

}  // namespace vorlix
