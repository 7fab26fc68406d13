#include "tools/art/Clay.h"

#include <map>

namespace vorlix {
namespace {

constexpr float PI = 3.14159265f;

float SoftMin(float a, float b, float soft) {
  const float near = std::max(soft - std::abs(a - b), 0.f);
  return std::min(a, b) - (soft > 0 ? near * near / soft / 4 : 0);
}

/// Two holds in one: the two bones that count most.
Hold Between(const Hold& a, const Hold& b, float t) {
  std::map<int, float> shares;
  for (auto& [hold, share] : {std::pair(&a, 1 - t), {&b, t}})
    shares[hold->first] += share * (1 - hold->share), shares[hold->second] += share * hold->share;
  std::vector<std::pair<float, int>> best;
  for (auto& [bone, share] : shares) best.emplace_back(-share, bone);
  std::sort(best.begin(), best.end());
  if (best.size() < 2 || best[1].first == 0) return {best[0].second, best[0].second, 0};
  return {best[0].second, best[1].second, best[1].first / (best[0].first + best[1].first)};
}

}  // namespace

// ---- Clay

Clay& Clay::Ball(Vec3 centre, Vec3 radii) { return m_pieces.push_back({true, centre, radii, 0, 0, m_soft}), *this; }
Clay& Clay::Limb(Vec3 from, Vec3 to, float fromRadius, float toRadius) {
  return m_pieces.push_back({false, from, to, fromRadius, toRadius, m_soft}), *this;
}

float Clay::DistanceTo(Vec3 point) const {
  float distance = 1000;
  for (auto& piece : m_pieces) {
    float own;
    if (piece.isBall) {
      const Vec3 p = point - piece.a;
      const float inner = glm::length(p / piece.b), slope = glm::length(p / (piece.b * piece.b));
      own = slope > 0 ? inner * (inner - 1) / slope : -std::min({piece.b.x, piece.b.y, piece.b.z});
    } else {
      const Vec3 way = piece.b - piece.a;
      const float along = std::clamp(glm::dot(point - piece.a, way) / glm::dot(way, way), 0.f, 1.f);
      own = glm::length(point - piece.a - way * along) - (piece.from + (piece.to - piece.from) * along);
    }
    distance = SoftMin(distance, own, piece.soft);
  }
  return distance - m_thicker;
}

Vec3 Clay::NormalAt(Vec3 p) const {
  constexpr float Step = 0.002f;
  const auto slope = [&](Vec3 step) { return DistanceTo(p + step) - DistanceTo(p - step); };
  return Normalized(Vec3(slope({Step, 0, 0}), slope({0, Step, 0}), slope({0, 0, Step})) / Step);
}

Vec3 Clay::Settle(Vec3 point, float nearness) const {
  for (int i = 0; i < 3; ++i) {
    const float distance = DistanceTo(point);
    if (std::abs(distance) > nearness) break;
    point -= NormalAt(point) * distance;
  }
  return point;
}

float Clay::ReachFrom(Vec3 point, Vec3 way) const {
  constexpr float Farthest = 0.5f;
  float inside = 0, outside = 0;
  if (DistanceTo(point) >= 0) return 0;
  while (outside < Farthest && DistanceTo(point + way * outside) < 0) inside = outside, outside += 0.006f;
  for (int i = 0; i < 12; ++i) {
    const float middle = (inside + outside) / 2;
    (DistanceTo(point + way * middle) < 0 ? inside : outside) = middle;
  }
  return inside;
}

// ---- Skins

uint32_t Modeller::Add(int version, const Corner& corner) {
  auto& corners = m_versions[size_t(version)].corners;
  corners.push_back(corner);
  if (Swell) corners.back().swell = Swell(corner.position);
  if (Print) corners.back().print = glm::clamp(Print(corner.position), 0.f, 1.f) * 65535.f;
  return uint32_t(corners.size() - 1);
}

/// Turned so that its front looks where its corners do; slivers are left out.
void Modeller::AddFace(int version, uint32_t a, uint32_t b, uint32_t c) {
  auto& [corners, indices] = m_versions[size_t(version)];
  const Vec3 cross = glm::cross(corners[b].position - corners[a].position, corners[c].position - corners[a].position);
  if (glm::length(cross) < 1e-8f) return;
  if (glm::dot(cross, corners[a].normal + corners[b].normal + corners[c].normal) < 0) std::swap(b, c);
  indices.insert(indices.end(), {a, b, c});
}

static float Smooth(float t) { return t = std::clamp(t, 0.f, 1.f), t * t * (3 - 2 * t); }

constexpr float Nearness = 0.02f;
/// 1 for what lies just below the skin of the whole, and 0 for what lies deeper.
static float NearnessTo(const Clay& whole, Vec3 place) {
  return 1 - Smooth(-whole.DistanceTo(place) / Nearness * 2 - 1);
}

/// What lies just below the skin of the whole comes up to it, and what lies deeper stays there, without a step between.
static Vec3 MeetWhole(const Modeller::Wrapping& how, Vec3 place) {
  constexpr float Gently = 0.03f;
  const float share = Smooth((place.y - how.meetsAbove) / Gently) * NearnessTo(*how.whole, place);
  if (share <= 0) return place;
  const Vec3 met = how.whole->Settle(place, Nearness);
  return glm::mix(place, met + how.whole->NormalAt(met) * how.over, share);
}

void Modeller::Wrap(const Clay& clay, std::vector<Station> way, Sides sides, const Painter& paint,
                    const Wrapping& how) {
  constexpr int Finer = 3;
  for (int version = 0; version <= how.last; ++version) {
    std::vector<Station> rings;
    for (auto& station : way)
      if (station.last >= version) rings.push_back(station);
    if (version == PartShape::FINE) {
      std::vector<Station> more;
      for (size_t i = 0; i + 1 < rings.size(); ++i)
        for (int k = 0; k < Finer; ++k) {
          const float t = float(k) / Finer;
          more.push_back({glm::mix(rings[i].at, rings[i + 1].at, t), Between(rings[i].hold, rings[i + 1].hold, t), ALL,
                          glm::mix(rings[i].along, rings[i + 1].along, t)});
        }
      more.push_back(rings.back());
      rings = std::move(more);
    }
    const int count = sides[size_t(version)], last = int(rings.size()) - 1;
    if (count < 3 || last < 1) continue;
    std::vector<std::vector<Corner>> grid;
    for (int i = 0; i <= last; ++i) {
      const Vec3 own = rings[size_t(i)].along,
                 along = Normalized(own != Vec3(0) ? own
                                                   : rings[size_t(std::min(i + 1, last))].at -
                                                         rings[size_t(std::max(i - 1, 0))].at);
      const Vec3 x = Normalized(how.side - along * glm::dot(how.side, along)), z = glm::cross(x, along);
      auto& ring = grid.emplace_back();
      for (int k = 0; k < count; ++k) {
        const float angle = 2 * PI * float(k) / float(count);
        const Vec3 out = x * std::cos(angle) + z * std::sin(angle), middle = rings[size_t(i)].at;
        Vec3 place = middle + out * clay.ReachFrom(middle, out);
        place.y = std::max(place.y, how.floor);
        if (how.whole) place = MeetWhole(how, place);
        Vec3 normal = clay.NormalAt(place);
        if (how.whole) {
          constexpr float Gently = 0.04f;
          const float share =
              std::clamp((place.y - how.meetsAbove) / Gently + 1, 0.f, 1.f) * NearnessTo(*how.whole, place);
          normal = Normalized(glm::mix(normal, how.whole->NormalAt(place), share));
        }
        if (place.y <= how.floor) normal = Normalized(normal + Vec3(0, -1, 0));
        ring.push_back({place, normal, {}, rings[size_t(i)].hold});
      }
    }
    // A corner between two colours stands there twice.
    std::map<std::pair<int, int>, std::vector<std::pair<Paint, uint32_t>>> known;
    const auto corner = [&](int i, int k, const Paint& colour) {
      auto& list = known[{i, k % count}];
      for (auto& [old, index] : list)
        if (old == colour) return index;
      Corner made = grid[size_t(i)][size_t(k % count)];
      made.paint = colour;
      list.emplace_back(colour, Add(version, made));
      return list.back().second;
    };
    for (int i = 0; i < last; ++i)
      for (int k = 0; k < count; ++k) {
        const size_t next = size_t((k + 1) % count), here = size_t(k), ring = size_t(i);
        const Paint colour = paint((grid[ring][here].position + grid[ring][next].position +
                                    grid[ring + 1][here].position + grid[ring + 1][next].position) /
                                   4.f);
        const uint32_t a = corner(i, k, colour), b = corner(i, k + 1, colour), c = corner(i + 1, k, colour),
                       d = corner(i + 1, k + 1, colour);
        AddFace(version, a, b, c), AddFace(version, b, d, c);
      }
    if (!how.isClosed) continue;
    const auto& end = grid.back();
    const Vec3 out = Normalized(rings.back().at - rings[size_t(last - 1)].at);
    std::vector<uint32_t> lid;
    for (auto& one : end) lid.push_back(Add(version, {one.position, out, paint(one.position), one.hold}));
    for (size_t k = 2; k < lid.size(); ++k) AddFace(version, lid[0], lid[k - 1], lid[k]);
    // In a strong build it grows outwards with its rim.
    for (size_t k = 0; k < lid.size(); ++k) m_versions[size_t(version)].corners[lid[k]].normal = end[k].normal;
  }
}

void Modeller::AddLid(int version, const std::vector<uint32_t>& ring, Vec3 out) {
  std::vector<uint32_t> lid;
  for (uint32_t i : ring) {
    Corner corner = m_versions[size_t(version)].corners[i];
    corner.normal = out;
    lid.push_back(Add(version, corner));
  }
  for (size_t i = 2; i < lid.size(); ++i) AddFace(version, lid[0], lid[i - 1], lid[i]);
}

void Modeller::Tube(Vec3 from, Vec3 to, float fromRadius, float toRadius, Sides sides, Paint paint, Hold hold) {
  Hose({Vec4(from, fromRadius), Vec4(to, toRadius)}, sides, paint, hold);
}

/// A smooth curve through all places: `t` from 0 at the first to the number of ways between them.
static Vec4 Between(const std::vector<Vec4>& way, float t) {
  const int last = int(way.size()) - 1, i = std::min(int(t), last - 1);
  const float part = t - float(i);
  const Vec4 a = way[size_t(i)], b = way[size_t(i + 1)];
  const Vec4 leave = i > 0 ? (b - way[size_t(i - 1)]) / 2.f : b - a,
             arrive = i + 2 <= last ? (way[size_t(i + 2)] - a) / 2.f : b - a;
  const float part2 = part * part, part3 = part2 * part;
  return a * (2 * part3 - 3 * part2 + 1) + leave * (part3 - 2 * part2 + part) + b * (3 * part2 - 2 * part3) +
         arrive * (part3 - part2);
}

void Modeller::Hose(const std::vector<Vec4>& way, Sides sides, Paint paint, Hold hold) {
  for (int version = 0; version < PartShape::VERSIONS; ++version) {
    const int count = sides[size_t(version)], finer = version == 0 && way.size() > 2 ? 4 : 1;
    if (count < 3) continue;
    std::vector<Vec4> places;
    for (size_t i = 0; i <= (way.size() - 1) * size_t(finer); ++i)
      places.push_back(Between(way, float(i) / float(finer)));
    std::vector<uint32_t> before;
    Vec3 x(0);
    for (size_t i = 0; i < places.size(); ++i) {
      const Vec3 along = Normalized(Vec3(places[std::min(i + 1, places.size() - 1)]) - Vec3(places[i ? i - 1 : 0]));
      if (i == 0) x = std::abs(along.x) > 0.9f ? Vec3(0, 1, 0) : Vec3(1, 0, 0);
      x = Normalized(x - along * glm::dot(x, along));
      const Vec3 z = glm::cross(x, along);
      std::vector<uint32_t> ring;
      for (int k = 0; k < count; ++k) {
        const float angle = 2 * PI * float(k) / float(count);
        const Vec3 out = x * std::cos(angle) + z * std::sin(angle);
        ring.push_back(Add(version, {Vec3(places[i]) + out * places[i].w, out, paint, hold}));
      }
      for (size_t k = 0; i > 0 && k < ring.size(); ++k) {
        const size_t next = (k + 1) % ring.size();
        AddFace(version, before[k], before[next], ring[k]), AddFace(version, before[next], ring[next], ring[k]);
      }
      if (version == 0 && i == 0) AddLid(version, ring, -along);
      if (version == 0 && i + 1 == places.size()) AddLid(version, ring, along);
      before = std::move(ring);
    }
  }
}

void Modeller::Ring(Vec3 middle, const std::vector<Vec2>& section, int sides, const Painter& paint, int version,
                    Hold hold) {
  const auto at = [&](int i, size_t k) {
    const float angle = 2 * PI * float(i) / float(sides);
    return middle + Vec3(section[k].x, section[k].y * std::cos(angle), section[k].y * std::sin(angle));
  };
  Vec2 core(0);
  for (Vec2 point : section) core += point / float(section.size());
  for (size_t k = 0; k < section.size(); ++k) {
    const size_t next = (k + 1) % section.size();
    // A flat band for each side of the section, smooth around the ring.
    Vec2 out(section[next].y - section[k].y, section[k].x - section[next].x);
    if (glm::dot(out, (section[k] + section[next]) / 2.f - core) < 0) out = -out;
    std::vector<uint32_t> corners;
    for (int i = 0; i < sides; ++i) {
      const float angle = 2 * PI * float(i) / float(sides);
      const Vec3 normal = Normalized(Vec3(out.x, out.y * std::cos(angle), out.y * std::sin(angle)));
      const Paint colour = paint((at(0, k) + at(0, next)) / 2.f - middle);
      corners.push_back(Add(version, {at(i, k), normal, colour, hold}));
      corners.push_back(Add(version, {at(i, next), normal, colour, hold}));
    }
    for (size_t i = 0; i < corners.size(); i += 2) {
      const size_t after = (i + 2) % corners.size();
      AddFace(version, corners[i], corners[i + 1], corners[after]);
      AddFace(version, corners[i + 1], corners[after + 1], corners[after]);
    }
  }
}

void Modeller::Sheet(int columns, int rows, const std::function<Vec3(float, float)>& at,
                     const std::function<Paint(float, float)>& paint, int version, Vec3 inside, Hold hold) {
  const auto normalAt = [&](float u, float v) {
    constexpr float Step = 0.01f;
    const Vec3 along = at(std::min(u + Step, 1.f), v) - at(std::max(u - Step, 0.f), v);
    const Vec3 across = at(u, std::min(v + Step, 1.f)) - at(u, std::max(v - Step, 0.f));
    const Vec3 out = at(u, v) - inside;
    Vec3 normal = glm::cross(along, across);
    if (glm::length(normal) < 1e-9f) return Normalized(out);
    return glm::normalize(glm::dot(normal, out) < 0 ? -normal : normal);
  };
  std::map<std::pair<int, int>, std::vector<std::pair<Paint, uint32_t>>> known;
  const auto corner = [&](int i, int k, const Paint& colour) {
    auto& list = known[{i, k}];
    for (auto& [old, index] : list)
      if (old == colour) return index;
    const float u = float(i) / float(columns), v = float(k) / float(rows);
    list.emplace_back(colour, Add(version, {at(u, v), normalAt(u, v), colour, hold}));
    return list.back().second;
  };
  for (int i = 0; i < columns; ++i)
    for (int k = 0; k < rows; ++k) {
      const Paint colour = paint((float(i) + 0.5f) / float(columns), (float(k) + 0.5f) / float(rows));
      const uint32_t a = corner(i, k, colour), b = corner(i + 1, k, colour), c = corner(i, k + 1, colour),
                     d = corner(i + 1, k + 1, colour);
      AddFace(version, a, b, c), AddFace(version, b, d, c);
    }
}

void Modeller::Spot(const Clay& clay, Vec3 middle, float wide, float high, Paint paint, int version, Hold hold) {
  constexpr int Corners = 14;
  m_spotHeight += 0.0002f;
  const auto place = [&](float x, float y) {
    const Vec3 from(middle.x + x, middle.y + y, 0);
    const Vec3 at = from + Vec3(0, 0, clay.ReachFrom(from, {0, 0, 1}));
    const Vec3 normal = clay.NormalAt(at);
    return Add(version, {at + normal * m_spotHeight, normal, paint, hold});
  };
  const uint32_t centre = place(0, 0);
  std::vector<uint32_t> rim;
  for (int i = 0; i < Corners; ++i) {
    const float angle = 2 * PI * float(i) / Corners;
    rim.push_back(place(std::cos(angle) * wide, std::sin(angle) * high));
  }
  for (size_t i = 0; i < rim.size(); ++i) AddFace(version, centre, rim[i], rim[(i + 1) % rim.size()]);
}

void Modeller::Triangle(Vec3 a, Vec3 b, Vec3 c, Paint paint, int version, Hold hold) {
  const Vec3 normal = Normalized(glm::cross(b - a, c - a));
  const uint32_t first = Add(version, {a, normal, paint, hold});
  Add(version, {b, normal, paint, hold}), Add(version, {c, normal, paint, hold});
  AddFace(version, first, first + 1, first + 2);
}

PartShape Modeller::Finish(const std::vector<std::pair<std::string, Mat4>>& bones, float scale) const {
  PartShape shape;
  shape.blendCount = BlendCount;
  std::map<int, uint8_t> numbers;
  const auto numberOf = [&](int bone) -> uint8_t {
    if (bones.empty()) return 0;
    auto [place, isNew] = numbers.try_emplace(bone, uint8_t(shape.bones.size()));
    if (isNew) shape.bones.push_back({bones[size_t(bone)].first, glm::inverse(bones[size_t(bone)].second)});
    return place->second;
  };
  const auto byte = [](float part) { return uint8_t(std::lround(std::clamp(part, 0.f, 1.f) * 255)); };
  for (size_t v = 0; v < m_versions.size(); ++v) {
    auto& made = shape.versions[v];
    for (auto& corner : m_versions[v].corners) {
      PartShape::Corner one;
      one.position = corner.position * scale;
      for (int i = 0; i < 3; ++i) one.normal[i] = int8_t(std::lround(corner.normal[i] * 127));
      const Paint& paint = corner.paint;
      one.colour[0] = byte(paint.r), one.colour[1] = byte(paint.g), one.colour[2] = byte(paint.b);
      one.colour[3] = byte(paint.hue), one.gloss = byte(paint.gloss);
      one.area = paint.area;
      one.print[0] = uint16_t(corner.print.x), one.print[1] = uint16_t(corner.print.y);
      // The middle build is what was modelled; the thinnest one lies within it.
      for (size_t i = 0; i < size_t(BlendCount); ++i) {
        one.blends[i] = int8_t(std::lround(std::clamp(corner.swell[i] * 4000, -127.f, 127.f)));
        one.position -= corner.normal * (float(one.blends[i]) * 0.00025f / 2);
      }
      one.bones[0] = numberOf(corner.hold.first);
      one.bones[1] = corner.hold.share > 0 ? numberOf(corner.hold.second) : one.bones[0];
      one.secondBone = byte(corner.hold.share);
      made.corners.push_back(one);
    }
    if (made.corners.size() > UINT16_MAX) throw std::runtime_error("a shape has too many corners");
    made.indices.assign(m_versions[v].indices.begin(), m_versions[v].indices.end());
  }
  return shape;
}

}  // namespace vorlix
