// States and the scenes that some of them have.
#include "app/core/GameData.h"
#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/devices/BleManager.h"
#include "app/devices/pages/UI_DevicePage.h"
#include "app/hotupdate/Modules.h"
#include "app/hud/warmup/C_Warmup.h"
#include "app/lobby/account/LogicAccount.h"
#include "app/lobby/result/RideResult.h"
#include "app/profile/Units.h"
#include "app/records/C_PlayerRecord.h"
#include "app/ride/RideStart.h"
#include "app/ride/RideSystem.h"
#include "app/service/VorlixDomain.h"
#include "app/shell/AppLoop.h"
#include "app/ui/UI_FunBtn.h"
#include "app/ui/VorlixUIManager.h"
#include "app/world/routes/RouteStretch.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"

namespace vorlix {

std::string VorlixSystem::CurrentScene() const {
  const std::string& scene = Resource->GetCurrentScene();
  return scene.empty() ? "Loading" : scene;
}

std::shared_ptr<RideSetting> VorlixSystem::CurrentRideSetting() { return RideSystem::GetCurrentSetting(); }
void VorlixSystem::SetRideSetting(std::shared_ptr<RideSetting> ride) { RideSystem::Prepare(std::move(ride)); }

ActivityType GameData::NowActivityType() {
  const auto ride = RideSystem::GetCurrentSetting();
  const auto* kind = ride ? RideKind::Find(ride->ControlType) : nullptr;
  return kind ? kind->Activity : ActivityType::NULL_;
}
void GameData::Describe(Description<GameData>& type) { type.Offers<&GameData::NowActivityType>(); }
static const Registered<GameData> registeredValues;

/// The free map stands for what's ridden on it.
static std::optional<Location> StateOnFreeMap() {
  switch (GameData::NowActivityType()) {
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

bool VorlixSystem::ChangeScene(Location scene, bool isLightLoading, Action<> onLoaded,
                               std::shared_ptr<RideSetting> ride, const RouteV2* route) {
  Action<> entered{this, [this, scene, onLoaded] {
                     if (scene == Location::Lobby) BleManager::Instance->IsNotChangeDevice = false;
                     onLoaded();
                     if (scene != Location::FreeMap) SetCurrentState(scene);
                   }};

  if (IsLoadingOn()) {
    Log::Info("讀取畫面開啟中");
    if (scene == Location::Lobby) entered();  // the way back is always open
    return false;
  }
  const bool isFreeMap = scene == Location::FreeMap, isRide = isFreeMap || scene == Location::VorlixMap;
  if (!Resource->SetTargetScene(NameOf(isRide ? Location::VorlixMap : scene))) {
    Log::Warning("未找到指定場景資源 '{}'", NameOf(scene));
    return false;
  }
  if (ride) SetRideSetting(ride);
  if (isRide) ride = CurrentRideSetting();
  if (isFreeMap) SetCurrentState(StateOnFreeMap().value_or(m_localState));
  if (isLightLoading)
    OpenLightLoading();
  else
    OpenLoadingPage(ride.get(), route);
  LoadingSetScene(entered);
  return true;
}

void VorlixSystem::LoadingSetScene(Action<> onLoaded) { StartOn(*Resource, Resource->LoadScene(std::move(onLoaded))); }

// ---- What covers the change

UI_Loading_WarmUp* VorlixSystem::WarmupLoading() const {
  auto* page = Find("MainUI/DynamicUI/UI_LoadingWarmup");
  return page ? page->Get<UI_Loading_WarmUp>() : nullptr;
}

void VorlixSystem::OpenLoadingPage(const RideSetting* ride, const RouteV2* route) {
  SetLoadingOn(true);
  GetObject().GetBelow<VorlixUIManager>(true)->StartSceneLoading("UI_LoadingWarmup");
  if (auto* old = WarmupLoading()) old->CloseAll();
  auto& page = *DynamicPage("UI_LoadingWarmup").Get<UI_Loading_WarmUp>();
  if (ride) {  // nothing of the lobby goes along, nor of the sign-in when a ride is taken up again
    LogicAccount::Exit();
    Show(Place::Page);
    if (auto* profile = Find("MainUI/DynamicUI/UI_PersonalProfile")) profile->Destroy();  // an FTP test begins there
  }
  if (ride && route) return OpenWarmup(page, *ride, *route);
  page.SetBackGround(Sprite(Resource->GetTexture("img_loading_bg3")));
  page.OpenLoadingMsg(true);
  page.Open();
}

/// A race is told by its own stretch, everything else by the whole route.
static RoadStretch WayOf(const RideSetting& ride, const RouteV2& route) {
  const auto data = VorlixSystem::Route->GetRoute(route.ID);
  if (!data || ride.ControlType != ControllerType::Competition) return RouteStretch::Of(route);
  return RouteStretch::Of(*data, ride.SegmentStartIndex, ride.SegmentEndIndex, ride.TargetLoopCount).Figures;
}

static void ShowBody(UI_Loading_WarmUp& page) {
  const auto& me = MemberInfo::Profile();
  const int inches = RoundToInt(me.Height / 2.54);
  if (me.DisplayUnit == UnitsType::Metric)
    page.SetRiderWeightHeight(Format(me.Height, "0.0"), Format(me.Weight, "0.0"));
  else
    page.SetRiderWeightHeight(inches / 12, inches % 12, Format(me.Weight * PoundsPerKilo, "0.0"));
}

/// The rider pedals while the world is built.
void VorlixSystem::OpenWarmup(UI_Loading_WarmUp& page, const RideSetting& ride, const RouteV2& route) {
  const auto* kind = RideKind::Find(ride.ControlType);
  const bool isFree = kind && kind->HasFreeGrade;
  std::string words = TextOf("WARMUP_REQ_DESC");
  const RoadStretch way = WayOf(ride, route);
  for (auto& [name, value] : {std::pair{"[AVG_POSITIVE_GRADE]", Format(way.ClimbingGrade, "0.0")},
                              {"[ELE_GAIN]", Format(way.Climb, "#,##0")},
                              {"[WARMUP_BASIC_DUR]", std::to_string(route.WarmupTimeBasic)}})
    words = Replace(words, name, value);
  page.InitProgress(route.WarmupTimeBasic * 60, route.WarmupTimeRecommand * 60);
  page.SetBackGround(Sprite(Resource->GetTexture("img_loading_bg2")));
  page.SetRouteTitle(ride.Title, TextScale());
  page.SetSubtitle(words, TextScale());
  page.OpenWarmupLoading();
  page.Get<C_Warmup>()->StartWarmup(ride.Sport);
  page.OpenGrad(isFree);
  ShowBody(page);
  page.InitBtnConnect({this, [this] {
                         FunBtnUI->PressPair();
                         auto& devices = DynamicPage("UI_DevicePage");
                         devices.SetSiblingIndex(1 << 30);  // in front of the warm-up
                         devices.Get<UI_DevicePage>()->IsForWarmup = true;
                       }});
  page.InitBtnStartRide({this, &VorlixSystem::Click_LoadingStartRide});
  page.ClosePrTime();
  if (!isFree || ride.SegmentStartIndex != 0 || ride.Sport != SportMode::Cycling) return;
  constexpr int HasNone = 404;
  VorlixDomain::GetMemberRankRecord(route.ID, "Full", 2,
                                    {&page, [&page](const BaseSegmentRank& best) { page.SetPrTime(best.Duration); }},
                                    {}, {&page, [&page](int code) {
                                           if (code == HasNone) page.SetPrTime(-1);
                                         }});
}

/// 0 to 1 while a scene is loaded, on to 2 while a ride's land comes: that takes longer.
void VorlixSystem::SetNormalLoadingInfo(float progress) {
  auto* page = WarmupLoading();
  if (!page) return;
  const char* key = progress > 0.85f   ? "INITIAL_CHECK_STATE04"
                    : progress > 0.1f  ? "INITIAL_CHECK_STATE03"
                    : progress > 0.05f ? "INITIAL_CHECK_STATE06_OFFLOAD"
                                       : nullptr;
  page->SetLoadingTitle(key ? TextOf(key) : "");
  const bool isThere = progress >= 1;
  const bool isRide = isThere ? CurrentScene() != NameOf(Location::Lobby) : GetCurrentState() == Location::Lobby;
  const float scene = isRide ? 0.35f : 1;  // of the bar
  page->SetLoadingProgress(scene * std::clamp(progress, 0.f, 1.f) + (1 - scene) * std::clamp(progress - 1, 0.f, 1.f));
}

/// The page goes at the end of the frame: the ride still reads what was chosen on it.
void VorlixSystem::Click_LoadingStartRide() {
  Log::Info("關閉Loading觸發事件");
  auto* page = WarmupLoading();
  if (!page) return;
  page->Get<C_Warmup>()->CloseWarmup();
  Utility::InvokeEndOfFrame(*this, {page, &UI_Loading_WarmUp::CloseAll});
  ShowDeviceToast();
}

void VorlixSystem::CloseLoading() {
  CloseLightLoading();
  SetLoadingOn(false);
  if (auto* page = WarmupLoading()) {
    page->OpenLoadingMsg(false);
    page->OpenBtnStartRide();
  }
  if (std::exchange(m_isKickedOut, false)) OpenSignInAgain();
}

void VorlixSystem::ExitMap(Action<> goOn) {
  CloseLoading();
  Show(Place::Page);
  CurrentIntensity = 0;  // what was right for this workout isn't meant for the next
  const Action<> toLobby{this, [this, goOn] {
                           BackToLobby();
                           if (!Settings::Has(UnfinishedRideKey()))
                             C_PlayerRecord::BeginCheckActData(std::to_string(MemberInfo::ID()));
                           goOn();
                         }};
  if (SportMode(C_PlayerRecord::GetCatchActType()) == SportMode::Running)
    Guard("result of a run", [] {  // without the library's page there's the app's own
      PersonalProfileModule::Instance().OpenRunningActDetail(std::to_string(C_PlayerRecord::GetCatchActID()));
    });
  if (!RideResult::Open(toLobby)) toLobby();
}

/// Ends the loading page once the canvas of a new scene is there.
class CanvasSetting : public Component {
 public:
  void OnStarted() override {
    VorlixSystem::SetUIOnMainUICamera(*Get<Canvas>());
    VorlixSystem::System->CloseLoading();
  }
  static void Describe(Description<CanvasSetting>& type) { type.Needs<Canvas>(); }
};
static const Registered<CanvasSetting> registered;

void VorlixSystem::Restart() {
  OnApplcationRestart.Raise();
  GetObject().Destroy();
  if (Tool)  // it may have left a ride
    while (World::GetScenes().size() > 1) World::CloseScene(std::string(World::GetScenes().back()->name));
  PostToMain(&StartApp);  // once it's gone
}

}  // namespace vorlix
