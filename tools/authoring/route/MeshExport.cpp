#include "tools/authoring/route/MeshExport.h"

#include <fmt/format.h>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

std::string M_MeshToObjProcess::ToObj(const std::string& name, const SceneMesh& mesh, Vec3 scale) {
  std::string text = "mtllib design.mtl\ng " + name + "\n";
  for (auto& vertex : mesh.vertices) {
    const Vec3 place = vertex.position * scale;
    text += fmt::format("v {} {} {}\n", Shortest(place.x), Shortest(place.y), Shortest(place.z));
  }
  text += "\n";
  for (auto& vertex : mesh.vertices) text += fmt::format("vt {} {}\n", Shortest(vertex.uv.x), Shortest(vertex.uv.y));
  for (size_t s = 0; s < mesh.parts.size(); ++s) {
    text += s == 0 ? "\nusemtl Material_design\n" : s == 1 ? "\nusemtl Material_logo\n" : "\n";
    const auto& part = mesh.parts[s];
    for (uint32_t i = part.firstIndex; i + 2 < part.firstIndex + part.indexCount; i += 3)  // seen from the other side
      text += fmt::format("f {0}/{0} {1}/{1} {2}/{2}\n", mesh.indexes[i] + 1, mesh.indexes[i + 2] + 1,
                          mesh.indexes[i + 1] + 1);
  }
  return text;
}

fs::path M_MeshToObjProcess::MeshToString(const fs::path& folder, const std::string& name, const SceneMesh& mesh,
                                          Vec3 scale) {
  if (!IsPlainName(name)) throw std::invalid_argument("\"" + name + "\" is no plain name");
  fs::path file = folder / (name + ".obj");
  for (int number = 2; fs::exists(file); ++number) file = folder / fmt::format("{} {}.obj", name, number);
  fs::create_directories(folder);
  WriteFile(file, ToObj(name, mesh, scale));
  Log::Info("OBJ 建立成功={}", name);
  return file;
}

}  // namespace vorlix
