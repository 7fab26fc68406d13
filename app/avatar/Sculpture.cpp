#include "app/avatar/Sculpture.h"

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

Sculpture& Sculpture::Clip(Vec3 point, Vec3 outwards) {
  m_clips.push_back({point, Normalized(outwards)});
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

/// Triangles that reach over the plane end there.
void Sculpture::ClipBy(const Plane& plane, Shape& shape) {
  auto heightOf = [&](uint32_t corner) {
    return glm::dot(shape.vertices[corner].Position - plane.point, plane.outwards);
  };
  std::vector<uint32_t> kept;
  for (size_t i = 0; i < shape.indices.size(); i += 3) {
    std::vector<uint32_t> face;
    for (size_t k = 0; k < 3; ++k) {
      const uint32_t a = shape.indices[i + k], b = shape.indices[i + (k + 1) % 3];
      const float from = heightOf(a), to = heightOf(b);
      if (from <= 0) face.push_back(a);
      if ((from <= 0) == (to <= 0)) continue;
      const float t = from / (from - to);
      auto between = shape.vertices[a];
      between.Position += (shape.vertices[b].Position - between.Position) * t;
      between.Normal = Normalized(between.Normal + (shape.vertices[b].Normal - between.Normal) * t);
      face.push_back(uint32_t(shape.vertices.size()));
      shape.vertices.push_back(between);
    }
    for (size_t k = 2; k < face.size(); ++k) kept.insert(kept.end(), {face[0], face[k - 1], face[k]});
  }
  shape.indices = std::move(kept);
}

void Sculpture::AddTo(Shape& shape, float grain) const {
  Shape own;
  Grow(own, grain);
  for (auto& clip : m_clips) ClipBy(clip, own);
  // Corners that no face uses any more stay out.
  std::vector<uint32_t> places(own.vertices.size());
  for (uint32_t corner : own.indices) {
    if (places[corner] == 0) {
      shape.vertices.push_back(own.vertices[corner]);
      places[corner] = uint32_t(shape.vertices.size());
    }
    shape.indices.push_back(places[corner] - 1);
  }
}

/// One corner in each cell that the surface runs through, and a face across each edge that it cuts.
void Sculpture::Grow(Shape& shape, float grain) const {
  Vec3 low(FarAway), high(-FarAway);
  for (auto& part : m_parts) {
    if (part.kind == Kind::Cut || part.kind == Kind::Carve) continue;
    const bool isBall = part.kind == Kind::Ball;
    const Vec3 reach = isBall ? part.b : Vec3(std::max(part.from, part.to)), other = isBall ? part.a : part.b;
    low = glm::min(low, glm::min(part.a, other) - reach), high = glm::max(high, glm::max(part.a, other) + reach);
  }
  auto limit = [&](Vec3 point, Vec3 outwards) {  // nothing is beyond straight cuts
    for (int axis = 0; axis < 3; ++axis) {
      if (outwards[axis] > 0.999f) high[axis] = std::min(high[axis], point[axis]);
      if (outwards[axis] < -0.999f) low[axis] = std::max(low[axis], point[axis]);
    }
  };
  for (auto& part : m_parts)
    if (part.kind == Kind::Cut) limit(part.a, part.b);
  for (auto& clip : m_clips) limit(clip.point, clip.outwards);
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

  // Most of the room is empty: only blocks that the surface may run through are looked at.
  constexpr int Block = 4;
  std::vector<float> distances(step[2] * size_t(count.z), FarAway);
  std::vector<glm::ivec3> near;
  forEach(glm::ivec3(0), (count + Block - 1) / Block, [&](glm::ivec3 block) {
    const glm::ivec3 from = block * Block;
    const float middle = DistanceTo(placeOf(from) + float(Block) / 2 * grain);
    if (std::abs(middle) < float(Block) * grain * 1.3f) near.push_back(from);
    forEach(from, glm::min(from + Block, count), [&](glm::ivec3 c) { distances[indexOf(c)] = middle; });
  });
  auto forEachNear = [&](int first, int last, auto use) {
    for (auto& from : near) forEach(glm::max(from, glm::ivec3(first)), glm::min(from + Block, count - last), use);
  };
  forEachNear(0, 0, [&](glm::ivec3 c) { distances[indexOf(c)] = DistanceTo(placeOf(c)); });

  std::vector<uint32_t> corners(distances.size());
  forEachNear(0, 1, [&](glm::ivec3 c) {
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
    const Vec3 normal = NormalAt(place, grain / 4);
    place -= normal * DistanceTo(place);
    corners[indexOf(c)] = uint32_t(shape.vertices.size());
    shape.vertices.push_back({place, normal, {0, 0}, ColourAt(place)});
  });

  forEachNear(1, 1, [&](glm::ivec3 c) {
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
