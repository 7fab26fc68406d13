/*
 * Connects a film with a table of road points, so that a place on the road can be turned into a
 * picture and a distance, and a rider's speed into a playback rate. A path goes either straight to
 * the player or first through a cutter that makes a playlist of it. The table has to be loaded
 * before places or rates are asked for, since they read its rows and its frame rate. Seeking jumps
 * to a picture, while the rate functions are meant to be called again and again and close a gap
 * bit by bit.
 */
#include "app/world/film/C_Video.h"

#include "app/core/resources/Folders.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/values/Digest.h"
#include "engine/base/values/Numbers.h"
#include "engine/net/Http.h"
#include "engine/reflect/Value.h"
#include "engine/scene/Object.h"
#include "engine/video/FilmCutter.h"

namespace vorlix {

void C_Video::OnCreated() {
  m_videoPlayer = GetObject().GetOrAdd<FilmPlayer>();
  PrepareCompleted({this, &C_Video::OnFilm});
}

void C_Video::OnFilm(FilmEvent event) {
  if (event == FilmEvent::SizeChanged) m_sizeChanged(VideoWidth(), VideoHeight());
}

// ---- The film

void C_Video::SetRouteVideo(const std::string& path) {
  // An earlier file may still be in the making, and it mustn't open over the newer one.
  m_opening.Stop();
  m_fault.clear();
  if (Http::IsWebAddress(path) || fs::path(path).extension() == ".m3u8")
    m_videoPlayer->Open(path);
  else
    m_opening = OpenFile(path);
}

/// Its pieces are kept as long as the file doesn't change.
static fs::path PiecesOf(const fs::path& film) {
  // With the error code a film that isn't there still gets a folder name, and the trouble shows up
  // when it's cut.
  std::error_code none;
  const auto changed = fs::last_write_time(film, none).time_since_epoch().count();
  // Path, size and time of change together make the name, so a changed film gets a new folder and
  // is cut again.
  const std::string whole = fmt::format("{} {} {}", fs::absolute(film).string(), fs::file_size(film, none), changed);
  return DataFolder() / "Film" / Md5(AsBytes(whole));
}

Step C_Video::OpenFile(fs::path film) {
  struct Cut {
    fs::path film, list;
    std::string fault;
  };
  // Shared with the job, which thus keeps its data even if this coroutine is stopped while the job
  // runs.
  const auto cut = std::make_shared<Cut>(Cut{film, PiecesOf(film) / "film.m3u8", {}});
  const std::function<void()> run = [cut] {
    try {
      if (!fs::exists(cut->list)) CutFilm(cut->film, cut->list);
    } catch (const std::exception& fault) {
      // Carried back as text, so that the fault is reported after the wait and not thrown out of
      // the job.
      cut->fault = fault.what();
    }
  };
  co_await Compute(run);
  m_fault = cut->fault;
  if (m_fault.empty())
    m_videoPlayer->Open(cut->list.string());
  else
    Log::Warning("{}", m_fault);
}

// ---- The table

static bool IsNumber(const Value& value) {
  return value.GetKind() == Value::Kind::Integer || value.GetKind() == Value::Kind::Number;
}

/// None when it has no setting, or one that can't be read: that costs the point its camera and nothing else.
static bool ReadCamera(const Value& setting, DUZVideoData& row) {
  if (setting.Size() < 5) return false;
  // All five are checked before the first is stored, so a bad setting leaves the row untouched.
  for (size_t i = 0; i < 5; ++i)
    if (!IsNumber(setting.At(i)) || !std::isfinite(setting.At(i).ToNumber())) return false;
  // 200 becomes 179, and -5 becomes 0, which counts as no setting.
  const int fieldOfView = int(std::clamp<int64_t>(setting.At(4).ToInteger(), 0, 179));
  if (fieldOfView == 0) return false;
  row.camDistance = float(setting.At(0).ToNumber()), row.camHeight = float(setting.At(1).ToNumber());
  row.camLookAtHeight = float(setting.At(2).ToNumber()), row.camOffsetAngle = float(setting.At(3).ToNumber());
  row.camFOV = fieldOfView;
  return true;
}

// Everything is gathered in local variables and handed over after the last check, so a throw
// leaves the former table whole.
void C_Video::Load(std::string_view text, bool withCamera) {
  const Value table = FromJson(text);
  std::vector<DUZVideoData> rows;
  bool hasCamera = false;
  for (auto& row : table["Data"].Items()) {
    if (!IsNumber(row.At(0)) || !IsNumber(row.At(2)))
      throw std::runtime_error(fmt::format("point {} of the film has no distance or picture", rows.size()));
    rows.push_back({.distance = float(row.At(0).ToNumber()), .frame = row.At(2).ToInteger()});
    // ReadCamera runs for this row even when an earlier one had a setting, since |= doesn't skip
    // its right side.
    if (withCamera) hasCamera |= ReadCamera(row.At(4), rows.back());
  }
  const float rate = float(table["FrameRate"].ToNumber());
  // Two rows are the least from which Between can take a step. The negated comparison also turns
  // away a rate that's not a number.
  if (rows.size() < 2 || !(rate > 0)) throw std::runtime_error("the film's table has no points or no frame rate");
  m_frameData = std::move(rows);
  FrameRate = rate;
  if (withCamera) haveCameraSetting = hasCamera;
  Log::Info("FrameRate:{0}", FrameRate);
}

VideoPointCameraData C_Video::GetVideoCameraData(int point) const {
  const DUZVideoData& row = GetDuzFrameData(point);
  return {0, row.camDistance, row.camHeight, row.camLookAtHeight, row.camOffsetAngle, row.camFOV};
}

// ---- Places

/// What a step from the last point leads to: as far as from the first to the second.
static auto Between(const std::vector<DUZVideoData>& rows, int point) {
  // The last of 80 points, 79, has no successor and borrows the step from point 0 to point 1.
  const size_t from = size_t(point) + 1 < rows.size() ? size_t(point) : 0;
  return std::pair(rows[from + 1].frame - rows[from].frame, rows[from + 1].distance - rows[from].distance);
}

int64_t C_Video::GetFrame(int point, int step) const {
  // From picture 75 to 100, step 500 gives 75 + 12.5, cut to 87.
  return GetDuzFrameData(point).frame + int64_t(float(Between(m_frameData, point).first * step) * 0.001f);
}

float C_Video::GetDistance(int point, int step) const {
  return GetDuzFrameData(point).distance + Between(m_frameData, point).second * float(step) * 0.001f;
}

int C_Video::NextPoint(int point, float metres) const {
  // Looks no further than 99 points past the given one, and never past the end of the table.
  const int last = std::min(GetPointCount(), point + MAX_CHECK_COUNT) - 1;
  int next = point;
  while (next < last && GetDuzFrameData(next).distance - GetDuzFrameData(point).distance <= metres) ++next;
  return next;
}

void C_Video::SetVideoFrame(int frame, bool isEditor) {
  video_frame = frame;
  // The time comes from the table's rate, not the film's own: picture 75 at 30 per second is 2.5
  // s.
  isEditor ? m_videoPlayer->SetFrame(frame) : m_videoPlayer->SetTime(Ratio(double(frame), double(FrameRate)));
}
void C_Video::SetVideoPoint(int point, bool isEditor) { SetVideoPoint(point, 0, isEditor); }
void C_Video::SetVideoPoint(int point, int step, bool isEditor) {
  duz_point = point;
  SetVideoFrame(int(GetFrame(point, step)), isEditor);
}

static std::string TimeText(double seconds) {
  const int whole = int(seconds);
  // 3725 seconds become 01:02:05.
  return fmt::format("{:02}:{:02}:{:02}", whole / 3600, whole / 60 % 60, whole % 60);
}
std::string C_Video::GetVideoTimeToString() const { return TimeText(m_videoPlayer->GetTime()); }
std::string C_Video::GetVideoAllTimeToString() const { return TimeText(m_videoPlayer->GetDuration()); }

// ---- The rate

void C_Video::SetPlaybackRate(float rate) {
  // Zero skips the smoothing and leaves targetPlaybackRate as it was.
  if (rate == 0) return m_videoPlayer->SetRate(0);
  targetPlaybackRate = rate;
  const float now = m_videoPlayer->GetRate();
  // At 30 frames a second and a factor of 0.5 a frame closes a sixtieth of the gap. The clamp
  // keeps a very long frame from overshooting.
  const float share = std::clamp(smoothFactor * Clock::FrameTime(), 0.f, 1.f);
  m_videoPlayer->SetRate(std::clamp(now + (rate - now) * share, MIN_PLAYBACK_RATE, MAX_PLAYBACK_RATE));
}

void C_Video::AddPlaybackRate(float change) {
  m_videoPlayer->SetRate(std::clamp(m_videoPlayer->GetRate() + change, MIN_PLAYBACK_RATE, MAX_PLAYBACK_RATE));
}

float C_Video::GetRateAt(int point, float metresPerSecond) const {
  const DUZVideoData &from = GetDuzFrameData(point), &to = GetDuzFrameData(NextPoint(point, 10));
  // Seconds of film over the stretch, divided by the seconds the rider needs for it. 75 pictures
  // at 30 per second over 15 m, ridden at 6 m/s, give 2.5 * 6 / 15 = 1.
  return Ratio(float(to.frame - from.frame), FrameRate) * Ratio(metresPerSecond, to.distance - from.distance);
}

void C_Video::SetPlaybackRateByPlayerNetPoint(int point, float metresPerSecond, float nowAccM, int lapsAhead,
                                              bool isLoop) {
  constexpr float Walking = 0.1f, Crawl = 0.1f;  // m/s; a film that's ahead waits without standing still
  const DUZVideoData* ahead = &GetDuzFrameData(NextPoint(point, metresPerSecond));
  float distance = ahead->distance;
  // The film's time starts again with a lap, so a rider who is a lap ahead needs a whole lap of
  // pictures added.
  int64_t frame = ahead->frame + lapsAhead * GetLapFrames();
  const bool isLast = ahead == &m_frameData.back();
  // On a lap of 400 m with points 5 m apart, a rider at 398 m doing 6 m/s has 2 m left in the lap.
  // The other 4 m are looked up from point 0, which leads to point 1, at 405 m.
  if (isLoop && isLast && distance - nowAccM < metresPerSecond) {  // the road goes on with its first point
    const float lap = GetDistance(GetPointCount() - 1, 1000);
    ahead = &GetDuzFrameData(NextPoint(0, std::max(metresPerSecond - (lap - nowAccM), 0.f)));
    distance = lap + ahead->distance;
    frame = ahead->frame + (lapsAhead + 1) * GetLapFrames();
  }
  const float left = distance - nowAccM;
  // With nothing left there is no division. A point already passed makes the quotient negative,
  // and the clamp turns that into 0.
  const float share = left == 0 ? float(metresPerSecond > 0) : std::clamp(metresPerSecond / left, 0.f, 1.f);
  const int shown = GetVideoFrameToTime();
  const int change = int(float(frame - shown) * share);
  // A change of 30 pictures at 30 per second is a rate of 1. Less than one picture means that the
  // film is level or ahead.
  SetPlaybackRate(change >= 1 ? float(change) / FrameRate : metresPerSecond > Walking ? Crawl : 0);
}

void C_Video::Describe(Description<C_Video>& type) {
  using T = C_Video;
  type.Offers<&T::haveCameraSetting, &T::duz_point, &T::video_frame, &T::FrameRate, &T::smoothFactor,
              &T::GetVideoFrameToTime, &T::GetFrame, &T::GetDistance, &T::GetPointCount, &T::GetVideoTimeToString,
              &T::GetVideoAllTimeToString>();
}
static const Registered<C_Video> registered;

}  // namespace vorlix
