#include "app/ui/Entrance.h"

#include <map>

#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/ui/dialogs/UI_Signal.h"

namespace vorlix {

static std::map<LobbyButton, void (*)()>& Taken() {
  static std::map<LobbyButton, void (*)()> pages;
  return pages;
}

Entrance::Entrance(LobbyButton button, void (*open)()) { Taken()[button] = open; }

void Entrance::Open(LobbyButton button) {
  constexpr float Seconds = 3;
  if (auto page = Taken().find(button); page != Taken().end())
    page->second();
  else
    VorlixSystem::System->SignalUI->ShowSignal(TextOf("TOAST_MSG_NOT_YET"), Seconds);
}

}  // namespace vorlix
