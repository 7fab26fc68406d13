#include "app/core/VorlixSystem.h"

#include "app/avatar/stages/VorlixUILightSystem.h"
#include "app/core/GraphicsQuality.h"
#include "app/core/MemberInfo.h"
#include "app/core/Options.h"
#include "app/core/ThisComputer.h"
#include "app/core/helpers/Utility.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/devices/UI_BleToast.h"
#include "app/hotupdate/VorlixLogic.h"
#include "app/lobby/account/LogicAccount.h"
#include "app/lobby/carousel/Page_Entrance.h"
#include "app/lobby/carousel/UI_Slider_RouteInfo.h"
#include "app/lobby/hall/FunctionBar.h"
#include "app/lobby/hall/LobbyHome.h"
#include "app/lobby/hall/RoutesPage.h"
#include "app/lobby/hall/UI_LevelUp.h"
#include "app/lobby/hall/UI_LightLoading.h"
#include "app/lobby/hall/UI_Lobby.h"
#include "app/lobby/hall/UI_Menu.h"
#include "app/lobby/hall/UI_NetState.h"
#include "app/lobby/hall/UI_NewLobby.h"
#include "app/lobby/hall/UI_SimpleInfo.h"
#include "app/lobby/settings/DesktopScreen.h"
#include "app/ride/RideStart.h"
#include "app/ride/RideSystem.h"
#include "app/service/VorlixDomain.h"
#include "app/shell/AppLoop.h"
#include "app/training/LessonSystem.h"
#include "app/ui/Entrance.h"
#include "app/ui/UI_FunBtn.h"
#include "app/ui/VorlixColors.h"
#include "app/ui/dialogs/UI_EventPopup.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/ui/dialogs/UI_Signal.h"
#include "app/ui/dialogs/UI_TitlePopup.h"
#include "app/ui/lists/UI_MenuList.h"
#include "app/ui/lists/UI_PageList.h"
#include "app/ui/texts/Marquee.h"
#include "app/ui/texts/TextFit.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/Log.h"
#include "engine/journey/NewApp.h"
#include "engine/net/OpenAddress.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Events.h"
#include "sport/ride/RideSetting.h"

