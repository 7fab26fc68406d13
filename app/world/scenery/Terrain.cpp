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

void Terrain::Describe(Description<Terrain>& type) { type.Field("Datas", &Terrain::Datas); }
static const Registered<Terrain> registered;

}  // namespace vorlix
