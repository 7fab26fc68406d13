#include "engine/journey/NewApp.h"

#include <vector>

#include "engine/base/Config.h"
#include "engine/base/Guard.h"
#include "engine/base/MainThread.h"
#include "engine/net/Http.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"
#include "engine/ui/Events.h"

namespace vorlix {

static std::vector<void (*)()>& Resets() {
  static std::vector<void (*)()> resets;  // files register before main, in any order
  return resets;
}

ResetByNewApp::ResetByNewApp(void (*reset)()) { Resets().push_back(reset); }

void NewApp() {
  World::Reset();  // first: what ends may still use the rest
  Http::Reset();
  RunPosted();  // what workers had left for an app that's gone finds nobody
  EventSystem::Reset();
  for (auto* reset : Resets()) Guard("new app", reset);
  Settings::Open({});
  Config::Reset();
}

}  // namespace vorlix
