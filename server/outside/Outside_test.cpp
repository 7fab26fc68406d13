#include "server/OneService_test.h"
#include "server/base/Database.h"
#include "sport/service/Accounts.h"

namespace vorlix {
namespace {

using OutsideTest = OneService;

TEST_F(OutsideTest, BelievesAnOutsideAccountOnlyWithItsToken) {
  httplib::Params form{{"account", "Nora"}, {"redirect", "http://127.0.0.1:4999/back"}, {"state", "s1"}};
  std::string back = app.http.Post("/auth/google/sign-in", form)->get_header_value("Location");
  auto part = [&](std::string name) {
    size_t start = back.find(name += "=") + name.size();
    return back.substr(start, back.find('&', start) - start);
  };
  EXPECT_EQ(part("state"), "s1");
  EXPECT_EQ(part("mail"), "");
  form.find("account")->second = "nora@example.test";
  EXPECT_THAT(app.http.Post("/auth/google/sign-in", form)->get_header_value("Location"),
              HasSubstr("name=nora&mail=nora@example.test"));
  form.emplace("refuse", "1");
  EXPECT_EQ(app.http.Post("/auth/google/sign-in", form)->get_header_value("Location"),
            "http://127.0.0.1:4999/back?error=access_denied&state=s1");
  for (const char* elsewhere : {"http://example.test/", "http://127.0.0.1:80@example.test/"}) {
    form.find("redirect")->second = elsewhere;
    EXPECT_EQ(app.http.Post("/auth/google/sign-in", form)->status, 400);
  }

  auto request = [&](const std::string& token) {
    Value account = Value::Object({{"oauth_id", part("id")}, {"oauth_provider", "GOOGLE"}, {"access_token", token}});
    return ToJson(Value::Object({{"login_sns_info", account},
                                 {"register_sns_info", account},
                                 {"register_account", "nora"},
                                 {"register_member_info", Value::Object({{"member_email", "nora@example.test"}})}}));
  };
  auto signIn = [&](const std::string& token) {
    return app.Ask("POST", "/login/", request(token), {{"Login-Method", "Oauth"}})
        .data["response_fail_reason"]
        .ToText();
  };
  EXPECT_EQ(signIn(part("token")), "NotFound");
  Value signedUp = app.Ask("POST", "/register/", request(part("token")), {{"Register-Method", "Oauth"}}).data;
  EXPECT_EQ(signedUp["response_fail_reason"], Value("NoError"));
  EXPECT_EQ(signedUp["response_personal_info"]["personal_account"]["member_has_password"], Value(false));
  EXPECT_EQ(signIn(part("token")), "NoError");
  EXPECT_EQ(signIn("guessed"), "GetSNSInfoFail");
  EXPECT_EQ(app.SignIn("nora", "").data["response_fail_reason"], Value("EncryptPasswordFail"));

  // Linking in the browser takes a code from the app.
  app.SignIn("rider", "ride1234");
  std::string code = app.Ask("GET", "/sns/linkcode/").data.ToText();
  EXPECT_EQ(app.http.Post("/auth/strava?member_id=1", httplib::Params{{"account", "Rob"}, {"code", "1"}})->status, 403);
  EXPECT_EQ(app.http.Post("/auth/strava?member_id=1", httplib::Params{{"account", "Rob"}, {"code", code}})->status,
            200);
  Value accounts = app.SignIn("rider", "ride1234").data["response_personal_info"]["personal_sns_infos"];
  EXPECT_EQ(accounts.At(0)["oauth_provider"], Value("STRAVA"));
  const std::string id = accounts.At(0)["oauth_id"].ToText();
  EXPECT_EQ(LostBy<ExternalLinkedInfo>(app.Ask("GET", "/member/external/" + id).data), "");
  app.SignIn("jonas", "ride1234");
  EXPECT_EQ(app.Ask("GET", "/member/external/" + id).code, 404) << "it's another member's";
  app.SignIn("rider", "ride1234");
  EXPECT_EQ(app.Ask("DELETE", "/sns/" + id).code, 200);
  EXPECT_EQ(app.Ask("GET", "/member/external/" + id).code, 404);
}

TEST_F(OutsideTest, KeepsWhatIsSharedOnStrava) {
  app.SignIn("rider", "ride1234");
  httplib::Params form{{"account", "Rob"}, {"redirect", "http://127.0.0.1:4999/"}, {"state", "s"}};
  const std::string back = app.http.Post("/auth/strava/sign-in", form)->get_header_value("Location");
  const std::string code = back.substr(back.find("token=") + 6, back.find("&state") - back.find("token=") - 6);
  httplib::Params exchange{{"grant_type", "authorization_code"}, {"code", code}};
  const Value tokens = FromJson(app.http.Post("/strava/api/v3/oauth/token", exchange)->body);
  EXPECT_EQ(app.http.Post("/strava/api/v3/oauth/token", exchange)->status, 400);  // a code works once

  Value link =
      Value::Object({{"oauth_id", "STRAVA_" + tokens["athlete"]["id"].ToText()}, {"oauth_provider", "STRAVA"}});
  EXPECT_EQ(app.Ask("POST", "/sns/", ToJson(link)).code, 403) << "an id is no proof";
  EXPECT_EQ(app.Ask("POST", "/sns/", ToJson(link.Set("access_token", tokens["access_token"]))).code, 201);

  // Whoever shared a ride signs in with the same account, whether it was linked with its provider's name or, as
  // before, without.
  const std::string athlete = tokens["athlete"]["id"].ToText();
  auto signIn = [&](const std::string& id) {
    const std::string page = app.http.Post("/auth/strava/sign-in", form)->get_header_value("Location");
    const std::string token = page.substr(page.find("token=") + 6, page.find("&state") - page.find("token=") - 6);
    const Value account = Value::Object({{"oauth_id", id}, {"oauth_provider", "STRAVA"}, {"access_token", token}});
    const Value request = Value::Object({{"login_is_replace", true}, {"login_sns_info", account}});
    return app.Ask("POST", "/login/", ToJson(request), {{"Login-Method", "Oauth"}}).data;
  };
  for (bool isOld : {false, true}) {
    SCOPED_TRACE(isOld);
    if (isOld) Database(folder / "data/service.db").Run("UPDATE outside_accounts SET oauth_id = ?", {athlete});
    for (auto& id : {athlete, "STRAVA_" + athlete})
      EXPECT_EQ(signIn(id)["response_fail_reason"], Value("NoError")) << id;
  }
  app.SignIn("rider", "ride1234");

  httplib::MultipartFormDataItems ride{{"file", "FIT", "file.dat", "application/octet-stream"},
                                       {"name", "Evening", "", ""},
                                       {"data_type", "fit", "", ""}};
  auto send = [&](const std::string& token) {
    return app.http.Post("/strava/api/v3/uploads", {{"Authorization", "Bearer " + token}}, ride)->status;
  };
  EXPECT_EQ(send("guessed"), 401);
  EXPECT_EQ(send(tokens["access_token"].ToText()), 201);
  EXPECT_EQ(ReadFile(ListFiles(folder / "data/strava").at(0)), "FIT");
}

TEST_F(OutsideTest, ReadsTheMonitorOfWhoeverHasLinkedOne) {
  app.SignIn("rider", "ride1234");
  auto askToken = [&] { return app.Ask("POST", "/bionime/token/"); };
  EXPECT_EQ(askToken().code, 401);
  const std::string code = app.Ask("GET", "/sns/linkcode/").data.ToText();
  app.http.Post("/auth/bionime", httplib::Params{{"account", "Rob"}, {"code", code}});
  const std::string token = "Bearer " + askToken().data["accessToken"].ToText();
  EXPECT_EQ(app.Ask("GET", "/bionime/cgm/", "", {{"bionime_token", token}}).code, 200);
  EXPECT_EQ(app.Ask("GET", "/bionime/cgm/", "", {{"bionime_token", "Bearer guessed"}}).code, 401);
}

TEST_F(OutsideTest, TellsTheNearestStreet) {
  for (auto [place, answer] : {std::pair("lat=46.001&lon=11", "Mill Lane"),
                               {"lat=46.008&lon=11.001", "High Street"},
                               {"lat=47&lon=11", "Unable to geocode"},
                               {"lat=north", "Invalid coordinates"}})
    EXPECT_THAT(app.http.Get(std::string("/maps/reverse?format=json&") + place)->body, HasSubstr(answer)) << place;
}

TEST_F(OutsideTest, TakesLettersInAnyLanguage) {
  EXPECT_THAT(app.http.Get("/api/web/letter?lang=zh-TW")->body, HasSubstr("意見回饋"));
  auto send = [&](const std::string& text, const char* from) {
    return app.http.Post("/api/web/letter", httplib::Params{{"text", text}, {"from", from}, {"lang", "en-US"}})->status;
  };
  EXPECT_EQ(send(" ", ""), 400);
  EXPECT_EQ(send("More hills", "nobody\r\nBcc: all"), 400);
  EXPECT_EQ(send("More hills <b>", "ann@example.test"), 200);
  EXPECT_THAT(Mail(), HasSubstr("More hills &lt;b&gt;"));
  std::string longest;
  for (int i = 0; i < 4000; ++i) longest += "山";
  EXPECT_EQ(send(longest, ""), 200);
}

}  // namespace
}  // namespace vorlix
