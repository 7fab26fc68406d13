#include "app/world/sky/StreetLights.h"

#include "app/world/ground/OriginShifterManager.h"
#include "app/world/ground/Terrain.h"
#include "app/world/ground/WorldLook.h"
#include "app/world/sky/WorldTime.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/Object.h"
#include "engine/stage/GroundShadow.h"
#include "engine/stage/Light.h"

namespace vorlix {

/// Where the lamps of a tile hang, in metres of the whole route.
static const std::vector<Vec3>& LampsOf(const Terrain& tile) {
  // A tile that comes back has other heights, and perhaps where those of another one lay: the owner tells them apart.
  static std::map<std::weak_ptr<const HeightGrid>, std::vector<Vec3>, std::owner_less<>> known;
  if (known.size() > 64) known.clear();
  auto [place, isNew] = known.try_emplace(tile.Heights);
  if (isNew)
    for (auto& thing : tile.Datas)
      if (thing.Name.starts_with("street_lamp")) {
        constexpr Vec3 Arm{0, 0, 2};  // over the road
        place->second.push_back(thing.Pos + FromEuler(thing.Rotation) * Arm +
                                Vec3(tile.Heights->west, 0, tile.Heights->south));
      }
  return place->second;
}

/// As roads have it: people grow bright below each lamp and dark between them.
static Colour LampsAt(Vec3 place) {
  const float dark = std::clamp((0.8f - TheDay().Sun.g) / 0.45f, 0.f, 1.f);
  if (dark <= 0) return {};
  const Vec3 at = place + OriginShifterManager::WorldOffset();
  float light = 0;
  for (auto* tile : Terrain::GetLoaded()) {
    if (!tile->Heights) continue;
    const float size = tile->Heights->spacing * float(tile->Heights->columns - 1), near = 20;
    const Vec2 inside(at.x - tile->Heights->west, at.z - tile->Heights->south);
    if (std::min(inside.x, inside.y) < -near || std::max(inside.x, inside.y) > size + near) continue;
    for (Vec3 lamp : LampsOf(*tile)) {
      const float x = lamp.x - at.x, z = lamp.z - at.z, one = 1 / (1 + (x * x + z * z) / 30);
      light += one * one;
    }
  }
  const auto shown = [&](float part) { return std::sqrt(1 + 2.4f * dark * light * part); };  // paint, not light
  return {shown(1), shown(0.72f), shown(0.42f), 1};
}

void StreetLights::Switch(bool areThere) {
  GroundShadow::LampsAt = areThere ? &LampsAt : std::function<Colour(Vec3)>();
  for (auto* name : {"road", "pavement", "plant", "model"}) SurfaceOf(name)->SetKeyword("STREET_ON", areThere);
  if (auto* time = WorldTime::Instance()) time->SetStreetLamps(areThere);
}

static const Registered<StreetLights> registered;
static const ResetByNewApp reset([] { GroundShadow::LampsAt = {}; });

}  // namespace vorlix
