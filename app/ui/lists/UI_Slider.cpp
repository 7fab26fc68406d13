#include "app/ui/lists/UI_Slider.h"

#include "engine/base/Clock.h"

namespace vorlix {

void UI_Slider_ObjBase::Init(int index, float width, float height) {
  Index = index;
  Rect = Get<Rectangle>();
  Rect->SetSize({width, height});
  IsInitialized = true;
}

void UI_SliderStrip::Init(float width, float height) {
  m_isDragging = m_isPause = m_isDragLock = false;
  rectWidth = width, rectHeight = height;
  btn_LeftPage->Clicked.Add({this, &UI_SliderStrip::ChangeLeftPage});
  btn_RightPage->Clicked.Add({this, &UI_SliderStrip::ChangeRightPage});
  rect_SliderContent = Rectangle::AddTo(*obj_Slider);
  int index = 0;
  for (Role role : {Left, Right, Middle}) {  // the last one is drawn on top
    m_pages[role] = obj_Slider->GetChildren().at(size_t(index))->Get<UI_Slider_ObjBase>();
    m_pages[role]->Init(index++, width, height);
  }
  m_pages[Left]->Rect->SetPosition({-width, 0});
  m_pages[Middle]->Rect->SetPosition({0, 0});
  m_pages[Right]->Rect->SetPosition({width, 0});
}

void UI_SliderStrip::Close() {
  SetActive(false);
  GetObject().Destroy();
}

// ---- From page to page

void UI_SliderStrip::SetSliderObj(int mode) {
  for (Role role : {Middle, Left, Right}) PageLeaves(role);
  auto [left, middle, right] = m_pages;
  if (mode == -1) m_pages[Middle] = left, m_pages[Left] = right, m_pages[Right] = middle;
  if (mode == 1) m_pages[Middle] = right, m_pages[Left] = middle, m_pages[Right] = left;
  if (mode == 0) middle->Rect->SetPosition(-m_target);  // in view, wherever the strip has come to
  const Vec2 place = m_pages[Middle]->Rect->GetPosition();
  m_pages[Left]->Rect->SetPosition(place - Vec2(rectWidth, 0));
  m_pages[Right]->Rect->SetPosition(place + Vec2(rectWidth, 0));
  int index = 0;
  for (Role role : {Left, Right, Middle}) m_pages[role]->GetObject().SetSiblingIndex(index++);
  for (Role role : {Middle, Left, Right}) FillPage(role, mode);
  if (mode == 0) TellInPlace();
}

void UI_SliderStrip::TellInPlace() {
  for (Role role : {Middle, Left, Right}) PageInPlace(role);
}

bool UI_SliderStrip::Move(int mode) {
  if (!CheckBeforeChangePage(mode)) return false;
  m_target.x -= float(mode) * rectWidth;
  SetSliderObj(mode);
  return true;
}

void UI_SliderStrip::PressArrow(int mode) {
  if (rect_SliderContent->GetPosition() == m_target) Move(mode);
}

/// Somebody may pull at it while the carousel is open.
void UI_SliderStrip::FollowWindow() {
  const Vec2 size = GetRectangle().GetSize(), before = std::exchange(m_ownSize, size);
  if (before == size || before == Vec2(0)) return;
  m_target.x *= size.x / rectWidth;
  rectWidth = size.x, rectHeight = size.y;
  for (auto& page : m_pages) page->Rect->SetSize(size);
  for (Role role : {Left, Middle, Right})
    m_pages[role]->Rect->SetPosition({rectWidth * float(role - Middle) - m_target.x, 0});
  rect_SliderContent->SetPosition(m_target);
}

void UI_SliderStrip::OnFixedStep() {
  if (rect_SliderContent) FollowWindow();
  if (m_isPause || m_isDragging || !rect_SliderContent) return;
  const Vec2 place = rect_SliderContent->GetPosition(), way = m_target - place;
  // What a drag leaves over may be too little to glide, but the arrows wait until it's exactly there.
  if (glm::dot(way, way) < 0.1f) return rect_SliderContent->SetPosition(m_target);
  const Vec2 rest = way * 0.9f;
  m_isMove = glm::dot(rest, rest) >= 0.2f;
  rect_SliderContent->SetPosition(m_isMove ? m_target - rest : m_target);
  if (!m_isMove) TellInPlace();
}

// ---- Arrows

void UI_SliderStrip::SetChangePageEvent(Action<int> action) {
  btn_LeftPage->Clicked.Add([action] { action(-1); });
  btn_RightPage->Clicked.Add([action] { action(1); });
}

void UI_SliderStrip::IsBtnPageActive(bool isActive) {
  m_isBtnPageLock = !isActive;
  for (auto* arrow : {&btn_LeftPage, &btn_RightPage}) (*arrow)->Get<Image>()->SetAlpha(isActive ? 1 : 0);
}

// ---- Drags

void UI_SliderStrip::OnGetDragMovement(float distance) {
  rect_SliderContent->SetX(rect_SliderContent->GetPosition().x + distance);
}

void UI_SliderStrip::OnBeginDrag(PointerEvent&) {
  if (m_isMove || m_isDragLock) return;
  m_isDragging = true;
  m_dragStart = rect_SliderContent->GetPosition();
  m_recordTime = Clock::RealTime();
}

void UI_SliderStrip::OnDrag(PointerEvent& event) {
  if (!m_isDragLock && m_isDragging) OnGetDragMovement(event.Movement.x);
}

void UI_SliderStrip::OnEndDrag(PointerEvent& event) {
  if (m_isMove || m_isDragLock || !m_isDragging) return;
  m_isDragging = false;
  const float way = event.Position.x - event.Start.x;
  if (way != 0 && std::abs(way) >= float(Sensitivity) * float(Clock::RealTime() - m_recordTime)) {
    auto& arrow = way < 0 ? btn_RightPage : btn_LeftPage;
    if (arrow->IsActiveInHierarchy() && arrow->IsEnabled()) Move(way < 0 ? 1 : -1);
    return;
  }
  const float moved = rect_SliderContent->GetPosition().x - m_dragStart.x;
  if (std::abs(moved) > rectWidth / 2) Move(moved < 0 ? 1 : -1);
}

// ---- Descriptions

void UI_Slider_ObjBase::Describe(Description<UI_Slider_ObjBase>& type) {
  type.Needs<Rectangle>().Offers<&UI_Slider_ObjBase::Open, &UI_Slider_ObjBase::Close, &UI_Slider_ObjBase::SetID>();
}

void UI_SliderStrip::Describe(Description<UI_SliderStrip>& type) {
  type.Base<Widget>()
      .Offers<&UI_SliderStrip::Sensitivity, &UI_SliderStrip::Init, &UI_SliderStrip::Open, &UI_SliderStrip::Close,
              &UI_SliderStrip::InitMiddle, &UI_SliderStrip::ChangeLeftPage, &UI_SliderStrip::ChangeRightPage,
              &UI_SliderStrip::SetChangePageEvent, &UI_SliderStrip::IsBtnPageActive, &UI_SliderStrip::SetBtnLeftActive,
              &UI_SliderStrip::SetBtnRightActive, &UI_SliderStrip::SetPause, &UI_SliderStrip::SetDragLock>();
}

}  // namespace vorlix
