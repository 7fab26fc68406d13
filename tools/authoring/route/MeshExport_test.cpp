#include "tools/authoring/route/MeshExport.h"

#include <gtest/gtest.h>

#include "engine/base/Files.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"
#include "tools/routes/roads/M_RouteBase.h"
#include "tools/routes/scene/DebugDraw.h"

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

  const std::string tiled = M_MeshToObjProcess::ToObj("tile", mesh, Vec3(1), {{2, 1}, {0.5f, 0}});
  EXPECT_NE(tiled.find("vt 0.5 0\nvt 2.5 0\nvt 0.5 1\nvt 0 0\nvt 1 0\nvt 0 1\nvt 0.5 0"), tiled.npos)
      << "the second part keeps its own";

  EXPECT_ANY_THROW(M_MeshToObjProcess::MeshToString(fs::temp_directory_path(), "../tile", mesh));
}

TEST(MeshExportTest, SavedAgainAShapeTakesItsOldFilesPlace) {
  const fs::path folder = M_RouteBase::Folder = fs::temp_directory_path() / "vorlix_obj_test";
  Delete(folder);
  Object& group = Object::Make("Group");
  for (int i = 0; i < 2; ++i) MakeCube("tile", {}, {}, &group);
  auto& process = group.Add<M_MeshToObjProcess>();
  for (int times = 0; times < 2; ++times)
    EXPECT_EQ(process.Save(), (std::vector{folder / "Objects/tile.obj", folder / "Objects/tile 2.obj"}));
  Delete(folder);
  NewApp();
}

TEST(MeshExportTest, KeepsShapesAsNumbers) {
  const fs::path folder = M_RouteBase::Folder = fs::temp_directory_path() / "vorlix_mesh_test";
  Object& group = Object::Make("Group");
  Object& thing = Object::Make("Card", &group);
  auto& model = thing.Add<Model>();
  std::vector<Mesh::Vertex> corners{{{0, 0, 0}}, {{1, 0, 0}, {}, {1, 0}}, {{0, 1, 0}, {}, {0, 1}}};
  model.Body = std::make_shared<Mesh>(corners, std::vector<uint32_t>{0, 1, 2});
  group.Add<C_MeshToolManager>();
  World::RunFrame(0.02);
  World::RunFrame(0.02);
  auto* kept = thing.Get<M_SerializeMesh>();
  ASSERT_TRUE(kept && kept->serialized);
  EXPECT_EQ(kept->Rebuild()->Vertices()[0].Normal, Vec3(0, 0, 1));
  kept->SaveMeshToJson();
  std::string text = ReadFile(folder / "DataPool/Path/Mesh_Group_Card.json").value_or("");
  std::erase(text, '"');
  EXPECT_EQ(text,
            "[{vertices:[{vertices:(0.00, 0.00, 0.00)},{vertices:(1.00, 0.00, 0.00)},{vertices:(0.00, 1.00, 0.00)}],"
            "uv:[{uv:(0.00, 0.00)},{uv:(1.00, 0.00)},{uv:(0.00, 1.00)}],"
            "triangles:[{triangles:0},{triangles:1},{triangles:2}]}]");
  EXPECT_FALSE(model.Body);
  Delete(folder);
  NewApp();
}

}  // namespace
}  // namespace vorlix
