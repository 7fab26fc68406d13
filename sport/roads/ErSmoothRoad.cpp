#include "sport/roads/ErSmoothRoad.h"

#include "engine/base/Log.h"
#include "engine/reflect/Description.h"
#include "sport/roads/RotatePos.h"

namespace vorlix {

constexpr int MostLaps = 1000;  // others say how many

// ---- Loading

void ErSmoothRoad::LoadJson(std::string_view text, DisplayMode displayMode, SportMode sportMode) {
  Load(ErRoadInfo::Parse(text), displayMode, sportMode);
}

static float AnchorOf(const ErRoadSubProperties& road, DisplayMode display, SportMode sport) {
  if (display != DisplayMode::World && display != DisplayMode::Video) return 0;
  auto row = size_t(display), place = size_t(sport);
  if (row >= road.Anchor.size() || place >= road.Anchor[row].size()) {
    Log::Warning("Error retrieving Anchor value: the road has none for {} {}", NameOf(display), NameOf(sport));
    return road.RideAnchor;
  }
  float anchor = road.Anchor[row][place];
  Log::Info("{} {} Anchor: {}", display == DisplayMode::World ? "3D" : "Video", NameOf(sport), anchor);
  return anchor;
}

void ErSmoothRoad::Load(std::shared_ptr<const ErRoadInfo> info, DisplayMode displayMode, SportMode sportMode) {
  auto& points = info->Datas;
  Begin(info, points.size());
  m_isFlatten = displayMode == DisplayMode::Video;
  float anchor = AnchorOf(Properties(), displayMode, sportMode);
  for (size_t i = 0; i < points.size(); ++i) SetPoint(i, points[i].Center, points[i].Right, points[i].Left, anchor);
  ToCameraDis = 0;
  if (points.size() > 10 && anchor != 0)
    ToCameraDis = std::copysign(glm::distance(m_poss[10], Vec3(points[10].Center)), -anchor);
  ReadOrigin();
  ReadSurface();
  Measure();
}

void ErSmoothRoad::LoadJson(std::string_view text, float x, float y, float z, float angle) {
  auto info = ErRoadInfo::Parse(text);
  if (angle != 0) {
    auto turned = std::make_shared<ErRoadInfo>(*info);
    C_RotateDUZ::RotateDUZ(turned->Datas, angle);
    info = turned;
  }
  Vec3 offset(x, y, z);
  Begin(info, info->Datas.size());
  for (size_t i = 0; i < m_poss.size(); ++i) {
    auto& point = info->Datas[i];
    SetPoint(i, Vec3(point.Center) + offset, Vec3(point.Right) + offset, Vec3(point.Left) + offset,
             Properties().RideAnchor);
  }
  ReadOrigin();
  ReadSurface();
  Measure();
}

void ErSmoothRoad::LoadTwoWayData(std::string_view text, std::span<const EZRoadPointData> points, float x, float y,
                                  float z) {
  if (points.size() < 2) throw std::runtime_error("a road needs at least two points");
  Vec3 offset(x, y, z);
  Begin(ErRoadInfo::Parse(text), points.size());
  for (size_t i = 0; i < points.size(); ++i) {
    m_Center.push_back(points[i].Center + offset);
    SetPoint(i, m_Center[i], points[i].Right + offset, points[i].Left + offset, Properties().RideAnchor);
  }
  Measure();
}

void ErSmoothRoad::Begin(std::shared_ptr<const ErRoadInfo> info, size_t points) {
  m_info = std::move(info);
  m_Center.clear();
  m_CrrTypes.clear();
  m_presetsettingPoint = 0;
  for (auto* list : {&m_rightBounds, &m_leftBounds, &m_distance}) list->assign(points, 0);
  m_poss.assign(points, Vec3(0));
}

void ErSmoothRoad::SetPoint(size_t i, Vec3 center, Vec3 right, Vec3 left, float anchor) {
  m_poss[i] = center + std::min(std::abs(anchor), 1.f) * ((anchor > 0 ? right : left) - center);
  m_rightBounds[i] = glm::distance(right, m_poss[i]);
  m_leftBounds[i] = -glm::distance(left, m_poss[i]);
}

void ErSmoothRoad::Measure() {
  const size_t count = m_poss.size();
  m_MaxEle = m_MinEle = m_poss[0].y;
  m_climb.assign(count + 1, 0);
  for (size_t i = 1; i < count; ++i) {
    m_distance[i] = m_distance[i - 1] + glm::distance(m_poss[i], m_poss[i - 1]);
    m_MaxEle = std::max(m_MaxEle, m_poss[i].y);
    m_MinEle = std::min(m_MinEle, m_poss[i].y);
  }
  for (size_t i = 0; i < count; ++i)
    m_climb[i + 1] = m_climb[i] + std::max(0.f, m_poss[(i + 1) % count].y - m_poss[i].y);
  m_endDis = glm::distance(m_poss[count - 1], m_poss[0]);
  m_loopDis = m_endDis + m_distance[count - 1];
  ReadMarks();
  FindTurns();
  FindHeadings();
}

void ErSmoothRoad::FindTurns() {
  constexpr float cTurnAngle = 1, cCutAngle = 45;
  m_RightTrun.clear();
  m_LeftTrun.clear();
  std::vector<Turn>* open = nullptr;  // the list of the turn that the road is in
  float turned = 0;
  auto close = [&](int end) {
    if (!open) return;
    open->back().End = end;
    if (std::abs(turned) > cCutAngle) Log::Info("累計角度 = {},結束點{}", turned, end);
    open = nullptr;
  };

  const int last = AllPointCount() - 1;
  for (int i = 1; i < last; ++i) {
    float angle = GetSignedAngle(m_poss[i - 1], m_poss[i], m_poss[i + 1]);
    bool goesOn = open == &m_LeftTrun ? angle >= cTurnAngle : open && angle <= -cTurnAngle;
    if (goesOn && std::abs(turned + angle) <= cCutAngle) {
      turned += angle;
      continue;
    }
    close(i);
    if (!goesOn && std::abs(angle) <= cTurnAngle) continue;
    open = angle > 0 ? &m_LeftTrun : &m_RightTrun;
    open->push_back({i, -1});
    turned = angle;
  }
  close(last);
}

void ErSmoothRoad::FindHeadings() {
  m_headings.clear();
  m_headingOf.assign(m_poss.size(), -1);
  auto towards = [&](int i) { return Seen(size_t(i)) - Seen(Wrap(i - 1)); };
  for (auto* turns : {&m_RightTrun, &m_LeftTrun})
    for (auto [start, end] : *turns) {
      Vec3 in = towards(start), out = towards(end);
      Quat from = LookRotation(in), to = LookRotation(out);
      float likeness = std::min(std::abs(glm::dot(from, to)), 1.f);
      float angle = likeness > 0.999999f ? 0 : 2 * std::acos(likeness) * 57.29578f;
      if (glm::dot(from, to) < 0) to = -to;  // the same rotation, the short way round
      if (in.z * out.x - in.x * out.z < 0) angle = -angle;
      for (int i = start; i < end; ++i) m_headingOf[size_t(i)] = int(m_headings.size());
      m_headings.push_back({start, end, from, to, angle});
    }
}

void ErSmoothRoad::ReadMarks() {
  m_Segments.clear();
  m_RoadTypes.clear();
  const int count = AllPointCount();  // a road there and back may have fewer points than the stored one
  for (auto& segment : *Properties().Segments)
    if (segment.Point < count) m_Segments.push_back(segment.Point);
  for (auto& type : Properties().RoadTypeSegments)
    if (type.Point < count) m_RoadTypes.push_back(type.Point);
  if (m_Segments.empty()) m_Segments = {0};
  if (m_RoadTypes.empty()) m_RoadTypes = {0};
}

void ErSmoothRoad::ReadSurface() {
  auto& ranges = Properties().RoadSurface;
  if (ranges.empty()) return;
  m_CrrTypes.assign(m_poss.size(), 0);
  size_t range = 0;
  for (int i = 0; i < AllPointCount() && range < ranges.size(); ++i) {
    if (ranges[range].End < i && ++range == ranges.size()) break;
    if (i >= ranges[range].Start) m_CrrTypes[size_t(i)] = ranges[range].Type;
  }
}

void ErSmoothRoad::ReadOrigin() {
  m_origin = {Properties().CenterLat, Properties().CenterLong};
  m_metres = MetresPerDegree(float(m_origin.Latitude));
}

// ---- Places on the road

size_t ErSmoothRoad::Wrap(int64_t i) const {
  auto count = int64_t(m_poss.size());
  return size_t((i % count + count) % count);
}

int64_t ErSmoothRoad::Lap(int i) const { return (i - int64_t(Wrap(i))) / AllPointCount(); }

bool ErSmoothRoad::IsPlace(int i, float step) const {
  return i >= 0 && i / AllPointCount() < MostLaps && step >= 0 && step <= 1000;
}

Vec3 ErSmoothRoad::Seen(size_t i) const {
  Vec3 point = m_poss[i];
  return m_isFlatten ? Vec3(point.x, 0, point.z) : point;
}

Vec3 ErSmoothRoad::GetPoint(int i) const { return Seen(Wrap(i)); }

Vec3 ErSmoothRoad::GetPoint(int i, float step) const {
  return glm::mix(GetPoint(i), Seen(Wrap(int64_t(i) + 1)), std::clamp(step / 1000, 0.f, 1.f));
}

Quat ErSmoothRoad::GetRot(int i, Vec3 position, float& angle) const {
  size_t point = Wrap(i);
  if (m_headingOf[point] < 0) {
    angle = 0;
    return LookRotation(Seen(Wrap(int64_t(i) + 1)) - Seen(point));
  }
  auto& turn = m_headings[size_t(m_headingOf[point])];
  float ridden = m_distance[point] - m_distance[size_t(turn.start)] + glm::distance(position, Seen(point));
  float t = std::min(Ratio(ridden, m_distance[size_t(turn.end)] - m_distance[size_t(turn.start)]), 1.f);
  angle = turn.angle;
  return glm::normalize(turn.from * (1 - t) + turn.to * t);
}

Vec3 ErSmoothRoad::GetSegmentForward(int segment) const {
  int point = GetSegmentPoint(segment);
  return Normalized(GetPoint(point + 1) - GetPoint(point));
}

// ---- Distances

float ErSmoothRoad::GetDistance(int i) const { return m_distance[Wrap(i)] + m_loopDis * float(Lap(i)); }

float ErSmoothRoad::PieceLength(size_t i) const {
  return i + 1 < m_distance.size() ? m_distance[i + 1] - m_distance[i] : m_endDis;
}

float ErSmoothRoad::GetDetailDistance(int i, float step) const {
  return GetDistance(i) + step / 1000 * PieceLength(Wrap(i));
}

float ErSmoothRoad::GetGapDistance(int a, int b) const {
  float gap = std::abs(GetDistance(a) - GetDistance(b));
  return IsLoop() && m_loopDis > 0 ? std::fmod(gap, m_loopDis) : gap;
}

float ErSmoothRoad::GetLastDistance(int i) const {
  return i >= m_Segments.back() ? 0 : m_distance[size_t(m_Segments.back())] - GetAccDistance(i);
}

float ErSmoothRoad::GetRemainingDistance(int i) const {
  int point = int(Wrap(i)), finish = IsLoop() ? m_Segments.front() : m_Segments.back();
  float left = m_distance[size_t(finish)] - m_distance[size_t(point)];
  if (point < finish) return left;
  return IsLoop() ? m_loopDis + left : 0;
}

float ErSmoothRoad::GetDistanceRange(int i) const { return Ratio(m_distance[Wrap(i)], m_distance.back()); }

// ---- Heights and grades

float ErSmoothRoad::GetEle(int i, float step) const {
  return Lerp(m_poss[Wrap(i)].y, m_poss[Wrap(int64_t(i) + 1)].y, step * 0.001f);
}

float ErSmoothRoad::Grade(size_t from, size_t to) const {
  Vec3 piece = m_poss[to] - m_poss[from];
  return Ratio(piece.y, std::hypot(piece.x, piece.z));
}

float ErSmoothRoad::GetSlop(int i, float step, float metres) {
  constexpr int Reach = 9;
  const int count = AllPointCount(), point = int(Wrap(i));
  float target = m_distance[size_t(point)] + metres + PieceLength(size_t(point)) * step * 0.001f;
  for (int ahead = point; ahead < point + Reach; ++ahead) {
    int next = ahead + 1;
    if (m_distance[Wrap(next)] <= (next < count ? target : target - m_loopDis)) continue;
    m_presetsettingPoint = ahead;
    return GetSlop(ahead);
  }
  return GetSlop(i);
}

float ErSmoothRoad::GetElevationGain(int start, int now) const {
  auto climbed = [&](int i) { return m_climb[Wrap(i)] + m_climb.back() * double(Lap(i)); };
  return now > start ? float(climbed(now) - climbed(start)) : 0;
}

float ErSmoothRoad::GetRoadTypeEleRatio(int type, int end, float min, float range) const {
  return Ratio(GetELE(type < GetRoadTypeCount() ? m_RoadTypes[size_t(std::max(type, 0))] : end) - min, range);
}

// ---- Segments, laps and road types

/// The first mark of any lap that lies behind a point.
int ErSmoothRoad::NextMark(const std::vector<int>& marks, int i) const {
  i = std::max(i, 0);
  int lap = i / AllPointCount(), point = i % AllPointCount();
  auto next = std::upper_bound(marks.begin(), marks.end(), point);
  int64_t found = next == marks.end() ? marks.front() + (lap + int64_t(1)) * AllPointCount()
                                      : *next + int64_t(lap) * AllPointCount();
  return int(std::min<int64_t>(found, INT32_MAX));
}

int ErSmoothRoad::GetPassSegmentCount(int i) const {
  i = std::max(i, 0);
  auto next = std::upper_bound(m_Segments.begin(), m_Segments.end(), i % AllPointCount());
  return i / AllPointCount() * SegmentCount() + int(next - m_Segments.begin()) - 1;
}

int ErSmoothRoad::GetSegmentPoint(int segment) const {
  segment = std::clamp(segment, 0, SegmentCount() * MostLaps);
  return m_Segments[size_t(segment % SegmentCount())] + segment / SegmentCount() * AllPointCount();
}

int ErSmoothRoad::GetFinishPoint() const { return IsLoop() ? m_Segments.front() + AllPointCount() : m_Segments.back(); }

int ErSmoothRoad::GetFinishPoint(int start, int end, int loops) const {
  loops = std::clamp(loops, -1, MostLaps);
  auto point = [&](int segment) { return m_Segments[size_t(std::clamp(segment, 0, SegmentCount() - 1))]; };
  if (!IsLoop()) return end < 0 ? m_Segments.back() : point(end);
  if (end < 0) return point(start) + std::max(loops, 1) * AllPointCount();
  return point(end) + (end < start ? loops + 1 : loops) * AllPointCount();
}

bool ErSmoothRoad::IsOverTargetSegment(int i, int segment) const {
  return segment >= 0 && segment < SegmentCount() && i >= m_Segments[size_t(segment)];
}

int ErSmoothRoad::GetNextLoopPoint(int i, int start) const {
  return i < start ? start : start + ((i - start) / AllPointCount() + 1) * AllPointCount();
}

int ErSmoothRoad::CheckRoadTypeIndex(int i) const {
  return int(std::upper_bound(m_RoadTypes.begin(), m_RoadTypes.end(), int(Wrap(i))) - m_RoadTypes.begin()) - 1;
}

float ErSmoothRoad::GetRoadTypeDisRatio(int type, float min, float range) const {
  if (type <= 0) return 0;
  return type < GetRoadTypeCount() ? Ratio(GetDistance(m_RoadTypes[size_t(type)]) - min, range) : 1;
}

// ---- Surface and map

float ErSmoothRoad::GetCrr(int i) const {
  return RoadSurfaceConfig::GetRoadWheelsCrr(m_CrrTypes.empty() ? "0" : std::to_string(m_CrrTypes[Wrap(i)]));
}

GeoPoint ErSmoothRoad::GetGps(Vec3 position) const {
  return {m_origin.Latitude + position.z / m_metres.Latitude, m_origin.Longitude + position.x / m_metres.Longitude};
}

float ErSmoothRoad::GetSignedAngle(Vec3 p1, Vec3 p2, Vec3 p3) {
  Vec2 in(p2.x - p1.x, p2.z - p1.z), out(p3.x - p2.x, p3.z - p2.z);
  float lengths = std::sqrt(glm::dot(in, in) * glm::dot(out, out));
  if (!(lengths >= 1e-15f)) return 0;
  float angle = std::acos(std::clamp(glm::dot(in, out) / lengths, -1.f, 1.f)) * 57.29578f;
  return in.x * out.y - in.y * out.x < 0 ? -angle : angle;
}

void ErSmoothRoad::Describe(Description<ErSmoothRoad>& type) {
  using T = ErSmoothRoad;
  type.Operation("GetPathFinishPoint", static_cast<int (T::*)() const>(&T::GetFinishPoint))
      .Operation("GetFinishPoint", static_cast<int (T::*)(int, int, int) const>(&T::GetFinishPoint))
      .Offers<&T::IsLoop, &T::AllPointCount, &T::SegmentCount, &T::GetSegmentPoint, &T::GetLoopDistance,
              &T::GetDistance, &T::GetDetailDistance, &T::GetELE, &T::GetEle, &T::GetElevationGain>();
}
static const Registered<ErSmoothRoad> registered;

}  // namespace vorlix
