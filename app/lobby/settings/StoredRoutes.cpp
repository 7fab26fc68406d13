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
static std::string SizeText(uint64_t bytes) { return VorlixRoute::FormatFileSize(bytes); }

void StoredRoutes::Open() {
  auto& storage = VorlixSystem::System->DynamicPage("UI_RouteResourceStorage").GetOrAdd<StoredRoutes>();
  auto& page = storage.Page();
  Catalogue().isVideoDownload = true;
  page.Init();
  page.SetHomeButton({&storage, &StoredRoutes::OnHomeButtonClick});
  page.ClickDisplayAction = {&storage, &StoredRoutes::OnDisplay};
  page.OnSort = {&storage, &StoredRoutes::Sort};
  Catalogue().OnTotalSizeChanged.Add({&storage, &StoredRoutes::ShowTotal});
  storage.ShowTotal();
  storage.Build(DisplayMode::World);
}

void StoredRoutes::OnDisabled() {
  if (!VorlixSystem::Route) return;
  Catalogue().isVideoDownload = false;
  Catalogue().OnTotalSizeChanged.Remove({this, &StoredRoutes::ShowTotal});
}

void StoredRoutes::ShowTotal() {
  Page().UpdateTotalSizeText(TextOf("ROUTE_STATE_CALCULATING"));
  StartOn(*this, Catalogue().CalculateAllLocalRouteResourceSize(
                     {this, [this](uint64_t bytes) {
                        Page().UpdateTotalSizeText(TextOf("DATA_HEAD_TSIZE") + ": " + SizeText(bytes));
                      }}));
}

// ---- The list

Step StoredRoutes::CreateUiItems(DisplayMode display) {
  m_display = display;
  m_infos.clear();
  Page().ResetUI();
  auto rides = Ask(VorlixDomain::GetRouteRecord);
  co_await Catalogue().UpdateRoutes({}).Outcome();
  co_await rides.Sent;
  for (DisplayMode each : {DisplayMode::World, DisplayMode::Video})
    Page().SetTagNumber(each, int(Catalogue().GetRoutesForDisplay(each).size()));

  for (auto& route : Catalogue().GetRoutesForDisplay(display)) {
    auto info = std::make_shared<Info>();
    info->route = route;
    info->row = Page().CreateContentItem(route->ID);
    if (rides)
      for (auto& ride : *rides)
        if (ride.ID == route->ID) info->lastRide = ride.LastTime;
    info->row->SetTitle(LanguageManager::Instance().GetRouteTitle(route->ID));
    info->row->SetLastRide(info->lastRide == DateTime() ? "-" : Utility::VorlixFormat(info->lastRide));
    info->row->Show({.message = TextOf("ROUTE_STATE_WAITING")});
    m_infos.push_back(info);
  }
  UI_Notice::Remove(&Page());
  if (m_infos.empty() && display == DisplayMode::Video) UI_Notice::Say(&Page(), "ROUTE_LIST_NO_FILMS");
  Sort();
  for (bool isHere : {true, false})  // those can be told at once
    for (auto& info : std::vector(m_infos))
      if ((info->route->ResourceStatus == RouteStatus::Latest) == isHere) StartOn(*info->row, Check(info));
}

void StoredRoutes::Sort() {
  using By = UI_RouteResourceStorage::SortType;
  const By by = Page().GetSort();
  auto titleOf = [](const InfoPtr& info) { return LanguageManager::Instance().GetRouteTitle(info->route->ID); };
  auto sizeOf = [](const InfoPtr& info) { return info->missing > 0 ? info->missing : info->size; };  // as it's shown
  std::stable_sort(m_infos.begin(), m_infos.end(), [&](const InfoPtr& a, const InfoPtr& b) {
    if (by == By::ByRoute) return CompareNames(titleOf(a), titleOf(b)) < 0;
    if (by == By::BySize) return sizeOf(a) > sizeOf(b);
    return a->lastRide > b->lastRide;
  });
  for (auto& info : m_infos) {
    if (!info->row) continue;
    info->row->GetObject().SetLast();
    info->row->SetLineActive(info != m_infos.back());
  }
}

// ---- One route

Step StoredRoutes::Check(InfoPtr info) {
  auto& row = *info->row;
  while (true) {
    Until free([this, &row, info] {
      const bool isAsking = info->route->ResourceStatus != RouteStatus::Latest;
      return IsFree() && !m_wanted && (!m_unanswered || m_unanswered == &row || !isAsking);
    });
    co_await free;
    if (m_unanswered == &row) m_unanswered = nullptr;  // meanwhile there may be nothing left to ask
    row.Show({.message = TextOf("ROUTE_STATE_CALCULATING")});
    const auto route = Catalogue().GetRoute(info->route->ID, m_display);
    if (!route) {  // the catalogue no longer has it
      std::erase(m_infos, info);
      row.GetObject().Destroy();
      co_return;
    }
    info->route = route;
    const RouteStatus status = info->route->ResourceStatus;
    if (status == RouteStatus::Latest || status == RouteStatus::NotOpen) {
      Action<uint64_t> onSize = [info](uint64_t bytes) { info->size = bytes; };
      co_await StartOn(row, Catalogue().CalculateLocalRouteResourceSize(m_display, info->route->ID, onSize)).Outcome();
      if (status == RouteStatus::NotOpen && info->size < 100'000) {
        std::erase(m_infos, info);
        row.GetObject().Destroy();
      } else {
        ShowHere(info);
      }
      co_return;
    }
    auto hasAnswer = std::make_shared<bool>(false);
    Action<uint64_t, uint64_t, const VorlixRoute::Files&, const VorlixRoute::Names&> onSize =
        [info, hasAnswer](uint64_t total, uint64_t missing, const auto& files, const auto& old) {
          info->size = total, info->missing = missing, info->files = files, info->old = old;
          *hasAnswer = true;
        };
    co_await StartOn(row, Catalogue().GetDownloadSize(info->route, onSize, {}, m_display)).Outcome();
    m_unanswered = *hasAnswer ? nullptr : &row;
    if (*hasAnswer) {
      info->files.empty() && info->old.empty() ? ShowHere(info) : ShowMissing(info);
      co_return;
    }
    row.Show({.icon = Icon::Missing, .message = TextOf("ALERT_MSG_INTERNET_UNSTABLE")});
    co_await Seconds(2);
  }
}

