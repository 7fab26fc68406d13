// The service client's part in signing in: the version of the service, accounts, passwords and other services' pages.
#include <idn2.h>

#include "app/core/MemberInfo.h"
#include "app/core/ThisComputer.h"
#include "app/core/language/LanguageManager.h"
#include "app/service/VorlixDomain.h"
#include "engine/base/values/Text.h"
#include "engine/net/OpenAddress.h"

namespace vorlix {

/// A 404 that holds a date means: closed until then.
static std::optional<DateTime> MaintainedUntil(const RequestData::Response& response) {
  auto date = response.Code == 404 ? ParseDate(response.Data.ToText()) : std::nullopt;
  return date ? std::optional(ToLocal(*date)) : std::nullopt;
}

RequestPointer VorlixDomain::GetVersion(int branch, Action<const VersionInfo&> onSuccess,
                                        Action<DateTime> onMaintenanced, Action<> onMovedPermanently,
                                        Action<int> onFailed) {
  std::string uri = fmt::format("{}/version/{}/{}/{}", m_domainAddress, GetPlatform(), EscapeUrl(GetVersion()), branch);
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
  return SendRequest(RequestData::GetUnauth(fmt::format("{}/version/{}/latest", m_domainAddress, GetPlatform())),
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

/// The code proves to the page that it was opened by the member.
void VorlixDomain::OpenBindingPage(std::string provider, int memberID) {
  const Action<const std::string&> open{this, [=, this](const std::string& code) {
                                          OpenAddress(fmt::format("{}/auth/{}?member_id={}&code={}", m_webApiAddress,
                                                                  provider, memberID, EscapeUrl(code)));
                                        }};
  GetLinkCode(open, Action<int>());
}

void VorlixDomain::OpenPage(const std::string& textKey) {
  OpenAddress(Replace(TextOf(textKey), "[SERVICE]", m_webApiAddress));
}

void VorlixDomain::OpenSignInPage(const std::string& provider, const std::string& redirect, const std::string& state) {
  OpenAddress(fmt::format("{}/auth/{}/sign-in?redirect={}&state={}", m_webApiAddress, provider, EscapeUrl(redirect),
                          EscapeUrl(state)));
}

// ---- Addresses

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

}  // namespace vorlix
