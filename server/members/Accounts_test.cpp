#include "server/OneService_test.h"

namespace vorlix {
namespace {

using AccountsTest = OneService;

TEST_F(AccountsTest, SignsNewcomersUpAndHelpsThemWithPasswords) {
  Value newcomer =
      Value::Object({{"register_account", "newbie"},
                     {"register_origin_password", "pass & word"},
                     {"login_device", Value::Object({{"device_id", "laptop"}})},
                     {"register_member_info", Value::Object({{"member_email", "new@example.test"}})},
                     {"register_member_profile",
                      Value::Object({{"member_weight", 61.5}, {"member_coin", 9999}, {"member_lang", "zh-TW"}})}});
  EXPECT_EQ(app.Ask("POST", "/checkinfo/userid/", "newbie").data, Value(false));
  Reply reply = app.Ask("POST", "/register/", ToJson(newcomer), {{"Register-Method", "General"}});
  ASSERT_TRUE(reply.data["response_success"].ToBool()) << reply.body;
  Value profile = reply.data["response_personal_info"]["personal_profile"];
  EXPECT_EQ(profile["member_weight"], Value(61.5));
  EXPECT_EQ(profile["member_coin"], Value(0));
  EXPECT_EQ(profile["member_FTP"], Value(154)) << "a guess from the weight";
  EXPECT_EQ(app.Ask("POST", "/checkinfo/userid/", "NEWBIE").data, Value(true));
  EXPECT_EQ(
      app.Ask("POST", "/register/", ToJson(newcomer), {{"Register-Method", "General"}}).data["response_fail_reason"],
      Value("RegisterConflict"));

  EXPECT_EQ(app.SignIn("newbie", "wrong").data["response_fail_reason"], Value("EncryptPasswordFail"));
  EXPECT_EQ(app.SignIn("' OR 1=1 --", "x").data["response_fail_reason"], Value("NotFound"));
  ASSERT_TRUE(app.SignIn("new@example.test", "pass & word").data["response_success"].ToBool());
  EXPECT_EQ(app.Ask("GET", "/checkinfo/mailverify/").data, Value(false));
  EXPECT_THAT(Mail(), HasSubstr("請確認這是您的信箱"));
  EXPECT_THAT(app.Ask("GET", Link(), "", {{"Accept-Language", "zh-TW,zh;q=0.9"}}).body, HasSubstr("您的信箱已確認"));
  EXPECT_EQ(app.Ask("GET", "/checkinfo/mailverify/").data, Value(true));

  Delete(folder / "data/outbox");
  EXPECT_THAT(app.Ask("GET", "/api/web/forget-password?email=nobody%40example.test").body,
              HasSubstr(R"("message":"")"));
  EXPECT_EQ(app.Ask("GET", "/api/web/forget-password?email=new%40example.test").status, 200);
  std::string code = Link().substr(Link().find("code=") + 5);
  EXPECT_THAT(app.Ask("GET", Link()).body, HasSubstr(code));
  EXPECT_EQ(app.http.Post("/api/web/reset-password", httplib::Params{{"code", code}, {"password", "short"}})->status,
            400);
  httplib::Params form{{"code", code}, {"password", "fresh start"}};
  EXPECT_EQ(app.http.Post("/api/web/reset-password", form)->status, 200);
  EXPECT_EQ(app.http.Post("/api/web/reset-password", form)->status, 404);  // it works once
  EXPECT_EQ(app.Ask("GET", "/member/profile/").code, 401);
  EXPECT_TRUE(app.SignIn("newbie", "fresh start").data["response_success"].ToBool());
  EXPECT_EQ(app.Ask("PUT", "/member/password/update/", "short").code, 400);
  EXPECT_EQ(app.Ask("PUT", "/member/password/update/", "long enough").code, 200);
  EXPECT_TRUE(app.SignIn("newbie", "long enough").data["response_success"].ToBool());
}

TEST_F(AccountsTest, TakesTheMemberFromTheTokenOnly) {
  // Before sign-in nothing may look like an end of it.
  EXPECT_EQ(app.Ask("GET", "/member/profile/").code, 403);
  app.SignIn("rider", "ride1234");
  std::string token = app.token;
  EXPECT_EQ(app.Ask("PUT", "/member/profile/ftp/", R"({"member_id":2,"member_FTP":100})").code, 403);
  app.member = 2;
  EXPECT_EQ(app.Ask("GET", "/member/profile/").code, 403);
  app.member = 1;
  app.token = std::string(48, 'a');
  EXPECT_EQ(app.Ask("GET", "/member/profile/").code, 401);
  app.token = token;

  App other(service.Address(), "phone");
  EXPECT_EQ(other.SignIn("rider", "ride1234").data["response_fail_reason"], Value("LoginConflict"));
  EXPECT_EQ(app.Ask("GET", "/ping/check/").status, 200);
  EXPECT_TRUE(other.SignIn("rider", "ride1234", true).data["response_success"].ToBool());
  EXPECT_EQ(app.Ask("GET", "/ping/check/").status, 401);
  EXPECT_EQ(other.Ask("DELETE", "/member/logout/").code, 200);
  EXPECT_EQ(other.Ask("GET", "/member/profile/").code, 401);
}

TEST_F(AccountsTest, LetsNobodyGuessForLong) {
  App thief(service.Address(), "elsewhere");
  auto tryToSignIn = [](App& who, const char* password) {
    return who.SignIn("mei", password, true).data["response_fail_reason"].ToText();
  };
  SetClock("2025-03-01 08:00:00");
  app.SignIn("mei", "ride1234");
  app.Ask("DELETE", "/member/logout/");
  app.Ask("GET", "/api/web/forget-password?email=mei%40example.test");
  const std::string code = Link().substr(Link().find("code=") + 5);
  app.http.Post("/api/web/reset-password", httplib::Params{{"code", code}, {"password", "ride1234"}});
  for (int i = 0; i < 10; ++i) EXPECT_EQ(tryToSignIn(thief, "a guess"), "EncryptPasswordFail");
  EXPECT_EQ(tryToSignIn(thief, "ride1234"), "GetLoginDataFail");
  EXPECT_EQ(tryToSignIn(app, "ride1234"), "NoError") << "where she was last she gets in all the same";
  auto isHers = [&](const char* password) { return app.Ask("POST", "/checkinfo/password/", password).data; };
  EXPECT_EQ(isHers("ride1234"), Value(true));
  for (int i = 0; i < 10; ++i) EXPECT_EQ(isHers("a guess"), Value(false));
  EXPECT_EQ(isHers("ride1234"), Value(false)) << "nor does anybody guess where she's signed in";
  SetClock("2025-03-01 08:01:01");
  EXPECT_EQ(tryToSignIn(thief, "ride1234"), "NoError");
}

}  // namespace
}  // namespace vorlix
