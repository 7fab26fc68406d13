// Accounts at other services that members have linked to theirs.
#include "server/Members.h"
#include "server/Secrets.h"

namespace vorlix {
namespace {

Answer Link(Call& call) {
  Value account = call.Body();
  if (account["oauth_id"].ToText().empty()) return {400, ""};
  Value owner = call.data.Cell("SELECT member_id FROM outside_accounts WHERE oauth_provider = ? AND oauth_id = ?",
                               {account["oauth_provider"], account["oauth_id"]});
  if (!owner.IsNull() && owner.ToInteger() != call.member) return {409, ""};
  LinkOutsideAccount(call, call.member, account);
  return {call.method == "POST" ? 201 : 200, ""};
}

Answer Unlink(Call& call) {
  int removed =
      call.data.Run("DELETE FROM outside_accounts WHERE member_id = ? AND oauth_id = ?", {call.member, call.parts[0]});
  return {removed ? 200 : 404, ""};
}

constexpr Endpoint endpoints[] = {
    {"POST", "/sns", Endpoint::Member, Link},
    {"PUT", "/sns", Endpoint::Member, Link},
    {"DELETE", "/sns/{id}", Endpoint::Member, Unlink},
    // Links that another platform made on its side: none does here.
    {"GET", "/member/external/{id}", Endpoint::Member,
     [](Call&) {
       return Answer{404, ""};
     }},
};

}  // namespace

Endpoints OutsideEndpoints() { return endpoints; }

Value OutsideAccountsOf(Call& call, int64_t member) {
  Value accounts = Value::Array();
  for (Value account : call.data.Rows("SELECT * FROM outside_accounts WHERE member_id = ?", {member}).Items()) {
    for (const char* token : {"access_token", "refresh_token"})
      account.Set(token, Unlock(call.folder, account[token].ToText()));
    accounts.Add(account);
  }
  return accounts;
}

void LinkOutsideAccount(Call& call, int64_t member, const Value& account) {
  call.data.Run(
      "INSERT OR REPLACE INTO outside_accounts VALUES (?, ?, ?, ?, ?, ?)",
      {account["oauth_provider"], account["oauth_id"].ToText(), account["oauth_display_name"].ToText(), member,
       Lock(call.folder, account["access_token"].ToText()), Lock(call.folder, account["refresh_token"].ToText())});
}

}  // namespace vorlix
