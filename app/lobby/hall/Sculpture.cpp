#include "app/lobby/hall/Sculpture.h"

#include <array>

namespace vorlix {
namespace {

constexpr float FarAway = 1000;

/// Near enough close to the surface, which is all that counts.
float ToBall(Vec3 p, Vec3 radii) {
  const float inner = glm::length(p / radii), slope = glm::length(p / (radii * radii));
  return slope > 0 ? inner * (inner - 1) / slope : -std::min({radii.x, radii.y, radii.z});
}

float ToLimb(Vec3 p, Vec3 from, Vec3 to, float fromRadius, float toRadius) {
  const Vec3 way = to - from;
  const float along = std::clamp(Ratio(glm::dot(p - from, way), glm::dot(way, way)), 0.f, 1.f);
  return glm::length(p - from - way * along) - (fromRadius + (toRadius - fromRadius) * along);
}

float SoftMin(float a, float b, float soft) {
  const float near = std::max(soft - std::abs(a - b), 0.f);
  return std::min(a, b) - (soft > 0 ? near * near / soft / 4 : 0);
}

}  // namespace

float Sculpture::Part::DistanceTo(Vec3 point) const {
  switch (kind) {
    case Kind::Limb:
      return ToLimb(point, a, b, from, to);
    case Kind::Cut:
      return glm::dot(point - a, b);
    default:
      return ToBall(point - a, b);
  }
}

Sculpture& Sculpture::Add(Part part) {
  part.soft = m_soft, part.colour = m_colour;
  m_parts.push_back(part);
  return *this;
}
Sculpture& Sculpture::Ball(Vec3 centre, Vec3 radii) { return Add({Kind::Ball, centre, radii}); }
Sculpture& Sculpture::Limb(Vec3 from, Vec3 to, float fromRadius, float toRadius) {
  return Add({Kind::Limb, from, to, fromRadius, toRadius});
}
Sculpture& Sculpture::CarveBall(Vec3 centre, Vec3 radii) { return Add({Kind::Carve, centre, radii}); }
Sculpture& Sculpture::Cut(Vec3 point, Vec3 outwards) {
  constexpr float Edge = 0.004f;  // a little round, as cloth is
  Add({Kind::Cut, point, Normalized(outwards)});
  m_parts.back().soft = Edge;
  return *this;
}

float Sculpture::DistanceTo(Vec3 point) const {
  float distance = FarAway;
  for (auto& part : m_parts) {
    const float own = part.DistanceTo(point);
    if (part.kind == Kind::Cut)
      distance = -SoftMin(-distance, -own, part.soft);
    else if (part.kind == Kind::Carve)
      distance = -SoftMin(-distance, own, part.soft);
    else
      distance = SoftMin(distance, own, part.soft);
  }
  return distance;
}

Colour Sculpture::ColourAt(Vec3 point) const {
  float nearest = FarAway;
  Colour colour;
  for (auto& part : m_parts) {
    if (part.kind == Kind::Cut) continue;
    const float distance = std::abs(part.DistanceTo(point));
    if (distance < nearest) nearest = distance, colour = part.colour;
  }
  return colour;
}

Vec3 Sculpture::NormalAt(Vec3 p, float reach) const {
  auto slope = [&](Vec3 step) { return DistanceTo(p + step) - DistanceTo(p - step); };
  return Normalized(Vec3(slope({reach, 0, 0}), slope({0, reach, 0}), slope({0, 0, reach})) / reach);
}

/// One corner in each cell that the surface runs through, and a face across each edge that it cuts.
void Sculpture::AddTo(Shape& shape, float grain) const {
  Vec3 low(FarAway), high(-FarAway);
  for (auto& part : m_parts) {
    if (part.kind == Kind::Cut || part.kind == Kind::Carve) continue;
    const bool isBall = part.kind == Kind::Ball;
    const Vec3 reach = isBall ? part.b : Vec3(std::max(part.from, part.to)), other = isBall ? part.a : part.b;
    low = glm::min(low, glm::min(part.a, other) - reach), high = glm::max(high, glm::max(part.a, other) + reach);
  }
  low -= grain * 3, high += grain * 3;
  const glm::ivec3 count = glm::ivec3((high - low) / grain) + 2;
  const std::array<size_t, 3> step{1, size_t(count.x), size_t(count.x) * size_t(count.y)};
  auto indexOf = [&](glm::ivec3 c) { return size_t(c.x) + size_t(c.y) * step[1] + size_t(c.z) * step[2]; };
  auto placeOf = [&](glm::ivec3 c) { return low + Vec3(c) * grain; };
  auto forEach = [](glm::ivec3 from, glm::ivec3 to, auto use) {
    for (glm::ivec3 c = from; c.z < to.z; ++c.z)
      for (c.y = from.y; c.y < to.y; ++c.y)
        for (c.x = from.x; c.x < to.x; ++c.x) use(c);
  };

  // Most of the room is empty: where the surface is too far from a block, one value does for all of it.
  constexpr int Block = 8;
  std::vector<float> distances(step[2] * size_t(count.z));
  forEach(glm::ivec3(0), (count + Block - 1) / Block, [&](glm::ivec3 block) {
    const glm::ivec3 from = block * Block, to = glm::min(from + Block, count);
    const float middle = DistanceTo(placeOf(from) + float(Block) / 2 * grain);
    const bool isFar = std::abs(middle) > float(Block) * grain * 1.8f;
    forEach(from, to, [&](glm::ivec3 c) { distances[indexOf(c)] = isFar ? middle : DistanceTo(placeOf(c)); });
  });

  std::vector<uint32_t> corners(distances.size());
  forEach(glm::ivec3(0), count - 1, [&](glm::ivec3 c) {
    Vec3 sum(0);
    int cuts = 0;
    for (int corner = 0; corner < 8; ++corner)
      for (int axis = 0; axis < 3; ++axis) {
        if (corner >> axis & 1) continue;
        const glm::ivec3 begin = c + glm::ivec3(corner & 1, corner >> 1 & 1, corner >> 2 & 1);
        const size_t at = indexOf(begin);
        const float a = distances[at], b = distances[at + step[size_t(axis)]];
        if ((a < 0) == (b < 0)) continue;
        Vec3 cut(begin);
        cut[axis] += a / (a - b);
        sum += cut, ++cuts;
      }
    if (cuts == 0) return;
    Vec3 place = low + sum / float(cuts) * grain;
    place -= NormalAt(place, grain / 2) * DistanceTo(place);
    corners[indexOf(c)] = uint32_t(shape.vertices.size());
    shape.vertices.push_back({place, NormalAt(place, grain / 2), {0, 0}, ColourAt(place)});
  });

  forEach(glm::ivec3(1), count - 1, [&](glm::ivec3 c) {
    const size_t at = indexOf(c);
    for (size_t axis = 0; axis < 3; ++axis) {
      const bool isInside = distances[at] < 0;
      if (isInside == (distances[at + step[axis]] < 0)) continue;
      const size_t u = step[(axis + 1) % 3], v = step[(axis + 2) % 3];
      const uint32_t a = corners[at - u - v], b = corners[at - v], d = corners[at - u], e = corners[at];
      for (uint32_t corner : isInside ? std::array{a, b, e, a, e, d} : std::array{a, e, b, a, d, e})
        shape.indices.push_back(corner);
    }
  });
}

}  // namespace vorlix
