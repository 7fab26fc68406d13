// The central object: everything shared is reached through it, and it leads the app from its first start to the lobby.
// It's declared here, where every page can see it, and defined in app/shell, which sees every page.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "app/core/helpers/Utility.h"
#include "engine/scene/Component.h"

namespace vorlix {

class Canvas;
class Page_Entrance;
class ResourceDownload;
class Text;
class UI_BleToast;
class UI_FunBtn;
class UI_LevelUp;
class UI_LightLoading;
class UI_Loading_WarmUp;
class UI_Lobby;
class UI_Menu;
class UI_MenuList;
class UI_NetState;
class UI_NewLobby;
class UI_PageList;
class UI_Popup;
class UI_Signal;
class UI_SimpleInfo;
class UI_TitlePopup;
class UI_EventPopup;
class VorlixColors;
class VorlixLogic;
class VorlixResource;
class VorlixRoute;
class VorlixUILightSystem;
struct RideSetting;
struct RideSnapshot;
struct RouteV2;
struct DataInfo;
struct PersonalMemberInfo;
struct ScheduledEvent;
struct VersionInfo;

/// What the app is doing. A state with a scene of its own is entered through `ChangeScene`.
enum class Location {
  OffLine,
  Lobby,
  FreeMap,
  QuickLogin = 8,
  Login,
  CycleRaceArena,
  ERG,
  PersonInfo,
  ReLogin,
  FTP,
  SnsLogin,
  VorlixMap
};

/// What the rider has before him. A page takes the whole screen: also the sign-in, and what covers a change of scenes.
enum class Place { Lobby, Page, Ride, FtpTest };

/// Where the app's bundles come from: the service, a branch of it, or this device as it is.
enum class ResourceSource { Latest, Branch, Local };

class VorlixSystem : public Component {
 public:
  // ---- Shared services. Nobody else sets them.
  static inline Ref<VorlixSystem> System;
  static inline Ref<VorlixResource> Resource;
  static inline Ref<VorlixRoute> Route;
  static inline Ref<VorlixLogic> Logic;
  static inline Ref<VorlixColors> Colors;
  static inline std::shared_ptr<VorlixUILightSystem> Light;

  // ---- Set by the boot template
  ResourceSource ResourcePath = ResourceSource::Latest;
  int m_branch = 0;
  bool m_isGetFromStreaming = false;
  int SimultaneousDownloadsCount = 6;
  int MinRecordTime = 60;       // seconds that count as a ride
  int MinRecordDistance = 200;  // metres
  std::string CheckVersion;
  /// Opened in place of the sign-in, with what lies in the data folder and without a service: a tool for authors.
  static inline Action<> Tool;

  // ---- Shared dialogs and lobby widgets, there from the start
  Ref<UI_Popup> PopupUI;
  Ref<UI_Signal> SignalUI;
  Ref<UI_LightLoading> LightLoadingUI;
  Ref<UI_PageList> PageListUI;
  Ref<UI_FunBtn> FunBtnUI;
  Ref<UI_SimpleInfo> SimpleInfoUI;
  Ref<UI_MenuList> MenuListUI;
  Ref<UI_Menu> MenuUI;
  Ref<UI_Lobby> LobbyUI;
  Ref<UI_LevelUp> LevelUpUI;
  Ref<UI_NetState> NetStateUI;
  Ref<UI_BleToast> BleToast;
  Ref<UI_NewLobby> NewLobby;

  // ---- Pages that are made when they're first needed, and anew after a kick-out. Don't keep them across frames.
  UI_TitlePopup& TitlePopup();
  UI_EventPopup& EventPopup();
  /// Any page by its template's name, below "MainUI/DynamicUI". Made and told `Init` when it isn't there.
  Object& DynamicPage(const std::string& name);
  /// Fills the parent and stands in front of its siblings.
  Object& CreateUI(const std::string& name, const std::string& path, bool isLast = true);
  /// Draws it over the picture, where the app's own pages are.
  static void SetUIOnMainUICamera(Canvas& canvas);

