// Accounts at other services that members have linked to theirs, and the pages on which those services would ask who
// is there. Here whoever types an account's name is its owner: this machine is no other service.
#include "server/outside/Outside.h"

#include "engine/base/values/Digest.h"
#include "engine/base/values/Text.h"
#include "server/base/Secrets.h"
#include "server/base/Texts.h"
#include "sport/service/Members.h"

namespace vorlix {
namespace {

Answer Link(Call& call) {
  Value account = call.Body();
  if (account["oauth_id"].ToText().empty()) return {400, ""};
  if (!IsOwnerOfOutsideAccount(call, account)) return {403, ""};
  if (!LinkOutsideAccount(call, call.member, account)) return {409, ""};
  return {call.method == "POST" ? 201 : 200, ""};
}

Answer Unlink(Call& call) {
  int removed =
      call.data.Run("DELETE FROM outside_accounts WHERE member_id = ? AND oauth_id = ?", {call.member, call.parts[0]});
  return {removed ? 200 : 404, ""};
}

/// Only the member's own: who has linked an account is nobody else's business.
Answer LinkWith(Call& call) {
  const Value link = call.data.Row(
      "SELECT oauth_id AS exlink_id, member_id, oauth_provider AS linked_platform, replace(oauth_id, oauth_provider || "
      "'_', '') AS linked_uid FROM outside_accounts WHERE member_id = ? AND oauth_id = ?",
      {call.member, call.parts[0]});
  return link.IsNull() ? Answer{404, ""} : Answer{200, link};
}

/// The account of that name: always the same id.
Value AccountNamed(Call& call) {
  std::string provider = ToUpper(call.parts[0]), name = call.parameter("account");
  if (!IsName(name) || (provider != "APPLE" && provider != "GOOGLE" && provider != "STRAVA" && provider != "WECHAT" &&
                        provider != "BIONIME"))
    throw Refusal{404};
  uint32_t id = 0;
  for (uint8_t byte : Sha256(AsBytes(provider + name))) id = id * 31 + byte;
  return Value::Object({{"oauth_id", std::to_string(id)},
                        {"oauth_provider", provider},
                        {"oauth_display_name", name.substr(0, name.find('@'))}});
}

/// Google and Apple know an account by its address, and tell it.
std::string MailOf(Call& call, const Value& account) {
  const std::string provider = account["oauth_provider"].ToText(), name = call.parameter("account");
  return (provider == "GOOGLE" || provider == "APPLE") && name.find('@') != name.npos ? name : "";
}

Answer AskAccount(Call& call) {
  const bool mayRefuse = !call.parameter("redirect").empty();  // the app hears of it
  std::string kept;
  for (const char* name : {"code", "redirect", "state"})
    kept += fmt::format("<input type=hidden name={} value=\"{}\">", name, EscapeHtml(call.parameter(name)));
  const std::string language = PageLanguage(call),
                    provider = ToLower(call.parts[0]) == "wechat"
                                   ? "WeChat"
                                   : EscapeHtml(ToUpper(call.parts[0].substr(0, 1)) + ToLower(call.parts[0].substr(1))),
                    form = "<form method=post>" + kept + "<p><input name=account required autofocus> <button>",
                    refuse = " <button name=refuse value=1 formnovalidate>";
  return ShowPage(call, Say(language, "ACCOUNT_HEAD", provider),
                  form + Say(language, "CONTINUE") + "</button>" +
                      (mayRefuse ? refuse + Say(language, "CANCEL") + "</button>" : "") + "</form>");
}

/// A page in a browser isn't signed in. The app adds a code that only the member can have got.
Answer LinkOnPage(Call& call) {
  Value account = AccountNamed(call), code = CheckCode(call, "link", call.parameter("code"));
  if (code.IsNull()) return Tell(call, "FAILED_HEAD", "OPEN_AGAIN", 403);
  if (!LinkOutsideAccount(call, code["member_id"].ToInteger(), account))
    return Tell(call, "FAILED_HEAD", "ACCOUNT_IS_TAKEN", 409);
  return Tell(call, "DONE_HEAD", "ACCOUNT_IS_LINKED");
}

/// A page of this machine: "http://127.0.0.1:", a port, and at most a path. What stands before an @ is no host.
bool IsOwnPage(std::string_view address) {
  constexpr std::string_view start = "http://127.0.0.1:";
  if (!address.starts_with(start)) return false;
  address.remove_prefix(start.size());
  size_t port = address.find_first_not_of("0123456789");
  return port != 0 && (port == address.npos || address[port] == '/');
}

/// The app waits on a port of its own for what the browser brings: the account, and a token that proves it.
Answer SignInOnPage(Call& call) {
  std::string target = call.parameter("redirect");
  if (!IsOwnPage(target)) return {400, ""};
  if (!call.parameter("refuse").empty()) {
    target += (target.find('?') == target.npos ? "?error=access_denied&state=" : "&error=access_denied&state=") +
              EscapeUrl(call.parameter("state"));
    return {303, {}, "text/plain", target};
  }
  Value account = AccountNamed(call);
  std::string token = NewCode(call, "outside", 0, account);
  target += fmt::format("{}id={}&name={}&mail={}&token={}&state={}", target.find('?') == target.npos ? '?' : '&',
                        account["oauth_id"].ToText(), EscapeUrl(account["oauth_display_name"].ToText()),
                        EscapeUrl(MailOf(call, account)), token, EscapeUrl(call.parameter("state")));
  // A monitor is asked for longer than any token lasts.
  if (account["oauth_provider"].ToText() == "BIONIME") target += "&refresh=" + GiveToken(call, "refresh", account);
  return {303, {}, "text/plain", target};
}

constexpr Endpoint endpoints[] = {
    {"POST", "/sns", Endpoint::Member, Link},
    {"PUT", "/sns", Endpoint::Member, Link},
    {"DELETE", "/sns/{id}", Endpoint::Member, Unlink},
    {"GET", "/sns/linkcode", Endpoint::Member,
     [](Call& call) {
       return Answer{200, NewCode(call, "link", call.member)};
     }},
    {"GET", "/auth/{provider}", Endpoint::Anyone, AskAccount},
    {"POST", "/auth/{provider}", Endpoint::Anyone, LinkOnPage},
    {"GET", "/auth/{provider}/sign-in", Endpoint::Anyone, AskAccount},
    {"POST", "/auth/{provider}/sign-in", Endpoint::Anyone, SignInOnPage},
    {"GET", "/member/external/{id}", Endpoint::Member, LinkWith},
};

}  // namespace

Endpoints OutsideAnswers() { return endpoints; }

Value OutsideAccountsOf(Call& call, int64_t member) {
  Value accounts = Value::Array();
  for (Value account : call.data.Rows("SELECT * FROM outside_accounts WHERE member_id = ?", {member}).Items()) {
    for (const char* token : {"access_token", "refresh_token"})
      account.Set(token, Unlock(call.folder, account[token].ToText()));
    accounts.Add(account);
  }
  return accounts;
}

std::string FullIdOf(const Value& account) {
  return SNSOAuth::FullID(account["oauth_provider"].ToText(), account["oauth_id"].ToText());
}

/// Links of before have the id without its provider.
int64_t MemberBehind(Call& call, const Value& account) {
  const std::string provider = account["oauth_provider"].ToText();
  return call.data
      .Cell(
          "SELECT member_id FROM outside_accounts WHERE oauth_provider = ?1 AND ?1 || '_' || replace(oauth_id, ?1 || "
          "'_', '') = ?2",
          {provider, FullIdOf(account)})
      .ToInteger();
}

bool LinkOutsideAccount(Call& call, int64_t member, const Value& account) {
  if (int64_t owner = MemberBehind(call, account); owner && owner != member) return false;
  const std::string provider = account["oauth_provider"].ToText(), id = FullIdOf(account);
  call.data.Run("DELETE FROM outside_accounts WHERE oauth_provider = ? AND oauth_id = ?",
                {provider, id.substr(provider.size() + 1)});
  call.data.Run(
      "INSERT OR REPLACE INTO outside_accounts VALUES (?, ?, ?, ?, ?, ?)",
      {provider, id, account["oauth_display_name"].ToText(), member,
       Lock(call.folder, account["access_token"].ToText()), Lock(call.folder, account["refresh_token"].ToText())});
  return true;
}

}  // namespace vorlix
