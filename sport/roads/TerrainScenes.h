// The terrain tiles of a route and where they lie, so that the ride can load those around the rider.
#pragma once
#include "engine/reflect/Description.h"

namespace vorlix {

template <>
struct Codec<DVec3> {
  static void Read(Reader& from, DVec3& value) {
    int i = 0;
    from.ForEachItem([&](Reader& item) {
      if (i < 3) value[i] = item.ToNumber();
      ++i;
    });
  }
  static void Write(Writer& to, const DVec3& value) {
    to.BeginList(3);
    for (int i = 0; i < 3; ++i) to.Number(value[i]);
    to.EndList();
  }
};

/// A tile's scene and the box around all that stands in it, in metres of the whole route.
struct TerrainScene {
  std::string Path;  // ends in "Terrain_<column>_<row>.<ending>"
  DVec3 Center{0}, Extents{0};

  /// "Terrain_<column>_<row>": the path from its last "Terrain" on, without the ending.
  std::string Name() const;
  static void Describe(Description<TerrainScene>&);
};

struct TerrainSceneStorage {
  std::vector<TerrainScene> Scenes;
  static void Describe(Description<TerrainSceneStorage>&);
};

/// One thing that stands in a tile: a tree, a house, a board.
struct TerrainPrefabData {
  Vec3 Pos{0}, Rotation{0}, Scale{1};  // within the tile; angles in degrees
  std::string Name;                    // of its template, without "prefab_"
  std::string TagName;                 // "Class0" to "Class2": from what low quality shows to what only high does
  float Tris = 0;
  int NearIndex = 0;                  // the road point that it's nearest to
  bool IsUsedDataPoolPrefab = false;  // a board whose look depends on the ride
  std::string SortValue;
  /// Boards and flags, which every event may want with a look of its own.
  bool IsPrint() const { return Name.find("_AD_") != Name.npos || Name.find("_flag_") != Name.npos; }
  static void Describe(Description<TerrainPrefabData>&);
};

/// Something that happens when the rider comes to a road point: an object of the ride hears a message.
struct PathEventData {
  int EvenIndex = 0;
  std::string EvenTarget, FunName;  // its name (none: all who walk on that tile), and that of the operation
  static void Describe(Description<PathEventData>&);
};

}  // namespace vorlix
