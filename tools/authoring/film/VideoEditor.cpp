#include "tools/authoring/film/VideoEditor.h"

#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "tools/authoring/route/MoveRoderProcess.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {

// ---- Set-up

void VideoEditor::OnCreated() {
  videoPlayer = GetObject().Add<C_Video>();
  ui_videoEditor->SetBtnSwitch({this, &VideoEditor::OnSwitchClick});
  ui_videoEditor->SetBtnLine({this, &VideoEditor::OnLineClick});
  m_stops->Clicked.Add({this, &VideoEditor::OnSwitched, &VideoEditor::UseStop});
  m_cubes->Clicked.Add({this, &VideoEditor::OnSwitched, &VideoEditor::OpenCube});
  m_roads->Clicked.Add({this, &VideoEditor::OnSwitched, &VideoEditor::OpenRoad});
  // The template shows samples; the first line is the pattern.
  m_link->GetObject().SetParent(&GetObject());
  m_link->SetActive(false);
  m_links->DestroyChildren();
  for (auto* picture : {&m_film, &m_filmBehind, &m_road, &m_roadBefore}) (*picture)->SetTexture(nullptr);
  m_note->GetObject().GetParent()->SetActive(false);
}

void VideoEditor::Begin(MoveRoderProcess& player) {
  m_playerMove = player;
  player.Speed = 0;
  const std::string route = m_files.Route = player.GetRouteID();
  Log::Info("Route ID:{}", route);
  ui_videoEditor->SetTitle(LanguageManager::Instance().GetRouteTitle(route));
  m_profile->SetTexture(VorlixSystem::Resource->GetTexture("white_low_slopeLine_" + route));

  m_CameraSetting = player.m_camera;
  CamSettng = std::make_shared<BikeSmoothFollowProperty>(m_CameraSetting->GetCameraSetting(route));
  NowCamSettng = std::make_shared<BikeSmoothFollowProperty>(*CamSettng);
  m_CameraSetting->StartVideoEditor();
  ApplyCamera();
  SetPlayerCameraMask(NowMode);
  ui_player->SetSliderMaxValue(GetLastPoint());
  UIDataUpdate();
  ui_videoRefPointList->SetTextNowPointIndex(0);
  LoadScenesEnd();
}

/// The points can be made once the film's length is known.
Step VideoEditor::LoadScenesEnd() {
  constexpr double ToRead = 30, Always = 1e9;  // seconds
  const auto giveUp = [this](const std::string& why) {
    ShowNote(why, Always);
    for (auto* control : GetObject().GetAllBelow<Selectable>(true)) control->SetInteractable(false);
  };
  const std::string film = m_files.FindFilm();
  if (film.empty()) {
    giveUp(fmt::format("There's no film of this road. Put one into {}, or make one: tools/film/film {}",
                       fs::relative(M_RouteBase::Folder).string(), m_files.Route));
    co_return;
  }
  videoPlayer->SetRouteVideo(film);
  co_await Until([this] { return videoPlayer->VideoWidth() > 0 || !videoPlayer->GetFault().empty(); });
  if (!videoPlayer->GetFault().empty()) {
    giveUp("The film can't be shown: " + videoPlayer->GetFault());
    co_return;
  }
  isReady = true;
  const float shape = Ratio(float(videoPlayer->VideoWidth()), float(videoPlayer->VideoHeight()));
  for (auto* picture : {&m_film, &m_filmBehind, &m_road, &m_roadBefore})
    (*picture)->GetObject().GetParent()->Get<AspectFitter>()->Set(AspectFitter::Mode::FitInParent, shape);
  for (auto* film : {&m_film, &m_filmBehind}) (*film)->SetTexture(videoPlayer->m_videoPlayer->GetPicture());

  ui_video->SetSliderMaxValue(GetLastFrame());
  Log::Info("最大Frame:{0}", GetLastFrame());
  auto& list = *ui_videoRefPointList;
  list.UsualCamera = {0,
                      CamSettng->NowDistance,
                      CamSettng->height,
                      CamSettng->lookAtHeight,
                      CamSettng->offsetAngle,
                      CamSettng->fieldOfView};
  list.Init();
  list.AddData(GetLastPoint(), GetLastFrame());
  list.ChangePage(1);
  list.Choose(0);
  WireBars(), WireList(), WireCamera();
  OnPointsChanged();
  GoToFrame(0);
  m_exported = WritePoints();
  if (m_unsaved.Take(UnsavedName(), [this](const std::string& text) { UsePoints(ReadVideoPoints(text)); }))
    ShowNote("These points weren't exported the last time.", ToRead);
  else if (fs::exists(m_files.TableFile()))
    ShowNote("This road has points from before. \"Import\" brings them back.", ToRead);
  else
    ShowNote(
        "Drag the road to something there's only one of: the film comes along. Make both match, then record a point.",
        ToRead);
  FramePlay();
  KeepNowAndThen();
  Log::Info("LoadScenesEnd()");
}

