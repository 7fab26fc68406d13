// States and the scenes that some of them have.
#include "app/core/GameData.h"
#include "app/core/LanguageManager.h"
#include "app/core/VorlixResource.h"
#include "app/core/VorlixSystem.h"
#include "app/shell/AppLoop.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"

namespace vorlix {

std::string VorlixSystem::CurrentScene() const {
  const std::string& scene = Resource->GetCurrentScene();
  return scene.empty() ? "Loading" : scene;
}

/// The free map stands for what's ridden on it.
static std::optional<Location> StateOnFreeMap() {
  switch (GameData::NowActivityType) {
    case ActivityType::FreeRide:
      return Location::FreeMap;
    case ActivityType::Workout:
      return Location::ERG;
    case ActivityType::Event:
    case ActivityType::Competition:
      return Location::CycleRaceArena;
    default:
      return {};
  }
}

bool VorlixSystem::ChangeScene(Location scene, bool isLightLoading, Action<> onLoaded, const std::string& title,
                               const RouteV2*) {
  if (scene == Location::FreeMap)
    if (auto state = StateOnFreeMap()) SetCurrentState(*state);
  Action<> entered{this, [this, scene, onLoaded] {
                     onLoaded();
                     if (scene != Location::FreeMap) SetCurrentState(scene);
                   }};

  if (IsLoadingOn()) {
    Log::Info("讀取畫面開啟中");
    if (scene == Location::Lobby) entered();  // the way back is always open
    return false;
  }
  if (!Resource->SetTargetScene(NameOf(scene), title)) {
    Log::Warning("未找到指定場景資源 '{}'", NameOf(scene));
    return false;
  }
  OpenLightLoading();
  if (!isLightLoading) {
    SetLoadingOn(true);
    ClosePopup();
  }
  StartOn(*Resource, Resource->LoadScene(entered));
  return true;
}

/// A scene that can't be opened is broken on the disk. A new start compares all files and fetches what's missing.
void VorlixSystem::OnSceneMissing() {
  CloseLoading();
  Settings::Delete("resVersion");
  ShowMessage("ALERT_MSG_INTERNET_UNSTABLE", "BTN_LABEL_RETRY", {this, &VorlixSystem::Restart});
}

void VorlixSystem::CloseLoading() {
  CloseLightLoading();
  SetLoadingOn(false);
  if (std::exchange(m_isKickedOut, false)) OpenSignInAgain();
}

/// Ends the loading page once the canvas of a new scene is there.
class CanvasSetting : public Component {
 public:
  void OnStarted() override {
    Get<Canvas>()->SetInWorld(false);
    VorlixSystem::System->CloseLoading();
  }
  static void Describe(Description<CanvasSetting>& type) { type.Needs<Canvas>(); }
};
static const Registered<CanvasSetting> registered;

void VorlixSystem::Restart() {
  OnApplcationRestart.Raise();
  GetObject().Destroy();
  PostToMain(&StartApp);  // once it's gone
}

}  // namespace vorlix
