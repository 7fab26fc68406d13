#include "app/lobby/carousel/RouteCarousel.h"

#include "app/avatar/stages/AvatarPlayerSystem.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/devices/Readings.h"
#include "app/ride/RideModeBase.h"
#include "app/ride/RideStart.h"
#include "app/service/Ask.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/UI_FunBtn.h"
#include "app/ui/dialogs/UI_Signal.h"
#include "app/world/routes/RoutePictures.h"
#include "app/world/routes/RouteStretch.h"
#include "engine/base/values/Text.h"

namespace vorlix {

// ---- Paging

void RouteCarousel::Init(float width, float height) {
  UI_Slider::Init(width, height);
  m_detail->OnClosed.Add({this, &RouteCarousel::OnDetailClosed});
  for (auto* ui : {&LeftPage(), &MiddlePage(), &RightPage()}) ui->Fetcher().OnHere = {this, &RouteCarousel::OnFetched};
}

void RouteCarousel::SetSlider(int startIndex, std::vector<routeInfo> infos, Action<> onComplete) {
  m_InfoList = std::move(infos);
  for (auto* ui : {&LeftPage(), &MiddlePage(), &RightPage()}) ui->SetID({});  // the same number is another's now
  if (!m_InfoList.empty()) {
    m_CurrentInfoIndex = std::clamp(startIndex, 0, int(m_InfoList.size()) - 1);
    m_isChange = true;
    InitMiddle();
  }
  onComplete();
}

void RouteCarousel::ShowFrom(int id, std::vector<routeInfo> infos, Action<> onComplete) {
  const auto before = std::ranges::count_if(infos, [id](auto& info) { return info.ID < id; });
  SetSlider(int(before), std::move(infos), std::move(onComplete));
}

void RouteCarousel::SetBackEvent(Action<> action) {
  btn_Back->Clicked.Set({this, [this, action] { MiddlePage().Fetcher().Leave(action); }});
}

bool RouteCarousel::CheckBeforeChangePage(int mode) {
  const int next = m_CurrentInfoIndex + mode;
  return !MiddlePage().Fetcher().IsDownloading() && next >= 0 && next < int(m_InfoList.size());
}

void RouteCarousel::OnNextMiddleObj(int mode, Page& ui) {
  m_CurrentInfoIndex += mode;
  if (mode != 0) m_isChange = true;
  const routeInfo& info = m_InfoList[size_t(m_CurrentInfoIndex)];
  SetBtnLeftActive(m_CurrentInfoIndex > 0);
  SetBtnRightActive(m_CurrentInfoIndex + 1 < int(m_InfoList.size()));
  ui.Open();
  ShowRanking(ui, Ranking::Loading);
  SetRouteInfoUI(info, ui, {});
  SetSeeMoreInfo(info);
  ui.InitSeeMoreBtnAction({this, &RouteCarousel::Click_Route_SeeMore});
  SetBtnMode(ui, info);
}

void RouteCarousel::OnMiddleInPlace(Page&) {
  if (std::exchange(m_isChange, false)) AskForRanking();
}

void RouteCarousel::FillSide(Page& ui, int index) {
  if (index < 0 || index >= int(m_InfoList.size())) return ui.Close();
  ui.Open();
  SetRouteInfoUI(m_InfoList[size_t(index)], ui, {});
}

// ---- What a page shows

std::string RouteCarousel::DifficultyText(std::string_view difficulty) {
  for (auto& [word, key] :
       {std::pair{"Master", "MASTER"}, {"Challenge", "CHALLENGE"}, {"Intermediate", "INTRM"}, {"Casual", "CASUAL"}})
    if (difficulty == word) return TextOf(std::string("ROUTE_CLIMB_LV_") + key);
  return "";
}

void RouteCarousel::SetRouteInfoUI(const routeInfo& info, Page& ui, Action<> onComplete) {
  if (ui.ID == Value(info.ID)) return onComplete();
  const float scale = TextScale();
  ui.SetID(info.ID);
  ui.SetTitle(info.Title, scale);
  ui.SetSubTitle(info.SubTitle, scale);
  ui.SetDescription(info.Description, scale);
  ui.SetCover(VorlixSystem::Resource->GetTexture("img_routebg_" + info.RouteID));
  if (const auto data = VorlixSystem::Route->GetRoute(info.RouteID)) {
    const RouteV2& route = data->Info.Route;
    ui.SetDifficulty(DifficultyText(std::string(route.Difficulty)), scale);
    ShowWay(ui, RouteStretch::Of(route));
    SetMapBoxTextture(info.RouteID, ui, DisplayMode::All);
    FillMore(info, ui);
    if (auto logo = RoutePictures::GetSponsorLogo(info.Sponsor))
      ui.SetSponcor(logo);
    else if (route.Status == "ON")
      ui.SetNoSponcor();
    else
      ui.SetNotOpen();
  }
  onComplete();
}

void RouteCarousel::ShowWay(Page& ui, const RoadStretch& way) {
  const float low = std::max(way.Lowest - 5, 0.f), high = std::max(way.Highest, way.Lowest + 25);
  for (size_t i = 0; i < 3; ++i) ui.SetMoutainLineAltitude(i, Format(low + (high - low) / 2 * float(i), "0.0"));
  for (size_t i = 0; i < 5; ++i) ui.SetMoutainLineDistance(i, Format(way.Kilometres / 4 * float(i), "0.0"));
  ui.SetEleGain(TextOf("DATA_HEAD_ELEGAIN"), Format(way.Climb, "0.0"), TextScale());
  ui.SetAvgGrade(TextOf("DATA_HEAD_AVG_POSITIVE_GRADE"), Format(way.ClimbingGrade, "0.0"), TextScale());
  const float longest = *std::max_element(way.Bands.begin(), way.Bands.end());
  for (size_t i = 0; i < way.Bands.size(); ++i)
    ui.SetAltitudeDistribution(i, Ratio(way.Bands[i], longest), Format(way.Bands[i], "0.0"));
}

void RouteCarousel::SetMapBoxTextture(const std::string& routeID, Page& ui, DisplayMode display) {
  const auto route = VorlixSystem::Route->GetRoute(routeID, display);
  if (!route) return;
  const auto stretch = RouteStretch::Of(*route, 0, -1, 1);
  stretch.Profile.Datas.empty() ? ui.CloseMountainLine() : ui.DrawMountainLine(stretch.Profile);
}

// ---- Ways to ride it

void RouteCarousel::SetBtnMode(Page&, const routeInfo& info) {
  m_routeInfo = info;
  const auto route = VorlixSystem::Route->GetRoute(info.RouteID);
  ui_displayMode->Init(route ? route->Info.Route.Display : std::vector<std::string>(),
                       {this, &RouteCarousel::OnDisplay});
}

void RouteCarousel::SetDisplayMode(const std::vector<std::string>& displays) {
  ui_displayMode->ShowTags(displays);
  for (auto& display : displays) {
    if (display == "3D") m_displayType = DisplayMode::World;
    if (display == "VIDEO") m_displayType = DisplayMode::Video;
  }
  ui_displayMode->SetUIDisplayType(m_displayType, false);
}

/// A change while files are fetched is taken back until the rider agrees.
void RouteCarousel::OnDisplay(DisplayMode mode) {
  if (MiddlePage().Fetcher().IsDownloading()) ui_displayMode->SetUIDisplayType(m_displayType, false);
  MiddlePage().Fetcher().Leave({this, &RouteCarousel::ShowDisplay, mode});
}

void RouteCarousel::ShowDisplay(DisplayMode mode) {
  m_displayType = mode;
  ui_displayMode->SetUIDisplayType(mode, false);
  SetBtnDisplayDownload(MiddlePage());
}

void RouteCarousel::SetBtnDisplayDownload(Page& ui) {
  ui.Fetcher().Show(m_routeInfo.RouteID, m_displayType);
  ShowState();
}

RouteDataPtr RouteCarousel::GetRoute(const routeInfo& info) const {
  return VorlixSystem::Route->GetRoute(info.RouteID, m_displayType);
}

void RouteCarousel::ShowState() {
  auto route = GetRoute(m_routeInfo);
  ShowStart(route && route->Info.Route.Status == "ON", MiddlePage().Fetcher().IsHere());
}

/// Now there's a road to draw the profile from.
void RouteCarousel::OnFetched() {
  SetMapBoxTextture(m_routeInfo.RouteID, MiddlePage(), m_displayType);
  ShowState();
}

/// An old world can be ridden; a film's list has to be the newest.
bool RouteCarousel::IsRouteNeedDownload(const routeInfo& info, DisplayMode display) const {
  const auto route = VorlixSystem::Route->GetRoute(info.RouteID, display);
  const auto status = route ? route->ResourceStatus : RouteStatus::NotDownload;
  return status != RouteStatus::Latest && (status != RouteStatus::NeedUpdate || display == DisplayMode::Video);
}

void RouteCarousel::PaintStart(Button& button, bool isReady) const {
  const bool isRunner = GetOwnSport() == SportMode::Running;
  const bool isMain =
      button.GetName() == (isRunner ? "Running" : "Challenge") || button.GetName() == "BTN_LABEL_GORIDE";
  Colour ground = Style::GetColour(!isReady ? "raised" : isMain ? "accent" : "surface");
  Colour label = Style::GetColour(!isReady ? "muted" : isMain ? "on-accent" : "text");
  if (!isReady) ground.a = 0.6f, label.a = 0.5f;
  button.Get<Image>()->SetColour(ground);
  for (auto* child : button.GetObject().GetChildren())
    if (auto* graphic = child->Get<Graphic>()) graphic->SetColour(label);
}

void RouteCarousel::OnNotReady(bool isHere) {
  // There's nothing to download for it.
  if (m_displayType == DisplayMode::Dashboard) return VorlixSystem::System->ShowToast("TOAST_MSG_NOT_YET");
  VorlixSystem::System->ShowToast(isHere ? "TOAST_MSG_LIMITED_CLOSED" : "TOAST_MSG_LIMITED_WITHOUT_ROUTE_DATA");
}

void RouteCarousel::EnterRide(std::shared_ptr<RideSetting> setting, const RouteV2& route) {
  if (!RideKind::Find(setting->ControlType)) return VorlixSystem::System->ShowToast("TOAST_MSG_NOT_YET");
  if (vorlix::EnterRide(std::move(setting), &route)) Close();
}

// ---- The ranking

void RouteCarousel::ShowRanking(Page& ui, Ranking what) {
  const bool isEmpty = what == Ranking::Nobody || what == Ranking::Fault;
  ui.SetRankingLoading(what == Ranking::Loading);
  ui.SetRankingActive(what == Ranking::Rows);
  ui.SetNoRanking(isEmpty);
  ui.SetNoRankingText(what == Ranking::Fault ? "ALERT_MSG_INTERNET_UNSTABLE" : "ROUTE_LEADERBOARD_EMPTY");
  ui.SetShowRankingActive(isEmpty);
}

void RouteCarousel::SetFinishers(Page& ui, int count) {
  const std::string text = TextOf("ROUTE_LEADERBOARD_HAVE_FINISHED");
  ui.SetRankingTotal(Replace(text, "[AMOUNT_FINISHED_RIDER]", std::to_string(count)), TextScale());
}

static TexturePtr HeadOf(const SegmentRankInfo& rider) {
  return AvatarPlayerSystem::Instance().GetHeadPicture(rider.Record.MemberID, rider.AvatarRace, rider.AvatarGender,
                                                       rider.AvatarMorph, rider.Appearance,
                                                       AvatarPlayerType::RouteRanking, true);
}

Step RouteCarousel::FillRanking(routeInfo info, Page& ui) {
  ShowRanking(ui, Ranking::Loading);
  SectionData section;
  section.ID = info.Section;
  if (section.ID == 0) {
    auto season = Ask(VorlixDomain::GetCurrentSection);
    co_await season.Sent;
    if (!season) {
      ShowRanking(ui, Ranking::Fault);
      ui.SetShowRankingActive(false);  // it has no season to show
      co_return;
    }
    section = *season;
  }
  SegmentRankListRequest wanted;
  wanted.SegmentID = info.RankRideID + "_" + info.RankWord;
  wanted.Section = section.ID, wanted.PageNumber = 1, wanted.PageSize = int(ui.CountRankings());
  auto status = Ask(VorlixDomain::GetRankingStatus, info.RankRideID, info.RankWord, section.ID);
  auto list = AskForList(VorlixDomain::GetRankList, wanted);
  co_await status.Sent;
  co_await list.Sent;

  const Action<> open{this, &RouteCarousel::SetRankingUI, info, section};
  ui.SetShowRankingEvent(open);
  if (!status || !list) {
    ShowRanking(ui, Ranking::Fault);
    co_return;
  }
  SetFinishers(ui, status->Count);
  ui.ClearRankingInfo();
  auto& ranks = list->Ranks;
  const size_t count = std::min(ui.CountRankings(), ranks.size());
  auto fill = [&](size_t row, TexturePtr head) {
    ui.SetRankingInfo(row, ranks[row].Ranking, ranks[row].DisplayName, FormatDuration(ranks[row].Record.Duration),
                      std::move(head), open);
  };
  bool isEmpty = true;
  for (size_t row = 0; row < count; ++row)
    if (ranks[row].Record.IsValid) fill(row, nullptr), isEmpty = false;
  ShowRanking(ui, isEmpty ? Ranking::Nobody : Ranking::Rows);
  for (size_t row = 0; row < count; ++row) {
    if (!ranks[row].Record.IsValid) continue;
    co_await NextFrame();  // each head takes a moment
    fill(row, HeadOf(ranks[row]));
  }
}

// ---- All of the description

void RouteCarousel::Click_Route_SeeMore() {
  SetDragLock(true);
  m_detail->Open();
}

void RouteDetailWindow::Fill(const routeInfo& info) {
  m_title.Set(info.Title);
  m_subtitle.Set(info.SubTitle);
  m_description.Set(info.Description);
}

void RouteDetailWindow::Open() {
  SetActive(true);
  scrollRect->SetVerticalPosition(1);
  RunShowOpen();
}

void RouteDetailWindow::Close() {
  SetActive(false);
  OnClosed.Raise();
}

// ---- For libraries

void routeInfo::Describe(vorlix::Description<routeInfo>& type) {
  using T = routeInfo;
  type.Offers<&T::ID, &T::Title, &T::SubTitle, &T::Description, &T::RouteID, &T::Sponsor, &T::RankRideID, &T::RankWord,
              &T::Section, &T::Status, &T::StartTime, &T::EndTime, &T::RouteInfo, &T::StartMode, &T::IsEvent,
              &T::SelectEvent, &T::Competition>();
}
void RouteDetailWindow::Describe(Description<RouteDetailWindow>& type) { type.Base<DialogWindow>(); }
void RouteCarousel::Describe(Description<RouteCarousel>& type) {
  using T = RouteCarousel;
  type.Base<UI_SliderStrip>()
      .Operation("Init", static_cast<void (T::*)()>(&T::Init))
      .Offers<&T::SetSlider, &T::SetBackEvent, &T::SetRouteInfoUI, &T::SetMapBoxTextture, &T::SetBtnMode,
              &T::SetBtnDisplayDownload, &T::SetDisplayMode, &T::IsRouteNeedDownload, &T::SetLockStatus, &T::SetMap,
              &T::CheckRouteResource, &T::DownloadRoute, &T::GetRankInfoInRouteInfo, &T::SetRankingUI,
              &T::SetSeeMoreInfo, &T::Click_Route_SeeMore, &T::RunShowOpen>();
}
static const Registered<routeInfo, RouteDetailWindow, RouteCarousel> registered;

}  // namespace vorlix
