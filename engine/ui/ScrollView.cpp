#include "engine/ui/ScrollView.h"

#include "engine/base/Clock.h"

namespace vorlix {

constexpr float WheelStep = 120;           // units a notch
constexpr float SpringTime = 0.1f;         // seconds, about, from beyond an end back to it
constexpr float LeftAfterSecond = 0.135f;  // of the speed with which it runs on

void ScrollView::OnEnabled() {
  if (!m_viewport)
    if (auto* viewport = Find("Viewport")) m_viewport = Rectangle::AddTo(*viewport);
  if (!m_content)
    if (auto* content = GetViewport()->Find("Content")) m_content = Rectangle::AddTo(*content);
  if (m_content) m_lastContent = m_content->GetPosition();
}

void ScrollView::OnDisabled() {
  m_isDragging = false;
  Stop();
}

// ---- Positions

Rect ScrollView::GetContentArea() const {
  const Vec2 view = GetViewport()->GetSize();
  Rect area = m_content->PlaceIn(view);
  const Vec2 missing = glm::max(view - area.Size(), Vec2(0)), min = area.Min() - missing * m_content->GetPivot();
  return {min.x, min.y, area.Width + missing.x, area.Height + missing.y};
}

Vec2 ScrollView::GetWayBack(Vec2 moved) const {
  Vec2 way{0, 0};
  if (!m_content) return way;
  const Vec2 view = GetViewport()->GetSize();
  const Rect area = GetContentArea();
  for (int axis : {0, 1}) {
    if (!Moves(axis)) continue;
    const float atStart = area.Min()[axis] + moved[axis], atEnd = view[axis] - area.Max()[axis] - moved[axis];
    // Lists begin at the left and at the top, so those ends win.
    const float first = axis == 0 ? -atStart : atEnd, second = axis == 0 ? atEnd : -atStart;
    if (axis == 0 ? first < -0.001f : first > 0.001f)
      way[axis] = first;
    else if (axis == 0 ? second > 0.001f : second < -0.001f)
      way[axis] = second;
  }
  return way;
}

float ScrollView::GetPosition(int axis) const {
  if (!m_content) return 0;
  const Rect area = GetContentArea();
  const float hidden = area.Size()[axis] - GetViewport()->GetSize()[axis];
  if (hidden <= 0.01f) {  // all is seen, which is where lists begin; a pull shows all the same
    const float pull = -Ratio(area.Min()[axis], area.Size()[axis]);
    return std::abs(pull) < 0.0001f ? float(axis) : pull < 0 ? pull : 1 + pull;
  }
  return -area.Min()[axis] / hidden;
}

void ScrollView::SetPosition(int axis, float position) {
  if (!m_content) return;
  const Rect area = GetContentArea();
  const float hidden = std::max(area.Size()[axis] - GetViewport()->GetSize()[axis], 0.f);
  Vec2 place = m_content->GetPosition();
  place[axis] += -position * hidden - area.Min()[axis];
  m_content->SetPosition(place);
  m_velocity[axis] = 0;
}

void ScrollView::MoveContent(Vec2 position) {
  const Vec2 now = m_content->GetPosition();
  m_content->SetPosition({Moves(0) ? position.x : now.x, Moves(1) ? position.y : now.y});
}

// ---- Pointer

void ScrollView::OnBeginDrag(PointerEvent& event) {
  if (!m_content) return;
  m_isDragging = true;
  m_pointerStart = GetViewport()->FromCanvas(event.Start);  // the content stays under the finger
  m_contentStart = m_content->GetPosition();
}

void ScrollView::OnDrag(PointerEvent& event) {
  if (!m_isDragging || !m_content) return;
  Vec2 target = m_contentStart + GetViewport()->FromCanvas(event.Position) - m_pointerStart;
  const Vec2 way = GetWayBack(target - m_content->GetPosition()), view = GetViewport()->GetSize();
  target += way;
  for (int axis : {0, 1})
    if (way[axis] != 0 && view[axis] > 0) {  // the further, the harder it pulls back
      const float stretch = 1 - 1 / (std::abs(way[axis]) * 0.55f / view[axis] + 1);
      target[axis] -= std::copysign(stretch * view[axis], way[axis]);
    }
  MoveContent(target);
}

void ScrollView::OnEndDrag(PointerEvent&) { m_isDragging = false; }

void ScrollView::OnScroll(PointerEvent& event) {
  if (!m_content) return;
  // A wheel that turns one way also serves a list that only moves across.
  const Vec2 turn = !m_vertical && event.Scroll.x == 0 ? Vec2(event.Scroll.y, 0) : event.Scroll;
  Vec2 by = Vec2(turn.x, -turn.y) * WheelStep;
  by += GetWayBack(by);
  MoveContent(m_content->GetPosition() + by);
  Stop();
  if (m_vertical && turn.y < 0 && by.y < 0.5f) TurnedOnAtEnd.Raise();
  if (m_vertical && turn.y > 0 && by.y > -0.5f) TurnedOnAtStart.Raise();
}

// ---- Running on, and springing back

void ScrollView::OnLateFrame() {
  if (!m_content) return;
  const float time = Clock::FrameTime();
  const Vec2 before = m_content->GetPosition(), way = GetWayBack();
  if (!m_isDragging && time > 0 && (way != Vec2(0, 0) || m_velocity != Vec2(0, 0))) {
    Vec2 position = before;
    for (int axis : {0, 1}) {
      float& speed = m_velocity[axis];
      if (way[axis] != 0) {
        position[axis] = SmoothDamp(position[axis], position[axis] + way[axis], speed, SpringTime, time);
        if (std::abs(speed) < 1) speed = 0, position[axis] = before[axis] + way[axis];
      } else {
        speed *= std::pow(LeftAfterSecond, time);
        if (std::abs(speed) < 1) speed = 0;
        position[axis] += speed * time;
      }
    }
    MoveContent(position);
  }
  if (m_isDragging && time > 0) {
    const Vec2 speed = (m_content->GetPosition() - m_lastContent) / time;
    m_velocity += (speed - m_velocity) * std::min(time * 10, 1.f);
  }
  m_lastContent = m_content->GetPosition();
  if (m_more) {
    constexpr float Line = 60;  // less is only a margin
    m_more->SetActive((m_content->GetHeight() - GetViewport()->GetHeight()) * GetVerticalPosition() > Line);
  }
  if (const Vec2 position = GetPosition(); position != m_lastPosition) {
    const bool isFirst = m_lastPosition == Vec2(-1, -1);
    m_lastPosition = position;
    if (!isFirst) Changed.Raise(position);
  }
}

void ScrollView::Describe(Description<ScrollView>& type) {
  type.Base<Widget>()
      .Field("horizontal", &ScrollView::m_horizontal)
      .Field("vertical", &ScrollView::m_vertical)
      .Field("content", &ScrollView::m_content)
      .Field("viewport", &ScrollView::m_viewport)
      .Field("Changed", &ScrollView::Changed)
      .Operation("GetVerticalPosition", &ScrollView::GetVerticalPosition)
      .Operation("SetVerticalPosition", &ScrollView::SetVerticalPosition)
      .Operation("Stop", &ScrollView::Stop);
}
static const Registered<ScrollView> registered;

}  // namespace vorlix
