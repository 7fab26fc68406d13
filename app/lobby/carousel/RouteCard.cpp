#include "app/lobby/carousel/RouteCard.h"

#include "app/ui/pictures/ElevationPicture.h"
#include "app/ui/texts/TextFit.h"
#include "engine/base/values/Text.h"

namespace vorlix {

// ---- The ranking

void RouteRankingBlock::Show(Shows what) {
  obj_Loading->SetActive(what == Shows::Loading);
  obj_HasRanking->SetActive(what == Shows::Rows);
  const bool isEmpty = what == Shows::Nothing || what == Shows::Fault;
  obj_NoRanking->SetActive(isEmpty);
  obj_NoRanking.Show(what == Shows::Fault ? "ALERT_MSG_INTERNET_UNSTABLE" : "ROUTE_LEADERBOARD_EMPTY");
  btn_ShowRanking->SetActive(isEmpty && !btn_ShowRanking->Clicked.IsEmpty());
}

void RouteRankingBlock::SetShowRankingEvent(Action<> action) {
  for (auto& row : m_rows) row->Clicked.Set(action);
  btn_AllRanking->Clicked.Set(action);
  btn_ShowRanking->Clicked.Clear();
  if (action) btn_ShowRanking->Clicked.Add(action);
}

void RouteRankingBlock::SetFinishers(int count) {
  text_viewAll.Set(
      Replace(TextOf("ROUTE_LEADERBOARD_HAVE_FINISHED"), "[AMOUNT_FINISHED_RIDER]", std::to_string(count)));
}

void RouteRankingBlock::SetRankingInfo(size_t row, int ranking, const std::string& name, const std::string& duration) {
  text_Ranking[row].SetText(std::to_string(ranking));
  text_Name[row].SetText(name);
  text_Duration[row].SetText(duration);
  img_bar[row].SetActive(true);
  SetHead(row, nullptr);
}

void RouteRankingBlock::SetHead(size_t row, TexturePtr head) {
  img_NoPlayer[row].SetActive(!head);
  img_Player[row].SetColour({1, 1, 1, head ? 1.f : 0.f});
  img_Player[row].SetTexture(std::move(head));
}

void RouteRankingBlock::SetRankingInfoClose(size_t row) {
  text_Ranking[row].SetText("");
  text_Name[row].SetText("");
  text_Duration[row].SetText("");
  img_bar[row].SetActive(false);
  SetHead(row, nullptr);
}

void RouteRankingBlock::ClearRankingInfo() {
  for (size_t i = 0; i < m_rows.size(); ++i) SetRankingInfoClose(i);
}

// ---- The route

void RouteCard::SetSubTitle(const std::string& text) { text_route_SubTitle.Set(Replace(text, " ", "\u00A0")); }

void RouteCard::SetDescription(std::string text) {
  originDescription = Replace(Replace(text, "\n ", "\n"), "\n\n", "\n");
  text_route_Description.Set(originDescription);
  m_fitting.Stop();
  m_fitting = I_SetDescription();
}

/// How much fits is known once title and subtitle have been laid out.
Step RouteCard::I_SetDescription() {
  co_await NextFrame();
  co_await NextFrame();
  const Shortened shown = DrawMore(*text_route_Description, TextOf("BTN_LABEL_MORE"), true);
  text_route_Description->SetText(shown.Text);
  btn_SeeMore->SetInteractable(shown.IsShortened);
}

void RouteCard::SetSponcor(TexturePtr logo) {
  img_sponcor_BG->SetActive(true);
  img_sponcor->SetTexture(std::move(logo));
  img_sponcor->SetActive(true);
  obj_NotOpen->SetActive(false);
}

void RouteCard::SetNotOpen() {
  img_sponcor_BG->SetActive(true);
  img_sponcor->SetActive(false);
  obj_NotOpen->SetActive(true);
}

void RouteCard::SetFigure(ScaledText& text, const std::string& title, const std::string& value, std::string_view unit) {
  text.Set(fmt::format("<size={}>{}</size>  <color=#fff><size=48>{}</size> {}</color>", text.GetSize(TextScale()),
                       title, value, unit));
}

void RouteCard::CloseMountainLine() {
  m_profile.reset();
  img_MountainLine->SetColour({1, 1, 1, 0});
}

void RouteCard::SetMountainLine(Utility::RoadDatas profile) {
  m_profile = std::move(profile);
  m_profileHeight = 0;  // not drawn yet
}

void RouteCard::OnLateFrame() {
  constexpr int Width = 1160;
  const int height = int(img_MountainLine->GetRectangle().GetSize().y);
  if (!m_profile || height < 1 || height == m_profileHeight) return;
  m_profileHeight = height;
  img_MountainLine->SetTexture(DrawEleWhite(*m_profile, Width, height, 0, 0.2f));
  img_MountainLine->SetColour({});
}

void RouteCard::SetAltitudeDistribution(size_t band, float share, const std::string& km) {
  m_bars[band].SetFill(share);
  m_bandTexts[band].SetText(km + " km");
}

void RouteRankingBlock::Describe(Description<RouteRankingBlock>&) {}
void RouteCard::Describe(Description<RouteCard>& type) { type.Base<UI_Slider_ObjBase>(); }
static const Registered<RouteRankingBlock, RouteCard> registered;

}  // namespace vorlix
