// Stands in for the cloud of a glucose monitor's maker: whoever wears one has a new reading each minute.
#include <cmath>

#include "server/outside/Outside.h"

namespace vorlix {
namespace {

constexpr int MakersSuccess = 1001;

/// The token of the sign-in page has ended by the time that somebody rides.
Answer RenewToken(Call& call) {
  const std::string token = call.parameter("refresh_token");
  Value account = AccountOfToken(call, "refresh", token);
  if (token.empty())  // links of before have none
    account = call.data.Row(
        "SELECT oauth_provider, oauth_id, oauth_display_name FROM outside_accounts WHERE member_id = ? AND "
        "oauth_provider = 'BIONIME'",
        {call.member});
  if (account.IsNull()) return {401, ""};
  return {200, Value::Object({{"result", MakersSuccess}, {"accessToken", GiveToken(call, "access", account)}})};
}

template <Answer (*Operation)(Call&)>
Answer ForWearer(Call& call) {
  return AccountOfBearer(call, "bionime_token").IsNull() ? Answer{401, ""} : Operation(call);
}

/// Somebody who rides: it falls slowly, and rises after a snack.
Answer NewestReading(Call& call) {
  const int minute = int(call.now.UnixMilliseconds() / 60000 % 100000);
  const int value = int(std::lround(112 - 18 * std::sin(minute / 9.0) - minute % 45 * 0.3));
  const Value reading = Value::Object({{"Index", minute}, {"CgmGlucoseValue", value}});
  const Value session = Value::Object({{"SessionId", "1"}, {"MeasureData", Value::Array({reading})}});
  return {200, Value::Object({{"result", MakersSuccess}, {"data", Value::Array({session})}})};
}

Answer KeepRide(Call& call) {
  const std::string file = call.part("file");
  if (file.empty()) return {400, ""};
  call.KeepFile("glucose", ".fit", file);
  return {200, ""};
}

constexpr Endpoint endpoints[] = {
    {"POST", "/bionime/token", Endpoint::Member, RenewToken},
    {"GET", "/bionime/cgm", Endpoint::Member, ForWearer<NewestReading>},
    {"PUT", "/bionime/device", Endpoint::Member, ForWearer<[](Call&) {
       return Answer{200, ""};
     }>},
    {"POST", "/bionime/fitfile", Endpoint::Member, ForWearer<KeepRide>, Endpoint::File},
};

}  // namespace

Endpoints GlucoseAnswers() { return endpoints; }

}  // namespace vorlix
