#include "engine/render/World3D.h"

#include <gtest/gtest.h>

#include "engine/platform/Window.h"
#include "engine/render/Canvas2D.h"

namespace vorlix {
namespace {

const Colour RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1};

MaterialPtr Plain(Colour colour) {
  Shaders::Register("test plain", "uniform vec4 _Color; vec4 Paint() { return Solid(_Color); }");
  auto material = std::make_shared<Material>("test plain");
  material->SetColour("_Color", colour);
  return material;
}

struct World : testing::Test {
  World() {
    static Window window({.Width = 64, .Height = 64, .OffScreen = true});
    target.emplace(64, 64);
    camera.Background = Colour{0, 0, 0, 1};
    world.Begin();
  }
  void Draw() {
    world.Draw(*target, camera, Daylight());
    target->Finish();
    picture = target->Read();
  }
  Colour At(int x, int y) const { return picture.At(x, 63 - y); }

  std::optional<RenderTarget> target;
  World3D world;
  Camera3D camera;
  Bitmap picture;
  const MeshPtr box = MeshBuilder().Box({1, 1, 1}).Finish();
};

TEST_F(World, IsLeftHandedAndTheNearerHidesTheFarther) {
  world.Add(box, Plain(RED), PlaceAt({2, 1.5f, 6}));  // north, to the east, above
  world.Add(box, Plain(BLUE), PlaceAt({0, 0, 4}));
  world.Add(box, Plain(GREEN), PlaceAt({0, 0, 5}, {1, 0, 0, 0}, {3, 0.5f, 1}));
  world.Add(box, Plain(RED), PlaceAt({0, 0, -4}));  // behind
  Draw();
  const Vec3 red = camera.ToView({2, 1.5f, 5.5f}, 1);
  EXPECT_GT(red.x, 0.5f);
  EXPECT_GT(red.y, 0.5f);
  EXPECT_EQ(At(int(red.x * 64), int(red.y * 64)), RED);
  EXPECT_EQ(At(32, 32), BLUE);
  EXPECT_EQ(At(48, 32), GREEN);
  EXPECT_EQ(At(2, 2), (Colour{0, 0, 0, 1}));

  camera.Rotation = FromEuler({0, 180, 0});
  Draw();
  EXPECT_EQ(At(32, 32), RED);
}

TEST_F(World, CamerasMapPointsBothWaysAndChooseLayers) {
  camera.Position = {3, 2, 1}, camera.Rotation = FromEuler({20, 130, 0});
  for (float size : {0.f, 5.f}) {
    camera.OrthographicSize = size;
    const Vec3 point = camera.ToWorld({0.3f, 0.8f, 7}, 1.5f);
    EXPECT_LT(glm::distance(camera.ToView(point, 1.5f), Vec3(0.3f, 0.8f, 7)), 1e-4f);
  }
  camera = {.Layers = 1u << 10, .Background = Colour{0, 0, 0, 0}};
  world.Add(box, Plain(RED), PlaceAt({0, 0, 3}));
  world.Add(box, Plain(GREEN), PlaceAt({0, 0, 4}), {.Layer = 10});
  Draw();
  EXPECT_EQ(At(32, 32), GREEN);
  EXPECT_EQ(At(1, 1).a, 0);
}

TEST_F(World, CopiesOfOneMeshTakeOneCall) {
  std::vector<MeshField::Copy> copies;
  for (int i = 0; i < 50; ++i) copies.push_back({PlaceAt({float(i % 10) - 5, -1, 4 + float(i)})});
  auto field = std::make_shared<MeshField>(box, std::vector{Plain(GREEN)}, copies);
  world.Add(field);
  const MaterialPtr red = Plain(RED);
  for (int i = 0; i < 20; ++i) world.Add(box, red, PlaceAt({float(i % 10) - 5, 1, 4 + float(i)}));
  Draw();
  EXPECT_EQ(world.Count().Calls, 2);
  EXPECT_GT(world.Count().Triangles, 30 * 12);

  const int triangles = world.Count().Triangles;
  box->Simpler = {{0.1f, MeshBuilder().Card({1, 1}).Finish()}};
  Draw();
  EXPECT_LT(world.Count().Triangles, triangles - 100);
  EXPECT_EQ(At(32, 10).r, 0);
}

/// A post that bends: its upper half follows the second bone.
MeshPtr Post() {
  const MeshPtr post =
      MeshBuilder().At({0, -1, 0}).Cone(0.2f, 0.2f, 1, 4).At({0, 0, 0}).Cone(0.2f, 0.2f, 1, 4).Finish();
  auto vertices = post->Vertices();
  for (Mesh::Vertex& vertex : vertices) vertex.Bones[0] = vertex.Bones[1] = 1, vertex.SecondBone = 1;
  for (size_t i = 0; i < vertices.size() / 2; ++i) vertices[i].SecondBone = 0, vertices[i].Bones[0] = 0;
  return std::make_shared<Mesh>(std::move(vertices), post->Indices());
}

TEST_F(World, BonesAndMaterialsMoveCorners) {
  const MeshPtr post = Post();
  const MaterialPtr red = Plain(RED);
  for (float side : {-1.f, 1.f}) {
    const Mat4 bones[] = {Mat4(1),
                          PlaceAt({0, 0, 0}, AngleAxis(-90 * side, Forward))};  // the upper half falls outwards
    world.Add(post, red, PlaceAt({side, 0, 4}), {.Bones = bones});
  }
  Shaders::Register("test lifted", "vec4 Paint() { return Solid(tint); }",
                    "void Place() { position.y += foot.x * 2.0, tint = vec4(0, 1, 0, 1); }");
  world.Add(box, std::make_shared<Material>("test lifted"), PlaceAt({0.5f, 0, 4}, {1, 0, 0, 0}, Vec3(0.3f)));
  Draw();
  const auto at = [&](Vec3 place) {
    const Vec3 view = camera.ToView(place, 1);
    return At(int(view.x * 64), int(view.y * 64));
  };
  EXPECT_EQ(world.Count().Calls, 2) << "both posts at once";
  for (float side : {-1.f, 1.f}) {
    EXPECT_EQ(at({side, -0.5f, 4}), RED);
    EXPECT_EQ(at({side * 1.6f, 0, 4}), RED);
    EXPECT_EQ(at({side, 0.6f, 4}), (Colour{0, 0, 0, 1}));
  }
  EXPECT_EQ(at({0.5f, 1, 4}), GREEN);
  EXPECT_EQ(at({0.5f, 0, 4}), (Colour{0, 0, 0, 1}));
}

TEST_F(World, PagesStandInTheWorldBehindWhatIsNearer) {
  auto glass = Plain({1, 0, 0, 0.5f});
  glass->SetKeyword("TRANSPARENT_ON");
  world.Add(box, glass, PlaceAt({1, 0, 2}));
  world.Add(box, Plain(BLUE), PlaceAt({-1, 0, 2}));
  world.Add(box, Plain(GREEN), PlaceAt({1, 0, 4}));
  world.Draw(*target, camera, Daylight());
  Canvas2D page;
  page.Begin({400, 100});
  page.Fill({0, 0, 400, 100}, Colour{});
  page.Draw(*target, camera.ToClip(1) * PlaceAt({-2, 0, 3}, {1, 0, 0, 0}, Vec3(0.01f)));
  target->Finish();
  picture = target->Read();
  EXPECT_EQ(At(8, 34), BLUE);
  EXPECT_EQ(At(31, 34), Colour{});
  EXPECT_NEAR(At(54, 30).r, 0.5f, 0.01f);  // green through red glass
  EXPECT_NEAR(At(54, 30).g, 0.5f, 0.01f);
}

TEST_F(World, ThroughOneBodyNoOtherSideOfItIsSeen) {
  const MeshPtr layers = MeshBuilder()
                             .Quad({-1, -1, 1}, {-1, 1, 1}, {1, 1, 1}, {1, -1, 1})
                             .Quad({-1, -1, 0}, {-1, 1, 0}, {1, 1, 0}, {1, -1, 0})
                             .Quad({-1, -1, 2}, {-1, 1, 2}, {1, 1, 2}, {1, -1, 2})
                             .Finish();
  const auto greenBehind = [&](bool isOneBody) {
    auto glass = Plain({1, 0, 0, 0.5f});
    glass->SetKeyword("TRANSPARENT_ON"), glass->SetKeyword("ONE_BODY_ON", isOneBody);
    world.Begin();
    world.Add(box, Plain(GREEN), PlaceAt({0, 0, 8}, {1, 0, 0, 0}, Vec3(9, 9, 1)));
    world.Add(layers, glass, PlaceAt({0, 0, 2}));
    Draw();
    return At(32, 32).g;
  };
  EXPECT_NEAR(greenBehind(true), 0.5f, 0.01f);
  EXPECT_NEAR(greenBehind(false), 0.125f, 0.01f);
}

TEST_F(World, UnknownAndBrokenShadersArePaintedTheUsualWay) {
  Shaders::Register("test broken", "vec4 Paint() { return nonsense; }");
  for (const char* name : {"test unknown", "test broken"}) {
    world.Begin();
    auto material = std::make_shared<Material>(name);
    material->SetColour("_Color", RED);
    world.Add(box, material, PlaceAt({0, 0, 2}));
    Draw();
    EXPECT_GT(At(32, 32).r, 0.2f) << name;
    EXPECT_EQ(At(32, 32).g, 0) << name;
  }
}

TEST_F(World, LargeTexturesCanLoseTheirFinestVersions) {
  Shaders::Register("test print", "vec4 Paint() { isBare = 0.0; return texture(_MainTex, uv); }");
  const auto contrast = [&](int size, int skipped) {
    Bitmap stripes(size, size);
    for (int y = 0; y < size; ++y)
      for (int x = 0; x < size; ++x) stripes.Set(x, y, x & 1 ? Colour{1, 1, 1, 1} : Colour{0, 0, 0, 1});
    auto print = std::make_shared<Material>("test print");
    print->SetTexture("_MainTex", std::make_shared<Texture>(std::move(stripes), TextureOptions{.Mipmaps = true}));
    const float part = 8.f / float(size);  // eight stripes fill the picture
    std::vector<Mesh::Vertex> corners;
    for (Vec2 at : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)})
      corners.push_back({.Position = {at.x * 2 - 1, at.y * 2 - 1, 1}, .Normal = -Forward, .Uv = at * part});
    world.Begin();
    world.Add(std::make_shared<Mesh>(std::move(corners), std::vector<uint32_t>{0, 1, 2, 0, 2, 3}), print, Mat4(1));
    world.SkippedSteps = skipped;
    camera.OrthographicSize = 1;
    Draw();
    float least = 1, most = 0;
    for (int x = 8; x < 56; ++x) least = std::min(least, At(x, 32).r), most = std::max(most, At(x, 32).r);
    return most - least;
  };
  EXPECT_GT(contrast(512, 0), 0.8f);
  EXPECT_LT(contrast(512, 2), 0.1f);
  EXPECT_GT(contrast(256, 2), 0.8f) << "small ones are needed as they are";
}

