#include "app/training/editor/IntervalStrip.h"

#include "app/core/helpers/Utility.h"
#include "engine/base/Clock.h"

namespace vorlix {

constexpr float Margin = 90, Width = 300, LiftedBy = 48;
constexpr double HoldTime = 0.3;

// ---- One interval

std::string UI_obj_Interval::GetTimeText(int seconds) { return Utility::VorlixTotalTimeFormat(seconds); }

void UI_obj_Interval::SetBarTime(int front, int behind) {
  i_startTime = front, i_endTime = behind;
  text_frontTime->SetText(front == 0 ? GetTimeText(0) : "");
  text_behindTime->SetText(GetTimeText(behind));
}

void UI_obj_Interval::ControlTextTimeDisplay(bool isShown) {
  text_frontTime->SetActive(isShown), text_behindTime->SetActive(isShown);
}

void UI_obj_Interval::SetChart(const std::vector<ChartInfo>& pieces) {
  m_pieces.Clear();
  float left = 0;
  for (const ChartInfo& piece : pieces) {
    Image& image = m_pieces.Add();
    image.SetColour(piece.color);
    image.GetRectangle().SetAnchors({left, 0}, {left + piece.proportion, 1});
    left += piece.proportion;
  }
}

/// In somebody's hand it shows no times of the workout, and letting it go is no press.
void UI_obj_Interval::ShowLifted(bool isLifted) {
  Get<Image>()->SetEdge(isLifted ? 4 : 0, Style::GetColour("accent"));
  Get<CanvasGroup>()->SetCatchesPointer(!isLifted);
  ControlTextTimeDisplay(!isLifted);
  SetLayoutIgnore(isLifted);
  if (isLifted) GetObject().SetLast();
}

void UI_obj_Interval::OnPointerDown(PointerEvent& event) {
  m_isDragged = false;
  if (event.Pointer > 0) m_holding = Hold(event.Position);
}
Step UI_obj_Interval::Hold(Vec2 place) {
  co_await Seconds(HoldTime);
  m_strip->Lift(*this, place);
}
void UI_obj_Interval::OnPointerUp(PointerEvent&) {
  m_holding.Stop();
  if (!m_isDragged) m_strip->Drop();
}

void UI_obj_Interval::OnBeginDrag(PointerEvent& event) {
  m_holding.Stop();
  m_isDragged = true;
  if (event.Pointer == 0) m_strip->Lift(*this, event.Position);
  if (!m_strip->IsLifted()) m_strip->GetScroll().OnBeginDrag(event);
}
void UI_obj_Interval::OnDrag(PointerEvent& event) {
  m_strip->IsLifted() ? m_strip->Carry(event.Position) : m_strip->GetScroll().OnDrag(event);
}
void UI_obj_Interval::OnEndDrag(PointerEvent& event) {
  m_isDragged = false;
  m_strip->IsLifted() ? m_strip->Drop() : m_strip->GetScroll().OnEndDrag(event);
}

// ---- All of them

UI_obj_Interval* A_HorizontalLayout::GetBlock(int index) const {
  return index >= 0 && index < GetCount() ? m_blocks[size_t(index)].Get() : nullptr;
}

float A_HorizontalLayout::GetRoom() const {
  return float(GetCount()) * (Width + spacing) - spacing + 2 * Margin - m_scroll->GetRectangle().GetWidth();
}

/// Behind the one in front of it. A short workout stands in the middle.
Vec2 A_HorizontalLayout::GetTargetPosition(bool isFirst, Vec2 frontPosition, Vec2 frontSize) const {
  if (!isFirst) return {frontPosition.x + frontSize.x + spacing, height};
  return {std::max(-GetRoom(), 0.f) / 2 + Margin + frontSize.x / 2, height};
}

std::vector<Vec2> A_HorizontalLayout::GetPlaces() const {
  std::vector<Vec2> places;
  for (int i = 0; i < GetCount(); ++i)
    places.push_back(GetTargetPosition(i == 0, i == 0 ? Vec2(0) : places.back(), {Width, 0}));
  return places;
}

int A_HorizontalLayout::GetIndexByPositionX(float x) const {
  const auto places = GetPlaces();
  const auto found = std::ranges::find_if(places, [x](Vec2 place) { return std::abs(x - place.x) <= Width / 2; });
  return found == places.end() ? -1 : int(found - places.begin());
}

void A_HorizontalLayout::AddChild(UI_obj_Interval& block, int siblingIndex) {
  const bool isInside = siblingIndex >= 0 && siblingIndex < GetCount();
  m_blocks.emplace(isInside ? m_blocks.begin() + siblingIndex : m_blocks.end(), block);
  block.Rect->SetAnchors({0, 0.5f}, {0, 0.5f});
  block.Rect->SetPivot({0.5f, 0.5f});
  PlaceBlocks();
}

void A_HorizontalLayout::Clear() {
  for (auto& block : m_blocks) block->GetObject().Destroy();
  m_blocks.clear();
  m_lifted = nullptr;
}

void A_HorizontalLayout::SetChildSiblingIndex(const Rectangle& block, int siblingIndex) {
  for (int i = 0; i < GetCount(); ++i)
    if (GetBlock(i)->Rect.Get() == &block) return SetChildSiblingIndex(i, siblingIndex);
}

void A_HorizontalLayout::SetChildSiblingIndex(int childIndex, int targetIndex) {
  if (!GetBlock(childIndex) || !GetBlock(targetIndex)) return;
  const auto from = m_blocks.begin() + childIndex, to = m_blocks.begin() + targetIndex;
  from < to ? std::rotate(from, from + 1, to + 1) : std::rotate(to, from, from + 1);
}

void A_HorizontalLayout::PlaceBlocks() {
  const auto places = GetPlaces();
  for (size_t i = 0; i < places.size(); ++i) m_blocks[i]->Rect->SetPosition(places[i]);
}

void A_HorizontalLayout::FitWidth() {
  Rectangle::AddTo(GetObject()).SetWidth(m_scroll->GetRectangle().GetWidth() + std::max(GetRoom(), 0.f));
}

void A_HorizontalLayout::SetContentPositionByChildIndex(int index) {
  const float room = GetRoom(), view = m_scroll->GetRectangle().GetWidth();
  FitWidth();
  if (room > 0 && GetBlock(index))
    m_scroll->SetHorizontalPosition(std::clamp((GetPlaces()[size_t(index)].x - view / 2) / room, 0.f, 1.f));
}

void A_HorizontalLayout::Lift(UI_obj_Interval& block, Vec2 pointer) {
  if (m_lifted) return;
  block.OnBeforeDragBegin();
  m_lifted = block;
  m_pointer = pointer;
  block.ShowLifted(true);
  block.OnAfterDragBegin();
}

void A_HorizontalLayout::Drop() {
  if (!m_lifted) return;
  UI_obj_Interval& block = *std::exchange(m_lifted, nullptr);
  block.ShowLifted(false);
  block.OnDragEnd();
}

/// The nearer to an edge of the view, the faster.
void A_HorizontalLayout::ScrollAtEdges() {
  constexpr float Zone = 0.3f, FullSpeedIn = 0.2f;  // of the view
  constexpr float Fastest = 1800;                   // units a second
  const Rect view = m_scroll->GetRectangle().GetBounds();
  const float room = GetRoom(), x = (m_pointer.x - view.X) / view.Width;
  if (room <= 0) return;
  const float speed = x < Zone ? (x - Zone) / FullSpeedIn : x > 1 - Zone ? (x - 1 + Zone) / FullSpeedIn : 0;
  const float way = std::clamp(speed, -1.f, 1.f) * Fastest * Clock::FrameTime() / room;
  if (way != 0) m_scroll->SetHorizontalPosition(std::clamp(m_scroll->GetHorizontalPosition() + way, 0.f, 1.f));
}

void A_HorizontalLayout::FollowHand() {
  ScrollAtEdges();
  const auto& strip = *Rectangle::On(GetObject());
  const float x = strip.FromCanvas(m_pointer).x - strip.GetArea().X;
  m_lifted->Rect->SetPosition({x, height + LiftedBy});
  const auto places = GetPlaces();
  const int now = int(std::ranges::find(m_blocks, m_lifted) - m_blocks.begin());
  const int over = GetIndexByPositionX(std::clamp(x, places.front().x, places.back().x));
  if (over >= 0 && over != now) OnCarried(now, over);
  m_lifted->OnDragging();
}

void A_HorizontalLayout::OnFrame() {
  FitWidth();
  if (m_lifted) FollowHand();
  const float share = 1 - std::pow(0.85f, Clock::FrameTime() * 60);
  const auto places = GetPlaces();
  for (size_t i = 0; i < places.size(); ++i) {
    if (m_blocks[i]->IsLayoutIgnored()) continue;
    auto& rectangle = *m_blocks[i]->Rect;
    const Vec2 way = places[i] - rectangle.GetPosition();
    rectangle.SetPosition(glm::length(way) < 0.5f ? places[i] : rectangle.GetPosition() + way * share);
  }
}

void UI_obj_Interval::Describe(Description<UI_obj_Interval>& type) {
  using T = UI_obj_Interval;
  type.Needs<Button>()
      .Offers<&T::btn_Edit, &T::btn_Copy, &T::Rect, &T::OnBeforeDragBegin, &T::OnAfterDragBegin, &T::OnDragging,
              &T::OnDragEnd, &T::i_startTime, &T::i_endTime, &T::SetType, &T::SetRepeat, &T::SetTypeIcon,
              &T::SetDuration, &T::SetExIntervals, &T::SetTargetPower, &T::SetIntervals, &T::SetStartPower,
              &T::SetStartDuration, &T::SetEndPower, &T::SetEndDuration, &T::SetBarTime, &T::GetTimeText,
              &T::ControlTextTimeDisplay, &T::SetChart, &T::SetLayoutIgnore>();
}
void A_HorizontalLayout::Describe(Description<A_HorizontalLayout>& type) {
  using T = A_HorizontalLayout;
  type.Offers<&T::spacing, &T::height, &T::GetIndexByPositionX, &T::SetContentPositionByChildIndex>();
}
static const Registered<UI_obj_Interval, A_HorizontalLayout> registered;

}  // namespace vorlix
