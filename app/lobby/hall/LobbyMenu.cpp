#include "app/core/VorlixSystem.h"
#include "app/lobby/hall/UI_Menu.h"
#include "app/ui/Entrance.h"

namespace vorlix {

/// Drives the lobby's menu.
class LobbyMenu : public Component {
 public:
  void OnCreated() override {
    auto& menu = *Get<UI_Menu>();
    menu.SetMenuPadding(28, 60);
    menu.InitBtnFreeRide([] { VorlixSystem::System->OnLobbyIndoorClick(); });
    menu.InitBtnGroupRide(Entrance::Of(LobbyButton::GroupRide));
    menu.InitBtnERG(Entrance::Of(LobbyButton::Workout));
    menu.InitBtnCompetition(Entrance::Of(LobbyButton::Race));
    menu.InitBtnFTP(Entrance::Of(LobbyButton::FtpTest));
  }
  static void Describe(Description<LobbyMenu>& type) { type.Needs<UI_Menu>(); }
};
static const Registered<LobbyMenu> registered;

}  // namespace vorlix
