#include "app/ui/lists/UIScroll_PageByPage.h"

#include "engine/base/Clock.h"

namespace vorlix {
namespace {

constexpr float Glide = 0.1f, IndicatorGlide = 0.2f;  // of the way, each fixed step
constexpr float Gap = 20, Dot = 20, CurrentDot = 30;
constexpr int MostDots = 12;  // of more pages, those around the current one have a dot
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
}

void UIScroll_PageByPage::PlaceIndicator(int index) {
  auto& indicator = m_pages[size_t(index)].indicator;
  if (!indicator) return;
  auto& dot = indicator->GetRectangle();
  dot.SetAnchors({0, 0.5f}, {0, 0.5f});
  dot.SetPivot({0.5f, 0.5f});
  MoveIndicator(index, 1);
}

void UIScroll_PageByPage::PlaceDots() {
  const int first = std::clamp(m_current - MostDots / 2, 0, std::max(GetPageCount() - MostDots, 0));
  for (int i = 0; i < GetPageCount(); ++i) {
    auto& indicator = m_pages[size_t(i)].indicator;
    if (!indicator) continue;
    indicator->SetActive(i >= first && i < first + MostDots);
    indicator->GetRectangle().SetPosition(
        {WidthOf(m_left) + CurrentDot / 2 + float(i - first) * (CurrentDot + Gap), 0});
  }
}

/// Towards the look that it should have; true when it's there.
bool UIScroll_PageByPage::MoveIndicator(int index, float share) {
  auto& page = m_pages[size_t(index)];
  if (!page.indicator) return true;
  const bool isCurrent = index == m_current;
  const float size = isCurrent ? CurrentDot : Dot, now = page.indicator->GetRectangle().GetWidth();
  if (std::abs(size - now) < 0.1f) share = 1;
  const float next = now + (size - now) * share;
  const Colour from = page.indicator->GetColour(), to = isCurrent ? CurrentColour : OtherColour;
  page.indicator->GetRectangle().SetSizeDelta({next, next});
  page.indicator->SetColour(
      {Lerp(from.r, to.r, share), Lerp(from.g, to.g, share), Lerp(from.b, to.b, share), Lerp(from.a, to.a, share)});
  return share == 1;
}

void UIScroll_PageByPage::FitRow() {
  const float count = float(std::min(GetPageCount(), MostDots));
  PlaceDots();
  if (m_pageInfo) {
    m_pageInfo->SetWidth(WidthOf(m_left) + count * CurrentDot + Gap * (count - 1) + WidthOf(m_right));
    m_pageInfo->SetActive(DisplayPageInfoCount > 0 && GetPageCount() >= DisplayPageInfoCount);
  }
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
  for (int changed : {last, next})
    if (GetIndexPage(changed)) m_pages[size_t(changed)].isSettled = false;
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
  for (int i = 0; i < GetPageCount(); ++i)
    if (auto& page = m_pages[size_t(i)]; !page.isSettled) page.isSettled = MoveIndicator(i, IndicatorGlide);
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
  type.Base<Widget>()
      .Offers<
          &UIScroll_PageByPage::IsStatic, &UIScroll_PageByPage::Sensitivity, &UIScroll_PageByPage::FirstDisplayCount,
          &UIScroll_PageByPage::DisplayPageInfoCount, &UIScroll_PageByPage::AdvancedPageList,
          &UIScroll_PageByPage::specialIndex, &UIScroll_PageByPage::specialSprite, &UIScroll_PageByPage::obj_PageInfo,
          &UIScroll_PageByPage::m_IsShow_Btn_LeftRight, &UIScroll_PageByPage::Init, &UIScroll_PageByPage::AddPage,
          &UIScroll_PageByPage::ClearAll, &UIScroll_PageByPage::GetCurrentPage, &UIScroll_PageByPage::ChangeToNextPage,
          &UIScroll_PageByPage::ChangeToPreviousPage, &UIScroll_PageByPage::ChangeToPageDirectly>();
}
static const Registered<UIScroll_PageByPage> registered;

}  // namespace vorlix
