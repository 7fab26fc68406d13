#include "app/ride/RideFilm.h"

#include "app/core/GraphicsQuality.h"
#include "app/core/VorlixSystem.h"
#include "app/hud/RideMainUI.h"
#include "app/hud/SmallPanels.h"
#include "app/hud/riders/RideUI_PlayerInfo.h"
#include "app/ride/RideSystem.h"
#include "app/world/film/AdditiveVideoResource.h"
#include "app/world/film/VideoMove.h"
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
/// sight otherwise. He rides at the right, where the list of riders hangs: his name keeps to the left of that.
void RideFilm::PlaceCamera() {
  constexpr float Distance = 3.6f, Share = 0.55f;        // metres to the rider; of the way to the window's edge
  constexpr float List = 496, Tag = 0.75f, Most = 0.5f;  // units from the window's edge; metres beside the rider
  const Vec2 screen = Canvas::GetScreenSize();
  const float edge = Distance * std::tan(glm::radians(Camera::GetMain()->FieldOfView / 2)) * Ratio(screen.x, screen.y);
  const float middle = std::clamp(m_ride->GetRoad().ToCameraDis, -edge * Share, edge * Share);
  m_ride->GetRider()->GetVideoFollow()->SetPosition({middle, 0, 0});
  const float list = edge * (1 - 2 * List / m_ride->GetMainUI()->Get<Canvas>()->GetSize().x);
  if (auto* tag = m_ride->GetPlayerUI()) tag->SetAside(std::clamp(list - Tag + middle, -Most, 0.f));
}

RideFilm& RideFilm::Begin(RideSystem& ride, Object& main) {
  constexpr float Hour = 9;
  auto& day = *main.Get<WorldTime>();
  day.SetRunning(false);
  day.SetTime(Hour);
  VorlixQualitySetProcess::Video_ClosePostEffectInVorlixMap();
  Log::Info("影片相關文件載入和初始化");
  auto& film = ride.GetObject().Add<RideFilm>();
  film.m_ride = ride, film.m_main = main;
  film.m_film = Object::Make("VideoManager").Add<VideoMove>();
  film.m_film->InitData(main.Get<AdditiveVideoResource>()->GetVideoDuzDataInfo());
  return film;
}

/// Films may have things of their own that stand in them: an event shows its boards there. Nothing that was filmed
/// hides them, so only what's near is drawn.
void RideFilm::StartScenery() {
  const RideSetting& setting = m_ride->GetSetting();
  if (!C_VorlixMapTerrainLoadManager::CheckVideoTerrain(setting.Route)) return;
  auto& things = m_main->GetOrAdd<TerrainPrefabListManager>();
  things.MoveIndexEven = {m_ride.Get(), &RideSystem::GetPathIndex};
  m_main->GetOrAdd<C_VorlixMapTerrainLoadManager>().VideoInit(setting.Route, setting.Offset);
  if (m_ride->GetKind().HasBoards) things.StartSystem(setting.ControlType, setting.RideID);
  Guard("film", [&] {
    const Value about = FromJson(m_main->Get<AdditiveVideoResource>()->GetVideoAllRoadInfo());
    if (const double reach = about["Reach"].ToNumber(); reach > 0) Camera::GetMain()->FarPlane = float(reach);
  });
}

/// What's on the disk needs no network.
Step RideFilm::Open() {
  const RideSetting& setting = m_ride->GetSetting();
  const std::string& route = setting.Route;
  const auto& routes = *VorlixSystem::Route;
  const std::string file = routes.GetRouteVideoURL(route);
  auto* panel = m_ride->GetMainUI()->VideoRoute.Get();
  if (!panel) throw std::runtime_error("there's no panel for the film");
  panel->SetActive(true);
  panel->SetVideoPlayer(*m_film->m_video->m_videoPlayer);
  panel->SetCamera(*Camera::GetMain());
  m_film->InitVideo(file.empty() ? routes.GetRouteStreamingURL(route) : file, {panel, &RideUI_VideoRoute::OnCompleted},
                    setting.Mode == RouteMode::Loop);
  Log::Info("等待影片準備完成");
  for (Stopwatch waiting; !m_film->isVideoReady; co_await NextFrame())
    if (waiting.Seconds() > LongestForFilm) throw std::runtime_error("the film of " + route + " doesn't come");
  Log::Info("影片準備完成");
  ShowPlace();
}

void RideFilm::ShowPlace() { m_film->SetVideoPoint(m_ride->GetFrame().PathIndex); }
void RideFilm::Pause() { m_film->VideoPause(); }
void RideFilm::Play() { m_film->VideoPlay(); }

/// The rider keeps to his lane; the camera that filmed went along the middle of the road.
void RideFilm::SetCamera() {
  const RiderMove& rider = *m_ride->GetRider();
  BikeSmoothFollow& camera = *m_ride->GetCamera();
  PlaceCamera();
  Log::Info("VideoRoadCenter: {0}", m_ride->GetRoad().ToCameraDis);
  camera.SetVideoCamera(m_ride->GetSetting().Route);
  camera.SetTarget(rider.GetVideoFollow());
  if (m_film->GetHaveCameraData()) m_film->SetVideoCamera(camera, m_film->PlayCameraIndex);
}

void RideFilm::OnFixedStep() {
  auto* camera = m_ride->GetCamera();
  if (camera && m_film->GetHaveCameraData()) m_film->SetVideoCamera(*camera, m_ride->GetFrame().PathIndex);
}

/// Once rider and film have both moved: otherwise they'd be compared a frame apart.
void RideFilm::OnLateFrame() {
  const RideFrame& now = m_ride->GetFrame();
  if (m_ride->GetRider()) PlaceCamera();
  if (now.Status == RideStatus::Riding || now.Status == RideStatus::Over)
    m_film->CheckPlaySpeed(now.PathIndex, now.StepThousandths, now.ShownKmh());
}

float RideFilm::GetFilmLead() const {
  const RideFrame& now = m_ride->GetFrame();
  return m_film->GetLead(now.PathIndex, now.StepThousandths);
}

void RideFilm::Describe(Description<RideFilm>& type) { type.Offers<&RideFilm::GetFilmLead>(); }
static const Registered<RideFilm> registered;

}  // namespace vorlix
