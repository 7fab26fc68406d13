#include "engine/render/PictureLook.h"

#include <gtest/gtest.h>

#include "engine/platform/Window.h"
#include "engine/render/World3D.h"

namespace vorlix {
namespace {

/// A bright lamp and a post on grey ground, seen from above, as it's shown with a look.
struct Look : testing::Test {
  Look() {
    static Window window({.Width = 64, .Height = 64, .OffScreen = true});
    Shaders::Register("test paint", "vec4 Paint() { isBare = 0.0; return vec4(tint.rgb, 1); }");
  }
  ~Look() override { TheLook() = {}; }

  Bitmap Show(const PictureLook& look, int samples = 0) {
    const auto paint = std::make_shared<Material>("test paint");
    const RenderTarget world(64, 64, samples), page(64, 64);
    World3D things;
    things.Begin();
    things.Add(MeshBuilder().Paint({0.4f, 0.3f, 0.2f}).Box({40, 1, 40}).Finish(), paint, PlaceAt({0, -0.5f, 0}));
    things.Add(MeshBuilder().Paint({0.4f, 0.3f, 0.2f}).Box({3, 3, 3}).Finish(), paint, PlaceAt({-2.5f, 0, 0}));
    things.Add(MeshBuilder().Paint({1, 1, 1}).Box({1.6f, 0.1f, 4}).Finish(), paint, PlaceAt({2.5f, 0, 0}));
    const Camera3D camera{
        .Position = {0, 10, 0}, .Rotation = LookRotation({0, -1, 0}, Forward), .Background = Colour{}};
    things.Draw(world, camera, {});
    world.Finish();
    TheLook() = look;
    world.ShowOn(page, samples == 0);
    return page.Read();
  }
};

TEST_F(Look, ColoursAreMixedAndCornersGrowDark) {
  const Colour plain = Show({}).At(32, 8);
  EXPECT_NEAR(plain.r, 0.4f, 0.01f);
  const auto with = [&](const auto& change) {
    PictureLook look;
    change(look);
    return Show(look);
  };
  const Colour grey = with([](auto& look) { look.Saturation = -100; }).At(32, 8);
  EXPECT_NEAR(grey.r, grey.b, 0.01f);
  EXPECT_GT(with([](auto& look) { look.Temperature = 50; }).At(32, 8).r, plain.r);
  EXPECT_NEAR(with([](auto& look) { std::swap(look.Mixer[0], look.Mixer[2]); }).At(32, 8).b, plain.r, 0.01f);
  EXPECT_LT(with([](auto& look) { look.Contrast = 50; }).At(32, 8).r, plain.r - 0.02f) << "below the middle";
  EXPECT_GT(with([](auto& look) { look.Gamma = Vec3(2); }).At(32, 8).r, 0.6f);
  const Bitmap corners = with([](auto& look) { look.Vignette = 0.8f; });
  EXPECT_LT(corners.At(1, 1).r, corners.At(32, 32).r - 0.15f);
}

TEST_F(Look, WhatIsBrightShinesAndWhatIsInACornerGrowsDark) {
  constexpr int BesideLamp = 49, BesidePost = 26;  // pixels from the left
  const Colour plain = Show({}).At(BesideLamp + 3, 32), foot = Show({}).At(BesidePost, 32);
  EXPECT_GT(Show({.Bloom = 1}).At(BesideLamp + 3, 32).g, plain.g + 0.008f);
  for (int samples : {0, 4}) {
    const Bitmap dark = Show({.Occlusion = 1, .OcclusionDeep = 5}, samples);
    EXPECT_LT(dark.At(BesidePost, 32).r, foot.r - 0.02f) << samples;
    EXPECT_NEAR(dark.At(32, 4).r, foot.r, 0.01f) << "an open place";
  }
}

TEST_F(Look, WaterShowsWhatStandsBehindIt) {
  const auto paint = std::make_shared<Material>("test paint");
  const RenderTarget world(64, 64), page(64, 64);
  World3D things;
  things.Begin();
  things.Add(MeshBuilder().Paint({0.1f, 0.2f, 0.3f}).Box({200, 1, 200}).Finish(), paint, PlaceAt({0, -4, 0}));
  things.Add(MeshBuilder().Paint({0.9f, 0.1f, 0.1f}).Box({40, 8, 1}).Finish(), paint, PlaceAt({0, 4, 30}));  // a quay
  things.Draw(world, {.Position = {0, 2, 0}}, {});
  const auto redAt = [&](const PictureLook& look, int row) {
    TheLook() = look;
    world.ShowOn(page, false);
    return page.Read().At(32, row).r;
  };
  constexpr int BelowTheQuay = 37, AtOnesFeet = 62;  // rows from the top
  const PictureLook calm{.Mirrors = 1, .MirrorsFar = 60};
  EXPECT_GT(redAt(calm, BelowTheQuay), redAt({}, BelowTheQuay) + 0.1f);
  EXPECT_NEAR(redAt(calm, AtOnesFeet), redAt({}, AtOnesFeet), 0.05f) << "straight down one sees the ground";
}

}  // namespace
}  // namespace vorlix
