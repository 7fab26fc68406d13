/*
 * Keeps a film in step with a rider whose place comes as a point and thousandths of the way to the
 * next. Places are first brought onto the table, then compared with the picture on show, and the
 * gap decides between a jump and a gentle change of rate. On a loop, film and rider may be on
 * different sides of the lap's end, which the comparison allows for. InitData has to come before
 * InitVideo, because it creates the player that the rest uses. The follow camera is given new
 * settings as the rider comes to the points that have them.
 */
#include "app/world/film/VideoMove.h"

#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

constexpr int MostBehind = 1000;  // pictures: playing on would take too long to catch up

void VideoMove::InitData(std::string_view text) {
  m_video = GetObject().GetOrAdd<C_Video>();
  m_video->LoadNewJson(text);
}

void VideoMove::InitVideo(const std::string& path, Action<int, int> onCompleted, bool isLoop) {
  m_onCompleted = std::move(onCompleted);
  m_isLoop = isLoop;
  isVideoReady = false;
  // The listeners are in place before the film is opened, so that none of its events is missed.
  m_video->SetSizeChangedAction(m_onCompleted);
  m_video->PrepareCompleted({this, &VideoMove::OnFilm});
  m_video->SetRouteVideo(path);
}

void VideoMove::OnFilm(FilmEvent event) {
  switch (event) {
    case FilmEvent::ReadyToPlay:
      // It starts playing but is held at rate 0 until the rider's speed sets another.
      m_video->VideoPlay();
      m_video->SetPlaybackRate(0);
      isVideoReady = true;
      break;
    case FilmEvent::FirstFrame:
      m_onCompleted(m_video->VideoWidth(), m_video->VideoHeight());
      break;
    // C_Video passes the new size to the same action, so nothing is left to do here.
    case FilmEvent::SizeChanged:
      break;
    case FilmEvent::Finished:
      if (!m_isLoop) break;
      Log::Info("FinishedPlaying to rewind");
      m_video->m_videoPlayer->Rewind();
      m_video->VideoPlay();
      break;
  }
}

VideoMove::Place VideoMove::ToFilm(int point, int step) const {
  const int count = m_video->GetPointCount();
  // Of 80 points, point 85 becomes 5 on a loop. Without a loop it becomes the last point, with no
  // step beyond it.
  if (point < count) return {std::max(point, 0), step};
  return m_isLoop ? Place{point % count, step} : Place{count - 1, 0};
}

void VideoMove::SetVideoPoint(int point) {
  const int row = ToFilm(point, 0).row;
  m_video->SetVideoPoint(row, false);
  PlayCameraIndex = row;
  // After a jump the camera of an earlier stretch no longer fits, so SetVideoCamera has to search
  // backwards again.
  m_hasCamera = false;
}

void VideoMove::ChangePlayer(int point, int step, float speedKmh) {
  const Place place = ToFilm(point, step);
  m_video->SetVideoPoint(place.row, place.step, false);
  m_video->SetPlaybackRateByPoint(place.row, speedKmh / 3.6f);
}

int64_t VideoMove::GetFramesBehind(Place rider) const {
  const int64_t behind = m_video->GetFrame(rider.row, rider.step) - m_video->GetVideoFrameToTime(),
                lap = m_video->GetLapFrames();
  // More than half a lap apart means that the lap's end lies between them. With a lap of 2000, a
  // rider at picture 10 and a film at 1990 differ by -1980, which becomes 20.
  if (!m_isLoop || std::abs(behind) * 2 <= lap) return behind;
  return behind < 0 ? behind + lap : behind - lap;
}

float VideoMove::GetLead(int point, int step) const {
  // The sign turns round: 20 pictures behind at 30 per second are a lead of about -0.67 s.
  return -Ratio(float(GetFramesBehind(ToFilm(point, step))), m_video->FrameRate);
}

void VideoMove::CheckPlaySpeed(int point, int step, float speedKmh) {
  const Place rider = ToFilm(point, step);
  const int64_t behind = GetFramesBehind(rider);
  // Who rides faster than the film can be played takes it along.
  const bool isTooFast = m_video->GetRateAt(rider.row, speedKmh / 3.6f) > C_Video::MAX_PLAYBACK_RATE;
  // 1000 pictures are about 33 s at 30 per second. A jump ends the call, so the rate stays as it
  // was.
  if (std::abs(behind) > MostBehind || isTooFast) return m_video->SetVideoPoint(rider.row, rider.step, false);
  // Around the end of a lap one of both may have begun the next lap already.
  const int64_t plain = m_video->GetFrame(rider.row, rider.step) - m_video->GetVideoFrameToTime();
  // The corrected gap differs from the plain one by a lap or not at all, and its direction tells
  // who began the next lap. In the example of 20 against -1980 it's the rider, so 1.
  const int lapsAhead = behind > plain ? 1 : behind < plain ? -1 : 0;
  m_video->SetPlaybackRateByPlayerNetPoint(rider.row, speedKmh / 3.6f, m_video->GetDistance(rider.row, rider.step),
                                           lapsAhead, m_isLoop);
}

// ---- The camera

void VideoMove::SetVideoCamera(BikeSmoothFollow& camera, int currentIndex) {
  const int row = ToFilm(currentIndex, 0).row, count = m_video->GetPointCount();
  if (row != PlayCameraIndex) return;
  // The next point is now awaited, and further calls at this one return early.
  PlayCameraIndex = (row + 1) % count;
  VideoPointCameraData data = m_video->GetVideoCameraData(row);
  // On the first call after a jump the setting may come from any earlier point, going back past
  // the start of the table if need be. Later a point without one changes nothing.
  if (!std::exchange(m_hasCamera, true))  // a ride may begin anywhere
    for (int back = 1; data.CamFOV == 0 && back < count; ++back)
      data = m_video->GetVideoCameraData((row + count - back) % count);
  if (data.CamFOV == 0) return;
  Log::Info("SetCamera");
  CameraDataChange(data);
  camera.StartVideoEditor();
  camera.SetVideoSetting(NowCamSettng);
}

void VideoMove::CameraDataChange(const VideoPointCameraData& data) {
  // Rounds to two decimals, and a tie goes to the even digit.
  auto rounded = [](float value) { return float(RoundHalfEven(value, 2)); };
  BikeSmoothFollowProperty& now = *NowCamSettng;
  now.NowDistance = rounded(data.CamDistance), now.height = rounded(data.CamHeight);
  now.lookAtHeight = rounded(data.CamLookAtHeight), now.offsetAngle = rounded(data.CamOffsetAngle);
  now.distanceSnapTime = 0.5f, now.heightDamping = 0.1f;
  now.fieldOfView = data.CamFOV;
}

void VideoMove::Describe(Description<VideoMove>& type) {
  using T = VideoMove;
  type.Offers<&T::isVideoReady, &T::PlayCameraIndex, &T::GetLead, &T::SetVideoPoint, &T::ChangePlayer, &T::VideoPlay,
              &T::VideoPause, &T::GetHaveCameraData>();
}
static const Registered<VideoMove> registered;

}  // namespace vorlix
