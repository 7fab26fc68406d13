#include "app/social/grouprides/GroupRidePage.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/training/Ftp.h"
#include "app/ui/pictures/ElevationPicture.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

// ---- A route by its id

/// Drawn from the road; while that isn't here, a picture that the app has of each route.
static void ShowProfile(RouteHill& hill, const RouteData& route) {
  const RouteV2& info = route.Info.Route;
  const std::string text = route.GetJsonText();
  const bool isDrawn = !text.empty() && Guard("profile of " + route.ID, [&] {
    ErSmoothRoad road;
    road.LoadJson(text, 0, 0, 0, 0);
    const auto profile = Utility::GenGradeLineData(road, road.GetSegmentPoint(0), road.GetFinishPoint(0, -1, 1));
    const Vec2 size = hill.Get<RawImage>()->GetRectangle().GetSize();
    hill.Show(DrawEleWhite(profile, int(size.x), int(size.y), 0, 0.6f), profile, info);
  });
  if (isDrawn) return;
  const float height = std::max(info.ElevationMax - info.ElevationMin, 50.f);
  hill.Show(VorlixSystem::Resource->GetTexture("white_low_slopeLine_" + route.ID),
            {.MinEle = info.ElevationMin - 0.2f * height, .EleRange = 1.2f * height}, info);
}

void GroupRidePage::PreviewRoute(const std::string& id, DisplayMode display) {
  m_fetcher->Show(id, display);
  if (const auto route = VorlixSystem::Route->GetRoute(id))
    ShowProfile(*m_hillImage, *route);
  else
    CleanSgIcon();
}

// ---- The map, and what is said over it

void GroupRidePage::SetMapBoxTexture(TexturePtr map, bool /*isMatch*/) {
  m_ImgMapView->SetMapActive(true);
  m_ImgMapView->SetMapView(std::move(map), true);
}

void GroupRidePage::SetDownloadMsg(const std::string& text) {
  if (!text.empty()) m_downloadArea->SetActive(true);
  m_ImgMapView->SetResourceMessage(text, TextScale());
}
void GroupRidePage::OpenDownloadProgress(bool isOpen, float share) {
  m_ImgMapView->SetResourceProgressActive(isOpen);
  if (!isOpen) return;
  m_downloadArea->SetActive(true);
  SetDownloadProgress(share);
}
void GroupRidePage::SetBtnDownloadEven(bool isOpen, Action<> action) {
  m_ImgMapView->SetResourceBtnEvent(std::move(action));
  OpenBtnDownload(isOpen);
}
void GroupRidePage::OpenBtnDownload(bool isOpen) {
  if (isOpen) m_downloadArea->SetActive(true);
  m_ImgMapView->ShowResourceBtn(isOpen);
}
void GroupRidePage::ShowBlackImage(bool isShown) {
  if (isShown) m_downloadArea->SetActive(true);
  m_downloadArea->SetEnabled(isShown);
}

// ---- The workout

void GroupRidePage::SetChart(const LessonInfo& lesson) { SetChart(lesson, TrainingFtp()); }

void GroupRidePage::Describe(Description<GroupRidePage>& type) {
  using T = GroupRidePage;
  type.Offers<&T::InitBtnBack, &T::GetScrollViewHeight, &T::Close, &T::PreviewRoute, &T::IsRouteHere, &T::IsDownloading,
              &T::SetHereEvent, &T::LeavePreview, &T::SetHillImage, &T::SetSectionDataToUI, &T::SetFinalSectionDataToUI,
              &T::SetItemIcon, &T::SetFinalIcon, &T::CleanSgIcon, &T::GetMapViewSize, &T::SetMapBoxTexture,
              &T::ShowInitMap, &T::SetDownloadMsg, &T::OpenDownloadProgress, &T::SetDownloadProgress,
              &T::SetBtnDownloadEven, &T::OpenBtnDownload, &T::SetBtnDownloadText, &T::ShowBlackImage>();
  type.Operation("_CreateDot", &T::CreateDot);
  type.Operation("SetChart", static_cast<void (T::*)(const LessonInfo&)>(&T::SetChart));
  type.Operation("SetChart", static_cast<void (T::*)(const LessonInfo&, int)>(&T::SetChart));
}

}  // namespace vorlix
