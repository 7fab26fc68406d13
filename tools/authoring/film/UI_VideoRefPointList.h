// The points that an author has tied to their pictures, a hundred a page.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "tools/authoring/film/VideoTable.h"

namespace vorlix {

/// One row of the list.
class UI_RefPoint : public Component {
 public:
  /// Its point or frame was typed, and the field left.
  Event<> Edited;

  void Init();
  void SetBtnAdd(Action<> action) { btn_add->Clicked.Add(std::move(action)); }
  void SetBtnRemove(Action<> action) { btn_remove->Clicked.Add(std::move(action)); }
  void SetBtnClick(Action<> action) { btn_click->Clicked.Add(std::move(action)); }
  void SetTextIndex(int index);
  void SetTextPointNumber(int point);
  void SetTextFrame(int frame);
  void RemoveSwitch(bool isShown) { btn_remove->SetActive(isShown); }
  void ShowChosen(bool isChosen);
  VideoPointData GetVideoPointData() const { return {m_index, m_pointNumber, m_frame}; }
  void SetVideoPointData(const VideoPointData& data);
  const VideoPointCameraData& GetVideoPointCameraData() const { return m_camera; }
  void SetVideoPointCameraData(const VideoPointCameraData& entry) { m_camera = entry; }
  static void Describe(Description<UI_RefPoint>&) {}

 private:
  void OnPointTyped(const std::string& text);
  void OnFrameTyped(const std::string& text);

  Child<Text> t_index{this, "Values/t_index"};
  Child<InputField> imp_point{this, "Values/imp_point"}, imp_frame{this, "Values/imp_frame"};
  Child<Button> btn_add{this, "Values/btn_add"}, btn_remove{this, "Values/btn_remove"}, btn_click{this, "btn_click"};
  Child<Image> m_ground{this, "btn_click"};
  int m_index = 0, m_pointNumber = 0, m_frame = 0;
  VideoPointCameraData m_camera;
};

/// Its rows only show what the two lists hold, and are made anew whenever those change.
class UI_VideoRefPointList : public Component {
 public:
  static constexpr int RowsOfPage = 100;

  /// What a new row's camera is like.
  VideoPointCameraData UsualCamera;
  /// Something of the points has changed, or which one is chosen.
  Event<> Changed;
  /// An author has pressed the row of this place in the list.
  Event<int> Pressed;

  void Init();
  /// A new row at that place of the page; -1 leaves its values at 0.
  void AddPoint(int pagePosition, int point, int frame);
  /// Records what belongs together, in the road's order. A point that's there already takes the new frame.
  void AddData(int point, int frame);
  void RemovePoint(int position);
  void ClearPointList();
  UI_RefPoint* GetPointItem(int pagePosition) const;
  int ChangePage(int page);
  void CreatePageItem(int page);
  void UpdatePointData(const VideoPointData& data);
  void UpdatePointCameraData(const VideoPointCameraData& entry);
  /// In place of all that was there, each with the usual camera.
  void SetVideoPointDataList(std::vector<VideoPointData> points);
  /// One for each point.
  void SetVideoPointCameraDataList(std::vector<VideoPointCameraData> cameras);
  void SetNullCameraDataList();

  const VideoPoints& GetPoints() const { return m_points; }
  const std::vector<VideoPointData>& GetVideoPointDataList() const { return m_points.points; }
  const std::vector<VideoPointCameraData>& GetVideoPointCameraDataList() const { return m_points.cameras; }
  const VideoPointCameraData& GetVideoPointCameraData(int position) const {
    return m_points.cameras.at(size_t(position));
  }
  int CountPoints() const { return int(m_points.points.size()); }
  int NowPage = 1;

  // ---- Which row is chosen, by its place in the list
  int GetChosen() const { return m_chosen; }
  void Choose(int position);

  void SetBtnExport(Action<> action) { btn_export->Clicked.Add(std::move(action)); }
  void SetBtnImport(Action<> action) { btn_import->Clicked.Add(std::move(action)); }
  void SetBtnNewExport(Action<> action) { btn_newExport->Clicked.Add(std::move(action)); }
  void SetBtnNewImport(Action<> action) { btn_newImport->Clicked.Add(std::move(action)); }
  void SetBtnPrevious(Action<> action) { btn_previous->Clicked.Add(std::move(action)); }
  void SetBtnNext(Action<> action) { btn_next->Clicked.Add(std::move(action)); }
  void SetBtnCamera(Action<> action) { btn_camera->Clicked.Add(std::move(action)); }
  void SetInputPage(Action<const std::string&> action) { inp_page->EndEdit.Add(std::move(action)); }
  void SetInputPageValue(int page) { inp_page->SetText(std::to_string(page)); }
  void SetTextNowPointIndex(int index) { text_NowPointIndex->SetText(std::to_string(index)); }

  void OnCreated() override;
  static void Describe(Description<UI_VideoRefPointList>& type);

 private:
  int GetPageStart() const { return (NowPage - 1) * RowsOfPage; }
  void Insert(int position, int point, int frame);
  /// Rows were added or removed: all behind them have another number.
  void Renumber();
  void ShowPageOf(int position);
  void Arrange();
  void OnEdited(Ref<UI_RefPoint> row);
  void Press(int position) { Pressed.Raise(position); }

  Child<Button> btn_export{this, "TwoFiles/btn_export"}, btn_import{this, "TwoFiles/btn_import"},
      btn_newExport{this, "Files/btn_newExport"}, btn_newImport{this, "Files/btn_newImport"},
      btn_previous{this, "Pages/btn_previous"}, btn_next{this, "Pages/btn_next"}, btn_camera{this, "Pages/btn_camera"};
  Child<Text> text_NowPointIndex{this, "Chosen/text_NowPointIndex"};
  Child<InputField> inp_page{this, "Pages/inp_page"};
  Child<ScrollView> m_list{this, "List"};
  Child<Rectangle> trf_content{this, "List/Viewport/trf_content"};
  Child<UI_RefPoint> g_refPoint{this, "List/Viewport/trf_content/g_refPoint"};
  VideoPoints m_points;
  int m_chosen = 0;
};

}  // namespace vorlix
