#include "tools/authoring/route/LandSurvey.h"

#include "engine/base/ForEachOf.h"
#include "tools/routes/land/Ground.h"
#include "tools/routes/roadside/Scenery.h"
#include "tools/routes/shapes/ModelBuilder.h"

namespace vorlix {

void LandSurvey::DrawLand() {
  constexpr int Grain = 2;       // units to a pixel
  constexpr int BlockSize = 38;  // pixels: near road points are looked up once for each
  const Ground ground(*plan, *road);
  const int width = std::max(int(view.size.x) / Grain, 1), height = std::max(int(view.size.y) / Grain, 1);
  const auto step = float(view.metresPerUnit) * Grain;
  const auto placeOf = [&](int x, int y) {  // y counts from the top
    const Vec2 fromMiddle(float(x) - float(width) / 2, float(height) / 2 - float(y));
    return Vec2(view.middle) + fromMiddle * step;
  };
  // One more on each side, for how steep it is.
  std::vector<float> heights(size_t(width + 1) * size_t(height + 1)), away(heights.size());
  const int across = width / BlockSize + 1, down = height / BlockSize + 1;
  ForEachOf(size_t(across * down), [&](size_t block) {
    const int left = int(block) % across * BlockSize, top = int(block) / across * BlockSize;
    const auto near = ground.Near(placeOf(left + BlockSize / 2, top + BlockSize / 2), step * BlockSize / 2);
    for (int y = top; y < std::min(top + BlockSize, height + 1); ++y)
      for (int x = left; x < std::min(left + BlockSize, width + 1); ++x) {
        const auto spot = ground.At(placeOf(x, y), near);
        const size_t i = size_t(y) * size_t(width + 1) + size_t(x);
        heights[i] = spot.height, away[i] = spot.toRoad;
      }
  });
  picture = Bitmap(width, height);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      const size_t i = size_t(y) * size_t(width + 1) + size_t(x);
      const float east = (heights[i + 1] - heights[i]) / step,
                  south = (heights[i + size_t(width) + 1] - heights[i]) / step;
      Colour colour = ground.ColourAt(placeOf(x, y), heights[i], std::hypot(east, south), away[i]);
      if (heights[i] < 0)
        colour = Mix(Colour{0.12f, 0.30f, 0.38f}, Colour{0.07f, 0.17f, 0.26f}, std::min(-heights[i] / 6, 1.f));
      // Light from the upper left; a dark page wants a calm picture.
      const float light = std::clamp(0.62f + 0.9f * (east + south), 0.25f, 1.1f);
      colour = Shade(colour, light);
      colour.a = 1;
      picture.Set(x, y, colour);
    }
  for (auto& tile : tiles)
    for (auto& thing : tile.scenery) {
      const Vec3 place = thing.Pos + tile.corner;
      const Vec2 at = (Vec2(place.x, place.z) - Vec2(view.middle)) / step;
      const int x = int(at.x + float(width) / 2), y = int(float(height) / 2 - at.y);
      if (x >= 0 && y >= 0 && x < width && y < height) picture.Set(x, y, Shade(picture.At(x, y), 0.55f));
    }
}

void LandSurvey::MakeLand() {
  const Ground ground(*plan, *road);
  tiles = MakeTiles(ground, *road);
  AddScenery(tiles, ground, *plan, *road);
}

std::map<std::string, int> LandSurvey::Count() const {
  std::map<std::string, int> all;
  for (auto& tile : tiles)
    for (auto& thing : tile.scenery) ++all[ThingsByHand::KindOf(thing.Name)];
  return all;
}

}  // namespace vorlix
