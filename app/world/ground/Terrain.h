// The ground of a route, a tile at a time.
#pragma once
#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"
#include "sport/roads/HeightGrid.h"
#include "sport/roads/TerrainScenes.h"

namespace vorlix {

/// Textures are kept multiplied by their alpha, so it never gets near 0.
constexpr float SunToAlpha(float sun) { return 0.4f + 0.6f * sun; }
constexpr float AlphaToSun(float alpha) { return (alpha - 0.4f) / 0.6f; }

/// A tile's picture reaches so many metres over its borders, as its roads do.
constexpr float PictureMargin = 8;

/// Ground and roads are on a layer of their own, for rays and cameras that want just them.
constexpr int GroundLayer = 12;

/// Cells of a tile, row by row from the south, each from the west: whether something grows there.
struct DetailLayer {
  int columns = 0, rows = 0;
  std::vector<bool> cells;
};

/// What a tile's bundle holds. It stands on the root of the tile's objects.
class Terrain : public Component {
 public:
  MeshPtr Surface;                            // ground, road and pavements, relative to the root
  std::vector<std::string> Materials;         // of its parts
  std::shared_ptr<const HeightGrid> Heights;  // in metres of the whole route
  std::vector<TerrainPrefabData> Datas;       // what has to be placed on it
  std::vector<Colour> Soil;                   // at each of the heights; alpha: how much may be sown
  std::array<DetailLayer, 4> Details;         // a kind of grass each; without cells it grows wherever the soil lets it
  TexturePtr Picture;                         // from above; its alpha is `SunToAlpha` of how much sun arrives
  struct {
    bool HasShadows = false, IsFinal = false;  // the latter with those of the neighbours' trees
    Vec3 ToSun{0};
    int Edition = 0;
  } Painted;

  /// Those that are there now.
  static const std::vector<Terrain*>& GetLoaded();
  /// The tile at a place of the whole route; null where none is loaded.
  static const Terrain* At(float x, float z);
  /// Straight below or above a place: on the road, otherwise on the ground. Both as they're drawn; none where no tile
  /// is loaded.
  static std::optional<Vec3> Under(Vec3 place);
  /// The ground's colour there, and in alpha how much sun arrives: 0 in the shade to 1.
  Colour SoilAt(float x, float z) const;
  bool Grows(size_t kindOfGrass, float x, float z) const;
  /// How much sun arrives at a place anywhere, in the sun where nothing is loaded.
  static float SunAt(float x, float z);

  void OnEnabled() override;
  void OnDisabled() override;
  static void Describe(Description<Terrain>& type);
};

}  // namespace vorlix
