#include "app/training/editor/IntervalStrip.h"

#include "app/core/helpers/Utility.h"
#include "app/core/language/LanguageManager.h"
#include "app/training/editor/IntervalKind.h"
#include "engine/base/Clock.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

constexpr float Margin = 90, Width = 300, Gap = 24;
constexpr float Height = 45, LiftedBy = 48;  // Height: the times stand below the blocks
constexpr double HoldTime = 0.3;

// ---- One interval

void UI_obj_Interval::Show(const IntervalInfo& interval, int start, int ftp) {
  const auto& kind = IntervalKind::Of(interval.Type);
  const std::string name = TextOf(kind.NameKey);
  const bool isSteady = interval.Type == IntervalType::SteadyState, isFree = interval.Type == IntervalType::FreeRide;
  const int length = interval.TotalDuration();
  auto watts = [&](float power) { return fmt::format("{} W", RoundToInt(power * float(ftp))); };
  img_TypeIcon->SetSprite(Sprites::Find(kind.Icon));
  text_Type->SetText(interval.IsContinuous ? name : fmt::format("{}(x{})", name, interval.Repeat));
  obj_ExIntervals->SetActive(isSteady || isFree);
  obj_Intervals->SetActive(!isSteady && !isFree);
  text_TargetPower->SetText(isFree ? "" : watts(interval.OnPower));
  text_StartPower->SetText(watts(interval.OnPower));
  text_EndPower->SetText(watts(interval.OffPower));
  text_StartDuration->SetText(interval.IsContinuous ? TextOf("ERG_EDIT_POWER_FROM")
                                                    : Utility::VorlixTotalTimeFormat(interval.OnDuration));
  text_EndDuration->SetText(interval.IsContinuous ? TextOf("ERG_EDIT_POWER_TO")
                                                  : Utility::VorlixTotalTimeFormat(interval.OffDuration));
  text_Duration->SetText(Utility::VorlixTotalTimeFormat(length));
  LessonInfo alone;
  alone.Intervals = {interval};
  m_chart->SetSteps(WorkoutDrawing::StepsOf(alone, 0));
  text_frontTime->SetText(start == 0 ? Utility::VorlixTotalTimeFormat(0) : "");
  text_behindTime->SetText(Utility::VorlixTotalTimeFormat(start + length));
}

void UI_obj_Interval::ShowLifted(bool isLifted) {
  Get<Image>()->SetEdge(isLifted ? 4 : 0, Style::GetColour("accent"));
  text_frontTime->SetActive(!isLifted);
  text_behindTime->SetActive(!isLifted);
  if (isLifted) GetObject().SetLast();
}

void UI_obj_Interval::OnPointerDown(PointerEvent& event) {
  m_isDragged = m_wasHeld = false;
  if (event.Pointer > 0) m_holding = Hold(event.Position);
}
Step UI_obj_Interval::Hold(Vec2 place) {
  co_await Seconds(HoldTime);
  m_wasHeld = true;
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

float A_HorizontalLayout::GetRoom() const {
  return float(m_blocks.size()) * (Width + Gap) - Gap + 2 * Margin - m_scroll->GetRectangle().GetWidth();
}

/// A short workout stands in the middle.
float A_HorizontalLayout::GetPlace(int index) const {
  return std::max(-GetRoom(), 0.f) / 2 + Margin + Width / 2 + float(index) * (Width + Gap);
}

int A_HorizontalLayout::GetIndexByPositionX(float x) const {
  const int index = int(std::floor((x - GetPlace(0)) / (Width + Gap) + 0.5f));
  return std::clamp(index, 0, int(m_blocks.size()) - 1);
}

void A_HorizontalLayout::AddChild(UI_obj_Interval& block) {
  m_blocks.emplace_back(block);
  auto& rectangle = Rectangle::AddTo(block.GetObject());
  rectangle.SetAnchors({0, 0.5f}, {0, 0.5f});
  rectangle.SetPivot({0.5f, 0.5f});
  for (int i = 0; i < int(m_blocks.size()); ++i)
    Rectangle::On(m_blocks[size_t(i)]->GetObject())->SetPosition({GetPlace(i), Height});
}

void A_HorizontalLayout::RemoveLast() {
  m_blocks.back()->GetObject().Destroy();
  m_blocks.pop_back();
}

void A_HorizontalLayout::SetContentPositionByChildIndex(int index) {
  const float room = GetRoom(), view = m_scroll->GetRectangle().GetWidth();
  OnFrame();  // as wide as it is now
  if (room > 0) m_scroll->SetHorizontalPosition(std::clamp((GetPlace(index) - view / 2) / room, 0.f, 1.f));
}

void A_HorizontalLayout::Lift(UI_obj_Interval& block, Vec2 pointer) {
  if (m_lifted) return;
  m_lifted = block;
  m_pointer = pointer;
  m_from = int(std::find(m_blocks.begin(), m_blocks.end(), &block) - m_blocks.begin());
  block.ShowLifted(true);
}

void A_HorizontalLayout::Drop() {
  if (!m_lifted) return;
  const int to = int(std::find(m_blocks.begin(), m_blocks.end(), m_lifted.Get()) - m_blocks.begin());
  m_lifted->ShowLifted(false);
  m_lifted = nullptr;
  if (to != m_from) OnMoved(m_from, to);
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

void A_HorizontalLayout::OnFrame() {
  auto& strip = Rectangle::AddTo(GetObject());
  strip.SetWidth(m_scroll->GetRectangle().GetWidth() + std::max(GetRoom(), 0.f));
  if (m_lifted) {
    ScrollAtEdges();
    const float x = strip.FromCanvas(m_pointer).x - strip.GetArea().X;
    Rectangle::On(m_lifted->GetObject())->SetPosition({x, Height + LiftedBy});
    const auto now = std::find(m_blocks.begin(), m_blocks.end(), m_lifted.Get());
    const auto to = m_blocks.begin() + GetIndexByPositionX(x);
    now < to ? std::rotate(now, now + 1, to + 1) : std::rotate(to, now, now + 1);
  }
  const float share = 1 - std::pow(0.85f, Clock::FrameTime() * 60);
  for (int i = 0; i < int(m_blocks.size()); ++i) {
    auto& block = *m_blocks[size_t(i)];
    if (&block == m_lifted.Get()) continue;
    auto& rectangle = *Rectangle::On(block.GetObject());
    const Vec2 place{GetPlace(i), Height}, way = place - rectangle.GetPosition();
    rectangle.SetPosition(glm::length(way) < 0.5f ? place : rectangle.GetPosition() + way * share);
  }
}

void UI_obj_Interval::Describe(Description<UI_obj_Interval>& type) {
  type.Needs<Button>().Offers<&UI_obj_Interval::Show>();
}
void A_HorizontalLayout::Describe(Description<A_HorizontalLayout>&) {}
static const Registered<UI_obj_Interval, A_HorizontalLayout> registered;

}  // namespace vorlix
