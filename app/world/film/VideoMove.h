// Keeps a film where its rider is.
#pragma once
#include "app/world/cameras/BikeSmoothFollow.h"
#include "app/world/film/C_Video.h"

namespace vorlix {

/// The ride's hand on the film. It's on the same object as its `C_Video`.
class VideoMove : public Component {
 public:
  Ref<C_Video> m_video;
  std::shared_ptr<BikeSmoothFollowProperty> NowCamSettng = std::make_shared<BikeSmoothFollowProperty>();
  bool isVideoReady = false;
  int PlayCameraIndex = 0;  // the point whose camera comes next

  /// The table of the film's points. Raises std::runtime_error when it's broken.
  void InitData(std::string_view text);
  /// The film's file or address. `onCompleted` hears how large its pictures are.
  void InitVideo(const std::string& path, Action<int, int> onCompleted, bool isLoop);
  /// Shows that point of the road at once; on a loop it counts on, lap after lap.
  void SetVideoPoint(int point);
  /// The same, and from there on as fast as somebody rides.
  void ChangePlayer(int point, int step, float speedKmh);
  void SetPlaybackRate(float rate) { m_video->SetPlaybackRate(rate); }
  /// Each frame of a ride: the film goes as fast as he does.
  void CheckPlaySpeed(int point, int step, float speedKmh);
  void VideoPlay() { m_video->VideoPlay(); }
  void VideoPause() { m_video->VideoPause(); }
  /// How many seconds of the film it's ahead of this place.
  float GetLead(int point, int step) const;

  // ---- Films may say from where the rider is looked at: from one point on until the next that says so
  bool GetHaveCameraData() const { return m_video && m_video->haveCameraSetting; }
  void SetVideoCamera(BikeSmoothFollow& camera, int currentIndex);
  void CameraDataChange(const VideoPointCameraData& data);
  void SetCamera(std::shared_ptr<BikeSmoothFollowProperty> property) { NowCamSettng = std::move(property); }

  static void Describe(Description<VideoMove>& type);

 private:
  void OnFilm(FilmEvent event);
  struct Place {
    int row, step;
  };
  /// On the film: a loop begins again, any other road ends there.
  Place ToFilm(int point, int step) const;
  /// From the film to the rider, the shorter way round.
  int64_t GetFramesBehind(Place rider) const;

  Action<int, int> m_onCompleted;
  bool m_isLoop = false;
  bool m_hasCamera = false;  // since the film was last set to a point
};

}  // namespace vorlix
