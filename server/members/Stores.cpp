// Partner shops verify what a member's tests have shown. Nobody keeps shop on this machine: the service reads the
// letter in the shop's place, and answers after a minute.
#include "server/base/Texts.h"
#include "server/members/Members.h"
#include "server/outside/Outbox.h"
#include "sport/records/FitFileHandler.h"

namespace vorlix {
namespace {

constexpr double SecondsToVerify = 60;

Value StoreBy(Call& call, const char* field, const Value& wanted) {
  for (const Value& store : call.content.Description()["stores"].Items())
    if (store[field] == wanted) return store;
  return {};
}

constexpr Endpoint endpoints[] = {
    {"GET", "/partnerstore", Endpoint::Member,
     [](Call& call) {
       const Value& stores = call.content.Description()["stores"];
       return stores.Size() ? Answer{200, stores} : Answer{404, ""};
     }},
};

}  // namespace

Endpoints StoreAnswers() { return endpoints; }

/// Whoever has the recording of the ride is its rider: the letter itself could come from anybody.
void ReadInStore(Call& call, const Letter& letter) {
  const auto start = FitFileHandler::GetStart(letter.file);
  if (!start) return;
  for (auto& receiver : letter.receivers) {
    const Value store = StoreBy(call, "store_email", receiver);
    if (store.IsNull()) continue;
    call.data.Run(
        "INSERT OR IGNORE INTO verifications SELECT ability_id, ?, ? FROM abilities JOIN activities USING (member_id) "
        "WHERE activity_id = personal_activity_id AND ability_type = 'FTP' AND ability_verified_state IS NOT 1 AND "
        "substr(activity_create_time, 1, 19) = ?",
        {store["store_id"], call.Now(), Format(*start, "yyyy-MM-dd HH:mm:ss")});
  }
}

void VerifyAbilities(Call& call) {
  const Value ready = call.data.Rows(
      "SELECT * FROM verifications JOIN abilities USING (ability_id) WHERE member_id = ? AND verification_time <= ?",
      {call.member, WireDate(call.now.AddSeconds(-SecondsToVerify))});
  for (const Value& one : ready.Items()) {
    call.data.Run(
        "UPDATE abilities SET ability_verified_by = ?, ability_verified_state = 1, ability_verified_time = ? "
        "WHERE ability_id = ?",
        {one["store_id"], call.Now(), one["ability_id"]});
    call.data.Run("DELETE FROM verifications WHERE ability_id = ?", {one["ability_id"]});
    const std::string store = StoreBy(call, "store_id", one["store_id"])["store_name"].ToText();
    const int watts = int(one["ability_value"].ToNumber());
    SendMail(call.data, call.now, call.member, "System", SayInEach("VERIFIED_HEAD", watts),
             SayInEach("VERIFIED", store, watts), {0, store});
  }
}

}  // namespace vorlix