  // ---- Workouts: what pages, charts and rides share
  static inline float CurrentIntensity = 0;  // by how much of the FTP they're harder than written
  static inline int CurrentERGFilter = 0;    // of the list: all, beginners', advanced, one's own

  // ---- Overlays
  /// While one is showing it keeps its message.
  void OpenLightLoading(std::string message = "");
  void OpenLightLoadingAndCanClickBGUI(std::string message = "");
  void CloseLightLoading();
  Step DelayCloseLightLoading(float seconds);
  void ClosePopup();
  /// A text of the language tables in the shared popup, with one button.
  void ShowMessage(const std::string& textKey, const std::string& buttonKey, Action<> onPressed = {});
  void ShowToast(const std::string& textKey, float seconds = 3);
  bool IsLoadingOn() const { return m_isLoadingOn; }
  void SetLoadingOn(bool isOn);
  void ShowDeviceToast();
  /// For libraries: a text of the lobby that's too long slides by, one at a time.
  static void TextMarquee(Text& text, float width);
  static void CloseTextMarquee() { lobbyCoroutine.Stop(); }

  // ---- Start: version check and update
  void GetAppInfo();
  Step RetryCompareResource();
  void OnResourceAllReady();

  // ---- States and scenes
  Location GetCurrentState() const { return m_localState; }
  Location NowScene() const { return m_localState; }
  void SetCurrentState(Location state) { m_localState = state; }
  std::string CurrentScene() const;
  /// The ride that's prepared or ridden; null without one. Libraries may prepare one too, and then change to its scene.
  static std::shared_ptr<RideSetting> CurrentRideSetting();
  static void SetRideSetting(std::shared_ptr<RideSetting> ride);
  /// False when it was refused: another change is under way, or the scene isn't there. A ride with its route goes
  /// through the warm-up; without a setting it's the prepared one.
  bool ChangeScene(Location scene, bool isLightLoading, Action<> onLoaded, std::shared_ptr<RideSetting> ride = {},
                   const RouteV2* route = nullptr);
  void CloseLoading();
  /// The page that covers a change of scenes; on the way into a ride it's the warm-up. Null when it isn't there.
  UI_Loading_WarmUp* WarmupLoading() const;
  Action<> OnWarmUPCloseBtnOnClick;  // the rider goes off
  void BackToLobby();
  /// Out of a ride: to its result, where there's one, then to the lobby, and on from there.
  void ExitMap(Action<> goOn);
  /// What belongs over this place, and nothing else. `BackToLobby` leads back from a page.
  void Show(Place place);
  void Restart();
  Event<> OnApplcationRestart;

  // ---- The lobby and who is in it
  /// From the sign-in library, once a server is chosen and the member is known.
  void OnEnterLobbyClick();
  void OnGetMemberData(const PersonalMemberInfo& info);
  void LogoutBackToLogin();
  void UpdateCoin();
  /// The member's read mails, for the mail box. What it adds lasts once it's saved.
  std::vector<int> isReaded;
  void SaveReaded();
  // What the icons over the lobby tell of mail and line, and the loops that ask for it.
  void OnCheckMail(bool isUnread);
  void UpdateNetUI();
  void RegularCheckMail();
  void RegularCheckPing();
  /// Offers to go on with an unfinished ride; false when there's none for this id.
  bool CheckReRide(Action<> onAccept, Action<> onCancel, const std::string& checkId);
  /// The unfinished ride, when it's that one and can still be gone on with.
  std::shared_ptr<const RideSnapshot> GetUnfinishedRide(const std::string& rideID) const;
  /// It's over earlier than planned; false when that isn't news.
  bool ShortenUnfinishedRide(const std::string& rideID, DateTime end);
  void OnLobbyIndoorClick();
  /// The lobby's routes of a region: "TWN", "EU" or "OTHER". The second one expects their page to be open, and the
  /// catalogue to be new; neither turns to the next page.
  void SetRouteDataToUI(const std::string& sort, bool isNextPage);
  void RunSetRouteDataToUI(const std::string& sort, bool isNextPage, Action<> onDone);
  /// One of them in front, the others beside it.
  void OnRoutsItemClick(const std::string& key, const std::vector<std::string>& keys);
  /// Where to start on a route: one of its entries, with its mark on the profile, and the mark at the end.
  void SetSectionDataToUI(Page_Entrance& page, int row, const std::string& key, const RouteV2& route,
                          const Utility::RoadDatas& profile);
  void SetFinalSectionDataToUI(Page_Entrance& page, const RouteV2& route, const Utility::RoadDatas& profile);
  /// Where the member changes their figure.
  void OpenProfileAvatarPage();
  /// An event that the service recommends.
  void OnGetPushCampaignData(const ScheduledEvent& event);
  void GoToArenaAction();
  /// Out of a race's room, to the list of races unless its ranking is looked at.
  void BackToCycleArena(bool isViewRank);
  /// Presents for those who ride a partner's trainer.
  void SetVendorRewards(const std::string& vendor);
  /// Before the list of workouts is shown: brings the member's own in step with the service.
  void SyncLesson(Action<> onSuccess, Action<> onFail);

