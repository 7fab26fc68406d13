#include "tools/routes/land/Ground.h"

#include "sport/roads/Noise.h"
#include "tools/routes/plan/Lands.h"
#include "tools/routes/shapes/ModelBuilder.h"

namespace vorlix {

static float Step(float from, float to, float value) {
  float t = std::clamp((value - from) / (to - from), 0.f, 1.f);
  return t * t * (3 - 2 * t);
}

Ground::Ground(const RoutePlan& plan, const ErRoadInfo& road)
    : m_land(plan.land), m_heights(plan.heights), m_isLoop(plan.isLoop) {
  for (auto& point : road.Datas) m_road.push_back(point.Center);
  for (size_t i = 0; i < m_road.size(); i += 8) m_coarse.push_back(m_road[i]);
  auto [low, high] = std::minmax_element(m_road.begin(), m_road.end(), [](Vec3 a, Vec3 b) { return a.y < b.y; });
  m_low = low->y, m_high = high->y;

  // The plane that fits the road best, by least squares.
  for (Vec3 point : m_coarse) m_middle += point / float(m_coarse.size());
  float xx = 1, xz = 0, zz = 1, xy = 0, zy = 0;
  for (Vec3 point : m_coarse) {
    Vec3 from = point - m_middle;
    xx += from.x * from.x, xz += from.x * from.z, zz += from.z * from.z;
    xy += from.x * from.y, zy += from.z * from.y;
  }
  m_rise = Vec2(xy * zz - zy * xz, zy * xx - xy * xz) / (xx * zz - xz * xz);
}

std::vector<int> Ground::Near(Vec2 middle, float halfSide) const {
  std::vector<int> near;
  for (size_t i = 0; i < m_road.size(); ++i) {
    Vec2 away = glm::abs(Vec2(m_road[i].x, m_road[i].z) - middle) - halfSide;
    if (std::max(away.x, away.y) < Far) near.push_back(int(i));
  }
  return near;
}

/// As if the road went on straight beyond both ends. `nearest` is one of its points.
static bool IsOnRight(const std::vector<Vec3>& road, size_t nearest, Vec2 place) {
  const Vec3 along = road[std::min(nearest + 1, road.size() - 1)] - road[std::max(nearest, size_t(1)) - 1];
  return along.z * (place.x - road[nearest].x) > along.x * (place.y - road[nearest].z);
}

bool Ground::IsInside(Vec2 place) const {
  if (!m_isLoop) {
    const auto away = [&](size_t i) { return glm::distance(Vec2(m_coarse[i].x, m_coarse[i].z), place); };
    size_t nearest = 0;
    for (size_t i = 1; i < m_coarse.size(); ++i)
      if (away(i) < away(nearest)) nearest = i;
    return IsOnRight(m_coarse, nearest, place);
  }
  bool isInside = false;
  for (size_t i = 0, last = m_coarse.size() - 1; i < m_coarse.size(); last = i++) {
    Vec3 a = m_coarse[i], b = m_coarse[last];
    if ((a.z > place.y) != (b.z > place.y) && place.x < (b.x - a.x) * (place.y - a.z) / (b.z - a.z) + a.x)
      isInside = !isInside;
  }
  return isInside;
}

/// What the land would be like without the road.
float Ground::Natural(Vec2 place, float toRoad) const {
  if (!m_heights) return Invented(place, toRoad);
  // Land from a file fades into the invented one at its edges.
  const float half = -m_heights->west, toEdge = half - std::max(std::abs(place.x), std::abs(place.y));
  const float share = Step(0, std::min(300.f, half / 4), toEdge);
  const float mapped = m_heights->HeightAt(place.x, place.y);
  return share < 1 ? glm::mix(Invented(place, toRoad), mapped, share) : mapped;
}

float Ground::Invented(Vec2 place, float toRoad) const {
  float sum = 0, weights = 0, least = 1e12f;
  size_t nearest = 0;
  for (size_t i = 0; i < m_coarse.size(); ++i) {
    const Vec3 point = m_coarse[i];
    Vec2 away(point.x - place.x, point.z - place.y);
    const float square = glm::dot(away, away);
    float weight = 1 / (square + 150.f * 150);
    weight *= weight;
    sum += point.y * weight, weights += weight;
    if (square < least) least = square, nearest = i;
  }
  const float near = sum / weights;
  const float tilted = m_middle.y + glm::dot(m_rise, place - Vec2(m_middle.x, m_middle.z));
  const float distant = glm::length(place - Vec2(m_middle.x, m_middle.z));
  const float away = toRoad < Far ? toRoad : std::sqrt(least);  // also beyond that
  const auto isInside = [&] { return m_isLoop ? IsInside(place) : IsOnRight(m_coarse, nearest, place); };
  // Mountains begin some way from the middle. Where a long road gets there, they begin beside it.
  const auto rise = [&](float from, float to, float out) { return Step(from, to, std::min(out, from + away)); };
  // Below a road that lies higher above the water than usual the shore is wider, or it would be a wall.
  const auto fall = [&](float usual) { return std::max(near - usual, 0.f) / 2; };
  switch (m_land) {
    case RoutePlan::Land::coast: {
      // A lagoon inside the loop, the sea to the east, mountains to the west.
      if (isInside()) {
        const float lagoon = -2.6f + 2.2f * Noise(place.x / 190, place.y / 190, 3) * Step(40, 120, toRoad);
        return glm::mix(near, lagoon, Step(0, 6 + fall(12), away));
      }
      float dunes = near + 3 * Noise(place.x / 70, place.y / 70, 3) * Step(8, 60, toRoad);
      float sea = Step(90, 170 + fall(12), away) * Step(-200, 300, place.x);
      float hills = rise(1400, 4200, -place.x) * (420 + 330 * Noise(place.x / 900, place.y / 900, 5));
      return glm::mix(dunes, -4.f, sea) + hills;
    }
    case RoutePlan::Land::orchards: {
      float hills = 30 * Noise(place.x / 330, place.y / 330, 3) * Step(15, 220, toRoad);
      float rim = rise(1800, 5000, distant) * (260 + 210 * Noise(place.x / 1300, place.y / 1300, 5));
      return near + hills + rim;
    }
    case RoutePlan::Land::mountains: {
      float slope = glm::mix(near, std::clamp(tilted, m_low - 120, m_high + 260), Step(120, 900, toRoad));
      constexpr float Round = 0.05f;  // sharper ones have teeth where the land is drawn in large squares
      const float noise = Noise(place.x / 1100, place.y / 1100, 5);
      float ridges = 1 - 2 * (std::sqrt(noise * noise + Round * Round) - Round);
      return slope + 10 * Noise(place.x / 90, place.y / 90, 3) * Step(10, 90, toRoad) +
             260 * ridges * Step(100, Far, toRoad) + rise(1500, 5000, distant) * 350;
    }
    case RoutePlan::Land::city: {
      // A harbour inside the loop, green mountains behind the town.
      if (isInside()) return glm::mix(near - 0.3f, -3.f, Step(21, 26 + fall(15), away));
      return near - 0.3f + rise(900, 4000, distant) * (260 + 240 * Noise(place.x / 1000, place.y / 1000, 5));
    }
    case RoutePlan::Land::island: {
      const float rough = Noise(place.x / 60, place.y / 60, 3);
      if (isInside()) {
        float hills = 60 + 55 * Noise(place.x / 420, place.y / 420, 3);
        return near + 2.5f * rough + hills * Step(25, 420, toRoad);
      }
      // Cliffs, then the sea with other islands far out.
      float others = Step(0.25f, 0.8f, Noise(place.x / 1500, place.y / 1500, 2)) * rise(2200, 3400, distant);
      float cliff = Step(9 + 3 * rough, 27 + 9 * rough + fall(75), away);
      return glm::mix(near + rough, -6.f, cliff) + others * (150 + 140 * Noise(place.x / 500, place.y / 500, 4));
    }
    case RoutePlan::Land::moor: {
      float hills = (26 * Noise(place.x / 380, place.y / 380, 3) + 3 * Noise(place.x / 60, place.y / 60, 2)) *
                    Step(12, 220, toRoad);
      return near + hills + rise(1300, 4200, distant) * (240 + 230 * Noise(place.x / 1200, place.y / 1200, 5));
    }
    case RoutePlan::Land::vineyards: {
      float hills = 36 * Noise(place.x / 300, place.y / 300, 3) * Step(18, 220, toRoad);
      return near + hills + rise(1600, 5000, distant) * (300 + 260 * Noise(place.x / 1400, place.y / 1400, 5));
    }
  }
  return near;
}

Ground::Spot Ground::At(Vec2 place, const std::vector<int>& near) const {
  constexpr float Reach = 130, Cut = 0.35f;
  Spot spot;
  float sum = 0, weights = 0;
  for (int i : near) {
    size_t next = size_t(i) + 1 < m_road.size() ? size_t(i) + 1 : m_isLoop ? 0 : size_t(i);
    Vec3 from = m_road[size_t(i)], to = m_road[next];
    Vec2 along(to.x - from.x, to.z - from.z), away = place - Vec2(from.x, from.z);
    float t = std::clamp(Ratio(glm::dot(away, along), glm::dot(along, along)), 0.f, 1.f);
    Vec2 rest = away - along * t;
    float square = glm::dot(rest, rest);
    if (square < spot.toRoad * spot.toRoad) {
      spot.toRoad = std::sqrt(square);
      spot.nearest = i;
      spot.isRight = along.x * away.y - along.y * away.x < 0;
      if (next != size_t(i)) spot.along = glm::normalize(along);
    }
    if (square >= Reach * Reach) continue;
    float fade = 1 - square / (Reach * Reach), weight = fade * fade / ((square + 0.25f) * (square + 0.25f));
    sum += glm::mix(from.y, to.y, t) * weight;
    weights += weight;
  }
  const bool isByWater = m_land == RoutePlan::Land::coast || m_land == RoutePlan::Land::city;
  float wild = Step(6, isByWater ? 32 : m_land == RoutePlan::Land::island ? 24 : 70, spot.toRoad);
  spot.height = wild > 0 ? Natural(place, spot.toRoad) : 0;
  if (wild < 1) spot.height = glm::mix(sum / weights - Cut, spot.height, wild);
  return spot;
}

Colour Ground::ColourAt(Vec2 place, float height, float steepness, float toRoad) const {
  constexpr Colour Sand{0.70f, 0.62f, 0.44f}, Mud{0.36f, 0.36f, 0.27f}, Rock{0.43f, 0.41f, 0.385f};
  constexpr Colour Snow{0.93f, 0.95f, 0.98f}, Gravel{0.46f, 0.43f, 0.37f}, Paving{0.46f, 0.445f, 0.42f};
  const LandLook& look = LookOf(m_land);
  const bool isCity = m_land == RoutePlan::Land::city, isIsland = m_land == RoutePlan::Land::island;
  float patches = 0.5f + 0.5f * Noise(place.x / 60, place.y / 60, 3);
  Colour colour = Mix(look.dry, look.lush, std::clamp(patches, 0.f, 1.f));
  if ((m_land == RoutePlan::Land::coast || isIsland) && height < 60) {
    colour = Mix(isIsland ? Shade(Rock, 0.9f) : Sand, colour, Step(0.8f, 2.6f, height + patches));
    colour = Mix(Mud, colour, Step(-1.2f, 0.2f, height));
  }
  if (isCity)  // streets and quays; between the houses and in parks it's green
    colour = Mix(colour, Paving, std::max(1 - Step(9, 11, toRoad), 1 - Step(0, 2, height)));
  const float rocky = Step(0.45f, 0.85f, steepness);
  colour = Mix(colour, isCity ? Shade(Paving, 0.8f) : Rock, rocky);
  if (m_land == RoutePlan::Land::mountains) {
    colour = Mix(colour, Rock, Step(m_high - 130, m_high + 60, height + 60 * patches) * 0.8f);
    colour =
        Mix(colour, Snow, Step(m_high + 60, m_high + 190, height + 80 * patches) * (1 - Step(0.9f, 1.4f, steepness)));
  }
  if (m_land == RoutePlan::Land::moor) colour = Mix(Gravel, colour, 0.6f + 0.4f * Step(4, 7, toRoad + patches));
  colour.a = look.farmland * (1 - rocky) * Step(12, 20, toRoad);
  return colour;
}

}  // namespace vorlix
