// A filmed road: the film, and the table that says which of its pictures shows which point of the road.
#pragma once
#include "engine/video/FilmPlayer.h"

namespace vorlix {

/// One row of the table, for one point of the road.
struct DUZVideoData {
  float distance = 0;  // metres from the road's beginning
  int64_t frame = 0;   // the picture that shows the point
  // Where the camera is from here on; a field of view of 0 means that it stays as it is.
  float camDistance = 0, camHeight = 0, camLookAtHeight = 0, camOffsetAngle = 0;
  int camFOV = 0;
};

struct VideoPointCameraData {
  int Index = 0;
  float CamDistance = 0, CamHeight = 0, CamLookAtHeight = 0, CamOffsetAngle = 0;
  int CamFOV = 0;
};

/// A place on the road is a point and a step, the thousandths of the way to the next point.
///
/// The table is JSON: {"FrameRate": 30, "Data": [[metres, label, picture, byHand, [distance, height, lookAtHeight,
/// angle, fieldOfView]], …]}. The camera's part may be missing.
class C_Video : public Component {
 public:
  static constexpr float MIN_PLAYBACK_RATE = 0, MAX_PLAYBACK_RATE = 3;
  static constexpr int MAX_CHECK_COUNT = 100;  // points looked at ahead

  Ref<FilmPlayer> m_videoPlayer;
  std::vector<DUZVideoData> m_frameData;
  bool haveCameraSetting = false;
  int duz_point = 0, video_frame = 0;  // sought last
  float FrameRate = 0;
  float targetPlaybackRate = 0;
  float smoothFactor = 0.5f;  // the share of what's missing by which the rate follows in a second

  // Both raise std::runtime_error for a broken table, and then keep the last one.
  void Init(std::string_view text) { LoadJson(text); }
  void LoadJson(std::string_view text) { Load(text, false); }
  void LoadNewJson(std::string_view text) { Load(text, true); }

  /// From a playlist's file or address, or from a camera's own file: that is cut into pieces the first time.
  void SetRouteVideo(const std::string& path);
  /// Why such a file can't be shown; empty while nothing is wrong.
  const std::string& GetFault() const { return m_fault; }
  int VideoWidth() const { return m_videoPlayer->Width(); }
  int VideoHeight() const { return m_videoPlayer->Height(); }
  int64_t GetVideoAllFrame() const { return m_videoPlayer->GetLastFrame(); }
  float GetFrameRate() const { return float(m_videoPlayer->GetFrameRate()); }
  float GetDuzFileFrameRate() const { return FrameRate; }
  void VideoPlay() { m_videoPlayer->Play(); }
  void VideoPause() { m_videoPlayer->Pause(); }
  void OpenLoop(bool isOn) { m_videoPlayer->IsLooping = isOn; }
  /// Hears width and height when the pictures' size changes in mid-film.
  void SetSizeChangedAction(Action<int, int> action) { m_sizeChanged = std::move(action); }
  void PrepareCompleted(Action<FilmEvent> listener) { m_videoPlayer->Happened.Add(std::move(listener)); }

  // ---- Where the film is
  /// An editor needs that very picture, a ride the time at which it's shown.
  void SetVideoFrame(int frame, bool isEditor);
  void SetVideoPoint(int point, bool isEditor);
  void SetVideoPoint(int point, int step, bool isEditor);
  int64_t GetVideoFrame() const { return m_videoPlayer->GetFrame(); }
  int GetVideoFrameToTime() const { return int(m_videoPlayer->GetTime() * FrameRate); }
  std::string GetVideoTimeToString() const;
  std::string GetVideoAllTimeToString() const;

  // ---- Where the rider is
  int GetPointCount() const { return int(m_frameData.size()); }
  const DUZVideoData& GetDuzFrameData(int point) const { return m_frameData.at(size_t(point)); }
  VideoPointCameraData GetVideoCameraData(int point) const;
  int64_t GetFrame(int point, int step) const;
  float GetDistance(int point, int step) const;
  /// The first point that's more than so many metres ahead, or the last one that is looked at.
  int NextPoint(int point, float metres) const;
  /// Of a lap, with the way from the last point to the first.
  int64_t GetLapFrames() const { return GetFrame(GetPointCount() - 1, 1000); }

  // ---- How fast it plays
  /// Smoothly, but 0 holds it at once.
  void SetPlaybackRate(float rate);
  void AddPlaybackRate(float change);
  /// The rate at which the next ten metres pass by as fast as that.
  float GetRateAt(int point, float metresPerSecond) const;
  void SetPlaybackRateByPoint(int point, float metresPerSecond) { SetPlaybackRate(GetRateAt(point, metresPerSecond)); }
  /// So that in a second the film shows where the rider will be in a second; `nowAccM` is where he is now. On a loop
  /// the rider may be a lap ahead of the film (1) or behind it (-1) for a moment.
  void SetPlaybackRateByPlayerNetPoint(int point, float metresPerSecond, float nowAccM, int lapsAhead, bool isLoop);

  void OnCreated() override;
  static void Describe(Description<C_Video>& type);

 private:
  void OnFilm(FilmEvent event);
  Action<int, int> m_sizeChanged;
  void Load(std::string_view text, bool withCamera);
  Step OpenFile(fs::path film);

  std::string m_fault;
  Step m_opening;
};

}  // namespace vorlix
