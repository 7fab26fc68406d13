// Rides on Strava: tokens that are renewed, and uploads. "strava.api" of the configuration is its address, "strava.id"
// and "strava.secret" what it knows this app by. Without an address the app's own service plays its part.
#pragma once
#include "engine/base/Files.h"
#include "engine/base/Step.h"
#include "engine/reflect/Description.h"

namespace vorlix {

struct StravaTokens {
  std::string access_token, refresh_token;
  static void Describe(Description<StravaTokens>& type);
};

class StravaComponent {
 public:
  static bool IsStravaInstalled() { return true; }  // its page opens in any browser
  /// What signing in gave, for tokens. None when it's refused.
  static Step GetTokens(std::string code, Action<const std::optional<StravaTokens>&> onAnswer);
  static Step RefreshStravaToken(std::string refreshToken, Action<const std::optional<StravaTokens>&> onAnswer);
  /// Writes to the log whose token it is.
  static Step GetUserData(std::string accessToken);
  /// Where a member's rides lie as FIT files.
  static fs::path GetFitFilePath(const std::string& id);
  /// The action hears why it didn't work; empty when it did.
  static Step UploadActivity(std::string accessToken, std::string title, std::string words, Bytes fit,
                             Action<const std::string&> onAnswer);
};

}  // namespace vorlix
