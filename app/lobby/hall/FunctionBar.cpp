#include "app/lobby/hall/FunctionBar.h"

#include "app/core/LanguageManager.h"
#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/devices/BleManager.h"
#include "app/devices/UI_BleToast.h"
#include "app/hotupdate/Modules.h"
#include "app/lobby/hall/UI_NetState.h"
#include "app/lobby/hall/UI_SimpleInfo.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/Entrance.h"
#include "app/ui/UI_FunBtn.h"
#include "engine/base/Log.h"
#include "sport/ride/RideSetting.h"

namespace vorlix {

UI_FunBtn& FunctionBar::View() const { return *Get<UI_FunBtn>(); }

static void OpenDevices() {
  VorlixSystem::System->DynamicPage("UI_DevicePage").SetActive(true);
  DeviceConnectionModule::Instance().DeviceConnectionInit();
}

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

/// At home any device will do; on the road it takes one for that sport.
static bool IsDriven(bool isOverRide) {
  auto* devices = BleManager::Instance.Get();
  if (!devices) return false;
  const bool canRide = devices->m_SpeedOutputMode != SpeedMode::NoDevice;
  const bool canRun = devices->m_RunningSpeedOutputMode != RunningSpeedMode::NoDevice;
  if (auto& ride = VorlixSystem::CurrentRideSetting; isOverRide && ride)
    return ride->Sport == SportMode::Running ? canRun : canRide;
  return canRide || canRun;
}

void FunctionBar::ShowDevices() {
  m_isOverRide = View().IsOverRide();
  m_isDriven = IsDriven(m_isOverRide);
  auto& system = *VorlixSystem::System;
  if (auto& place = system.BleToast->Get<Button>()->GetRectangle(); m_isOverRide)
    place.SetAnchors({0.5f, 1}, {0.5f, 1}), place.SetPivot({0.5f, 1}),
        place.SetPosition({0, -440});  // under all panels
  else
    place.SetAnchors({0, 0}, {0, 0}), place.SetPivot({0, 0}), place.SetPosition({64, 48});
  system.BleToast->SwitchAction(!m_isDriven && (m_isOverRide || system.SimpleInfoUI->IsActive()));  // not over a page
  View().SetBleStatus(m_isDriven);
}

/// Devices come and go in several steps. What counts is where they've ended.
void FunctionBar::OnFrame() {
  const bool isOverRide = View().IsOverRide();
  if (m_isDriven != IsDriven(isOverRide) || m_isOverRide != isOverRide) ShowDevices();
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

/// The reminder leads to the same page.
class DeviceReminder : public Component {
 public:
  void OnCreated() override {
    auto& toast = *Get<UI_BleToast>();
    toast.InitBtnToast(&OpenDevices);
    toast.InitBtnClose({&toast, &UI_BleToast::CloseAction});
  }
  static void Describe(Description<DeviceReminder>& type) { type.Needs<UI_BleToast>(); }
};
static const Registered<FunctionBar, DeviceReminder> registered;

}  // namespace vorlix
