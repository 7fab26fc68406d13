// A ride on a filmed road: the film takes the place of the land, and the rider is drawn over it.
#include "app/core/GraphicsQuality.h"
#include "app/core/VorlixSystem.h"
#include "app/hud/SmallPanels.h"
#include "app/ride/RideSystem.h"
#include "app/world/film/VideoMove.h"
#include "app/world/routes/AdditiveVideoResource.h"
#include "app/world/routes/VorlixRoute.h"
#include "app/world/scenery/MapTerrainLoadManager.h"
#include "app/world/scenery/TerrainPrefabList.h"
#include "app/world/sky/WorldTime.h"
#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/reflect/Value.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"

namespace vorlix {

constexpr double LongestForFilm = 60;  // seconds

/// The camera looks along the middle of the road. In a narrow window it comes nearer to the rider, who would be out of
/// sight otherwise.
static void PlaceCamera(const RiderMove& rider, float middle) {
  constexpr float Distance = 3.6f, Share = 0.55f;  // metres to the rider; of the way to the window's edge
  const Vec2 screen = Canvas::GetScreenSize();
  const float edge = Distance * std::tan(glm::radians(Camera::GetMain()->FieldOfView / 2)) * Ratio(screen.x, screen.y);
  rider.GetVideoFollow()->SetPosition({std::clamp(middle, -edge * Share, edge * Share), 0, 0});
}

void RideSystem::PrepareFilm() {
  constexpr float Hour = 9;
  m_day->SetRunning(false);
  m_day->SetTime(Hour);
  VorlixQualitySetProcess::Video_ClosePostEffectInVorlixMap();
  Log::Info("影片相關文件載入和初始化");
  m_film = Object::Make("VideoManager").Add<VideoMove>();
  m_film->InitData(m_main->Get<AdditiveVideoResource>()->GetVideoDuzDataInfo());
}

/// Films may have things of their own that stand in them: an event shows its boards there. Nothing that was filmed
/// hides them, so only what's near is drawn.
void RideSystem::StartFilmScenery() {
  const RideSetting& setting = *m_rideSetting;
  if (!C_VorlixMapTerrainLoadManager::CheckVideoTerrain(setting.Route)) return;
  auto& things = m_main->GetOrAdd<TerrainPrefabListManager>();
  things.MoveIndexEven = {this, &RideSystem::GetPathIndex};
  m_main->GetOrAdd<C_VorlixMapTerrainLoadManager>().VideoInit(setting.Route, setting.Offset);
  if (GetKind().HasBoards) things.StartSystem(setting.ControlType, setting.RideID);
  Guard("film", [&] {
    const Value about = FromJson(m_main->Get<AdditiveVideoResource>()->GetVideoAllRoadInfo());
    if (const double reach = about["Reach"].ToNumber(); reach > 0) Camera::GetMain()->FarPlane = float(reach);
  });
}

/// What's on the disk needs no network.
Step RideSystem::OpenFilm() {
  const std::string& route = m_rideSetting->Route;
  const auto& routes = *VorlixSystem::Route;
  const std::string file = routes.GetRouteVideoURL(route);
  auto* panel = m_MainUI->VideoRoute.Get();
  if (!panel) throw std::runtime_error("there's no panel for the film");
  panel->SetActive(true);
  panel->SetVideoPlayer(*m_film->m_video->m_videoPlayer);
  panel->SetCamera(*Camera::GetMain());
  m_film->InitVideo(file.empty() ? routes.GetRouteStreamingURL(route) : file, {panel, &RideUI_VideoRoute::OnCompleted},
                    m_rideSetting->Mode == RouteMode::Loop);
  Log::Info("等待影片準備完成");
  for (Stopwatch waiting; !m_film->isVideoReady; co_await NextFrame())
    if (waiting.Seconds() > LongestForFilm) throw std::runtime_error("the film of " + route + " doesn't come");
  Log::Info("影片準備完成");
  m_film->SetVideoPoint(m_progress->GetPathIndex());
}

/// The rider keeps to his lane; the camera that filmed went along the middle of the road.
void RideSystem::SetFilmCamera() {
  Object& middle = *m_rider->GetVideoFollow();
  PlaceCamera(*m_rider, GetRoad().ToCameraDis);
  Log::Info("VideoRoadCenter: {0}", GetRoad().ToCameraDis);
  m_camera->SetVideoCamera(m_rideSetting->Route);
  m_camera->SetTarget(&middle);
  if (m_film->GetHaveCameraData()) m_film->SetVideoCamera(*m_camera, m_film->PlayCameraIndex);
}

/// Once rider and film have both moved: otherwise they'd be compared a frame apart.
void RideSystem::MoveFilm() {
  const RideFrame& now = *m_now;
  if (m_film && m_rider) PlaceCamera(*m_rider, GetRoad().ToCameraDis);
  if (!m_film || (now.Status != RideStatus::Riding && now.Status != RideStatus::Over)) return;
  m_film->CheckPlaySpeed(now.PathIndex, now.StepThousandths, now.ShownKmh());
}

float RideSystem::GetFilmLead() const { return m_film ? m_film->GetLead(m_now->PathIndex, m_now->StepThousandths) : 0; }

}  // namespace vorlix