TEST(MeshBuilder, TurnsEverySideOutwards) {
  const std::pair<const char*, MeshPtr> bodies[] = {
      {"box", MeshBuilder().Box({1, 2, 3}).Finish()},
      {"ball", MeshBuilder().Ball(2).Finish()},
      {"cone", MeshBuilder().Cone(1, 0, 2).Finish()},
      {"pillar", MeshBuilder().Cone(0.5f, 1, 2).Finish()},
      {"tube", MeshBuilder().Tube({0, 0, 0}, {1, 2, 3}, 0.2f).Finish()},
      {"ring", MeshBuilder().Ring(1, 0.1f).Finish()},
      {"mirrored box", MeshBuilder().At({1, 1, 1}, {10, 20, 30}, {-1, 2, 1}).Box({1, 1, 1}).Finish()}};
  for (const auto& [name, mesh] : bodies) {
    const bool isRing = std::string_view(name) == "ring";
    int good = 0, wrong = 0;
    for (size_t i = 0; i < mesh->Indices().size(); i += 3) {
      const auto corner = [&](size_t k) { return mesh->Vertices()[mesh->Indices()[i + k]]; };
      const Vec3 a = corner(0).Position, normal = glm::cross(corner(1).Position - a, corner(2).Position - a);
      if (glm::length(normal) < 1e-6f) continue;
      const bool isGood =
          glm::dot(normal, corner(0).Normal) > 0 && (isRing || glm::dot(normal, a - mesh->Centre()) > 0);
      ++(isGood ? good : wrong);
    }
    EXPECT_GE(good, 12) << name;
    EXPECT_EQ(wrong, 0) << name;
  }
}

