// The parts that other services play: they answer as those would, and keep what they get.
#include "engine/base/values/Numbers.h"
#include "engine/reflect/Json.h"
#include "server/base/Secrets.h"
#include "server/outside/Outside.h"
#include "sport/roads/Geography.h"
#include "sport/service/Members.h"

namespace vorlix {
namespace {

Answer Json(Value value, int code = 200) { return Answer::Raw("application/json", ToJson(value), code); }

// ---- Strava

Value Athlete(const Value& account) {
  return Value::Object(
      {{"id", account["oauth_id"].ToInteger()}, {"firstname", account["oauth_display_name"]}, {"lastname", ""}});
}

/// The code is what its sign-in page gave; a refresh token gives both tokens anew, and is worthless then.
Answer StravaTokens(Call& call) {
  const bool isRefresh = call.parameter("grant_type") == "refresh_token";
  const std::string code = call.parameter(isRefresh ? "refresh_token" : "code");
  const Value account = isRefresh ? AccountOfToken(call, "refresh", code) : CheckCode(call, "outside", code)["detail"];
  if (account["oauth_provider"].ToText() != "STRAVA") return Json(Value::Object({{"message", "Bad Request"}}), 400);
  if (isRefresh) call.data.Run("DELETE FROM outside_tokens WHERE token = ?", {TokenDigest(code)});
  return Json(Value::Object({{"token_type", "Bearer"},
                             {"expires_in", 21600},
                             {"access_token", GiveToken(call, "access", account)},
                             {"refresh_token", GiveToken(call, "refresh", account)},
                             {"athlete", Athlete(account)}}));
}

Answer AuthorizationError() { return Json(Value::Object({{"message", "Authorization Error"}}), 401); }

Answer StravaAthlete(Call& call) {
  const Value account = AccountOfBearer(call, "Authorization");
  return account.IsNull() ? AuthorizationError() : Json(Athlete(account));
}

Answer StravaUpload(Call& call) {
  const Value account = AccountOfBearer(call, "Authorization");
  if (account.IsNull()) return AuthorizationError();
  const std::string file = call.part("file");
  if (file.empty() || call.part("data_type") != "fit") return Json(Value::Object({{"message", "Bad Request"}}), 400);
  const std::string name = call.KeepFile("strava", ".fit", file);
  const int64_t id = call.data.Insert("shared_rides", "oauth_provider oauth_id name description file time",
                                      Value::Object({{"oauth_provider", "STRAVA"},
                                                     {"oauth_id", account["oauth_id"]},
                                                     {"name", call.part("name")},
                                                     {"description", call.part("description")},
                                                     {"file", name},
                                                     {"time", call.Now()}}));
  return Json(Value::Object({{"id", id},
                             {"external_id", call.part("external_id")},
                             {"error", nullptr},
                             {"status", "Your activity is still being processed."}}),
              201);
}

// ---- A map service

/// The street nearest to a place. This one knows just a few.
Answer StreetAt(Call& call) {
  constexpr double Farthest = 2000;  // metres
  const auto latitude = ParseNumber(call.parameter("lat")), longitude = ParseNumber(call.parameter("lon"));
  if (!latitude || !longitude) return Json(Value::Object({{"error", "Invalid coordinates"}}), 400);
  double nearest = Farthest;
  Value found = Value::Object({{"error", "Unable to geocode"}});
  for (auto& street : call.content.Description()["streets"].Items()) {
    const DVec3 way = ToWorld({street["lat"].ToNumber(), street["lon"].ToNumber()}, {*latitude, *longitude});
    if (const double distance = glm::length(way); distance < nearest) {
      nearest = distance;
      found = Value::Object({{"address", Value::Object({{"road", street["road"]}})}});
    }
  }
  return Json(found);
}

constexpr Endpoint endpoints[] = {
    {"GET", "/maps/reverse", Endpoint::Anyone, StreetAt},
    {"GET", "/strava/api/v3/athlete", Endpoint::Anyone, StravaAthlete},
    {"POST", "/strava/api/v3/oauth/token", Endpoint::Anyone, StravaTokens},
    {"POST", "/strava/api/v3/uploads", Endpoint::Anyone, StravaUpload, Endpoint::File},
};

}  // namespace

Endpoints StandInAnswers() { return endpoints; }

std::string GiveToken(Call& call, const char* purpose, const Value& account) {
  std::string token = NewToken();
  call.data.Run(
      "INSERT INTO outside_tokens VALUES (?, ?, ?, ?, ?)",
      {TokenDigest(token), purpose, account["oauth_provider"], account["oauth_id"], account["oauth_display_name"]});
  return token;
}

Value AccountOfToken(Call& call, const char* purpose, std::string_view token) {
  return call.data.Row(
      "SELECT oauth_provider, oauth_id, oauth_display_name FROM outside_tokens WHERE token = ? AND "
      "purpose = ?",
      {TokenDigest(token), purpose});
}

Value AccountOfBearer(Call& call, const char* header) {
  const std::string token = call.header(header), kind = "Bearer ";
  return token.starts_with(kind) ? AccountOfToken(call, "access", token.substr(kind.size())) : Value();
}

bool IsOwnerOfOutsideAccount(Call& call, const Value& account) {
  const std::string token = account["access_token"].ToText(), provider = account["oauth_provider"].ToText();
  Value proof = CheckCode(call, "outside", token, false)["detail"];
  if (proof.IsNull()) proof = AccountOfToken(call, "access", token);
  return !proof.IsNull() && proof["oauth_provider"].ToText() == provider &&
         SNSOAuth::FullID(provider, proof["oauth_id"].ToText()) == FullIdOf(account);
}

}  // namespace vorlix
