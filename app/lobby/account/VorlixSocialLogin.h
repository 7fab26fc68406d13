// Signing in with an account of another service: its page opens in the browser, and what it finds out comes back to a
// port of this computer.
#pragma once
#include <map>

#include "app/core/helpers/SingletonBase.h"
#include "sport/service/Members.h"

namespace vorlix {

class VorlixSocialLogin : public SingletonBase<VorlixSocialLogin> {
 public:
  using Completed = Action<bool, const std::string&>;

  /// The services that this build knows, as their buttons are called: "signin.providers".
  static std::vector<std::string> GetProviders();
  static bool IsInstalled(SocialProvider provider);
  /// The one that this platform's people mostly have.
  static SocialProvider GetDeviceProvider() { return SocialProvider::GOOGLE; }

  /// Waits until the rider has signed in there, or for as long as somebody wants to hear of it; asking again ends the
  /// last wait. The action hears the account's id, or why there's none.
  void GetInfo(SocialProvider provider, Completed onCompleted);

  // The account of the last sign-in; empty until there's one.
  const std::string& GetID() const { return m_oauthID; }
  std::string GetFullID() const { return m_account.ID; }  // with the service's name before it
  std::string GetName() const { return m_account.DisplayName; }
  std::string GetProvider() const;
  const std::string& GetMail() const { return m_oauthMail; }  // if that service tells any
  std::string GetAccessToken() const { return m_account.AccessToken; }
  std::string GetRefreshToken() const { return m_account.RefreshToken; }
  const SNSOAuth& GetAccount() const { return m_account; }
  static void Describe(Description<VorlixSocialLogin>& type);

 private:
  using Query = std::map<std::string, std::string>;

  void Forget(SocialProvider next);
  Step Wait();
  /// What the service's page tells of who has signed in there.
  Step LogonCallback(Query answer);
  void ErrorCallback(const std::string& text);

  Completed OnLoginCompletet;  // until it has heard
  SNSOAuth m_account;
  std::string m_oauthID, m_oauthMail;
};

}  // namespace vorlix
