// How film and road are seen: beside each other or one over the other, with what belongs together.
#include "engine/stage/Stage.h"
#include "engine/ui/Canvas.h"
#include "tools/authoring/film/VideoEditor.h"
#include "tools/authoring/route/MoveRoderProcess.h"
#include "tools/authoring/route/RoadStrip.h"
#include "tools/routes/scene/DebugDraw.h"

namespace vorlix {

void VideoEditor::OnSwitchClick() {
  NowMode = NowMode == VideoViewMode::Mixed ? VideoViewMode::Separate : VideoViewMode::Mixed;
  m_separate->SetActive(NowMode == VideoViewMode::Separate);
  m_mixed->SetActive(NowMode == VideoViewMode::Mixed);
  SetPlayerCameraMask(NowMode);
}

void VideoEditor::OnLineClick() {
  OpenLine = !OpenLine;
  for (auto* lines : {&m_filmLines, &m_roadLines, &m_mixedLines, &m_links}) (*lines)->SetActive(OpenLine);
}

/// Over the film only the rider is seen, as in a ride. The film's bar makes room for the larger picture.
void VideoEditor::SetPlayerCameraMask(VideoViewMode mode) {
  constexpr float BelowRiderBar = -390;
  Camera& camera = *m_CameraSetting->Get<Camera>();
  Rectangle& bar = Rectangle::AddTo(ui_video->GetObject());
  if (mode == VideoViewMode::Mixed) {
    m_playerMove->GetObject().SetLayerOfAll(AvatarLayer);  // his clothes came later
    camera.Background = Colour{0, 0, 0, 0};
    SwitchLayer(nowOpenCube, nowOpenRoad);
    videoUiPos = bar.GetLocalPosition();
    bar.SetLocalPosition({videoUiPos.x, BelowRiderBar});
  } else {
    camera.Background.reset();
    camera.Layers = ~(1u << RoadStrip::Layer);  // the land has its own
    if (videoUiPos != Vec2(0)) bar.SetLocalPosition(videoUiPos);
  }
}

/// The button of what's on has an edge.
void VideoEditor::OnSwitched(bool VideoEditor::*setting) {
  this->*setting = !(this->*setting);
  for (auto& [button, isOn] : {std::pair(&m_stops, UseStop), {&m_cubes, OpenCube}, {&m_roads, OpenRoad}})
    (*button)->Get<Image>()->SetEdge(isOn ? 4 : 2, Style::GetColour(isOn ? "accent" : "line"));
}

void VideoEditor::SwitchLayer(bool cube, bool road) {
  nowOpenCube = cube, nowOpenRoad = road;
  if (NowMode != VideoViewMode::Mixed) return;
  uint32_t layers = 1u << AvatarLayer;
  if (road) layers |= 1u << RoadStrip::Layer;
  if (cube) layers |= 1u << M_DrawCube::RoadsPoint;
  m_CameraSetting->Get<Camera>()->Layers = layers;
}

/// The camera draws as many pixels as are shown, whatever the window's size is. The film needs no more either.
void VideoEditor::FitPictures() {
  constexpr int Samples = 4;
  const RawImage& shown = NowMode == VideoViewMode::Mixed ? *m_roadBefore : *m_road;
  const Vec2 size = shown.GetRectangle().GetSize() * GetObject().GetAbove<Canvas>()->GetPixelsPerUnit();
  const int width = std::max(int(size.x), 16), height = std::max(int(size.y), 16);
  if (m_Avatar && m_Avatar->Width() == width && m_Avatar->Height() == height) return;
  m_Avatar = std::make_shared<RenderTarget>(width, height, Samples);
  m_CameraSetting->Get<Camera>()->Picture = m_Avatar;
  for (auto* picture : {&m_road, &m_roadBefore}) (*picture)->SetTexture(m_Avatar->Picture());
  const bool isSmaller = width < videoPlayer->VideoWidth();
  videoPlayer->m_videoPlayer->SetPictureSize(isSmaller ? width : 0, isSmaller ? height : 0);
}

/// From the film's bar to the road's, for each point.
void VideoEditor::ShowLinks() {
  const VideoPoints& points = ui_videoRefPointList->GetPoints();
  m_links->DestroyChildren();
  auto add = [&](size_t row) {
    if (row >= points.points.size() || points.IsEmpty(row)) return;
    const bool isChosen = int(row) == nowPointIndex;
    const auto& [index, point, frame] = points.points[row];
    auto share = [](int part, int all) { return std::clamp(Ratio(float(part), float(all)), 0.f, 1.f); };
    auto& line = *m_link->GetObject().Copy(m_links.Get()).Get<Polyline>();
    line.SetActive(true);
    line.SetPoints({{share(frame, GetLastFrame()), 1}, {share(point, GetLastPoint()), 0}});
    line.SetWidth(isChosen ? 5 : 3);
    Colour muted = Style::GetColour("muted");
    muted.a = 0.6f;
    line.SetColour(isChosen ? Style::GetColour("accent") : muted);
  };
  for (size_t row = 0; row < points.points.size(); ++row)
    if (int(row) != nowPointIndex) add(row);
  add(size_t(nowPointIndex));  // over the others
}

Step VideoEditor::ShowNote(std::string text, double seconds) {
  const int note = ++m_notes;
  m_note->SetText(text);
  m_note->GetObject().GetParent()->SetActive(true);
  co_await Seconds(seconds);
  if (note == m_notes) m_note->GetObject().GetParent()->SetActive(false);
}

}  // namespace vorlix