void StoredRoutes::ShowHere(InfoPtr info) {
  info->missing = 0;
  info->row->SetVersion(info->route->Branch);
  info->row->Show({.icon = Icon::Here,
                   .size = SizeText(info->size),
                   .button = TextOf("BTN_LABEL_REMOVE"),
                   .onPressed = {this, &StoredRoutes::AskToRemove, info}});
  if (Page().GetSort() == UI_RouteResourceStorage::SortType::BySize) Sort();
}

void StoredRoutes::ShowMissing(InfoPtr info) {
  const bool isBegun = info->missing < info->size;
  info->row->SetVersion(info->route->Branch);
  info->row->Show({.icon = Icon::Missing,
                   .size = SizeText(info->missing),
                   .button = TextOf(isBegun ? "BTN_LABEL_RESUME_DOWNLOAD" : "BTN_LABEL_DOWNLOAD"),
                   .onPressed = {this, [this, info] { StartOn(*info->row, Download(info)); }}});
  if (Page().GetSort() == UI_RouteResourceStorage::SortType::BySize) Sort();
}

Step StoredRoutes::Download(InfoPtr info) {
  auto& row = *info->row;
  const auto stop = [&](bool isRunning) -> Action<> {  // another one may be running while this one waits
    return {this, [this, info, isRunning] {
              if (isRunning) Catalogue().StopDownload();
              info->row->StopSteps();
              if (m_wanted == info->row) m_wanted = nullptr;
              StartOn(*info->row, Check(info));
            }};
  };
  row.Show({.message = TextOf("ROUTE_STATE_WAITING"),
            .button = TextOf("BTN_LABEL_CANCEL_DOWNLOAD"),
            .onPressed = stop(false)});
  m_wanted = row;
  Until free(&IsFree);
  co_await free;
  if (m_wanted == &row) m_wanted = nullptr;
  row.Show({.message = TextOf("ROUTE_STATE_DOWNLOADING"),
            .button = TextOf("BTN_LABEL_CANCEL_DOWNLOAD"),
            .onPressed = stop(true)});
  Action<float, uint64_t> onProgress{
      &row, [info](float share, uint64_t received) {
        info->row->ShowProgress(share,
                                SizeText(share < 0.98f ? received : info->missing) + "/" + SizeText(info->missing));
      }};
  co_await StartOn(row, Catalogue().Download(info->route, info->files, info->old, onProgress, {}, {}, m_display))
      .Outcome();
  StartOn(row, Check(info));  // it says how far that went
}

void StoredRoutes::AskToRemove(InfoPtr info) {
  const std::string question =
      TextOf("ALERT_MSG_DEL_ROUTE") + "\n" + LanguageManager::Instance().GetRouteTitle(info->route->ID);
  auto& popup = *VorlixSystem::System->PopupUI;
  popup.SetButtonColor_Dangerious(1);
  popup.ShowDialog(question, TextOf("BTN_LABEL_CANCEL"), TextOf("BTN_LABEL_REMOVE"), TextScale(),
                   {this, [this, info](int answer) {
                      if (answer == 1 && info->row) StartOn(*info->row, Remove(info));
                    }});
}

Step StoredRoutes::Remove(InfoPtr info) {
  auto& row = *info->row;
  row.Show({.message = TextOf("ROUTE_STATE_WAITING"),
            .button = TextOf("BTN_LABEL_CANCEL_REMOVE"),
            .onPressed = {this, [this, info] {
                            info->row->StopSteps();
                            ShowHere(info);
                          }}});
  Until free(&IsFree);
  co_await free;
  row.Show({.message = TextOf("ROUTE_STATE_REMOVING")});
  co_await Catalogue().DeleteDirectoryForDisplay(info->route->ID, m_display).Outcome();
  co_await Catalogue().UpdateRoutes({}).Outcome();
  StartOn(row, Check(info));
}

// ---- And away

void StoredRoutes::OnHomeButtonClick() {
  if (Catalogue().IsDeleting())
    return VorlixSystem::System->PopupUI->ShowPopup(TextOf("ALERT_MSG_COMP_EXIT_DURING_RM_ROUTE"),
                                                    TextOf("BTN_LABEL_OK"), TextScale(), {});
  LeaveDownload({this, [this] { GetObject().Destroy(); }}, {});
}

/// The rows go with their list, and so does what one of them fetches.
void StoredRoutes::OnDisplay(DisplayMode display) {
  if (display == m_display && IsDownloading()) return;
  LeaveDownload({this, &StoredRoutes::Build, display}, {this, [this] { Page().ShowDisplay(m_display); }});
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
