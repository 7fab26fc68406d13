#include "app/world/scenery/GroundPictures.h"

#include "app/world/ground/OriginShifterManager.h"
#include "app/world/ground/VorlixMapBase.h"
#include "app/world/scenery/TileScenery.h"
#include "engine/base/MainThread.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/Object.h"
#include "engine/scene/Watched.h"
#include "engine/stage/GroundShadow.h"
#include "engine/stage/Light.h"
#include "engine/stage/Particles.h"
#include "sport/roads/Noise.h"

namespace vorlix {
namespace {

constexpr float Near = 330;  // metres from the rider: all neighbours are there, and details show
constexpr float Reach = 45;  // how far away something may stand whose shadow still falls on a tile

float Step01(float from, float to, float value) {
  const float t = std::clamp((value - from) / (to - from), 0.f, 1.f);
  return t * t * (3 - 2 * t);
}
Vec3 Of(Colour c) { return {c.r, c.g, c.b}; }

/// Fields of 78 × 52 m, each with its own crop in rows and a dark edge.
Vec3 Sown(Vec3 meadow, Vec2 place, float share) {
  const Vec2 bent = place + 14.f * Vec2(Noise(place.x / 90, place.y / 90), Noise(place.y / 80, place.x / 80 + 7));
  const Vec2 at = Vec2(0.94f * bent.x - 0.34f * bent.y, 0.34f * bent.x + 0.94f * bent.y) / Vec2(78, 52);
  const Vec2 field = glm::floor(at), inside = at - field;
  const float crop = Random(int(field.x), int(field.y), 91);
  const Vec3 crops[] = {{0.70f, 0.58f, 0.30f}, {0.26f, 0.40f, 0.17f}, {0.68f, 0.62f, 0.27f}, {0.46f, 0.36f, 0.25f}};
  const bool isSown = crop < 0.6f;
  const Vec3 own = crop < 0.22f   ? crops[0]
                   : crop < 0.40f ? crops[1]
                   : crop < 0.51f ? crops[2]
                   : isSown       ? crops[3]
                                  : meadow;
  const float rows = isSown ? 0.93f + 0.07f * std::sin(inside.y * 114) : 1;
  const float edge = std::min(std::min(inside.x, 1 - inside.x) * 78, std::min(inside.y, 1 - inside.y) * 52);
  return glm::mix(meadow, glm::mix(Vec3(0.20f, 0.33f, 0.13f), own * rows, Step01(0.6f, 1.6f, edge)), 0.85f * share);
}

}  // namespace

Colour GroundPainter::SoilAt(Vec2 place) const {
  const float u = std::clamp(place.x / size * float(columns - 1), 0.f, float(columns - 1) - 0.001f);
  const float v = std::clamp(place.y / size * float(rows - 1), 0.f, float(rows - 1) - 0.001f);
  const int column = int(u), row = int(v);
  auto at = [&](int x, int y) {
    const Colour& c = soil[size_t((row + y) * columns + column + x)];
    return Vec4(c.r, c.g, c.b, c.a);
  };
  const float right = u - float(column), up = v - float(row);
  const Vec4 mixed = glm::mix(glm::mix(at(0, 0), at(1, 0), right), glm::mix(at(0, 1), at(1, 1), right), up);
  return {mixed.x, mixed.y, mixed.z, mixed.w};
}

/// Draws all that stands there flat on the ground, along the sun; where shadows overlap they don't add up.
std::vector<uint8_t> GroundPainter::CastShadows(int side) const {
  std::vector<uint8_t> shade(size_t(side) * size_t(side));
  const float scale = float(side) / (size + 2 * PictureMargin);
  const Vec2 slant = Vec2(toSun.x, toSun.z) / std::max(toSun.y, 0.2f);
  std::vector<Vec2> flat;
  for (auto& caster : casters) {
    const float foot = caster.place[3].y;
    flat.clear();
    Vec2 low(1e9f), high(-1e9f);
    for (auto& corner : caster.shape->Vertices()) {
      const Vec3 at(caster.place * Vec4(corner.Position, 1));
      flat.push_back((Vec2(at.x, at.z) + PictureMargin - slant * std::max(at.y - foot, 0.f)) * scale);
      low = glm::min(low, flat.back()), high = glm::max(high, flat.back());
    }
    if (high.x < 0 || high.y < 0 || low.x >= float(side) || low.y >= float(side)) continue;
    auto& indices = caster.shape->Indices();
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
      if (caster.shape->Vertices()[indices[i]].Tint.a == 0) continue;  // light, or a pane with a wall behind it
      Vec2 a = flat[indices[i]], b = flat[indices[i + 1]], c = flat[indices[i + 2]];
      const float turn = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
      if (turn < 0) std::swap(b, c);  // either side of a body would do; both fill what the other leaves out
      const int top = std::min(int(std::max({a.y, b.y, c.y})), side - 1);
      for (int y = std::max(int(std::min({a.y, b.y, c.y})), 0); y <= top; ++y) {
        // From the left to the right edge at the middle of this row.
        const float at = float(y) + 0.5f;
        float left = 1e9f, right = -1e9f;
        for (auto [from, to] : {std::pair(a, b), {b, c}, {c, a}}) {
          if ((from.y <= at) == (to.y <= at)) continue;
          const float x = from.x + (to.x - from.x) * (at - from.y) / (to.y - from.y);
          left = std::min(left, x), right = std::max(right, x);
        }
        const int first = std::max(int(left + 0.5f), 0), end = std::min(int(right + 0.5f), side);
        if (first < end) std::fill_n(&shade[size_t(y) * size_t(side) + size_t(first)], end - first, uint8_t(1));
      }
    }
  }
  return shade;
}

