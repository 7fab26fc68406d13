#include "app/ui/lists/UIScroll_PageByPage.h"

#include "engine/base/Clock.h"

namespace vorlix {
namespace {

constexpr float Glide = 0.1f, IndicatorGlide = 0.2f;  // of the way, each fixed step
constexpr float Gap = 20, Dot = 20, CurrentDot = 30;
constexpr Colour CurrentColour{1, 1, 1, 1}, OtherColour{1, 1, 1, 0.35f};

float WidthOf(const Child<Button>& arrow) { return arrow ? arrow->GetRectangle().GetWidth() : 0; }

}  // namespace

void UIScroll_PageByPage::OnCreated() {
  if (!m_IsShow_Btn_LeftRight) return;
  if (m_left) m_left->Clicked.Add({this, &UIScroll_PageByPage::ClickLeftButton});
  if (m_right) m_right->Clicked.Add({this, &UIScroll_PageByPage::ClickRightButton});
}

void UIScroll_PageByPage::Init() {
  for (auto& page : m_pages)
    if (page.indicator) page.indicator->GetObject().Destroy();
  m_pages.clear();
  m_isLocked = false;
  Sensitivity = std::max(Sensitivity, 1);
  m_content->SetSizeDelta({GetRectangle().GetWidth(), 0});
  if (m_pageInfo) m_pageInfo->SetActive(false);

  std::erase(AdvancedPageList, nullptr);
  if (FirstDisplayCount > 0 && FirstDisplayCount < int(AdvancedPageList.size())) m_current = FirstDisplayCount;
  for (auto& page : std::vector(AdvancedPageList)) AddPage(*page);
  ShowArrows();
  m_content->SetPosition(GetPlace());
}

// ---- Which pages there are

bool UIScroll_PageByPage::IsStaticPage(const Rectangle& page) const {
  return std::find(AdvancedPageList.begin(), AdvancedPageList.end(), &page) != AdvancedPageList.end();
}

int UIScroll_PageByPage::GetPageIndex(const Rectangle& page) const {
  for (size_t i = 0; i < m_pages.size(); ++i)
    if (m_pages[i].page == &page) return int(i);
  return -1;
}

Rectangle* UIScroll_PageByPage::GetIndexPage(int index) const {
  return index >= 0 && index < GetPageCount() ? m_pages[size_t(index)].page.Get() : nullptr;
}

void UIScroll_PageByPage::AddPage(Rectangle& page) {
  const int index = GetPageCount();
  if (IsStatic && !IsStaticPage(page)) AdvancedPageList.emplace_back(page);
  page.GetObject().SetParent(&m_content->GetObject());
  page.GetObject().SetScale({1, 1, 1});
  m_pages.push_back({page});
  PlacePage(index);
  if (obj_PageInfo && m_pageInfo) {
    auto& dot = obj_PageInfo->GetObject().Copy(&m_pageInfo->GetObject());
    dot.SetName(std::to_string(index + 1));
    dot.SetActive(true);
    m_pages.back().indicator = dot.Get<Image>();
    if (index == specialIndex && specialSprite) m_pages.back().indicator->SetSprite(specialSprite);
    PlaceIndicator(index);
  }
  FitRow();
  ActiveCurrentPageEvent();
}

void UIScroll_PageByPage::RemovePage(int index) {
  if (index < 0 || index >= GetPageCount()) return;
  if (index == m_current) m_current = std::max(m_current - 1, 0);
  auto& removed = m_pages[size_t(index)];
  if (removed.page && IsStaticPage(*removed.page)) return;
  if (removed.indicator) removed.indicator->GetObject().Destroy();
  if (removed.page) removed.page->GetObject().Destroy();
  m_pages.erase(m_pages.begin() + index);
  m_current = std::clamp(m_current, 0, std::max(GetPageCount() - 1, 0));
  for (int i = 0; i < GetPageCount(); ++i) PlacePage(i), PlaceIndicator(i);
  FitRow();
  if (m_pageInfo && GetPageCount() <= DisplayPageInfoCount) m_pageInfo->SetActive(false);
  ActiveCurrentPageEvent();
}

void UIScroll_PageByPage::RemovePageToTargetCount(int) {
  for (int count = GetPageCount(); count > 2; count = GetPageCount()) {
    RemovePage(count - 1);
    if (GetPageCount() == count) return;
  }
}

void UIScroll_PageByPage::RemoveALLPage() {
  for (int count = GetPageCount(); count > 0; count = GetPageCount()) {
    RemovePage(count - 1);
    if (GetPageCount() == count) return;
  }
}

void UIScroll_PageByPage::ClearAll() {
  for (auto& page : m_pages) {
    if (page.indicator) page.indicator->GetObject().Destroy();
    if (page.page && !IsStaticPage(*page.page)) page.page->GetObject().Destroy();
  }
  m_pages.clear();
  m_current = 0;
}

// ---- Where they stand

void UIScroll_PageByPage::PlacePage(int index) {
  auto* page = GetIndexPage(index);
  if (!page) return;
  const Vec2 size = m_pageSize = m_viewPort->GetSize();
  page->SetAnchors({0, 0.5f}, {0, 0.5f});
  page->SetPivot({0.5f, 0.5f});
  page->SetSizeDelta(size);
  page->SetPosition({size.x / 2 + size.x * float(index), 0});
  m_content->SetSizeDelta({size.x * float(GetPageCount()), 0});
}

/// Somebody may pull at the window while it's open.
void UIScroll_PageByPage::FollowViewPort() {
  if (m_pages.empty() || m_pageSize == m_viewPort->GetSize()) return;
  for (int i = 0; i < GetPageCount(); ++i) PlacePage(i);
  m_content->SetPosition(GetPlace());
  PlaceDots();
}

void UIScroll_PageByPage::PlaceIndicator(int index) {
  auto& indicator = m_pages[size_t(index)].indicator;
  if (!indicator) return;
  auto& dot = indicator->GetRectangle();
  dot.SetAnchors({0, 0.5f}, {0, 0.5f});
  dot.SetPivot({0.5f, 0.5f});
  ShowIndicator(index);
  MoveIndicator(m_pages[size_t(index)], 1);
}

/// The row is at most as wide as the view. Of more pages, those around the current one have a dot.
int UIScroll_PageByPage::CountDots() const {
  const float room = GetRectangle().GetWidth() - WidthOf(m_left) - WidthOf(m_right);
  return std::clamp(int((room + Gap) / (CurrentDot + Gap)), 1, std::max(GetPageCount(), 1));
}

void UIScroll_PageByPage::PlaceDots() {
  const int count = CountDots(), first = std::clamp(m_current - count / 2, 0, std::max(GetPageCount() - count, 0));
  for (int i = 0; i < GetPageCount(); ++i) {
    auto& indicator = m_pages[size_t(i)].indicator;
    if (!indicator) continue;
    indicator->SetActive(i >= first && i < first + count);
    indicator->GetRectangle().SetPosition(
        {WidthOf(m_left) + CurrentDot / 2 + float(i - first) * (CurrentDot + Gap), 0});
  }
  if (m_pageInfo) m_pageInfo->SetWidth(WidthOf(m_left) + float(count) * (CurrentDot + Gap) - Gap + WidthOf(m_right));
}

void UIScroll_PageByPage::ShowIndicator(int index) {
  auto* page = GetIndexPage(index) ? &m_pages[size_t(index)] : nullptr;
  if (!page || !page->indicator) return;
  const bool isCurrent = index == m_current;
  Switch(index, *page->indicator, Vec2(isCurrent ? CurrentDot : Dot), isCurrent ? CurrentColour : OtherColour);
}

void UIScroll_PageByPage::Switch(int index, Image& indicator, Vec2 size, Colour colour) {
  auto& page = m_pages.at(size_t(index));
  page.indicator = indicator;
  page.size = size, page.colour = colour;
  page.isSettled = false;
}

void UIScroll_PageByPage::MoveIndicator(PageObject& page, float share) {
  if (!page.indicator) return;
  auto& dot = page.indicator->GetRectangle();
  const Vec2 now = dot.GetSize();
  page.isSettled = share == 1 || glm::length(page.size - now) < 0.1f;
  if (page.isSettled) share = 1;
  const Colour from = page.indicator->GetColour(), to = page.colour;
  dot.SetSizeDelta(now + (page.size - now) * share);
  page.indicator->SetColour(
      {Lerp(from.r, to.r, share), Lerp(from.g, to.g, share), Lerp(from.b, to.b, share), Lerp(from.a, to.a, share)});
}

void UIScroll_PageByPage::FitRow() {
  PlaceDots();
  if (m_pageInfo) m_pageInfo->SetActive(DisplayPageInfoCount > 0 && GetPageCount() >= DisplayPageInfoCount);
  ShowArrows();
}

void UIScroll_PageByPage::ShowArrows() {
  if (m_left) m_left->SetActive(m_IsShow_Btn_LeftRight && m_current > 0);
  if (m_right) m_right->SetActive(m_IsShow_Btn_LeftRight && m_current + 1 < GetPageCount());
}

// ---- From page to page

void UIScroll_PageByPage::ChangePage(int next) {
  if (next == m_current || !GetIndexPage(next)) return;
  const int last = std::exchange(m_current, next);
  ActiveCurrentPageEvent();
  ShowIndicator(last), ShowIndicator(next);
  PlaceDots();
  ShowArrows();
}

void UIScroll_PageByPage::ChangeToPageDirectly(int index) {
  if (!GetIndexPage(index)) return;
  ChangePage(index);
  m_content->SetPosition(GetPlace());
}

void UIScroll_PageByPage::ActiveCurrentPageEvent() {
  if (auto* page = GetIndexPage(m_current)) OnChangePage.Raise(m_current, *page);
}

void UIScroll_PageByPage::OnFixedStep() {
  FollowViewPort();
  for (auto& page : m_pages)
    if (!page.isSettled) MoveIndicator(page, IndicatorGlide);
  const Vec2 place = GetPlace(), now = m_content->GetPosition();
  if (m_isDragging || now == place) return;
  const Vec2 next = now + (place - now) * Glide;
  m_content->SetPosition(glm::length(place - next) < 0.01f ? place : next);
}

void UIScroll_PageByPage::OnBeginDrag(PointerEvent&) {
  if (m_isLocked) return;
  m_isDragging = true;
  m_dragStart = Clock::RealTime();
}

void UIScroll_PageByPage::OnDrag(PointerEvent& event) {
  if (!m_isLocked && m_isDragging) OnGetDragMovement(event.Movement.x);
}

void UIScroll_PageByPage::OnEndDrag(PointerEvent& event) {
  if (m_isLocked || !m_isDragging) return;
  m_isDragging = false;
  const float way = event.Position.x - event.Start.x, half = m_viewPort->GetWidth() / 2;
  const float pulled = m_content->GetPosition().x - GetPlace().x;
  const bool isSwipe = std::abs(way) >= float(Sensitivity) * float(Clock::RealTime() - m_dragStart) && way != 0;
  if (isSwipe ? way < 0 : pulled < -half)
    ChangeToNextPage();
  else if (isSwipe || pulled > half)
    ChangeToPreviousPage();
}

void UIScroll_PageByPage::Describe(Description<UIScroll_PageByPage>& type) {
  using T = UIScroll_PageByPage;
  type.Base<Widget>()
      .Operation("RemovePage", static_cast<void (T::*)(int)>(&T::RemovePage))
      .Offers<&T::IsStatic, &T::Sensitivity, &T::FirstDisplayCount, &T::DisplayPageInfoCount, &T::AdvancedPageList,
              &T::specialIndex, &T::specialSprite, &T::obj_PageInfo, &T::m_IsShow_Btn_LeftRight, &T::Init, &T::AddPage,
              &T::RemovePageToTargetCount, &T::RemoveALLPage, &T::ClearAll, &T::GetCurrentPage, &T::GetPageIndex,
              &T::GetIndexPage, &T::ChangeToNextPage, &T::ChangeToPreviousPage, &T::ClickRightButton,
              &T::ClickLeftButton, &T::ChangeToPageDirectly, &T::ActiveCurrentPageEvent, &T::LockDrag, &T::UnlockDrag,
              &T::OnGetDragMovement, &T::Switch>();
}
static const Registered<UIScroll_PageByPage> registered;

}  // namespace vorlix
