// Friends and the requests to become one. A friendship is one row, whoever asked.
#include "server/members/Members.h"

namespace vorlix {
namespace {

Answer Requests(Call& call) {
  return {
      200,
      call.data.Rows(
          "SELECT CAST(f.member_friend_pk AS TEXT) AS member_friend_pk, f.inviter AS friend_member_id, "
          "f.member_friend_create_time, m.member_appearance, m.member_display_name, m.member_gender, m.member_level "
          "FROM friends f JOIN members m ON m.member_id = f.inviter "
          "WHERE f.receiver = ? AND NOT f.is_accept ORDER BY f.member_friend_create_time",
          {call.member})};
}

Answer Ask(Call& call) {
  int64_t receiver = call.Body()["member_friend_receiver"].ToInteger();
  if (receiver == call.member) return {400, ""};
  if (call.data.Cell("SELECT 1 FROM members WHERE member_id = ?", {receiver}).IsNull()) return {404, ""};
  Value known =
      call.data.Cell("SELECT 1 FROM friends WHERE (inviter = ?1 AND receiver = ?2) OR (inviter = ?2 AND receiver = ?1)",
                     {call.member, receiver});
  if (!known.IsNull()) return {409, ""};
  call.data.Run("INSERT INTO friends (inviter, receiver, member_friend_create_time) VALUES (?, ?, ?)",
                {call.member, receiver, call.Now()});
  return {201, ""};
}

/// Only the one who was asked can say yes.
Answer Accept(Call& call) {
  int changed = call.data.Run("UPDATE friends SET is_accept = 1 WHERE member_friend_pk = ? AND receiver = ?",
                              {call.text, call.member});
  if (!changed) return {404, ""};
  const Value inviter = call.data.Cell("SELECT inviter FROM friends WHERE member_friend_pk = ?", {call.text});
  for (int64_t member : {call.member, inviter.ToInteger()}) PayBadges(call, member);
  return {};
}

/// Both sides may take a request back or end a friendship.
Answer Remove(Call& call) {
  int changed = call.data.Run("DELETE FROM friends WHERE member_friend_pk = ?1 AND (inviter = ?2 OR receiver = ?2)",
                              {call.Number(0), call.member});
  return {changed ? 200 : 404, ""};
}

constexpr Endpoint endpoints[] = {
    {"GET", "/member/friends", Endpoint::Member,
     [](Call& call) {
       return Answer{200, FriendsOf(call, call.member)};
     }},
    {"GET", "/friend/requests", Endpoint::Member, Requests},
    {"GET", "/friend/requests/sended", Endpoint::Member,
     [](Call& call) {
       return Answer{200, Column(call.data.Rows("SELECT receiver FROM friends WHERE inviter = ? AND NOT is_accept",
                                                {call.member}))};
     }},
    {"POST", "/friend/request", Endpoint::Member, Ask},
    {"DELETE", "/friend/request/{key}", Endpoint::Member, Remove},
    {"PUT", "/friend", Endpoint::Member, Accept},
    {"DELETE", "/friend/{key}", Endpoint::Member, Remove},
};

}  // namespace

Endpoints FriendAnswers() { return endpoints; }

Value FriendsOf(Call& call, int64_t member) {
  Value friends = call.data.Rows(
      "SELECT CAST(f.member_friend_pk AS TEXT) AS member_friend_pk, m.member_id AS friend_member_id, " RIDER_COLUMNS
      " FROM friends f JOIN members m ON m.member_id = CASE f.inviter WHEN ?1 THEN f.receiver ELSE f.inviter END"
      " WHERE f.is_accept AND (f.inviter = ?1 OR f.receiver = ?1) ORDER BY m.member_display_name",
      {member});
  Value whole = Value::Array();
  for (Value row : friends.Items()) {
    for (auto& total : TotalsOf(call.data, row["friend_member_id"].ToInteger()).Members())
      row.Set(total.name, total.value);
    whole.Add(row);
  }
  return whole;
}

}  // namespace vorlix
