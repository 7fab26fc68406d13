// What the app shows over each place, and where.
#include "app/core/VorlixSystem.h"
#include "app/devices/UI_BleToast.h"
#include "app/lobby/hall/UI_Lobby.h"
#include "app/lobby/hall/UI_NewLobby.h"
#include "app/lobby/hall/UI_SimpleInfo.h"
#include "app/ui/UI_FunBtn.h"

namespace vorlix {
namespace {

enum class Buttons { None, OfLobby, OfRide };
struct Spot {
  Vec2 Edge, Offset;
};
struct Pieces {
  Buttons Bar;
  bool Names, Film;
  std::optional<Spot> Reminder;  // that nothing drives the speed
};

constexpr Pieces Seen[] = {
    /* Lobby   */ {Buttons::OfLobby, true, true, Spot{{0, 0}, {64, 48}}},
    /* Page    */ {Buttons::None, false, false, {}},
    /* Ride    */ {Buttons::OfRide, false, false, Spot{{0.5f, 1}, {0, -660}}},
    /* FtpTest */ {Buttons::None, false, false, Spot{{0.5f, 1}, {360, -660}}},  // beside its panel, which has a way out
};

}  // namespace

void VorlixSystem::Show(Place place) {
  const Pieces& seen = Seen[size_t(place)];
  if (place == Place::Page) LobbyUI->Exit();
  NewLobby->VideoOpen(seen.Film);
  seen.Names ? SimpleInfoUI->Open() : SimpleInfoUI->Close();
  FunBtnUI->SetActive(seen.Reminder.has_value());  // without a button, too, it minds the devices
  if (seen.Bar == Buttons::None) FunBtnUI->CloseAllBtn();
  if (seen.Bar == Buttons::OfLobby) FunBtnUI->OpenLobbyGroup();
  if (seen.Bar == Buttons::OfRide) FunBtnUI->OpenRideGroup();
  if (!seen.Reminder) return BleToast->CloseAction();
  auto& reminder = BleToast->Get<Button>()->GetRectangle();
  reminder.SetAnchors(seen.Reminder->Edge, seen.Reminder->Edge);
  reminder.SetPivot(seen.Reminder->Edge);
  reminder.SetPosition(seen.Reminder->Offset);
  ShowDeviceToast();
}

}  // namespace vorlix