void VideoEditor::WireBars() {
  ui_videoEditor->SetBtnRecord({this, &VideoEditor::OnRecordClick});
  ui_video->SetBtnPlay({this, &VideoEditor::OnClickPlayButton, true});
  ui_player->SetBtnPlay({this, &VideoEditor::OnClickPlayButton, false});
  using T = VideoEditor;
  ui_video->SetBtnPrevious({this, &T::OnClickVideoPreviousAction, 1});
  ui_video->SetBtnNext({this, &T::OnClickVideoNextAction, 1});
  ui_video->SetBtnPreviousX({this, [this] { OnClickVideoPreviousAction(ui_video->GetMultiple()); }});
  ui_video->SetBtnNextX({this, [this] { OnClickVideoNextAction(ui_video->GetMultiple()); }});
  ui_video->SetSliderVideo({this, &T::OnChangeSliderValue});
  ui_video->SetSliderAction({}, {this, &T::PointerDownAction}, {});
  ui_player->SetBtnPrevious({this, &T::OnClickPreviousAction, 1});
  ui_player->SetBtnNext({this, &T::OnClickNextAction, 1});
  ui_player->SetBtnPreviousX({this, [this] { OnClickPreviousAction(ui_player->GetMultiple()); }});
  ui_player->SetBtnNextX({this, [this] { OnClickNextAction(ui_player->GetMultiple()); }});
  ui_player->SetSliderVideo({this, &T::OnPlayerChangeSliderValue});
  ui_player->SetSliderAction({this, &T::PlayerPointerUpAction}, {this, &T::PlayerPointerDownAction}, {});
}

int VideoEditor::GetLastPoint() const { return m_playerMove->_ErSmoothRoad.AllPointCount() - 1; }

// ---- Playing

/// Each bar plays from where it is, and the other one joins it. Paused, both stand at a point of the road.
void VideoEditor::OnClickPlayButton(bool isFilm) {
  const int frame = GetFrameOfPoint();
  SetPlaying(!isVideoPlay);
  if (!isVideoPlay) return GoToData(m_currentIndex, frame);
  const auto& rows = videoPlayer->m_frameData;
  if (rows.empty()) return;
  const int64_t expected = rows.at(size_t(m_currentIndex)).frame;
  if (std::abs(expected - frame) < videoPlayer->FrameRate) return;  // what an author is trying out
  if (!isFilm) return GoToFrame(int(expected));
  const auto next = std::ranges::upper_bound(rows, frame, {}, &DUZVideoData::frame);
  GoToPoint(int(next - rows.begin()) - 1);
}

/// What the film showed when the rider passed the last point: he may have gone on since.
int VideoEditor::GetFrameOfPoint() const {
  const int frame = int(videoPlayer->GetVideoFrame()), step = m_playerMove->_RiderMove->GetStep();
  if (!isVideoPlay || m_currentIndex >= videoPlayer->GetPointCount()) return frame;
  return frame - int(videoPlayer->GetFrame(m_currentIndex, step) - videoPlayer->GetFrame(m_currentIndex, 0));
}

/// The film goes as the points say now, and the rider at an even speed.
void VideoEditor::SetPlaying(bool isPlaying) {
  if (isPlaying == isVideoPlay) return;
  if (isPlaying) UseTable();
  isVideoPlay = isPlaying;
  isPlaying ? videoPlayer->VideoPlay() : videoPlayer->VideoPause();
  m_playerMove->Speed = isPlaying ? m_playerSpeed : 0;
  for (auto* bar : {&ui_video, &ui_player}) (*bar)->SetPlayState(isPlaying);
}

void VideoEditor::OnFixedStep() {
  if (!isReady || !isVideoPlay) return;
  ShowFilmBar(int(videoPlayer->GetVideoFrame()));
  ShowRiderBar(std::min(m_playerMove->GetNowCurrentIndex(), GetLastPoint()));
  if (m_currentIndex == GetLastPoint()) return SetPlaying(false);
  m_playerMove->Speed = m_playerSpeed;
  if (m_currentIndex < videoPlayer->GetPointCount() && !ui_cameraSettings->IsActive())
    CameraDataChange(videoPlayer->GetVideoCameraData(m_currentIndex), 0.5f, 0.1f);
  CheckStopPoint();
}

