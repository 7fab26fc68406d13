#include <gtest/gtest.h>

#include "engine/platform/Window.h"
#include "engine/render/World3D.h"

namespace vorlix {
namespace {

struct Shadows : testing::Test {
  Shadows() { static Window window({.Width = 64, .Height = 64, .OffScreen = true}); }
  const MeshPtr ground = MeshBuilder().Quad({0, 0, 0}, {0, 0, 100}, {100, 0, 100}, {100, 0, 0}).Finish();
};

TEST_F(Shadows, OfRidersDarkenEachPixelOnce) {
  const RenderTarget target(64, 64);
  Shaders::Register("test white", "vec4 Paint() { isBare = 0.0; return vec4(1); }");
  const auto white = std::make_shared<Material>("test white");
  const Mat4 road(1);
  Camera3D camera{.Position = {0, 20, 0}, .Rotation = LookRotation({0, -1, 0}, Forward), .OrthographicSize = 10};
  camera.Background = Colour{0, 0, 0, 1};
  Daylight light;
  light.SunDirection = {-1, -1, 0}, light.Clouds = 0;
  World3D world;
  const auto shadeBeside = [&](int parts, float sun, float grass = 0) {
    world.Begin();
    world.Add(ground, white, PlaceAt({-50, grass, -50}));
    for (int i = 0; i < parts; ++i)
      world.Add(MeshBuilder().Box({2, 0.5f, 2}).Finish(), white, PlaceAt({0, 4, 0}), {.Sun = sun, .Ground = &road});
    world.Draw(target, camera, light);
    target.Finish();
    return target.Read().At(32 - int(4 * 3.2f), 32).r;  // 4 m above the ground: the shadow falls 4 m to the west
  };
  const float once = shadeBeside(1, 1);
  EXPECT_LT(once, 0.5f);
  EXPECT_GT(once, 0.2f);
  EXPECT_EQ(shadeBeside(5, 1), once);
  EXPECT_EQ(shadeBeside(1, 0), 1) << "under a tree there's none";
  EXPECT_EQ(shadeBeside(1, 1, 0.3f), once) << "grass lies in it, too";
  world.ShadowDistance = 12;
  EXPECT_EQ(shadeBeside(1, 1), 1) << "it's 16 m away";
}

}  // namespace
}  // namespace vorlix
