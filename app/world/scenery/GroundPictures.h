// What a tile looks like from above: the colour of its ground, and how much sun arrives between the trees.
#pragma once
#include "app/world/ground/Terrain.h"

namespace vorlix {

/// Paints such a picture. It touches only what it holds, so another thread can do the work.
struct GroundPainter {
  /// Something that throws a shadow; its place is relative to the tile.
  struct Caster {
    MeshPtr shape;
    Mat4 place;
  };
  Vec3 corner{0};             // south-west, in metres of the whole route
  float size = 250;           // metres
  int columns = 0, rows = 0;  // of the soil
  std::vector<Colour> soil;   // alpha: how much may be sown
  std::vector<Caster> casters;
  Vec3 toSun{0, 1, 0};

  /// North is at the top. Alpha tells the share of sun.
  Bitmap Paint(int side) const;

 private:
  Colour SoilAt(Vec2 place) const;
  std::vector<uint8_t> CastShadows(int side) const;
};

/// Keeps the pictures of all loaded tiles up to date, the nearest first: when things were placed, when neighbours have
/// come, and as the sun moves. It's on "Main".
class GroundPictures : public Component {
 public:
  void OnStarted() override;
  static void Describe(Description<GroundPictures>&) {}

 private:
  Step Run();
  Terrain* FindNext() const;
  static std::shared_ptr<GroundPainter> Prepare(const Terrain& tile);
};

}  // namespace vorlix
