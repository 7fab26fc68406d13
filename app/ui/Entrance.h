// What the lobby's buttons open. A page takes its button with one line in the file that defines it, wherever it lives:
//
//   static const Entrance entrance(LobbyButton::Mail, [] { MailPage::Open(); });
#pragma once
#include "engine/base/Action.h"

namespace vorlix {

enum class LobbyButton { Settings, Store, Mail, Mileage, Profile, Style, FreeRide, GroupRide, Workout, FtpTest, Race };

class Entrance {
 public:
  Entrance(LobbyButton button, void (*open)());

  /// While no page has taken the button, the rider reads that it's still to come.
  static void Open(LobbyButton button);
  /// The same, for the button's own event.
  static Action<> Of(LobbyButton button) {
    return [button] { Open(button); };
  }
};

}  // namespace vorlix
