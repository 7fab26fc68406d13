#include "app/lobby/account/VorlixSocialLogin.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include "app/core/language/LanguageManager.h"
#include "app/service/Strava.h"
#include "app/service/VorlixDomain.h"
#include "engine/base/Config.h"
#include "engine/base/values/Digest.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

/// A file handle that closes itself.
struct Socket {
  int handle;
  explicit Socket(int h) : handle(h) {}
  Socket(Socket&& other) noexcept : handle(std::exchange(other.handle, -1)) {}
  Socket& operator=(Socket&& other) noexcept { return std::swap(handle, other.handle), *this; }
  ~Socket() { handle >= 0 ? void(close(handle)) : void(); }
};

using Query = std::map<std::string, std::string>;

/// "GET /?id=7&name=Ann HTTP/1.1…"
Query ReadQuery(std::string_view request) {
  Query query;
  const std::string_view line = request.substr(0, request.find('\r'));
  const size_t start = line.find('?'), end = line.rfind(' ');
  if (!line.starts_with("GET /?") || end <= start) return query;
  for (auto& part : Split(line.substr(start + 1, end - start - 1), "&")) {
    const size_t equals = std::min(part.find('='), part.size());
    const std::string value = part.substr(std::min(equals + 1, part.size()));
    query[part.substr(0, equals)] = UnescapeUrl(Replace(value, "+", " "));
  }
  return query;
}

/// Hears what the browser is sent to, and asks the rider back to the app.
class Receiver {
 public:
  Receiver() : m_listener(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* plain = reinterpret_cast<sockaddr*>(&address);
    if (bind(m_listener.handle, plain, size) || listen(m_listener.handle, 4) ||
        getsockname(m_listener.handle, plain, &size))
      throw std::runtime_error("the browser has no way back: no port is free");
    m_address = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
  }
  const std::string& GetAddress() const { return m_address; }

  /// All whole requests that have come; never waits.
  std::vector<Query> Poll() {
    constexpr size_t LongestRequest = 16'384;
    for (int handle; (handle = accept4(m_listener.handle, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0;)
      m_clients.push_back({Socket(handle), {}});
    std::vector<Query> queries;
    std::erase_if(m_clients, [&](Client& client) {
      char buffer[4096];
      ssize_t count;
      while ((count = recv(client.socket.handle, buffer, sizeof buffer, 0)) > 0)
        client.received.append(buffer, size_t(count));
      const bool isWhole = client.received.find("\r\n\r\n") != std::string::npos;
      if (isWhole) {
        queries.push_back(ReadQuery(client.received));
        Answer(client.socket);
      }
      return isWhole || count == 0 || (errno != EAGAIN && errno != EWOULDBLOCK) ||
             client.received.size() > LongestRequest;
    });
    return queries;
  }

 private:
  struct Client {
    Socket socket;
    std::string received;
  };
  static void Answer(const Socket& socket) {
    const std::string page = "<!doctype html><meta charset=utf-8><title>Vorlix</title><p>" + TextOf("LOGIN_SNS_DONE");
    const std::string answer =
        fmt::format("HTTP/1.1 200 OK\r\nContent-Type: text/html\r\nContent-Length: {}\r\nConnection: close\r\n\r\n{}",
                    page.size(), page);
    if (send(socket.handle, answer.data(), answer.size(), MSG_NOSIGNAL) >= 0) shutdown(socket.handle, SHUT_WR);
  }

  Socket m_listener;
  std::string m_address;
  std::vector<Client> m_clients;
};

}  // namespace

std::vector<std::string> VorlixSocialLogin::GetProviders() {
  auto names = Split(Config::Get("signin.providers"), " ");
  std::erase(names, "");
  return names;
}

std::string VorlixSocialLogin::GetProvider() const { return NameOf(m_account.Provider); }

bool VorlixSocialLogin::IsInstalled(SocialProvider provider) {
  return std::ranges::count(GetProviders(), NameOf(provider)) > 0;
}

void VorlixSocialLogin::Forget(SocialProvider next) {
  m_account = {};
  m_account.Provider = next;
  m_oauthID.clear(), m_oauthMail.clear();
}

void VorlixSocialLogin::GetInfo(SocialProvider provider, Completed onCompleted) {
  Forget(provider);
  OnLoginCompletet = std::move(onCompleted);
  StopSteps();
  Wait();
}

Step VorlixSocialLogin::Wait() {
  Receiver receiver;
  const std::string state = ToHex(RandomBytes(16));  // only who was sent by us knows it
  VorlixDomain::Instance()->OpenSignInPage(ToLower(GetProvider()), receiver.GetAddress(), state);
  while (OnLoginCompletet) {
    co_await NextFrame();
    for (auto& answer : receiver.Poll()) {
      if (answer["state"] != state) continue;
      if (!answer["error"].empty()) {
        ErrorCallback(TextOf("LOGIN_SNS_REFUSED"));
        co_return;
      }
      if (answer["id"].empty()) continue;
      co_await LogonCallback(std::move(answer));
      co_return;
    }
  }
}

Step VorlixSocialLogin::LogonCallback(Query answer) {
  m_oauthID = answer["id"], m_oauthMail = answer["mail"];
  m_account.ID = SNSOAuth::FullID(GetProvider(), m_oauthID);
  m_account.DisplayName = answer["name"];
  m_account.AccessToken = answer["token"], m_account.RefreshToken = answer["refresh"];
  if (m_account.Provider == SocialProvider::STRAVA) {  // it tells a code that's good for one exchange
    auto tokens = std::make_shared<std::optional<StravaTokens>>();
    Action<const std::optional<StravaTokens>&> keep = [tokens](const auto& given) { *tokens = given; };
    co_await StravaComponent::GetTokens(answer["token"], keep).Outcome();
    if (!*tokens) {
      ErrorCallback(TextOf("ERROR_MSG_STRAVA_ERROR_ACCESS_FAILED"));
      co_return;
    }
    m_account.AccessToken = (*tokens)->access_token, m_account.RefreshToken = (*tokens)->refresh_token;
  }
  std::exchange(OnLoginCompletet, {})(true, m_oauthID);
}

void VorlixSocialLogin::ErrorCallback(const std::string& text) {
  Forget(m_account.Provider);
  std::exchange(OnLoginCompletet, {})(false, text);
}

void VorlixSocialLogin::Describe(Description<VorlixSocialLogin>& type) {
  using T = VorlixSocialLogin;
  type.Offers<&T::GetProviders, &T::IsInstalled, &T::GetDeviceProvider, &T::GetInfo, &T::GetID, &T::GetFullID,
              &T::GetName, &T::GetProvider, &T::GetMail, &T::GetAccessToken, &T::GetRefreshToken, &T::GetAccount>()
      .Operation(
          "Instance", +[] { return Ref<VorlixSocialLogin>(Instance()); });
}
static const Registered<VorlixSocialLogin> registered;

}  // namespace vorlix
