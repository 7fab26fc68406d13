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
  btn_Back->Clicked.Add({this, &RouteCarousel::OnBack});
  m_detail->OnClosed.Add({this, &RouteCarousel::OnDetailClosed});
  for (auto* card : {&LeftPage(), &MiddlePage(), &RightPage()})
    card->Fetcher().OnHere = {this, &RouteCarousel::OnFetched};
}

void RouteCarousel::SetSlider(int startIndex, std::vector<RideCardPtr> infos, Action<> onBack) {
  const Vec2 size = GetRectangle().GetSize();
  Init(size.x, size.y);
  m_back = {this, [this, onBack] {
              Close();
              onBack();
            }};
  m_InfoList = std::move(infos);
  if (m_InfoList.empty()) return;
  m_CurrentInfoIndex = std::clamp(startIndex, 0, int(m_InfoList.size()) - 1);
  m_isChange = true;
  InitMiddle();
}

bool RouteCarousel::CheckBeforeChangePage(int mode) {
  const int next = m_CurrentInfoIndex + mode;
  return !MiddlePage().Fetcher().IsDownloading() && next >= 0 && next < int(m_InfoList.size());
}

void RouteCarousel::OnNextMiddleObj(int mode, RouteCard& card) {
  m_CurrentInfoIndex += mode;
  if (mode != 0) m_isChange = true;
  SetBtnLeftActive(m_CurrentInfoIndex > 0);
  SetBtnRightActive(m_CurrentInfoIndex + 1 < int(m_InfoList.size()));
  card.Open();
  card.Ranking().Show(RouteRankingBlock::Shows::Loading);
  Fill(card, m_CurrentInfoIndex);
  card.InitSeeMoreBtnAction({this, &RouteCarousel::Click_Route_SeeMore});
  auto route = VorlixSystem::Route->GetRoute(Current().RouteID);
  ui_displayMode->Init(route ? route->Info.Route.Display : std::vector<std::string>(),
                       {this, &RouteCarousel::OnDisplay});
}

void RouteCarousel::OnMiddleInPlace(RouteCard& card) {
  if (std::exchange(m_isChange, false)) AskForRanking(card);
}

void RouteCarousel::FillSide(RouteCard& card, int index) {
  if (index < 0 || index >= int(m_InfoList.size())) return card.Close();
  card.Open();
  Fill(card, index);
}

void RouteCarousel::OnBack() { MiddlePage().Fetcher().Leave(m_back); }

// ---- What a card shows

std::string RouteCarousel::DifficultyText(std::string_view difficulty) {
  for (auto& [word, key] :
       {std::pair{"Master", "MASTER"}, {"Challenge", "CHALLENGE"}, {"Intermediate", "INTRM"}, {"Casual", "CASUAL"}})
    if (difficulty == word) return TextOf(std::string("ROUTE_CLIMB_LV_") + key);
  return "";
}

void RouteCarousel::Fill(RouteCard& card, int index) {
  if (card.ID == Value(index)) return;
  card.SetID(index);
  const RideCard& info = *m_InfoList[size_t(index)];
  card.SetTitle(info.Title);
  card.SetSubTitle(info.SubTitle);
  card.SetDescription(info.Description);
  card.SetCover(VorlixSystem::Resource->GetTexture("img_routebg_" + info.RouteID));
  const auto data = VorlixSystem::Route->GetRoute(info.RouteID);
  if (!data) return;
  FillRoute(card, *data);
  FillMore(info, card);
  if (auto logo = RoutePictures::GetSponsorLogo(info.Sponsor))
    card.SetSponcor(logo);
  else if (data->Info.Route.Status == "ON")
    card.SetNoSponcor();
  else
    card.SetNotOpen();
}

void RouteCarousel::ShowWay(RouteCard& card, const RoadStretch& way) {
  const float low = std::max(way.Lowest - 5, 0.f), high = std::max(way.Highest, way.Lowest + 25);
  for (size_t i = 0; i < 3; ++i) card.SetMoutainLineAltitude(i, Format(low + (high - low) / 2 * float(i), "0.0"));
  for (size_t i = 0; i < 5; ++i) card.SetMoutainLineDistance(i, Format(way.Kilometres / 4 * float(i), "0.0"));
  card.SetEleGain(TextOf("DATA_HEAD_ELEGAIN"), Format(way.Climb, "0.0"));
  card.SetAvgGrade(TextOf("DATA_HEAD_AVG_POSITIVE_GRADE"), Format(way.ClimbingGrade, "0.0"));
  const float longest = *std::max_element(way.Bands.begin(), way.Bands.end());
  for (size_t i = 0; i < way.Bands.size(); ++i)
    card.SetAltitudeDistribution(i, Ratio(way.Bands[i], longest), Format(way.Bands[i], "0.0"));
}

void RouteCarousel::FillRoute(RouteCard& card, const RouteData& data) {
  card.SetDifficulty(DifficultyText(std::string(data.Info.Route.Difficulty)));
  ShowWay(card, RouteStretch::Of(data.Info.Route));
  FillProfile(card, data);
}

