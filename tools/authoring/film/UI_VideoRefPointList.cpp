#include "tools/authoring/film/UI_VideoRefPointList.h"

#include "engine/base/Log.h"
#include "engine/base/values/Maths.h"
#include "tools/authoring/film/VideoEditorViews.h"

namespace vorlix {

// ---- A row

void UI_RefPoint::Init() {
  imp_point->EndEdit.Add({this, &UI_RefPoint::OnPointTyped});
  imp_frame->EndEdit.Add({this, &UI_RefPoint::OnFrameTyped});
}

void UI_RefPoint::SetTextIndex(int index) {
  m_index = index;
  t_index->SetText(std::to_string(index));
}
void UI_RefPoint::SetTextPointNumber(int point) {
  m_pointNumber = point;
  imp_point->SetText(std::to_string(point));
}
void UI_RefPoint::SetTextFrame(int frame) {
  m_frame = frame;
  imp_frame->SetText(std::to_string(frame));
}

void UI_RefPoint::SetVideoPointData(const VideoPointData& data) {
  SetTextIndex(data.Index), SetTextPointNumber(data.PointNumber), SetTextFrame(data.Frame);
}

/// Fields are left without a change too.
void UI_RefPoint::OnPointTyped(const std::string& text) {
  const int before = m_pointNumber;
  SetTextPointNumber(ReadWhole(text));
  if (m_pointNumber != before) Edited.Raise();
}
void UI_RefPoint::OnFrameTyped(const std::string& text) {
  const int before = m_frame;
  SetTextFrame(ReadWhole(text));
  if (m_frame != before) Edited.Raise();
}

void UI_RefPoint::ShowChosen(bool isChosen) {
  m_ground->SetColour(Style::GetColour(isChosen ? "raised" : "surface"));
  m_ground->SetEdge(isChosen ? 4 : 0, Style::GetColour("accent"));
}

// ---- The lists

/// The template shows sample rows. The first one is the pattern.
void UI_VideoRefPointList::OnCreated() {
  m_list->SetContent(trf_content.Get());
  g_refPoint->GetObject().SetParent(&GetObject());
  g_refPoint->SetActive(false);
  trf_content->GetObject().DestroyChildren();
}

void UI_VideoRefPointList::Init() {
  m_points = {};
  NowPage = 1;
  AddPoint(0, 0, 0);
}

void UI_VideoRefPointList::Insert(int position, int point, int frame) {
  m_points.points.insert(m_points.points.begin() + position, {position, std::max(point, 0), std::max(frame, 0)});
  m_points.cameras.insert(m_points.cameras.begin() + position, UsualCamera);
  Renumber();
}

void UI_VideoRefPointList::Renumber() {
  for (int i = 0; i < CountPoints(); ++i) m_points.points[size_t(i)].Index = i;
}

void UI_VideoRefPointList::AddPoint(int pagePosition, int point, int frame) {
  const int position = std::clamp(GetPageStart() + pagePosition, 0, CountPoints());
  Insert(position, point, frame);
  ShowPageOf(position);
  Choose(position);
}

void UI_VideoRefPointList::AddData(int point, int frame) {
  Log::Info("Save AddData");
  int position = 0;
  while (position < CountPoints() &&
         (m_points.IsEmpty(size_t(position)) || m_points.points[size_t(position)].PointNumber < point))
    ++position;
  if (position < CountPoints() && m_points.points[size_t(position)].PointNumber == point)
    m_points.points[size_t(position)].Frame = frame;
  else
    Insert(position, point, frame);
  ShowPageOf(position);
  Choose(position);
}

void UI_VideoRefPointList::RemovePoint(int position) {
  if (CountPoints() < 2) return;
  m_points.points.erase(m_points.points.begin() + position);
  m_points.cameras.erase(m_points.cameras.begin() + position);
  Renumber();
  ChangePage(NowPage);
  Choose(std::min(m_chosen - int(position < m_chosen), CountPoints() - 1));
}

void UI_VideoRefPointList::UpdatePointData(const VideoPointData& data) {
  m_points.points.at(size_t(data.Index)) = data;
  if (auto* row = GetPointItem(data.Index - GetPageStart())) row->SetVideoPointData(data);
  Changed.Raise();
}

void UI_VideoRefPointList::UpdatePointCameraData(const VideoPointCameraData& entry) {
  m_points.cameras.at(size_t(entry.Index)) = entry;
  if (auto* row = GetPointItem(entry.Index - GetPageStart())) row->SetVideoPointCameraData(entry);
}

void UI_VideoRefPointList::SetVideoPointDataList(std::vector<VideoPointData> points) {
  m_points.points = std::move(points);
  SetNullCameraDataList();
  Renumber();
  ShowPageOf(0);
  Choose(0);
}
void UI_VideoRefPointList::SetVideoPointCameraDataList(std::vector<VideoPointCameraData> cameras) {
  Log::Info("匯入點位攝影機資源列表: {0}", cameras.size());
  cameras.resize(m_points.points.size(), UsualCamera);
  m_points.cameras = std::move(cameras);
  CreatePageItem(NowPage);
}
void UI_VideoRefPointList::SetNullCameraDataList() { m_points.cameras.assign(m_points.points.size(), UsualCamera); }

void UI_VideoRefPointList::Choose(int position) {
  m_chosen = position;
  SetTextNowPointIndex(position);
  const auto& rows = trf_content->GetObject().GetChildren();
  for (int i = 0; i < int(rows.size()); ++i) GetPointItem(i)->ShowChosen(GetPageStart() + i == position);
  Changed.Raise();
}

// ---- Pages

void UI_VideoRefPointList::ClearPointList() { trf_content->GetObject().DestroyChildren(); }

UI_RefPoint* UI_VideoRefPointList::GetPointItem(int pagePosition) const {
  auto* row = pagePosition < 0 ? nullptr : trf_content->GetObject().GetChild(size_t(pagePosition));
  return row ? row->Get<UI_RefPoint>() : nullptr;
}

int UI_VideoRefPointList::ChangePage(int page) {
  const int before = std::exchange(NowPage, std::clamp(page, 1, CountPoints() / RowsOfPage + 1));
  SetInputPageValue(NowPage);
  CreatePageItem(NowPage);
  if (NowPage != before) m_list->SetVerticalPosition(1);
  return NowPage;
}

void UI_VideoRefPointList::CreatePageItem(int page) {
  ClearPointList();
  const int start = (page - 1) * RowsOfPage;
  for (int i = start; i < std::min(CountPoints(), start + RowsOfPage); ++i) {
    auto& row = *g_refPoint->GetObject().Copy(&trf_content->GetObject()).Get<UI_RefPoint>();
    row.SetActive(true);
    row.Init();
    row.SetVideoPointData(m_points.points[size_t(i)]);
    row.SetVideoPointCameraData(m_points.cameras[size_t(i)]);
    row.ShowChosen(i == m_chosen);
    row.RemoveSwitch(CountPoints() > 1);
    row.Edited.Add({this, &UI_VideoRefPointList::OnEdited, Ref(row)});
    row.SetBtnAdd({this, &UI_VideoRefPointList::AddPoint, i - start + 1, -1, -1});
    row.SetBtnRemove({this, &UI_VideoRefPointList::RemovePoint, i});
    row.SetBtnClick({this, &UI_VideoRefPointList::Press, i});
  }
  Arrange();
}

void UI_VideoRefPointList::OnEdited(Ref<UI_RefPoint> row) { UpdatePointData(row->GetVideoPointData()); }

/// As high as its rows.
void UI_VideoRefPointList::Arrange() {
  constexpr float Height = 100, Gap = 10;
  const size_t count = trf_content->GetObject().GetChildren().size();
  trf_content->SetHeight(float(count) * (Height + Gap) - Gap);
  Log::Info("Point:  {0}", count);
}

/// Turns to the page of a row, and moves the list so that it's seen.
void UI_VideoRefPointList::ShowPageOf(int position) {
  ChangePage(position / RowsOfPage + 1);
  const int rows = int(trf_content->GetObject().GetChildren().size());
  const float height = trf_content->GetHeight(), view = m_list->GetViewport()->GetHeight();
  const float middle = (float(position % RowsOfPage) + 0.5f) * Ratio(height, float(rows));
  m_list->SetVerticalPosition(1 - std::clamp(Ratio(middle - view / 2, height - view), 0.f, 1.f));
}

void UI_VideoRefPointList::Describe(Description<UI_VideoRefPointList>& type) {
  using T = UI_VideoRefPointList;
  type.Offers<&T::NowPage, &T::AddPoint, &T::AddData, &T::ChangePage, &T::CountPoints, &T::GetChosen>();
}
static const Registered<UI_RefPoint, UI_VideoRefPointList> registered;

}  // namespace vorlix
