// What stands in a route's world as files for other programs.
#pragma once
#include <filesystem>

#include "sport/roads/SceneMesh.h"

namespace vorlix {

struct M_MeshToObjProcess {
  /// As OBJ text. Corners are in the mesh's own place, times the scale.
  static std::string ToObj(const std::string& name, const SceneMesh& mesh, Vec3 scale = Vec3(1));
  /// Writes "<name>.obj", or "<name> 2.obj" and so on where that's taken. Returns the file.
  static std::filesystem::path MeshToString(const std::filesystem::path& folder, const std::string& name,
                                            const SceneMesh& mesh, Vec3 scale = Vec3(1));
};

}  // namespace vorlix
