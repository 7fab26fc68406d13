#include "app/world/scenery/AdditiveScenceResource.h"

#include <gmock/gmock.h>

#include <thread>

#include "app/world/routes/RouteData.h"
#include "engine/base/Config.h"
#include "engine/base/values/Digest.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

/// A route with one tile on which a tree stands.
struct RouteFilesTest : testing::Test {
  fs::path folder = fs::temp_directory_path() / ("vorlix-tiles-" + ToHex(RandomBytes(6)));
  AdditiveScenceResource* resource = nullptr;
  std::string told;

  RouteFilesTest() {
    World::Reset();
    Config::Set("data.folder", folder.string());
    SceneMesh mesh;
    mesh.Begin("ground");
    mesh.AddTriangle(mesh.Add({{0, 0, 0}}), mesh.Add({{0, 0, 9}}), mesh.Add({{9, 0, 0}}));
    HeightGrid heights;
    heights.columns = heights.rows = 2;
    heights.heights = {1, 1, 3, 3};
    TerrainPrefabData tree;
    tree.Name = "tree";

    Write("RouteAssetBundle",
          {{"AssetBundleManifest", "text", R"({"terrain scenes_terrain_0_0.vorlixbundle":["shared.vorlixbundle"]})"}});
    Write("shared.vorlixbundle", {{"shared", "text", ""}});
    Write("terrain scenes_terrain_0_0.vorlixbundle",
          {{"Terrain_0_0", "mesh", Text(mesh.Write())},
           {"Terrain_0_0", "heights", Text(heights.Write())},
           {"Terrain_0_0", "scenery",
            R"({"Position":{"x":250,"y":0,"z":-250},"Datas":)" + ToJson(std::vector{tree}) + "}"}});
    Write("prefab_prefab_tree.vorlixbundle", {{"prefab_tree", "mesh", Text(mesh.Write())}});
    Write("info_duz_hill_json.vorlixbundle", {{"duz_hill", "text", "the road"}});
    resource = &Object::Make("Main").Add<AdditiveScenceResource>();
  }
  ~RouteFilesTest() override {
    World::Reset();
    Config::Reset();
    Delete(folder);
  }

  static std::string Text(const Bytes& bytes) { return std::string(AsText(bytes)); }
  void Write(const std::string& name, const std::vector<std::array<std::string, 3>>& objects) {
    BundleWriter bundle;
    for (auto& [object, type, content] : objects) bundle.Add(object, type, content);
    WriteFile(folder / "RouteV3/hill" / name, bundle.Write(16));
  }
  bool Load(const std::string& name) {
    told.clear();
    bool isStarted = resource->LoadAdditiveScence(
        name, [this](const std::string& tile) { told += "loaded " + tile; },
        [this](const std::string& tile) { told += "no " + tile; });
    for (int i = 0; i < 200 && told.empty() && isStarted; ++i) {
      World::RunFrame(0.1);
      std::this_thread::sleep_for(std::chrono::milliseconds(told.empty() ? 2 : 0));
    }
    return isStarted;
  }
};

TEST_F(RouteFilesTest, ATileComesWithAllThatBelongsToIt) {
  EXPECT_FALSE(Load("Terrain_0_0")) << "no route yet";
  resource->SetRoute("hill", 16);
  EXPECT_TRUE(Load("Terrain_0_0"));
  EXPECT_EQ(told, "loaded Terrain_0_0");
  EXPECT_TRUE(Bundle::FindOpen("shared.vorlixbundle"));
  Object* tile = World::Find("Terrain_0_0");
  ASSERT_TRUE(tile);
  EXPECT_EQ(tile->GetPosition(), Vec3(250, 0, -250));
  auto* terrain = tile->Get<Terrain>();
  EXPECT_EQ(terrain->Surface->Indices().size(), 3u);
  EXPECT_EQ(terrain->Materials, std::vector<std::string>{"ground"});
  EXPECT_EQ(terrain->Heights->HeightAt(0.5f, 0.5f), 2);
  const auto tree = resource->GetPrefab(terrain->Datas.at(0).Name);
  ASSERT_TRUE(tree);
  EXPECT_EQ(resource->GetPrefab("tree"), tree);
  EXPECT_EQ(resource->GetDUZInfo(), "the road");

  resource->UnloadOneTerrain();
  EXPECT_FALSE(Bundle::FindOpen("terrain scenes_terrain_0_0.vorlixbundle"));
  EXPECT_EQ(tree->TriangleCount(), 1u) << "what was handed out stays";
  EXPECT_NE(resource->GetPrefab("tree"), nullptr);
  resource->DestroyAllObjectsInScene("Terrain_0_0");
  EXPECT_FALSE(World::Find("Terrain_0_0"));
}

TEST_F(RouteFilesTest, WhatCannotBeLoadedIsTold) {
  int missing = 0;
  resource->OnPathNotExist.Add([&] { ++missing; });
  resource->SetRoute("hill", 16);
  Load("Terrain_9_9");
  EXPECT_EQ(told, "no Terrain_9_9");
  Delete(folder / "RouteV3/hill/shared.vorlixbundle");
  Load("Terrain_0_0");
  EXPECT_EQ(told, "no Terrain_0_0");
  EXPECT_EQ(missing, 2);
  EXPECT_EQ(resource->GetPrefab("bush"), nullptr);
  EXPECT_EQ(resource->GetInfoData("none"), "");

  // Placement lists name files, but only those of the route.
  WriteFile(folder / "RouteV3/prefab_tree.vorlixbundle",
            *ReadFile(folder / "RouteV3/hill/prefab_prefab_tree.vorlixbundle"));
  fs::create_directories(folder / "RouteV3/hill/prefab_prefab_x");
  EXPECT_EQ(resource->GetPrefab("x/../../prefab_tree"), nullptr);
  resource->SetRoute("..", 16);
  EXPECT_FALSE(Load("Terrain_0_0"));
}

}  // namespace
}  // namespace vorlix