Bitmap GroundPainter::Paint(int side) const {
  Bitmap picture(side, side);
  const float metres = (size + 2 * PictureMargin) / float(side);
  const Vec2 west = Vec2(corner.x, corner.z) - PictureMargin;
  // Patches change slowly: every fourth pixel is worked out.
  constexpr int Stride = 4;
  const int coarse = side / Stride + 2;
  std::vector<Vec2> patches(size_t(coarse) * size_t(coarse));
  for (int y = 0; y < coarse; ++y)
    for (int x = 0; x < coarse; ++x) {
      const Vec2 place = west + Vec2(x, y) * (metres * Stride);
      patches[size_t(y * coarse + x)] = {0.5f + 0.4f * Noise(place.x / 38, place.y / 38, 3),
                                         0.5f + 0.45f * Noise(place.x / 9 + 31, place.y / 9, 2)};
    }
  const int fine = side * 2;
  const auto shade = casters.empty() ? std::vector<uint8_t>() : CastShadows(fine);
  auto shadeAt = [&](int x, int y) {  // a soft edge
    if (shade.empty()) return 0.f;
    int sum = 0, count = 0;
    for (int j = std::max(y * 2 - 1, 0); j <= std::min(y * 2 + 2, fine - 1); ++j)
      for (int i = std::max(x * 2 - 1, 0); i <= std::min(x * 2 + 2, fine - 1); ++i)
        sum += shade[size_t(j) * size_t(fine) + size_t(i)], ++count;
    return float(sum) / float(count);
  };

  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x) {
      const Vec2 place = west + (Vec2(x, y) + 0.5f) * metres;
      const float u = float(x % Stride) / Stride, v = float(y % Stride) / Stride;
      const Vec2* patch = &patches[size_t(y / Stride * coarse + x / Stride)];
      const Vec2 noise = glm::mix(glm::mix(patch[0], patch[1], u), glm::mix(patch[coarse], patch[coarse + 1], u), v);
      const Colour soil = SoilAt(place - Vec2(corner.x, corner.z));
      Vec3 own = Of(soil);
      const float green = Step01(0, 0.12f, own.g - std::max(own.r, own.b) + 0.02f);
      own = glm::mix(own, own * Vec3(0.62f, 0.80f, 0.72f), green * Step01(0.45f, 0.75f, noise.x) * 0.8f);  // lush
      own = glm::mix(own, Vec3(0.52f, 0.47f, 0.24f),
                     green * Step01(0.55f, 0.8f, 0.6f * noise.y + 0.5f * (1 - noise.x)) * 0.45f);
      if (soil.a > 0.02f) own = Sown(own, place, soil.a * green);
      own *= 0.84f + 0.2f * noise.y + 0.08f * Random(x, y, int(corner.x + corner.z));
      picture.Set(x, side - 1 - y, {own.r, own.g, own.b, SunToAlpha(1 - 0.92f * shadeAt(x, y))});
    }
  return picture;
}

