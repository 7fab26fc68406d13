// Signing in, up and out, passwords and mail addresses.
#include "sport/service/Accounts.h"

#include "engine/base/values/Text.h"
#include "server/base/Secrets.h"
#include "server/base/Texts.h"
#include "server/members/Members.h"
#include "server/outside/Outbox.h"
#include "server/outside/Outside.h"

namespace vorlix {
namespace {

constexpr double SilentSeconds = 60;  // an app that hasn't been heard of for so long has gone

Answer Failure(const char* reason, const char* message) {
  return {200,
          Value::Object(
              {{"response_success", false}, {"response_fail_reason", reason}, {"response_error_message", message}})};
}

Answer SignedIn(Call& call, int64_t member, const Value& device) {
  std::string token = NewToken();
  call.data.Run("DELETE FROM sessions WHERE member_id = ?", {member});
  call.data.Run("INSERT INTO sessions VALUES (?, ?, ?, ?)",
                {TokenDigest(token), member, device["device_id"].ToText(), call.Now()});
  call.data.Run("UPDATE members SET member_login_time = ? WHERE member_id = ?", {call.Now(), member});
  call.data.Run("INSERT OR IGNORE INTO sign_in_days VALUES (?, ?)", {member, Format(call.now, "yyyy-MM-dd")});
  return {200, Value::Object({{"response_success", true},
                              {"response_token", token},
                              {"response_personal_info", PersonalInfoOf(call, member)},
                              {"response_fail_reason", "NoError"}})};
}

constexpr int MostGuesses = 10;

/// How many passwords of the last minute were wrong. The device on which the member was last has a count of its own:
/// who guesses elsewhere doesn't keep him out.
int64_t CountGuesses(Call& call, const Value& member, bool isKnown) {
  call.data.Run("DELETE FROM wrong_passwords WHERE time NOT BETWEEN ? AND ?",
                {WireDate(call.now.AddSeconds(-60)), WireDate(call.now.AddSeconds(60))});
  return call.data.Cell("SELECT count(*) FROM wrong_passwords WHERE member_id = ? AND is_known = ?", {member, isKnown})
      .ToInteger();
}

/// Notes a wrong one.
bool IsPasswordOf(Call& call, const Value& account, const std::string& password, bool isKnown) {
  if (IsPassword(call, password, account["password"].ToText())) return true;
  call.data.Run("INSERT INTO wrong_passwords VALUES (?, ?, ?)", {account["member_id"], isKnown, call.Now()});
  return false;
}

Answer SignIn(Call& call) {
  Value request = call.Body();
  int64_t member = 0;
  std::string way = call.header("Login-Method");
  if (way == "General") {
    Value account =
        call.data.Row("SELECT member_id, password FROM members WHERE member_userid = ?1 OR member_email = ?1",
                      {request["login_account"].ToText()});
    if (account.IsNull()) return Failure("NotFound", "There is no such account.");
    const bool isKnown = !call.data
                              .Cell("SELECT 1 FROM sessions WHERE member_id = ? AND device_id = ?",
                                    {account["member_id"], request["login_device"]["device_id"].ToText()})
                              .IsNull();
    if (CountGuesses(call, account["member_id"], isKnown) >= MostGuesses)
      return Failure("GetLoginDataFail", "There were too many wrong passwords. Wait a minute.");
    if (!IsPasswordOf(call, account, request["login_origin_password"].ToText(), isKnown))
      return Failure("EncryptPasswordFail", "The password is wrong.");
    member = account["member_id"].ToInteger();
  } else if (way == "Oauth") {
    const Value& outside = request["login_sns_info"];
    if (!IsOwnerOfOutsideAccount(call, outside))
      return Failure("GetSNSInfoFail", "The other service doesn't confirm this account.");
    member = MemberBehind(call, outside);
    if (!member) return Failure("NotFound", "No member has linked this account.");
  } else {
    return Failure("InvalidLoginMethod", "Unknown way to sign in.");
  }
  Value other = call.data.Row(
      "SELECT device_id FROM sessions WHERE member_id = ? AND device_id <> ? AND seen > ?",
      {member, request["login_device"]["device_id"].ToText(), WireDate(call.now.AddSeconds(-SilentSeconds))});
  if (!other.IsNull() && !request["login_is_replace"].ToBool())
    return Failure("LoginConflict", "The account is in use on another device.");
  return SignedIn(call, member, request["login_device"]);
}

bool IsTaken(Call& call, Sql search, const std::string& value) { return !call.data.Cell(search, {value}).IsNull(); }
constexpr Sql MemberByName = "SELECT 1 FROM members WHERE member_userid = ?";
constexpr Sql MemberByMail = "SELECT 1 FROM members WHERE member_email = ?";

/// Asks in the member's language to open a page; `letter` is the key of its text.
void SendLink(Call& call, int64_t member, const std::string& mail, const std::string& letter, const std::string& page) {
  const std::string language = call.data.Cell("SELECT member_lang FROM members WHERE member_id = ?", {member}).ToText();
  const std::string link = call.address + page;
  SendLetter(call, {{mail},
                    Say(language, letter + "_HEAD"),
                    fmt::format("<p>{0}</p><p><a href=\"{1}\">{1}</a></p>", Say(language, letter), link)});
}

void AskToVerify(Call& call, int64_t member, const std::string& mail) {
  SendLink(call, member, mail, "VERIFY_MAIL",
           "/api/web/verify-mail?code=" + NewCode(call, "verify", member, Value::Object({{"mail", mail}})));
}

Answer SignUp(Call& call) {
  Value request = call.Body();
  std::string way = call.header("Register-Method");
  bool isOutside = way == "Oauth";
  if (!isOutside && way != "General") return Failure("InvalidRegisterMethod", "Unknown way to sign up.");

  const Value& info = request["register_member_info"];
  std::string name = request["register_account"].ToText(info["member_userid"].ToText());
  std::string mail = info["member_email"].ToText(request["register_sns_email"].ToText());
  std::string password = request["register_origin_password"].ToText();
  // A name with an @ could stand for someone else's mail address at sign-in.
  if (!IsName(name) || name.find('@') != name.npos || !IsMailAddress(mail) ||
      (!isOutside && !IsValidPassword(password)))
    return Failure("GetRegisterDataFail", "Account, mail address or password is missing or not allowed.");
  if (IsTaken(call, MemberByName, name) || IsTaken(call, MemberByMail, mail))
    return Failure("RegisterConflict", "The account or the mail address is already in use.");
  Value outside = request["register_sns_info"];
  if (isOutside) {
    if (!IsOwnerOfOutsideAccount(call, outside))
      return Failure("GetSNSInfoFail", "The other service doesn't confirm this account.");
    if (MemberBehind(call, outside)) return Failure("SNSConflict", "Another member has linked this account.");
  }

  const std::string hash = password.empty() ? "" : HashPassword(call, password);
  int64_t member = AddMember(call.data, call.now, name, mail, hash, request["register_member_profile"]);
  if (isOutside) LinkOutsideAccount(call, member, outside);
  AskToVerify(call, member, mail);
  return SignedIn(call, member, request["login_device"]);
}

/// Where it was stays known.
void EndSession(Call& call, const Value& member) {
  call.data.Run("UPDATE sessions SET token = 'none ' || member_id, seen = '' WHERE member_id = ?", {member});
}

Answer SignOut(Call& call) {
  EndSession(call, call.member);
  return {};
}

Answer PostLetter(Call& call) {
  Value mail = call.Body();
  Letter letter{{}, mail["Subject"].ToText(), mail["HTMLBody"].ToText(), mail["FileName"].ToText(), {}};
  for (auto& receiver : mail["Receivers"].Items()) letter.receivers.push_back(receiver.ToText());
  if (letter.receivers.empty() || !FromBase64(mail["File"].ToText(), letter.file)) return {400, ""};
  SendLetter(call, letter);
  ReadInStore(call, letter);
  return {};
}

Answer ChangePassword(Call& call) {
  if (!IsValidPassword(call.text)) return {400, ""};
  call.data.Run("UPDATE members SET password = ?, member_update_time = ? WHERE member_id = ?",
                {HashPassword(call, call.text), call.Now(), call.member});
  return {};
}

Answer ChangeMail(Call& call) {
  if (!IsMailAddress(call.text)) return {400, ""};
  if (IsTaken(call, MemberByMail, call.text)) return {409, ""};
  call.data.Run(
      "UPDATE members SET member_email = ?, member_email_verified = 0, member_update_time = ? WHERE member_id = ?",
      {call.text, call.Now(), call.member});
  AskToVerify(call, call.member, call.text);
  return {};
}

Answer CheckPassword(Call& call) {
  const Value account = call.data.Row("SELECT member_id, password FROM members WHERE member_id = ?", {call.member});
  return {200, CountGuesses(call, call.member, true) < MostGuesses && IsPasswordOf(call, account, call.text, true)};
}

/// An app whose sign-in has ended learns it here: another device took over.
Answer Ping(Call& call) {
  bool wasSignedIn = call.header("Authorization").size() > std::string_view("Vorlix-World ").size();
  return {wasSignedIn && !call.member ? 401 : 200, ""};
}

/// The two calls of the web pages answer with a message, or without one when they failed.
Answer Message(int code, const char* text) {
  return Answer::Raw("application/json", ToJson(Value::Object({{"message", text}})), code);
}

Answer ForgotPassword(Call& call) {
  std::string mail = call.parameter("email");
  int64_t member = call.data.Cell("SELECT member_id FROM members WHERE member_email = ?", {mail}).ToInteger();
  if (!member) return Message(404, "");
  SendLink(call, member, mail, "RESET_PASSWORD", "/api/web/reset-password?code=" + NewCode(call, "reset", member));
  return Message(200, "A mail is on its way.");
}

Answer VerifyAgain(Call& call) {
  std::string mail = call.Body()["email"].ToText();
  int64_t member = call.data.Cell("SELECT member_id FROM members WHERE member_email = ?", {mail}).ToInteger();
  if (!member) return Message(404, "");
  AskToVerify(call, member, mail);
  return Message(200, "A mail is on its way.");
}

Answer LinkIsOver(Call& call) { return Tell(call, "FAILED_HEAD", "LINK_IS_OVER", 404); }

Answer VerifyMail(Call& call) {
  Value code = CheckCode(call, "verify", call.parameter("code"));
  int known = call.data.Run("UPDATE members SET member_email_verified = 1 WHERE member_id = ? AND member_email = ?",
                            {code["member_id"], code["detail"]["mail"]});
  if (!known) return LinkIsOver(call);
  return Tell(call, "THANKS_HEAD", "MAIL_IS_VERIFIED");
}

Answer AskNewPassword(Call& call) {
  const std::string language = PageLanguage(call);
  const std::string form = fmt::format(
      "<form method=post action=/api/web/reset-password><input type=hidden name=code value=\"{}\">"
      "<p><input type=password name=password minlength={} required autofocus> <button>{}</button></form>",
      EscapeHtml(call.parameter("code")), ShortestPassword, Say(language, "SAVE"));
  return ShowPage(call, Say(language, "NEW_PASSWORD_HEAD"), form);
}

Answer SetNewPassword(Call& call) {
  std::string password = call.parameter("password");
  if (!IsValidPassword(password)) {
    const std::string language = PageLanguage(call);
    return ShowPage(call, Say(language, "PASSWORD_TOO_SHORT_HEAD"),
                    "<p>" + Say(language, "PASSWORD_TOO_SHORT", ShortestPassword) + "</p>", 400);
  }
  Value code = CheckCode(call, "reset", call.parameter("code"));
  if (code.IsNull()) return LinkIsOver(call);
  call.data.Run("UPDATE members SET password = ?, member_update_time = ? WHERE member_id = ?",
                {HashPassword(call, password), call.Now(), code["member_id"]});
  EndSession(call, code["member_id"]);
  return Tell(call, "DONE_HEAD", "PASSWORD_IS_NEW");
}

constexpr Endpoint endpoints[] = {
    {"POST", "/login", Endpoint::Anyone, SignIn},
    {"POST", "/register", Endpoint::Anyone, SignUp},
    {"DELETE", "/member/logout", Endpoint::Member, SignOut},
    {"GET", "/ping", Endpoint::Anyone, [](Call&) { return Answer{}; }},
    {"GET", "/ping/check", Endpoint::Anyone, Ping},
    // Whether it's in use already.
    {"POST", "/checkinfo/userid", Endpoint::Anyone,
     [](Call& call) {
       return Answer{200, IsTaken(call, MemberByName, call.text)};
     }},
    {"POST", "/checkinfo/email", Endpoint::Anyone,
     [](Call& call) {
       return Answer{200, IsTaken(call, MemberByMail, call.text)};
     }},
    {"POST", "/checkinfo/password", Endpoint::Member, CheckPassword},
    {"GET", "/checkinfo/mailverify", Endpoint::Member,
     [](Call& call) {
       return Answer{200, AccountOf(call, call.member)["member_email_verified"]};
     }},
    {"PUT", "/member/password/update", Endpoint::Member, ChangePassword},
    {"PUT", "/member/email/update", Endpoint::Member, ChangeMail},
    {"POST", "/email", Endpoint::Member, PostLetter, Endpoint::File},
    {"GET", "/api/web/forget-password", Endpoint::Anyone, ForgotPassword},
    {"POST", "/api/web/resend-mail", Endpoint::Anyone, VerifyAgain},
    {"GET", "/api/web/verify-mail", Endpoint::Anyone, VerifyMail},
    {"GET", "/api/web/reset-password", Endpoint::Anyone, AskNewPassword},
    {"POST", "/api/web/reset-password", Endpoint::Anyone, SetNewPassword},
};

}  // namespace

Endpoints AccountAnswers() { return endpoints; }

}  // namespace vorlix