TEST(Mesh, LeavesOutTrianglesWithoutCorners) {
  Mesh mesh({{}, {.Position = {0, 1, 0}}, {.Position = {1, 0, 0}}}, {0, 1, 2, 0, 1, 3, 7}, {{0, 6}, {3, 900}});
  EXPECT_EQ(mesh.Indices().size(), 6u);
  EXPECT_EQ(mesh.Indices()[5], 0u);
  EXPECT_EQ(mesh.Parts()[1].Count, 3);
}

// ---------------------------------------------------------------------------------------------------------------------

float Noise(float x, float z) {
  return std::sin(x * 0.013f) * std::cos(z * 0.017f) + 0.5f * std::sin(x * 0.031f + z * 0.023f);
}
float RoadX(float z) { return 18 * std::sin(z * 0.012f); }
float Ground(float x, float z) {
  const float aside = std::clamp((std::abs(x - RoadX(z)) - 6) / 60, 0.f, 1.f);
  return aside * aside * (14 + 10 * Noise(x, z)) - std::min(aside * 3, 0.3f);
}

MeshPtr Terrain() {
  constexpr int SIZE = 120;
  std::vector<Mesh::Vertex> vertices;
  std::vector<uint32_t> indices;
  for (uint32_t j = 0; j <= SIZE; ++j)
    for (uint32_t i = 0; i <= SIZE; ++i) {
      const float x = (float(i) - SIZE / 2) * 6, z = float(j) * 6 - 40;
      const float dry = 0.5f + 0.5f * Noise(x * 3, z * 3);
      vertices.push_back(
          {.Position = {x, Ground(x, z), z},
           .Normal = Normalized({Ground(x - 3, z) - Ground(x + 3, z), 6, Ground(x, z - 3) - Ground(x, z + 3)}),
           .Uv = {x / 8, z / 8},
           .Tint = {0.36f + 0.12f * dry, 0.52f + 0.04f * dry, 0.25f, 1}});
      if (i == SIZE || j == SIZE) continue;
      const uint32_t at = j * (SIZE + 1) + i;
      for (uint32_t k : {at, at + SIZE + 1, at + SIZE + 2, at, at + SIZE + 2, at + 1}) indices.push_back(k);
    }
  return std::make_shared<Mesh>(std::move(vertices), std::move(indices));
}