// ---- Which one is next

std::shared_ptr<GroundPainter> GroundPictures::Prepare(const Terrain& tile) {
  auto painter = std::make_shared<GroundPainter>();
  const HeightGrid& heights = *tile.Heights;
  painter->corner = {heights.west, 0, heights.south};
  painter->size = heights.spacing * float(heights.columns - 1);
  painter->columns = heights.columns, painter->rows = heights.rows;
  painter->soil = tile.Soil;
  painter->toSun = TheDay().ToSun();
  for (auto* other : Terrain::GetLoaded()) {
    const Vec3 away = Vec3(other->Heights->west, 0, other->Heights->south) - painter->corner;
    if (std::max(std::abs(away.x), std::abs(away.z)) > painter->size * 1.1f) continue;
    for (auto& thing : other->Datas) {
      const Vec3 place = thing.Pos + away;
      if (std::min(place.x, place.z) < -Reach || std::max(place.x, place.z) > painter->size + Reach ||
          thing.IsUsedDataPoolPrefab || !C_VorlixMapBase::IsCanBuildPrefab(thing.TagName))
        continue;
      const auto shape = TileScenery::ShapeOf(thing);
      if (!shape) continue;
      Mat4 at = TileScenery::PlaceOf(thing);
      at[3] += Vec4(away, 0);
      painter->casters.push_back({shape->Versions[std::min<size_t>(1, shape->Versions.size() - 1)], at});
    }
  }
  return painter;
}

static float AwayFromRider(const Terrain& tile) {
  const Vec3 rider = OriginShifterManager::RiderPosition() + OriginShifterManager::WorldOffset();
  const float half = tile.Heights->spacing * float(tile.Heights->columns - 1) / 2;
  return glm::distance(Vec2(tile.Heights->west + half, tile.Heights->south + half), Vec2(rider.x, rider.z));
}

Terrain* GroundPictures::FindNext() const {
  constexpr float Turned = 0.9992f;  // the cosine of 2.3 degrees
  const Vec3 toSun = TheDay().ToSun();
  Terrain* next = nullptr;
  float least = 1e9f;
  for (auto* tile : Terrain::GetLoaded()) {
    const float away = AwayFromRider(*tile);
    const auto& now = tile->Painted;
    const bool isDue = !now.HasShadows || (away < Near && !now.IsFinal) || glm::dot(now.ToSun, toSun) < Turned;
    if (isDue && away < least) least = away, next = tile;
  }
  return next;
}

void GroundPictures::OnStarted() {
  GroundShadow::SunAt = [](Vec3 place) {
    const Vec3 offset = OriginShifterManager::WorldOffset();
    return Terrain::SunAt(place.x + offset.x, place.z + offset.z);
  };
  Particles::GroundBelow = [](Vec3 place) -> std::optional<float> {
    const Vec3 at = place + OriginShifterManager::WorldOffset();
    const Terrain* tile = Terrain::At(at.x, at.z);
    if (!tile) return {};
    return tile->Heights->HeightAt(at.x, at.z) + place.y - at.y;
  };
  Run();
}

Step GroundPictures::Run() {
  while (true) {
    Ref<Terrain> tile = isWatched ? FindNext() : nullptr;
    if (!tile) {
      co_await Seconds(0.25);
      continue;
    }
    const bool isNear = AwayFromRider(*tile.Get()) < Near;
    const int side = isNear ? 512 : 256;
    auto painter = Prepare(*tile.Get());
    auto picture = std::make_shared<Bitmap>();
    const std::function<void()> paint = [painter, picture, side] { *picture = painter->Paint(side); };
    co_await Compute(paint);
    if (!tile) continue;
    tile->Painted = {true, isNear, painter->toSun, tile->Painted.Edition + 1};
    tile->Picture->SetPixels(std::move(*picture));
    co_await NextFrame();  // one a frame
  }
}

static const Registered<GroundPictures> registered;
static const ResetByNewApp reset([] { GroundShadow::SunAt = {}, Particles::GroundBelow = {}; });

}  // namespace vorlix
