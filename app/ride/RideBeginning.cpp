// How a ride comes up: its road and land, its panels, the others, the warm-up. Every wait has an end, and what can't
// begin leads back to the lobby.
#include "app/avatar/files/EquipInfos.h"
#include "app/core/GraphicsQuality.h"
#include "app/core/MemberInfo.h"
#include "app/core/Options.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/devices/BleManager.h"
#include "app/hotupdate/Modules.h"
#include "app/hud/OutputGauges.h"
#include "app/hud/RideUI_CompetitionInfo.h"
#include "app/hud/road/RideUI_Map.h"
#include "app/hud/road/RideUI_RouteInfo.h"
#include "app/hud/road/RideUI_SegmentRecord.h"
#include "app/hud/warmup/UI_Loading_WarmUp.h"
#include "app/ride/MultiRiderManager.h"
#include "app/ride/RideFilm.h"
#include "app/ride/RideRecorder.h"
#include "app/ride/RideSystem.h"
#include "app/ride/WatchedRider.h"
#include "app/service/GlucoseMonitor.h"
#include "app/service/VorlixDomain.h"
#include "app/service/VorlixGaming.h"
#include "app/ui/UI_FunBtn.h"
#include "app/world/film/AdditiveVideoResource.h"
#include "app/world/ground/MovePathEvents.h"
#include "app/world/scenery/GradeLine.h"
#include "app/world/scenery/MapTerrainLoadManager.h"
#include "app/world/scenery/TerrainPrefabList.h"
#include "app/world/sky/DynamicPostProcessTool.h"
#include "app/world/sky/SceneMaterials.h"
#include "app/world/sky/VorlixWeather.h"
#include "app/world/sky/WorldTime.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/scene/World.h"
#include "engine/ui/Events.h"
#include "sport/ride/RideSnapshot.h"
#include "sport/roads/RoadStretch.h"