  // ---- Hooks
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
  static void Describe(Description<VorlixSystem>& type);

 private:
  void BindServices();
  void BindDevices();
  void GoBack();  // the Escape key
  void CheckQuitApp();
  void MainUiInit();
  void LoginServerInit();
  // Boot.cpp
  void OnVersion(const VersionInfo& info);
  void ShowMaintenance(DateTime until);
  void OfferVersion(const std::string& latest);
  void OpenStore();
  void OnVersionOutdated(const std::string& latest);
  void OnVersionNotFound();
  void ShowLastWord(const std::string& text, const char* buttonKey);
  void OfferRetry();
  void OnServerTimeOut();
  Step UpdateOrSaySo(int offset);
  Step DataUpdate(int offset);
  Step CompareResource(std::vector<DataInfo> list);
  Step DownloadResource(Ref<ResourceDownload> download, float startPercent, float totalPercent);
  void SetVersionAndOffset(const std::string& version, int offset);
  /// Hears how much of all is here, and of the running one what came and what was missing, in bytes.
  Step FetchDefaultRoutes(Action<float, uint64_t, uint64_t> onProgress);
  Step FetchLaterRoutes();
  Step FinishUpdate();
  void UsePackagedTexts();
  void UseTables();
  void UseResources();
  void OpenTool();
  void OnFileBroken();
  void OnResourcesBroken();
  // Scenes.cpp
  void OpenLoadingPage(const RideSetting* ride, const RouteV2* route);
  void LoadingSetScene(Action<> onLoaded);
  void SetNormalLoadingInfo(float progress);
  void OpenWarmup(UI_Loading_WarmUp& page, const RideSetting& ride, const RouteV2& route);
  void Click_LoadingStartRide();
  // Account.cpp
  void ChangeToLobby();
  void RunEnterLobby();
  void OnServerKickout();
  void OpenSignInAgain();
  // Campaigns.cpp
  void AskForCampaign();
  Step ShowCampaign(ScheduledEvent event);
  void OnDeviceChange(bool isConnected, const std::string& maker, const std::string& model);
  // UnfinishedRide.cpp
  void OnReRideVorlixMap(const std::string& key, std::shared_ptr<RideSnapshot> last);

  Location m_localState = Location::OffLine;
  bool m_isLoadingOn = false;
  bool m_isBleOn = false;      // the device libraries have been initialised
  bool m_isKickedOut = false;  // waits for the running scene change
  bool m_hasNewFiles = false;  // their version counts once they've been used
  bool m_isFileBroken = false;
  int m_resourceOffset = 0;
  Step m_updating, m_fetchingRoutes;
  static inline Step lobbyCoroutine;
};

}  // namespace vorlix
