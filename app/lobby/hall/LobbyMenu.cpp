#include "app/core/VorlixSystem.h"
#include "app/devices/BleManager.h"
#include "app/devices/Readings.h"
#include "app/lobby/hall/UI_Menu.h"
#include "app/ui/Entrance.h"

namespace vorlix {

/// Drives the lobby's menu.
class LobbyMenu : public Component {
 public:
  void OnCreated() override {
    auto& menu = *Get<UI_Menu>();
    menu.SetMenuPadding(28, 60);
    menu.InitBtnFreeRide(Entrance::Of(LobbyButton::FreeRide));
    menu.InitBtnGroupRide(Entrance::Of(LobbyButton::GroupRide));
    menu.InitBtnERG(Entrance::Of(LobbyButton::Workout));
    menu.InitBtnCompetition(Entrance::Of(LobbyButton::Race));
    menu.InitBtnFTP(Entrance::Of(LobbyButton::FtpTest));
    BleManager::Instance->RolesChanged.Add({this, &LobbyMenu::ShowSport});
  }
  void OnEnabled() override { ShowSport(); }
  static void Describe(Description<LobbyMenu>& type) { type.Needs<UI_Menu>(); }

 private:
  /// A runner reads of running, and a newcomer that he can do both.
  void ShowSport() {
    const auto sport = GetOwnSport();
    Get<UI_Menu>()->ShowFreeRide(sport == SportMode::Running ? "icon_run" : "icon_bike",
                                 !sport                        ? "BTN_LABEL_RIDE_OR_RUN"
                                 : sport == SportMode::Running ? "BTN_LABEL_GORUN"
                                                               : "BTN_LABEL_GORIDE");
  }
};
static const Registered<LobbyMenu> registered;

}  // namespace vorlix
