// What the app asks before anyone has signed in: its version, the servers, and the routes there are.
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "server/base/Call.h"
#include "server/base/Texts.h"
#include "server/riding/Rankings.h"

namespace vorlix {
namespace {

/// "1.9" is older than "1.10". A word such as "dev" is never old.
bool IsOlder(const std::string& version, const std::string& than) {
  auto a = Split(version, "."), b = Split(than, ".");
  for (size_t i = 0; i < a.size() && i < b.size(); ++i) {
    auto x = ParseInteger(a[i]), y = ParseInteger(b[i]);
    if (!x || !y) return false;
    if (*x != *y) return *x < *y;
  }
  return a.size() < b.size();
}

Value VersionInfo(Call& call) {
  const Value& packed = call.content.Description();
  Value server = Value::Object({{"server_id", 1},
                                {"server_status", 1},
                                {"server_name", SayInEach("SERVER_NAME")},
                                {"server_game_ip", "127.0.0.1"},
                                {"server_game_port", call.roomPort},
                                {"server_request_dns", call.address},
                                {"server_display_name", "This computer"}});
  return Value::Object(
      {{"vorlix_version", packed["app_version"].ToText()},
       {"version_section", CurrentSection},
       {"version_notice", SayInEach("NOTICE")},
       {"version_lastest", packed["app_version"].ToText()},
       {"version_resource", Value::Object({{"resource_version", packed["resource_version"].ToText()},
                                           {"resource_full_version", packed["resource_version"].ToText()},
                                           {"resource_offset", packed["resource_offset"].ToInteger()}})},
       {"version_config", Value::Object({{"IsTest", false}, {"IsShowCountry", true}, {"IsShowLog", true}})},
       {"version_record_url", call.content.RecordUrl()},
       {"version_bundle_url", call.content.BundlesUrl()},
       {"version_server_list", Value::Array({server})}});
}

Answer Version(Call& call) {
  if (IsOlder(call.parts[1], call.content.Description()["app_version"].ToText())) return {301, ""};
  return {200, VersionInfo(call)};
}

Answer DefaultRoutes(Call& call) {
  Value routes = Value::Array();
  for (const Value& route : call.content.Routes().Items())
    if (route["route_detail_info"]["route_isDefault"].ToBool()) routes.Add(route["route_detail_info"]);
  return {200, routes};
}

/// An app reports how far away it finds its server.
Answer ReportHealth(Call& call) {
  Value report = call.Body();
  report.Set("member_id", call.member).Set("time", call.Now());
  call.data.Insert("health", "member_id server_id ping_ms ping_group time", report);
  return {201, ""};
}

constexpr Endpoint endpoints[] = {
    {"GET", "/version/{platform}/latest", Endpoint::Anyone,
     [](Call& call) {
       return Answer{200, VersionInfo(call)};
     }},
    {"GET", "/version/{platform}/{version}/{branch}", Endpoint::Anyone, Version},
    {"GET", "/routes/v2/default/{platform}", Endpoint::Anyone, DefaultRoutes},
    {"POST", "/serverhealth", Endpoint::Member, ReportHealth},
};

}  // namespace

Endpoints VersionAnswers() { return endpoints; }

}  // namespace vorlix
