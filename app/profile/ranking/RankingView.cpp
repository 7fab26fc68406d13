#include "app/profile/ranking/RankingView.h"

#include "app/profile/Pictures.h"
#include "app/ui/pictures/ElevationPicture.h"
#include "engine/base/Clock.h"

namespace vorlix {

void RankingView::OnCreated() {
  m_rows.Init(contentRect->GetObject());
  m_flags.Init(*flagRect);
}

// ---- Titles

const char* RankingView::GetKeyOf(RankOrder order) const {
  return order == RankOrder::MaxPower ? "BTN_LABEL_RANK_BY_MAXPOWER" : m_timeKey;
}

void RankingView::SetOrderMode(RankOrder order) {
  text_SortModeResult.Show(GetKeyOf(order));
  text_RankSortMode.Show(order == RankOrder::MaxPower ? "DATA_HEAD_MAXPOWER" : m_timeHead);
}

/// Title and information stand side by side, and end before the button above them.
void RankingView::FitRoute(float scale) {
  constexpr float Gap = 16;
  for (auto* text : {&text_RouteTitle, &text_RouteInfo}) (*text)->SetFontSize(text->GetSize(scale));
  const float room = Rectangle::Of(*text_RouteTitle->GetObject().GetParent())->GetWidth() -
                     btn_More->GetRectangle().GetWidth() - 2 * Gap,
              needed = text_RouteTitle->GetPreferredWidth() + text_RouteInfo->GetPreferredWidth();
  if (needed <= room) return;
  for (auto* text : {&text_RouteTitle, &text_RouteInfo})
    (*text)->SetFontSize(std::floor((*text)->GetFontSize() * room / needed));
}

// ---- The list

RankRow& RankingView::AddRow(int key) {
  const auto [place, isNew] = m_ranks.try_emplace(key);
  if (!isNew) return *place->second;
  auto& row = m_rows.Add();
  place->second = row;
  row.GetObject().SetName(std::to_string(key));
  if (const auto next = std::next(place); next != m_ranks.end())
    row.GetObject().SetSiblingIndex(next->second->GetObject().GetSiblingIndex());
  return row;
}

void RankingView::RemoveRow(int key) {
  const auto row = m_ranks.find(key);
  if (row == m_ranks.end()) return;
  m_rows.Remove(*row->second);
  m_ranks.erase(row);
  if (key == m_selected) m_selected = -1;
}

void RankingView::RemoveAllRank() {
  m_moving.Stop();
  m_rows.Clear();
  m_ranks.clear();
  m_selected = -1;
}

void RankingView::SetListLoading(bool isActive, bool isTop) {
  obj_Loading->SetActive(isActive);
  isTop ? obj_Loading->SetSiblingIndex(0) : obj_Loading->SetLast();
}

void RankingView::SetNoRanking(bool isNone) {
  text_NoRankHint->SetActive(isNone);
  img_NoRankHint->SetActive(isNone);
  img_Avatar->Close();
  img_Avatar->SetActive(false);
  SetStageName("");
}

/// From the list's upper edge down, always below 0.
float RankingView::GetPlace(int key) const { return Rectangle::Of(RowOf(key).GetObject())->GetPosition().y; }

/// In the middle. As long as the row is seen from there, the list stays at its beginning.
float RankingView::GetGoal(int key) const {
  const float view = scroll_Rankings->GetViewport()->GetHeight(), place = -GetPlace(key);
  if (place + Rectangle::Of(RowOf(key).GetObject())->GetHeight() / 2 <= view) return 0;
  return std::clamp(place - view / 2, 0.f, std::max(contentRect->GetHeight() - view, 0.f));
}

void RankingView::MoveToRank(int key, Action<> onComplete) {
  auto goal = [this, key] { return IsExistRank(key) ? GetGoal(key) : contentRect->GetPosition().y; };
  m_moving.Stop();
  m_moving = Glide(goal, std::move(onComplete));
}
void RankingView::MoveContent(float position, Action<> onComplete) {
  auto goal = [this, position] {
    return (1 - position) * std::max(contentRect->GetHeight() - scroll_Rankings->GetViewport()->GetHeight(), 0.f);
  };
  m_moving.Stop();
  m_moving = Glide(goal, std::move(onComplete));
}

Step RankingView::Glide(std::function<float()> goal, Action<> onComplete) {
  constexpr float PartASecond = 10, Near = 1;
  SetScrollRectActive(true);
  scroll_Rankings->Stop();  // it may still run on from a longer list
  while (!scroll_Rankings->IsDragging()) {
    const float from = contentRect->GetPosition().y, way = goal() - from;
    const bool isThere = std::abs(way) < Near;
    contentRect->SetY(from + way * (isThere ? 1 : std::min(PartASecond * Clock::FrameTime(), 1.f)));
    if (isThere) break;
    co_await NextFrame();
  }
  onComplete();
}

/// Tells once that the list is at an end, and again when it's pulled. Rows that stay keep their place on the screen.
void RankingView::CheckScrollBottom() {
  if (scroll_Rankings->IsDragging()) m_end = 0;
  if (scroll_Rankings->IsDragging() || m_moving.IsRunning() || m_ranks.empty()) return;
  if (contentRect->GetHeight() <= scroll_Rankings->GetViewport()->GetHeight()) return;
  const float position = scroll_Rankings->GetVerticalPosition();
  const int end = position <= 0 ? -1 : position >= 1 ? 1 : 0;
  if (std::exchange(m_end, end) == end || end == 0) return;
  const int stays = end < 0 ? CurrentMaxIndex() : CurrentMinIndex();
  const float place = GetPlace(stays);
  end < 0 ? OnScrollBottom() : onScrollTop();
  if (!IsExistRank(stays)) return;
  contentRect->RebuildLayout();
  contentRect->SetY(contentRect->GetPosition().y + place - GetPlace(stays));
}

// ---- The road

void RankingView::ShowRoad(const Road& road, int start, int end, int laps, float lowest) {
  if (road) {
    const int first = road->GetSegmentPoint(start), last = road->GetFinishPoint(start, end, laps);
    return ShowSlope(Utility::GenGradeLineData(*road, first, last), lowest);
  }
  const TexturePtr usual = PictureOf("img-routegrade-defualt").Picture;
  m_line->SetTexture(usual), m_faintLine->SetTexture(usual);
}

void RankingView::ShowSlope(const Utility::RoadDatas& profile, float lowest) {
  constexpr int Width = 1160, Height = 160;
  const TexturePtr picture = DrawEleTex(profile, Width, Height, lowest, false);
  m_line->SetTexture(picture), m_faintLine->SetTexture(picture);
}

void RankingView::RemoveSlopeLine() { m_line->SetTexture(nullptr), m_faintLine->SetTexture(nullptr); }

/// The mask covers that part of the faint line, and the bright line stays where it is in it.
void RankingView::ShowStretch(float start, float end) {
  const Vec2 min = rect_UnSelectSlopeLine->GetOffsetMin(), max = rect_UnSelectSlopeLine->GetOffsetMax();
  auto offset = [&](float at) { return min.x * (1 - at) + max.x * at; };
  img_SlopeLineMask->SetAnchors({start, rect_UnSelectSlopeLine->GetAnchorMin().y},
                                {end, rect_UnSelectSlopeLine->GetAnchorMax().y});
  img_SlopeLineMask->SetOffsets({offset(start), min.y}, {offset(end), max.y});
  const float part = std::max(end - start, 0.001f);
  rect_SlopeLine->SetAnchors({-start / part, 0}, {(1 - start) / part, 1});
  rect_SlopeLine->SetOffsets({0, 0}, {0, 0});
  const float middle = (start + end) / 2;
  img_icon_Select->SetActive(part < 1);
  img_icon_Select->SetAnchors({middle, 0.5f}, {middle, 0.5f});
}

void RankingView::OnStretch(const std::string& key, float start, float end, const Action<>& onSelect) {
  if (std::exchange(currentSelectKey, key) == key) {
    currentSelectKey.clear();
    ShowStretch(0, 1);
    return onSelectFullRoute();
  }
  ShowStretch(start, end);
  onSelect();
}

void RankingView::createFlag(bool isFinal, bool isSetIcon, int index, float place) {
  auto& flag = m_flags.Add();
  flag.GetObject().SetName(fmt::format("flag_{}", index));
  flag.GetRectangle().SetAnchors({place, 0}, {place, 1});
  auto& icon = *flag.Find("img_route_icon");
  icon.SetActive(isSetIcon);
  icon.Get<Image>()->SetSprite(img_icon_Flags.at(0));
  auto& finish = *FindChild<Image>(icon, "img_finish");
  finish.SetActive(isFinal);
  finish.SetSprite(img_icon_Flags.at(1));
  auto& number = *FindChild<Text>(icon, "text_index");
  number.SetText(isFinal ? "" : std::to_string(index + 1));
  number.SetFont(Font_iconText);
  map_Flags.try_emplace(index, flag.GetObject());
}

void RankingView::AddFlag(bool isFinal, bool isSetIcon, int startIndex, int endIndex, float start, float end,
                          Action<> onSelect) {
  if (!map_Flags.contains(startIndex)) createFlag(false, isSetIcon, startIndex, start);
  createFlag(isFinal, isSetIcon, endIndex, end);
  if (!onSelect) return;
  const std::string key = fmt::format("{}_{}", startIndex, endIndex);
  auto& object = Object::Make("btn_" + key, flagRect.Get());
  auto& place = Rectangle::AddTo(object);
  place.SetAnchors({start, 0}, {end, 1});
  place.SetOffsets({0, 0}, {0, 0});
  object.Add<Image>().SetColour({0, 0, 0, 0});
  object.Add<Button>().Clicked.Add(
      {this, [this, key, start, end, onSelect] { OnStretch(std::string(key), start, end, onSelect); }});
  m_stretches.emplace_back(object);
}

void RankingView::RemoveFlag() {
  m_flags.Clear(), map_Flags.clear();
  for (auto& stretch : m_stretches)
    if (stretch) stretch->Destroy();
  m_stretches.clear();
  currentSelectKey.clear();
  ShowStretch(0, 1);
}

void RankingView::Describe(Description<RankingView>& type) {
  using T = RankingView;
  type.Offers<&T::MaxRankCount, &T::img_icon_Flags, &T::Font_iconText, &T::Open, &T::Close, &T::SetMainTitle,
              &T::SetRouteTitle, &T::SetRouteInfo, &T::SetLiveRanking, &T::SetOrderMode, &T::InitBtnBackEvent,
              &T::InitBtnLiveRankingEvent, &T::IsExistRank, &T::CurrentMinIndex, &T::CurrentMaxIndex, &T::RemoveAllRank,
              &T::SetListLoading, &T::SetNoRanking, &T::SetScrollRectActive, &T::MoveToRank, &T::MoveContent,
              &T::OnScrollBottom, &T::InitOnScrollBottomEvent, &T::InitOnScrollTopEvent, &T::CheckScrollBottom,
              &T::SetStageName, &T::SetRoad, &T::SetSlopeLine, &T::SetComSlopeLine, &T::RemoveSlopeLine, &T::createFlag,
              &T::AddFlag, &T::RemoveFlag, &T::InitSelectFullRouteEvent>();
}

}  // namespace vorlix