MeshPtr Road() {
  std::vector<Mesh::Vertex> vertices;
  std::vector<uint32_t> indices;
  for (uint32_t j = 0; j <= 200; ++j) {
    const float z = float(j) * 3 - 20;
    for (int side : {-1, 1})
      vertices.push_back(
          {.Position = {RoadX(z) + float(side) * 3.5f, 0.05f, z}, .Normal = Up, .Uv = {side < 0 ? 0.f : 1.f, z / 7}});
    if (j > 0)
      for (uint32_t k : {0u, 2u, 3u, 0u, 3u, 1u}) indices.push_back(j * 2 - 2 + k);
  }
  return std::make_shared<Mesh>(std::move(vertices), std::move(indices));
}

TexturePtr Asphalt() {
  Bitmap pixels(256, 256);
  uint32_t random = 1;
  for (int y = 0; y < 256; ++y)
    for (int x = 0; x < 256; ++x) {
      random = random * 1664525 + 1013904223;
      const float grain = 0.34f + 0.1f * float(random >> 24) / 255;
      const bool isLine = (x > 6 && x < 12) || (x > 243 && x < 249) || (x > 125 && x < 131 && y < 110);
      pixels.Set(x, y, isLine ? Colour{0.86f, 0.86f, 0.82f, 1} : Colour{grain, grain, grain * 1.04f, 1});
    }
  return std::make_shared<Texture>(std::move(pixels), TextureOptions{.Repeat = true, .Mipmaps = true});
}

