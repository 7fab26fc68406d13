// What stands in a route's world as files for other programs.
#pragma once
#include <filesystem>

#include "engine/stage/Model.h"
#include "sport/roads/SceneMesh.h"

namespace vorlix {

/// How often a texture is repeated, and where it begins; the logo's part has its own.
struct TextureTiling {
  Vec2 scale{1}, offset{0};
};

/// Saves all shapes at and below its object.
class M_MeshToObjProcess : public Component {
 public:
  /// As OBJ text. Corners are in the mesh's own place, times the scale.
  static std::string ToObj(const std::string& name, const SceneMesh& mesh, Vec3 scale = Vec3(1),
                           const TextureTiling& tiling = {});
  /// Writes "<name>.obj", in place of an older one. Returns the file.
  static std::filesystem::path MeshToString(const std::filesystem::path& folder, const std::string& name,
                                            const SceneMesh& mesh, Vec3 scale = Vec3(1),
                                            const TextureTiling& tiling = {});
  static SceneMesh ToSceneMesh(const Mesh& mesh);

  /// Into the folder "Objects" of the route that's worked on. Returns the files: of two shapes with one name the second
  /// is called "<name> 2.obj".
  std::vector<std::filesystem::path> Save();
  static void Describe(Description<M_MeshToObjProcess>&) {}
};

/// Keeps a shape as plain numbers, so that it stays with its object.
class M_SerializeMesh : public Component {
 public:
  std::vector<Vec2> uv;
  std::vector<Vec3> verticies;
  std::vector<int> triangles;
  bool serialized = false;
  Colour _Color;

  /// Shows what it keeps.
  void Init();
  /// Takes over what its object shows.
  void Serialize();
  MeshPtr Rebuild() const;
  std::string ToJsonText() const;
  /// Into a file of the route that's worked on; then its object has no shape any more.
  void SaveMeshToJson();
  void SaveChildMeshToJson();
  static std::filesystem::path GetDattPoolPath(const std::string& name);

  void OnCreated() override { Init(); }
  void OnStarted() override;
  static void Describe(Description<M_SerializeMesh>& type);
};

/// Has every shape at and below its object kept as numbers, unless some are already.
class C_MeshToolManager : public Component {
 public:
  void OnStarted() override;
  void Save() { BuildPrefab(); }
  static void Describe(Description<C_MeshToolManager>& type) { type.Offers<&C_MeshToolManager::Save>(); }

 private:
  Step BuildPrefab();
};

// Places for tools that nobody has needed yet: for templates, and for fewer trees on a tile.
struct M_PrefabProcess {};
struct M_TerrainTreeReduceProcess {};

}  // namespace vorlix
