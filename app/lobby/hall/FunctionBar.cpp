#include "app/lobby/hall/FunctionBar.h"

#include "app/core/LanguageManager.h"
#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/devices/Readings.h"
#include "app/devices/UI_BleToast.h"
#include "app/hotupdate/Modules.h"
#include "app/lobby/hall/UI_NetState.h"
#include "app/lobby/hall/UI_SimpleInfo.h"
#include "app/ride/RideSystem.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/Entrance.h"
#include "app/ui/UI_FunBtn.h"
#include "engine/base/Log.h"

namespace vorlix {

UI_FunBtn& FunctionBar::View() const { return *Get<UI_FunBtn>(); }

static void OpenDevices() {
  VorlixSystem::System->DynamicPage("UI_DevicePage").SetActive(true);
  DeviceConnectionModule::Instance().DeviceConnectionInit();
}

/// The note that nothing drives the speed. It leads to the same page.
class DeviceReminder : public Component {
 public:
  void OnCreated() override {
    auto& toast = *Get<UI_BleToast>();
    toast.InitBtnToast(&OpenDevices);
    toast.InitBtnClose({&toast, &UI_BleToast::CloseAction});
    const auto& place = toast.Get<Button>()->GetRectangle();
    m_atHome = {place.GetAnchorMin(), place.GetPivot(), place.GetPosition()};
  }
  /// At home, or on the road of that sport. It asks for devices of the sport on the road, at home of the rider's own.
  void StandBy(std::optional<SportMode> ride) {
    constexpr Place UnderPanels{{0.5f, 1}, {0.5f, 1}, {0, -660}};
    const Place& place = ride ? UnderPanels : m_atHome;
    auto& rectangle = Get<Button>()->GetRectangle();
    rectangle.SetAnchors(place.anchor, place.anchor);
    rectangle.SetPivot(place.pivot);
    rectangle.SetPosition(place.position);
    const auto sport = ride ? ride : GetOwnSport();
    Get<UI_BleToast>()->ShowMessage(!sport                        ? "LOBBY_PAIR_DEVICE"
                                    : sport == SportMode::Running ? "RIDE_PAIR_RUNNING"
                                                                  : "RIDE_PAIR_CYCLING");
  }
  static void Describe(Description<DeviceReminder>& type) { type.Needs<UI_BleToast>(); }

 private:
  struct Place {
    Vec2 anchor, pivot, position;
  };
  Place m_atHome;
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

/// Of the ride below the bar; none at home.
static std::optional<SportMode> SportOf(bool isOverRide) {
  auto* ride = RideSystem::GetCurrent();
  return isOverRide && ride ? std::optional(ride->GetSetting().Sport) : std::nullopt;
}

/// At home any device will do; on the road it takes one for that sport.
static bool IsDriven(std::optional<SportMode> ride) {
  const Readings now = ReadDevices();
  const bool canRide = now.RidesBy != SpeedMode::NoDevice, canRun = now.RunsBy != RunningSpeedMode::NoDevice;
  if (!ride) return canRide || canRun;
  return ride == SportMode::Running ? canRun : canRide;
}

void FunctionBar::ShowDevices() {
  m_isOverRide = View().IsOverRide();
  const auto ride = SportOf(m_isOverRide);
  m_isDriven = IsDriven(ride);
  auto& system = *VorlixSystem::System;
  system.BleToast->Get<DeviceReminder>()->StandBy(ride);
  system.BleToast->SwitchAction(!m_isDriven && (m_isOverRide || system.SimpleInfoUI->IsActive()));  // not over a page
  View().SetBleStatus(m_isDriven);
}

/// Devices come and go in several steps. What counts is where they've ended.
void FunctionBar::OnFrame() {
  const bool isOverRide = View().IsOverRide();
  if (m_isDriven != IsDriven(SportOf(isOverRide)) || m_isOverRide != isOverRide) ShowDevices();
}

// ---- Line and mail

void FunctionBar::Watch() {
  // The line is watched during rides too: it's how a kick-out is heard of.
  if (!m_checkingLine.IsRunning()) m_checkingLine = StartOn(*VorlixSystem::System, CheckLine());
  if (!m_checkingMail.IsRunning()) m_checkingMail = CheckMail();
}

Step FunctionBar::CheckLine() {
  for (; MemberInfo::IsSetMyInfo(); co_await Seconds(10))
    VorlixDomain::Instance()->Ping({this, &FunctionBar::ShowLine});
}

Step FunctionBar::CheckMail() {
  Action<bool> show{this, [this](bool isUnread) { View().SetMailHint(isUnread); }};
  Action<int> onFailed{this, [this](int code) {
                         View().SetMailHint(false);
                         Log::Info("{} 檢查未讀信件失敗", code);
                       }};
  for (; MemberInfo::IsSetMyInfo(); co_await Seconds(30))
    VorlixDomain::Instance()->CheckNotReadMail(VorlixSystem::System->isReaded, show, onFailed);
}

void FunctionBar::ShowLine() {
  auto& server = VorlixDomain::Instance()->CurrentServerInfo;
  if (!server) return;
  auto name = server->Name.find(LanguageManager::Instance().GetNowLangKey());
  View().SetNetLevel(server->Ping);
  VorlixSystem::System->NetStateUI->SetNetLevel(
      TextOf(server->Ping > 1000 ? "NETWORK_RECONN" : "NETWORK_PING"), server->Ping,
      name == server->Name.end() ? std::string(server->DisplayName) : name->second);
}

void FunctionBar::OpenNetwork() {
  VorlixDomain::Instance()->Ping({this, &FunctionBar::ShowLine});
  VorlixSystem::System->NetStateUI->Open();
}

void FunctionBar::Describe(Description<FunctionBar>& type) { type.Needs<UI_FunBtn>(); }

static const Registered<FunctionBar, DeviceReminder> registered;

}  // namespace vorlix
