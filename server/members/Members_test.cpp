#include "server/OneService_test.h"
#include "sport/records/FitFileHandler.h"
#include "sport/service/Accounts.h"
#include "sport/service/Mileage.h"
#include "sport/service/PartnerStores.h"
#include "sport/service/Store.h"

namespace vorlix {
namespace {

using MembersTest = OneService;

TEST_F(MembersTest, MakesFriends) {
  App mei(service.Address(), "tablet");
  mei.SignIn("mei", "ride1234");
  app.SignIn("jonas", "ride1234");
  std::string wish =
      fmt::format(R"({{"member_friend_inviter":{},"member_friend_receiver":{}}})", app.member, mei.member);
  EXPECT_EQ(app.Ask("POST", "/friend/request/", wish).code, 201);
  EXPECT_EQ(app.Ask("POST", "/friend/request/", wish).code, 409);
  EXPECT_EQ(app.Ask("GET", "/friend/requests/sended/").data, Value::Array({mei.member}));
  Value request = mei.Ask("GET", "/friend/requests/").data.At(0);
  EXPECT_EQ(request["member_display_name"], Value("Jonas Berg"));
  std::string key = request["member_friend_pk"].ToText();
  EXPECT_EQ(app.Ask("PUT", "/friend/", key).code, 404);  // nobody accepts a request of their own
  EXPECT_EQ(mei.Ask("PUT", "/friend/", key).code, 200);
  EXPECT_EQ(app.Ask("GET", "/member/friends/").data.Size(), 2u);
  EXPECT_EQ(app.Ask("DELETE", "/friend/" + key).code, 200);
  EXPECT_EQ(mei.Ask("GET", "/member/friends/").data.Size(), 1u);
}

TEST_F(MembersTest, ARideOverASeasonsEndCountsInTheNewOne) {
  app.SignIn("rider", "ride1234");
  const auto kilometres = [&] { return app.Ask("GET", "/mileage/status/").data["total_distance_km"].ToNumber(); };
  const double before = kilometres();
  app.Upload(Ride(7)
                 .Set("activity_create_time", "2025-02-28 23:30:00.0000")
                 .Set("activity_end_time", "2025-03-01 00:10:00.0000")
                 .Set("activity_rawdata", Recording({600})));
  EXPECT_NEAR(kilometres(), before + 6, 0.1);
}

// In Taipei, where a morning's ride begins on the evening before in Greenwich.
TEST_F(MembersTest, CountsTheDaysOfARiderAsHeDoes) {
  app.SignIn("jonas", "ride1234");  // he hasn't ridden yet
  int id = 7;
  for (const char* start : {"2025-03-01 11:00:00", "2025-03-01 23:00:00", "2025-03-02 23:00:00", "2025-03-05 03:00:00"})
    EXPECT_EQ(app.Upload(Ride(++id).Set("activity_create_time", start).Set("activity_rawdata", Recording({120})))
                  .data["daily_coin"],
              Value(10))
        << start;
  const Value record = app.Ask("GET", "/member/record/").data;
  EXPECT_EQ(record["member_ride_total_day"].ToInteger(), 4);
  EXPECT_EQ(record["member_ride_cont_day"].ToInteger(), 3) << "a day of rest takes nothing away";
}

TEST_F(MembersTest, GivesEachGiftOnce) {
  app.SignIn("rider", "ride1234");
  auto coins = [&] { return app.Ask("GET", "/member/profile/").data["member_coin"].ToInteger(); };
  app.Upload(Ride(7).Set("activity_rawdata", Recording({1200})));
  const int64_t before = coins();
  for (int i = 0; i < 2; ++i) EXPECT_EQ(app.Ask("PUT", "/mileage/status/").code, 200);
  EXPECT_EQ(coins(), before + 20);
  EXPECT_EQ(app.Ask("GET", "/memberequipment/").data, Value::Array({1209}));
  const Value season = app.Ask("GET", "/mileage/status/").data;
  EXPECT_EQ(LostBy<MileageInfo>(season), "");
  EXPECT_EQ(season["reward_status"].At(2)["status"], Value("Pending"));

  auto fitsRider = [&](int category) {
    const std::string every = std::to_string(category);
    return app
        .Ask("POST", "/qaxo/item_recommendation/",
             R"({"Category6s":)" + every + R"(,"Category30s":)" + every + R"(,"Category4m":)" + every + "}")
        .data;
  };
  EXPECT_EQ(ToJson(fitsRider(1)), "[5,1]") << "the jersey is owned already";
  EXPECT_EQ(ToJson(fitsRider(5)), "[4,1]");
  for (int i = 0; i < 2; ++i) EXPECT_EQ(app.Ask("PUT", "/store/purchase/", R"({"payment_id":4})").code, 200);
  EXPECT_EQ(coins(), before + 20 - 90);
  EXPECT_EQ(LostBy<StoreMainInfo>(app.Ask("GET", "/store/main/").data), "");
  EXPECT_EQ(LostBy<StoreProductListInfo>(app.Ask("GET", "/store/products/").data), "");
  for (auto [language, title] : {std::pair("de-DE", "Schuhe"), {"ja-JP", "Shoes"}}) {
    const std::string wish = fmt::format(R"({{"localization_code":"{}"}})", language);
    EXPECT_THAT(app.Ask("GET", "/store/products/", "", {{"X-StoreProductListRequest", wish}}).body, HasSubstr(title));
  }
  app.SignIn("jonas", "ride1234");
  EXPECT_EQ(app.Ask("PUT", "/store/purchase/", R"({"payment_id":4})").code, 402);
  EXPECT_EQ(app.Ask("GET", "/memberequipment/").data.Size(), 0u);
}

TEST_F(MembersTest, WhoHasAGiftAlreadyGetsWhatItsWorth) {
  app.SignIn("rider", "ride1234");
  const auto coins = [&] { return app.Ask("GET", "/member/profile/").data["member_coin"].ToInteger(); };
  const auto gift = [&] { return ToJson(app.Ask("GET", "/mileage/status/").data["reward_status"].At(1)); };
  const Value ride = Ride(7).Set("activity_rawdata", Recording({1200}));
  app.Upload(ride);
  app.Ask("PUT", "/mileage/status/");
  EXPECT_THAT(gift(), HasSubstr(R"("reward_type":"Equip","reward_value":1209,"status":"Claimed")"));

  SetClock("2025-04-02 09:00:00");  // the next season has the same jersey
  app.Upload(Value(ride).Set("activity_id", 8).Set("activity_end_time", "2025-04-01 10:00:00"));
  EXPECT_THAT(gift(), HasSubstr(R"("reward_type":"Coin","reward_value":150,"status":"Pending")"));
  const int64_t before = coins();
  for (int i = 0; i < 2; ++i) app.Ask("PUT", "/mileage/status/");
  EXPECT_EQ(coins(), before + 20 + 150);
  EXPECT_THAT(gift(), HasSubstr(R"("reward_type":"Coin","reward_value":150,"status":"Claimed")"));
}

TEST_F(MembersTest, AShopVerifiesTheRideThatItGets) {
  app.SignIn("rider", "ride1234");
  EXPECT_EQ(LostBy<std::vector<PartnerStoreData>>(app.Ask("GET", "/partnerstore/").data), "");
  app.Upload(Ride(2503010830151));
  app.Ask("POST", "/cyclingability/add/",
          R"({"ability_type":"FTP","ability_value":240,"personal_activity_id":2503010830151})");
  auto isVerified = [&] {
    for (const Value& result : app.Ask("GET", "/cyclingability/get/0").data.Items())
      if (result["ability_value"] == Value(240.0))
        return result["ability_verified_state"] == Value(1) && result["ability_verified_by"] == Value(7);
    ADD_FAILURE() << "the result isn't there";
    return false;
  };
  auto send = [&](const char* start, const char* receiver) {
    PersonalActivityWithInfo ride;
    ride.Activity.CreateTime = ParseDate(start).value();
    const MailData mail{{receiver}, "ride.fit", FitFileHandler::ConvertToFitFormat(ride, {}), "FTP", "<p/>"};
    EXPECT_EQ(app.Ask("POST", "/email/", ToJson(mail)).code, 200);
  };
  send("2025-03-01 08:30:16", "shop@harbour.test");  // that was somebody else's
  send("2025-03-01 08:30:15", "friend@example.test");
  SetClock("2025-03-01 09:02:00");
  EXPECT_FALSE(isVerified());
  send("2025-03-01 08:30:15", "shop@harbour.test");
  EXPECT_FALSE(isVerified()) << "it takes a minute";
  SetClock("2025-03-01 09:03:00");
  EXPECT_TRUE(isVerified());
  EXPECT_THAT(app.Ask("GET", "/inboxs/0").body, HasSubstr("Verified: 240 W"));
}

}  // namespace
}  // namespace vorlix
