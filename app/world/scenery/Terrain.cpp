#include "app/world/scenery/Terrain.h"

namespace vorlix {

static std::vector<Terrain*> loaded;

const std::vector<Terrain*>& Terrain::GetLoaded() { return loaded; }
void Terrain::OnEnabled() { loaded.push_back(this); }
void Terrain::OnDisabled() { std::erase(loaded, this); }

const Terrain* Terrain::At(float x, float z) {
  for (auto* tile : loaded)
    if (tile->Heights && tile->Heights->Holds(x, z)) return tile;
  return nullptr;
}

Colour Terrain::SoilAt(float x, float z) const {
  const Bitmap* picture = Picture ? Picture->Pixels() : nullptr;
  if (!picture) return {0.36f, 0.43f, 0.19f, 1};
  const float size = Heights->spacing * float(Heights->columns - 1);
  auto pixel = [&](float away, int count) { return std::clamp(int(away / size * float(count)), 0, count - 1); };
  Colour soil = picture->At(pixel(x - Heights->west, picture->Width),
                            picture->Height - 1 - pixel(z - Heights->south, picture->Height));
  soil.a = std::clamp(AlphaToSun(soil.a), 0.f, 1.f);
  return soil;
}

float Terrain::SunAt(float x, float z) {
  const Terrain* tile = At(x, z);
  return tile ? tile->SoilAt(x, z).a : 1;
}

void Terrain::Describe(Description<Terrain>& type) { type.Field("Datas", &Terrain::Datas); }
static const Registered<Terrain> registered;

}  // namespace vorlix
