#include "app/core/VorlixSystem.h"
#include "app/hotupdate/Modules.h"
#include "app/ui/DevelopmentScene.h"
#include "app/world/crowd/Audience.h"
#include "app/world/crowd/PersonFigure.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "tools/authoring/film/RouteFilm.h"
#include "tools/authoring/route/MoveRoderProcess.h"
#include "tools/authoring/scenes/AuthorTool.h"
#include "tools/debug/TestScripts.h"

namespace vorlix {

/// The app's own page, over the panels.
static void OpenDevices() {
  if (auto* aside = World::FindFirst<PagesAside>()) aside->GetObject().Destroy();
  VorlixSystem::System->DynamicPage("UI_DevicePage").SetActive(true);
  DeviceConnectionModule::Instance().DeviceConnectionInit();
}

/// Somebody who talks, and a film that goes on picture by picture.
static void FillScripts() {
  Object& person = PersonFigure::Make("Girl_summer", *World::Find("Friend"), {0, 0, 0});
  person.Get<Animator>()->AddState("girl_talk1");
  person.Add<C_Audience_PeopleController>();
  person.Add<C_AnilnstancingTest>();
  Object& screen = *World::Find("Page/Film");
  const std::string film = RouteFilm{"route_harbour"}.FindFilm();
  screen.SetActive(!film.empty());  // it's there once somebody has filmed the route
  if (film.empty()) return;
  screen.Get<C_Video>()->SetRouteVideo(film);
  screen.Get<RawImage>()->SetTexture(screen.Get<C_Video>()->m_videoPlayer->GetPicture());
}

static void Open(const std::string& wish) {
  if (wish == "scripts") {
    DevelopmentScene::Open("TestScripts");
    return FillScripts();
  }
  if (!wish.empty()) {
    MoveRoderProcess::Begin(wish, [](MoveRoderProcess& rider) { rider.Speed = 25, rider.IsShowMale = true; });
    return DevelopmentScene::Open("GraphicsPanel");
  }
  BleActionModule::Instance().BleManagerActionInit();
  DevelopmentScene::Open("DebugPanels");
  World::Find("DebugPanels")->Find("Columns/Trainer/Devices")->Get<Button>()->Clicked.Add(&OpenDevices);
}
static const AuthorTool tool("panels", "tries trainers and Bluetooth, a route's picture, or small \"scripts\"", &Open);

}  // namespace vorlix
