#include "app/shell/JourneyTools.h"

#include <cstdlib>
#include <thread>

#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/Folders.h"
#include "app/devices/BleAction.h"
#include "app/devices/simulated/SimAntStick.h"
#include "app/devices/simulated/SimPlugin.h"
#include "app/lobby/account/LogicAccount.h"
#include "app/lobby/hall/UI_NetState.h"
#include "app/records/C_PlayerRecord.h"
#include "app/ride/RideStart.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/lists/UI_MenuList.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/values/Numbers.h"
#include "engine/journey/Hands.h"
#include "engine/net/Http.h"
#include "engine/net/OpenAddress.h"
#include "engine/scene/World.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Widgets.h"

namespace vorlix {
namespace {

/// A stick for ANT+, with devices of its own around it.
void PlugInStick(BleAction& devices, SimRider& rider, bool isIn) {
  auto& stick = devices.GetObject().GetOrAdd<SimAntStick>();
  Config::Set("ant.key", SimAntStick::NetworkKey);
  if (isIn)
    Config::Set("ant.port", stick.PlugIn(rider));
  else
    stick.PullOut();
}

Value Device(Arguments given) {
  auto* devices = World::FindFirst<BleAction>(true);
  auto* simulation = devices ? devices->GetSimulation() : nullptr;
  if (!simulation) throw std::runtime_error("the app has no simulated devices yet");
  const Value wish = given.empty() ? Value() : given[0];
  for (auto& [name, value] : wish.Members()) {
    auto set = [&](std::optional<float>& to) {
      to = value.GetKind() == Value::Kind::Bool ? std::nullopt : std::optional(float(value.ToNumber()));
    };
    if (name == "power")
      set(simulation->rider.power);
    else if (name == "cadence")
      set(simulation->rider.cadence);
    else if (name == "heart_rate")
      set(simulation->rider.heartRate);
    else if (name == "lost" && simulation->Find(value.ToText()))
      simulation->DropOut(value.ToText(), wish["seconds"].ToNumber(5));
    else if (name == "ant_stick")
      PlugInStick(*devices, simulation->rider, value.ToBool());
    else if (name == "tablet" && value.ToBool())
      devices->BuildIntoBike();
    else if (name != "seconds")
      throw std::runtime_error("no simulated device knows " + name + " " + value.ToText());
  }
  // What the trainer holds now, and what comes of it.
  const TrainerTarget load = simulation->rider.GetLoad();
  const auto* belt = simulation->Find<SimTreadmill>("Sim Treadmill");
  return Value::Object({{"kind", NameOf(load.kind)},
                        {"value", load.value},
                        {"watts", simulation->rider.Watts()},
                        {"incline", belt ? belt->GetIncline() : 0}});
}

Value RecordSecond(Arguments given) {
  if (!C_PlayerRecord::IsExistNewData()) throw std::runtime_error("no ride is being recorded");
  C_PlayerRecord::SetRawDataWithGeo(FromValue<RecordField>(given.empty() ? Value() : given[0]));
  return {};
}

Value SavedRide(Arguments given) {
  const int64_t id = given.empty() ? C_PlayerRecord::GetCatchActID() : given[0].ToInteger();
  std::shared_ptr<PersonalActivityWithInfo> ride;
  auto keep = [&ride](const PersonalActivityWithInfo& saved) {
    ride = std::make_shared<PersonalActivityWithInfo>(saved);
  };
  auto request = VorlixDomain::GetActivity(id, keep);
  Journeys::RunUntil(10, [&] { return ride != nullptr; });
  request->StopRequest();
  if (!ride) throw std::runtime_error("the service doesn't have the ride");
  C_PlayerRecord::CatchActivityData(ride);
  C_PlayerRecord::SaveCatchToFitfile();
  return FromJson(ToJson(ride->Activity));
}

VorlixRoute& Routes() {
  auto* routes = World::FindFirst<VorlixRoute>(true);
  if (!routes) throw std::runtime_error("the app has no routes yet");
  return *routes;
}

/// Ends when everything is there, when it failed, or when so much of it has come.
Value FetchRoute(Arguments given) {
  auto& routes = Routes();
  const std::string id = given.empty() ? "" : given[0].ToText();
  const double enough = given.size() > 1 ? given[1].ToNumber() : 2;
  auto route = routes.GetRoute(id);
  if (!route) throw std::runtime_error("there's no route " + id);

  struct Fetching {
    VorlixRoute::Files files;
    VorlixRoute::Names old;
    std::string outcome;
    double progress = 0;
  };
  auto state = std::make_shared<Fetching>();
  auto isEnded = [&] { return !state->outcome.empty() || state->progress >= enough; };
  auto end = [state](std::string how) { return Action<>([state, how] { state->outcome = how; }); };
  auto onSize = [=, &routes](uint64_t, uint64_t, const VorlixRoute::Files& files, const VorlixRoute::Names& old) {
    state->files = files;
    state->old = old;
    auto onProgress = [state](float progress, uint64_t) { state->progress = progress; };
    StartOn(routes, routes.Download(route, files, old, onProgress, end("failed"), end("done"), DisplayMode::World));
  };
  StartOn(routes, routes.GetDownloadSize(route, onSize, end("failed"), DisplayMode::World));
  Journeys::RunUntil(600, isEnded);
  if (state->outcome.empty()) {
    routes.StopDownload();
    state->outcome = "stopped";
  }
  return Value::Object({{"outcome", state->outcome}, {"files", int64_t(state->files.size())}});
}

/// Past the pages of the lobby: start_ride("FreeRide", "route_lagoon", {Sport = "Running"}).
Value StartRide(Arguments given) {
  auto at = [&](size_t i) { return i < given.size() ? given[i] : Value(); };
  const auto route = Routes().GetRoute(at(1).ToText(), DisplayMode::World);
  if (!route) throw std::runtime_error("there's no route " + at(1).ToText());
  auto setting = MakeRideSetting(at(0).ToText(), *route, DisplayMode::World);
  if (!setting) throw std::runtime_error("there's no ride of that kind");
  for (auto& [name, value] : at(2).Members()) {
    auto* field = ClassOf<RideSetting>().FindField(name);
    if (!field) throw std::runtime_error("a ride has no " + name);
    field->type->read(*ReadFrom(value), field->In(setting.get()));
  }
  return EnterRide(setting, setting->HasWarmUp ? &route->Info.Route : nullptr);
}

Value RemoveRoute(Arguments given) {
  auto& routes = Routes();
  auto removing = StartOn(routes, routes.DeleteDirectory(given.empty() ? "" : given[0].ToText()));
  Journeys::RunUntil(60, [&] { return !removing.IsRunning(); });
  auto updating = StartOn(routes, routes.UpdateRoutes({}));  // it's in the catalogue again
  Journeys::RunUntil(60, [&] { return !updating.IsRunning(); });
  return {};
}

/// What a browser would do with the page that the app opened last: signs in there with an account's name, or refuses
/// without one, and follows the page back to the app.
Value SignInElsewhere(Arguments given) {
  const std::string account = given.empty() ? "" : given[0].ToText();
  auto request =
      Http::PostForm(LastOpenedAddress(), {{account.empty() ? "refuse" : "account", account.empty() ? "1" : account}});
  request->Send();
  Journeys::RunUntil(20, [&] { return request->IsDone(); });
  if (!request->IsSuccess()) throw std::runtime_error("the page says " + std::to_string(request->Status));
  return {};
}

/// All that can be read and seen on the pages, without what a pointer over a button changes: two moments with the same
/// text look the same.
Value Seen(Arguments) {
  std::string seen = LastOpenedAddress();
  for (auto* canvas : Canvas::GetAll()) {
    for (auto* graphic : canvas->GetObject().GetAllBelow<Graphic>()) {
      const Colour colour = graphic->GetColour();
      seen += fmt::format("\n{} {:.1f} {:.1f} {:.1f} {:.1f}", graphic->GetObject().GetPath(), colour.r, colour.g,
                          colour.b, colour.a);
      if (auto* text = dynamic_cast<Text*>(graphic)) seen += " " + text->GetText();
      if (auto* image = dynamic_cast<Image*>(graphic)) seen += " " + image->GetSprite().Name;
    }
    for (auto* list : canvas->GetObject().GetAllBelow<ScrollView>())
      seen += Format(list->GetVerticalPosition(), " 0.00") + Format(list->GetHorizontalPosition(), " 0.00");
    for (auto* toggle : canvas->GetObject().GetAllBelow<Toggle>()) seen += toggle->IsOn() ? "1" : "0";
    for (auto* slider : canvas->GetObject().GetAllBelow<Slider>()) seen += Format(slider->GetValue(), "0.00");
  }
  const auto* selected = EventSystem::GetSelected();
  if (selected && selected->Get<InputField>()) seen += "\nwrites " + selected->GetPath();
  return Value(seen);
}

/// Back to the lobby, whatever is open.
Value ToLobby(Arguments) {
  auto& system = *VorlixSystem::System;
  system.ClosePopup();
  system.CloseLightLoading();
  system.MenuListUI->CloseList();
  system.NetStateUI->Close();
  LogicAccount::ClearPages();
  LogicAccount::Exit();
  system.Find("MainUI/DynamicUI")->DestroyChildren();
  system.BackToLobby();
  return {};
}

/// As if it had been picked from the list: "zh-TW".
Value SetLanguage(Arguments given) {
  auto& languages = LanguageManager::Instance();
  const std::string wanted = given.empty() ? "" : given[0].ToText();
  languages.SetLangKey(wanted);
  languages.IsJustPicked = true;
  if (languages.GetNowLangKey() == wanted) return {};
  throw std::runtime_error("there's no language " + wanted);
}

/// A frame takes no less than it would for a person.
void KeepRealTime() {
  using Now = std::chrono::steady_clock;
  static double time = 0;
  static Now::time_point last;
  const auto due = last + std::chrono::duration_cast<Now::duration>(std::chrono::duration<double>(
                              Clock::RealTime() - std::exchange(time, Clock::RealTime())));
  std::this_thread::sleep_until(due);
  last = std::max(due, Now::now());
}

/// Without a sound card both ends are files of samples.
Value UseSoundFiles(Arguments given) {
  const Value wish = given.empty() ? Value() : given[0];
  Audio::Close();
  setenv("SDL_AUDIODRIVER", "disk", 1);
  setenv("SDL_DISKAUDIOFILE", (DataFolder() / wish["speaker"].ToText("speaker.raw")).c_str(), 1);
  setenv("SDL_DISKAUDIOFILEIN", (DataFolder() / wish["microphone"].ToText("microphone.raw")).c_str(), 1);
  if (!Audio::Open()) throw std::runtime_error("there's no sound, not even in files");
  static const bool isJoined = (World::Join(World::Phase::Input, &KeepRealTime), true);
  (void)isJoined;
  return {};
}

}  // namespace

void AddJourneyTools() {
  AddJourneyBots();
  AddJourneyFilm();
  AddJourneyPhotos();
  Journeys::AddOperation("device", &Device);
  Journeys::AddOperation("fetch_route", &FetchRoute);
  Journeys::AddOperation("remove_route", &RemoveRoute);
  Journeys::AddOperation("start_ride", &StartRide);
  Journeys::AddOperation("to_lobby", &ToLobby);
  Journeys::AddOperation("language", &SetLanguage);
  Journeys::AddOperation("record", &RecordSecond);
  Journeys::AddOperation("saved_ride", &SavedRide);
  Journeys::AddOperation("sound", &UseSoundFiles);
  Journeys::AddOperation("seen", &Seen);
  Journeys::AddOperation("sign_in_elsewhere", &SignInElsewhere);
}

}  // namespace vorlix