namespace vorlix {

constexpr double LongestForGround = 60, LongestForRoom = 20;  // seconds

/// What's missing stops the ride, with a word about what it is.
template <class T>
static T& Needed(T* thing, std::string_view what) {
  if (!thing) throw std::runtime_error(fmt::format("the ride has no {}", what));
  return *thing;
}

Step RideSystem::Run() {
  if (MemberInfo::IsSetMyInfo()) {  // otherwise signed out while the scene was being loaded
    Step beginning = Begin();
    co_await beginning.Outcome();
    if (beginning.GetState() == Step::State::Finished) co_return;
  }
  GiveUp();
}

void RideSystem::GiveUp() {
  Log::Warning("the ride can't begin");
  m_progress.reset();
  Guard("room", [&] { Leave(); });
  auto& system = *VorlixSystem::System;
  if (auto* page = system.WarmupLoading()) page->CloseAll();
  system.CloseLoading();
  const Action<> tell{&system, [&system] {
                        system.CloseLoading();
                        if (!MemberInfo::IsSetMyInfo()) return;  // signed out meanwhile
                        system.BackToLobby();
                        system.ShowMessage("ALERT_MSG_RIDE_FAILED", "BTN_LABEL_OK");
                      }};
  const bool isSignedOut = !MemberInfo::IsSetMyInfo();  // a loading page would take the word about it away
  system.ChangeScene(Location::Lobby, isSignedOut, tell);
}

Step RideSystem::Begin() {
  if (!m_rideSetting) throw std::runtime_error("there's no ride to begin");
  RideSetting& setting = *m_rideSetting;
  Log::Info("m_rideSetting.ControlType={}", NameOf(setting.ControlType));
  const RideKind* kind = RideKind::Find(setting.ControlType);
  if (!kind) throw std::runtime_error(fmt::format("未設置對應'{}'的控制器", NameOf(setting.ControlType)));
  const bool isFilm = setting.DisplayMode == DisplayMode::Video;
  if (!isFilm && setting.DisplayMode != DisplayMode::World)
    throw std::runtime_error("only the world and films can be ridden");
  PrepareWorld();
  m_rideController = kind->Make(setting);
  Needed(m_rideController.get(), "mode for this");
  LockDevices(*kind);
  BindMode();
  if (auto* page = VorlixSystem::System->WarmupLoading(); page && page->IsWarmup())
    page->InitBtnBack({this, &RideSystem::TurnBack});
  LoadRoad();
  SetStatus(RideStatus::Build);
  if (isFilm) m_film = RideFilm::Begin(*this, *m_main);
  co_await NextFrame();

  FindPlace();
  StartScenery();
  co_await WaitForGround();
  if (kind->IsOpenRoad && !isFilm) MultiRiderManager::Begin(*m_main, setting.Route, GetRoad().GetInfo());
  m_gates.Prepare(setting);
  if (!setting.LastRideData)
    m_gates.Place(setting.SegmentStartIndex, "start", m_progress->GetPathIndex());
  else
    PlaceNextGate();
  PreparePanels();
  if (isFilm) co_await m_film->Open();
  co_await NextFrame();

  if (setting.IsConnect && RideCompany::Make) {
    m_company = RideCompany::Make();
    Step joining = m_company->Join(*this);
    for (Stopwatch waiting; joining.IsRunning() && waiting.Seconds() < LongestForRoom;) co_await NextFrame();
    joining.Stop();
    if (!m_company->IsConnected()) m_company->Leave(), m_company.reset();
  }
  if (!m_company) Log::Info("不連線");
  GlucoseMonitor::Instance().SetUserData();
  GlucoseMonitor::Instance().StartMonitoring();
  Guard("kind of ride", [&] { m_rideController->OnUIReady(); });
  SetStatus(RideStatus::ResourceReady);

  co_await WarmUp();
  if (m_film) m_film->ShowPlace();
  ShowRoute();
  SetStatus(RideStatus::Ready);
  Needed(m_rider.Get(), "rider");
  if (setting.LastRideData) Guard("kind of ride", [&] { m_rideController->OnPassStart(); });
  for (int i = 0; i < 2; ++i) co_await NextFrame();  // they bring weather, snow and the first figures
  VorlixSystem::System->CloseLoading();
  if (setting.IsSetBLEData) {
    Log::Info("設置藍芽傳輸");
    m_devices->StartSport();
  }
}

// ---- What the ride stands on

void RideSystem::PrepareWorld() {
  const RideSetting& setting = *m_rideSetting;
  m_main = &Needed(World::Find("Main"), "Main");
  if (setting.DisplayMode == DisplayMode::Video) m_main->GetOrAdd<AdditiveVideoResource>();
  m_main->GetOrAdd<AdditiveScenceResource>().SetRoute(setting.Route, setting.Offset, setting.DisplayMode);
  VorlixQualitySetProcess::SetNowQualityInVorlixMap();
  VorlixQualitySetProcess::Check_World_ClosePostEffectInVorlixMap();
  m_main->GetOrAdd<C_VorlixMapFPSManager>().GetFPSEven = {this, [this] { return float(m_FpsCpunter.GetFPS()); }};
  m_main->GetOrAdd<WorldTime>().SetLight(Options::GetLightValue());

  auto& lens = Needed(World::Find("Camera"), "Camera");
  lens.GetOrAdd<Camera>().IsMain = true;
  lens.Get<Camera>()->FarPlane = 9000;  // as far as there are hills
  auto* overlay = Find("UI");
  m_MainUI = &Needed(overlay ? overlay->Get<RideMainUI>() : nullptr, "overlay");

  auto& model = PowerSpeedModule::Instance();
  model.Instantiate();
  model.SetRiderWeight(MemberInfo::Profile().Weight);  // at once: the warm-up is already asking for speeds
  model.SetBikeWeight(BikeGroupInfo::Data().GetBikeWeight(MemberInfo::Appearance().BikeId));
  VorlixDomain::Instance()->OnGetInvalidResponse.Add({this, &RideSystem::OnInvalidResponse});
  EventSystem::KeyPressed().Add({this, &RideSystem::OnKey});
}

void RideSystem::LoadRoad() {
  m_roadText = Needed(m_main->Get<AdditiveScenceResource>(), "files").GetDUZInfo();
  if (m_roadText.empty()) throw std::runtime_error("the road of " + m_rideSetting->Route + " isn't here");
  const auto info = ErRoadInfo::Parse(m_roadText);
  m_SmoothRoad.Load(info, m_rideSetting->DisplayMode, SportMode::Cycling);
  m_RunningRoad.Load(info, m_rideSetting->DisplayMode, SportMode::Running);
}

void RideSystem::LockDevices(const RideKind& kind) {
  if (kind.Devices != RideKind::AsTheyAre) m_devices->IsNotChangeDevice = kind.Devices == RideKind::Locked;
  const SpeedMode own = m_devices->GetSpeedMode();
  if (kind.Devices == RideKind::Locked && own != SpeedMode::NoDevice) m_devices->SetSpeedMode(SpeedMode::Power);
  if (m_rideSetting->VorlixSpeed != SpeedMode::NoDevice) m_devices->SetSpeedMode(m_rideSetting->VorlixSpeed);
  if (m_devices->GetSpeedMode() != own) m_ownSpeedMode = own;
  if (m_rideSetting->RunningSpeed != RunningSpeedMode::NoDevice)
    m_devices->SetRunningSpeedMode(m_rideSetting->RunningSpeed);
}

void RideSystem::BindMode() {
  auto& mode = *m_rideController;
  mode.Setting = m_rideSetting;
  mode.Now = m_now;
  mode.OnDisplayModeSetting(m_rideSetting->DisplayMode);
  if (auto* gaming = VorlixGaming::Instance()) mode.SetServerOffset(gaming->GetOffsetTime());
  const bool isRunning = m_rideSetting->Sport == SportMode::Running;  // who has no watts
  const RideFilter filter = m_rideSetting->DefaultFilter;
  mode.SetDefaultFilter(isRunning && filter == RideFilter::WKG ? RideFilter::Pace : filter);
  mode.StartMove = {this, &RideSystem::StartRide};
  mode.StartInputBLE = {this, &RideSystem::StartInputBLE};
  mode.CreateRider = {this, &RideSystem::CreateRider};
  mode.StartRecord = {m_recorder.Get(), &RideRecorder::StartRecord};
  mode.PauseRecord = {m_recorder.Get(), &RideRecorder::PauseRecord};
  mode.ContinueRecord = {m_recorder.Get(), &RideRecorder::ContinueRecord};
  mode.StopRecord = {m_recorder.Get(), &RideRecorder::StopRecord};
  mode.PauseRide = {this, &RideSystem::SetPause};
  mode.ContinueRide = {this, &RideSystem::SetContinue};
  mode.SlowStop = {this, &RideSystem::SetSlowStop};
  mode.InstanceStop = {this, &RideSystem::SetInstanceStop};
  mode.CancelStop = {this, &RideSystem::CancelStop};
  mode.LeaveScene = {this, &RideSystem::LeaveScene};
  mode.Restart = {this, &RideSystem::Restart};
  mode.getCaculateSpeed = {this, &RideSystem::GetCaculateSpeed};
  mode.SendGetPlayerIDRequest = {this, [this] { return m_company && m_company->RequestPlayerID(); }};
  mode.GetFilterRiders = {this, [this](RideFilter filter) {
                            return m_company ? m_company->SortRiderList(filter) : std::vector<RideData>();
                          }};
  mode.GetRankRiders = {this, [this] { return m_company ? m_company->RankRiderList() : std::vector<RideData>(); }};
}

/// Where it begins, or goes on. A place that can't be on this road isn't taken over.
void RideSystem::FindPlace() {
  const RideSetting& setting = *m_rideSetting;
  const ErSmoothRoad& road = GetRoad();
  auto& rider = MemberInfo::Profile();
  const int start = road.GetSegmentPoint(setting.SegmentStartIndex);
  int point = std::max(start - 3, 0);
  m_FinishTotalIdx = road.GetFinishPoint(setting.SegmentStartIndex, setting.SegmentEndIndex, setting.TargetLoopCount);
  m_member_weight = rider.Weight, m_member_height = rider.Height;
  if (const auto& last = setting.LastRideData) {
    if (road.IsPlace(last->PathIndex, 0)) point = last->PathIndex;
    auto take = [](float value, float& to, float least, float most) {
      if (value >= least && value <= most) to = value;
    };
    take(last->GradeScale, m_gradeScale, 0.1f, 1);
    take(last->MemberWeight, m_member_weight, 1, 500);
    take(last->MemberHeight, m_member_height, 1, 300);
    m_rideController->SetHoldPr(last->IsHoldPr);
    m_rideController->SetPrTime(last->PrTime);
    if (point > start) m_now->ClimbMetres = road.GetElevationGain(start, point);
  }
  m_now->HasSegments = road.SegmentCount() > 2;
  PowerSpeedModule::Instance().SetRiderWeight(m_member_weight);
  m_progress.emplace(road, setting.SegmentStartIndex, point);
  m_now->StartPathIndex = start;
  m_lastElevation = road.GetELE(point);
  ReadPlace();
}

int RideSystem::GetPathIndex() const {
  if (!m_progress) return 1;
  const int point = m_progress->GetPathIndex();
  return point != 0 ? point : std::max(1, m_progress->GetStartIndex() - 10);
}

/// The look of boards and flags: a workout has those of events, and groups those of their route.
static void ChooseBoards(TerrainPrefabListManager& things, const RideSetting& setting) {
  using enum ControllerType;
  const auto kind = setting.ControlType;
  const bool isGroup = kind == GroupRide || kind == GroupTraining || kind == GroupERG;
  const std::string& own = isGroup || setting.RideID.empty() ? setting.Route : setting.RideID;
  things.StartSystem(kind == Workout ? Event : kind, own);
}

void RideSystem::StartScenery() {
  const RideSetting& setting = *m_rideSetting;
  const Delegate<int()> place{this, &RideSystem::GetPathIndex};
  m_main->GetOrAdd<OriginShifterManager>();
  VorlixWeather::Begin(*m_main, setting.Route, setting.DisplayMode);
  m_main->GetOrAdd<C_MovePathEvenManager>().RideSystemInit(GetRoad().AllPointCount(), place);
  if (m_film) return m_film->StartScenery();
  Needed(setting.SceneData.get(), "land");  // that of a new route comes with the app's next start
  auto& things = m_main->GetOrAdd<TerrainPrefabListManager>();
  things.MoveIndexEven = place;
  if (GetKind().HasBoards) ChooseBoards(things, setting);
  m_main->GetOrAdd<C_VorlixMapTerrainLoadManager>().Init(
      setting.SceneData, GetRoad().GetPoint(m_progress->GetPathIndex()) - OriginShifterManager::WorldOffset());
}

/// The bar has shown how the scene came, 0 to 1; from there on to 2 it shows the land.
static void ShowLandProgress(float share) {
  if (VorlixSystem::Resource) VorlixSystem::Resource->OnLoadingProgressChange.Raise(1 + share);
}

Step RideSystem::WaitForGround() {
  const Ref<C_VorlixMapTerrainLoadManager> tiles = m_main->Get<C_VorlixMapTerrainLoadManager>();
  const Ref<TerrainPrefabListManager> things = m_main->Get<TerrainPrefabListManager>();
  Stopwatch waiting;
  float progress = 0;
  while ((tiles && tiles->ISSomeTerrainLoading()) || (things && !things->TargetID.empty() && things->IsLoading)) {
    if (waiting.Seconds() > LongestForGround) {
      Log::Warning("the land isn't whole yet; the ride begins all the same");
      break;
    }
    if (tiles && things)  // more to place comes with each tile, but a bar doesn't go back
      progress = std::max(progress, tiles->GetProgress() * (0.3f + 0.7f * things->GetProgress()));
    ShowLandProgress(progress);
    co_await NextFrame();
  }
  ShaderIncludes::WarmUp(*m_main);
}

// ---- What's shown

void RideSystem::PreparePanels() {
  const RideSetting& setting = *m_rideSetting;
  const bool isPeloton = m_devices->isUsedPeloton;
  const float scale = TextScale();
  auto& panels = *m_MainUI;
  panels.Init();
  panels.Switch(setting.UI, setting.Sport);
  if (setting.UI.OutputInfo && setting.Sport == SportMode::Running && panels.RunningOutputInfo) {
    panels.RunningOutputInfo->Init(int(MemberInfo::Profile().FTPace));
    panels.RunningOutputInfo->SetLevelDisplay(isPeloton);
  } else if (setting.UI.OutputInfo && panels.OutputInfo) {
    panels.OutputInfo->Init();
    panels.OutputInfo->SetLevelDisplay(isPeloton);
  }
  if (panels.LapRecord && setting.UI.LapRecord) {
    panels.LapRecord->AddTitle("Segment", TextOf("DATA_HEAD_SEGMENT"), scale);
    panels.LapRecord->AddTitle("Lap", TextOf("DATA_HEAD_LAP"), scale);
    panels.LapRecord->AddTitle("Ai", "VorlixAi", scale);
    panels.LapRecord->SetTitle("Lap");
    panels.LapRecord->SetUnit(setting.Sport == SportMode::Running ? "/km" : "km/h");
  } else if (panels.LapRecord) {
    panels.LapRecord->Close();
  }
  if (panels.CompetitionInfo && setting.UI.CompetitionInfo) {
    auto& info = *panels.CompetitionInfo->Info;
    const ErSmoothRoad& road = GetRoad();
    const int start = m_now->StartPathIndex, lap = road.AllPointCount();
    info.SetLap(std::to_string(std::max((m_FinishTotalIdx - start + lap - 1) / lap, 1)));
    info.SetDistance(Format(m_now->RemainingMetres / 1000, "0.#"));
    const auto stretch = RoadStretch::Of(road, start, m_FinishTotalIdx);
    info.SetEleGain(Format(stretch.Climb, "#,##0"));
    info.SetAvgGrade(Format(stretch.ClimbingGrade, "0.0"));
  }
  if (panels.Map && setting.UI.Map) panels.Map->SetMapInfo(m_SmoothRoad, setting.Mode == RouteMode::Loop);

  m_rideController->MainUI = m_MainUI;
  WatchedRider::Begin(panels, *m_rideController);
  VorlixSystem::System->Show(Place::Ride);
  VorlixSystem::System->FunBtnUI->InitBtnExit({m_rideController.get(), &RideModeBase::OnClickExitBtn});
  if (setting.LastRideData) m_recorder->RestoreRecords();
}

Step RideSystem::WarmUp() {
  Ref<UI_Loading_WarmUp> page = VorlixSystem::System->WarmupLoading();
  if (m_rideSetting->HasWarmUp && !m_rideSetting->LastRideData && page && page->IsWarmup()) {
    page->InitBtnStartRide({this, [this, page] { OnWarmupClosed(page.Get()); }});
    while (!m_IsWarmupClose && page) co_await NextFrame();
  }
  m_IsWarmupClose = true;
}

void RideSystem::OnWarmupClosed(UI_Loading_WarmUp* page) {
  if (!page || m_IsWarmupClose) return;
  m_IsWarmupClose = true;
  m_now->SpeedKmh = 0;
  m_gradeScale = page->GetGradScale();
  m_rideController->SetHoldPr(page->GetIsHoldPr());
  m_rideController->SetPrTime(m_gradeScale >= 1 ? page->GetPrTime() : -1);
  VorlixSystem::System->OnWarmUPCloseBtnOnClick();
}

/// The rider has changed his mind before the start. A race that he left before can still be taken up again.
void RideSystem::TurnBack() {
  if (std::exchange(m_IsWarmupClose, true)) return;
  StopSteps();
  m_progress.reset();
  auto& system = *VorlixSystem::System;
  if (auto* page = system.WarmupLoading()) page->CloseAll();
  system.SetLoadingOn(false);
  LeaveScene(!m_rideSetting->LastRideData);
}

void RideSystem::ShowRoute() {
  const RideSetting& setting = *m_rideSetting;
  if (m_MainUI->RouteInfo && setting.UI.RouteInfo) {
    m_MainUI->RouteInfo->SetRouteName(setting.Title, TextScale());
    Guard("profile", [&] { m_rideController->OnDrawGradeLine(m_SmoothRoad, setting, m_gradeScale); });
    if (setting.Mode != RouteMode::Loop) m_MainUI->RouteInfo->CloseLapInfo();
  }
  if (!setting.IsSetGradeLine || m_film) return;
  auto& line = m_main->GetOrAdd<C_GradeLineManager>();
  line.MoveIndexEven = {this, &RideSystem::GetPathIndex};
  line.SetPlayer({this, &RideSystem::GetSlope}, GetRoad().AllPointCount(), m_roadText);
  line.StartLine();
}

}  // namespace vorlix
