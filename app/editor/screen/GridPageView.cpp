#include "app/editor/screen/GridPageView.h"

#include <set>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/ui/Tween.h"

namespace vorlix {

// ---- What it shows

void GridPageView::f_Init(int iMaxSelNum, int iSortClass, List aGridItem, const GridShape& shape,
                          Action<GridItem&> onClick) {
  if (!aGridItem) return Log::Error("数据列表不能为空");
  _iMaxSelNum = iMaxSelNum, _aAllGridItem = std::move(aGridItem), _CallBack_OnClick = std::move(onClick);
  m_shape = shape;
  m_cell = glm::floor(itemPrefab->GetObject().Get<Rectangle>()->GetSizeDelta());
  pageSize = (m_cell + shape.gaps) * Vec2(shape.columns, shape.rows);
  cellsMaxCountInPage = shape.rows * shape.columns;
  itemPrefab->SetActive(false);
  sr->GetRectangle().SetSize(pageSize);
  sr->Changed.Set({this, &GridPageView::updatePage});
  content->SetAnchors({0, 1}, {0, 1});
  content->SetPivot({0, 1});
  f_Sort(iSortClass);
}

void GridPageView::f_Reset() {
  _aAllGridItem->clear();
  _aAllGridItem = std::make_shared<GridItemList>();
  _aCurShowGridItem.clear(), _aCurSelItem.clear(), _SelDictionary.clear(), _SubItemList.clear();
  _CallBack_OnClick = nullptr;
  CreateData();
}

void GridPageView::f_Sort(int shownClass) {
  _iCurClass = shownClass;
  std::set<int64_t> seen;
  const auto isShown = [&](const GridItemPtr& record) {
    if (shownClass != All) return record->_iClass == shownClass;
    return std::ranges::count(_SubMenuList, record->_iClass) == 0 &&
           std::ranges::count(_SubItemList, record->_iId) == 0 && seen.insert(record->_iId).second;
  };
  _aCurShowGridItem.clear();
  std::ranges::copy_if(*_aAllGridItem, std::back_inserter(_aCurShowGridItem), isShown);
  CreateData();
  rollPosByPage(0);
}

void GridPageView::f_SetSubItemList(int64_t id, bool isLeftOut) {
  std::erase(_SubItemList, id);
  if (isLeftOut) _SubItemList.push_back(id);
}

bool GridPageView::f_CheckClass(int wanted) const {
  return std::ranges::any_of(*_aAllGridItem, [&](auto& record) { return record->_iClass == wanted; });
}

// ---- Pages

Vec2 GridPageView::GetPagePlace(int page) const {
  return m_shape.isHorizontal ? Vec2(pageSize.x * float(page), 0) : Vec2(0, -pageSize.y * float(page));
}

float GridPageView::GetScrolled() const {
  const int axis = GetAxis();
  return std::abs(Ratio(content->GetPosition()[axis], pageSize[axis]));
}

/// The last page ends with its last entry.
float GridPageView::GetLength() const {
  if (_pageCount == 0) return 0;
  const int left = cellCount() - (_pageCount - 1) * cellsMaxCountInPage, columns = m_shape.columns;
  const int lines = m_shape.isHorizontal ? std::min(left, columns) : (left + columns - 1) / columns;
  const int axis = GetAxis();
  return pageSize[axis] * float(_pageCount - 1) + (m_cell + m_shape.gaps)[axis] * float(lines);
}

void GridPageView::CreateData() {
  _pageCount = cellsMaxCountInPage == 0 ? 0 : (cellCount() + cellsMaxCountInPage - 1) / cellsMaxCountInPage;
  const size_t pages = size_t(std::min(_pageCount, _showPageCount));
  for (; pageList.size() > pages; pageList.pop_back(), pageItemList.pop_back())
    if (pageList.back()) pageList.back()->Destroy();
  while (pageList.size() < pages) createPageItem();

  Vec2 size = pageSize;
  size[GetAxis()] = GetLength();
  content->SetSize(size);
  const bool turns = !m_shape.isLocked && _pageCount > 1;
  sr->SetDirections(turns && m_shape.isHorizontal, turns && !m_shape.isHorizontal);
  curPageIndex = std::clamp(curPageIndex, 0, std::max(_pageCount - int(pages), 0));
  UpdateItem();
}

void GridPageView::createPageItem() {
  Object& page = Object::Make(fmt::format("page{}", pageList.size()), &content->GetObject());
  auto& area = Rectangle::AddTo(page);
  area.SetAnchors({0, 1}, {0, 1});
  area.SetPivot({0, 1});
  area.SetSize(pageSize);
  const Vec2 step = m_cell + m_shape.gaps;
  std::vector<Ref<GridItem>> cells;
  for (int i = 0; i < cellsMaxCountInPage; ++i) {
    Object& made = itemPrefab->GetObject().Copy(&page);
    made.SetName(fmt::format("{}_Item{}", page.GetName(), i));
    const int column = i % m_shape.columns, row = i / m_shape.columns;
    made.Get<Rectangle>()->SetPosition(step * Vec2(float(column), float(-row - 1)));
    cells.emplace_back(made.Get<GridItem>());
    ccUIEventListener::Get(made).f_RegClick({this, &GridPageView::GOClickHandle}, cells.back());
  }
  pageList.emplace_back(page);
  pageItemList.push_back(std::move(cells));
}

/// The same few pages go to where somebody looks.
void GridPageView::updatePage() {
  const int last = std::max(_pageCount - int(pageList.size()), 0);
  const int first = std::clamp(int(GetScrolled() + 0.001f), 0, last);
  if (std::exchange(curPageIndex, first) != first) UpdateItem();
}

void GridPageView::UpdateItem() {
  for (size_t k = 0; k < pageList.size(); ++k) {
    const int page = curPageIndex + int(k);
    pageList[k]->Get<Rectangle>()->SetPosition(GetPagePlace(page));
    for (size_t j = 0; j < pageItemList[k].size(); ++j) {
      auto& cell = *pageItemList[k][j];
      const size_t entry = size_t(page * cellsMaxCountInPage) + j;
      if (entry < _aCurShowGridItem.size())
        cell.f_UpdateUI(_aCurShowGridItem[entry]), cell.f_Show();
      else
        cell.f_UnShow();
    }
  }
  ShowPicks();
}

void GridPageView::rollPosByPage(int page) {
  Tween::StopAll(*content);
  sr->Stop();
  Vec2 place{0, 0};
  place[GetAxis()] = GetPlaceWithin(float(page) * pageSize[GetAxis()]);
  content->SetPosition(place);
  updatePage();
}

std::vector<GridItem*> GridPageView::GetCells() const {
  std::vector<GridItem*> cells;
  for (auto& page : pageItemList)
    for (auto& cell : page) cells.push_back(cell.Get());
  return cells;
}

void GridPageView::OnBeginDrag(PointerEvent&) {
  Tween::StopAll(*content);
  m_draggedFrom = GetScrolled();
  m_wheelTime = -1;
}

/// Where the content is when so much of its beginning is out of sight: never beyond an end.
float GridPageView::GetPlaceWithin(float scrolled) const {
  const int axis = GetAxis();
  const float place = std::clamp(scrolled, 0.f, std::max(GetLength() - pageSize[axis], 0.f));
  return axis == 0 ? -place : place;
}

void GridPageView::GlideTo(float scrolled) {
  constexpr float Glide = 0.4f;
  Vec2 place = content->GetPosition();
  place[GetAxis()] = GetPlaceWithin(scrolled);
  sr->Stop();
  Tweens::Position(*content, place, {.Seconds = Glide});
}

/// Goes on to the next page, or back to where it came from.
void GridPageView::OnEndDrag(PointerEvent&) {
  constexpr float EnoughAcross = 0.5f, EnoughDown = 0.3f;
  if (_pageCount < 2 || m_shape.isLocked) return;
  const float way = GetScrolled() - m_draggedFrom;
  const bool turns = std::abs(way) > (m_shape.isHorizontal ? EnoughAcross : EnoughDown);
  const float page = !turns ? m_draggedFrom : way > 0 ? std::floor(m_draggedFrom) + 1 : std::ceil(m_draggedFrom) - 1;
  GlideTo(page * pageSize[GetAxis()]);
}

void GridPageView::OnScroll(PointerEvent&) {
  Tween::StopAll(*content);
  m_wheelTime = Clock::RealTime();
}

/// After the wheel the list rests on a whole line.
void GridPageView::OnLateFrame() {
  constexpr double Pause = 0.15;
  if (m_wheelTime < 0 || Clock::RealTime() - m_wheelTime < Pause) return;
  m_wheelTime = -1;
  const int axis = GetAxis();
  const float line = m_cell[axis] + m_shape.gaps[axis];
  GlideTo(std::round(GetScrolled() * pageSize[axis] / line) * line);
}

// ---- What's chosen

bool GridPageView::IsPicked(const GridItemPtr& record) const {
  if (!_SelKeep) return std::ranges::count(_aCurSelItem, record) > 0;
  const auto kept = _SelDictionary.find(record->_iClass);
  return _iCurClass != All && kept != _SelDictionary.end() && kept->second == record->_iId;
}

void GridPageView::ShowPicks() {
  if (_SelKeep) {
    _aCurSelItem.clear();
    std::ranges::copy_if(_aCurShowGridItem, std::back_inserter(_aCurSelItem),
                         [&](auto& record) { return IsPicked(record); });
  }
  for (auto* cell : GetCells())
    if (cell && cell->f_GetGridItemDT()) IsPicked(cell->f_GetGridItemDT()) ? cell->f_Select() : cell->f_UnSelect();
}

void GridPageView::f_ClearCurSelItem() {
  for (auto& record : _aCurSelItem) _SelDictionary.erase(record->_iClass);
  _aCurSelItem.clear();
  ShowPicks();
}

void GridPageView::f_IsSelItem(int itsClass, int64_t id) {
  _SelDictionary[itsClass] = id;
  if (!_SelKeep)
    for (auto& record : *_aAllGridItem)
      if (record->_iClass == itsClass && record->_iId == id) _aCurSelItem = {record};
  ShowPicks();
}

void GridPageView::GOClickHandle(Object&, const ccData& cell, const ccData&) {
  const auto* clicked = cell.As<Ref<GridItem>>();
  const GridItemPtr record = clicked && *clicked ? (*clicked)->f_GetGridItemDT() : nullptr;
  if (!record) return;
  if (_iMaxSelNum == 1) {
    _aCurSelItem = {record};
    _SelDictionary[record->_iClass] = record->_iId;
  } else if (std::erase(_aCurSelItem, record) > 0) {
    return ShowPicks();
  } else if (int(_aCurSelItem.size()) < _iMaxSelNum) {
    _aCurSelItem.push_back(record);
  } else {
    return;
  }
  ShowPicks();
  _CallBack_OnClick(**clicked);
}

void GridPageView::Describe(Description<GridPageView>& type) {
  type.Needs<ScrollView>()
      .Offers<&GridPageView::_showPageCount, &GridPageView::_SelKeep, &GridPageView::_SubMenuList,
              &GridPageView::pageCount, &GridPageView::cellCount>();
}
static const Registered<GridPageView> registered;

}  // namespace vorlix
