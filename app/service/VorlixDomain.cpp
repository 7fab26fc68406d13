#include "app/service/VorlixDomain.h"

#include "app/core/MemberInfo.h"
#include "app/core/ThisComputer.h"
#include "app/core/language/LanguageManager.h"
#include "app/service/VorlixGaming.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

/// Sign-ins travel here, so anything beyond this machine is reached over HTTPS.
std::string Secure(std::string address) {
  if (!address.starts_with("http")) return "https://" + address;
  return address.starts_with("http://") && !Http::IsOnThisMachine(address) ? "https" + address.substr(4) : address;
}

void DontCache(HttpRequest& http) {
  http.SetHeader("Cache-Control", "no-cache, no-store");
  http.SetHeader("Pragma", "no-cache");
}

}  // namespace

void VorlixDomain::OnCreated() {
  s_instance = this;
  CurrentServerInfo.reset();
  static constexpr std::string_view kinds[] = {"local", "dev", "test", "official"};
  std::string kind(Location == AppLocation::cn ? "cn" : kinds[int(AppBuildVersion)]);
  if (kind == "official" && Clock::UtcNow() <= DateTime::Of(2025, 3, 17)) kind = "test";
  m_domainAddress = Secure(Config::Get("service.address", Config::Get("service." + kind, "http://127.0.0.1:4520")));
  m_webApiAddress = Secure(Config::Get("webapi." + kind, m_domainAddress));
  Log::Info("Domain位址 => '{}'", m_domainAddress);
}

void VorlixDomain::OnAppQuitting() {
  if (VorlixToken.empty()) return;
  OnGetInvalidResponse.Clear();  // what's still under way is refused now; that's no reason to forget the member
  Logout();
}

std::string VorlixDomain::Address(Server server) const {
  return server == Server::Bootstrap ? m_domainAddress : m_requestAddress;
}
void VorlixDomain::Identify(HttpRequest& http) {
  http.SetHeader("Vorlix-ID", std::to_string(MemberInfo::ID()));
  http.SetHeader("Authorization", "Vorlix-World " + GetToken());
}
std::string VorlixDomain::GetVersion() const {
  return AppBuildVersion == vorlix::AppBuildVersion::Dev ? "dev" : GetAppVersion();
}

// ---- The pipeline

RequestPointer VorlixDomain::SendRequest(RequestPointer request, OnResponse onResponse) {
  RunRequest(request, std::move(onResponse));
  return request;
}

Step VorlixDomain::RunRequest(RequestPointer request, OnResponse onResponse) {
  auto http = request->GetHttp();
  Log::Info("{} {}", http->Method, Http::WithoutQuery(http->Address));
  http->SetHeader("X-App-Platform", GetPlatform());
  http->SetHeader("X-App-Version", GetVersion());
  http->SetHeader("Accept-Language", LanguageManager::Instance().GetNowLangKey());
  DontCache(*http);
  http->TimeOut = TimeOut;
  const std::string token = VorlixToken;
  const DateTime asked = Clock::UtcNow();
  co_await http->Send();
  const auto date = http->ReplyDate();
  if (auto* gaming = VorlixGaming::Instance(); gaming && date) gaming->TakeDate(asked, *date);
  if (request->IsStop()) co_return;

  auto response = request->DeserializeObject();
  request->Code = response.Code;
  auto ended = RequestData::State::Dropped;
  // Who didn't say who they are can't lose their sign-in: that's a failure like any other.
  const bool isRefused = response.Code == 401 && !request->IsAuthorized();
  switch (isRefused ? 0 : response.Code) {
    case 401:
      Log::Warning("未認證狀態 {}", Http::WithoutQuery(http->Address));
      if (token == VorlixToken) EndSignIn();  // a late answer doesn't end the sign-in that came after it
      break;
    case 408:
      OnServerTimeOut.Raise();
      break;
    case 426:
      OnVersionOutdated.Raise(response.Data["version_lastest"].ToText());
      break;
    case 501:
      OnVersionNotFound.Raise();
      break;
    default:
      ended = RequestData::State::Answered;
      Guard("answer of the service", [&] { onResponse(response); });
  }
  request->End(ended);
}

void VorlixDomain::EndSignIn() {
  VorlixToken.clear();
  OnGetInvalidResponse.Raise();
}

// ---- Servers

void VorlixDomain::Choose(const std::optional<ServerInfo>& server) {
  if (!server) return Log::Warning("no game server is open");
  CurrentServerInfo = server;
  m_requestAddress = Secure(server->RequestDNS);
  if (auto* gaming = VorlixGaming::Instance()) gaming->SetLocation(*server);
}
void VorlixDomain::SetServerLocation(int serverId) { Choose(GetServerByID(serverId)); }
void VorlixDomain::SetMinServerLocation() { Choose(GetMinPingOpenServer()); }

ServerInfo VorlixDomain::GetServerByID(int serverId) const {
  for (auto& server : AppInfo.ServerList)
    if (server.ID == serverId) return server;
  Log::Info("找不到ID {}", serverId);
  return GetMinPingOpenServer().value_or(ServerInfo());
}

std::optional<ServerInfo> VorlixDomain::GetMinPingOpenServer() const {
  const ServerInfo* best = nullptr;
  for (auto& server : AppInfo.ServerList)
    if (server.Status == 1 && (!best || server.Ping < best->Ping)) best = &server;
  return best ? std::optional(*best) : std::nullopt;
}