/// Once a frame, as in a ride: the film is where the rider is.
Step VideoEditor::FramePlay() {
  for (;; co_await NextFrame())
    if (isVideoPlay) CheckPlaySpeed();
}

void VideoEditor::CheckPlaySpeed() {
  if (m_currentIndex >= videoPlayer->GetPointCount()) return;
  const float metres = videoPlayer->GetDistance(m_currentIndex, m_playerMove->_RiderMove->GetStep());
  videoPlayer->SetPlaybackRateByPlayerNetPoint(m_currentIndex, m_playerMove->Speed / 3.6f, metres, 0, false);
}

/// The first reference point that lies ahead of this point of the road.
void VideoEditor::GetStopPoint(int point) {
  StopPoint = ListIndex = -1;
  const VideoPoints& points = ui_videoRefPointList->GetPoints();
  for (size_t i = 0; i < points.points.size() && StopPoint < 0; ++i)
    if (!points.IsEmpty(i) && points.points[i].PointNumber > point)
      StopPoint = points.points[i].PointNumber, ListIndex = int(i);
}

/// Tells how far the film is off there, or waits for the author with the point's own picture.
void VideoEditor::CheckStopPoint() {
  if (StopPoint < 0 || m_currentIndex < StopPoint) return;
  const int row = ListIndex;
  const int64_t frame = ui_videoRefPointList->GetVideoPointDataList().at(size_t(row)).Frame;
  Log::Info("Point: {0} Frame差值: {1}", StopPoint, frame - videoPlayer->GetVideoFrame());
  UseStop ? OnRowPressed(row) : GetStopPoint(m_currentIndex);
}

// ---- The film's bar

void VideoEditor::ShowFilmBar(int frame) {
  isShowing = true;
  ui_video->SetSliderNowValue(frame);
  isShowing = false;
  ui_video->SetTextLeft(fmt::format("Frame: <color=#FF0000>{}</color> / {}", frame, GetLastFrame()));
  ui_video->SetTextRight(videoPlayer->GetVideoTimeToString() + "/" + videoPlayer->GetVideoAllTimeToString());
}

void VideoEditor::GoToFrame(int frame) {
  frame = std::clamp(frame, 0, GetLastFrame());
  videoPlayer->SetVideoFrame(frame, true);
  ShowFilmBar(frame);
}

void VideoEditor::OnChangeSliderValue(float value) {
  if (!isShowing) GoToFrame(int(value));
}

// ---- The rider's

void VideoEditor::ShowRiderBar(int point) {
  isShowing = true;
  ui_player->SetSliderNowValue(point);
  isShowing = false;
  m_currentIndex = point;
  ui_player->SetTextLeft(fmt::format("DUZ: <color=#0000FF>{}</color> / {}", point, GetLastPoint()));
  ui_player->SetTextRight(Format(m_playerMove->_ErSmoothRoad.GetAccDistance(point) / 1000, "0.00") + " km");
}

void VideoEditor::GoToPoint(int point) {
  point = std::clamp(point, 0, GetLastPoint());
  ShowRiderBar(point);
  m_playerMove->SetPlayerPos(point);
  GetStopPoint(point);
}

void VideoEditor::OnPlayerChangeSliderValue(float value) {
  if (!isShowing) GoToPoint(int(value));
}

/// The film comes to where it should be by the points that are there: what's left to do is to make it match.
void VideoEditor::PlayerPointerUpAction() {
  UseTable();
  if (m_currentIndex < videoPlayer->GetPointCount()) GoToFrame(int(videoPlayer->GetFrame(m_currentIndex, 0)));
}

// ---- Both

void VideoEditor::GoToData(int point, int frame) {
  SetPlaying(false);
  GoToFrame(frame);
  GoToPoint(point);
}

void VideoEditor::OnFrame() {
  if (!m_playerMove) return;
  FitPictures();
  if (OpenCube != nowOpenCube || OpenRoad != nowOpenRoad) SwitchLayer(OpenCube, OpenRoad);
}

void VideoEditor::OnDestroyed() {
  if (m_CameraSetting) m_CameraSetting->Get<Camera>()->Picture.reset();
}

void VideoEditor::Describe(Description<VideoEditor>& type) {
  using T = VideoEditor;
  type.Offers<&T::OpenCube, &T::OpenRoad, &T::UseStop, &T::m_playerSpeed, &T::GoToData>();
}
static const Registered<VideoEditor> registered;

}  // namespace vorlix