MeshPtr Rider() {
  const Colour jersey{0.02f, 0.62f, 0.72f, 1}, skin{0.85f, 0.64f, 0.5f, 1}, dark{0.12f, 0.13f, 0.16f, 1},
      white{0.93f, 0.94f, 0.96f, 1};
  MeshBuilder b;
  b.Paint(dark).At({0, 0.34f, -0.5f}).Ring(0.33f, 0.035f).At({0, 0.34f, 0.5f}).Ring(0.33f, 0.035f).At(Mat4(1));
  b.Paint(white).Tube({0, 0.34f, -0.5f}, {0, 0.3f, -0.05f}, 0.02f).Tube({0, 0.3f, -0.05f}, {0, 0.9f, -0.2f}, 0.02f);
  b.Tube({0, 0.3f, -0.05f}, {0, 0.82f, 0.36f}, 0.025f).Tube({0, 0.84f, -0.18f}, {0, 0.85f, 0.36f}, 0.02f);
  b.Tube({0, 0.9f, 0.35f}, {0, 0.34f, 0.5f}, 0.02f)
      .Paint(dark)
      .Tube({-0.2f, 0.93f, 0.42f}, {0.2f, 0.93f, 0.42f}, 0.016f);
  b.Paint(jersey).At({0, 1.2f, 0.02f}, {52, 0, 0}).Box({0.34f, 0.56f, 0.2f}).At(Mat4(1));
  for (float side : {-1.f, 1.f}) {
    b.Paint(skin).Tube({side * 0.19f, 1.32f, 0.2f}, {side * 0.2f, 1.05f, 0.3f}, 0.04f);
    b.Tube({side * 0.2f, 1.05f, 0.3f}, {side * 0.19f, 0.95f, 0.44f}, 0.035f);
    const Vec3 knee{side * 0.11f, side > 0 ? 0.78f : 0.6f, side > 0 ? 0.22f : 0.12f};
    const Vec3 foot{side * 0.1f, side > 0 ? 0.44f : 0.14f, -0.02f};
    b.Paint(dark).Tube({side * 0.09f, 0.97f, -0.18f}, knee, 0.07f).Paint(skin).Tube(knee, foot, 0.05f);
    b.Paint(white).At(foot + Vec3(0, 0, 0.05f)).Box({0.08f, 0.07f, 0.24f}).At(Mat4(1));
  }
  b.Paint(skin)
      .At({0, 1.5f, 0.32f})
      .Ball(0.11f)
      .Paint(white)
      .At({0, 1.55f, 0.3f}, {20, 0, 0}, {0.9f, 0.75f, 1.2f})
      .Ball(0.14f);
  return b.Finish();
}