Step VorlixDomain::CheckAllPing() {
  for (size_t i = 0; i < AppInfo.ServerList.size(); ++i) {
    if (AppInfo.ServerList[i].Status == 0) continue;
    std::string address = Secure(AppInfo.ServerList[i].RequestDNS) + "/ping/";
    int total = 0, successes = 0;
    for (int count = 0; count < MAX_PING_COUNT; ++count) {
      auto http = Http::Get(address);
      DontCache(*http);
      http->TimeOut = 1;
      Stopwatch watch;
      co_await http->Send();
      if (!http->IsSuccess()) continue;
      total += int(watch.Seconds() * 1000);
      ++successes;
    }
    // The list may have been replaced by another version check meanwhile.
    if (i < AppInfo.ServerList.size()) AppInfo.ServerList[i].Ping = successes ? total / successes / 2 : 1000;
  }
}

void VorlixDomain::Ping(Action<> onFinish) {
  if (CurrentServerInfo && MemberInfo::IsSetMyInfo()) GetPingCheck(std::move(onFinish));
}

Step VorlixDomain::GetPingCheck(Action<> onFinish) {
  constexpr int TimeOutSeconds = 2;
  auto http = RequestData::Get(Secure(CurrentServerInfo->RequestDNS) + "/ping/check/")->GetHttp();
  DontCache(*http);
  http->TimeOut = TimeOutSeconds;
  Stopwatch watch;
  const std::string token = VorlixToken;
  co_await http->Send();
  // Asking and hearing wait for a frame each, which isn't the line's fault.
  const double seconds = std::max(watch.Seconds() - 2 * Clock::FrameTime(), 0.0);
  bool isAnswered = http->IsSuccess() || http->Status == 401;
  if (CurrentServerInfo) CurrentServerInfo->Ping = isAnswered ? int(seconds * 1000) / 2 : TimeOutSeconds * 1000;
  if (http->Status == 401 && token == VorlixToken && MemberInfo::IsSetMyInfo()) EndSignIn();
  onFinish();
}

Colour VorlixDomain::GetPingColor(int ping) {
  static constexpr Colour colours[] = {
      {53 / 255.f, 172 / 255.f, 1 / 255.f, 1}, {254 / 255.f, 161 / 255.f, 0, 1}, {1, 0, 0, 1}};
  return colours[GetPingLevel(ping)];
}

std::string VorlixDomain::ConvertUrlText(std::string text) {
  for (auto [from, to] : {std::pair{"%", "%25"},
                          {"+", "%2B"},
                          {" ", "%20"},
                          {"/", "%2F"},
                          {"?", "%3F"},
                          {"#", "%23"},
                          {"&", "%26"},
                          {"=", "%3D"}})
    text = Replace(std::move(text), from, to);
  return text;
}

// ---- For scripts: the client's operations are called on the class, VorlixDomain.Login(…)

template <class R, class... P>
static std::function<R(P...)> OnInstance(R (VorlixDomain::*operation)(P...)) {
  return [operation](P... values) -> R {
    auto* domain = VorlixDomain::Instance();
    if (!domain) throw std::runtime_error("there's no service client");
    return (domain->*operation)(std::forward<P>(values)...);
  };
}
template <auto Member>
static void OfferOnClass(Description<VorlixDomain>& type) {
  static const std::string name = NameOfMember(__PRETTY_FUNCTION__);
  type.Function(name, OnInstance(Member));
}
template <auto... Members>
static void OfferAllOnClass(Description<VorlixDomain>& type) {
  (OfferOnClass<Members>(type), ...);
}

void VorlixDomain::Describe(Description<VorlixDomain>& type) {
  using T = VorlixDomain;
  type.Offers<&T::Location, &T::AppBuildVersion, &T::TimeOut, &T::GetPingLevel, &T::GetPingColor, &T::IsValidEmail,
              &T::IsValidPassword, &T::ConvertUrlText, &T::GetPlatform>();
  std::vector<Operation> rows;
  MemberEndpoints::Offer(rows);
  RideEndpoints::Offer(rows);
  TrainingEndpoints::Offer(rows);
  for (auto& row : rows) type.Add(row);
  OfferAllOnClass<&T::SetServerLocation, &T::SetMinServerLocation, &T::CheckAllPing, &T::Ping, &T::Login, &T::OpenPage,
                  &T::SNSLogin, &T::Register, &T::SNSRegister, &T::Logout, &T::ForgetPassword, &T::ResendMail,
                  &T::BindingApple, &T::BindingGoogle, &T::BindingStrava, &T::GetMails, &T::CheckNotReadMail,
                  &T::GetMemberFilter, &T::ResetFilter, &T::GetActivities, &T::GetRunningActList, &T::GetCyclingAbility,
                  &T::RemoveFriendRequest, &T::JoinGroupRide, &T::UpdateChallengeGroupRide, &T::UpdateWorkoutGroupRide,
                  &T::GetTrainingWorkoutList, &T::ClaimMemberReward, &T::GetRoutes>(type);
  type.Function("GetServerList", std::function<std::vector<ServerInfo>()>([] {
                  return Instance() ? Instance()->AppInfo.ServerList : std::vector<ServerInfo>();
                }));
  type.Function("GetCurrentServer", std::function<std::optional<ServerInfo>()>(
                                        [] { return Instance() ? Instance()->CurrentServerInfo : std::nullopt; }));
}
static const Registered<VorlixDomain> registered;

}  // namespace vorlix
