/*
 * Reads the way points of a road and finds the piece, from one point to the next, that a position
 * belongs to. LoadJson fills the list that the other members read. The geometry leaves out the
 * height and works on squared distances, so a reach of 10 m is compared as 100.
 */
#include "sport/roads/MoveInfo.h"

#include "engine/base/Log.h"
#include "engine/reflect/Json.h"
#include "engine/reflect/Value.h"

namespace vorlix {

void MoveInfo::LoadJson(std::string_view text) {
  m_moveDatas.clear();
  const Value collection = FromJson(text);
  Log::Info(" features Count = {}", collection["features"].Size());
  for (auto& feature : collection["features"].Items()) {
    auto& properties = feature["properties"];
    if (properties["type"].ToText() != "Main") continue;
    Log::Info("IsLoop = {}", properties["isLap"].ToText());
    // Points of several lines and features end up in one list, in the order of the text.
    for (auto& line : feature["geometry"]["coordinates"].Items())
      for (auto& entry : line.Items()) {
        if (entry.Size() < 6) throw std::runtime_error("a road point has six values");
        // The sixth value is a string that holds JSON itself, so it's parsed a second time.
        const Value place = FromJson(entry.At(5).ToText());
        if (place.Size() < 3) throw std::runtime_error("a road point's place has three numbers");
        auto number = [](const Value& value) { return float(value.ToNumber()); };
        // MoveData wants distance, elevation, latitude, longitude and grade, hence the order 3, 2,
        // 1, 0, 4.
        m_moveDatas.push_back({{number(place.At(0)), number(place.At(1)), number(place.At(2))},
                               number(entry.At(3)),
                               number(entry.At(2)),
                               entry.At(1).ToNumber(),
                               entry.At(0).ToNumber(),
                               number(entry.At(4))});
      }
  }
}

float MoveInfo::GetTotalDistance() const {
  return m_moveDatas.empty() ? 0 : m_moveDatas.back().TotalDistance - m_moveDatas.front().TotalDistance;
}

glm::dvec2 MoveInfo::GetGps(int i, Vec3 position) const {
  // After the last point comes the first one again. An i outside the list raises
  // std::out_of_range.
  const MoveData &from = m_moveDatas.at(size_t(i)), &to = m_moveDatas[size_t(i + 1) % m_moveDatas.size()];
  // Latitude follows z and longitude follows x, each on its own. Where the piece doesn't extend
  // along an axis, the share is 0, which avoids a division by zero.
  auto part = [](float at, float a, float b) { return a == b ? 0.0 : double((at - a) / (b - a)); };
  return {from.Lat + (to.Lat - from.Lat) * part(position.z, from.Position.z, to.Position.z),
          from.Lng + (to.Lng - from.Lng) * part(position.x, from.Position.x, to.Position.x)};
}

static float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.z * b.z; }
// Squared distance to the endless line through sp and ep, or to sp if both coincide; callers check
// the ends themselves.
static float SquareToLine(Vec3 np, Vec3 sp, Vec3 ep) {
  const Vec3 line = ep - sp, away = np - sp;
  const float cross = line.x * away.z - line.z * away.x;
  return Dot(line, line) > 0 ? cross * cross / Dot(line, line) : Dot(away, away);
}
constexpr float Reach = 10 * 10;

bool MoveInfo::IsInLine(Vec3 np, Vec3 sp, Vec3 ep) {
  // Strictly between the ends, so a piece without length holds no position.
  return Dot(np - sp, ep - sp) > 0 && Dot(np - ep, sp - ep) > 0 && SquareToLine(np, sp, ep) < Reach;
}

// For the piece from p1 to p2. A position behind p1 is refused only if it lies on the side of p0;
// the outer wedge of the bend at p1 still counts. Whatever is beyond p2 is refused.
bool MoveInfo::IsInLine(Vec3 np, Vec3 p0, Vec3 p1, Vec3 p2, Vec3) {
  if (Dot(np - p1, p0 - p1) > 0 && Dot(np - p1, p2 - p1) < 0) return false;
  if (Dot(np - p2, p1 - p2) < 0 && Dot(np - p1, p2 - p1) > 0) return false;
  return SquareToLine(np, p1, p2) < Reach;
}

bool MoveInfo::IsOverStart(Vec3 position, Vec3 sp, Vec3 ep) { return Dot(position - sp, ep - sp) >= 0; }
bool MoveInfo::IsOverEnd(Vec3 position, Vec3 sp, Vec3 ep) { return Dot(sp - ep, position - ep) <= 0; }

int MoveInfo::CheckFirstPos(Vec3 position) const {
  constexpr float Near = 6;
  // A position at a corner may lie in neither piece; within 6 m of the shared point, height
  // included, it goes to the earlier one.
  for (int i = 0; i + 1 < GetPosCount(); ++i)
    if (IsInLine(position, GetPos(i), GetPos(i + 1)) || glm::distance(position, GetPos(i + 1)) < Near) return i;
  return 0;
}

int MoveInfo::CheckNowPos(int i, Vec3 position) const {
  const int count = GetPosCount();
  // Tries each piece once, from i onwards and across the end. If piece i itself fits, i comes back
  // unwrapped, so an index that counts laps survives; a later piece gives an index below count.
  for (int k = 0; k < count; ++k)
    if (IsInLine(position, GetPos((i + k) % count), GetPos((i + k + 1) % count))) return k == 0 ? i : (i + k) % count;
  return i;
}

}  // namespace vorlix