void RouteCarousel::FillProfile(RouteCard& card, const RouteData& route) {
  const auto stretch = RouteStretch::Of(route, 0, -1, 1);
  stretch.Profile.Datas.empty() ? card.CloseMountainLine() : card.SetMountainLine(stretch.Profile);
}

// ---- Ways to ride it

/// A change while files are fetched is taken back until the rider agrees.
void RouteCarousel::OnDisplay(DisplayMode mode) {
  if (MiddlePage().Fetcher().IsDownloading()) ui_displayMode->SetUIDisplayType(m_displayType, false);
  MiddlePage().Fetcher().Leave({this, &RouteCarousel::ShowDisplay, mode});
}

void RouteCarousel::ShowDisplay(DisplayMode mode) {
  m_displayType = mode;
  ui_displayMode->SetUIDisplayType(mode, false);
  MiddlePage().Fetcher().Show(Current().RouteID, mode);
  ShowState();
}

RouteDataPtr RouteCarousel::GetRoute() const { return VorlixSystem::Route->GetRoute(Current().RouteID, m_displayType); }

void RouteCarousel::ShowState() {
  auto route = GetRoute();
  ShowStart(Current(), route && route->Info.Route.Status == "ON", MiddlePage().Fetcher().IsHere());
}

/// Now there's a road to draw the profile from.
void RouteCarousel::OnFetched() {
  if (auto route = GetRoute()) FillProfile(MiddlePage(), *route);
  ShowState();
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

static TexturePtr HeadOf(const SegmentRankInfo& rider) {
  return AvatarPlayerSystem::Instance().GetHeadPicture(rider.Record.MemberID, rider.AvatarRace, rider.AvatarGender,
                                                       rider.AvatarMorph, rider.Appearance,
                                                       AvatarPlayerType::RouteRanking, true);
}

Step RouteCarousel::ShowRanking(RouteCard& card, RideCardPtr info) {
  using Shows = RouteRankingBlock::Shows;
  auto& block = card.Ranking();
  block.SetShowRankingEvent({});
  block.Show(Shows::Loading);
  int section = info->Section;
  if (section == 0) {
    auto season = Ask(VorlixDomain::GetCurrentSection);
    co_await season.Sent;
    if (!season) {
      block.Show(Shows::Fault);
      co_return;
    }
    section = season->ID;
  }
  SegmentRankListRequest wanted;
  wanted.SegmentID = info->RankRideID + "_" + info->RankWord;
  wanted.Section = section, wanted.PageNumber = 1, wanted.PageSize = int(block.CountRows());
  auto status = Ask(VorlixDomain::GetRankingStatus, info->RankRideID, info->RankWord, section);
  auto list = AskForList(VorlixDomain::GetRankList, wanted);
  co_await status.Sent;
  co_await list.Sent;

  block.SetShowRankingEvent({this, &RouteCarousel::OpenCurrentRanking, section});
  if (!status || !list) {
    block.Show(Shows::Fault);
    co_return;
  }
  bool isEmpty = true;
  for (size_t row = 0; row < block.CountRows(); ++row) {
    if (row >= list->Ranks.size() || !list->Ranks[row].Record.IsValid) {
      block.SetRankingInfoClose(row);
      continue;
    }
    auto& rank = list->Ranks[row];
    block.SetRankingInfo(row, rank.Ranking, rank.DisplayName, FormatDuration(rank.Record.Duration));
    isEmpty = false;
  }
  block.SetFinishers(status->Count);
  block.Show(isEmpty ? Shows::Nothing : Shows::Rows);
  if (isEmpty) co_return;
  for (size_t row = 0; row < std::min(block.CountRows(), list->Ranks.size()); ++row) {
    co_await NextFrame();  // each takes a moment
    if (list->Ranks[row].Record.IsValid) block.SetHead(row, HeadOf(list->Ranks[row]));
  }
}

/// Whoever comes back from the whole ranking finds the newest here too.
void RouteCarousel::OpenCurrentRanking(int section) {
  OpenRanking(Current(), section, {this, [this] { AskForRanking(MiddlePage()); }});
}

void RouteCarousel::AskForRanking(RouteCard& card) { StartOn(card, ShowRanking(card, CurrentCard())); }

// ---- All of the description

void RouteCarousel::Click_Route_SeeMore() {
  SetDragLock(true);
  m_detail->Show(Current());
}

void RouteDetailWindow::Show(const RideCard& card) {
  m_title.Set(card.Title);
  m_subtitle.Set(card.SubTitle);
  m_description.Set(card.Description);
  SetActive(true);
  scrollRect->SetVerticalPosition(1);
  RunShowOpen();
}

void RouteDetailWindow::Close() {
  SetActive(false);
  OnClosed.Raise();
}

void RouteDetailWindow::Describe(Description<RouteDetailWindow>& type) { type.Base<DialogWindow>(); }
void RouteCarousel::Describe(Description<RouteCarousel>& type) { type.Base<UI_SliderStrip>(); }
static const Registered<RouteDetailWindow, RouteCarousel> registered;

}  // namespace vorlix
