#include "app/lobby/settings/StoredRoutes.h"

#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/service/Ask.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/ui/lists/UI_Notice.h"
#include "engine/base/values/Text.h"

namespace vorlix {

static VorlixRoute& Catalogue() { return *VorlixSystem::Route; }
static bool IsFree() { return !Catalogue().IsBusy(); }
static std::string TitleOf(const RouteData& route) { return LanguageManager::Instance().GetRouteTitle(route.ID); }
/// "-" while there are no files.
static std::string GetVersionString(int version) { return version < 0 ? "-" : std::to_string(version); }
static std::string GetLastRideString(DateTime time) { return time == DateTime() ? "-" : Utility::VorlixFormat(time); }

void StoredRoutes::Open() { VorlixSystem::System->DynamicPage("UI_RouteResourceStorage").GetOrAdd<StoredRoutes>(); }

void StoredRoutes::OnCreated() {
  auto& page = Page();
  Catalogue().isVideoDownload = true;
  page.SetSortLastRideButton({this, &StoredRoutes::SortByLastRide});
  page.SetSortRouteNameButton({this, &StoredRoutes::SortByRouteName});
  page.SetSortSizeButton({this, &StoredRoutes::SortBySize});
  page.SetHomeButton({this, &StoredRoutes::OnHomeButtonClick});
  page.SetDisplayButtonAction({this, &StoredRoutes::OnDisplayModeClick});
  Catalogue().OnTotalSizeChanged.Add({this, &StoredRoutes::ShowTotal});
  ShowTotal();
  Build(DisplayMode::World);
}

void StoredRoutes::OnDisabled() {
  if (!VorlixSystem::Route) return;
  Catalogue().isVideoDownload = false;
  Catalogue().OnTotalSizeChanged.Remove({this, &StoredRoutes::ShowTotal});
}

void StoredRoutes::ShowTotal() {
  Page().UpdateTotalSizeText(TextOf("ROUTE_STATE_CALCULATING"), 0);
  StartOn(*this,
          Catalogue().CalculateAllLocalRouteResourceSize(
              {this, [this](uint64_t bytes) { Page().UpdateTotalSizeText(TextOf("DATA_HEAD_TSIZE") + ": ", bytes); }}));
}

// ---- The list

Step StoredRoutes::CreateUiItems(DisplayMode display) {
  auto& page = Page();
  m_display = display;
  m_infos.clear();
  page.ResetUI();
  auto rides = Ask(VorlixDomain::GetRouteRecord);
  co_await Catalogue().UpdateRoutes({}).Outcome();
  co_await rides.Sent;
  page.SetTagNumber("Route", int(Catalogue().GetRoutesForDisplay(DisplayMode::World).size()));
  page.SetTagNumber("Video", int(Catalogue().GetRoutesForDisplay(DisplayMode::Video).size()));

  for (auto& route : Catalogue().GetRoutesForDisplay(display)) {
    auto info = std::make_shared<RouteResourceInfo>();
    info->Index = int(m_infos.size());
    info->Routedata = route;
    if (rides)
      for (auto& ride : *rides)
        if (ride.ID == route->ID) info->LastTime = ride.LastTime;
    page.CreateContentItem(info->Index, route->ID, TitleOf(*route), GetLastRideString(info->LastTime),
                           int(route->ResourceStatus), GetVersionString(route->Branch));
    info->Row = page.GetItem(info->Index);
    m_infos.push_back(info);
  }
  UI_Notice::Remove(&page);
  if (m_infos.empty() && display == DisplayMode::Video) UI_Notice::Say(&page, "ROUTE_LIST_NO_FILMS");
  page.SortCurrentType();
  for (bool isHere : {true, false})  // those can be told at once
    for (auto& info : std::vector(m_infos))
      if ((info->Routedata->ResourceStatus == RouteStatus::Latest) == isHere)
        StartOn(*info->Row, CheckRouteResources(info));
}

void StoredRoutes::Sort(bool (*isBefore)(const Info& a, const Info& b)) {
  std::stable_sort(m_infos.begin(), m_infos.end(), isBefore);
  for (auto& info : m_infos) Page().SetLast(info->Index, info == m_infos.back());
}
void StoredRoutes::SortByLastRide() {
  Sort([](const Info& a, const Info& b) { return a->LastTime > b->LastTime; });
}
void StoredRoutes::SortByRouteName() {
  Sort([](const Info& a, const Info& b) { return CompareNames(TitleOf(*a->Routedata), TitleOf(*b->Routedata)) < 0; });
}
void StoredRoutes::SortBySize() {
  static const auto shownSize = [](const Info& info) {
    return info->downloadSize > 0 ? info->downloadSize : info->totalSize;
  };
  Sort([](const Info& a, const Info& b) { return shownSize(a) > shownSize(b); });
}

// ---- One route

Step StoredRoutes::CheckRouteResources(Info info) {
  auto& row = *info->Row;
  row.SetState_CalculatingLocalDisk(Page().spriteProp_waiting, TextOf("ROUTE_STATE_WAITING"));
  while (true) {
    Until free([this, &row, info] {
      const bool isAsking = info->Routedata->ResourceStatus != RouteStatus::Latest;
      return IsFree() && !m_wanted && (!m_unanswered || m_unanswered == &row || !isAsking);
    });
    co_await free;
    if (m_unanswered == &row) m_unanswered = nullptr;  // meanwhile there may be nothing left to ask
    const auto route = Catalogue().GetRoute(info->Routedata->ID, m_display);
    if (!route) {  // the catalogue no longer has it
      DestroyItem(info);
      co_return;
    }
    info->Routedata = route;
    const RouteStatus status = route->ResourceStatus;
    const bool isHere = status == RouteStatus::Latest || status == RouteStatus::NotOpen;
    // By a name of its own: inside the co_await g++ 12 would destroy what only one of the two was given.
    const Step check = isHere ? CheckOnDiskSize(info) : CalculateResources(info);
    co_await StartOn(row, check);
    if (m_unanswered != &row) co_return;
    row.SetState_CheckingResourceFailed(Page().spriteProp_allowDownload, TextOf("ALERT_MSG_INTERNET_UNSTABLE"));
    row.SetStatusSprite(Page().spriteProp_waiting);
    co_await Seconds(2);
  }
}

Step StoredRoutes::CheckOnDiskSize(Info info) {
  auto& row = *info->Row;
  row.SetState_CalculatingLocalDisk(Page().spriteProp_waiting, TextOf("ROUTE_STATE_CALCULATING"));
  Action<uint64_t> onSize = [info](uint64_t bytes) { info->totalSize = bytes; };
  co_await StartOn(row, Catalogue().CalculateLocalRouteResourceSize(m_display, info->Routedata->ID, onSize)).Outcome();
  const bool isGone = info->Routedata->ResourceStatus == RouteStatus::NotOpen && info->totalSize < 100'000;
  isGone ? DestroyItem(info) : SetLatest(info);
}

/// Without an answer the row stands in `m_unanswered`.
Step StoredRoutes::CalculateResources(Info info) {
  auto& row = *info->Row;
  row.SetState_CalculatingResources(Page().spriteProp_waiting, TextOf("ROUTE_STATE_CALCULATING"));
  m_unanswered = row;
  Action<uint64_t, uint64_t, const VorlixRoute::Files&, const VorlixRoute::Names&> onSize{
      this, [this, info](uint64_t total, uint64_t missing, const auto& files, const auto& old) {
        info->totalSize = total, info->downloadSize = missing, info->downloadList = files, info->deleteList = old;
        m_unanswered = nullptr;
      }};
  co_await StartOn(row, Catalogue().GetDownloadSize(info->Routedata, onSize, {}, m_display)).Outcome();
  if (m_unanswered) co_return;
  info->downloadList.empty() && info->deleteList.empty() ? SetLatest(info) : SetAllowDownload(info);
}

void StoredRoutes::DestroyItem(Info info) {
  std::erase(m_infos, info);
  Page().DestroyItem(info->Index);
}

void StoredRoutes::SetLatest(Info info) {
  info->downloadSize = 0;
  info->Row->SetResourceButton(TextOf("BTN_LABEL_REMOVE"), {this, &StoredRoutes::ShowConfirmationPopup, info});
  Page().SetLatest(info->Index, info->totalSize, GetVersionString(info->Routedata->Branch));
}

void StoredRoutes::SetAllowDownload(Info info) {
  const bool isBegun = info->downloadSize < info->totalSize;
  info->Row->SetVersion(GetVersionString(info->Routedata->Branch));
  info->Row->SetResourceButton(TextOf(isBegun ? "BTN_LABEL_RESUME_DOWNLOAD" : "BTN_LABEL_DOWNLOAD"),
                               {this, [this, info] { StartOn(*info->Row, OnStartDownloading(info)); }});
  Page().SetAllowDownload(info->Index, info->downloadSize);
}

Step StoredRoutes::OnStartDownloading(Info info) {
  auto& row = *info->Row;
  const auto stop = [&](bool isRunning) -> Action<> {  // another one may be running while this one waits
    return {this, [this, info, isRunning] {
              if (isRunning) Catalogue().StopDownload();
              info->Row->StopSteps();
              info->Row->SetResourceProgressActive(false);
              if (m_wanted == info->Row) m_wanted = nullptr;
              StartOn(*info->Row, CheckRouteResources(info));
            }};
  };
  row.SetState_WaitingToDownload(Page().spriteProp_waiting, TextOf("ROUTE_STATE_WAITING"));
  row.SetResourceButton(TextOf("BTN_LABEL_CANCEL_DOWNLOAD"), stop(false));
  m_wanted = row;
  Until free(&IsFree);
  co_await free;
  if (m_wanted == &row) m_wanted = nullptr;
  row.SetState_Downloading(TextOf("ROUTE_STATE_DOWNLOADING"), info->downloadSize);
  Page().SetDownloadProgress(info->Index, 0, 0, info->downloadSize);
  row.SetResourceButton("", stop(true));  // what has come stands in its place
  row.SetResourceButtonActive(true);
  Action<float, uint64_t> onProgress{&row, [this, info](float share, uint64_t received) {
                                       Page().SetDownloadProgress(info->Index, share, received, info->downloadSize);
                                     }};
  Action<> onFailed{&row, [this, info] {
                      info->Row->SetState_DownloadFailed(Page().spriteProp_allowDownload,
                                                         TextOf("ALERT_MSG_INTERNET_UNSTABLE"), info->downloadSize);
                    }};
  Action<> onComplete{&row, [this, info] { info->Row->SetState_DownloadSuccess(Page().spriteProp_downloaded); }};
  co_await StartOn(row, Catalogue().Download(info->Routedata, info->downloadList, info->deleteList, onProgress,
                                             onFailed, onComplete, m_display))
      .Outcome();
  row.SetResourceProgressActive(false);
  StartOn(row, CheckRouteResources(info));  // it says how far that went
}

void StoredRoutes::ShowConfirmationPopup(Info info) {
  auto& popup = *VorlixSystem::System->PopupUI;
  popup.SetButtonColor_Dangerious(1);
  popup.ShowDialog(TextOf("ALERT_MSG_DEL_ROUTE") + "\n" + TitleOf(*info->Routedata), TextOf("BTN_LABEL_CANCEL"),
                   TextOf("BTN_LABEL_REMOVE"), TextScale(), {this, [this, info](int answer) {
                                                               if (answer == 1 && info->Row)
                                                                 StartOn(*info->Row, OnDeleteDirectory(info));
                                                             }});
}

Step StoredRoutes::OnDeleteDirectory(Info info) {
  auto& row = *info->Row;
  row.SetState_WaitingToDelete(Page().spriteProp_waiting, TextOf("ROUTE_STATE_WAITING"));
  row.SetResourceButton(TextOf("BTN_LABEL_CANCEL_REMOVE"), {this, [this, info] {
                                                              info->Row->StopSteps();
                                                              SetLatest(info);
                                                            }});
  Until free(&IsFree);
  co_await free;
  row.SetState_Deleting(Page().spriteProp_waiting, TextOf("ROUTE_STATE_REMOVING"));
  co_await Catalogue().DeleteDirectoryForDisplay(info->Routedata->ID, m_display).Outcome();
  row.SetState_DeleteDirectory();
  co_await Catalogue().UpdateRoutes({}).Outcome();
  StartOn(row, CheckRouteResources(info));
}

// ---- And away

void StoredRoutes::OnHomeButtonClick() {
  if (Catalogue().IsDeleting())
    return VorlixSystem::System->PopupUI->ShowPopup(TextOf("ALERT_MSG_COMP_EXIT_DURING_RM_ROUTE"),
                                                    TextOf("BTN_LABEL_OK"), TextScale(), {});
  LeaveDownload({this, [this] { GetObject().Destroy(); }}, {});
}

/// The rows go with their list, and so does what one of them fetches.
void StoredRoutes::OnDisplayModeClick(DisplayMode display) {
  if (display == m_display && IsDownloading()) return;
  LeaveDownload({this, &StoredRoutes::Build, display},
                {this, [this] { Page().SetBtnFocus(m_display == DisplayMode::World ? "Route" : "Video"); }});
}

bool StoredRoutes::IsDownloading() const { return Catalogue().IsDownloading() || m_wanted; }

void StoredRoutes::LeaveDownload(Action<> leave, Action<> stay) {
  if (!IsDownloading()) return leave();
  VorlixSystem::System->PopupUI->ShowDialog(TextOf("ALERT_MSG_EXIT_ROUTE_DATA_PROCESS"), TextOf("BTN_LABEL_YES"),
                                            TextOf("BTN_LABEL_NO"), TextScale(), {this, [leave, stay](int answer) {
                                                                                    if (answer != 0) return stay();
                                                                                    Catalogue().StopDownload();
                                                                                    leave();
                                                                                  }});
}

void StoredRoutes::Describe(Description<StoredRoutes>& type) { type.Needs<UI_RouteResourceStorage>(); }
static const Registered<StoredRoutes> registered;

}  // namespace vorlix
