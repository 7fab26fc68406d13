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
  const int column = std::clamp(int((x - Heights->west) / Heights->spacing + 0.5f), 0, Heights->columns - 1);
  const int row = std::clamp(int((z - Heights->south) / Heights->spacing + 0.5f), 0, Heights->rows - 1);
  const auto place = size_t(row * Heights->columns + column);
  return place < Soil.size() ? Soil[place] : Colour{0.36f, 0.43f, 0.19f};
}

void Terrain::Describe(Description<Terrain>& type) { type.Field("Datas", &Terrain::Datas); }
static const Registered<Terrain> registered;

}  // namespace vorlix
