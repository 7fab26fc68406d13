#include "app/lobby/hall/FunctionBar.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/devices/Readings.h"
#include "app/devices/UI_BleToast.h"
#include "app/hotupdate/Modules.h"
#include "app/lobby/hall/UI_NetState.h"
#include "app/lobby/hall/UI_SimpleInfo.h"
#include "app/records/C_PlayerRecord.h"
#include "app/ride/RideStart.h"
#include "app/ride/RideSystem.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/Entrance.h"
#include "app/ui/UI_FunBtn.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/net/Settings.h"

namespace vorlix {

UI_FunBtn& FunctionBar::View() const { return *Get<UI_FunBtn>(); }

static void OpenDevices() {
  VorlixSystem::System->DynamicPage("UI_DevicePage").SetActive(true);
  DeviceConnectionModule::Instance().DeviceConnectionInit();
}

/// The note that a device is missing. It leads to the same page.
class DeviceReminder : public Component {
 public:
  void OnCreated() override {
    auto& toast = *Get<UI_BleToast>();
    toast.InitBtnToast(&OpenDevices);
    toast.InitBtnClose({&toast, &UI_BleToast::CloseAction});
  }
  static void Describe(Description<DeviceReminder>& type) { type.Needs<UI_BleToast>(); }
};

void FunctionBar::OnCreated() {
  auto& bar = View();
  bar.InitBtnPair(&OpenDevices);
  bar.InitBtnNetwork({this, &FunctionBar::OpenNetwork});
  bar.InitBtnSetting(Entrance::Of(LobbyButton::Settings));
  bar.InitBtnStore(Entrance::Of(LobbyButton::Store));
  bar.InitBtnMail(Entrance::Of(LobbyButton::Mail));
  bar.InitBtnMige(Entrance::Of(LobbyButton::Mileage));
}

// ---- Devices

/// In a ride the mode outlives its device: who loses his trainer rolls on.
static bool CanRide(const Readings& now) {
  return (now.RidesBy == SpeedMode::Power && now.HasPower) || (now.RidesBy == SpeedMode::Cadence && now.HasCadence) ||
         (now.RidesBy == SpeedMode::Speed && now.HasSpeed);
}

/// At home any device will do; on the road it takes one for that sport.
static bool IsDriven(const Readings& now, std::optional<SportMode> ride) {
  const bool canRide = CanRide(now), canRun = now.RunsBy != RunningSpeedMode::NoDevice;
  if (!ride) return canRide || canRun;
  return ride == SportMode::Running ? canRun : canRide;
}

std::string FunctionBar::FindMissing() {
  const Readings now = ReadDevices();
  const auto ride = RideSystem::GetCurrentSport();
  m_hadTrainer = ride == SportMode::Cycling && (m_hadTrainer || now.HasTrainer);
  if (!IsDriven(now, ride)) {
    const auto sport = ride ? ride : GetOwnSport();
    return !sport ? "LOBBY_PAIR_DEVICE" : sport == SportMode::Running ? "RIDE_PAIR_RUNNING" : "RIDE_PAIR_CYCLING";
  }
  // A power meter may drive the speed, but neither hills nor workouts reach the rider's legs any more.
  return m_hadTrainer && !now.HasTrainer ? "RIDE_TRAINER_LOST" : "";
}

void FunctionBar::ShowDevices() {
  m_missing = FindMissing();
  const bool isComplete = m_missing->empty();
  auto& system = *VorlixSystem::System;
  const bool isOverPage = !RideSystem::GetCurrentSport() && !system.SimpleInfoUI->IsActive();
  if (!isComplete) system.BleToast->ShowMessage(*m_missing);
  system.BleToast->SwitchAction(!isComplete && !isOverPage);
  View().SetBleStatus(isComplete);
}

/// Devices come and go in several steps. What counts is where they've ended. On the road nobody is bothered with one
/// that's back at once.
void FunctionBar::OnFrame() {
  constexpr double DropOut = 5;
  const std::string missing = FindMissing();
  const double now = Clock::RealTime();
  if (missing == m_missing) m_settledAt = now;
  if (now - m_settledAt > (RideSystem::GetCurrentSport() && !missing.empty() ? DropOut : 0)) ShowDevices();
}

// ---- Line and mail

void FunctionBar::RegularCheckPing() {
  if (!m_checkingLine.IsRunning()) m_checkingLine = StartOn(*VorlixSystem::System, CheckLine());
}

void FunctionBar::RegularCheckMail() {
  if (!m_checkingMail.IsRunning()) m_checkingMail = CheckMail();
}

Step FunctionBar::CheckLine() {
  for (; MemberInfo::IsSetMyInfo(); co_await Seconds(10))
    VorlixDomain::Instance()->Ping({this, &FunctionBar::UpdateNetUI});
}

Step FunctionBar::CheckMail() {
  auto& system = *VorlixSystem::System;
  Action<int> onFailed{this, [&system](int code) {
                         system.OnCheckMail(false);
                         Log::Info("{} 檢查未讀信件失敗", code);
                       }};
  for (; MemberInfo::IsSetMyInfo(); co_await Seconds(30))
    VorlixDomain::Instance()->CheckNotReadMail(system.isReaded, {&system, &VorlixSystem::OnCheckMail}, onFailed);
}

void FunctionBar::UpdateNetUI() {
  auto& server = VorlixDomain::Instance()->CurrentServerInfo;
  if (!server) return;
  const bool isLost = server->Ping > 1000, isBack = std::exchange(m_isLineLost, isLost) && !isLost;
  if (isBack && !RideSystem::GetCurrent() && !Settings::Has(UnfinishedRideKey()))  // rides that were kept go out now
    C_PlayerRecord::BeginCheckActData(std::to_string(MemberInfo::ID()));
  auto name = server->Name.find(LanguageManager::Instance().GetNowLangKey());
  View().SetNetLevel(server->Ping);
  VorlixSystem::System->NetStateUI->SetNetLevel(
      TextOf(isLost ? "NETWORK_RECONN" : "NETWORK_PING"), server->Ping,
      name == server->Name.end() ? std::string(server->DisplayName) : name->second);
}

void FunctionBar::OpenNetwork() {
  VorlixDomain::Instance()->Ping({this, &FunctionBar::UpdateNetUI});
  VorlixSystem::System->NetStateUI->Open();
}

void FunctionBar::Describe(Description<FunctionBar>& type) { type.Needs<UI_FunBtn>(); }

static const Registered<FunctionBar, DeviceReminder> registered;

}  // namespace vorlix
