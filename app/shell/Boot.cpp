// From the first frame to the sign-in page: may this version run, and are its resources up to date?
#include "app/avatar/files/EquipInfos.h"
#include "app/core/C_SoundManager.h"
#include "app/core/GraphicsQuality.h"
#include "app/core/ThisComputer.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/Catalogues.h"
#include "app/core/resources/VorlixResource.h"
#include "app/editor/screen/AvatarEditor.h"
#include "app/hotupdate/Modules.h"
#include "app/lobby/account/LogicAccount.h"
#include "app/ride/RideSystem.h"
#include "app/service/VorlixDomain.h"
#include "app/shell/AppLoop.h"
#include "app/ui/DevelopmentScene.h"
#include "app/ui/VorlixUIManager.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/net/OpenAddress.h"
#include "engine/net/Settings.h"

namespace vorlix {

static constexpr const char* Damaged = "damaged";  // the version of files of which one can't be used

// ---- The version

void VorlixSystem::GetAppInfo() {
  LogicAccount::SetUpdateMsg("INITIAL_CHECK_STATE01");
  LogicAccount::SetUpdateBar(0);
  Action<int> offline{this, [this](int) { OfferRetry(); }};
  auto* domain = VorlixDomain::Instance();
  domain->GetVersion(ResourcePath == ResourceSource::Branch ? m_branch : 0, {this, &VorlixSystem::OnVersion},
                     {this, &VorlixSystem::ShowMaintenance},
                     {this,
                      [=, this] {
                        domain->GetLatestVersion(
                            {this, [this](const VersionInfo& latest) { OfferVersion(latest.Version); }},
                            {this, &VorlixSystem::ShowMaintenance}, offline);
                      }},
                     offline);
}

void VorlixSystem::OfferRetry() {
  ShowMessage("ALERT_MSG_INTERNET_UNSTABLE", "BTN_LABEL_RETRY", {this, &VorlixSystem::GetAppInfo});
}

/// Whoever asked hears nothing more. A start mustn't end there.
void VorlixSystem::OnServerTimeOut() {
  CloseLightLoading();
  m_localState == Location::OffLine ? OfferRetry() : ShowToast("TOAST_MSG_SERVER_TIMEOUT");
}

void VorlixSystem::OnVersion(const VersionInfo& info) {
  Log::Info("IsShowLog {}", info.Config.IsShowLog);
  Log::SetLevel(info.Config.IsShowLog ? Log::Level::Info : Log::Level::Error);
  m_updating = UpdateOrSaySo(info.ResourceInfo.Offset);
  VorlixDomain::Instance()->CheckAllPing();
}

/// Nothing else can be done, so the message comes back.
void VorlixSystem::ShowMaintenance(DateTime until) {
  std::string text =
      Replace(TextOf("ALERT_MSG_SERVER_MAINTAIN"), "[COMPLETE_DATETIME]", Format(until, "yyyy/MM/dd HH:mm"));
  PopupUI->ShowPopup(text, TextOf("BTN_LABEL_OK"), TextScale(), {this, [=, this](int) { ShowMaintenance(until); }});
}

static std::string SayOutdated(const std::string& latest) {
  return Replace(TextOf("ALERT_MSG_VERSION_OOD"), "[APP_LATEST_VERSION]", latest);
}
void VorlixSystem::OfferVersion(const std::string& latest) {
  ShowLastWord(Replace(SayOutdated(latest), " ", "\u00a0"), "BTN_LABEL_GOOGLEPLAY");
}
void VorlixSystem::OnVersionOutdated(const std::string& latest) {
  ShowLastWord(SayOutdated(latest), "BTN_LABEL_DOWNLOAD_NOW");
}
void VorlixSystem::OnVersionNotFound() { ShowLastWord(TextOf("ALERT_MSG_VERSION_NOTFOUND"), "BTN_LABEL_DOWNLOAD_NOW"); }

/// The service no longer talks to this version, so whatever still runs has come to nothing.
void VorlixSystem::ShowLastWord(const std::string& text, const char* buttonKey) {
  StopSteps();
  CloseLightLoading();
  PopupUI->ShowPopup(text, TextOf(buttonKey), TextScale(), {this, [this](int) { OpenStore(); }});
}

void VorlixSystem::OpenStore() {
  OpenAddress(Config::Get("store.address"));
  AppLoop::Quit();
}

// ---- The resources

/// Whatever goes wrong, like a disk that refuses a folder, the rider may try again.
Step VorlixSystem::UpdateOrSaySo(int offset) {
  const Step update = DataUpdate(offset);
  co_await update.Outcome();
  if (update.GetState() != Step::State::Finished) LogicAccount::OpenUpdateFault();
}

Step VorlixSystem::DataUpdate(int offset) {
  auto& info = VorlixDomain::Instance()->AppInfo;
  m_resourceOffset = Settings::GetInt("resOffset");
  bool isTest = VorlixDomain::Instance()->Config.IsTest;  // testers get every change, also without a new version
  bool isLocal = ResourcePath == ResourceSource::Local || m_isGetFromStreaming;
  bool isCurrent =
      !isTest && Settings::GetText("resVersion", GetAppVersion() + "f0") == std::string(info.ResourceInfo.FullVersion);
  if (isLocal || isCurrent) {
    Resource->Initialize(!isLocal, isLocal ? 0 : m_resourceOffset,
                         isLocal ? fs::path() : Resource->ResourceRootPath() / "AssetBundle");
    Route->Init();
    co_await FinishUpdate();
    co_return;
  }
  m_resourceOffset = offset;
  co_await RetryCompareResource();
}

Step VorlixSystem::RetryCompareResource() {
  const auto list = std::make_shared<RecordList>();
  co_await ResourceDownload::GetCompareList(VorlixDomain::Instance()->AppInfo.RecordURL, list);
  if (*list) {
    co_await CompareResource(std::move(**list));
    co_return;
  }
  co_await Seconds(1);
  // What the service said of its version may be the reason, so that's asked for again too.
  ShowMessage("ALERT_MSG_GET_UPDATE_LIST_FAILED", "BTN_LABEL_OK", {this, &VorlixSystem::GetAppInfo});
}

Step VorlixSystem::CompareResource(std::vector<DataInfo> list) {
  constexpr float Start = 0.15f, Whole = 0.8f, WithRoutes = 0.4f;
  LogicAccount::SetUpdateMsg("INITIAL_CHECK_STATE02");
  LogicAccount::SetUpdateBar(0.05f);
  auto folder = Resource->ResourceRootPath();
  auto compared = ResourceDownload::GetDownloadList(list, folder, ".xml");
  co_await compared->Ready;

  LogicAccount::SetUpdateMsg("INITIAL_CHECK_STATE03");
  const bool isFirst = !fs::exists(Resource->RouteResourcePath());
  const float share = isFirst ? WithRoutes : Whole;
  ResourceDownload download;
  download.Add(compared->Download, VorlixDomain::Instance()->AppInfo.BundleURL, folder);
  co_await DownloadResource(download, Start, share);
  if (download.GetState() != ResourceDownload::State::Done) {
    LogicAccount::OpenUpdateFault();
    co_return;
  }
  for (auto& name : compared->Delete) Delete(folder / name);
  auto flushed = Compute([folder] { FlushToDisk(folder); });  // a computer that's switched off now has all of it
  co_await flushed;

  Route->Init();
  Action<float, uint64_t, uint64_t> onProgress = [share](float progress, uint64_t, uint64_t) {
    LogicAccount::SetUpdateBar(Start + share + (0.95f - Start - share) * progress);
  };
  if (isFirst) co_await FetchDefaultRoutes(onProgress);
  LogicAccount::SetUpdateMsg("INITIAL_CHECK_STATE04");
  co_await NextFrame();
  Resource->Initialize(true, m_resourceOffset, folder / "AssetBundle");
  m_hasNewFiles = true;
  co_await FinishUpdate();
}

/// Shows on the bar how it comes, from `startPercent` on.
Step VorlixSystem::DownloadResource(Ref<ResourceDownload> download, float startPercent, float totalPercent) {
  download->MostAtOnce = SimultaneousDownloadsCount;
  Settings::SetText("resVersion", "changing");  // what's here is no whole version any more
  download->Start();
  for (; download && download->IsRunning(); co_await NextFrame())
    LogicAccount::SetUpdateBar(startPercent + totalPercent * download->Progress());
}

/// A new rider has a route at hand from the start. What's missing of it, because the first start was cut short, comes
/// with a later one.
Step VorlixSystem::FetchDefaultRoutes(Action<float, uint64_t, uint64_t> onProgress) {
  co_await Route->UpdateRoutes({}).Outcome();
  auto routes = Route->GetDefaultRoutes();
  std::erase_if(routes, [](auto& route) { return route->ResourceStatus != RouteStatus::NotDownload; });
  for (size_t i = 0; i < routes.size(); ++i) {
    VorlixRoute::Files files;
    VorlixRoute::Names old;
    uint64_t missing = 0;
    auto keep = [&](uint64_t, uint64_t size, const VorlixRoute::Files& fetch, const VorlixRoute::Names& remove) {
      missing = size, files = fetch, old = remove;
    };
    Action<uint64_t, uint64_t, const VorlixRoute::Files&, const VorlixRoute::Names&> onSize = keep;
    co_await Route->GetDownloadSize(routes[i], onSize, {}, DisplayMode::World).Outcome();
    Action<float, uint64_t> onPart = [onProgress, i, missing, count = routes.size()](float progress,
                                                                                     uint64_t received) {
      onProgress((float(i) + progress) / float(count), received, missing);
    };
    co_await Route->Download(routes[i], files, old, onPart, {}, {}, DisplayMode::World).Outcome();
  }
}

/// The rider does something else meanwhile, and sees that they come.
Step VorlixSystem::FetchLaterRoutes() {
  auto* strip = GetObject().GetBelow<VorlixUIManager>(true);
  if (!strip) co_return;
  strip->StartHotFix();
  Action<float, uint64_t, uint64_t> show = [strip](float progress, uint64_t received, uint64_t missing) {
    auto megabytes = [missing](uint64_t bytes) {  // none while nobody knows
      return missing ? Format(double(bytes) / (1 << 20), "0.0") : std::string();
    };
    strip->SetHotFixInfo(TextOf("ROUTE_STATE_COMING"), progress, megabytes(received), megabytes(missing), "MB");
  };
  show(0, 0, 0);
  co_await FetchDefaultRoutes(show).Outcome();
  strip->EndHotFix();
}

Step VorlixSystem::FinishUpdate() {
  LogicAccount::SetUpdateMsg("INITIAL_CHECK_STATE05");
  LogicAccount::SetUpdateBar(1);
  co_await NextFrame();
  LogicAccount::SetUpdateFinish();
  OnResourceAllReady();
}

// ---- Their first use

/// Until the tables are here, the few texts that come with the program have to do.
void VorlixSystem::UsePackagedTexts() {
  auto& languages = LanguageManager::Instance();
  languages.Init(VorlixResource::GetPackagedText("languages"));
  languages.SetData(VorlixResource::GetPackagedText("languages_start"));
  languages.Reload();
}

void VorlixSystem::UseTables() {
  FlagManager::Instance().Init(Resource->GetConfig("FlagData"));
  GraphicsQuality::LoadQulityConfig();
  LoadEquipment();
  auto& languages = LanguageManager::Instance();
  languages.Init(Resource->GetConfig("LangPicker"));
  for (auto* table : {"languages_basic", "languages_eqpt", "languages_race", "languages_ride_data"})
    languages.SetData(Resource->GetLanguage(table));
  languages.Reload();
}

void VorlixSystem::OpenTool() {
  Resource->Initialize(true, int(Config::GetNumber("resource.offset")), Resource->ResourceRootPath() / "AssetBundle");
  Route->Init();
  UseTables();
  SetCurrentState(Location::Lobby);
  Show(Place::Page);
  Tool();
}

void VorlixSystem::UseResources() {
  UseTables();
  if (auto* sounds = GetObject().GetBelow<C_SoundManager>(true)) sounds->PlayMusic("home-bgm");
  LogicAccount::SetBGMsg();
  SetCurrentState(Location::Login);
  LoginModule::Instance().OpenSignInPage();
  if (!LogicAccount::HasPage()) throw std::runtime_error("there's no sign-in page");
}

void VorlixSystem::SetVersionAndOffset(const std::string& version, int offset) {
  Settings::SetText("version", version);
  Settings::SetInt("resOffset", offset);
}

/// Only when all that was downloaded is in order does its version count: until then the next start compares again.
void VorlixSystem::OnResourceAllReady() {
  if (!Guard("resources", [this] { UseResources(); })) return OnResourcesBroken();
  // What hasn't kept it from starting is fetched all the same, before anybody misses it.
  if (m_isFileBroken && !m_hasNewFiles && ResourcePath != ResourceSource::Local && !m_isGetFromStreaming)
    return Restart();
  if (m_hasNewFiles && !m_isFileBroken) {
    SetVersionAndOffset(CheckVersion, m_resourceOffset);
    Settings::SetText("resVersion", VorlixDomain::Instance()->AppInfo.ResourceInfo.FullVersion);
  }
  if (DevelopmentScene::OpenWanted()) return;
  const Action<> goOn{this, [this] {
                        LoginModule::Instance().CheckQuickLogin();
                        auto routes = Route->GetDefaultRoutes();
                        auto isHere = [](auto& route) { return route->Branch >= 0; };
                        if (routes.empty() || !std::ranges::all_of(routes, isHere))
                          m_fetchingRoutes = FetchLaterRoutes();
                      }};
  if (!AvatarEditor::OpenWanted(goOn)) goOn();
}

static void OfferFreshFiles(VorlixSystem& system) {
  system.ShowMessage("ALERT_MSG_FILE_BROKEN", "BTN_LABEL_RETRY", {&system, &VorlixSystem::Restart});
}

/// The next start compares all files and fetches what's damaged. Whoever misses it in the lobby is offered that start
/// at once, but not again when it didn't help.
void VorlixSystem::OnFileBroken() {
  const bool isKnown = Settings::GetText("resVersion") == Damaged;
  m_isFileBroken = true;
  Settings::SetText("resVersion", Damaged);
  if (!isKnown && !Tool && m_localState != Location::OffLine && !RideSystem::GetCurrent()) OfferFreshFiles(*this);
}

void VorlixSystem::OnResourcesBroken() {
  OnFileBroken();
  LogicAccount::ClearPages();
  UsePackagedTexts();
  OfferFreshFiles(*this);
}

}  // namespace vorlix
