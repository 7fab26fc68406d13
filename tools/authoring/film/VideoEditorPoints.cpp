// The points that tie film and road, with the camera of each, and their files.
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/reflect/Json.h"
#include "tools/authoring/film/VideoEditor.h"
#include "tools/authoring/route/MoveRoderProcess.h"
#include "tools/routes/roads/IndentedJson.h"

namespace vorlix {

void VideoEditor::WireList() {
  auto& list = *ui_videoRefPointList;
  list.Changed.Add({this, &VideoEditor::OnPointsChanged});
  list.Pressed.Add({this, &VideoEditor::OnRowPressed});
  list.SetBtnPrevious({this, &VideoEditor::OnClickPagePrevious});
  list.SetBtnNext({this, &VideoEditor::OnClickPageNext});
  list.SetInputPage({this, &VideoEditor::OnChangedValue});
  list.SetBtnCamera({this, &VideoEditor::OnClickCamera});
  list.SetBtnExport({this, &VideoEditor::OnExportClick});
  list.SetBtnImport({this, &VideoEditor::OnImportClick});
  list.SetBtnNewExport({this, &VideoEditor::OnNewExportClick});
  list.SetBtnNewImport({this, &VideoEditor::OnNewImportClick});
}

void VideoEditor::OnRecordClick() {
  ui_videoRefPointList->AddData(m_currentIndex, GetFrameOfPoint());
  ShowNote("Recorded. Look halfway to the next one: where the film is off, one more helps. Export when it fits.");
}

void VideoEditor::OnPointsChanged() {
  nowPointIndex = ui_videoRefPointList->GetChosen();
  GetStopPoint(m_currentIndex);
  ShowLinks();
}

void VideoEditor::OnRowPressed(int position) {
  ui_videoRefPointList->Choose(position);
  const VideoPointData& point = ui_videoRefPointList->GetVideoPointDataList().at(size_t(position));
  GoToData(point.PointNumber, point.Frame);
  CameraDataChange(ui_videoRefPointList->GetVideoPointCameraData(position), 0.2f, 0.1f);
  ui_cameraSettings->InitCamera(*NowCamSettng);
}

void VideoEditor::OnChangedValue(const std::string& text) {
  Log::Info("inputPage {}", text);
  ui_videoRefPointList->ChangePage(ReadWhole(text));
}

// ---- Cameras

void VideoEditor::WireCamera() {
  using T = VideoEditor;
  UI_CameraSetting& panel = *ui_cameraSettings;
  panel.SetSliderCamDistance({this, &T::SliderCameraDistance});
  panel.SetSliderCamHeight({this, &T::SliderCameraHeight});
  panel.SetSliderCamLookAtHeight({this, &T::SliderCameraLookAtHeight});
  panel.SetSliderCamOffsetAngle({this, &T::SliderCameraOffsetAngle});
  panel.SetSliderFOV({this, &T::SliderCameraFOV});
  panel.SetInputCamDistance({this, &T::InputCameraDistance});
  panel.SetInputCamHeight({this, &T::InputCameraHeight});
  panel.SetInputCamLookAtHeight({this, &T::InputCameraLookAtHeight});
  panel.SetInputCamOffsetAngle({this, &T::InputCameraOffsetAngle});
  panel.SetInputCamFOV({this, &T::InputCameraFOV});
  panel.SetBtnSave({this, &T::CameraSave});
  panel.SetBtnAddPoint({this, &T::AddPointClick});
}

void VideoEditor::CameraDataChange(const VideoPointCameraData& entry, float snapTime, float damping) {
  auto rounded = [](float value) { return float(RoundHalfEven(value * 100) / 100); };
  BikeSmoothFollowProperty& now = *NowCamSettng;
  now.NowDistance = rounded(entry.CamDistance), now.height = rounded(entry.CamHeight);
  now.lookAtHeight = rounded(entry.CamLookAtHeight), now.offsetAngle = rounded(entry.CamOffsetAngle);
  now.fieldOfView = entry.CamFOV;
  now.distanceSnapTime = snapTime, now.heightDamping = damping;
  ApplyCamera();
}

void VideoEditor::OnClickCamera() {
  CameraDataChange(ui_videoRefPointList->GetVideoPointCameraData(nowPointIndex), 0.2f, 0.1f);
  ui_cameraSettings->InitCamera(*NowCamSettng);
  ui_cameraSettings->SetActive(true);
}

/// What wasn't saved is gone.
void VideoEditor::AddPointClick() {
  CameraDataChange(ui_videoRefPointList->GetVideoPointCameraData(nowPointIndex), 0.2f, 0.1f);
  ui_cameraSettings->SetActive(false);
}

void VideoEditor::CameraSave() {
  const BikeSmoothFollowProperty& now = *NowCamSettng;
  ui_videoRefPointList->UpdatePointCameraData(
      {nowPointIndex, now.NowDistance, now.height, now.lookAtHeight, now.offsetAngle, now.fieldOfView});
  ShowNote(fmt::format("Saved with point {}.", nowPointIndex));
}

void VideoEditor::OnMoved(float Setting::*field, float value, void (UI_CameraSetting::*show)(const std::string&)) {
  (*NowCamSettng).*field = float(RoundHalfEven(value, 2));
  (*ui_cameraSettings.*show)(Format(value, "0.00"));
  ApplyCamera();
}
void VideoEditor::SliderCameraFOV(float value) {
  NowCamSettng->fieldOfView = int(value);
  ui_cameraSettings->SetInputCamFOVValue(std::to_string(int(value)));
  ApplyCamera();
}

void VideoEditor::OnTyped(float Setting::*field, const std::string& text, void (UI_CameraSetting::*show)(float)) {
  const float value = float(RoundHalfEven(ParseNumber(text).value_or(0), 2));
  (*NowCamSettng).*field = value;
  (*ui_cameraSettings.*show)(value);
  ApplyCamera();
}
void VideoEditor::InputCameraFOV(const std::string& text) {
  const int value = NowCamSettng->fieldOfView = ReadWhole(text);
  ui_cameraSettings->SetSliderCamFOVValue(float(value));
  ApplyCamera();
}

// ---- Files

FilmedRoad VideoEditor::GetFilmedRoad() const {
  FilmedRoad road{{}, GetLastFrame()};
  for (int i = 0; i <= GetLastPoint(); ++i) road.distances.push_back(m_playerMove->_ErSmoothRoad.GetAccDistance(i));
  return road;
}

Value VideoEditor::BuildTable(bool withCameras) {
  const auto rows = BuildVideoTable(ui_videoRefPointList->GetPoints(), GetFilmedRoad());
  Log::Info("point:{0} ezp:{1}", rows.size(), GetLastPoint() + 1);
  const Object& camera = m_CameraSetting->GetObject();
  return WriteVideoTable(rows, withCameras, camera.GetPosition(), camera.GetAngles(), videoPlayer->GetFrameRate());
}

/// While the points can't be used, the film goes as before.
void VideoEditor::UseTable() try {
  videoPlayer->LoadNewJson(ToJson(BuildTable(true)));
} catch (const std::runtime_error& fault) {
  ShowNote(fault.what());
}

static void Save(const fs::path& file, const Value& value) {
  fs::create_directories(file.parent_path());
  WriteFile(file, "\uFEFF" + ToIndentedJson(value));
  Log::Info("{}\n存檔完畢", file.string());
}

void VideoEditor::Export(bool withCameras) try {
  Log::Info("AllPoint:{0}", ui_videoRefPointList->CountPoints());
  const Value table = BuildTable(withCameras);
  Save(m_files.TableFile(), table);
  if (!withCameras) Save(m_files.CameraFile(), WriteVideoCameras(ui_videoRefPointList->GetPoints()));
  m_exported = WritePoints();
  ShowNote("Saved as " + fs::relative(m_files.TableFile()).string());
} catch (const std::runtime_error& fault) {
  ShowNote(std::string("Nothing was saved. ") + fault.what());
}

void VideoEditor::UsePoints(VideoPoints points) {
  if (points.points.back().PointNumber > GetLastPoint()) throw std::runtime_error("the file is of a longer road");
  ui_videoRefPointList->SetVideoPointDataList(std::move(points.points));
  ui_videoRefPointList->SetVideoPointCameraDataList(std::move(points.cameras));
}

void VideoEditor::KeepUnsaved() {
  if (!isReady) return;
  const std::string points = WritePoints();
  m_unsaved.Keep(UnsavedName(), points == m_exported ? "" : points);
}

Step VideoEditor::KeepNowAndThen() {
  for (;; co_await Seconds(1)) KeepUnsaved();
}

/// From what an author has exported, else from the table that came with the film.
void VideoEditor::Import(bool withCameras) try {
  const auto table = m_files.ReadTable();
  if (!table) {
    Log::Info("Please import DUZ video data!!");
    return void(ShowNote("This road has no points yet."));
  }
  auto& list = *ui_videoRefPointList;
  VideoPoints points = withCameras ? ReadVideoPoints(*table, list.UsualCamera)
                                   : ReadVideoPoints(*table, ReadFile(m_files.CameraFile()), list.UsualCamera);
  // Where the road has been changed isn't known, but an end stays one.
  const int lastThen = int(FromJson(*table)["Data"].Size()) - 1, longer = GetLastPoint() - lastThen;
  if (int& last = points.points.back().PointNumber; last == lastThen) last = GetLastPoint();
  UsePoints(std::move(points));
  m_exported = WritePoints();
  std::string told = fmt::format("{} points are back.", list.CountPoints());
  if (longer != 0)
    told += fmt::format(" The road is {} points {} now: move those behind the change by as many.", std::abs(longer),
                        longer > 0 ? "longer" : "shorter");
  ShowNote(told);
} catch (const std::runtime_error& fault) {
  ShowNote(std::string("The points stay as they are: ") + fault.what());
}

}  // namespace vorlix
