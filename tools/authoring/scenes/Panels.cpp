#include "app/core/VorlixSystem.h"
#include "app/hotupdate/Modules.h"
#include "app/ui/DevelopmentScene.h"
#include "app/world/crowd/Audience.h"
#include "app/world/crowd/PersonFigure.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/ui/Controls.h"
#include "tools/authoring/AuthorTool.h"
#include "tools/authoring/film/RouteFilm.h"
#include "tools/authoring/route/MoveRoderProcess.h"
#include "tools/debug/TestScripts.h"

namespace vorlix {

/// The app's own page, over the panels.
static void OpenDevices() {
  if (auto* aside = World::FindFirst<PagesAside>()) aside->GetObject().Destroy();
  VorlixSystem::System->DynamicPage("UI_DevicePage").SetActive(true);
  DeviceConnectionModule::Instance().DeviceConnectionInit();
}

/// Somebody who talks, a film that goes on picture by picture, and in the log how steep it is between two places.
static void FillScripts() {
  Log::SetLevel(Log::Level::Info);  // what they find out stands nowhere else
  M_Grade().GetGarde("121.5000,25.0300_12", "121.5100,25.0300_43");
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

/// A ride whose picture can be changed.
static void OpenRide(const std::string& route) {
  MoveRoderProcess::Begin(route, [](MoveRoderProcess& rider) { rider.Speed = 25, rider.IsShowMale = true; });
  DevelopmentScene::Open("GraphicsPanel");
}

static void Open(const std::string& wish) {
  if (wish == "scripts") {
    DevelopmentScene::Open("TestScripts");
    return FillScripts();
  }
  if (!wish.empty()) return OpenRide(wish);
  BleActionModule::Instance().BleManagerActionInit();
  DevelopmentScene::Open("DebugPanels");
  auto& panels = *World::Find("DebugPanels")->Find("Columns");
  panels.Find("Trainer/Devices")->Get<Button>()->Clicked.Add(&OpenDevices);
  // There's no picture behind this page.
  Object& graphics = *panels.Find("VorlixInputDebug/Canvas");
  graphics.Find("timeText")->Get<Text>()->SetText("A ride's picture");
  graphics.Find("btn_Create")->Get<Button>()->Clicked.Set([] { OpenRide("route_lagoon"); });
}
static const AuthorTool tool("panels", "tries trainers and Bluetooth, a route's picture, or small \"scripts\"", &Open);

}  // namespace vorlix
