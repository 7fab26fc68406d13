#include "app/service/Strava.h"

#include "app/core/resources/Folders.h"
#include "app/service/VorlixDomain.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/reflect/Json.h"

namespace vorlix {

constexpr double ANSWER_TIME = 60;  // seconds

static std::string Address(std::string_view path) {
  const std::string own = Config::Get("strava.api");
  return (own.empty() ? VorlixDomain::Instance()->Address(Server::Bootstrap) + "/strava" : own) + std::string(path);
}

static Step AskTokens(std::string kind, std::string name, std::string value,
                      Action<const std::optional<StravaTokens>&> onAnswer) {
  auto request = Http::PostForm(Address("/api/v3/oauth/token"), {{"client_id", Config::Get("strava.id")},
                                                                 {"client_secret", Config::Get("strava.secret")},
                                                                 {"grant_type", kind},
                                                                 {name, value}});
  request->TimeOut = ANSWER_TIME;
  co_await request->Send();
  std::optional<StravaTokens> tokens;
  if (request->IsSuccess())
    Guard("tokens from Strava", [&] { tokens = FromJson<StravaTokens>(request->Reply); });
  else
    Log::Warning("要求資料失敗 {}", request->Error);
  if (tokens && tokens->access_token.empty()) tokens.reset();
  onAnswer(tokens);
}

Step StravaComponent::GetTokens(std::string code, Action<const std::optional<StravaTokens>&> onAnswer) {
  return AskTokens("authorization_code", "code", std::move(code), std::move(onAnswer));
}
Step StravaComponent::RefreshStravaToken(std::string refreshToken,
                                         Action<const std::optional<StravaTokens>&> onAnswer) {
  return AskTokens("refresh_token", "refresh_token", std::move(refreshToken), std::move(onAnswer));
}

Step StravaComponent::GetUserData(std::string accessToken) {
  auto request = Http::Get(Address("/api/v3/athlete"));
  request->SetHeader("Authorization", "Bearer " + accessToken);
  request->TimeOut = ANSWER_TIME;
  co_await request->Send();
  Log::Info("{}", request->IsSuccess() ? request->Reply : request->Error);
}

fs::path StravaComponent::GetFitFilePath(const std::string& id) { return DataFolder() / "Fit" / id; }

Step StravaComponent::UploadActivity(std::string accessToken, std::string title, std::string words, Bytes fit,
                                     Action<const std::string&> onAnswer) {
  auto request = Http::PostParts(Address("/api/v3/uploads"),
                                 {{"file", std::string(fit.begin(), fit.end()), "file.dat", "application/octet-stream"},
                                  {"name", title},
                                  {"description", words},
                                  {"trainer", "0"},
                                  {"commute", "0"},
                                  {"data_type", "fit"},
                                  {"external_id", "ex_" + Format(Clock::Now(), "yyyyMMddHHmmss")}});
  request->SetHeader("Authorization", "Bearer " + accessToken);
  request->TimeOut = ANSWER_TIME;
  co_await request->Send();
  onAnswer(request->IsSuccess() ? "" : request->Error.empty() ? std::to_string(request->Status) : request->Error);
}

void StravaTokens::Describe(Description<StravaTokens>& type) {
  type.Offers<&StravaTokens::access_token, &StravaTokens::refresh_token>();
}

}  // namespace vorlix
