#include <gtest/gtest.h>

#include "engine/reflect/Json.h"
#include "sport/service/Accounts.h"
#include "sport/service/Activities.h"
#include "sport/service/GroupRides.h"
#include "sport/service/ProfileUpdates.h"
#include "sport/service/Riders.h"
#include "sport/service/Routes.h"

namespace vorlix {
namespace {

TEST(RecordsTest, TravelWithTheServicesKeysAndForms) {
  GroupRideListRequest request;
  request.Status = GroupRideStatus(3);
  EXPECT_EQ(ToJson(request),
            R"({"member_id":0,"gr_status":"Scheduled, Ready","gr_filter":"None","page_number":0,"page_size":0})");
  request.Status = GroupRideStatus::Played;
  EXPECT_NE(ToJson(request).find(R"("Played")"), std::string::npos);

  ProfileFTPRequest ftp;
  ftp.MemberID = 42;
  ftp.FTP = 250;
  EXPECT_EQ(ToJson(ftp), R"({"member_id":42,"member_FTP":250})");

  GeneralLoginRequest login;
  login.Account = "a b";
  auto sent = FromJson(ToJson(login));
  EXPECT_EQ(sent["login_is_replace"], sent["IsReplace"]);
  EXPECT_TRUE(sent["login_origin_password"].IsNull());

  RideData rider;
  rider.Type = ControllerType::GroupRide;
  EXPECT_EQ(FromJson(ToJson(rider, JsonStyle::Plain))["Type"], Value(6));

  auto version =
      FromJson<VersionInfo>(R"({"version_config":{"IsTest":true},"version_start_date":"2025-03-17T08:00:00Z"})");
  EXPECT_TRUE(version.Config.IsTest);
  EXPECT_EQ(version.ConfigID, 0);
  EXPECT_EQ(version.StartDate, DateTime::Of(2025, 3, 17, 8));
  EXPECT_EQ(FromJson<AccountResponse>(R"({"response_fail_reason":"Nonsense"})").FailReason, AccountFailReason::NoError);
}

TEST(RecordsTest, AnswerQuestionsAboutThemselves) {
  RouteV2 route;
  route.SegmentInfos.resize(2);
  for (auto& segment : route.SegmentInfos) segment.IsEntryPoint = true;
  EXPECT_EQ(route.GetEntrySegmentCount(), 0);
  route.IsLoop = true;
  route.Distance = 12.5f;
  EXPECT_EQ(route.GetEntrySegmentCount(), 2);
  EXPECT_FALSE(route.GetEntrySegment(-1) || route.GetEntrySegment(2));
  EXPECT_EQ(route.GetRouteFinalPoint().FromStartDistance, 12.5f);

  MemberProfile profile;
  EXPECT_FALSE(profile.IsBirthdayValid());
  profile._birthdayText = "0001-01-01 00:00:00";
  EXPECT_FALSE(profile.IsBirthdayValid());
  profile.SetBirthday(DateTime::Of(1990, 5, 4));
  EXPECT_EQ(profile.GetBirthday(), DateTime::Of(1990, 5, 4));

  MemberAppearance outfit;
  outfit.BartapeId = 5;
  EXPECT_EQ(outfit.GetPartID(54), 5);
  EXPECT_EQ(outfit.GetPartID(17), -1);

  Competition competition;
  competition.StartTime = "1900-01-01 00:00:00";
  EXPECT_FALSE(competition.IsStartTimeValid());
  competition.StartTime = "1900-01-01 00:00:01";
  EXPECT_TRUE(competition.IsStartTimeValid());

  PersonalActivity activity;
  activity.CreateTime = DateTime::Of(2025, 3, 17, 8, 5, 9);
  EXPECT_EQ(activity.GetFileName(), "20250317080509.activty");
}

}  // namespace
}  // namespace vorlix
