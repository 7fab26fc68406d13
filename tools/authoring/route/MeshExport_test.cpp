#include "tools/authoring/route/MeshExport.h"

#include <gtest/gtest.h>

#include "engine/base/Files.h"

namespace vorlix {
namespace {

TEST(MeshExportTest, WritesTrianglesForOtherPrograms) {
  SceneMesh mesh;
  for (auto* material : {"a", "b", "c"}) {
    mesh.Begin(material);
    const uint32_t first = mesh.Add({.position = {0, 0, 0}});
    mesh.Add({.position = {1, 0, 0}, .uv = {1, 0}});
    mesh.Add({.position = {0, 1.5f, 0}, .uv = {0, 1}});
    mesh.AddTriangle(first, first + 1, first + 2);
  }
  const std::string text = M_MeshToObjProcess::ToObj("tile", mesh, Vec3(2));
  EXPECT_TRUE(text.starts_with("mtllib design.mtl\ng tile\nv 0 0 0\nv 2 0 0\nv 0 3 0\n")) << text;
  EXPECT_TRUE(
      text.ends_with("vt 0 1\n\nusemtl Material_design\nf 1/1 3/3 2/2\n\nusemtl Material_logo\nf 4/4 6/6 5/5\n\n"
                     "f 7/7 9/9 8/8\n"))
      << text;

  const fs::path folder = fs::temp_directory_path() / "vorlix_obj_test";
  Delete(folder);
  for (auto* expected : {"tile.obj", "tile 2.obj"})
    EXPECT_EQ(M_MeshToObjProcess::MeshToString(folder, "tile", mesh), folder / expected);
  EXPECT_ANY_THROW(M_MeshToObjProcess::MeshToString(folder, "../tile", mesh));
  Delete(folder);
}

}  // namespace
}  // namespace vorlix
