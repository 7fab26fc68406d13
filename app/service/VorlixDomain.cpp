#include "app/service/VorlixDomain.h"

#include <idn2.h>

#include "app/core/MemberInfo.h"
#include "app/core/ThisComputer.h"
#include "app/service/VorlixGaming.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/net/OpenAddress.h"

namespace vorlix {
namespace {

using DataFormat = RequestData::DataFormat;

/// Sign-ins travel here, so anything beyond this machine is reached over HTTPS.
std::string Secure(std::string address) {
  if (!address.starts_with("http")) return "https://" + address;
  return address.starts_with("http://") && !Http::IsOnThisMachine(address) ? "https" + address.substr(4) : address;
}

void DontCache(HttpRequest& http) {
  http.SetHeader("Cache-Control", "no-cache, no-store");
  http.SetHeader("Pragma", "no-cache");
}

/// A 404 that holds a date means: closed until then.
std::optional<DateTime> MaintainedUntil(const RequestData::Response& response) {
  auto date = response.Code == 404 ? ParseDate(response.Data.ToText()) : std::nullopt;
  return date ? std::optional(ToLocal(*date)) : std::nullopt;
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
  http->SetHeader("X-App-Platform", PlatformWord);
  http->SetHeader("X-App-Version", GetVersion());
  DontCache(*http);
  http->TimeOut = TimeOut;
  const std::string token = VorlixToken;
  co_await http->Send();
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

// ---- Version and sign-in

RequestPointer VorlixDomain::GetVersion(int branch, Action<const VersionInfo&> onSuccess,
                                        Action<DateTime> onMaintenanced, Action<> onMovedPermanently,
                                        Action<int> onFailed) {
  std::string uri = fmt::format("{}/version/{}/{}/{}", m_domainAddress, PlatformWord, EscapeUrl(GetVersion()), branch);
  return SendRequest(RequestData::GetUnauth(uri), [=, this](const RequestData::Response& response) {
    if (response.Code == 200 && !response.IsReadable) {
      onFailed(0);  // the page of a public network, as long as nobody has agreed to its rules
    } else if (response.Code == 200) {
      AppInfo = FromValue<VersionInfo>(response.Data);
      Config = AppInfo.Config;
      onSuccess(AppInfo);
    } else if (auto until = MaintainedUntil(response)) {
      onMaintenanced(*until);
    } else {
      response.Code == 301 ? onMovedPermanently() : onFailed(response.Code);
    }
  });
}

RequestPointer VorlixDomain::GetLatestVersion(Action<const VersionInfo&> onSuccess, Action<DateTime> inMaintenance,
                                              Action<int> onFailed) {
  return SendRequest(RequestData::GetUnauth(fmt::format("{}/version/{}/latest", m_domainAddress, PlatformWord)),
                     [=](const RequestData::Response& response) {
                       if (response.Code == 200 && response.IsReadable)
                         onSuccess(FromValue<VersionInfo>(response.Data));
                       else if (auto until = MaintainedUntil(response))
                         inMaintenance(*until);
                       else
                         onFailed(response.Code);
                     });
}

/// An answer that is none counts as an error of the service.
static AccountResponse ReadAccount(const RequestData::Response& response) {
  auto account = FromValue<AccountResponse>(response.Data);
  if (response.Data.GetKind() != Value::Kind::Map) account.FailReason = AccountFailReason::ServerError;
  return account;
}

template <class Request>
static RequestPointer SendAccount(const std::string& uri, Request& request, const char* header) {
  request.Device = GetRunningDevice();
  auto sent = RequestData::PostUnauth(uri, ToJson(request));
  sent->SetRequestHeader(header, request.Type);
  return sent;
}

template <class Request>
static RequestPointer SignIn(VorlixDomain& domain, Request& request, Action<const AccountResponse&> onResponse) {
  return domain.SendRequest(SendAccount(domain.Address(Server::Bootstrap) + "/login/", request, "Login-Method"),
                            [&domain, onResponse](const RequestData::Response& response) {
                              auto account = ReadAccount(response);
                              if (account.IsSuccess) domain.VorlixToken = account.Token;
                              onResponse(account);
                            });
}
RequestPointer VorlixDomain::Login(GeneralLoginRequest request, Action<const AccountResponse&> onResponse) {
  return SignIn(*this, request, onResponse);
}
RequestPointer VorlixDomain::SNSLogin(SNSLoginRequest request, Action<const AccountResponse&> onResponse) {
  return SignIn(*this, request, onResponse);
}

template <class Request>
static RequestPointer SignUp(VorlixDomain& domain, Request& request, Action<const PersonalMemberInfo&> onResponse,
                             Action<AccountFailReason, const std::string&> onFailed) {
  return domain.SendRequest(SendAccount(domain.Address(Server::Bootstrap) + "/register/", request, "Register-Method"),
                            [&domain, onResponse, onFailed](const RequestData::Response& response) {
                              auto account = ReadAccount(response);
                              if (!account.IsSuccess || !account.PersonalInfo)
                                return onFailed(account.FailReason, account.ErrorMessage);
                              domain.VorlixToken = account.Token;
                              onResponse(*account.PersonalInfo);
                            });
}
RequestPointer VorlixDomain::Register(GeneralRegisterRequest request, Action<const PersonalMemberInfo&> onResponse,
                                      Action<AccountFailReason, const std::string&> onFailed) {
  return SignUp(*this, request, onResponse, onFailed);
}
RequestPointer VorlixDomain::SNSRegister(SNSRegisterRequest request, Action<const PersonalMemberInfo&> onResponse,
                                         Action<AccountFailReason, const std::string&> onFailed) {
  return SignUp(*this, request, onResponse, onFailed);
}

RequestPointer VorlixDomain::Logout(Action<int> onFailed) {
  if (!MemberInfo::IsSetMyInfo()) return nullptr;
  CurrentServerInfo.reset();
  return SendRequest(RequestData::Delete(m_requestAddress + "/member/logout/"),
                     [this, onFailed, token = VorlixToken](const RequestData::Response& response) {
                       if (response.Code != 200) return onFailed(response.Code);
                       if (token == VorlixToken) VorlixToken.clear();  // somebody may have signed in meanwhile
                     });
}

Step VorlixDomain::RunWebApi(HttpPointer http, Action<> onSuccess, Action<int> onFailed) {
  http->TimeOut = TimeOut;
  co_await http->Send();
  WebApiRespon reply;
  Guard("web API", [&] { reply = FromJson<WebApiRespon>(http->Reply); });
  reply.Message.empty() ? onFailed(400) : onSuccess();
}

static void SetLanguage(HttpRequest& http, const std::string& lang) {
  http.SetHeader("Content-Type", "application/json");
  http.SetHeader("Accept", "application/json");
  http.SetHeader("Accept-Language", lang);
}

void VorlixDomain::ForgetPassword(const std::string& address, const std::string& lang, Action<> onSuccess,
                                  Action<int> onFailed) {
  auto http = Http::Get(m_webApiAddress + "/api/web/forget-password?email=" + EscapeUrl(address));
  SetLanguage(*http, lang);
  RunWebApi(http, onSuccess, onFailed);
}

void VorlixDomain::ResendMail(const std::string& address, const std::string& lang, Action<> onSuccess,
                              Action<int> onFailed) {
  auto http = Http::Post(m_webApiAddress + "/api/web/resend-mail", ToJson(Value::Object({{"email", address}})),
                         "application/json");
  SetLanguage(*http, lang);
  RunWebApi(http, onSuccess, onFailed);
}

void VorlixDomain::OpenBindingPage(const std::string& provider, const std::string& code) {
  OpenAddress(
      fmt::format("{}/auth/{}?member_id={}&code={}", m_webApiAddress, provider, MemberInfo::ID(), EscapeUrl(code)));
}

void VorlixDomain::OpenSignInPage(const std::string& provider, const std::string& redirect, const std::string& state) {
  OpenAddress(fmt::format("{}/auth/{}/sign-in?redirect={}&state={}", m_webApiAddress, provider, EscapeUrl(redirect),
                          EscapeUrl(state)));
}

// ---- Lists by page

/// What can't be read, or a page that fails on it, counts as a failure of the service.
template <class T>
static VorlixDomain::OnResponse Reading(Action<T> onSuccess, Action<int> onFailed) {
  return [=](const RequestData::Response& response) {
    if (response.Code != 200) return onFailed(response.Code);
    bool isRead =
        response.IsReadable && Guard("answer", [&] { onSuccess(FromValue<std::remove_cvref_t<T>>(response.Data)); });
    if (!isRead) onFailed(500);
  };
}

RequestPointer VorlixDomain::SendForPage(PagedList& list, RequestPointer request, Action<> onNone, OnResponse onPage) {
  if (list.underWay) list.underWay->StopRequest();
  return list.underWay = SendRequest(request, [=, &list](const RequestData::Response& response) {
           list.underWay = nullptr;  // whoever hears of this page may ask for the next one
           response.Code == 404 ? onNone() : onPage(response);
         });
}

template <class T>
RequestPointer VorlixDomain::GetPage(const std::string& path, PagedList& list, bool isReset, bool emptyEnds,
                                     DataFormat accept, Action<const std::vector<T>&> onSuccess, Action<> onNone,
                                     Action<int> onFailed) {
  if (isReset) list.count = 0;
  const Action<const std::vector<T>&> take = [=, &list](const std::vector<T>& page) {
    list.count += int(page.size());
    const bool isNone = emptyEnds ? page.empty() : list.count == 0;
    isNone ? onNone() : onSuccess(page);
  };
  return SendForPage(list, RequestData::Get(m_requestAddress + path + std::to_string(list.count), accept), onNone,
                     Reading(take, onFailed));
}

RequestPointer VorlixDomain::GetMails(bool isReset, Action<const std::vector<Mail>&> onGetMails, Action<> onNoMoreMail,
                                      Action<int> onFailed) {
  return GetPage("/inboxs/", m_mails, isReset, true, DataFormat::Json, onGetMails, onNoMoreMail, onFailed);
}
void VorlixDomain::GetActivities(bool isReset, Action<const std::vector<BaseActivity>&> onSuccess, Action<> onNotFound,
                                 Action<int> onFailed) {
  GetPage("/activities/cycling/", m_activities, isReset, false, DataFormat::MessagePack, onSuccess, onNotFound,
          onFailed);
}
void VorlixDomain::GetRunningActList(bool isReset, Action<const std::vector<BaseRunningAct>&> onSuccess,
                                     Action<> onNotFound, Action<int> onFailed) {
  GetPage("/activities/running/", m_runs, isReset, false, DataFormat::MessagePack, onSuccess, onNotFound, onFailed);
}
RequestPointer VorlixDomain::GetCyclingAbility(bool isReset, Action<const std::vector<CyclingAbilityData>&> onGetDatas,
                                               Action<> onNoData, Action<int> onFailed) {
  return GetPage("/cyclingability/get/", m_abilities, isReset, true, DataFormat::Json, onGetDatas, onNoData, onFailed);
}

bool VorlixDomain::GetMemberFilter(const std::string& keyword, Action<const std::vector<QueryMember>&> onResponse,
                                   Action<> onNoMember, Action<int> onFailed) {
  const bool isNew = keyword != m_lastKey;
  if (isNew) m_lastKey = keyword, m_foundMembers.count = 0;
  const Action<const std::vector<QueryMember>&> take = [=, this](const std::vector<QueryMember>& members) {
    m_foundMembers.count += int(members.size());
    onResponse(members);
  };
  const std::string uri = fmt::format("{}/member/filter/{}", m_requestAddress, m_foundMembers.count);
  SendForPage(m_foundMembers, RequestData::Post(uri, keyword), onNoMember, Reading(take, onFailed));
  return isNew;
}

// ---- Operations with a form of their own

/// Answers 200 with nothing to read.
static VorlixDomain::OnResponse Plain(Action<> onSuccess, Action<int> onFailed) {
  return [=](const RequestData::Response& response) { response.Code == 200 ? onSuccess() : onFailed(response.Code); };
}

RequestPointer VorlixDomain::CheckNotReadMail(const std::vector<int>& mailIDs, Action<bool> onResponse,
                                              Action<int> onFailed) {
  std::string ids = Replace(Replace(ToJson(mailIDs), "[", "%5B"), "]", "%5D");
  return SendRequest(RequestData::Get(m_requestAddress + "/checkinfo/inbox/" + ids), Reading(onResponse, onFailed));
}

RequestPointer VorlixDomain::RemoveFriendRequest(const std::string& key, Action<> onSuccess, Action<int> onFailed) {
  auto request = RequestData::Delete(m_requestAddress + "/friend/request/" + EscapeUrl(key));
  request->SetRequestHeader("Sender-ID", key);
  return SendRequest(request, Plain(onSuccess, onFailed));
}

RequestPointer VorlixDomain::JoinGroupRide(int id, Action<> onSuccess, Action<> onNotFound, Action<> onJoinFail,
                                           Action<int> onFailed) {
  std::string text = std::to_string(id);
  return SendRequest(RequestData::Put(m_requestAddress + "/groupride/" + text, AsBytes(text), DataFormat::Text),
                     [=](const RequestData::Response& response) {
                       switch (response.Code) {
                         case 200:
                           return onSuccess();
                         case 404:
                           return onNotFound();
                         case 400:
                           return onJoinFail();
                         default:
                           return onFailed(response.Code);
                       }
                     });
}

template <class T>
RequestPointer VorlixDomain::SendPacked(const std::string& path, const T& request, OnResponse onResponse) {
  return SendRequest(RequestData::Put(m_requestAddress + path + std::to_string(request.ID), ToMessagePack(request),
                                      DataFormat::MessagePack, DataFormat::MessagePack),
                     std::move(onResponse));
}
RequestPointer VorlixDomain::UpdateChallengeGroupRide(const ChallengeGroupRideRequest& request,
                                                      Action<const ChallengeGroupRideInfo&> onSuccess,
                                                      Action<int> onFailed) {
  return SendPacked("/groupride/challenge/update/", request, Reading(onSuccess, onFailed));
}
RequestPointer VorlixDomain::UpdateWorkoutGroupRide(const WorkoutGroupRideRequest& request,
                                                    Action<const WorkoutGroupRideInfo&> onSuccess,
                                                    Action<int> onFailed) {
  return SendPacked("/groupride/workout/update/", request, Reading(onSuccess, onFailed));
}

RequestPointer VorlixDomain::GetTrainingWorkoutList(const TrainingWorkoutListRequest& request,
                                                    Action<const TrainingWorkoutListInfo&> onSuccess,
                                                    Action<int> onFailed) {
  auto sent = RequestData::Get(m_requestAddress + "/trainingplan/workouts/" + std::to_string(request.Owner),
                               DataFormat::MessagePack);
  sent->SetRequestHeader("X-TrainingWorkoutListRequest", ToJson(request, JsonStyle::Ascii));
  return SendRequest(sent, Reading(onSuccess, onFailed));
}

RequestPointer VorlixDomain::ClaimMemberReward(Action<> onSuccess, Action<int> onFailed) {
  return SendRequest(RequestData::Put(m_requestAddress + "/mileage/status/", {}), Plain(onSuccess, onFailed));
}

RequestPointer VorlixDomain::GetRoutes(const std::string& useModel, Action<const std::vector<RouteResponse>&> onSuccess,
                                       Action<int> onFailed) {
  auto request = RequestData::Get(Address(m_requestAddress.empty() ? Server::Bootstrap : Server::Game) +
                                  "/routes/v2/on/" + std::string(PlatformWord));
  request->SetRequestHeader("Use-Model", useModel);
  return SendRequest(request, Reading(onSuccess, onFailed));
}

Step VorlixDomain::RetryUploadSportRecord(LocalRecordData record, Action<const PersonalActivityResponse&> onSuccess,
                                          Action<int> onFailed) {
  constexpr int Created = 201, BadRequest = 400, SignInEnded = 401, Conflict = 409;
  const int member = MemberInfo::ID();
  auto code = std::make_shared<int>(member ? 0 : SignInEnded);
  for (int attempt = 0; attempt <= MAX_RETRY_COUNT; ++attempt) {
    if (attempt > 0) co_await RealSeconds(3);
    if (MemberInfo::ID() != member) co_return;  // the service would take it for somebody else's ride
    if (member) {
      *code = 0;
      Action<const PersonalActivityResponse&> take = [code, onSuccess](const PersonalActivityResponse& saved) {
        *code = Created;
        onSuccess(saved);
      };
      Action<int> note = [code](int answer) {
        if (*code != Created) *code = answer;
      };
      auto request = UploadSportRecord(record, take, note);
      co_await request;
      if (request->GetState() == RequestData::State::Dropped) *code = request->Code;
    }
    if (attempt == 0 && *code != Created) onFailed(*code);
    for (int last : {Created, BadRequest, SignInEnded, Conflict})
      if (*code == last) co_return;
  }
}

// ---- Texts

bool VorlixDomain::IsValidEmail(const std::string& email) {
  size_t at = email.find('@');
  if (Trim(email).empty() || at == email.npos || at == 0) return false;
  std::string local = email.substr(0, at), domain = email.substr(at + 1);
  auto isAlnum = [](char c) { return isalnum(uint8_t(c)) != 0; };

  if (local[0] == '"') {
    if (local.size() < 3 || local.back() != '"' || local[local.size() - 2] == '\\') return false;
  } else {
    if (!isAlnum(local.front()) || !isAlnum(local.back()) || local.find("..") != local.npos) return false;
    for (char c : local)
      if (!isAlnum(c) && std::string_view("._-!#$%&'*+/=?^{}|~`").find(c) == std::string_view::npos) return false;
  }

  if (domain.starts_with('[')) {
    if (domain.back() != ']') return false;
    auto groups = Split(std::string_view(domain).substr(1, domain.size() - 2), ".");
    return groups.size() == 4 && std::all_of(groups.begin(), groups.end(), [](auto& group) {
             return !group.empty() && group.size() <= 3 &&
                    std::all_of(group.begin(), group.end(), [](char c) { return c >= '0' && c <= '9'; });
           });
  }
  if (domain.find('@') != domain.npos) return false;
  char* ascii = nullptr;
  if (idn2_to_ascii_8z(domain.c_str(), &ascii, IDN2_NONTRANSITIONAL) != IDN2_OK) return false;
  auto labels = Split(ascii, ".");
  idn2_free(ascii);
  if (labels.size() < 2 || labels.back().size() < 2 || labels.back().size() > 24 || !isAlnum(labels.back().back()))
    return false;
  return std::all_of(labels.begin(), labels.end(), [&](auto& label) {
    return !label.empty() && isAlnum(label.front()) &&
           std::all_of(label.begin(), label.end(), [&](char c) { return isAlnum(c) || c == '-'; });
  });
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
static void AddInstanceOperation(Description<VorlixDomain>& type, std::string_view name,
                                 R (VorlixDomain::*operation)(P...)) {
  type.Function(name, std::function<R(P...)>([operation](P... values) -> R {
                  auto* domain = VorlixDomain::Instance();
                  if (!domain) throw std::runtime_error("there's no service client");
                  return (domain->*operation)(std::forward<P>(values)...);
                }));
}

void VorlixDomain::Describe(Description<VorlixDomain>& type) {
  type.Offers<&VorlixDomain::Location, &VorlixDomain::AppBuildVersion, &VorlixDomain::TimeOut>();
  std::vector<Operation> rows;
  MemberEndpoints::Offer(rows);
  RideEndpoints::Offer(rows);
  TrainingEndpoints::Offer(rows);
  for (auto& row : rows) type.Add(row);
  type.Operation("GetPingLevel", &GetPingLevel)
      .Operation("GetPingColor", &GetPingColor)
      .Operation("IsValidEmail", &IsValidEmail)
      .Operation("ConvertUrlText", &ConvertUrlText);
  AddInstanceOperation(type, "SetServerLocation", &VorlixDomain::SetServerLocation);
  AddInstanceOperation(type, "SetMinServerLocation", &VorlixDomain::SetMinServerLocation);
  AddInstanceOperation(type, "CheckAllPing", &VorlixDomain::CheckAllPing);
  AddInstanceOperation(type, "Ping", &VorlixDomain::Ping);
  AddInstanceOperation(type, "Login", &VorlixDomain::Login);
  AddInstanceOperation(type, "SNSLogin", &VorlixDomain::SNSLogin);
  AddInstanceOperation(type, "Register", &VorlixDomain::Register);
  AddInstanceOperation(type, "SNSRegister", &VorlixDomain::SNSRegister);
  AddInstanceOperation(type, "Logout", &VorlixDomain::Logout);
  AddInstanceOperation(type, "ForgetPassword", &VorlixDomain::ForgetPassword);
  AddInstanceOperation(type, "ResendMail", &VorlixDomain::ResendMail);
  AddInstanceOperation(type, "OpenBindingPage", &VorlixDomain::OpenBindingPage);
  AddInstanceOperation(type, "GetMails", &VorlixDomain::GetMails);
  AddInstanceOperation(type, "CheckNotReadMail", &VorlixDomain::CheckNotReadMail);
  AddInstanceOperation(type, "GetMemberFilter", &VorlixDomain::GetMemberFilter);
  AddInstanceOperation(type, "ResetFilter", &VorlixDomain::ResetFilter);
  AddInstanceOperation(type, "GetActivities", &VorlixDomain::GetActivities);
  AddInstanceOperation(type, "GetRunningActList", &VorlixDomain::GetRunningActList);
  AddInstanceOperation(type, "GetCyclingAbility", &VorlixDomain::GetCyclingAbility);
  AddInstanceOperation(type, "RemoveFriendRequest", &VorlixDomain::RemoveFriendRequest);
  AddInstanceOperation(type, "JoinGroupRide", &VorlixDomain::JoinGroupRide);
  AddInstanceOperation(type, "UpdateChallengeGroupRide", &VorlixDomain::UpdateChallengeGroupRide);
  AddInstanceOperation(type, "UpdateWorkoutGroupRide", &VorlixDomain::UpdateWorkoutGroupRide);
  AddInstanceOperation(type, "GetTrainingWorkoutList", &VorlixDomain::GetTrainingWorkoutList);
  AddInstanceOperation(type, "ClaimMemberReward", &VorlixDomain::ClaimMemberReward);
  AddInstanceOperation(type, "GetRoutes", &VorlixDomain::GetRoutes);
  type.Function("GetServerList", std::function<std::vector<ServerInfo>()>([] {
                  return Instance() ? Instance()->AppInfo.ServerList : std::vector<ServerInfo>();
                }));
  type.Function("GetCurrentServer", std::function<std::optional<ServerInfo>()>(
                                        [] { return Instance() ? Instance()->CurrentServerInfo : std::nullopt; }));
}
static const Registered<VorlixDomain> registered;

}  // namespace vorlix
