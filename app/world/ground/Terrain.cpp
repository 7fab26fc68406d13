#include "app/world/ground/Terrain.h"

#include "app/world/ground/OriginShifterManager.h"
#include "engine/scene/Object.h"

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

/// How high a part of a mesh lies at a place, seen from above; none where it isn't.
static std::optional<float> HeightOf(const Mesh& mesh, const Mesh::Part& part, Vec2 at) {
  std::optional<float> highest;
  for (int i = part.First; i < part.First + part.Count; i += 3) {
    const auto corner = [&](int k) { return mesh.Vertices()[mesh.Indices()[size_t(i + k)]].Position; };
    const Vec3 a = corner(0), b = corner(1) - a, c = corner(2) - a;
    const float area = b.x * c.z - b.z * c.x, x = at.x - a.x, z = at.y - a.z;
    if (std::abs(area) < 1e-6f) continue;
    const float u = (x * c.z - z * c.x) / area, v = (b.x * z - b.z * x) / area;
    if (u < 0 || v < 0 || u + v > 1) continue;
    highest = std::max(highest.value_or(-1e9f), a.y + u * b.y + v * c.y);
  }
  return highest;
}

std::optional<Vec3> Terrain::Under(Vec3 place) {
  const Vec3 offset = OriginShifterManager::WorldOffset(), at = place + offset;
  const Terrain* tile = At(at.x, at.z);
  if (!tile) return {};
  const Vec3 root = tile->GetObject().GetWorldPosition();
  for (size_t i = 0; tile->Surface && i < tile->Materials.size(); ++i)
    if (tile->Materials[i] != "ground")
      if (const auto height = HeightOf(*tile->Surface, tile->Surface->Parts()[i], {place.x - root.x, place.z - root.z}))
        return Vec3(place.x, root.y + *height, place.z);
  return Vec3(place.x, tile->Heights->HeightAt(at.x, at.z) - offset.y, place.z);
}

Colour Terrain::SoilAt(float x, float z) const {
  const Bitmap* picture = Picture ? Picture->Pixels() : nullptr;
  if (!picture) return {0.36f, 0.43f, 0.19f, 1};
  const float size = Heights->spacing * float(Heights->columns - 1) + 2 * PictureMargin;
  auto pixel = [&](float away, int count) {
    return std::clamp(int((away + PictureMargin) / size * float(count)), 0, count - 1);
  };
  Colour soil = picture->At(pixel(x - Heights->west, picture->Width),
                            picture->Height - 1 - pixel(z - Heights->south, picture->Height));
  soil.a = std::clamp(AlphaToSun(soil.a), 0.f, 1.f);
  return soil;
}

bool Terrain::Grows(size_t kindOfGrass, float x, float z) const {
  const DetailLayer& layer = Details.at(kindOfGrass);
  if (layer.cells.empty()) return true;
  const auto cell = [&](float away, int points, int count) {
    return std::clamp(int(away / (Heights->spacing * float(points - 1)) * float(count)), 0, count - 1);
  };
  const int column = cell(x - Heights->west, Heights->columns, layer.columns),
            row = cell(z - Heights->south, Heights->rows, layer.rows);
  return layer.cells[size_t(row * layer.columns + column)];
}

float Terrain::SunAt(float x, float z) {
  const Terrain* tile = At(x, z);
  return tile ? tile->SoilAt(x, z).a : 1;
}

void Terrain::Describe(Description<Terrain>& type) { type.Field("Datas", &Terrain::Datas); }
static const Registered<Terrain> registered;

}  // namespace vorlix
