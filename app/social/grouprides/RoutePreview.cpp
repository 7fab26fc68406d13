#include "app/social/grouprides/RoutePreview.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/ui/pictures/ElevationPicture.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

void RoutePreview::ShowRoute(const std::string& id, DisplayMode display) {
  m_ChartTool->SetActive(false);
  m_map->SetActive(true);
  m_fetcher->Show(id, display);
  const auto route = VorlixSystem::Route->GetRoute(id);
  m_hillImage->SetActive(route != nullptr);
  if (route) ShowHill(*route);
}

/// Drawn from the road; while that isn't here, a picture that the app has of each route.
void RoutePreview::ShowHill(const RouteData& route) {
  const RouteV2& info = route.Info.Route;
  const std::string text = route.GetJsonText();
  const bool isDrawn = !text.empty() && Guard("profile of " + route.ID, [&] {
    ErSmoothRoad road;
    road.LoadJson(text, 0, 0, 0, 0);
    const auto profile = Utility::GenGradeLineData(road, road.GetSegmentPoint(0), road.GetFinishPoint(0, -1, 1));
    const Vec2 size = m_hillImage->GetObject().Get<RawImage>()->GetRectangle().GetSize();
    m_hillImage->Show(DrawEleWhite(profile, int(size.x), int(size.y), 0, 0.6f), profile, info);
  });
  if (isDrawn) return;
  const float height = std::max(info.ElevationMax - info.ElevationMin, 50.f);
  m_hillImage->Show(VorlixSystem::Resource->GetTexture("white_low_slopeLine_" + route.ID),
                    {.MinEle = info.ElevationMin - 0.2f * height, .EleRange = 1.2f * height}, info);
}

void RoutePreview::ShowLesson(const LessonInfo& lesson) {
  m_fetcher->Stop();
  m_map->SetActive(false);
  m_hillImage->SetActive(false);
  m_ChartTool->SetActive(true);
  m_ChartTool->SetSteps(WorkoutDrawing::StepsOf(lesson, 0));
}

void RoutePreview::Describe(Description<RoutePreview>& type) {
  using T = RoutePreview;
  type.Offers<&T::ShowRoute, &T::ShowLesson, &T::IsHere, &T::IsDownloading, &T::SetHereEvent, &T::Leave>();
}
static const Registered<RoutePreview> registered;

}  // namespace vorlix