namespace vorlix {

void VorlixSystem::OnCreated() {
  System = this;
  Light = std::make_shared<VorlixUILightSystem>();
  // A new installation begins without settings, whatever lay there.
  if (Settings::GetInt("ClearPrefs") == 0) {
    Settings::DeleteAll();
    Settings::SetInt("ClearPrefs", 1);
  }
  Log::Info("{} {}", GetDeviceModel(), GetDeviceId().substr(0, 6));
  World::KeepAcrossScenes(GetObject());
  Resource = Get<VorlixResource>();
  Route = Get<VorlixRoute>();
  Logic = Get<VorlixLogic>();
  if (auto* colours = Find("VorlixColors")) Colors = colours->Get<VorlixColors>();

  Resource->SetEnvironment(m_isGetFromStreaming, NameOf(VorlixDomain::Instance()->AppBuildVersion));
  Resource->CheckPathExist();
  BindServices();
}

void VorlixSystem::OnStarted() {
  UsePackagedTexts();
  MainUiInit();
  BindDevices();
  LoginServerInit();

  EventSystem::KeyPressed().Add({this, [this](const InputEvent& event) {
                                   if (event.Key == "Escape" && !event.Repeated) GoBack();
                                 }});

  WhenNothingOpens({this, &VorlixSystem::ShowToast, "TOAST_MSG_NOTHING_OPENS", 5.f});

  if (Tool) return OpenTool();
  LogicAccount::CreateBG();
  LogicAccount::OpenUpdatePage({this, &VorlixSystem::GetAppInfo});
  GetAppInfo();
}

/// The widgets that are there from the start. What their buttons do is up to the driver beside each.
void VorlixSystem::MainUiInit() {
  auto find = [this](auto& widget) { widget = GetObject().GetBelow<std::remove_reference_t<decltype(*widget)>>(true); };
  find(FunBtnUI), find(SimpleInfoUI), find(MenuListUI), find(MenuUI), find(LobbyUI), find(PopupUI), find(SignalUI);
  find(LightLoadingUI), find(LevelUpUI), find(NetStateUI), find(BleToast), find(NewLobby), find(PageListUI);
  FunBtnUI->Init();
  FunBtnUI->SetBleStatus(false);
  MenuListUI->Init();
  PageListUI->Init();
  NetStateUI->Init();
  PopupUI->Init();
  LobbyUI->Init(VorlixDomain::Instance()->Location == AppLocation::cn);
}

void VorlixSystem::LoginServerInit() {
  auto* domain = VorlixDomain::Instance();
  domain->OnGetInvalidResponse.Add({this, &VorlixSystem::OnServerKickout});
  domain->OnServerTimeOut.Add({this, &VorlixSystem::OnServerTimeOut});
  domain->OnVersionOutdated.Add({this, &VorlixSystem::OnVersionOutdated});
  domain->OnVersionNotFound.Add({this, &VorlixSystem::OnVersionNotFound});
}

void VorlixSystem::OnDestroyed() {
  if (System == this) System = nullptr;
  Light.reset();
}

// ---- Overlays

void VorlixSystem::OpenLightLoading(std::string message) {
  if (LightLoadingUI) LightLoadingUI->ShowLoading(message.empty() ? TextOf("TOAST_MSG_LOADING") : message);
}

void VorlixSystem::OpenLightLoadingAndCanClickBGUI(std::string message) {
  if (LightLoadingUI) LightLoadingUI->SetRaycastTarget(false);
  OpenLightLoading(std::move(message));
}

void VorlixSystem::CloseLightLoading() {
  if (LightLoadingUI) LightLoadingUI->Close();
}

Step VorlixSystem::DelayCloseLightLoading(float seconds) {
  co_await Seconds(seconds);
  CloseLightLoading();
}

void VorlixSystem::ClosePopup() {
  if (PopupUI) PopupUI->ClosePopup();
}

void VorlixSystem::ShowMessage(const std::string& textKey, const std::string& buttonKey, Action<> onPressed) {
  Action<int> press;  // without one, whoever sees it may close it with a key too
  if (onPressed) press = [onPressed](int) { onPressed(); };
  PopupUI->ShowPopup(TextOf(textKey), TextOf(buttonKey), TextScale(), press);
}

void VorlixSystem::ShowToast(const std::string& textKey, float seconds) {
  SignalUI->ShowSignal(TextOf(textKey), seconds);
}

void VorlixSystem::TextMarquee(Text& text, float width) {
  CloseTextMarquee();
  lobbyCoroutine = Marquee(text, width);
}

void VorlixSystem::GoBack() {
  if (PopupUI->Dismiss() || EventSystem::PressBack() || LightLoadingUI->IsActive()) return;
  const auto* dialog = World::FindFirst<DialogWindow>();  // it asks where to go, unless it only offers to try again
  if (!dialog || dialog == PopupUI.Get()) CheckQuitApp();
}

/// It says what becomes of a ride: most go on later, a race only until it's closed, and no workout does.
static const char* QuestionBeforeQuitting() {
  const auto* ride = RideSystem::GetCurrent();
  if (!ride) return "ALERT_MSG_CLOSE_APP";
  const ControllerType type = ride->GetSetting().ControlType;
  if (Settings::Has(UnfinishedRideKey()))
    return type == ControllerType::Competition ? "ALERT_MSG_CLOSE_APP_RACING" : "ALERT_MSG_CLOSE_APP_RIDING";
  const auto* kind = RideKind::Find(type);
  const bool isLost = kind && !kind->SettingOf && ride->GetFrame().IsRecording;
  return isLost ? "ALERT_MSG_CLOSE_APP_TRAINING" : "ALERT_MSG_CLOSE_APP";
}

void VorlixSystem::CheckQuitApp() {
  auto before = PopupUI->GetShown();  // whoever stays still needs the message that was there
  const char* question = QuestionBeforeQuitting();
  PopupUI->SetButtonColor_Dangerious(1);
  PopupUI->ShowDialog(TextOf(question), TextOf("BTN_LABEL_CANCEL"), TextOf("BTN_LABEL_CLOSE"), TextScale(),
                      {this, [this, before](int button) {
                         if (button == 1) return AppLoop::Quit();
                         if (before) PopupUI->ShowAgain(*before);
                       }});
}

void VorlixSystem::SetLoadingOn(bool isOn) {
  m_isLoadingOn = isOn;
  Log::Info("[Test] Set Loading {}", isOn ? "True" : "False");
}

void VorlixSystem::SyncLesson(Action<> onSuccess, Action<> onFail) {
  StartOn(*this, LessonSystem::SyncLesson(onSuccess, onFail));
}

// ---- Pages

Object& VorlixSystem::CreateUI(const std::string& name, const std::string& path, bool isLast) {
  auto* parent = Find(path);
  if (!parent) throw std::runtime_error("there's no place for pages at " + path);
  auto& page = Resource->MakeUI(name, *parent);
  page.SetName(name);
  page.SetSiblingIndex(isLast ? 1 << 30 : 0);
  return page;
}

Object& VorlixSystem::DynamicPage(const std::string& name) {
  auto* found = Find("MainUI/DynamicUI/" + name);
  if (found) return *found;
  auto& page = CreateUI(name, "MainUI/DynamicUI");
  World::Tell(page, "Init", {});
  return page;
}

void VorlixSystem::SetUIOnMainUICamera(Canvas& canvas) { canvas.SetInWorld(false); }

UI_TitlePopup& VorlixSystem::TitlePopup() { return *DynamicPage("UI_TitlePopup").Get<UI_TitlePopup>(); }
UI_EventPopup& VorlixSystem::EventPopup() { return *DynamicPage("UI_EventPopup").Get<UI_EventPopup>(); }

// ---- What belongs to a page's driver, by the names that others know

void VorlixSystem::BackToLobby() { NewLobby->Get<LobbyHome>()->Enter(); }
void VorlixSystem::UpdateCoin() { NewLobby->Get<LobbyHome>()->RefreshProfile(); }
void VorlixSystem::OnLobbyIndoorClick() { LobbyUI->Indoor->Get<RoutesPage>()->Open(); }
void VorlixSystem::SetRouteDataToUI(const std::string& sort, bool) {
  LobbyUI->Indoor->Get<RoutesPage>()->SetRouteDataToUI(sort);
}
void VorlixSystem::RunSetRouteDataToUI(const std::string& sort, bool, Action<> onDone) {
  LobbyUI->Indoor->Get<RoutesPage>()->RunSetRouteDataToUI(sort, std::move(onDone));
}
void VorlixSystem::OnRoutsItemClick(const std::string& key, const std::vector<std::string>& keys) {
  UI_Slider_RouteInfo::Show(key, keys);
}
void VorlixSystem::ShowDeviceToast() { FunBtnUI->Get<FunctionBar>()->ShowDevices(); }
void VorlixSystem::OnCheckMail(bool isUnread) { FunBtnUI->SetMailHint(isUnread); }
void VorlixSystem::UpdateNetUI() { FunBtnUI->Get<FunctionBar>()->UpdateNetUI(); }
void VorlixSystem::RegularCheckMail() { FunBtnUI->Get<FunctionBar>()->RegularCheckMail(); }
void VorlixSystem::RegularCheckPing() { FunBtnUI->Get<FunctionBar>()->RegularCheckPing(); }

void VorlixSystem::SaveReaded() {
  Settings::SetText("mailReaded_" + std::to_string(MemberInfo::ID()), ToJson(isReaded));
}

// ---- Where to start on a route

void VorlixSystem::SetSectionDataToUI(Page_Entrance& page, int row, const std::string& key, const RouteV2& route,
                                      const Utility::RoadDatas& profile) {
  const auto entry = route.GetEntrySegment(row);
  if (!entry) throw std::runtime_error(fmt::format("找不到指定分段點({})", row));
  page.SetItemActive(row, true);
  page.SetItemTitle(row, LanguageManager::Instance().GetSegmentTitle(key, row));
  page.SetItemEL(row, Format(entry->Elevation, "0.0"));
  page.SetItemDist(row, Format(entry->FromStartDistance, "0.#"));
  page.Hill().SetSectionDataToUI(row, route, profile);
}

void VorlixSystem::SetFinalSectionDataToUI(Page_Entrance& page, const RouteV2& route,
                                           const Utility::RoadDatas& profile) {
  page.Hill().SetEnd(route, profile);
}

// ---- For scripts and journeys

template <class... P>
static std::function<void(P...)> OnSystem(void (VorlixSystem::*operation)(P...)) {
  return [operation](P... values) {
    if (!VorlixSystem::System) throw std::runtime_error("the app hasn't started");
    ((*VorlixSystem::System).*operation)(std::forward<P>(values)...);
  };
}

void VorlixSystem::Describe(Description<VorlixSystem>& type) {
  type.Offers<&VorlixSystem::ResourcePath, &VorlixSystem::m_branch, &VorlixSystem::m_isGetFromStreaming,
              &VorlixSystem::SimultaneousDownloadsCount, &VorlixSystem::MinRecordTime, &VorlixSystem::CheckVersion>()
      .Function("OnEnterLobbyClick", OnSystem(&VorlixSystem::OnEnterLobbyClick))
      .Function("OnGetMemberData", OnSystem(&VorlixSystem::OnGetMemberData))
      .Function("LogoutBackToLogin", OnSystem(&VorlixSystem::LogoutBackToLogin))
      .Function("BackToLobby", OnSystem(&VorlixSystem::BackToLobby))
      .Function("OnLobbyIndoorClick", OnSystem(&VorlixSystem::OnLobbyIndoorClick))
      .Function("SetRouteDataToUI", OnSystem(&VorlixSystem::SetRouteDataToUI))
      .Function("RunSetRouteDataToUI", OnSystem(&VorlixSystem::RunSetRouteDataToUI))
      .Function("OnRoutsItemClick", OnSystem(&VorlixSystem::OnRoutsItemClick))
      .Function("OpenProfileAvatarPage", OnSystem(&VorlixSystem::OpenProfileAvatarPage))
      .Function("GoToArenaAction", OnSystem(&VorlixSystem::GoToArenaAction))
      .Function("BackToCycleArena", OnSystem(&VorlixSystem::BackToCycleArena))
      .Function("Restart", OnSystem(&VorlixSystem::Restart))
      .Function("GetReaded", std::function<std::vector<int>()>([] { return System->isReaded; }))
      .Function("SetReaded",
                std::function<void(std::vector<int>)>([](std::vector<int> ids) { System->isReaded = std::move(ids); }))
      .Function("SaveReaded", OnSystem(&VorlixSystem::SaveReaded))
      .Function("OnCheckMail", OnSystem(&VorlixSystem::OnCheckMail))
      .Function("UpdateNetUI", OnSystem(&VorlixSystem::UpdateNetUI))
      .Function("RegularCheckMail", OnSystem(&VorlixSystem::RegularCheckMail))
      .Function("RegularCheckPing", OnSystem(&VorlixSystem::RegularCheckPing))
      .Offers<&VorlixSystem::CurrentRideSetting, &VorlixSystem::SetRideSetting, &VorlixSystem::TextMarquee,
              &VorlixSystem::CloseTextMarquee, &VorlixSystem::SetUIOnMainUICamera, &LayoutUpdate, &LayoutReset>()
      .Function("GetTimeText", std::function<std::string(int)>(&Utility::VorlixTotalTimeFormat))
      .Function("GetCurrentState", std::function<Location()>([] { return System->GetCurrentState(); }))
      .Function("NowScene", std::function<Location()>([] { return System->NowScene(); }))
      .Function("ChangeScene",
                std::function<bool(Location, bool, Action<>)>([](Location scene, bool isLight, Action<> onLoaded) {
                  return System->ChangeScene(scene, isLight, onLoaded);
                }))
      .Function("SyncLesson", OnSystem(&VorlixSystem::SyncLesson))
      .Function("UpdateCoin", OnSystem(&VorlixSystem::UpdateCoin))
      .Function("GetLightValue", std::function<int()>(&Options::GetLightValue))
      .Function("GetAvatarVisibleValue", std::function<int()>(&Options::GetAvatarVisibleValue))
      .Function("IsAvatarVisible", std::function<bool()>(&Options::IsAvatarVisible))
      .Function("GetDisPlayValue", std::function<int()>(&Options::GetDisPlayValue))
      .Function("InitDesktopScreen", std::function<void()>([] { System->GetObject().GetOrAdd<DesktopScreen>(); }))
      .Function("GetDownloadVideoState", std::function<bool()>([] { return Route->isVideoDownload; }))
      .Function("SetDownloadVideoState", std::function<void(bool)>([](bool isOn) { Route->isVideoDownload = isOn; }))
      .Function("ConvertUrlText", std::function<std::string(std::string)>(&VorlixDomain::ConvertUrlText))
      .Function("GetSysLevel", std::function<int()>([] { return QulityJudge::GetLevel(); }))
      .Function("LoadQulityConfig", std::function<void()>([] { GraphicsQuality::LoadQulityConfig(); }))
      .Function("SaveQulityConfig", std::function<void()>(&GraphicsQuality::SaveQulityConfig))
      .Function("SetVideoLowQulity", std::function<void()>(&GraphicsQuality::SetVideoLowQulity))
      .Function("ResetOriginalQulity", std::function<void()>(&GraphicsQuality::ResetOriginalQulity))
      .Function("ShowMessage", OnSystem(&VorlixSystem::ShowMessage))
      .Function("ShowMessage", std::function<void(std::string, std::string)>(
                                   [](std::string text, std::string button) { System->ShowMessage(text, button); }))
      .Function("ShowToast", OnSystem(&VorlixSystem::ShowToast))
      .Function("OpenLightLoading", OnSystem(&VorlixSystem::OpenLightLoading))
      .Function("CloseLightLoading", OnSystem(&VorlixSystem::CloseLightLoading))
      .Function("ClosePopup", OnSystem(&VorlixSystem::ClosePopup))
      .Function("OnIndoorHomeClick", OnSystem(&VorlixSystem::BackToLobby))
      .Function("OnFunPairClick", std::function<void()>([] { System->FunBtnUI->PressPair(); }));
  // A press on one of the lobby's buttons.
  using enum LobbyButton;
  for (auto [name, button] : {std::pair("OnFunSettingClick", Settings),
                              {"OnFunStoreClick", Store},
                              {"OnFunMailClick", Mail},
                              {"OnOpenMige", Mileage},
                              {"OnInfoHeadClick", Profile},
                              {"OnIndoorERGClick", Workout},
                              {"OnIndoorFTPClick", FtpTest},
                              {"OnIndoorArenaClick", Race},
                              {"OnIndoorGroupRideClick", GroupRide}})
    type.Function(name, std::function<void()>(Entrance::Of(button)));
}
static const Registered<VorlixSystem> registered;
static const ResetByNewApp reset([] {
  VorlixSystem::CurrentIntensity = 0;
  VorlixSystem::CurrentERGFilter = 0;
  VorlixSystem::Tool = {};
  VorlixSystem::Light = nullptr;
});

}  // namespace vorlix