/// PICTURES=/tmp engine_render_tests --gtest_filter='*Sample*' leaves larger pictures of it there to look at.
TEST_F(World, SampleWorldShowsSkyRoadAndRider) {
  auto road = std::make_shared<Material>("Lit");
  road->SetTexture("_MainTex", Asphalt());
  auto shadow = std::make_shared<Material>("Shadow");
  shadow->SetKeyword("TRANSPARENT_ON");
  const MeshPtr tree = MeshBuilder()
                           .Paint({0.38f, 0.27f, 0.2f, 1})
                           .Cone(0.25f, 0.18f, 1.6f, 6)
                           .Paint({0.2f, 0.42f, 0.24f, 1})
                           .At({0, 1.2f, 0})
                           .Cone(1.9f, 0.6f, 2.6f, 7)
                           .Paint({0.24f, 0.48f, 0.27f, 1})
                           .At({0, 3, 0})
                           .Cone(1.4f, 0, 3, 7)
                           .Finish();
  std::vector<MeshField::Copy> trees;
  uint32_t random = 7;
  const auto next = [&] { return float((random = random * 1664525 + 1013904223) >> 8) / float(1 << 24); };
  for (int i = 0; i < 700; ++i) {
    const float z = next() * 600, x = RoadX(z) + (next() < 0.5f ? -1 : 1) * (9 + next() * next() * 160),
                size = 0.7f + next();
    const float light = 0.85f + 0.3f * next();
    trees.push_back(
        {PlaceAt({x, Ground(x, z) - 0.1f, z}, AngleAxis(next() * 360, Up), Vec3(size)), {light, light, light, 1}});
  }
  world.Add(Terrain(), nullptr, Mat4(1));
  world.Add(Road(), road, Mat4(1));
  tree->Simpler = {
      {0.1f, MeshBuilder()
                 .Paint({0.38f, 0.27f, 0.2f, 1})
                 .Cone(0.25f, 0.18f, 1.6f, 3)
                 .Paint({0.22f, 0.45f, 0.26f, 1})
                 .At({0, 1.2f, 0})
                 .Cone(1.9f, 0, 4.8f, 5)
                 .Finish()},
      {0.033f, MeshBuilder().Paint({0.22f, 0.45f, 0.26f, 1}).At({0, 0.8f, 0}).Cone(1.7f, 0, 5.2f, 3).Finish()}};
  auto forest = std::make_shared<MeshField>(tree, std::vector<MaterialPtr>{}, trees);
  world.Add(forest);
  const MeshPtr rider = Rider(), spot = MeshBuilder().Quad({-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}, {1, 0, -1}).Finish();
  for (const Vec2& at : {Vec2(-0.6f, 5.5f), Vec2(1.2f, 12), Vec2(0.2f, 19)}) {
    const Vec3 place{RoadX(at.y) + at.x, 0.06f, at.y};
    const Quat heading = LookRotation({RoadX(at.y + 1) - RoadX(at.y), 0, 1});
    world.Add(rider, nullptr, PlaceAt(place, heading));
    world.Add(spot, shadow, PlaceAt(place + Vec3(0, 0.02f, 0), heading, {0.6f, 1, 1.1f}));
  }
  camera = {.Position = {-0.4f, 1.85f, 0}};
  camera.Rotation = LookRotation(Vec3(0, 0.95f, 6) - camera.Position);
  target.emplace(64, 64);
  world.Draw(*target, camera, Daylight());
  picture = target->Read();
  const Colour sky = At(32, 62), asphalt = At(24, 6), jersey = At(38, 35), grass = At(2, 26);
  EXPECT_GT(sky.b, sky.r + 0.2f);
  EXPECT_NEAR(asphalt.r, asphalt.b, 0.06f);
  EXPECT_GT(jersey.b, jersey.r + 0.4f);
  EXPECT_GT(grass.g, grass.b + 0.2f);

  const char* folder = std::getenv("PICTURES");
  if (!folder) return;
  const RenderTarget page(1920, 1080, 4);
  for (bool isNight : {false, true}) {
    Daylight light;
    if (isNight) light.Sun = {0.2f, 0.27f, 0.42f}, light.SkyLight = {0.13f, 0.18f, 0.31f};
    if (isNight) light.Zenith = light.Horizon = light.HorizonAtSun = {0.01f, 0.02f, 0.05f};
    if (isNight)
      light.Lights.push_back({.Position = {-0.5f, 1, 6},
                              .Tint = {1, 0.95f, 0.8f, 1},
                              .Intensity = 1.6f,
                              .Range = 35,
                              .Direction = {0, -0.12f, 1},
                              .Angle = 50});
    world.Draw(page, camera, light);
    page.Finish();
    page.SavePng(fs::path(folder) / (isNight ? "sample_world_night.png" : "sample_world.png"));
  }
}

}  // namespace
}  // namespace vorlix
